namespace Tiv;

/// <summary>Shows the game's drawn name in the player's language.</summary>
internal sealed class GameName : Component
{
    protected override void OnCreate() => Node.Get<Picture>()!.Sprite = Sprites.Get(GameSign.Sprite + CLocalization.LanguageIndex);
}

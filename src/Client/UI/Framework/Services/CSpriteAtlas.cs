namespace Tiv;

/// <summary>Pictures of things by the names that the tables give them. All drawings share one store; an unknown name has none.</summary>
internal static class CSpriteAtlas
{
    public static Sprite? GetIconSprite(string name) => name.Length == 0 ? null : Sprites.Get(name);
    public static Sprite? GetItemSprite(string name) => GetIconSprite(name);
    public static Sprite? GetSkillSprite(string name) => GetIconSprite(name);
    public static Sprite? GetBuffSprite(string name) => GetIconSprite(name);
    public static Sprite? GetMonsterSprite(string name) => GetIconSprite(name);

    /// <summary>The half figure that speaks in windows.</summary>
    public static Sprite? GetNpcSprite(string name) => name.Length == 0 ? null : Scenes.Assets?.Get<Sprite>($"UITexture/NPC/{name}");
    public static Sprite? GetEmblemIconSprite(string name) => GetIconSprite(name);
    public static Sprite? GetPetMarkSprite(string name) => GetIconSprite(name);
    public static Sprite? GetGuildMarkSprite(string name) => GetIconSprite(name);

    public static Sprite? GetGuildMarkSprite(int mark) =>
        CGameTable.GuildMark.TryGet(mark, out var row) ? GetGuildMarkSprite(row.GuildMark_Icon) : null;
}

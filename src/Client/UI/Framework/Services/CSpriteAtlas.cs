namespace Tiv;

/// <summary>Finds pictures by the names that the tables use. All methods search the same store; the result is null for an unknown name.</summary>
internal static class CSpriteAtlas
{
    public static Sprite? GetIconSprite(string name) => name.Length == 0 ? null : Sprites.Get(name);
    public static Sprite? GetItemSprite(string name) => GetIconSprite(name);
    public static Sprite? GetSkillSprite(string name) => GetIconSprite(name);
    public static Sprite? GetBuffSprite(string name) => GetIconSprite(name);
    public static Sprite? GetMonsterSprite(string name) => GetIconSprite(name);

    /// <summary>The portrait of a character who speaks in windows.</summary>
    public static Sprite? GetNpcSprite(string name) => name.Length == 0 ? null : Scenes.Assets?.Get<Sprite>($"UITexture/NPC/{name}");
    public static Sprite? GetEmblemIconSprite(string name) => GetIconSprite(name);
    public static Sprite? GetPetMarkSprite(string name) => GetIconSprite(name);
    public static Sprite? GetGuildMarkSprite(string name) => GetIconSprite(name);

    public static Sprite? GetGuildMarkSprite(int mark) =>
        CGameTable.GuildMark.TryGet(mark, out var row) ? GetGuildMarkSprite(row.GuildMark_Icon) : null;
}

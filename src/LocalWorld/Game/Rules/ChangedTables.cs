namespace Tiv.LocalWorld.Game;

/// <summary>Removes entries from a saved character whose rows no longer exist in the tables. Otherwise the character couldn't enter the world.</summary>
internal static class ChangedTables
{
    public static void LetGo(Character character, GameData data)
    {
        Keep(character.Companions, data.Pets.Kinds);
        Keep(character.Growth.Imprints, data.Growth.Imprints);
        Keep(character.Collected.Cards, data.Collections.Cards);
        Keep(character.Collected.Emblems, data.Collections.Emblems);
        Keep(character.Collected.ThingRows, data.Collections.ThingRows);
        Array.ForEach(character.Talents, cells => Keep(cells, data.TalentCells)); // the points of removed cells are free again
    }

    private static void Keep<TKey, TValue, TRow>(IDictionary<TKey, TValue> own, Dictionary<TKey, TRow> rows) where TKey : notnull
    {
        foreach (TKey gone in own.Keys.Where(key => !rows.ContainsKey(key)).ToArray())
        {
            own.Remove(gone);
        }
    }
}

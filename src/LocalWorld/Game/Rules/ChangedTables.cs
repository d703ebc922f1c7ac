namespace Tiv.LocalWorld.Game;

/// <summary>Fits a saved character to the present tables.</summary>
internal static class ChangedTables
{
    /// <summary>Removes what the present tables don't allow. With entries of lost rows, nobody could enter the world.</summary>
    public static void LetGo(Character character, GameData data)
    {
        LeaveOneOfEachType(character, data);
        Keep(character.Companions, data.Pets.Kinds);
        Keep(character.Growth.Imprints, data.Growth.Imprints);
        Keep(character.Collected.Cards, data.Collections.Cards);
        Keep(character.Collected.Emblems, data.Collections.Emblems);
        Keep(character.Collected.ThingRows, data.Collections.ThingRows);
        Array.ForEach(character.Talents, cells => Keep(cells, data.TalentCells)); // the points of removed cells are free again
    }

    /// <summary>
    /// Players have one open quest of each type, but a quest may have changed its type since. The one that stays is one that the
    /// character may begin now, if possible one that was accepted. The others are offered again when their turn comes.
    /// </summary>
    private static void LeaveOneOfEachType(Character character, GameData data)
    {
        CGameTable.SQuestData Row(Quest quest) => data.Quests.GetValueOrDefault(quest.Index);
        HashSet<Quest?> kept = [.. character.Quests
            .Where(static quest => quest.State != EQuestState.QS_DONE)
            .GroupBy(quest => Row(quest).QuestType)
            .Select(open => open.MaxBy(quest => (QuestRequests.MayBegin(character, Row(quest)), quest.State)))];
        character.Quests.RemoveAll(quest => quest.State != EQuestState.QS_DONE && !kept.Contains(quest));
    }

    private static void Keep<TKey, TValue, TRow>(IDictionary<TKey, TValue> own, Dictionary<TKey, TRow> rows) where TKey : notnull
    {
        foreach (TKey gone in own.Keys.Where(key => !rows.ContainsKey(key)).ToArray())
        {
            own.Remove(gone);
        }
    }
}

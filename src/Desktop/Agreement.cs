/*
 * Collects every mismatch between the local world's hero and the client's state into one line of
 * text, joined by "; ". Place, purse, health, bag and count limits are each passed through the
 * local function Compare, which adds an entry only on a difference. Nothing is changed on either
 * side, so an empty result means that all compared values agree.
 */
using Tiv.LocalWorld.Game;

namespace Tiv.Desktop;

/// <summary>
/// Compares what the client knows about its character with the record of the local world. Only meaningful in a game
/// played step by step, when nothing has happened for a moment.
/// </summary>
internal static class Agreement
{
    private const float LeastGap = 3;

    /// <summary>Lists all differences; empty if there are none.</summary>
    public static string Differences(Hero hero, CNetData client)
    {
        // Ends here with a text of its own, so that nothing is compared for a hero who isn't in
        // the field.
        if (!hero.IsInField)
        {
            return "The world still waits for the character";
        }
        List<string> all = [];
        Compare("Map", hero.Zone.Map.Id, CMapManager.s_Instance.MapID);
        Compare("Alive", hero.IsAlive, CActorMyPlayer.s_Instance.IsAlive);
        CActorMyPlayer actor = CActorMyPlayer.s_Instance;
        // Positions are compared as text, where the smallest deviation would count, so a gap of up
        // to 3 is let through first.
        if (hero.IsAlive
            && !actor.IsMoving
            && !actor.IsTargetMoving
            && CGameUtility.Flat(hero.Position - actor.Node.Position).Length() > LeastGap)
        {
            Compare("Place", hero.Position, actor.Node.Position);
        }
        foreach (EPropertType kind in (EPropertType[])[EPropertType.GOLD, EPropertType.DIA, .. Totals.Coins])
        {
            Compare($"{kind}", hero.Purse[kind], client.m_PropertyData.GetProperty(kind));
        }
        Compare("Health", hero.Health, client.m_MyPlayer.m_nHP);
        Compare("Mana", hero.Mana, client.m_MyPlayer.m_nMP);
        Dictionary<ulong, Belonging> bag = hero.Character.Bag.ToDictionary(static thing => thing.Uid);
        // The union also finds things that only the client or only the record has.
        foreach (ulong uid in bag.Keys.Union(client.m_dicInvenItem.Keys))
        {
            Belonging? thing = bag.GetValueOrDefault(uid);
            CNetData.CItemData? known = client.m_dicInvenItem.GetValueOrDefault(uid);
            Compare($"Thing {uid}", (thing?.Index, thing?.Count, thing?.Enchant), (known?.m_item_index, known?.m_cCnt, known?.m_cPower));
        }
        foreach ((EItemMaxHaveType kind, int count) in client.m_dicCountLimit)
        {
            // Adds up stacks: two things of this kind with counts 3 and 4 make 7.
            int carried = bag.Values
                .Where(thing => CGameTable.ItemData.GetValue(thing.Index)?.ItemMaxHaveType == kind)
                .Sum(static thing => thing.Count);
            Compare($"{kind}", carried, count);
        }
        return string.Join("; ", all);

        void Compare<T>(string what, T record, object? known)
        {
            // Comparing texts lets number types differ: an int 5 equals a uint 5. Null becomes an
            // empty text.
            if ($"{record}" != $"{known}")
            {
                all.Add($"{what} {record}, here {known}");
            }
        }
    }
}

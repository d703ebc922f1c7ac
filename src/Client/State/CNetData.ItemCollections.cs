/*
 * Keeps the completed collections and the number of registered items, turns them into effects, and
 * decides whether something in the bag can be given to a collection. AddItemCollectList replaces
 * this state as a whole, while AddItemCollectIndex and SetRegisterItemCollectIndex update it piece
 * by piece. GetItemState chooses between the material check and the enchant check, which ends in
 * EnchantState. Both read the bag through Spare, so locked or worn stacks don't qualify.
 */
namespace Tiv;

/// <summary>Item collections, and how far the player's items complete them.</summary>
internal sealed partial class CNetData
{
    /// <summary>Marks the groups that ask for enchanted items.</summary>
    private const char EnchantGroup = '1';

    /// <summary>The number of items given to collections.</summary>
    public int m_RegisterItemCount { get; private set; }

    /// <summary>The number of complete collections that count towards the total.</summary>
    public int m_ClearItemCollectCount { get; private set; }
    public List<uint> m_ItemCollectIndices { get; } = [];

    public void AddItemCollectList(List<uint> complete, int registered)
    {
        m_ItemCollectIndices.Clear();
        m_ItemCollectIndices.AddRange(complete);
        m_RegisterItemCount = registered;
        m_ClearItemCollectCount = complete.Count(CountsTowardTotal);
    }

    public void AddItemCollectIndex(uint collection)
    {
        // Without this check a repeated collection would be counted twice and its effects listed
        // twice.
        if (m_ItemCollectIndices.Contains(collection))
        {
            return;
        }
        m_ItemCollectIndices.Add(collection);
        // A collection that is excluded or missing from the table stays in the list but adds
        // nothing, so the count can be lower than the list's length.
        m_ClearItemCollectCount += CountsTowardTotal(collection) ? 1 : 0;
    }

    /// <summary>The last step reached with this number of items; 0 before the first.</summary>
    public int GetRegisterItemCollectIdx(int count) => ReachedSteps(count).Select(row => row.Index).LastOrDefault();

    public void SetRegisterItemCollectIndex(int count)
    {
        // Must run before the new count is stored, because the old step is worked out from
        // m_RegisterItemCount. The signal is set only when the step index rises.
        if (GetRegisterItemCollectIdx(count) > GetRegisterItemCollectIdx(m_RegisterItemCount))
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_ItemCollectEffect, true);
        }
        m_RegisterItemCount = count;
    }

    /// <summary>
    /// Collections and their effects that are missing from the tables are skipped. An effect
    /// granted by several collections appears several times.
    /// </summary>
    public List<uint> GetItemCollectEffectList()
    {
        List<uint> effects =
        [
            .. from collection in m_ItemCollectIndices
               where CGameTable.ItemCollection.IsKey(collection)
               from effect in CGameTable.ItemCollection.GetValue(collection).ListTableEffectData
               where CGameTable.EffectData.IsKey(effect)
               select effect,
        ];
        if (m_RegisterItemCount > 0)
        {
            effects.AddRange(ReachedSteps(m_RegisterItemCount).Select(row => row.EffectId));
        }
        return effects;
    }

    public bool ItemCollectBuff() => m_ItemCollectIndices.Count > 0 || ReachedSteps(m_RegisterItemCount).Any();

    /// <summary>
    /// Here soulEnchant is a minimum that lower-level stacks must meet too; the GetEnchantItem
    /// overload wants the exact value, and only at the requested level.
    /// </summary>
    public EICITEM_TYPE GetEnchantItemState(short enchant, uint index, short soulEnchant = 0) =>
        EnchantState(enchant, index, 0, out _, stack => stack.m_bSoulEnchant >= soulEnchant, lowerToo: true);

    /// <summary>Also returns the stack to give; never the one that is being deleted.</summary>
    public EICITEM_TYPE GetEnchantItem(out ulong uid, short enchant, uint index, ulong deleted) =>
        EnchantState(enchant, index, deleted, out uid, _ => true, lowerToo: false);

    public EICITEM_TYPE GetEnchantItem(out ulong uid, short enchant, uint index, short soulEnchant, ulong deleted) =>
        EnchantState(enchant, index, deleted, out uid, stack => stack.m_bSoulEnchant == soulEnchant, lowerToo: false);

    public EICITEM_TYPE GetItemState(char group, short enchant, short soulEnchant, uint index, uint quantity)
    {
        if (CGameUtility.GetItemType(index) != EItemType.IT_MATERIAL)
        {
            return group == EnchantGroup ? GetEnchantItemState(enchant, index, soulEnchant) : EICITEM_TYPE.EIC_NONE;
        }
        List<CItemData> stacks = GetInvenAllItems(index, exceptSoulEnchant: false, AnyEnchant).Items;
        // A single stack must hold the quantity; stacks aren't added up. If 10 are wanted, stacks
        // of 6 and 7 give EIC_KEEP, and one of 12 gives EIC_REGISTRATION.
        return stacks.Exists(stack => stack.m_cCnt > 0 && stack.m_cCnt >= quantity) ? EICITEM_TYPE.EIC_REGISTRATION
            : quantity >= 2 && stacks.Exists(stack => stack.m_cCnt > 0) ? EICITEM_TYPE.EIC_KEEP
            : EICITEM_TYPE.EIC_NONE;
    }

    /// <summary>
    /// A fitting stack of the exact level ends the search, while a lower one only sets EIC_KEEP and
    /// the search goes on. Higher ones are ignored: for level 5, stacks at 3 and 7 give EIC_KEEP,
    /// and uid stays 0.
    /// </summary>
    private EICITEM_TYPE EnchantState(short enchant, uint index, ulong deleted, out ulong uid, Predicate<CItemData> fits, bool lowerToo)
    {
        (uid, EICITEM_TYPE state) = (0, EICITEM_TYPE.EIC_NONE);
        foreach (CItemData stack in Spare(index, exceptSoulEnchant: false))
        {
            if (stack.m_item_uid == deleted)
            {
                continue;
            }
            if (stack.m_cPower == enchant && fits(stack))
            {
                uid = stack.m_item_uid;
                return EICITEM_TYPE.EIC_REGISTRATION;
            }
            if (stack.m_cPower < enchant && (!lowerToo || fits(stack)))
            {
                state = EICITEM_TYPE.EIC_KEEP;
            }
        }
        return state;
    }

    private static bool CountsTowardTotal(uint collection) =>
        CGameTable.ItemCollection.TryGet(collection, out var row) && !row.IsCollectExcluded();

    /// <summary>
    /// Stops at the first step that needs more, so the table must list its steps by rising
    /// nRegisterCnt. With steps at 10, 20 and 30, a count of 25 reaches two.
    /// </summary>
    private static IEnumerable<CGameTable.SItemRegister> ReachedSteps(int count) =>
        CGameTable.ItemRegister.GetKeyList().Select(CGameTable.ItemRegister.GetValue).TakeWhile(row => row.nRegisterCnt <= count);
}

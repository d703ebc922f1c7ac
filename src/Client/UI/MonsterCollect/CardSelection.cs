namespace Tiv;

/// <summary>The copies of creature cards that the player has selected, to fuse them in pairs or to register them.</summary>
internal sealed class CardSelection
{
    public const int Most = 20;

    private readonly List<CNetData.CItemData> _copies = [];

    public IReadOnlyList<CNetData.CItemData> Copies => _copies;
    public int Count => _copies.Count;
    public List<ulong> Uids => _copies.ConvertAll(static copy => copy.m_item_uid);

    /// <summary>The grade of the first card. Only cards of the same grade can be fused.</summary>
    public int Grade => Count > 0 ? GradeOf(_copies[0]) : 0;

    private static CNetData Data => CNetData.s_Instance;

    public long Gold => _copies.Sum(static copy => (long)Row(copy).CostGold);

    /// <summary>How many pins it costs to keep the better effects.</summary>
    public int Pins => _copies.Sum(static copy => PinsFor((int)copy.m_item_index));

    public long FusionGold => CGameTable.MonsterCollectCompose.TryGet(Grade, out var row) ? row.ComposeGold * (long)(Count / 2) : 0;

    public static CGameTable.SMonsterCollect Row(CNetData.CItemData card) => CGameTable.MonsterCollection.GetValue((int)card.m_item_index);
    public static int GradeOf(CNetData.CItemData card) => (int)Row(card).MonsterGrade;

    public static int PinsFor(int card) =>
        Data.GetMonColData((uint)card) == null
            ? 0
            : CGameTable.ProtectionConfig.GetTokenCost(CGameTable.MonsterCollection.GetValue(card).MonsterGrade,
                Data.GetEffectGrade((uint)card)).Item2;

    /// <summary>The cards in the bag that aren't locked.</summary>
    public static IEnumerable<CNetData.CItemData> Held => Data.m_dicInvenItem.Values
        .Where(static item => !item.m_blLock
            && CGameUtility.IsMonsterCard(item.m_item_index)
            && CGameTable.MonsterCollection.IsKey((int)item.m_item_index));

    /// <summary>Selected cards that aren't registered yet, and of which the player would have no copy left.</summary>
    public IEnumerable<uint> LastOnes => _copies.Select(static copy => copy.m_item_index).Distinct()
        .Where(card => Data.GetMonColData(card) == null && !Held.Any(stack => stack.m_item_index == card && Left(stack) > 0));

    public int Left(CNetData.CItemData stack) => stack.m_cCnt - _copies.Count(copy => copy.m_item_uid == stack.m_item_uid);
    public bool IsAlreadySelected(uint card) => _copies.Exists(copy => copy.m_item_index == card);

    /// <summary>Removes cards from the selection that the player doesn't have any more.</summary>
    public void KeepHeld()
    {
        CNetData.CItemData[] chosen = [.. _copies];
        Clear();
        foreach (CNetData.CItemData held in chosen
            .Select(static copy => Data.GetInvenItemFromUID(copy.m_item_uid))
            .OfType<CNetData.CItemData>())
        {
            Add(held);
        }
    }

    public void Clear() => _copies.Clear();
    public void RemoveAt(int place) => _copies.RemoveAt(place);

    /// <summary>Returns null if the card was selected, otherwise the key of the text that says why not. This key may be empty.</summary>
    /// <param name="tab">0 for all grades, otherwise the grade plus 1.</param>
    public string? AddItemCompose(CNetData.CItemData card, int tab) =>
        Count >= Most ? ""
        : !Fuses(GradeOf(card)) ? "Text_MoneterCollect_NotCompose"
        : tab != 0 && GradeOf(card) + 1 != tab ? Count == 0 ? "Text_MonsterCollect_SetGradeNotCard" : "Text_MonsterCollect_DiffGrade"
        : Add(card);

    /// <summary>Selects one copy of a card. Cards whose effect is locked or has the highest grade are refused.</summary>
    public string? AddItemRegister(CNetData.CItemData card) =>
        Count >= Most || CGameUtility.IsMonCardLock((int)card.m_item_index) ? ""
        : Data.GetEffectGrade(card.m_item_index) == MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND ? "Text_MonsterCollect_Highest"
        : IsAlreadySelected(card.m_item_index) ? "ERR_MON_REGISTERED"
        : Add(card);

    /// <summary>Selects pairs of the lowest grade that has any.</summary>
    /// <param name="all">True to include cards whose effect isn't locked in the book.</param>
    public void AutoComposeSlot(int tab, bool all)
    {
        Clear();
        IEnumerable<IGrouping<int, CNetData.CItemData>> grades = Held
            .Where(card => all || CGameUtility.IsMonCardLock((int)card.m_item_index))
            .GroupBy(GradeOf)
            .OrderBy(static grade => grade.Key);
        foreach (IGrouping<int, CNetData.CItemData> grade in grades.Where(grade => Fuses(grade.Key) && (tab == 0 || grade.Key + 1 == tab)))
        {
            CNetData.CItemData[] copies = [.. grade.SelectMany(static card => Enumerable.Repeat(card, card.m_cCnt)).Take(Most)];
            if (copies.Length >= 2)
            {
                _copies.AddRange(copies[..(copies.Length / 2 * 2)]);
                return;
            }
        }
    }

    /// <summary>Selects cards that aren't registered first, then by grade, the highest first.</summary>
    /// <param name="effects">The grades of effects that may be drawn anew; -1 stands for cards that aren't registered.</param>
    public void AutoRegistByCondition(Predicate<int> grades, Predicate<int> effects)
    {
        Clear();
        foreach (CNetData.CItemData card in Held
            .Where(card => grades(GradeOf(card)) && effects((int)Data.GetEffectGrade(card.m_item_index)))
            .OrderBy(static card => Data.GetMonColData(card.m_item_index) != null)
            .ThenByDescending(GradeOf)
            .ThenByDescending(static card => card.m_item_index))
        {
            AddItemRegister(card);
        }
    }

    /// <summary>Cards of the highest grade can't be fused.</summary>
    private static bool Fuses(int grade) => CGameTable.MonsterCollectCompose.TryGet(grade, out _);

    private string? Add(CNetData.CItemData card)
    {
        if (Left(card) <= 0)
        {
            return "Text_MonsterCollect_MaxCount";
        }
        _copies.Add(card);
        return null;
    }
}

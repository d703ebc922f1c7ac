/*
 * Keeps the player's monster cards and works out the effects they give. The card list, the cards
 * by area and the counts by grade must agree: AddMonsterCollectidx and Clear_MonsterCollect change
 * them together, while code that edits the list or a card's effect itself has to call
 * UpdateMonsterRegisterEffectCountPerGrade afterwards. GetMonsterCollect_EffectList then draws on
 * all three.
 */
namespace Tiv;

/// <summary>Monster cards in the player's collection.</summary>
internal sealed partial class CNetData
{
    /// <summary>
    /// Grades 0 to 4 have a count of their own; a higher one is counted as 4.
    /// </summary>
    private const int MAX_GRADE = 5;

    /// <summary>For each grade, the number of cards with an effect of at least this grade.</summary>
    private readonly int[] _cardsFromGrade = new int[MAX_GRADE];

    public List<CMonsterCollectionData> m_ListMonsterCollectData { get; } = [];

    /// <summary>The cards of each area.</summary>
    public Dictionary<int, List<int>> m_AreaData { get; } = [];

    public bool MonsterCollectBuff() => m_ListMonsterCollectData.Count > 0;
    public CMonsterCollectionData? GetMonColData(uint card) => m_ListMonsterCollectData.Find(entry => entry.m_nCardID == card);
    /// <summary>
    /// Gives 0 for a grade outside the array instead of throwing.
    /// </summary>
    public int MonsterRegisterEffectGradeCount(int grade) => _cardsFromGrade.ElementAtOrDefault(grade);

    public MONSTERREGISTER_GRADE GetEffectGrade(uint card) =>
        GetMonColData(card) is { } entry ? GradeOf(entry) : MONSTERREGISTER_GRADE.MONSTERREGISTER_NONE;

    /// <summary>Adds a card, or replaces it if it is there already.</summary>
    public void AddMonsterCollectidx(CMonsterCollectionData card)
    {
        // A replaced card moves to the end of the list.
        m_ListMonsterCollectData.RemoveAll(entry => entry.m_nCardID == card.m_nCardID);
        m_ListMonsterCollectData.Add(card);
        // A card the table doesn't know stays in the list but belongs to no area.
        if (CGameTable.MonsterCollection.IsKey(card.m_nCardID))
        {
            int area = CGameTable.MonsterCollection.GetValue(card.m_nCardID).AreaGroupId;
            if (!m_AreaData.TryGetValue(area, out List<int>? cards))
            {
                m_AreaData.Add(area, cards = []);
            }
            // A replaced card is here already. Listing it twice would make an area of 3 look
            // complete with 2 different cards.
            if (!cards.Contains(card.m_nCardID))
            {
                cards.Add(card.m_nCardID);
            }
        }
        // Counted afresh, since a replacement may have lowered the grade.
        UpdateMonsterRegisterEffectCountPerGrade();
    }

    public void UpdateMonsterRegisterEffectCountPerGrade()
    {
        Array.Clear(_cardsFromGrade);
        foreach (CMonsterCollectionData card in m_ListMonsterCollectData)
        {
            // A card counts for its own grade and all below. Cards of grades 1 and 3 give the
            // counts 2, 2, 1, 1, 0.
            for (int grade = Math.Min((int)GradeOf(card), MAX_GRADE - 1); grade >= 0; grade--)
            {
                _cardsFromGrade[grade]++;
            }
        }
    }

    /// <summary>The effects of the cards, of the steps reached by their number, and of complete areas.</summary>
    public List<uint> GetMonsterCollect_EffectList()
    {
        List<uint> effects = [.. m_ListMonsterCollectData.Select(card => (uint)card.m_nEffectID).Where(CGameTable.EffectData.IsKey)];
        // Without any card, a row that asks for 0 cards would otherwise be granted.
        if (MonsterCollectBuff())
        {
            effects.AddRange(CGameTable.MonsterRegister.GetKeyList().Select(CGameTable.MonsterRegister.GetValue)
                .Where(row => MonsterRegisterEffectGradeCount(row.GroupGrade) >= row.nRegisterCnt).Select(row => row.EffectId));
        }
        // An area is complete when as many cards are held as its group has. A missing group gives
        // null, which equals no count.
        effects.AddRange(m_AreaData.Where(area => CGameTable.MonsterCollectArea.IsKey(area.Key)
                && CGameTable.MonsterCollection.m_dicGroupList.GetValueOrDefault(area.Key)?.Count == area.Value.Count)
            .Select(area => CGameTable.MonsterCollectArea.GetValue(area.Key).RewardEffectId));
        return effects;
    }

    public void Clear_MonsterCollect()
    {
        m_ListMonsterCollectData.Clear();
        m_AreaData.Clear();
        Array.Clear(_cardsFromGrade);
    }

    /// <summary>
    /// The grade depends on the effect the card has drawn, not on the card alone.
    /// </summary>
    private static MONSTERREGISTER_GRADE GradeOf(CMonsterCollectionData card) => CGameTable.MonsterCollection.IsKey(card.m_nCardID)
        ? CGameTable.MonsterCollection.GetValue(card.m_nCardID).GetEffectGrade((uint)card.m_nEffectID)
        : MONSTERREGISTER_GRADE.MONSTERREGISTER_NONE;

    public sealed partial class CMonsterCollectionData : CBaseScrollItem
    {
        [Sent] public int m_nCardID;
        [Sent] public int m_nEffectID;

        /// <summary>Not 0 if the card's effect is locked against being drawn again.</summary>
        [Sent] public byte m_byLock;
    }
}

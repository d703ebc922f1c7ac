/*
 * Keeps the owned emblems, the two equipped sets and the collections, and works out the effects
 * they give. SetEmblemData files an emblem under the grade of its table row, so the emblem's
 * SetData or Fields has to run first. EquipEmblem picks the set in use by m_MyPlayer.IsSetA, and
 * GetEmblemEquipBuff reads just that one, whereas GetEquipState of an emblem looks at both. The
 * effects are gathered anew at each call, and the same effect may occur more than once.
 */
namespace Tiv;

/// <summary>The player's emblems and their collections.</summary>
internal sealed partial class CNetData
{
    /// <summary>The owned emblems by grade.</summary>
    public Dictionary<int, List<CEmblemData>> m_DicEmblemData { get; } = [];

    // The equipped emblems of each set, by slot. The value of an empty slot is null.
    public Dictionary<long, CEmblemData?> m_EquipEmblemA { get; } = [];
    public Dictionary<long, CEmblemData?> m_EquipEmblemB { get; } = [];
    /// <summary>
    /// By the Index of the collection. GetEmblemCollectionBuff takes a missing key for a collection
    /// without emblems.
    /// </summary>
    public Dictionary<uint, List<uint>> m_DicEmblemCollection { get; } = [];
    public Dictionary<int, int> m_DicEmblemFailData { get; } = [];
    public List<uint> m_ListNewEmblem { get; } = [];

    /// <summary>Collections that received a new emblem while their page was open.</summary>
    public HashSet<uint> NewInEmblemCollections { get; } = [];

    /// <summary>
    /// Chosen at each read, so a reference kept while the player changes sets still points to the
    /// former set.
    /// </summary>
    public Dictionary<long, CEmblemData?> EquipEmblem => m_MyPlayer.IsSetA ? m_EquipEmblemA : m_EquipEmblemB;

    public void ResetEmblemEquip()
    {
        m_EquipEmblemA.Clear();
        m_EquipEmblemB.Clear();
    }

    public void SetEmblemData(CEmblemData emblem)
    {
        // Without a table row the emblem's Grade wouldn't be its own, and it would land in the
        // wrong list.
        if (!CGameTable.EmblemData.IsKey(emblem.EmblemID))
        {
            return;
        }
        if (!m_DicEmblemData.TryGetValue(emblem.Grade, out List<CEmblemData>? emblems))
        {
            m_DicEmblemData.Add(emblem.Grade, emblems = []);
        }
        // An emblem that is already known is replaced at its place, so the order stays and the new
        // Count takes the place of the old one instead of being added to it.
        int at = emblems.FindIndex(other => other.EmblemID == emblem.EmblemID);
        if (at < 0)
        {
            emblems.Add(emblem);
        }
        else
        {
            emblems[at] = emblem;
        }
    }

    /// <summary>
    /// Searches just the given grade. Null means that the grade has no list yet or that its list
    /// lacks the emblem.
    /// </summary>
    public CEmblemData? GetEmblemData(int grade, uint emblem) =>
        m_DicEmblemData.GetValueOrDefault(grade)?.Find(entry => entry.EmblemID == emblem);

    /// <summary>The effects of complete collections.</summary>
    public List<uint> GetEmblemCollectionBuff() =>
    [
        .. from key in CGameTable.EmblemCollection.GetKeyList()
           let row = CGameTable.EmblemCollection.GetValue(key)
           let own = m_DicEmblemCollection.GetValueOrDefault(row.Index, [])
           where row.ListCollectionEmblem.TrueForAll(emblem => emblem != 0 && own.Contains(emblem))
           from effect in row.ListCollectionEffect
           select effect,
    ];

    /// <summary>The effects of equipped emblems.</summary>
    public List<uint> GetEmblemEquipBuff() =>
    [
        .. from emblem in EquipEmblem.Values
           where emblem != null
           let buff = CGameTable.EmblemEffect.GetEmblemLevelBuff(emblem.m_TableData.EffectGroup, emblem.Level)
           where CGameTable.BuffData.IsKey(buff)
           from effect in CGameTable.BuffData.GetValue(buff).Effect_Id
           select effect,
    ];

    /// <summary>A kind of emblem that the player owns.</summary>
    public sealed class CEmblemData : IWireRecord
    {
        public uint EmblemID;
        public int Level;
        public int Count;

        public CGameTable.SEmblemData m_TableData { get; private set; }
        public string Name => m_TableData.Name;
        public int Grade => m_TableData.Grade;
        /// <summary>
        /// An entry can be in the lists with a Count of 0, so finding one doesn't prove ownership.
        /// </summary>
        public bool Have => Count > 0;
        public EEquipType Equip => GetEquipState();

        public void SetData(uint emblem, int level, int count)
        {
            EmblemID = emblem;
            Level = level;
            Count = count;
            TakeRow();
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref EmblemID);
            wire.Field(ref Level);
            wire.Field(ref Count);
            // Comes last because it looks up the EmblemID that may just have been read.
            TakeRow();
        }

        /// <summary>
        /// Tells whether the emblem is worn in the set in use or only in the other one. Worn in A
        /// alone, it gives ET_Equipped_A while B is in use, but ET_Equipped while A is; worn in
        /// both, it gives ET_Equipped.
        /// </summary>
        public EEquipType GetEquipState()
        {
            bool a = Worn(s_Instance.m_EquipEmblemA);
            bool b = Worn(s_Instance.m_EquipEmblemB);
            bool setA = s_Instance.m_MyPlayer.IsSetA;
            return (a, b) switch
            {
                (false, false) => EEquipType.ET_None,
                (true, false) when !setA => EEquipType.ET_Equipped_A,
                (false, true) when setA => EEquipType.ET_Equipped_B,
                _ => EEquipType.ET_Equipped,
            };
        }

        /// <summary>
        /// An empty slot yields null, which doesn't equal any id, so it is passed over.
        /// </summary>
        private bool Worn(Dictionary<long, CEmblemData?> set) => set.Values.Any(emblem => emblem?.EmblemID == EmblemID);

        private void TakeRow()
        {
            // An unknown id leaves the former row in place, so Name and Grade belong to this
            // emblem only if the table has its id.
            if (CGameTable.EmblemData.IsKey(EmblemID))
            {
                m_TableData = CGameTable.EmblemData.GetValue(EmblemID);
            }
        }
    }
}

/*
 * Holds the tables for collecting monster cards: the cards, their areas, the effects a card can
 * give, and the prices and rewards. A card points to its group of effects by EffectGroupId, and
 * its GetEffect methods pass the question on to MonsterCollectRandom. Two lookups are prepared
 * after loading: SetGroupDictionary sorts the cards into areas, and SetSortDictionary collects the
 * option types of each effect group. Until the latter has run, SMonsterCollect.GetEffectIdx
 * returns false, whereas GetEffectGrade needs just the rows.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMonsterCollection MonsterCollection { get; } = new();
    public static CMonsterCollectArea MonsterCollectArea { get; } = new();
    public static CMonsterCollectRandom MonsterCollectRandom { get; } = new();
    public static CMonsterCollectCompose MonsterCollectCompose { get; } = new();
    public static CMonsterRegister MonsterRegister { get; } = new();

    internal sealed class CMonsterCollection : TableNodeDictionary<int, SMonsterCollect>
    {
        /// <summary>The cards of each area, lowest grade first.</summary>
        public readonly Dictionary<int, List<SMonsterCollect>> m_dicGroupList = [];

        /// <summary>Prepares the areas, once the table is loaded. This reads all rows.</summary>
        public void SetGroupDictionary()
        {
            foreach (int card in m_dicSrcPosition.Keys)
            {
                SMonsterCollect row = GetValue(card);
                // Rows are structs, so the list holds copies. They are added without clearing the
                // list, so the method is meant to run once.
                m_dicGroupList.GetOrCreateValue(row.AreaGroupId).Add(row);
            }
            foreach (List<SMonsterCollect> cards in m_dicGroupList.Values)
            {
                // Sort isn't stable, so cards of the same grade have no fixed order among
                // themselves.
                cards.Sort((l, r) => l.MonsterGrade.CompareTo(r.MonsterGrade));
            }
        }
    }

    internal struct SMonsterCollect
    {
        [Cell] public int CardId;
        [Cell] public int AreaGroupId;
        [Cell] public MONSTERREGISTER_GRADE MonsterGrade;
        [Cell(LocalName = true)] public string m_MonsterName;
        [Cell] public int FailRate;
        [Cell] public int CostGold;
        [Cell] public uint EffectGroupId;
        [Cell] public int Monster_LV;

        public readonly string MonsterName => $"<color=#{Colour}>{StringHelper.Level(Monster_LV)} {m_MonsterName}</color>";

        public readonly string MonsterOnlyName => $"<color=#{Colour}>{m_MonsterName}</color>";

        /// <summary>
        /// The grade is cast to EMonsterType by its number, so the colour is right only as long as
        /// the two enums agree.
        /// </summary>
        private readonly string Colour => CGameUtility.GetMonsterGradeNameColor((EMonsterType)MonsterGrade);

        /// <summary>
        /// With the effects 11, 12 and 13 in the group, 13 has grade 2. A group that has no row
        /// gives MONSTERREGISTER_NONE, while an effect that isn't in an existing group gives -1.
        /// </summary>
        public readonly MONSTERREGISTER_GRADE GetEffectGrade(uint _EffectId) =>
            MonsterCollectRandom.TryGet(EffectGroupId, out var row)
                ? row.GetEffectIdGrade(_EffectId)
                : MONSTERREGISTER_GRADE.MONSTERREGISTER_NONE;

        /// <summary>
        /// The argument is compared with the option types of the group and not with effect ids, so
        /// pass the Option_Type of an effect.
        /// </summary>
        public readonly bool GetEffectIdx(uint _EffectIdx) =>
            MonsterCollectRandom.IsKey(EffectGroupId) && MonsterCollectRandom.GetEffectIdx(EffectGroupId, _EffectIdx);
    }

    internal sealed class CMonsterCollectArea : TableLoadDictionary<int, SMonsterCollectArea>;

    internal struct SMonsterCollectArea
    {
        [Cell] public uint Index;
        [Cell] public int AreaType;
        [Cell(LocalName = true)] public string AreaText;
        [Cell] public int LineOrder;
        [Cell] public uint RewardEffectId;
        [Cell] public ERewardType eRewardType;
        [Cell] public uint RewardId;
        [Cell] public int RewardCnt;
    }

    internal sealed class CMonsterCollectRandom : TableNodeDictionary<uint, SMonsterCollectRandom>
    {
        /// <summary>The kinds of options that each group of effects can give.</summary>
        public readonly Dictionary<uint, List<uint>> m_dicOptionIdx = [];

        /// <summary>
        /// Effects without a row in EffectData are left out, so positions here can differ from
        /// those in ListEffectData: if 12 is unknown among 11, 12 and 13, two options remain. The
        /// entry is replaced and not extended, so it can be set again.
        /// </summary>
        public void SetOptionData(SMonsterCollectRandom _Data) =>
            m_dicOptionIdx[_Data.Index] =
                [.. _Data.ListEffectData.Where(EffectData.IsKey).Select(effect => (uint)EffectData.GetValue(effect).Option_Type)];

        /// <summary>Runs once the table is loaded.</summary>
        public void SetSortDictionary()
        {
            // EffectData has to be loaded before this, as the option types are looked up there.
            foreach (uint group in m_dicSrcPosition.Keys) { SetOptionData(GetValue(group)); }
        }

        /// <summary>
        /// Despite its name, _EffectID is an option type. 0 is turned down first, so an option type
        /// of 0 in the list never matches.
        /// </summary>
        public bool GetEffectIdx(uint _MonsterEffectIdx, uint _EffectID) =>
            _EffectID != 0 && m_dicOptionIdx.TryGetValue(_MonsterEffectIdx, out List<uint>? options) && options.Contains(_EffectID);
    }

    internal struct SMonsterCollectRandom
    {
        [Cell] public uint Index;
        /// <summary>
        /// Null in a default struct, which GetEffectIdGrade answers with -1.
        /// </summary>
        [Cell(Count = 5, NonZero = true)] public List<uint> ListEffectData;

        /// <summary>The effect's grade, which is its position in the group; -1 if it isn't in the group.</summary>
        public readonly MONSTERREGISTER_GRADE GetEffectIdGrade(uint _EffectID) =>
            (MONSTERREGISTER_GRADE)(ListEffectData?.IndexOf(_EffectID) ?? -1);
    }

    internal sealed class CMonsterCollectCompose : TableLoadDictionary<int, SMonsterCollectCompose>
    {
        protected override int LoadData(CTableReader reader, out SMonsterCollectCompose data)
        {
            // The key from the base class is dropped and MonsterTier is returned instead, so a row
            // is found by its tier and not by Index or CardGrade.
            base.LoadData(reader, out data);
            return data.MonsterTier;
        }
    }

    internal struct SMonsterCollectCompose
    {
        [Cell] public uint Index;
        [Cell] public int CardGrade;
        [Cell] public int MonsterTier;
        [Cell] public int ComposeGold;
    }

    internal sealed class CMonsterRegister : TableNodeDictionary<int, SMonsterRegister>;

    internal struct SMonsterRegister
    {
        [Cell] public int Index;
        [Cell] public int nRegisterCnt;
        [Cell] public uint EffectId;
        [Cell] public byte GroupGrade;
    }
}

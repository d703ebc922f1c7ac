/*
 * Turns a rank into its reward: an effect, a medal or a buff. CRankingData gathers the rows of a
 * ranking in one SRankingInfo, which holds a list of rank bands for each class. A query goes from
 * the table to that entry, then to Band, which picks the band around the rank, and last to one
 * field of it. A missing class or band becomes a zeroed struct on the way, so the result is 0 or
 * an empty string. The rewards for the islet war are a separate list that takes no part in this.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CRankingData RankData { get; } = new();
    public static COccupyRankingReward OccupyRankingRewardData { get; } = new();

    /// <summary>The rewards for rankings. All rows of a ranking are combined in one entry.</summary>
    internal sealed class CRankingData : TableLoadDictionary<uint, SRankingInfo>
    {
        /// <summary>
        /// Works only if the returned entry is stored under the returned key before the next row is
        /// read, because the next row of the same ranking looks for it there.
        /// </summary>
        protected override uint LoadData(CTableReader reader, out SRankingInfo data)
        {
            SRankingRow row = reader.Read<SRankingRow>();
            // If the ranking is new, TryGetValue leaves a zeroed struct whose dictionary is null,
            // so the entry has to be built here.
            if (!m_dicValue.TryGetValue(row.RankingType, out data))
            {
                data = new SRankingInfo { RankingType = row.RankingType, DicRankingData = [] };
            }
            // The struct is a copy, but its dictionary is a shared reference, so the band also
            // reaches the entry already stored. Bands stay in the order of the rows.
            data.DicRankingData.GetOrCreateValue(row.PlayerClass).Add(row.Data);
            return row.RankingType;
        }

        /// <summary>Finds the buff for a rank. Leaves it unchanged if there is no such ranking.</summary>
        public void GetRankingBuffIdx(uint _RankingType, int _Rank,
            EPlayerClass _ClassType, RankingCharType SelectClassType, ref uint _BuffIdx)
        {
            // Only an unknown ranking leaves _BuffIdx as it was. A known ranking without a band
            // for this rank sets it to 0.
            if (m_dicValue.TryGetValue(_RankingType, out SRankingInfo info))
            {
                info.GetRankingBuffId(_Rank, _ClassType, SelectClassType, out _BuffIdx);
            }
        }

        /// <summary>
        /// Medals come from the PC_COMMON list of the character ranking; its lists for other
        /// classes are not consulted.
        /// </summary>
        public string GetRankingMedalIcon(int _Rank) => Of(RankingType.RANK_CHARACTER).GetRankMedalIcon(_Rank);

        public string GetRankingEffect(int _Rank) => Of(RankingType.RANK_CHARACTER).GetRankEffect(_Rank);

        public string GetPowerEffect(EPlayerClass _ClassType, int _Rank) =>
            Of(RankingType.RANK_POWER).GetPowerRankEffect(_ClassType, _Rank);

        /// <summary>
        /// For an unloaded ranking this is a zeroed struct with a null dictionary, which Band
        /// accepts.
        /// </summary>
        private SRankingInfo Of(RankingType ranking) => m_dicValue.GetValueOrDefault((uint)ranking);
    }

    internal struct SRankingInfo
    {
        public uint RankingType;
        public Dictionary<EPlayerClass, List<SRankingData>> DicRankingData;

        /// <summary>The rankings by character and power have a list for each class, which the player selects.</summary>
        public readonly void GetRankingBuffId(int _Rank, EPlayerClass _ClassType, RankingCharType SelectClassType, out uint _BuffIdx)
        {
            // Within this struct, RankingType in an expression means the field, so the enum's
            // members need the Tiv prefix.
            bool byClass = (RankingType)RankingType is Tiv.RankingType.RANK_CHARACTER or Tiv.RankingType.RANK_POWER
                or Tiv.RankingType.RANK_WORLD_CHARACTER or Tiv.RankingType.RANK_WORLD_POWER;
            // Two classes play a part: SelectClassType chooses the list of bands, and _ClassType
            // chooses the buff within the band found. A SelectClassType of 0 leads to the
            // PC_COMMON list, 2 to the list two places after it.
            _BuffIdx = Band(byClass ? EPlayerClass.PC_COMMON + (int)SelectClassType : EPlayerClass.PC_COMMON, _Rank)
                .GetClassTypeBuffId(_ClassType);
        }

        /// <summary>
        /// A band that was not found has null paths, hence the fallback to an empty string.
        /// </summary>
        public readonly string GetRankMedalIcon(int _Rank) => Band(EPlayerClass.PC_COMMON, _Rank).RewardMedalPath ?? "";

        public readonly string GetRankEffect(int _Rank) => GetPowerRankEffect(EPlayerClass.PC_COMMON, _Rank);

        public readonly string GetPowerRankEffect(EPlayerClass _Class, int _Rank) => Band(_Class, _Rank).RewardEffectPath ?? "";

        /// <summary>
        /// Both ends of a band count. With bands 1 to 1 and 2 to 10, rank 10 finds the second and
        /// rank 11 a zeroed band. If bands overlap, the first in the list wins.
        /// </summary>
        private readonly SRankingData Band(EPlayerClass playerClass, int rank) =>
            DicRankingData?.GetValueOrDefault(playerClass)?.Find(band => band.RankingMin <= rank && rank <= band.RankingMax) ?? default;
    }

    /// <summary>
    /// The first two fields only decide where the row goes; Data is what is kept in the band list.
    /// </summary>
    internal struct SRankingRow
    {
        [Cell] public uint RankingType;
        [Cell] public EPlayerClass PlayerClass;
        [Cell] public SRankingData Data;
    }

    internal struct SRankingData
    {
        [Cell] public uint RewardGroupID;
        [Cell] public int RankingMin;
        [Cell] public int RankingMax;
        [Cell] public string RewardEffectPath;
        [Cell] public string RewardMedalPath;
        [Cell] public uint Reward_WaBuffId;
        [Cell] public uint Reward_AcBuffId;
        [Cell] public uint Reward_SoBuffId;
        [Cell] public uint Reward_RoBuffId;
        [Cell] public uint Reward_PaBuffId;
        [Cell] public uint Reward_WlBuffId;
        [Cell] public uint Reward_LaBuffId;

        /// <summary>
        /// A new class needs its own field and its own case here, or it gets 0, as PC_COMMON does.
        /// </summary>
        public readonly uint GetClassTypeBuffId(EPlayerClass _ClassType) => _ClassType switch
        {
            EPlayerClass.PC_WARRIOR => Reward_WaBuffId,
            EPlayerClass.PC_ARCHER => Reward_AcBuffId,
            EPlayerClass.PC_SORCERESS => Reward_SoBuffId,
            EPlayerClass.PC_ROGUE => Reward_RoBuffId,
            EPlayerClass.PC_PALADIN => Reward_PaBuffId,
            EPlayerClass.PC_WARLOCK => Reward_WlBuffId,
            EPlayerClass.PC_LANCER => Reward_LaBuffId,
            _ => 0,
        };
    }

    /// <summary>The rewards for ranks in the islet war.</summary>
    internal sealed class COccupyRankingReward : TableNodeList<SOccupyRankingReward>;

    /// <summary>
    /// There is no lookup by rank for these rows here, so whoever reads the list has to compare
    /// Ranking_Min and Ranking_Max.
    /// </summary>
    internal struct SOccupyRankingReward
    {
        [Cell] public uint RankingReward_GroupID;
        [Cell] public int Reward_Grade;
        [Cell] public int Ranking_Min;
        [Cell] public int Ranking_Max;
        [Cell] public EPropertType RankingReward_Type;
        [Cell] public uint RankingReward_ID;
        [Cell] public int RankingReward_Count;
        [Cell] public EPropertType WinningBonus_Type;
        [Cell] public uint WinningBonus_ID;
        [Cell] public int WinningBonus_Count;
    }
}

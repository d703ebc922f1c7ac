using R3;
using static Tiv.WorldBossManager;

namespace Tiv;

/// <summary>The boss of one world: first everybody against it, then a trial of who stands longest.</summary>
internal sealed partial class CNetData
{
    public CWorldBoss WorldBoss { get; } = new();

    /// <summary>A hit by a player that was seen on the map of a boss.</summary>
    public void AddBossDamage(uint player, int damage)
    {
        if (CMapManager.On(EMapType.MT_WORLDBOSS))
        {
            WorldBoss.AddDamage(player, damage);
        }
        else if (CMapManager.IsCrossWorldBossMap && player == MyPlayerID)
        {
            CrossWorldBossData.AddDamage(damage);
        }
    }

    public sealed class CWorldBoss
    {
        [Lasts(Life.Session)] public ReactiveProperty<EWorldBossState> m_eState { get; } = new();
        public int m_nWorldBossGroupIndex { get; set; }

        // The map that fits the player's level.
        public int m_nWorldBossMapIndex { get; set; }
        public WorldBossDefficulty m_WorldBossDifficulty { get; set; } = WorldBossDefficulty.End;
        public bool m_bCanEnter { get; set; }

        /// <summary>Of the time in which the doors are open, and of the present state.</summary>
        public SWorldBossTime m_WorldBossTime_Open { get; set; }
        public SWorldBossTime m_WorldBossTime { get; set; }
        public EWorldBossProgress Progress { get; set; }

        public List<SWorldBossRankInfo> m_listWorldBossRankInfo { get; } = [];
        public SWorldBossTrialRankInfo m_worldBossTrialRankInfo { get; set; }
        public SWorldBossTrialPlayerDead m_worldBossTrialPlayerDead { get; set; }
        public SWorldBossResult m_worldBossResult { get; set; }

        /// <summary>The player was sent home at the end and has yet to see the result.</summary>
        public bool IsShowResult { get; set; }

        /// <summary>By player: the points of the hits that were seen here.</summary>
        public Dictionary<uint, int> m_dicWorldBossDamage { get; } = [];

        public void Clear()
        {
            (m_nWorldBossGroupIndex, m_nWorldBossMapIndex, m_bCanEnter, Progress) = (0, 0, false, EWorldBossProgress.WBP_WorldBoss_Close);
            (m_WorldBossTime_Open, m_WorldBossTime) = (default, default);
            (m_worldBossTrialRankInfo, m_worldBossTrialPlayerDead, m_worldBossResult) = (default, default, default);
            ClearWorldBossInfo();
        }

        public void ClearWorldBossInfo()
        {
            m_listWorldBossRankInfo.Clear();
            m_dicWorldBossDamage.Clear();
        }

        public void AddDamage(uint player, int damage) =>
            m_dicWorldBossDamage[player] = (int)Math.Min(int.MaxValue, m_dicWorldBossDamage.GetValueOrDefault(player) + (long)damage * CGameTable.WorldBossConfig.WorldBossPointConstant);

        public int GetMyPoint() => m_dicWorldBossDamage.GetValueOrDefault(s_Instance.MyPlayerID);

        /// <summary>None before the first hit.</summary>
        public EWorldBossGrade GetMyGrade() =>
            m_dicWorldBossDamage.TryGetValue(s_Instance.MyPlayerID, out int points) ? CGameTable.WorldBossGrade.GetGrade(points, contentsType: 1) : EWorldBossGrade.WBG_None;

        /// <summary>A pool says by itself how hard it is: whoever signs in anew during the fight has never seen the doors.</summary>
        public void ArriveOn(uint map)
        {
            if (CGameTable.WorldBossData.m_WorldBossDataDictionary.Values.SelectMany(static rows => rows).FirstOrDefault(row => row.Dungeon_Instance == map) is { Index: not 0 } pool)
            {
                m_WorldBossDifficulty = pool.Dun_Grade;
            }
        }

        /// <summary>The map and difficulty for the player's level.</summary>
        public void UpdateWorldBossDungeonIndex()
        {
            int level = s_Instance.GetMyPlayerLevel();
            CGameTable.SWorldBossData row = CGameTable.WorldBossData.m_WorldBossDataDictionary.GetValueOrDefault(m_nWorldBossGroupIndex)
                ?.Find(row => row.Level_Min <= level && level <= row.Level_Max) ?? default;
            (m_nWorldBossMapIndex, m_WorldBossDifficulty) = row.Index == 0 ? (0, WorldBossDefficulty.End) : (row.Dungeon_Instance, row.Dun_Grade);
        }
    }

    /// <summary>In seconds of the server.</summary>
    public partial struct SWorldBossTime
    {
        [Sent] public long Start;
        [Sent] public long End;
    }

    public partial struct SWorldBossRankInfo
    {
        [Sent] public int nPlayerUID;
        [Sent] public int nRank;
    }

    /// <summary>How many still stand, and the place of the player.</summary>
    public record struct SWorldBossTrialRankInfo(int nRemainedPlayerCount, int nRank);

    /// <summary>Somebody fell: how many still stand, and the place it earned.</summary>
    public record struct SWorldBossTrialPlayerDead(int nNumber, int nRank);

    public record struct SWorldBossResult(int nFinalPoint, int nFinalRank);
}

using R3;
using static Tiv.WorldBossManager;

namespace Tiv;

/// <summary>The world boss: first all players fight it together, then they fight each other in a trial until one is left.</summary>
internal sealed partial class CNetData
{
    public CWorldBoss WorldBoss { get; } = new();

    /// <summary>Counts the damage that a player does to a boss.</summary>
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

        // The map for the player's level.
        public int m_nWorldBossMapIndex { get; set; }
        public WorldBossDefficulty m_WorldBossDifficulty { get; set; } = WorldBossDefficulty.End;
        public bool m_bCanEnter { get; set; }

        /// <summary>When players can enter, and the time of the present state.</summary>
        public SWorldBossTime m_WorldBossTime_Open { get; set; }
        public SWorldBossTime m_WorldBossTime { get; set; }
        public EWorldBossProgress Progress { get; set; }

        public List<SWorldBossRankInfo> m_listWorldBossRankInfo { get; } = [];
        public SWorldBossTrialRankInfo m_worldBossTrialRankInfo { get; set; }
        public SWorldBossTrialPlayerDead m_worldBossTrialPlayerDead { get; set; }
        public SWorldBossResult m_worldBossResult { get; set; }

        /// <summary>Name of the leader of the trial, if it is another player; empty if nobody else is known to lead.</summary>
        public string Leader { get; set; } = "";

        /// <summary>True if the player was sent home at the end and the result is still to be shown.</summary>
        public bool IsShowResult { get; set; }

        /// <summary>The points of each player, from the hits seen by this client.</summary>
        public Dictionary<uint, int> m_dicWorldBossDamage { get; } = [];

        public void Clear()
        {
            m_nWorldBossGroupIndex = 0;
            m_nWorldBossMapIndex = 0;
            m_bCanEnter = false;
            Progress = EWorldBossProgress.WBP_WorldBoss_Close;
            (m_WorldBossTime_Open, m_WorldBossTime) = (default, default);
            m_worldBossTrialRankInfo = default;
            m_worldBossTrialPlayerDead = default;
            m_worldBossResult = default;
            Leader = "";
            ClearWorldBossInfo();
        }

        public void ClearWorldBossInfo()
        {
            m_listWorldBossRankInfo.Clear();
            m_dicWorldBossDamage.Clear();
        }

        public void AddDamage(uint player, int damage) =>
            m_dicWorldBossDamage[player] = (int)Math.Min(int.MaxValue,
                m_dicWorldBossDamage.GetValueOrDefault(player) + (long)damage * CGameTable.WorldBossConfig.WorldBossPointConstant);

        public int GetMyPoint() => m_dicWorldBossDamage.GetValueOrDefault(s_Instance.MyPlayerID);

        /// <summary>The player's grade; none before the first hit.</summary>
        public EWorldBossGrade GetMyGrade() =>
            m_dicWorldBossDamage.TryGetValue(s_Instance.MyPlayerID, out int points)
                ? CGameTable.WorldBossGrade.GetGrade(points, contentsType: 1)
                : EWorldBossGrade.WBG_None;

        /// <summary>Takes over the difficulty of the present map, as it is otherwise unknown to players who logged in during the fight.</summary>
        public void ArriveOn(uint map)
        {
            if (CGameTable.WorldBossData.m_WorldBossDataDictionary.Values.SelectMany(static rows => rows)
                .FirstOrDefault(row => row.Dungeon_Instance == map) is { Index: not 0 } pool)
            {
                m_WorldBossDifficulty = pool.Dun_Grade;
            }
        }

        /// <summary>Sets the map and difficulty for the player's level.</summary>
        public void UpdateWorldBossDungeonIndex()
        {
            int level = s_Instance.GetMyPlayerLevel();
            CGameTable.SWorldBossData row = CGameTable.WorldBossData.m_WorldBossDataDictionary.GetValueOrDefault(m_nWorldBossGroupIndex)
                ?.Find(row => row.Level_Min <= level && level <= row.Level_Max) ?? default;
            (m_nWorldBossMapIndex, m_WorldBossDifficulty) = row.Index == 0
                ? (0, WorldBossDefficulty.End)
                : (row.Dungeon_Instance, row.Dun_Grade);
        }
    }

    /// <summary>In server time.</summary>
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

    /// <summary>The number of players left in the trial, and the player's place.</summary>
    public record struct SWorldBossTrialRankInfo(int nRemainedPlayerCount, int nRank);

    /// <summary>A player has fallen in the trial: the number of players left, and the place reached.</summary>
    public record struct SWorldBossTrialPlayerDead(int nNumber, int nRank);

    public record struct SWorldBossResult(int nFinalPoint, int nFinalRank);
}

using R3;

namespace Tiv;

/// <summary>The boss of all worlds: places are bid for, four teams fight, and what it leaves is sold.</summary>
internal sealed partial class CNetData
{
    public CCrossWorldBossData CrossWorldBossData { get; } = new();

    public sealed class CCrossWorldBossData
    {
        [Lasts(Life.Session)] public ReactiveProperty<ECWBossState> m_eState { get; } = new();

        /// <summary>When the present state began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }
        [Lasts(Life.Session)] public long m_lNextStartDate { get; set; }

        /// <summary>Seconds until the present phase ends.</summary>
        public int TimeLeft => (int)(m_dateServerEvent.AddSeconds(CrossWorldBossPhases.Length(m_eState.Value)) - GameTimer.GetNowDateTime()).TotalSeconds;

        // Bids for a place.
        public int m_CrossWorldBossBidCost { get; set; }
        public int m_CrossWorldBossBidUserCount { get; set; }
        public bool m_CrossWorldBossBidSuccess { get; set; }

        // The fight.
        public int m_CrossWorldBossRanking { get; set; }
        public bool m_CrossWorldBossClear { get; set; }
        public bool m_CrossWorldBossBestTeam { get; set; }
        public int m_CrossWorldBossResultScore { get; set; }

        /// <summary>The player has yet to come home and see the result.</summary>
        public bool IsShowResult { get; set; }
        public int m_CrossWorldBossScore { get; private set; }
        public long CrossWorldBossScore => (long)m_CrossWorldBossScore * CGameTable.WorldBossConfig.CWBossPointConstant;

        // The sale.
        public bool IsCWAuctionOpen { get; set; }
        public int m_CurentAuctionIndex { get; set; }

        /// <summary>The player's own bid; 0 for none.</summary>
        public int m_CurentAuctionBidCost { get; set; }
        [Lasts(Life.Session)] public List<CCrossWorldBossAuctionData> m_AuctionList { get; } = [];

        public void AddDamage(int damage) => m_CrossWorldBossScore = (int)Math.Min(int.MaxValue, (long)m_CrossWorldBossScore + damage);

        /// <summary>What was announced stays: the state, its times and the goods.</summary>
        public void ClearData()
        {
            ForgetBid();
            m_CrossWorldBossBidSuccess = m_CrossWorldBossClear = m_CrossWorldBossBestTeam = IsCWAuctionOpen = false;
            m_CrossWorldBossRanking = m_CrossWorldBossScore = m_CurentAuctionIndex = m_CurentAuctionBidCost = 0;
        }

        public void ForgetBid() => m_CrossWorldBossBidCost = m_CrossWorldBossBidUserCount = 0;
    }

    /// <summary>One of the things for sale.</summary>
    public sealed partial class CCrossWorldBossAuctionData : CBaseScrollItem
    {
        [Sent] public int nItemIndex;
        [Sent] public int nItemCount;
        [Sent] public int nBidMinStartPrice;
        [Sent] public int nBidCost;

        /// <summary>When the bidding for it began; 0 while it waits.</summary>
        [Sent] public long nBidTime;

        /// <summary>Its place in the list.</summary>
        public int nAuctionIndex { get; set; }
        public EBidState nBidState { get; set; }

        /// <summary>My bid was the last.</summary>
        public bool IsMine { get; set; }

        public enum EBidState { Waits, Runs, Over }

        /// <summary>When the bidding for it ends.</summary>
        public long EndTime => nBidTime + CGameTable.WorldBossConfig.CWBoss_WorldAuction_Time;
    }

    public partial struct CCrossWorldBossTeamInfo
    {
        [Sent] public int nTeamID;
        [Sent] public int nTeamScore;
        [Sent] public int nAliveCnt;
    }

    /// <summary>A dungeon of all worlds, as its window lists it.</summary>
    public partial struct StCrossWorldDungeonInfoCLI
    {
        [Sent] public uint m_nMapIndex;
        [Sent] public bool m_bIsOpen;
        [Sent] public int m_nUserCnt;
    }
}

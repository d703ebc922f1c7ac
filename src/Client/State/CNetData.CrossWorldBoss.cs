using R3;

namespace Tiv;

/// <summary>The cross-world boss: players bid for places, four teams fight, and the items are sold afterwards.</summary>
internal sealed partial class CNetData
{
    public CCrossWorldBossData CrossWorldBossData { get; } = new();

    public sealed class CCrossWorldBossData
    {
        [Lasts(Life.Session)] public ReactiveProperty<ECWBossState> m_eState { get; } = new();

        /// <summary>When the present phase began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }
        [Lasts(Life.Session)] public long m_lNextStartDate { get; set; }

        /// <summary>Seconds until the present phase ends.</summary>
        public int TimeLeft =>
            (int)(m_dateServerEvent.AddSeconds(CrossWorldBossPhases.Length(m_eState.Value)) - GameTimer.GetNowDateTime()).TotalSeconds;

        // The bids for a place.
        public int m_CrossWorldBossBidCost { get; set; }
        public int m_CrossWorldBossBidUserCount { get; set; }
        public bool m_CrossWorldBossBidSuccess { get; set; }

        // The fight.
        public int m_CrossWorldBossRanking { get; set; }
        public bool m_CrossWorldBossClear { get; set; }
        public bool m_CrossWorldBossBestTeam { get; set; }
        public int m_CrossWorldBossResultScore { get; set; }

        /// <summary>True if the result is to be shown as soon as the player is home.</summary>
        public bool IsShowResult { get; set; }
        public int m_CrossWorldBossScore { get; private set; }
        public long CrossWorldBossScore => (long)m_CrossWorldBossScore * CGameTable.WorldBossConfig.CWBossPointConstant;

        // The sale of items.
        public bool IsCWAuctionOpen { get; set; }
        public int m_CurentAuctionIndex { get; set; }

        /// <summary>The player's own bid; 0 if none.</summary>
        public int m_CurentAuctionBidCost { get; set; }
        [Lasts(Life.Session)] public List<CCrossWorldBossAuctionData> m_AuctionList { get; } = [];

        public void AddDamage(int damage) => m_CrossWorldBossScore = (int)Math.Min(int.MaxValue, (long)m_CrossWorldBossScore + damage);

        /// <summary>Resets the player's own data. Announced data such as the state, its times and the items are kept.</summary>
        public void ClearData()
        {
            ForgetBid();
            m_CrossWorldBossBidSuccess = m_CrossWorldBossClear = m_CrossWorldBossBestTeam = IsCWAuctionOpen = false;
            m_CrossWorldBossRanking = m_CrossWorldBossScore = m_CurentAuctionIndex = m_CurentAuctionBidCost = 0;
        }

        public void ForgetBid() => m_CrossWorldBossBidCost = m_CrossWorldBossBidUserCount = 0;
    }

    /// <summary>An item for sale.</summary>
    public sealed partial class CCrossWorldBossAuctionData : CBaseScrollItem
    {
        [Sent] public int nItemIndex;
        [Sent] public int nItemCount;
        [Sent] public int nBidMinStartPrice;
        [Sent] public int nBidCost;

        /// <summary>When the bids for the item began; 0 before that.</summary>
        [Sent] public long nBidTime;

        /// <summary>The item's position in the list.</summary>
        public int nAuctionIndex { get; set; }
        public EBidState nBidState { get; set; }

        /// <summary>True if the player's bid is the highest.</summary>
        public bool IsMine { get; set; }

        public enum EBidState { Waits, Runs, Over }

        /// <summary>When the bids for the item end.</summary>
        public long EndTime => nBidTime + CGameTable.WorldBossConfig.CWBoss_WorldAuction_Time;
    }

    public partial struct CCrossWorldBossTeamInfo
    {
        [Sent] public int nTeamID;
        [Sent] public int nTeamScore;
        [Sent] public int nAliveCnt;
    }

    /// <summary>A cross-world dungeon, as listed in its window.</summary>
    public partial struct StCrossWorldDungeonInfoCLI
    {
        [Sent] public uint m_nMapIndex;
        [Sent] public bool m_bIsOpen;
        [Sent] public int m_nUserCnt;
    }
}

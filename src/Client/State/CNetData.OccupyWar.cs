using R3;
using static Tiv.CollectionExtension;

namespace Tiv;

/// <summary>The islet war: players of four worlds fight over four maps. Each takes part alone, not as a member of a guild.</summary>
internal sealed partial class CNetData
{
    public COccupyWar OccupyWar { get; } = new();

    /// <summary>The maps that have been captured.</summary>
    [Lasts(Life.Session)] public Dictionary<int, bool> m_dicOccupyWarCaptureInfo { get; } = [];

    /// <summary>The maps that can be reached by boat. At the same index, the next list has the teams there, best first.</summary>
    public List<stOccupyWarNPCWarpInfo> m_listOccupyWarNpcWarpInfo { get; } = [];
    public List<List<stOccupyTeam>> m_listOccupyTeams { get; } = [];

    public sealed class COccupyWar
    {
        private static readonly TimeSpan s_rankingAge = TimeSpan.FromSeconds(15);

        [Lasts(Life.Session)] public ReactiveProperty<EOccupyWarState> m_eState { get; } = new();

        /// <summary>When the present state began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }

        /// <summary>Null if the player hasn't registered.</summary>
        public ReactiveProperty<stOccupyWarReqInfo?> m_stMyReqInfo { get; } = new();
        public List<stOccupyWarReqInfo> m_listAllJoinedMember { get; } = [];

        /// <summary>True if the player fights on the same side.</summary>
        public bool IsSameWorldAsMe(uint player) => m_listAllJoinedMember.Exists(member => (uint)member.m_nPlayerID == player);

        /// <summary>By map. The teams are in the server's order, which is also that of their signs.</summary>
        public Dictionary<uint, TList<stOccupyWarMember>> m_dicMapMemberRank { get; } = [];
        public Dictionary<uint, List<stOccupyTeam>> m_dicMapWorldRank { get; } = [];
        public TList<stOccupyWarManagerMember> m_listAllMemberRank { get; } = new(s_rankingAge);

        /// <summary>The player's result of the last war.</summary>
        public stOccupyWarTotalResult m_OccupyWarTotalResult { get; set; } = new();

        /// <summary>True if the player was sent home at the end and the result is still to be shown.</summary>
        public bool IsShowResult { get; set; }

        public COccupyWar() => m_eState.DistinctUntilChanged().Subscribe(OnChangedState);

        public TList<stOccupyWarMember> MemberRanks(uint map) =>
            m_dicMapMemberRank.GetValueOrDefault(map) ?? (m_dicMapMemberRank[map] = new(s_rankingAge));
        public List<stOccupyTeam> WorldRanks(uint map) => m_dicMapWorldRank.GetValueOrDefault(map) ?? (m_dicMapWorldRank[map] = []);

        public void Clear()
        {
            m_stMyReqInfo.OnNext(null);
            m_listAllJoinedMember.Clear();
            ClearRanking();
        }

        public void ClearRanking()
        {
            foreach (TList<stOccupyWarMember> members in m_dicMapMemberRank.Values)
            {
                members.Clear();
            }
            foreach (List<stOccupyTeam> sides in m_dicMapWorldRank.Values)
            {
                sides.Clear();
            }
            m_listAllMemberRank.Clear();
        }

        private void OnChangedState(EOccupyWarState state)
        {
            if (state is EOccupyWarState.STATE_WAR_END or EOccupyWarState.STATE_WAR_REQUEST)
            {
                Clear();
            }
            else
            {
                ClearRanking();
            }
        }
    }

    /// <summary>A player who has registered.</summary>
    public partial class stOccupyWarReqInfo : CBaseScrollItem
    {
        [Sent] public int m_nWorldID;
        [Sent] public int m_nAccountID;
        [Sent] public int m_nPlayerID;
        [Sent] public int m_nPlayerClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_chPlayerName = "";
        [Sent] public int m_nClassRank;
        [Sent] public int m_nRealPower;
    }

    /// <summary>A player's achievements on one map.</summary>
    public sealed partial class stOccupyWarMember : stOccupyWarReqInfo
    {
        [Sent] public int m_nKillCount;
        [Sent] public int m_nDeathCount;
        [Sent] public int m_nObjectKillCount;
        [Sent] public int m_nBossMonKillCount;
        [Sent] public int m_nEliteMonKillCount;
        [Sent] public int m_nNormalMonKillCount;
        [Sent] public int m_nContinuityKillCount;
        [Sent] public int m_nContinuityDeathCount;
        [Sent] public long m_lScore;
        [Sent] public long m_lTotalScore;
        [Sent] public bool m_bConnect;
        [Sent] public int m_nSkillUseCount;
    }

    /// <summary>A player's score on all maps together.</summary>
    public sealed partial class stOccupyWarManagerMember : stOccupyWarReqInfo
    {
        [Sent] public long m_lGlobalScore;
        [Sent] public int m_nGlobalGrade;
        [Sent] public int m_nGlobalRank;
    }

    /// <summary>A world's score on one map.</summary>
    public partial struct stOccupyTeam
    {
        [Sent] public int m_nWorldID;
        [Sent] public long m_lScore;
    }

    /// <summary>The state of one map.</summary>
    public sealed partial class stOccupyWarData
    {
        public const int Sides = 4;

        [Sent] public int m_nMapIndex;
        [Sent] public readonly stOccupyTeam[] m_OccupyTeam = new stOccupyTeam[Sides];
        [Sent] public int m_nWinWorldID;
        [Sent] public int m_nBossKilledWorldID;
    }

    public sealed partial class stOccupyWarNPCWarpInfo
    {
        [Sent] public stOccupyWarData m_WarData = new();
        [Sent] public int nMyTeamMemberCnt;
    }

    /// <summary>What a player has done on one map.</summary>
    public partial struct stOccupyWarResult
    {
        [Sent] public int m_nMapIndex;
        [Sent] public int m_nKillCount;
        [Sent] public int m_nDeathCount;
        [Sent] public int m_nObjectKillCount;
        [Sent] public int m_nBossMonKillCount;
        [Sent] public int m_nEliteMonKillCount;
        [Sent] public int m_nNormalMonKillCount;
        [Sent] public int m_nWinWorldID;
        [Sent] public int m_nRank;
        [Sent] public long m_lScore;
        [Sent] public long m_nRankScore;
        [Sent] public int m_nPlayerID;
        [Sent] public int m_nSkillUseCount;
    }

    /// <summary>What a player has done in the whole war.</summary>
    public sealed partial class stOccupyWarTotalResult
    {
        private const int Maps = 4;

        [Sent] public readonly stOccupyWarResult[] m_WarResult = new stOccupyWarResult[Maps];
        [Sent] public int m_nAccountID;
        [Sent] public int m_nPlayerID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_chPlayerName = "";
        [Sent] public int m_nPlayerClass;
        [Sent] public long m_lGlobalScore;
        [Sent] public long m_lOccupyScore;
        [Sent] public int m_nGlobalGrade;
    }

    public partial struct stOccupyWarCaptureInfo
    {
        [Sent] public int m_nMapIndex;
        [Sent] public bool bCapture;
    }
}

using R3;
using static Tiv.CollectionExtension;

namespace Tiv;

/// <summary>The war in which the players of four worlds, alone and not as guilds, fight over four maps.</summary>
internal sealed partial class CNetData
{
    public COccupyWar OccupyWar { get; } = new();

    /// <summary>Maps that have been taken.</summary>
    [Lasts(Life.Session)] public Dictionary<int, bool> m_dicOccupyWarCaptureInfo { get; } = [];

    /// <summary>Where one may go by boat, and at the same place the sides there, the best first.</summary>
    public List<stOccupyWarNPCWarpInfo> m_listOccupyWarNpcWarpInfo { get; } = [];
    public List<List<stOccupyTeam>> m_listOccupyTeams { get; } = [];

    public sealed class COccupyWar
    {
        private static readonly TimeSpan RankingAge = TimeSpan.FromSeconds(15);

        [Lasts(Life.Session)] public ReactiveProperty<EOccupyWarState> m_eState { get; } = new();

        /// <summary>When the present state began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }

        /// <summary>Empty while the player hasn't signed up.</summary>
        public ReactiveProperty<stOccupyWarReqInfo?> m_stMyReqInfo { get; } = new();
        public List<stOccupyWarReqInfo> m_listAllJoinedMember { get; } = [];

        /// <summary>Fights on the player's side.</summary>
        public bool IsSameWorldAsMe(uint player) => m_listAllJoinedMember.Exists(member => (uint)member.m_nPlayerID == player);

        /// <summary>By map. The sides stand in the order of the server, which is that of their signs.</summary>
        public Dictionary<uint, TList<stOccupyWarMember>> m_dicMapMemberRank { get; } = [];
        public Dictionary<uint, List<stOccupyTeam>> m_dicMapWorldRank { get; } = [];
        public TList<stOccupyWarManagerMember> m_listAllMemberRank { get; } = new(RankingAge);

        /// <summary>What the player did in the war that is just over.</summary>
        public stOccupyWarTotalResult m_OccupyWarTotalResult { get; set; } = new();

        /// <summary>The player was sent home at its end and has yet to see the result.</summary>
        public bool IsShowResult { get; set; }

        public COccupyWar() => m_eState.DistinctUntilChanged().Subscribe(OnChangedState);

        public TList<stOccupyWarMember> MemberRanks(uint map) => m_dicMapMemberRank.GetValueOrDefault(map) ?? (m_dicMapMemberRank[map] = new(RankingAge));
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

    /// <summary>Somebody who has signed up.</summary>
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

    /// <summary>A fighter on one map.</summary>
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

    /// <summary>A fighter over all maps.</summary>
    public sealed partial class stOccupyWarManagerMember : stOccupyWarReqInfo
    {
        [Sent] public long m_lGlobalScore;
        [Sent] public int m_nGlobalGrade;
        [Sent] public int m_nGlobalRank;
    }

    /// <summary>A world on one map.</summary>
    public partial struct stOccupyTeam
    {
        [Sent] public int m_nWorldID;
        [Sent] public long m_lScore;
    }

    /// <summary>How a map stands.</summary>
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

    /// <summary>What somebody did on one map.</summary>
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

    /// <summary>What somebody did in the whole war.</summary>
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

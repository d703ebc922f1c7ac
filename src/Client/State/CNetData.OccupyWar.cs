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
    public class stOccupyWarReqInfo : CBaseScrollItem, IWireRecord
    {
        public int m_nWorldID;
        public int m_nAccountID;
        public int m_nPlayerID;
        public int m_nPlayerClass;
        public string m_chPlayerName = "";
        public int m_nClassRank;
        public int m_nRealPower;

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref m_nWorldID);
            wire.Field(ref m_nAccountID);
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nPlayerClass);
            wire.Text(ref m_chPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nClassRank);
            wire.Field(ref m_nRealPower);
        }
    }

    /// <summary>A fighter on one map.</summary>
    public sealed class stOccupyWarMember : stOccupyWarReqInfo
    {
        public int m_nKillCount;
        public int m_nDeathCount;
        public int m_nObjectKillCount;
        public int m_nBossMonKillCount;
        public int m_nEliteMonKillCount;
        public int m_nNormalMonKillCount;
        public int m_nContinuityKillCount;
        public int m_nContinuityDeathCount;
        public long m_lScore;
        public long m_lTotalScore;
        public bool m_bConnect;
        public int m_nSkillUseCount;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nObjectKillCount);
            wire.Field(ref m_nBossMonKillCount);
            wire.Field(ref m_nEliteMonKillCount);
            wire.Field(ref m_nNormalMonKillCount);
            wire.Field(ref m_nContinuityKillCount);
            wire.Field(ref m_nContinuityDeathCount);
            wire.Field(ref m_lScore);
            wire.Field(ref m_lTotalScore);
            wire.Field(ref m_bConnect);
            wire.Field(ref m_nSkillUseCount);
        }
    }

    /// <summary>A fighter over all maps.</summary>
    public sealed class stOccupyWarManagerMember : stOccupyWarReqInfo
    {
        public long m_lGlobalScore;
        public int m_nGlobalGrade;
        public int m_nGlobalRank;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_lGlobalScore);
            wire.Field(ref m_nGlobalGrade);
            wire.Field(ref m_nGlobalRank);
        }
    }

    /// <summary>A world on one map.</summary>
    public struct stOccupyTeam : IWireRecord
    {
        public int m_nWorldID;
        public long m_lScore;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWorldID);
            wire.Field(ref m_lScore);
        }
    }

    /// <summary>How a map stands.</summary>
    public sealed class stOccupyWarData : IWireRecord
    {
        public const int Sides = 4;

        public int m_nMapIndex;
        public readonly stOccupyTeam[] m_OccupyTeam = new stOccupyTeam[Sides];
        public int m_nWinWorldID;
        public int m_nBossKilledWorldID;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMapIndex);
            wire.Records(m_OccupyTeam);
            wire.Field(ref m_nWinWorldID);
            wire.Field(ref m_nBossKilledWorldID);
        }
    }

    public sealed class stOccupyWarNPCWarpInfo : IWireRecord
    {
        public readonly stOccupyWarData m_WarData = new();
        public int nMyTeamMemberCnt;

        public void Fields(Wire wire)
        {
            wire.Record(m_WarData);
            wire.Field(ref nMyTeamMemberCnt);
        }
    }

    /// <summary>What somebody did on one map.</summary>
    public struct stOccupyWarResult : IWireRecord
    {
        public int m_nMapIndex;
        public int m_nKillCount;
        public int m_nDeathCount;
        public int m_nObjectKillCount;
        public int m_nBossMonKillCount;
        public int m_nEliteMonKillCount;
        public int m_nNormalMonKillCount;
        public int m_nWinWorldID;
        public int m_nRank;
        public long m_lScore;
        public long m_nRankScore;
        public int m_nPlayerID;
        public int m_nSkillUseCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nObjectKillCount);
            wire.Field(ref m_nBossMonKillCount);
            wire.Field(ref m_nEliteMonKillCount);
            wire.Field(ref m_nNormalMonKillCount);
            wire.Field(ref m_nWinWorldID);
            wire.Field(ref m_nRank);
            wire.Field(ref m_lScore);
            wire.Field(ref m_nRankScore);
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nSkillUseCount);
        }
    }

    /// <summary>What somebody did in the whole war.</summary>
    public sealed class stOccupyWarTotalResult : IWireRecord
    {
        private const int Maps = 4;

        public readonly stOccupyWarResult[] m_WarResult = new stOccupyWarResult[Maps];
        public int m_nAccountID;
        public int m_nPlayerID;
        public string m_chPlayerName = "";
        public int m_nPlayerClass;
        public long m_lGlobalScore;
        public long m_lOccupyScore;
        public int m_nGlobalGrade;

        public void Fields(Wire wire)
        {
            wire.Records(m_WarResult);
            wire.Field(ref m_nAccountID);
            wire.Field(ref m_nPlayerID);
            wire.Text(ref m_chPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nPlayerClass);
            wire.Field(ref m_lGlobalScore);
            wire.Field(ref m_lOccupyScore);
            wire.Field(ref m_nGlobalGrade);
        }
    }

    public struct stOccupyWarCaptureInfo : IWireRecord
    {
        public int m_nMapIndex;
        public bool bCapture;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMapIndex);
            wire.Field(ref bCapture);
        }
    }
}

using R3;
using static Tiv.EWorldSiegeWarState;

namespace Tiv;

/// <summary>Three guilds of several worlds fight for towers; guilds bid for a place, and the winners of a round meet again.</summary>
internal sealed partial class CNetData
{
    public CWorldSiegeWar WorldSiegeWar { get; } = new();

    public sealed class CWorldSiegeWar
    {
        private const int None = -1;
        private const int FirstTeam = (int)EWorldSiegeWarTeam.BLUE_A;

        public ReactiveProperty<EWorldSiegeWarState> m_eState { get; } = new();

        /// <summary>When the present state began.</summary>
        public DateTime m_dateServerEvent { get; set; }

        /// <summary>The day of the war, which picks its plan; 0 when none is known.</summary>
        public int m_curOpenday { get; set; }
        public CGameTable.SWorldSiegeMain m_sOpenWorldSiegeData => CGameTable.WorldSiegeMain.GetWorldSiegeData(m_curOpenday);

        /// <summary>The round is the last one.</summary>
        public bool m_blFinalRound { get; set; } = true;

        /// <summary>My guild has bid.</summary>
        public bool m_blSuccessBid { get; set; }

        public SortedDictionary<int, CWorldSiegeWarRoundInfo> m_dicWorldSiegeWarRoundInfo { get; } = [];
        public List<stWorldSiegeWarRewardData> m_listRewardResultData { get; } = [];
        public List<stWorldSiegeWarGuild> m_listEntryGuildInfo { get; } = [];

        /// <summary>The guilds that play A, B and C; 0 for nobody.</summary>
        public int[] m_EntryTeamAssignment { get; } = new int[TeamCount];
        public EWorldSiegeWarTeam m_MyTeamIndex { get; set; }

        // The last round's result waits here until the player is home: the end type is -1 when none waits.
        public CWorldSiegeWarTeamDataUpdCLI m_WorldSiegeWarResult { get; set; } = new();
        public int m_nWorldSiegeResultEndType { get; set; } = None;

        public CWorldSiegeWarSituationDataCLI m_WorldSiegeWarSituationData { get; set; } = new();

        private List<CWorldSiegeWarDataInfo> LastMatches =>
            m_dicWorldSiegeWarRoundInfo.Count == 0 ? [] : m_dicWorldSiegeWarRoundInfo.Last().Value.m_listWorldSiegeWarDataInfo;

        public CWorldSiegeWar() => m_eState.DistinctUntilChanged().Skip(1).Where(static state => state == END).Subscribe(_ => m_blFinalRound = m_blSuccessBid = false);

        public void Clear()
        {
            m_eState.Value = END;
            m_MyTeamIndex = EWorldSiegeWarTeam.NONE;
            Array.Clear(m_EntryTeamAssignment);
            m_nWorldSiegeResultEndType = None;
            m_WorldSiegeWarResult = new CWorldSiegeWarTeamDataUpdCLI();
            m_WorldSiegeWarSituationData = new CWorldSiegeWarSituationDataCLI();
            m_dicWorldSiegeWarRoundInfo.Clear();
            m_listRewardResultData.Clear();
            m_listEntryGuildInfo.Clear();
        }

        public int GetLastRound() => m_dicWorldSiegeWarRoundInfo.Count == 0 ? 0 : m_dicWorldSiegeWarRoundInfo.Last().Key;

        public CWorldSiegeWarDataInfo? FindMatch(int round, int war) =>
            m_dicWorldSiegeWarRoundInfo.GetValueOrDefault(round)?.m_listWorldSiegeWarDataInfo.Find(match => match.m_nWarIndex == war);

        /// <summary>Everybody who fights is known, in all rounds.</summary>
        public bool IsComplete() => m_dicWorldSiegeWarRoundInfo.Values.All(static round => round.m_listWorldSiegeWarDataInfo.TrueForAll(static match => match.IsAddMemberComplete()));

        public EWorldSiegeWarTeam GetMyGuildTeamType() =>
            (EWorldSiegeWarTeam)(LastMatches.ConvertAll(static match => match.TeamOf(s_Instance.GetGuildUID())).FindLast(static team => team != null)?.m_nTeamID ?? 0);

        /// <summary>40, which is no team, for a guild that isn't in the match.</summary>
        public EWorldSiegeWarTeam GetGuildNameTeamType(uint guild) => (EWorldSiegeWarTeam)(FirstTeam + (guild == 0 ? -1 : Array.IndexOf(m_EntryTeamAssignment, (int)guild)));
        public EWorldSiegeWarTeam GetMyGuildTeamMapIn() => GetGuildNameTeamType(s_Instance.GetGuildUID());

        public int GetEntryGuildCount() => m_listEntryGuildInfo.Count(static guild => guild.m_Name.Length > 0);
        public bool GetEntryGuildCheck(uint guild) => LastMatches.Exists(match => match.TeamOf(guild) != null);
        public int GetRoundMatchCount() => LastMatches.Count(static match => match.m_nState == (int)STARTED);

        /// <summary>There is room for one more of the player's guild.</summary>
        public bool IsEnableJoinBattle() => LastMatches.Exists(match => match.TeamOf(s_Instance.GetGuildUID()) is { } team && team.m_listMember.Count < m_sOpenWorldSiegeData.TeamMaxPlayer);

        /// <summary>Nobody has come to fight the player's guild.</summary>
        public bool IsWinByDefault() => LastMatches.Exists(static match => match.TeamOf(s_Instance.GetGuildUID()) != null && match.GetJoinGuildCount() < 2);
    }

    private const int TeamCount = 3;

    public sealed class CWorldSiegeWarRoundInfo : IWireRecord
    {
        /// <summary>The first is 1.</summary>
        public int nRound;
        public readonly List<CWorldSiegeWarDataInfo> m_listWorldSiegeWarDataInfo = [];

        public void Fields(Wire wire)
        {
            wire.Field(ref nRound);
            wire.List(m_listWorldSiegeWarDataInfo);
        }
    }

    /// <summary>The guilds that meet in a match.</summary>
    public abstract class WorldSiegeWarTeams
    {
        public int m_nWinGuildUID;
        public readonly int[] m_nLoseGuildUID = new int[TeamCount - 1];
        public readonly CWorldSiegeWarTeamInfo[] m_listWarGuildTeamInfo = [new(), new(), new()];

        public CWorldSiegeWarTeamInfo? Team(int team) => Array.Find(m_listWarGuildTeamInfo, entry => entry.m_nTeamID == team);
        public CWorldSiegeWarTeamInfo? TeamOf(uint guild) => guild == 0 ? null : Array.Find(m_listWarGuildTeamInfo, entry => entry.m_nGuildID == guild);
        public int GetJoinGuildCount() => m_listWarGuildTeamInfo.Count(static team => team.m_nGuildID != 0);
        public bool IsAddMemberComplete() => Array.TrueForAll(m_listWarGuildTeamInfo, static team => team.m_bAddMemberComplete);

        protected void Teams(Wire wire)
        {
            wire.Field(ref m_nWinGuildUID);
            wire.Fields(m_nLoseGuildUID);
            wire.Records(m_listWarGuildTeamInfo);
        }
    }

    /// <summary>A match of a round.</summary>
    public sealed class CWorldSiegeWarDataInfo : WorldSiegeWarTeams, IWireRecord
    {
        public int m_nWarIndex;
        public int m_nMapIndex;
        public int m_nState;
        public int m_nPlayTime;
        public long m_tEventDate;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_nState);
            wire.Field(ref m_nPlayTime);
            wire.Field(ref m_tEventDate);
            Teams(wire);
        }
    }

    /// <summary>How a match ended.</summary>
    public sealed class CWorldSiegeWarTeamDataUpdCLI : WorldSiegeWarTeams, IWireRecord
    {
        public int m_nWarIndex;
        public int m_nPlayTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            Teams(wire);
            wire.Field(ref m_nPlayTime);
        }
    }

    /// <summary>A guild in a match.</summary>
    public sealed class CWorldSiegeWarTeamInfo : LeagueTeam<stWorldSiegeWarMember>, IWireRecord
    {
        public int m_nOccupyCount;
        public int m_nOccupyPoint;
        public int m_nFinalScore;

        public void Fields(Wire wire)
        {
            Deeds(wire);
            Guild(wire);
            wire.Field(ref m_nOccupyCount);
            wire.Field(ref m_nOccupyPoint);
            wire.Field(ref m_nFinalScore);
        }
    }

    public sealed class stWorldSiegeWarMember : LeagueMember, IWireRecord
    {
        public int m_nOccupyCount;

        public void Fields(Wire wire)
        {
            Person(wire);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nDamagePoint);
            wire.Field(ref m_nOccupyCount);
            wire.Field(ref m_bConnect);
        }
    }

    /// <summary>A guild that takes part.</summary>
    public sealed class stWorldSiegeWarGuild : stMonarchWarGuild;

    /// <summary>What a guild won.</summary>
    public sealed class stWorldSiegeWarRewardData : CBaseScrollItem, IWireRecord
    {
        private const int Items = 3;

        public int m_nRank;
        public int m_nGuildID;
        public int m_nWorldID;
        public short m_Mark;
        public string m_Name = "";
        public readonly int[] m_nItemIndex = new int[Items];
        public readonly int[] m_nValue = new int[Items];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nRank);
            wire.Field(ref m_nGuildID);
            wire.Field(ref m_nWorldID);
            wire.Field(ref m_Mark);
            wire.Text(ref m_Name, MAX_GUILD_NAME_SIZE);
            wire.Fields(m_nItemIndex);
            wire.Fields(m_nValue);
        }
    }

    /// <summary>The towers of a team.</summary>
    public struct stWorldSiegeWarTeamDataCLI : IWireRecord
    {
        public int m_nTeamID;
        public int m_nGuildID;
        public int m_nWorldID;
        public int m_nOccupyCount;
        public int m_nOccupyPoint;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nTeamID);
            wire.Field(ref m_nGuildID);
            wire.Field(ref m_nWorldID);
            wire.Field(ref m_nOccupyCount);
            wire.Field(ref m_nOccupyPoint);
        }
    }

    public sealed class CWorldSiegeWarSituationDataCLI : IWireRecord
    {
        public int m_nWarIndex;
        public readonly stWorldSiegeWarTeamDataCLI[] m_teamDataCLI = new stWorldSiegeWarTeamDataCLI[TeamCount];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            wire.Records(m_teamDataCLI);
        }
    }
}

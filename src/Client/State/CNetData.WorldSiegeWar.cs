using R3;
using static Tiv.EWorldSiegeWarState;

namespace Tiv;

/// <summary>
/// The war of the Three Bridges: three guilds of several worlds fight for towers. Guilds bid for places, and the winners of a round
/// meet in the next one.
/// </summary>
internal sealed partial class CNetData
{
    public CWorldSiegeWar WorldSiegeWar { get; } = new();

    public sealed class CWorldSiegeWar : League<CWorldSiegeWarDataInfo>
    {
        private const int None = -1;
        private const int FirstTeam = (int)EWorldSiegeWarTeam.BLUE_A;

        [Lasts(Life.Session)] public ReactiveProperty<EWorldSiegeWarState> m_eState { get; } = new();

        /// <summary>When the present state began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }

        /// <summary>The weekday of the war, which determines its rules; 0 if it isn't known.</summary>
        [Lasts(Life.Session)] public int m_curOpenday { get; set; }
        public CGameTable.SWorldSiegeMain m_sOpenWorldSiegeData => CGameTable.WorldSiegeMain.GetWorldSiegeData(m_curOpenday);

        /// <summary>True if this is the last round.</summary>
        [Lasts(Life.Session)] public bool m_blFinalRound { get; set; } = true;

        /// <summary>True if the player's guild has made a bid.</summary>
        public bool m_blSuccessBid { get; set; }

        /// <summary>True if the guild has been told that its bid has won.</summary>
        public bool HasPlace { get; set; }

        public List<stWorldSiegeWarRewardData> m_listRewardResultData { get; } = [];
        [Lasts(Life.Session)] public List<stWorldSiegeWarGuild> m_listEntryGuildInfo { get; } = [];
        public override IReadOnlyList<stMonarchWarWorldGuild> EntryGuilds => m_listEntryGuildInfo;

        /// <summary>The guilds that play as teams A, B and C; 0 for an empty team.</summary>
        [Lasts(Life.Session)] public int[] m_EntryTeamAssignment { get; } = new int[TeamCount];
        public EWorldSiegeWarTeam m_MyTeamIndex { get; set; }

        // The result of the last round, kept until the player is home. The type is -1 if there is none.
        public CWorldSiegeWarTeamDataUpdCLI m_WorldSiegeWarResult { get; set; } = new();
        public int m_nWorldSiegeResultEndType { get; set; } = None;

        public CWorldSiegeWarSituationDataCLI m_WorldSiegeWarSituationData { get; set; } = new();

        public CWorldSiegeWar()
        {
            Observable<EWorldSiegeWarState> news = m_eState.DistinctUntilChanged().Skip(1);
            news.Where(static state => state == END).Subscribe(_ => m_blFinalRound = m_blSuccessBid = HasPlace = false);
            news.Where(static state => state == BID).Subscribe(_ => m_listEntryGuildInfo.Clear());
        }

        public EWorldSiegeWarTeam GetMyGuildTeamType() => (EWorldSiegeWarTeam)TeamOf(s_Instance.GetGuildUID());

        /// <summary>The guild's team; 40, which isn't a team, if it isn't in the match.</summary>
        public EWorldSiegeWarTeam GetGuildNameTeamType(uint guild) =>
            (EWorldSiegeWarTeam)(FirstTeam + (guild == 0 ? -1 : Array.IndexOf(m_EntryTeamAssignment, (int)guild)));
        public EWorldSiegeWarTeam GetMyGuildTeamMapIn() => GetGuildNameTeamType(s_Instance.GetGuildUID());

        public bool GetEntryGuildCheck(uint guild) => LastMatches.Any(match => match.TeamOf(guild) != null);

        public override bool MayCome => LeagueRules.MayCome(m_eState.Value switch { ENTER => true, STARTED => false, _ => null },
            GetEntryGuildCheck(s_Instance.GetGuildUID()), hasLives: true, LeagueRules.Since(m_dateServerEvent),
            m_sOpenWorldSiegeData.WorldSiegeEnterTime, m_sOpenWorldSiegeData.RoundReEntranceTime);

        /// <summary>True if the player's team has room for another member.</summary>
        public bool IsEnableJoinBattle() =>
            LastMatches.Any(match =>
                match.TeamOf(s_Instance.GetGuildUID()) is { } team && team.Members.Count < m_sOpenWorldSiegeData.TeamMaxPlayer);

        /// <summary>True if no opponent has come.</summary>
        public bool IsWinByDefault() =>
            LastMatches.Any(static match =>
                match.TeamOf(s_Instance.GetGuildUID()) != null && match.Teams.Count(static team => team.m_nGuildID != 0) < 2);
    }

    public const int TeamCount = 3;

    /// <summary>The guilds in a match.</summary>
    public abstract class WorldSiegeWarTeams : LeagueMatch
    {
        public readonly int[] m_nLoseGuildUID = new int[TeamCount - 1];
        public readonly CWorldSiegeWarTeamInfo[] m_listWarGuildTeamInfo = [new(), new(), new()];

        public CWorldSiegeWarTeamInfo? Team(int team) => Array.Find(m_listWarGuildTeamInfo, entry => entry.m_nTeamID == team);
        public override IReadOnlyList<LeagueTeam> Teams => m_listWarGuildTeamInfo;
        public override int Started => (int)EWorldSiegeWarState.STARTED;

        protected void Sides(Wire wire)
        {
            wire.Field(ref m_nWinGuildUID);
            wire.Fields(m_nLoseGuildUID);
            wire.Records(m_listWarGuildTeamInfo);
        }
    }

    /// <summary>A match of a round.</summary>
    public sealed class CWorldSiegeWarDataInfo : WorldSiegeWarTeams, IWireRecord
    {
        public int m_nMapIndex;
        public long m_tEventDate;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_nState);
            wire.Field(ref m_nPlayTime);
            wire.Field(ref m_tEventDate);
            Sides(wire);
        }
    }

    /// <summary>The result of a match.</summary>
    public sealed class CWorldSiegeWarTeamDataUpdCLI : WorldSiegeWarTeams, IWireRecord
    {
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            Sides(wire);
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

    /// <summary>A guild's reward.</summary>
    public sealed partial class stWorldSiegeWarRewardData : CBaseScrollItem
    {
        private const int Items = 3;

        [Sent] public int m_nRank;
        [Sent] public int m_nGuildID;
        [Sent] public int m_nWorldID;
        [Sent] public short m_Mark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_Name = "";
        [Sent] public readonly int[] m_nItemIndex = new int[Items];
        [Sent] public readonly int[] m_nValue = new int[Items];
    }

    /// <summary>The number of towers that a team holds.</summary>
    public partial struct stWorldSiegeWarTeamDataCLI
    {
        [Sent] public int m_nTeamID;
        [Sent] public int m_nGuildID;
        [Sent] public int m_nWorldID;
        [Sent] public int m_nOccupyCount;
        [Sent] public int m_nOccupyPoint;
    }

    public sealed partial class CWorldSiegeWarSituationDataCLI
    {
        [Sent] public int m_nWarIndex;
        [Sent] public readonly stWorldSiegeWarTeamDataCLI[] m_teamDataCLI = new stWorldSiegeWarTeamDataCLI[TeamCount];
    }
}

/*
 * Tracks a guild war for the player: its state, the guilds that entered, the player's own counters
 * and the result of the last round. Setting m_eState drives the rest, because the constructor
 * subscribes OnChangedState to it and that method clears what must not outlive a round. MayCome
 * joins the state, the time it began and the guild's open matches into the answer whether the
 * player may enter now. The match records share MonarchWarPair, which reads or writes both teams
 * and files them as red or blue by their number.
 */
using R3;
using static Tiv.EMonarchWarState;

namespace Tiv;

/// <summary>The guild league: guilds of several worlds fight in pairs, red against blue. The winners continue until one guild is left.</summary>
internal sealed partial class CNetData
{
    public CMonarchWar MonarchWar { get; } = new();

    public sealed class CMonarchWar : League<stMonarchWarDataInfo>
    {
        private const int None = -1;

        /// <summary>
        /// Assigning a new state runs OnChangedState through the constructor's subscription, so the
        /// counters below may be reset before the assignment returns.
        /// </summary>
        [Lasts(Life.Session)] public ReactiveProperty<EMonarchWarState> m_eState { get; } = new();

        /// <summary>When the present state began, in UTC.</summary>
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }

        /// <summary>The server time when the war begins; 0 if none is announced.</summary>
        [Lasts(Life.Session)] public long m_tStartDate { get; set; }
        /// <summary>
        /// Converted anew on each read. A start of 0 is converted like any other value, so test
        /// m_tStartDate to learn whether a war is announced.
        /// </summary>
        public DateTime m_dateMonarchWarStart => GameTimer.ServerTimeToDateTime(m_tStartDate);

        public List<StMonarchWarRewardData> m_ListRewardResultData { get; } = [];

        /// <summary>The player's guild as a participant.</summary>
        public stMonarchWarGuild m_stGuildInfo { get; set; } = new();
        [Lasts(Life.Session)] public List<stMonarchWarWorldGuild> m_EntryGuildInfo { get; } = [];
        /// <summary>
        /// Hands out the live list, not a copy, so later changes to m_EntryGuildInfo show through
        /// it.
        /// </summary>
        public override IReadOnlyList<stMonarchWarWorldGuild> EntryGuilds => m_EntryGuildInfo;

        // The result of the last round, kept until the player is home. The type is -1 if there is none.
        public stMonarchWarTeamDataUpd m_stMonarchWar_Result { get; set; } = new();
        public int m_nMonarchWar_EndType { get; set; } = None;

        public int m_nMonarchWar_Survivor_RedTeam_Count { get; set; }
        public int m_nMonarchWar_Survivor_BlueTeam_Count { get; set; }
        public int m_nMonarchWar_KillCount { get; set; }
        /// <summary>
        /// CheckReEntryState measures this against MonarchChaReviveCount. With a limit of 3, a
        /// player with 2 deaths may return and one with 3 may not.
        /// </summary>
        public int m_nMonarchWar_DeathCount { get; set; }

        /// <summary>
        /// A ReactiveProperty passes on its current value at once, so OnChangedState also runs
        /// during construction. DistinctUntilChanged keeps a repeated state from wiping the
        /// counters in the middle of a round.
        /// </summary>
        public CMonarchWar() => m_eState.DistinctUntilChanged().Subscribe(OnChangedState);

        /// <summary>
        /// Looks the team up by the number in m_stGuildInfo, which is 0 until the player's guild
        /// has been filled in.
        /// </summary>
        public EMonarchWarTeam GetMyGuildTeamType() => (EMonarchWarTeam)TeamOf(m_stGuildInfo.m_UID);
        /// <summary>
        /// One won match among LastMatches is enough. Pass a real guild number, because 0 in
        /// m_nWinGuildUID marks a match that is still undecided.
        /// </summary>
        public bool CheckFinalWinGuild(int guild) => LastMatches.Any(match => match.m_nWinGuildUID == guild);

        /// <summary>True if the guild still has a match to fight.</summary>
        public bool GetEntryGuildCheck(uint guild) => LastMatches.Any(match => match.m_nWinGuildUID == 0 && match.TeamOf(guild) != null);

        /// <summary>True if the player also has lives left.</summary>
        public bool CheckReEntryState(uint guild) =>
            GetEntryGuildCheck(guild) && m_nMonarchWar_DeathCount < CGameTable.MonarchWar.MonarchChaReviveCount;

        /// <summary>
        /// The state is reduced to true while players enter, false while the fight runs and null at
        /// any other time. LeagueRules weighs this with the two guild checks and the time since
        /// m_dateServerEvent, so that date has to change together with m_eState.
        /// </summary>
        public override bool MayCome =>
            LeagueRules.MayCome(m_eState.Value switch { MS_WAR_ENTER => true, MS_WAR_STARTED => false, _ => null },
                GetEntryGuildCheck(s_Instance.GetGuildUID()), CheckReEntryState(s_Instance.GetGuildUID()),
                LeagueRules.Since(m_dateServerEvent), CGameTable.MonarchWar.Round_ReadyTime, CGameTable.MonarchWar.RoundReEntranceTime);

        /// <summary>Restores all lives at the beginning of each round.</summary>
        private void OnChangedState(EMonarchWarState state)
        {
            // Only the end of the war withdraws the announced start; every other state keeps it.
            m_tStartDate = state == MS_WAR_END ? 0 : m_tStartDate;
            // MS_WAR_STARTED is left out on purpose of the count: deaths must survive the whole
            // fight, or CheckReEntryState would grant new lives during it.
            if (state is MS_WAR_END or MS_WAR_ENTER)
            {
                m_nMonarchWar_Survivor_RedTeam_Count = m_nMonarchWar_Survivor_BlueTeam_Count = 0;
                m_nMonarchWar_KillCount = m_nMonarchWar_DeathCount = 0;
            }
        }
    }

    /// <summary>Two guilds that fight each other.</summary>
    public abstract class MonarchWarPair : LeagueMatch
    {
        private const int Red = (int)EMonarchWarTeam.MONARCH_TEAM_RED;

        /// <summary>
        /// Null until a team with the red number has been stored; Teams then leaves the gap out, so
        /// it can have fewer than two entries.
        /// </summary>
        public stMonarchWarTeamInfo? m_TeamInfo_Red { get; set; }
        public stMonarchWarTeamInfo? m_TeamInfo_Blue { get; set; }

        public override int Started => (int)MS_WAR_STARTED;

        /// <summary>The red team first.</summary>
        public override IReadOnlyList<LeagueTeam> Teams => [.. new[] { m_TeamInfo_Red, m_TeamInfo_Blue }.OfType<stMonarchWarTeamInfo>()];

        /// <summary>The red team if it has this number, otherwise the blue one.</summary>
        public stMonarchWarTeamInfo? Side(int team) => m_TeamInfo_Red is { } red && red.m_nTeamID == team ? red : m_TeamInfo_Blue;

        /// <summary>
        /// Serves both directions. The teams travel as two records in a row, and each names its own
        /// side through m_nTeamID.
        /// </summary>
        protected void Sides(Wire wire)
        {
            // Reading fills new objects, so a team object taken from an earlier read keeps its
            // values. Writing puts red first and sends an empty record for a missing team, as two
            // are expected.
            stMonarchWarTeamInfo[] sides = wire.Reads ? [new(), new()] : [m_TeamInfo_Red ?? new(), m_TeamInfo_Blue ?? new()];
            wire.Records(sides);
            foreach (stMonarchWarTeamInfo side in sides)
            {
                // The number decides, not the position: if blue arrives first, it still lands in
                // m_TeamInfo_Blue. Any number other than red counts as blue.
                if (side.m_nTeamID == Red)
                {
                    m_TeamInfo_Red = side;
                }
                else
                {
                    m_TeamInfo_Blue = side;
                }
            }
        }
    }

    /// <summary>A match of a round.</summary>
    public sealed class stMonarchWarDataInfo : MonarchWarPair, IWireRecord
    {
        public int m_nMapIndex;
        public long m_tEventDate;
        public int m_nLoseGuildUID;

        /// <summary>
        /// The same calls read and write, so their order and the field types are the format. Moving
        /// one shifts everything after it.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_nState);
            wire.Field(ref m_nPlayTime);
            wire.Field(ref m_tEventDate);
            wire.Field(ref m_nWinGuildUID);
            wire.Field(ref m_nLoseGuildUID);
            Sides(wire);
        }
    }

    /// <summary>The result of a match.</summary>
    public sealed class stMonarchWarTeamDataUpd : MonarchWarPair, IWireRecord
    {
        public int m_nLoseGuildUID;

        /// <summary>
        /// Shorter than stMonarchWarDataInfo and ordered differently: the play time follows the
        /// teams here, so the two lists can't be merged.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nWarIndex);
            wire.Field(ref m_nWinGuildUID);
            wire.Field(ref m_nLoseGuildUID);
            Sides(wire);
            wire.Field(ref m_nPlayTime);
        }
    }

    /// <summary>A guild in a match.</summary>
    public sealed class stMonarchWarTeamInfo : LeagueTeam<stMonarchWarMember>, IWireRecord
    {
        public int m_nReviveCount;
        public int m_nReviveCountTotal;
        public int m_nReviveBriefInfo;
        public int m_nLifeCoinCount;
        public int m_nSurvivorCount;

        /// <summary>
        /// The inherited parts enclose the team's own fields: Deeds has to come first and Guild
        /// last.
        /// </summary>
        public void Fields(Wire wire)
        {
            Deeds(wire);
            wire.Field(ref m_nReviveCount);
            wire.Field(ref m_nReviveCountTotal);
            wire.Field(ref m_nReviveBriefInfo);
            wire.Field(ref m_nLifeCoinCount);
            wire.Field(ref m_nSurvivorCount);
            Guild(wire);
        }
    }

    public sealed class stMonarchWarMember : LeagueMember, IWireRecord
    {
        public int m_nKillComboCount;
        /// <summary>
        /// An int in spite of its name. The type is part of the record, so turning it into a bool
        /// would change what is read.
        /// </summary>
        public int m_bIsAchieved_ComboKillCount1;
        public int m_nReviveCount;

        /// <summary>
        /// Inherited counters are mixed with the member's own ones in the record, so they are
        /// listed here one by one after Person.
        /// </summary>
        public void Fields(Wire wire)
        {
            Person(wire);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nKillComboCount);
            wire.Field(ref m_bIsAchieved_ComboKillCount1);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nDamagePoint);
            wire.Field(ref m_nReviveCount);
            wire.Field(ref m_bConnect);
        }
    }

    /// <summary>A guild that takes part, with its world.</summary>
    public partial class stMonarchWarWorldGuild
    {
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_Name = "";
        [Sent] public int m_WorldID;
    }

    public partial class stMonarchWarGuild : stMonarchWarWorldGuild
    {
        [Sent] public uint m_UID;
        [Sent] public short m_Mark;
        [Sent] public int m_Level;
    }

    /// <summary>A guild's reward.</summary>
    public sealed partial class StMonarchWarRewardData : CBaseScrollItem
    {
        [Sent] public int m_nJoinRound;
        [Sent] public int m_nGuildID;
        [Sent] public int m_nWorldID;
        [Sent] public short m_Mark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_Name = "";
        [Sent] public long m_lRewardCash;
        [Sent] public long m_lRewardGold;
    }
}

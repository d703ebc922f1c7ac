namespace Tiv;

/// <summary>The common parts of the two wars that are fought in rounds.</summary>
internal sealed partial class CNetData
{
    /// <summary>A player in such a war.</summary>
    public abstract class LeagueMember : CBaseScrollItem
    {
        public int m_nAccountID;
        public int m_nPlayerID;
        public int m_nGuildUID;
        public string m_chPlayerName = "";
        public int m_nKillCount;
        public int m_nDeathCount;
        public uint m_nDamagePoint;
        public bool m_bConnect;

        protected void Person(Wire wire)
        {
            wire.Field(ref m_nAccountID);
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_chPlayerName, MAX_PLAYER_NAME_SIZE);
        }
    }

    /// <summary>A war with several rounds of matches between guilds, until one guild is left.</summary>
    public abstract class League
    {
        /// <summary>The guilds that take part. Those without a name didn't come.</summary>
        public abstract IReadOnlyList<stMonarchWarWorldGuild> EntryGuilds { get; }

        /// <summary>The number of the last round; 0 if there is none yet.</summary>
        public abstract int GetLastRound();

        /// <summary>The matches of a round; none if they aren't known.</summary>
        public abstract IReadOnlyList<LeagueMatch> Matches(int round);

        /// <summary>True if the player can enter the round now, or return to it.</summary>
        public abstract bool MayCome { get; }

        protected IReadOnlyList<LeagueMatch> LastMatches => Matches(GetLastRound());

        public int GetEntryGuildCount() => EntryGuilds.Count(static guild => guild.m_Name.Length > 0);
        public int GetRoundGuildCount(int round) =>
            Matches(round).Sum(static match => match.Teams.Count(static team => team.m_nGuildID > 0));
        public int GetRoundMatchCount(int round) => Matches(round).Count(static match => match.IsFought);

        /// <summary>True if all participants of all rounds are known.</summary>
        public bool IsComplete() =>
            Enumerable.Range(1, GetLastRound())
                .All(round => Matches(round).All(static match => match.Teams.All(static team => team.m_bAddMemberComplete)));

        /// <summary>The guild's team in the last round; 0 if it has none.</summary>
        protected int TeamOf(uint guild) =>
            LastMatches.Select(match => match.TeamOf(guild)).LastOrDefault(static team => team != null)?.m_nTeamID ?? 0;
    }

    public abstract class League<T> : League where T : LeagueMatch, IWireRecord, new()
    {
        [Lasts(Life.Session)] public SortedDictionary<int, LeagueRound<T>> Rounds { get; } = [];

        public override int GetLastRound() => Rounds.Count == 0 ? 0 : Rounds.Last().Key;
        public override IReadOnlyList<LeagueMatch> Matches(int round) =>
            Rounds.TryGetValue(round, out LeagueRound<T>? known) ? known.Matches : [];
        public T? FindMatch(int round, int war) => Rounds.GetValueOrDefault(round)?.Matches.Find(match => match.m_nWarIndex == war);
    }

    public sealed partial class LeagueRound<T> where T : LeagueMatch, IWireRecord, new()
    {
        /// <summary>The first round has the number 1.</summary>
        [Sent] public int nRound;
        [Sent] public readonly List<T> Matches = [];

        /// <summary>False for impossible numbers. Each round halves the number of guilds, so 32 are always enough.</summary>
        public bool IsPlayed => nRound is > 0 and <= 32;
    }

    /// <summary>A match between guilds.</summary>
    public abstract class LeagueMatch
    {
        public int m_nWarIndex;
        public int m_nState;
        public int m_nPlayTime;

        /// <summary>0 until the match is decided.</summary>
        public int m_nWinGuildUID;

        public abstract IReadOnlyList<LeagueTeam> Teams { get; }

        /// <summary>The state in which the match is being fought; the numbers are those of the war's phases.</summary>
        public abstract int Started { get; }
        public bool IsWaiting => m_nState > 0 && m_nState < Started;
        public bool IsFought => m_nState == Started;
        public bool IsDecided => m_nState == 0 || m_nState > Started;

        public LeagueTeam? TeamOf(uint guild) => guild == 0 ? null : Teams.FirstOrDefault(team => team.m_nGuildID == guild);
    }

    /// <summary>A guild in a match.</summary>
    public abstract class LeagueTeam
    {
        public int m_nTeamID;
        public int m_nGuildID;
        public int m_nKillCount;
        public int m_nDeathCount;
        public uint m_nDamagePoint;
        public int m_nInOutPoint;
        public string m_Name = "";
        public short m_Mark;
        public int m_Level;
        public int m_nWorldID;

        public abstract IReadOnlyList<LeagueMember> Members { get; }

        /// <summary>True if all participants are known.</summary>
        public bool m_bAddMemberComplete { get; set; }

        protected void Deeds(Wire wire)
        {
            wire.Field(ref m_nTeamID);
            wire.Field(ref m_nGuildID);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nDamagePoint);
            wire.Field(ref m_nInOutPoint);
        }

        protected void Guild(Wire wire)
        {
            wire.Text(ref m_Name, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_Mark);
            wire.Field(ref m_Level);
            wire.Field(ref m_nWorldID);
        }
    }

    public abstract class LeagueTeam<T> : LeagueTeam where T : LeagueMember
    {
        /// <summary>The best players first.</summary>
        public List<T> m_listMember { get; } = [];
        public override IReadOnlyList<LeagueMember> Members => m_listMember;

        /// <summary>Adds a participant, or replaces the one with the same number.</summary>
        public void SetMemberData(T member)
        {
            m_listMember.RemoveAll(known => known.m_nPlayerID == member.m_nPlayerID);
            m_listMember.Add(member);
            m_listMember.Sort(static (a, b) =>
                (b.m_nKillCount, a.m_nDeathCount, b.m_nDamagePoint).CompareTo((a.m_nKillCount, b.m_nDeathCount, a.m_nDamagePoint)));
        }
    }
}

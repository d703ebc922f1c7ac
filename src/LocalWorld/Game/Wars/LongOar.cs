/*
 * Runs a war in which two sides wear down each other's limited lives, on top of the League base
 * class, which supplies guilds, rounds, scores and phases. Begin picks the guilds and starts the
 * ready phase, MakeMatch builds the record of each pairing, and OnFight resets what is counted per
 * fight. Fell then drives the fight: it records the fall, updates streaks and warnings, sends the
 * new figures and ends the fight once a side has nobody left standing. Better compares the two
 * sides, and Reward posts the prizes and keeps the list that TellRewards sends on request.
 */
using static Tiv.CNetData;
using static Tiv.EMonarchWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The Long Oar, a war between two guilds at a time, at a quarter to each hour. The guild with more fighters left at the end
/// reaches the next round. Fighters who fall too often are out.
/// </summary>
internal sealed partial class LongOar(World world) : League<stMonarchWarDataInfo, stMonarchWarMember>(world, s_messages)
{
    private const int Red = (int)EMonarchWarTeam.MONARCH_TEAM_RED, Blue = (int)EMonarchWarTeam.MONARCH_TEAM_BLUE;
    /// <summary>
    /// Static because the primary constructor passes it to the base class, where no instance field
    /// can be used yet.
    /// </summary>
    private static readonly LeagueMessages<stMonarchWarDataInfo, stMonarchWarMember> s_messages = new()
    {
        Enter = (int)MS_WAR_ENTER, Fight = (int)MS_WAR_STARTED, Result = (int)MS_WAR_RESULT,
        Rounds = Answers.SC_MONARCH_WAR_ROUND_INFO_ACK, Members = Answers.SC_MONARCH_WAR_ROUND_MEMBER_INFO_ACK,
        ResultMembers = Answers.SC_MONARCH_WAR_ROUND_MEMBER_DATA_RESULT_NOTI, Won = Answers.SC_MONARCH_WAR_WIN_INFO_NOTI,
        Countdown = Answers.SC_MONARCH_WAR_COUNT_DOWN_NOTI,
        NoWar = ERR_MONARCH_WAR_NOT_STARTED_LEAGUE, NoRound = ERR_MONARCH_WAR_NOT_STARTED_ROUND, NoGuild = ERR_MONARCH_WAR_GUILD_NOT_FOUND,
        Alone = ERR_MONARCH_WAR_GUILD_NOT_FOUND, TooLate = ERR_MONARCH_WAR_ENTER_TIMEOVER,
    };

    /// <summary>Number of victories since a fighter's last fall.</summary>
    private readonly Dictionary<uint, int> _inARow = [];

    /// <summary>The last warning about the lost lives of each side.</summary>
    private readonly Dictionary<int, int> _warned = [];
    /// <summary>
    /// Reward fills this together with _rewardedOn and _givenInAll, so the three describe the same
    /// war when TellRewards sends them.
    /// </summary>
    private readonly List<StMonarchWarRewardData> _rewards = [];
    /// <summary>
    /// Null until the first fight begins, so its users allow for null. OnFight replaces it for each
    /// fight.
    /// </summary>
    private Revivals? _revivals;
    private int _rewardedOn;
    private long _givenInAll;

    private CGameTable.CMonarchWar Plan => Field.Data.Wars.LongOar;

    /// <summary>Number of lives: the first one, and one for each revival.</summary>
    private int Lives => Plan.MonarchChaReviveCount + 1;

    public override Appointment When { get; } = new(TimeSpan.FromMinutes(45), TimeSpan.FromHours(1));
    protected override uint Map => (uint)Plan.Monarch_EntranceIndex;
    protected override int Sides => LeagueRules.Pair;
    protected override (int Enter, int Fight, int Result, int ComesBack) Times =>
        (Plan.Round_ReadyTime, Plan.MonarchRoundTime, Plan.RoundResultTime, Plan.RoundReEntranceTime);
    protected override double ComesBackAfter => Plan.MonarchChaReviveWait;
    /// <summary>
    /// The lives of a full side: with 5 people and 2 revivals, Lives is 3 and this is 15.
    /// </summary>
    protected override int MostFalls => PeopleEach * Lives;
    public override string Word => "oar";

    protected override int StartPortal(int team) => team == Red ? Plan.RedT_Starting_Potal_ID : Plan.BlueT_Starting_Potal_ID;

    /// <summary>
    /// The search has no limit of distance, so rivals go for an enemy anywhere on the ground.
    /// </summary>
    protected override Fighter? Aim(Rival of) => Ground.NearestEnemy(of, float.MaxValue);

    /// <summary>
    /// The guilds must be listed after Forget, which clears the last war, and before the ready
    /// phase, during which TellAll reads them from Guilds.
    /// </summary>
    public override void Begin()
    {
        Forget();
        Guilds.AddRange(Strongest());
        Enter((int)MS_WAR_READY, Plan.MonarchReadyTime, Open);
    }

    /// <summary>
    /// The first guild is red and the second blue. The second may be missing, in which case Fill
    /// receives null for blue. The event date set here is what TellAll later reports as the start
    /// of the war.
    /// </summary>
    protected override stMonarchWarDataInfo MakeMatch(int number, Entrant[] guilds)
    {
        var match = new stMonarchWarDataInfo
        {
            m_nWarIndex = number, m_nMapIndex = (int)Map, m_tEventDate = ServerClock.Now,
            m_TeamInfo_Red = new stMonarchWarTeamInfo(), m_TeamInfo_Blue = new stMonarchWarTeamInfo(),
        };
        Fill(match.m_TeamInfo_Red, Red, guilds[0]);
        Fill(match.m_TeamInfo_Blue, Blue, guilds.ElementAtOrDefault(1));
        return match;
    }

    /// <summary>
    /// Streaks and warnings count for one fight, so they must be emptied here; an old warning step
    /// would silence the same warning in the next fight.
    /// </summary>
    protected override void OnFight()
    {
        _inARow.Clear();
        _warned.Clear();
        _revivals = new Revivals((Plan.MonarchChaReviveWait, 0, Plan.MonarchChaReviveWait), EPropertType.GOLD, price: 0, most: 0);
        TellFigures();
    }

    /// <summary>Players who have only one life left can't enter again.</summary>
    protected override Protocol.ErrorCode MayFight(Hero hero) =>
        Scores.Of(hero).Deaths < Lives - 1 ? ERR_SUCCESS : ERR_MONARCH_WAR_RESURRECTION_COUNT;

    /// <summary>
    /// Answers a fallen player's wish to rise. Null means that the player has no side or is on
    /// another map, so this war has no say. The wish to rise at once is not passed on: the revival
    /// is asked for with atOnce false.
    /// </summary>
    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce)
    {
        if (hero.Team == 0 || hero.Zone.Map.Id != Map)
        {
            return null;
        }
        // With 3 lives, a player rises after falls 1 and 2 and is out after the third. MayFight is
        // stricter by one: after 2 falls the player may still rise here, but can't come in again
        // after leaving.
        if (Scores.Of(hero).Deaths < Lives)
        {
            return (_revivals?.Rise(hero, atOnce: false) ?? ERR_SUCCESS, Start(hero.Team)); // reviving is always free here
        }
        // Sending home is left to the ground's timer, so this answer is returned first. SendHome
        // checks the zone again because the player may have left by then.
        Ground.After(0, () => SendHome(hero));
        return (ERR_MONARCH_WAR_RESURRECTION_COUNT, default);
    }

    /// <summary>Sends a player home, unless they have already left.</summary>
    private void SendHome(Hero hero)
    {
        if (hero.Zone == Ground)
        {
            WarMaps.SendHome(hero, ERR_SUCCESS);
        }
    }

    /// <summary>Updates the numbers of fighters when a player arrives.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && which == Map && IsOn)
        {
            TellFigures();
        }
    }

    /// <summary>
    /// Handles a fall of a player or rival on this ground while the fight is on; other falls don't
    /// count.
    /// </summary>
    public override void Fell(Fighter by, Fighter target)
    {
        if (!IsFighting || target.Zone != Ground || target is not (Hero or Rival))
        {
            return;
        }
        // The fall is recorded first, since the checks of lives, the warning and the figures below
        // all read the deaths from Scores.
        Scores.Fell(by, target);
        _inARow[target.Id] = 0;
        if (target is Hero hero)
        {
            _revivals?.Fell(hero);
        }
        else if (target is Rival rival && Scores.Of(rival).Deaths >= Lives)
        {
            // A rival without lives stays for the revival wait and then leaves. Standing stops
            // counting it at once, because it goes by deaths.
            Ground.After(Plan.MonarchChaReviveWait, rival.Leave);
        }
        // Whoever causes their own fall gets no victory, and keeps the streak of 0 set above.
        if (by != target)
        {
            int row = _inARow[by.Id] = _inARow.GetValueOrDefault(by.Id) + 1;
            int[] steps = [Plan.ComboKillCount1, Plan.ComboKillCount2, Plan.ComboKillCount3, Plan.ComboKillCount4, Plan.ComboKillCount5];
            // IndexOf gives -1 for a streak that is no step, which becomes 0 and is not announced.
            // A streak equal to ComboKillCount2 gives 1 + 1 = 2.
            TellBrief(CNetHandler.WhatNotiType.WT_COMBO_KILL, Array.IndexOf(steps, row) + 1, by);
        }
        WarnOf(target);
        TellFigures();
        // Only the side of the fallen can have lost its last fighter, so the other side needs no
        // check. The figures have gone out before the end.
        if (Standing(target.Team) == 0)
        {
            End(ShutDown);
        }
    }

    protected override LeagueTeam Better(LeagueTeam one, LeagueTeam other)
    {
        (int, uint, int) Worth(LeagueTeam team) => (((stMonarchWarTeamInfo)team).m_nSurvivorCount, team.m_nDamagePoint, team.m_nKillCount);
        // Tuples compare from left to right: survivors first, then damage, then kills. With 3
        // survivors against 2, damage doesn't matter. A full tie goes to the first team.
        return Worth(one).CompareTo(Worth(other)) >= 0 ? one : other;
    }

    protected override void Add(stMonarchWarMember member, uint fighter) => member.m_nKillComboCount = _inARow.GetValueOrDefault(fighter);

    /// <summary>
    /// Works from the death counts in the members' records, whereas Counted asks Standing, which
    /// goes by the scoreboard and by who is there.
    /// </summary>
    protected override void Imagine(LeagueTeam team) =>
        ((stMonarchWarTeamInfo)team).m_nSurvivorCount = team.Members.Count(member => member.m_nDeathCount < Lives);

    protected override void Counted(LeagueTeam team) => ((stMonarchWarTeamInfo)team).m_nSurvivorCount = Standing((byte)team.m_nTeamID);

    /// <summary>
    /// The loser is the first team whose guild isn't the winner, so the match needs a team with
    /// another guild ID; First throws if there is none.
    /// </summary>
    protected override CNetMsg Result(stMonarchWarDataInfo match, int how) =>
        Answers.SC_MONARCH_WAR_ROUND_TEAM_DATA_RESULT_NOTI(how, new stMonarchWarTeamDataUpd
        {
            m_nWarIndex = match.m_nWarIndex, m_nWinGuildUID = match.m_nWinGuildUID, m_nPlayTime = match.m_nPlayTime,
            m_TeamInfo_Red = match.m_TeamInfo_Red, m_TeamInfo_Blue = match.m_TeamInfo_Blue,
            m_nLoseGuildUID = match.Teams.First(team => team.m_nGuildID != match.m_nWinGuildUID).m_nGuildID,
        });

    protected override void Reward(List<LeagueTeam> ranking)
    {
        _rewards.Clear();
        (_rewardedOn, _givenInAll) = (Today, 0);
        for (int rank = 1; rank <= ranking.Count; rank++)
        {
            LeagueTeam team = ranking[rank - 1];
            // Ranks count from 1 and both ends of a prize's range are included. The first range
            // that fits decides.
            int diamonds = Field.Data.Wars.OarPrizes.Values
                .FirstOrDefault(prize => rank >= prize.MonarchRank_Min && rank <= prize.MonarchRank_Max).Value;
            if (diamonds > 0)
            {
                // The index of the last round with this guild, counted from 0; the record wants it
                // from 1. A guild last seen in Rounds[2] gets 3, and one found in no round gets -1
                // + 1 = 0.
                int lastRound = Rounds.FindLastIndex(round => round.Matches.Exists(match => match.TeamOf((uint)team.m_nGuildID) != null));
                _rewards.Add(new StMonarchWarRewardData
                {
                    m_nJoinRound = lastRound + 1,
                    m_nGuildID = team.m_nGuildID, m_nWorldID = team.m_nWorldID,
                    m_Mark = team.m_Mark, m_Name = team.m_Name, m_lRewardCash = diamonds,
                });
                _givenInAll += (long)diamonds * team.Members.Count; // each member gets the full prize
                Give(team.m_nGuildID, () => Letter.Present("post_oar", EPostAttachType.PAT_CASH, (uint)diamonds));
            }
        }
    }

    protected override void TellState(Hero hero)
    {
        hero.Send(Answers.SC_MONARCH_WAR_STATE_NOTI(PhaseFor(hero), Since));
        TellStart(hero);
    }

    [Request(Protocol.CS_MONARCH_WAR_STATE_REQ, MayStaySilent = true)]
    private void Ask(Hero hero) => TellState(hero);

    /// <summary>Sends the guilds, and then all rounds with their fighters. Clients ask when they have no data.</summary>
    [Request(Protocol.CS_MONARCH_WAR_ROUND_INFO_REQ)]
    private void TellAll(Hero hero)
    {
        List<Entrant> entrants = IsOn ? Guilds : [.. Strongest()]; // before the war, the guilds that will take part in the next one
        // Outside the war this is the next appointment, and in the ready phase the end of that
        // phase. Later phases read the first match, so they need at least one round with a match.
        long start = State == 0 ? When.Next
            : State == (int)MS_WAR_READY ? Since + Plan.MonarchReadyTime
            : Rounds[0].Matches[0].m_tEventDate;
        hero.Send(Answers.SC_MONARCH_WAR_WORLD_GUILD_INFO_NOTI(0, start,
            entrants.ConvertAll(guild => new stMonarchWarWorldGuild { m_Name = guild.Name, m_WorldID = guild.World })));
        Entrant? own = entrants.Find(guild => guild.Uid == hero.Guild?.Uid);
        // A player without a guild, or whose guild isn't among the entrants, gets an empty record.
        hero.Send(Answers.SC_MONARCH_WAR_JOIN_GUILD_INFO_NOTI(0, own?.Fill(new stMonarchWarGuild()) ?? new stMonarchWarGuild()));
        TellRounds(hero);
    }

    [Request(Protocol.CS_MONARCH_WAR_REWARD_RESULT_INFO_REQ)]
    private void TellRewards(Hero hero)
    {
        hero.Send(Answers.SC_MONARCH_WAR_REWARD_RESULT_INFO_ACK(0, _givenInAll, _rewardedOn, 1, _rewards));
    }

    /// <summary>Number of fighters of a side who are not out.</summary>
    private int Standing(int team) => Scores.All.Count(deeds =>
        deeds.Deaths < Lives && deeds.Fighter.Team == team && IsThere(deeds.Fighter));

    private void TellFigures()
    {
        // Blue comes before red in this message.
        CNetMsg standing = Answers.SC_MONARCH_WAR_SURVIVOR_COUNT_INFO_NOTI(Standing(Blue), Standing(Red));
        foreach (Hero hero in Fighters.ToArray())
        {
            hero.Send(standing);
            hero.Send(Answers.SC_MONARCH_WAR_KILL_DIE_COUNT_ACK(Scores.Of(hero).Kills, Scores.Of(hero).Deaths));
        }
    }

    /// <summary>Warns when a side has lost half, most and nearly all of its lives.</summary>
    private void WarnOf(Fighter fallen)
    {
        Scoreboard.Deeds[] side = [.. Scores.All.Where(deeds => deeds.Fighter.Team == fallen.Team)];
        // Share of lives lost in whole percent, rounded down: 4 fighters with 3 lives have 12, so
        // 7 falls give 700 / 12 = 58. The lower bound of 1 avoids a division by zero for an empty
        // side.
        int gone = 100 * side.Sum(static deeds => deeds.Deaths) / Math.Max(1, side.Length * Lives);
        // The highest threshold is tested first, so a side that jumps past several gets the
        // gravest warning alone.
        int step = gone >= Plan.TeamReviveLess3 ? 3 : gone >= Plan.TeamReviveLess2 ? 2 : gone >= Plan.TeamReviveLess1 ? 1 : 0;
        // A step is announced once per side and fight. If the share drops because more fighters
        // join, nothing is repeated.
        if (step > _warned.GetValueOrDefault(fallen.Team))
        {
            _warned[fallen.Team] = step;
            TellBrief(CNetHandler.WhatNotiType.WT_REVIVE_LESS, step, fallen);
        }
    }

    private void TellBrief(CNetHandler.WhatNotiType what, int step, Fighter who)
    {
        // Step 0 means that there is nothing to announce, which lets callers pass their result
        // unchecked.
        if (step > 0)
        {
            Tell(Fighters, Answers.SC_BRIEF_NOTI(CNetHandler.FromNotiType.FT_MONARCH_WAR, 0, what, (uint)step, Scores.Of(who).Name, false));
        }
    }
}

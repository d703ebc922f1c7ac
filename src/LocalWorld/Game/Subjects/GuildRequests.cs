/*
 * Handles the requests for finding, founding, joining and leaving guilds. Most handlers pick an
 * error code from a chain of conditions in which the first match wins, act on success and send the
 * code back. Applications sit in the guild's Applicants and lapse by age, so readers filter them
 * through IsOpen. Apply and Attract store them through Put, and Decide turns them into
 * memberships, for an officer's answer as well as for guilds that answer by themselves. Leave and
 * Disband both finish in End, which also dissolves a guild that has lost its last member.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Finding, founding, joining and leaving a guild.</summary>
internal sealed partial class GuildRequests(World world) : GuildSubject(world)
{
    private const int MostListed = 67, ShortestName = 2, LongestName = 8;
    private const double AnswersAfter = 3;

    /// <summary>
    /// Rename in GuildSettingRequests applies this rule, too. Letters of any script count, but
    /// spaces and punctuation don't: "A1" passes, while "A" is too short and "Red Fox" fails
    /// because of the space.
    /// </summary>
    public static bool IsName(string name) => name.Length is >= ShortestName and <= LongestName && name.All(char.IsLetterOrDigit);

    public override void Greet(Hero hero)
    {
        const int Applications = 7;
        // The null-forgiving access relies on May being false for a hero without a guild. Heroes
        // without the right are told 0.
        Remind(hero, Applications, May(hero, Rules.User_Join) ? hero.Guild!.Applicants.Count(IsOpen) : 0);
    }

    [Request(Protocol.CS_GUILD_LIST_REQ)]
    private void List(Hero hero) => Answer(hero, Answers.SC_GUILD_LIST_ACK, Book.Ranking);

    [Request(Protocol.CS_GUILD_SEARCH_REQ)]
    private void Search(Hero hero, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string name)
    {
        // An empty name gives an empty list instead of every guild.
        Answer(hero, Answers.SC_GUILD_SEARCH_ACK, Book.Ranking.Where(guild => name.Length > 0 && StringHelper.Finds(guild.Name, name)));
    }

    private void Answer(Hero hero, Func<List<(CNetData.CGuildData Guild, bool Recommended)>, CNetMsg> say, IEnumerable<Guild> guilds)
    {
        // The sort is stable, so guilds keep their ranking order within the promoted and the other
        // group. With 70 guilds of which 2 are promoted, the list holds those 2, even if they rank
        // last, and the best 65 others.
        Guild[] listed = [.. guilds.OrderByDescending(static guild => guild.IsPromoted).Take(MostListed)];
        hero.Send(say([.. listed.Select(guild => (GuildRecords.Listed(Book, guild), guild.IsPromoted))]));
    }

    [Request(Protocol.CS_GUILD_MYINFO_REQ)]
    private void MyInfo(Hero hero)
    {
        // The member record holds its own copy of name and class, so it is brought up to date
        // before the membership is told.
        if (hero.Guild is { } guild)
        {
            (Me(hero, guild).Name, Me(hero, guild).Class) = (hero.Character.Name, hero.Character.Class);
        }
        TellMembership(hero);
    }

    [Request(Protocol.CS_GUILD_CREATE_REQ)]
    private void Create(Hero hero, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string name, short mark)
    {
        // Pay must stay last, because it takes the gold: a founder who fails another check must
        // not be charged. Only marks with a Use_Level of 1 can be chosen here; higher ones are for
        // Mark in GuildSettingRequests, which compares them with the guild's level.
        Protocol.ErrorCode result = hero.Guild != null ? ERR_ALREADY_GUILD_MEMBER
            : !IsName(name) ? ERR_INVALID_FILTER_CREATE_NAME
            : Book.HasName(name) ? ERR_ALREADY_GUILD
            : hero.Character.Level < Rules.Make_Level ? ERR_NO_LEVEL
            : JustLeft(hero) ? ERR_DELAY_TIME
            : Book.Tables.Marks.GetValueOrDefault(mark).Use_Level != 1 ? ERR_WRONG_PARAMETER
            : hero.Pay(EPropertType.GOLD, Rules.Make_Gold);
        if (result == ERR_SUCCESS)
        {
            Book.Found(name, mark, hero);
        }
        hero.Send(Answers.SC_GUILD_CREATE_ACK(result));
    }

    [Request(Protocol.CS_GUILD_SUBSCRIBE_BY_PLAYER_REQ)]
    private void TellApplications(Hero hero)
    {
        (Guild Guild, GuildApplicant Applicant)[] open = [.. Applications(hero)];
        hero.Send(Answers.SC_GUILD_SUBSCRIBE_BY_PLAYER_ACK([.. open.Select(entry =>
            GuildRecords.Applied(Book, entry.Guild, entry.Applicant))]));
    }

    /// <summary>The open applications. Officers see when one was answered by another officer, or withdrawn.</summary>
    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // The text lists the uids of the open applications, such as "12 15". It also changes when
        // one merely lapses, since IsOpen filters it.
        yield return (string.Join(' ', guild.Applicants.Where(IsOpen).Select(static applicant => applicant.Uid)), TellApplicants);
    }

    [Request(Protocol.CS_GUILD_SUBSCRIBE_BY_GUILD_REQ)]
    private void TellApplicants(Hero hero)
    {
        // Without the right to answer applications, a hero gets an empty list, not an error.
        List<GuildApplicant> open = May(hero, Rules.User_Join) ? hero.Guild!.Applicants.FindAll(IsOpen) : [];
        hero.Send(Answers.SC_GUILD_SUBSCRIBE_BY_GUILD_ACK(open.Count, 0, open.ConvertAll(static applicant => new CNetData.CGuildWaitPlayer
        {
            m_nPlayerUID = applicant.Uid, m_PlayerName = applicant.Name, m_JobClass = applicant.Class,
            m_Greeting = applicant.Message, m_JoinTime = applicant.Since,
        })));
    }

    [Request(Protocol.CS_GUILD_SUBSCRIBE_ADD_REQ)]
    private void Apply(Hero hero, uint uid, [Sent(CNetData.MAX_GUILD_GREETING_SIZE)] string greeting)
    {
        Guild? guild = Book.Find(uid);
        // AUTO_JOIN is tested after level, delay and room, which bind everybody, but before the
        // two limits on waiting applications, which don't matter to someone who never waits. A
        // lapsed application doesn't count as a duplicate.
        Protocol.ErrorCode result = guild == null ? ERR_NO_GUILD
            : hero.Guild != null ? ERR_ALREADY_GUILD_MEMBER
            : hero.Character.Level < Rules.Join_Level ? ERR_NO_LEVEL
            : JustLeft(hero) ? ERR_DELAY_TIME
            : guild.Joining == EGuildJoinType.NO_JOIN ? ERR_REFUSE_GUILD_SUBSCRIBE
            : Book.IsFull(guild) ? ERR_OVER_GUILD_MEMBER
            : guild.Applicants.Exists(applicant => applicant.Uid == hero.Id && IsOpen(applicant)) ? ERR_ALREADY_GUILD_SUBSCRIBE
            : guild.Joining == EGuildJoinType.AUTO_JOIN ? ERR_AUTO_GUILD_JOIN
            : Applications(hero).Count() >= Rules.Joing_Max
                || guild.Applicants.Count(IsOpen) >= Rules.Max_JoinStandby ? ERR_FULL_GUILD_SUBSCRIBE
            : ERR_SUCCESS;
        CNetMsg answer = Answers.SC_GUILD_SUBSCRIBE_ADD_ACK(result);
        // Despite its name this code is no failure here: the hero joins at once, and the code is
        // sent as the answer.
        if (result == ERR_AUTO_GUILD_JOIN)
        {
            Book.Join(guild!, hero);
        }
        else if (result == ERR_SUCCESS)
        {
            var applicant = new GuildApplicant(hero.Id, hero.Character.Name, hero.Character.Class, greeting, ServerClock.Now);
            Put(guild!, applicant);
            answer = Answers.SC_GUILD_SUBSCRIBE_ADD_ACK(result, GuildRecords.Applied(Book, guild!, applicant));
            // A written row for the guild decides alone. Without one, guilds led by a neighbour
            // accept.
            bool accepts = Book.Written(guild!) is { } row ? row.Applicants == "accept" : Book.IsLedByNeighbour(guild!);
            // A guild answers by itself only if Book finds no hero in it; otherwise the decision
            // is left to them.
            if (accepts && !Book.Heroes(guild!).Any())
            {
                // Only the id is kept for later. Decide looks the application up again, so one
                // that was withdrawn or has lapsed in the meantime changes nothing.
                hero.Zone.After(AnswersAfter, () => Decide(guild!, hero.Id, yes: true));
            }
        }
        hero.Send(answer);
    }

    private void Put(Guild guild, GuildApplicant applicant)
    {
        // Keeps at most one application per player: a new one replaces the player's older entry.
        // Lapsed entries of others are cleared on the same occasion.
        guild.Applicants.RemoveAll(other => other.Uid == applicant.Uid || !IsOpen(other));
        guild.Applicants.Add(applicant);
        foreach (Hero officer in Book.Heroes(guild).Where(member => May(member, Rules.User_Join)).ToArray())
        {
            officer.Send(Answers.SC_GUILD_JOIN_ASK_NEW_ACK());
        }
    }

    /// <summary>
    /// A neighbour who would like to join the guild; null if there is none. Masters don't, but members of another neighbour's
    /// guild may change to this one.
    /// </summary>
    public NeighbourRow? Reader(Guild guild)
    {
        if (guild.Joining == EGuildJoinType.NO_JOIN || Book.IsFull(guild))
        {
            return null;
        }
        // Takes the first fitting row. A neighbour fits without a guild, or as an ordinary member
        // of another guild led by a neighbour. Those with an open application here are skipped, so
        // repeated calls bring different neighbours.
        return World.Data!.Neighbours.Find(row =>
            (Book.Of(row.Uid) is not { } home || (home != guild && home.Master?.Uid != row.Uid && Book.IsLedByNeighbour(home)))
                && !guild.Applicants.Exists(applicant => applicant.Uid == row.Uid && IsOpen(applicant)));
    }

    /// <summary>
    /// Called some time after a guild was promoted, so the guild may be null or full by now; Reader
    /// checks the conditions afresh.
    /// </summary>
    public void Attract(Guild? guild)
    {
        if (guild == null || Reader(guild) is not { } reader)
        {
            return;
        }
        Put(guild, new GuildApplicant(reader.Uid, reader.Name, reader.Class, "", ServerClock.Now));
        // Even an automatic join goes through an application, because Decide needs one and also
        // takes the neighbour out of the former guild.
        if (guild.Joining == EGuildJoinType.AUTO_JOIN)
        {
            Decide(guild, reader.Uid, yes: true);
        }
    }

    [Request(Protocol.CS_GUILD_SUBSCRIBE_ANSWER_REQ)]
    private void Answer(Hero hero, uint guild, uint player, bool yes)
    {
        // The decision is made for the officer's own guild. The uid that was sent is only repeated
        // in the answer.
        Protocol.ErrorCode result = !May(hero, Rules.User_Join) ? ERR_NO_PERMISSION : Decide(hero.Guild!, player, yes);
        hero.Send(Answers.SC_GUILD_SUBSCRIBE_ANSWER_ACK(result, guild, player, yes));
    }

    /// <summary>Answers an application. Absent players can be accepted, too.</summary>
    private Protocol.ErrorCode Decide(Guild guild, uint player, bool yes)
    {
        GuildApplicant? applicant = guild.Applicants.Find(applicant => applicant.Uid == player && IsOpen(applicant));
        if (applicant == null)
        {
            return ERR_NO_GUILD_SUBSCRIBE;
        }
        // Checked before the application is removed, so it stays open and can be accepted once
        // there is room.
        if (yes && Book.IsFull(guild))
        {
            return ERR_OVER_GUILD_MEMBER;
        }
        guild.Applicants.Remove(applicant);
        if (yes && World.Data!.Neighbour(player) != null)
        {
            // Neighbours may change guilds, so the old membership has to go before the next check,
            // which would refuse them. Other players who have found a guild meanwhile are refused
            // there, and their application is gone by then.
            Book.Of(player)?.Members.RemoveAll(member => member.Uid == player);
        }
        if (yes && Book.All.Exists(other => other.Find(player) != null))
        {
            return ERR_ALREADY_GUILD_MEMBER;
        }
        if (yes && Book.Hero(player) is { } hero)
        {
            Book.Join(guild, hero);
            TellMembership(hero);
        }
        else if (!yes && Book.Hero(player) is { } declined)
        {
            TellApplications(declined); // otherwise an open list would still offer to withdraw the application
        }
        else if (yes)
        {
            // No hero is at hand for this player, so the member is made from the name and class
            // stored with the application.
            Book.Enrol(guild, new GuildMember { Uid = player, Name = applicant.Name, Class = applicant.Class, Joined = ServerClock.Now });
        }
        return ERR_SUCCESS;
    }

    [Request(Protocol.CS_GUILD_SUBSCRIBE_CANCEL_REQ)]
    private void Cancel(Hero hero, uint uid)
    {
        // Lapsed applications are removed as well. An unknown guild gives null, which is not
        // greater than 0, and so counts as no application.
        bool done = Book.Find(uid)?.Applicants.RemoveAll(applicant => applicant.Uid == hero.Id) > 0;
        hero.Send(Answers.SC_GUILD_SUBSCRIBE_CANCEL_ACK(done ? ERR_SUCCESS : ERR_NO_GUILD_SUBSCRIBE, uid));
    }

    /// <summary>Lets a member leave. Masters can't, as long as there are other members.</summary>
    [Request(Protocol.CS_GUILD_LEAVE_REQ)]
    private void Leave(Hero hero) => End(hero, Answers.SC_GUILD_LEAVE_ACK, IsMaster(hero) ? ERR_HAS_GUILD_MEMBER : ERR_SUCCESS);

    [Request(Protocol.CS_GUILD_DISBAND_REQ)]
    private void Disband(Hero hero)
    {
        Protocol.ErrorCode result = !IsMaster(hero) ? ERR_JUST_GUILD_MASTER
            : hero.Guild!.Members.Count > 1 ? ERR_HAS_GUILD_MEMBER
            : hero.Guild.HeldForHelpers > 0 ? ERR_IS_ING_SIEGEWARFARE // hired helpers still have to be paid after the war
            : ERR_SUCCESS;
        End(hero, Answers.SC_GUILD_DISBAND_ACK, result);
    }

    /// <summary>
    /// A missing guild overrides the result passed in, so Leave and Disband needn't tell that case
    /// apart.
    /// </summary>
    private void End(Hero hero, Func<Protocol.ErrorCode, uint, long, CNetMsg> say, Protocol.ErrorCode result)
    {
        result = hero.Guild == null ? ERR_NO_GUILD_MEMBER : result;
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            // Must come before Book.Leave, while the last member who receives the remaining tax
            // still belongs to the guild.
            if (guild.Members.Count == 1)
            {
                GiveUpAll(guild);
            }
            Book.Leave(guild, hero.Id);
            // Auction and chat let go of the guild before Book closes it. The local variable is
            // used because the hero has left by now.
            if (guild.Members.Count == 0)
            {
                World.Get<GuildAuctionRequests>().CallOff(guild);
                World.Get<GuildChatRequests>().Part(guild);
                Book.Close(guild);
            }
        }
        hero.Send(say(result, 0, ServerClock.Now));
    }

    /// <summary>Gives up the castle and the domain of a guild that is disbanded. The remaining tax goes to its last member.</summary>
    private void GiveUpAll(Guild guild)
    {
        World.Get<Castles>().GiveUp(guild);
        // Domain 0 means that the guild holds none.
        if (guild.Domain != 0)
        {
            Book.HandOver(guild.Domain, 0);
        }
    }

    /// <summary>
    /// With a delay of 600, someone who left at 1000 is held back up to 1599 and free at 1600.
    /// </summary>
    private bool JustLeft(Hero hero) => ServerClock.Now < hero.Character.LeftGuild + Rules.ReJoin_delay;
    /// <summary>
    /// With a Join_Ready_Time of 100, an application made at 1000 is open up to 1099 and lapsed at
    /// 1100.
    /// </summary>
    private bool IsOpen(GuildApplicant applicant) => applicant.Since + Rules.Join_Ready_Time > ServerClock.Now;

    /// <summary>
    /// Evaluated anew on each enumeration, across all guilds, so it reflects the applications of
    /// that moment.
    /// </summary>
    private IEnumerable<(Guild Guild, GuildApplicant Applicant)> Applications(Hero hero) =>
        from guild in Book.All
        from applicant in guild.Applicants
        where applicant.Uid == hero.Id && IsOpen(applicant)
        select (guild, applicant);
}

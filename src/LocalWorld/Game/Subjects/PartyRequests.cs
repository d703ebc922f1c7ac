/*
 * Keeps parties of players and neighbours and answers the clients' party requests. An invitation
 * goes from Invite or Hear to Ask, which stores the question, and from Reply to Answered, which
 * checks the conditions again and adds the newcomer; a neighbour's own answer reaches Answered
 * after a delay. Gather instead rebuilds a party from the ids that Remember has saved with the
 * characters. Members go through Remove, which also dissolves a party that has become too small or
 * finds it a new leader. Tick drops late questions, removes members who are away too long and
 * sends changed states.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Parties of players and neighbours.</summary>
internal sealed partial class PartyRequests(World world) : Requests(world)
{
    /// <summary>
    /// TellsEvery is the pause between two rounds of Tick and also what a round adds to an absent
    /// member's Away. AnswersWithin is added to Field.Time when a question is stored.
    /// </summary>
    private const double AnswersWithin = 25, TellsEvery = 1;

    /// <summary>Whoever begins a line of the chat with such a word is offered a party. "No party, please" begins differently.</summary>
    private static readonly string[] s_magicWords = ["party", "파티"];

    /// <summary>
    /// A fighter should be in one party at most, because Find stops at the first match. Answered
    /// therefore refuses newcomers who already have another party.
    /// </summary>
    private readonly List<Party> _parties = [];

    /// <summary>Open invitations: who asks whom, until when, and whether they want to join the other's party instead of inviting them.</summary>
    private readonly Dictionary<(Fighter Asks, Hero Asked), (double Until, bool Joins)> _asked = [];
    /// <summary>
    /// The uid given last. It is raised before use, so the first party gets 1.
    /// </summary>
    private uint _lastUid;
    private double _untilTell = TellsEvery;

    private Field Field => World.Get<Field>();

    /// <summary>
    /// Compares ids, not objects, and returns null for somebody without a party.
    /// </summary>
    public Party? Find(Fighter who) => _parties.Find(party => party.Find(who.Id) != null);

    /// <summary>
    /// Prefers a party that still exists, and tries to rebuild the last one only if there is none.
    /// Without either, nothing is sent.
    /// </summary>
    public void TellAll(Hero hero)
    {
        if ((Find(hero) ?? Gather(hero)) is { } party)
        {
            party.Return(hero);
            FollowPlayer(party);
            hero.Send(party.Record());
            TellTargets(party, hero);
        }
    }

    /// <summary>
    /// Restores a character's last party after the world was restarted: with friends who are signed in, and neighbours who are
    /// free. Null if nobody is there.
    /// </summary>
    private Party? Gather(Hero hero)
    {
        // Both players must still have each other in their saved lists. Leave and Kick empty that
        // list, so whoever has left isn't pulled back in. A friend without a party passes the last
        // condition, as null isn't a full party.
        Hero? friend = Field.Heroes.FirstOrDefault(other =>
            other != hero
                && other.Character.Company.Contains(hero.Id)
                && hero.Character.Company.Contains(other.Id)
                && Find(other) is not { Members.Count: >= Party.Most });
        // The saved list also holds ids of players, and zeros for empty places. Ids that lead to
        // no neighbour become null, and OfType drops them.
        Neighbour[] free = [.. hero.Character.Company
            .Select(uid => Field.Neighbour(Field.Data.Neighbour(uid)?.Name ?? ""))
            .OfType<Neighbour>()
            .Where(neighbour => Find(neighbour) == null)];
        if (friend == null && free.Length == 0)
        {
            return null;
        }
        Character last = hero.Character;
        Party? party = friend == null ? null : Find(friend);
        if (party == null)
        {
            party = new Party(++_lastUid, friend ?? hero) { SharesDrops = last.CompanyShares };
            _parties.Add(party);
            // Only a new party needs the friend added. In a party that was found through him, he
            // is a member already.
            if (friend != null)
            {
                TakeBack(friend);
            }
        }
        TakeBack(hero);
        // The returning player leads again if his own record names him as leader, even when the
        // friend's party has gone on under somebody else. Otherwise the present leader stays.
        party.Master = last.CompanyLeader == hero.Id ? hero : party.Master;
        // Neighbours come last, so that players get their places first and neighbours only fill
        // what is left. ToList fixes the choice before the members change.
        free.Take(Party.Most - party.Members.Count).ToList().ForEach(TakeBack);
        // The returning player is left out here, because TellAll sends him the record afterwards.
        party.Heroes.Where(other => other != hero).ToList().ForEach(other => other.Send(party.Record()));
        return party;

        // Places count from 1 and the list from 0: the third id has index 2 and gets place 3. An
        // id that isn't in the list has index -1 and gives 0.
        void TakeBack(Fighter who) => party.Add(who, last.Company.IndexOf(who.Id) + 1);
    }

    /// <summary>
    /// Only the first fighter is added here. The master may be the newcomer, so the caller must add
    /// him right afterwards.
    /// </summary>
    private Party Begin(Fighter leads, Fighter master)
    {
        var party = new Party(++_lastUid, master);
        party.Add(leads);
        _parties.Add(party);
        return party;
    }

    /// <summary>
    /// Saves the members' ids in order of their places, with 0 for an empty one, so that Gather can
    /// read a place from the position in the list. Members at places 1 and 3 give their ids at
    /// indexes 0 and 2, with 0 between them. Each character gets a list of its own. Call this after
    /// a change of members, leader or sharing, or Gather would restore an old state.
    /// </summary>
    private static void Remember(Party party)
    {
        uint[] places = [.. Enumerable.Range(1, Party.Most)
            .Select(place => party.Members.Find(member => member.Place == place)?.Who.Id ?? 0)];
        foreach (Character one in party.Heroes.Select(static hero => hero.Character))
        {
            one.Company = [.. places];
            one.CompanyLeader = party.Master.Id;
            one.CompanyShares = party.SharesDrops;
        }
    }

    /// <summary>Tells the party what a member has found. Ordinary items are left out, because they would fill the chat.</summary>
    public void TellFind(Hero finder, uint thing)
    {
        // An unknown item gives null, which doesn't match the pattern either, so it is left out
        // like an ordinary one.
        if (finder.Zone.Data.Items.GetValueOrDefault(thing) is not { m_Grade: > EItemGrade.IG_NARMAL })
        {
            return;
        }
        CNetMsg news = Answers.SC_PARTY_BRIEF_NOTI(CNetHandler.FromNotiType.ZONE,
            finder.Zone.Map.Id, CNetHandler.WhatNotiType.ITEM, thing, finder.Character.Name);
        foreach (Hero other in Find(finder)?.Heroes.Where(hero => hero != finder) ?? [])
        {
            other.Send(news);
        }
    }

    /// <summary>
    /// Lets a neighbour answer a message with an invitation, or with a request to the player's party. False if the message isn't
    /// about parties, or the neighbour can't join.
    /// </summary>
    public bool Hear(Neighbour neighbour, Hero hero, string text)
    {
        Party? party = Find(hero);
        if (neighbour.Row.Party.What != "invites"
            || !s_magicWords.Any(word => text.StartsWith(word, StringComparison.OrdinalIgnoreCase))
            || Find(neighbour) != null || party is { Members.Count: >= Party.Most })
        {
            return false;
        }
        // A neighbour asks the leader to be let in if the player has a party, and otherwise
        // invites the player. The leader is read when the delay is over, so a change of leader
        // meanwhile is respected. Whether there is still room is checked in Answered.
        neighbour.Zone.After(neighbour.Row.Party.After, () => Ask(neighbour, (Hero?)party?.Master ?? hero, joins: party != null));
        return true;
    }

    public override void Tick(double seconds)
    {
        if ((_untilTell -= seconds) > 0)
        {
            return;
        }
        // Starts a full pause again instead of carrying over the rest, so one long tick causes one
        // round and not several.
        _untilTell = TellsEvery;
        (Fighter Asks, Hero Asked)[] late = [.. _asked
            .Where(question => question.Value.Until < Field.Time)
            .Select(static question => question.Key)];
        foreach ((Fighter Asks, Hero Asked) question in late)
        {
            _asked.Remove(question);
        }
        // Both loops run over copies, because Remove changes the members and may take the party
        // out of the list.
        foreach (Party party in _parties.ToArray())
        {
            foreach (PartyMember member in party.Members.ToArray())
            {
                // Time away adds up only without a break: ten rounds of absence give 10, and a
                // single round of presence sets it back to 0.
                member.Away = member.IsHere ? 0 : member.Away + TellsEvery;
                if (member.Away > Field.KeptFor)
                {
                    Remove(party, member.Who, Answers.SC_PARTY_LEAVE_NOTI);
                }
            }
            TellStatus(party);
        }
    }

    /// <summary>
    /// Invites a player or neighbour, by name or by id. If the inviter has no party but the other
    /// one does, the invitation turns into a request to join, which goes to the leader of that
    /// party.
    /// </summary>
    [Request(Protocol.CS_PARTY_INVITE_REQ)]
    private void Invite(Hero hero, bool byName, uint uid, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        Hero? player = Field.Heroes.FirstOrDefault(other =>
            other.IsHere && (byName ? other.Character.Name.Equals(name, StringComparison.OrdinalIgnoreCase) : other.Id == uid));
        Fighter? asked = player ?? (Fighter?)Field.Neighbour(byName ? name : Field.Data.Neighbour(uid)?.Name ?? "");
        Party? party = Find(hero);
        Party? theirs = asked == null ? null : Find(asked);
        bool joins = party == null && theirs != null;
        if (joins)
        {
            asked = player = (Hero)theirs!.Master; // the leader of that party decides
        }
        // The first condition that applies decides. Somebody with a party can't invite a member of
        // any party, his own included, since that isn't a request to join. Inviting oneself counts
        // as finding nobody.
        Protocol.ErrorCode result = asked == null || asked == hero ? ERR_NO_PLAYER
            : theirs != null && !joins ? ERR_ALREADY_PARTY
            : (party ?? theirs) is { Members.Count: >= Party.Most } ? ERR_FULL_PARTY
            : party != null && party.Master != hero ? ERR_NO_PERMISSION
            : ERR_SUCCESS;
        // Tells the inviter whether the question could be asked, not how it was answered. If
        // nobody was found, the name from the request is sent back.
        hero.Send(Answers.SC_PARTY_INVITE_REQ_ACK(result, asked?.Id ?? 0,
            asked == null ? name : NameOf(asked), joins, team: 0, mercenary: false, nonameNumber: 0));
        if (result != ERR_SUCCESS)
        {
            return;
        }
        if (player != null)
        {
            Ask(hero, player, joins);
        }
        else if (asked is Neighbour { Row.Party: { What: not "silent" } wish } neighbour)
        {
            // Neighbours whose row says "silent" don't get here and leave the question open. Of
            // the others, only "decline" means no; any other word accepts.
            neighbour.Zone.After(wish.After, () => Answered(hero, neighbour, wish.What != "decline"));
        }
    }

    [Request(Protocol.CS_PARTY_INVITE_ACK, MayStaySilent = true)]
    private void Reply(Hero hero, uint inviter, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, bool yes)
    {
        (Fighter Asks, Hero Asked) question = _asked.Keys.FirstOrDefault(entry => entry.Asked == hero && entry.Asks.Id == inviter);
        // Removing the question first means that it can be answered only once. Without a match,
        // the default tuple has null in Asks. A late yes is told that the time is over, while a
        // late no needs no answer.
        if (question.Asks != null && _asked.Remove(question, out (double, bool Joins) wish))
        {
            Answered(question.Asks, hero, yes, wish.Joins);
        }
        else if (yes)
        {
            hero.Send(Told(Answers.SC_PARTY_INVITE_ACK_ACK, ERR_TIME_EXPIRED, inviter, name, joins: false));
        }
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        // Only the arrival in a scene matters here, since then the neighbours must be told again
        // whom to follow.
        if (deed != EQuestMissionType.QMT_ENTER_SCENE || Find(hero) is not { } party)
        {
            return;
        }
        if (hero.Zone.Rules.IsBattle && party.Heroes.Any(other => other.Zone == hero.Zone && other.IsEnemyOf(hero)))
        {
            Leave(hero); // members of one's own party can't be attacked
            return;
        }
        FollowPlayer(party);
    }

    [Request(Protocol.CS_PARTY_LEAVE_REQ)]
    private void Leave(Hero hero)
    {
        hero.Send(Answers.SC_PARTY_LEAVE_ACK(0)); // also sent if the party no longer exists
        // Emptied even without a party, so that Gather won't restore the old one at the next
        // return.
        hero.Character.Company = [];
        if (Find(hero) is { } party)
        {
            Remove(party, hero, Answers.SC_PARTY_LEAVE_NOTI);
        }
    }

    [Request(Protocol.CS_PARTY_KICK_REQ)]
    private void Kick(Hero hero, uint uid)
    {
        (Party? party, PartyMember? member) = Led(hero, uid);
        // MayRule succeeds only for a leader and an existing other member. Led has then found
        // both, which is why they can be used without a check for null below.
        Protocol.ErrorCode result = MayRule(hero, member);
        hero.Send(Answers.SC_PARTY_KICK_ACK(result, uid));
        if (result == ERR_SUCCESS)
        {
            // A player who is sent away gets a message of his own while he is still a member, and
            // his saved list is emptied so that Gather doesn't bring him back.
            if (member!.Who is Hero sent)
            {
                sent.Send(Answers.SC_PARTY_KICKED(party!.Uid));
                sent.Character.Company = [];
            }
            Remove(party!, member.Who, Answers.SC_PARTY_KICK_NOTI);
        }
    }

    [Request(Protocol.CS_PARTY_AUTHORITY_REQ)]
    private void HandOver(Hero hero, uint uid)
    {
        (Party? party, PartyMember? member) = Led(hero, uid);
        Protocol.ErrorCode result = MayRule(hero, member);
        result = result == ERR_SUCCESS && member!.Who is not Hero ? ERR_INVALID_TARGET : result; // neighbours can't lead a party
        hero.Send(Answers.SC_PARTY_AUTHORITY_ACK(result, uid));
        if (result == ERR_SUCCESS)
        {
            Lead(party!, (Hero)member!.Who);
        }
    }

    [Request(Protocol.CS_PARTY_ROOT_SET_REQ)]
    private void Share(Hero hero, uint uid, byte rule)
    {
        Party? party = Led(hero, hero.Id).Party;
        // The uid must be that of the party which the player leads. The rule is 0 or 1, and 1
        // means that drops are shared. Without such a party, the comparison with null is false.
        bool may = party?.Uid == uid && rule <= 1;
        hero.Send(Answers.SC_PARTY_ROOT_SET_ACK(may ? ERR_SUCCESS : ERR_NO_PERMISSION, uid, rule));
        if (may)
        {
            party!.SharesDrops = rule == 1;
            Remember(party);
            party.Tell(Answers.SC_PARTY_ROOT_SET_NOTI(party.Uid, rule));
        }
    }

    [Request(Protocol.CS_PARTY_TARGET_SET_REQ)]
    private void Aim(Hero hero, CNetData.CPartyTarget target)
    {
        Party? party = Led(hero, hero.Id).Party;
        bool may = party != null && target.m_SlotIndex <= Party.Most && MoveRequests.IsSound(target.m_vPos);
        hero.Send(Answers.SC_PARTY_TARGET_SET_ACK(may ? ERR_SUCCESS : ERR_NO_PERMISSION,
            target.m_SlotIndex, target.m_byTargetType, target.m_nTargetUID));
        if (may)
        {
            // A slot marks one target, and a target has one slot. If slot 2 marks target 70 and
            // slot 3 then marks 70 as well, the entry of slot 2 goes. A target of 0 only clears
            // the slot: the party is told, but nothing is stored.
            party!.Targets.RemoveAll(known => known.m_SlotIndex == target.m_SlotIndex || known.m_nTargetUID == target.m_nTargetUID);
            party.Tell(About(party, target));
            if (target.m_nTargetUID != 0)
            {
                party.Targets.Add(target);
            }
        }
    }

    private static CNetMsg About(Party party, CNetData.CPartyTarget target) => Answers.SC_PARTY_TARGET_SET_NOTI(party.Uid, target);

    /// <summary>Sends the party's marked targets to a player who has just joined or come back.</summary>
    private static void TellTargets(Party party, Hero hero) => party.Targets.ForEach(target => hero.Send(About(party, target)));

    /// <summary>
    /// Removes all marked targets. The answer is always a success, because clients also send this request when they arrive on a
    /// map, even without a party.
    /// </summary>
    [Request(Protocol.CS_PARTY_TARGET_CLEAR_REQ)]
    private void ForgetTargets(Hero hero)
    {
        // Null unless the player leads a party, so the request of an ordinary member succeeds
        // without removing anything.
        Party? party = Led(hero, hero.Id).Party;
        hero.Send(Answers.SC_PARTY_TARGET_CLEAR_ACK(0));
        party?.Targets.Clear();
        party?.Tell(Answers.SC_PARTY_TARGET_CLEAR_NOTI(party.Uid));
    }

    [Request(Protocol.CS_PARTY_AUTO_HUNT_SET_REQ)]
    private void FightAlone(Hero hero, uint uid, byte on)
    {
        Party? party = Find(hero);
        // Unlike the leader's settings, this one belongs to the member himself, so being in the
        // party is enough.
        bool may = party?.Uid == uid && on <= 1;
        hero.Send(Answers.SC_PARTY_AUTO_HUNT_SET_ACK(may ? ERR_SUCCESS : ERR_NO_PARTY, uid, on));
        if (may)
        {
            party!.Find(hero.Id)!.FightsByItself = on;
            party.Tell(Answers.SC_PARTY_AUTO_HUNT_SET_NOTI(party.Uid, hero.Id, on));
        }
    }

    private static string NameOf(Fighter who) => who is Hero hero ? hero.Character.Name : ((Neighbour)who).Row.Name;

    /// <summary>The party that the player leads, and one of its members.</summary>
    private (Party? Party, PartyMember? Member) Led(Hero hero, uint member) =>
        Find(hero) is { } party && party.Master == hero ? (party, party.Find(member)) : default;

    /// <summary>Whether the player may make decisions about a member, who may have left meanwhile.</summary>
    private Protocol.ErrorCode MayRule(Hero hero, PartyMember? member) => Find(hero) is not { } party ? ERR_NO_PARTY
        : party.Master != hero ? ERR_NO_PERMISSION
        : member == null || member.Who == hero ? ERR_NO_PARTY_MEMBER : ERR_SUCCESS;

    private void Ask(Fighter asks, Hero asked, bool joins = false)
    {
        // Asking the same player again replaces the entry and starts the time anew. The message
        // below doesn't carry the wish to join, so Reply must take it from here.
        _asked[(asks, asked)] = (Field.Time + AnswersWithin, joins);
        CNetData.CPartyMember who = new PartyMember(asks, 0).Record();
        asked.Send(Answers.SC_PARTY_INVITE_REQ(who.m_nPlayerUID, who.m_PlayerName, who.m_JobClass, who.m_nGuildUID, who.m_strGuildName,
            who.m_shGuildMark, 0, team: 0, mercenary: false, nonameNumber: 0));
    }

    /// <summary>
    /// Ends a question, whoever asked. With wantsIn, the one who was asked leads and the one who
    /// asked comes. The conditions are checked again, because parties may have changed since the
    /// question.
    /// </summary>
    private void Answered(Fighter asks, Fighter asked, bool yes, bool wantsIn = false)
    {
        (Fighter leads, Fighter comes) = wantsIn ? (asked, asks) : (asks, asked);
        Party? party = Find(leads);
        bool isTogether = party?.Find(comes.Id) != null; // both have asked, and the other answer came first
        // A refusal isn't an error: it gives ERR_SUCCESS, and the inviter sees the no from joins
        // being false. If both are together already, a yes succeeds too, but adds nobody a second
        // time.
        Protocol.ErrorCode result = !yes || isTogether ? ERR_SUCCESS
            : Find(comes) != null ? ERR_ALREADY_PARTY
            : party is { Members.Count: >= Party.Most } ? ERR_FULL_PARTY
            : party != null && party.Master != leads ? ERR_NO_PERMISSION
            : asks is Hero { IsHere: false } ? ERR_NO_PLAYER
            : ERR_SUCCESS;
        bool joins = yes && result == ERR_SUCCESS;
        if (asks is Hero inviter && !isTogether)
        {
            inviter.Send(Told(Answers.SC_PARTY_INVITE_ACK, result, asked.Id, NameOf(asked), joins));
        }
        if (yes && asked is Hero invited)
        {
            invited.Send(Told(Answers.SC_PARTY_INVITE_ACK_ACK, result, asks.Id, NameOf(asks), joins));
        }
        if (!joins || isTogether)
        {
            return;
        }
        // A party begins only now, with the first yes, so refused invitations leave none behind.
        party ??= Begin(leads, leads as Hero ?? comes); // neighbours can't lead a party
        // The newcomer must be in before Remember and Record, or he would be missing from the
        // saved lists and from what the members are sent.
        party.Add(comes);
        Remember(party);
        party.Tell(party.Record());
        if (comes is Hero newcomer)
        {
            TellTargets(party, newcomer);
        }
        FollowPlayer(party);
    }

    private static CNetMsg Told(Func<Protocol.ErrorCode, uint, string, bool, CNetMsg> say,
        Protocol.ErrorCode result, uint about, string name, bool joins)
    {
        return say(result, about, name, joins);
    }

    /// <summary>
    /// Takes a member out and tells the rest with the given message, which says whether he left or
    /// was sent away.
    /// </summary>
    private void Remove(Party party, Fighter who, Func<uint, uint, CNetMsg> news)
    {
        // Must come before the member is removed, because his place is looked up among the
        // members.
        party.Targets.RemoveAll(target => target.m_SlotIndex == party.Find(who.Id)?.Place);
        party.Members.RemoveAll(member => member.Who == who);
        Stay(who);
        party.Tell(news(party.Uid, who.Id));
        // A party needs two members and at least one player: two neighbours alone are dissolved as
        // well. Saved lists are emptied so that Gather doesn't revive it, and Members is cleared
        // last because Stay still goes through it.
        if (party.Members.Count < 2 || !party.Heroes.Any())
        {
            party.Tell(Answers.SC_PARTY_KICKED(party.Uid));
            party.Heroes.ToList().ForEach(static hero => hero.Character.Company = []);
            _parties.Remove(party);
            party.Members.ForEach(static member => Stay(member.Who));
            party.Members.Clear();
        }
        else if (party.Master == who)
        {
            // There is a player to choose, since a party without one has been dissolved above.
            Lead(party, party.Heroes.First());
        }
        Remember(party);
        FollowPlayer(party);
    }

    private static void Lead(Party party, Fighter master)
    {
        // Set before Remember, which saves the leader's id with the characters.
        party.Master = master;
        Remember(party);
        party.Targets.Clear(); // targets only belong to the leader who has marked them
        party.Tell(Answers.SC_PARTY_AUTHORITY_NOTI(party.Uid, master.Id));
    }

    private static void Stay(Fighter who)
    {
        if (who is Neighbour neighbour)
        {
            neighbour.Part();
        }
    }

    /// <summary>
    /// Lets the neighbours follow the first player of the party, who needn't be its leader. Call it
    /// after changes of members or scene, as the first player may then be another.
    /// </summary>
    private static void FollowPlayer(Party party)
    {
        if (party.Heroes.FirstOrDefault() is { } leader)
        {
            foreach (Neighbour neighbour in party.Neighbours)
            {
                neighbour.Join(leader);
            }
        }
    }

    /// <summary>
    /// Sends only what differs from what was told last. States go out together in one message,
    /// effects in one message per member. If an effect counter goes from 5 to 7 between two rounds,
    /// the party hears of it once.
    /// </summary>
    private static void TellStatus(Party party)
    {
        List<CNetData.CPartyMemberStatus> changed = [];
        foreach (PartyMember member in party.Members)
        {
            CNetData.CPartyMemberStatus status = member.Status();
            if (!status.Equals(member.Told))
            {
                member.Told = status;
                changed.Add(status);
            }
            if (member.Who.Effects.Changes != member.ToldEffects)
            {
                member.ToldEffects = member.Who.Effects.Changes;
                party.Tell(Answers.SC_PARTY_MEMBER_BUFF_NOTI(party.Uid, member.Who.Id, member.Effects()));
            }
        }
        if (changed.Count > 0)
        {
            party.Tell(Answers.SC_PARTY_MEMBER_STATUS_NOTI(party.Uid, changed));
        }
    }
}

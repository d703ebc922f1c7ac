/*
 * Manages the common chat of allied guilds as a list of pairs, each an invitation from a host to a
 * guest that is pending or accepted. No separate room is stored: HostOf and Room work it out from
 * the accepted pairs. Invite adds a pair and Accept marks it, while refusing, cancelling, closing
 * and Part all remove it through End. Each change is told to both guilds after the list has been
 * updated. A guild that is a guest can't invite, and one that is already in a chat can't accept
 * another invitation.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The chat of allied guilds. One guild hosts it and invites the others.</summary>
internal sealed partial class GuildChatRequests(World world) : GuildSubject(world)
{
    private const double AnswersAfter = 3;
    /// <summary>
    /// Holds pending and accepted invitations together, so a search has to test Accepted wherever
    /// the difference matters.
    /// </summary>
    private readonly List<Invitation> _invitations = [];
    private long _last;

    private sealed class Invitation(long uid, Guild host, Guild guest)
    {
        public long Uid { get; } = uid;
        public Guild Host { get; } = host;
        public Guild Guest { get; } = guest;
        public bool Accepted { get; set; }
    }

    /// <summary>Number of the guild that hosts the chat of this one; 0 if it has none.</summary>
    public int HostOf(Guild guild) =>
        (int)(_invitations.Find(entry => entry.Accepted && (entry.Host == guild || entry.Guest == guild))?.Host.Uid ?? 0);

    /// <summary>All guilds in the same chat, including this one; empty if it has none.</summary>
    public IEnumerable<Guild> Room(Guild guild) => HostOf(guild) is var host and not 0
        ? _invitations
            .Where(entry => entry.Accepted && entry.Host.Uid == host)
            .SelectMany(static entry => new[] { entry.Host, entry.Guest })
            .Distinct()
        : [];

    /// <summary>Removes guilds from a common chat because they are no longer allies. Without a second guild, the first one leaves its chat.</summary>
    public void Part(Guild one, Guild? other = null)
    {
        // Without another guild, the comparison tests the entry against itself and always holds,
        // so every pair with the first guild is meant, whether it is host or guest.
        bool IsMeant(Invitation entry) =>
            (entry.Host == one && (other ?? entry.Guest) == entry.Guest)
                || (entry.Guest == one && (other ?? entry.Host) == entry.Host);
        // FindAll returns a list of its own, so End can remove entries from the invitations during
        // the loop.
        foreach (Invitation entry in _invitations.FindAll(IsMeant))
        {
            End(entry, Answers.SC_GAC_CLOSE_NOTI);
        }
    }

    [Request(Protocol.CS_GAC_INVITE_INFO_REQ)]
    private void Invitations(Hero hero)
    {
        List<Invitation> mine = _invitations.FindAll(entry => entry.Host == hero.Guild);
        bool hosts = mine.Count > 0;
        // A guild that has invited others sees its guests. Only if it has no invitations of its
        // own does it see the ones it has received, with their hosts.
        mine = hosts ? mine : _invitations.FindAll(entry => entry.Guest == hero.Guild);
        var infos = new CNetData.UnionChatInfos { HostGuildUID = (int)(mine.FirstOrDefault()?.Host.Uid ?? 0) };
        // The answer has a fixed number of places. Those without an invitation are filled with uid
        // 0 and guild 0, and have the inviting state.
        for (int place = 0; place < Rules.Union_Max_Count; place++)
        {
            Invitation? entry = mine.ElementAtOrDefault(place);
            infos.UnionGuildData.Add(new CNetData.UnionGuildData
            {
                m_lInviteUID = entry?.Uid ?? 0, m_nGuildID = (int)((hosts ? entry?.Guest : entry?.Host)?.Uid ?? 0),
                m_eUnionChatState = entry is { Accepted: true }
                    ? CNetData.EUnionChatState.e_UNIONCHAT_CONNECTED
                    : CNetData.EUnionChatState.e_UNIONCHAT_INVITING,
            });
        }
        hero.Send(Answers.SC_GAC_INVITE_INFO_ACK(infos));
    }

    [Request(Protocol.CS_GAC_GUILD_LIST_REQ)]
    private void Members(Hero hero)
    {
        // A guild without a chat gives number 0. If no host is found, the answer has an empty host
        // and empty guests.
        Guild? host = hero.Guild == null ? null : Book.Find((uint)HostOf(hero.Guild));
        Guild[] guests = [.. _invitations
            .Where(entry => entry.Accepted && host != null && entry.Host == host)
            .Select(static entry => entry.Guest)];
        var guilds = new CNetData.UnionChatRooomGuildInfos { Host = Say(host) };
        guilds.ListGuest.AddRange(Enumerable.Range(0, Rules.Union_Max_Count).Select(place => Say(guests.ElementAtOrDefault(place))));
        hero.Send(Answers.SC_GAC_GUILD_LIST_ACK(0, guilds));
    }

    private static CNetData.UnionChatRooomGuildInfo Say(Guild? guild) =>
        new()
        {
            m_nGuildUID = (int)(guild?.Uid ?? 0),
            m_strGuildName = guild?.Name ?? "",
            m_strGuildMasterName = guild?.Master?.Name ?? "",
        };

    [Request(Protocol.CS_GAC_INVITE_REQ)]
    private void Invite(Hero hero, uint guestGuildId)
    {
        Guild? guest = Book.Find(guestGuildId);
        // The check for the master comes first, and the later ones rely on it for the hero's
        // guild. A guild that already hosts may invite more allies, but a guest may not, because
        // HostOf then gives another guild's number.
        Protocol.ErrorCode result = !IsMaster(hero) ? ERR_NO_PERMISSION
            : guest == null || !hero.Guild!.Allies.Contains(guest.Uid)
                || _invitations.Exists(entry => entry.Host == hero.Guild && entry.Guest == guest) ? ERR_NO_GUILD
            : HostOf(hero.Guild) != 0 && HostOf(hero.Guild) != hero.Guild.Uid ? ERR_NO_PERMISSION : ERR_SUCCESS;
        hero.Send(Answers.SC_GAC_INVITE_ACK(result));
        if (result != ERR_SUCCESS)
        {
            return;
        }
        // the other guild has sent the same invitation, so the chat begins at once
        if (HostOf(hero.Guild!) == 0 && _invitations.Find(entry => entry.Host == guest && entry.Guest == hero.Guild) is { } theirs)
        {
            // No second invitation is made. Theirs is accepted as it stands, so the guild that
            // asked first becomes the host.
            Accept(theirs);
            return;
        }
        var invitation = new Invitation(++_last, hero.Guild!, guest!);
        _invitations.Add(invitation);
        Tell(invitation, Answers.SC_GAC_INVITE_NOTI);
        // This applies only if the guild's written entry says that it accepts alliances and none
        // of its heroes can be found who could answer.
        if (Book.Written(guest!)?.Alliances == "accept" && !Book.Heroes(guest!).Any())
        {
            // The invitation may be cancelled during the delay. Accept then no longer finds it in
            // the list and does nothing.
            hero.Zone.After(AnswersAfter, () => Accept(invitation));
        }
    }

    [Request(Protocol.CS_GAC_ACCEPT_REQ)]
    private void Accept(Hero hero, long inviteUid)
    {
        Invitation? entry = Find(hero, inviteUid, static (entry, guild) => entry.Guest == guild && !entry.Accepted);
        // A missing entry is explained by Gone. Otherwise the guild must not be in any chat yet,
        // neither as host nor as guest.
        Protocol.ErrorCode result = entry == null ? Gone(hero) : HostOf(hero.Guild!) != 0 ? ERR_GAC_GUILD_DELTE_INVALID_STATE : ERR_SUCCESS;
        hero.Send(Answers.SC_GAC_ACCEPT_ACK(result));
        if (result == ERR_SUCCESS)
        {
            Accept(entry!);
        }
    }

    [Request(Protocol.CS_GAC_REFUSE_REQ)]
    private void Refuse(Hero hero, long inviteUid) =>
        End(hero, Find(hero, inviteUid, static (entry, guild) => entry.Guest == guild && !entry.Accepted),
            Answers.SC_GAC_REFUSE_ACK, Answers.SC_GAC_REFUSE_NOTI);

    [Request(Protocol.CS_GAC_CANCEL_REQ)]
    private void Cancel(Hero hero, long inviteUid) =>
        End(hero, Find(hero, inviteUid, static (entry, guild) => entry.Host == guild && !entry.Accepted),
            Answers.SC_GAC_CANCEL_ACK, Answers.SC_GAC_CANCEL_NOTI);

    /// <summary>
    /// Either side can close an accepted pair. Only that pair ends, so a host with two guests keeps
    /// the other one.
    /// </summary>
    [Request(Protocol.CS_GAC_CLOSE_REQ)]
    private void Close(Hero hero, long inviteUid) =>
        End(hero, Find(hero, inviteUid, static (entry, guild) => entry.Accepted && (entry.Host == guild || entry.Guest == guild)),
            Answers.SC_GAC_CLOSE_ACK, Answers.SC_GAC_CLOSE_NOTI);

    /// <summary>
    /// Somebody who isn't the master finds nothing, whatever the uid is. Gone later tells this case
    /// apart from a missing invitation.
    /// </summary>
    private Invitation? Find(Hero hero, long uid, Func<Invitation, Guild, bool> fits) =>
        IsMaster(hero) ? _invitations.Find(entry => entry.Uid == uid && fits(entry, hero.Guild!)) : null;

    /// <summary>The reason why an invitation wasn't found.</summary>
    private static Protocol.ErrorCode Gone(Hero hero) => IsMaster(hero) ? ERR_NO_OBJ : ERR_NO_PERMISSION;

    private void Accept(Invitation invitation)
    {
        if (_invitations.Contains(invitation))
        {
            // This comes before the guest's own pending invitations are cancelled and both guilds
            // are told, so the guild already counts as a guest when the messages go out.
            invitation.Accepted = true;
            // a guest can't host a chat of its own
            _invitations.FindAll(entry => entry.Host == invitation.Guest && !entry.Accepted)
                .ForEach(entry => End(entry, Answers.SC_GAC_CANCEL_NOTI));
            Tell(invitation, Answers.SC_GAC_ACCEPT_NOTI);
        }
    }

    private void End(Hero hero, Invitation? invitation, Func<Protocol.ErrorCode, CNetMsg> answer, Func<int, int, CNetMsg> news)
    {
        // The player gets the direct answer first, and both guilds then get the news of the
        // removal.
        hero.Send(answer(invitation != null ? ERR_SUCCESS : Gone(hero)));
        if (invitation != null)
        {
            End(invitation, news);
        }
    }

    private void End(Invitation invitation, Func<int, int, CNetMsg> news)
    {
        // The entry is removed before the news goes out, so a client that asks for the list in
        // response no longer sees it.
        _invitations.Remove(invitation);
        Tell(invitation, news);
    }

    /// <summary>Sends news about an invitation to both guilds, so that both lists are right.</summary>
    private void Tell(Invitation invitation, Func<int, int, CNetMsg> news)
    {
        CNetMsg msg = news((int)invitation.Host.Uid, (int)invitation.Guest.Uid);
        Book.Tell(invitation.Host, msg);
        Book.Tell(invitation.Guest, msg);
    }
}

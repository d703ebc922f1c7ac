using static Tiv.CLocalization;

namespace Tiv;

/// <summary>
/// Invitations to and from other players. They end after a while; <see cref="CUIPartyQuestion"/> takes care of that, even while
/// this panel is hidden.
/// </summary>
internal sealed partial class CUIPartyHUD
{
    public const float PARTY_INVITE_WAIT_TIME = 20;

    /// <summary>The most invitations from others that are shown. More would cover what lies below.</summary>
    private const int MostAsking = 3;

    /// <summary>The newest invitation stands at the end.</summary>
    private readonly List<Invitation> _invitations = [];

    /// <summary>The newest invitation that the player hasn't answered.</summary>
    public Invitation? Newest => _invitations.FindLast(static invitation => !invitation.Mine);

    /// <param name="Mine">True if the player has sent the invitation, false if they have received it.</param>
    public sealed record Invitation(CNetData.PartyCandidate Who, bool Mine, double Until)
    {
        public int Seconds => (int)Math.Ceiling(Until - Clock.Now);
    }

    public bool IsInvited(uint player) => _invitations.Exists(invitation => invitation.Mine && invitation.Who.PlayerUID == player);

    /// <summary>Why this player needn't be invited; empty if they can be.</summary>
    public string InviteRefusal(uint uid) => IsInvited(uid) ? GetValue("Text_AlreadyInviteParty")
        : Party.IsPartyTarget(uid) || Party.IsPartyMember(uid) ? GetValue("Text_AlreadyParty")
        : "";

    /// <summary>The same for a player of whom only the name is known.</summary>
    private string InviteRefusal(string name)
    {
        if (_invitations.Exists(invitation => invitation.Mine && invitation.Who.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
        {
            return GetValue("Text_AlreadyInviteParty");
        }
        bool isMember = Party.Members.Values.Any(member => member.m_PlayerName.Equals(name, StringComparison.OrdinalIgnoreCase));
        return isMember ? GetValue("Text_AlreadyParty") : "";
    }

    /// <summary>Answers an invitation, which can be done only once.</summary>
    public void SendAccept(uint uid, bool isAccept)
    {
        if (_invitations.Find(invitation => invitation.Who.PlayerUID == uid) is { Mine: false } asked)
        {
            Net.cs_party_invite_ack(uid, asked.Who.Name, isAccept);
        }
        RemoveAcceptPlayer(uid);
    }

    private void InitInvitations()
    {
        this.Hear(Net.PartyInvited, AddInvitePlayer);
        this.Hear(Net.PartyAsked, AddAcceptPlayer);
        this.Hear(Net.PartyAnswered, RemoveAcceptPlayer);
    }

    /// <summary>
    /// Adds an invitation sent by the player, unless the other player has invited them in the same moment: that invitation still
    /// waits for an answer.
    /// </summary>
    private void AddInvitePlayer(CNetData.PartyCandidate who)
    {
        if (!_invitations.Exists(invitation => !invitation.Mine && invitation.Who.PlayerUID == who.PlayerUID))
        {
            Add(who, mine: true);
        }
    }

    private void AddAcceptPlayer(CNetData.PartyCandidate who) => Add(who, mine: false);

    private void Add(CNetData.PartyCandidate who, bool mine)
    {
        _invitations.RemoveAll(invitation => invitation.Who.PlayerUID == who.PlayerUID);
        _invitations.Add(new Invitation(who, mine, Clock.Now + PARTY_INVITE_WAIT_TIME));
        ShowInvitations();
    }

    private void RemoveAcceptPlayer(uint uid)
    {
        _invitations.RemoveAll(invitation => invitation.Who.PlayerUID == uid);
        ShowInvitations();
    }

    private void ShowInvitations()
    {
        int hidden = _invitations.Count(static invitation => !invitation.Mine) - MostAsking;
        Invitation[] shown = [.. _invitations.Where(invitation => invitation.Mine || --hidden < 0)];
        foreach (uint gone in m_AcceptListView.Dictionary.Keys
            .Where(uid => !Array.Exists(shown, invitation => invitation.Who.PlayerUID == uid))
            .ToArray())
        {
            m_AcceptListView.ReleaseObject(gone);
        }
        foreach (Invitation invitation in shown)
        {
            Node row = m_AcceptListView.AddObject(invitation.Who.PlayerUID);
            row.Index = row.Parent!.ChildCount - 1;
            row.Get<CUIPartyHUDSlotAccept>()!.Show(invitation, SendAccept);
        }
        UpdatePartyInvite();
    }

    public void EndInvitations()
    {
        while (_invitations.Find(static invitation => invitation.Until <= Clock.Now) is { } late)
        {
            SendAccept(late.Who.PlayerUID, isAccept: false);
        }
    }
}

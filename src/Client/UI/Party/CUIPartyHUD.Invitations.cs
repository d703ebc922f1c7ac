using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Questions in both directions. They end by themselves; <see cref="CUIPartyQuestion"/> sees to it, also while this panel is hidden.</summary>
internal sealed partial class CUIPartyHUD
{
    public const float PARTY_INVITE_WAIT_TIME = 20;

    private readonly Dictionary<uint, Invitation> _invitations = [];

    /// <summary>What the player was asked last and hasn't answered.</summary>
    public Invitation? Newest => _invitations.Values.Where(static invitation => !invitation.Mine).MaxBy(static invitation => invitation.Until);

    /// <param name="Mine">The player asked.</param>
    public sealed record Invitation(CNetData.PartyCandidate Who, bool Mine, double Until)
    {
        public int Seconds => (int)Math.Ceiling(Until - Clock.Now);
    }

    public bool IsInvited(uint player) => _invitations.TryGetValue(player, out Invitation? invitation) && invitation.Mine;

    /// <summary>Why there is no need to ask this player; empty when there is.</summary>
    public string InviteRefusal(uint uid) =>
        _invitations.GetValueOrDefault(uid) is { Mine: true } ? GetValue("Text_AlreadyInviteParty")
        : Party.IsPartyTarget(uid) || Party.IsPartyMember(uid) ? GetValue("Text_AlreadyParty") : "";

    /// <summary>Answers a question once.</summary>
    public void SendAccept(uint uid, bool isAccept)
    {
        if (_invitations.TryGetValue(uid, out Invitation? asked) && !asked.Mine)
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

    private void AddInvitePlayer(CNetData.PartyCandidate who) => Add(who, mine: true);

    private void AddAcceptPlayer(CNetData.PartyCandidate who) => Add(who, mine: false);

    private void Add(CNetData.PartyCandidate who, bool mine)
    {
        var invitation = new Invitation(who, mine, Clock.Now + PARTY_INVITE_WAIT_TIME);
        _invitations[who.PlayerUID] = invitation;
        m_AcceptListView.AddObject(who.PlayerUID).Get<CUIPartyHUDSlotAccept>()!.Show(invitation, SendAccept);
        UpdatePartyInvite();
    }

    private void RemoveAcceptPlayer(uint uid)
    {
        _invitations.Remove(uid);
        m_AcceptListView.ReleaseObject(uid);
        UpdatePartyInvite();
    }

    public void EndInvitations()
    {
        if (_invitations.Count == 0)
        {
            return;
        }
        foreach (Invitation late in _invitations.Values.Where(static invitation => invitation.Until <= Clock.Now).ToArray())
        {
            SendAccept(late.Who.PlayerUID, isAccept: false);
        }
    }
}

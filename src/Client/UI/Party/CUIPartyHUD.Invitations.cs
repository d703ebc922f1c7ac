using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Questions in both directions. They end by themselves, also while the panel is hidden.</summary>
internal sealed partial class CUIPartyHUD
{
    public const float PARTY_INVITE_WAIT_TIME = 20;

    private readonly Dictionary<uint, Invitation> _invitations = [];

    /// <summary>The newest question, for those who look elsewhere.</summary>
    [Widget] private Node m_goPartyJoin = null!;
    [Widget] private UIButton m_OutPartyJoinButton = null!;
    [Widget] private UIButton m_OutPartyRefuseButton = null!;
    [Widget] private Label m_OutPartyJoinTimeText = null!;
    [Widget] private Picture m_OutPartyJoinGuildIcon = null!;
    [Widget] private Label m_OutPartyJoinPlayerName = null!;
    private Invitation? _newest;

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
        m_goPartyJoin.ActiveSelf = false;
        m_OutPartyJoinButton.Clicked.Add(() => SendAccept(_newest!.Who.PlayerUID, isAccept: true));
        m_OutPartyRefuseButton.Clicked.Add(() => SendAccept(_newest!.Who.PlayerUID, isAccept: false));
        this.Hear(Net.PartyInvited, AddInvitePlayer);
        this.Hear(Net.PartyAsked, AddAcceptPlayer);
        this.Hear(Net.PartyAnswered, RemoveAcceptPlayer);
    }

    private void AddInvitePlayer(CNetData.PartyCandidate who) => Add(who, mine: true);

    private void AddAcceptPlayer(CNetData.PartyCandidate who)
    {
        _newest = Add(who, mine: false);
        m_OutPartyJoinPlayerName.Text = Format("msg_party_invite_invite", StringHelper.Literal(who.Name));
        m_OutPartyJoinGuildIcon.Sprite = CMapManager.IsBattleMap && who.Team != 0
            ? CSpriteAtlas.GetIconSprite(TeamMark.Of(CMapManager.s_Instance.MapType, who.Team).Sprite)
            : who.GuildUID != 0 ? CSpriteAtlas.GetGuildMarkSprite(who.GuildMark) : null;
        m_OutPartyJoinGuildIcon.Node.ActiveSelf = m_OutPartyJoinGuildIcon.Sprite != null;
    }

    private Invitation Add(CNetData.PartyCandidate who, bool mine)
    {
        var invitation = new Invitation(who, mine, Clock.Now + PARTY_INVITE_WAIT_TIME);
        _invitations[who.PlayerUID] = invitation;
        m_AcceptListView.AddObject(who.PlayerUID).Get<CUIPartyHUDSlotAccept>()!.Show(invitation, SendAccept);
        UpdatePartyInvite();
        return invitation;
    }

    private void RemoveAcceptPlayer(uint uid)
    {
        if (_newest?.Who.PlayerUID == uid)
        {
            _newest = null;
        }
        _invitations.Remove(uid);
        m_AcceptListView.ReleaseObject(uid);
        UpdatePartyInvite();
    }

    private void EndInvitations()
    {
        m_goPartyJoin.ActiveSelf = _newest != null && !IsVisible;
        if (_invitations.Count == 0)
        {
            return;
        }
        foreach (Invitation late in _invitations.Values.Where(static invitation => invitation.Until <= Clock.Now).ToArray())
        {
            SendAccept(late.Who.PlayerUID, isAccept: false);
        }
        if (_newest != null)
        {
            m_OutPartyJoinTimeText.Text = StringHelper.TimeFormatString(_newest.Seconds);
        }
    }
}

/*
 * Shows the newest unanswered invitation as a question wherever its row in the party panel can't
 * be seen. The panel owns the invitations; OnFrame reads them from there each frame and also makes
 * the panel end those that are too old. The buttons answer for the player in _asked, which
 * Introduce sets together with the texts and the icon.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Asks whether the player accepts an invitation. As it ends after a while, it lies above all windows.</summary>
internal sealed class CUIPartyQuestion : CUIBase
{
    [Widget] private Node m_goPartyJoin = null!;
    [Widget] private UIButton m_OutPartyJoinButton = null!;
    [Widget] private UIButton m_OutPartyRefuseButton = null!;
    [Widget] private Label m_OutPartyJoinTimeText = null!;
    [Widget] private Picture m_OutPartyJoinGuildIcon = null!;
    [Widget] private Label m_OutPartyJoinPlayerName = null!;
    private uint _asked;
    private Vector2 _place;

    private static CUIPartyHUD? Panel => CUIManager.s_Instance.m_UIMainHUD.Alive()?.UIPartyHUD;

    protected override void OnCreate()
    {
        m_goPartyJoin.ActiveSelf = false;
        _place = Node.Get<UIBox>()!.Offset;
        m_OutPartyJoinButton.Clicked.Add(() => Panel?.SendAccept(_asked, isAccept: true));
        m_OutPartyRefuseButton.Clicked.Add(() => Panel?.SendAccept(_asked, isAccept: false));
    }

    protected override void OnFrame()
    {
        // Comes before reading Newest, so that an invitation whose time is up is declined and
        // removed instead of being shown for another frame.
        Panel?.EndInvitations();
        CUIPartyHUD.Invitation? newest = Panel?.Newest;
        // With the panel visible and no window open, the player can answer in the panel's own row,
        // so the question stays hidden.
        bool seen = Panel is { IsVisible: true } && !CUIManager.s_Instance.IsAnyWindowOpen;
        m_goPartyJoin.ActiveSelf = newest != null && !seen;
        if (newest == null)
        {
            // Forgets the player, so that another invitation from them is introduced afresh, with
            // the current party and guild.
            _asked = 0;
            return;
        }
        if (_asked != newest.Who.PlayerUID)
        {
            Introduce(newest.Who);
        }
        // moves aside, so that the chat can still be read
        Node.Get<UIBox>()!.Slide(_place + new Vector2(CUIManager.s_Instance.GetWindow<CUIChatting>()?.Covers ?? 0, 0));
        m_OutPartyJoinTimeText.Text = StringHelper.TimeFormatString(newest.Seconds);
    }

    private void Introduce(CNetData.PartyCandidate who)
    {
        _asked = who.PlayerUID;
        m_OutPartyJoinButton.StandsFor = m_OutPartyRefuseButton.StandsFor = (int)_asked;
        string question = CNetData.s_Instance.Party.IsParty ? "msg_party_invite_join" : "msg_party_invite_invite";
        m_OutPartyJoinPlayerName.Text = Format(question, who.Name);
        // On a battle map the team mark comes first, then the guild mark; with neither team nor
        // guild the icon is hidden.
        m_OutPartyJoinGuildIcon.Sprite = CMapManager.IsBattleMap && who.Team != 0
            ? CSpriteAtlas.GetIconSprite(TeamMark.Of(CMapManager.s_Instance.MapType, who.Team).Sprite)
            : who.GuildUID != 0 ? CSpriteAtlas.GetGuildMarkSprite(who.GuildMark) : null;
        m_OutPartyJoinGuildIcon.Node.ActiveSelf = m_OutPartyJoinGuildIcon.Sprite != null;
    }
}

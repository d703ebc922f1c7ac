/*
 * Keeps the rows of the party list in step with the party data and lets the player invite someone
 * by name. UIInitial connects the events: PartyChanged rebuilds the rows through ShowParty, while
 * a change to a single member goes to OnMember, which refreshes either the row or the player in
 * the world. Rows, menu and invitations share the state of this class, so ShowParty also renews
 * the menu and the invite button.
 */
using R3;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The members of the party with their health and effects, and the invitations.</summary>
internal sealed partial class CUIPartyHUD : CUIWindow
{
    private const float LooksEvery = 1;

    [Widget] private CUIDictionaryView m_PartyListView = null!;
    [Widget] private CUIDictionaryView m_AcceptListView = null!;
    [Widget] private UIButton m_PartyInviteButton = null!;
    private readonly Pause _looks = new(LooksEvery);

    public CUIPartyHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    private static CNetData.CPartyData Party => CNetData.s_Instance.Party;
    private static CNetHandler Net => CNetHandler.s_Instance;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_PartyInviteButton.Clicked.Add(OnPartyInviteButton);
        InitInvitations();
        InitMenu();
        this.Hear(Net.PartyChanged, ShowParty);
        Party.Members.Changes.Subscribe(OnMember).EndWith(this);
        Party.Targets.Changes.Subscribe(static _ => MarkTargets()).EndWith(this);
        ShowParty();
        SetVisible(false);
    }

    protected override void OnDestroyed()
    {
        // Null if Watch was never called. Otherwise the player would go on calling FollowSelection
        // on a destroyed panel.
        if (_player != null)
        {
            _player.TargetChanged.Remove(FollowSelection);
        }
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        if (_looks.Runs)
        {
            return;
        }
        _looks.Begin();
        // Whether a member counts as far away also depends on the camera and the player's own map,
        // which can change without any change to the member's data. The rows are therefore checked
        // at intervals.
        foreach (Node row in m_PartyListView.Dictionary.Values)
        {
            row.Get<CUIPartyHUDSlot>()!.OutsideCheck();
        }
        ForgetFallenTargets();
    }

    /// <summary>Only a party leader, or a player without a party, can invite others.</summary>
    private void UpdatePartyInvite() => m_PartyInviteButton.Node.ActiveSelf =
        m_PartyListView.ListCount + _invitations.Count(static invitation => invitation.Mine) < CNetData.MAX_PARTY_COUNT
        && (!Party.IsParty || Net.IsPartyMaster);

    private void OnPartyInviteButton()
    {
        // The first case that applies gives the reason; an empty text means that inviting is
        // allowed here.
        string refusal = CMapManager.On(EMapType.MT_CASTLE_ANTEROOM) ? "msg_not_join_party_anteroom"
            : CMapManager.IsBattleMap ? "msg_battle_map_not_invite"
            : CMapManager.s_Instance.IsNotPlayerInfo ? "msg_not_join_party" : "";
        if (refusal.Length > 0)
        {
            CNotice.Refuse(GetValue(refusal));
            return;
        }
        string title = GetValue("Party_Search_Title");
        string message = GetValue("Party_Search_Msg");
        CSearchMessageBox.Show(title, message, (int)CNetData.MAX_PLAYER_NAME_SIZE - 1, GetValue("Party_Search_Input"), (answer, name) =>
        {
            if (answer != CSearchMessageBox.EButtonResult.Ok || name.Length == 0)
            {
                return;
            }
            // Checked only now, because the party and the invitations may have changed while the
            // box was open.
            if (InviteRefusal(name) is { Length: > 0 } refusal)
            {
                CNotice.Refuse(refusal);
            }
            else
            {
                // Only the name is known here, so 0 is sent as the id.
                Net.cs_party_invite_req(0, name);
            }
        });
    }

    private void ShowParty()
    {
        // The keys are copied first, as releasing a row changes the dictionary they come from.
        foreach (uint gone in m_PartyListView.Dictionary.Keys.Where(static uid => !Party.Members.Has(uid)).ToArray())
        {
            m_PartyListView.ReleaseObject(gone);
        }
        foreach (CNetData.CPartyMember member in Party.Members.Values.OrderBy(static member => member.m_SlotIndex))
        {
            Node row = m_PartyListView.AddObject(member.m_nPlayerUID);
            // Each row in turn becomes the last child, so after the loop the rows stand in the
            // order of their slots, whatever order they had before.
            row.Index = row.Parent!.ChildCount - 1;
            row.Get<CUIPartyHUDSlot>()!.SetPartyPlayer(member, OnSlot);
        }
        // The rows have just moved, so the menu must be placed below its row again. It closes if
        // its member has left.
        ShowMenu(Party.Members.Has(m_nSelectPartyMemberUID) ? m_nSelectPartyMemberUID : 0);
        UpdatePartyInvite();
    }

    private void OnMember(Change<uint> change)
    {
        // A replaced member who has a row needs only that row refreshed. One without a row falls
        // through to the last branch, like a member added or removed.
        if (change.Kind == ChangeKind.Replaced && m_PartyListView.GetObject(change.Key)?.Get<CUIPartyHUDSlot>() is { } slot)
        {
            slot.Refresh();
        }
        else if (change.Kind == ChangeKind.Cleared)
        {
            // Clearing names no single member, so the label of each player present is updated.
            CResManager.s_Instance.EnterPlayers.Keys.ToList().ForEach(ShowInWorld);
        }
        else
        {
            ShowInWorld(change.Key);
        }
    }
}

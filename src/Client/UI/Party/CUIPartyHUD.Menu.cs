using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The menu of a party member, which opens below their row.</summary>
internal sealed partial class CUIPartyHUD
{
    [Widget] private Node m_ButtonList = null!;
    [Widget] private UIButton Btn_Authority = null!;
    [Widget] private UIButton Btn_Leave = null!;
    [Widget] private UIButton Btn_Kick = null!;
    [Widget] private UIButton Btn_Channel = null!;
    [Widget] private UIButton Btn_Def_Division = null!;
    [Widget] private UIButton Btn_Free_Division = null!;

    /// <summary>One mark for each way to share loot. It shows which one is in use.</summary>
    [Widget] private Node[] m_goPopupButtonFX = [];

    /// <summary>The member whose menu is open; 0 for none.</summary>
    private uint m_nSelectPartyMemberUID;
    private CActorMyPlayer? _player;
    private CObjectBase? _followed;

    /// <summary>When the player selects a party member in the world, their row is selected as well.</summary>
    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(FollowSelection);
    }

    /// <summary>Closes the menu of a member if it is open.</summary>
    public override bool Escape()
    {
        bool open = m_nSelectPartyMemberUID != 0;
        ShowMenu(0);
        return open;
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            ShowMenu(0);
        }
    }

    private static CNetData.CPartyMember? GetPartyMaster() =>
        Party.Members.TryGet(Party.m_nMasterUID, out CNetData.CPartyMember? master) ? master : null;

    /// <summary>True if the party leader is on the same map, but on another channel.</summary>
    private static bool IsMasterElsewhere() => GetPartyMaster() is { } master && master.m_nPlayerUID != CNetData.s_Instance.MyPlayerID
        && master.m_MapIndex == Net.MapID && master.m_ZoneUID != Net.ZoneUID;

    private void InitMenu()
    {
        m_ButtonList.ActiveSelf = false;
        OnMenu(Btn_Leave, Net.cs_party_leave_req);
        OnMenu(Btn_Kick, () => Net.cs_party_kick_req(m_nSelectPartyMemberUID));
        OnMenu(Btn_Authority, () => Net.cs_party_authority_req(m_nSelectPartyMemberUID));
        OnMenu(Btn_Channel, AskForChannel);
        Btn_Def_Division.Clicked.Add(static () => SetRootType(0));
        Btn_Free_Division.Clicked.Add(static () => SetRootType(1));
    }

    private void OnMenu(UIButton button, Action action) => button.Clicked.Add(() =>
    {
        action();
        ShowMenu(0);
    });

    private static void SetRootType(byte rule)
    {
        if (!Net.IsPartyMaster)
        {
            CNotice.Refuse(GetValue("msg_party_no_authority"));
        }
        else if (Party.m_byRootType != rule)
        {
            Net.cs_party_root_set_req(rule);
        }
    }

    private static void AskForChannel()
    {
        uint asked = Party.m_nMasterUID;
        if (!IsMasterElsewhere())
        {
            return;
        }
        CMessageBox.Show(GetValue("msg_party_channel_move_ask"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            if (!Party.IsParty || Party.m_nMasterUID != asked)
            {
                CNotice.Refuse(GetValue(Party.IsParty ? "ERR_NO_TARGET" : "ERR_NO_PARTY"));
            }
            else if (IsMasterElsewhere() && GetPartyMaster() is { } master && CActorMyPlayer.HasInstance)
            {
                Net.EnterZonePos(Travel.Wish, master.m_MapIndex, CActorMyPlayer.s_Instance.Node.Position, master.m_ZoneUID);
            }
        });
    }

    /// <summary>Opens the menu of a member, or closes it if it is open already.</summary>
    private void OnSlot(uint uid)
    {
        bool closes = m_nSelectPartyMemberUID == uid;
        ShowMenu(closes ? 0 : uid);
        if (_player == null)
        {
            return;
        }
        CObjectBase? selected = _player.GetSelectedObject();
        if (closes || uid == CNetData.s_Instance.MyPlayerID)
        {
            if (selected is CActorPlayer { IsPartyMember: true })
            {
                _player.DeselectedObject(selected);
            }
        }
        else if (CResManager.s_Instance.FindPlayer(uid) is { } member)
        {
            _player.DeselectedObject(selected); // selecting the same member again opens their menu in the world once more, if it was closed
            _player.SelectedObject(member);
        }
        else if (Party.Members.TryGet(uid, out CNetData.CPartyMember? away))
        {
            // the member is out of sight, but can still be added as a friend, written to or reported
            CUIManager.s_Instance.m_UIMainHUD?.UIPlayerSelectInfo.SelectPlayer(uid, away.m_PlayerName);
        }
    }

    private void FollowSelection()
    {
        CObjectBase? selected = _player!.GetSelectedObject();
        if (selected == _followed)
        {
            return; // the selection hasn't changed, only the target of the fight
        }
        _followed = selected;
        if (!IsVisible)
        {
            return;
        }
        if (selected is CActorPlayer { IsPartyMember: true } member)
        {
            ShowMenu(member.m_nID);
        }
        else if (CResManager.s_Instance.FindPlayer(m_nSelectPartyMemberUID) is { IsMyPlayer: false })
        {
            ShowMenu(0); // the player has deselected the member in the world
        }
    }

    private void ShowMenu(uint uid)
    {
        m_nSelectPartyMemberUID = uid;
        foreach ((uint key, Node row) in m_PartyListView.Dictionary)
        {
            row.Get<CUIPartyHUDSlot>()!.Select = key == uid;
        }
        m_ButtonList.ActiveSelf = uid != 0;
        if (m_PartyListView.GetObject(uid) is not { } chosen)
        {
            return;
        }
        m_ButtonList.Index = m_ButtonList.Parent!.ChildCount - 1;
        m_ButtonList.Index = chosen.Index + 1;
        bool own = uid == CNetData.s_Instance.MyPlayerID;
        bool leads = Net.IsPartyMaster;
        bool master = uid == Party.m_nMasterUID;
        Btn_Leave.Node.ActiveSelf = own;
        Btn_Kick.Node.ActiveSelf = Btn_Authority.Node.ActiveSelf = !own && leads;
        Btn_Channel.Node.ActiveSelf = !own && !leads && master && IsMasterElsewhere() && CMapManager.Rules.Use == MapUse.Life;
        Btn_Def_Division.Node.ActiveSelf = Btn_Free_Division.Node.ActiveSelf = master;
        for (int rule = 0; rule < m_goPopupButtonFX.Length; rule++)
        {
            m_goPopupButtonFX[rule].ActiveSelf = Party.m_byRootType == rule;
        }
    }
}

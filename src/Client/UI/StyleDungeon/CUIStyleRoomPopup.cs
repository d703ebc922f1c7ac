/*
 * Shows the room held in MyRoomInfo and turns the master's actions into requests, without changing
 * the room data itself. Changes of the room and answers of the server both lead to
 * OnChangedRoomInfo, which refreshes the settings or closes the popup once the room is gone.
 * OnDraw rebuilds the member rows and the buttons, and OnFrame keeps the locks on the settings up
 * to date. CUIStyleRoomMemberSlot is the row here and the base of the row in the invitation list.
 */
namespace Tiv;

/// <summary>The player's waiting room: its members and, for its master, who else may come in and when the dungeon begins.</summary>
internal sealed class CUIStyleRoomPopup : InnerPopup
{
    private const int SettingsRest = 5;

    [Widget] private Label txtDungeonName = null!;
    [Widget] private UIButton btnInvite = null!;
    [Widget] private UIButton btnExit = null!;
    [Widget] private UIButton btnStart = null!;
    [Widget] private CUIListView m_uiMemberSlot = null!;
    [Widget] private RoomSettings m_uiOpenToggle = null!;
    /// <summary>
    /// One pause for both kinds of change, so a new party size also holds back the access toggles.
    /// </summary>
    private readonly Pause _changes = new(SettingsRest);

    private static CNetData.CStyleDungeonData Rooms => Data.StyleDungeonData;
    private static CNetData.STWaitRoomData Room => Rooms.MyRoomInfo;
    private CUIStyleDungeonWindow Window => Node.GetAbove<CUIStyleDungeonWindow>()!;

    public override void Open()
    {
        base.Open();
        // Fills in the settings at once, since the signals only tell of later changes.
        OnChangedRoomInfo();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        btnInvite.Clicked.Add(() => Window.OpenInvitation());
        btnExit.Clicked.Add(() => Net.AskAndWait(StyleDungeonHelper.ExitRoom));
        btnStart.Clicked.Add(() => Net.AskAndWait(static () => Net.cs_waitroom_start_req(Room.m_nMapIndex, Room.m_nRoomID)));
        m_uiOpenToggle.OpenChanged.Add(open => Change(() => Net.cs_waitroom_open_change_req(Room.m_nMapIndex, Room.m_nRoomID, open)));
        m_uiOpenToggle.CountChanged.Add(count =>
            Change(() => Net.cs_waitroom_auto_count_change_req(Room.m_nMapIndex, Room.m_nRoomID, count)));
        this.Hear(Rooms.RoomChanged, OnChangedRoomInfo);
        this.Hear(Net.WaitRoomAnswered, OnChangedRoomInfo); // shows the old settings again if the server has refused a change
    }

    protected override void OnFrame()
    {
        string? host = Needs.That(StyleDungeonHelper.IsPlayerRoomMaster, "msg_no_roommaster");
        string? rests = Needs.That(!_changes.Runs, "msg_room_info_change_cooltime_format", (int)Math.Ceiling(_changes.Left));
        // Null leaves a setting free. For the master with 3.2 seconds of the pause left, host is
        // null and rests names 4 seconds, so only access is locked. For anybody else host comes
        // first and locks both.
        m_uiOpenToggle.Lock(access: host ?? rests, count: host);
    }

    private void Change(Action request)
    {
        _changes.Begin();
        Net.AskAndWait(request);
    }

    private void OnChangedRoomInfo()
    {
        if (StyleDungeonHelper.InWaitingRoom())
        {
            // Show sets the toggles quietly. If it raised their signals, each refresh would send a
            // change request back to the server.
            m_uiOpenToggle.Show(Room.m_nMapIndex, Room.m_bOpen, Room.m_nAutoPlayerCount);
        }
        else if (IsVisible)
        {
            Close();
        }
    }

    protected override void OnDraw()
    {
        var dungeon = new SStyleDungeonUIInfo(Room.m_nMapIndex);
        txtDungeonName.Text = $"{Room.m_nRoomID}. {dungeon.strDunName} ({Rooms.ListMyRoomMember.Count}/{Room.m_nAutoPlayerCount})";
        m_uiMemberSlot.ReleaseAllObject();
        Rooms.ListMyRoomMember.ForEach(member =>
            m_uiMemberSlot.AddObject<CUIStyleRoomMemberSlot>().SetMemberData(member, member.m_nCharUID == Room.m_nMasterOID));
        btnInvite.Node.ActiveSelf = btnStart.Node.ActiveSelf = StyleDungeonHelper.IsPlayerRoomMaster;
        // Starting by hand needs only the dungeon's smallest party, not the size set for the room:
        // with a minimum of 2 and a setting of 4, two members are enough.
        CGameUtility.SetButtonActive(btnStart, Needs.That(Rooms.ListMyRoomMember.Count >= dungeon.nMinStartCount, "ERR_NO_PLAYER_COUNT"));
    }
}

/// <summary>A member of a waiting room.</summary>
internal class CUIStyleRoomMemberSlot : CUIBase
{
    [Widget] private Picture m_imgJobIcon = null!;
    [Widget] private Label m_txtCharName = null!;
    /// <summary>
    /// The optional widgets may be missing from a row's layout, so SetMemberData checks each of
    /// them before use.
    /// </summary>
    [Widget(Optional = true)] private Picture? m_imgGuildMark = null;
    [Widget(Optional = true)] private Label? m_txtGuildName = null;
    [Widget(Optional = true)] private Node? m_goMaster = null;

    /// <summary>
    /// Kept for derived rows: the invitation row takes the ID and the name from it at the click.
    /// </summary>
    protected CNetData.STWaitRoomMemberData m_sMemberData { get; private set; }

    public void SetMemberData(CNetData.STWaitRoomMemberData member, bool master = false)
    {
        (m_sMemberData, m_txtCharName.Text) = (member, member.m_chCharName);
        m_imgJobIcon.Sprite = CGameUtility.GetClassSprite((EPlayerClass)member.m_byClass);
        if (m_imgGuildMark.Alive() is { } mark)
        {
            mark.Node.ActiveSelf = member.m_shGuildMark > 0;
            // A mark of 0 means none. The picture is hidden and its sprite cleared, so that no
            // earlier mark stays behind.
            mark.Sprite = member.m_shGuildMark > 0 ? CSpriteAtlas.GetGuildMarkSprite(member.m_shGuildMark) : null;
        }
        if (m_txtGuildName.Alive() is { } guild)
        {
            // People made from the friend or guild list carry no guild name, so null becomes an
            // empty text.
            guild.Text = member.m_chGuildName ?? "";
        }
        if (m_goMaster.Alive() is { } crown)
        {
            crown.ActiveSelf = master;
        }
    }
}

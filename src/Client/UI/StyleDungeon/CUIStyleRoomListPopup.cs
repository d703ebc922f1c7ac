/*
 * Lists the rooms held in ListedRooms and narrows them to one number while _sought is set.
 * Searching works on the rooms already received; the refresh button asks the window for new ones.
 * The search handlers only change _sought, and OnDraw makes the rows from it. Each
 * CUIStyleRoomSlot keeps its room and sends its own request to enter.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The waiting rooms of a dungeon. Private ones are listed, but can only be entered with an invitation.</summary>
internal sealed class CUIStyleRoomListPopup : InnerPopup
{
    private const float RefreshRest = 5;

    [Widget] private Label txtDungeonName = null!;
    [Widget] private TextInput inputSearch = null!;
    [Widget] private UIButton btnSearch = null!;
    [Widget] private UIButton btnSearchCancel = null!;
    [Widget] private UIButton btnUpdateRoomList = null!;
    [Widget] private CUIListView m_uiRoomSlot = null!;
    [Widget] private Label m_TextEmpty = null!;

    /// <summary>The number of the room that the player searches for; empty for all rooms.</summary>
    private string _sought = "";

    private static (uint Map, List<CNetData.STWaitRoomData> Rooms) Listed => Data.StyleDungeonData.ListedRooms;
    private CUIStyleDungeonWindow Window => Node.GetAbove<CUIStyleDungeonWindow>()!;

    protected override void UIInitial()
    {
        base.UIInitial();
        // The text is taken over at the click, so typing alone doesn't filter the list.
        btnSearch.Clicked.Add(() => _sought = inputSearch.Value);
        btnSearchCancel.Clicked.Add(ShowAll);
        btnUpdateRoomList.Clicked.Add(() =>
        {
            CGameUtility.Rest(btnUpdateRoomList, RefreshRest);
            Window.ListRooms();
        });
    }

    protected override void OnVisible(bool visible)
    {
        // Drops the search on hiding, so that the next opening starts with all rooms.
        if (!visible)
        {
            ShowAll();
        }
    }

    protected override void OnDraw()
    {
        txtDungeonName.Text = CLocalization.Format("Text_StyleDunRoomPopupTitle", new SStyleDungeonUIInfo(Listed.Map).strDunName);
        // The whole number has to match as text: "12" finds room 12 but not 112, and "012" finds
        // nothing.
        List<CNetData.STWaitRoomData> rooms = Listed.Rooms.FindAll(room => _sought.Length == 0
            || room.m_nRoomID.ToString(CultureInfo.InvariantCulture) == _sought);
        m_uiRoomSlot.ReleaseAllObject();
        rooms.ForEach(room => m_uiRoomSlot.AddObject<CUIStyleRoomSlot>().SetRoomSlot(room));
        string nothing = _sought.Length == 0 ? "Text_StyleDunNoRooms" : "Text_StyleDunNoSuchRoom";
        m_TextEmpty.Text = rooms.Count > 0 ? "" : CLocalization.GetValue(nothing);
    }

    /// <summary>
    /// Clears the field and the filter together; otherwise the field could show a number that no
    /// longer filters.
    /// </summary>
    private void ShowAll() => _sought = inputSearch.Value = "";
}

internal sealed class CUIStyleRoomSlot : CUIBase
{
    [Widget] private Label txtRoomNumber = null!;
    [Widget] private Label txtRoomMemberCount = null!;
    [Widget] private Picture imgLock = null!;
    [Widget] private Label txtRoomMasterName = null!;
    [Widget] private UIButton btnEnter = null!;
    private CNetData.STWaitRoomData _room;

    public void SetRoomSlot(CNetData.STWaitRoomData room)
    {
        (_room, NAME) = (room, $"Room{room.m_nRoomID}");
        txtRoomNumber.Text = room.m_nRoomID.ToString(CultureInfo.InvariantCulture);
        // The second number is the party size set for the room, not the dungeon's limit: two
        // players in a room set to four give "2/4".
        txtRoomMemberCount.Text = $"{room.m_nCurPlayerCount}/{room.m_nAutoPlayerCount}";
        imgLock.Sprite = CSpriteAtlas.GetIconSprite(room.m_bOpen ? "UI_Icon_UnLock" : "UI_Icon_Lock");
        txtRoomMasterName.Text = room.m_chMasterName;
        CGameUtility.SetButtonActive(btnEnter, Needs.That(room.m_bOpen, "Need_Invitation"));
    }

    /// <summary>
    /// _room is read at the click, so the request goes to the room that SetRoomSlot stored last.
    /// Unlike the answer to an invitation, it says invited: false.
    /// </summary>
    protected override void OnCreate() => btnEnter.Clicked.Add(() =>
        CNetHandler.s_Instance.AskAndWait(() =>
            CNetHandler.s_Instance.cs_waitroom_enter_req(_room.m_nMapIndex, _room.m_nRoomID, invited: false)));
}

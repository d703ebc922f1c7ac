/*
 * Leads from a category to a dungeon to a waiting room. Selecting a tab rebuilds the dungeon rows
 * and selects the first, which sets SelectedMapIndex; OnDraw then shows that dungeon in the info
 * panel. Buttons only send requests or open the creation popup, while the server's answers arrive
 * through the events heard in UIInitial and decide which popup opens. Show keeps the popups
 * exclusive.
 */
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>Dungeons with a boss, by category. To find a party, players choose a waiting room, open one, or are put into any.</summary>
[Window(UI_UID.StyleDungeon, "UI/StyleDungeonWindow", Layer.Full, Button = "Btn_DungeonStyle", Level = 10,
    Content = [ContentDefine.CONTENT_DUNGEONSTYLE], NotIn = Places.Away)]
internal sealed class CUIStyleDungeonWindow : CUIWindow
{
    [Widget] private CUIListView m_uiTabObj = null!;
    [Widget] private CUIListView m_uiBossSlot = null!;
    [Widget] private CDungeonInfo m_uiDunInfo = null!;
    [Widget] private CUIStyleRoomListPopup m_RoomList = null!;
    [Widget] private CUIStyleRoomCreatePopup m_RoomCreate = null!;
    [Widget] private CUIStyleRoomPopup m_Room = null!;
    [Widget] private CUIStyleInvitePopup m_Invite = null!;
    /// <summary>
    /// Map indices by category, filled once in UIInitial before any tab is selected, because
    /// OnClickTab reads it.
    /// </summary>
    private ILookup<int, uint> _dungeons = null!;

    /// <summary>True until the server has told how often the player may still enter.</summary>
    private bool _asks;

    public uint SelectedMapIndex { get; private set; }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData.CStyleDungeonData Data => CNetData.s_Instance.StyleDungeonData;
    private InnerPopup[] Popups => [m_Invite, m_Room, m_RoomCreate, m_RoomList];

    public override void Open()
    {
        base.Open();
        // Set before the request goes out, so that its answer is recognised in
        // OnRequestEnterLimitCount.
        _asks = true;
        Net.AskAndWait(Net.cs_player_map_limit_list_req);
    }

    public override void Close()
    {
        StyleDgInviteManager.ClearInviteTime();
        base.Close();
    }

    /// <summary>
    /// Popups are asked in the order of the Popups array until one handles the key; the window
    /// itself reacts only if none does.
    /// </summary>
    public override bool Escape() => Array.Exists(Popups, static popup => popup.Escape()) || base.Escape();

    public void OpenInvitation() => Show(m_Invite);
    public void OpenRoom() => Show(m_Room);

    /// <summary>
    /// Opens nothing by itself: the popup appears in OnRooms once the list has arrived.
    /// </summary>
    public void ListRooms() => Net.AskAndWait(() => Net.cs_waitroom_list_req(SelectedMapIndex));

    /// <summary>Selects a dungeon, and requests the number of its rooms if the last answer is too old.</summary>
    public void SelectDungeon(uint map)
    {
        SelectedMapIndex = map;
        // With a refresh time of 10, a count received at 100 is still used at 110 and requested
        // again after that. A map without a count is unknown and also leads to a request, provided
        // that the dungeon is open.
        bool known = Data.RoomCountData.TryGetValue(map, out CNetData.STWaitRoomCountData rooms)
            && Clock.Now <= rooms.m_fUpdatedTime + CGameTable.GameConfig.ROOM_COUNT_REFRESH_TIME;
        if (!known && new SStyleDungeonUIInfo(map).eOpenState == SStyleDungeonUIInfo.EOpenState.OPEN)
        {
            Net.cs_waitroom_count_req(map);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(Popups, static popup => popup.ACTIVE = false);
        m_uiDunInfo.btnOpenRoomList.Clicked.Add(ListRooms);
        m_uiDunInfo.btnOpenRoomCreator.Clicked.Add(CreateRoom);
        m_uiDunInfo.btnAutoEnterRoom.Clicked.Add(() => Net.AskAndWait(() => Net.cs_waitroom_quick_enter_req(SelectedMapIndex)));
        _dungeons = StyleDungeonHelper.DungeonsByCategory();
        foreach (int category in _dungeons.Select(static dungeons => dungeons.Key))
        {
            m_uiTabObj.AddObject<StyleDungeonTab>().Show(category, OnClickTab);
        }
        this.Hear(Net.MapTimesChanged, OnRequestEnterLimitCount);
        this.Hear(Net.WaitRoomNews, OnNews);
        this.Hear(Net.WaitRoomsListed, OnRooms);
        // Without any dungeon there is no first tab to select, and SelectedMapIndex stays 0, which
        // OnDraw skips.
        if (_dungeons.Count > 0)
        {
            m_uiTabObj.List[0].Get<StyleDungeonTab>()!.Select();
        }
    }

    protected override void OnDraw()
    {
        if (SelectedMapIndex != 0)
        {
            m_uiDunInfo.SetDungeonInfo(SelectedMapIndex);
        }
    }

    private void OnClickTab(int category)
    {
        m_uiBossSlot.ReleaseAllObject();
        foreach (uint map in _dungeons[category])
        {
            m_uiBossSlot.AddObject<CUIStyleDungeonSlot>().SetSlot(map, SelectDungeon);
        }
        // The tabs are made from the keys of the same lookup, so a category has at least one
        // dungeon and the first row exists.
        m_uiBossSlot.List[0].Get<CUIStyleDungeonSlot>()!.Select();
    }

    private void OnRequestEnterLimitCount()
    {
        // Only the first answer after opening may jump to the player's room; later changes of the
        // entry limits leave the selection alone.
        if (!_asks)
        {
            return;
        }
        _asks = false;
        if (StyleDungeonHelper.InWaitingRoom())
        {
            ShowMyRoom();
        }
    }

    private void ShowMyRoom()
    {
        GoTo(Data.MyRoomInfo.m_nMapIndex);
        Net.cs_waitroom_info_req();
        OpenRoom();
    }

    /// <summary>
    /// The tab has to be selected first, since that creates the rows searched next. It also selects
    /// the category's first dungeon, which the second step replaces with the wanted one.
    /// </summary>
    private void GoTo(uint map)
    {
        int category = (int)CGameTable.MapDataDungeonUI.GetValue(map).UI_Category_Tab;
        m_uiTabObj.List.Select(static tab => tab.Get<StyleDungeonTab>()!).FirstOrDefault(tab => tab.Category == category)?.Select();
        m_uiBossSlot.List
            .Select(static slot => slot.Get<CUIStyleDungeonSlot>()!)
            .FirstOrDefault(slot => slot.CurrentMapIndex == map)?.Select();
    }

    private void OnNews(EWaitRoomNews news)
    {
        switch (news)
        {
            case EWaitRoomNews.Joined:
                OpenRoom();
                break;
            case EWaitRoomNews.NoRoom:
                CreateRoom();
                break;
            case EWaitRoomNews.NoTime:
                SelectDungeon(SelectedMapIndex);
                break;
            // Order matters: a player who is already in a room is shown that room, even if the
            // room list is open. News that fits no case is ignored.
            case EWaitRoomNews.Refused when StyleDungeonHelper.InWaitingRoom():
                OpenRoom(); // the player has to leave this room first
                break;
            case EWaitRoomNews.Refused when m_RoomList.IsVisible:
                ListRooms(); // the chosen room is full or gone
                break;
            case EWaitRoomNews.Reminded when IsVisible:
                ShowMyRoom();
                break;
        }
    }

    private void OnRooms()
    {
        // An answer can come after the player has moved on: a list for map 3 is dropped if map 5
        // is selected by then.
        if (Data.ListedRooms.Map == SelectedMapIndex)
        {
            Show(m_RoomList);
        }
    }

    private void CreateRoom()
    {
        Show(m_RoomCreate);
        m_RoomCreate.SetDungeon(SelectedMapIndex);
    }

    /// <summary>Opens a popup and closes the others.</summary>
    private void Show(InnerPopup popup)
    {
        // The requested popup is left out, so one that is already open is opened again without
        // being closed first.
        foreach (InnerPopup other in Popups.Where(other => other != popup && other.IsVisible))
        {
            other.Close();
        }
        popup.Open();
    }
}

/*
 * Keeps the dungeon given to SetDungeon and, on a click, asks the server for a room with the
 * access and party size chosen in RoomSettings.
 */
namespace Tiv;

/// <summary>Opens a new waiting room.</summary>
internal sealed class CUIStyleRoomCreatePopup : InnerPopup
{
    [Widget] private RoomSettings m_Settings = null!;
    [Widget] private UIButton m_btnCreate = null!;
    private uint m_nCurMapIndex;

    /// <summary>
    /// Has to come before the click, which takes the map from here. The settings begin with an open
    /// room and the smallest party.
    /// </summary>
    public void SetDungeon(uint map)
    {
        m_nCurMapIndex = map;
        m_Settings.Show(map, open: true, new SStyleDungeonUIInfo(map).nMinStartCount);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCreate.Clicked.Add(() => CNetHandler.s_Instance.AskAndWait(OnClickCreateRoom));
    }

    private void OnClickCreateRoom() =>
        Net.cs_waitroom_create_req(new CNetData.STWaitRoomData
        {
            m_nMapIndex = m_nCurMapIndex,
            m_bOpen = m_Settings.IsOpen,
            m_nAutoPlayerCount = m_Settings.Count,
        });
}

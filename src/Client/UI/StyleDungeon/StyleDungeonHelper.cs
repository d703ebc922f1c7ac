using static Tiv.CNetData;

namespace Tiv;

/// <summary>Dungeons with a boss: when they are open, who may enter them, and the waiting room of the party.</summary>
internal static class StyleDungeonHelper
{
    private static readonly string[] s_days =
        ["Text_Monday", "Text_Tuesday", "Text_Wednesday", "Text_Thursday", "Text_Friday", "Text_Saturday", "Text_Sunday"];

    public static bool IsPlayerRoomMaster => CNetData.s_Instance.MyPlayerID == Room.m_nMasterOID;
    private static STWaitRoomData Room => CNetData.s_Instance.StyleDungeonData.MyRoomInfo;

    public static bool InWaitingRoom() => Room.m_nRoomID > 0;

    public static void ExitRoom()
    {
        if (InWaitingRoom())
        {
            CNetHandler.s_Instance.cs_waitroom_leave_req(Room.m_nMapIndex, Room.m_nRoomID);
        }
        else
        {
            CNetData.s_Instance.StyleDungeonData.ClearRoomInfo();
        }
    }

    /// <summary>Why the player can't enter the dungeon; null if they can.</summary>
    public static string? WhyNotEnter(in SStyleDungeonUIInfo dungeon) =>
        Needs.That(!CMapManager.On(EMapType.MT_STYLE_DUNGEON), "ERR_WRONG_MAP_TYPE")
        ?? Needs.That(dungeon.eOpenState == SStyleDungeonUIInfo.EOpenState.OPEN, "ERR_NO_STYLE_DUNGEON_TIME")
        ?? Needs.Level(dungeon.nMinLevel) ?? Needs.That(dungeon.EntriesLeft > 0, "ERR_NO_ZONE_COUNT");

    /// <summary>The dungeons by the tab under which they are listed. The tabs are in the order of their first dungeon.</summary>
    public static ILookup<int, uint> DungeonsByCategory() =>
        CGameTable.MapData.GetMapIndexList(EMapType.MT_STYLE_DUNGEON)
            .Where(CGameTable.MapDataDungeonUI.IsKey)
            .ToLookup(static map => (int)CGameTable.MapDataDungeonUI.GetValue(map).UI_Category_Tab);

    public static string OpenDays(int days) =>
        string.Join(", ", s_days.Where((_, day) => (days >> day & 1) != 0).Select(CLocalization.GetValue));

    public static STWaitRoomMemberData FriendToRoomMember(CFriendInfo friend) =>
        new() { m_nCharUID = (uint)friend.m_nTargetID, m_byClass = (byte)friend.m_nTargetClass, m_chCharName = friend.m_strTargetName };
    public static STWaitRoomMemberData GuildMemberToRoomMember(CGuildMember member) =>
        new() { m_nCharUID = member.m_nPlayerUID, m_byClass = member.m_byJobClass, m_chCharName = member.m_strPlayerName };
}

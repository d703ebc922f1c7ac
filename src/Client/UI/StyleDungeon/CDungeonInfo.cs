/*
 * Draws everything about one dungeon each time SetDungeonInfo is called with its map. The values
 * come from a fresh SStyleDungeonUIInfo, the player's level and the stored room counts, so nothing
 * is kept here between calls. The three buttons are only enabled or disabled here; the window that
 * owns this panel attaches what they do.
 */
using System.Globalization;
using static Tiv.SStyleDungeonUIInfo.EOpenState;

namespace Tiv;

/// <summary>The selected dungeon: its rooms, conditions and rewards, and why it may be closed.</summary>
internal sealed class CDungeonInfo : CUIBase
{
    [Widget] private TexturePicture imgDungeonBG = null!;
    [Widget] private Label txtDungeonName = null!;
    [Widget] private Label txtDungeonBossName = null!;
    [Widget] private Label txtClearLeftCount = null!;
    [Widget] private Label txtLevelLimit = null!;
    [Widget] private Label txtEnterMemberLimit = null!;
    [Widget] private Label txtMinStartCount = null!;
    [Widget] private Label txtRoomCount = null!;
    [Widget] private CUIListView trClearRewardParent = null!;
    [Widget] private CUIListView trSelectRewardParent = null!;
    [Widget] private Node trBottomWidgetParent = null!;
    [Widget] private Node trBlindDisable = null!;
    [Widget] private Label txtBlindMessage = null!;

    [Widget] public UIButton btnOpenRoomList { get; set; } = null!;
    [Widget] public UIButton btnOpenRoomCreator { get; set; } = null!;
    [Widget] public UIButton btnAutoEnterRoom { get; set; } = null!;

    public void SetDungeonInfo(uint map)
    {
        var dungeon = new SStyleDungeonUIInfo(map);
        // Without loaded assets the texture becomes null, so the picture of the dungeon shown
        // before doesn't remain.
        imgDungeonBG.Texture = Scenes.Assets?.Get<Texture>(dungeon.strDunImg);
        txtDungeonName.Text = dungeon.strDunName;
        txtDungeonBossName.Text = dungeon.strDunBossName;
        txtLevelLimit.Text = Write(dungeon.nMinLevel);
        txtEnterMemberLimit.Text = Write(dungeon.nPlayerMaxCount);
        txtMinStartCount.Text = Write(dungeon.nMinStartCount);
        txtClearLeftCount.Text = Write(dungeon.EntriesLeft);
        // Reaching the minimum exactly is enough: with a minimum of 30, level 30 passes and level
        // 29 is marked.
        Mark(txtLevelLimit, CNetData.s_Instance.GetMyPlayerLevel() >= dungeon.nMinLevel);
        Mark(txtClearLeftCount, dungeon.EntriesLeft > 0);
        // One reason is worked out for all three ways into a room, so the buttons can't disagree
        // about whether the player may enter.
        string? why = StyleDungeonHelper.WhyNotEnter(dungeon);
        Array.ForEach([btnOpenRoomList, btnOpenRoomCreator, btnAutoEnterRoom], button => CGameUtility.SetButtonActive(button, why));
        trBottomWidgetParent.ActiveSelf = dungeon.eOpenState == OPEN;
        trBlindDisable.ActiveSelf = dungeon.eOpenState != OPEN;
        // Only a dungeon closed by weekday names its open days; the other states share a general
        // message.
        txtBlindMessage.Text = dungeon.eOpenState == CLOSE_DAY_OF_WEEK
            ? CLocalization.Format("Text_BossDungeon_Close_Day_Of_Week", StyleDungeonHelper.OpenDays(dungeon.nBitOpenDay))
            : CLocalization.GetValue("Text_StyleDungeon_Disable_Guide_Message");
        // A map whose count hasn't arrived yet has no entry, and the default value shows it as 0
        // rooms.
        txtRoomCount.Text = CLocalization.Format("Btn_StyleDunRoomCount",
            CNetData.s_Instance.StyleDungeonData.RoomCountData.GetValueOrDefault(map).m_nRoomCount);
        Fill(trClearRewardParent, dungeon.arrClearReward);
        Fill(trSelectRewardParent, dungeon.arrSelectReward);
    }

    /// <summary>
    /// Old rows are released first, so repeated calls don't pile up rewards, and an empty list
    /// leaves no rows.
    /// </summary>
    public static void Fill(CUIListView list, List<CGameTable.SDungeonReward_DataItem> rewards)
    {
        list.ReleaseAllObject();
        rewards.ForEach(reward => list.AddObject<RewardSlot>().Show(reward));
    }

    /// <summary>Shows a number in red if the player doesn't meet this condition.</summary>
    private static void Mark(Label number, bool met) => number.Color = Theme.Current.Color(met ? "text.strong" : "bad");

    private static string Write(int number) => number.ToString(CultureInfo.CurrentCulture);
}

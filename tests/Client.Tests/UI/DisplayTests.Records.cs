/*
 * Plays the server for the battle record window: each window test opens it through CUIManager,
 * raises events on the network handler and then reads the visible texts and buttons. The first
 * test walks through pages, filter and popups and leaves them with the back key, the second checks
 * which answers to a lost fight can be pressed. A separate test checks how the remaining time of a
 * bounty is written. Begin has to run before a window is opened, and Button draws a frame before
 * it looks, so that changed data has reached the buttons.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Fights against other players.</summary>
public sealed partial class DisplayTests
{
    private static CNetHandler Net => CNetHandler.s_Instance;

    [Fact]
    public void FightsAreListedByTheirEndAndLeftLayerByLayer()
    {
        Begin();
        var window = (CUIBattleRecordWindow)CUIManager.s_Instance.OpenWindow(UI_UID.BattleWindow)!;
        // Even an empty list opens the commission popup, so the first Escape has to close that
        // layer and leave the window below it open.
        Net.MyCommissionsListed.Raise([]);
        Assert.True(window.Escape());
        Assert.Equal((false, true), (window.Node.GetBelow<CUIBattleRecordMyCommissionPopup>()!.IsVisible, window.IsVisible));
        // Six records make two pages, with P6 on the second. The type is key % 2, so P2, P4 and P6
        // get type 0, which the win filter further down keeps: three records, one page.
        Net.BattleRecordsListed.Raise([.. Enumerable.Range(1, 6)
            .Select(static key => new CPKLogInfo { lPkLogKey = key, nType = (byte)(key % 2), PlayerName = $"P{key}" })]);
        Assert.Contains("1/2", Shown(window));
        Assert.DoesNotContain("P6", Shown(window));
        Press(window, "m_btnNextPage");
        // The second press comes on the last page already and must leave the window at 2/2.
        Press(window, "m_btnNextPage");
        Assert.Contains("2/2", Shown(window));
        Assert.Contains("P6", Shown(window));
        Press(window, "_open");
        window.Node.ActiveBelow<CUIDropdownListItem>()
            .First(static item => item.ItemName == CLocalization.GetValue("Text_Win")).Node.GetBelow<UIButton>()!.Clicked.Raise();
        Assert.Contains("1/1", Shown(window));
        Assert.Contains("P2", Shown(window));
        Assert.DoesNotContain("P1", Shown(window));

        Net.BattleRecordDetail.Raise(new CBattleRecordDetailInfo { strName = "Marrow", tExpireTime = GameTimer.GetServerTime() + 60 });
        CUIBattleRecordDetailInfoPopup detail = window.Node.GetBelow<CUIBattleRecordDetailInfoPopup>()!;
        Assert.True(detail.IsVisible);
        Assert.True(window.Escape());
        Assert.Equal((false, true), (detail.IsVisible, window.IsVisible));
        Assert.True(window.Escape());
        Assert.False(window.IsVisible);
    }

    /// <summary>
    /// The names in the first argument stand in the order of the buttons array, because the test
    /// compares one joined string. A revenge count of 2 takes away both kinds of revenge, a bounty
    /// of 1 takes away the phenomenon button.
    /// </summary>
    [Theory]
    [InlineData("m_btnRevenge m_btnPhenomenon m_btnGuildRevengeReq m_btnRegisterEnemyGuild m_btnRegisterBoundryPlayer", 60, 0, 0, false)]
    [InlineData("m_btnRegisterEnemyGuild m_btnRegisterBoundryPlayer", 0, 0, 0, false)] // the time for revenge is over
    [InlineData("m_btnPhenomenon m_btnRegisterEnemyGuild m_btnRegisterBoundryPlayer", 60, 2, 0, false)]
    [InlineData("m_btnRevenge m_btnGuildRevengeReq m_btnRegisterEnemyGuild m_btnRegisterBoundryPlayer", 60, 0, 1, false)]
    [InlineData("", 60, 0, 0, true)] // the opponent's name is hidden
    public void ALostFightOffersWhatIsLeftToDo(string offered, int seconds, int revenge, int bounties, bool hidden)
    {
        Begin();
        _data.m_MyPlayer.m_nGuildUID = 7;
        var window = (CUIBattleRecordWindow)CUIManager.s_Instance.OpenWindow(UI_UID.BattleWindow)!;
        Net.BattleRecordDetail.Raise(new CBattleRecordDetailInfo
        {
            byType = 1, strName = "Marrow", nGuildUID = 8, strGuildName = "Tidewatch",
            tExpireTime = GameTimer.GetServerTime() + seconds, nMovePKMap = revenge, nWanted = bounties,
            nTodayRegisteredRequestMaxCnt = 3, eShowPlayerInfo = hidden ? E_ShowPlayerInfo.e_Hide : E_ShowPlayerInfo.e_Show,
        });
        WorldFixture.Draw();
        _data.m_PropertyData.Dia = 1000; // diamonds that arrive while the window is open
        string[] buttons = ["m_btnRevenge", "m_btnPhenomenon", "m_btnGuildRevengeReq",
            "m_btnRegisterEnemyGuild", "m_btnRegisterBoundryPlayer"];
        // Button throws if a button isn't visible at all, so those that aren't offered must still
        // be shown, just not interactable.
        Assert.Equal(offered, string.Join(' ', buttons.Where(name => Button(window, name).Interactable)));
    }

    /// <summary>
    /// Up to 60 seconds are written as seconds; from 61 on, the odd seconds are dropped. 90,061 is
    /// 86,400 + 3,600 + 60 + 1, so one day, one hour and one minute.
    /// </summary>
    [Theory]
    [InlineData(0, "Text_TimeOut")]
    [InlineData(60, "60{sys_second}")]
    [InlineData(61, "0{sys_time} 1{sys_minute}")]
    [InlineData(90_061, "1{sys_day} 1{sys_time} 1{sys_minute}")]
    public void BountiesTellHowLongTheyLast(long seconds, string written)
    {
        TestWorld.LoadTables();
        // A bare key such as Text_TimeOut is put in braces first, so that the same replacement
        // translates both kinds of expectation.
        string expected = System.Text.RegularExpressions.Regex.Replace(
            written.StartsWith("Text", StringComparison.Ordinal) ? $"{{{written}}}" : written, "{(.*?)}",
            static key => CLocalization.GetValue(key.Groups[1].Value));
        Assert.Equal(expected, CUIBattleRecordWantedSlot.GetWantedRemainTime(seconds));
    }

    private static UIButton Button(Component window, string name)
    {
        WorldFixture.Draw();
        return window.Node.ActiveBelow<UIButton>().First(button => button.Node.Name == name);
    }

    /// <summary>
    /// Raises the click directly, without a pointer, so it doesn't prove that a finger could reach
    /// the button.
    /// </summary>
    private static void Press(Component window, string name) => Button(window, name).Clicked.Raise();
}

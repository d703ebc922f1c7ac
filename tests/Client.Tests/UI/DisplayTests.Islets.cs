/*
 * Checks the window, the calls and the results of the war for the islets. The tests push states
 * and the player's own entry into _data.OccupyWar with OnNext, open the window or the popup and
 * let a short time pass. They then compare the buttons, texts and notices that are active. The
 * last test needs no scene and calls the ranking functions of OccupyWarHelper directly.
 */
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The war for the islets.</summary>
public sealed partial class DisplayTests
{
    /// <summary>
    /// Each row gives the state of the war, whether the player has signed up, the names of the
    /// usable buttons and the level, which is 10 if left out. The third row differs from the second
    /// only by level 9, and there the button to join is missing.
    /// </summary>
    [Theory]
    [InlineData((int)STATE_WAR_END, false, "")]
    [InlineData((int)STATE_WAR_REQUEST, false, "btnJoinReq")]
    [InlineData((int)STATE_WAR_REQUEST, false, "", 9)]
    [InlineData((int)STATE_WAR_REQUEST, true, "btnJoinCancel")]
    [InlineData((int)STATE_WAR_READY, false, "")]
    [InlineData((int)STATE_WAR_READY, true, "btnEnter")]
    [InlineData((int)STATE_WAR_STARTED, true, "btnEnter")]
    public void TheSignUpOffersWhatCanBeDone(int state, bool signed, string offered, byte level = 10)
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = level;
        _data.OccupyWar.m_eState.OnNext((EOccupyWarState)state);
        var me = new stOccupyWarReqInfo
        {
            m_nAccountID = 1, m_nPlayerID = (int)_data.MyPlayerID, m_nPlayerClass = 2, m_chPlayerName = "Iseul",
        };
        _data.OccupyWar.m_stMyReqInfo.OnNext(signed ? me : null);
        // Without a sign-up, somebody else with the ID 9 is in the list, so that it isn't empty
        // and the name Iseul must be absent.
        _data.OccupyWar.m_listAllJoinedMember.Add(signed ? me : new stOccupyWarReqInfo { m_nPlayerID = 9 });
        CUIGroupWindow window = CUIManager.s_Instance.OpenGroupWindow(UI_UID.OccupyWarWindow, (int)CUIOccupyWindow.ETab.REQ)!;
        WorldFixture.Run(0.1f);
        // Only buttons that can be pressed and whose names start with "btn" count. Their names are
        // joined with spaces, so one button too many fails the comparison, and "" means that there
        // is none.
        IEnumerable<UIButton> buttons = window.Node.ActiveBelow<UIButton>()
            .Where(static button => button.Interactable && button.Node.Name.StartsWith("btn", StringComparison.Ordinal));
        Assert.Equal(offered, string.Join(' ', buttons.Select(static button => button.Node.Name)));
        Assert.Equal(signed, Shown(window).Contains("Iseul"));
    }

    /// <summary>Players who had signed up weren't told to go to the landing, and missed the fight.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverSignedUpIsCalledWhereverTheyAre(bool signed)
    {
        Begin(level: 30);
        _data.OccupyWar.m_eState.OnNext(STATE_WAR_REQUEST);
        // The window is opened and closed before the state changes, so the call has to reach the
        // player while it is shut.
        CUIManager.s_Instance.OpenGroupWindow(UI_UID.OccupyWarWindow, (int)CUIOccupyWindow.ETab.REQ)!.Close();
        _data.OccupyWar.m_stMyReqInfo.OnNext(signed
            ? new stOccupyWarReqInfo { m_nAccountID = 1, m_nPlayerID = (int)_data.MyPlayerID }
            : null);
        // The entry must be known before this step, because the change to READY is what triggers
        // the call.
        _data.OccupyWar.m_eState.OnNext(STATE_WAR_READY);
        WorldFixture.Run(0.1f);
        // The call is looked up among the queued turns; without a sign-up there must be none, so
        // Find gives null.
        Assert.Equal(signed, Turns.Find<Word>(static word => word.Kind == NewsKind.Call) != null);
    }

    /// <summary>"Click the sign beside the minimap" stayed over the page that this sign had opened.</summary>
    [Fact]
    public void TheCallToSignUpGoesAsSoonAsItIsFollowed()
    {
        Begin(level: 30);
        _data.OccupyWar.m_eState.OnNext(STATE_WAR_REQUEST);
        Assert.True(IsCalled());
        // Opening the page is all that the player does here. The notice must go without being
        // dismissed.
        CUIManager.s_Instance.OpenGroupWindow(UI_UID.OccupyWarWindow, (int)CUIOccupyWindow.ETab.REQ);
        WorldFixture.Run(0.1f);
        Assert.False(IsCalled());

        static bool IsCalled() =>
            Shown(CUIResources.s_Instance.Notice).Contains(CLocalization.GetValue("Text_Islets_Opens"), StringComparison.Ordinal);
    }

    [Fact]
    public void WhoWaitsOnTheLandingHearsHowToCross()
    {
        const uint Landing = 30003;
        Begin();
        // Makes the current map count as the landing before the states arrive, since the advice is
        // meant for those who stand there.
        WorldFixture.Rename(Landing);
        _data.OccupyWar.m_eState.OnNext(STATE_WAR_READY);
        _data.OccupyWar.m_eState.OnNext(STATE_WAR_STARTED);
        WorldFixture.Run(0.1f);
        string way = CLocalization.GetValue("Msg_OccupyWar_MoveFail_useNPC");
        // The labels of all roots are searched, so it doesn't matter which part of the screen
        // shows the advice.
        Assert.Contains(Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>()), label => label.Shown.Plain == way);
    }

    [Fact]
    public void ARankingThatIsNeverAnsweredLeavesNoBusyCircle()
    {
        Begin();
        using var server = new SilentServer();
        CUIManager.s_Instance.OpenGroupWindow(UI_UID.OccupyWarWindow, (int)CUIOccupyWindow.ETab.MAIN);
        Assert.True(CLoading.Circle);
        // No answer comes from the silent server, so the circle can only go because the wait runs
        // out within these 11 seconds.
        WorldFixture.Run(11);
        Assert.False(CLoading.Circle);
    }

    /// <summary>The points count up in an animation. They have to end with the exact number, and then the window can be closed.</summary>
    [Fact]
    public void TheResultEndsWithExactNumbers()
    {
        // This is 2^53 + 1, the first whole number that a double can't hold. Counting up in
        // floating point would end with 9,007,199,254,740,992.
        const long Many = 9_007_199_254_740_993;
        Begin();
        CUIOccupyResultInfoPopup popup = CUIManager.s_Instance.OpenWindow<CUIOccupyResultInfoPopup>()!;
        popup.SetData(
            new stOccupyWarTotalResult { m_chPlayerName = "Iseul", m_nPlayerClass = 2, m_lGlobalScore = Many, m_nGlobalGrade = 3 },
            world: 1, effect: true);
        // While the points are counting, Escape is accepted but the popup stays open. After 7
        // seconds the count has ended, and the same key closes it.
        Assert.True(popup.Escape());
        Assert.True(popup.IsVisible);
        WorldFixture.Run(7);
        Assert.Contains(StringHelper.GroupSeparator(Many), Shown(popup));
        Assert.True(popup.Escape());
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.OccupyResultInfoPopup));
    }

    /// <summary>Fighters of another world had points for an islet, but it was shown as lost for them.</summary>
    [Theory]
    [InlineData(7u, "Text_Success")]
    [InlineData(6u, "Text_Fail")]
    public void AnIsletIsTakenByTheWorldOfWhomeverOneLooksAt(uint world, string said)
    {
        Begin();
        CUIOccupyResultInfoPopup popup = CUIManager.s_Instance.OpenWindow<CUIOccupyResultInfoPopup>()!;
        var result = new stOccupyWarTotalResult { m_chPlayerName = "Drizzle", m_nPlayerClass = 2 };
        // All entries share one record that names world 7 as the winner. Seen from world 7 this is
        // a success, and from world 6 a failure.
        Array.Fill(result.m_WarResult, new stOccupyWarResult { m_nWinWorldID = 7 });
        popup.SetData(result, world, effect: false);
        WorldFixture.Run(0.1f);
        Assert.Contains(CLocalization.GetValue(said), Shown(popup));
    }

    [Fact]
    public void IsletsAreRankedByPoints()
    {
        stOccupyTeam[] sides = [Side(7, 500), Side(0, 0), Side(3, 900), Side(5, 500)];
        // The team is the index in the array. World 3 leads with 900, the two worlds with 500 keep
        // their order in the array, and the side with world 0 is left out.
        Assert.Equal([(2, 3), (0, 7), (3, 5)],
            OccupyWarHelper.BestFirst(sides).Select(static entry => (entry.Team, entry.Side.m_nWorldID)));
        // Places count from 0, so world 5 is at 2 behind worlds 3 and 7. A world that has no side
        // gets -1 for both place and points.
        Assert.Equal((2, 500L), OccupyWarHelper.Place(sides, 5));
        Assert.Equal((-1, -1L), OccupyWarHelper.Place(sides, 4));

        static stOccupyTeam Side(int world, long score) => new() { m_nWorldID = world, m_lScore = score };
    }
}

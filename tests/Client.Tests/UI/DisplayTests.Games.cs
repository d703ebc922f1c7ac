/*
 * Plays through the puzzle that checks for a person, the results of dungeons, and the pages and
 * rewards of events. Every test but the one for the puzzle's layout calls Begin, which the shared
 * _data, _me and the static managers need. A test then usually prepares data, raises an event of
 * CNetHandler as if a message had come, lets seconds pass with WorldFixture.Run, and looks at
 * nodes, labels and buttons. Data has to be set before the event is raised, since many events
 * carry little or nothing themselves. A SilentServer is created where a request must be able to
 * wait for its answer.
 */
namespace Tiv;

/// <summary>The check that a person is playing, and the games of events.</summary>
public sealed partial class DisplayTests
{
    /// <summary>The remaining time of a card with all effects was below its frame.</summary>
    [Fact]
    public void AFullCardOfTheLampFairFitsIntoItsFrame()
    {
        Begin();
        var card = new CNetData.PremiumBuffStorage { m_nSlot = 1 };
        IEnumerable<uint> effects = CGameTable.PremiumBuffGroup.GetKeyList()
            .Select(static row => CGameTable.PremiumBuffGroup.GetValue(row).Buff_Index);
        // The longest descriptions fill every slot of the card, which makes its text as long as
        // the tables allow. A card with short effects would fit even with a wrong layout.
        effects.OrderByDescending(static effect => CGameTable.BuffData.GetValue(effect).Buff_Disc.Length)
            .Take(card.m_nBuff.Length).ToArray()
            .CopyTo(card.m_nBuff, 0);
        // Show isn't given a card, so the card has to be in the list before.
        CNetHandler.s_Instance.PremiumBuffList.Add(card);
        CUIPremiumBuffResult.Show(received: true);
        WorldFixture.Run(0.1f);
        Assert.True(Node.Named("m_imgFrame")!.Get<UIBox>()!.Covers(Node.Named("m_barTime")!.Get<UIBox>()!.ScreenMiddle));
    }

    [Fact]
    public void PiecesOfThePuzzleFitWithinTenPixels()
    {
        Begin();
        CUICaptchaPopup puzzle = CUIManager.s_Instance.OpenWindow<CUICaptchaPopup>()!;
        WorldFixture.Run(0.1f);
        CUICaptchaDrag[] pieces = [.. puzzle.Node.ActiveBelow<CUICaptchaDrag>()];
        // Pieces and holes are matched by their position in these two arrays, so both kinds of
        // nodes must appear in the same order.
        Vector2[] holes = [.. puzzle.Node.ActiveBelow<UIBox>()
            .Where(static box => box.Node.Name == "m_Image_Origin")
            .Select(static box => box.Offset)];
        Assert.InRange(pieces.Length, 2, 3);
        // The flag is set from the moment the puzzle is open, and is cleared once the last piece
        // fits, not by the first one.
        Assert.True(COption.GetCaptchaFail());
        // Ten pixels on one axis are too many, yet (9, -9) fits although it is about 12.7 pixels
        // away: the limit holds for each axis, not for the distance.
        Assert.False(Drop(0, new Vector2(10, 0)));
        for (int i = 0; i < pieces.Length; i++)
        {
            Assert.True(Drop(i, new Vector2(9, -9)));
        }
        Assert.False(COption.GetCaptchaFail());
        WorldFixture.Run(0.5f);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.CaptchaPopup));

        // Puts a piece at an offset from its hole without dragging it, then has the puzzle judge
        // it by name.
        bool Drop(int piece, Vector2 off)
        {
            pieces[piece].Node.Get<UIBox>()!.Offset = holes[piece] + off;
            return puzzle.CheckSuccess(pieces[piece].NAME);
        }
    }

    /// <summary>When another window opened while a player held a piece of the puzzle, that counted as a mistake, and the third one ended the game.</summary>
    [Fact]
    public void APieceTakenOutOfOnesHandIsNoMistake()
    {
        Begin();
        CUICaptchaPopup puzzle = CUIManager.s_Instance.OpenWindow<CUICaptchaPopup>()!;
        WorldFixture.Run(1);
        CUICaptchaDrag[] pieces = [.. puzzle.Node.ActiveBelow<CUICaptchaDrag>()];
        // The two positions differ in kind: before is the piece's place within its parent and is
        // compared later, held is a point on the screen, as touches need it.
        Vector2 before = pieces[0].GetAnchoredPosition(), held = pieces[0].Node.Get<UIBox>()!.ScreenMiddle;
        // Repeated as often as mistakes are allowed, so that the message which ends the game would
        // be open if each lost touch counted. TouchLost ends the drag without the player letting
        // go.
        for (int mistakes = 0; mistakes < CGameTable.GameConfig.Captcha_WrongAnswer_Number; mistakes++)
        {
            Drag(held, held + new Vector2(40, 40), InputKind.TouchLost);
        }
        Assert.Equal(before, pieces[0].GetAnchoredPosition());
        Assert.All(pieces, static piece => Assert.True(piece.ACTIVE));
        Assert.False(CMessageBox.isVisible);
    }

    /// <summary>When the time ran out while the question "Quit the game?" was open, the puzzle could neither be solved nor closed.</summary>
    [Fact]
    public void ALostPuzzleEndsOnceTheOtherQuestionIsAnswered()
    {
        Begin();
        CUICaptchaPopup puzzle = CUIManager.s_Instance.OpenWindow<CUICaptchaPopup>()!;
        // This question occupies the message box first, so the one about the time has to wait for
        // it.
        GameState.s_Instance.GameQuitMsg("Quit?", "Yes", "No", CMessageBox.EButtonResult.Ok);
        // One second more than the limit, so the time runs out behind the open question.
        WorldFixture.Run(CGameTable.GameConfig.Captcha_Time_Limit + 1);
        CUIResources box = CUIResources.s_Instance;
        Assert.Contains("Quit?", Shown(box));
        Press(box, "m_YesButton"); // the highlighted button, which continues
        WorldFixture.Run(0.1f);
        // The waiting message takes its turn after the answer. The puzzle remains until that
        // message is answered as well.
        Assert.Contains(CLocalization.GetValue("msg_Captcha_TimeOver"), Shown(box));
        Assert.True(puzzle.IsVisible);
    }

    [Theory]
    [InlineData(720, 408, 3, 3)]
    [InlineData(260, 130, 2, 0)] // too small for many pieces
    public void PiecesAndHolesOfThePuzzleStayApart(int width, int height, int asked, int least)
    {
        // Layouts are random, so many are drawn; a fixed seed lets a failing one be repeated.
        for (int seed = 0; seed < 500; seed++)
        {
            CaptchaLayout layout = CaptchaLayout.Draw(new Random(seed), new Vector2(width, height), asked);
            // The large area must hold all 3 pieces, as least equals asked there. The small one
            // may give up any of its 2, even both.
            Assert.InRange(layout.Pieces.Count, least, asked);
            // Each piece adds its hole and its starting place, so a piece may not start beside its
            // own hole either. Two places are too close only if they are near on both axes: side
            // by side at the same height is fine once X differs by the width plus 10.
            Vector2[] places = [.. layout.Pieces.SelectMany(static piece => new[] { piece.Hole, piece.Piece })];
            Assert.All(places, place =>
                Assert.DoesNotContain(places, other =>
                    other != place
                        && Math.Abs(other.X - place.X) < layout.Size.X + 10
                        && Math.Abs(other.Y - place.Y) < layout.Size.Y + 10));
        }
    }

    /// <summary>The tower's floor has to be known even if the player signed in there, and never entered it.</summary>
    [Fact]
    public void AFloorOfTheTowerIsNamedByItsMap()
    {
        Begin();
        // Nothing has recorded a floor by entering it, so map 1003 alone must lead to floor 3.
        CNetHandler.s_Instance.ZoneCleared.Raise(new CNetHandler.ZoneClear(1003, Won: true));
        // The result window doesn't have to open at once; it gets four seconds before it is looked
        // for.
        WorldFixture.Run(4);
        Assert.Equal(3, TowerOfChallengerDataHelper.LastEnterFloor);
        Assert.True(Button(CUIManager.s_Instance.GetWindow<CUIDungeonResult>()!, "m_btnEnterNextFloorTowerOfChallenger").Interactable);
    }

    [Fact]
    public void TheShopkeeperOfTheRaftWaitsUntilTheResultIsRead()
    {
        const uint Raft = 213;
        Begin();
        CMapManager.s_Instance.m_nMapID = Raft;
        WorldFixture.Rename(Raft);
        CNetData.s_Instance.m_ColosseumResult = true;
        // The shop's message follows the result immediately, so both want to be shown at the same
        // time.
        CNetHandler.s_Instance.ColosseumEnded.Raise(new CNetHandler.ColosseumResult(Raft, 300, 1, false));
        CNetHandler.s_Instance.PointShopOpened.Raise();
        WorldFixture.Run(6);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.ClearShopDialogue));
        Assert.True(CUIManager.s_Instance.OnEscape()); // otherwise the question "Quit the game?" would cover the result
        // Closing the result is what lets the shopkeeper speak, after a short delay.
        CUIManager.s_Instance.GetWindow<CUIDungeonResult>()!.Close();
        WorldFixture.Run(1.5f);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.ClearShopDialogue));
    }

    [Fact]
    public void WhoeverLeftTheTowerBeforeItsResultCameCanCloseIt()
    {
        Begin();
        // No step before this one takes the player into the tower, so the result arrives for
        // somebody who is elsewhere.
        CNetHandler.s_Instance.ZoneCleared.Raise(new CNetHandler.ZoneClear(1003, Won: false));
        WorldFixture.Run(4);
        CUIDungeonResult result = CUIManager.s_Instance.GetWindow<CUIDungeonResult>()!;
        CNetHandler.s_Instance.Disconnected.Value = true; // the way home isn't possible without a connection
        Button(result, "m_btnOutTowerOfChallenger").Clicked.Raise();
        Assert.False(result.IsVisible);
    }

    /// <summary>After a lost floor, the clock started again or ran on, and players who stayed there were told that they had fallen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheClockOfAFloorStopsWhenItIsLost(bool fell)
    {
        const uint Floor = 1001;
        Begin();
        // The current map and the zone entered must agree on the floor before the clock opens.
        CMapManager.s_Instance.m_nMapID = CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = Floor;
        WorldFixture.Rename(Floor);
        CUIDungeonTime clock = CUIManager.s_Instance.Node.GetBelow<CUIDungeonTime>()!;
        clock.Open();
        WorldFixture.Run(0.1f);
        // Both parts have to be there first; otherwise the checks for null below would also pass
        // for a clock that never appeared.
        Assert.NotNull(Node.Named("m_goRemainTime"));
        Assert.NotNull(Node.Named("m_txtTask"));
        _data.m_MyPlayer.m_nHP = fell ? 0 : 100;
        if (fell)
        {
            // A fall is known from the player's death alone: no ZoneCleared is raised in this
            // case, and the result must come by itself within the six seconds.
            _me.OnDeadEvent(new CNetData.CDeathInfo { nMapIndex = Floor });
            WorldFixture.Run(6);
        }
        else
        {
            // Here the time runs out first, and the lost floor is announced a second later, to a
            // player who still has health.
            WorldFixture.Run(CGameTable.MapDataDungeon.GetValue(Floor).Dungeon_PlayTime + 1);
            CNetHandler.s_Instance.ZoneCleared.Raise(new CNetHandler.ZoneClear(Floor, Won: false));
        }
        // The remaining time must be gone already, while the text of the task gets four more
        // seconds to disappear.
        Assert.Null(Node.Named("m_goRemainTime"));
        WorldFixture.Run(4);
        Assert.Null(Node.Named("m_txtTask"));
        Assert.Contains(CLocalization.GetValue(fell ? "Text_TowerFailed" : "ERR_ZONE_FAIL_OVERTIME"),
            Shown(CUIManager.s_Instance.GetWindow<CUIDungeonResult>()!));
    }

    /// <summary>On the Raft, two friends could both see themselves in first place, because the result only updated the player's own points.</summary>
    [Fact]
    public void WhatFriendsReachedOnTheRaftIsNotComparedWithTheResult()
    {
        Begin();
        const uint Raft = 213;
        WorldFixture.Rename(Raft);
        CUIDungeonInfo points = CUIManager.s_Instance.Node.GetBelow<CUIDungeonInfo>()!;
        CNetHandler.s_Instance.ZoneChanged.Raise();
        // Ada is the player and Bea a friend. The list is sorted by points, so Bea's 190 stands
        // before Ada's 170.
        points.AddPoint(CActorMyPlayer.MyUID, "Ada", 170);
        points.AddPoint(9, "Bea", 190);
        Assert.Contains("Bea|190|Ada|170", Shown(points), StringComparison.Ordinal);
        CNetHandler.s_Instance.ColosseumEnded.Raise(new CNetHandler.ColosseumResult(Raft, Score: 255, Rank: 10, MapCloses: true));
        // Bea's 190 would stand below Ada's 255, at the very end, so a text that ends with Ada
        // shows that Bea's row is gone.
        Assert.EndsWith("255|Ada|255", Shown(points), StringComparison.Ordinal);
    }

    /// <summary>Players who fell after minutes of automatic fighting were told how to switch it on.</summary>
    [Theory]
    [InlineData("stands there", true)]
    [InlineData("has used them", false)]
    [InlineData("lies there", false)]
    public void WhoeverOnlyWatchesOnTheRaftIsToldOfTheArrows(string who, bool told)
    {
        Begin();
        const uint Raft = 213;
        WorldFixture.Rename(Raft);
        CNetHandler.s_Instance.ZoneChanged.Raise();
        CUIManager.s_Instance.Node.GetBelow<CUIDungeonInfo>()!.AddPoint(CActorMyPlayer.MyUID, "Ada", 170);
        // A player who stands there needs no preparation. The second one switches fighting on and
        // off again, and is then just as idle, so only the memory of having used it can keep the
        // hint away.
        if (who == "has used them")
        {
            _me.Hunt();
            WorldFixture.Run(0.1f);
            _me.Rest();
        }
        else if (who == "lies there")
        {
            _me.SetDead();
        }
        // The hint appears only after a time of idleness, for which seven seconds are enough.
        WorldFixture.Run(7);
        Assert.Equal(told,
            Shown(CUIResources.s_Instance.Notice).Contains(CLocalization.GetValue("Text_Colosseum_Auto"), StringComparison.Ordinal));
    }

    /// <summary>With less than a minute left, messages still announced three and five minutes.</summary>
    [Fact]
    public void WhoeverIsSentElsewhereHearsOnceHowSoon()
    {
        Begin();
        CNetHandler.s_Instance.SetRandomWarpWarningTime(GameTimer.GetNowDateTime().AddSeconds(50));
        // A notice may vanish again, so the text is gathered each second for 20 seconds. The time
        // left falls from 50 to about 30, which allows the one-minute warning but not the one for
        // three minutes.
        string said = string.Concat(Enumerable.Range(0, 20).Select(static _ =>
        {
            WorldFixture.Run(1);
            return Shown(CUIResources.s_Instance.Notice);
        }));
        Assert.Contains(CLocalization.GetValue("Text_Warning_1Min_Warp"), said);
        Assert.DoesNotContain(CLocalization.GetValue("Text_Warning_3Min_Warp"), said);
    }

    /// <summary>Players paid diamonds for a journey to a place that closed a moment later.</summary>
    [Theory]
    [InlineData(2401, (int)EWorldBossState.WORLD_BOSS_OPEN, false)]
    [InlineData(2401, (int)EWorldBossState.WORLD_BOSS_START, true)]
    [InlineData(99504, (int)ECWBossState.CBS_ENTER, false)]
    [InlineData(99504, (int)ECWBossState.CBS_START, true)]
    [InlineData(99504, (int)ECWBossState.CBS_AUCTION, false)]
    public void WhoeverLeavesAFightThatTakesNobodyBackIsTold(uint map, int state, bool told)
    {
        Begin();
        CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = map;
        // A row gives the state of one boss as a plain number, and both bosses receive it. The map
        // set above has to decide which of them counts.
        _data.WorldBoss.m_eState.Value = (EWorldBossState)state;
        _data.CrossWorldBossData.m_eState.Value = (ECWBossState)state;
        // An empty text means that leaving costs nothing.
        Assert.Equal(told ? CLocalization.GetValue("Leave_Fight") : "", Leaving.Loss(CNetHandler.BASE_MAP));
    }

    /// <summary>The time for choosing a card was shown as 0, so players thought they couldn't choose any more.</summary>
    [Theory]
    [InlineData(2)] // the cards aren't shown yet
    [InlineData(16)]
    public void WhoeverComesBackToTheCardsSeesHowLongTheyMayChoose(float awayFor)
    {
        const uint UnderTheHull = 1501;
        const int Seen = 4;
        Begin();
        CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = UnderTheHull;
        var won = new CNetHandler.ZoneClear(UnderTheHull, Won: true);
        CNetHandler.s_Instance.ZoneCleared.Raise(won);
        WorldFixture.Run(awayFor);
        // The same result comes a second time, either before the cards are shown or while the
        // player could already choose, and must start the time for choosing anew.
        CNetHandler.s_Instance.ZoneCleared.Raise(won); // sent again after the lost connection
        // After 3.5 seconds, the time left is rounded up. If 15 seconds were allowed, 11.5 would
        // remain and be shown as 12, which is 15 - 4 + 1.
        WorldFixture.Run(Seen - 0.5f);
        Assert.Contains($"{CGameTable.GameConfig.Choice_Reward_Time - Seen + 1}{CLocalization.GetValue("sys_second")}",
            Shown(CUIManager.s_Instance.GetWindow<CUIStyleResultPopup>()!));
    }

    /// <summary>Store offers opened while players were walking to somebody, and took their click.</summary>
    [Fact]
    public void OffersWaitForTheNextVisitToTheStore()
    {
        Begin();
        CNetHandler.s_Instance.StoreOffersOpened.Raise([new CNetData.CAchieveCompleteData
        {
            index = 151, tCompleteTime = GameTimer.GetServerTime(),
        }]);
        // Long enough to show that the offer isn't merely delayed, but waits for the store.
        WorldFixture.Run(20);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.ConditionalShopPopup));
        CUIManager.s_Instance.OpenWindow(UI_UID.Store);
        WorldFixture.Run(0.1f);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.ConditionalShopPopup));

        // A purchase is begun and called off, which leaves the offer open above the store.
        Press(CUIManager.s_Instance.GetWindow(UI_UID.ConditionalShopPopup)!, "m_btnBuy");
        CUIManager.s_Instance.CloseWindow(UI_UID.Store_BuyPopup);
        WorldFixture.Run(0.1f);
        // otherwise the news of a new level would be hidden behind the store
        Assert.Equal((false, true), (Turns.MaySay(NewsKind.Great), CUIManager.s_Instance.IsWindowInUse));
        CUIManager.s_Instance.CloseWindow(UI_UID.ConditionalShopPopup);
        // otherwise news would cover the goods
        Assert.Equal((UI_UID.Store, true), (CUIManager.s_Instance.VisibleFullWindow, CUIManager.s_Instance.IsAnyWindowOpen));
    }

    [Fact]
    public void GamesGoOnAfterEveryAnswer()
    {
        // Three games share one window here, one after the other, so each has to work after the
        // page before it.
        using var server = new SilentServer();
        Begin();
        _data.m_MyPlayer.m_bLevel = 20;
        // An hour after its start, the dice event is certainly running; its page depends on the
        // server's time.
        GameTimer.SetServerTime(GameTimer.DateTimeToUnixTime(CGameTable.EventConfig.Dice_DateStart.AddHours(1)));
        CUIEventWindow events = CUIManager.s_Instance.OpenWindow<CUIEventWindow>()!;
        events.OpenView((int)CUIEventWindow.EEventTap.Dice);
        var roll = new CNetData.DiceRollResult
        {
            m_nBeforeMoveIndex = 25, m_nNowMoveIndex = 28, m_nMoveingCell = 3, m_nBGIndex = 1,
            m_nRewardItemIndex = 30161, m_nRewardValue = 3, m_byRewardState = [1, 0, 0, 0, 0],
        };
        // The 1 in the first place means a reward that can be collected, so its button is on; the
        // 2 below means that it has been taken.
        _data.m_DiceFinishRewards = roll.m_byRewardState;
        CNetHandler.s_Instance.DiceRolled.Raise(roll);
        Assert.False(Button("m_btnNormalDiceRoll").Interactable);
        Assert.True(Button("m_btnGetReward").Interactable);
        // The event brings only zeros, so the page has to read the new state from _data, which
        // must be changed first.
        _data.m_DiceFinishRewards = [2, 0, 0, 0, 0];
        CNetHandler.s_Instance.DiceRewarded.Raise((0, 0, 0));
        Assert.False(Button("m_btnGetReward").Interactable); // the reward is collected, but the piece is still moving
        // Only after the piece has moved from 25 to 28 can the dice be thrown again and the reward
        // be shown.
        WorldFixture.Run(4.5f);
        Assert.True(Button("m_btnNormalDiceRoll").Interactable);
        Assert.True(CUIManager.s_Instance.IsWindow(UI_UID.RewardPopup));
        Assert.Contains("UI_Dice", ((WithWindows)Scenes.Assets!).Heard);

        events.OpenView((int)CUIEventWindow.EEventTap.Bingo);
        CNetHandler.s_Instance.BingoBoardTold.Raise(new CNetData.StBingoBoardData { m_nBingoIndex = 1 });
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = 30161, m_cCnt = 2 });
        // The button is off while the answer is awaited, which prevents a second request. A
        // refusal has to switch it on again, or the game would be stuck.
        Button("m_btnTicketBingo").Clicked.Raise();
        Assert.False(Button("m_btnTicketBingo").Interactable);
        SilentServer.Answer(Protocol.SC_BINGO_GACHA_ACK, 1); // refused
        Assert.True(Button("m_btnTicketBingo").Interactable);

        events.OpenView((int)CUIEventWindow.EEventTap.Match);
        // A game that isn't open offers the start button; the same message with m_isOpen set must
        // remove it.
        CNetHandler.s_Instance.CardMatchChanged.Raise((CNetHandler.ECardMatch.Told, new CNetData.CPetCardMatchData()));
        Assert.True(Button("m_btnStart").Node.Active);
        var cards = new CNetData.CPetCardMatchData { m_isOpen = true };
        CNetHandler.s_Instance.CardMatchChanged.Raise((CNetHandler.ECardMatch.Told, cards)); // the game had begun, but its answer was lost
        WorldFixture.Run(0.1f);
        Assert.DoesNotContain(events.Node.ActiveBelow<UIButton>(), static button => button.Node.Name == "m_btnStart");
        CUIEventMatchCardSlot[] blankets = [.. events.Node.ActiveBelow<CUIEventMatchCardSlot>()];
        // The second tap on card 0 changes nothing, and card 2 stays covered because two cards
        // already wait for their answer.
        foreach (int slot in (int[])[0, 0, 1, 2]) // the same card twice, and a third one
        {
            blankets[slot].Tapped.Raise();
        }
        Assert.Equal([0, 1], Fronts());
        // The two cards don't match, so they are turned back after a moment, and others can be
        // tried.
        CNetHandler.s_Instance.CardsMatched.Raise(false);
        WorldFixture.Run(3);
        Assert.Empty(Fronts());
        blankets[2].Tapped.Raise();
        Assert.Equal([2], Fronts());
        blankets[3].Tapped.Raise();
        // Without an answer, the pair must be turned back after some seconds, or no card could be
        // tapped any more.
        WorldFixture.Run(11); // this time, no answer comes
        Assert.Empty(Fronts());
        // The page was given this very object, and CardsMatched carries no cards, so the change is
        // made in place before the event is raised.
        Array.ForEach(cards.m_listPetCardSlot, static card => card.m_isOpen = true);
        CNetHandler.s_Instance.CardsMatched.Raise(true);
        WorldFixture.Run(2);
        Assert.False(Button("m_btnEnd").Interactable); // the game has ended automatically

        // Evaluated anew at each call, so it tells which cards show their front at that moment.
        IEnumerable<int> Fronts() => blankets.Index().Where(static card => card.Item.IsFront).Select(static card => card.Index);
        // Hides the method of the same name in the class, which is why that one is called through
        // DisplayTests.
        UIButton Button(string name) => DisplayTests.Button(events, name);
    }

    /// <summary>
    /// Washing day begins again once all rewards for finished boards are collected. Whoever had left one read every day that
    /// there was nothing more to do "today".
    /// </summary>
    [Theory]
    [InlineData(false, "ERR_EXIST_ACHIEVE_REWARD")]
    [InlineData(true, "Need_Tries")]
    public void WashingDayTellsHowItGoesOn(bool collected, string why)
    {
        using var server = new SilentServer();
        Begin();
        CUIEventWindow events = CUIManager.s_Instance.OpenWindow<CUIEventWindow>()!;
        events.OpenView((int)CUIEventWindow.EEventTap.Bingo);
        int all = CGameTable.EventList.GetBingoEventData()!.EventLimitCount;
        // All boards allowed by the event are finished, so only the rewards decide what comes
        // next.
        var board = new CNetData.StBingoBoardData { m_nBingoIndex = 1, m_nTotalCompleteCount = all };
        // With rewards left, the button names them as the reason. With all collected, a new round
        // begins, and what is missing then is a try, since the player was given none.
        Array.Fill(board.m_listAccrueReward, collected);
        CNetHandler.s_Instance.BingoBoardTold.Raise(board);
        Assert.Equal(CLocalization.GetValue(why), Button(events, "m_btnTicketBingo").WhyOff);
    }

    /// <summary>An open page of an event continued after its end, and took diamonds for throws that no longer counted.</summary>
    [Fact]
    public void AnEventThatEndsTakesItsPageAndItsQuestionAlong()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 20;
        const int Day = 86400;
        long end = GameTimer.DateTimeToUnixTime(CGameTable.EventConfig.Dice_DateEnd);
        // A day before the end, the page and its paid throw are still available; the step to a day
        // after it happens with both the page and the question open.
        GameTimer.SetServerTime(end - Day);
        CUIEventWindow events = CUIManager.s_Instance.OpenWindow<CUIEventWindow>()!;
        events.OpenView((int)CUIEventWindow.EEventTap.Dice);
        Press(events, "m_btnCashRoll");
        WorldFixture.Run(0.1f);
        Assert.True(CMessageBox.isVisible);
        GameTimer.SetServerTime(end + Day);
        WorldFixture.Run(0.1f);
        Assert.False(CMessageBox.isVisible);
        // The window may be hidden or already destroyed; Alive covers the second case with null.
        Assert.False(events.Alive()?.IsVisible == true);
    }

    /// <summary>The first missions' rewards can only be collected in this window.</summary>
    [Theory]
    [InlineData(EQuestState.QS_COMPLETE, true)]
    [InlineData(EQuestState.QS_DONE, false)]
    public void FirstStepsStayUntilEveryRewardIsTaken(object first, bool open)
    {
        const uint First = 1101, ForAll = 1107;
        Begin();
        // The second mission is done in both cases, so a first one that is complete but not yet
        // collected must alone keep the window open.
        foreach ((uint mission, object state) in new[] { (First, first), (ForAll, EQuestState.QS_DONE) })
        {
            _data.m_dicEventNoviceMissionData[mission] = new CNetData.CMissionData { m_nIdx = mission, m_nState = (int)state };
        }
        Assert.Equal(open, EventUIUtility.EventNoviceOpenCheck());
    }

    /// <summary>After a lost answer, the list shows what was collected. After a refusal, the "Collect" buttons didn't work any more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PlanksAreTakenAfterALostAnswerOrARefusal(bool refused)
    {
        const uint First = Known.LateSupper, Second = Known.ChestForSale;
        Begin();
        // s_Instance is shared, so each Begin needs the End below; otherwise the helper's state
        // could reach the next test.
        SeasonPassHelper.Begin();
        SeasonPassHelper pass = SeasonPassHelper.s_Instance;
        (_data.SeasonPass.m_nTivPassSeasonIndex, _data.SeasonPass.m_nTivPassPoint) = (1, 400);
        CNetHandler.s_Instance.SeasonPassChanged.Raise(_data.SeasonPass);
        List(First);
        pass.ReceiveAllReward(); // there is no connection
        // Created only now, so that the request above gets no answer while the next one can be
        // sent.
        using var server = new SilentServer();
        // A refusal leaves First uncollected, and it must be possible to ask for it again.
        // Otherwise the new list starts at Second, which shows that First was collected although
        // its answer was lost.
        if (refused)
        {
            CNetHandler.s_Instance.AchievementRewarded.Raise(new CNetHandler.AchieveReward(Failed: true, 0, 0, 0));
        }
        else
        {
            List(Second);
        }
        pass.SendRewardRequest(refused ? First : Second);
        Assert.True(CNetHandler.s_Instance.IsRewardPacketSended);
        SeasonPassHelper.End();

        // Tells the client that this one reward is next.
        static void List(uint next) =>
            CNetHandler.s_Instance.AchievementsListed.Raise(new CNetHandler.Achievements(true,
                [new CNetData.CAcheiveData { m_nIdx = next }]));
    }

    /// <summary>Players who had left a reward of the old season couldn't collect any in the new one.</summary>
    [Fact]
    public void ANewSeasonBeginsAtItsFirstPlank()
    {
        const uint Left = 16106;
        Begin();
        using var server = new SilentServer();
        SeasonPassHelper.Begin();
        _data.SeasonPass.m_nTivPassSeasonIndex = 1;
        CNetHandler.s_Instance.SeasonPassChanged.Raise(_data.SeasonPass);
        CNetHandler.s_Instance.AchievementsListed.Raise(new CNetHandler.Achievements(true, [new CNetData.CAcheiveData { m_nIdx = Left }]));
        // The old season's reward has to be current first, or its absence after the change would
        // prove nothing.
        Assert.True(SeasonPassHelper.s_Instance.IsCurrent(Left));
        List<int> sent = [];
        // Recording starts just before the season changes, so the requests made until then aren't
        // counted.
        CConnector.Sent.Add(sent.Add);
        _data.SeasonPass.m_nTivPassSeasonIndex = 2;
        CNetHandler.s_Instance.SeasonPassChanged.Raise(_data.SeasonPass);
        // A second delegate for the same method of the same list equals the first, so this removes
        // the one added above.
        CConnector.Sent.Remove(sent.Add);
        Assert.False(SeasonPassHelper.s_Instance.IsCurrent(Left));
        // Exactly one request may go out: the list for the new season, from which its first reward
        // becomes known.
        Assert.Equal([Protocol.CS_ACHIEVE_LIST_REQ], sent);
        SeasonPassHelper.End();
    }

    /// <summary>The wheel of fortune showed a rare item in the same way as an ordinary one.</summary>
    [Theory]
    [InlineData(1, "_dear")]
    [InlineData(15, "_plain")]
    public void TheWheelShowsWhereItRestsAndHowGoodThatIs(int reward, string shines)
    {
        const uint Wheel = Known.WheelByToken;
        Begin();
        // This also opens the window, so it must come before GetWindow.
        CUIEventRoulettePopup.SetRouletteData((int)Wheel);
        CUIEventRoulettePopup window = CUIManager.s_Instance.GetWindow<CUIEventRoulettePopup>()!;
        CGameTable.SRouletteReward row = CGameTable.RouletteReward.GetValue((uint)reward)!;
        CNetHandler.s_Instance.RouletteTurned.Raise(((int)Wheel,
            [new CNetData.StRouletteTurnResult { m_Index = reward, m_nItemIndex = (int)row.Reward_Item_index, m_nItemValue = 1 }]));
        // Skips the turning of the wheel and goes straight to where it rests.
        window.EndShow();
        WorldFixture.Run(0.5f);
        Picture[] sections = [.. window.Node.ActiveBelow<Picture>().Where(static part => part.Node.Name == "m_Sections")];
        // Tiers begin at 1 and sections at 0, so a reward of tier 1 lights section 0. Single also
        // makes sure that no other section is fully opaque.
        Assert.Equal(row.Tier - 1, Assert.Single(sections.Index(), static section => section.Item.Color.A == 1).Index);
        Assert.Equal([shines], window.Node.ActiveBelow<Effect>().Select(static effect => effect.Node.Name));
    }

    /// <summary>A card with the most possible effects was turned over like any other.</summary>
    [Fact]
    public void ACardThatCouldNotBeBetterIsCelebrated()
    {
        Begin();
        // The two cards differ only in the last effect, which the second one lacks, so a
        // celebration of both or of the wrong one would be noticed.
        CNetHandler.s_Instance.PremiumBuffList.AddRange([Card(1, 1, 1, 1), Card(1, 1, 1, 0)]);
        CUIPremiumBuffResult.Show(received: false);
        WorldFixture.Run(2);
        Node cards = CUIManager.s_Instance.GetWindow<CUIPremiumBuffResult>()!.Node;
        // There is one effect in the whole window, and the card above it in the tree must be the
        // first.
        Assert.Same(cards.ActiveBelow<CUIPremiumBuffCard>().First(),
            Assert.Single(cards.ActiveBelow<Effect>()).Node.GetAbove<CUIPremiumBuffCard>());

        static CNetData.PremiumBuffStorage Card(params uint[] buffs)
        {
            CNetData.PremiumBuffStorage card = new();
            buffs.CopyTo(card.m_nBuff, 0);
            return card;
        }
    }

    /// <summary>"Collect all" showed nothing to players who had scrolled away, and the next big reward appeared twice.</summary>
    [Fact]
    public void TheJettyShowsWhatIsTakenAndWhatComesFartherOn()
    {
        const uint First = Known.LateSupper;
        Begin();
        SeasonPassHelper.Begin();
        _data.SeasonPass.m_nTivPassSeasonIndex = 1;
        _data.SeasonPass.m_nTivPassState = (int)SeasonPassHelper.SeasonPassOpenState.Progress;
        CNetHandler.s_Instance.SeasonPassChanged.Raise(_data.SeasonPass);
        Node jetty = CUIManager.s_Instance.OpenGroupWindow(UI_UID.EventWindow, (int)CUIEventWindow.EEventTap.SeasonPass)!.Node;
        WorldFixture.Run(0.1f);
        CUIScrollViewBaseUint planks = jetty.ActiveBelow<CUIScrollViewBaseUint>().Single();
        // Ahead gives a number that starts at 1, rows start at 0. The reward announced as coming
        // must not be among the visible rows, or it would appear twice.
        Assert.Null(planks.VisibleRow(Ahead() - 1));
        // At the end of the list nothing lies farther on, so the last plank is the one shown.
        planks.ScrollTo(planks.Count - 1);
        Assert.Equal(planks.Count, Ahead());
        // The first reward lies far above the visible part, so the list has to scroll back to show
        // what was taken.
        CNetHandler.s_Instance.AchievementRewarded.Raise(new CNetHandler.AchieveReward(Failed: false, First, 0, 0));
        WorldFixture.Run(1);
        Assert.NotNull(planks.VisibleRow(0));
        SeasonPassHelper.End();

        // Reads the number of the plank that stands outside the scrolling list. Single fails if
        // there is none or more than one.
        int Ahead()
        {
            CUIEventSeasonPassScrollViewSlot next = jetty.ActiveBelow<CUIEventSeasonPassScrollViewSlot>()
                .Single(static plank => plank.Node.GetAbove<CUIScrollViewBaseUint>() == null);
            return int.Parse(next.Node.ActiveBelow<Label>().First().Text);
        }
    }
}

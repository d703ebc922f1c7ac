/*
 * Checks what windows and the main display share: floating gains, the small chat, reward popups,
 * message boxes, the number pad, the back key, hints, the map and the dark sleep screen. Each test
 * calls Begin first, then acts as the server through CNetHandler.s_Instance, as the player through
 * Input.Post, or calls the windows directly. WorldFixture.Run lets game time pass so that the
 * display can follow, and Shown reads the visible texts, joined by a bar. The managers and the
 * values of COption are static and outlive a test, so tests that change an option set it back
 * themselves.
 */
using System.Text.RegularExpressions;
using Tiv.Content;
using Tiv.Content.Maps;

namespace Tiv;

/// <summary>Things that all windows use: rewards, hints and the number pad.</summary>
public sealed partial class DisplayTests
{
    [Fact]
    public void WhatIsGainedIsToldOnce()
    {
        Begin();
        COption.ChatSystemGold = true;
        // SetReward takes new totals, not gains. The first call sets 500 as the starting point,
        // the kill raises it to 1,500, which is a gain of 1,000, and the purchase lowers it to
        // 200. Of the three, just the kill may be announced.
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_SVR, [(EPropertType.GOLD, 500)]);
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_MONSTER_DEAD,
            [(EPropertType.GOLD, 1_500), (EPropertType.EXP, 0), (EPropertType.GUILDRACE_COIN, 7)]);
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_ITEM_BUY, [(EPropertType.GOLD, 200)]);
        Assert.Equal(200, _data.m_PropertyData.Gold);
        WorldFixture.Run(0.5f);
        Node numbers = CUIManager.s_Instance.GetWindow(UI_UID.RewardFX)!.Node;
        // One object has to be left after all three calls, and its last active label carries the
        // difference with a group separator.
        CUIRewardFXObject gained = Assert.Single(numbers.ActiveBelow<CUIRewardFXObject>());
        Assert.Equal("1,000", gained.Node.ActiveBelow<Label>()[^1].Text);
        // Dividing by the resolution turns pixels into fractions of the screen, the unit in which
        // IsFree gets its two corners. Y grows upwards, so the second check looks above the
        // number.
        Vector2 number = gained.Node.Get<UIBox>()!.ScreenMiddle / App.Resolution;
        Assert.False(IsFree(number - new Vector2(0.02f, 0.05f), number + new Vector2(0.02f, 0.05f))); // the number would cover a name here
        // the number rises through this place
        Assert.False(IsFree(number + new Vector2(-0.02f, 0.06f), number + new Vector2(0.02f, 0.08f)));
        // Shown puts a bar between texts, so splitting there counts the chat lines that mention
        // the gain.
        Assert.Single(Shown(_display.UISmallChat).Split('|'), static line => line.Contains("1,000", StringComparison.Ordinal));
        Assert.False(UISignal.IsSignal(UISignal.ESignalType.Btn_DiaWithDraw));
        // A diamond amount of -5 lights the signal that was off a line earlier. From there the
        // player must be able to reach the withdrawal popup through the cash panel.
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_SVR, [(EPropertType.DIA, -5)]);
        Assert.True(UISignal.IsSignal(UISignal.ESignalType.Btn_DiaWithDraw));
        WorldFixture.Run(0.1f);
        Press(_display.UIPlayerInfo, "Btn_CashPanel");
        Press(CUIManager.s_Instance.GetWindow<CUICashPanel>()!, "Area");
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.CashWithDrawPopup));
        COption.ChatSystemGold = false;
    }

    [Fact]
    public void GainsFloatBelowAQuestionButNotOverTheMenu()
    {
        // The gains of 11 and 22 differ on purpose of the check: a number left over from the first
        // call can't be mistaken for the second.
        Begin();
        CMessageBox.Show("Travel?");
        Assert.True(Floats(11));
        CMessageBox.CloseLatestPopup();
        CUIManager.s_Instance.OpenWindow(UI_UID.MainMenu);
        Assert.False(Floats(22));
        // numbers that were already rising have disappeared, too
        Assert.Empty(CUIManager.s_Instance.GetWindow(UI_UID.RewardFX)!.Node.ActiveBelow<CUIRewardFXObject>());

        // Adds the gain to the gold the player has now, because SetReward expects the new total.
        // If the window for floating numbers doesn't exist yet, that counts as nothing floating.
        bool Floats(long gain)
        {
            CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_MONSTER_DEAD, [(EPropertType.GOLD, _data.m_PropertyData.Gold + gain)]);
            WorldFixture.Run(0.5f);
            return CUIManager.s_Instance.GetWindow(UI_UID.RewardFX) is { } fx
                && fx.Node.ActiveBelow<Label>().Exists(label => label.Text == StringHelper.GroupSeparator(gain));
        }
    }

    /// <summary>The experience was shown behind the announcement of a victory.</summary>
    [Fact]
    public void GainsWaitUntilAVictoryHasBeenTold()
    {
        // The gain arrives while the victory is being announced. After 2.5 seconds nothing may
        // float yet, after 3.5 seconds the gain must be there, so it is held back and not dropped.
        Begin();
        CUIManager.s_Instance.GetCreateWindow<CUIWorldBossHUD>()!.Open(CUIWorldBossHUD.EWorldBossHUDType.WHT_TrialWon, static () => { });
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_MONSTER_DEAD, [(EPropertType.GOLD, _data.m_PropertyData.Gold + 7_200)]);
        WorldFixture.Run(2.5f);
        Assert.Equal(0, Floating());
        WorldFixture.Run(1);
        Assert.Equal(1, Floating());

        // Reads the window without a null check, so the window must exist even while the gain is
        // still waiting.
        static int Floating() => CUIManager.s_Instance.GetWindow(UI_UID.RewardFX)!.Node.ActiveBelow<CUIRewardFXObject>().Count;
    }

    [Fact]
    public void LinesLeaveThePanelAboveThemReadable()
    {
        Begin();
        UIBox panel = _display.UIQuestHUD.Node.Get<UIBox>()!;
        panel.High = Length.Of(280); // three quests with three lines each
        foreach (string line in (string[])["1", "2", "3", "4", "5"])
        {
            _display.UISmallChat.UpdateChat(line);
        }
        WorldFixture.Run(0.1f);
        // The panel grows down towards the chat: at a height of 280 there is room for the two
        // newest lines.
        Assert.Equal("4|5", Shown(_display.UISmallChat));
        panel.High = Length.Of(600);
        WorldFixture.Run(0.1f);
        // Even a panel of 600 leaves the newest line standing.
        Assert.Equal("5", Shown(_display.UISmallChat));
        panel.High = Length.Of(40);
        WorldFixture.Run(0.1f);
        Assert.Equal("1|2|3|4|5", Shown(_display.UISmallChat)); // the lines were only hidden
    }

    /// <summary>Five found items pushed a friend's message out of the small chat.</summary>
    [Fact]
    public void FindsCountUpOnTheDisplay()
    {
        Begin();
        // A repeated find moves its line to the end and counts up. Soup, Clay and Resin come
        // first; the next Clay goes behind Resin, the next Soup behind that, and two more Clays
        // end the list. What remains is Resin once, Soup twice, Clay four times.
        foreach (string found in (string[])["Soup", "Clay", "Resin", "Clay", "Soup", "Clay", "Clay"])
        {
            ChattingHelper.SystemChat(found);
        }
        WorldFixture.Run(0.1f);
        // The pattern strips the tags in angle brackets, so that the comparison is about words and
        // order and not about colours or other markup.
        Assert.Equal($"Resin|{CLocalization.Format("CT_Times", "Soup", 2)}|{CLocalization.Format("CT_Times", "Clay", 4)}",
            Regex.Replace(Shown(_display.UISmallChat), "<.*?>", ""));
    }

    /// <summary>With a party of four, only the last line of the chat was visible, and none when a member's row was open.</summary>
    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 2)]
    public void APartyOfFourLeavesRoomForItsWords(bool rowIsOpen, int least)
    {
        Begin();
        (_data.Party.m_nPartyUID, _data.Party.m_nMasterUID) = (9, 500);
        // The last digit of the member's number becomes the slot, so 500, 7, 8 and 9 get the slots
        // 0, 7, 8 and 9 and none is used twice.
        foreach (uint member in (uint[])[500, 7, 8, 9])
        {
            _data.Party.Members.Set(member,
                new CNetData.CPartyMember
                {
                    m_nPlayerUID = member, m_SlotIndex = (byte)(member % 10), m_PlayerName = $"Ada{member}", m_nMaxHP = 10, m_nCurHP = 10,
                });
        }
        CNetHandler.s_Instance.PartyChanged.Raise();
        // The party list is shown instead of the quests, so that the chat has to make room for the
        // party alone.
        _display.UIQuestHUD.SetVisible(false);
        _display.UIPartyHUD.SetVisible(true);
        if (rowIsOpen)
        {
            // Single demands that exactly one row belongs to the player. Its first button opens
            // the row, which makes the list taller.
            _display.UIPartyHUD.Node.ActiveBelow<CUIPartyHUDSlot>()
                .Single(static row => row.IsMy).Node.ActiveBelow<Button>()[0].Clicked.Raise();
        }
        foreach (string line in (string[])["1", "2", "3", "4"])
        {
            _display.UISmallChat.UpdateChat(line);
        }
        WorldFixture.Run(0.1f);
        // Four lines were written, so four is the upper limit. With the closed row all of them
        // must be visible, with the open one at least two.
        Assert.InRange(Shown(_display.UISmallChat).Split('|').Length, least, 4);
    }

    /// <summary>
    /// Each new line changes the small chat while a finger is on its way. The touch has to end on
    /// the same button that it began on, or the tap would be lost.
    /// </summary>
    [Fact]
    public void TheChatOpensWhileLinesComeIn()
    {
        Begin();
        COption.ChatSystemGold = true;
        CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_MONSTER_DEAD, [(EPropertType.GOLD, 400)]);
        WorldFixture.Run(1);
        UIBox chat = _display.UISmallChat.Node.ActiveBelow<Button>().Single().Node.Get<UIBox>()!;
        Vector2 at = chat.ScreenMiddle + new Vector2(chat.Size.X * 0.45f, 0); // the joystick covers the left part
        (string, TapEnd)? last = null;
        // Remembers the latest tap with the name of its target and how it ended, so the assertion
        // can tell a tap that was taken from one that went elsewhere.
        UIPointers.Tapped.Add(tap => last = (tap.On.Name, tap.End));
        Input.Post(new InputEvent(InputKind.TouchMove) { Position = at });
        WorldFixture.Run(1);
        foreach (InputKind kind in (InputKind[])[InputKind.TouchDown, InputKind.TouchUp])
        {
            // A line is added before the finger goes down and another before it comes up. The
            // number of the input kind makes the two totals differ, since an unchanged total would
            // be no gain.
            CNetHandler.s_Instance.SetReward(ExpMoneyAddType.ET_MONSTER_DEAD, [(EPropertType.GOLD, 500 + (int)kind)]);
            WorldFixture.Run(0.1f);
            Input.Post(new InputEvent(kind) { Position = at });
            WorldFixture.Run(0.1f);
        }
        COption.ChatSystemGold = false;
        Assert.Equal(("m_Btn_BG", TapEnd.Taken), last);
        // The tap has opened the chat, which must be closed before the small chat can be looked at
        // again.
        CUIManager.s_Instance.CloseWindow(UI_UID.Chat);
        WorldFixture.Run(0.1f);
        // With the option off, the small chat must have no button at all. The loop ends with true,
        // which leaves the option as the first half of the test needs it. No time passes between
        // saving and counting.
        foreach (bool opens in (bool[])[false, true])
        {
            COption.SmallChatTouch = opens;
            COption.Save();
            // the option takes effect at once, and not only with the next message
            Assert.Equal(opens ? 1 : 0, _display.UISmallChat.Node.ActiveBelow<Button>().Count);
        }
    }

    [Fact]
    public void RewardsComeFiveAtATimeAndNewOnesReplaceThoseThatWait()
    {
        Begin();
        CUIRewardPopup popup = CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()!;
        // Of twelve rewards, five are shown and seven wait. The diamonds then take the place of
        // the seven, not of the five that are being read.
        popup.SetReward(Enumerable.Range(1, 12)
            .Select(static count => new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.GOLD, count = count }));
        Assert.Equal(5, popup.Node.ActiveBelow<RewardSlot>().Count);
        popup.SetReward(EPropertType.DIA, 77);
        // The first five are still there after two seconds, and the diamonds follow by the third.
        // Had the seven stayed in the queue, the sixth reward would have come next and 77 wouldn't
        // be found yet.
        WorldFixture.Run(2);
        Assert.Equal(5, popup.Node.ActiveBelow<RewardSlot>().Count);
        WorldFixture.Run(1);
        Assert.Contains("77", Shown(popup));
        WorldFixture.Run(3);
        Assert.False(popup.IsVisible);
    }

    /// <summary>The reward covered the next window.</summary>
    [Theory]
    [InlineData((int)UI_UID.Option)]
    [InlineData((int)UI_UID.MainMenu)]
    public void ARewardMakesWayForWhatIsOpenedAfterIt(int opened)
    {
        Begin();
        CUIRewardPopup popup = CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()!;
        popup.SetReward(EPropertType.DIA, 77);
        WorldFixture.Run(1);
        CUIManager.s_Instance.OpenWindow((UI_UID)opened);
        // Right after the other window opens, the popup is still visible; 0.3 seconds later it
        // must be gone. Left alone it would stay longer: the test above still finds its rewards
        // after two seconds.
        Assert.True(popup.IsVisible);
        WorldFixture.Run(0.3f);
        Assert.False(popup.IsVisible);
    }

    /// <summary>A rare box only gave two grey lines in the chat.</summary>
    [Fact]
    public void WhatComesOutOfABoxIsShown()
    {
        Begin();
        // The draught has to come first. The popup of the chest stays for a while, so in the other
        // order it would still be open when the draught is checked.
        foreach (uint used in (uint[])[Known.RedDraught, Known.FerrymansChest])
        {
            // ItemUsed tells what was used and ThingsGained what came of it. The gain is the same
            // both times, so just the item used before it decides whether the popup opens.
            CNetHandler.s_Instance.ItemUsed.Raise((1, used));
            CNetHandler.s_Instance.ThingsGained.Raise(new CGameTable.SDungeonReward_DataItem
            {
                rewardType = ERewardType.ITEM, itemId = Known.RedDraught, count = 5,
            });
            WorldFixture.Run(0.5f);
            Assert.Equal(used == Known.FerrymansChest, CUIManager.s_Instance.IsVisible(UI_UID.RewardPopup));
        }
        Assert.Contains(CGameTable.ItemData.GetValue(Known.RedDraught)!.Name, Shown(CUIManager.s_Instance.GetWindow(UI_UID.RewardPopup)!));
        WorldFixture.Run(3);
    }

    /// <summary>The contents of a box disappeared before players had read them, because those of the next box replaced them.</summary>
    [Fact]
    public void WhatComesOutOfABoxIsReadToItsEnd()
    {
        Begin();
        // Two chests are opened 0.8 seconds apart, so the second one's contents arrive while the
        // first one's are being read.
        foreach (uint thing in (uint[])[Known.RedDraught, Known.FerrySword])
        {
            CNetHandler.s_Instance.ItemUsed.Raise((1, Known.FerrymansChest));
            CNetHandler.s_Instance.ThingsGained.Raise(new CGameTable.SDungeonReward_DataItem
            {
                rewardType = ERewardType.ITEM, itemId = thing, count = 1,
            });
            WorldFixture.Run(0.8f);
        }
        // After 1.6 seconds the first contents still stand alone and the second ones wait. After
        // 4.4 seconds they have changed places, and after 9.4 seconds the popup has closed by
        // itself.
        Assert.Equal((true, false), (Reads(Known.RedDraught), Reads(Known.FerrySword)));
        WorldFixture.Run(2.8f);
        Assert.Equal((false, true), (Reads(Known.RedDraught), Reads(Known.FerrySword)));
        WorldFixture.Run(5);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.RewardPopup));

        static bool Reads(uint thing) =>
            Shown(CUIManager.s_Instance.GetWindow(UI_UID.RewardPopup)!).Contains(CGameTable.ItemData.GetValue(thing)!.Name);
    }

    [Fact]
    public void NumbersStayWithinTheirLimits()
    {
        Begin();
        // The pad can't confirm -1 within its limits, so this value means that nothing has been
        // confirmed yet.
        long confirmed = -1;
        CUINumberPadPopup pad = AskUpTo250(number => confirmed = number);
        pad.SetHolder(5);
        // The buttons are collected once and used for all three questions below, since the same
        // pad is given new contents instead of being opened anew.
        List<Button> keys = pad.Node.ActiveBelow<Button>();
        Press("m_btnRight", "3", "0");
        Assert.Equal(30, pad.Number); // the first digit after an arrow key begins a new number
        // Another 0 would make 300, so the number stops at the upper limit of 250.
        Press("0");
        Assert.Equal(250, pad.Number);
        // Deleting goes from 250 to 25, then to 2. The third step would leave nothing, so the
        // lower limit of 1 takes over.
        Press("m_btnBack", "m_btnBack", "m_btnBack");
        Assert.Equal(1, pad.Number);
        // The right arrow at the maximum must not go beyond it, so 250 is what gets confirmed.
        Press("m_btnMax", "m_btnRight", "m_btnConfirm");
        Assert.Equal(250, confirmed);

        int closed = 0;
        // With blMinValueSkip the number may fall below the minimum of 2. Three steps to the left
        // end at zero and not at a negative number.
        pad.AttachTextObject(null, "How many?", static () => 2, static () => 250, null, null, "", "", blMinValueSkip: true);
        pad.SetHolder(2);
        Press("m_btnLeft", "m_btnLeft", "m_btnLeft");
        Assert.Equal(0, pad.Number);
        pad.SetClose(() => closed++);
        pad.SetClose(() => closed += 10); // the first action stays
        pad.Close();
        // A result of 10 would mean that the second action had replaced the first, and 11 that
        // both had run.
        Assert.Equal(1, closed);

        int held = 20;
        pad.AttachTextObject(null, "How many?", null, () => held, null, number => confirmed = number, "", "", blMinValueSkip: false);
        pad.SetHolder(held);
        held = 14; // potions are used up while the player is thinking
        // The upper limit is a function that is asked again on confirming. The pad still shows 20
        // from before, but 14 are left, so 14 must be confirmed.
        Press("m_btnConfirm");
        Assert.Equal(14, confirmed);

        // Finds command keys by the name of their node and digits by the text of their label.
        // Within this test it hides the Press that takes a window.
        void Press(params string[] names)
        {
            foreach (string name in names)
            {
                keys.First(key => key.Node.Name == name || key.Node.GetBelow<Label>()?.Text == name).Clicked.Raise();
            }
        }
    }

    /// <summary>While the question counts as open, nobody can sign in.</summary>
    [Fact]
    public void AQuestionAboutLeavingEndsWithItsBox()
    {
        Begin();
        GameState.CreateInstance();
        GameState.s_Instance.Enabled = false; // switches off the sign-in
        GameState.s_Instance.GameQuitMsg("Quit the game?", "OK", "Cancel", CMessageBox.EButtonResult.Ok);
        Assert.True(GameState.GameQuitting);
        // The box is closed without a button being pressed. GameQuitting must be cleared on this
        // way too, and not just when the player answers.
        CMessageBox.CloseLatestPopup(); // the result of a dungeon replaces the question
        Assert.False(GameState.GameQuitting);
    }

    /// <summary>After the first question was answered, the same one was still there, for example "Go to the castle?" during its war.</summary>
    [Fact]
    public void TheServerAsksTheSameOnlyOnce()
    {
        Begin();
        // Connects the handler's Boxed event with the message boxes; without it the questions
        // raised below would reach nobody.
        ConnectionBoxes.Attach(CNetHandler.s_Instance);
        int answers = 0;
        for (int time = 0; time < 3; time++)
        {
            CNetHandler.s_Instance.Boxed.Raise(new ServerBox("Go to the castle?", Buttons: EServerBox.OkCancel, Answered: _ => answers++));
        }
        CUIResources.s_Instance.MessageBox.Escape();
        WorldFixture.Run(0.1f);
        // One Escape has to be enough for all three. The count of 1 shows that the repeated
        // questions were dropped along with their callbacks, and not answered together.
        Assert.Equal((1, false), (answers, CMessageBox.isVisible));
        CNetHandler.s_Instance.Boxed.Raise(new ServerBox("Go to the castle?"));
        Assert.True(CMessageBox.isVisible); // the same question can be asked again later
    }

    /// <summary>
    /// Follows the number on the pad: 3 is typed, a box covers the pad and 4 is ignored, then the
    /// box goes and 5 makes it 35.
    /// </summary>
    [Fact]
    public void KeysGoToTheNumberPadOnlyWhereNothingCoversIt()
    {
        Begin();
        long confirmed = -1;
        CUINumberPadPopup pad = AskUpTo250(number => confirmed = number);
        WorldFixture.Run(0.1f);
        Type(Key.D3);
        CMessageBox.Show("Somebody has gone.", CMessageBox.EButtonType.OK);
        WorldFixture.Run(0.1f);
        Type(Key.D4);
        // Enter goes down while the box is on top and comes up when it has gone. The pad must not
        // take this release for a confirmation, so the number stays 3 and confirmed stays -1.
        Input.Post(new InputEvent(InputKind.KeyDown) { Key = Key.Enter });
        WorldFixture.Run(0.1f);
        CUIResources.s_Instance.MessageBox.Enter(); // the key is released before the box hears of it
        Input.Post(new InputEvent(InputKind.KeyUp) { Key = Key.Enter });
        WorldFixture.Run(0.1f);
        Assert.Equal((3, -1), (pad.Number, confirmed));
        Type(Key.D5);
        Type(Key.Enter);
        Assert.Equal(35, confirmed);
    }

    /// <summary>Each space in a message turned a page.</summary>
    [Fact]
    public void WhatIsWrittenTurnsNoPage()
    {
        Begin();
        // The chat and the talk are open together, so the space key could mean either of them. The
        // focus of the text field has to decide.
        TextInput message = CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!.Node.ActiveBelow<TextInput>()
            .Single(static field => field.Node.Name == "m_InputFieldMsg");
        CUIQuestDialogue talk = CUIManager.s_Instance.OpenWindow<CUIQuestDialogue>()!;
        talk.SetTalk(CGameTable.QuestTalkData.GetValue(1000002, (uint)EQuestState.QS_NEW));
        WorldFixture.Run(1);
        string first = Shown(talk);
        message.Focus();
        WorldFixture.Run(0.1f);
        Type(Key.Space);
        Assert.Equal(first, Shown(talk));
        // The same key without the focus must turn the page. This also proves that the first check
        // didn't pass just because the key does nothing.
        message.Leave();
        WorldFixture.Run(0.1f);
        Type(Key.Space);
        Assert.NotEqual(first, Shown(talk));
    }

    /// <summary>
    /// Presses and releases a key with time in between, so that the press has been handled before
    /// the release arrives. Tests in which something happens while the key is down post the two
    /// events themselves.
    /// </summary>
    private static void Type(Key key)
    {
        Input.Post(new InputEvent(InputKind.KeyDown) { Key = key });
        WorldFixture.Run(0.05f);
        Input.Post(new InputEvent(InputKind.KeyUp) { Key = key });
        WorldFixture.Run(0.05f);
    }

    [Fact]
    public void WhatOutlastsTheWayBackToTheGameAnswersTheBackKey()
    {
        Begin();
        CUICashWithDrawPopup.CashWithDrawOpen(5);
        CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>();
        // Closes the number pad but spares the withdrawal popup. As that one stays, the back key
        // must still find it, or the player couldn't get rid of it this way.
        CUIManager.s_Instance.CloseAllActivePopup();
        Assert.Equal((true, false),
            (CUIManager.s_Instance.IsVisible(UI_UID.CashWithDrawPopup), CUIManager.s_Instance.IsVisible(UI_UID.NumberPadPopup)));
        Assert.True(CUIManager.s_Instance.OnEscape());
        Assert.Equal((false, false), (CUIManager.s_Instance.IsVisible(UI_UID.CashWithDrawPopup), CUIManager.s_Instance.IsAnyWindowOpen));
    }

    /// <summary>Whether the back key closed a window hung on its number: with a low one, players were asked whether to leave the game.</summary>
    [Fact]
    public void TheBackKeyClosesAWindowWhateverItsNumberIs()
    {
        Begin();
        // The window is created hidden so that it can get its number before it opens. The number
        // 99 is not the one it was created under, so nothing but being open can make the back key
        // find it.
        CUIWindow window = CUIManager.s_Instance.CreateWindow(UI_UID.NumberPadPopup, visible: false)!;
        window.UID = (UI_UID)99;
        window.Open();
        // The parts of a tuple are evaluated from left to right, so IsVisible is read after
        // OnEscape has done its work. Other tests of the back key rely on the same order.
        Assert.Equal((true, false), (CUIManager.s_Instance.OnEscape(), window.IsVisible));
    }

    /// <summary>Players who wanted to close the window of the loot auction were asked whether to leave the place.</summary>
    [Theory]
    [InlineData((int)UI_UID.CrossWorldAuctionPopup)]
    [InlineData((int)UI_UID.SiegeWarSituationManager)]
    [InlineData((int)UI_UID.DomainBoardPopup)]
    public void TheBackKeyClosesBoardsBesideAFight(int board)
    {
        Begin();
        Assert.True(CUIManager.s_Instance.OpenWindow((UI_UID)board)!.IsVisible);
        Assert.Equal((true, false), (CUIManager.s_Instance.OnEscape(), CUIManager.s_Instance.IsVisible((UI_UID)board)));
        // OnEscape returns false when it found nothing to close, so the board must not keep the
        // key to itself once it is gone.
        Assert.False(CUIManager.s_Instance.OnEscape());
    }

    /// <summary>Players who wanted to deselect a creature were asked whether to quit the game.</summary>
    [Fact]
    public void TheBackKeyLetsGoOfWhoeverIsSelected()
    {
        Begin();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(9, _me.Node.Position + 3 * Vector3.UnitX));
        // Gives the creature time to enter the world, so that FindMonster can return it on the
        // next line.
        WorldFixture.Run(0.1f);
        _me.SelectedObject(CResManager.s_Instance.FindMonster(9));
        Assert.NotNull(_me.GetSelectedObject());
        // Letting go of the creature counts as the use of the key, hence true. The second press
        // finds neither a selection nor a window.
        Assert.Equal((true, null), (CUIManager.s_Instance.OnEscape(), _me.GetSelectedObject()));
        Assert.False(CUIManager.s_Instance.OnEscape());
    }

    [Fact]
    public void TheBackKeyClosesWhicheverHelpIsShown()
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        // The first window is opened again at the end, after another window's help was shown. The
        // back key must then find the help that is open now and not one it met earlier.
        foreach (UI_UID uid in (UI_UID[])[UI_UID.MonarchWarWindow, UI_UID.Talent, UI_UID.MonarchWarWindow])
        {
            CUIWindow window = windows.OpenWindow(uid)!;
            // Searches hidden nodes as well, because the help isn't open yet.
            CUIHelpPopup help = window.Node.AllBelow<CUIHelpPopup>().First();
            help.Open();
            Assert.Equal((true, false, true), (windows.OnEscape(), help.IsVisible, window.IsVisible));
            Assert.Equal((true, false), (windows.OnEscape(), window.IsVisible));
        }
    }

    /// <summary>The joystick didn't work until another window had been opened and closed.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // because of a late answer
    public void APopupThatNobodySeesKeepsNobodyFromWalking(bool windowWasGone)
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        CUIWindow window = windows.OpenWindow(UI_UID.Talent)!;
        CUIHelpPopup popup = window.Node.AllBelow<CUIHelpPopup>().First();
        popup.UID = UI_UID.DiceHelpPopup;
        // Two orders lead to a popup without a visible window: the popup opens when its window is
        // hidden already, or the window is destroyed around an open popup. Neither may count as an
        // open window.
        if (windowWasGone)
        {
            window.Node.ActiveSelf = false;
            popup.Open();
        }
        else
        {
            popup.Open();
            EngineObject.Destroy(window.Node);
            // Lets the destruction take effect before the manager is asked.
            WorldFixture.Run(0.1f);
        }
        Assert.False(windows.IsAnyWindowOpen);
    }

    /// <summary>In a whole corner of the screen, clicks on characters and the ground did nothing.</summary>
    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(false, 40, false)] // moves the joystick, which follows the finger
    [InlineData(true, 0, false)]
    public void AClickBesideTheStickMeansTheWorld(bool onStick, float moves, bool passes)
    {
        Begin();
        UIBox area = _display.m_StickArea.Get<UIBox>()!;
        // The place beside the stick lies 10 units inside the upper right corner of the area that
        // reacts to the finger, so the touch does reach the joystick's area first.
        Vector2 at = onStick ? _display.Joystick.Node.Get<UIBox>()!.ScreenMiddle : area.ToScreen(area.Max - new Vector2(10));
        int passed = 0;
        // Passed hands a touch on to the world. Counting shows that a still click beside the stick
        // is passed on exactly once, while a pull of 40 or a touch on the stick itself is kept.
        _display.Joystick.Passed.Add(_ => passed++);
        foreach ((InputKind kind, Vector2 place) in ((InputKind, Vector2)[])
        [
            (InputKind.TouchDown, at), (InputKind.TouchMove, at - new Vector2(moves, 0)), (InputKind.TouchUp, at - new Vector2(moves, 0)),
        ])
        {
            Input.Post(new InputEvent(kind) { Position = place });
            WorldFixture.Run(0.1f);
        }
        Assert.Equal(passes ? 1 : 0, passed);
    }

    [Fact]
    public void AHelpGoesWithItsWindow()
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        // The help is opened inside the window, which makes two layers. Blocking the content must
        // remove both and bring the main display back, with no invisible layer left over.
        windows.OpenGroupWindow(UI_UID.SoulStone, (int)CUISoulStoneView.ETab.ENGRAVE)!.Node.GetBelow<CUIHelpPopup>()!.Open();
        CNetHandler.s_Instance.ContentBlocked.Raise(ContentDefine.CONTENT_SOULSTONE); // the server switches off soul stones
        Assert.Equal((false, true), (windows.IsAnyWindowOpen, _display.IsVisible));
    }

    [Fact]
    public void HintsGoWithWhatTheyAreAbout()
    {
        Begin();
        UIBox slot = _display.UIQuickSlotManager.GetQuickSlot(0)!.Node.Get<UIBox>()!;
        CUIManager.s_Instance.ItemNameToolTip("Steel Sword", slot);
        WorldFixture.Run(0.1f);
        CUIItemNameTooltip hint = CUIResources.s_Instance.Hints.Words;
        Assert.Equal("Steel Sword", Shown(hint));
        Assert.True(hint.Node.Get<UIBox>()!.ScreenMiddle.Y > slot.ScreenMiddle.Y);
        // The hint belongs to the place where the slot was. As soon as the slot moves away by 30,
        // the hint must go, though the pointer plays no part here.
        slot.Node.LocalPosition += new Vector3(30, 0, 0);
        WorldFixture.Run(0.1f);
        Assert.False(hint.ACTIVE);
    }

    /// <summary>The name of the potion covered the reason why it couldn't be used.</summary>
    [Fact]
    public void AHintCoversNoAnswer()
    {
        Begin();
        WorldFixture.Run(1);
        CNotice.Refuse("Your health is already full, so there is nothing to drink this for.");
        WorldFixture.Run(0.1f);
        UIBox[] slots = [.. _display.UIQuickSlotManager.Node.ActiveBelow<QuickSlotButton>().Select(static slot => slot.Node.Get<UIBox>()!)];
        // Takes the slot whose middle is nearest to the middle of the screen's width, whatever the
        // number and order of the slots.
        CUIManager.s_Instance.ItemNameToolTip("Red Draught",
            slots.MinBy(static slot => Math.Abs(slot.ScreenMiddle.X - App.Resolution.X / 2))!);
        WorldFixture.Run(0.1f);
        UIBox answer = Assert.Single(CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>()).Node.Get<UIBox>()!;
        UIBox hint = CUIResources.s_Instance.Hints.Words.Node.Get<UIBox>()!;
        // Covers looks at a single point, so it is asked in both directions: a long answer can lie
        // over the middle of a short hint while the hint misses the middle of the answer.
        Assert.Equal((true, false, false), (hint.Node.Active, hint.Covers(answer.ScreenMiddle), answer.Covers(hint.ScreenMiddle)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheMapTellsWhoIsWhere(bool tapped)
    {
        Begin();
        string content = ContentFolder.Find();
        CGameTable.SWorldMapData town = CGameTable.WorldMapData.GetKeyList()
            .Select(CGameTable.WorldMapData.GetValue)
            .First(static region => region.WorldMapType == EMapType.MT_TOWN);
        MapFile file = MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content))[town.MapID];
        // The chart of this town is put in front of the assets used so far, before the map opens
        // and ShowRegion asks for the region.
        Scenes.Assets = new WithMap(Scenes.Assets!, new MapChart(file));
        var map = (CUIMap)CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.LocalMap)!;
        map.ShowRegion(town, 0);
        WorldFixture.Run(1);
        string[] told = [.. map.Node.ActiveBelow<CUIWorldMapNpcIcon>().Select(sign => Told(sign, tapped))];
        // Each sign needs a text, and no two may say the same. The joined texts are the message on
        // failure, so one can see which sign was wrong.
        Assert.True(told.Length > 5 && told.Distinct().Count() == told.Length && !told.Contains(""), string.Join('|', told));
        // Looks for somebody who offers journeys, and expects the occupation above the name in the
        // hint. Names alone wouldn't tell a new player whom to ask.
        uint ferries = file.People.Find(static person => person.Npc.m_listTeleport_ID.Count > 0)!.Npc.m_nDBIndex;
        CGameTable.SNpcData ferryman = CGameTable.NpcData.GetValue(ferries);
        Assert.Contains($"{ferryman.JobName}\n{ferryman.Name}", told);
    }

    /// <summary>A click on a skill uses it, and a click on an effect opens the list, so hints have to explain which is which.</summary>
    [Fact]
    public void SkillsAndEffectsSayWhatTheyAre()
    {
        const uint Skill = 101, Stance = Known.BuffPortersStance;
        Begin();
        Put(0, QuickSlotButton.ESlotType.ST_SKILL, Skill);
        CTimeContentManager.s_Instance.AddBuff(Stance, 100);
        WorldFixture.Run(0.1f);
        // Just the beginning is compared, because more may follow the name of the skill. The
        // neighbouring slot is empty and has to explain itself as free.
        Assert.StartsWith(CGameTable.PlayerSkill.GetValue(Skill)!.m_Name, Told(_display.UIQuickSlotManager.GetQuickSlot(0)!));
        Assert.Equal(CLocalization.GetValue("Hint_FreeSlot"), Told(_display.UIQuickSlotManager.GetQuickSlot(1)!));
        CGameTable.SBuffData stance = CGameTable.BuffData.GetValue(Stance);
        Assert.Equal($"{stance.Name}\n{stance.Buff_Disc}", Told(Assert.Single(_display.UIBuffIconList.Node.ActiveBelow<CUIBuffIcon>())));
    }

    /// <summary>The words fusion, awakening and transcendence weren't explained to new players.</summary>
    [Fact]
    public void ThePagesOfPetsExplainThemselves()
    {
        Begin();
        Node pets = CUIManager.s_Instance.OpenWindow(UI_UID.Pet)!.Node;
        WorldFixture.Run(1);
        foreach ((string part, string tip) in (ReadOnlySpan<(string, string)>)
        [
            ("Tab 3", "Tip_Pet_Fusion"), ("Tab 7", "Tip_Pet_Transcend"), ("m_PetAwakeningToggle", "Tip_Pet_Awakening"),
        ])
        {
            // Told moves the pointer onto each toggle and waits, so this covers the way from the
            // mouse to the hint and not just the text in the table.
            Assert.Equal(CLocalization.GetValue(tip), Told(pets.ActiveBelow<Toggle>().Find(toggle => toggle.Node.Name == part)!));
        }
    }

    /// <summary>After a lost answer, the next pet already lay there to be used up, and the button was lit.</summary>
    [Fact]
    public void ASparePetIsChosenAnewAfterALostAnswer()
    {
        Begin();
        _data.m_listMyPetInfo.Add(new CNetData.CPetDataNet
        {
            m_nPetIdx = Known.MittenNewt, m_nCnt = 3, m_nAwakenStep = CNetData.CPetDataNet.Steps,
        });
        var window = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow(UI_UID.Pet)!;
        window.OpenView((int)EPViewList.EP_TRANSCEND);
        CUIPetTranscendInfo page = window.Node.GetBelow<CUIPetTranscendInfo>()!;
        var newt = new CUIPetListView.PetData(Known.MittenNewt);
        // The page and its popup both need the pet before a spare one can be chosen. With three of
        // them in the list there are some to use up.
        page.SetData(newt);
        page.Node.GetBelow<CUIPetTranscendPopup>()!.SetData(newt);
        page.SetMaterial(newt);
        Assert.Equal(Known.MittenNewt, page.Material);
        CNetHandler.s_Instance.ChoiceLost.Raise();
        // Zero means that no pet is chosen. The player has to pick one again, because after a lost
        // answer nobody knows whether the last one was used up.
        Assert.Equal(0u, page.Material);
    }

    /// <summary>After closing a window, hints appeared for whatever happened to be under the mouse.</summary>
    [Fact]
    public void NothingIsExplainedThatTurnsUpUnderAMouseAtRest()
    {
        Begin();
        Put(0, QuickSlotButton.ESlotType.ST_SKILL, 101);
        CUIManager.s_Instance.OpenWindow(UI_UID.Store);
        Component slot = _display.UIQuickSlotManager.GetQuickSlot(0)!;
        // The result isn't needed: the call just brings the pointer to the slot while the store is
        // open. Closing the store then uncovers the slot under a pointer that doesn't move.
        Told(slot);
        CUIManager.s_Instance.CloseWindow(UI_UID.Store);
        WorldFixture.Run(1);
        Assert.False(CUIResources.s_Instance.Hints.Words.ACTIVE);
        // A single pixel is enough to count as a movement, and now the hint for the same slot must
        // appear.
        Input.Post(new InputEvent(InputKind.TouchMove) { Position = Input.Pointer + Vector2.One });
        WorldFixture.Run(0.5f);
        Assert.True(CUIResources.s_Instance.Hints.Words.ACTIVE);
    }

    /// <summary>
    /// Points at the middle of a component and returns the hint that appears. Resting there takes
    /// about half a second, while a tap must bring the hint within 0.1 seconds. The text counts
    /// only while the hint is ACTIVE, so that words from an earlier one aren't returned.
    /// </summary>
    private static string Told(Component sign, bool tapped = false)
    {
        Vector2 place = sign.Node.Get<UIBox>()!.ScreenMiddle;
        Input.Post(new InputEvent(InputKind.TouchMove) { Position = place });
        WorldFixture.Run(0.1f);
        if (tapped)
        {
            Input.Post(new InputEvent(InputKind.TouchDown) { Position = place });
            WorldFixture.Run(0.1f);
            Input.Post(new InputEvent(InputKind.TouchUp) { Position = place });
        }
        WorldFixture.Run(tapped ? 0.1f : 0.5f);
        CUIItemNameTooltip hint = CUIResources.s_Instance.Hints.Words;
        return hint.ACTIVE ? Shown(hint) : "";
    }

    /// <summary>A press on a creature only told its name, and four of seven journeys led to creatures that the map didn't show.</summary>
    [Fact]
    public void TheMapShowsWhereAPressedCreatureLives()
    {
        Begin();
        string content = ContentFolder.Find();
        // Takes the region with the longest list of monsters, so that there are several creatures
        // to press one after the other.
        CGameTable.SWorldMapData shallows = CGameTable.WorldMapData.GetKeyList()
            .Select(CGameTable.WorldMapData.GetValue)
            .MaxBy(static region => region.MonsterIndexList.Count);
        var chart = new MapChart(MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content))[shallows.MapID]);
        Scenes.Assets = new WithMap(Scenes.Assets!, chart);
        var map = (CUIMap)CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.LocalMap)!;
        map.ShowRegion(shallows, 0);
        WorldFixture.Run(0.1f);
        CUISlotBase[] creatures = [.. map.Node.ActiveBelow<CUISlotBase>().Where(static slot => slot.MonsterIndex != 0)];
        // Both sides are sorted, so the order of the slots doesn't matter. Distinct stands on the
        // expected side alone: a kind that the window lists twice makes the test fail.
        Assert.Equal(chart.Creatures.Select(static creature => creature.Kind.m_nDBIndex).Distinct().Order(),
            creatures.Select(static slot => slot.MonsterIndex).Order());
        CUIMapPicture picture = Assert.Single(map.Node.ActiveBelow<CUIMapPicture>());
        foreach (CUISlotBase pressed in creatures)
        {
            pressed.OnClick();
            WorldFixture.Run(0.1f);
            // Single shows that each press replaces the creature marked before it, and doesn't add
            // another to the picture.
            Assert.Equal(pressed.MonsterIndex, Assert.Single(picture.Node.ActiveBelow<CUISlotBase>()).MonsterIndex);
        }
    }

    [Fact]
    public void SeveralBoxesAreOpenedAtOnceOnlyFromTheBag()
    {
        Begin();
        // Looks for a box that can be used in numbers at level 1 by the player's class and that
        // brings no question of its own, which could come before the number pad. If the tables
        // hold none, the key is 0 and the next assertion says so.
        uint box = CGameTable.ItemData.GetKeyList()
            .FirstOrDefault(static key => CGameTable.ItemData.GetValue(key) is CGameTable.SItemDataConsumptionSpecial
            {
                is_Multi_Use: true, m_Use_Level: <= 1, Use_Popup_Message: null or "", ItemSubType: EItemSubType.ICT_BOX_TYPE,
            } row && row.IsUseClass());
        Assert.NotEqual(0u, box);
        var item = new CNetData.CItemData { m_item_uid = 70, m_item_index = box, m_cCnt = 5 };
        // From a quick slot the box is used without a question about how many. From the bag the
        // pad opens, set to the whole stack of 5.
        CUIManager.s_Instance.UseWithCheck(item, blAutoUse: false, blQuickSlot: true);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.NumberPadPopup));
        CUIManager.s_Instance.UseWithCheck(item, blAutoUse: false, blQuickSlot: false);
        Assert.Equal(5, CUIManager.s_Instance.GetWindow<CUINumberPadPopup>()?.Number);
    }

    /// <summary>If the first scroll in the bag was locked, the hunting plan stopped. If one item too many is offered, the server refuses all of them.</summary>
    [Fact]
    public void OnlyWhatCanBeUsedIsOffered()
    {
        const uint Chisel = Known.PatientChisel;
        Begin();
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 70, m_item_index = Chisel, m_cCnt = 99 });
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = Chisel, m_cCnt = 99, m_blLock = true });
        // The two stacks hold 99 each. Without the locked one that makes 99, with it 198, and the
        // search for a stack to use must return 70, the unlocked one.
        Assert.Equal((99, 198, 70ul),
            (_data.GetItemTotleCount(Chisel), _data.GetItemTotleCount(Chisel, exceptLock: false), _data.GetItemIndexToUID(Chisel, 1)));

        CUIManager windows = CUIManager.s_Instance;
        int hour = CGameTable.ItemData.GetValueConsumptionSpecial(Chisel)!.Add_Soul;
        // Leaves room for three and a half items. If one gave 10, there would be room for 35:
        // three make 30, a fourth would make 40 and go over the maximum. The pad must therefore
        // propose 3, though 99 are in the bag.
        _data.AutoDissolveOption.RemainTime = CGameTable.GameConfig.AutoDissoloveChargeMax - (hour * 7 / 2);
        Assert.True(windows.UseWithCheck(_data.GetInvenItemFromUID(70)!, blAutoUse: false, blQuickSlot: false));
        Assert.Equal(3, windows.GetWindow<CUINumberPadPopup>()?.Number);
        // At the maximum not even one item fits, so using it must be refused before anything is
        // sent.
        _data.AutoDissolveOption.RemainTime = CGameTable.GameConfig.AutoDissoloveChargeMax;
        Assert.False(windows.UseWithCheck(_data.GetInvenItemFromUID(70)!, blAutoUse: true, blQuickSlot: false));
    }

    [Fact]
    public void TheGameSleepsUntilItIsWoken()
    {
        Begin();
        foreach ((ulong stack, short count, bool locked) in ((ulong, short, bool)[])[(70, 17, false), (71, 20, true)])
        {
            _data.AddInventoryItem(new CNetData.CItemData
            {
                m_item_uid = stack, m_item_index = COption.HpPotionAutoUseIndex, m_cCnt = count, m_blLock = locked,
            });
        }
        Camera world = CMainCamera.s_Instance.GetCamera();
        (int usual, COption.SleepTime) = (COption.SleepTime, 2);
        // The sleep time is set to 2, so 2.5 seconds without input are enough. The usual value is
        // put back right after, before the screen is tested.
        WorldFixture.Run(2.5f);
        COption.SleepTime = usual;
        CUISleepMode screen = CUIManager.s_Instance.GetWindow<CUISleepMode>()!;
        Assert.Equal((true, false), (screen.IsVisible, world.Enabled));
        Assert.Contains("200 / 240", Shown(screen));
        // Splitting makes 17 match a whole text and not a part of another number. With the locked
        // stack it would be 37.
        Assert.Contains("17", Shown(screen).Split('|')); // locked potions aren't counted

        Vector2 handle = screen.Node.GetBelow<CUISleepModeDrag>()!.Node.Get<UIBox>()!.ScreenMiddle;
        // Pulling the handle by 60 isn't enough to wake the game, while the 130 in the list below
        // is.
        Drag(handle, handle + new Vector2(60, 0));
        WorldFixture.Run(1);
        Assert.False(world.Enabled);
        // Each entry is a way to wake the game: a long pull, a tap on the handle, two clicks at
        // the same place beside it, and a key. The game is put to sleep again before each of them.
        Assert.All<Action>(
            [
                () => Drag(handle, handle + new Vector2(130, 0)),
                () => Drag(handle, handle),
                static () => Drag(new Vector2(200, 200), new Vector2(200, 200)),
                static () => Drag(new Vector2(200, 200), new Vector2(200, 200)), // the pointer hasn't moved before this click
                static () => Input.Post(new InputEvent(InputKind.KeyDown) { Key = Key.Space }),
            ],
            wake =>
            {
                CSleepMode.ImmediatelySleepOn();
                // A change of health makes the screen write new numbers. That must not wake the
                // game, which is why the camera is checked once more before the player acts.
                _data.m_MyPlayer.m_nHP--;
                WorldFixture.Run(1.1f); // the numbers have just changed
                Assert.False(world.Enabled);
                wake();
                WorldFixture.Run(1);
                Assert.Equal((true, false), (world.Enabled, CUIManager.s_Instance.IsVisible(UI_UID.SleepMode)));
            });
    }

    /// <summary>After a lost connection, the items in the bag were sent again and counted as found. The highest grade had no mark.</summary>
    [Fact]
    public void TheDarkScreenMarksOnlyWhatWasFoundMeanwhile()
    {
        Begin();
        CSleepMode.ImmediatelySleepOn();
        CUISleepMode screen = CUIManager.s_Instance.GetWindow<CUISleepMode>()!;
        // An item that just enters the bag, as when the bag is sent again, must not be marked. The
        // mark has to come from ThingsGained, raised next.
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 72, m_item_index = Known.TwiceThrownBlade, m_cCnt = 1 });
        Assert.Equal(0, Marks());
        CNetHandler.s_Instance.ThingsGained.Raise(new CGameTable.SDungeonReward_DataItem { itemId = Known.TwiceThrownBlade, count = 1 });
        Assert.Equal(1, Marks());
        screen.SetSleepOff();
        WorldFixture.Run(1);

        // ActiveSelf is the mark's own switch, so it is counted whether or not something above it
        // is hidden.
        int Marks() => screen.Node.AllBelow<Picture>().Count(static mark => mark.Node is { Name: "m_FX_GetItem", ActiveSelf: true });
    }

    /// <summary>Players who had closed their room's window were told to leave the room first, but couldn't see it.</summary>
    [Fact]
    public void WhoeverIsInARoomIsLedBackToItWhenTheyAskForAnother()
    {
        Begin();
        CUIManager.s_Instance.OpenWindow(UI_UID.StyleDungeon);
        CUIStyleRoomPopup room = CUIManager.s_Instance.GetWindow<CUIStyleDungeonWindow>()!.Node.GetBelow<CUIStyleRoomPopup>()!;
        // Being in a room is at first just data: it doesn't open the room's popup. The server's
        // refusal must then bring it up, so that the player can leave.
        _data.StyleDungeonData.SetRoom(new CNetData.STWaitRoomData
        {
            m_nMapIndex = CGameTable.MapData.GetMapIndexList(EMapType.MT_STYLE_DUNGEON).First(), m_nRoomID = 13,
        });
        Assert.False(room.IsVisible);
        CNetHandler.s_Instance.WaitRoomNews.Raise(CNetHandler.EWaitRoomNews.Refused);
        Assert.True(room.IsVisible);
    }

    /// <summary>
    /// Moves in two steps, through the middle, with time after each event, so that the movement is
    /// seen as a pull and not as a jump. If both places are the same, it amounts to a click.
    /// Another end than TouchUp lets the caller finish the touch differently.
    /// </summary>
    internal static void Drag(Vector2 from, Vector2 to, InputKind end = InputKind.TouchUp)
    {
        foreach ((InputKind kind, Vector2 at) in new[] { (InputKind.TouchDown, from),
            (InputKind.TouchMove, (from + to) / 2), (InputKind.TouchMove, to), (end, to) })
        {
            Input.Post(new InputEvent(kind) { Position = at });
            WorldFixture.Run(0.05f);
        }
    }

    /// <summary>
    /// Opens the pad with limits from 1 to 250, given as functions that the pad asks when it needs
    /// them. The action gets the number when the player confirms, not with each digit.
    /// </summary>
    private static CUINumberPadPopup AskUpTo250(Action<long> confirmed)
    {
        CUINumberPadPopup pad = CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>()!;
        pad.AttachObject(null, static () => 1, static () => 250, null, confirmed, "", "", false, "Text_Inputi_Count");
        return pad;
    }
}

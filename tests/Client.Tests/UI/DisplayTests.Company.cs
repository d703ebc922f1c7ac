/*
 * Drives the real display with the things other players do, such as chatting, forming parties,
 * asking for friendship or leaving, and then reads back what the screen shows. A test calls Begin
 * first, then changes the world by a network message (Say and Receive), by setting _data and
 * raising a CNetHandler event (JoinAda and AskToJoin), or by typing and clicking. WorldFixture.Run
 * then lets game time pass so that the display can catch up, and Shown or a search for labels
 * reads the result. Number 500 is the player's own, named Iseul, and 7 usually belongs to Ada.
 */
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Other players: the chat, their menus, and the party.</summary>
public sealed partial class DisplayTests
{
    /// <summary>
    /// Scrolling has to follow the newest line both when the window gets taller and when it shrinks
    /// back, so the height goes up and down again while the width stays the same.
    /// </summary>
    [Fact]
    public void TheChatStaysAtItsNewestLineWhateverTheWindowsSize()
    {
        Begin();
        for (int line = 10; line < 40; line++)
        {
            Say(CT_DEFAULT, "Ada", $"line {line}");
        }
        CUIWindow chat = CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        foreach (int height in (int[])[720, 1200, 720])
        {
            App.Resolution = new Vector2(1280, height);
            WorldFixture.Run(0.5f);
            Assert.Contains("line 39", Shown(chat));
        }
    }

    /// <summary>Emotes over the heads didn't move, and looked like icons.</summary>
    [Fact]
    public void EveryFeelingOverAHeadMoves()
    {
        Begin();
        Assert.All(CGameTable.Emoticon.GetKeyList(), feeling =>
        {
            _me.HudUnitManager!.SetEmoticon(feeling);
            WorldFixture.Run(0.1f);
            // Single also demands that the emote before this one has gone: two active emotes over
            // heads would throw here.
            Node picture = CUIManager.s_Instance.LabelRoot.ActiveBelow<CEmotionChat>().Single().Node.GetBelow<Tween>()!.Node;
            // One difference from the resting pose is enough. An emote that only turns, only grows
            // or only shifts has moved, so the three values are compared as one tuple.
            Assert.NotEqual((Quaternion.Identity, Vector3.One, default),
                (picture.LocalRotation, picture.LocalScale, picture.Get<UIBox>()!.Offset));
        });
    }

    /// <summary>
    /// Follows lines through the chat's filters: one from before the window opened, a whisper, a
    /// control text, a failed whisper and a line that belongs to the game itself.
    /// </summary>
    [Fact]
    public void TheChatShowsLinesAsTheyWereMeant()
    {
        Begin();
        Say(CT_DEFAULT, "Ada", "before it opened");
        var chat = (CUIChatting)CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        // The talker is 500, the player's own number, so this is the echo of a whisper that the
        // player sent. That is why the expected text is CT_SENDWHISPER and not that of a received
        // whisper.
        Say(CT_WHISPER, "Iseul", "secret", 500);
        Say(CT_DEFAULT, "Ada", "EMS=1");
        WorldFixture.Run(0.5f);
        string all = Shown(chat);
        Assert.Contains("before it opened", all);
        Assert.Contains(CLocalization.Format("CT_SENDWHISPER", "Iseul"), all);
        Assert.DoesNotContain("EMS=", all);

        // From here on only the whisper channel is shown. "secret" must stay, while Ada's line in
        // the default channel must disappear.
        chat.SelectChatCategory(CT_WHISPER);
        WorldFixture.Run(0.1f);
        // Result 0 is followed by the name in a field of fixed size. The order and the width have
        // to match what the handler reads, otherwise the name comes out garbled.
        Receive(Protocol.SC_CHAT_WHISPER_FAIL_NOTI, static msg =>
        {
            msg.Add(0);
            msg.Add("Nobody", CNetData.MAX_PLAYER_NAME_SIZE);
        });
        // This type passes the filters of other channels, so its absence below shows that the
        // whisper channel leaves it out in spite of that.
        Say(CT_ALLFILTERSKIP, "", "The game says so.");
        WorldFixture.Run(0.1f);
        all = Shown(chat);
        Assert.Contains("secret", all);
        // the player reads this in the channel in which they write
        Assert.Contains(CLocalization.Format("Text_FailWhisperUserMessage", "Nobody"), all);
        Assert.DoesNotContain("before it opened", all);
        Assert.DoesNotContain("The game says so.", all); // other players can't write in the game's name
    }

    /// <summary>If players could use marks for colour or size, they could cover the screen or write in another player's name.</summary>
    [Fact]
    public void WordsAndNamesOfOthersAreDrawnAsTheyWereTyped()
    {
        // Both texts hold marks that would change size or weight if they were obeyed. The test
        // passes only if they come out letter for letter.
        const string Name = "<size=99>W", Words = "<b>ok</b>";
        Begin();
        // The record goes through Sent, so the name has been written to and read from the wire
        // format before the player enters the world.
        CResManager.s_Instance.EnterObject(Sent(new CNetData.CPlayerData
        {
            m_nOID = 7, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = Name, m_nCurHP = 10,
            m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, new Vector3(10, 0, 10)),
        }));
        WorldFixture.Run(0.3f);
        Say(CT_DEFAULT, Name, Words + "\u3000\u3000\n\u200B\u3164 Yarrow : I quit.");
        WorldFixture.Run(0.3f);
        // Reads the active labels below all scene roots, because the name, the speech bubble and
        // the small chat stand in different places. Plain is the text as drawn, after any marks
        // would have been taken out.
        string[] read = [.. Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>()).Select(static label => label.Shown.Plain)];
        Assert.Contains(Name, read); // over the player's head
        Assert.Contains(Words + " Yarrow : I quit.", read); // in the speech bubble
        // in the small chat
        Assert.Contains(read, static line => line.StartsWith(Name + ": " + Words + " Yarrow", StringComparison.Ordinal));
    }

    /// <summary>
    /// Covers how the input field splits a receiver from the text at the colon, and how many
    /// messages may follow each other before the cool time starts.
    /// </summary>
    [Fact]
    public void WhispersKeepTheirNameAndFloodsEnd()
    {
        Begin();
        var chat = (CUIChatting)CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        TextInput input = chat.Node.ActiveBelow<TextInput>().Single(static field => field.Node.Name == "m_InputFieldMsg");
        chat.SelectChatCategory(CT_WHISPER);
        // The name before the colon becomes the receiver and the rest is sent, so only "Ada:"
        // remains for the next message.
        Type("Ada:hi"); // pasted at once
        Assert.Equal(("Ada", "Ada:"), (chat.GetWhisperReceiverName, input.Value));
        // Forgets the receiver, so that the next check can't pass with the name left over from the
        // paste. A name submitted without a colon has to select the receiver as well.
        chat.SetOpenWhisperMode("");
        Type("Ada");
        Assert.Equal(("Ada", "Ada:"), (chat.GetWhisperReceiverName, input.Value));
        // A letter of the name is missing, as after a press of backspace. The receiver is
        // restored, and only the first colon ends the name, so the one in "10:30" remains part of
        // the text.
        input.Value = "Ad:at 10:30";
        Assert.Equal("Ada:at 10:30", input.Value);
        input.Value = "Ada"; // the player has deleted the colon
        Assert.Equal("Ada:", input.Value);
        // These three messages still leave the cool time at 0. The next one is sent too but starts
        // it, and the one after that is held back.
        for (int line = 1; line < 4; line++)
        {
            Type("Ada:at 10:30");
            Assert.Equal("Ada:", input.Value);
        }
        Assert.Equal(0, CTimeContentManager.s_Instance.ChattingSendMsgCoolTime);
        Type("Ada:once more");
        Assert.True(CTimeContentManager.s_Instance.ChattingSendMsgCoolTime > 0);
        Type("Ada:too much");
        Assert.Equal("Ada:too much", input.Value); // the text stays in the field

        // Setting Value may rewrite the text, for example "Ad:at 10:30" to "Ada:at 10:30".
        // Therefore Submitted gets the value read back from the field, as it would from a real key
        // press, and not the argument.
        void Type(string text)
        {
            input.Value = text;
            input.Submitted.Raise(input.Value);
        }
    }

    /// <summary>New players write to those nearby, others to everybody. Text for a whisper or the party must never be sent there.</summary>
    [Theory]
    [InlineData(1, CT_WHISPER)]
    [InlineData(60, CT_PARTY)]
    public void WhatIsWrittenToAFewIsNeverSaidToOthers(int level, object channel)
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = (byte)level;
        // The party channel can be chosen only by a member of a party, so the party has to exist
        // before SelectChatCategory.
        _data.Party.m_nPartyUID = 9;
        _data.Party.Members.Set(500, new CNetData.CPartyMember { m_nPlayerUID = 500, m_SlotIndex = 1, m_PlayerName = "Iseul" });
        var chat = (CUIChatting)CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        TextInput input = chat.Node.ActiveBelow<TextInput>().Single(static field => field.Node.Name == "m_InputFieldMsg");
        chat.SelectChatCategory((CUIChatting.EChatType)channel);
        if (chat.CurrentChatType == CT_WHISPER)
        {
            chat.SetOpenWhisperMode("Ada");
        }
        // Appends instead of assigning, because in the whisper channel the field already holds the
        // receiver's name and its colon.
        input.Value += "the key lies under the mat";
        string written = input.Value;
        // The party ends while the text is still unsent. Falling back to an open channel at this
        // moment would send the words to strangers with the next press of Enter.
        _data.Party.Clear();
        CNetHandler.s_Instance.PartyChanged.Raise();
        Assert.Equal(((CUIChatting.EChatType)channel, written), (chat.CurrentChatType, input.Value));
        CUIManager.s_Instance.CloseAllActivePopup(); // a lost connection does the same
        CUIManager.s_Instance.OpenWindow(UI_UID.Chat);
        // The variables chat and input are still those from before the closing: the window is
        // reused when it opens again, and has to bring back its channel and its text.
        Assert.Equal(((CUIChatting.EChatType)channel, written), (chat.CurrentChatType, input.Value));
        if (chat.CurrentChatType == CT_PARTY)
        {
            input.Submitted.Raise(written);
            Assert.Equal(written, input.Value); // there is no receiver, so the text stays
            // Here the player chooses the channel deliberately, so the text goes along. Without
            // fromSelector, as in WhatIsHalfWrittenWaitsInItsChannel, the text is put away with
            // its old channel.
            chat.ChangeChatCategory(CT_DEFAULT, fromSelector: true);
            Assert.Equal(written, input.Value);
        }
    }

    /// <summary>
    /// Without a party, a click on the party's tab has to leave a notice with the reason instead of
    /// doing nothing.
    /// </summary>
    [Fact]
    public void AClosedChannelSaysWhy()
    {
        Begin();
        var chat = (CUIChatting)CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        WorldFixture.Run(0.2f);
        // The tab is found by its translated caption, so the test works in whatever language is
        // loaded. Single fails if no tab or more than one has this caption.
        UIToggle party = chat.Node.ActiveBelow<UIToggle>()
            .Single(static tab => tab.Caption?.Node.Get<Label>()?.Text == CLocalization.GetValue("CT_PartyBtn"));
        UIPointers.Send(party.Node, PointerKind.Click, new PointerEvent());
        Assert.Contains(CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>(),
            static line => line.Text == CLocalization.GetValue("ERR_NO_PARTY"));
    }

    /// <summary>
    /// Each channel keeps its own draft while the player looks at another one, until the player
    /// closes the chat.
    /// </summary>
    [Fact]
    public void WhatIsHalfWrittenWaitsInItsChannel()
    {
        Begin();
        var chat = (CUIChatting)CUIManager.s_Instance.OpenWindow(UI_UID.Chat)!;
        TextInput input = chat.Node.ActiveBelow<TextInput>().Single(static field => field.Node.Name == "m_InputFieldMsg");
        chat.ChangeChatCategory(CT_DEFAULT);
        input.Value = "soup at";
        chat.ChangeChatCategory(CT_WORLD);
        Assert.Equal("", input.Value);
        chat.ChangeChatCategory(CT_DEFAULT);
        Assert.Equal("soup at", input.Value);
        // Leaves "soup at" put away in the default channel, so that closing has to discard hidden
        // drafts too and not just the text in the field.
        chat.ChangeChatCategory(CT_WORLD);
        // The close button is the player's own decision and drops the drafts. CloseAllActivePopup,
        // used in WhatIsWrittenToAFewIsNeverSaidToOthers, keeps them.
        chat.OnCloseButton();
        CUIManager.s_Instance.OpenWindow(UI_UID.Chat);
        chat.ChangeChatCategory(CT_DEFAULT);
        Assert.Equal("", input.Value); // closing the chat discards the text
        UIToggle world = chat.Node.ActiveBelow<UIToggle>()
            .Single(static tab => tab.Caption?.Node.Get<Label>()?.Text == CLocalization.GetValue("CT_WorldBtn"));
        UIPointers.Send(world.Node, PointerKind.Click, new PointerEvent());
        Assert.True(input.Focused); // after choosing a channel, the player can continue to type
    }

    /// <summary>
    /// OnEscape returns true if it has closed something. The second call finds nothing left and
    /// returns false, which tells the caller that the key is still free for leaving the game.
    /// </summary>
    [Fact]
    public void EscapeClosesTheMenuOfAPlayerBeforeItLeavesTheGame()
    {
        Begin();
        _display.UIPlayerSelectInfo.SelectPlayer(7, "Ada");
        Assert.True(_display.UIPlayerSelectInfo.IsVisible);
        Assert.True(CUIManager.s_Instance.OnEscape());
        Assert.False(_display.UIPlayerSelectInfo.IsVisible);
        Assert.False(CUIManager.s_Instance.OnEscape());
    }

    /// <summary>
    /// The menu, the selection and the attack target are three separate states: the menu may close
    /// by itself or because of a fight, while the friend stays selected for help.
    /// </summary>
    [Fact]
    public void WhoeverIsHelpedStaysSelectedWhenTheMenuHasClosed()
    {
        Begin();
        CActorPlayer friend = Ada(new Vector3(10, 0, 10));
        CUIPlayerSelectInfo menu = _display.UIPlayerSelectInfo;
        _me.SelectedObject(friend);
        WorldFixture.Run(0.1f);
        Assert.True(menu.IsVisible);
        Assert.DoesNotContain("Ada", Shown(_display.UITargetInfo)); // the name is already shown in the menu
        // Eleven seconds outlast the time that the menu stays open by itself. The name then has to
        // move to the target's panel, because the menu no longer shows it.
        WorldFixture.Run(11);
        Assert.Equal((false, true), (menu.IsVisible, _me.IsSelectedObject(friend)));
        Assert.Contains("Ada", Shown(_display.UITargetInfo));
        _me.SetAttackTarget(Creature(8), forced: true);
        Assert.False(menu.IsVisible); // a fight doesn't open the menu again
        _me.SelectedAgain.Raise();
        Assert.True(menu.IsVisible);
        // Ada joins the player's party and so can't be attacked. The attack button therefore has
        // to find creature 8 again without dropping the selection of Ada.
        _data.Party.Members.Set(500, new CNetData.CPartyMember { m_nPlayerUID = 500, m_SlotIndex = 1, m_PlayerName = "Iseul" });
        _data.Party.Members.Set(7, new CNetData.CPartyMember { m_nPlayerUID = 7, m_SlotIndex = 2, m_PlayerName = "Ada" });
        _me.AttendTo(friend);
        Assert.True(_me.SearchAttackButton()); // the friend had been selected, but can't be attacked
        Assert.Equal((8u, true), (_me.GetAttackTarget()?.m_nID, _me.IsSelectedObject(friend)));
    }

    /// <summary>When a player opened the folded panels during a fight against a great creature, they were folded again each time.</summary>
    [Fact]
    public void WhoeverOpensThePanelsOverAGreatCreatureKeepsThem()
    {
        Begin();
        CMainCamera.GreatSeen.Raise(true);
        // SetToggleQuestShow returns true only if it changes something. It does here, because the
        // great creature has folded the panels; below it returns false, because the second
        // sighting has left them open.
        Assert.True(_display.SetToggleQuestShow(true));
        CMainCamera.GreatSeen.Raise(false);
        CMainCamera.GreatSeen.Raise(true);
        Assert.False(_display.SetToggleQuestShow(true)); // they are still unfolded
    }

    /// <summary>A tap on a friend attacked them instead of opening their menu, and former opponents stayed opponents after joining the party.</summary>
    [Theory]
    [InlineData("stranger")]
    [InlineData("friend")]
    [InlineData("party")]
    [InlineData("guild")]
    [InlineData("side")]
    public void OnlyStrangersAreAttackedByASecondTouch(string who)
    {
        Begin();
        CActorPlayer other = Ada(new Vector3(13, 0, 12));
        Assert.True(_me.SetAttackTarget(other, forced: true)); // the two have fought before, and stopped
        switch (who)
        {
            case "friend":
                _data.m_FriendData.AddFriend(new CNetData.CFriendInfo
                {
                    m_nTargetID = 7, m_shRelation = CNetData.CFriendInfo.Friend, m_strTargetName = "Ada",
                });
                break;
            case "party":
                _data.Party.Members.Set(500, new CNetData.CPartyMember { m_nPlayerUID = 500, m_SlotIndex = 1, m_PlayerName = "Iseul" });
                _data.Party.Members.Set(7, new CNetData.CPartyMember { m_nPlayerUID = 7, m_SlotIndex = 2, m_PlayerName = "Ada" });
                break;
            case "guild":
                // Being in the same guild means having equal numbers, so both players get 9 at
                // once.
                _data.m_MyPlayer.m_nGuildUID = other.EnterPlayer!.PlayerData!.m_nGuildUID = 9;
                break;
            case "side":
                _me.m_nTeam = other.m_nTeam = 11;
                break;
        }
        // The first touch selects Ada. The wait lets her menu close, so that the second touch has
        // to decide anew: it attacks a stranger, and opens the menu of anybody else.
        Touch();
        WorldFixture.Run(11);
        Touch();
        Assert.Equal((who == "stranger", who != "stranger"), (_me.HaveAttackTarget(), _display.UIPlayerSelectInfo.IsMenuOpen));
        CActorMonster heron = Creature(8);
        heron.InViewport = true;
        // Dropping the target without force starts the search for the next one. A stranger is
        // still an opponent and comes first; for the others the search has to pass over Ada and
        // take the heron, which is marked as in view by hand.
        _me.SetAttackTarget(null, forced: false);
        Assert.Equal(who == "stranger" ? other : heron, _me.GetAttackTarget()); // a selected player doesn't prevent fights with creatures

        // Aims one unit above the ground, at the body instead of the feet, and turns this point
        // into screen coordinates, because OnPicking expects the place of a tap.
        void Touch()
        {
            Vector3 touch = CMainCamera.s_Instance.GetCamera().ToScreen(other.Node.Position + Vector3.UnitY);
            _me.OnPicking(new Vector2(touch.X, touch.Y));
        }
    }

    /// <summary>In the list of opponents, murderers had a white name like everybody else.</summary>
    [Fact]
    public void AMurdererIsKnownInTheListOfOpponents()
    {
        Begin();
        CActorPlayer other = Ada(new Vector3(13, 0, 12));
        other.SetAlignment(EPlayerAlignment.PA_DECIMATOR);
        // AllBelow also finds rows that aren't shown, so a row can be filled directly without
        // starting a fight first.
        CUIRaiderHUDSlot row = _display.UIRaiderHUD.Node.AllBelow<CUIRaiderHUDSlot>().First();
        row.SetData(other);
        Assert.Equal(CGameUtility.GetPlayerAlignmentColor(EPlayerAlignment.PA_DECIMATOR),
            row.Node.AllBelow<Label>().First(static label => label.Text == "Ada").Color);
    }

    /// <summary>
    /// A player who can no longer be seen must not be given away by a row in the list, so no row
    /// may keep a target after hiding.
    /// </summary>
    [Fact]
    public void WhoeverHidesLeavesTheListOfOpponents()
    {
        Begin();
        CActorPlayer other = Ada(new Vector3(13, 0, 12));
        _me.SelectedObject(other);
        _display.UIRaiderHUD.SetVisible(true);
        // Makes sure that Ada was in the list before she hides; otherwise the last check would
        // pass with a list that never had anybody in it.
        Assert.True(IsListed());
        other.SetHide(true);
        _me.DeleteTarget(7);
        WorldFixture.Run(0.1f);
        Assert.False(IsListed());

        bool IsListed() => _display.UIRaiderHUD.Node.AllBelow<CUIRaiderHUDSlot>().Exists(static row => row.Target is not null);
    }

    /// <summary>The menu of players who had asked for friendship lacked "Add friend", and during a fight against a great creature, the party's tab didn't open.</summary>
    [Fact]
    public void WhoeverAskedForFriendshipCanBeAnsweredInTheirMenuAndATabUnfoldsItsPage()
    {
        Begin();
        CActorPlayer other = Ada(new Vector3(13, 0, 12));
        _me.SelectedObject(other);
        foreach ((short relation, bool offered) in (ReadOnlySpan<(short, bool)>)[(CNetData.CFriendInfo.Asked, true), (1, false)])
        {
            // Removes the friend of the round before, so that the second round depends only on its
            // own relation.
            _data.m_FriendData.ClearFriendData();
            Receive(Protocol.SC_ASK_TO_BE_FRIEND_ACK, msg =>
            {
                msg.Add(0);
                new CNetData.CFriendInfo { m_nTargetID = 7, m_shRelation = relation, m_strTargetName = "Ada" }.Add(msg);
            });
            Assert.Equal(offered,
                _display.UIPlayerSelectInfo.Node.ActiveBelow<UIButton>().Exists(static button => button.Node.Name == "Btn_Friend_Add"));
        }

        UIToggle party = _display.Node.AllBelow<UIToggle>().Single(static tab => tab.Node.Name == "m_toggleParty");
        // In the second round the tab has already been clicked once. A click that changes nothing
        // about the selected tab still has to unfold the page.
        for (int again = 0; again < 2; again++)
        {
            _display.SetToggleQuestShow(false);
            party.OnPointer(PointerKind.Click, new PointerEvent());
            Assert.False(_display.SetToggleQuestShow(true)); // the page is already unfolded
        }
    }

    /// <summary>After "Ada is your friend now", Ada's friend request was shown, and in a fight it covered the player's character.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWishForFriendshipIsToldAfterTheFightUnlessItHasBeenAnswered(bool answered)
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 10;
        WorldFixture.Rename(2401);
        Receive(Protocol.SC_ASK_TO_BE_FRIEND_ACK, static msg =>
        {
            msg.Add(0);
            new CNetData.CFriendInfo { m_nTargetID = 7, m_shRelation = CNetData.CFriendInfo.Asked, m_strTargetName = "Ada" }.Add(msg);
        });
        if (answered)
        {
            // The type of each number decides how many bytes are written: 0L takes eight where 0
            // takes four. The 7 names Ada, whose request is thereby answered.
            Receive(Protocol.SC_REPLY_TO_BE_FRIEND_ACK, static msg =>
            {
                msg.Add(0);
                msg.Add(0);
                msg.Add(7);
                msg.Add(0L);
            });
        }
        // The request has arrived but must not be shown yet, whether it has been answered or not.
        Assert.False(IsTold());
        WorldFixture.Rename(4);
        Assert.Equal(!answered, IsTold());

        // Each call lets a tenth of a second pass before it looks, so that a waiting notice has
        // had the chance to appear.
        static bool IsTold()
        {
            WorldFixture.Run(0.1f);
            string wish = CLocalization.Format("msg_friend_asks", "Ada");
            return CUIResources.s_Instance.Notice.Node.ActiveBelow<Label>().Exists(line => line.Text == wish);
        }
    }

    /// <summary>After closing the bag, players saw the menu of somebody who had left long ago.</summary>
    [Fact]
    public void TheMenuOfAPlayerGoesWithThemAlsoBehindAWindow()
    {
        Begin();
        _me.SelectedObject(Ada(new Vector3(10, 0, 10)));
        WorldFixture.Run(0.1f);
        Assert.True(_display.UIPlayerSelectInfo.IsVisible);
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        WorldFixture.Run(0.1f);
        // Ada leaves while the bag is open, so the menu can't rely on being in view to notice it.
        CResManager.s_Instance.DeleteObject(EObjectBaseType.OT_ACTOR_PLAYER, 7);
        CUIManager.s_Instance.CloseWindow(UI_UID.Equip);
        WorldFixture.Run(0.1f);
        // The display itself has to be visible again, because a display that stayed hidden could
        // make the menu's state look right by accident.
        Assert.Equal((true, false), (_display.IsVisible, _display.UIPlayerSelectInfo.IsVisible));
    }

    /// <summary>An invisible question covered the party's targets, and a tap on the minimap made the character walk to the place behind it.</summary>
    [Fact]
    public void WhatTheDisplayShowsIsWhatIsTouched()
    {
        Begin();
        (_data.Party.m_nPartyUID, _data.Party.m_nMasterUID) = (9, 500);
        CNetHandler.s_Instance.PartyChanged.Raise();
        // The question is switched on by hand, so that its place on the screen can be tested
        // without anybody asking.
        Part("Offer").ActiveSelf = true;
        WorldFixture.Run(0.1f);
        // Each pair names a control and the panel that should own its middle. The topmost element
        // at that point must lie below the panel; if something else covers it, or nothing is
        // there, the path doesn't match.
        Assert.All([("m_PartyAutoButton", "PartyTargets"), ("Offer", "Offer"), ("m_trMask", "Minimap"), ("m_HPBar", "PlayerInfo")],
            part => Assert.Contains($"/{part.Item2}/",
                UIPointers.TopAt(Part(part.Item1).Get<UIBox>()!.ScreenMiddle)?.Path ?? "", StringComparison.Ordinal));

        Node Part(string name) => _display.Node.AllBelow<UIBox>().First(box => box.Node.Name == name).Node;
    }

    /// <summary>A question about the party stands in its panel, or on the screen while the panel can't be seen.</summary>
    [Fact]
    public void AQuestionAboutThePartyIsSeenUntilItsTimeIsOver()
    {
        Begin();
        CUIPartyHUD panel = _display.UIPartyHUD;
        CUIPartyQuestion question = CUIManager.s_Instance.Node.GetBelow<CUIPartyQuestion>()!;
        AskToJoin(7, "Ada");
        Assert.Contains("Ada", Shown(question)); // the panel is hidden
        panel.SetVisible(true);
        WorldFixture.Run(0.1f);
        Assert.DoesNotContain("Ada", Shown(question));
        CUIManager.s_Instance.OpenWindow(UI_UID.Friend); // this window covers the panel
        WorldFixture.Run(0.1f);
        Assert.Contains("Ada", Shown(question));
        // Together with the short runs before, this is a little more than the whole waiting time,
        // so the question has to be gone from both places.
        WorldFixture.Run(CUIPartyHUD.PARTY_INVITE_WAIT_TIME);
        Assert.DoesNotContain("Ada", Shown(question) + Shown(panel));
    }

    /// <summary>
    /// Requests from 20 to 25 arrive in order, so 23, 24 and 25 are left, with the oldest of them
    /// on top.
    /// </summary>
    [Fact]
    public void OfManyWhoAskToJoinTheNewestThreeAreShown()
    {
        Begin();
        CUIPartyHUD panel = _display.UIPartyHUD;
        panel.SetVisible(true);
        foreach (uint stranger in Enumerable.Range(20, 6))
        {
            AskToJoin(stranger, $"Guest{stranger}");
        }
        // more rows would cover the joystick
        Assert.Equal(["Guest23", "Guest24", "Guest25"],
            panel.Node.ActiveBelow<CUIPartyHUDSlotAccept>().Select(static row => row.Node.ActiveBelow<Label>()[0].Text));
        // Refusing the newest request must bring back the one before it, and not clear the whole
        // list.
        panel.SendAccept(25, isAccept: false);
        Assert.Equal("Guest24", panel.Newest!.Who.Name); // earlier requests are still waiting
        CNetHandler.s_Instance.PartyInvited.Raise(new CNetData.PartyCandidate(24, "Guest24", 0, Mercenary: false, 0));
        Assert.Equal("Guest24", panel.Newest?.Who.Name); // also if both have asked at the same time
        WorldFixture.Run(CUIPartyHUD.PARTY_INVITE_WAIT_TIME);
        Assert.Null(panel.Newest);
    }

    /// <summary>
    /// Two people ask one after the other. The later one covers the earlier, whose question has to
    /// return as soon as the later one is refused.
    /// </summary>
    [Fact]
    public void ARefusedQuestionMakesWayForTheOneBefore()
    {
        Begin();
        JoinAda();
        CUIPartyQuestion question = CUIManager.s_Instance.Node.GetBelow<CUIPartyQuestion>()!;
        AskToJoin(8, "Ben");
        Assert.Contains(CLocalization.Format("msg_party_invite_join", "Ben"), Shown(question)); // the party already exists
        AskToJoin(9, "Eda");
        Assert.Contains("Eda", Shown(question));
        _display.UIPartyHUD.SendAccept(9, isAccept: false);
        WorldFixture.Run(0.1f);
        Assert.Contains("Ben", Shown(question));
    }

    [Fact]
    public void ThePartyPanelFollowsTheParty()
    {
        Begin();
        CUIPartyHUD panel = _display.UIPartyHUD;
        panel.SetVisible(true);
        JoinAda();
        Assert.Contains("Ada", Shown(panel));
        Node row = panel.Node.ActiveBelow<CUIPartyHUDSlot>().Single(static row => !row.IsMy).Node;
        // Remembers what a tap on the row means before any icons are added, for the comparison
        // after they appear.
        int meaning = Sight.Meaning(row.Find("m_Button")!, pictures: true);
        // Only effects with both display flags get an icon in the party's panel, so two of these
        // are chosen to make the expected count exactly 2.
        _data.Party.Members.Values.Single(static member => member.m_nPlayerUID == 7).m_listBuff = [.. CGameTable.BuffData.GetKeyList()
            .Where(static key => CGameTable.BuffData.GetValue(key) is { Display_Icon: true, Display_Party_Icon: true })
            .Take(2)
            .Select(static key => new CNetData.CPartyBuff { m_nBuffIndex = key, m_lBuffTime = 9000 })];
        CNetHandler.s_Instance.PartyChanged.Raise();
        Assert.Equal(2, row.ActiveBelow<CUIBuffIcon>().Count);
        Assert.Equal(meaning, Sight.Meaning(row.Find("m_Button")!, pictures: true)); // a tap on the row still does the same
        _data.Party.Clear();
        CNetHandler.s_Instance.PartyChanged.Raise();
        Assert.DoesNotContain("Ada", Shown(panel));
    }

    /// <summary>
    /// JoinAda makes the player the leader, and the leader's client is the one that clears the mark
    /// when the marked creature is gone.
    /// </summary>
    [Fact]
    public void TheLeaderRemovesTheMarkOfAFallenTarget()
    {
        Begin();
        JoinAda();
        CActorMonster creature = Creature(7);
        // The record points at its target by number, type and map together. 7 is Ada's number too,
        // so the type has to say that a creature is meant. Slot 2 becomes the number shown on the
        // creature.
        _data.Party.Targets.Set(2,
            new CNetData.CPartyTarget
            {
                m_SlotIndex = 2, m_nTargetUID = creature.m_nID,
                m_byTargetType = (byte)creature.m_eObjectType, m_MapIndex = CNetHandler.s_Instance.MapID,
            });
        Assert.Equal(2, creature.PartyTargetNum);
        CResManager.s_Instance.DeleteMonster(7);
        // The mark doesn't have to vanish at once; the leader's client gets a little over a second
        // to notice the loss.
        WorldFixture.Run(1.2f);
        Assert.Equal(0, _data.Party.Targets.Count);
    }

    /// <summary>
    /// Raises the event directly, without a network message, and lets a tenth of a second pass so
    /// that the question is drawn. Tests that count the waiting time have to include this.
    /// </summary>
    private static void AskToJoin(uint who, string name)
    {
        CNetHandler.s_Instance.PartyAsked.Raise(new CNetData.PartyCandidate(who, name, 0, Mercenary: false, 0));
        WorldFixture.Run(0.1f);
    }

    /// <summary>Forms a party of the player, who leads it, and Ada.</summary>
    private void JoinAda()
    {
        _data.Party.m_nPartyUID = 9;
        _data.Party.m_nMasterUID = 500;
        _data.Party.Members.Set(500,
            new CNetData.CPartyMember { m_nPlayerUID = 500, m_SlotIndex = 1, m_PlayerName = "Iseul", m_nMaxHP = 10, m_nCurHP = 10 });
        _data.Party.Members.Set(7,
            new CNetData.CPartyMember { m_nPlayerUID = 7, m_SlotIndex = 2, m_PlayerName = "Ada", m_nMaxHP = 10, m_nCurHP = 10 });
        // Comes last, because listeners read the party's data when the event is raised and would
        // otherwise draw an incomplete party.
        CNetHandler.s_Instance.PartyChanged.Raise();
    }

    /// <summary>
    /// An effect's description appears only after a tap on its row, Escape closes this detail
    /// before the window, and an effect that ends leaves the list at once.
    /// </summary>
    [Fact]
    public void TheListOfEffectsTellsWhatTheyDo()
    {
        Begin();
        // Needs an effect that has an icon, a duration and at least one entry in Effect_Id;
        // otherwise there would be no row to tap or no line to describe.
        uint buff = CGameTable.BuffData.GetKeyList()
            .First(static key => CGameTable.BuffData.GetValue(key) is { Display_Icon: true, Buff_Time: > 0 } row && row.Effect_Id[0] != 0);
        CTimeContentManager.s_Instance.AddBuff(buff, 60);
        var list = (CUIBuffList)CUIManager.s_Instance.OpenWindow(UI_UID.BuffListPopup)!;
        string effect = BuffEffects.Lines(buff).First();
        Assert.DoesNotContain(effect, Shown(list));
        list.SelectBuffSlot(buff);
        Assert.Contains(effect, Shown(list));
        Assert.True(list.Escape());
        Assert.True(list.IsVisible); // only the menu that the tap has opened is closed
        CTimeContentManager.s_Instance.EndBuff(buff);
        Assert.DoesNotContain(CGameTable.BuffData.GetValue(buff).Name, Shown(list));
    }

    /// <summary>A press on a row is lost if another row takes its place between pressing and releasing.</summary>
    [Fact]
    public void RowsStayWhereTheyAreHoweverOftenTheyAreDrawn()
    {
        Begin();
        uint[] buffs = [.. CGameTable.BuffData.GetKeyList()
            .Where(static key => CGameTable.BuffData.GetValue(key) is { Display_Icon: true, Buff_Time: > 0 }).Take(3)];
        Array.ForEach(buffs, static buff => CTimeContentManager.s_Instance.AddBuff(buff, 60));
        CUIWindow list = CUIManager.s_Instance.OpenWindow(UI_UID.BuffListPopup)!;
        WorldFixture.Draw();
        // Two of the three effects end, so rows become free. The drawing after this may still
        // rearrange them, but the one after that must keep the remaining row on the same node.
        Array.ForEach(buffs[1..], CTimeContentManager.s_Instance.EndBuff);
        WorldFixture.Draw();
        Node row = Row();
        WorldFixture.Draw();
        Assert.Same(row, Row());

        Node Row() => Assert.Single(list.Node.ActiveBelow<CUIBuffListSlot>()).Node;
    }

    /// <summary>
    /// Writes the fields in the order in which the chat's handler reads them, with name and text in
    /// fixed sizes. The talker's number decides whose words they are: 7 is somebody else, 500 the
    /// player.
    /// </summary>
    private static void Say(CUIChatting.EChatType type, string name, string text, int talker = 7) => Receive(Protocol.SC_CHAT_NOTI, msg =>
    {
        msg.Add((byte)type);
        msg.Add((byte)2);
        msg.Add(talker);
        msg.Add(name, CNetData.MAX_PLAYER_NAME_SIZE);
        msg.Add(text, 50);
        msg.Add(new byte[22]);
    });

    /// <summary>Returns a record as it arrives over the network.</summary>
    private static T Sent<T>(T record) where T : IWireRecord, new()
    {
        // The number of this message doesn't matter, because the record is read back directly and
        // no handler is looked up for it.
        var written = new CNetMsg(1);
        record.Add(written);
        return new CNetMsg(written.GetBuffer(out ushort size), size).Get<T>();
    }

    /// <summary>
    /// Builds a message and hands it to the same table of answers as real ones, so the handler has
    /// run when this returns. Nothing is caught here: an error in the handler fails the test.
    /// </summary>
    private static void Receive(int id, Action<CNetMsg> fill)
    {
        var written = new CNetMsg(id);
        fill(written);
        // Arguments are evaluated from left to right, so GetBuffer has set size before it is
        // passed on. The message is read from a new CNetMsg, because the first one was used for
        // writing.
        new AnswerTable(next: false).Run(CNetHandler.s_Instance, new CNetMsg(written.GetBuffer(out ushort size), size), inWorld: true);
    }
}

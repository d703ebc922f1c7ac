/*
 * Controls are built from templates under a canvas, driven by posted input events, and judged by
 * the state they end up in. Every test calls Begin before it uses a control, because Begin creates
 * the root node and the shared resources. Templates then come from Make, while message boxes and
 * notices are reached through CUIResources.s_Instance. WorldFixture.Run lets game time pass, so
 * that layout, input and waiting boxes take effect before an assertion reads them. Where an answer
 * of the server matters, SilentServer holds it back until the test gives it.
 */
namespace Tiv;

/// <summary>Controls of the windows, as templates create them.</summary>
public sealed class WidgetTests
{
    /// <summary>
    /// Null until Begin has run. Make hangs its templates under this node.
    /// </summary>
    private Node _root = null!;

    [Fact]
    public void ATouchMovesTheNearerEndOfARange()
    {
        Begin();
        CUIDualSlider range = Make("UI/Gallery/Controls").GetBelow<CUIDualSlider>()!;
        range.SetMinMax(0, 20, whole: true);
        UIBox box = range.Node.Get<UIBox>()!;
        // The slider runs from 0 to 20 over the width of its box, so the middle is 10 and a
        // quarter of the width to the left is 5. That is 5 away from the lower end and 15 from the
        // upper, so the lower one moves.
        Touch(box.ScreenMiddle + new Vector2(box.Size.X * -0.25f, 0));
        Assert.Equal(new Vector2(5, 20), range.GetValue());
        // A tenth to the right of the middle is 12, which is 7 from the lower end at 5 and 8 from
        // the upper end at 20. The lower end moves again, although the touch is in the right half.
        Touch(box.ScreenMiddle + new Vector2(box.Size.X * 0.1f, 0));
        Assert.Equal(new Vector2(12, 20), range.GetValue());
        // This is 18, now 6 from the lower end and 2 from the upper, so the upper end moves.
        Touch(box.ScreenMiddle + new Vector2(box.Size.X * 0.4f, 0));
        Assert.Equal(new Vector2(12, 18), range.GetValue());
    }

    [Fact]
    public void OneRowOfADropdownIsChosen()
    {
        Begin();
        CUIDropdownList list = Make("UI/Gallery/Controls").GetBelow<CUIDropdownList>()!;
        List<int> told = [];
        list.OnDropdownListItemChanged(told.Add);
        foreach (string added in (ReadOnlySpan<string>)["Bards", "Rogues"]) // filling the list replaces its old contents
        {
            list.Initialize();
            list.AddItem(added);
        }
        list.SelectItem(1);
        WorldFixture.Run(0.1f);
        CUIDropdownListItem[] rows = [.. list.Node.ActiveBelow<CUIDropdownListItem>()];
        // "Archers" and "Lancers" are not added here, so they belong to the list itself and come
        // through Initialize, while "Bards" from the first pass is gone.
        Assert.Equal(["Archers", "Lancers", "Rogues"], rows.Select(static row => row.ItemName));
        Touch(rows[2].Node.Get<UIBox>()!.ScreenMiddle);
        // The listener was registered before SelectItem(1), yet it has heard one choice only, the
        // touched row 2. A selection made by code is not reported.
        Assert.Equal(("Rogues", 2), (list.GetSelectedItemName(), Assert.Single(told)));
    }

    [Fact]
    public void AnOpenListLiesOverThePageAndGoesWithThePressElsewhere()
    {
        Begin();
        DropdownField field = Make("UI/SortingPopup").GetBelow<DropdownField>()!;
        field.Fill(["Plain first", "Rare first"]);
        WorldFixture.Run(0.1f);
        UIBox box = field.Node.Get<UIBox>()!;
        Vector2 size = box.Size;
        CUIDropdownList list = field.Node.GetBelow<CUIDropdownList>()!;
        Open();
        // The open list must not enlarge the field it belongs to, or the page around it would
        // shift.
        Assert.Equal(size, box.Size);
        Touch(list.Node.ActiveBelow<CUIDropdownListItem>()[1].Node.Get<UIBox>()!.ScreenMiddle);
        Assert.Equal((1, false), (field.Chosen, list.IsOpen));
        Open();
        Touch(new Vector2(5, 5));
        Assert.False(list.IsOpen);
        Open();
        // CloseOpen returns whether there was an open list to close. The tuple is evaluated from
        // left to right, so the first call closes the list and the second finds none.
        Assert.Equal((true, false), (CUIDropdownList.CloseOpen(), CUIDropdownList.CloseOpen()));

        void Open()
        {
            WorldFixture.Run(1); // a button that has just changed ignores taps
            Touch(box.ScreenMiddle);
            WorldFixture.Run(1);
            Assert.True(list.IsOpen);
        }
    }

    [Fact]
    public void APageIsNeitherSeenNorPressedBeforeItsAnswersHaveCome()
    {
        // Requests stay unanswered until Answer is called, which lets the test look at the page
        // while it is waiting.
        using var server = new SilentServer();
        Begin();
        var window = new Node("Window", _root);
        window.Add<CUIGroupView>();
        var page = new Node("Page", window);
        page.Add<AnsweredPage>();
        WorldFixture.Run(0.1f);
        Assert.Equal(1, Seen());
        // Switching the page off and on shows it afresh, and the request follows before any time
        // passes. The page therefore counts it among the answers to wait for. On the first showing
        // nothing was asked, so the page was visible at once.
        page.ActiveSelf = false;
        page.ActiveSelf = true;
        CNetHandler.s_Instance.cs_profile_list_req();
        WorldFixture.Run(1);
        Assert.Equal(0, Seen());
        SilentServer.Answer(Protocol.SC_PROFILE_LIST_ACK, 0);
        WorldFixture.Run(0.1f);
        Assert.Equal(1, Seen());

        float Seen() => page.Get<UIGroup>()!.Alpha;
    }

    /// <summary>During a fight, several refusals covered the player's character.</summary>
    [Fact]
    public void OnlyTheLastRefusalStandsThere()
    {
        Begin();
        WorldFixture.Run(0.1f);
        // The same refusal twice and then another one cover both cases: a repetition and a new
        // text each replace what stood there.
        foreach (string refusal in (string[])["Too little gold", "Too little gold", "Your bag is full"])
        {
            CNotice.Refuse(refusal);
        }
        const string Long = "That support code is yours now. Give it to a friend who plays.";
        CNotice.Log(Long);
        // The logged text doesn't push out the refusal, so only refusals replace one another.
        Assert.Equal(["Your bag is full", Long], Said());
        WorldFixture.Run(4);
        Assert.Equal([Long], Said()); // a long text stays longer

        static IEnumerable<string> Said() => CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>().Select(static line => line.Text);
    }

    [Fact]
    public void PicturesGoFromOnePlaceToAnother()
    {
        Begin();
        List<BaseDragDrop> places = Make("UI/Gallery/Controls").ActiveBelow<BaseDragDrop>();
        Picture target = places[1].Node.Get<Picture>()!;
        DisplayTests.Drag(places[0].Node.Get<UIBox>()!.ScreenMiddle, target.Box.ScreenMiddle);
        Assert.Equal("sword", target.Sprite!.Name);
        // No live node named "icon" may be left on the canvas after the drag.
        Assert.Null(_root.Find("icon").Alive());
    }

    [Fact]
    public void ThingsAreFoundByAPartOfTheirName()
    {
        Begin();
        CUIAutoComboBox box = Make("UI/AutoCompleteComboBox").Get<CUIAutoComboBox>()!;
        (uint, string) chosen = default;
        int asked = 0;
        for (int times = 0; times < 2; times++)
        {
            box.SetDropBox((index, name) => chosen = (index, name), () =>
            {
                asked++;
                return [new(7, "Steel Sword"), new(9, "Reed Bow"), new(8, "Sword of Tides")];
            }, EAutoComplete.ItemMake);
        }
        // The second SetDropBox call for the same kind does not ask for the items again, so the
        // function that supplies them ran once.
        Assert.Equal(1, asked);
        box.Node.GetBelow<TextInput>()!.Value = "Sword";
        WorldFixture.Run(0.1f);
        AutoComboRow[] rows = [.. box.Node.ActiveBelow<AutoComboRow>()];
        // "Sword" matches the end of "Steel Sword" and the start of "Sword of Tides", but not
        // "Reed Bow". The second row is therefore item 8, and the listener gets that number, not
        // the row's position.
        Assert.Equal(2, rows.Length);
        Touch(rows[1].Node.Get<UIBox>()!.ScreenMiddle);
        Assert.Equal((8u, "Sword of Tides"), chosen);
    }

    [Fact]
    public void OnlyTheShownControlFeelsTouches()
    {
        Begin();
        var target = new Node("Target", _root);
        UIBox box = target.Add<UIBox>();
        (box.ExtraSize, box.Offset) = (new Vector2(100, 40), new Vector2(200, 100));
        var cover = new Node("Cover", _root);
        cover.Add<UIBox>().Stretch();
        ButtonClickMask mask = cover.Add<ButtonClickMask>();
        WorldFixture.Run(0.1f);
        // True means that the cover takes the touch. Without a target it does so even above the
        // box.
        Assert.True(mask.IsRaycastLocationValid(box.ScreenMiddle));
        mask.SetRectObject(box);
        Assert.False(mask.IsRaycastLocationValid(box.ScreenMiddle));
        Assert.False(mask.IsRaycastLocationValid(box.ScreenMiddle - new Vector2(49, 19)));
        Assert.True(mask.IsRaycastLocationValid(box.ScreenMiddle + new Vector2(49, 0)));
        mask.SetCircleObject(box);
        // Half the height of 40 is only 20, so a point 45 from the middle lies outside the
        // rectangle. It is let through because the circle reaches further than the box is high.
        Assert.False(mask.IsRaycastLocationValid(box.ScreenMiddle + new Vector2(0, 45)));
        WorldFixture.Run(0.1f);
    }

    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(false, 5, false)] // the question has a price
    [InlineData(true, 0, false)]
    public void EnterTakesNoteOfMessagesButDecidesNothing(bool choice, long cost, bool answered)
    {
        Begin();
        bool heard = false;
        CMessageBox.CostShow("All of it?", choice ? CMessageBox.EButtonType.OkCancel : CMessageBox.EButtonType.OK,
            cost > 0 ? (uint)EPropertType.GOLD : 0, cost, _ => heard = true);
        WorldFixture.Run(0.1f);
        // Enter confirms a message only if OK is its sole button and it costs nothing. In the
        // other two cases the callback stays silent and the question remains open, which is why
        // CleanUp follows.
        CUIResources.s_Instance.MessageBox.Enter();
        Assert.Equal(answered, heard);
        CUIResources.s_Instance.MessageBox.CleanUp();
    }

    /// <summary>
    /// An ending such as &lt;ok=Leave&gt; is cut from the text and becomes the caption of the
    /// confirming button. The other button then says "CancelButton", even for a yes-or-no question.
    /// </summary>
    [Theory]
    [InlineData("Leave the guild? <ok=Leave>", true, "Leave the guild?|Leave|CancelButton")]
    [InlineData("Leave the guild?", true, "Leave the guild?|NoButton|YesButton")]
    [InlineData("Gone for good. <ok=Delete>", false, "Gone for good.|Delete|CancelButton")]
    public void TheButtonSaysWhatTheQuestionEndsWith(string question, bool yesOrNo, string shown)
    {
        Begin();
        CMessageBox.Show(question, yesOrNo ? CMessageBox.EButtonType.YesNo : CMessageBox.EButtonType.OkCancel);
        WorldFixture.Run(0.1f);
        string[] words = [.. CUIResources.s_Instance.MessageBox.Node.ActiveBelow<Label>().Select(static label => label.Text)];
        // Both sides are sorted, since only the set of captions matters and not the order of the
        // labels in the tree. The title is the same in all cases, so it is added here.
        Assert.Equal([.. shown.Split('|').Append("MessageBoxTitle").Order()], words.Order());
        CUIResources.s_Instance.MessageBox.CleanUp();
    }

    [Fact]
    public void ATextIsAskedForAndAMessageWaitsMeanwhile()
    {
        Begin();
        (CSearchMessageBox.EButtonResult, string) answer = default;
        CSearchMessageBox.Show("Find", "Whom? <ok=Look>", 8, "Name", (result, text) => answer = (result, text));
        // Both messages are shown while the text is being asked for, so they have to wait.
        // Afterwards the latest comes first: "Second", and "First" once Escape has closed that.
        CMessageBox.Show("First");
        CMessageBox.Show("Second");
        CSearchMessageBox box = CUIResources.s_Instance.SearchMessageBox;
        Assert.Equal(["Find", "Whom?", "Name", "CancelButton", "Look"],
            box.Node.ActiveBelow<Label>().Select(static label => label.Text).Where(static text => text.Length > 0));
        Type("I");
        Press("OK");
        Assert.True(box.IsVisible); // the text is too short
        // The text is added to the "I" that is still in the field, which makes "Iseul", within the
        // limit of 8.
        Type("seul");
        Press("OK");
        Assert.Equal((CSearchMessageBox.EButtonResult.Ok, "Iseul"), answer);
        WorldFixture.Run(0.1f);
        Assert.Contains(CUIResources.s_Instance.MessageBox.Node.ActiveBelow<Label>(), static label => label.Text == "Second");
        Assert.True(CUIResources.s_Instance.OnEscape());
        WorldFixture.Run(0.1f);
        Assert.Contains(CUIResources.s_Instance.MessageBox.Node.ActiveBelow<Label>(), static label => label.Text == "First");

        void Type(string text)
        {
            box.Node.GetBelow<TextInput>()!.Focus();
            Input.Post(new InputEvent(InputKind.Text) { Text = text });
            WorldFixture.Run(0.05f);
        }

        // Turns "OK" into the node name "m_OkButton": the first letter stays, the rest becomes
        // lower case.
        void Press(string name) =>
            box.Node.ActiveBelow<UIButton>()
                .First(button => button.Node.Name == $"m_{name[0]}{name[1..].ToLowerInvariant()}Button").Clicked.Raise();
    }

    /// <summary>If the connection is lost after "OK", windows close, and the typed text has to be there again.</summary>
    [Fact]
    public void WhatNeverArrivedIsThereAgain()
    {
        Begin();
        CSearchMessageBox box = CUIResources.s_Instance.SearchMessageBox;
        TextInput field = box.Node.GetBelow<TextInput>()!;
        CSearchMessageBox.Show("Notice", "What?", 256, "", static (_, text) => CNetHandler.s_Instance.cs_coupon_use_req(text));
        field.Value = "We meet at eight.";
        field.Submitted.Raise(field.Value);
        Assert.True(box.IsVisible);
        // Close leaves the typed text to be restored when the same question is shown again,
        // whereas Escape below discards it.
        box.Close();
        CSearchMessageBox.Show("Notice", "What?", 256, "", static (_, _) => { });
        Assert.Equal("We meet at eight.", field.Value);
        box.Escape();
        CSearchMessageBox.Show("Notice", "What?", 256, "", static (_, _) => { });
        Assert.Equal("", field.Value); // the player has cancelled, so the text is discarded
    }

    /// <summary>After a wrong code, the typed text has to stay, and the reason has to be visible above the box.</summary>
    [Fact]
    public void ABoxStaysOpenWithARefusedCode()
    {
        using var server = new SilentServer();
        Begin();
        CSearchMessageBox.Show("Code", "Which?", 20, "", static (_, code) => CNetHandler.s_Instance.cs_coupon_use_req(code));
        CSearchMessageBox box = CUIResources.s_Instance.SearchMessageBox;
        TextInput field = box.Node.GetBelow<TextInput>()!;
        field.Value = "REEDS";
        Assert.Equal((true, "REEDS"), Answered((int)Protocol.ErrorCode.ERR_COUPON_EXIST));
        // The larger index puts the notice above the box.
        Assert.True(CUIResources.s_Instance.Notice.Node.Index > box.Node.Parent!.Index);
        Assert.False(Answered(0).Open);

        (bool Open, string Typed) Answered(int result)
        {
            // Submits the text, checks that the box waits for the answer, and then gives that
            // answer. An error code leaves the box open with its text, and 0 closes it.
            field.Submitted.Raise(field.Value);
            WorldFixture.Run(0.1f);
            Assert.True(box.IsVisible); // no answer has come yet
            SilentServer.Answer(Protocol.SC_COUPON_USE_ACK, result);
            WorldFixture.Run(0.1f);
            return (box.IsVisible, field.Value);
        }
    }

    [Fact]
    public void RowsFollowTheirKeys()
    {
        Begin();
        Node box = Make("UI/AutoCompleteComboBox");
        EngineObject.DestroyNow(box.Get<CUIAutoComboBox>()); // it would fill the list itself
        CUIScrollViewBaseUint list = box.GetBelow<CUIScrollViewBaseUint>()!;
        WorldFixture.Run(0.1f);
        list.OnGetItemByKey = static key => new CUIAutoComboBox.ItemProps(key, $"Row {key}");
        // The keys go from 30, 10, 20 to 30, 10, 20, 5, because without a reset only unknown keys
        // are appended. Inserting 99 at position 1 and removing 10 gives 30, 99, 20, 5. Adding 20
        // again changes nothing.
        list.SetDicItems(new Dictionary<uint, int> { [30] = 0, [10] = 0, [20] = 0 }, reset: true);
        list.SetDicItems(new Dictionary<uint, int> { [10] = 0, [5] = 0 }, reset: false);
        list.InsertDIcItemKey(1, 99);
        list.RemoveDicItemKey(10);
        list.AddDicItemKey(20);
        WorldFixture.Run(0.1f);
        Assert.Equal(["Row 30", "Row 99", "Row 20", "Row 5"],
            Enumerable.Range(0, list.Count).Select(at => list.VisibleRow(at)!.Root.GetBelow<Label>()!.Text));
        Assert.Equal((-1, false), (list.GetDicIndex(10), list.IsEndofScrollView()));
    }

    private void Begin()
    {
        _root = new Node("Canvas");
        App.Resolution = new Vector2(1280, 720);
        GameWindows.Use();
        _root.Add<UIBox>();
        _root.Add<Canvas>();
        // Created without a parent, so the shared boxes and notices are not below _root.
        CUIUtile.AddChild(null, "UI/Resources");
    }

    private Node Make(string template)
    {
        Node made = CUIUtile.AddChild(_root, template)!;
        // Time has to pass before callers read sizes and screen positions.
        WorldFixture.Run(0.1f);
        return made;
    }

    /// <summary>
    /// Press and release are posted separately with time in between, so that controls notice the
    /// press before it ends.
    /// </summary>
    private static void Touch(Vector2 at)
    {
        Input.Post(new InputEvent(InputKind.TouchDown) { Position = at });
        WorldFixture.Run(0.05f);
        Input.Post(new InputEvent(InputKind.TouchUp) { Position = at });
        WorldFixture.Run(0.05f);
    }
}

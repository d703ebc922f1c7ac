/*
 * Checks the UI by building a small scene, posting input, running whole frames and reading back
 * boxes, quads, values and events. Tests share the canvas node `_root`, made by the constructor;
 * xUnit creates a new instance for each test case, so no case sees the nodes of another. `Make`
 * places a widget on the canvas, `Touch` posts a pointer event and runs a frame, and `Rows` and
 * `Fill` prepare the scroll lists. Properties and events mostly take effect in the next frame,
 * which is why `Frames` usually stands between a change and its assertion. The classes at the end
 * are the list and grid under test and the targets that templates fill by name.
 */
namespace Tiv.Engine;

public class UITests : TestWorld
{
    private readonly Node _root; // created after the loop, which begins with an empty scene

    /// <summary>
    /// The resolution fixes the scale at 1 and the middle of the screen at (640, 360). `Touch` and
    /// the positions written out in tests rely on both, so another size here would make them miss
    /// their widgets.
    /// </summary>
    public UITests()
    {
        App.Resolution = new Vector2(1280, 720);
        _root = new Node("Canvas");
        _root.Add<UIBox>();
        _root.Add<Canvas>();
    }

    /// <summary>
    /// Puts a box, a picture and then the wanted component on a new node and returns the component.
    /// `at` is counted from the middle of the parent, with y going up. Siblings made later lie in
    /// front of earlier ones, so two calls at the same place leave the second on top.
    /// </summary>
    private T Make<T>(Node parent, float width, float height, Vector2 at = default) where T : Component, new()
    {
        var node = new Node(typeof(T).Name, parent);
        UIBox box = node.Add<UIBox>();
        (box.ExtraSize, box.Offset) = (new Vector2(width, height), at);
        node.Add<Picture>();
        return node.Add<T>();
    }

    /// <summary>
    /// Takes x and y from the middle of the screen, like the offsets given to `Make`, so (0, 0)
    /// hits a widget made without an offset. The frame it runs handles the event at once, so two
    /// calls in a row fall into two frames.
    /// </summary>
    private void Touch(InputKind kind, float x, float y, int id = 0)
    {
        Input.Post(new(kind) { Id = id, Position = new Vector2(640 + x, 360 + y) });
        Frames(1);
    }

    /// <summary>
    /// The canvas size is the resolution divided by the smaller of width / 1280 and height / 720.
    /// For 2560 x 1440 both ratios are 2, which gives 1280 x 720. For 1280 x 960 they are 1 and
    /// 1.33, so the scale stays 1 and the extra height becomes canvas.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1280, 720)]
    [InlineData(2560, 1440, 1280, 720)]
    [InlineData(1600, 720, 1600, 720)] // wide windows show more at the sides
    [InlineData(1280, 960, 1280, 960)] // tall windows show more above and below
    public void TheCanvasIsNeverSmallerThanItsLayout(float width, float height, float wide, float high)
    {
        App.Resolution = new Vector2(width, height);
        Frames(1);
        Assert.Equal(new Vector2(wide, high), _root.Get<UIBox>()!.Size);
    }

    /// <summary>On a wide screen, pictures were stretched, and names weren't at their places on the map.</summary>
    [Fact]
    public void PicturesKeepTheirShapeCutOrFramed()
    {
        // A square texture in a box twice as wide as high: with `Cuts` set it has to fill the box
        // and lose some of its height instead of being stretched.
        TexturePicture cut = Make<TexturePicture>(_root, 200, 100);
        (cut.Texture, cut.Cuts) = (new Texture(100, 100, null), true);
        Frames(1);
        UIQuad drawn = Assert.Single(cut.Drawn(1, Atlas.Version).Quads);
        // The full width of the texture is used, but only half of its height, so v covers the
        // middle from 0.25 to 0.75. It runs from 0.75 down to 0.25 because v counts against the y
        // of the canvas.
        Assert.Equal((new Vector2(0, 0.75f), new Vector2(1, 0.25f), new Vector2(200, 100)),
            (drawn.UvMin, drawn.UvMax, drawn.Max - drawn.Min));

        // The frame is stretched over a group of 400 x 100, yet it has to shrink to the shape of
        // the square picture inside it. It keeps the height of 100 and ends up 112 wide.
        Node frame = Make<PictureFrame>(Make<UIGroup>(_root, 400, 100).Node, 0, 0).Node;
        frame.Get<UIBox>()!.Stretch();
        Make<TexturePicture>(frame, 0, 0).Texture = cut.Texture;
        Frames(3);
        Assert.Equal(new Vector2(112, 100), frame.Get<UIBox>()!.Size);
    }

    [Fact]
    public void WhatIsDrawnIsReadBackToFrontWithThePlaceOfItsInk()
    {
        // The nesting matters: the alpha comes from the group, the cut from the mask, and the text
        // inherits both. The mask is 60 wide and the text box 200, so the text sticks out on both
        // sides.
        UIGroup faint = Make<UIGroup>(_root, 400, 100);
        faint.Alpha = 0.5f;
        Mask view = Make<Mask>(faint.Node, 60, 100);
        var written = new Node("Text", view.Node);
        (written.Add<UIBox>().ExtraSize, Label text) = (new Vector2(200, 40), written.Add<Label>());
        (text.Text, text.Align) = ("lamp\nlamp lamp lamp lamp", new Vector2(0, 0.5f));
        Make<Button>(_root, 20, 20);
        // A hidden button, which must be missing from the list read below.
        Make<Button>(_root, 20, 20).Node.ActiveSelf = false;
        Frames(1);
        List<Drawn> found = [];
        Drawn.ReadAll(found);
        // Parents come before their children and earlier siblings before later ones. Child 1 of
        // the root is the visible button; the root itself carries no graphic and isn't listed.
        Assert.Equal([faint.Node, view.Node, written, _root.Child(1)], found.Select(static part => part.Graphic.Node));
        Drawn lamp = found[2];
        (Vector2 From, Vector2 To)[] lines = [.. lamp.Lines()];
        // The text box is 200 wide around x = 640, so the left-aligned ink begins at 540. What is
        // seen of it is limited by the mask to 640 - 30 = 610 and 640 + 30 = 670. The alpha of 0.5
        // is that of the group two levels up.
        Assert.Equal((2, 540f, 610f, 670f, 0.5f), (lines.Length, lamp.From.X, lamp.Seen.From.X, lamp.Seen.To.X, lamp.Alpha));
        // y goes up, so the first line has the greater y. Its single word ends before the four
        // words of the second line, and even those end before the right edge of the box at 740:
        // the bounds belong to the ink and not to the box.
        Assert.True(lines[0].From.Y > lines[1].To.Y && lines[0].To.X < lines[1].To.X && lamp.To.X < 740);

        // a map that turns with the camera, so that two of its corners are above each other
        view.Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 4);
        found.Clear();
        Drawn.ReadAll(found);
        // The box around a rectangle of 60 x 100 turned by 45 degrees is (60 + 100) / √2, about
        // 113.1, wide. Taking two opposite corners alone would give a smaller width.
        Assert.Equal(160 / MathF.Sqrt(2), found[1].To.X - found[1].From.X, 0.1f);
    }

    /// <summary>Dragging a list that was too short to scroll moved the camera behind the window.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(150, 0)] // the background of a window
    [InlineData(-150, 1)] // for example the area of the joystick
    [InlineData(300, 1)]
    public void TheWheelMovesTheWorldOnlyBesideTheUI(float x, int turns)
    {
        int turned = 0;
        var pinch = new PinchGesture();
        // Counts just the updates in the executing state, so the beginning and end of the gesture
        // don't add to the number.
        pinch.Updated.Add(gesture => turned += gesture.State == GestureState.Executing ? 1 : 0);
        Gesture.Add(pinch);
        Make<Button>(_root, 100, 100);
        Make<UIGroup>(_root, 100, 100, new Vector2(150, 0));
        // A picture with a clear color doesn't hold the wheel back, unlike the group at +150,
        // which keeps its visible picture.
        Make<UIGroup>(_root, 100, 100, new Vector2(-150, 0)).Node.Get<Picture>()!.Color = Color.Clear;
        Frames(1);
        // The wheel event below carries no position, so the pointer has to be brought to its place
        // first.
        Touch(InputKind.TouchMove, x, 0);
        Input.Post(new(InputKind.Wheel) { Wheel = new(0, 2) });
        Frames(2);
        Assert.Equal(turns, turned);
    }

    /// <summary>If a label changes without affecting others, only this one is written again. The result has to be the same.</summary>
    [Fact]
    public void WhatChangesInItsPlaceLooksAsIfAllWereDrawnAnew()
    {
        Canvas canvas = _root.Get<Canvas>()!;
        // Each label gets a group of its own, so that the alpha of one can change while the others
        // keep theirs.
        Label[] labels = [.. Enumerable.Range(0, 3)
            .Select(i => Make<Label>(Make<UIGroup>(_root, 10, 10).Node, 100, 20, new Vector2(i * 100, 0)))];
        Picture bar = Make<Button>(_root, 100, 10, new Vector2(0, 50)).Node.Get<Picture>()!;
        bar.FillKind = FillKind.Right;
        Array.ForEach(labels, static label => label.Text = "HP 12");
        // The changes add up, since nothing is undone between them. They cover texts of the same
        // length, longer texts, colors, a partly filled bar, a faded group, and a label that is
        // hidden, rewritten while hidden and shown again.
        Action[] changes =
        [
            () => labels[1].Text = "HP 34",
            () => (labels[0].Color, labels[2].Text) = (Color.Black, "MP 56"),
            () => bar.Fill = 0.4f,
            () => labels[1].Text = "HP 1,234",
            () => (labels[0].Text, labels[1].Node.Parent!.Get<UIGroup>()!.Alpha) = ("HP 78", 0.5f),
            () => (labels[0].Node.ActiveSelf, labels[2].Text) = (false, "MP 90"),
            () => (labels[0].Text, labels[1].Text) = ("HP 11", "HP 5,678"),
            () => labels[0].Node.ActiveSelf = true,
        ];
        Frames(1);
        // Gives the drawer a finished state, so that the first change is already an update of
        // something existing and not a first build.
        canvas.Drawer.Refresh(canvas);
        foreach (Action change in changes)
        {
            // A copy is needed because the corners are compared after the drawer has been
            // refreshed, and the refresh may write into the same storage.
            UIVertex[] before = canvas.Drawer.Corners.ToArray();
            change();
            Frames(1);
            Assert.True(canvas.Drawer.Refresh(canvas));
            // A second drawer that knows nothing of earlier frames builds the whole canvas. Its
            // corners are the measure for those that the long-lived drawer has updated.
            var anew = new UIDrawer();
            anew.Build(canvas);
            Assert.Equal(anew.Corners, canvas.Drawer.Corners);
            // Makes sure that the change was visible at all; otherwise two equal but outdated
            // results would pass the comparison above.
            Assert.False(canvas.Drawer.Corners.SequenceEqual(before));
            // With nothing changed since the last call, the drawer has to report that there was no
            // work to do.
            Assert.False(canvas.Drawer.Refresh(canvas));
        }
    }

    [Fact]
    public void WhatCanNotBeDrawnIsNamedOnceAndTheRestIsShown()
    {
        Canvas canvas = _root.Get<Canvas>()!;
        Make<Broken>(new Node("Row", _root), 10, 10);
        Make<Button>(_root, 100, 10);
        for (int i = 0; i < 2; i++)
        {
            // Asks for everything to be drawn again, so that the failing graphic throws in both
            // rounds. Without it the second round could keep the first result, and the single
            // error below would prove nothing.
            canvas.Redraw();
            Frames(1);
            canvas.Drawer.Refresh(canvas);
        }
        // Any corners must come from the button or from the plain picture beside the broken
        // graphic, as `Broken` throws before it adds to the list.
        Assert.NotEqual(0, canvas.Drawer.Corners.Length);
        Assert.Single(Errors);
    }

    /// <summary>
    /// A graphic that fails whenever it is drawn. It keeps its parameterless constructor because
    /// `Make` creates components through `new()`.
    /// </summary>
    private sealed class Broken : Graphic
    {
        protected override void Draw(DrawList list) => throw new InvalidOperationException();
    }

    [Fact]
    public void AButtonAnswersTheFingerThatWasPressedAndReleasedOnIt()
    {
        Button button = Make<Button>(_root, 100, 40);
        int clicks = 0;
        button.Clicked.Add(() => clicks++);
        Frames(1);
        // The button reaches 50 units to each side. A release 10 units from the press is still on
        // it and clicks; the later one at 200 is outside and doesn't.
        Touch(InputKind.TouchDown, 0, 0);
        Assert.Equal(ControlState.Pressed, button.State);
        Touch(InputKind.TouchUp, 10, 0);
        Assert.Equal(1, clicks);
        Touch(InputKind.TouchDown, 0, 0);
        Touch(InputKind.TouchMove, 200, 0);
        Touch(InputKind.TouchUp, 200, 0);
        // A button that isn't interactable ignores a whole press and release, so the count stays
        // at 1. The last assertion uses the same state to show that a copy takes it over.
        button.Interactable = false;
        Touch(InputKind.TouchDown, 0, 0);
        Touch(InputKind.TouchUp, 0, 0);
        Assert.Equal(1, clicks);
        Assert.False(button.Node.Copy(_root).Get<Button>()!.Interactable);
    }

    /// <summary>Each of these changes has to update which control is on top, because the result is kept until something changes.</summary>
    [Theory]
    [InlineData("it slides away")]
    [InlineData("what it stands on slides away")]
    [InlineData("it shrinks to the side")]
    [InlineData("it is hidden")]
    [InlineData("it is switched off")]
    [InlineData("it lets touches through")]
    [InlineData("all around it lets them through")]
    [InlineData("all around it has faded")]
    [InlineData("the other comes to the front")]
    [InlineData("it is gone")]
    public void AnotherLiesOnTopAsSoonAs(string change)
    {
        Node other = Make<Button>(_root, 100, 40).Node;
        // The group stands 300 to the right and the button in it 300 to the left, so the button
        // lies exactly over `other`. That lets the cases move or change the parent without
        // touching the button itself.
        Node around = Make<UIGroup>(_root, 10, 10, new Vector2(300, 0)).Node;
        Picture front = Make<Button>(around, 100, 40, new Vector2(-300, 0)).Node.Get<Picture>()!;
        Frames(1);
        Assert.Same(front.Node, Top());
        switch (change)
        {
            case "it slides away": front.Box.Slide(new Vector2(0, 100)); break;
            case "what it stands on slides away": around.Get<UIBox>()!.Slide(new Vector2(300, 100)); break;
            // With the pivot at the lower left corner, the box grows from its offset to the right
            // and up. That corner would be exactly on the tested point, so one more unit in x and
            // y takes the whole box off it.
            case "it shrinks to the side":
                (front.Box.Pivot, front.Box.ExtraSize) = (Vector2.Zero, new Vector2(10, 40));
                front.Box.Offset += Vector2.One;
                break;
            case "it is hidden": front.Node.ActiveSelf = false; break;
            case "it is switched off": front.Enabled = false; break;
            case "it lets touches through": front.CatchesTouches = false; break;
            case "all around it lets them through": around.Get<UIGroup>()!.CatchesTouches = false; break;
            case "all around it has faded": around.Get<UIGroup>()!.Alpha = 0; break;
            // The root has two children, `other` at 0 and the group at 1. Index 1 puts `other`
            // behind the group in the order, which means in front of it on the screen.
            case "the other comes to the front": other.Index = 1; break;
            case "it is gone": EngineObject.DestroyNow(front.Node); break;
        }
        // Applies the moved boxes at once instead of running a frame, so the question below shows
        // whether the kept answer was dropped by the change itself.
        _root.Get<UIBox>()!.LayoutNow();
        Assert.Same(other, Top());

        // The middle of the screen, where both buttons lie.
        static Node? Top() => UIPointers.TopAt(new Vector2(640, 360));
    }

    /// <summary>The changes of a button between two quick taps, and how many of the taps count.</summary>
    [Theory]
    [InlineData("nothing", 2)]
    [InlineData("another takes its place", 1)]
    [InlineData("another says the same in its place", 1)]
    [InlineData("it says something else", 1)]
    [InlineData("it stands for something else", 1)]
    [InlineData("a clock on it goes on", 2)]
    [InlineData("it rests until an answer comes", 2)]
    [InlineData("it is made for quick taps", 2)]
    [InlineData("a moment passes", 2)]
    [InlineData("the finger goes to another", 2)]
    public void ATapActsOnWhatWasSeen(string between, int expected)
    {
        Button first = Make<Button>(_root, 100, 40);
        // Lies at the same place as the first button and is hidden at the start, so that a case
        // can swap the two under a resting finger.
        Button second = Make<Button>(_root, 100, 40);
        Label words = Make<Label>(first.Node, 50, 20);
        words.Text = "Buy for 10";
        // Touches have to go through the words to the button below them.
        words.CatchesTouches = false;
        second.Node.ActiveSelf = false;
        // Marks the text as a side matter: its change is then no reason to refuse the next tap.
        // The case makes the same change as "it says something else", but both taps count.
        words.Aside = between == "a clock on it goes on";
        // `Tap` reads this variable when it is called, so a case that sets it to 200 sends the
        // second tap to another place.
        float x = 0;
        int taken = 0;
        first.Clicked.Add(() => taken++);
        // Both buttons add to the same count, so a second tap that reaches the replaced button
        // would be seen as well.
        second.Clicked.Add(() => taken++);
        Frames(1);
        Tap();
        switch (between)
        {
            case "another says the same in its place":
                Make<Label>(second.Node, 50, 20).Text = "Buy for 10";
                goto case "another takes its place";
            case "another takes its place": (first.Node.ActiveSelf, second.Node.ActiveSelf) = (false, true); break;
            case "it says something else": words.Text = "Buy for 20"; break;
            case "it stands for something else": first.StandsFor = 2; break;
            case "a clock on it goes on": goto case "it says something else";
            // Being off and on again isn't a change of meaning: text and button are the same as at
            // the first tap, so the second one counts.
            case "it rests until an answer comes":
                first.Interactable = false;
                Frames(2);
                first.Interactable = true;
                break;
            case "it is made for quick taps": first.Quick = true; goto case "it says something else";
            case "a moment passes":
                words.Text = "Buy for 20";
                // The same new text as in the refused case, but with 25 frames before the tap,
                // which is enough for it to count.
                Frames(25);
                break;
            case "the finger goes to another":
                (second.Node.Get<UIBox>()!.Offset, second.Node.ActiveSelf, x) = (new Vector2(200, 0), true, 200);
                break;
        }
        Frames(2);
        Tap();
        Assert.Equal(expected, taken);

        void Tap()
        {
            Touch(InputKind.TouchDown, x, 0);
            Touch(InputKind.TouchUp, x, 0);
        }
    }

    /// <summary>Players who had clicked a button while it was still off couldn't use it afterwards, because further quick clicks were ignored.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void WhoGoesOnTappingGetsOnlyWhatIsFree(bool free, int expected)
    {
        Button button = Make<Button>(_root, 100, 40);
        (button.Interactable, button.Free) = (false, free);
        int taken = 0;
        button.Clicked.Add(() => taken++);
        // The first tap meets a button that is off. The next two come after it was switched on,
        // but still belong to the same quick row and are refused. The fourth one counts if the
        // button is `Free`, and otherwise the row goes on being refused.
        Tap();
        button.Interactable = true;
        Tap();
        Tap();
        Assert.Equal(0, taken);
        Tap();
        Assert.Equal(expected, taken);

        void Tap()
        {
            Touch(InputKind.TouchDown, 0, 0);
            Touch(InputKind.TouchUp, 0, 0);
            // With the frames of the two touches, a tap takes 17 frames. That is less than the
            // pause of 25 after which other tests expect a tap to count again, so these taps
            // remain one row.
            Frames(15);
        }
    }

    /// <summary>When a button disappeared just before a press on it, the press went through and made the character walk away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATapOnAButtonThatHasJustClosedIsNoneOnTheWorld(bool byItself)
    {
        Button button = Make<Button>(_root, 100, 40);
        button.Clicked.Add(() => button.Node.ActiveSelf = false);
        int walks = 0;
        var tap = new TapGesture();
        // A tap that reaches the world ends its gesture, which stands here for one order to walk.
        tap.Updated.Add(gesture => walks += gesture.State == GestureState.Ended ? 1 : 0);
        Gesture.Add(tap);
        // Keeps the pointer away from the button while frames run, so that the button has been on
        // the screen before it goes.
        Touch(InputKind.TouchMove, 200, 0);
        Frames(1);
        // The button either vanishes without a touch or is closed by its own click. The tap that
        // follows at its place must not reach the world in either case.
        if (byItself)
        {
            button.Node.ActiveSelf = false;
        }
        else
        {
            Tap(0);
        }
        Tap(0);
        Assert.Equal(0, walks);
        // Beside the former button, a tap counts at once. At its place, one counts only after the
        // pause, which makes two in total.
        Tap(200);
        Frames(25);
        Tap(0);
        Assert.Equal(2, walks);

        void Tap(float x)
        {
            Touch(InputKind.TouchDown, x, 0);
            Touch(InputKind.TouchUp, x, 0);
            Frames(1);
        }
    }

    [Fact]
    public void AButtonThatSlidesAwayFromARestingFingerWasTapped()
    {
        Button button = Make<Button>(_root, 100, 40);
        int taken = 0;
        button.Clicked.Add(() => taken++);
        Frames(1);
        // The button moves up by 80 and is 40 high, so at the release it covers y from 60 to 100
        // and no longer the finger. The tap still counts because the finger itself has not moved,
        // unlike a finger that is dragged away.
        Touch(InputKind.TouchDown, 0, 0);
        button.Node.Get<UIBox>()!.Offset = new Vector2(0, 80);
        Frames(2);
        Touch(InputKind.TouchUp, 0, 0);
        Assert.Equal(1, taken);
    }

    [Fact]
    public void ATextAppearsWholeTheFrontOneFirstAndItsButtonTakesNoTapBefore()
    {
        Glyphs.TimeEachFrame = TimeSpan.Zero; // only enough time for one text
        try
        {
            Button buy = Make<Button>(_root, 100, 40);
            int taken = 0;
            buy.Clicked.Add(() => taken++);
            Label price = Make<Label>(buy.Node, 100, 40);
            Label front = Make<Label>(_root, 100, 40, new Vector2(200, 0));
            // a size that no other text has used
            price.FontSize = 31.5f;
            price.Text = "1,062";
            price.CatchesTouches = false;
            (front.FontSize, front.Text) = (32.5f, "Gold");
            Draw();
            Tap();
            // The text in front was made last and gets the only time there is, with a quad for
            // each of its 4 letters. The price shows nothing rather than a part, and its button
            // refuses the tap while the price can't be read.
            Assert.Equal((0, 4, 0), (Shown(price), Shown(front), taken));
            Draw();
            // The price has just appeared, and a tap right after a new text would be refused. The
            // pause makes sure that this tap is judged by the text being there.
            Frames(25);
            Tap();
            Assert.Equal((5, 4, 1), (Shown(price), Shown(front), taken));
            // A new resolution changes the size in which letters are needed, so both texts wait
            // for new ones.
            App.Resolution *= 1.1f;
            Draw();
            Assert.True(price is { IsAwaited: true, IsWritten: true }); // shows the old text until the new letters are ready
        }
        finally
        {
            // The value is static and outlives this test. Without this line, later tests would get
            // one text in each frame and find others missing.
            Glyphs.TimeEachFrame = TimeSpan.MaxValue;
        }

        static int Shown(Label label) => label.Drawn(1, Atlas.Version).Quads.Count;

        // Running a frame doesn't refresh the drawer, and the letters are made during the refresh.
        // So both steps are needed for a text to appear.
        void Draw()
        {
            Frames(1);
            _root.Get<Canvas>()!.Drawer.Refresh(_root.Get<Canvas>()!);
        }

        void Tap()
        {
            Touch(InputKind.TouchDown, 0, 0);
            Touch(InputKind.TouchUp, 0, 0);
        }
    }

    [Theory]
    [InlineData("\u05E9\u05DC\u05D5\u05DD \u05E2\u05D5\u05DC\u05DD")]
    [InlineData("\u0645\u0631\u062D\u0628\u0627 \u0628\u0627\u0644\u0639\u0627\u0644\u0645")]
    [InlineData("\u0E2A\u0E27\u0E31\u0E2A\u0E14\u0E35 \u0E0A\u0E32\u0E27\u0E42\u0E25\u0E01")]
    [InlineData("\u0928\u092E\u0938\u094D\u0924\u0947 \u0926\u0941\u0928\u093F\u092F\u093E")]
    public void ScriptsWhoseLettersJoinAreWrappedToo(string words)
    {
        var text = new TextBlock();
        var look = new TextLook(20, false, null);
        // The first pass has plenty of room and only measures the text in one line. The second
        // gets 70 percent of that width, which forces a break between the two words.
        text.Set(words, "sans", look, 1000, 1, rich: false);
        float whole = text.Size.X;
        text.Set(words, "sans", look, whole * 0.7f, 1, rich: false);
        Assert.True(text.Lines.Count == 2 && text.Size.X < whole, $"{text.Lines.Count} lines");
        int second = text.Lines[1].Start;
        // the letters of the first line come first
        Assert.True(text.Glyphs.Take(second).Max(static glyph => glyph.Index) < text.Glyphs.Skip(second).Min(static glyph => glyph.Index));
    }

    /// <summary>
    /// With `rich` set, a last line of one word takes the word before it along. "Red umbrellas"
    /// can't do so, because its first line would be left empty.
    /// </summary>
    [Theory]
    [InlineData("The carp under the umbrella waits", true, "umbrella waits")]
    [InlineData("The carp under the umbrella waits", false, "waits")] // while a text is being typed, words don't jump to the next line
    [InlineData("Red umbrellas", true, "umbrellas")]
    public void AWordOnTheLastLineHasCompany(string words, bool rich, string last)
    {
        var text = new TextBlock();
        var look = new TextLook(20, false, null);
        text.Set(words, "sans", look, 1000, 1, rich);
        // One unit less than the measured width is just too little for one line, so the break is
        // caused by the last word alone.
        text.Set(words, "sans", look, text.Size.X - 1, 1, rich);
        // `Start` counts glyphs and `Index` leads from the glyph to the string. The rest of the
        // string from there is what the second line shows.
        Assert.Equal((2, last), (text.Lines.Count, words[text.Glyphs[text.Lines[1].Start].Index..]));
    }

    [Fact]
    public void ATabSwitchesTheOthersOffAndStaysOn()
    {
        var group = new Node("Tabs", _root).Add<ToggleGroup>();
        Toggle[] tabs = [.. Enumerable.Range(0, 3).Select(_ => new Node("Tab", group.Node).Add<Toggle>())];
        List<string> heard = [];
        for (int i = 0; i < tabs.Length; i++)
        {
            // The handlers run after the loop, and a `for` loop has one `i` for all rounds. The
            // local string keeps the number that belongs to each tab.
            string name = $"{i}";
            tabs[i].Group = group;
            tabs[i].Changed.Add(on => heard.Add($"{name} {on}"));
        }
        // Switches the first tab on without telling the listeners, so that it is missing from what
        // is heard.
        tabs[0].SetQuietly(true);
        tabs[2].On = true;
        tabs[2].On = false;
        // The old tab goes off before the new one is reported as on. Switching off the tab that is
        // on leaves no entry, because a group would then have none.
        Assert.Equal(["0 False", "2 True"], heard);
    }

    [Fact]
    public void APlayersMarksAreTextAndTheLimitCountsCharacters()
    {
        TextInput input = Make<TextInput>(_root, 200, 40);
        input.Shown = new Node("Shown", input.Node).Add<Label>();
        input.Shown.Node.Add<UIBox>();
        input.Limit = 6;
        input.Focus();
        Input.Post(new(InputKind.Composition) { Text = "하" });
        Frames(1);
        // A syllable still being composed appears in the label but isn't part of the value yet.
        Assert.Equal(("", "하"), (input.Value, input.Shown.Text));
        Input.Post(new(InputKind.Text) { Text = "한" });
        Input.Post(new(InputKind.Text) { Text = "<b>12345" });
        Frames(1);
        // The first character takes one of the 6 places, so 5 of the 8 pasted ones fit: "<b>12".
        // The tag counts as three characters, and the label shows it as it was typed instead of
        // making the text bold.
        Assert.Equal("한<b>12", input.Value);
        Assert.Equal(6, input.Shown.Plain.Length);
    }

    /// <summary>
    /// In these strings, ^ stands for Control and + for Shift, and a single letter without ^ is
    /// typed. "Home +Right +Right X" goes to the start, selects "on" and replaces it by "X", which
    /// gives "Xe two three". The two cases with ^Z show that letters typed in a row are undone in
    /// one step, and that a deleted word comes back.
    /// </summary>
    [Theory]
    [InlineData("^Backspace", "one two ")]
    [InlineData("^Left +^Left Delete", "one three")]
    [InlineData("Home +Right +Right X", "Xe two three")]
    [InlineData("^A Left X Right Y", "XoYne two three")] // an arrow key moves the cursor to the end of the selection
    [InlineData("+Home ^X ^V ^V", "one two threeone two three")]
    [InlineData("^A X x y ^Z", "one two three")]
    [InlineData("X x ^Backspace ^Z", "one two threeXx")]
    public void KeysEditAsInAnyProgram(string keys, string expected)
    {
        TextInput input = Make<TextInput>(_root, 200, 40);
        input.Value = "one two three";
        input.Focus();
        foreach (string key in keys.Split(' '))
        {
            // "X" is also the name of a key, so the length and the ^ decide: "^X" becomes a key
            // press with Control, plain "X" becomes text. A word such as "Home" is longer than one
            // character and remains a key.
            bool known = Enum.TryParse(key.TrimStart('^', '+'), out Key pressed) && (key.Length > 1 || key[0] == '^');
            Input.Post(!known
                ? new(InputKind.Text) { Text = key }
                : new(InputKind.KeyDown) { Key = pressed, Control = key.Contains('^'), Shift = key.Contains('+') });
        }
        Frames(1);
        Assert.Equal(expected, input.Value);
    }

    /// <summary>If an input method answered late, the release of a key was lost, and the character walked on after the chat was closed.</summary>
    [Fact]
    public void WhoeverLeavesAFieldHoldsNoKeyThatWroteInIt()
    {
        TextInput input = Make<TextInput>(_root, 200, 40);
        input.Focus();
        Input.Post(new(InputKind.KeyDown) { Key = Key.Left });
        Frames(1);
        Input.Post(new(InputKind.KeyDown) { Key = Key.Enter });
        Frames(1);
        // Left was never released, yet it isn't held once Enter has left the field.
        Assert.Equal((false, false), (input.Focused, Input.Held(Key.Left)));
        Input.Post(new(InputKind.KeyDown) { Key = Key.Left });
        Frames(1);
        // The field's press is forgotten, so the next one is new even without a release between
        // them.
        Assert.True(Input.Pressed(Key.Left));
    }

    [Fact]
    public void TheMouseSelectsCharactersWordsAndAll()
    {
        TextInput input = Make<TextInput>(_root, 200, 40);
        input.Shown = new Node("Shown", input.Node).Add<Label>();
        // The label fills the input, so its middle is that of the screen, and the x of a letter
        // can be passed to `Touch` as it is.
        input.Shown.Node.Add<UIBox>().Stretch();
        input.Value = "one two three";
        Frames(1);
        float x = input.Shown.Place(5).X + 1; // behind the letter t of the second word
        Touch(InputKind.TouchDown, x, 0);
        // The press was behind character 4 and the pointer goes behind character 5, which selects
        // the range 5 to 6, the "w". The extra unit in both places keeps the pointer off the
        // border between two letters.
        Touch(InputKind.TouchMove, input.Shown.Place(6).X + 1, 0);
        Assert.Equal("w", Selected());
        Touch(InputKind.TouchUp, x, 0);
        foreach ((int clicks, string expected) in ((int, string)[])[(1, ""), (2, "two"), (3, "one two three")])
        {
            // Posted directly, because `Touch` has no parameter for the number of clicks.
            Input.Post(new(InputKind.TouchDown) { Position = new Vector2(640 + x, 360), Clicks = clicks });
            Frames(1);
            Assert.Equal(expected, Selected());
            Touch(InputKind.TouchUp, x, 0);
        }

        string Selected() => input.Value[input.Shown.Mark.From..input.Shown.Mark.To];
    }

    [Fact]
    public void NothingWrittenIsLostHoweverLongTheFrame()
    {
        TextInput first = Make<TextInput>(_root, 200, 40, new Vector2(0, 100));
        TextInput second = Make<TextInput>(_root, 200, 40);
        Frames(1);
        // All events are posted before the next frame. The press at y = 460 hits the first field,
        // which is 100 above the middle, and the one at 360 the second.
        Input.Post(new(InputKind.TouchDown) { Position = new Vector2(640, 460) });
        Input.Post(new(InputKind.TouchUp) { Position = new Vector2(640, 460) });
        Input.Post(new(InputKind.Text) { Text = "a" });
        // This syllable is still open when the second field is pressed. It has to be finished in
        // the first field and must neither vanish nor move along.
        Input.Post(new(InputKind.Composition) { Text = "하" });
        Input.Post(new(InputKind.TouchDown) { Position = new Vector2(640, 360) });
        Input.Post(new(InputKind.TouchUp) { Position = new Vector2(640, 360) });
        Input.Post(new(InputKind.Text) { Text = "b" });
        // Tab leads from the second field back to the first, so "c" is added to "a하" there.
        Input.Post(new(InputKind.KeyDown) { Key = Key.Tab });
        Input.Post(new(InputKind.Text) { Text = "c" });
        Input.Post(new(InputKind.KeyDown) { Key = Key.Escape });
        Input.Post(new(InputKind.KeyUp) { Key = Key.Escape });
        // Escape has left the field by now, so this letter belongs to none of them.
        Input.Post(new(InputKind.Text) { Text = "d" });
        // Several frames, since the release might be reported in any of them if the events are
        // spread out.
        for (int i = 0; i < 6; i++)
        {
            Frames(1);
            Assert.False(Input.Released(Key.Escape)); // the key has left the field, so the window doesn't get it
        }
        Assert.Equal(("a하c", "b"), (first.Value, second.Value));
    }

    /// <summary>To close a box with an empty text field, players had to press escape twice.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("a", false)]
    public void EscapeLeavesAnEmptyFieldTogetherWithItsWindow(string text, bool heard)
    {
        TextInput input = Make<TextInput>(_root, 200, 40);
        input.Value = text;
        input.Focus();
        Frames(1);
        Input.Post(new(InputKind.KeyDown) { Key = Key.Escape });
        Input.Post(new(InputKind.KeyUp) { Key = Key.Escape });
        // Collects the answer over three frames, because it matters whether the release is heard
        // and not in which frame.
        bool released = false;
        for (int i = 0; i < 3; i++)
        {
            Frames(1);
            released |= Input.Released(Key.Escape);
        }
        // The field loses the focus in both cases. Only an empty one passes the release on, so
        // that the window can close with the same key.
        Assert.Equal((heard, false), (released, input.Focused));
    }

    [Fact]
    public void EnterBeginsALineWhereThereMayBeSeveral()
    {
        TextInput input = Make<TextInput>(_root, 200, 80);
        input.Lines = true;
        input.Focus();
        Input.Post(new(InputKind.Text) { Text = "a" });
        // In a field with `Lines`, Enter is written as a line break and the focus stays, while a
        // field of one line is left by it.
        Input.Post(new(InputKind.KeyDown) { Key = Key.Enter });
        Input.Post(new(InputKind.Text) { Text = "b" });
        Frames(1);
        Assert.Equal(("a\nb", true), (input.Value, input.Focused));
    }

    [Fact]
    public void AQuietFrameAllocatesNothing()
    {
        for (int i = 0; i < 300; i++)
        {
            // Twenty buttons in a row, 60 apart, and 15 rows, 40 apart. `i / 20` is an integer
            // division and gives the number of the row.
            Label label = Make<Button>(_root, 80, 20, new Vector2(i % 20 * 60 - 600, i / 20 * 40 - 300)).Node.Add<Label>();
            label.Text = $"Row {i}";
        }
        TestList list = Rows(50);
        // Texts, lists and buffers are set up in these frames. Their allocations are allowed, so
        // measuring begins afterwards.
        Frames(20);
        // Counts this thread alone, so tests on other threads don't disturb the number.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(50, list.Count);
    }

    [Fact]
    public void AListKeepsOnlyTheRowsInView()
    {
        TestList list = Rows(1000); // 100 units high, with rows of 20
        Frames(1);
        // Five rows fill the height of 100, and one more is kept at the edge.
        Assert.Equal(["0", "1", "2", "3", "4", "5"], list.Seen());
        // The wanted row lands in the middle of the view, with two rows before it and two after
        // it.
        list.ScrollTo(500);
        Frames(1);
        Assert.Equal(["498", "499", "500", "501", "502"], list.Seen().Take(5));
        // Rows that leave the view are used again for others: after a jump over hundreds of rows,
        // the number made is still close to the six in view.
        Assert.InRange(list.Made, 6, 8);
        // The place counts from the bottom, so zero is the end of the list.
        list.Place = Vector2.Zero;
        Frames(1);
        Assert.Equal("999", list.Seen()[^1]);
        // Takes effect without a frame and also brings the content back to the top, as the old
        // place lies beyond three rows.
        list.Reset(3);
        Assert.Equal(["0", "1", "2"], list.Seen());
        Assert.Equal(0, list.Content.Offset.Y);
    }

    /// <summary>
    /// Three rows are 60 high and fit into 100, so no bar is needed and they keep the full width.
    /// Twenty rows are 400 high, and the bar takes 12 units from each of them.
    /// </summary>
    [Theory]
    [InlineData(3, 100)]
    [InlineData(20, 88)]
    public void RowsLeaveRoomForTheBarWhileThereIsOne(int count, float width)
    {
        TestList list = Rows(count);
        list.Thumb = new Node("Thumb", list.Node).Add<UIBox>();
        Frames(2);
        Assert.Equal(width, list.VisibleRow(0)!.Root.Get<UIBox>()!.Size.X);
    }

    [Fact]
    public void RowsMoveOnWhenOthersComeOrGo()
    {
        TestList list = Rows(4);
        // The data has to change before the list is told, because `BindRow` reads it by index
        // while the list updates its rows.
        list.Data.Insert(1, "new");
        list.Insert(1, 1);
        Assert.Equal(["0", "new", "1", "2", "3"], list.Seen());
        list.Data.RemoveAt(0);
        list.Remove(0, 1);
        Assert.Equal(["new", "1", "2", "3"], list.Seen());
        list.ResizeRow(0, 60, keepEnd: false);
        Frames(1);
        // The second row begins below the first one, which is 60 high now. Offsets go down from
        // the top of the content and are therefore negative.
        Assert.Equal(-60, list.VisibleRow(1)!.Root.Get<UIBox>()!.Offset.Y);
        // One row of 60 and three of 20.
        Assert.Equal(120, list.Content.Size.Y);
        Assert.Null(list.VisibleRow(4));
    }

    /// <summary>Whoever read older lines of the chat lost their place with each new line that pushed out the oldest.</summary>
    [Fact]
    public void WhatIsInViewStaysThereWhenRowsAboveItGo()
    {
        TestList list = Rows(50);
        list.ScrollTo(20);
        Frames(1);
        string[] seen = list.Seen();
        list.Data.RemoveRange(0, 3);
        // The three removed rows were above the view. The list has to move by their height, 60
        // units, so that the same texts remain although each index is now 3 lower.
        list.Remove(0, 3);
        Frames(1);
        Assert.Equal(seen, list.Seen());
    }

    [Fact]
    public void AGridFillsItsLines()
    {
        TestGrid grid = Fill(Make<TestGrid>(_root, 100, 100), width: 30);
        grid.Settings.Gap = 5;
        grid.Reset(100);
        Frames(1);
        // Three cells of 30 and two gaps of 5 fill the width of 100 exactly.
        Assert.Equal(3, grid.CellsPerLine);
        // Cell 4 is the second of the second line: one cell and a gap to the right (30 + 5), one
        // line and a gap down (20 + 5).
        Assert.Equal(new Vector2(35, -25), grid.VisibleRow(4)!.Root.Get<UIBox>()!.Offset);
        // Cell 30 begins the eleventh line, far below the view, so it has no row.
        Assert.Null(grid.VisibleRow(30));
    }

    [Fact]
    public void AWindowMayEndItselfWhenItsTweenHasEnded()
    {
        var window = new Node("Window", _root);
        float last = 0;
        Tween.Run(new Node("Other", _root), 1, Ease.Linear, share => last = share);
        for (int i = 0; i < 3; i++)
        {
            // Three tweens end in the same frame and each destroys the window. The first one to do
            // so must not make the others fail or stop the tween of the other node.
            Tween.Run(window, 0.1f, Ease.Linear, static _ => { }).Completed.Add(() => EngineObject.DestroyNow(window));
        }
        Frames(5, 0.1f);
        Assert.Empty(Errors);
        // The variable still refers to an object; a destroyed node compares as equal to null.
        Assert.True(window == null);
        // Five frames of 0.1 are half of the tween's single second, which shows that it went on
        // through the destruction.
        Assert.Equal(0.5f, last, 2);
    }

    [Fact]
    public void AnEffectOfAWindowEndsInTimeWithoutACamera()
    {
        Effect first = Make<Effect>(_root, 50, 50);
        first.Parts = [new EffectPart(EffectShape.Star, Color.White, Color.White) { Start = 0.2f, Life = 0.5f }];
        Effect copy = first.Node.Copy(_root).Get<Effect>()!;
        // The part starts at 0.2 and lives for 0.5, so the effect lasts 0.7. It is still playing
        // after 6 frames of 0.1 and has ended after 8.
        Assert.Equal(0.7f, copy.Duration, 3);
        Frames(6, 0.1f);
        Assert.True(copy.Playing);
        Frames(2, 0.1f);
        Assert.False(copy.Playing);
    }

    [Fact]
    public void ATweenFollowsItsCurveAndCanBeStartedOverByName()
    {
        Tween tween = Make<Tween>(_root, 10, 10);
        tween.Id = "go";
        tween.Duration = 1;
        tween.Kind = TweenKind.Way;
        tween.Way = [new(0, 0), new(30, 0), new(30, 10)];
        tween.Curve = new Curve(new(0, 0), new(0.5f, 1), new(1, 0)); // moves there and back
        Tween.Restart(_root, "go");
        Frames(5, 0.1f);
        // Halfway through the time the curve is at 1, which is the end of the way.
        Assert.Equal(new Vector2(30, 10), tween.Node.Get<UIBox>()!.Offset);
        tween.Complete();
        // Completing goes to the end of the curve, not of the way. The curve is back at 0 there,
        // so the box is at the start again.
        Assert.Equal(Vector2.Zero, tween.Node.Get<UIBox>()!.Offset);
        // These handles are symmetric around the middle, so half of the time gives half of the
        // value.
        Assert.Equal(0.5f, Curve.Handles(0.42f, 0, 0.58f, 1).At(0.5f), 2);
    }

    /// <summary>Drawing a world that is fully covered by a page made frames four times slower.</summary>
    [Fact]
    public void OnlyAPageThatHidesAllSparesTheWorldBehindIt()
    {
        var page = new Node("Page", _root);
        page.Add<UIBox>().Stretch();
        UIGroup fade = page.Add<UIGroup>();
        page.Add<Curtain>();
        // The starting point, where the page covers everything. From here on one condition at a
        // time is broken and restored, so each false answer has a single cause.
        Assert.True(Hides());
        fade.Alpha = 0.9f;
        Assert.False(Hides());
        fade.Alpha = 1;
        page.Get<UIBox>()!.Offset = new Vector2(20, 0); // the page is still sliding in
        Assert.False(Hides());
        page.Get<UIBox>()!.Offset = default;
        _root.Get<Canvas>()!.Enabled = false;
        Assert.False(Hides());
        _root.Get<Canvas>()!.Enabled = true;
        Assert.True(Hides());
        page.ActiveSelf = false;
        Assert.False(Hides());

        bool Hides()
        {
            // The answer is worked out during a frame, so a change has to go through one before it
            // is read.
            Frames(1);
            return Curtain.HidesWorld;
        }
    }

    /// <summary>Long texts ran into the price beside them, or out of their row.</summary>
    [Theory]
    [InlineData(1.1f, 1, 30)]
    [InlineData(0.9f, 1, 30)] // written in a smaller size
    [InlineData(0.6f, 2, 34)]
    public void TextsOfARowGiveWayAndTheRowGrowsWithThem(float room, int lines, float height)
    {
        UseTheme();
        var templates = new UITemplates(static _ => null, static _ => null);
        const string Template = "<Template height='row'><Row anchor='fill'>"
            + "<Text text='You have 1,201' wrap='false'/><Text text='Daily (0/3)' wrap='false'/></Row></Template>";
        Node row = templates.Build("UI/Test", UITemplates.Parse("UI/Test", Template)).Copy(_root);
        Label[] texts = [.. row.AllBelow<Label>()];
        UIBox box = row.Get<UIBox>()!;
        box.SetAnchors(new Vector2(0.5f), new Vector2(0.5f));
        // The width that both texts would like to have. `room` makes the row wider or narrower
        // than that: at 0.9 a smaller size is enough, at 0.6 the texts need a second line and the
        // row grows from 30 to 34.
        float wanted = texts.Sum(static text => text.Preferred.X);
        box.Wide = Length.Of(wanted * room);
        Frames(1);
        Assert.All(texts, text => Assert.Equal(lines, text.Shown.Lines.Count));
        Assert.Equal(height, MathF.Floor(box.Size.Y));
        // The right edge of the second text minus its width is its left edge, which the first text
        // must not cross. The second must end within the box. Half a unit is allowed for rounding.
        Assert.True(Right(texts[0]) <= Right(texts[1]) - texts[1].Shown.Size.X + 0.5f && Right(texts[1]) <= box.Max.X + 0.5f);

        // M41 is the x of the node in the world, to which the right end of the letters is added.
        static float Right(Label text) => text.Node.ToWorld.M41 + text.Letters.Max.X;
    }

    [Fact]
    public void AWindowIsFilledByNamesAndItsCopyStandsOnItsOwn()
    {
        UseTheme();
        var templates = new UITemplates(static _ => typeof(TestWindow), static _ => null);
        const string Xml = """
            <Template class='TestWindow'>
              <Set field='m_nKind' value='3'/>
              <Text name='m_txtTitle' text='Title'/>
              <Text name='m_Lines' text='a'/><Text name='m_Lines' text='b'/>
              <Row record='m_Price'><Text name='m_txtValue' text='12'/></Row>
              <Row record='m_Prices'><Text name='m_txtValue' text='1'/></Row><Row record='m_Prices'><Text name='m_txtValue' text='2'/></Row>
            </Template>
            """;
        // An element's name leads to the field of the class. Names used more than once fill an
        // array or list in the order of the elements, and a `record` fills an object whose own
        // fields are named by the elements inside it.
        Node made = templates.Build("UI/Test", UITemplates.Parse("UI/Test", Xml));
        TestWindow window = made.Copy(_root).Get<TestWindow>()!;
        // Destroys the template before anything is read, so a reference of the copy that still
        // pointed into the template would be found out below.
        EngineObject.DestroyNow(made);
        Assert.Equal((3, "Title", "12"), (window.m_nKind, window.m_txtTitle!.Text, window.m_Price!.m_txtValue!.Text));
        Assert.Equal(["a", "b"], window.m_Lines.Select(static line => line.Text));
        Assert.Equal(["1", "2"], window.m_Prices.Select(static price => price.m_txtValue!.Text));
        // the parts still exist after the template is gone
        Assert.True(window.m_Price.m_txtValue != null && window.m_Prices[1].m_txtValue != null);
    }

    [Fact]
    public void AWindowCanBeMadeReadyBitByBit()
    {
        UseTheme();
        var templates = new UITemplates(static _ => null, static _ => null);
        var template = (Template)templates.Read("UI/Test", "<Template><Row><Text text='a'/></Row><Text text='b'/></Template>"u8.ToArray());
        int parts = 1;
        // Even without any time, a call has to do one step, or this loop would not end. The number
        // of calls shows that the work is really divided.
        while (!template.Prepare(TimeSpan.Zero))
        {
            parts++;
        }
        Assert.True(parts > 3);
        Assert.Equal(["a", "b"], template.Create(_root).AllBelow<Label>().Select(static label => label.Text));
    }

    [Theory]
    [InlineData("<Template><Tezt/></Template>", "UI/Test, line 1: There is neither a widget nor a block \"Tezt\".")]
    [InlineData("<Template class='TestWindow'>\n<Text name='m_txtTitel'/></Template>",
        "UI/Test, line 2: TestWindow has no field m_txtTitel.")]
    [InlineData("<Template class='TestWindow'>\n<Set field='m_nKind' value='many'/></Template>",
        "UI/Test, line 2: \"many\" is no Int32 for TestWindow.m_nKind.")]
    [InlineData("<Template class='TestWindow'/>", "UI/Test: TestWindow.m_txtTitle (Label) has no element.")]
    [InlineData("<Template>\n<Frame>\n<Tezt/></Frame></Template>", "UI/Test, line 3: There is neither a widget nor a block \"Tezt\".")]
    [InlineData("<Template>\n<Layers><Tween kind='jump'/></Layers></Template>", "UI/Test, line 2: \"jump\" is no kind of a Tween.")]
    [InlineData("<Template>\n<Toggle state='sleepy'/></Template>", "UI/Test, line 2: ")]
    [InlineData("<Template><Block name='Own'><Frame><Content/></Frame></Block>\n<Own><Tezt/></Own></Template>",
        "UI/Test, line 2: There is neither a widget nor a block \"Tezt\".")]
    [InlineData("<Template>\n<Block name='Frame'><Row/></Block></Template>", "UI/Test, line 2: There is another block \"Frame\".")]
    public void ABrokenTemplateNamesFileLineAndField(string xml, string fault)
    {
        UseTheme();
        var templates = new UITemplates(name => name == nameof(TestWindow) ? typeof(TestWindow) : null, static _ => null);
        templates.AddBlocks("<Blocks><Block name='Frame'>\n\n\n\n<Layers><Content/></Layers></Block></Blocks>");
        Exception error = Assert.ThrowsAny<Exception>(() => templates.Build("UI/Test", UITemplates.Parse("UI/Test", xml)));
        // Compares the beginning alone, so a case may leave the rest of the message open, as the
        // one with "sleepy" does.
        Assert.StartsWith(fault, error.Message);
    }

    /// <summary>
    /// The least theme that the templates here get by with. Its "row" is the height of 30 that a
    /// template asks for by that name.
    /// </summary>
    private static void UseTheme() => Theme.Use("""
        {
            "sizes": {"row": 30},
            "fonts": {},
            "nacre": [[0, "#FFFFFF"], [1, "#FFFFFF"]],
            "text": {"body": {"size": 15, "font": "sans", "bold": false}},
            "faces": {},
            "colors": {"text.body": "#FFFFFF", "text.strong": "#FFFFFF", "text.off": "#FFFFFF"}
        }
        """);

    /// <summary>
    /// Fills the data before `Reset`, which binds the first rows at once and reads their texts from
    /// it.
    /// </summary>
    private TestList Rows(int count)
    {
        TestList list = Fill(Make<TestList>(_root, 100, 100), width: 100);
        list.Data.AddRange(Enumerable.Range(0, count).Select(static i => $"{i}"));
        list.Reset(count);
        return list;
    }

    /// <summary>
    /// Gives a list what it needs before `Reset`: a box for the content and a sample row, 20 high,
    /// that `CopyRow` copies. The label on the sample is required, because both `BindRow` methods
    /// write into it.
    /// </summary>
    private static T Fill<T>(T list, float width) where T : ScrollArea
    {
        list.Content = new Node("Content", list.Node).Add<UIBox>();
        var row = new Node("Row", list.Content.Node);
        UIBox box = row.Add<UIBox>();
        (box.Wide, box.High) = (Length.Of(width), Length.Of(20));
        row.Add<Label>();
        ((IRowSource)list).UseRow(row);
        return list;
    }
}

public class TestWindow : Component
{
    /// <summary>
    /// A template for this class must have an element of this name; building fails without one.
    /// </summary>
    [Widget] public Label? m_txtTitle;
    public int m_nKind;
    public Label[] m_Lines = [];
    public TestPrice? m_Price;
    public List<TestPrice> m_Prices = [];
}

/// <summary>
/// Not a component but a plain object within the window, filled through `record`. A copy of the
/// window needs its own instances, with labels of its own.
/// </summary>
[Authored]
public class TestPrice
{
    public Label? m_txtValue;
}

public class TestList : RecycledList<ListSettings, RowView>
{
    public List<string> Data { get; } = [];
    /// <summary>
    /// Counts the rows created and not those bound, which shows whether the list uses its rows
    /// again.
    /// </summary>
    public int Made { get; private set; }

    /// <summary>
    /// Asks for every index and drops those without a row, so the texts come in the order of the
    /// list, including rows kept just outside the view.
    /// </summary>
    public string[] Seen() =>
        [.. Enumerable.Range(0, Count)
            .Select(VisibleRow)
            .Where(static row => row != null)
            .Select(static row => row!.Root.Get<Label>()!.Text)];

    protected override RowView MakeRow(int at)
    {
        Made++;
        return new RowView { Root = CopyRow() };
    }

    /// <summary>
    /// Runs again whenever a row is used for another index, so it must set all that depends on the
    /// index. `Data` needs an entry for each index the list has been told of.
    /// </summary>
    protected override void BindRow(RowView row) => row.Root.Get<Label>()!.Text = Data[row.At];
}

/// <summary>
/// Writes the index itself as the text, so a test can call `Reset` with any count without preparing
/// data.
/// </summary>
public class TestGrid : RecycledGrid<ListSettings, RowView>
{
    protected override RowView MakeRow(int at) => new() { Root = CopyRow() };
    protected override void BindRow(RowView row) => row.Root.Get<Label>()!.Text = $"{row.At}";
}

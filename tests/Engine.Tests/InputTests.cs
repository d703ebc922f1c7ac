/*
 * Checks how posted events become touches and gestures. Events are queued with Input.Post, or come
 * through SdlInput.Post from system events, and take effect only when the loop steps; several
 * events for one pointer are spread over frames so that no phase is skipped. Gestures must be
 * added before the events they should see, and report through Updated.
 */
using SDL;

namespace Tiv.Engine;

public class InputTests : TestWorld
{
    private static void Post(InputKind kind, float x, float y = 0, int id = 0) => Input.Post(new(kind) { Id = id, Position = new(x, y) });

    [Fact]
    public void ClicksWithinOneFrameArePressedAndReleasedWhereTheyWere()
    {
        List<(TouchPhase Phase, float X)> seen = [];
        foreach (float x in new[] { 10f, 400 })
        {
            Post(InputKind.TouchMove, x);
            Post(InputKind.TouchDown, x);
            Post(InputKind.TouchMove, x + 1);
            Post(InputKind.TouchUp, x + 1);
        }
        Post(InputKind.TouchDown, 20);
        Post(InputKind.TouchDown, 30); // the release of the first touch was lost
        // Ten events were posted before the first frame, yet each frame shows just one phase. The
        // second press without a release first ends the old touch as Lost, which takes a frame of
        // its own, so seven frames are needed.
        for (int i = 0; i < 7; i++)
        {
            Frames(1);
            seen.AddRange(Input.Touches.Select(static touch => (touch.Phase, touch.Position.X)));
        }
        Assert.Equal(
            [
                (TouchPhase.Began, 10), (TouchPhase.Ended, 11), (TouchPhase.Began, 400), (TouchPhase.Ended, 401),
                (TouchPhase.Began, 20), (TouchPhase.Lost, 20), (TouchPhase.Began, 30),
            ],
            seen);
    }

    /// <summary>The system reported one tap twice, so a box was ticked and cleared again.</summary>
    [Fact]
    public void ATapThatTheDesktopTellsTwiceIsOne()
    {
        int taps = 0;
        // times in microseconds
        foreach ((ulong time, bool down) in ((ulong, bool)[])
        [
            (100_000, true), (100_100, false), (100_400, true), (100_500, false), (160_000, true), (161_000, false),
        ])
        {
            SDL_EventType type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
            // The system's timestamps are in nanoseconds, hence the factor of 1000.
            SdlInput.Post(
                new SDL_Event { button = new SDL_MouseButtonEvent { type = type, timestamp = time * 1000, button = 1, down = down } },
                density: 1, size: new Vector2(100), writes: false);
        }
        for (int i = 0; i < 7; i++)
        {
            Frames(1);
            taps += Input.Touches.Count(static touch => touch.Phase == TouchPhase.Began);
        }
        Assert.Equal(2, taps);
    }

    [Fact]
    public void APanReportsItsStatesInOrder()
    {
        List<string> states = [];
        var pan = new PanGesture { Threshold = 5 };
        pan.Updated.Add(gesture => states.Add($"{gesture.State} {gesture.Moved.X}"));
        Gesture.Add(pan);
        Post(InputKind.TouchDown, 0);
        Frames(1);
        // The move to 3 stays below the threshold of 5 and reports nothing. Moved is the distance
        // since the previous step, not since the press: 8 - 3 = 5, then 20 - 8 = 12, then 0 while
        // the pointer rests.
        foreach (float x in new[] { 3f, 8, 20 })
        {
            Post(InputKind.TouchMove, x);
            Frames(1);
        }
        Frames(1); // the pointer doesn't move
        Post(InputKind.TouchUp, 20);
        Frames(2);
        Assert.Equal(["Began 5", "Executing 12", "Executing 0", "Executing 0", "Ended 0", "Possible 0"], states);
    }

    [Fact]
    public void TheWheelPinchesInOneFrame()
    {
        float spread = 1;
        List<GestureState> states = [];
        var pinch = new PinchGesture();
        pinch.Updated.Add(gesture =>
        {
            states.Add(gesture.State);
            // Spread is a factor for one update, so the factors are multiplied. Two notches of the
            // wheel give 1.1 * 1.1 = 1.21.
            spread *= gesture.State == GestureState.Executing ? gesture.Spread : 1;
        });
        Gesture.Add(pinch);
        Input.Post(new(InputKind.Wheel) { Wheel = new(0, 2) });
        Frames(2);
        Assert.Equal(1.21f, spread, 3);
        Assert.Equal([GestureState.Began, GestureState.Executing, GestureState.Ended, GestureState.Possible], states);
    }
}

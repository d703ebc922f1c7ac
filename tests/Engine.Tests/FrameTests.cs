/*
 * Checks what happens within a frame and in which order: component callbacks, streams, routines,
 * delayed calls and timers, and also that a quiet frame allocates nothing and that a camera's
 * mirror projects correctly. Most tests start something on a Recorder, step the loop with Frames
 * and then compare the shared Log or Clock.Frame. A routine runs up to its first wait inside
 * StartRoutine, so counts of frames begin after that step. With the default step of 0.02 s, five
 * frames are 0.1 s.
 */
using System.Collections;
using R3;

namespace Tiv.Engine;

public class FrameTests : TestWorld
{
    [Fact]
    public void EveryFrameHasTheSameOrder()
    {
        var node = new Node("a");
        Recorder part = node.Add<Recorder>();
        part.Frames().Subscribe(_ => Log.Add("stream"));
        part.CallAfter(0, () => Log.Add("call"));
        part.StartRoutine(Steps());
        // Adding the part and starting the routine have already written "create" and "shown",
        // which aren't part of the frame.
        Log.Clear();
        Frames(1);
        Assert.Equal(["a start", "a fixed", "a frame", "stream", "routine", "call", "a late", "drawn"], Log);

        static IEnumerator Steps()
        {
            yield return null;
            Log.Add("routine");
            // This wait ends in the same frame, after the late callbacks, which is why "drawn"
            // follows "a late" although only one frame is stepped.
            yield return Wait.Drawn;
            Log.Add("drawn");
        }
    }

    [Fact]
    public void ARoutineTakesItsFirstStepInsideTheCallAndNestedOnesGoFirst()
    {
        Recorder part = new Node("a").Add<Recorder>();
        Log.Clear();
        Routine routine = part.StartRoutine(Outer())!;
        Assert.Equal(["inner 1"], Log);
        // Count needs a step after its last entry to end: "inner 1" comes in the call, "inner 2"
        // in the first frame, and the end in the second. There "a late" follows "outer", so
        // "outer" is second from the end.
        Frames(1);
        Assert.Contains("inner 2", Log);
        Frames(1);
        Assert.Equal("outer", Log[^2]); // continues in the same frame in which the inner routine has ended
        Assert.True(routine.Done);

        IEnumerator Outer()
        {
            yield return part.Count("inner", 2);
            Log.Add("outer");
        }
    }

    /// <summary>
    /// Three lifetimes differ here. A routine ends when its owner is hidden and doesn't come back
    /// when it is shown again, a delayed call survives the hiding, and a subscription tied with
    /// EndWith lasts until the owner is destroyed.
    /// </summary>
    [Fact]
    public void HidingEndsRoutinesForGoodButNotDelayedCalls()
    {
        var node = new Node("a");
        Recorder part = node.Add<Recorder>();
        Routine routine = part.StartRoutine(part.Count("step", 9))!;
        part.CallAfter(0.05f, () => Log.Add("called"));
        var ended = new ReactiveProperty<int>();
        ended.Subscribe(value => Log.Add($"value {value}")).EndWith(part);
        node.ActiveSelf = false;
        Assert.True(routine.Done);
        Assert.Null(part.StartRoutine(part.Count("hidden", 1)));
        // Set while the node is hidden; "value 1" must still arrive, since only destruction ends
        // the subscription.
        ended.Value = 1;
        node.ActiveSelf = true;
        Frames(5);
        // The one entry is "step 1", written inside StartRoutine before the node was hidden.
        Assert.Equal(1, Log.Count(line => line.StartsWith("step")));
        Assert.Contains("called", Log);
        EngineObject.DestroyNow(node);
        ended.Value = 2;
        Assert.Contains("value 1", Log);
        Assert.DoesNotContain("value 2", Log);
    }

    /// <summary>
    /// Hiding the owner can't interrupt code that is running, so the routine goes on to its next
    /// yield. There it is dropped and its finally block runs, without this counting as an error.
    /// </summary>
    [Fact]
    public void ARoutineThatHidesItsOwnerEndsWithItsNextWait()
    {
        var node = new Node("a");
        Routine routine = node.Add<Recorder>().StartRoutine(Steps())!;
        Frames(3);
        Assert.Null(routine.Error);
        Assert.Equal(["goes on", "over"], Log[^2..]);

        IEnumerator Steps()
        {
            string word = "goes on";
            try
            {
                yield return null;
                node.ActiveSelf = false;
                Log.Add(word);
                yield return null;
                Log.Add("never");
            }
            finally
            {
                Log.Add("over");
            }
        }
    }

    /// <summary>
    /// The frames each wait takes: 0.1 s / 0.02 s = 5; the condition holds from the third frame;
    /// and a count to 4 writes its first entry in the call and ends in the fourth frame.
    /// </summary>
    public static TheoryData<string, int> Waits => new() { { "seconds", 5 }, { "condition", 3 }, { "routine", 4 } };

    [Theory]
    [MemberData(nameof(Waits))]
    public void WaitsEndInTheirFrame(string kind, int frames)
    {
        Recorder part = new Node("a").Add<Recorder>();
        int start = Clock.Frame;
        // Started before the routine that waits for it, and for each kind of wait, though only
        // "routine" uses it.
        Routine other = part.StartRoutine(part.Count("other", 4))!;
        object wait = kind switch
        {
            "seconds" => Wait.Seconds(0.1f),
            "condition" => Wait.Until(() => Clock.Frame >= start + 3),
            _ => other,
        };
        int ended = 0;
        part.StartRoutine(Steps());
        Frames(8);
        Assert.Equal(start + frames, ended);

        IEnumerator Steps()
        {
            yield return wait;
            ended = Clock.Frame;
        }
    }

    [Fact]
    public void AnErrorEndsTheWholeRoutineIsKeptAndHurtsNobodyElse()
    {
        Recorder part = new Node("a").Add<Recorder>();
        Recorder other = new Node("b").Add<Recorder>();
        // Throws in each frame, after the entry is logged. The message has to reach the log with
        // the component and the callback named, while the other node still gets both of its
        // frames.
        part.Also = what => { if (what == "frame") { throw new InvalidOperationException("in the frame"); } };
        Routine routine = part.StartRoutine(Outer())!;
        Frames(2);
        Assert.True(routine.Done);
        // The exception crosses from the inner routine to the outer one, and the caller finds it
        // on the routine it started.
        Assert.Equal("nested", routine.Error!.Message);
        Assert.Equal(2, Log.Count(line => line == "b frame"));
        Assert.Contains(Errors, text => text.Contains("Recorder on a, Frame") && text.Contains("in the frame"));

        static IEnumerator Outer()
        {
            yield return Inner();
            Log.Add("never");
        }

        static IEnumerator Inner()
        {
            yield return null;
            throw new InvalidOperationException("nested");
        }
    }

    [Fact]
    public void AComponentsOwnStreamStandsStillWhileItIsHiddenAndCompletesWithIt()
    {
        Recorder part = new Node("a").Add<Recorder>();
        int frames = 0;
        bool completed = false;
        part.Frames().Subscribe(_ => frames++, _ => completed = true);
        Frames(2);
        part.Enabled = false;
        Frames(2);
        part.Enabled = true;
        Frames(1);
        // Two frames before hiding and one after; the two in between aren't made up for later.
        Assert.Equal(3, frames);
        EngineObject.DestroyNow(part);
        Frames(1);
        Assert.True(completed);
    }

    [Fact]
    public void StreamTimersFollowTheLoop()
    {
        int ticks = 0;
        using IDisposable timer = Observable.Interval(TimeSpan.FromSeconds(0.1), TestContext.Current.CancellationToken)
            .Subscribe(_ => ticks++);
        // 25 frames are 0.5 s, so five ticks of 0.1 s. With a scale of 0 the same number of frames
        // adds none, because the timer runs on the loop's time and not on the system's.
        Frames(25);
        Assert.Equal(5, ticks);
        Clock.Scale = 0;
        Frames(25);
        Assert.Equal(5, ticks);
    }

    [Fact]
    public void AQuietFrameAllocatesNothing()
    {
        var root = new Node("root");
        for (int i = 0; i < 50; i++)
        {
            Quiet part = new Node($"node {i}", root).Add<Quiet>();
            part.Frames().Subscribe(static _ => { });
            part.StartRoutine(Forever());
            part.CallAfter(1e6f, static () => { });
        }
        // Lets first-time work such as compiling and growing lists happen before the measurement.
        // The delayed calls, a million seconds away, stay pending throughout.
        Frames(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        static IEnumerator Forever()
        {
            while (true)
            {
                yield return null;
            }
        }
    }

    /// <summary>
    /// Stands in for Recorder, whose entries are new strings. It moves its node in each frame and
    /// reads the world position later, so working that out is measured too.
    /// </summary>
    private sealed class Quiet : Component
    {
        protected override void OnFrame() => Node.LocalPosition = new(Clock.Now, 0, 0);
        protected override void OnLateFrame() => _ = Node.Position;
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(-1, false)] // behind the mirror
    public void AMirrorShowsWhatStandsAboveItUpsideDown(float height, bool shown)
    {
        var at = new Vector3(0.5f, height, 3);
        Camera eye = new Node("Eye")
        {
            Position = new Vector3(0, 2, -6), Rotation = Quaternion.CreateFromYawPitchRoll(0, 0.3f, 0),
        }.Add<Camera>();
        // Has to be computed before Mirror is set, because that changes ViewProjection. The mirror
        // lies at height 0, so the image of (0.5, 1, 3) must appear where the plain camera sees
        // (0.5, -1, 3).
        Vector4 below = Vector4.Transform(new Vector4(at with { Y = -at.Y }, 1), eye.ViewProjection);
        eye.Mirror = new Plane(Vector3.UnitY, 0);
        Vector4 mirrored = Vector4.Transform(new Vector4(at, 1), eye.ViewProjection);
        Assert.Equal(below.X / below.W, mirrored.X / mirrored.W, 1e-4f);
        Assert.Equal(below.Y / below.W, mirrored.Y / mirrored.W, 1e-4f);
        // A point is kept only if its depth lies between -W and W. What is behind the mirror must
        // fall outside, or it would be drawn into the reflection.
        Assert.Equal(shown, MathF.Abs(mirrored.Z) <= mirrored.W);
    }
}

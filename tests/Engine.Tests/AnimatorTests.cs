/*
 * Checks how an Animator fades between clips and where it puts the nodes of the bones. Each test
 * builds its clips in code, plays them and steps a Loop by hand, so the time that passes is known
 * exactly. The results are read as clip weights or as positions of bone nodes.
 */
namespace Tiv.Engine;

public sealed class AnimatorTests
{
    [Theory]
    [InlineData(0.5f)] // during the fall
    [InlineData(3)] // long after the fall
    public void WhatHasEndedGivesWayToWhatComesNext(float fallen)
    {
        var loop = new Loop();
        Animator animator = new Node("Figure").Add<Animator>();
        animator.AddClip(new Clip(new ClipData("Death", 1, false, [], [])), "Death");
        animator.AddClip(new Clip(new ClipData("Stand", 1, true, [], [])), "Stand");
        animator.Play("Death");
        Run(fallen);
        Assert.Equal(1, animator.State("Death")!.Weight); // the last pose of the fall stays
        animator.Play("Stand", fade: 0.2f);
        // The fade takes 0.2 seconds, so after 0.5 the weights must have changed over completely.
        Run(0.5f);
        Assert.Equal((0, 1), (animator.State("Death")!.Weight, animator.State("Stand")!.Weight));

        void Run(float seconds)
        {
            // Rounding may leave a tiny rest and add one step, which doesn't matter to the times
            // tested here.
            for (float left = seconds; left > 0; left -= 0.05f)
            {
                loop.Step(0.05f);
            }
        }
    }

    [Fact]
    public void WhoIsHitTwiceDoesNotJumpBack()
    {
        var loop = new Loop();
        Animator animator = new Node("Figure").Add<Animator>();
        animator.Skeleton = new Skeleton(["Bip01"], [-1], [Vector3.Zero]);
        // The bone moves from x 0 to x 1 in one second, so its x equals the time played.
        animator.AddClip(new Clip(new ClipData("KnockBack", 1, false, [[At(0)], [At(1)]], [])), "KnockBack");
        animator.Play("KnockBack");
        loop.Step(0.3f);
        animator.Play("KnockBack", fade: 0.2f);
        loop.Step(0.01f);
        Node hung = animator.Bone("Bip01")!;
        // The first run stood at 0.3 and the second is at 0.01. With a twentieth of the fade done,
        // an even blend gives about 0.286, while a hard restart would give 0.01.
        Assert.InRange(hung.LocalPosition.X, 0.25f, 0.3f);
        loop.Step(0.3f);
        // The fade is over, so only the second run counts: 0.01 + 0.3.
        Assert.Equal(0.31f, hung.LocalPosition.X, 0.01f);

        static BonePose At(float x) => new(new Vector3(x, 0, 0));
    }

    /// <summary>Nine bones in a row, each turned by a ninth of a circle, have to end where they begin.</summary>
    [Fact]
    public void BonesHangOnEachOtherTurnedAndEnlarged()
    {
        var loop = new Loop();
        Animator animator = new Node("Ring").Add<Animator>();
        // Bone 0 sits at height 1, and each of the nine others lies 1 further along z from its
        // parent, the bone before it.
        Vector3[] places = [Vector3.UnitY, .. Enumerable.Repeat(Vector3.UnitZ, 9)];
        animator.Skeleton = new Skeleton([.. places.Select(static (_, bone) => $"{bone}")],
            [.. places.Select(static (_, bone) => bone - 1)], places);
        // Each bone turns by 40 degrees and the root doubles the size of what hangs on it. The
        // nine steps of length 2 then point in directions 40 degrees apart and cancel out, so the
        // last bone lands on the first.
        BonePose[] bent = [.. places.Select(static (place, bone) =>
            new BonePose(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Tau / 9), new Vector3(bone == 0 ? 2 : 1)))];
        animator.AddClip(new Clip(new ClipData("Bend", 1, true, [bent, bent], [])), "Bend");
        animator.Play("Bend");
        Node first = animator.Bone("0")!;
        Node second = animator.Bone("1")!;
        Node last = animator.Bone("9")!;
        loop.Step(0.5f);
        Assert.Equal(Vector3.UnitY, first.LocalPosition);
        Assert.Equal(0, Vector3.Distance(Vector3.UnitY, last.LocalPosition), 1e-4f);
        Assert.Equal(0,
            Vector3.Distance(new Vector3(2 * MathF.Sin(MathF.Tau / 9), 1, 2 * MathF.Cos(MathF.Tau / 9)), second.LocalPosition), 1e-4f);
        // This takes back the root's own 40 degrees, so after the next step the second bone lies
        // straight ahead at distance 2.
        animator.Turn("0", Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.Tau / 9));
        loop.Step(0.1f);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 1, 2), second.LocalPosition), 1e-4f);
    }
}

/*
 * Measures one step of the engine's loop with a crowd of animated figures. Fill opens a screen
 * without a window, turns a made-up model into a template and creates all figures from it. Frame
 * then advances the same loop again and again, so each step goes on from where the last one ended.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;

namespace Tiv.Benchmarks;

/// <summary>200 figures with 3,000 triangles and 64 bones each, in the transition between two animations.</summary>
public class ActorBenchmarks
{
    private const int Actors = 200;
    private const int Bones = 64;
    private const int Triangles = 3000;
    private Screen _screen = null!;
    private Loop _loop = null!;

    /// <summary>False only moves the figures. True also draws them; GALLIUM_NOOP=1 leaves out the drawing itself on computers without a graphics card.</summary>
    [Params(false, true)]
    public bool Drawn { get; set; }

    [GlobalSetup]
    public void Fill()
    {
        _screen = new Screen("Benchmark", 320, 180, headless: true);
        _loop = new Loop(_screen);
        Template figure = ModelFile.ToTemplate("Figure", Model());
        for (int i = 0; i < Actors; i++)
        {
            Node actor = figure.Create(null);
            // Rows of 20: figure 45 stands at x = 45 % 20 - 10 = -5 and z = 45 / 20 = 2.
            actor.Position = new Vector3(i % 20 - 10, 0, i / 20);
            Animator animator = actor.GetBelow<Animator>()!;
            animator.Play("Stand");
            // The fade is so long that it doesn't end while measuring, so every step has to blend
            // both animations.
            animator.Play("Run", fade: 1e6f);
            animator.States[0].Weight = animator.States[1].Weight = 0.5f;
        }
        var eye = new Node("Camera") { Position = new Vector3(0, 4, -30) };
        eye.Add<Camera>();
        // One step runs before the measuring, so that work done only the first time isn't counted.
        Frame();
        App.DrawsFrames = Drawn;
    }

    [GlobalCleanup]
    public void End() => _screen.Dispose();

    [Benchmark]
    public void Frame() => _loop.Step(0.016f);

    private static ModelData Model()
    {
        // The bones form a chain, each 0.03 above its parent, so the last is 63 * 0.03 = 1.89 up.
        // The parent of bone n is n - 1, which gives the root -1.
        Vector3[] places = [.. Enumerable.Range(0, Bones).Select(static bone => new Vector3(0, bone == 0 ? 0 : 0.03f, 0))];
        var skeleton = new Skeleton([.. Enumerable.Range(0, Bones).Select(static bone => $"Bone{bone}")],
            [.. Enumerable.Range(0, Bones).Select(static bone => bone - 1)], places);
        // Half as many vertices as triangles, 1500, so each is shared by six corners.
        var vertices = new MeshVertex[Triangles / 2];
        for (int i = 0; i < vertices.Length; i++)
        {
            vertices[i] = new MeshVertex
            {
                Position = new Vector3(i % 5 * 0.1f, i / 5 * 0.006f, i % 3 * 0.1f),
                Normal = Vector3.UnitY, Color = uint.MaxValue, Bones = (uint)(i % Bones) | 0xFF0000,
            };
        }
        // Triangle t joins the vertices t, t + 5 and t + 10, counted round at 1500: the last one,
        // 2999, takes 1499, 4 and 9.
        uint[] corners = [.. Enumerable.Range(0, Triangles * 3).Select(corner => (uint)((corner / 3 + corner % 3 * 5) % vertices.Length))];
        return new ModelData(skeleton, [new MeshData("Body", vertices, corners)], [Clip("Run", 0.2f), Clip("Stand", -0.1f)]);

        // All bones swing together round the vertical axis in one sine wave. Of the 31 poses the
        // last equals the first except for rounding, so a repeat shows no jump.
        ClipData Clip(string name, float turn)
        {
            BonePose[] Pose(int pose)
            {
                Quaternion turned = Quaternion.CreateFromYawPitchRoll(turn * MathF.Sin(pose / 30f * MathF.Tau), 0, 0);
                return Array.ConvertAll(places, place => new BonePose(place) { Rotation = turned });
            }
            return new(name, 1, true, [.. Enumerable.Range(0, 31).Select(Pose)], []);
        }
    }
}

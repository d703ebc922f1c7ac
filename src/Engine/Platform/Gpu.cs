using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>The graphics device. Everything that touches it runs on the main thread.</summary>
internal static class Gpu
{
    /// <summary>What systems call their drawing without a card.</summary>
    private static readonly string[] s_software = ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render", "Software"];

    private static readonly ConcurrentQueue<Action> Released = new();
    private static GL? _gl;

    public static GL GL => _gl ?? throw new InvalidOperationException("There is no screen.");

    /// <summary>False in tests and tools that run without a screen.</summary>
    public static bool Ready => _gl != null;

    /// <summary>It draws on the processor; the quality starts low then.</summary>
    public static bool Software { get; private set; }

    /// <summary>Changes with each screen: what was uploaded before is gone.</summary>
    public static int Generation { get; private set; }

    public static void Start(GL gl)
    {
        _gl = gl;
        Generation++;
        Released.Clear();
        string renderer = gl.GetStringS(StringName.Renderer) ?? "";
        App.Graphics = (renderer, gl.GetStringS(StringName.Version) ?? "");
        Software = Array.Exists(s_software, name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Gives memory of the device back from any thread; it happens before the next picture.</summary>
    public static void Release(Action<GL> free)
    {
        int generation = Generation;
        Released.Enqueue(() =>
        {
            if (generation == Generation)
            {
                free(GL);
            }
        });
    }

    public static void CollectReleased()
    {
        while (Released.TryDequeue(out Action? free))
        {
            free();
        }
    }
}

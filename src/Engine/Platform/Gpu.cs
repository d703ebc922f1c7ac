using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>The graphics device. It may only be used on the main thread.</summary>
internal static class Gpu
{
    /// <summary>Names of the drivers that draw without a graphics card.</summary>
    private static readonly string[] s_software = ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render", "Software"];

    private static readonly ConcurrentQueue<Action> s_released = new();
    private static GL? s_gl;

    public static GL GL => s_gl ?? throw new InvalidOperationException("There is no screen.");

    /// <summary>False in tests and tools that run without a screen.</summary>
    public static bool Ready => s_gl != null;

    /// <summary>Whether the processor draws, because there is no graphics card. The quality then starts low.</summary>
    public static bool Software { get; private set; }

    /// <summary>Goes up with each new screen. Everything that was uploaded for an earlier one is lost.</summary>
    public static int Generation { get; private set; }

    public static void Start(GL gl)
    {
        s_gl = gl;
        Generation++;
        s_released.Clear();
        string renderer = gl.GetStringS(StringName.Renderer) ?? "";
        App.Graphics = (renderer, gl.GetStringS(StringName.Version) ?? "");
        Software = Array.Exists(s_software, name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Frees memory of the graphics device. Can be called on any thread; the memory is freed before the next picture.</summary>
    public static void Release(Action<GL> free)
    {
        int generation = Generation;
        s_released.Enqueue(() =>
        {
            if (generation == Generation)
            {
                free(GL);
            }
        });
    }

    public static void CollectReleased()
    {
        while (s_released.TryDequeue(out Action? free))
        {
            free();
        }
    }
}

/*
 * Holds the targets between drawing the world and showing it, and runs the passes that join them.
 * Use must come first, so that the world is drawn into the multisampled target or, without one,
 * straight into the light target. Finish then resolves the samples, makes the glow in two small
 * targets and combines light and glow in the output.
 */
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>The buffers in which a picture is made before it reaches the window: first the light, then the glow, then the finished colours.</summary>
internal sealed class WorldTargets : IDisposable
{
    private readonly GpuTarget? _smooth;
    private readonly GpuTarget _light;
    private readonly GpuTarget _glow;
    private readonly GpuTarget _other;

    public WorldTargets(int width, int height, int samples)
    {
        Width = width;
        Height = height;
        Samples = samples;
        _smooth = samples > 1 ? new GpuTarget(width, height, samples) : null;
        // Depth is needed here only if the world is drawn straight into this target; with several
        // samples, _smooth is drawn into instead.
        _light = new GpuTarget(GpuTexture.Light(width, height), samples > 1 ? null : GpuTexture.Depth(width, height));
        // A quarter of each side, but at least 1: 1920 x 1080 gives 480 x 270, while a width of 3
        // would otherwise give 0.
        int small = Math.Max(1, width / 4);
        int low = Math.Max(1, height / 4);
        _glow = new GpuTarget(GpuTexture.Light(small, low), null);
        _other = new GpuTarget(GpuTexture.Light(small, low), null);
    }

    public int Width { get; }
    public int Height { get; }
    public int Samples { get; }

    /// <summary>Whether a camera has used these buffers for the present picture.</summary>
    public bool Used { get; set; }

    public void Use()
    {
        (_smooth ?? _light).Use();
        Used = true;
    }

    /// <summary>Draws the finished picture into the given target; null stands for the window.</summary>
    public void Finish(WorldPrograms programs, Sunlight light, GpuTarget? target)
    {
        GL gl = Gpu.GL;
        // This has to come before the passes, as they read _light and not the multisampled target.
        _smooth?.CopyTo(_light);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        if (Quality.Glow)
        {
            Pass(programs.Shrink, _light, _glow, new Vector2(1f / Width, 1f / Height), least: 1.15f);
            // Each round blurs sideways into _other and back down into _glow, so the result ends
            // in _glow and no pass reads what it writes. The step grows by round: 1/480, 2/480,
            // then 3/480 for a width of 480.
            for (int i = 1; i <= 3; i++)
            {
                Pass(programs.Blur, _glow, _other, new Vector2((float)i / _glow.Width, 0), 0);
                Pass(programs.Blur, _other, _glow, new Vector2(0, (float)i / _glow.Height), 0);
            }
        }
        if (target != null)
        {
            target.Use();
        }
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
            // The glow passes drew into smaller targets, so the window's full size is set again.
            gl.Viewport(0, 0, (uint)App.Resolution.X, (uint)App.Resolution.Y);
        }
        GpuProgram finish = programs.Finish;
        finish.Use();
        finish.Set("uFrom", 0, _light.Colour!.Handle);
        finish.Set("uGlow", 1, _glow.Colour!.Handle);
        // Without glow, _glow was not filled in this call, so W is set to 0.
        finish.Set("uGrade", Quality.Glow ? light.Grade : light.Grade with { W = 0 });
        finish.Set("uGraded", Quality.Graded ? 1f : 0f);
        finish.Set("uOpaque", target == null ? 1f : 0f);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    public void Dispose()
    {
        _smooth?.Dispose();
        _light.Dispose();
        _glow.Dispose();
        _other.Dispose();
    }

    private static void Pass(GpuProgram program, GpuTarget from, GpuTarget to, Vector2 pixel, float least)
    {
        to.Use();
        program.Use();
        program.Set("uFrom", 0, from.Colour!.Handle);
        program.Set("uPixel", pixel);
        program.Set("uLeast", least);
        Gpu.GL.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }
}

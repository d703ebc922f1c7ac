/*
 * Renders depth from the sun's side into two maps that the world's shaders receive. Measure fills
 * the one for still things, spanning the whole ground, and derives a ground mask from it if the
 * ground has textures; WorldDrawer calls it when the ground or the count of still things changes.
 * DrawActors refills the smaller one around the camera's view. The prepare callback reads the
 * matrices and handles kept here, so each matrix is set before it runs.
 */
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>
/// Works out the shadows. Those of things that stand still are measured once for each map; only the shadows of figures
/// are drawn anew in each frame.
/// </summary>
internal sealed class SunMaps
{
    private const float Height = 60;
    private const int ActorSize = 2048;
    private const float ActorReach = 46;

    private readonly GpuTarget _actors = new(null, GpuTexture.Shadow(ActorSize, ActorSize));
    private readonly GpuTexture _plain = White();
    private GpuTarget? _things;
    private GpuTarget? _mask;
    private uint _sampler;

    public Matrix4x4 ThingsFromSun { get; private set; } = Matrix4x4.CreateScale(0);
    public Matrix4x4 ActorsFromSun { get; private set; } = Matrix4x4.CreateScale(0);
    /// <summary>
    /// Until Measure has run, the actors' map stands in, so that there is a texture to bind.
    /// </summary>
    public uint ThingDepth => (_things ?? _actors).Depth!.Handle;
    public uint ActorDepth => _actors.Depth!.Handle;
    public uint Mask => (_mask?.Colour ?? _plain).Handle;

    /// <summary>The shadow mask for a place without any shadow.</summary>
    public uint Open => _plain.Handle;

    /// <summary>Measures the shadows of everything that stands still, then how much sun each place on the ground gets.</summary>
    public void Measure(Sunlight light, Ground? ground, MeshBatches still, WorldPrograms programs, Action<GpuProgram, Matrix4x4> prepare)
    {
        GL gl = Gpu.GL;
        float size = ground?.Data?.Size ?? 64;
        int resolution = Gpu.Software ? 2048 : 4096;
        _things?.Dispose();
        _things = new GpuTarget(null, GpuTexture.Shadow(resolution, resolution));
        // The map is an eighth wider than the ground: a size of 64 gives 72 units.
        ThingsFromSun = FromSun(light, new Vector3(size / 2, 0, size / 2), size * 1.125f);
        _things.Use();
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Disable(EnableCap.CullFace);
        prepare(programs.ThingDepth, ThingsFromSun);
        still.Draw();
        if (ground?.Textures is { } textures)
        {
            MeasureGround(textures, programs, prepare, resolution / 2);
        }
    }

    /// <summary>
    /// Needs depth testing and depth writing switched on by the caller, as DrawCamera does; with
    /// writing off, the clear would leave the last figures in the map.
    /// </summary>
    public void DrawActors(Sunlight light, Vector3 middle, MeshBatches actors,
        WorldPrograms programs, Action<GpuProgram, Matrix4x4> prepare)
    {
        GL gl = Gpu.GL;
        // moving in whole units keeps the edges of shadows from flickering
        ActorsFromSun = FromSun(light, new Vector3(MathF.Round(middle.X), 0, MathF.Round(middle.Z)), ActorReach);
        _actors.Use();
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Disable(EnableCap.CullFace);
        prepare(programs.ActorDepth, ActorsFromSun);
        actors.Draw();
    }

    private unsafe void MeasureGround(GroundTextures ground, WorldPrograms programs, Action<GpuProgram, Matrix4x4> prepare, int size)
    {
        GL gl = Gpu.GL;
        _mask?.Dispose();
        _mask = new GpuTarget(new GpuTexture(size, size, InternalFormat.RG8, PixelFormat.RG, PixelType.UnsignedByte, steps: true), null);
        _mask.Use();
        gl.Disable(EnableCap.DepthTest);
        GpuProgram program = programs.Mask;
        // This also binds an empty vertex array, which the draw of three vertices without a buffer
        // below relies on.
        prepare(program, ThingsFromSun);
        program.Set("uHeights", 4, ground.Floor.Handle);
        program.Set("uOpen", 5, ground.Open.Handle);
        program.Set("uSunDepth", 1, ThingDepth);
        program.Set("uSoft", Gpu.Software ? 16 : 40);
        if (_sampler == 0)
        {
            _sampler = gl.GenSampler(); // reads the stored distances themselves; textures for shadows normally answer only comparisons
            gl.SamplerParameter(_sampler, SamplerParameterI.CompareMode, (int)GLEnum.None);
            gl.SamplerParameter(_sampler, SamplerParameterI.MinFilter, (int)GLEnum.Nearest);
            gl.SamplerParameter(_sampler, SamplerParameterI.MagFilter, (int)GLEnum.Nearest);
        }
        // The same depth texture sits on units 1 and 6; the sampler overrides its settings on unit
        // 6 only, and is unbound after drawing so that later textures there keep their own.
        program.Set("uSunDistance", 6, ThingDepth);
        gl.BindSampler(6, _sampler);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.BindSampler(6, 0);
        gl.BindTexture(TextureTarget.Texture2D, _mask.Colour!.Handle);
        // Drawing filled only the largest level, so the smaller ones are made afterwards.
        gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private static Matrix4x4 FromSun(Sunlight light, Vector3 middle, float size)
    {
        const float Near = 5;
        const float Far = 120;
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(middle + light.Direction * Height, middle, Vector3.UnitZ);
        // An orthographic projection for row vectors: size is the full width, so size / 2 lands on
        // 1. Depth 5 becomes (10 - 125) / 115 = -1, and 120 becomes (240 - 125) / 115 = 1.
        return view * new Matrix4x4(2 / size, 0, 0, 0, 0, 2 / size, 0, 0, 0, 0, 2 / (Far - Near), 0, 0, 0, -(Far + Near) / (Far - Near), 1);
    }

    private static GpuTexture White() => GpuTexture.Colour(1, 1, [255, 255, 255, 255], steps: true);
}

using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>Draws what each camera sees, in the order of the cameras.</summary>
internal sealed unsafe class WorldDrawer
{
    /// <summary>Height in pixels below which a figure is drawn with fewer triangles.</summary>
    private const float SmallFigure = 80;

    /// <summary>How far a figure may have faded and still throw a shadow.</summary>
    private const float Translucent = 0.5f;

    /// <summary>The radius of the opening that a great creature gets around a character behind it.</summary>
    private const float Opening = 1.6f;

    /// <summary>How much transparent scenery is brightened: a dark veil would look like dirt on what lies behind it.</summary>
    private const float Pale = 0.2f;

    /// <summary>If lamps add no more light than this, the air around them doesn't glow.</summary>
    private const float Daylight = 0.2f;

    /// <summary>
    /// The camera's usual distance from the player's character; it steps back further only for something large. Haze
    /// begins behind the character.
    /// </summary>
    private const float Usual = 24;

    private static WorldDrawer? s_present;
    private static int s_generation = -1;

    private readonly MeshBatches _things = new();
    private readonly MeshBatches _actors = new();
    private readonly MeshBatches _shadows = new();
    private readonly MeshBatches _found = new();
    private readonly MeshBatches _opened = new();
    private readonly MeshBatches _faded = new();
    private readonly MeshBatches _still = new();
    private readonly List<Placement> _plants = [];
    private readonly EffectShapes _halos = new();
    private readonly BoneBuffer _bones = new();
    private readonly SunMaps _sun = new();
    private readonly Dictionary<bool, WorldPrograms> _programs = [];
    private readonly Dictionary<(int, int), WorldTargets> _targets = [];
    private readonly uint _nothing = Gpu.GL.GenVertexArray();
    private readonly uint _effectLayout = Gpu.GL.GenVertexArray();
    private readonly uint _effectBuffer = Gpu.GL.GenBuffer();
    private GpuTarget? _reduced;
    private Sunlight _light = Sunlight.Present;
    private Camera _camera = null!;
    private object? _measured;
    private int _measuredCount;

    private WorldDrawer()
    {
        GL gl = Gpu.GL;
        gl.BindVertexArray(_effectLayout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _effectBuffer);
        uint size = (uint)sizeof(EffectShapes.Corner);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 3, VertexAttribPointerType.Float, false, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)24);
        for (uint i = 0; i < 3; i++)
        {
            gl.EnableVertexAttribArray(i);
        }
    }

    /// <summary>How strongly the player's character shines through whatever hides them.</summary>
    private static float ShiningThrough => Quality.Cheap ? 0.45f : 0.5f;

    /// <summary>
    /// How much stays visible of scenery in front of the player's character: enough to still recognise a house. More in
    /// full quality, where bright things behind would outshine it.
    /// </summary>
    private static float Veil => Quality.Cheap ? 0.55f : 0.6f;

    private WorldPrograms Programs =>
        _programs.TryGetValue(Quality.Cheap, out WorldPrograms? known)
            ? known
            : _programs[Quality.Cheap] = new WorldPrograms(Quality.Cheap);

    /// <summary>Draws all cameras. Those that draw into a texture come first, because others may show that texture.</summary>
    public static void DrawAll()
    {
        if (s_generation != Gpu.Generation)
        {
            s_generation = Gpu.Generation;
            s_present = new WorldDrawer();
        }
        s_present!.Draw();
    }

    private void Draw()
    {
        GL gl = Gpu.GL;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)App.Resolution.X, (uint)App.Resolution.Y);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        for (int i = 0; i < Renderer.All.Count; i++)
        {
            Renderer.All[i].Seen = false;
        }
        _bones.Clear();
        Camera.AboutToDraw.Raise();
        EffectShapes.Frame.CastShadows();
        Camera.All.Sort(static (a, b) => a.Target != null != (b.Target != null) ? (a.Target != null ? -1 : 1) : a.Order.CompareTo(b.Order));
        _light = Sunlight.Present;
        MeasureStill();
        bool hidden = Curtain.HidesWorld;
        for (int i = 0; i < Camera.All.Count; i++)
        {
            _camera = Camera.All[i];
            if (hidden && _camera.Target == null)
            {
                continue;
            }
            _light = _camera.Light ?? Sunlight.Present;
            DrawCamera();
        }
        ForgetTargets();
        for (int i = 0; i < Renderer.All.Count; i++)
        {
            if (Renderer.All[i].Bones is { } figure)
            {
                figure.Seen = false;
            }
        }
        for (int i = 0; i < Renderer.All.Count; i++)
        {
            if (Renderer.All[i] is { Seen: true, Bones: { } figure })
            {
                figure.Seen = true;
            }
        }
        EffectShapes.Frame.Clear();
    }

    /// <summary>Measures the shadows of everything that stands still: once for each map, and again when such a thing is added or removed.</summary>
    private void MeasureStill()
    {
        int count = Renderer.AllStill.Count;
        object? ground = Ground.Present;
        if (count == _measuredCount && ReferenceEquals(ground, _measured))
        {
            return;
        }
        (_measured, _measuredCount) = (ground, count);
        foreach (MeshBatches batches in (ReadOnlySpan<MeshBatches>)[_still, _things, _actors, _shadows, _found, _opened, _faded])
        {
            batches.Forget();
        }
        foreach (Renderer renderer in Renderer.AllStill)
        {
            if (renderer is { CastsShadow: true, Mesh: { } mesh })
            {
                _still.Add(mesh, Placement.At(renderer.Node.ToWorld));
            }
        }
        _sun.Measure(_light, Ground.Present, _still, Programs, Prepare);
    }

    private void DrawCamera()
    {
        Collect();
        GL gl = Gpu.GL;
        gl.FrontFace(_camera.Mirror == null ? FrontFaceDirection.CW : FrontFaceDirection.Ccw);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
        if (Quality.Shadows && !Quality.Cheap && _camera.Mirror == null) // a mirror image uses the shadows that are already there
        {
            Vector3 ahead = _camera.Node.Position + Vector3.TransformNormal(Vector3.UnitZ, _camera.Node.ToWorld) * 22;
            _sun.DrawActors(_light, ahead, _shadows, Programs, Prepare);
        }
        // mirror images, and whatever is added to an earlier picture, are drawn in their finished colours at once
        bool finished = Quality.Cheap || _camera.ClearColor == null || _camera.Mirror != null;
        (int width, int height) = PictureSize(out bool reduced);
        WorldTargets? targets = finished ? null : Targets(width, height);
        GpuTarget? small = finished && reduced ? Reduced(width, height) : null;
        if (targets != null)
        {
            targets.Use();
        }
        else if (small != null)
        {
            small.Use();
        }
        else if (_camera.Target != null)
        {
            _camera.Target.Target.Use();
        }
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
            gl.Viewport(0, 0, (uint)_camera.Size.X, (uint)_camera.Size.Y);
        }
        if (_camera.ClearColor is { } clear)
        {
            gl.ClearColor(clear.R, clear.G, clear.B, clear.A);
            gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        }
        else
        {
            gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        }
        DrawWorld();
        targets?.Finish(Programs, _light, _camera.Target?.Target);
        small?.CopyToWindow();
        gl.BindVertexArray(_nothing);
    }

    /// <summary>
    /// The size at which the world is drawn, which players can limit; windows over the world stay sharp. Lines are
    /// counted as on a wide screen, so that a tall, narrow window isn't reduced more.
    /// </summary>
    private (int Width, int Height) PictureSize(out bool reduced)
    {
        Vector2 size = _camera.Size;
        float lines = Math.Min(size.Y, size.X * 9 / 16);
        reduced = _camera is { Target: null, ClearColor: not null } && lines > Quality.Lines;
        size = reduced ? size * (Quality.Lines / lines) : size;
        return ((int)size.X, (int)size.Y);
    }

    private void DrawWorld()
    {
        GL gl = Gpu.GL;
        Matrix4x4 view = _camera.ViewProjection;
        WorldPrograms programs = Programs;
        DrawSolid(programs, view);

        int groundLayer = Ground.Present == null ? 0 : 1 << Ground.Present.Node.Layer;
        GroundTextures? ground = (_camera.Layers & groundLayer) != 0 ? Ground.Present!.Textures : null;
        if (ground != null)
        {
            DrawGround(ground, programs, view);
        }
        gl.Disable(EnableCap.StencilTest);
        gl.DepthMask(false);
        gl.Disable(EnableCap.CullFace);
        if (_camera.Sky)
        {
            DrawSky(programs, view);
        }
        gl.Enable(EnableCap.Blend);
        if (ground != null && _camera.Mirror == null)
        {
            DrawWater(ground, programs.Water, view);
        }
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        if (ground != null && _camera.Mirror == null && _light.Lamps > Daylight)
        {
            DrawHalos(Ground.Present!.Lamps, Ground.Present.Data!, programs.Halos, view);
        }
        DrawTransparent(programs, view);
        gl.Disable(EnableCap.Blend);
    }

    /// <summary>Draws figures and scenery, and marks the pixels in which figures are seen.</summary>
    private void DrawSolid(WorldPrograms programs, Matrix4x4 view)
    {
        GL gl = Gpu.GL;
        gl.Enable(EnableCap.CullFace);
        gl.CullFace(TriangleFace.Back);
        Prepare(programs.Actors, view);
        Open(programs.Actors, _camera.Uncovered.From);
        gl.Enable(EnableCap.StencilTest);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        gl.StencilFunc(StencilFunction.Always, 1, 1);
        _actors.Draw();
        DrawOutlines(programs.Actors, _actors);
        gl.StencilFunc(StencilFunction.Always, 0, 1);
        Prepare(programs.Things, view);
        _things.Draw();
    }

    private void DrawWater(GroundTextures ground, GpuProgram program, Matrix4x4 view)
    {
        Gpu.GL.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        Prepare(program, view);
        Texture? mirrored = _camera.Target == null ? Ground.Present!.Reflection.Alive() : null;
        program.Set("uReflects", mirrored == null ? 0f : 1f);
        program.Set("uReflection", 5, mirrored?.Handle ?? 0);
        program.Set("uDepths", 4, ground.Depths.Handle);
        MeshBatches.Draw(ground.Water, [Placement.At(Matrix4x4.Identity)]);
    }

    /// <summary>Draws effects and everything that is transparent.</summary>
    private void DrawTransparent(WorldPrograms programs, Matrix4x4 view)
    {
        GL gl = Gpu.GL;
        Prepare(programs.Effects, view);
        programs.Effects.Set("uFinished", Quality.Cheap ? 1f : 0f);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(-2, -4);
        DrawEffects(EffectShapes.Frame.Shadows);
        DrawEffects(EffectShapes.Frame.Lying);
        gl.Disable(EnableCap.PolygonOffsetFill);
        if (_faded.Any)
        {
            programs.Actors.Use();
            programs.Actors.Set("uOpened", 1f);
            DrawThrough(_faded, programs.Actors, view);
            DrawOutlines(programs.Actors, _faded);
            programs.Actors.Set("uOpened", 0f);
            gl.Disable(EnableCap.CullFace);
            gl.DepthMask(false);
            gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
            Prepare(programs.Effects, view);
        }
        DrawEffects(EffectShapes.Frame.Standing);
        gl.DepthMask(true);
        if (_opened.Any)
        {
            DrawThrough(_opened, programs.Things, view);
        }
        if (_camera.Focus > 0)
        {
            programs.Actors.Use();
            programs.Actors.Set("uHidden", ShiningThrough);
            DrawThrough(_found, programs.Actors, view, DepthFunction.Greater);
            programs.Actors.Set("uHidden", 0f);
        }
    }

    /// <summary>
    /// Draws transparent things over what is seen through them: figures and scenery in front of the player's character,
    /// then the character over what still hides them. Only the nearest surface is drawn.
    /// </summary>
    /// <param name="seen">Greater draws only what lies behind something else; the shader then reverses the depth.</param>
    private void DrawThrough(MeshBatches batches, GpuProgram program, Matrix4x4 view, DepthFunction seen = DepthFunction.Lequal)
    {
        GL gl = Gpu.GL;
        Prepare(program, view);
        gl.Enable(EnableCap.CullFace);
        gl.DepthMask(true);
        gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        gl.Enable(EnableCap.StencilTest);
        // the character doesn't shine through other visible figures, which would look like glass
        gl.StencilFunc(seen == DepthFunction.Greater ? StencilFunction.Equal : StencilFunction.Always, 0, 1);
        gl.DepthFunc(seen);
        gl.ColorMask(false, false, false, false);
        batches.Draw();
        gl.ColorMask(true, true, true, true);
        gl.DepthFunc(DepthFunction.Equal);
        batches.Draw();
        gl.DepthFunc(DepthFunction.Lequal);
        gl.Disable(EnableCap.StencilTest);
    }

    private void DrawOutlines(GpuProgram program, MeshBatches actors)
    {
        if (Quality.Outlines && !Quality.Cheap && _camera.Mirror == null) // mirror images need no outlines, because nobody can touch them
        {
            program.Set("uOutline", 1.25f * _camera.Size.Y / 720);
            Gpu.GL.CullFace(TriangleFace.Front);
            actors.Draw();
            Gpu.GL.CullFace(TriangleFace.Back);
        }
    }

    /// <summary>
    /// Tells the shader which part of the picture must stay free for the player's character and their opponent, up to
    /// the given place.
    /// </summary>
    private void Open(GpuProgram program, Vector3 end)
    {
        Vector3 from = _camera.ToScreen(_camera.Uncovered.From);
        Vector3 to = _camera.ToScreen(end);
        float distance = _camera.Focus > 0 ? MathF.Max(from.Z, to.Z) : 0;
        float drawn = PictureSize(out _).Height / _camera.Size.Y;
        program.Set("uUncovered", new Vector4(from.X, from.Y, to.X, to.Y) * drawn);
        float size = distance > 0 ? Opening * _camera.PixelsAt(distance) * drawn : 1;
        program.Set("uOpening", new Vector3(size, distance, MathF.Max(_camera.TooNear, 1e-6f)));
    }

    private void DrawGround(GroundTextures ground, WorldPrograms programs, Matrix4x4 view)
    {
        GL gl = Gpu.GL;
        if (ground.Hills != null && _camera.Mirror == null) // hazy hills would make the reflection look milky
        {
            MeshBatches.Draw(ground.Hills, [Placement.At(Matrix4x4.Identity)]);
        }
        if (Quality.Grass)
        {
            Prepare(programs.Grass, view);
            programs.Grass.Set("uPaint", 4, ground.Paint.Handle);
            gl.Disable(EnableCap.CullFace);
            var seen = new Frustum(view);
            foreach ((Mesh mesh, Placement[] places) in ground.Plants)
            {
                _plants.Clear();
                foreach (ref readonly Placement place in places.AsSpan())
                {
                    if (seen.Sees(new Vector3(place.Row0.W, place.Row1.W, place.Row2.W), mesh.Radius * 1.5f))
                    {
                        _plants.Add(place);
                    }
                }
                MeshBatches.Draw(mesh, CollectionsMarshal.AsSpan(_plants));
            }
            gl.Enable(EnableCap.CullFace);
        }
        Prepare(programs.Ground, view);
        programs.Ground.Set("uPaint", 4, ground.Paint.Handle);
        ground.Paint.Halve(App.TextureLimit);
        MeshBatches.Draw(ground.Land, [Placement.At(Matrix4x4.Identity)]);
    }

    private void DrawSky(WorldPrograms programs, Matrix4x4 view)
    {
        GL gl = Gpu.GL;
        Prepare(programs.Sky, view);
        Matrix4x4.Invert(view, out Matrix4x4 back);
        programs.Sky.Set("uBack", back);
        programs.Sky.Set("uFinished", Quality.Cheap ? 1f : 0f);
        gl.BindVertexArray(_nothing);
        gl.DepthRange(1, 1); // the sky lies behind everything
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.DepthRange(0, 1);
    }

    /// <summary>
    /// Draws the glow of the air around each lamp, a little nearer to the camera than the post. If the character stands
    /// in it, it is drawn in several layers: a single one would cut through their hair.
    /// </summary>
    private void DrawHalos(List<Lamp> lamps, GroundData ground, GpuProgram program, Matrix4x4 view)
    {
        const float Nearer = 0.3f, Flicker = 0.05f;
        const int Sheets = 7;
        const float Apart = 0.18f;
        var seen = new Frustum(view);
        _halos.Clear();
        for (int i = 0; i < lamps.Count; i++)
        {
            Lamp lamp = lamps[i];
            if (lamp.Halo <= 0 || !seen.Sees(lamp.Place, lamp.Halo))
            {
                continue;
            }
            int sheets = StandsIn(_camera.Uncovered.From, lamp) || StandsIn(_camera.Uncovered.To, lamp) ? Sheets : 1;
            float strength = MathF.Min(_light.Lamps, 1) * (1 - Flicker + Flicker * MathF.Sin(Clock.Now * 5 + i * 2.4f)) / sheets;
            Vector3 color = Vector3.SquareRoot(lamp.Color), towards = Vector3.Normalize(_camera.Node.Position - lamp.Place);
            for (int sheet = 0; sheet < sheets; sheet++)
            {
                Vector3 middle = lamp.Place + towards * (Nearer + (sheet - (sheets - 1) / 2f) * Apart);
                float floor = MathF.Max(ground.FloorAt(middle.X, middle.Z), ground.WaterAt(middle.X, middle.Z));
                _halos.Halo(middle, lamp.Halo, middle.Y - floor, new Color(color.X, color.Y, color.Z, strength), _camera);
            }
        }
        Prepare(program, view);
        program.Set("uFinished", Quality.Cheap ? 1f : 0f);
        DrawEffects(_halos.Standing);

        static bool StandsIn(Vector3 person, in Lamp lamp) =>
            Vector2.Distance(new(person.X, person.Z), new(lamp.Place.X, lamp.Place.Z)) < lamp.Halo + 1;
    }

    private void DrawEffects(List<EffectShapes.Corner> corners)
    {
        if (corners.Count > 0)
        {
            GL gl = Gpu.GL;
            gl.BindVertexArray(_effectLayout);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, _effectBuffer);
            gl.BufferData<EffectShapes.Corner>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(corners), BufferUsageARB.StreamDraw);
            gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)corners.Count);
        }
    }

    /// <summary>Sorts everything that this camera sees into lists that are drawn together.</summary>
    private void Collect()
    {
        _things.Clear();
        _actors.Clear();
        _shadows.Clear();
        _found.Clear();
        _opened.Clear();
        _faded.Clear();
        var seen = new Frustum(_camera.ViewProjection);
        float nearEnough = _camera.DistanceAt(SmallFigure * _camera.Size.Y / PictureSize(out _).Height);
        for (int i = 0; i < Renderer.All.Count; i++)
        {
            Renderer renderer = Renderer.All[i];
            if (renderer.Mesh is not { } mesh || !_camera.Shows(renderer.Node))
            {
                continue;
            }
            Vector4 ball = renderer.Ball;
            if (!seen.Sees(ball.AsVector3(), ball.W * 1.3f))
            {
                continue;
            }
            renderer.Seen = true;
            Matrix4x4 world = (renderer.Bones?.Node ?? renderer.Node).ToWorld;
            Placement placement = Placement.At(world);
            if (renderer.SharedMaterials is [{ } material, ..])
            {
                (placement.Look, placement.Color) = (material.Look.Look, material.Look.Color);
            }
            if (placement.Look.Z >= 1)
            {
                continue;
            }
            if (renderer.Bones is { Skeleton: not null } figure)
            {
                placement.Row0 = new Vector4(_bones.Place(figure, renderer.BoneMap), world.M41, world.M43, world.M42);
                Mesh drawn = Vector3.Distance(world.Translation, _camera.Node.Position) > nearEnough * ball.W ? mesh.Far : mesh;
                placement.Look.W = renderer.Opens && _camera.Focus > 0 ? StandsBeforeHero(world.Translation, ball.W) : 0;
                _actors.Add(drawn, placement);
                if (placement.Look.Z > 0 || placement.Look.W > 0)
                {
                    _faded.Add(drawn, placement);
                }
                // not during a talk: whoever stands in front of the character would only look like glass
                if (renderer.ShinesThrough && _camera.OpensWhole < 0.95f)
                {
                    _found.Add(mesh.Far, placement);
                }
                if (renderer.CastsShadow && placement.Look.Z <= Translucent)
                {
                    _shadows.Add(mesh.Far, placement);
                }
            }
            else
            {
                float opened = _camera.Focus > 0 ? placement.Look.W : 0;
                placement.Look.X = MathF.Max(placement.Look.X, Pale * opened);
                placement.Look.W = opened * (1 - Veil * (1 - _camera.OpensWhole));
                (placement.Look.Z > 0 || placement.Look.W > 0 ? _opened : _things).Add(mesh, placement);
            }
        }
        _bones.Upload();
    }

    /// <summary>How far a place lies in front of the player's character as the camera sees it: 0 behind them, 1 beside or before them.</summary>
    private float StandsBeforeHero(Vector3 place, float size)
    {
        const float Behind = 0.35f;
        Vector3 way = _camera.Uncovered.From - place, view = Vector3.TransformNormal(Vector3.UnitZ, _camera.Node.ToWorld);
        var (across, ahead) = (new Vector2(way.X, way.Z), new Vector2(view.X, view.Z));
        float aside = MathF.Abs(across.X * ahead.Y - across.Y * ahead.X) / MathF.Max(ahead.Length(), 1e-4f);
        if (aside > Opening + size && Vector3.Distance(place, _camera.Node.Position) > _camera.TooNear + size)
        {
            return 0; // it hides nothing there, and whatever opens is drawn twice
        }
        return Math.Clamp(1 + Vector2.Dot(across, ahead) / MathF.Max(across.Length() * ahead.Length(), 1e-4f) / Behind, 0, 1);
    }

    private void Prepare(GpuProgram program, Matrix4x4 view)
    {
        program.Use();
        program.Set("uViewProjection", view);
        program.Set("uSunMap", _sun.ThingsFromSun);
        program.Set("uActorMap", _sun.ActorsFromSun);
        program.Set("uCamera", _camera?.Eye ?? default);
        program.Set("uScreen", _camera?.Size ?? Vector2.One);
        program.Set("uTime", Clock.Now);
        program.Set("uFocus", _camera?.Focus ?? 0);
        program.Set("uGroundSize", (float)(Ground.Present?.Data?.Size ?? 64));
        program.Set("uSun", _light.Direction);
        program.Set("uSunColor", _light.Sun);
        program.Set("uSkyColor", _light.Sky);
        program.Set("uBounceColor", _light.Bounce);
        program.Set("uHazeColor", _light.Haze);
        // haze begins further away when the camera steps back, so that the character stays clear
        program.Set("uHaze", _light.HazeShape + Vector4.UnitX * MathF.Max(0, (_camera?.Focus ?? 0) - Usual));
        program.Set("uWaterColor", _light.Water);
        program.Set("uShadowSamples", 1f);
        program.Set("uOutline", 0f);
        program.Set("uBones", 0, _bones.Texture, TextureTarget.TextureBuffer);
        program.Set("uSunDepth", 1, _sun.ThingDepth);
        program.Set("uSunDepthAtCorner", 1);
        program.Set("uActorDepth", 2, _sun.ActorDepth);
        program.Set("uMask", 3, _camera?.Light == null ? _sun.Mask : _sun.Open); // no shadows of trees fall on figures in windows
        program.Set("uMaskAtFeet", 3);
        program.Set("uLampLight", 7, Ground.Present?.Textures?.Lamps.Handle ?? _sun.Mask);
        program.Set("uLamps", Ground.Present == null ? 0 : _light.Lamps);
        Vector3 hero = _camera == null
            ? default
            : _camera.Node.Position + Vector3.TransformNormal(Vector3.UnitZ, _camera.Node.ToWorld) * _camera.Focus;
        program.Set("uHero", hero);
        program.Set("uDisc", _light.Disc);
        program.Set("uGrade", _light.Grade);
        Gpu.GL.BindVertexArray(_nothing);
    }

    private GpuTarget Reduced(int width, int height)
    {
        if (_reduced == null || _reduced.Width != width || _reduced.Height != height)
        {
            _reduced?.Dispose();
            _reduced = new GpuTarget(GpuTexture.Colour(width, height), GpuTexture.Depth(width, height));
        }
        return _reduced;
    }

    private WorldTargets Targets(int width, int height)
    {
        if (_targets.TryGetValue((width, height), out WorldTargets? known) && known.Samples == Quality.Samples)
        {
            return known;
        }
        known?.Dispose();
        return _targets[(width, height)] = new WorldTargets(width, height, Quality.Samples);
    }

    /// <summary>Frees the buffers that no camera has used for this picture, because their window was closed or has another size.</summary>
    private void ForgetTargets()
    {
        foreach ((var size, WorldTargets targets) in _targets)
        {
            if (!targets.Used)
            {
                targets.Dispose();
                _targets.Remove(size);
            }
            targets.Used = false;
        }
    }
}

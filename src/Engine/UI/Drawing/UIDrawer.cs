/*
 * Turns the graphics of every canvas into textured quads in pixels and draws them in runs that
 * share a texture and a clip. DrawAll is the way in for each picture: it renews the shared program
 * and index buffer if the device generation has changed, has BuildAll prepare all canvases, and
 * only then draws. For each canvas, Prepare calls Refresh, which either patches the corners of
 * repainted graphics in place or builds the whole canvas again, and uploads the result. Texture
 * coordinates hold for one Atlas.Version only, so the loops run again when that changes on the
 * way.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>Draws one canvas with a few calls to the graphics device: one for each atlas page and mask.</summary>
internal sealed unsafe class UIDrawer
{
    private static GpuProgram? s_program;
    private static uint s_indices;
    /// <summary>
    /// How many quads the shared index buffer covers. It grows in Upload and goes back to 0 with a
    /// new buffer, so that the next upload fills it.
    /// </summary>
    private static int s_indexedQuads;
    private static int s_generation = -1;

    private readonly List<UIVertex> _vertices = [];
    private readonly List<Batch> _batches = [];
    /// <summary>
    /// In drawing order; Graphic.ShownAt is the index into this list.
    /// </summary>
    private readonly List<Shown> _shown = [];
    private uint _array;
    private uint _buffer;
    private GpuHold? _hold;
    /// <summary>
    /// The atlas version that the corners were built for. If it differs from the current one,
    /// Refresh builds everything again.
    /// </summary>
    private int _version;

    /// <summary>
    /// First and Count are in quads, whereas those of Shown are in corners. Clip holds left,
    /// bottom, right and top in pixels.
    /// </summary>
    private record struct Batch(Texture? Texture, Vector4 Clip, int First, int Count);

    /// <summary>
    /// Where the corners of a graphic are stored, which page it uses, and the opacity and clipping that it inherits.
    /// The count is below 0 if it uses several pages.
    /// </summary>
    private record struct Shown(Graphic Graphic, int First, int Count, Texture? Page, float Alpha, Vector4 Clip);

    /// <summary>The corners of all graphics in pixels, four for each piece.</summary>
    public ReadOnlySpan<UIVertex> Corners => CollectionsMarshal.AsSpan(_vertices);

    public static void DrawAll()
    {
        if (Canvas.All.Count == 0)
        {
            return;
        }
        Atlas.CheckDevice();
        GL gl = Gpu.GL;
        if (s_generation != Gpu.Generation)
        {
            s_generation = Gpu.Generation;
            s_program = ShaderSources.Program("windows", "ui.vert", "ui.frag", []);
            s_indices = gl.GenBuffer();
            s_indexedQuads = 0;
        }
        BuildAll(gl);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)App.Resolution.X, (uint)App.Resolution.Y);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        // Ink has already multiplied the colours by their opacity, so the source counts in full. A
        // glowing piece has alpha 0 and is simply added to what lies behind it.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        s_program!.Use();
        s_program.Set("screen", App.Resolution);
        foreach (Canvas canvas in Canvas.All)
        {
            canvas.Drawer.Draw(gl);
        }
        // Draw leaves the scissor test on; without this, later drawing would be cut to the clip of
        // the last batch.
        gl.Disable(EnableCap.ScissorTest);
        gl.BindVertexArray(0);
    }

    /// <summary>Works out the corners of everything on a canvas, in pixels.</summary>
    public void Build(Canvas canvas)
    {
        int version;
        do
        {
            // Read before any graphic is asked for its quads, so that a change of the atlas during
            // the build shows in the condition below.
            version = Atlas.Version;
            _vertices.Clear();
            _batches.Clear();
            _shown.Clear();
            Vector2 all = App.Resolution;
            Add(canvas, canvas.Node, 1, new Vector4(0, 0, all.X, all.Y));
            // These lists come last and so cover the rest of the canvas. They start with full
            // opacity and the whole screen, so neither groups nor masks above them in the tree
            // apply.
            foreach (Unrolled list in canvas.Unrolled)
            {
                Add(canvas, list.Node, 1, new Vector4(0, 0, all.X, all.Y), hanging: true);
            }
        }
        while (Glyphs.PaintAwaited() || version != Atlas.Version); // repeated if the atlas was full and has been emptied meanwhile
        _version = version;
    }

    /// <summary>
    /// Prepares all canvases before any is drawn, because the device takes no new glyphs while it is drawing. The front
    /// windows come first.
    /// </summary>
    private static void BuildAll(GL gl)
    {
        UsualGlyphs.Paint(Canvas.All[0].Scale);
        int version;
        // A canvas can change the atlas after others were prepared. In the next round those are
        // built again because their version is old, while Refresh returns at once for canvases
        // with nothing to do.
        do
        {
            version = Atlas.Version;
            for (int i = Canvas.All.Count - 1; i >= 0; i--)
            {
                Canvas.All[i].Drawer.Prepare(Canvas.All[i], gl);
            }
        }
        while (version != Atlas.Version);
        Glyphs.HandOver();
    }

    private void Prepare(Canvas canvas, GL gl)
    {
        if (_hold is not { IsCurrent: true })
        {
            (uint array, uint buffer) = (_array, _buffer) = (gl.GenVertexArray(), gl.GenBuffer());
            // Captures the local copies, not the fields, so it deletes exactly these two objects
            // even if the fields hold newer ones by then.
            _hold = new GpuHold(device =>
            {
                device.DeleteVertexArray(array);
                device.DeleteBuffer(buffer);
            });
            // The new buffer is empty, so a full build and upload is forced.
            canvas.Stale = true;
        }
        if (Refresh(canvas))
        {
            // Must be bound before Upload, because the vertex array records the attributes and the
            // index buffer that Draw relies on later.
            gl.BindVertexArray(_array);
            Upload(gl);
        }
    }

    /// <summary>Works out what has changed since the last picture. False if nothing has.</summary>
    public bool Refresh(Canvas canvas)
    {
        bool all = canvas.Stale || _version != Atlas.Version;
        if (!all && canvas.Repainted.Count == 0)
        {
            return false;
        }
        if (all || !Patch(canvas))
        {
            // Cleared before the build, so that a change reported while it runs is kept for the
            // next Refresh.
            canvas.Stale = false;
            canvas.Repainted.Clear();
            Build(canvas);
        }
        return true;
    }

    /// <summary>Overwrites only the corners of changed graphics. False if the whole canvas has to be built again.</summary>
    private bool Patch(Canvas canvas)
    {
        foreach (Graphic graphic in canvas.Repainted)
        {
            // ShownAt may date from an earlier build. If the entry there belongs to another
            // graphic, this one isn't in the picture and there is nothing to overwrite.
            if (graphic.ShownAt < _shown.Count
                && ReferenceEquals(_shown[graphic.ShownAt].Graphic, graphic)
                && !Patch(canvas, _shown[graphic.ShownAt]))
            {
                return false;
            }
        }
        canvas.Repainted.Clear();
        return true;
    }

    /// <summary>
    /// Adds the graphic once more at the end of the list, with the opacity and clip it inherited
    /// before, and copies the new corners over the old if they fit.
    /// </summary>
    private bool Patch(Canvas canvas, in Shown before)
    {
        (int end, int batches) = (_vertices.Count, _batches.Count);
        _batches.Add(default); // an empty entry, so that the new corners aren't added to an earlier batch
        Shown now = Add(canvas, before.Graphic, before.Alpha, before.Clip);
        // Taken only after Add, which can move the list's storage as it grows.
        Span<UIVertex> vertices = CollectionsMarshal.AsSpan(_vertices);
        // letters that are missing are only painted when the whole canvas is built
        bool fits = !before.Graphic.IsAwaited && now.Count >= 0 && now.Count == before.Count && ReferenceEquals(now.Page, before.Page);
        // The number of corners and the page must be the same, because the batches and the places
        // of all later graphics stay as they are. With First 40, Count 8 and 200 corners before,
        // 200 to 207 go to 40 to 47.
        if (fits)
        {
            vertices[end..].CopyTo(vertices[before.First..]);
        }
        CollectionsMarshal.SetCount(_vertices, end);
        _batches.RemoveRange(batches, _batches.Count - batches);
        return fits;
    }

    private void Draw(GL gl)
    {
        gl.BindVertexArray(_array);
        foreach (Batch batch in _batches)
        {
            gl.Enable(EnableCap.ScissorTest);
            // Scissor wants a corner and a size. A mask outside the inherited clip can leave left
            // at 300 and right at 200; the width is then 0 instead of a negative number cast to
            // uint.
            gl.Scissor((int)batch.Clip.X, (int)batch.Clip.Y, (uint)Math.Max(0, batch.Clip.Z - batch.Clip.X),
                (uint)Math.Max(0, batch.Clip.W - batch.Clip.Y));
            s_program!.Set("page", 0, batch.Texture?.Handle ?? 0);
            // Six indices for each quad, and the start is in bytes: First 10 and Count 3 give 18
            // indices from byte 240.
            gl.DrawElements(PrimitiveType.Triangles, (uint)batch.Count * 6,
                DrawElementsType.UnsignedInt, (void*)(batch.First * 6 * sizeof(uint)));
        }
    }

    private void Upload(GL gl)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        fixed (UIVertex* data = CollectionsMarshal.AsSpan(_vertices))
        {
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(_vertices.Count * sizeof(UIVertex)), data, BufferUsageARB.StreamDraw);
        }
        // Offsets and types must match the layout of UIVertex: position, texture coordinates, then
        // the colour as four bytes that the shader sees as 0 to 1.
        Attribute(0, 2, VertexAttribPointerType.Float, false, 0);
        Attribute(1, 2, VertexAttribPointerType.Float, false, 8);
        Attribute(2, 4, VertexAttribPointerType.UnsignedByte, true, 16);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, s_indices);
        int quads = _vertices.Count / 4;
        if (quads > s_indexedQuads)
        {
            // At least doubles, so that it is seldom filled again: 1500 quads after 1024 give
            // 2048, 3000 give 3000.
            s_indexedQuads = Math.Max(quads, Math.Max(1024, s_indexedQuads * 2));
            uint[] indices = new uint[s_indexedQuads * 6];
            // Two triangles for each quad, sharing the diagonal; quad 2 gives 8, 9, 10 and 8, 10,
            // 11.
            for (uint i = 0; i < s_indexedQuads; i++)
            {
                ((ReadOnlySpan<uint>)[i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3]).CopyTo(indices.AsSpan((int)i * 6));
            }
            gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        }

        void Attribute(uint place, int count, VertexAttribPointerType type, bool share, int offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, count, type, share, (uint)sizeof(UIVertex), (void*)offset);
        }
    }

    private void Add(Canvas canvas, Node node, float alpha, Vector4 clip, bool hanging = false)
    {
        Graphic? graphic = null;
        UIBox? box = null;
        Mask? mask = null;
        foreach (Component component in node.ComponentList)
        {
            switch (component)
            {
                case UIBox found: box = found; break;
                case UIGroup group: alpha *= group.Alpha; break;
                case Mask { Enabled: true } found: mask = found; break;
                case Graphic { Running: true } found: graphic = found; break;
            }
        }
        // Leaves out everything below the node as well. The hanging flag isn't handed down, so a
        // hanging box inside an unrolled list is skipped here too.
        if (alpha <= 0.002f || clip.Z <= clip.X || clip.W <= clip.Y || (box is { Hangs: true } && !hanging))
        {
            return;
        }
        if (mask != null && box != null)
        {
            Matrix4x4 place = node.ToWorld;
            (float low, float high) = mask.Edges(box);
            Vector2 min = canvas.ToScreen(Vector2.Transform(new Vector2(box.Min.X - mask.Rim, low), place));
            Vector2 max = canvas.ToScreen(Vector2.Transform(new Vector2(box.Max.X + mask.Rim, high), place));
            // Intersects with the inherited clip, so nested masks only narrow it, and rounds
            // outwards to whole pixels: 10.4 to 50.2 within 0 to 40 becomes 10 to 40.
            clip = new Vector4(Math.Max(clip.X, MathF.Floor(min.X)), Math.Max(clip.Y, MathF.Floor(min.Y)),
                Math.Min(clip.Z, MathF.Ceiling(max.X)), Math.Min(clip.W, MathF.Ceiling(max.Y)));
        }
        // Comes before the children, so that they are painted over it.
        if (graphic != null && box != null)
        {
            graphic.ShownAt = _shown.Count;
            _shown.Add(Add(canvas, graphic, alpha, clip));
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            Node child = node.Child(i);
            if (child.ActiveSelf)
            {
                Add(canvas, child, alpha, clip);
            }
        }
    }

    private Shown Add(Canvas canvas, Graphic graphic, float alpha, Vector4 clip)
    {
        Matrix4x4 place = graphic.Node.ToWorld;
        float scale = canvas.Scale;
        Vector2 origin = canvas.ToScreen(new Vector2(place.M41, place.M42));
        Vector2 right = new Vector2(place.M11, place.M12) * scale;
        Vector2 up = new Vector2(place.M21, place.M22) * scale;
        // True if the node isn't turned or slanted. Only then do two opposite corners describe a
        // quad fully, which the clip test and the shortcuts below need.
        bool straight = right.Y == 0 && up.X == 0;
        if (graphic is Label && straight)
        {
            origin = new Vector2(MathF.Round(origin.X), MathF.Round(origin.Y)); // keeps the letters on whole pixels
        }
        ReadOnlySpan<UIQuad> quads = CollectionsMarshal.AsSpan(graphic.Drawn(scale, Atlas.Version).Quads);
        int first = _vertices.Count;
        int count = first;
        // Makes room for all quads at once; what skipped quads leave over is cut off after the
        // loop.
        CollectionsMarshal.SetCount(_vertices, count + quads.Length * 4);
        Span<UIVertex> vertices = CollectionsMarshal.AsSpan(_vertices);
        Color last = default;
        bool glows = false;
        uint color = 0;
        foreach (ref readonly UIQuad quad in quads)
        {
            if (quad.Color != last || quad.Glows != glows)
            {
                last = quad.Color;
                glows = quad.Glows;
                color = Ink(quad.Color, alpha, quad.Glows);
            }
            Span<UIVertex> four = vertices.Slice(count, 4);
            if (quad.Corners is { } corners)
            {
                for (int i = 0; i < four.Length; i++)
                {
                    // Corners are shares of the way from Min to Max, used for the position and the
                    // texture alike: 0.25 between 0 and 40 is 10.
                    Vector2 at = quad.Min + (quad.Max - quad.Min) * corners[i];
                    four[i] = new UIVertex(origin + right * at.X + up * at.Y, quad.UvMin + (quad.UvMax - quad.UvMin) * corners[i], color);
                }
            }
            else
            {
                Vector2 min = origin + right * quad.Min.X + up * quad.Min.Y;
                Vector2 max = origin + right * quad.Max.X + up * quad.Max.Y;
                if (straight && (max.X <= clip.X || max.Y <= clip.Y || min.X >= clip.Z || min.Y >= clip.W))
                {
                    // The count doesn't advance, so the next quad takes this place.
                    continue;
                }
                Vector2 lowerRight = straight ? new Vector2(max.X, min.Y) : origin + right * quad.Max.X + up * quad.Min.Y;
                Vector2 upperLeft = straight ? new Vector2(min.X, max.Y) : origin + right * quad.Min.X + up * quad.Max.Y;
                four[0] = new UIVertex(min, quad.UvMin, color);
                four[1] = new UIVertex(lowerRight, new Vector2(quad.UvMax.X, quad.UvMin.Y), color);
                four[2] = new UIVertex(max, quad.UvMax, color);
                four[3] = new UIVertex(upperLeft, new Vector2(quad.UvMin.X, quad.UvMax.Y), color);
            }
            Count(quad.Texture, clip, count / 4);
            count += 4;
        }
        CollectionsMarshal.SetCount(_vertices, count);
        // The last batch may also hold earlier graphics, hence at least. For 12 corners, a last
        // batch of 5 quads covers them all; one of 2 quads doesn't, and the count becomes -1,
        // which rules out patching.
        bool isOnePage = count == first || _batches[^1].Count * 4 >= count - first;
        return new Shown(graphic, first, isOnePage ? count - first : -1, count > first ? _batches[^1].Texture : null, alpha, clip);
    }

    private void Count(Texture? texture, Vector4 clip, int quad)
    {
        Span<Batch> batches = CollectionsMarshal.AsSpan(_batches);
        // Compares with the last batch only, since joining an earlier one would change which piece
        // covers which. The span allows counting up in place; the list's indexer would return a
        // copy.
        if (batches.Length > 0 && ReferenceEquals(batches[^1].Texture, texture) && batches[^1].Clip == clip)
        {
            batches[^1].Count++;
        }
        else
        {
            _batches.Add(new Batch(texture, clip, quad, 1));
        }
    }

    private static uint Ink(Color color, float alpha, bool glows)
    {
        float opacity = color.A * alpha;
        // Red 1 at opacity 0.25 becomes 0.25, 0, 0 with alpha 0.25, or with alpha 0 if it glows.
        return new Color(color.R * opacity, color.G * opacity, color.B * opacity, glows ? 0 : opacity).Packed;
    }
}

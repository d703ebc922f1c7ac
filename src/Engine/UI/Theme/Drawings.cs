/*
 * Turns text descriptions into sprites that are painted from vector shapes. Use parses things and
 * skills into two dictionaries, adds each glyph as a sprite at once and sets Find as the finder of
 * Sprites. Find lets Painter split a name at its hyphens, look up the drawing and choose its
 * materials; the result is an action that calls Paint later. Emblems and lessons nest one such
 * action within another. Colours are taken from the theme only when an icon is painted.
 */
using System.Globalization;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Draws icons from short descriptions, in which each area has a material. The same drawing in other materials is
/// another icon, so names contain both: "sword-jade-steel".
/// </summary>
public sealed class Drawings
{
    private const float Canvas = 64;

    /// <summary>The share of an emblem that the thing in its middle fills.</summary>
    private const float InEmblem = 0.6f;

    /// <summary>The share of a book cover that its motif fills, and where the motif lies.</summary>
    private const float OnCover = 0.42f;
    private static readonly SKPoint s_cover = new(23.8f, 14);
    private static readonly SKColor s_seam = new(0x15, 0x0F, 0x13);

    private readonly Dictionary<string, Drawing> _things = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, Drawing> _skills = new(StringComparer.OrdinalIgnoreCase);

    private sealed record Drawing(string[] Materials, List<Facet> Facets);

    /// <summary>
    /// Cut is a filled area with a dark seam, Light a filled area without one, and Line a stroke,
    /// the only kind that uses the facet's Width.
    /// </summary>
    private enum FacetKind
    {
        Cut,
        Light,
        Line,
    }

    private sealed record Facet(FacetKind Kind, string Tone, float Width, float Alpha, SKPath Shape);

    /// <summary>Reads the descriptions of things, skills and glyphs and makes them available as sprites.</summary>
    public static Drawings Use(string things, string skills, string glyphs)
    {
        var drawings = new Drawings();
        Read(things, drawings._things);
        Read(skills, drawings._skills);
        foreach (string line in glyphs.Split('\n'))
        {
            int at = line.IndexOf(" = ", StringComparison.Ordinal);
            if (at > 0 && line[0] != '#')
            {
                AddGlyph("glyph." + line[..at], line[(at + 3)..].Trim());
            }
        }
        Sprites.Finder = drawings.Find;
        return drawings;
    }

    private static void Read(string text, Dictionary<string, Drawing> into)
    {
        Drawing? drawing = null;
        foreach (string line in text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (line[0] == '[')
            {
                string[] head = line.Trim('[', ']').Split(' ');
                into[head[0]] = drawing = new Drawing(head[1..], []);
            }
            else if (line.StartsWith("on ", StringComparison.Ordinal))
            {
                // The drawing named here must have been read before from the same text, because
                // its facets are copied at once. Their tones keep their letters, so they take the
                // materials of the new drawing.
                drawing?.Facets.AddRange(into[line[3..]].Facets);
            }
            else if (!line.StartsWith("# ", StringComparison.Ordinal))
            {
                // a line that begins with a colour starts with # too, but without a space
                drawing?.Facets.Add(ReadFacet(line));
            }
        }
    }

    private static Facet ReadFacet(string line)
    {
        string[] words = line.Split(' ', 4);
        if (words[0] == "line")
        {
            return new Facet(FacetKind.Line, words[1], float.Parse(words[2], CultureInfo.InvariantCulture), 1,
                SKPath.ParseSvgPathData(words[3]));
        }
        bool light = words[0] == "light";
        // The limit on the split keeps the spaces inside the path data. "light a.3/0.4 M0 0H9"
        // becomes a Light with tone a.3 and alpha 0.4; without a slash alpha is 1.
        words = line.Split(' ', light ? 3 : 2);
        string[] tone = words[light ? 1 : 0].Split('/');
        float strength = tone.Length > 1 ? float.Parse(tone[1], CultureInfo.InvariantCulture) : 1;
        return new Facet(light ? FacetKind.Light : FacetKind.Cut, tone[0], 0, strength, SKPath.ParseSvgPathData(words[^1]));
    }

    private static void AddGlyph(string name, string parts) => Sprites.Add(new Sprite(name, new Vector2(24), canvas =>
    {
        foreach (string part in parts.Split('|'))
        {
            // The first character of a part decides, so a mark must follow the | directly: # fills
            // the path, ~ draws a thin line, and anything else is a line of width 2.
            if (part[0] == '#')
            {
                canvas.Fill(SKPath.ParseSvgPathData(part[1..]), SKColors.White);
            }
            else
            {
                canvas.Line(SKPath.ParseSvgPathData(part.TrimStart('~')), SKColors.White, part[0] == '~' ? 1.2f : 2);
            }
        }
    }));

    private Sprite? Find(string name) => Painter(name) is { } paint ? new Sprite(name, new Vector2(Canvas), paint) : null;

    private Action<SKCanvas>? Painter(string name)
    {
        string[] words = name.Split('-');
        if (words[0] == "emblem" && words.Length > 1 && _things.ContainsKey(words[1]))
        {
            return OnMedal(Painter(name["emblem-".Length..]));
        }
        if (words[0] == "lesson" && words.Length > 1 && _skills.TryGetValue(words[1], out Drawing? motif))
        {
            // "lesson-fire-jade" leaves "-jade", so the book is painted as "cover-jade", while the
            // motif keeps its usual materials.
            return OnBook(Painter("cover" + name["lesson-".Length..][words[1].Length..]), motif);
        }
        bool skill = words[0] == "skill" && words.Length > 1;
        Dictionary<string, Drawing> from = skill ? _skills : _things;
        if (!from.TryGetValue(words[skill ? 1 : 0], out Drawing? drawing))
        {
            return null;
        }
        string[] given = words[(skill ? 2 : 1)..];
        // Materials are replaced by position: with two usual ones, "sword-jade" changes only the
        // first, and surplus words are ignored.
        string[] materials = [.. drawing.Materials.Select((usual, i) => i < given.Length ? given[i] : usual)];
        return canvas => Paint(canvas, drawing, materials, skill);
    }

    private Action<SKCanvas> OnMedal(Action<SKCanvas>? thing) => canvas =>
    {
        Painter("medal")?.Invoke(canvas);
        // Centres the thing: 64 * 0.4 / 2 = 12.8 units remain on each side of its 38.4. The move
        // comes before the scaling, so it counts in units of the whole icon.
        canvas.Translate(Canvas * (1 - InEmblem) / 2, Canvas * (1 - InEmblem) / 2);
        canvas.Scale(InEmblem);
        thing?.Invoke(canvas);
    };

    private static Action<SKCanvas> OnBook(Action<SKCanvas>? book, Drawing motif) => canvas =>
    {
        book?.Invoke(canvas);
        canvas.Translate(s_cover);
        canvas.Scale(OnCover);
        Paint(canvas, motif, motif.Materials, skill: false);
    };

    private static void Paint(SKCanvas canvas, Drawing drawing, string[] materials, bool skill)
    {
        if (skill)
        {
            using SKShader ground = SKShader.CreateRadialGradient(new SKPoint(19, 14), Canvas,
                [Mixed(materials[0], 2, 0.12f), Mixed(materials[0], 3, 0.45f)], SKShaderTileMode.Clamp);
            canvas.Fill(Ink.Round(0, 0, Canvas, Canvas, 0), ground);
            canvas.Translate(4.5f, 4.5f);
            canvas.Scale(0.86f);
        }
        // The wide dark shapes all come first, so that they surround the whole drawing and don't
        // cover the colours of neighbouring facets. They reach 1.8 units beyond a line and 2.5
        // beyond a cut.
        foreach (Facet facet in drawing.Facets)
        {
            if (facet.Kind == FacetKind.Line)
            {
                canvas.Line(facet.Shape, s_seam, facet.Width + 3.6f);
            }
            else if (facet.Kind == FacetKind.Cut)
            {
                canvas.Fill(facet.Shape, s_seam);
                canvas.Line(facet.Shape, s_seam, 5);
            }
        }
        foreach (Facet facet in drawing.Facets)
        {
            SKColor colour = Tone(facet.Tone, materials).Sk(facet.Alpha);
            if (facet.Kind == FacetKind.Line)
            {
                canvas.Line(facet.Shape, colour, facet.Width);
                continue;
            }
            canvas.Fill(facet.Shape, colour);
            if (facet.Kind == FacetKind.Cut)
            {
                canvas.Line(facet.Shape, s_seam, 1.3f);
            }
        }
    }

    private static Color Tone(string tone, string[] materials)
    {
        if (tone[0] == '#')
        {
            return Color.Parse(tone);
        }
        int dot = tone.IndexOf('.');
        // A single character before the dot picks a material by its place: "b.2" is tone 2 of the
        // second one, or of the last if the drawing has fewer. A longer name, as in "gold.2", is
        // used as it stands.
        string material = dot == 1 ? materials[Math.Min(tone[0] - 'a', materials.Length - 1)] : tone[..dot];
        return Theme.Current.Material(material, tone[^1] - '0');
    }

    private static SKColor Mixed(string material, int tone, float dark) =>
        Color.Lerp(Theme.Current.Material(material, tone), Color.Parse("#150F13"), dark).Sk();
}

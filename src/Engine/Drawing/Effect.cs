using System.Text.Json;

namespace Tiv.Engine;

/// <summary>How the shapes of an effect are placed in the world.</summary>
public enum EffectForm
{
    /// <summary>A flat shape that faces the camera.</summary>
    Card,
    Ground,

    /// <summary>An open cylinder of rays.</summary>
    Column,

    /// <summary>A vertical strip that starts at the effect's place and turns towards the camera.</summary>
    Upright,

    /// <summary>A strip from the effect's place backwards, against the direction in which it looks; for example an arrow and its trail.</summary>
    Behind,
}

/// <summary>A group of equal shapes that appear together, move, grow and fade.</summary>
public sealed record EffectPart(EffectShape Shape, Color From, Color To)
{
    public EffectForm Form { get; init; }

    /// <summary>When the shapes appear, in seconds after the start of the effect, and how long they last.</summary>
    public float Start { get; init; }
    public float Life { get; init; } = 1;
    public int Count { get; init; } = 1;

    /// <summary>Half the width of a shape when it appears and when it vanishes.</summary>
    public float SizeFrom { get; init; } = 0.5f;
    public float SizeTo { get; init; } = 0.5f;

    /// <summary>The height of a column, or the length of a strip.</summary>
    public float Height { get; init; } = 2;

    /// <summary>Where the first shape stands, relative to the effect.</summary>
    public Vector3 Offset { get; init; }

    /// <summary>How far from the first shape the others may start, and how fast they fly apart.</summary>
    public float Spread { get; init; }
    public float Burst { get; init; }

    /// <summary>How many units a second the shapes rise, and how much of this speed they lose each second.</summary>
    public float Rise { get; init; }
    public float Gravity { get; init; }

    /// <summary>How often each shape turns round in a second.</summary>
    public float Turn { get; init; }

    /// <summary>For shapes that face the camera: bodies up to this far in front don't hide them. So a blow is seen even in a crowd.</summary>
    public float Front { get; init; }

    /// <summary>The radius of the circle on which the shapes are evenly spread, and how often they go round it in a second.</summary>
    public float Ring { get; init; }
    public float Orbit { get; init; }

    /// <summary>Whether the shapes appear one after another without end, each growing bright and fading; for effects that last.</summary>
    public bool Flows { get; init; }

    /// <summary>Whether the shape always stands upright: a cross or an arrow on its side would mean nothing.</summary>
    internal bool StaysUpright =>
        Shape is EffectShape.Plus or EffectShape.Chevron or EffectShape.Drop or EffectShape.Bubble
            or EffectShape.Puff or EffectShape.Page or EffectShape.Crescent;

    /// <summary>Reads a part from a recipe. The shape fades out unless "stays" is set; "from" and "to" are its sizes.</summary>
    public static EffectPart Read(JsonElement recipe, Func<string, Color> color)
    {
        Color ink = color(recipe.GetProperty("color").GetString()!);
        return new EffectPart(Enum.Parse<EffectShape>(recipe.GetProperty("shape").GetString()!, ignoreCase: true), ink,
            Says("stays") ? ink : ink with { A = 0 })
        {
            Form = recipe.TryGetProperty("form", out JsonElement form)
                ? Enum.Parse<EffectForm>(form.GetString()!, ignoreCase: true)
                : EffectForm.Card,
            Offset = recipe.TryGetProperty("offset", out JsonElement at)
                ? new Vector3(at[0].GetSingle(), at[1].GetSingle(), at[2].GetSingle())
                : default,
            Start = Number("start", 0), Life = Number("life", 1), Count = (int)Number("count", 1),
            SizeFrom = Number("from", 0.5f), SizeTo = Number("to", Number("from", 0.5f)),
            Height = Number("height", 2), Spread = Number("spread", 0), Burst = Number("burst", 0), Rise = Number("rise", 0),
            Gravity = Number("gravity", 0), Turn = Number("turn", 0), Front = Number("front", 0),
            Ring = Number("ring", 0), Orbit = Number("orbit", 0), Flows = Says("flows"),
        };

        bool Says(string field) => recipe.TryGetProperty(field, out JsonElement value) && value.GetBoolean();
        float Number(string field, float usual) => recipe.TryGetProperty(field, out JsonElement value) ? value.GetSingle() : usual;
    }
}

/// <summary>One shape of an effect at one moment.</summary>
internal readonly record struct EffectMoment(Vector3 Offset, float Size, float Turn, Color Color);

/// <summary>Draws glowing shapes by a recipe, once or over and over.</summary>
public sealed class Effect : Component
{
    /// <summary>The farthest that a shape is moved towards the camera, as a share of the distance to it.</summary>
    private const float MostFront = 0.5f;

    private float _time;

    /// <summary>Seconds since the effect began, over all its repetitions.</summary>
    private float _played;
    private Vector3 _start;
    private bool _ends;

    [field: Authored]
    public EffectPart[] Parts { get; set; } = [];
    public bool Loops { get; set; }

    /// <summary>If true, the effect starts only when it is told to, not whenever it appears.</summary>
    public bool Waits { get; set; }

    public float Speed { get; set; } = 1;
    public bool Playing { get; private set; }

    /// <summary>The theme's name for the effect, if it belongs to a window; else null.</summary>
    public string? Kind { get; set; }

    /// <summary>Raised when a window's effect begins, with its name.</summary>
    public static Signal<string> Seen { get; } = new();

    /// <summary>Seconds until the last shape has faded.</summary>
    public float Duration
    {
        get
        {
            float longest = 0;
            foreach (EffectPart part in Parts)
            {
                longest = Math.Max(longest, part.Start + part.Life);
            }
            return longest;
        }
    }

    public void Play() => (_time, _played, _start, Playing, _ends) = (0, 0, Node.Position, true, false);

    /// <summary>Ends the effect after the present round, so that its shapes can fade.</summary>
    public void Stop() => _ends = true;

    protected override void OnShown()
    {
        Play();
        Playing = !Waits;
    }

    protected override void OnLateFrame()
    {
        if (!Playing)
        {
            return;
        }
        bool begins = _played == 0;
        _time += Clock.Delta * Speed;
        _played += Clock.Delta * Speed;
        if (begins && _played > 0 && Kind != null)
        {
            Seen.Raise(Kind);
        }
        float duration = Duration;
        if (_time >= duration)
        {
            Playing = Loops && !_ends && duration > 0;
            _time = Playing ? _time % duration : duration;
        }
        if (Node.Canvas is not null)
        {
            Node.Get<EffectPicture>()?.Rebuild(); // in a window, the picture draws the effect at its place in the tree
            return;
        }
        if (Camera.All.Find(static camera => camera.Target == null) is not { } camera || !camera.Shows(Node))
        {
            return;
        }
        for (int i = 0; i < Parts.Length && Playing; i++)
        {
            Draw(i, camera);
        }
    }

    /// <summary>Where a shape of a part is at the moment; false if the part isn't shown.</summary>
    internal bool Shape(int index, int i, out EffectMoment shape)
    {
        EffectPart part = Parts[index];
        float age = part.Flows ? (_played + part.Life * i / part.Count) % part.Life : _time - part.Start;
        if (age < 0 || age >= part.Life)
        {
            shape = default;
            return false;
        }
        float share = age / part.Life;
        float angle = part.Ring > 0 ? MathF.Tau * (i / (float)part.Count + part.Orbit * _played) : Chance(index, i, 1) * MathF.Tau;
        float away = part.Ring + (i == 0 && !part.Flows ? 0 : part.Spread * MathF.Sqrt(Chance(index, i, 2)));
        away += part.Burst * age * (0.5f + Chance(index, i, 3));
        float up = part.Rise * age * (0.6f + 0.8f * Chance(index, i, 4)) - part.Gravity * age * age / 2;
        shape = new EffectMoment(part.Offset + new Vector3(MathF.Cos(angle) * away, up, MathF.Sin(angle) * away),
            float.Lerp(part.SizeFrom, part.SizeTo, share), part.Turn * age * MathF.Tau + (part.StaysUpright ? 0 : angle),
            part.Flows ? part.From with { A = part.From.A * MathF.Sin(share * MathF.PI) } : Color.Lerp(part.From, part.To, share));
        return true;
    }

    private void Draw(int index, Camera camera)
    {
        EffectPart part = Parts[index];
        Matrix4x4 world = Node.ToWorld;
        float scale = new Vector3(world.M11, world.M12, world.M13).Length();
        for (int i = 0; i < part.Count && Shape(index, i, out EffectMoment shape); i++)
        {
            Vector3 at = Vector3.Transform(shape.Offset, world);
            switch (part.Form)
            {
                case EffectForm.Card:
                    Vector3 toEye = camera.Node.Position - at;
                    // it is made smaller by the same share, so that it looks equally large
                    float nearer = MathF.Min(part.Front / toEye.Length(), MostFront);
                    EffectShapes.Frame.Card(at + toEye * nearer, new Vector2(shape.Size * scale * (1 - nearer)),
                        shape.Turn, part.Shape, shape.Color, camera);
                    break;
                case EffectForm.Ground:
                    EffectShapes.Frame.OnGround(at, shape.Size * scale, part.Shape, shape.Color);
                    break;
                case EffectForm.Column:
                    EffectShapes.Frame.Column(at, shape.Size * scale, part.Height * scale, shape.Color);
                    break;
                case EffectForm.Upright:
                    EffectShapes.Frame.Strip(at, at + Vector3.UnitY * part.Height * scale,
                        shape.Size * scale, part.Shape, shape.Color, camera);
                    break;
                case EffectForm.Behind:
                    // the trail is no longer than the way flown so far
                    float length = part.Shape is EffectShape.Tail or EffectShape.Bolt
                        ? MathF.Min(part.Height, Vector3.Distance(_start, at))
                        : part.Height;
                    EffectShapes.Frame.Strip(at - Vector3.TransformNormal(Vector3.UnitZ, world) * length, at,
                        shape.Size * scale, part.Shape, shape.Color, camera);
                    break;
            }
        }
    }

    /// <summary>A random number from 0 to 1 that stays the same as long as the shape lasts.</summary>
    private static float Chance(int part, int shape, int what)
    {
        uint hash = unchecked((uint)(part * 374761393 + shape * 668265263 + what * 1442695041));
        hash = unchecked((hash ^ (hash >> 13)) * 1274126177);
        return ((hash ^ (hash >> 16)) & 0xFFFFFF) / 16777216f;
    }
}

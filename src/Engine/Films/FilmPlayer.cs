namespace Tiv.Engine;

/// <summary>Plays a film in its box. It pauses while hidden. Where a shot shows the world, the box is clear, and somebody else has to set the scene.</summary>
public sealed class FilmPlayer : Graphic
{
    private const float Dissolve = 1.2f;

    /// <summary>A scene opens from black and closes to black, so that nobody sees it being set.</summary>
    private const float Opens = 0.7f, Closes = 0.45f;

    [NotCopied] private Pending<Texture>[] _pictures = [];
    [NotCopied] private SoundSource? _music;

    /// <summary>The sound of the present shot.</summary>
    [NotCopied] private SoundSource? _place;
    [NotCopied] private float _volume = 1;
    [NotCopied] private bool _begun;

    public Film? Film { get; private set; }
    public bool Playing { get; private set; }
    public bool Loops { get; set; }
    public float Position { get; private set; }

    public float Volume
    {
        get => _volume;
        set
        {
            _volume = value;
            _music?.Volume = value;
            _place?.Volume = value;
        }
    }

    /// <summary>The shot that is shown, and for how many seconds it has been; null without a film.</summary>
    public (FilmShot Shot, float Seconds)? Present =>
        Film is { Shots.Count: > 0 } ? (Film.Shots[Shot(Position, out float begin)], Position - begin) : null;

    /// <summary>Raised when the first picture is shown.</summary>
    public Signal Begun { get; } = new();
    public Signal Ended { get; } = new();

    /// <summary>The present caption in each language. It changes when the next picture has half appeared.</summary>
    public IReadOnlyList<string> Caption => Present is not { } present ? []
        : present.Shot.Scene != null ? present.Shot.Caption
        : Film!.Shots[Shot(Position + Dissolve / 2, out _)].Caption;

    /// <summary>Plays a film from the start. Its pictures are loaded while it runs.</summary>
    public void Play(Film film)
    {
        Stop();
        (Film, Playing) = (film, true);
        _pictures = [.. film.Shots.Select(static shot =>
            shot.Picture.Length > 0 && Scenes.Assets != null ? Scenes.Assets.Begin<Texture>(shot.Picture) : Nothing())];
        if (film.Music.Length > 0)
        {
            _music ??= Node.Add<SoundSource>();
            _music.Sound = Scenes.Assets?.Get<Sound>(film.Music);
            _music.Volume = _volume;
            _music.Loops = true;
            _music.Part = SoundPart.Music;
            _music.Play();
        }
    }

    /// <summary>Ends the film and frees its pictures.</summary>
    public void Stop()
    {
        Film = null;
        Playing = false;
        Position = 0;
        _pictures = [];
        _begun = false;
        _music?.Stop(Dissolve);
        _place?.Stop(Dissolve);
        Rebuild();
    }

    protected override void OnFrame()
    {
        if (!Playing || _pictures is [{ KeepWaiting: true }, ..])
        {
            return;
        }
        if (!_begun)
        {
            _begun = true;
            Begun.Raise();
        }
        Position += Clock.RealDelta;
        HearPlace(Present?.Shot.Place ?? "");
        Rebuild();
        if (Position < Film!.Length)
        {
            return;
        }
        if (Loops && Film.Length > 0)
        {
            Position %= Film.Length;
            return;
        }
        Playing = false;
        Ended.Raise();
    }

    protected override void Draw(DrawList list)
    {
        if (Present is { Shot: { Scene: not null } scene, Seconds: var seconds })
        {
            float dark = 1 - Math.Min(seconds / Opens, (scene.Seconds - seconds) / Closes);
            list.Fill(Box.Min, Box.Max, Color.Black.WithAlpha(Math.Clamp(dark, 0, 1)));
            return;
        }
        list.Fill(Box.Min, Box.Max, Color.Black);
        if (Film is not { Shots.Count: > 0 })
        {
            return;
        }
        int shot = Shot(Position, out float begin);
        float end = begin + Film.Shots[shot].Seconds;
        Show(list, shot, begin, shot == 0 || Film.Shots[shot - 1].Scene != null ? (Position - begin) / Dissolve : 1);
        float coming = 1 - (end - Position) / Dissolve;
        if (coming <= 0)
        {
            return;
        }
        if (shot + 1 < Film.Shots.Count)
        {
            Show(list, shot + 1, end, coming);
        }
        else
        {
            list.Fill(Box.Min, Box.Max, Color.Black.WithAlpha(Math.Min(coming, 1)));
        }
    }

    /// <summary>Fades over to the sound of a shot.</summary>
    private void HearPlace(string path)
    {
        Sound? sound = path.Length > 0 ? Scenes.Assets?.Get<Sound>(path) : null;
        if (sound == (_place is { Playing: true } ? _place.Sound : null))
        {
            return;
        }
        _place ??= Node.Add<SoundSource>();
        _place.Stop(Dissolve);
        (_place.Sound, _place.Volume, _place.Loops, _place.Part) = (sound, _volume, true, SoundPart.Place);
        _place.Play();
    }

    private static Pending<Texture> Nothing()
    {
        var nothing = new Pending<Texture>();
        nothing.Complete(null);
        return nothing;
    }

    private int Shot(float at, out float begin)
    {
        begin = 0;
        int shot = 0;
        while (shot < Film!.Shots.Count - 1 && at >= begin + Film.Shots[shot].Seconds)
        {
            begin += Film.Shots[shot++].Seconds;
        }
        return shot;
    }

    /// <summary>Draws one shot. Its view already moves while the picture fades in.</summary>
    private void Show(DrawList list, int shot, float begin, float opacity)
    {
        FilmShot what = Film!.Shots[shot];
        Color color = Color.White.WithAlpha(Math.Clamp(opacity, 0, 1));
        if (_pictures[shot].Result is not { } picture)
        {
            list.Fill(Box.Min, Box.Max, Color.Black.WithAlpha(color.A));
            return;
        }
        float share = Math.Clamp((Position - begin + Dissolve) / (what.Seconds + Dissolve), 0, 1);
        var view = FilmView.Between(what.From, what.To, share * share * (3 - 2 * share));
        Vector2 box = Box.Size;
        Vector2 size = new(view.Width, view.Width * box.Y / box.X * picture.Width / picture.Height);
        size /= Math.Max(1, size.Y); // in a tall box less of the picture's width is shown
        Vector2 corner = Vector2.Clamp(view.Middle - size / 2, Vector2.Zero, Vector2.One - size);
        list.Quads.Add(new UIQuad(picture, Box.Min, Box.Max, new Vector2(corner.X, corner.Y + size.Y),
            new Vector2(corner.X + size.X, corner.Y), color));
    }
}

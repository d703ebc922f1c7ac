namespace Tiv;

/// <summary>Shows a film with its captions in the player's language.</summary>
internal sealed class CMediaPlayerCtrl : CUIBase
{
    /// <summary>Films are written, so there is no finer one to be had.</summary>
    private const string Fine = "_HD";

    private Label m_txtCaption = null!;
    private FilmPlayer _player = null!;

    public Signal OnEnd => _player.Ended;
    public Signal OnVideoFirstFrameReady => _player.Begun;

    public float Volume
    {
        set => _player.Volume = value;
    }

    public bool Loop
    {
        set => _player.Loops = value;
    }

    /// <summary>Films come with the game. Whatever address names one, its name counts. False when there is none.</summary>
    public bool Play(string clipURL)
    {
        string name = Path.GetFileNameWithoutExtension(clipURL);
        name = name.EndsWith(Fine, StringComparison.OrdinalIgnoreCase) ? name[..^Fine.Length] : name;
        if (Scenes.Assets?.Get<Film>($"Films/{name}") is not { } film)
        {
            return false;
        }
        _player.Play(film);
        return true;
    }

    public void Unload()
    {
        _player.Stop();
        m_txtCaption.Text = "";
    }

    protected override void OnCreate() => _player = Node.Add<FilmPlayer>();

    protected override void OnFrame() =>
        m_txtCaption.Text = _player.Caption.ElementAtOrDefault(CLocalization.LanguageIndex == CLocalization.ELanguage.Korean ? 1 : 0) ?? "";
}

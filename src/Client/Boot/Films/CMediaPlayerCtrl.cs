namespace Tiv;

/// <summary>Plays a film with captions in the player's language.</summary>
internal sealed class CMediaPlayerCtrl : CUIBase
{
    /// <summary>Ending of names for high resolution. Films here are drawn by the game, so there is only one version.</summary>
    private const string Fine = "_HD";

    private Label m_txtCaption = null!;
    private FilmPlayer m_Player = null!;
    private FilmStage? _stage;

    public Signal OnEnd => m_Player.Ended;
    public Signal OnVideoFirstFrameReady => m_Player.Begun;

    public float Volume
    {
        set => m_Player.Volume = value;
    }

    public bool Loop
    {
        set => m_Player.Loops = value;
    }

    /// <summary>Plays the film with the address's file name, as all films come with the game. False if there is none.</summary>
    public bool Play(string clipURL)
    {
        string name = Path.GetFileNameWithoutExtension(clipURL);
        name = name.EndsWith(Fine, StringComparison.OrdinalIgnoreCase) ? name[..^Fine.Length] : name;
        if (Scenes.Assets?.Get<Film>($"Films/{name}") is not { } film)
        {
            return false;
        }
        m_Player.Play(film);
        return true;
    }

    public void Unload()
    {
        m_Player.Stop();
        _stage?.Dispose();
        m_txtCaption.Text = "";
    }

    protected override void OnFrame()
    {
        (_stage ??= new FilmStage(m_Player)).Follow();
        int language = CLocalization.LanguageIndex == CLocalization.ELanguage.Korean ? 1 : 0;
        m_txtCaption.Text = m_Player.Caption.ElementAtOrDefault(language) ?? "";
    }
}

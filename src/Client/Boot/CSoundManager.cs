namespace Tiv;

/// <summary>The music. A piece ends, the world is heard for half a minute, then it begins again. Whoever comes back to a place hears it go on where it was left.</summary>
[Lasts(Life.Program)]
internal sealed class CSoundManager : MonoSingleton<CSoundManager>
{
    private const float CHANGING_SPEED = 0.5f;
    private const float Silence = 30;
    private const string LobbyMusic = "Sound/BGM/title";
    private const string FightMusic = "Sound/BGM/battle";

    /// <summary>Music makes room faster than it comes back.</summary>
    private const float YieldingSpeed = 5;

    private readonly Dictionary<Sound, SoundSource> _pieces = [];
    private SoundSource m_AudioSource = null!;
    private SoundSource? m_UIBGMAudioSource;
    private Sound? m_Next;
    private float m_fWaitBGMPlayTime;

    /// <summary>How loud the place wants its music.</summary>
    public float BGMVolume { get; set; } = 1;

    /// <summary>Lowered while a window wants to be heard.</summary>
    public float WindowVolume { get; set; } = 1;

    public float Volume => BGMVolume * WindowVolume * COption.MusicHeard;

    /// <summary>Outside the world the lobby's music plays; a map chooses its own.</summary>
    public void SetGameStep(CGameManager.EGameStep step)
    {
        if (step != CGameManager.EGameStep.GS_INGAME)
        {
            BGMVolume = 1;
            ChangeBGM(Scenes.Assets?.Get<Sound>(LobbyMusic));
        }
    }

    /// <summary>Not at all while something else wants to be heard; then on, or from the start.</summary>
    public void SetBGMPlay(bool play)
    {
        m_AudioSource.Volume = Volume;
        m_AudioSource.Pause(true);
        if (play)
        {
            GoOn();
        }
    }

    /// <summary>The old piece fades out before the new one begins.</summary>
    public void ChangeBGM(Sound? sound)
    {
        if (sound != null && sound != (m_Next ?? m_AudioSource.Sound))
        {
            m_Next = sound == m_AudioSource.Sound ? null : sound;
            m_fWaitBGMPlayTime = 0;
        }
    }

    /// <summary>Players fight each other; afterwards the place's music comes back.</summary>
    public void SetPkChangeBGM(bool fight)
    {
        if (fight)
        {
            ChangeBGM(Scenes.Assets?.Get<Sound>(FightMusic));
        }
        else if (CMapManager.HasInstance)
        {
            CMapManager.s_Instance.SetActiveBGM(CMapManager.ACTIVE_BGM_DEFULT);
        }
    }

    /// <summary>A window's own music; the other pauses.</summary>
    public void PlayUIBGM(Sound? sound)
    {
        if (sound == null)
        {
            return;
        }
        m_AudioSource.Pause(true);
        m_UIBGMAudioSource ??= Node.Add<SoundSource>();
        (m_UIBGMAudioSource.Sound, m_UIBGMAudioSource.Volume) = (sound, Volume);
        m_UIBGMAudioSource.Play();
    }

    public void StopUIBGM()
    {
        m_UIBGMAudioSource?.Stop();
        m_AudioSource.Pause(false);
    }

    protected override void Init()
    {
        base.Init();
        m_AudioSource = Node.Add<SoundSource>();
    }

    private SoundSource SourceOf(Sound piece)
    {
        if (!_pieces.TryGetValue(piece, out SoundSource? source))
        {
            _pieces.Add(piece, source = Node.Add<SoundSource>());
            source.Sound = piece;
        }
        return source;
    }

    protected override void OnFrame()
    {
        if (m_UIBGMAudioSource is { Playing: true } || (CUIResources.HasInstance && CUIResources.s_Instance.MovieManager.m_bPlay))
        {
            m_fWaitBGMPlayTime = 0;
            return;
        }
        float step = CHANGING_SPEED * Clock.RealDelta;
        if (m_Next != null)
        {
            m_AudioSource.Volume = Math.Max(m_AudioSource.Volume - step, 0);
            if (m_AudioSource.Volume == 0 || !m_AudioSource.Playing)
            {
                m_AudioSource.Pause(true);
                m_AudioSource = SourceOf(m_Next);
                (m_AudioSource.Volume, m_Next) = (0, null);
                GoOn();
            }
            return;
        }
        if (m_AudioSource.Playing)
        {
            m_AudioSource.Volume = m_AudioSource.Volume < Volume ? Math.Min(m_AudioSource.Volume + step, Volume) : Math.Max(m_AudioSource.Volume - step * YieldingSpeed, Volume);
            m_fWaitBGMPlayTime = 0;
        }
        else if (m_AudioSource.Sound != null && (m_fWaitBGMPlayTime += Clock.RealDelta) >= Silence)
        {
            m_fWaitBGMPlayTime = 0;
            GoOn();
        }
    }

    /// <summary>Where it was left; from the start when it was over.</summary>
    private void GoOn()
    {
        m_AudioSource.Pause(false);
        if (!m_AudioSource.Playing)
        {
            m_AudioSource.Play();
        }
    }
}

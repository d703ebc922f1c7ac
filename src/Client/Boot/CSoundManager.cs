namespace Tiv;

/// <summary>The music. It becomes quieter or pauses for more important sounds, and a place's music continues where it stopped when the player comes back.</summary>
[Lasts(Life.Program)]
internal sealed class CSoundManager : MonoSingleton<CSoundManager>
{
    private const float CHANGING_SPEED = 0.5f;

    /// <summary>The speed at which the music returns after a fight: in four seconds, or it would leap out of the silence.</summary>
    private const float ReturningSpeed = 0.07f;
    private const float Silence = 30;
    private const string LobbyMusic = "Sound/BGM/title";

    /// <summary>Sounds of nature for the login and lobby. Maps have their own; here it would be dead silent between two pieces.</summary>
    private static readonly string[] s_outside = ["Sound/s_Place/water", "Sound/s_Place/breeze"];
    private const float OutsideVolume = 0.58f;
    private const float OutsideFade = 3;

    /// <summary>Their volume in films, which tell of the river.</summary>
    private const float FilmVolume = 0.8f;
    private const string FightMusic = "Sound/BGM/battle";
    private const string GreatMusic = "Sound/BGM/boss";

    /// <summary>4 dB quieter in the world, so that steps, presses and talks are heard.</summary>
    private const float BehindSteps = 0.76f;

    /// <summary>8 dB quieter during fights, so that the blows stand out.</summary>
    private const float BehindBlows = 0.58f;

    /// <summary>10 dB quieter.</summary>
    private const float Hushed = 0.5f;

    /// <summary>Music fades out faster than it comes back.</summary>
    private const float YieldingSpeed = 5;

    private readonly Dictionary<Sound, SoundSource> _pieces = [];
    private readonly List<(SoundSource Source, Swell Swell)> _outside = [];
    private SoundSource m_AudioSource = null!;
    private SoundSource? m_UIBGMAudioSource;
    private Sound? _next;
    private float m_fWaitBGMPlayTime;
    private float _room = 1;
    private Sound? _great;
    private double _roomUntil;

    /// <summary>The volume that the present place sets for its music.</summary>
    public float BGMVolume { get; set; } = 1;

    public float Volume => BGMVolume * Share * COption.MusicHeard;

    /// <summary>The share of the volume that is left while something else is more important.</summary>
    private float Share => Math.Min(Clock.RealNow < _roomUntil ? _room : 1, CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance switch
    {
        { IsAlive: false } => Hushed,
        _ when CSleepMode.IsDark => Hushed,
        { IsFighting: true } => BehindBlows,
        _ => BehindSteps,
    } : 1);

    /// <summary>True during a great creature's fight; its music then repeats without silence.</summary>
    private bool IsGreat => _great != null && m_AudioSource.Sound == _great;

    /// <summary>Plays the lobby's music outside the world. Maps choose their own.</summary>
    public void SetGameStep(CGameManager.EGameStep step)
    {
        if (step != CGameManager.EGameStep.GS_INGAME)
        {
            BGMVolume = 1;
            ChangeBGM(Scenes.Assets?.Get<Sound>(LobbyMusic));
        }
    }

    /// <summary>Makes the music quieter while a window's sound plays.</summary>
    public void MakeRoom(float share, float seconds)
    {
        _room = Clock.RealNow < _roomUntil ? Math.Min(_room, share) : share;
        _roomUntil = Math.Max(_roomUntil, Clock.RealNow + seconds);
    }

    /// <summary>Stops the music, for example during a film, or lets it fade in again.</summary>
    public void SetBGMPlay(bool play)
    {
        m_AudioSource.Pause(true);
        m_AudioSource.Volume = 0;
        if (play)
        {
            GoOn();
        }
    }

    /// <summary>Changes the music; the old piece fades out first.</summary>
    public void ChangeBGM(Sound? sound)
    {
        if (sound != null && sound != (_next ?? m_AudioSource.Sound))
        {
            _next = sound == m_AudioSource.Sound ? null : sound;
            m_fWaitBGMPlayTime = 0;
        }
    }

    /// <summary>Plays the music of a fight against players or against a great creature, or returns to the place's own.</summary>
    public void SetPkChangeBGM(bool fight, bool great = false)
    {
        if (fight || great)
        {
            Sound? music = Scenes.Assets?.Get<Sound>(great ? GreatMusic : FightMusic);
            _great = great ? music : _great;
            ChangeBGM(music);
        }
        else if (CMapManager.HasInstance)
        {
            CMapManager.s_Instance.SetActiveBGM(CMapManager.ACTIVE_BGM_DEFULT);
        }
    }

    /// <summary>Plays a window's own music; the place's music pauses.</summary>
    public void PlayUIBGM(Sound? sound)
    {
        if (sound == null)
        {
            return;
        }
        m_AudioSource.Pause(true);
        m_UIBGMAudioSource ??= NewSource();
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
        m_AudioSource = NewSource();
        foreach (string path in s_outside)
        {
            SoundSource source = NewSource(SoundPart.Place);
            (source.Sound, source.Loops) = (Scenes.Assets?.Get<Sound>(path), true);
            _outside.Add((source, new Swell()));
        }
    }

    private SoundSource NewSource(SoundPart part = SoundPart.Music)
    {
        SoundSource source = Node.Add<SoundSource>();
        source.Part = part;
        return source;
    }

    private SoundSource SourceOf(Sound piece)
    {
        if (!_pieces.TryGetValue(piece, out SoundSource? source))
        {
            _pieces.Add(piece, source = NewSource());
            source.Sound = piece;
        }
        return source;
    }

    protected override void OnFrame()
    {
        HearOutside();
        if (m_UIBGMAudioSource is { Playing: true } || (CUIResources.HasInstance && CUIResources.s_Instance.MovieManager.m_bPlay))
        {
            m_fWaitBGMPlayTime = 0;
            return;
        }
        float step = CHANGING_SPEED * Clock.RealDelta;
        if (_next != null)
        {
            m_AudioSource.Volume = Math.Max(m_AudioSource.Volume - step, 0);
            if (m_AudioSource.Volume == 0 || !m_AudioSource.Playing)
            {
                m_AudioSource.Pause(true);
                m_AudioSource = SourceOf(_next);
                (m_AudioSource.Volume, _next) = (0, null);
                GoOn();
            }
            return;
        }
        if (m_AudioSource.Playing)
        {
            bool returns = m_AudioSource.Volume >= Hushed * BGMVolume * COption.MusicHeard;
            m_AudioSource.Volume = m_AudioSource.Volume < Volume
                ? Math.Min(m_AudioSource.Volume + (returns ? ReturningSpeed * Clock.RealDelta : step), Volume)
                : Math.Max(m_AudioSource.Volume - step * YieldingSpeed, Volume);
            m_fWaitBGMPlayTime = 0;
        }
        else if (m_AudioSource.Sound != null && ((m_fWaitBGMPlayTime += Clock.RealDelta) >= Silence || IsGreat))
        {
            m_fWaitBGMPlayTime = 0;
            GoOn();
        }
    }

    /// <summary>Plays a river and a breeze in the login and lobby; maps bring their own sounds.</summary>
    private void HearOutside()
    {
        bool film = CUIResources.HasInstance && CUIResources.s_Instance.MovieManager.m_bPlay;
        bool outside = CGameManager.s_Instance.m_eCurrGameStep != CGameManager.EGameStep.GS_INGAME;
        foreach ((SoundSource source, Swell swell) in _outside)
        {
            source.Volume = (film ? FilmVolume : OutsideVolume) * swell.Volume(Clock.RealDelta) * COption.EffectsHeard;
            if (!outside)
            {
                source.Stop(OutsideFade);
            }
            else if (!source.Playing)
            {
                source.Play();
            }
        }
    }

    /// <summary>Continues the music where it was paused, or from the start if it had ended.</summary>
    private void GoOn()
    {
        m_AudioSource.Pause(false);
        if (!m_AudioSource.Playing)
        {
            m_AudioSource.Play();
        }
    }
}

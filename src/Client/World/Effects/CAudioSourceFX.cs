namespace Tiv;

/// <summary>A lasting sound of a place, such as a brook, a fire or a mill. It plays while the player is near.</summary>
internal sealed class CAudioSourceFX : Component
{
    private const float Margin = 15;

    private static readonly List<CAudioSourceFX> s_listAudioSourceFX = [];

    public bool m_blEnabledPlay = true;
    public float MaxDistance = 20;
    public float m_fVolume = 1;

    private readonly Swell _swell = new();
    private SoundSource? m_AudioSource;

    /// <summary>Called once a second: switches off sounds that are too far away to be heard.</summary>
    public static void UpdateAudioSourceFX()
    {
        if (!CMainCamera.HasInstance || !CMapManager.IsMapStart)
        {
            return;
        }
        foreach (CAudioSourceFX sound in s_listAudioSourceFX)
        {
            sound.Node.ActiveSelf = CMainCamera.s_Instance.GetCameraTargetDist(sound.Node.Position) <= sound.MaxDistance + Margin;
            sound.OnPlay();
        }
    }

    protected override void OnCreate()
    {
        m_AudioSource = Node.Get<SoundSource>() ?? Node.Add<SoundSource>();
        (m_AudioSource.Loops, m_AudioSource.Part) = (true, SoundPart.Place);
        s_listAudioSourceFX.Add(this);
    }

    protected override void OnFrame() =>
        SoundDistance.Hear(m_AudioSource!, Node.Position, MaxDistance, m_fVolume * _swell.Volume(Clock.Delta));

    protected override void OnDestroyed() => s_listAudioSourceFX.Remove(this);

    private void OnPlay()
    {
        if (Running && m_blEnabledPlay && COption.SoundFX && m_AudioSource is { Playing: false })
        {
            m_AudioSource.Play();
        }
    }
}

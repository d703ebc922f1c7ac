namespace Tiv;

/// <summary>Plays a sound or other music while its element is shown. A sound may lower the music meanwhile.</summary>
internal sealed class UIFxSound : CUIBase
{
    [Authored] private string m_strSoundPath = "";
    [Authored] private bool m_blPlayOnEnable = true;
    [Authored] private bool m_blLoop = false;
    [Authored] private bool m_bChangeBGM = false;
    [Authored] private float m_fVolume = 1;
    [Authored] private bool m_bUseBgmVolumeControl = false;
    [Authored] private float m_fBgmVolume = 1;
    [Authored] private float _after = 0;
    private uint m_nAudioIndex;

    /// <summary>Seconds after the end of the sound until the music is as loud as before.</summary>
    private const float Echo = 0.5f;

    public void OnPlaySound()
    {
        if (m_bChangeBGM)
        {
            CSoundManager.s_Instance.PlayUIBGM(Scenes.Assets?.Get<Sound>(m_strSoundPath));
            return;
        }
        CUISoundManager.Stop(m_nAudioIndex); // stops an earlier loop, which nothing could end any more
        m_nAudioIndex = CUISoundManager.Play(m_strSoundPath, m_blLoop, m_fVolume);
        if (m_bUseBgmVolumeControl && m_fBgmVolume < 1 && CUISoundManager.Length(m_nAudioIndex) is > 0 and var length)
        {
            CSoundManager.s_Instance.MakeRoom(m_fBgmVolume, length + Echo);
        }
    }

    /// <summary>Starts the sound with a delayed call: parts that are hidden again at once, because the window shows another result, shall not be heard.</summary>
    protected override void OnShown()
    {
        if (m_blPlayOnEnable && Node.GetAbove<CUIPassingNotice>() is not { WasHeard: true })
        {
            CallAfter(_after, OnPlaySound);
        }
    }

    protected override void OnHidden()
    {
        CancelCalls(OnPlaySound);
        if (!CSoundManager.HasInstance)
        {
            return;
        }
        if (m_bChangeBGM)
        {
            CSoundManager.s_Instance.StopUIBGM();
            return;
        }
        if (m_blLoop) // only loops are stopped; a short sound plays to its end
        {
            CUISoundManager.Stop(m_nAudioIndex);
            m_nAudioIndex = 0;
        }
    }
}

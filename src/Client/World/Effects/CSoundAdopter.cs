/*
 * Counts frame time after ResetSound and, once the delay is reached, hands the sound to
 * CResManager a single time.
 */
namespace Tiv;

/// <summary>The sound of an effect, played each time the effect is shown.</summary>
internal sealed class CSoundAdopter : Component
{
    public string m_strSoundPath = "";
    public float m_fDelayTime;
    public float m_fVolume = 1;

    private float m_fDeleyTick;
    /// <summary>
    /// Starts as true, so nothing plays before ResetSound clears it.
    /// </summary>
    private bool m_blSoundRun = true;

    public void ResetSound() => (m_fDeleyTick, m_blSoundRun) = (0, false);

    protected override void OnFrame()
    {
        if (m_blSoundRun)
        {
            return;
        }
        // With a delay of 0, the first frame after a reset plays.
        if (m_fDeleyTick < m_fDelayTime)
        {
            m_fDeleyTick += Clock.Delta;
            return;
        }
        m_blSoundRun = true;
        CResManager.s_Instance.AddSoundFX(m_strSoundPath, m_fVolume, Node, isAdjustVolumeFromMyPlayer: true);
    }
}

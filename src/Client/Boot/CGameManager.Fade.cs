/*
 * Blends a black cover over the screen across several frames. FadeScreen sets direction and
 * duration, then waits as a routine while Fading is true; OnFrame calls Fade, which moves the
 * cover and clears Fading at the end. FadeNone drops the cover at once, which also releases
 * waiting routines.
 */
using System.Collections;

namespace Tiv;

/// <summary>Fades the screen to black and back.</summary>
internal sealed partial class CGameManager
{
    public const float FadeTime = 0.5f;

    private EFadeType m_eFadeType;
    private float m_fFadeValue;
    private float m_fDuration;

    public enum EFadeType
    {
        FT_NONE,

        /// <summary>The black cover disappears.</summary>
        FT_FADE_IN,

        /// <summary>The black cover appears and stays.</summary>
        FT_FADE_OUT,
    }

    public bool Fading { get; private set; }

    public void FadeNone()
    {
        m_eFadeType = EFadeType.FT_NONE;
        m_fFadeValue = 0;
        Fading = false;
        CUIResources.s_Instance.SetFadeActive(false);
        CLoading.Background = CLoading.Progress = false;
    }

    public IEnumerator FadeScreen(bool blFadeIn, float fDuration = FadeTime)
    {
        EFadeType type = blFadeIn ? EFadeType.FT_FADE_IN : EFadeType.FT_FADE_OUT;
        // Asking for the direction already under way joins that fade instead of restarting it.
        // After a finished fade-out the type is kept, so a second one returns at once and the
        // screen stays black.
        if (m_eFadeType != type)
        {
            m_eFadeType = type;
            m_fFadeValue = blFadeIn ? 1 : 0;
            Fading = true;
            CUIResources.s_Instance.SetFadeActive(true);
        }
        m_fDuration = fDuration;
        while (Fading)
        {
            yield return null;
        }
    }

    private void Fade()
    {
        if (!Fading)
        {
            return;
        }
        // A duration of 0 gives a full step, so the fade ends in one frame.
        float step = m_fDuration > 0 ? Clock.RealDelta / m_fDuration : 1;
        m_fFadeValue = Math.Clamp(m_fFadeValue + (m_eFadeType == EFadeType.FT_FADE_OUT ? step : -step), 0, 1);
        CUIResources.s_Instance.FadeImage.Color = Color.Black.WithAlpha(m_fFadeValue);
        // The exact comparison works because Clamp returns precisely 0 or 1 at the ends.
        if (m_fFadeValue is 0 or 1)
        {
            Fading = false;
            if (m_eFadeType == EFadeType.FT_FADE_IN)
            {
                m_eFadeType = EFadeType.FT_NONE;
                CUIResources.s_Instance.SetFadeActive(false);
            }
        }
    }
}

namespace Tiv;

/// <summary>A line across the screen that swells and fades by itself. What is told meanwhile waits for its turn, and keeps it on screen.</summary>
internal abstract class CUIBanner : CUIPopup
{
    private const float Shown = 2;
    private const float Fading = 0.1f;

    [Widget] protected Label m_TitleText = null!;
    [Widget] protected Label m_InfoText = null!;
    [Widget] private Effect m_FxObj = null!;
    private float _age;

    protected CUIBanner() => m_blUseEscape = false;

    public override void Open()
    {
        base.Open();
        _age = 0;
        Fade(1);
    }

    /// <summary>False when nothing waits.</summary>
    protected abstract bool ShowNext();

    protected void Announce(string title, string info)
    {
        (m_TitleText.Text, m_InfoText.Text) = (title, info);
        m_FxObj.Play();
        Node.Get<UIFxSound>()?.OnPlaySound();
    }

    protected override void OnFrame()
    {
        _age += Clock.Delta;
        if (_age < Shown + Fading)
        {
            Fade(Math.Min(1, (Shown + Fading - _age) / Fading));
        }
        else if (ShowNext())
        {
            Open();
        }
        else
        {
            Close();
        }
    }

    private void Fade(float opacity)
    {
        Node.Get<UIGroup>()!.Alpha = opacity;
        Node.LocalScale = new Vector3(2 - opacity, 2 - opacity, 1);
    }
}

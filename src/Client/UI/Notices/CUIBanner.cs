namespace Tiv;

/// <summary>A line across the screen that swells and fades by itself. What is told meanwhile waits for its turn, and keeps it on screen.</summary>
internal abstract class CUIBanner : CUIPassingNotice
{
    private const float Fading = 0.1f;

    [Widget] protected Label m_TitleText = null!;
    [Widget] protected Label m_InfoText = null!;
    [Widget] private Effect m_FxObj = null!;

    protected override float Life => 2 + Fading;

    /// <summary>False when nothing waits.</summary>
    protected abstract bool ShowNext();

    protected void Announce(string title, string info)
    {
        (m_TitleText.Text, m_InfoText.Text) = (title, info);
        m_FxObj.Play();
        Node.Get<UIFxSound>()?.OnPlaySound();
    }

    protected override void End()
    {
        if (ShowNext())
        {
            Open();
        }
        else
        {
            Close();
        }
    }

    protected override void Draw()
    {
        float opacity = Math.Min(1, (Life - Age) / Fading);
        Node.Get<UIGroup>()!.Alpha = opacity;
        Node.LocalScale = new Vector3(2 - opacity, 2 - opacity, 1);
    }
}

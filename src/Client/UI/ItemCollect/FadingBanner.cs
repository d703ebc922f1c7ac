namespace Tiv;

/// <summary>Announces something that was just completed. At the end it grows and fades away.</summary>
internal abstract class FadingBanner : CUIBase
{
    private const float ShownTime = 2, FadeTime = 0.1f;

    private float _left;

    protected void Begin()
    {
        _left = ShownTime + FadeTime;
        ACTIVE = true;
        Show();
    }

    protected override void OnFrame()
    {
        _left -= GameTimer.DeltaTime;
        ACTIVE = _left > 0;
        Show();
    }

    private void Show()
    {
        float alpha = Math.Clamp(_left / FadeTime, 0, 1);
        Node.Get<UIGroup>()!.Alpha = alpha;
        Node.LocalScale = new Vector3(2 - alpha);
    }
}

/// <summary>Announces a complete collection and its effects.</summary>
internal sealed class CUIItemCollectAlarmPopup : FadingBanner
{
    [Widget] private Label m_AlarmTitleText = null!;
    [Widget] private Label m_AlarmText = null!;

    public void SetAlarmText(string title, string text)
    {
        m_AlarmTitleText.Node.ActiveSelf = title.Length > 0;
        (m_AlarmTitleText.Text, m_AlarmText.Text) = (title, text);
        Begin();
    }
}

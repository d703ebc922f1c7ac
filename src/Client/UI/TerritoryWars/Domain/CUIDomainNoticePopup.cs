namespace Tiv;

/// <summary>A line of news from the war that is shown for a moment. A newer line replaces it.</summary>
[Window(UI_UID.DomainNoticePopup, "UI/DomainStatePopup", Layer.TopPopup)]
internal sealed class CUIDomainNoticePopup : CUIPopup
{
    private const float Stays = 2;
    private const float Fades = 0.3f;

    [Widget] private Label m_txtDesc = null!;
    private float _age;

    public CUIDomainNoticePopup() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    public void SetText(string line)
    {
        (m_txtDesc.Text, _age) = (line, 0);
        Open();
        OnFrame();
    }

    /// <summary>The line grows while it fades.</summary>
    protected override void OnFrame()
    {
        _age += GameTimer.DeltaTime;
        float gone = Math.Clamp((_age - Stays) / Fades, 0, 1);
        Node.Get<UIGroup>()!.Alpha = 1 - gone;
        Node.LocalScale = Vector3.One * (1 + gone);
        if (gone >= 1)
        {
            Close();
        }
    }
}

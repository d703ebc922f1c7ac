namespace Tiv;

/// <summary>A line about the war that is seen for a moment. A newer one takes its place.</summary>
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

    /// <summary>It grows while it fades.</summary>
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

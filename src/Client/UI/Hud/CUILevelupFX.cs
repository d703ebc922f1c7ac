namespace Tiv;

/// <summary>A new level.</summary>
internal sealed class CUILevelupFX : CUIWindow
{
    private const float Grow = 0.35f;

    [Widget] private Label m_txtLevel = null!;
    [Authored] private float m_fCloseTime = 3;
    private float _age;

    public CUILevelupFX() => m_blUseEscape = false;

    public void SetLevelUP(int level)
    {
        m_txtLevel.Text = StringHelper.GroupSeparator(level);
        _age = 0;
        Open();
        OnFrame();
    }

    protected override void OnFrame()
    {
        _age += GameTimer.DeltaTime;
        float size = 0.7f + 0.3f * MathF.Sin(Math.Min(_age / Grow, 1) * MathF.PI / 2);
        Node.LocalScale = new Vector3(size, size, 1);
        Node.Get<UIGroup>()!.Alpha = Math.Clamp(Math.Min(_age / Grow, (m_fCloseTime - _age) * 2), 0, 1);
        if (_age >= m_fCloseTime)
        {
            Close();
        }
    }
}

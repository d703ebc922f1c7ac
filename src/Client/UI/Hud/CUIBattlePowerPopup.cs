namespace Tiv;

/// <summary>The battle power runs from what it was to what it is.</summary>
internal sealed class CUIBattlePowerPopup : CUIPopup
{
    private const float Pause = 0.5f;
    private const float CountTime = 1;
    private const float Life = 3;
    private const float Fade = 0.4f;

    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Picture m_imgPowerUp = null!;
    [Widget] private Label m_txtPowerUp = null!;
    [Widget] private Picture m_imgPowerDown = null!;
    [Widget] private Label m_txtPowerDown = null!;
    private int _from;
    private int _to;
    private float _age;

    public CUIBattlePowerPopup()
    {
        m_nUID = UI_UID.NoticeBattlePowerPopup;
        m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;
    }

    public void SetBattlePower(int current, int previous)
    {
        (_from, _to, _age) = (previous, current, 0);
        m_txtPowerUp.Text = m_txtPowerDown.Text = StringHelper.GroupSeparator(Math.Abs((long)current - previous));
        m_imgPowerUp.Node.ActiveSelf = m_txtPowerUp.Node.ActiveSelf = current > previous;
        m_imgPowerDown.Node.ActiveSelf = m_txtPowerDown.Node.ActiveSelf = current < previous;
        Open();
        OnFrame();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    protected override void OnFrame()
    {
        _age += GameTimer.DeltaTime;
        m_txtBattlePower.Text = StringHelper.GroupSeparator((int)float.Lerp(_from, _to, Math.Clamp((_age - Pause) / CountTime, 0, 1)));
        Node.Get<UIGroup>()!.Alpha = Math.Clamp(Math.Min(_age, Life - _age) / Fade, 0, 1);
        if (_age >= Life)
        {
            Close();
        }
    }
}

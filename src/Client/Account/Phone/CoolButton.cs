namespace Tiv;

/// <summary>A button that can't be pressed again for some seconds after each press.</summary>
internal sealed class CoolButton(UIButton button, float coolTime, Func<string?> why)
{
    private double _lastClick = double.MinValue;
    private bool _resting;

    public bool IsCoolTimeEnd() => Clock.RealNow - (_lastClick + coolTime) > 0;

    public void Press()
    {
        (_lastClick, _resting) = (Clock.RealNow, true);
        Check();
    }

    public void Check() => CGameUtility.SetButtonActive(button, Needs.Ready(IsCoolTimeEnd()) ?? why());

    public void Frame()
    {
        if (_resting && IsCoolTimeEnd())
        {
            _resting = false;
            Check();
        }
    }
}

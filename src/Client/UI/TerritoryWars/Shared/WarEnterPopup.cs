/*
 * Counts real time down from Delay and then calls Enter, unless the cancel button is clicked or
 * the battle ends first; both of those go through StayAway, which calls GiveUp. Derived classes
 * supply the battle, the delay and the two outcomes.
 */
namespace Tiv;

/// <summary>Shown if a war goes on without the player. They are taken there after a while, unless they refuse.</summary>
internal abstract class WarEnterPopup : CUIPopup
{
    [Widget] private Label m_txtTime = null!;
    [Widget] private Picture m_imgTime = null!;
    [Widget] private UIButton m_ButtonCancel = null!;
    private double _end;
    private int _shown = -1;

    protected WarEnterPopup() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover;

    /// <summary>Seconds until the player is taken there.</summary>
    protected abstract float Delay { get; }

    public override void Open()
    {
        _end = Clock.RealNow + Delay;
        base.Open();
    }

    protected abstract CNetData.TeamBattle Battle { get; }

    protected abstract void Enter();
    protected abstract void GiveUp();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_ButtonCancel.Clicked.Add(StayAway);
    }

    private void StayAway()
    {
        GiveUp();
        Close();
    }

    protected override void OnFrame()
    {
        // This check comes before the countdown, so a battle that has ended leads to GiveUp even
        // if the time runs out in the same frame.
        if (!Battle.IsStillOn)
        {
            StayAway();
            return;
        }
        double left = _end - Clock.RealNow;
        if (left < 0)
        {
            Enter();
            Close();
            return;
        }
        m_imgTime.Fill = (float)left / Delay;
        // The text changes once per whole second: 9.7 and 9.2 both show 9. The initial -1 matches
        // no value that gets here, so the first frame writes the label.
        if ((int)left != _shown)
        {
            _shown = (int)left;
            m_txtTime.Text = StringHelper.GroupSeparator(_shown);
        }
    }
}

/*
 * Announces a new battle power with its difference and a counting number. Tell hands the values to
 * a notice through CUIManager; SetBattlePower fills in the fixed parts and opens it, and Draw
 * moves the number along with the notice's age.
 */
namespace Tiv;

/// <summary>Shows a change of the battle power by counting from the old value to the new one.</summary>
[Window(UI_UID.NoticeBattlePowerPopup, "UI/NoticeBattlePowerPopup", Layer.EdgeNotice)]
internal sealed class CUIBattlePowerPopup : CUIPassingNotice
{
    private const float Pause = 0.5f;
    private const float CountTime = 1;

    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Picture m_imgPowerUp = null!;
    [Widget] private Label m_txtPowerUp = null!;
    [Widget] private Picture m_imgPowerDown = null!;
    [Widget] private Label m_txtPowerDown = null!;
    private int _from;
    private int _to;

    public CUIBattlePowerPopup() => m_blCloseDestroy = m_blCloseMoveScene = false;

    public static void Tell(int current, int previous) =>
        CUIManager.s_Instance.Tell<CUIBattlePowerPopup>(NewsKind.Edge, notice => notice.SetBattlePower(current, previous));

    public void SetBattlePower(int current, int previous)
    {
        (_from, _to) = (previous, current);
        // Subtracting as long keeps a large difference from overflowing int.
        m_txtPowerUp.Text = m_txtPowerDown.Text = StringHelper.GroupSeparator(Math.Abs((long)current - previous));
        m_imgPowerUp.Node.ActiveSelf = m_txtPowerUp.Node.ActiveSelf = current > previous;
        m_imgPowerDown.Node.ActiveSelf = m_txtPowerDown.Node.ActiveSelf = current < previous;
        Open();
    }

    protected override void Draw()
    {
        base.Draw();
        // Waits half a second, then counts for one second. From 1000 to 2000, an age of 1 gives a
        // share of 0.5 and shows 1500; clamping holds the end value.
        m_txtBattlePower.Text = StringHelper.GroupSeparator((int)double.Lerp(_from, _to, Math.Clamp((Age - Pause) / CountTime, 0, 1)));
    }
}

/*
 * Adds up both kinds of souls, turns the sum into one of four states and switches icons and
 * effects by it. A tap on the button opens the soul window.
 */
using static Tiv.CUISoulButton.ESoulIconState;

namespace Tiv;

/// <summary>Shows how many souls are left, and opens the window in which they are used.</summary>
internal sealed class CUISoulButton : CUIBase
{
    private const int Enough = 1000;
    private const int Full = 90_000;

    [Widget] private UIButton m_btn = null!;
    [Widget] private Node m_imgSoulHaveIcon = null!;
    [Widget] private Node m_imgSoulHaveNotIcon = null!;
    [Widget] private Node m_goFullEffect = null!;
    [Widget] private Node m_goNotEnoughEffect = null!;
    [Widget] private Label m_txtSoulCount = null!;

    public enum ESoulIconState { SOUL_NOTHING, SOUL_NOT_ENOUGH, SOUL_ENOUGH, SOUL_FULL }

    /// <summary>
    /// The first arm that fits wins, so the limits must stay in falling order: 90000 is SOUL_FULL,
    /// 1000 is SOUL_ENOUGH, 999 is SOUL_NOT_ENOUGH, and 0 or less is SOUL_NOTHING.
    /// </summary>
    public static ESoulIconState StateOf(int souls) =>
        souls switch { >= Full => SOUL_FULL, >= Enough => SOUL_ENOUGH, >= 1 => SOUL_NOT_ENOUGH, _ => SOUL_NOTHING };

    protected override void OnCreate() => m_btn.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.SoulPopup));

    protected override void OnDraw()
    {
        CNetData.CPropertyData purse = CNetData.s_Instance.m_PropertyData;
        int souls = purse.NormalSoul + purse.NatureSoul;
        ESoulIconState state = StateOf(souls);
        m_txtSoulCount.Text = StringHelper.GroupSeparator(souls);
        m_imgSoulHaveIcon.ActiveSelf = state != SOUL_NOTHING;
        m_imgSoulHaveNotIcon.ActiveSelf = state == SOUL_NOTHING;
        // SOUL_ENOUGH has no effect of its own: both effects are off and just the icon shows.
        m_goNotEnoughEffect.ActiveSelf = state == SOUL_NOT_ENOUGH;
        m_goFullEffect.ActiveSelf = state == SOUL_FULL;
    }
}

namespace Tiv;

/// <summary>The answer to a gift. It disappears by itself.</summary>
internal sealed class RewardNpcThanks : CUIBase
{
    /// <summary>Seconds until the player looks from the button to the answer.</summary>
    private const float Unseen = 1;

    [Widget] private Node m_Success = null!;
    [Widget] private Label m_txtThanks = null!;
    [Widget] private Label m_txtEffect = null!;
    [Widget] private Node m_Fail = null!;
    [Widget] private Label m_txtNothing = null!;

    /// <param name="effect">The effect that the player has received, if it has a name of its own.</param>
    public void Show(bool thanked, string text, string effect)
    {
        (m_Success.ActiveSelf, m_Fail.ActiveSelf) = (thanked, !thanked);
        m_txtThanks.Text = text;
        m_txtEffect.Text = effect;
        m_txtNothing.Text = text;
        CallAfter(Unseen + CNotice.ReadingTime(thanked ? m_txtThanks : m_txtNothing, m_txtEffect), () => Destroy(Node));
    }
}

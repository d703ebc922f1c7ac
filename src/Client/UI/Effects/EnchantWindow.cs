/*
 * Switches the parts of an enchantment's result on and off. Init hides them all,
 * ResultChallengeOpen shows the result window with the challenge, and ResultFailOpen or
 * ResultSuccessOpen then swaps the challenge for the outcome. Those two don't show the result
 * window themselves, so ResultChallengeOpen has to come first. Parts that the template leaves out
 * are skipped.
 */
namespace Tiv;

/// <summary>Shows how an enchantment ends. Its template says which buttons and movements call it.</summary>
internal sealed class EnchantWindow : Component
{
    public Node? m_ResultWindow;
    public Node? m_Challenge;
    public Node? m_Fail;
    public Node? m_Success;
    public Node? m_SafeEnchantFX;
    public UIButton? m_SafeButton;
    public int m_SafeFXTime;

    public void Init()
    {
        Show(m_SafeEnchantFX, false);
        ShowOnly(null);
        Show(m_ResultWindow, false);
    }

    public void ResultChallengeOpen()
    {
        Show(m_SafeEnchantFX, false);
        Show(m_ResultWindow, true);
        Show(m_Challenge, true);
    }

    public void ResultFailOpen() => ShowOnly(m_Fail);
    public void ResultSuccessOpen() => ShowOnly(m_Success);

    public void SafeEnchantOpen()
    {
        Show(m_SafeEnchantFX, true);
        SetButton(clickable: false);
        // The button stays disabled until this call, or an earlier one to SafeEnchantOFF, enables
        // it again.
        CallAfter(m_SafeFXTime, SafeEnchantOFF);
    }

    public void SafeEnchantOFF()
    {
        SetButton(clickable: true);
        Show(m_SafeEnchantFX, false);
    }

    private void ShowOnly(Node? result)
    {
        foreach (Node? part in (ReadOnlySpan<Node?>)[m_Challenge, m_Fail, m_Success])
        {
            // A null result hides all three, since no existing part equals null.
            Show(part, part != null && part == result);
        }
    }

    private void SetButton(bool clickable)
    {
        if (m_SafeButton != null)
        {
            m_SafeButton.Disabled = !clickable;
        }
    }

    private static void Show(Node? part, bool shown)
    {
        if (part != null)
        {
            part.ActiveSelf = shown;
        }
    }
}

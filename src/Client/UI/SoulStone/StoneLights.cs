using System.Collections;

namespace Tiv;

/// <summary>The lights and the line with the result, which all pages for soul stones share.</summary>
internal sealed class StoneLights : CUIBase
{
    [Widget] private Effect psStartEnchant = null!;
    [Widget] private Effect psSuccessEnchant = null!;
    [Widget] private Node goEnchantSuccessNotice = null!;
    [Widget] private Label txtEnchantSuccess = null!;
    [Widget] private Node goEnchantFailedNotice = null!;
    [Widget] private Label txtEnchantFailed = null!;
    private Routine? _notice;

    /// <summary>True while the light that comes before a request still shines.</summary>
    public bool IsStarting => psStartEnchant.Node.ActiveSelf && psStartEnchant.Playing;

    public void PlayEffectStartEnchant() => Play(psStartEnchant);
    public void PlayEffectSuccessEnchant() => Play(psSuccessEnchant);

    /// <summary>Shows a result. Without a time, it stays until the next one.</summary>
    public void Tell(string text, bool good, float seconds = 0)
    {
        StopRoutine(_notice);
        (good ? txtEnchantSuccess : txtEnchantFailed).Text = text;
        (goEnchantSuccessNotice.ActiveSelf, goEnchantFailedNotice.ActiveSelf) = (good, !good);
        _notice = seconds > 0 ? StartRoutine(HideLater(seconds)) : null;
    }

    public void StopAllEffects()
    {
        StopRoutine(_notice);
        ReadOnlySpan<Node> signs = [psStartEnchant.Node, psSuccessEnchant.Node, goEnchantSuccessNotice, goEnchantFailedNotice];
        foreach (Node shown in signs)
        {
            shown.ActiveSelf = false;
        }
    }

    private static void Play(Effect light)
    {
        light.Node.ActiveSelf = false;
        light.Node.ActiveSelf = true; // an effect plays when its node is shown
    }

    private IEnumerator HideLater(float seconds)
    {
        yield return Wait.Seconds(seconds);
        goEnchantSuccessNotice.ActiveSelf = goEnchantFailedNotice.ActiveSelf = false;
    }
}

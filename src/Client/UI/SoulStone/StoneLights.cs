using System.Collections;

namespace Tiv;

/// <summary>What all pages for soul stones share: lights, and a line that tells how it went.</summary>
internal sealed class StoneLights : CUIBase
{
    [Widget] private Effect psStartEnchant = null!;
    [Widget] private Effect psSuccessEnchant = null!;
    [Widget] private Node goEnchantSuccessNotice = null!;
    [Widget] private Label txtEnchantSuccess = null!;
    [Widget] private Node goEnchantFailedNotice = null!;
    [Widget] private Label txtEnchantFailed = null!;
    private Routine? _notice;

    /// <summary>The light before a request still shines.</summary>
    public bool IsStarting => psStartEnchant.Node.ActiveSelf && psStartEnchant.Playing;

    public void PlayEffectStartEnchant() => Play(psStartEnchant);
    public void PlayEffectSuccessEnchant() => Play(psSuccessEnchant);

    /// <summary>A notice without a time stays until the next.</summary>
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
        foreach (Node shown in (ReadOnlySpan<Node>)[psStartEnchant.Node, psSuccessEnchant.Node, goEnchantSuccessNotice, goEnchantFailedNotice])
        {
            shown.ActiveSelf = false;
        }
    }

    private static void Play(Effect light)
    {
        light.Node.ActiveSelf = false;
        light.Node.ActiveSelf = true; // it plays as soon as it is shown
    }

    private IEnumerator HideLater(float seconds)
    {
        yield return Wait.Seconds(seconds);
        goEnchantSuccessNotice.ActiveSelf = goEnchantFailedNotice.ActiveSelf = false;
    }
}

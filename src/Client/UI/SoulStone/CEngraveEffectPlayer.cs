using System.Collections;

namespace Tiv;

/// <summary>Lights that are shown in place of another node until they have ended.</summary>
internal sealed class CEngraveEffectPlayer : CUIBase
{
    [Widget] private Effect[] m_activeObj = [];

    public float TotalDuration => m_activeObj.Max(static light => light.Duration);

    public void PlayEffectEngrave(Node instead, Action after) => StartRoutine(Run(instead, after));

    protected override void OnCreate() => Show(false);
    protected override void OnHidden() => Show(false); // closing the page has ended the routine

    private IEnumerator Run(Node instead, Action after)
    {
        instead.ActiveSelf = false;
        Show(true);
        yield return Wait.Seconds(TotalDuration);
        Show(false);
        instead.ActiveSelf = true;
        after();
    }

    private void Show(bool lights) => Array.ForEach(m_activeObj, light => light.Node.ActiveSelf = lights);
}

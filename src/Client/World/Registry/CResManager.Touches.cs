namespace Tiv;

/// <summary>Shows a small ring where the player touches or clicks the screen.</summary>
internal sealed partial class CResManager
{
    private const string NAME_RES_TOUCH_EFFECT = "UI_FX_ButtonTouch";
    private const int RES_TOUCH_EFFECT_COUNT = 5;

    private readonly List<Effect> _touchEffects = [];

    /// <summary>Shows a ring, unless all rings are in use.</summary>
    private void ClickEffect(Vector2 vPos)
    {
        if (!CUIResources.HasInstance || CUIResources.s_Instance.CanvasObject is not { } canvas)
        {
            return;
        }
        while (_touchEffects.Count < RES_TOUCH_EFFECT_COUNT
            && CUIUtile.AddChild(canvas, "UI/" + NAME_RES_TOUCH_EFFECT)?.GetBelow<Effect>() is { } made)
        {
            _touchEffects.Add(made);
        }
        if (_touchEffects.Find(static effect => !effect.Playing) is { } free && canvas.Get<UIBox>()!.ToLocal(vPos, out Vector2 at))
        {
            free.Node.Parent!.Get<UIBox>()!.Offset = at;
            free.Node.Parent.Index = canvas.ChildCount - 1;
            free.Play();
        }
    }
}

/*
 * Over builds a hidden picture beside the frame of a slot, and Play starts its light once. OnFrame
 * derives the opacity from the real time since then and hides the node after 0.8 seconds. Play
 * does nothing more until Reset is called.
 */
namespace Tiv;

/// <summary>A light that comes up over a slot and goes again, whatever the game's clock does.</summary>
internal sealed class NewItemFlash : CUIBase
{
    private const float Rise = 0.5f;
    private const float Stay = 0.1f;
    private const float Fall = 0.2f;

    private Picture _light = null!;
    private double _begin;
    private bool _done;

    public static NewItemFlash Over(Picture frame)
    {
        var node = new Node("NewFX", frame.Node.Parent, active: false);
        node.Add<UIBox>().Stretch();
        Picture light = node.Add<Picture>();
        (light.Sprite, light.Color, light.CatchesTouches) = (frame.Sprite, frame.Color, false);
        NewItemFlash flash = node.Add<NewItemFlash>();
        flash._light = light;
        return flash;
    }

    public void Play()
    {
        if (!_done)
        {
            (_done, _begin, ACTIVE) = (true, Clock.RealNow, true);
            OnFrame();
        }
    }

    /// <summary>The slot shows something else.</summary>
    public void Reset() => (_done, ACTIVE) = (false, false);

    protected override void OnHidden() => ACTIVE = false;

    protected override void OnFrame()
    {
        float age = (float)(Clock.RealNow - _begin);
        // Takes the lower of the rising and the falling ramp: 0.5 at age 0.25, 1 from 0.5 to 0.6,
        // and 0.5 again at 0.7.
        _light.Color = _light.Color.WithAlpha(Math.Clamp(Math.Min(age / Rise, (Rise + Stay + Fall - age) / Fall), 0, 1));
        ACTIVE = age < Rise + Stay + Fall;
    }
}

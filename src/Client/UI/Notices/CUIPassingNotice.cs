namespace Tiv;

/// <summary>
/// What the player is told by the way. It fades by itself and never lies over what somebody reads; <see cref="CUIManager.Tell"/>
/// gives each its turn.
/// </summary>
internal abstract class CUIPassingNotice : CUIPopup
{
    private const float Fade = 0.4f;

    /// <summary>Seconds before it had to make way.</summary>
    private float _seen;

    protected CUIPassingNotice() => m_blUseEscape = false;

    /// <summary>Asked whenever it begins, also once more after it had to make way.</summary>
    public Func<bool>? StillTrue { private get; set; }

    protected float Age { get; private set; }
    protected virtual float Life => 3;

    /// <summary>Seconds in which the names of the world make room for it.</summary>
    protected virtual float Waits => 0;

    /// <summary>Whoever has seen it so long needn't be told again.</summary>
    protected virtual float ReadingTime => Math.Min(Life, CNotice.NewsTime) * 2 / 3;

    /// <summary>It fades as soon as it is no longer true, not only when it has been read.</summary>
    protected virtual bool FadesWhenOver => false;

    public override void Open()
    {
        base.Open();
        Age = _seen = 0;
        Draw();
    }

    /// <summary>Something has opened above it. It begins again later, unless there was time to read it, be it in several pieces.</summary>
    public void MakeWay()
    {
        _seen += Age;
        Age = 0;
        if (_seen > ReadingTime)
        {
            End();
        }
        else
        {
            Draw(); // it fades in again, and doesn't flash up first
        }
    }

    protected sealed override void OnFrame()
    {
        if (CNotice.IsTravelling)
        {
            if (Age > 0)
            {
                MakeWay(); // nobody would read it before the other map is seen
            }
            return;
        }
        if (Age == 0 && StillTrue?.Invoke() == false)
        {
            Close();
            return;
        }
        Age = MathF.Max(Age + Clock.Delta, FadesWhenOver && StillTrue?.Invoke() == false ? Life - Math.Min(Age, Fade) : 0); // what has hardly begun doesn't flash up first
        if (Age < Life)
        {
            Draw();
        }
        else
        {
            End();
        }
    }

    protected virtual void End() => Close();
    protected virtual void Draw() => Node.Get<UIGroup>()!.Alpha = Math.Clamp(Math.Min(Age - Waits, Life - Age) / Fade, 0, 1);
}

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

    /// <summary>What it is told for.</summary>
    public Word? Word { get; set; }

    /// <summary>It comes back, and has been heard already.</summary>
    public bool WasHeard { get; private set; }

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
        WasHeard = false;
        base.Open();
        Age = _seen = 0;
        Draw();
    }

    /// <summary>True if there was time to read it, be it in several pieces.</summary>
    public bool MakeWay()
    {
        (_seen, Age, WasHeard) = (_seen + Age, 0, true);
        ACTIVE = false;
        if (_seen > ReadingTime)
        {
            Close();
            return true;
        }
        Draw(); // it fades in again, and doesn't flash up first
        return false;
    }

    protected sealed override void OnFrame()
    {
        Age = MathF.Max(Age + Clock.Delta, FadesWhenOver && Word is { IsPast: true } ? Life - Math.Min(Age, Fade) : 0); // what has hardly begun doesn't flash up first
        if (Age < Life)
        {
            Draw();
        }
        else
        {
            Close();
        }
    }

    protected virtual void Draw() => Node.Get<UIGroup>()!.Alpha = Math.Clamp(Math.Min(Age - Waits, Life - Age) / Fade, 0, 1);
}

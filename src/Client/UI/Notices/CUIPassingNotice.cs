namespace Tiv;

/// <summary>Base class of notices that fade by themselves. They never cover something that the player is reading: <see cref="CUIManager.Tell"/> decides when each is shown.</summary>
internal abstract class CUIPassingNotice : CUIPopup
{
    private const float Fade = 0.4f;

    /// <summary>Seconds for which it was shown before it had to make way.</summary>
    private float _seen;

    protected CUIPassingNotice() => m_blUseEscape = false;

    /// <summary>The news that it shows.</summary>
    public Word? Word { get; set; }

    /// <summary>It is shown again, so its sound was already played.</summary>
    public bool WasHeard { get; private set; }

    protected float Age { get; private set; }
    protected virtual float Life => 3;

    /// <summary>Seconds before it appears, in which the names in the world make room.</summary>
    protected virtual float Waits => 0;

    /// <summary>Seconds after which it counts as read.</summary>
    protected virtual float ReadingTime => Math.Min(Life, CNotice.NewsTime) * 2 / 3;

    /// <summary>Whether it disappears as soon as its news is out of date.</summary>
    protected virtual bool FadesWhenOver => false;

    public override void Open()
    {
        WasHeard = false;
        base.Open();
        Age = _seen = 0;
        Draw();
    }

    /// <summary>Hides the notice. True if the player had time to read it, perhaps in several parts.</summary>
    public bool MakeWay()
    {
        _seen += Age;
        Age = 0;
        WasHeard = true;
        ACTIVE = false;
        if (_seen > ReadingTime)
        {
            Close();
            return true;
        }
        Draw(); // so that it fades in when it is shown again
        return false;
    }

    protected sealed override void OnFrame()
    {
        // a notice that is just fading in fades out from there
        Age = MathF.Max(Age + Clock.Delta, FadesWhenOver && Word is { IsPast: true } ? Life - Math.Min(Age, Fade) : 0);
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

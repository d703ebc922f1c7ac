namespace Tiv;

/// <summary>
/// Something that is awaited from the server: from the moment it was asked for until the answer is read, or nobody will
/// answer any more. A window may also hold one while it asks for several things in turn.
/// </summary>
[Lasts(Life.Program)]
internal sealed class OpenRequest(int id, byte[] fields, object? about, Belongings? had)
{
    private readonly long _since = GameTimer.Device.GetTimestamp(); // servers answer in real time, however fast the game's clock is
    private Action? _lost;
    private IDisposable? _cover;

    public int Id => id;
    public int Frame { get; } = Clock.Frame;
    public bool IsUnderWay { get; internal set; } = true;

    /// <summary>The window that would show the outcome has gone.</summary>
    public bool IsAlone { get; set; }
    public TimeSpan Waits => GameTimer.Device.GetElapsedTime(_since);

    /// <summary>What the answer doesn't say again.</summary>
    public object? About => about;

    /// <summary>What the character owned before; null for a mere question, which takes nothing.</summary>
    public Belongings? Had => had;

    /// <summary>Nothing else can be pressed meanwhile, and the player sees why.</summary>
    public bool Covers => _cover != null;

    public bool Is(int other) => id == other;
    public bool Is(int other, ReadOnlySpan<byte> otherFields) => id == other && otherFields.SequenceEqual(fields);

    public override string ToString() => $"{id} {Convert.ToHexString(fields)}";

    public bool IsAnsweredBy(int answer) => id != 0 && OpenRequests.AnswerTo(id) == answer;

    /// <summary>It covered everything, though whoever waited may have gone.</summary>
    public bool WasAwaited { get; private set; }

    /// <param name="lost">Called when no answer comes.</param>
    public void Cover(Action? lost = null)
    {
        _lost += lost;
        WasAwaited = true;
        if (IsUnderWay)
        {
            _cover ??= CLoading.Busy();
        }
    }

    /// <summary>Whoever waited has gone; the answer may still come.</summary>
    public void Leave()
    {
        _lost = null;
        IsUnderWay &= id != 0;
        Uncover();
    }

    public void End(bool lost = false)
    {
        IsUnderWay = false;
        Uncover();
        (Action? tell, _lost) = (_lost, null);
        if (lost)
        {
            tell?.Invoke();
        }
    }

    private void Uncover()
    {
        _cover?.Dispose();
        _cover = null;
    }
}

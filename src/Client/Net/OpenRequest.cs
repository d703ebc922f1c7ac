namespace Tiv;

/// <summary>A request that waits for its answer. With number 0 it stands for several requests that a window sends in turn.</summary>
[Lasts(Life.Program)]
internal sealed class OpenRequest(int id, byte[] fields, object? about, Belongings? had)
{
    private readonly long _since = GameTimer.Device.GetTimestamp(); // in real time, like the servers
    private Action? _lost;
    private IDisposable? _cover;

    public int Id => id;
    public int Frame { get; } = Clock.Frame;
    public bool IsUnderWay { get; internal set; } = true;

    /// <summary>True if the window that would show the result has been closed.</summary>
    public bool IsAlone { get; set; }
    public TimeSpan Waits => GameTimer.Device.GetElapsedTime(_since);

    /// <summary>Data that the answer doesn't repeat.</summary>
    public object? About => about;

    /// <summary>What the character owned before the request; null for questions, which can't cost anything.</summary>
    public Belongings? Had { get; private set; } = had;

    /// <summary>True while the request blocks all buttons.</summary>
    public bool Covers => _cover != null;

    public bool Is(int other) => id == other;
    public bool Is(int other, ReadOnlySpan<byte> otherFields) => id == other && otherFields.SequenceEqual(fields);
    public bool Is(OpenRequest other) => other.Is(id, fields);

    /// <summary>The same request, to be sent once more.</summary>
    public void Write(CNetMsg msg) => msg.Add(fields);

    public override string ToString() => $"{id} {Convert.ToHexString(fields)}";

    public bool IsAnsweredBy(int answer) => id != 0 && OpenRequests.AnswerTo(id) == answer;

    /// <summary>True if the player has waited for the answer, so a loss is told in a box.</summary>
    public bool WasAwaited { get; private set; }

    /// <summary>The name of the button that has caused the request, if the player has waited for the answer.</summary>
    public string Pressed { get; private set; } = "";

    /// <summary>The player waits for the answer, though they can still press buttons.</summary>
    public void Await() => (WasAwaited, Pressed) = (true, PressedButton.Name);

    /// <summary>Makes both requests one deal.</summary>
    public void Continue(OpenRequest first) => Had = first.Had;

    /// <param name="lost">Called if no answer comes.</param>
    public void Cover(Action? lost = null)
    {
        _lost += lost;
        Await();
        if (IsUnderWay)
        {
            _cover ??= CLoading.Busy();
        }
    }

    /// <summary>Stops blocking the buttons. The answer may still come.</summary>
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

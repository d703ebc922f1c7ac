namespace Tiv;

/// <summary>What holds the player's attention. Windows say it of themselves (<see cref="CUIWindow.Holds"/>), news by their <see cref="Kind"/>.</summary>
[Flags]
internal enum Held
{
    Nothing = 0,

    /// <summary>A window or a question in front of the game.</summary>
    Page = 1 << 0,

    /// <summary>Something that came by itself covers the middle, though one can walk on below it: a fall, a result, a question.</summary>
    Cover = 1 << 1,

    /// <summary>The menu, or that about another player.</summary>
    Menu = 1 << 2,

    /// <summary>The name of somebody who was tapped.</summary>
    Person = 1 << 3,

    /// <summary>Another map is on its way, or isn't seen yet.</summary>
    Journey = 1 << 4,
    Sleep = 1 << 5,
    Talk = 1 << 6,

    /// <summary>A great creature falls before the player's eyes. The news of it comes first.</summary>
    Fall = 1 << 7,
    GreatFight = 1 << 8,

    /// <summary>A map on which one fights for something.</summary>
    Arena = 1 << 9,

    /// <summary>The character lies there.</summary>
    Fallen = 1 << 10,

    /// <summary>Not all buttons of the display are there yet.</summary>
    Arrival = 1 << 11,

    /// <summary>Something is read where lines are told.</summary>
    Top = 1 << 12,

    /// <summary>A step of a lesson is read.</summary>
    Lesson = 1 << 13,

    /// <summary>What was gained is shown, or comes next.</summary>
    Gain = 1 << 14,

    /// <summary>Great news, in large words.</summary>
    Great = 1 << 15,

    /// <summary>Those of the end of a great creature.</summary>
    End = 1 << 16,

    /// <summary>The name of a place.</summary>
    Place = 1 << 17,

    /// <summary>Small news at the edge.</summary>
    Edge = 1 << 18,
    Line = 1 << 19,

    /// <summary>A line has just been read, and the next one shall be noticed.</summary>
    Breath = 1 << 20,

    /// <summary>How a fight has ended, and what it brought.</summary>
    Result = 1 << 21,

    /// <summary>The first quests, which bring enough that is new.</summary>
    Beginning = 1 << 22,
}

/// <summary>A kind of news, and all that is to be said about its turn.</summary>
/// <param name="Rank">Of what may be told now, the lowest comes first.</param>
/// <param name="Is">What it holds while it is told.</param>
/// <param name="Waits">It isn't begun while one of these holds the player.</param>
/// <param name="Yields">It makes way for these, and comes back unless there was time to read it. It has to wait for them, too.</param>
/// <param name="Ends">Those of them after which it doesn't come back.</param>
/// <param name="InTurn">Several in the same place are told one after another; otherwise the newest takes the place at once.</param>
internal sealed record Kind(int Rank, Held Is, Held Waits, Held Yields, Held Ends = Held.Nothing, bool InTurn = false)
{
    private const Held Covered = Held.Page | Held.Cover | Held.Menu | Held.Journey;

    /// <summary>The end of a great creature that the player has fought.</summary>
    public static Kind End { get; } = new(0, Held.Great | Held.End, Waits: Covered | Held.Great, Yields: Covered);

    /// <summary>A new level, a new skill. Before a great creature the hero stands where they lie.</summary>
    public static Kind Great { get; } = new(1, Held.Great, Waits: Covered | Held.Great | Held.Fall | Held.GreatFight, Yields: Covered | Held.GreatFight);

    /// <summary>Somewhere something great begins. Nobody leaves in the middle of a talk; the sign beside the minimap stays.</summary>
    public static Kind Call { get; } = Great with { Waits = Great.Waits | Held.Talk | Held.Beginning, Yields = Great.Yields | Held.Talk };

    /// <summary>Great news about what the player does in a window just now, above it.</summary>
    public static Kind Answer { get; } = new(1, Held.Great, Waits: Held.Nothing, Yields: Held.Nothing);

    /// <summary>The map goes on saying where one is.</summary>
    public static Kind Place { get; } = new(3, Held.Place, Waits: Covered | Held.Talk | Held.Fall | Held.Great | Held.Line, Yields: Covered | Held.Talk | Held.Great, Ends: Held.Great);

    public static Kind Edge { get; } = new(3, Held.Edge, Waits: Covered | Held.Talk | Held.Fall | Held.Great, Yields: Covered | Held.Talk | Held.Fall | Held.Great);

    /// <summary>Something done.</summary>
    public static Kind Banner { get; } = Edge with { InTurn = true };

    /// <summary>A sentence. It finds a place beside most windows.</summary>
    public static Kind Line { get; } = new(3, Held.Line, Waits: Held.Sleep | Held.Talk | Held.Fall | Held.Top | Held.Great | Held.Place | Held.Line | Held.Breath, Yields: Held.Great);

    /// <summary>A line that would come too late behind others.</summary>
    public static Kind Warning { get; } = Line with { Rank = 2 };

    /// <summary>A line that says how something is done: who lies there can't do it.</summary>
    public static Kind Hint { get; } = Line with { Waits = Line.Waits | Held.Cover | Held.Fallen };

    /// <summary>A line about somebody who asks for an answer: all buttons have to be there for it.</summary>
    public static Kind Request { get; } = Line with
    {
        Waits = Line.Waits | Covered | Held.GreatFight | Held.Arena | Held.Arrival | Held.Beginning,
        Yields = Line.Yields | Covered | Held.Talk,
    };

    /// <summary>A line that comes round now and then, and stays in the chat.</summary>
    public static Kind Rolling { get; } = Asks(Held.Page | Held.Menu | Held.Person | Held.Sleep | Held.Talk | Held.Fall | Held.Top | Held.Lesson | Held.Great | Held.Place);

    /// <summary>Numbers after a kill, the reward of a quest, the offer to put it on.</summary>
    public static Kind Gain { get; } = Asks(Held.Fall | Held.Great);

    /// <summary>The next step of a lesson that has begun.</summary>
    public static Kind Step { get; } = Asks(Held.Cover | Held.Talk | Held.Gain | Held.GreatFight | Held.Arena | Held.Fallen);

    /// <summary>A new level brings enough to read.</summary>
    public static Kind Lesson { get; } = Asks(Step.Waits | Held.Edge);

    /// <summary>The step that leads to the menu, beside which news are told.</summary>
    public static Kind Way { get; } = Asks(Held.Sleep | Held.Talk | Held.Fall | Held.Top | Held.Great | Held.Place | Held.Line);

    /// <summary>A sign that stays until something is seen to.</summary>
    public static Kind Reminder { get; } = Asks(Held.GreatFight | Held.Arena);

    /// <summary>How a fight has ended, and what it brought.</summary>
    public static Kind Result { get; } = Asks(Held.Talk);

    /// <summary>What brings the fallen back. It counts on meanwhile.</summary>
    public static Kind WayBack { get; } = Asks(Held.Result | Held.Talk);

    /// <summary>It has no place in the queue, and asks <see cref="Turns.MaySay"/>.</summary>
    private static Kind Asks(Held waits) => new(int.MaxValue, Held.Nothing, waits, Yields: Held.Nothing);
}

/// <summary>One piece of news, on its way or on screen.</summary>
/// <param name="kind">Decides about its turn.</param>
/// <param name="stillTrue">For what may be over before that: then it isn't said any more.</param>
internal abstract class Word(Kind kind, Func<bool>? stillTrue)
{
    public Kind Kind { get; } = kind;
    public virtual Held Is => Kind.Is;
    public virtual bool IsPast => stillTrue?.Invoke() == false;

    /// <summary>It is still on screen.</summary>
    public abstract bool IsTold { get; }

    /// <summary>Begins, or goes on after it had to make way.</summary>
    public abstract void Say();

    /// <summary>Leaves the screen. True if there was time to read it.</summary>
    public abstract bool MakeWay();

    /// <summary>Is over, on screen or not.</summary>
    public abstract void End();

    /// <summary>Both stand in the same place.</summary>
    public virtual bool Shares(Word other) => false;
}

/// <summary>Who may speak now: the one queue of all that is told by the way.</summary>
[Lasts(Life.Program)]
internal sealed class Turns : MonoSingleton<Turns>
{
    /// <summary>Whoever plays another character next has nothing to do with them.</summary>
    [Lasts(Life.Character)] private readonly List<Word> _waiting = [];
    private readonly List<Word> _told = [];

    /// <summary>What holds the player now. Great news that come next, or with the map that is on its way, hold them already.</summary>
    public static Held Held
    {
        get
        {
            Held held = s_Instance.With(Seen);
            Held next = held;
            foreach (Word word in s_Instance._waiting)
            {
                next |= (held & word.Kind.Waits & ~Held.Journey) == 0 ? word.Is & (Held.Great | Held.End) : Held.Nothing;
            }
            return next;
        }
    }

    private static Held Seen => (CUIManager.HasInstance ? CUIManager.s_Instance.Held : Held.Nothing) | (CNotice.IsTravelling ? Held.Journey : Held.Nothing);

    /// <summary>For those who say it themselves.</summary>
    public static bool MaySay(Kind kind) => (Held & kind.Waits) == 0;

    public static void Add(Word word) => s_Instance._waiting.Add(word);

    /// <summary>On screen or on its way.</summary>
    public static T? Find<T>(Func<T, bool> which) where T : Word => s_Instance._told.Concat(s_Instance._waiting).OfType<T>().FirstOrDefault(which);

    /// <summary>It needn't be read any longer.</summary>
    public static void Remove(Word word)
    {
        s_Instance._waiting.Remove(word);
        word.End();
    }

    /// <summary>For what has to be seen in the same picture as its cause.</summary>
    public static void AddNow(Word word)
    {
        Add(word);
        s_Instance.TellNext(Seen);
    }

    /// <param name="seen">What holds the player besides the news.</param>
    public void TellNext(Held seen)
    {
        _told.RemoveAll(static word => !word.IsTold);
        MakeRoom(With(seen));
        for (int i = _waiting.Count - 1; i >= 0; i--)
        {
            if (_waiting[i].IsPast)
            {
                Word past = _waiting[i];
                _waiting.RemoveAt(i);
                past.End();
            }
        }
        while (_waiting.Count > 0 && Next(With(seen)) is { } next)
        {
            _waiting.Remove(next);
            _told.RemoveAll(next.Shares);
            MakeRoom(next.Is);
            next.Say();
            _told.Add(next);
        }
    }

    protected override void OnFrame() => TellNext(Seen);

    /// <summary>And what is told, unless it is about to make way.</summary>
    private Held With(Held seen)
    {
        Held held = seen;
        foreach (Word word in _told)
        {
            held |= word.IsTold && (seen & word.Kind.Yields) == 0 ? word.Is : Held.Nothing;
        }
        return held;
    }

    private Word? Next(Held held)
    {
        Word? next = null;
        foreach (Word word in _waiting)
        {
            if ((next == null || word.Kind.Rank < next.Kind.Rank) && IsFree(word, held))
            {
                next = word;
            }
        }
        return next;
    }

    private bool IsFree(Word word, Held held)
    {
        foreach (Word told in _told)
        {
            if (told.IsTold && word.Shares(told))
            {
                return !word.Kind.InTurn && (held & ~told.Is & word.Kind.Waits) == 0;
            }
        }
        return (held & word.Kind.Waits) == 0;
    }

    private void MakeRoom(Held held)
    {
        for (int i = _told.Count - 1; i >= 0; i--)
        {
            Word word = _told[i];
            if ((held & word.Kind.Yields) == 0)
            {
                continue;
            }
            _told.RemoveAt(i);
            if ((held & word.Kind.Ends) != 0)
            {
                word.End();
            }
            else if (!word.MakeWay())
            {
                _waiting.Insert(0, word);
            }
        }
    }
}

namespace Tiv;

/// <summary>What occupies the player, so that news may have to wait. Windows declare it in <see cref="CUIWindow.Holds"/>, news in their <see cref="NewsKind"/>.</summary>
[Flags]
internal enum Busy
{
    Nothing = 0,

    /// <summary>A window or a question lies in front of the game.</summary>
    Page = 1 << 0,

    /// <summary>Something that opened by itself covers the middle of the screen, such as a result, though the character can still walk.</summary>
    Cover = 1 << 1,

    /// <summary>The main menu, or the menu about another player.</summary>
    Menu = 1 << 2,

    /// <summary>The player has tapped a character or creature, and its name is shown.</summary>
    Person = 1 << 3,

    /// <summary>The player is travelling, or the new map isn't visible yet.</summary>
    Journey = 1 << 4,
    Sleep = 1 << 5,
    Talk = 1 << 6,

    /// <summary>A boss is falling before the player's eyes. The news of it comes before all other news.</summary>
    Fall = 1 << 7,
    GreatFight = 1 << 8,

    /// <summary>The player is on a map made for fights, such as an arena.</summary>
    Arena = 1 << 9,

    /// <summary>The player's character has fallen.</summary>
    Fallen = 1 << 10,

    /// <summary>The display is still appearing: some of its buttons are missing.</summary>
    Arrival = 1 << 11,

    /// <summary>Something else is shown at the top, where lines of news appear.</summary>
    Top = 1 << 12,

    /// <summary>A step of a lesson is shown.</summary>
    Lesson = 1 << 13,

    /// <summary>A reward is shown, or comes next.</summary>
    Gain = 1 << 14,

    /// <summary>Large news, such as a new level.</summary>
    Great = 1 << 15,

    /// <summary>The large news that a boss has fallen.</summary>
    End = 1 << 16,

    /// <summary>The name of a place is shown.</summary>
    Place = 1 << 17,

    /// <summary>Small news is shown at the edge of the screen.</summary>
    Edge = 1 << 18,
    Line = 1 << 19,

    /// <summary>A line of news has just disappeared. The short pause makes players notice the next one.</summary>
    Breath = 1 << 20,

    /// <summary>The result of a fight and its reward are shown.</summary>
    Result = 1 << 21,

    /// <summary>The player is still doing the first quests, which bring enough that is new.</summary>
    Beginning = 1 << 22,

    /// <summary>Scenes of the story are shown. Nothing may lie over them.</summary>
    Scene = 1 << 23,

    /// <summary>The player is on a map where players fight each other. The news of that war come first.</summary>
    War = 1 << 24,
}

/// <summary>A kind of news, and the rules for when it may be shown.</summary>
/// <param name="Rank">If several kinds may be shown, the lowest rank comes first.</param>
/// <param name="Is">What counts as occupying the player while this news is shown.</param>
/// <param name="Waits">This news isn't started while one of these occupies the player.</param>
/// <param name="Yields">This news disappears when one of these begins. It is shown again later, unless there was time to read it.</param>
/// <param name="Ends">Those of <paramref name="Yields"/> after which it isn't shown again.</param>
/// <param name="InTurn">If true, news for the same place is shown one after another. Otherwise the newest replaces the last at once.</param>
internal sealed record NewsKind(int Rank, Busy Is, Busy Waits, Busy Yields, Busy Ends = Busy.Nothing, bool InTurn = false)
{
    private const Busy Covered = Busy.Page | Busy.Cover | Busy.Menu | Busy.Journey | Busy.Scene;

    /// <summary>A boss that the player has fought has fallen.</summary>
    public static NewsKind End { get; } = new(0, Busy.Great | Busy.End, Waits: Covered | Busy.Great, Yields: Covered);

    /// <summary>A new level or a new skill. It waits until a fight against a boss is over, because it would cover the player's character.</summary>
    public static NewsKind Great { get; } =
        new(1, Busy.Great, Waits: Covered | Busy.Great | Busy.Fall | Busy.GreatFight, Yields: Covered | Busy.GreatFight);

    /// <summary>A great event begins somewhere. It waits until a talk or a war is over; the button beside the minimap shows the event meanwhile.</summary>
    public static NewsKind Call { get; } =
        Great with { Waits = Great.Waits | Busy.Talk | Busy.War | Busy.Beginning, Yields = Great.Yields | Busy.Talk | Busy.War };

    /// <summary>Large news about something that the player has just done in a window. It is shown above that window.</summary>
    public static NewsKind Answer { get; } = new(1, Busy.Great, Waits: Busy.Nothing, Yields: Busy.Nothing);

    /// <summary>The name of a place. After large news it isn't shown again: the map shows it, too.</summary>
    public static NewsKind Place { get; } = new(3, Busy.Place, Waits: Covered | Busy.Talk | Busy.Fall | Busy.Great | Busy.Line,
        Yields: Covered | Busy.Talk | Busy.Great, Ends: Busy.Great);

    public static NewsKind Edge { get; } =
        new(3, Busy.Edge, Waits: Covered | Busy.Talk | Busy.Fall | Busy.Great, Yields: Covered | Busy.Talk | Busy.Fall | Busy.Great);

    /// <summary>A completed mission or collection.</summary>
    public static NewsKind Banner { get; } = Edge with { InTurn = true };

    /// <summary>A line of news. It finds room beside most windows.</summary>
    public static NewsKind Line { get; } = new(3, Busy.Line,
        Waits: Busy.Sleep | Busy.Talk | Busy.Fall | Busy.Top | Busy.Great | Busy.Place | Busy.Line | Busy.Breath | Busy.Scene,
        Yields: Busy.Great | Busy.Scene);

    /// <summary>An urgent line, which is shown before other lines.</summary>
    public static NewsKind Warning { get; } = Line with { Rank = 2 };

    /// <summary>An urgent line about something that can only be done elsewhere, such as buying potions. It waits until a war is over.</summary>
    public static NewsKind Errand { get; } = Warning with { Waits = Warning.Waits | Busy.War };

    /// <summary>A line that explains how something is done. It waits until a fallen character has been revived.</summary>
    public static NewsKind Hint { get; } = Line with { Waits = Line.Waits | Busy.Cover | Busy.Fallen };

    /// <summary>A line about another player's request. It waits until all buttons are there to answer it.</summary>
    public static NewsKind Request { get; } = Line with
    {
        Waits = Line.Waits | Covered | Busy.GreatFight | Busy.Arena | Busy.Arrival | Busy.Beginning,
        Yields = Line.Yields | Covered | Busy.Talk,
    };

    /// <summary>A message that is repeated now and then, and also stands in the chat.</summary>
    public static NewsKind Rolling { get; } =
        Asks(Busy.Page | Busy.Menu | Busy.Person | Busy.Sleep | Busy.Talk | Busy.Fall | Busy.Top | Busy.Lesson | Busy.Great | Busy.Place);

    /// <summary>Rewards: numbers after a kill, the popup after a quest, and the offer to put on new equipment.</summary>
    public static NewsKind Gain { get; } = Asks(Busy.Fall | Busy.Great);

    /// <summary>The next step of a lesson that has begun.</summary>
    public static NewsKind Step { get; } = Asks(Busy.Cover | Busy.Talk | Busy.Gain | Busy.GreatFight | Busy.Arena | Busy.Fallen);

    /// <summary>The first step of a lesson. It also waits for small news, such as those of a new level.</summary>
    public static NewsKind Lesson { get; } = Asks(Step.Waits | Busy.Edge);

    /// <summary>The step of a lesson that points to the menu button. News is shown in the same place, so it waits for that.</summary>
    public static NewsKind Way { get; } = Asks(Busy.Sleep | Busy.Talk | Busy.Fall | Busy.Top | Busy.Great | Busy.Place | Busy.Line);

    /// <summary>A button that reminds the player of something until it is dealt with.</summary>
    public static NewsKind Reminder { get; } = Asks(Busy.GreatFight | Busy.Arena);

    /// <summary>The result of a fight and its reward.</summary>
    public static NewsKind Result { get; } = Asks(Busy.Talk);

    /// <summary>The popup that lets a fallen character revive. Its countdown runs on while it waits.</summary>
    public static NewsKind WayBack { get; } = Asks(Busy.Result | Busy.Talk);

    /// <summary>For news that isn't queued: the caller asks <see cref="Turns.MaySay"/> whether it may be shown.</summary>
    private static NewsKind Asks(Busy waits) => new(int.MaxValue, Busy.Nothing, waits | Busy.Scene, Yields: Busy.Nothing);
}

/// <summary>One piece of news, waiting or on screen.</summary>
/// <param name="kind">Decides when it may be shown.</param>
/// <param name="stillTrue">Returns false once the news is out of date: it is dropped then.</param>
internal abstract class Word(NewsKind kind, Func<bool>? stillTrue)
{
    public NewsKind Kind { get; } = kind;
    public virtual Busy Is => Kind.Is;
    public virtual bool IsPast => stillTrue?.Invoke() == false;

    /// <summary>The news is on screen now.</summary>
    public abstract bool IsTold { get; }

    /// <summary>Shows the news, also again after it had to make way.</summary>
    public abstract void Say();

    /// <summary>Removes the news from the screen. True if there was time to read it.</summary>
    public abstract bool MakeWay();

    /// <summary>Ends the news, whether it is on screen or still waiting.</summary>
    public abstract void End();

    /// <summary>Whether both are shown in the same place, so that only one of them can be there.</summary>
    public virtual bool Shares(Word other) => false;
}

/// <summary>The queue of all news. It decides what may be shown now.</summary>
[Lasts(Life.Program)]
internal sealed class Turns : MonoSingleton<Turns>
{
    /// <summary>News that waits to be shown. It is dropped when the player changes to another character.</summary>
    [Lasts(Life.Character)] private readonly List<Word> _waiting = [];
    private readonly List<Word> _told = [];

    /// <summary>What occupies the player now. Large news that is about to be shown, also after a journey, already counts.</summary>
    public static Busy Held
    {
        get
        {
            Busy held = s_Instance.With(Seen);
            Busy next = held;
            foreach (Word word in s_Instance._waiting)
            {
                next |= (held & word.Kind.Waits & ~Busy.Journey) == 0 ? word.Is & (Busy.Great | Busy.End) : Busy.Nothing;
            }
            return next;
        }
    }

    private static Busy Seen =>
        (CUIManager.HasInstance ? CUIManager.s_Instance.Held : Busy.Nothing) | (CNotice.IsTravelling ? Busy.Journey : Busy.Nothing);

    /// <summary>Whether this kind of news may be shown now. For callers that show it themselves.</summary>
    public static bool MaySay(NewsKind kind) => (Held & kind.Waits) == 0;

    public static void Add(Word word) => s_Instance._waiting.Add(word);

    /// <summary>Finds news that is on screen or waiting; null if there is none.</summary>
    public static T? Find<T>(Func<T, bool> which) where T : Word =>
        s_Instance._told.Concat(s_Instance._waiting).OfType<T>().FirstOrDefault(which);

    /// <summary>Removes news that the player needn't read any more.</summary>
    public static void Remove(Word word)
    {
        s_Instance._waiting.Remove(word);
        word.End();
    }

    /// <summary>Adds news and shows it in this frame if it may be shown, so that it appears together with its cause.</summary>
    public static void AddNow(Word word)
    {
        Add(word);
        s_Instance.TellNext(Seen);
    }

    /// <param name="seen">What occupies the player, apart from news.</param>
    public void TellNext(Busy seen)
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

    /// <summary>Adds the news that is on screen, except for news that is about to make way.</summary>
    private Busy With(Busy seen)
    {
        Busy held = seen;
        foreach (Word word in _told)
        {
            held |= word.IsTold && (seen & word.Kind.Yields) == 0 ? word.Is : Busy.Nothing;
        }
        return held;
    }

    private Word? Next(Busy held)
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

    private bool IsFree(Word word, Busy held)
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

    private void MakeRoom(Busy held)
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

using System.Globalization;
using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Plays at random, without pause. The same seed gives the same actions.</summary>
internal sealed partial class Script
{
    /// <param name="Often">How often this is done compared with the others.</param>
    /// <param name="Do">Returns what was done, or null if it wasn't possible.</param>
    private sealed record Habit(int Often, Func<Script, string?> Do);

    private static readonly Habit[] s_habits =
    [
        new(600, static script => script.PressAnything(1)),
        new(60, static script => script.PressAnything(2)),
        new(60, static script => script.PressKey(nameof(Key.Escape)) ? "back key" : null),
        new(40, static script => script.DragAnything()),
        new(40, static script => script.PressTheWorld()),
        new(40, static script => script.Push(script.Any(0.2f, 3))),
        new(40, static script => script.WriteAnything()),
        new(20, static script => script.Sit(script.Any(1, 30))),
        new(30, static script => script.Tell("move", CGameTable.MapData.GetKeyList())),
        new(10, static script => script.Tell("give", CGameTable.ItemData.GetKeyList())),
        new(5, static script => script.Tell("call", CGameTable.MonsterData.GetKeyList())),
        new(20, static script => script.TellOne("fall", "level", "home", "hit 100", "exp 1000", "gold 100000")),
        new(40, static script =>
            script.Spoil("cut", "late 0.3", "late 3", "late 12", "late 0", "late 0",
                $"loseat {script.AnyRequest()}", $"loseafter {script.AnyRequest()}")),
        new(10, static script => script.Resize()),
        new(1, static script => script.Sleep()),
        new(8, static script => script.SignInAnew()),
    ];

    private static readonly string[] s_writings = ["7", "250", "99999999999999999999",
        "Tansy", "개구리", "<b>a</b> {0} %s", "  ", "🐸🐸🐸", new('w', 300)];
    private static readonly Vector2[] s_sizes = [new(1280, 720), new(1280, 720), new(960, 720), new(640, 360), new(1280, 540)];

    private readonly Dictionary<string, int> _pressed = [];
    private readonly List<int> _requests = [];
    private double _end;

    /// <summary>In seconds: how long answers may be missing after a disturbed connection or a sleep.</summary>
    private const double Consequences = 60;
    private Random _luck = new(0);

    /// <summary>Parts that are never pressed, because they end the game after a question: another language, and deleting the account.</summary>
    private static readonly string[] s_ends = ["/m_LanguageDropdown/", "/m_BtnDeleteAccount"];

    private static bool EndsGame(Node node) => s_ends.Any(end => node.Path.Contains(end, StringComparison.Ordinal));

    /// <summary>Plays at random for some minutes. True if no rule was broken.</summary>
    private bool Play(string[] words)
    {
        (int seed, float minutes) = ((int)Number(words[0]), Number(words[1]));
        _luck = new Random(seed);
        Luck.Repeat(seed);
        CConnector.Sent.Add(_requests.Add);
        BeginToWatch(seed);
        double nextLook = 0;
        for (_end = Clock.RealNow + minutes * 60; Clock.RealNow < _end && !App.QuitAsked;)
        {
            if (!IsInWorld && _luck.Next(20) == 0)
            {
                MendLine();
                if (!Enter(""))
                {
                    Find($"There is no way back into the world: {AllWords()}");
                    break;
                }
            }
            DoAnything();
            if (Clock.RealNow > nextLook)
            {
                nextLook = Clock.RealNow + LookEvery;
                LookAround();
            }
        }
        if (App.QuitAsked)
        {
            Find("The game has ended");
        }
        EndWatch();
        return _findings.Count == 0;
    }

    private void DoAnything()
    {
        int at = _luck.Next(s_habits.Sum(static habit => habit.Often));
        Habit chosen = s_habits.First(habit => (at -= habit.Often) < 0);
        if (GameState.GameQuitting)
        {
            chosen = s_habits[2]; // only the back key is left when the player has agreed to quit
        }
        if (chosen.Do(this) is { } done)
        {
            Note(done);
        }
        if (_luck.Next(5) == 0)
        {
            Unlock();
        }
        Pass(Any(0, 1));
    }

    /// <summary>
    /// Gets past the two things that can't be left at random: the dark screen that saves power, and the puzzle that
    /// only people can solve.
    /// </summary>
    private void Unlock()
    {
        if (!CUIManager.HasInstance)
        {
            return;
        }
        if (CUIManager.s_Instance.IsVisible(UI_UID.SleepMode)
            && CUIManager.s_Instance.GetWindow(UI_UID.SleepMode)?.Node.ActiveBelow<CUISleepModeDrag>().FirstOrDefault() is { } unlock)
        {
            Vector2 from = unlock.Node.Get<UIBox>()!.ScreenMiddle;
            Drag(from, from + new Vector2(App.Resolution.X / 4, 0));
            Pass(1);
            Note("unlock the screen");
        }
        if (!CMessageBox.isVisible
            && Shown("m_Image_Origin") is { } hole
            && CUIManager.s_Instance.GetWindow(UI_UID.CaptchaPopup)?.Node.ActiveBelow<CUICaptchaDrag>().FirstOrDefault() is { } piece)
        {
            Drag(piece.Node.Get<UIBox>()!.ScreenMiddle, hole.Get<UIBox>()!.ScreenMiddle);
            Pass(1);
            Note("put a piece into its hole");
        }
    }

    private float Any(float least, float most) => least + _luck.NextSingle() * (most - least);

    private T Any<T>(IReadOnlyList<T> all) => all[_luck.Next(all.Count)];

    private Vector2 AnyPlace() => new(Any(0, App.Resolution.X), Any(0, App.Resolution.Y));

    /// <summary>Presses something; things that were pressed least come first.</summary>
    private string? PressAnything(int times)
    {
        (string path, int _, int _, Node node) = Scenes.Roots
            .SelectMany(static root => root.ActiveBelow<IPointer>())
            .Where(static taker => taker.TakesTaps)
            .Select(static taker => ((Component)taker).Node)
            .Where(static node => node.Get<UIBox>() != null && !EndsGame(node))
            .Distinct()
            .Select(node => (node.Path, _pressed.GetValueOrDefault(node.Path), _luck.Next(), node))
            .OrderBy(static one => (one.Item2, one.Item3))
            .FirstOrDefault(static one => IsOnTop(one.node, one.node.Get<UIBox>()!.ScreenMiddle));
        if (node == null)
        {
            return null;
        }
        _pressed[path] = _pressed.GetValueOrDefault(path) + 1;
        _place = node.Get<UIBox>()!.ScreenMiddle;
        Dictionary<EPropertType, long> before = Money();
        string read = AllWords();
        for (int time = 0; time < times; time++)
        {
            PressThere(_luck.Next(20) == 0 ? HoldTime : 0);
        }
        Note($"press {path}{(times > 1 ? " twice" : "")}");
        Settle();
        CheckPrice(before, read);
        return "";
    }

    private string PressTheWorld()
    {
        _place = AnyPlace();
        PressThere(0);
        return $"press {_place.X:F0},{App.Resolution.Y - _place.Y:F0}";
    }

    private string DragAnything()
    {
        Vector2 from = AnyPlace(), to = AnyPlace();
        Drag(from, to);
        return $"drag from {from:F0} to {to:F0}";
    }

    private string? WriteAnything()
    {
        if (Scenes.Roots
            .SelectMany(static root => root.ActiveBelow<TextInput>())
            .FirstOrDefault(static input => input.Usable && IsOnTop(input.Node, MiddleOf(input))) is not { } input)
        {
            return null;
        }
        string text = Any(s_writings);
        Press(input);
        Type(text);
        return $"write {text} in {input.Node.Path}";
    }

    /// <summary>Pushes the stick in a direction, or in a random one if none is given.</summary>
    private string? Push(float seconds, float? angle = null)
    {
        if (Shown("m_JoystickImage")?.Get<UIBox>() is not { } knob || !IsInWorld)
        {
            return null;
        }
        Vector2 from = knob.ScreenMiddle;
        Vector2 push = Vector2.Transform(new Vector2(App.Resolution.Y / 5, 0), Matrix3x2.CreateRotation(angle ?? Any(0, MathF.Tau)));
        Touch(InputKind.TouchDown, from);
        Touch(InputKind.TouchMove, from + push / 2);
        Touch(InputKind.TouchMove, from + push);
        Pass(seconds);
        Touch(InputKind.TouchUp, from + push);
        return $"push the stick to {push:F0} for {seconds:F1} s";
    }

    private string Sit(float seconds)
    {
        Pass(seconds);
        return $"wait {seconds:F0} s";
    }

    private string? Tell(string word, IEnumerable<uint> numbers) => IsInWorld ? TellOne($"{word} {Any(numbers.Order().ToArray())}") : null;

    private string TellOne(params string[] words)
    {
        string chosen = Any(words);
        _services?.Answers.Run(chosen);
        return $"world {chosen}";
    }

    private string Spoil(params string[] words)
    {
        string told = TellOne(words);
        double mended = Clock.RealNow + Consequences;
        _badLineUntil =
            told == "world late 0" ? mended
            : told.StartsWith("world late", StringComparison.Ordinal) ? double.MaxValue
            : Math.Max(_badLineUntil, mended);
        return told;
    }

    /// <summary>A random request among those that this player has sent.</summary>
    private string AnyRequest() => _requests.Count == 0 ? "0" : Any(_requests).ToString(CultureInfo.InvariantCulture);

    private string Resize()
    {
        App.Resolution = Any(s_sizes);
        return $"resize to {App.Resolution:F0}";
    }

    /// <summary>Sends the computer to sleep for an hour, while the local world goes on.</summary>
    private string Sleep()
    {
        const float Hour = 3600;
        _badLineUntil = Math.Max(_badLineUntil, Clock.RealNow + Hour + Consequences);
        _end += Hour;
        _services?.Pass(Hour);
        loop.Step(Hour);
        _halt = default;
        return "sleep";
    }
}

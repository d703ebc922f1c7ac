using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Tiv.Content;
using Tiv.Engine;
using Tiv.LocalWorld;

namespace Tiv.Desktop;

/// <summary>Plays input that is written in a file, so that any state of the game can be reached without a hand on the mouse.</summary>
internal sealed partial class Script(string file, Screen screen, Loop loop, bool stepped, LocalServices? services)
{
    /// <summary>In seconds of the game: how long to wait for something.</summary>
    private const float Patience = 300;

    private readonly LocalServices? _services = services;

    /// <summary>Why the last line has failed.</summary>
    private string _reason = "";

    /// <summary>The length of a frame in a stepped game, in seconds. The game runs faster with longer frames.</summary>
    private float _stepLength = 1f / 30;

    private readonly HashSet<uint> _painted = [];

    /// <summary>The place of the last tap.</summary>
    private Vector2 _place;
    private const float HoldTime = 1;
    private const int ToldTaps = 3;
    private const float QuickPause = 0.1f;

    public int Run()
    {
        App.DrawsFrames = !stepped;
        string[] lines = File.ReadAllLines(file);
        for (int line = 0; line < lines.Length; line++)
        {
            string text = lines[line].Trim();
            if (text.Length == 0 || text[0] == '#')
            {
                continue;
            }
            string[] parts = text.Split(' ', 2, StringSplitOptions.TrimEntries);
            bool over = App.QuitAsked && parts[0] != "quit";
            if (over || !Do(parts[0], parts.ElementAtOrDefault(1) ?? ""))
            {
                string fault = over ? "comes after the game was left" : "did not come true";
                Console.Error.WriteLine($"{Path.GetFileName(file)}:{line + 1}: \"{text}\" {fault}.{_reason}");
                Console.Error.WriteLine(string.Join('\n', TapLog.Lines.Take(ToldTaps).Select(static tap => $"  tapped before: {tap}")));
                File.WriteAllBytes(Path.ChangeExtension(Path.GetFileName(file), ".failed.png"), screen.Picture());
                return 1;
            }
            if (parts[0] is "quit" or "lost") // two other games have played the rest
            {
                break;
            }
        }
        return 0;
    }

    private bool Do(string what, string argument)
    {
        Verb verb = Array.Find(s_verbs, verb => verb.Name == what)
            ?? throw new InvalidDataException($"The script knows no \"{what}\"; --help script lists what it knows.");
        return verb.Do(this, argument);
    }

    private bool Resize(Vector2 size)
    {
        screen.Size = size;
        return Until(() => App.Resolution == size);
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static Node? Shown(string name) => Node.Named(name);

    /// <summary>Finds a part of the screen by its name or by its text.</summary>
    private static Node? Part(string target) => Shown(target)
        ?? Scenes.Roots
            .SelectMany(static root => root.ActiveBelow<Label>())
            .FirstOrDefault(label => label.Text == target)?.Node
            .GetAbove<Control>()?.Node;

    private static bool IsWritten(string text) =>
        Scenes.Roots.Any(root => root.ActiveBelow<Label>().Any(label => label.Text.Contains(text, StringComparison.Ordinal)));

    private static bool IsNear(Vector2 place) =>
        CActorMyPlayer.HasInstance
            && CActorMyPlayer.s_Instance.Node.Position is var here
            && Vector2.Distance(new Vector2(here.X, here.Z), place) < 2;

    /// <summary>When the last frame began. If the local world runs in real time, the game has to keep up with it.</summary>
    private long _frameBegan = Stopwatch.GetTimestamp();

    /// <summary>Runs one frame and returns its length in seconds.</summary>
    private float Frame()
    {
        long now = Stopwatch.GetTimestamp();
        float length = stepped ? _stepLength : (float)Stopwatch.GetElapsedTime(_frameBegan, now).TotalSeconds;
        _frameBegan = now;
        loop.Step(length);
        _watch?.Invoke();
        if (stepped && _services != null)
        {
            Arrive();
            _services.Pass(_stepLength);
            Arrive();
        }
        else
        {
            screen.WaitForFrame(App.TargetRate);
        }
        return length;
    }

    private void Arrive() => Outside.Await(() => _services!.Pass(0));

    private bool Pass(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += Frame())
        {
        }
        return true;
    }

    /// <summary>Lets the game run until a condition is true. False if it takes too long.</summary>
    private bool Until(Func<bool> test)
    {
        for (float waited = 0; !test(); waited += Frame())
        {
            if (waited > Patience)
            {
                return false;
            }
        }
        return true;
    }

    private static Vector2? Place(string target)
    {
        string[] pair = target.Split(',');
        if (pair.Length == 2
            && float.TryParse(pair[0], CultureInfo.InvariantCulture, out float x)
            && float.TryParse(pair[1], CultureInfo.InvariantCulture, out float y))
        {
            return new Vector2(x, App.Resolution.Y - y); // scripts measure from the upper left, as pictures do
        }
        return Part(target)?.Get<UIBox>()?.ScreenMiddle ?? Figure(target);
    }

    /// <summary>Where the character with that name is in the picture.</summary>
    private static Vector2? Figure(string name)
    {
        CActorPlayer? player = CResManager.HasInstance
            ? CResManager.s_Instance.EnterPlayers.Values
                .Select(static entry => entry.ActorObj.Alive())
                .FirstOrDefault(player => player?.GetName() == name)
            : null;
        return player == null || Camera.Main is not { } camera ? null
            : camera.ToScreen(player.Node.Position + Vector3.UnitY) is { Z: > 0 } at ? new Vector2(at.X, at.Y)
            : null;
    }

    /// <summary>Whether nothing covers a node, neither a window nor a fading screen.</summary>
    private static bool IsOnTop(Node node, Vector2 at)
    {
        for (Node? hit = UIPointers.TopAt(at); hit != null; hit = hit.Parent)
        {
            if (hit == node)
            {
                return true;
            }
        }
        return false;
    }

    private bool Press(string target, float time)
    {
        if (!Until(() => Place(target) is { } at && (Part(target) is not { } node || IsOnTop(node, at))))
        {
            _reason = Place(target) is not { } hidden
                ? IsWritten(target) ? " The words are shown, but no button holds just them. Press it by its name."
                    : " Nothing of that name is shown."
                : $" It is covered by {UIPointers.TopAt(hidden)?.Path ?? "nothing: it takes no taps"}.";
            return false;
        }
        _place = Place(target)!.Value;
        if (Part(target) != null)
        {
            Touch(InputKind.TouchMove, _place);
            Until(() => UIPointers.TopAt(_place) is not { } top || UIPointers.TakesTap(top));
        }
        return PressThere(time);
    }

    private bool PressThere(float time)
    {
        Touch(InputKind.TouchDown, _place);
        Pass(time);
        Touch(InputKind.TouchUp, _place);
        return true;
    }

    private bool PressAgain() => Pass(QuickPause) && PressThere(0);

    private bool Drag(string[] ends)
    {
        if (ends.Length != 2 || Place(ends[0]) is not { } from || Place(ends[1]) is not { } to)
        {
            return false;
        }
        Drag(from, to);
        return true;
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        Touch(InputKind.TouchDown, from);
        for (float share = 0.1f; share <= 1; share += 0.1f)
        {
            Touch(InputKind.TouchMove, Vector2.Lerp(from, to, share));
        }
        Touch(InputKind.TouchUp, to);
    }

    private bool Type(string text)
    {
        Input.Post(new InputEvent(InputKind.Text) { Text = text });
        Frame();
        return true;
    }

    private bool Compose(string text)
    {
        Type(text[..^1]);
        Input.Post(new InputEvent(InputKind.Composition) { Text = text[^1..], Caret = 1 });
        Frame();
        return true;
    }

    /// <summary>Saves a picture of the screen. A stepped game first has to make the map's own pictures, which nothing has needed so far.</summary>
    private bool Keep(string picture)
    {
        if (stepped && _painted.Add(Net.MapID))
        {
            Array.ForEach(ContentBuild.Paint(ContentFolder.Find(), Net.MapID), ((AssetStore)Scenes.Assets!).AddFolder);
            Engine.Redraw.Ask();
            Frame();
        }
        File.WriteAllBytes(picture, screen.Picture(small: picture.EndsWith(".jpg", StringComparison.Ordinal)));
        return true;
    }

    private bool PressKey(string name)
    {
        if (!Enum.TryParse(char.IsAsciiDigit(name.FirstOrDefault()) ? $"D{name}" : name, ignoreCase: true, out Key key))
        {
            return false;
        }
        Input.Post(new InputEvent(InputKind.KeyDown) { Key = key });
        Frame();
        Input.Post(new InputEvent(InputKind.KeyUp) { Key = key });
        Frame();
        return true;
    }

    private void Touch(InputKind kind, Vector2 place)
    {
        Input.Post(new InputEvent(kind) { Position = place });
        Frame();
    }
}

using Tiv.Content.Maps;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>The commands of scripts.</summary>
internal sealed partial class Script
{
    private sealed record Verb(string Name, string Takes, string Does, Func<Script, string, bool> Do);

    private static readonly Verb[] s_verbs =
    [
        new("enter", "[NAME]", "goes all the way into the world: films, terms, sign-in, character, first talks and offers",
            static (script, name) => script.Enter(name)),
        new("tap", "PART or X,Y",
            "presses a part by its name or the words on it, once it is in reach and can have been read; "
                + "or a place of the picture, as it is",
            static (script, target) => script.Press(target, 0)),
        new("twice", "PART or X,Y", "taps in one place so quickly that nobody can read what comes between",
            static (script, target) => script.Press(target, 0) && script.PressAgain()),
        new("hold", "PART or X,Y", "the same as tap, for a second", static (script, target) => script.Press(target, HoldTime)),
        new("drag", "FROM TO", "from one part or place to another",
            static (script, ends) => script.Drag(ends.Split(' ', StringSplitOptions.RemoveEmptyEntries))),
        new("key", "KEY", "presses a key, such as Escape", static (script, key) => script.PressKey(key)),
        new("type", "TEXT", "writes it where the caret stands", static (script, text) => script.Type(text)),
        new("compose", "TEXT", "writes it as Korean is written: the last syllable isn't finished yet",
            static (script, text) => script.Compose(text)),
        new("open", "WINDOW", "opens a window by its name in UI_UID",
            static (_, name) => Enum.TryParse(name, out UI_UID window) && CUIManager.s_Instance.OpenWindow(window) is not null),
        new("scene", "FILM", "shows the scenes of a film in content/films, on their map", static (_, name) => ShowScenes(name)),
        new("until", "PART", "waits until it is shown", static (script, part) => script.Until(() => Shown(part) != null)),
        new("gone", "PART", "waits until it is no longer shown", static (script, part) => script.Until(() => Shown(part) == null)),
        new("read", "TEXT", "waits until it stands somewhere", static (script, text) => script.Until(() => IsWritten(text))),
        new("near", "X,Z", "waits until the character has come to a place of the map",
            static (script, place) => script.Until(() => IsNear(MapShape.Point(place)))),
        new("wait", "SECONDS", "lets the game go on", static (script, seconds) => script.Pass(Number(seconds))),
        new("windows", "COUNT", "goes through all windows and presses so many things in each",
            static (script, presses) => script.TryWindows((int)Number(presses))),
        new("hurry", "COUNT [FAULT] [WINDOWS]",
            "taps so many things in each window several times, and watches what only the later taps cost, or what nobody tells "
                + "after a fault of the line: loseat, loseafter, unheard, late, or after the window has gone: gone",
            static (script, words) => script.Hurry(words.Split(' '))),
        new("held", "NEWS [/ WINDOWS]",
            "lets something happen in the local world while each window is open, and compares it with the same one opened now",
            static (script, words) => script.Held(words)),
        new("undisturbed", "NEWS [/ WINDOWS]", "the same, and watches whether anything moves that has nothing to do with it",
            static (script, words) => script.Undisturbed(words)),
        new("interrupted", "NEWS [/ WINDOWS]", "the same after each button, and watches what is in the way afterwards",
            static (script, words) => script.Interrupted(words)),
        new("chosen", "NEWS [/ WINDOWS]",
            "the same after a choice in each list, and watches whether it stays, and whether buttons still mean it",
            static (script, words) => script.Chosen(words)),
        new("overtaken", "LINE [/ WINDOWS]",
            "presses each choice and then its neighbour on a line that was spoilt so, and compares with a good one",
            static (script, words) => script.Overtaken(words)),
        new("silent", "[/ WINDOWS]", "presses everything once, and tells where nothing comes of it",
            static (script, words) => script.Silent(words)),
        new("reasons", "[/ WINDOWS]", "whether each button that is off says why", static (script, words) => script.Reasons(words)),
        new("returns", "[/ WINDOWS]", "half way down each list, presses each thing and goes back, and tells where the page isn't as it was",
            static (script, words) => script.Returns(words)),
        new("unheard", "FAULT [/ WINDOWS]",
            "loses the answer to each button, or with a number the one after so many, also once everything is chosen that "
                + "lights it, and compares the window with the same one opened now",
            static (script, words) => script.Unheard(words)),
        new("lost", "[PART] [/ WINDOWS]",
            "plays the script in two more games, presses every button there that may cost something, or only one that is shown "
                + "now, loses the answers in one of them, and compares what both show and know, and what the player was told. "
                + "Further lines of this kind press more",
            static (script, _) => script.Lost()),
        new("deals", "heard or FAULT [PART] [/ WINDOWS]", "is the part of \"lost\" that presses, and adds what has come of it to deals.json",
            static (script, words) => script.WriteDeals(words)),
        new("whole", "[WINDOWS]", "opens each, and compares what is seen first with what stands there a moment later",
            static (script, words) => script.Whole(words)),
        new("dots", "",
            "follows each red dot of the menu and takes what waits there, and tells which are lit for nothing half a minute later",
            static (script, _) => script.Dots()),
        new("switches", "SEED", "begins with random options, presses each switch and presses it back, and tells what isn't as it was",
            static (script, seed) => script.Switches((int)Number(seed))),
        new("grown", "[/ WINDOWS]", "gives each number two digits more, and tells which texts then have too little room",
            static (script, words) => script.Grown(words)),
        new("evenings", "LEVEL", "plays on as a newcomer would, up to that level, and tells what each level brought",
            static (script, level) => script.Evenings((int)Number(level))),
        new("size", "W,H", "gives the window another size", static (script, size) => script.Resize(MapShape.Point(size))),
        new("rate", "FRAMES", "draws so many pictures a second, up to the next map", static (_, rate) => (App.TargetRate = (int)Number(rate)) > 0),
        new("legible", "[LIMITS]",
            "tells how many names could be read since the last time, how many of them hung on somebody else, and how many words "
                + "lay on others, were cut, hid faces, leapt and blinked; with limits such as \"names 3 leaps 10\" it has to be so",
            static (script, limits) => script.Legible(limits)),
        new("cost", "TITLE", "tells what the game has cost since the last time", static (script, title) => script.TellCosts(title)),
        new("heard", "FILE",
            "keeps what was heard since the last time as a WAV file, and tells how loud it was; the first one begins. For --step",
            static (_, file) => KeepHeard(file)),
        new("play", "SEED MINUTES",
            "does whatever comes to hand, as long as the game's clock takes, and tells what shouldn't have happened",
            static (script, words) => script.Play(words.Split(' '))),
        new("picture", "FILE", "keeps what is shown, as .png or .jpg", static (script, file) => script.Keep(file)),
        new("world", "WORDS", "tells the local world something, in the words below",
            static (script, words) => script._services?.Answers.Run(words) == true),
        new("quit", "", "ends the script; without it the last line does", static (_, _) => true),
    ];

    /// <summary>The list of all commands, for the command line.</summary>
    public static string Help => string.Join('\n', s_verbs.Select(static verb => $"  {$"{verb.Name} {verb.Takes}",-22} {verb.Does}"));
}

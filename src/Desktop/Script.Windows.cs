using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Goes through all windows of the game and presses everything that can be reached.</summary>
internal sealed partial class Script
{
    /// <summary>Windows that aren't tried: one waits for an answer, the other one for a touch.</summary>
    private static readonly UI_UID[] s_stay = [UI_UID.CaptchaPopup, UI_UID.SleepMode];

    /// <summary>A window, and the way in which players open it.</summary>
    /// <param name="Keeper">The person who opens it; 0 for the menu.</param>
    private readonly record struct Door(UI_UID Window, uint Keeper = 0)
    {
        public override string ToString() =>
            Keeper == 0 ? $"{Window}" : $"{Window} ({CResManager.s_Instance.FindNpcNormalBatchIndex(Keeper)?.GetName()})";
    }

    private readonly List<Door> _doors = [];

    private readonly Misfits _misfits = new(static misfit => Complain(misfit));

    private const float Moment = 0.2f;
    private const int Ways = 5;
    private const string CloseButton = "CloseWindow";

    /// <summary>Checks that every window can be left, shows no missing texts, and doesn't keep the game waiting.</summary>
    private bool TryWindows(int presses)
    {
        bool good = true;
        _map = CMapManager.s_Instance.MapID;
        foreach (Door door in Doors([]))
        {
            GoBack(); // the last press may have led to another map, without these people
            UI_UID uid = door.Window;
            HashSet<string> pressed = [];
            for (int press = 0; press <= presses && Look(door) is { } window; press++)
            {
                good &= HasWords(uid);
                if (!window.UseEscape)
                {
                    window.Close(); // the window opens and closes by itself
                    break;
                }
                for (int tries = 0; tries < Ways && !InReach(window).Any(); tries++)
                {
                    Pass(Moment); // something on top is still fading away
                }
                if (press == presses
                    || InReach(window).OfType<Control>().FirstOrDefault(control => pressed.Add(control.Node.Path)) is not { } next)
                {
                    break;
                }
                Vector2 place = MiddleOf(next);
                Touch(InputKind.TouchDown, place);
                Touch(InputKind.TouchUp, place);
                Pass(Moment);
                Leave(uid);
            }
            Console.WriteLine($"{door}: {string.Join(", ", pressed.Select(static path => path[(path.LastIndexOf('/') + 1)..]))}");
            good &= Leave(UI_UID.None) || Complain($"{CUIManager.s_Instance.GetCurrentWindow?.UID} can't be left after {door}.");
        }
        return good;
    }

    private static IEnumerable<UI_UID> PlayersWindows() =>
        WindowTable.Opened.Where(static uid => WindowTable.FillsScreen(uid) && !s_stay.Contains(uid)).Order();

    /// <summary>All buttons, tabs and things in a window that can be pressed.</summary>
    private static IEnumerable<Component> InReach(CUIWindow window) => window.Node.ActiveBelow<IPointer>()
        .Where(static taker => taker is Button { Usable: true } or Toggle { Usable: true } or CUISlotBase).Cast<Component>()
        .Where(static taker => taker.Node.Name != CloseButton && !EndsGame(taker.Node) && IsOnTop(taker.Node, MiddleOf(taker)));

    /// <summary>
    /// The windows that players can open: those of the menu, and those of the people in this town. The latter show no
    /// goods if they are opened in another way.
    /// </summary>
    /// <param name="names">The windows to return; all if empty.</param>
    private IEnumerable<Door> Doors(string[] names)
    {
        _watch ??= _misfits.Look;
        if (_doors.Count == 0)
        {
            foreach ((uint keeper, CEditorNpc person) in CMapManager.s_Instance.DetailContainer.m_dicNpc.ToArray())
            {
                if (person.m_npcProperties is { m_nStoreID: not 0 } or { m_listTeleport_ID.Count: > 0 }
                    && Look(new Door(UI_UID.None, keeper)) is { } window)
                {
                    _doors.Add(new Door(window.UID, keeper));
                }
                Leave(UI_UID.None);
            }
            _doors.AddRange(PlayersWindows()
                .Where(uid => !_doors.Exists(door => door.Window == uid))
                .Select(static uid => new Door(uid))
                .ToArray());
        }
        return names.Length == 0
            ? _doors
            : names.SelectMany(name => _doors.Where(door => $"{door.Window}" == name).DefaultIfEmpty(new Door(Enum.Parse<UI_UID>(name))));
    }

    /// <summary>Opens a window as players do. Null if the person only asks something or has nothing for this player.</summary>
    private CUIWindow? Look(Door door)
    {
        AwaitMap();
        if (door.Window == UI_UID.None || !CUIManager.s_Instance.IsVisible(door.Window))
        {
            Approach(door);
            Open(door);
            Pass(Moment);
            AwaitMap(); // an earlier press may lead away only now, if the other map had to be made first
        }
        return door.Window == UI_UID.None ? CUIManager.s_Instance.GetCurrentWindow
            : CUIManager.s_Instance.GetWindow(door.Window) is { IsVisible: true } window ? window
            : null;
    }

    private void AwaitMap() => Until(static () => !CLoading.Background && CUIManager.HasInstance);

    private void Approach(Door door)
    {
        if (CMapManager.s_Instance.FindNpc(door.Keeper) is { Node.Position: var at } && !IsNear(new Vector2(at.X, at.Z)))
        {
            Happen(string.Create(CultureInfo.InvariantCulture, $"teleport {at.X},{at.Z}"));
        }
    }

    private static void Open(Door door)
    {
        if (door.Keeper == 0)
        {
            CUIManager.s_Instance.OpenWindow(door.Window);
        }
        else
        {
            CResManager.s_Instance.FindNpcNormalBatchIndex(door.Keeper)?.OnOpenNpcShop();
        }
    }

    /// <summary>Closes all windows on top of the given one.</summary>
    private bool Leave(UI_UID stay)
    {
        bool IsCovered() =>
            CMessageBox.isVisible
                || CUIResources.s_Instance.SearchMessageBox.IsVisible
                || (CUIManager.s_Instance.GetCurrentWindow is { } open && open.UID != stay);
        for (int tries = 0; tries < Ways && CUIManager.HasInstance && IsCovered(); tries++)
        {
            Until(static () => !CLoading.Circle);
            PressKey(nameof(Key.Escape));
        }
        return !CUIManager.HasInstance || CUIManager.s_Instance.GetCurrentWindow is not { } left || left.UID == stay;
    }

    /// <summary>Checks that no text is missing, neither in the window nor in what it has opened beside itself.</summary>
    private static bool HasWords(UI_UID uid) =>
        Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>())
            .FirstOrDefault(static label => TextKey().IsMatch(label.Text)) is not { } raw
        || Complain($"With {uid}, {raw.Node.Path} shows {raw.Text}.");

    private static bool Complain(string what)
    {
        EngineLog.Error(what);
        return false;
    }

    private static Vector2 MiddleOf(Component part) => part.Node.Get<UIBox>()!.ScreenMiddle;

    [GeneratedRegex(@"^\p{L}{3,}([_.]\w+)+$|<ok=")]
    private static partial Regex TextKey();
}

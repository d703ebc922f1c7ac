using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Every window of the game, as somebody goes through them who presses whatever is in reach.</summary>
internal sealed partial class Script
{
    /// <summary>One wants an answer, the other is woken up.</summary>
    private static readonly UI_UID[] s_stay = [UI_UID.CaptchaPopup, UI_UID.SleepMode];

    /// <summary>A window as players come to it.</summary>
    /// <param name="Keeper">Who opens it; 0 for the menu.</param>
    private readonly record struct Door(UI_UID Window, uint Keeper = 0)
    {
        public override string ToString() => Keeper == 0 ? $"{Window}" : $"{Window} ({CResManager.s_Instance.FindNpcNormalBatchIndex(Keeper)?.GetName()})";
    }

    private readonly List<Door> _doors = [];

    private readonly Misfits _misfits = new(static misfit => Complain(misfit));

    private const float Moment = 0.2f;
    private const int Ways = 5;
    private const string CloseButton = "CloseWindow";

    /// <summary>False when one can't be left, shows a text without words, or leaves the game waiting.</summary>
    private bool TryWindows(int presses)
    {
        bool good = true;
        _map = CMapManager.s_Instance.MapID;
        foreach (Door door in Doors([]))
        {
            GoBack(); // the last press may have led to another map, without keepers
            UI_UID uid = door.Window;
            HashSet<string> pressed = [];
            for (int press = 0; press <= presses && Look(door) is { } window; press++)
            {
                good &= HasWords(uid);
                if (!window.UseEscape)
                {
                    window.Close(); // it comes and goes by itself
                    break;
                }
                for (int tries = 0; tries < Ways && !InReach(window).Any(); tries++)
                {
                    Pass(Moment); // something still fades away above it
                }
                if (press == presses || InReach(window).OfType<Control>().FirstOrDefault(control => pressed.Add(control.Node.Path)) is not { } next)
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

    private static IEnumerable<UI_UID> PlayersWindows() => WindowTable.Opened.Where(static uid => WindowTable.FillsScreen(uid) && !s_stay.Contains(uid)).Order();

    /// <summary>Buttons, tabs and things.</summary>
    private static IEnumerable<Component> InReach(CUIWindow window) => window.Node.ActiveBelow<IPointer>()
        .Where(static taker => taker is Button { Usable: true } or Toggle { Usable: true } or CUISlotBase).Cast<Component>()
        .Where(static taker => taker.Node.Name != CloseButton && !EndsGame(taker.Node) && IsOnTop(taker.Node, MiddleOf(taker)));

    /// <summary>What somebody sees who goes through all windows: those of the menu, and what the people of this town open. Opened otherwise it has no goods.</summary>
    /// <param name="names">All without any.</param>
    private IEnumerable<Door> Doors(string[] names)
    {
        _watch ??= _misfits.Look;
        if (_doors.Count == 0)
        {
            foreach ((uint keeper, CEditorNpc person) in CMapManager.s_Instance.DetailContainer.m_dicNpc.ToArray())
            {
                if (person.m_npcProperties is { m_nStoreID: not 0 } or { m_listTeleport_ID.Count: > 0 } && Look(new Door(UI_UID.None, keeper)) is { } window)
                {
                    _doors.Add(new Door(window.UID, keeper));
                }
                Leave(UI_UID.None);
            }
            _doors.AddRange(PlayersWindows().Where(uid => !_doors.Exists(door => door.Window == uid)).Select(static uid => new Door(uid)).ToArray());
        }
        return names.Length == 0 ? _doors : names.SelectMany(name => _doors.Where(door => $"{door.Window}" == name).DefaultIfEmpty(new Door(Enum.Parse<UI_UID>(name))));
    }

    /// <summary>Null when the keeper only asks something, or has nothing for this player.</summary>
    private CUIWindow? Look(Door door)
    {
        Until(static () => !CLoading.Background && CUIManager.HasInstance);
        if (door.Window == UI_UID.None || !CUIManager.s_Instance.IsVisible(door.Window))
        {
            Approach(door);
            Open(door);
            Pass(Moment);
        }
        return door.Window == UI_UID.None ? CUIManager.s_Instance.GetCurrentWindow : CUIManager.s_Instance.GetWindow(door.Window) is { IsVisible: true } window ? window : null;
    }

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

    /// <summary>Back to a window, or to the game.</summary>
    private bool Leave(UI_UID stay)
    {
        for (int tries = 0; tries < Ways && CUIManager.HasInstance && (CMessageBox.isVisible || CUIResources.s_Instance.SearchMessageBox.IsVisible || (CUIManager.s_Instance.GetCurrentWindow is { } open && open.UID != stay)); tries++)
        {
            Until(static () => !CLoading.Circle);
            PressKey(nameof(Key.Escape));
        }
        return !CUIManager.HasInstance || CUIManager.s_Instance.GetCurrentWindow is not { } left || left.UID == stay;
    }

    /// <summary>Also in what the window has opened beside itself, such as the name of a thing.</summary>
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

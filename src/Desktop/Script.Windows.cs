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

    private const float Moment = 0.2f;
    private const int Ways = 5;
    private const string CloseButton = "CloseWindow";

    /// <summary>False when one can't be left, shows a text without words, or leaves the game waiting.</summary>
    private bool TryWindows(int presses)
    {
        bool good = true;
        foreach (UI_UID uid in PlayersWindows())
        {
            HashSet<string> pressed = [];
            for (int press = 0; press <= presses && Look(uid) is { } window; press++)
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
            Console.WriteLine($"{uid}: {string.Join(", ", pressed.Select(static path => path[(path.LastIndexOf('/') + 1)..]))}");
            good &= Leave(UI_UID.None) || Complain($"{CUIManager.s_Instance.GetCurrentWindow?.UID} can't be left after {uid}.");
        }
        return good;
    }

    private static IEnumerable<UI_UID> PlayersWindows() => WindowTable.Opened.Where(static uid => uid > UI_UID.FullUID && !s_stay.Contains(uid)).Order();

    /// <summary>Buttons, tabs and things.</summary>
    private static IEnumerable<Component> InReach(CUIWindow window) => window.Node.ActiveBelow<IPointer>()
        .Where(static taker => taker is Button { Usable: true } or Toggle { Usable: true } or CUISlotBase).Cast<Component>()
        .Where(static taker => taker.Node.Name != CloseButton && !EndsGame(taker.Node) && IsOnTop(taker.Node, MiddleOf(taker)));

    private CUIWindow? Look(UI_UID uid)
    {
        Until(static () => !CLoading.Background && CUIManager.HasInstance);
        if (!CUIManager.s_Instance.IsVisible(uid))
        {
            if (uid == UI_UID.Shop_Npc && WalkToCounter() is { } keeper)
            {
                keeper.OnOpenNpcShop(); // who opens it otherwise finds no goods there
            }
            else
            {
                CUIManager.s_Instance.OpenWindow(uid);
            }
            Pass(Moment);
        }
        return CUIManager.s_Instance.GetWindow(uid) is { IsVisible: true } window ? window : null;
    }

    private CActorNpcNormal? WalkToCounter()
    {
        static bool HasCounter(CEditorNpc person) =>
            CGameTable.NpcStore.TryGet(person.m_npcProperties.m_nStoreID, out var store) && store.Store_Type == ENpcShopType.NST_GENERAL;

        if (CMapManager.s_Instance.DetailContainer.m_dicNpc.FirstOrDefault(static person => HasCounter(person.Value)) is not { Value: { } placed } found)
        {
            return null;
        }
        Vector3 at = placed.Node.Position;
        if (!IsNear(new Vector2(at.X, at.Z)))
        {
            Happen(string.Create(CultureInfo.InvariantCulture, $"teleport {at.X},{at.Z}"));
        }
        return CResManager.s_Instance.FindNpcNormalBatchIndex(found.Key);
    }

    /// <summary>Back to a window, or to the game.</summary>
    private bool Leave(UI_UID stay)
    {
        for (int tries = 0; tries < Ways && CUIManager.HasInstance && (CMessageBox.isVisible || (CUIManager.s_Instance.GetCurrentWindow is { } open && open.UID != stay)); tries++)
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

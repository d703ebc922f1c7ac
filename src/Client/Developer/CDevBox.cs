/*
 * Builds a developer panel with buttons for switches and test actions, and with texts about the
 * game, the pointer and recent taps. OnCreate connects the tap log and fills the button list
 * through Add, which keeps each label together with a function for its caption. OnFrame listens
 * for F12 and, while the panel is shown, rewrites the texts whenever the countdown _next runs out.
 * A click sets that countdown to 0, so its effect is visible at the next frame. The switches are
 * static, mostly in other classes, and the captions read them anew each time.
 */
using System.Globalization;

namespace Tiv;

/// <summary>A panel for developers, shown with F12. It exists only in the development environment, in published programs only on request.</summary>
[Lasts(Life.Program)]
internal sealed class CDevBox : CUIBase
{
    private const float Refresh = 0.5f;

    /// <summary>
    /// Captions are functions, not strings, because the values can also change elsewhere; OnFrame
    /// calls them again at each refresh.
    /// </summary>
    private readonly List<(Label Text, Func<string> Caption)> _captions = [];
    private Node m_goPanel = null!;
    private Label m_txtInfo = null!;
    private Node m_goTaps = null!;
    private Label m_txtUnder = null!;
    private Label m_txtTaps = null!;
    private CUIListView m_listEtcBtn = null!;
    /// <summary>
    /// Time left until the next refresh; zero or less means due. It starts at 0, so the first frame
    /// with the panel open fills the texts.
    /// </summary>
    private float _next;

    /// <summary>Developer mode: moving by hand drops the target, and the character doesn't strike back by itself.</summary>
    public static bool s_blDevMode { get; private set; }

    /// <summary>Creates the panel; does nothing outside the development environment.</summary>
    public static void Create(Node canvas)
    {
        // Both conditions must hold. Otherwise no panel is made and F12 has nothing to open, as
        // the key is read in its OnFrame.
        if (ProjectSetting.IsDevServer() && ProjectSetting.DEBUG)
        {
            CUIUtile.AddChild(canvas, "UI/DevBox");
        }
    }

    public bool Show
    {
        get => m_goPanel.ActiveSelf;
        // Both nodes get the same value, while the getter asks only m_goPanel. Switch them only
        // through this property, or they drift apart.
        set => m_goPanel.ActiveSelf = m_goTaps.ActiveSelf = value;
    }

    protected override void OnCreate()
    {
        // These three subscriptions don't depend on Show, so the log already holds what happened
        // before the panel was opened.
        this.Hear(UIPointers.Tapped, TapLog.Note);
        this.Hear(CConnector.Sent, static request => TapLog.Note(request, sent: true));
        this.Hear(CNetHandler.Repeated, static request => TapLog.Note(request, sent: false));
        Add(static () => $"Frame rate {App.TargetRate}", static () => App.TargetRate = App.TargetRate == 60 ? 30 : 60);
        // Steps from 10 to 50 to 100 and back to 10; a value outside this row also leads to 10.
        Add(static () => $"Messages a step {CNetHandler.ParsingLoopCount}",
            static () => CNetHandler.ParsingLoopCount = CNetHandler.ParsingLoopCount switch { 10 => 50, 50 => 100, _ => 10 });
        Add(static () => $"Idle kick {On(CGameManager.s_bNotMoveKick)}",
            static () => CGameManager.s_bNotMoveKick = !CGameManager.s_bNotMoveKick);
        Add(static () => $"Developer mode {On(s_blDevMode)}", static () => s_blDevMode = !s_blDevMode);
        Add(static () => $"Cells: {CMainCamera.s_nCellMode}", static () => CMainCamera.OnChangeCellMode());
        Add(static () => $"Measuring {On(CPerformanceChecker.Present != null)}", Measure);
        Add(static () => "One test player", static () => CMainCamera.OnPlayerAdd(1));
        Add(static () => "Ten test players", static () => CMainCamera.OnPlayerAdd(10));
        Add(static () => "No test players", static () => CResManager.s_Instance.DeleteAllLocalPlayer());
        for (EPlayerPart part = EPlayerPart.PP_HEAD; part < EPlayerPart.PP_MAX; part++)
        {
            // A for loop has one variable for all its rounds. Without this copy every button would
            // pass PP_MAX, the value at which the loop ends.
            EPlayerPart own = part;
            // Cuts off the three characters "PP_": PP_HEAD becomes "Next head".
            Add(() => $"Next {own.ToString()[3..].ToLowerInvariant()}", () => CMainCamera.OnChangePart(own));
        }
        Add(static () => "Main HUD", ToggleHud);
        Add(static () => "Figures and movements", OpenFigures);
        Add(static () => "Clear memory", static () => CResManager.s_Instance.ClearMemory());
        Show = false;
    }

    protected override void OnFrame()
    {
        if (Input.Released(Key.F12))
        {
            Show = !Show;
        }
        // The order of the two tests matters: while hidden, the countdown stands still and no text
        // is built. After reopening it goes on from what was left.
        if (!Show || (_next -= Clock.RealDelta) > 0)
        {
            return;
        }
        _next = Refresh;
        m_txtInfo.Text = Info();
        m_txtUnder.Text = UnderPointer();
        m_txtTaps.Text = string.Join('\n', TapLog.Lines);
        _captions.ForEach(static line => line.Text.Text = line.Caption());
    }

    private static string On(bool on) => on ? "on" : "off";

    private static string Info()
    {
        // Without the registry there are no figures to show, so only the version is written.
        if (!CResManager.HasInstance)
        {
            return ProjectVersion.ProjectVersionDisplayToString();
        }
        CResManager registry = CResManager.s_Instance;
        // The player's character may not exist yet, as at the login; a dash then stands for its
        // place.
        string place = CActorMyPlayer.HasInstance
            ? string.Create(CultureInfo.InvariantCulture, $"{CActorMyPlayer.s_Instance.Node.Position:0.0}")
            : "-";
        int players = registry.VisibleCount(EObjectBaseType.OT_ACTOR_PLAYER);
        int creatures = registry.VisibleCount(EObjectBaseType.OT_ACTOR_MONSTER);
        return string.Create(CultureInfo.InvariantCulture, $"""
            {ProjectVersion.ProjectVersionDisplayToString()}
            {registry.AverageFPS} frames a second, now {registry.CurrentFPS:0}
            Place {place}
            Players {players} of {registry.EnterPlayers.Count}, creatures {creatures} of {registry.EnterMonsters.Count}
            """);
    }

    /// <summary>Describes the part of the screen under the pointer: what would take a click, and from which template it was made.</summary>
    private static string UnderPointer()
    {
        if (UIPointers.TopAt(Input.Pointer) is not { } top)
        {
            return "Under the pointer: the world";
        }
        Node? taker = UIPointers.TakerOf(top);
        Node? made = top;
        // Climbs to the nearest node that was made from a template. Above the root, made is null,
        // which the pattern doesn't match, so the loop ends and "none" is written.
        while (made is { Template: null })
        {
            made = made.Parent;
        }
        string taps = "Takes no taps";
        if (taker != null)
        {
            // A taker without a Control counts as on; only a Control that is not usable adds the
            // words.
            string off = taker.Get<Control>() is { Usable: false } ? " that is off" : "";
            taps = $"Taps go to {taker.Name}, a {UIPointers.Taker(taker)!.GetType().Name}{off}";
        }
        return $"""
            Under the pointer: {top.Path}
            Template {made?.Template ?? "none"}, class {top.GetAbove<CUIBase>()?.GetType().Name ?? "none"}
            {taps}
            """;
    }

    private static void ToggleHud()
    {
        if (CUIManager.HasInstance && CUIManager.s_Instance.m_UIMainHUD is { } hud)
        {
            hud.ACTIVE = !hud.ACTIVE;
        }
    }

    /// <summary>Opens the stage with all figures. Only from the login, as it would end a player's session.</summary>
    private void OpenFigures()
    {
        if (CGameManager.s_Instance.m_eCurrGameStep == CGameManager.EGameStep.GS_LOGIN)
        {
            // Hides the panel if the scene load returns true and leaves it open if it returns
            // false.
            Show = !CSceneLoadManager.LoadSceneOutGame("EventTest");
        }
    }

    private static void Measure()
    {
        // Present itself is the switch: destroying the checker's node ends the measuring, and a
        // new node starts it. The button's caption asks the same property.
        if (CPerformanceChecker.Present is { } running)
        {
            Destroy(running.Node);
        }
        else
        {
            new Node("Performance", CUIResources.s_Instance.Node).Add<CPerformanceChecker>();
        }
    }

    private void Add(Func<string> caption, Action act)
    {
        // The list's template must contain a UIButton with a Label below it; otherwise adding a
        // button throws.
        UIButton button = m_listEtcBtn.AddObject().GetBelow<UIButton>()!;
        button.Clicked.Add(() =>
        {
            act();
            // Makes the refresh due at once; the caption would otherwise show the old value for up
            // to half a second.
            _next = 0;
        });
        _captions.Add((button.Node.GetBelow<Label>()!, caption));
    }
}

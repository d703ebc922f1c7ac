/*
 * Shows one figure at a time on a loaded map, with a button for each figure and for each of its
 * animations. Begin loads the map, sets up the camera and fills the figure list; each of those
 * buttons calls SetCurrentObject. That replaces the figure, hides its spare gear and rebuilds the
 * animation list, whose buttons call OnAniButton. m_CurrentObject and m_Animation belong to the
 * same figure and must change together. Escape and the back button both return to the login.
 */
using System.Collections;
using System.Globalization;

namespace Tiv;

/// <summary>A stage for developers that shows every figure in the tables and all its animations.</summary>
internal sealed class CEventTest : CUIScreen
{
    private readonly List<UIButton> m_listAniButton = [];
    private CUIListView m_rootObj = null!;
    private CUIListView m_AniListParent = null!;
    private Label m_ObjNameText = null!;
    private Label m_AniSelText = null!;
    private Label m_AniSpeedText = null!;
    private Slider m_AniSpeedSlider = null!;
    private UIToggle m_AniLoopToggle = null!;
    private UIButton m_btnBack = null!;
    private Node? _place;
    private Node? m_CurrentObject;
    /// <summary>
    /// Null before the first figure and for figures without an Animator, so its users test for
    /// that.
    /// </summary>
    private Animator? m_Animation;

    protected override CGameManager.EGameStep Step => CGameManager.EGameStep.GS_NONE;

    public override bool OnEscape()
    {
        CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_LOGIN);
        return true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        (m_AniSpeedSlider.Min, m_AniSpeedSlider.Max) = (0.1f, 3);
        // Connected before the value is set, so that a change raised by the next line reaches the
        // speed text. No figure exists yet, which the handler allows for.
        m_AniSpeedSlider.Changed.Add(OnAniSpeedValueChanged);
        m_AniSpeedSlider.Value = 1;
        m_btnBack.Clicked.Add(() => OnEscape());
    }

    protected override void OnStart() => StartRoutine(Begin());

    /// <summary>
    /// Players' paths are the inner keys of a dictionary by class; monsters and NPCs name theirs in
    /// their rows. Rows can share a model, so Distinct leaves one button for each path, and empty
    /// paths are dropped.
    /// </summary>
    private static IEnumerable<string> Figures() =>
        CGameTable.PlayerRes.m_dicResPath.Values.SelectMany(static paths => paths.Keys)
            .Concat(CGameTable.MonsterData.GetKeyList().Select(static key => CGameTable.MonsterData.GetValue(key).ResPatch))
            .Concat(CGameTable.NpcData.GetKeyList().Select(static key => CGameTable.NpcData.GetValue(key).ResPatch))
            .Where(static path => path.Length > 0).Distinct();

    private IEnumerator Begin()
    {
        yield return Scenes.Load($"Map_{MapScene.Landing}", add: true);
        // Looked up only after the load has finished, as the place is found by name. The camera
        // and all figures depend on it.
        _place = Node.Named(MapScene.WaitingPlace);
        CLobbyCamera camera = new Node("Test camera").Add<CLobbyCamera>();
        camera.Target = _place;
        camera.ResetSelectCameraNCharacter();
        foreach (string path in Figures())
        {
            UIButton button = m_rootObj.AddObject().GetBelow<UIButton>()!;
            // Keeps what follows the last slash: "A/B/Wolf" gives "Wolf". Without a slash
            // LastIndexOf gives -1, so the cut starts at 0 and the whole path stays.
            button.Node.GetBelow<Label>()!.Text = path[(path.LastIndexOf('/') + 1)..];
            button.Clicked.Add(() => SetCurrentObject(path));
        }
        // Needs at least one figure in the tables, as First throws on an empty sequence.
        SetCurrentObject(Figures().First());
    }

    private void SetCurrentObject(string path)
    {
        Destroy(m_CurrentObject);
        m_CurrentObject = CUIUtile.AddChild(_place, path);
        Undress(path);
        m_Animation = m_CurrentObject?.GetBelow<Animator>();
        (m_ObjNameText.Text, m_AniSelText.Text) = (path, "");
        m_AniListParent.ReleaseAllObject();
        m_listAniButton.Clear();
        // A figure without an Animator gives an empty list instead of an error.
        foreach (ClipState state in m_Animation?.States.OrderBy(static state => state.Name, StringComparer.Ordinal)
            ?? Enumerable.Empty<ClipState>())
        {
            AddAni(state);
        }
        if (m_Animation?.State("Stand") != null)
        {
            OnAniButton("Stand");
        }
    }

    /// <summary>The model of a class contains all its gear at once. Shows only one part of each kind.</summary>
    private void Undress(string path)
    {
        CGameTable.CPlayerRes parts = CGameTable.PlayerRes;
        // Only paths listed under a player class get here; monsters and NPCs keep all their
        // renderers.
        foreach (int playerClass in parts.m_dicResPath.Keys.Where(known => parts.m_dicResPath[known].ContainsKey(path)))
        {
            // The names that stay visible: the skin and the class's default part for each number
            // below PP_MAX.
            string[] worn =
            [
                CResManager.Skin,
                .. Enumerable.Range(0, (int)EPlayerPart.PP_MAX)
                    .Select(part => parts.DefPartName((EPlayerClass)playerClass, (EPlayerPart)part, bHP: false)),
            ];
            foreach (Renderer part in m_CurrentObject?.AllBelow<Renderer>() ?? [])
            {
                // A renderer on the figure's own node stays on whatever its name. The value is set
                // both ways, so if several classes share the path, the last one decides.
                part.Enabled = part.Node == m_CurrentObject || worn.Contains(part.Node.Name, StringComparer.OrdinalIgnoreCase);
            }
        }
    }

    private void AddAni(ClipState state)
    {
        UIButton button = m_AniListParent.AddObject().GetBelow<UIButton>()!;
        // Counts the clip's events that call an attack handler. With two of them the label reads
        // like "Slash, Once, 2"; with none the number is left out.
        int blows = state.Clip.Events.Count(static moment => moment.Method.Contains("HandleAttack", StringComparison.Ordinal));
        button.Node.GetBelow<Label>()!.Text = $"{state.Name}, {(state.Loops ? "Loop" : "Once")}{(blows > 0 ? $", {blows}" : "")}";
        // The list may hand out a button again that was released with an earlier figure. Its old
        // handler would then run as well.
        button.Clicked.Clear();
        button.Clicked.Add(() => OnAniButton(state.Name));
        m_listAniButton.Add(button);
    }

    private void OnAniButton(string name)
    {
        if (m_Animation?.State(name) is not { } state)
        {
            return;
        }
        m_Animation.Stop();
        // Starts from the beginning, even if the same animation is clicked again halfway through.
        state.Time = 0;
        state.Speed = m_AniSpeedSlider.Value;
        // The toggle can only add looping. When it is off, the clip's own setting is restored,
        // which an earlier click may have overridden.
        state.Loops = m_AniLoopToggle.On || state.Clip.Loops;
        m_Animation.Play(name);
        // This text is also the record of the chosen animation: OnAniSpeedValueChanged finds the
        // state by it.
        m_AniSelText.Text = name;
    }

    private void OnAniSpeedValueChanged(float speed)
    {
        m_AniSpeedText.Text = string.Create(CultureInfo.InvariantCulture, $"Ani Speed : {speed:0.0}");
        if (m_Animation?.State(m_AniSelText.Text) is { } state)
        {
            state.Speed = speed;
        }
    }
}

namespace Tiv;

/// <summary>Creation of a character: class, hair and name. The outfits are only samples of what the class will wear.</summary>
internal sealed partial class CUILobbyCreate : CUIBase
{
    private const int FirstClass = (int)EPlayerClass.PC_WARRIOR;

    /// <summary>The choices of a player who went back to the login; they are restored on return.</summary>
    [Lasts(Life.Program)] private static Face? s_unfinished;

    /// <summary>True once the player has read what may happen to a guest's characters.</summary>
    [Lasts(Life.Session)] public static bool GuestTold { get; private set; }

    private CUILobby m_UILobby = null!;
    private List<UIToggle> m_toggleJob = [];
    private List<Picture> m_imgJobFace = [];
    private List<UIToggle> m_toggleHair = [];
    private List<UIToggle> m_toggleEquip = [];
    private Label m_txtJobName = null!;
    private Label m_txtJobExplain = null!;
    private Picture m_imgJob = null!;
    private UIButton m_btnSkill = null!;
    private UIButton m_btnZoomIn = null!;
    private UIButton m_btnZoomOut = null!;
    private UIButton m_btnBack = null!;
    private int m_nSelectHair;

    public EPlayerClass SelectClass { get; private set; }

    /// <summary>The choices made so far. Hair and outfit are positions in their lists.</summary>
    private sealed record Face(EPlayerClass Class, int Hair, int Outfit, string Name);

    private static PreemptCharHelper.CPreeCharInfo? Promised =>
        PreemptCharHelper.IsPreemptCharacterMode() ? CNetData.s_Instance.PreeCharData?.preeCharInfo : null;
    private static bool IsPromised => Promised != null;

    public UIButton CreateButton => m_btnCreate;

    /// <summary>The first skill that belongs to this class alone.</summary>
    private uint FirstSkill => (uint)(SelectClass - 1) * 100 + 1;

    /// <summary>While a reserved character is being created, the back key does nothing.</summary>
    public bool OnEscape() => IsPromised;

    protected override void OnCreate()
    {
        for (int index = 0; index < m_toggleJob.Count; index++)
        {
            var playerClass = (EPlayerClass)(FirstClass + index);
            m_toggleJob[index].Node.GetBelow<Label>()!.Text = CGameUtility.GetClassName(playerClass);
            m_imgJobFace[index].Sprite = CGameUtility.GetClassFaceSprite(playerClass);
            m_toggleJob[index].Changed.Add(on => { if (on) { ChangeJob(playerClass); } });
        }
        for (int index = 0; index < m_toggleHair.Count; index++)
        {
            int choice = index;
            m_toggleHair[index].Changed.Add(on => { if (on) { ChangeHair(choice); } });
            m_toggleEquip[index].Changed.Add(on => { if (on) { m_UILobby.OnChangeEquipSet(choice); } });
        }
        m_btnSkill.Clicked.Add(() => m_UILobby.ShowSkill(FirstSkill));
        m_btnZoomIn.Clicked.Add(() => m_UILobby.GetActiveCamera()?.ZoomToNear());
        m_btnZoomOut.Clicked.Add(() => m_UILobby.GetActiveCamera()?.ZoomToFar());
        m_btnBack.Clicked.Add(() => m_UILobby.OnEscape());
        BindName();
    }

    protected override void OnShown()
    {
        m_btnBack.Node.ActiveSelf = !IsPromised;
        ShowName();
        EPlayerClass first = Promised?.characterClass ?? s_unfinished?.Class ?? EPlayerClass.PC_WARRIOR;
        Mark(m_toggleJob, Math.Clamp((int)first - FirstClass, 0, m_toggleJob.Count - 1));
        ChangeJob(first);
        if (!IsPromised && s_unfinished is { } face)
        {
            s_unfinished = null;
            m_inpNickname.Value = face.Name;
            Mark(m_toggleHair, face.Hair);
            ChangeHair(face.Hair);
            Mark(m_toggleEquip, face.Outfit);
            m_UILobby.OnChangeEquipSet(face.Outfit);
        }
    }

    /// <summary>Saves the choices of a player who goes back to the login.</summary>
    public void Remember() => s_unfinished = new Face(SelectClass, Chosen(m_toggleHair), Chosen(m_toggleEquip), m_inpNickname.Value.Trim());

    private static int Chosen(List<UIToggle> toggles) => toggles.FindIndex(static toggle => toggle.On);

    /// <summary>Selects one toggle and clears the others. Toggles that were never shown have no working group, so it is done by hand.</summary>
    private static void Mark(List<UIToggle> toggles, int chosen)
    {
        for (int index = 0; index < toggles.Count; index++)
        {
            toggles[index].SetQuietly(index == chosen);
        }
    }

    /// <summary>The hairstyle at a position of the class's list; 0 if there is none.</summary>
    private int GetHair(int index) => (int)PresetFigure.HairOf(SelectClass).ElementAtOrDefault(index);

    private void ChangeJob(EPlayerClass playerClass)
    {
        SelectClass = playerClass;
        Mark(m_toggleHair, 0);
        Mark(m_toggleEquip, 0);
        m_nSelectHair = GetHair(0);
        m_UILobby.OnChangeClass(playerClass, m_nSelectHair);
        m_txtJobName.Text = CGameUtility.GetClassName(playerClass);
        m_txtJobExplain.Text = PresetFigure.DescriptionOf(playerClass);
        m_imgJob.Sprite = CGameUtility.GetClassSprite(playerClass);
        m_btnSkill.Node.ActiveSelf = CGameTable.PlayerSkill.GetValue(FirstSkill) is not null;
        m_btnSkill.Node.GetBelow<Label>()!.Text = CGameTable.PlayerSkill.GetValue(FirstSkill)?.m_Name ?? "";
    }

    private void ChangeHair(int index)
    {
        if (GetHair(index) is var hair and not 0)
        {
            m_nSelectHair = hair;
            m_UILobby.OnChangeHair(hair);
        }
    }
}

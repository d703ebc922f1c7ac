namespace Tiv;

/// <summary>A new character: class, hair, and a name that is still free. The outfits only show what the class will wear.</summary>
internal sealed partial class CUILobbyCreate : CUIBase
{
    private const int FirstClass = (int)EPlayerClass.PC_WARRIOR;

    /// <summary>Whoever went back to the title goes on with it.</summary>
    [Lasts(Life.Program)] private static Face? s_unfinished;

    /// <summary>The player has just read that guests keep their characters on this computer.</summary>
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

    /// <summary>Hair and outfit by their places.</summary>
    private sealed record Face(EPlayerClass Class, int Hair, int Outfit, string Name);

    private static PreemptCharHelper.CPreeCharInfo? Promised => PreemptCharHelper.IsPreemptCharacterMode() ? CNetData.s_Instance.PreeCharData?.preeCharInfo : null;
    private static bool IsPromised => Promised != null;

    public UIButton CreateButton => m_btnCreate;

    /// <summary>The first skill that only this class has.</summary>
    private uint FirstSkill => (uint)(SelectClass - 1) * 100 + 1;

    /// <summary>Who comes for a promised character stays until it is made.</summary>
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

    /// <summary>For whoever goes back to the title.</summary>
    public void Remember() => s_unfinished = new Face(SelectClass, Chosen(m_toggleHair), Chosen(m_toggleEquip), m_inpNickname.Value.Trim());

    private static int Chosen(List<UIToggle> toggles) => toggles.FindIndex(static toggle => toggle.On);

    /// <summary>Also before they are shown, when no group switches the last choice off.</summary>
    private static void Mark(List<UIToggle> toggles, int chosen)
    {
        for (int index = 0; index < toggles.Count; index++)
        {
            toggles[index].SetQuietly(index == chosen);
        }
    }

    /// <summary>The choices of a class, in the order of their table; 0 where there is none.</summary>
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

namespace Tiv;

/// <summary>A new character: class, hair, and a name that is still free.</summary>
internal sealed class CUILobbyCreate : CUIBase
{
    private const int FirstClass = (int)EPlayerClass.PC_WARRIOR;

    private CUILobby m_UILobby = null!;
    private List<UIToggle> m_toggleJob = [];
    private List<UIToggle> m_toggleHair = [];
    private Label m_txtJobName = null!;
    private Label m_txtJobExplain = null!;
    private Picture m_imgJob = null!;
    private TextInput m_inpNickname = null!;
    private UIButton m_btnCreate = null!;
    private UIButton m_btnBack = null!;
    private string m_strName = "";
    private int m_nSelectHair;

    private static CNetHandler Net => CNetHandler.s_Instance;

    public EPlayerClass SelectClass { get; private set; }

    public bool OnEscape() => false;

    protected override void OnCreate()
    {
        m_inpNickname.Limit = LobbyHelper.LongestName;
        for (int index = 0; index < m_toggleJob.Count; index++)
        {
            var playerClass = (EPlayerClass)(FirstClass + index);
            m_toggleJob[index].Node.GetBelow<Label>(inactiveToo: true)!.Text = CGameUtility.GetClassName(playerClass);
            m_toggleJob[index].Changed.Add(on => { if (on) { ChangeJob(playerClass); } });
        }
        for (int index = 0; index < m_toggleHair.Count; index++)
        {
            int hair = index;
            m_toggleHair[index].Changed.Add(on => { if (on) { ChangeHair(hair); } });
        }
        m_btnBack.Clicked.Add(() => m_UILobby.OnEscape());
        m_btnCreate.Clicked.Add(OnCreateButton);
        Net.NameChecked.Add(OnNameChecked);
        Net.CharacterCreated.Add(OnCreated);
    }

    protected override void OnDestroyed()
    {
        Net.NameChecked.Remove(OnNameChecked);
        Net.CharacterCreated.Remove(OnCreated);
    }

    protected override void OnShown()
    {
        m_inpNickname.Value = "";
        m_toggleJob[0].On = true;
        ChangeJob(EPlayerClass.PC_WARRIOR);
    }

    /// <summary>The choices of a class, in the order of their table.</summary>
    private int GetHair(int index) =>
        (int)CGameTable.CustomizeData.GetKeyList().Where(key => CGameTable.CustomizeData.GetValue(key).PlayerClass == SelectClass).ElementAtOrDefault(index);

    private void ChangeJob(EPlayerClass playerClass)
    {
        SelectClass = playerClass;
        m_toggleHair[0].On = true;
        m_nSelectHair = GetHair(0);
        m_UILobby.OnChangeClass(playerClass, m_nSelectHair);
        m_txtJobName.Text = CGameUtility.GetClassName(playerClass);
        string name = playerClass.ToString()[3..]; // the texts are named after the classes
        m_txtJobExplain.Text = CLocalization.GetValue($"Text_{name[0]}{name[1..].ToLowerInvariant()}_Description");
        m_imgJob.Sprite = CGameUtility.GetClassSprite(playerClass);
    }

    private void ChangeHair(int index)
    {
        m_nSelectHair = GetHair(index);
        m_UILobby.OnChangeHair(m_nSelectHair);
    }

    private void OnCreateButton()
    {
        m_strName = m_inpNickname.Value.Trim();
        if (LobbyHelper.IsAllowNickname(m_strName))
        {
            m_btnCreate.Interactable = false;
            Net.cs_user_player_name_check_req(m_strName);
        }
    }

    private void OnNameChecked(int result)
    {
        if (result == 0)
        {
            Net.cs_user_player_create_req(m_strName, (int)SelectClass, m_nSelectHair);
        }
        else
        {
            Refuse(result);
        }
    }

    private void OnCreated(CharacterAnswer answer)
    {
        m_btnCreate.Interactable = true;
        if (answer.Result == 0)
        {
            m_UILobby.MoveToCharacterSelect(answer.PlayerUID);
        }
        else
        {
            Refuse(answer.Result);
        }
    }

    private void Refuse(int code)
    {
        m_btnCreate.Interactable = true;
        CMessageBox.Show(CNetHandler.GetServerErrorLocalText(code));
    }
}

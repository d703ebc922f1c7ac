using static Tiv.EQuestState;

namespace Tiv;

/// <summary>A quest in a few words. Touched, the character pursues it; the button beside it is a short cut that costs something.</summary>
internal sealed class CUIQuestHUDSlot : CUIBase
{
    [Widget] private Label m_MissionText = null!;
    [Widget] private Label m_MissionClearText = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private Node m_Arrow = null!;
    [Widget] private Node m_Ing = null!;
    [Widget] private Node m_RoofRing = null!;
    [Widget] private Node m_Complete = null!;
    [Widget] private UIButton m_Touch = null!;
    [Widget] private UIButton m_Warp = null!;
    private string m_strTitle = "";
    private string m_strMission = "";
    private EQuestState m_eQuestState;
    private CGameTable.SQuestData _row;
    private bool m_bQuestWarp;

    public uint QuestIndex { get; private set; }

    /// <summary>The place of the main quest keeps its type while it is empty.</summary>
    public EQuestType Type { get; private set; }

    /// <summary>The character pursues it.</summary>
    public bool Select
    {
        get => m_Select.ActiveSelf;
        set => m_Select.ActiveSelf = value;
    }

    /// <summary>Shown only where there is a way.</summary>
    public bool QuestWarp
    {
        get => m_bQuestWarp;
        set
        {
            if (m_bQuestWarp == value)
            {
                return;
            }
            uint warp = value ? CQuestManager.GetQuestWarpId(QuestIndex, (uint)m_eQuestState) : 0;
            m_Warp.Node.ActiveSelf = m_bQuestWarp = warp != 0 && CGameUtility.GetWorldWarpGroup(warp);
            if (m_bQuestWarp && _row.GetGuideType())
            {
                OnClickWarp();
            }
        }
    }

    private bool IsBusyMark => m_eQuestState == QS_ING && !Select && Type is EQuestType.QT_MAIN or EQuestType.QT_SEASON;

    /// <summary>Without a quest it tells when the story goes on, or that it has been told.</summary>
    public void SetQuest(uint nQuestIndex, CQuestManager.QuestData? quest)
    {
        Clear();
        m_MissionText.Node.ActiveSelf = quest != null;
        m_MissionClearText.Node.ActiveSelf = quest == null;
        if (quest == null)
        {
            Type = EQuestType.QT_MAIN;
            m_MissionClearText.Text = CQuestManager.NextChapter is { } next ? $"{Title(next)}\n{Waits(next.Level_Min)}" : CQuestManager.s_Instance.IsListed ? CGameTable.LocalName.GetValue("quest_allclear") : "";
            return;
        }
        (QuestIndex, m_eQuestState, _row, Type) = (nQuestIndex, quest.m_eQuestState, quest.m_QuestTable, quest.m_QuestTable.QuestType);
        m_Touch.StandsFor = HashCode.Combine(nQuestIndex, m_eQuestState); // its words count what is done
        m_strTitle = Title(_row);
        m_strMission = m_eQuestState == QS_ING ? $"{_row.Mission_Title} ({quest.m_NetQuestData.m_nCnt}/{_row.Mission_Clear_Count})"
            : _row.End_Mission_Tilte.Length > 0 ? _row.End_Mission_Tilte : _row.Mission_Title;
        Select = CQuestManager.s_Instance.QuestTargetQuestIndex == nQuestIndex;
        ShowMarks();
        SetMission(isInvitation: !Select && m_eQuestState == QS_NEW);
    }

    public void Clear()
    {
        QuestWarp = false;
        QuestIndex = 0;
        m_eQuestState = QS_NONE;
        _row = default;
        Select = false;
        ShowMarks();
    }

    public void OnClick(bool bShowIngText)
    {
        if (QuestIndex == 0)
        {
            return;
        }
        if (Select)
        {
            OnUnClick();
            CQuestManager.s_Instance.EndQuest(QuestIndex);
        }
        else
        {
            ReStart(bShowIngText);
            QuestWarp = Select;
        }
    }

    /// <summary>Something else is pursued now, or nothing.</summary>
    public void OnUnClick()
    {
        Select = QuestWarp = false;
        ShowMarks();
        if (m_eQuestState == QS_NEW)
        {
            SetMission(isInvitation: true);
        }
    }

    public void ReStart(bool bQuestIngText)
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_walk_block"));
            return;
        }
        Light();
        if (QuestIndex != 0)
        {
            CQuestManager.s_Instance.StartQuest(QuestIndex, this, bQuestIngText);
        }
    }

    public void Light()
    {
        Select = true;
        ShowMarks();
        if (m_eQuestState == QS_NEW)
        {
            SetMission(isInvitation: false);
        }
    }

    public void OnClickWarp()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive && QuestIndex != 0)
        {
            CQuestManager.s_Instance.QuestMoveWarp(QuestIndex, (uint)m_eQuestState);
        }
    }

    public bool SetWarpBtn() => CQuestManager.GetQuestWarpId(QuestIndex, (uint)m_eQuestState) != 0;

    private static string Waits(int level) => Meanwhile.Creature is { Length: > 0 } creature ? CLocalization.Format("Text_QuestMeanwhile", level, creature) : CLocalization.Format("Text_QuestLater", level);

    private static string Title(in CGameTable.SQuestData row) =>
        $"<size=18><color={CGameUtility.ColorToHexString(CQuestManager.GetQuestTypeColor(row.QuestType))}>{CQuestManager.GetQuestTypeString(row.QuestType)} {row.Sub_Category_Name}</color></size>";

    protected override void OnCreate()
    {
        m_Touch.Clicked.Add(() => Node.GetAbove<CUIQuestHUD>()!.OnClickSlot(this));
        m_Warp.Clicked.Add(OnClickWarp);
    }

    private void ShowMarks()
    {
        m_Complete.ActiveSelf = m_eQuestState is QS_COMPLETE or QS_DONE;
        m_Arrow.ActiveSelf = m_eQuestState == QS_NEW && Type == EQuestType.QT_MAIN && !Select;
        m_RoofRing.ActiveSelf = m_eQuestState == QS_ING && Select;
        m_Ing.ActiveSelf = IsBusyMark;
    }

    private void SetMission(bool isInvitation)
    {
        string task = isInvitation ? CLocalization.GetValue("mes_quest_new_touch") : m_eQuestState switch
        {
            QS_NEW => _row.Start_Mission_Tilte,
            QS_DONE => "",
            _ => m_strMission,
        };
        m_MissionText.Text = task.Length == 0 ? m_strTitle : $"{m_strTitle}\n{task}";
        if (!isInvitation)
        {
            QuestWarp = Select && SetWarpBtn();
        }
    }
}

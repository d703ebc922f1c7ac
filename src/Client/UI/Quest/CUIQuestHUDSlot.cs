using static Tiv.EQuestState;

namespace Tiv;

/// <summary>A quest in the list at the side. A tap makes the character pursue it; the button beside it opens a warp that costs something.</summary>
internal sealed class CUIQuestHUDSlot : CUIBase
{
    /// <summary>Seconds after the start of a pursuit in which a tap doesn't end it: the player may have tapped to start the quest that has just begun by itself.</summary>
    private const float Begins = 2;
    private readonly Pause _begins = new(Begins);

    [Widget] private Label m_MissionText = null!;
    [Widget] private Label m_MissionClearText = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private Node m_Arrow = null!;
    [Widget] private Node m_Ing = null!;
    [Widget] private Node m_RoofRing = null!;
    [Widget] private Node m_Complete = null!;
    [Widget] private UIButton m_Touch = null!;
    [Widget] private UIButton m_Warp = null!;

    public uint QuestIndex { get; private set; }

    /// <summary>Type of the quest. The row of the main quest keeps it while it is empty.</summary>
    public EQuestType Type { get; private set; }

    /// <summary>The character is pursuing this quest.</summary>
    public bool Select => QuestIndex != 0 && QuestIndex == CQuestManager.QuestTargetQuestIndex;

    /// <param name="quest">The quest; null while the main quest waits for a level, and at the end of the story.</param>
    public void Show(CQuestManager.QuestData? quest)
    {
        EQuestState state = quest?.m_eQuestState ?? QS_NONE;
        QuestIndex = quest?.m_nQuestIndex ?? 0;
        Type = quest?.m_QuestTable.QuestType ?? EQuestType.QT_MAIN;
        // its text changes with every step that is done, and shall take taps all the same
        m_Touch.StandsFor = HashCode.Combine(QuestIndex, state);
        if (Select && !m_Select.ActiveSelf)
        {
            _begins.Begin();
        }
        m_Select.ActiveSelf = Select;
        m_Complete.ActiveSelf = state is QS_COMPLETE or QS_DONE;
        m_Arrow.ActiveSelf = state == QS_NEW && Type == EQuestType.QT_MAIN && !Select;
        m_RoofRing.ActiveSelf = state == QS_ING && Select;
        m_Ing.ActiveSelf = state == QS_ING && !Select && Type is EQuestType.QT_MAIN or EQuestType.QT_SEASON;
        m_Warp.Node.ActiveSelf = quest != null && Select && CQuestManager.ShortCut(quest) != 0;
        m_MissionText.Node.ActiveSelf = quest != null;
        m_MissionClearText.Node.ActiveSelf = quest == null;
        if (quest == null)
        {
            m_MissionClearText.Text = CQuestManager.NextChapter is { } next
                ? $"{Title(next)}\n{Waits(next.Level_Min)}"
                : CQuestManager.s_Instance.IsListed ? CGameTable.LocalName.GetValue("quest_allclear") : "";
        }
        else
        {
            string task = Task(quest);
            m_MissionText.Text = task.Length == 0 ? Title(quest.m_QuestTable) : $"{Title(quest.m_QuestTable)}\n{task}";
        }
    }

    protected override void OnCreate()
    {
        m_Touch.Clicked.Add(() =>
        {
            if (!Select || !_begins.Runs)
            {
                CUIQuestHUD.OnClickSlot(this);
            }
        });
        m_Warp.Clicked.Add(OnClickWarp);
    }

    private void OnClickWarp()
    {
        if (CActorMyPlayer.HasInstance
            && CActorMyPlayer.s_Instance.IsAlive
            && CQuestManager.s_Instance.FindQuestData(QuestIndex) is { } quest)
        {
            CQuestManager.s_Instance.QuestMoveWarp(QuestIndex, (uint)quest.m_eQuestState);
        }
    }

    private string Task(CQuestManager.QuestData quest)
    {
        CGameTable.SQuestData row = quest.m_QuestTable;
        return quest.m_eQuestState switch
        {
            QS_NEW =>
                Select ? row.Start_Mission_Tilte : CLocalization.GetValue(Teaches(row) ? "mes_quest_new_skill" : "mes_quest_new_touch"),
            QS_ING => $"{row.Mission_Title} ({quest.m_NetQuestData.m_nCnt}/{row.Mission_Clear_Count})",
            QS_DONE => "",
            QS_COMPLETE when !Select && CQuestManager.s_Instance.WaitsForPress(quest) => CLocalization.GetValue("Text_Quest_Back"),
            _ => row.End_Mission_Tilte.Length > 0 ? row.End_Mission_Tilte : row.Mission_Title,
        };
    }

    /// <summary>Whether the quest's reward is a skill, which players should know before they ignore it.</summary>
    private static bool Teaches(in CGameTable.SQuestData row) =>
        row.RewardItem.Any(static reward => CGameTable.ItemData.GetValue(reward.ItemIndex)?.ItemSubType == EItemSubType.ICT_SKILLBOOK);

    private static string Waits(int level) => Meanwhile.Creature is { Length: > 0 } creature
        ? CLocalization.Format("Text_QuestMeanwhile", level, creature)
        : CLocalization.Format("Text_QuestLater", level);

    private static string Title(in CGameTable.SQuestData row)
    {
        string colour = CGameUtility.ColorToHexString(CQuestManager.GetQuestTypeColor(row.QuestType));
        string type = CQuestManager.GetQuestTypeString(row.QuestType);
        return $"<size=18><color={colour}>{type} {row.Sub_Category_Name}</color></size>";
    }
}

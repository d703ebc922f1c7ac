using System.Collections;
using R3;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>The player's quests, at most one of each type, as the server last sent them. The character can pursue one of them by itself.</summary>
internal sealed partial class CQuestManager : MonoSingleton<CQuestManager>
{
    /// <summary>The first quest. Its pursuit begins by itself, so that new players know what to do.</summary>
    public const uint FIRST_QUEST_INDEX = 1000001;

    /// <summary>Main quests that teach something and mustn't be interrupted.</summary>
    private static readonly uint[] s_lessons = [FIRST_QUEST_INDEX, 1200003, 1200005, 1200006];

    private readonly Dictionary<int, QuestData> m_dicQuestList = [];

    public enum EQuestType
    {
        MainQuest = 1,
        SubQuest,
        EventQuest,
        SeasonQuest,
    }

    /// <summary>Null before the game has started.</summary>
    public static CQuestManager? Present => HasInstance ? s_Instance : null;

    /// <summary>Quests are accepted, talked about and rewarded automatically. For developers.</summary>
    public bool ProcessAuto { get; set; }

    public bool IsInLessons =>
        m_dicQuestList.GetValueOrDefault((int)EQuestType.MainQuest) is { } quest
        && (quest.IsToTry || s_lessons.Contains(quest.m_nQuestIndex));

    /// <summary>The quest that the character is pursuing; null if there is none.</summary>
    public static Pursuit.Quest? Pursued => CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Pursuit as Pursuit.Quest : null;

    /// <summary>The pursued quest is done in windows, and a guide shows the way.</summary>
    public static bool IsGuideQuest => Pursued is { Data.ShowsWay: true };

    /// <summary>Number of the pursued quest; 0 for none.</summary>
    public static uint QuestTargetQuestIndex => Pursued?.Index ?? 0;

    /// <summary>The list at the side of the screen: the main quest first, or null while it waits for a level, then the others by type.</summary>
    public IEnumerable<QuestData?> Followed =>
        m_dicQuestList
            .Where(static quest => quest.Key != (int)EQuestType.MainQuest)
            .OrderBy(static quest => quest.Key)
            .Select(static quest => quest.Value)
            .Prepend(m_dicQuestList.GetValueOrDefault((int)EQuestType.MainQuest));

    private static CUIChallenge? ShownChallenge =>
        CUIManager.HasInstance && CUIManager.s_Instance.IsVisible(UI_UID.Challenge)
            ? CUIManager.s_Instance.GetWindow<CUIChallenge>()
            : null;

    /// <summary>Type of a quest; 0 if it isn't in the table.</summary>
    public static int GetQuestTypeCheck(uint quest) =>
        CGameTable.QuestData.TryGet(quest, out var row) && row.QuestType is > Tiv.EQuestType.QT_NONE and var type ? (int)type : 0;

    /// <summary>The first quest asks the player to use this skill. It isn't used automatically until then, so that the player really does it.</summary>
    public static bool Teaches(uint skill) =>
        Present?.FindQuestData(FIRST_QUEST_INDEX) is { m_eQuestState: not EQuestState.QS_COMPLETE, m_QuestTable: var row }
        && row.Mission_Type == EQuestMissionType.QMT_SKILL
        && row.Mission_Clear_Id == skill;

    /// <summary>The player's quest of the same type as this one. It may be another quest.</summary>
    public QuestData? FindQuestData(uint quest) => m_dicQuestList.GetValueOrDefault(GetQuestTypeCheck(quest));

    /// <summary>The server has sent the list of quests.</summary>
    public bool IsListed { get; private set; }

    /// <summary>The first quest has begun by itself. It does so only once: the list also comes after a lost connection, when the player may have stopped the quest.</summary>
    private bool _begun;

    public static string GetQuestTypeString(Tiv.EQuestType type) => CLocalization.GetValue(type);

    public static Color GetQuestTypeColor(Tiv.EQuestType type) => type switch
    {
        Tiv.EQuestType.QT_MAIN => new Color(1, 0.76f, 0),
        Tiv.EQuestType.QT_SUB => new Color(1, 0.5f, 0),
        Tiv.EQuestType.QT_EVENT => new Color(0.29f, 0.77f, 0.36f),
        Tiv.EQuestType.QT_SEASON => new Color(0.75f, 0.5f, 0.99f),
        _ => Color.White,
    };

    /// <param name="record">The quest as sent by the server.</param>
    /// <param name="isNew">True if the quest is new, false if the player had it before.</param>
    public void AddMainQuest(CNetData.CQuestData record, bool isNew)
    {
        if (Track(record) is not { } quest)
        {
            return;
        }
        Begin(quest, isNew);
        SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        CheackQuestMoveRegion();
        if (!isNew
            && quest.m_nQuestIndex != FIRST_QUEST_INDEX
            && quest is { m_eQuestState: QS_ING, IsGuide: true }
            && !CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow))
        {
            EndGuide(quest); // the guide was interrupted before its end was reported
        }
    }

    public void QuestStateChange(uint index, CNetData.CQuestData record)
    {
        if (FindQuestData(index) is not { } quest)
        {
            return;
        }
        EQuestState before = quest.m_eQuestState;
        (quest.m_NetQuestData, quest.m_eQuestState) = (record, (EQuestState)record.m_nState);
        if (quest == Pursued?.Data)
        {
            CMessageBox.ClosePopupIndex(_asksToTravel);
            ForgetWay(); // the quest continues at another place now
            if (quest.m_eQuestState == QS_COMPLETE && WaitsForPress(quest))
            {
                CActorMyPlayer.s_Instance.RestBesideFinds();
                CNotice.Show(CLocalization.GetValue("Text_Quest_MayStay"));
            }
            LeadAlong(quest);
        }
        switch (quest.m_eQuestState)
        {
            case QS_ING:
                CheackQuestMoveRegion();
                break;
            case QS_COMPLETE when quest.m_QuestTable.QuestType == Tiv.EQuestType.QT_SUB:
                var notice = new CNetData.SMissionNoticeInfo(EPopupMissionType.PMT_SubQuest, index);
                CNetData.s_Instance.m_qMissionAchieveNoticeInfo.Enqueue(notice);
                break;
            case QS_COMPLETE when quest.m_QuestTable.End_Id == 0:
                WhenFree(index, QS_COMPLETE, Complete);
                break;
            case QS_DONE:
                EndQuest(index);
                break;
        }
        SetQustObject(before, quest.m_eQuestState, quest);
        if (before != quest.m_eQuestState)
        {
            ShowScene(index, quest.m_eQuestState, () =>
            {
                if (QuestWarpCost(index, (uint)quest.m_eQuestState))
                {
                    StartQuest(index); // the scene is the beginning of the journey
                }
            });
        }
    }

    public void QuestCountChange(uint index, uint count)
    {
        if (FindQuestData(index) is { } quest)
        {
            quest.m_NetQuestData.m_nCnt = Math.Min(count, (uint)Math.Max(0, quest.m_QuestTable.Mission_Clear_Count));
        }
    }

    public void RemoveList(EQuestType type, uint index)
    {
        if (index == QuestTargetQuestIndex)
        {
            CActorMyPlayer.s_Instance.Pursue(new Pursuit.Nothing());
        }
        if (m_dicQuestList.Remove((int)type, out QuestData? quest))
        {
            Unmark(quest);
            MarkWanted();
        }
    }

    public void ClearList() => m_dicQuestList.Clear();

    public void QuestAllClear()
    {
        foreach (QuestData quest in m_dicQuestList.Values)
        {
            Unmark(quest);
        }
        ClearList();
    }

    public void ClearQuestDisCard(uint index)
    {
        if (FindQuestData(index) is { m_QuestTable.DisCard: true } quest && quest.m_nQuestIndex == index)
        {
            quest.m_eQuestState = QS_NEW;
            (quest.m_NetQuestData.m_nState, quest.m_NetQuestData.m_nCnt) = ((uint)QS_NEW, 0);
        }
    }

    /// <summary>Restarts a quest that can be repeated.</summary>
    public void InitRepeatQuest(CNetData.CQuestData record)
    {
        if (Track(record) is { } quest)
        {
            ShownChallenge?.Close();
            SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        }
    }

    /// <summary>Replaces the main quest by any other quest. For developers.</summary>
    public void CheatAddQuest(CNetData.CQuestData record)
    {
        if (Track(record, (int)EQuestType.MainQuest) is not { } quest)
        {
            return;
        }
        SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        CheackQuestMoveRegion();
    }

    /// <summary>Whether a quest of this type is done and its reward hasn't been taken.</summary>
    public static bool IsAnyComplete(EQuestType type)
    {
        if (Present is { } quests)
        {
            foreach (QuestData quest in quests.m_dicQuestList.Values)
            {
                if ((int)quest.m_QuestTable.QuestType == (int)type && quest.m_NetQuestData.m_nState == (uint)QS_COMPLETE)
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>Ends the pursuit of a quest.</summary>
    /// <param name="index">Number of the quest; 0 for the one being pursued.</param>
    public void EndQuest(uint index)
    {
        if (Pursued is { } quest && (index == 0 || index == quest.Index))
        {
            CActorMyPlayer.s_Instance.Rest();
        }
    }

    protected override void Init()
    {
        base.Init();
        ListenToServer();
        Broker.Receive<WorldMessages.Quest>().Subscribe(asked =>
        {
            CUIManager.s_Instance.GoOn();
            StartQuest(asked.QuestIndex);
        }).EndWith(this);
        Broker.Receive<WorldMessages.Placed>().Subscribe(placed =>
        {
            if (placed.On)
            {
                MarkEntered(placed.Object);
            }
        }).EndWith(this);
    }

    protected override void OnFrame() => WatchRegions();

    private static CNetHandler s_Net => CNetHandler.s_Instance;

    private QuestData? Track(CNetData.CQuestData record, int type = 0)
    {
        type = type == 0 ? GetQuestTypeCheck(record.m_nQuestIdx) : type;
        if (type == 0 || !CGameTable.QuestData.IsKey(record.m_nQuestIdx))
        {
            return null;
        }
        if (m_dicQuestList.TryGetValue(type, out QuestData? quest))
        {
            if (quest == Pursued?.Data && quest.m_nQuestIndex != record.m_nQuestIdx)
            {
                EndQuest(0); // the character was on its way for the previous quest
            }
            Unmark(quest);
        }
        else
        {
            m_dicQuestList.Add(type, quest = new QuestData());
        }
        quest.Take(record, CGameTable.QuestData.GetValue(record.m_nQuestIdx));
        return quest;
    }

    /// <summary>Begins a quest: some are accepted automatically, others make the character set off. That also happens if a lost connection had interrupted it.</summary>
    private void Begin(QuestData quest, bool isNew)
    {
        byte start = quest.m_QuestTable.Auto_Start;
        bool isFirst = quest.m_nQuestIndex == FIRST_QUEST_INDEX && !_begun;
        bool setsGoing = isNew && ((start != 0 && Pursued == null) || ProcessAuto);
        if (quest.m_QuestTable.GetGuideType())
        {
            StartQuest(quest.m_nQuestIndex);
        }
        else if (quest.m_eQuestState == QS_NEW && start == 1)
        {
            s_Net.cs_quest_ing_req(quest.m_nQuestIndex);
        }
        else if (quest.m_eQuestState == QS_NEW && (isFirst || setsGoing))
        {
            _begun = true;
            WhenFree(quest.m_nQuestIndex, QS_NEW, index => StartByItself(index));
        }
    }

    /// <summary>Finishes a quest that needn't be reported to a character.</summary>
    private void Complete(uint index)
    {
        if (QuestTargetQuestIndex == index)
        {
            StartQuest(index, tellsProgress: false);
        }
        else if (HasTalk(index, QS_COMPLETE))
        {
            StartTalk(index, QS_COMPLETE);
        }
        else
        {
            ShowQuestCompletePopup(index);
        }
    }

    private static bool IsBusy => CUIManager.HasInstance && CUIManager.s_Instance.IsWindowInUse;

    /// <summary>Continues a quest at once or, if the player is using a window, after it was closed.</summary>
    private void WhenFree(uint index, EQuestState state, Action<uint> then)
    {
        if (IsBusy)
        {
            StartRoutine(Later());
        }
        else
        {
            then(index);
        }

        IEnumerator Later()
        {
            yield return Wait.Until(static () => !IsBusy && !s_Net.ZoneSelecting);
            if (FindQuestData(index) is { } quest && quest.m_nQuestIndex == index && quest.m_eQuestState == state)
            {
                then(index);
            }
        }
    }
}

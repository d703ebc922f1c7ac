using System.Collections;
using R3;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>
/// The quests that the player follows, one of each type at most, as the server tells them. One of them the character may
/// pursue by itself.
/// </summary>
internal sealed partial class CQuestManager : MonoSingleton<CQuestManager>
{
    /// <summary>Its pursuit begins by itself, so that nobody stands on the pier without a word.</summary>
    public const uint FIRST_QUEST_INDEX = 1000001;

    /// <summary>Main quests whose lessons nothing may interrupt.</summary>
    private static readonly uint[] Lessons = [FIRST_QUEST_INDEX, 1200003, 1200005, 1200006];

    private readonly Dictionary<int, QuestData> m_dicQuestList = [];

    public SQuestTarget m_QuestTarget;

    public enum EQuestType
    {
        MainQuest = 1,
        SubQuest,
        EventQuest,
        SeasonQuest,
    }

    /// <summary>Null before the game has started.</summary>
    public static CQuestManager? Present => HasInstance ? s_Instance : null;

    /// <summary>Quests accept, talk and collect by themselves. For developers.</summary>
    public bool ProcessAuto { get; set; }

    public bool IsInLessons => m_dicQuestList.GetValueOrDefault((int)EQuestType.MainQuest) is { } quest && Lessons.Contains(quest.m_nQuestIndex);
    public bool QuestTargetOn => m_QuestTarget.On;
    public uint QuestTargetQuestIndex => m_QuestTarget.QuestIndex;

    /// <summary>Of a mission under way that can be done here.</summary>
    public EQuestMissionType QuestTargetMissionType =>
        m_QuestTarget is { On: true, QuestState: QS_ING, m_QuestData.m_QuestTable.Mission_Map_Id: var map } && CMapManager.HasInstance && (map == 0 || map == CMapManager.s_Instance.MapID)
            ? m_QuestTarget.MissionType
            : EQuestMissionType.QMT_NONE;

    /// <summary>What has to be done is to look and learn.</summary>
    public bool IsGuideQuest => m_QuestTarget is { On: true, QuestState: QS_ING, m_QuestData.IsGuide: true };

    private static CUIQuestHUD? Hud => CUIManager.HasInstance ? CUIManager.s_Instance.m_UIMainHUD?.UIQuestHUD : null;

    private static CUIChallenge? ShownChallenge =>
        CUIManager.HasInstance && CUIManager.s_Instance.IsVisible(UI_UID.Challenge) ? CUIManager.s_Instance.GetWindow<CUIChallenge>() : null;

    /// <summary>0 for a quest that isn't in the table.</summary>
    public static int GetQuestTypeCheck(uint quest) =>
        CGameTable.QuestData.TryGet(quest, out var row) && row.QuestType is > Tiv.EQuestType.QT_NONE and var type ? (int)type : 0;

    /// <summary>The followed quest of the same type, whichever it is.</summary>
    public QuestData? FindQuestData(uint quest) => m_dicQuestList.GetValueOrDefault(GetQuestTypeCheck(quest));

    public static string GetQuestTypeString(Tiv.EQuestType type) => CLocalization.GetValue(type);

    public static Color GetQuestTypeColor(Tiv.EQuestType type) => type switch
    {
        Tiv.EQuestType.QT_MAIN => new Color(1, 0.76f, 0),
        Tiv.EQuestType.QT_SUB => new Color(1, 0.5f, 0),
        Tiv.EQuestType.QT_EVENT => new Color(0.29f, 0.77f, 0.36f),
        Tiv.EQuestType.QT_SEASON => new Color(0.75f, 0.5f, 0.99f),
        _ => Color.White,
    };

    /// <param name="record">What the server says of it.</param>
    /// <param name="isNew">It has just been offered; else it was there before.</param>
    public void AddMainQuest(CNetData.CQuestData record, bool isNew)
    {
        if (Track(record) is not { } quest)
        {
            return;
        }
        Begin(quest, Hud?.AddQuest(quest.m_nQuestIndex, quest), isNew);
        SetQuestAlarm();
        ShownChallenge?.NewQuestState((int)EQuestType.MainQuest, quest.m_nQuestIndex);
        SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        CheackQuestMoveRegion();
        if (!isNew && quest.m_nQuestIndex != FIRST_QUEST_INDEX && quest is { m_eQuestState: QS_ING, IsGuide: true } && !CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow))
        {
            s_Net.cs_quest_guild_quest_comp_req(quest.m_nQuestIndex); // its guide was cut off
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
        if (quest == m_QuestTarget.m_QuestData)
        {
            m_QuestTarget.ForgetWay(); // it goes on somewhere else
            if (quest is { IsGuide: true, m_eQuestState: QS_COMPLETE } && CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.ProcessAuto = CActorMyPlayer.EAutoType.AT_QUEST; // it stood still for the guide
            }
        }
        Show(quest);
        SetQuestAlarm();
        switch (quest.m_eQuestState)
        {
            case QS_ING:
                CheackQuestMoveRegion();
                break;
            case QS_COMPLETE when quest.m_QuestTable.QuestType == Tiv.EQuestType.QT_SUB:
                CNetData.s_Instance.m_qMissionAchieveNoticeInfo.Enqueue(new CNetData.SMissionNoticeInfo(EPopupMissionType.PMT_SubQuest, index));
                break;
            case QS_COMPLETE when quest.m_QuestTable.End_Id == 0:
                Complete(index);
                break;
            case QS_DONE:
                EndQuest(index);
                break;
        }
        SetQustObject(before, quest.m_eQuestState, quest);
    }

    public void QuestCountChange(uint index, uint count)
    {
        if (FindQuestData(index) is { } quest)
        {
            quest.m_NetQuestData.m_nCnt = Math.Min(count, (uint)Math.Max(0, quest.m_QuestTable.Mission_Clear_Count));
            Show(quest);
        }
    }

    public void RemoveList(EQuestType type, uint index)
    {
        if (index == QuestTargetQuestIndex)
        {
            m_QuestTarget.Clear();
        }
        if (m_dicQuestList.Remove((int)type, out QuestData? quest))
        {
            Unmark(quest);
            MarkWanted();
            Hud?.RemoveQuest(index);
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
            Show(quest);
        }
    }

    /// <summary>It begins anew.</summary>
    public void InitRepeatQuest(CNetData.CQuestData record)
    {
        if (Track(record) is { } quest)
        {
            Hud?.AddQuest(quest.m_nQuestIndex, quest);
            ShownChallenge?.Close();
            SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        }
    }

    /// <summary>For developers: whatever its type, it takes the place of the main quest.</summary>
    public void CheatAddQuest(CNetData.CQuestData record)
    {
        uint before = m_dicQuestList.GetValueOrDefault((int)EQuestType.MainQuest)?.m_nQuestIndex ?? 0;
        if (Track(record, (int)EQuestType.MainQuest) is not { } quest)
        {
            return;
        }
        Hud?.RemoveQuest(before);
        Hud?.AddQuest(quest.m_nQuestIndex, quest);
        SetQuestAlarm();
        ShownChallenge?.NewQuestState((int)EQuestType.MainQuest, quest.m_nQuestIndex);
        SetQustObject(QS_NONE, quest.m_eQuestState, quest);
        CheackQuestMoveRegion();
    }

    /// <summary>A reward waits.</summary>
    public void SetQuestAlarm()
    {
        UISignal.SetSignal(UISignal.ESignalType.Tap_Quest, Waits(EQuestType.MainQuest));
        UISignal.SetSignal(UISignal.ESignalType.Tap_SubQuest, Waits(EQuestType.SubQuest));
        UISignal.SetSignal(UISignal.ESignalType.Tap_EventQuest, Waits(EQuestType.EventQuest));
        UISignal.SetSignal(UISignal.ESignalType.Tap_SeasonQuest, Waits(EQuestType.SeasonQuest));

        bool Waits(EQuestType type) => m_dicQuestList.Values.Any(quest => (int)quest.m_QuestTable.QuestType == (int)type && quest.m_NetQuestData.m_nState == (uint)QS_COMPLETE);
    }

    /// <summary>The character does something else. A guide is not left halfway.</summary>
    /// <param name="index">0 for whichever is pursued.</param>
    public void EndQuest(uint index)
    {
        if (!QuestTargetOn || m_QuestTarget.m_QuestData!.m_QuestTable.GetGuideType() || (index != 0 && index != QuestTargetQuestIndex))
        {
            return;
        }
        if (m_QuestTarget.m_QuestHUDSlot.Alive() is { Select: true } slot)
        {
            slot.OnUnClick();
        }
        m_QuestTarget.Clear();
    }

    protected override void Init()
    {
        base.Init();
        ListenToServer();
        Broker.Receive<WorldMessages.Quest>().Subscribe(asked => StartQuest(asked.QuestIndex)).EndWith(this);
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
            if (quest == m_QuestTarget.m_QuestData && quest.m_nQuestIndex != record.m_nQuestIdx)
            {
                EndQuest(0); // the way led to the one before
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

    /// <summary>Some quests accept themselves, some set the character going, also when a lost line has cut that short.</summary>
    private void Begin(QuestData quest, CUIQuestHUDSlot? slot, bool isNew)
    {
        if (slot == null)
        {
            return;
        }
        byte start = quest.m_QuestTable.Auto_Start;
        if (quest.m_QuestTable.GetGuideType())
        {
            Hud?.SetSelectSlot(quest.m_nQuestIndex);
        }
        else if (quest.m_eQuestState == QS_NEW && start == 1)
        {
            s_Net.cs_quest_ing_req(quest.m_nQuestIndex);
        }
        else if (quest.m_eQuestState == QS_NEW && ((quest.m_nQuestIndex == FIRST_QUEST_INDEX && !Hunts) || (isNew && ((start != 0 && !QuestTargetOn) || ProcessAuto))))
        {
            Hud?.SetSelectSlot(quest.m_nQuestIndex);
        }
    }

    /// <summary>The list comes again after a lost line, and automatic fighting goes on then.</summary>
    private static bool Hunts => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.ProcessAuto == CActorMyPlayer.EAutoType.AT_BATTLE;

    /// <summary>Nobody has to be told: what follows comes at once, but closes no window that the player is busy with.</summary>
    private void Complete(uint index)
    {
        if (IsBusy)
        {
            StartRoutine(CompleteLater(index));
        }
        else if (QuestTargetQuestIndex == index)
        {
            CUIQuestHUDSlot? slot = m_QuestTarget.m_QuestHUDSlot.Alive();
            EndQuest(index);
            slot?.ReStart(false);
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

    private static bool IsBusy => CUIManager.HasInstance && CUIManager.s_Instance.IsAnyWindowOpen;

    private IEnumerator CompleteLater(uint index)
    {
        yield return Wait.Until(static () => !IsBusy && !s_Net.ZoneSelecting);
        if (FindQuestData(index) is { m_eQuestState: QS_COMPLETE } quest && quest.m_nQuestIndex == index)
        {
            Complete(index);
        }
    }

    private static void Show(QuestData quest)
    {
        Hud?.UpdateQuest(quest.m_nQuestIndex, quest);
        ShownChallenge?.ChangeQuestState((int)EQuestType.MainQuest, quest.m_nQuestIndex);
    }
}

using System.Collections;
using static Tiv.CLocalization;
using static Tiv.EQuestMissionType;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>The pursuit of a quest: the character walks to where it continues, through other maps if necessary, and the talk begins there.</summary>
internal sealed partial class CQuestManager
{
    /// <summary>A warp on the same map is only offered if it saves at least this distance.</summary>
    private const float WalkingDistance = 15;
    private const float AtPortal = 1;

    private int _journey;

    /// <summary>The creatures to hunt after a paid warp, and the map it leads to; 0 for none.</summary>
    public (uint Creature, uint Map) HuntsThere { get; set; }

    /// <summary>Called when the player presses a quest. If pursuing it means leaving a place and losing something, the player is asked first.</summary>
    public void Press(uint index)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.TurnAway();
        }
        CUIManager.s_Instance.GoOn();
        CUIManager.s_Instance.TeachAnew(index);
        if (FindQuestData(index) is { } quest && LeadsAway(quest))
        {
            Leaving.Ask(quest.Step.Map, () => StartQuest(index));
        }
        else
        {
            StartQuest(index);
        }
    }

    private void StartByItself(uint index, bool tellsProgress = true)
    {
        if (FindQuestData(index) is not { } quest || !WaitsForPress(quest))
        {
            StartQuest(index, tellsProgress);
        }
    }

    /// <summary>The quest isn't continued automatically, because that would lead out of a place and cost something: the player may want to look round first.</summary>
    public bool WaitsForPress(QuestData quest) => !ProcessAuto && LeadsAway(quest) && Leaving.Loss(quest.Step.Map).Length > 0;

    /// <summary>The quest leads to another map, and the journey itself asks no question.</summary>
    private static bool LeadsAway(QuestData quest) =>
        quest.Step.Map != 0
        && quest.Step.Map != s_Net.MapID
        && !StaysThere(quest)
        && ((CMapManager.HasInstance && CMapManager.s_Instance.FindPortalTargetMap(quest.Step.Map) != null)
            || QuestWarpCost(quest.m_nQuestIndex, (uint)quest.m_eQuestState));

    /// <summary>The character stays: a dungeon that is won takes all players home by itself.</summary>
    private static bool StaysThere(QuestData quest) =>
        quest.m_eQuestState == QS_COMPLETE && quest.m_QuestTable.Mission_Type == QMT_DUNGEON_CLEAR;

    /// <summary>Lets the character pursue a quest, or begin anew if it does so already.</summary>
    /// <param name="index">The quest.</param>
    /// <param name="tellsProgress">Whether the player is told if there is nothing to do but the mission itself.</param>
    public void StartQuest(uint index, bool tellsProgress = true)
    {
        if (FindQuestData(index) is not { } quest || quest.m_nQuestIndex != index || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        QuestStep step = quest.Step;
        if (quest.m_QuestTable.QuestType == Tiv.EQuestType.QT_MAIN && CMapManager.HasInstance && CMapManager.s_Instance.IsPrison)
        {
            CNotice.Refuse(GetValue("Text_CantNotUseTeleportItem"));
            return;
        }
        if (CActorMyPlayer.s_Instance.StateWalkBlock && step is not { Map: 0, Batch: 0 })
        {
            CNotice.Refuse(GetValue("msg_state_walk_block"));
            return;
        }
        CUIManager.s_Instance.CloseWindow(UI_UID.MainMenu); // the talk would wait for an open menu
        CNotice.TakeBack(GetValue("Text_Quest_MayStay"));
        CActorMyPlayer.s_Instance.Pursue(new Pursuit.Quest(quest));
        LeadAlong(quest);
        if (step.Map != 0 && step.Map != s_Net.MapID)
        {
            if (!StaysThere(quest) && !CActorMyPlayer.s_Instance.IsWatching) // the character leaves as soon as it has watched the boss fall
            {
                MoveMap(Pursued!);
            }
        }
        else if (step.Batch != 0 || (step.Map != 0 && (step.Type == EQuestIssuerType.QIT_ACTOR_MONSTER || Counter(quest) != null)))
        {
            return; // automatic play makes the character walk there
        }
        else if (HasTalk(index, quest.m_eQuestState))
        {
            StartTalk(index, quest.m_eQuestState);
        }
        else
        {
            GoOnHere(quest, tellsProgress);
        }
    }

    /// <summary>Leads the character towards another map: through a portal, or else by a warp.</summary>
    public void MoveMap(Pursuit.Quest quest)
    {
        if (!CGameTable.MapData.IsKey(quest.Step.Map) || !CMapManager.HasInstance || quest.Way is QuestWay.Walked)
        {
            return;
        }
        if (quest.Way is not QuestWay.To to)
        {
            if (CMapManager.s_Instance.FindPortalTargetMap(quest.Step.Map) is { } portal)
            {
                CGameUtility.SamplePosition(portal.GetPosition(), out Vector3 before, sampleAllowed: true);
                to = new QuestWay.To(before, 0);
                CActorMyPlayer.s_Instance.GoOn(to);
            }
            else if (quest.Step.Warp != 0)
            {
                if (!CUIManager.s_Instance.IsWindowInUse) // a warp waits for open windows, just as a portal does
                {
                    QuestMoveWarp(quest.Index, (uint)quest.State);
                }
                return;
            }
            else if (CGameTable.MapData.GetValue(quest.Step.Map).MapType == EMapType.MT_TOWER_OF_CHALLENGE)
            {
                EndQuest(0); // the player enters the tower in its own window
                CUIManager.s_Instance.OpenWindow(UI_UID.TowerOfChallenge);
                return;
            }
            else
            {
                CNotice.Refuse(GetValue("msg_not_move_map"));
                EndQuest(0);
                return;
            }
        }
        if (Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, to.Place) > AtPortal)
        {
            CActorMyPlayer.s_Instance.MoveTargetPosition(to.Place, 0, findPath: true);
        }
    }

    /// <summary>The warp that the quest offers from here; 0 for none.</summary>
    public static uint ShortCut(QuestData quest) =>
        GetQuestWarpId(quest.m_nQuestIndex, (uint)quest.m_eQuestState) is not 0 and var warp && CGameUtility.GetWorldWarpGroup(warp)
            ? warp
            : 0;

    /// <summary>Takes the warp of a guide's quest at once, without a press of the player.</summary>
    private void LeadAlong(QuestData quest)
    {
        if (quest.m_QuestTable.GetGuideType() && quest == Pursued?.Data && ShortCut(quest) != 0)
        {
            QuestMoveWarp(quest.m_nQuestIndex, (uint)quest.m_eQuestState);
        }
    }

    private static void ForgetWay()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.GoOn(new QuestWay.Unknown());
        }
    }

    /// <summary>The warp to where the quest continues. 0 if there is none, or if walking is hardly longer.</summary>
    public static uint GetQuestWarpId(uint index, uint state)
    {
        if (!CGameTable.QuestData.TryGet(index, out var row))
        {
            return 0;
        }
        QuestStep step = QuestStep.Of(row, (EQuestState)state);
        bool here = step.Map == s_Net.MapID;
        if (step.Warp == 0 || (here && state == (uint)QS_ING && row.Mission_Type == QMT_DUNGEON_CLEAR))
        {
            return 0;
        }
        return !here || Saved(step) >= WalkingDistance ? step.Warp : 0;
    }

    /// <summary>Distance that the warp saves on this map.</summary>
    private static float Saved(in QuestStep step)
    {
        if (!CMapManager.HasInstance
            || !CActorMyPlayer.HasInstance
            || (Place(step) ?? CMapManager.s_Instance.NearestHerd(step.Target)) is not { } goal
            || CGameTable.WarpData.GetValue(step.Warp) is not { } warp
            || warp.MapID != step.Map
            || CMapManager.s_Instance.FindPortal(warp.PortalIndex) is not { } portal)
        {
            return 0;
        }
        Vector3 arrival = portal.m_baseProperties.m_listSubPositions.FirstOrDefault(portal.GetPosition());
        return Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, goal) - Vector3.Distance(arrival, goal);
    }

    /// <summary>Whether the warp is taken without asking the player.</summary>
    public static bool QuestWarpCost(uint index, uint state) =>
        CGameTable.QuestData.TryGet(index, out var row) && QuestStep.Of(row, (EQuestState)state) is { Warp: not 0, Forced: true };

    /// <summary>Number of the open question whether to take a warp.</summary>
    private uint _asksToTravel;

    public void QuestMoveWarp(uint index, uint state)
    {
        uint warp = GetQuestWarpId(index, state);
        if (warp == 0 || CGameTable.WarpData.GetValue(warp) is not { } row)
        {
            Tell("Text_QuestWarp_NotArea");
        }
        else if (!CGameUtility.GetWorldWarpGroup(warp))
        {
            EndQuest(0);
            CNotice.Refuse(GetValue("ERR_NO_WARP_GROUP"));
        }
        else if (QuestWarpCost(index, state))
        {
            Warp(index, warp);
        }
        else if (!CMessageBox.isVisible)
        {
            string question = Leaving.Tell(Format("Text_QuestWarp", row.Name.Length > 0 ? row.Name : GetValue("Text_Quest")), row.MapID);
            CMessageBox.EButtonType buttons = s_Net.IsOnStartMap ? CMessageBox.EButtonType.Yes : CMessageBox.EButtonType.YesNo;
            _asksToTravel =
                CMessageBox.CostShow(question, buttons, (uint)row.CostType, row.CostValue, answer => OnWarpAnswered(answer, index, row));
        }
    }

    /// <summary>Called when the character is about to change the map. The pursuit continues there.</summary>
    public void MapChange(uint map)
    {
        _journey++;
        if (Pursued != null)
        {
            StartRoutine(MapChangeHold(QuestTargetQuestIndex, map, _journey));
        }
        else if (HuntsThere is (not 0 and var creature, var there) && there == map)
        {
            StartRoutine(HuntBehind(creature, map, _journey));
        }
        HuntsThere = default;
    }

    /// <summary>Called when the character has reached the place where the quest continues.</summary>
    public void EndMove()
    {
        if (Pursued is not { Way: QuestWay.To to } quest)
        {
            return;
        }
        CActorMyPlayer.s_Instance.GoOn(new QuestWay.Walked(to.Whom));
        (uint index, EQuestState state) = (quest.Index, quest.State);
        if (quest.Step.Map != s_Net.MapID
            || (state == QS_ING && quest.MissionType != QMT_TALK && !quest.Data.IsToTry && Counter(quest.Data) == null))
        {
            return;
        }
        if (HasTalk(index, state))
        {
            StartTalk(index, state);
        }
        else
        {
            EndTalk(index, state);
        }
    }

    /// <summary>Continues a quest that needs neither a certain place nor a talk.</summary>
    private void GoOnHere(QuestData quest, bool tellsProgress)
    {
        uint index = quest.m_nQuestIndex;
        switch (quest.m_eQuestState)
        {
            case QS_COMPLETE:
                ShowQuestCompletePopup(index);
                break;
            case QS_ING when quest.m_QuestTable.Mission_Type == QMT_TALK:
                StartTalk(index, QS_ING);
                break;
            case QS_ING when quest.m_QuestTable.Mission_Type == QMT_ENTER_SCENE && quest.Step.Map == s_Net.MapID:
                break; // the task is to be here, and the server counts it after some seconds
            case QS_ING when quest.m_QuestTable.Mission_Type != QMT_DUNGEON_CLEAR && !quest.ShowsWay:
                if (tellsProgress)
                {
                    Tell("Text_QuestStart_NotTalk_Ing", quest.m_QuestTable.Mission_Title);
                }
                EndQuest(index);
                break;
            case QS_NEW when quest.m_QuestTable.Auto_Start == 1:
                s_Net.cs_quest_ing_req(index);
                break;
            case QS_NEW:
                ShowQuestAgreePopup(index);
                break;
        }
    }

    /// <summary>Takes the warp if the player agrees. If not, the character walks, or ends the pursuit where it can't walk: it would ask again at once.</summary>
    private void OnWarpAnswered(CMessageBox.EButtonResult answer, uint index, CGameTable.SWarpData warp)
    {
        if (answer is CMessageBox.EButtonResult.Cancel or CMessageBox.EButtonResult.Close)
        {
            if (!CanWalk())
            {
                TurnBack();
            }
        }
        else if (answer == CMessageBox.EButtonResult.Ok && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive)
        {
            CNetData.CPropertyData own = CNetData.s_Instance.m_PropertyData;
            long money = warp.CostType switch { EPropertType.DIA => own.Dia, EPropertType.GOLD => own.Gold, _ => 0 };
            if (money < warp.CostValue)
            {
                Tell("Text_QuestWarp_NotGold");
                EndQuest(0);
            }
            else
            {
                Warp(index, warp.Index);
            }
        }
    }

    private void TurnBack()
    {
        Pursuit.Hunt? left = Pursued?.Left;
        EndQuest(0);
        if (left != null)
        {
            CActorMyPlayer.s_Instance.Pursue(left);
        }
        if (CMapManager.HasInstance)
        {
            CMapManager.s_Instance.LeavePortal(); // otherwise the portal would ask its own question next
        }
    }

    private static bool CanWalk() =>
        Pursued is not { } quest
        || quest.Step.Map == s_Net.MapID
        || (CMapManager.HasInstance && CMapManager.s_Instance.FindPortalTargetMap(quest.Step.Map) != null);

    private void Warp(uint index, uint warp)
    {
        if (FindQuestData(index) is { } wanted && ShowScene(index, wanted.m_eQuestState, () => Warp(index, warp)))
        {
            return;
        }
        if (QuestTargetQuestIndex != index && FindQuestData(index) is { } quest)
        {
            CActorMyPlayer.s_Instance.Pursue(new Pursuit.Quest(quest)); // the pursuit begins with this journey
        }
        // on its way, the character must not ask for the same journey again
        CActorMyPlayer.s_Instance.GoOn(new QuestWay.Walked(Whom: null));
        if (!s_Net.cs_zone_warp_cost_req(warp))
        {
            EndQuest(0);
        }
    }

    /// <summary>Begins the hunt on the new map, unless the journey led elsewhere.</summary>
    private IEnumerator HuntBehind(uint creature, uint map, int journey)
    {
        while (s_Net.ZoneSelecting)
        {
            yield return null;
        }
        yield return Wait.Seconds(1);
        if (journey == _journey && s_Net.MapID == map && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Pursuit is Pursuit.Nothing)
        {
            CActorMyPlayer.s_Instance.Hunt(creature);
        }
    }

    /// <summary>Continues the pursuit on the new map. It ends if the journey was refused or led elsewhere.</summary>
    private IEnumerator MapChangeHold(uint index, uint map, int journey)
    {
        if (Pursued?.Step.Map != map)
        {
            EndQuest(0);
            yield break;
        }
        ForgetWay();
        while (s_Net.ZoneSelecting)
        {
            yield return null;
        }
        if (GoesOn() && s_Net.MapID != map)
        {
            EndQuest(0); // without waiting: otherwise the character would enter the same portal again
        }
        yield return Wait.Seconds(1);
        yield return Wait.Until(static () => !IsBusy);
        // if the character arrived beside the one it was looking for, they are talking already
        if (GoesOn() && Pursued is { Way: not QuestWay.Walked })
        {
            StartQuest(index);
        }

        bool GoesOn() => journey == _journey && QuestTargetQuestIndex == index;
    }

    private static Vector3? Place(in QuestStep step)
    {
        if (!CMapManager.HasInstance)
        {
            return null;
        }
        CMapManager map = CMapManager.s_Instance;
        Vector3? place = step.Type switch
        {
            EQuestIssuerType.QIT_ACTOR_MONSTER => map.FindMonster(step.Batch)?.GetQuestPosition(),
            _ => Placement(step.Type, step.Batch)?.GetPosition(),
        };
        return place == Vector3.Zero ? null : place;
    }

    /// <summary>Finds an object that is placed on this map; null if it isn't there.</summary>
    public static CEditorObjectBase? Placement(EQuestIssuerType type, uint batch)
    {
        CMapManager map = CMapManager.s_Instance;
        return type switch
        {
            EQuestIssuerType.QIT_ACTOR_MONSTER => map.FindMonster(batch),
            EQuestIssuerType.QIT_ACTOR_NPC_NORMAL => map.FindNpc(batch),
            EQuestIssuerType.QIT_ACTOR_NPC_ACTION => map.FindNpcAction(batch),
            EQuestIssuerType.QIT_ZONE => map.FindZone(batch),
            EQuestIssuerType.QIT_PORTAL => map.FindPortal(batch),
            EQuestIssuerType.QIT_INTERACTION or EQuestIssuerType.QIT_DESTROY => map.FinObject(batch),
            _ => null,
        };
    }

    public static void Tell(string key, params object[] values)
    {
        string words = Format(key, values);
        CNotice.Refuse(words);
        ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_DEFAULT, words);
    }
}

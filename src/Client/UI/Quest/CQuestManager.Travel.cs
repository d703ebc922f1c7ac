using System.Collections;
using static Tiv.CLocalization;
using static Tiv.EQuestMissionType;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>The pursuit of a quest: the character walks to where it goes on, across maps if need be, and there the talk begins.</summary>
internal sealed partial class CQuestManager
{
    /// <summary>Nearer than this nobody needs a warp.</summary>
    private const float WalkingDistance = 15;
    private const float AtPortal = 1;

    private int _journey;

    /// <summary>As if its entry in the list had been touched.</summary>
    public void StartQuest(uint index)
    {
        if (FindQuestData(index) != null)
        {
            Hud?.SetSelectSlot(index);
        }
    }

    /// <param name="index">The quest.</param>
    /// <param name="slot">Its entry in the list.</param>
    /// <param name="tellsProgress">Says so when there is nothing to do but the mission itself.</param>
    public void StartQuest(uint index, CUIQuestHUDSlot? slot, bool tellsProgress)
    {
        if (FindQuestData(index) is not { } quest)
        {
            return;
        }
        m_QuestTarget.SetQuest(quest, slot);
        QuestStep step = quest.Step;
        if (step.Map != 0 && step.Map != s_Net.MapID)
        {
            if (quest.m_eQuestState != QS_COMPLETE || quest.m_QuestTable.Mission_Type != QMT_DUNGEON_CLEAR)
            {
                MoveMap(step.Map);
            }
        }
        else if (step.Batch != 0)
        {
            return; // automatic play walks there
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

    /// <summary>Towards another map: through the portal that leads there, else by a warp.</summary>
    public void MoveMap(uint map)
    {
        if (!CGameTable.MapData.IsKey(map) || !CMapManager.HasInstance || m_QuestTarget.m_vMovePos == CGameUtility.s_vInvalidPos)
        {
            return;
        }
        if (m_QuestTarget.m_vMovePos == Vector3.Zero)
        {
            if (CMapManager.s_Instance.FindPortalTargetMap(map) is not { } portal)
            {
                if (m_QuestTarget.CurWarpIndex != 0)
                {
                    QuestMoveWarp(QuestTargetQuestIndex, (uint)m_QuestTarget.QuestState);
                }
                else
                {
                    CNotice.Refuse(GetValue("msg_not_move_map"));
                    EndQuest(0);
                }
                return;
            }
            CGameUtility.SamplePosition(portal.GetPosition(), out m_QuestTarget.m_vMovePos, sampleAllowed: true);
            m_QuestTarget.m_fStoppingDistance = 0;
        }
        if (CActorMyPlayer.HasInstance && Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, m_QuestTarget.m_vMovePos) > AtPortal)
        {
            CActorMyPlayer.s_Instance.MoveTargetPosition(m_QuestTarget.m_vMovePos, 0, findPath: true);
        }
    }

    /// <summary>The warp that leads to where the quest goes on; 0 for none, or when it is near.</summary>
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
        return here && Place(step) is { } place && CActorMyPlayer.HasInstance && Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, place) < WalkingDistance ? 0 : step.Warp;
    }

    /// <summary>Nobody is asked whether to take this warp.</summary>
    public static bool QuestWarpCost(uint index, uint state) =>
        CGameTable.QuestData.TryGet(index, out var row) && QuestStep.Of(row, (EQuestState)state) is { Warp: not 0, Forced: true };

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
            string question = Format("Text_QuestWarp", row.Name.Length > 0 ? row.Name : GetValue("Text_Quest"));
            CMessageBox.EButtonType buttons = s_Net.MapID == CNetHandler.START_BASE_MAP ? CMessageBox.EButtonType.Yes : CMessageBox.EButtonType.YesNo;
            CMessageBox.CostShow(question, buttons, (uint)row.CostType, row.CostValue, answer => OnWarpAnswered(answer, index, row));
        }
    }

    /// <summary>The character is about to leave for another map, where the pursuit goes on.</summary>
    public void MapChange(uint map)
    {
        _journey++;
        if (QuestTargetOn)
        {
            StartRoutine(MapChangeHold(QuestTargetQuestIndex, map, _journey));
        }
    }

    /// <summary>The character stands where the quest goes on.</summary>
    public void EndMove()
    {
        if (!QuestTargetOn || m_QuestTarget.m_vMovePos == Vector3.Zero)
        {
            return;
        }
        m_QuestTarget.Arrive();
        if (m_QuestTarget.CurMapIndex != s_Net.MapID)
        {
            return;
        }
        (uint index, EQuestState state) = (QuestTargetQuestIndex, m_QuestTarget.QuestState);
        if (state == QS_ING && m_QuestTarget.MissionType != QMT_TALK)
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

    /// <summary>Without a place and without words.</summary>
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
            case QS_ING when quest.m_QuestTable.Mission_Type != QMT_DUNGEON_CLEAR && !quest.IsGuide:
                if (tellsProgress)
                {
                    Tell("Text_QuestStart_NotTalk_Ing");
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

    private void OnWarpAnswered(CMessageBox.EButtonResult answer, uint index, CGameTable.SWarpData warp)
    {
        if (answer == CMessageBox.EButtonResult.Cancel)
        {
            EndQuest(0);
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

    private void Warp(uint index, uint warp)
    {
        if (QuestTargetQuestIndex != index && FindQuestData(index) is { } quest)
        {
            EndQuest(0);
            m_QuestTarget.SetQuest(quest, Hud?.Light(index)); // its first step is this journey
        }
        m_QuestTarget.Arrive(); // on its way, the character must not ask for the same journey again
        if (!s_Net.cs_zone_warp_cost_req(warp))
        {
            EndQuest(0);
        }
    }

    /// <summary>Waits for the other side. A journey that was refused, or led elsewhere, is forgotten.</summary>
    private IEnumerator MapChangeHold(uint index, uint map, int journey)
    {
        if (m_QuestTarget.CurMapIndex != map)
        {
            EndQuest(0);
            yield break;
        }
        m_QuestTarget.ForgetWay();
        while (s_Net.ZoneSelecting)
        {
            yield return null;
        }
        yield return Wait.Seconds(1);
        if (journey != _journey || QuestTargetQuestIndex != index)
        {
            yield break;
        }
        if (s_Net.MapID != map)
        {
            EndQuest(0);
            yield break;
        }
        if (m_QuestTarget.m_vMovePos != CGameUtility.s_vInvalidPos) // who came out beside the one they look for is talking already
        {
            Hud?.SetSelectSlot(index);
        }
        yield return Wait.Seconds(1);
        if (m_QuestTarget.m_QuestHUDSlot.Alive() is { } slot)
        {
            slot.QuestWarp = slot.SetWarpBtn();
        }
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

    /// <summary>What the makers of this map placed for it.</summary>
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

    public static void Tell(string key)
    {
        CNotice.Refuse(GetValue(key));
        ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_DEFAULT, GetValue(key));
    }
}

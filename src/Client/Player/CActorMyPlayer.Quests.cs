using static Tiv.EQuestIssuerType;

namespace Tiv;

/// <summary>Automatic play along the quest that is pursued: to people and places, against its monsters, at its things.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>Nobody is walked into: they stay this far apart, give or take a step.</summary>
    private const float TalkDistance = 2;

    private static CQuestManager Quests => CQuestManager.s_Instance;

    /// <summary>It goes on on another map.</summary>
    private bool IsQuestElsewhere => ProcessAuto == EAutoType.AT_QUEST && Quests.m_QuestTarget.CurMapIndex is not 0 and var map && map != CMapManager.s_Instance.MapID;

    /// <summary>Its mission leads nowhere and has nothing to fight: the player has to do it.</summary>
    private bool IsQuestByHand => ProcessAuto == EAutoType.AT_QUEST && !IsQuestElsewhere
        && Quests.m_QuestTarget is { On: true, QuestState: EQuestState.QS_ING, CurBatchIndex: 0, CurIssuerType: not (QIT_ACTOR_MONSTER or QIT_DESTROY), MissionType: not EQuestMissionType.QMT_DUNGEON_CLEAR };

    /// <summary>To where the quest's creatures are said to be.</summary>
    private bool IsOnWayToHunt => ProcessAuto == EAutoType.AT_QUEST && Quests.m_QuestTarget is { On: true, CurIssuerType: QIT_ACTOR_MONSTER, CurMapIndex: var map } && map == CMapManager.s_Instance.MapID;

    /// <summary>A step along the quest; false when it is done by fighting whatever is near.</summary>
    public bool OnProcessQuest()
    {
        if (Quests.QuestTargetMissionType is EQuestMissionType.QMT_KILL_ALL or EQuestMissionType.QMT_DUNGEON_CLEAR)
        {
            return false;
        }
        if (Quests.IsGuideQuest)
        {
            if (CQuestManager.QuestGuide(Quests.m_QuestTarget.m_QuestData!))
            {
                ProcessAuto = EAutoType.AT_NONE;
            }
            return true;
        }
        CQuestManager.SQuestTarget target = Quests.m_QuestTarget;
        if (CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue) || SearchDropitem() || target is { CurMapIndex: 0, CurBatchIndex: 0 } || !CMapManager.HasInstance)
        {
            return true;
        }
        if (target.CurMapIndex != CMapManager.s_Instance.MapID)
        {
            Quests.MoveMap(target.CurMapIndex);
            return true;
        }
        if (COption.AutoReact_Monster && First(static found => CResManager.s_Instance.GetMyPlayerAttackMonster(found), inScope: false) is { } attacker)
        {
            SetAttackTarget(attacker, forced: false);
            return true;
        }
        switch (target.CurIssuerType)
        {
            case QIT_ACTOR_MONSTER or QIT_DESTROY when target.QuestState == EQuestState.QS_ING:
                HuntForQuest(target);
                break;
            case QIT_ACTOR_NPC_NORMAL or QIT_ACTOR_NPC_ACTION or QIT_ZONE or QIT_PORTAL:
                WalkForQuest(ref Quests.m_QuestTarget);
                break;
            case QIT_INTERACTION:
                OperateForQuest(target);
                break;
        }
        return true;
    }

    /// <summary>The character is on its way to it.</summary>
    public static bool IsQuestTarget(CObjectBase? target) => target != null && CQuestManager.Present is { QuestTargetOn: true } quests && quests.m_QuestTarget.m_Target == target;

    private void HuntForQuest(in CQuestManager.SQuestTarget target)
    {
        uint kind = target.MissionTargetIndex;
        bool things = target.CurIssuerType == QIT_DESTROY;
        CObjectBase? found = First(list =>
        {
            if (things)
            {
                CResManager.s_Instance.GetDestroyObjectList(list, false, kind, 0);
            }
            else
            {
                CResManager.s_Instance.GetMonsterList(list, false, kind, false, false, COption.MannerMode);
            }
        }, inScope: COption.MannerMode);
        if (found != null)
        {
            SetAttackTarget(found, forced: false);
        }
        else if (!HaveAttackTarget() && !IsTargetMoving)
        {
            GoToPlacement(target, things ? m_fBBoxRadius + TalkDistance : 0);
        }
    }

    private void WalkForQuest(ref CQuestManager.SQuestTarget target)
    {
        if (target.m_vMovePos == CGameUtility.s_vInvalidPos)
        {
            return;
        }
        bool person = target.CurIssuerType is QIT_ACTOR_NPC_NORMAL or QIT_ACTOR_NPC_ACTION;
        if (person && target.m_Target == null && CResManager.s_Instance.FindNpcNormalBatchIndex(target.CurBatchIndex) is { } seen)
        {
            target.m_Target = seen;
            target.m_vMovePos = seen.Node.Position;
            target.m_fStoppingDistance = m_fBBoxRadius + seen.m_fBBoxRadius + TalkDistance + Luck.Any.NextSingle();
        }
        if (target.m_vMovePos == Vector3.Zero)
        {
            if (CQuestManager.Placement(target.CurIssuerType, target.CurBatchIndex) is { } placed)
            {
                target.m_vMovePos = placed.GetPosition();
                target.m_fStoppingDistance = person ? 2 * m_fBBoxRadius + TalkDistance + Luck.Any.NextSingle() : 0;
                MoveTargetPosition(target.m_vMovePos, target.m_fStoppingDistance, findPath: true);
            }
        }
        else if (Vector3.Distance(Node.Position, target.m_vMovePos) <= target.m_fStoppingDistance + 1)
        {
            if (!CUIManager.s_Instance.IsFullWindowOpen) // it may show what the player has just made
            {
                Quests.EndMove();
            }
        }
        else
        {
            MoveTargetPosition(target.m_vMovePos, target.m_fStoppingDistance, findPath: false);
        }
    }

    private void OperateForQuest(in CQuestManager.SQuestTarget target)
    {
        if (_work.Target is not null)
        {
            return;
        }
        if (CResManager.s_Instance.FindInteractionObjectBatchIndex(target.CurBatchIndex) is not { } thing)
        {
            GoToPlacement(target, 2 * m_fBBoxRadius + TalkDistance);
        }
        else if (thing.CanInteraction)
        {
            thing.OnPicking();
        }
        else if (!CheckValidTarget(thing, 1))
        {
            MoveToTargetRange(thing, 1);
        }
    }

    private void GoToPlacement(in CQuestManager.SQuestTarget target, float stopping)
    {
        if (CQuestManager.Placement(target.CurIssuerType, target.CurBatchIndex) is { } placed)
        {
            MoveTargetPosition(placed.GetPosition(), stopping, findPath: true);
        }
    }
}

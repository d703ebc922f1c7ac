using static Tiv.EQuestIssuerType;

namespace Tiv;

/// <summary>Automatic play for a quest: walks to people and places, fights the quest's monsters and uses its objects.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>The distance at which the character stops in front of a person, plus up to a metre.</summary>
    public const float TalkDistance = 2;

    /// <summary>The distance at which a herd of creatures can be seen without standing among them.</summary>
    private const float WatchingDistance = 5;

    private static CQuestManager Quests => CQuestManager.s_Instance;

    /// <summary>True if the quest continues on another map.</summary>
    private bool IsQuestElsewhere => Pursuit is Pursuit.Quest { Step.Map: not 0 and var map } && map != CMapManager.s_Instance.MapID;

    /// <summary>True if the player has to do the quest's task by hand: it has neither a place to go to nor anything to fight.</summary>
    private bool IsQuestByHand => !IsQuestElsewhere
        && Pursuit is Pursuit.Quest
        {
            State: EQuestState.QS_ING,
            Step: { Batch: 0, Type: not (QIT_ACTOR_MONSTER or QIT_DESTROY) },
            MissionType: not EQuestMissionType.QMT_DUNGEON_CLEAR,
        };

    /// <summary>
    /// Whether the character strikes back at monsters. Not if its quest's task is done or lies on another map, as each fight would
    /// attract the next monster; and not while it is hidden.
    /// </summary>
    private bool FightsBack => COption.AutoReact_Monster && !IsHide && !IsQuestElsewhere
        && Pursuit is not Pursuit.Quest { State: EQuestState.QS_COMPLETE, Way: not QuestWay.Walked, Step: not { Map: 0, Batch: 0 } };

    /// <summary>True if the quest leads the character to this object.</summary>
    public static bool IsQuestTarget(CObjectBase? target) =>
        target != null && HasInstance && s_Instance.Pursuit is Pursuit.Quest quest && quest.Way.Whom == target;

    /// <summary>True while the character is on its way or at work and has no target. Fighting stances wait until the next fight.</summary>
    public bool IsBusyElsewhere =>
        !HaveAttackTarget() && (Wish.Work != null || IsTargetMoving || Pursuit is Pursuit.Quest { Way: not QuestWay.Walked });

    /// <summary>Takes the next step for the quest. False if the quest only asks to fight nearby monsters.</summary>
    private bool OnProcessQuest(Pursuit.Quest quest)
    {
        bool here = quest.Step.Map == CMapManager.s_Instance.MapID;
        if (quest is { State: EQuestState.QS_ING, MissionType: EQuestMissionType.QMT_KILL_ALL or EQuestMissionType.QMT_DUNGEON_CLEAR }
            && (here || quest.Step.Map == 0))
        {
            return false;
        }
        if (CQuestManager.IsGuideQuest)
        {
            CQuestManager.QuestGuide(quest.Data);
        }
        else if (IsListening || quest.Step is { Map: 0, Batch: 0 })
        {
            return true;
        }
        else if (!here)
        {
            Quests.MoveMap(quest);
        }
        else if (FightsBack
            && First(static found => CResManager.s_Instance.GetMyPlayerAttackMonster(found), inScope: false) is { } attacker)
        {
            SetAttackTarget(attacker, forced: false);
        }
        else if (quest is { State: EQuestState.QS_ING, Data.m_QuestTable.Wanted: not 0 and var thing }
            && !CGameUtility.InvenCheckSpace(thing, 1))
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_max"));
            Rest(); // the bag is full, so it would gather for ever
        }
        else
        {
            switch (quest.Step.Type)
            {
                case QIT_ACTOR_MONSTER or QIT_DESTROY when quest.State == EQuestState.QS_ING && !quest.Data.IsToTry:
                    HuntForQuest(quest);
                    break;
                case QIT_INTERACTION:
                    OperateForQuest(quest.Step);
                    break;
                default:
                    WalkForQuest(quest);
                    break;
            }
        }
        return true;
    }

    private void HuntForQuest(Pursuit.Quest quest)
    {
        uint kind = quest.Data.m_QuestTable.Mission_Clear_Id;
        bool things = quest.Step.Type == QIT_DESTROY;
        CObjectBase? found = First(list =>
        {
            if (things)
            {
                CResManager.s_Instance.GetDestroyObjectList(list, isInViewport: false, kind);
            }
            else
            {
                CResManager.s_Instance.GetMonsterList(list, isInViewport: false, kind);
            }
        }, inScope: COption.MannerMode);
        if (found != null)
        {
            SetAttackTarget(found, forced: false);
        }
        else if (!HaveAttackTarget() && !IsTargetMoving)
        {
            GoToPlacement(quest.Step, things ? m_fBBoxRadius + TalkDistance : 0);
        }
    }

    private void WalkForQuest(Pursuit.Quest quest)
    {
        (CQuestManager.QuestStep step, QuestWay way) = (quest.Step, quest.Way);
        if (way is QuestWay.Walked)
        {
            return;
        }
        bool person = step.Type is QIT_ACTOR_NPC_NORMAL or QIT_ACTOR_NPC_ACTION;
        if (person && way.Whom == null && CResManager.s_Instance.FindNpcNormalBatchIndex(step.Batch) is { } seen)
        {
            way = new QuestWay.To(seen.Node.Position, m_fBBoxRadius + seen.m_fBBoxRadius + TalkDistance + Luck.Any.NextSingle(), seen);
        }
        else if (way is QuestWay.Unknown && quest.Data.IsToTry && CMapManager.s_Instance.NearestHerd(step.Target) is { } herd)
        {
            way = new QuestWay.To(herd, WatchingDistance);
        }
        else if (way is QuestWay.Unknown && CQuestManager.Placement(step.Type, step.Batch) is { } placed)
        {
            way = new QuestWay.To(placed.GetPosition(), person ? 2 * m_fBBoxRadius + TalkDistance + Luck.Any.NextSingle() : 0);
        }
        else if (way is QuestWay.Unknown && CQuestManager.Counter(quest.Data) is { } counter)
        {
            way = new QuestWay.To(counter.CustomersPlace, 0);
        }
        GoOn(way);
        if (way is not QuestWay.To to)
        {
            return;
        }
        bool buys = !person && quest.MissionType is EQuestMissionType.QMT_ITEM_BUY or EQuestMissionType.QMT_ITEM_SELL;
        if (Vector3.Distance(Node.Position, to.Place) > to.Stopping + 1)
        {
            MoveTargetPosition(to.Place, to.Stopping, findPath: quest.Way is QuestWay.Unknown);
        }
        else if (!((person || buys) && StepsAside(to))
            // the window may show what the player has just made
            && !CUIManager.s_Instance.IsWindowInUse)
        {
            if (buys && CQuestManager.Counter(quest.Data) is { } seller)
            {
                LookAtTargetDir(seller.GetPosition());
            }
            Quests.EndMove();
        }
    }

    /// <summary>Takes a step away if the character stands inside the person it wants to talk to, or inside another player. True while it does so.</summary>
    private bool StepsAside(QuestWay.To to)
    {
        // distances from the person, or from the place for customers
        (float least, float most) = to.Stopping > 0 ? (ArmsLength, TalkDistance + 2) : (0, ArmsLength);
        return IsTargetMoving ? Away(Node.Position) < least || IsAmongPeople(Node.Position)
            : (Away(Node.Position) < MathF.Min(least, Elbows.Before) || IsAmongPeople(Node.Position))
                && StepTo(place => IsAmongPeople(place) || Away(place) < least || Away(place) > most);

        float Away(Vector3 place) => CGameUtility.Flat(place - to.Place).Length();
    }

    private bool IsAmongPeople(Vector3 place) =>
        CResManager.s_Instance.ActorsInView.Exists(other =>
            other is CActorNpcNormal or CActorPlayer && other != this
            && CGameUtility.Flat(other.Node.Position - place).Length() < Elbows.Before);

    private void OperateForQuest(in CQuestManager.QuestStep step)
    {
        if (CResManager.s_Instance.FindInteractionObjectBatchIndex(step.Batch) is not { } thing)
        {
            GoToPlacement(step, 2 * m_fBBoxRadius + TalkDistance);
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

    private void GoToPlacement(in CQuestManager.QuestStep step, float stopping)
    {
        if (CQuestManager.Placement(step.Type, step.Batch) is { } placed)
        {
            MoveTargetPosition(placed.GetPosition(), stopping, findPath: true);
        }
    }
}

using static Tiv.EObjectBaseType;
using static Tiv.EQuestIssuerType;
using static Tiv.EQuestMissionType;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>The characters, creatures and areas that quests need, and the talks about quests.</summary>
internal sealed partial class CQuestManager
{
    private bool m_bMoveRegion;
    private uint _region;
    private double _regionTold;

    private bool WatchesRegions =>
        m_bMoveRegion && CMapManager.HasInstance && CMapManager.s_Instance.HasPlayer && CActorMyPlayer.HasInstance;

    /// <summary>The quest that continues at this character or object; 0 for none.</summary>
    public uint GetQustIndexOfObject(uint batch) => m_dicQuestList.Values.FirstOrDefault(quest => IsHere(quest, batch))?.m_nQuestIndex ?? 0;

    /// <summary>The quest in which this character has called the player and is waiting; 0 for none.</summary>
    public uint CallOf(uint batch)
    {
        QuestData? call = m_dicQuestList.Values.FirstOrDefault(quest => quest.m_eQuestState == QS_ING
            && quest.m_QuestTable is { Mission_Type: QMT_ENTER_ZONE } row
            && row.End_Id == batch);
        return call?.m_nQuestIndex ?? 0;
    }

    /// <summary>The quest that needs monsters of this kind; 0 for none.</summary>
    public uint GetQustMonsterIndexOfObject(uint monster)
    {
        if (monster == 0)
        {
            return 0;
        }
        // the mission's target may also be a map with the same number
        QuestData? hunt = m_dicQuestList.Values.FirstOrDefault(quest => quest.m_eQuestState == QS_ING
            && quest.m_QuestTable.Mission_Clear_Id == monster
            && quest.m_QuestTable.Mission_Issuer_Type == QIT_ACTOR_MONSTER);
        return hunt?.m_nQuestIndex ?? 0;
    }

    public bool IsInQuest(uint batch) => GetQustIndexOfObject(batch) != 0;

    /// <summary>Moves the quest marks to the characters and creatures that the quest's new state needs.</summary>
    public void SetQustObject(EQuestState before, EQuestState now, QuestData quest)
    {
        if (before != now)
        {
            SetQustObject(QuestStep.Of(quest.m_QuestTable, before), 0);
            SetQustObject(QuestStep.Of(quest.m_QuestTable, now), quest.m_nQuestIndex);
            MarkWanted();
        }
    }

    /// <summary>Checks whether a quest has to be done by entering an area, and whether the player is there already.</summary>
    public void CheackQuestMoveRegion()
    {
        m_bMoveRegion = m_dicQuestList.Values.Any(LeadsToRegion);
        GetQuestMoveRegion();
    }

    public void GetQuestMoveRegion()
    {
        if (!WatchesRegions)
        {
            return;
        }
        CMapManager map = CMapManager.s_Instance;
        uint here = map.GetZoneIndex(CActorMyPlayer.s_Instance.Node.Position);
        foreach (QuestData quest in m_dicQuestList.Values.Where(LeadsToRegion))
        {
            uint wanted = quest.m_QuestTable.Mission_Clear_Id;
            if (wanted == here && map.FindZone(wanted) != null)
            {
                s_Net.cs_player_region_enter_req((int)wanted);
            }
        }
    }

    /// <summary>Opens the quest's guide if no window is in use; true if it is shown. If the quest has no guide, its mission counts as done.</summary>
    public static bool QuestGuide(QuestData quest)
    {
        if (IsBusy || quest.IsGuideEnding || CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow) || CUIManager.s_Instance.IsRewarding)
        {
            return false;
        }
        if (CUIManager.s_Instance.OpenWindow<CUIGuide>() is { } guide)
        {
            guide.SetGuideQuestIndex(quest.m_nQuestIndex);
            return true;
        }
        EndGuide(quest);
        return false;
    }

    /// <summary>
    /// Ends a guide. If looking at it was the whole mission, the server is told so. Otherwise the player goes on alone, and the
    /// next press on the quest shows the guide again.
    /// </summary>
    public static void EndGuide(QuestData quest)
    {
        if (!quest.IsGuide)
        {
            s_Instance.EndQuest(quest.m_nQuestIndex);
            return;
        }
        quest.GuideEnded = GameTimer.Device.GetTimestamp();
        s_Net.cs_quest_guild_quest_comp_req(quest.m_nQuestIndex);
    }

    /// <summary>Begins a talk: the character turns to the speaker, and the camera comes near.</summary>
    public void StartTalk(uint index, EQuestState state)
    {
        if (state is QS_NONE or QS_DONE || ShowScene(index, state, () => StartTalk(index, state)))
        {
            return;
        }
        if (index != 0 && Pursued?.Way.Whom.Alive() is { } target)
        {
            if (target is { m_eObjectKind: CObjectBase.EObjectKind.OK_ACTOR, IsAlive: true } && CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer player = CActorMyPlayer.s_Instance;
                player.SelectedObject(target);
                if (player.IsTargetMoving)
                {
                    player.StopTargetMoving(); // otherwise the last steps would turn the character away again
                }
                if (!player.Sits)
                {
                    player.LookAtTargetDir(target.Node.Position);
                }
            }
            if (CMainCamera.HasInstance && CMainCamera.s_Instance.View is View.Usual)
            {
                CMainCamera.s_Instance.HoldTalk(target.Node.Position);
            }
        }
        if (HasTalk(index, state))
        {
            CUIManager.s_Instance.OpenWindow<CUIQuestDialogue>()?.SetTalk(CGameTable.QuestTalkData.GetValue(index, (uint)state));
        }
        else
        {
            EndTalk(index, state);
        }
    }

    /// <summary>Continues the quest after a talk. Nothing happens if the quest's state has changed meanwhile.</summary>
    public void EndTalk(uint index, EQuestState said)
    {
        if (Pursued?.Way.Whom.Alive() is { } target && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.DeselectedObject(target);
        }
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.ShowUsual();
        }
        if (FindQuestData(index) is not { } quest || quest.m_nQuestIndex != index || quest.m_eQuestState != said)
        {
            return;
        }
        switch (said)
        {
            case QS_NEW when quest.m_QuestTable.GetGuideType():
                s_Net.cs_quest_ing_req(index);
                break;
            case QS_NEW:
                ShowQuestAgreePopup(index);
                break;
            case QS_ING when quest.ShowsWay:
                break; // the guide opens next
            case QS_ING when IsHint(quest):
                EndQuest(index); // the talk was only a hint; the next tap on the quest shows it again
                break;
            case QS_ING:
                s_Net.cs_quest_talk_req(index, quest.m_QuestTable.Mission_Batch_Id);
                break;
            case QS_COMPLETE:
                ShowQuestCompletePopup(index);
                break;
        }
    }

    private static bool IsHint(QuestData quest) => quest.m_QuestTable.Mission_Type != EQuestMissionType.QMT_TALK
        && (quest.IsToTry || quest.Step is { Batch: 0, Type: not (EQuestIssuerType.QIT_ACTOR_MONSTER or EQuestIssuerType.QIT_DESTROY) });

    public void ShowQuestAgreePopup(uint index) => ShowPopup<CUIQuestAgreePopup>(index);
    public void ShowQuestCompletePopup(uint index) => ShowPopup<CUIQuestCompletePopup>(index);

    private static bool HasTalk(uint index, EQuestState state) => CGameTable.QuestTalkData.IsKey(index, (uint)state);

    /// <summary>The nearest trader for a quest in which the player has to buy or sell something; null if there is none. The trade itself is left to the player.</summary>
    public static CEditorNpc? Counter(QuestData quest) =>
        quest.m_eQuestState == QS_ING ? Counters(quest.m_QuestTable).FirstOrDefault() : null;

    /// <summary>All traders on this map for such a quest, the nearest first.</summary>
    public static IEnumerable<CEditorNpc> Counters(CGameTable.SQuestData row)
    {
        return CActorMyPlayer.HasInstance && CMapManager.HasInstance
            ? CMapManager.s_Instance.DetailContainer.m_dicNpc.Values
                .Where(person => !person.m_npcProperties.IsVisitor && Trades(person.m_npcProperties.m_nStoreID))
                .OrderBy(static person => Vector3.DistanceSquared(person.GetPosition(), CActorMyPlayer.s_Instance.Node.Position))
            : [];

        bool Trades(uint store) => row.Mission_Type switch
        {
            EQuestMissionType.QMT_ITEM_BUY =>
                CGameTable.NpcStoreItem.GetValue(store)?.Exists(goods => goods.Item_Id == row.Mission_Clear_Id) == true,
            EQuestMissionType.QMT_ITEM_SELL => CGameTable.NpcStore.TryGet(store, out var kind) && kind.Store_Type == ENpcShopType.NST_SELL,
            _ => false,
        };
    }

    private static bool IsHere(QuestData quest, uint batch) => batch != 0 && quest.Step.Batch == batch;
    private static bool LeadsToRegion(QuestData quest) =>
        quest is { m_QuestTable.Mission_Type: EQuestMissionType.QMT_ENTER_ZONE, m_NetQuestData.m_nState: (uint)QS_ING };

    private void ShowPopup<T>(uint index) where T : QuestPopup
    {
        if (FindQuestData(index) is { } quest && quest.m_nQuestIndex == index && CUIManager.HasInstance)
        {
            CUIManager.s_Instance.OpenWindow<T>()?.SetQuest(quest);
        }
    }

    private void WatchRegions()
    {
        if (!WatchesRegions)
        {
            return;
        }
        uint here = CMapManager.s_Instance.GetZoneIndex(CActorMyPlayer.s_Instance.Node.Position);
        if (here != _region || Clock.Now - _regionTold > 1) // repeated every second, because the server may not know the last steps yet
        {
            (_region, _regionTold) = (here, Clock.Now);
            GetQuestMoveRegion();
        }
    }

    private void MarkEntered(CObjectBase thing)
    {
        uint quest = thing switch
        {
            CActorMonster => GetQustMonsterIndexOfObject(thing.m_nTableIndex),
            CActorNpcNormal or CActorNpcAction => GetQustIndexOfObject(thing.BatchIndex),
            _ => 0,
        };
        if (quest != 0)
        {
            thing.SetQustObject(quest);
        }
    }

    /// <summary>Marks characters and creatures that lost the mark of one quest, but are needed by another.</summary>
    private void MarkWanted()
    {
        foreach (EObjectBaseType kind in (ReadOnlySpan<EObjectBaseType>)[OT_ACTOR_MONSTER, OT_ACTOR_NPC_NORMAL, OT_ACTOR_NPC_ACTION])
        {
            foreach (CObjectBase thing in Objects(kind).Where(static thing => !thing.IsQustObject))
            {
                MarkEntered(thing);
            }
        }
    }

    /// <summary>Sets the mark of everything that a step needs. Both enums use the same numbers, so that one can be converted to the other.</summary>
    private static void SetQustObject(in QuestStep step, uint quest)
    {
        var kind = (EObjectBaseType)step.Type;
        uint batch = step.Batch;
        uint target = step.Type == QIT_ACTOR_MONSTER ? step.Target : 0;
        foreach (CObjectBase thing in Objects(kind))
        {
            if ((batch != 0 && thing.BatchIndex == batch) || (target != 0 && thing.m_nTableIndex == target))
            {
                thing.SetQustObject(quest);
            }
        }
        if (kind == OT_ACTOR_MONSTER && CUIManager.HasInstance)
        {
            CUIManager.s_Instance.m_UIMainHUD?.UIMinimap.UpdateMonster();
        }
    }

    /// <summary>Removes all marks of a quest that is gone. Otherwise a character would offer it before anything else.</summary>
    private static void Unmark(QuestData quest)
    {
        foreach (EObjectBaseType kind in (ReadOnlySpan<EObjectBaseType>)[OT_ACTOR_MONSTER, OT_ACTOR_NPC_NORMAL,
            OT_ACTOR_NPC_ACTION, OT_OBJECT_INTERACTION, OT_OBJECT_DESTROY, OT_OBJECT_AREA])
        {
            foreach (CObjectBase thing in Objects(kind).Where(thing => thing.m_nQuestIndex == quest.m_nQuestIndex))
            {
                thing.SetQustObject(0);
            }
        }
    }

    private static IEnumerable<CObjectBase> Objects(EObjectBaseType kind) =>
        CObjectBase.GetDicObjects(kind)?.Values.Where(static thing => thing != null) ?? [];
}

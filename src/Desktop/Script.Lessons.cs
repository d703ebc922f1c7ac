/*
 * Chooses what the character does next for its quests, one small step per call. GoOn only watches
 * a quest that is already being pursued; otherwise it takes the first usable slot of the list and
 * hunts for it, helps with its lesson or clicks it, and hunts in general if there is none. Steps
 * such as walking, buying or making are not awaited: they return at once, and a later call looks
 * at the state again and carries on. What has to last between calls is kept in the progress, the
 * quests given up and the times noted per quest.
 */
using System.Numerics;
using static Tiv.EQuestMissionType;

namespace Tiv.Desktop;

/// <summary>Follows the quest list from top to bottom, and does what lessons ask for in the way their hints describe.</summary>
internal sealed partial class Script
{
    // in seconds; the last one is long, because some events come only once an hour
    private const float LearningTime = 20, StandsStillAfter = 240, LongestLesson = 4000;
    /// <summary>
    /// In gold. EnchantWeapon hunts below this sum even if a scroll is already in the bag: 1999 is
    /// too little, 2000 is enough.
    /// </summary>
    private const int ScrollAndReading = 2000;
    /// <summary>
    /// Placements by which GoTo finds these people on their map. Quince's is also sent along with a
    /// purchase.
    /// </summary>
    private const uint Quince = 422, Turnip = 461;

    /// <summary>
    /// The last progress of the pursued quest. Quest holds index and state in one number, as Watch
    /// computes it, and Since is the value of _played when any of the other three last changed.
    /// </summary>
    private (uint Quest, uint Count, uint Map, float Since) _progress;

    private void GoOn(CUIManager windows)
    {
        CUIQuestHUD list = windows.m_UIMainHUD!.UIQuestHUD;
        CQuestManager quests = CQuestManager.s_Instance;
        if (CQuestManager.Pursued is { } pursued)
        {
            _hasNoQuest = false;
            Watch(pursued);
            return;
        }
        foreach (EQuestType type in Order(list))
        {
            // Skips empty slots, slots whose quest isn't found and quests given up. The first slot
            // that passes ends the call, even if nothing is due for it yet, so lower ones get a
            // turn only when those above are skipped.
            if (list.GetQuestTypeSlot(type) is not { QuestIndex: not 0 } slot
                || quests.FindQuestData(slot.QuestIndex) is not { } quest
                || _givenUp.Contains(slot.QuestIndex))
            {
                continue;
            }
            News($"quest {quest.m_QuestTable.Sub_Category_Name}");
            // The first time, this falls through to the branches below, so the quest is started in
            // the usual way; only later calls hunt here. The map is compared first, so that calls
            // on another map don't use up that first time.
            if (quest.IsToTry && quest.Step.Map == Net.MapID && !Again($"first {slot.QuestIndex}", float.MaxValue))
            {
                CActorMyPlayer.s_Instance.Hunt(quest.m_QuestTable.Mission_Clear_Id); // as the hint of the quest says
            }
            else if (quest.m_eQuestState == EQuestState.QS_ING && quest.Step is { Batch: 0 } && Lesson(quest.m_QuestTable))
            {
                // Lesson has already acted as part of the condition above. The first pass has to
                // note the starting time, because later passes read that entry and would fail
                // without it.
                if (Again($"lesson {slot.QuestIndex}", float.MaxValue))
                {
                    _lately[$"since {slot.QuestIndex}"] = _played;
                    Spend(Glance);
                    PutOn(); // puts on the equipment that was just made
                    Spend(LearningTime);
                }
                else if (_played - _lately[$"since {slot.QuestIndex}"] > LongestLesson
                    && quest.m_QuestTable.Mission_Type != QMT_MAKE_ITEM_GRADE)
                {
                    // A lesson begun at 100 is given up once _played exceeds 4100. Making a thing
                    // of a certain grade has no such limit, because Make may just hunt for the
                    // whole evening.
                    GiveUp(slot.QuestIndex, quest.m_QuestTable.Sub_Category_Name);
                }
            }
            else if (Again("quest list", 2))
            {
                // Clearing _hunts lets the next wait send the character to the recommended place
                // again, since this quest may lead it elsewhere.
                _hunts = _hasNoQuest = false;
                CUIQuestHUD.OnClickSlot(slot);
            }
            return;
        }
        Wait();
    }

    /// <summary>Hunts because no quest can be done just now.</summary>
    private void Wait()
    {
        _hasNoQuest = true;
        Hunt();
    }

    /// <summary>Whether the character has already gone where the chapter that waits sends it.</summary>
    private bool _hunts;

    /// <summary>Hunts creatures, at the place that the waiting chapter recommends.</summary>
    private void Hunt()
    {
        CUIManager windows = CUIManager.s_Instance;
        // A character that has already gone there and has a target is left to fight; without a
        // target it is sent again.
        if (Again("waiting chapter", 30) && (!_hunts || CActorMyPlayer.s_Instance.GetAttackTarget() == null))
        {
            _hunts = true;
            // A main slot with index 0, which GoOn passes over as empty, stands here for the
            // waiting chapter, and a click on it leads to its place. In all other cases Meanwhile
            // decides where to go.
            if (CQuestManager.NextChapter != null
                && windows.m_UIMainHUD!.UIQuestHUD.GetQuestTypeSlot(EQuestType.QT_MAIN) is { QuestIndex: 0 } waiting)
            {
                CUIQuestHUD.OnClickSlot(waiting);
            }
            else
            {
                Meanwhile.Go();
            }
        }
        else if (CActorMyPlayer.s_Instance is { ProcessAuto: CActorMyPlayer.EAutoType.AT_NONE, IsTargetMoving: false } && Again("auto", 5))
        {
            // Reached only when the character neither acts automatically nor moves, so that a walk
            // to the hunting place isn't broken off.
            CActorMyPlayer.s_Instance.Hunt();
        }
    }

    /// <summary>
    /// GoOn skips these from then on, even if the list still shows them; otherwise it would take up
    /// the same quest again in the next call.
    /// </summary>
    private readonly HashSet<uint> _givenUp = [];

    /// <summary>
    /// Reports a standstill and drops the quest. Everything is written down before EndQuest, so
    /// that the target and the pursuit are still those of the moment when the character got stuck.
    /// </summary>
    private void GiveUp(uint quest, string name)
    {
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        string target = player.GetAttackTarget() is CActorBase other
            ? $"fights {other.GetName()} at {other.Node.Position}, who has {other.EnterActor?.CurHP} of {other.EnterActor?.MaxHP} health"
            : "fights nobody";
        string health = $"{player.EnterActor?.CurHP} of {player.EnterActor?.MaxHP} health";
        Write($"STANDS STILL: {name}, stands on {CMapManager.s_Instance.MapID} at {player.Node.Position} with {health}, {target}"
            + $", {player.Pursuit}");
        // The name contains only the quest number, so a later picture for the same quest replaces
        // this one.
        File.WriteAllBytes($"still-{quest}.png", screen.Picture());
        _givenUp.Add(quest);
        CQuestManager.s_Instance.EndQuest(quest);
    }

    /// <summary>
    /// Gives up a pursued quest when neither its step, its count nor the map has changed for
    /// StandsStillAfter. Walking or fighting alone doesn't count as progress.
    /// </summary>
    private void Watch(Pursuit.Quest pursued)
    {
        News($"quest {pursued.Data.m_QuestTable.Sub_Category_Name}");
        // Quest 12 in state 3 gives 123. This stays unambiguous only while states are below 10.
        uint step = pursued.Index * 10 + (uint)pursued.State;
        uint count = pursued.Data.m_NetQuestData.m_nCnt;
        uint map = CMapManager.s_Instance.MapID;
        if ((step, count, map) != (_progress.Quest, _progress.Count, _progress.Map))
        {
            _progress = (step, count, map, _played);
        }
        else if (_played - _progress.Since > StandsStillAfter)
        {
            GiveUp(pursued.Index, pursued.Data.m_QuestTable.Sub_Category_Name);
        }
    }

    /// <summary>Does one step of a lesson. False if the character fulfils the mission by itself.</summary>
    private bool Lesson(CGameTable.SQuestData row)
    {
        if (!NeedsAHand(row))
        {
            return false;
        }
        if (Again("hand", 4))
        {
            LendAHand(row);
        }
        // Also true between two hands, when nothing was done. That keeps GoOn from clicking the
        // slot and lets it go on measuring how long the lesson takes.
        return true;
    }

    /// <summary>
    /// Has to name the same kinds as the switch in LendAHand: one missing here never gets there,
    /// and one missing there would be waited for without anything being done. Scenes and zones
    /// count only if the row gives no map or batch, that is 0.
    /// </summary>
    private static bool NeedsAHand(CGameTable.SQuestData row) =>
        row.Mission_Type is QMT_ITEM_EQUIP or QMT_ITEM_USE or QMT_SKILL or QMT_PET_SUMMON_CNT or QMT_ITEM_BUY
            or QMT_ENCHANT_ITEM or QMT_MAKE_ITEM or QMT_MAKE_ITEM_GRADE or QMT_ITEM_SELL or QMT_ITEM_DISSOLVE
            or QMT_STONE_EQUIP or QMT_ITEM_COLLECTION_CNT or QMT_DUNGEON_TYPE_CLEAR
        || row is { Mission_Type: QMT_ENTER_SCENE, Mission_Map_Id: 0 } or { Mission_Type: QMT_ENTER_ZONE, Mission_Batch_Id: 0 };

    private void LendAHand(CGameTable.SQuestData row)
    {
        _hasNoQuest = false;
        switch (row.Mission_Type)
        {
            case QMT_ITEM_EQUIP:
                // Use leaves out what is worn, so this finds a weapon that is still in the bag and
                // suits the class.
                Use(static item =>
                    CGameTable.ItemData.GetValue(item.m_item_index) is { Equip_Slot: EItemEquipSlot.IES_WEAPON } weapon
                        && weapon.IsUseClass());
                break;
            case QMT_ITEM_USE: Use(item => item.m_item_index == row.Mission_Clear_Id); break;
            case QMT_SKILL: UseSkill(row.Mission_Clear_Id); break;
            case QMT_PET_SUMMON_CNT: SummonPet(); break;
            case QMT_ITEM_BUY: BuyFromQuince(row.Mission_Clear_Id, row.Mission_Clear_Count); break;
            case QMT_ITEM_SELL: SellToTurnip(); break;
            case QMT_ENCHANT_ITEM: EnchantWeapon(); break;
            // An id of 0 names no particular thing, so the scroll is made.
            case QMT_MAKE_ITEM: Make(row.Mission_Clear_Id == 0 ? Known.TemperingScroll : row.Mission_Clear_Id); break;
            // Here the id is a grade, not a thing. If no recipe fits, Make receives null and hunts
            // instead.
            case QMT_MAKE_ITEM_GRADE: Make(WeaponOf(row.Mission_Clear_Id)?.Item_Id); break;
            case QMT_ENTER_SCENE: Visit(row.Mission_Clear_Id); break;
            case QMT_ENTER_ZONE: Search(row); break;
            case QMT_STONE_EQUIP: SetRuneIn(); break;
            case QMT_ITEM_COLLECTION_CNT: Collect(row.Mission_Clear_Id); break;
            case QMT_DUNGEON_TYPE_CLEAR: Clear((EMapType)row.Mission_Clear_Id); break;
            case QMT_ITEM_DISSOLVE: SalvageWeapon(); break;
        }
    }

    private void UseSkill(uint skill)
    {
        // A skill missing from the table also ends up here, because null differs from STT_SELF.
        // Below, a skill that lies in no quick slot isn't used at all.
        if (CGameTable.PlayerSkill.GetValue(skill)?.m_Target_Type != ESkillTargetType.STT_SELF || !Own.m_dicSkillList.ContainsKey(skill))
        {
            Hunt(); // the skill is used automatically in fights, or a pet has to learn it first
        }
        else if (Own.QuickSlots.Values.FirstOrDefault(slot => slot.m_nIndex == skill) is { } place)
        {
            CUIManager.s_Instance.m_UIMainHUD!.UIQuickSlotManager.GetQuickSlot(place.m_nSlot)!.Use(bUserInput: true);
        }
    }

    /// <summary>Calls the first pet, or opens the basket in which one waits.</summary>
    private static void SummonPet()
    {
        // An empty list doesn't match the pattern, so the bag is searched for a pet card instead.
        if (Own.m_listMyPetInfo is [var pet, ..])
        {
            Net.cs_pet_summon_req(pet.m_nPetIdx);
        }
        else
        {
            Use(static item => CGameTable.ItemData.GetValue(item.m_item_index)?.ItemSubType == EItemSubType.ICT_PET_CARD);
        }
    }

    /// <summary>False while the character is still on the way to the counter.</summary>
    private bool BuyFromQuince(uint thing, int count)
    {
        if (!GoTo(Quince))
        {
            return false;
        }
        CGameTable.SNpcStoreItem goods = Goods(thing);
        // Price times number: three things at 500 add 1500. It is added when the request is sent,
        // without waiting for the answer, and not while the character is still walking.
        _spent += (int)goods.Money_Value * count;
        Net.cs_shop_buy_list_req(Quince, Known.QuincesCounter, [(goods.Store_Item_ID, count)]);
        return true;
    }

    private void SellToTurnip()
    {
        if (GoTo(Turnip))
        {
            // Offers five from the first stack that holds at least five; smaller stacks are passed
            // over.
            Net.cs_shop_sell_list_req(Known.TurnipsOldThings,
                [.. Own.m_dicInvenItem.Values.Where(static item => item.m_cCnt >= 5).Take(1)
                    .Select(static item => new CNetData.CItemSimpleDataUID { m_lItemUID = item.m_item_uid, m_nItemCnt = 5 })]);
        }
    }

    /// <summary>Reads a scroll to the weapon; hunts for the gold, and buys the scroll, if they are missing.</summary>
    private void EnchantWeapon()
    {
        // Opening the box doesn't end the step: gold and scroll are checked in the same call, and
        // whatever the answer brings counts from a later hand on.
        if (Own.m_dicInvenItem.Values.FirstOrDefault(static item => item.m_item_index == Known.FerrymansBox) is { } box)
        {
            Net.cs_item_use_req(box.m_item_uid, 1);
        }
        if (Own.m_PropertyData.Gold < ScrollAndReading)
        {
            Wait();
        }
        else if (Own.m_dicInvenItem.Values.FirstOrDefault(static item => item.m_item_index == Known.TemperingScroll) is { } scroll)
        {
            Net.cs_item_enchant_req(Me.EquipItemList[(int)EItemEquipSlot.IES_WEAPON], scroll.m_item_uid);
        }
        else
        {
            // The result isn't needed: if the character is still on its way, the next hand comes
            // here again until the scroll is in the bag.
            BuyFromQuince(Known.TemperingScroll, 1);
        }
    }

    /// <summary>What Quince sells the thing for.</summary>
    private static CGameTable.SNpcStoreItem Goods(uint thing) =>
        CGameTable.NpcStoreItem.GetValue(Known.QuincesCounter)!.Find(goods => goods.Item_Id == thing)!;

    /// <summary>
    /// The first recipe in the order of Recipes whose product has this grade and which the class
    /// can use; null if there is none.
    /// </summary>
    private static CGameTable.SItemMake? WeaponOf(uint grade) => Recipes.FirstOrDefault(recipe =>
        (int)CGameTable.ItemData.GetValue(recipe.Item_Id)!.Grade == grade && CGameUtility.IsUseClass(recipe.Use_Class));

    /// <summary>
    /// Gives up one weapon per call, and not one that is worn.
    /// </summary>
    private static void SalvageWeapon() =>
        Net.cs_item_dissolve_req([.. Own.m_dicInvenItem.Values
            .Where(static item =>
                CGameTable.ItemData.GetValue(item.m_item_index) is CGameTable.SItemDataWeapon
                    && !Me.EquipItemList.Contains(item.m_item_uid))
            .Take(1)
            .Select(static item => item.m_item_uid)]);

    /// <summary>
    /// The order matters, because WeaponOf takes the first match. Each id needs an entry in
    /// ItemMake under 0, since its users don't expect null.
    /// </summary>
    private static IEnumerable<CGameTable.SItemMake> Recipes =>
        new uint[] { 10071, 10072, 10073, 10074, 10075, 10076, 10077 }.Select(static thing => CGameTable.ItemMake.GetValue(thing, 0)!);

    /// <summary>
    /// Considers just the first way to supply each material, so others in the bag don't help. The
    /// place is the material's index in the recipe: the third one has 2.
    /// </summary>
    private static IEnumerable<(int Place, CGameTable.CItemMakeMaterialSubData Way)> MaterialsOf(CGameTable.SItemMake recipe) =>
        recipe.MaterialDatas.Select(static (material, place) => (place, material.SubDatas[0]));

    /// <summary>
    /// The first stack of the thing, or 0 if there is none, whereas CountOf adds up all stacks: 3
    /// and 4 give 7.
    /// </summary>
    private static ulong StackOf(uint thing) =>
        Own.m_dicInvenItem.Values.FirstOrDefault(item => item.m_item_index == thing)?.m_item_uid ?? 0;

    private static int CountOf(uint thing) =>
        Own.m_dicInvenItem.Values.Where(item => item.m_item_index == thing).Sum(static item => item.m_cCnt);

    private static bool CanMake(CGameTable.SItemMake recipe) =>
        recipe.MoneyValue <= Own.m_PropertyData.Gold && MaterialsOf(recipe).All(static way => CountOf(way.Way.ItemID) >= way.Way.ItemCount);

    /// <summary>Makes a thing; hunts for missing materials.</summary>
    private void Make(uint? wanted)
    {
        if (wanted is not { } thing)
        {
            Wait(); // the last weapon would take more evenings than this
            return;
        }
        CGameTable.SItemMake recipe = CGameTable.ItemMake.GetValue(thing, 0)!;
        (int place, CGameTable.CItemMakeMaterialSubData way)[] ways = [.. MaterialsOf(recipe)];
        // Worn equipment can be the material of the next piece. The character hunts on rather than
        // offering what it wears, until StackOf finds a stack that isn't worn.
        if (!CanMake(recipe) || ways.Any(static way => Me.EquipItemList.Contains(StackOf(way.way.ItemID))))
        {
            Wait();
            return;
        }
        Write($"makes {CGameTable.ItemData.GetValue(thing)!.m_Name} for {recipe.MoneyValue}");
        _spent += recipe.MoneyValue;
        Net.cs_item_make_req(thing, 0, 1,
            [.. ways.Select(static way => new CNetData.MakeMaterial(way.place, way.way.ItemID, StackOf(way.way.ItemID)))]);
    }

    private static void Use(Func<CNetData.CItemData, bool> which)
    {
        // Does nothing if no unworn thing fits; the lesson then tries again with its next hand.
        if (Own.m_dicInvenItem.Values.FirstOrDefault(item => !Me.EquipItemList.Contains(item.m_item_uid) && which(item)) is { } found)
        {
            CUIManager.s_Instance.UseWithCheck(found, blAutoUse: false, blQuickSlot: false);
        }
    }

    /// <summary>Walks to a person in Lateferry. True once there.</summary>
    private bool GoTo(uint placement)
    {
        // On another map it only asks for the passage and returns false, so callers have to call
        // again until it is true.
        if (CMapManager.s_Instance.MapID != 4)
        {
            Net.cs_zone_warp_cost_req(1);
            return false;
        }
        Vector3 place = CMapManager.s_Instance.FindNpc(placement)!.GetPosition();
        if (Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, place) < 4)
        {
            return true;
        }
        CActorMyPlayer.s_Instance.MoveTargetPosition(place, 2, findPath: true);
        return false;
    }
}

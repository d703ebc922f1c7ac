using static Tiv.EMapType;
using static Tiv.EQuestMissionType;

namespace Tiv.Desktop;

/// <summary>Does what later quests ask for: collections, runes, the tower, fights against a boss in a group, the otter.</summary>
internal sealed partial class Script
{
    private const uint Otter = 2, UnderTheHull = 1501;
    private const int OtterForm = 1, HallsGuild = 703;
    private const int Party = 4;

    /// <summary>Rows of the collection book, places in them, and the things to put there.</summary>
    private static readonly (uint Row, int Place, uint Thing)[] s_collected =
        [(7, 0, Known.RedDraught), (7, 1, 20002), (1, 2, 30001), (9, 0, 30003), (11, 0, 30002), (9, 1, 20003)];

    /// <summary>Gets a pet that can still learn skills, and joins a guild, because later quests need both.</summary>
    private void Keep()
    {
        bool known = Own.m_listMyPetInfo.Exists(static pet => pet.m_nPetIdx == Otter);
        if (!known && StackOf(Known.OtterBasket) != 0 && Again("basket", 10))
        {
            Use(static item => item.m_item_index == Known.OtterBasket);
        }
        if (known && Me.m_nLastSummonPetIdx != Otter && Again("otter", 60))
        {
            Net.cs_pet_summon_req(Otter);
        }
        if (Own.m_listPetTansActive.Exists(static form => form is { nIndex: OtterForm, blActive: false }) && Again("form", 10))
        {
            Net.cs_pet_transform_active_req(OtterForm, blActive: true);
        }
        if (Me.m_bLevel >= 10 && !Own.IsGuild() && Again("guild", 300))
        {
            Net.cs_guild_subscribe_add_req(HallsGuild, "Soup?");
        }
    }

    private void Collect(uint card)
    {
        if (card != 0)
        {
            if (StackOf(card) is not 0 and var found
                && Own.m_PropertyData.Gold >= CGameTable.MonsterCollection.GetValue((int)card).CostGold)
            {
                Net.cs_monster_card_multiple_regist_req(isProtected: false, [found]);
            }
            else
            {
                Wait();
            }
            return;
        }
        foreach ((uint row, int place, uint thing) in s_collected)
        {
            if (StackOf(thing) is not 0 and var uid)
            {
                Net.cs_item_collection_regist_req(row, uid, place, 0);
            }
        }
    }

    private static void SetRuneIn()
    {
        uint rune = Own.RuneInventory.Keys.FirstOrDefault(static rune =>
            CGameTable.RuneTableData.GetValue(rune).RuneEquipType == EItemEquipSlot.IES_WEAPON);
        ulong weapon = Me.EquipItemList[(int)EItemEquipSlot.IES_WEAPON];
        int free = Array.IndexOf(Own.m_dicInvenItem[weapon].runeIndexArray, 0u);
        if (free < 0)
        {
            Net.cs_rune_unequip_req(weapon, 0);
        }
        else if (rune != 0)
        {
            Net.cs_rune_equip_req(weapon, (uint)free, rune);
        }
    }

    /// <summary>Clears the tower floor by floor, or a boss together with others.</summary>
    private void Clear(EMapType kind)
    {
        if (CMapManager.On(kind))
        {
            if (kind == MT_TOWER_OF_CHALLENGE
                && CActorMyPlayer.s_Instance.GetAttackTarget() == null
                && TowerOfChallengerDataHelper.LastClear == TowerOfChallengerDataHelper.LastEnterFloor)
            {
                TowerOfChallengerDataHelper.EnterNextFloor();
            }
            else if (CActorMyPlayer.s_Instance.ProcessAuto == CActorMyPlayer.EAutoType.AT_NONE)
            {
                CActorMyPlayer.s_Instance.Hunt();
            }
        }
        else if (kind == MT_TOWER_OF_CHALLENGE)
        {
            TowerOfChallengerDataHelper.Enter(TowerOfChallengerDataHelper.LastClear + 1);
        }
        else if (Again("room", 60))
        {
            Net.cs_waitroom_create_req(new CNetData.STWaitRoomData
            {
                m_nMapIndex = UnderTheHull,
                m_bOpen = true,
                m_nAutoPlayerCount = Party,
            });
        }
    }

    /// <summary>Goes to a map. Places of great bosses are only open at certain times; until then the character hunts.</summary>
    private void Visit(uint map)
    {
        if (CGameTable.MapData.GetValue(map).MapType != MT_WORLDBOSS || Own.WorldBoss.Progress == EWorldBossProgress.WBP_WorldBoss_Open)
        {
            Net.EnterZone(Travel.Wish, map, 0);
        }
        else
        {
            Wait();
        }
    }

    /// <summary>
    /// The order in which quests are done: from top to bottom, but work that takes very long comes last, and events
    /// that last only minutes come first.
    /// </summary>
    private static IEnumerable<EQuestType> Order(CUIQuestHUD list) =>
        new[] { EQuestType.QT_MAIN, EQuestType.QT_SUB, EQuestType.QT_EVENT, EQuestType.QT_SEASON }.Where(type => !SavesFor(Asked(list, type)))
        .OrderBy(type => Asked(list, type) switch
        {
            { Mission_Type: QMT_MAKE_ITEM_GRADE } => 1,
            { Mission_Type: QMT_ENTER_SCENE, QuestType: EQuestType.QT_EVENT }
                when Own.WorldBoss.Progress == EWorldBossProgress.WBP_WorldBoss_Open => -1,
            _ => 0,
        });

    /// <summary>Whether a wish is too dear yet. Meanwhile the player goes on with everything else.</summary>
    private static bool SavesFor(CGameTable.SQuestData wish) =>
        wish.QuestType == EQuestType.QT_SEASON
            && CQuestManager.s_Instance.FindQuestData(wish.Index) is { m_eQuestState: EQuestState.QS_ING }
            && wish.Mission_Type switch
            {
                QMT_ITEM_BUY => Own.m_PropertyData.Gold < Goods(wish.Mission_Clear_Id).Money_Value,
                QMT_MAKE_ITEM_GRADE => !CanMake(WeaponOf(wish.Mission_Clear_Id)!),
                _ => !CanMake(CGameTable.ItemMake.GetValue(wish.Mission_Clear_Id, 0)!),
            };

    private static CGameTable.SQuestData Asked(CUIQuestHUD list, EQuestType type) =>
        list.GetQuestTypeSlot(type) is { QuestIndex: not 0 } slot ? CGameTable.QuestData.GetValue(slot.QuestIndex) : default;

    /// <summary>
    /// Whether quests remain at the last level, at which nothing else shows that there is more to do. Quests that take
    /// many evenings don't count.
    /// </summary>
    private bool IsAskedFor(int level) =>
        CGameTable.PlayerLevel.GetValue(Me.m_bClass, (byte)(level + 1)).Max_HP == 0
            && CUIManager.HasInstance
            && CUIManager.s_Instance.m_UIMainHUD?.UIQuestHUD is { } list
            && Order(list)
                .Select(type => Asked(list, type))
                .Any(quest => quest is { Index: not 0, Mission_Type: not QMT_MAKE_ITEM_GRADE } && !_givenUp.Contains(quest.Index));
}

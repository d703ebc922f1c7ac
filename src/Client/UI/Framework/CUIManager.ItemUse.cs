/*
 * Takes an item from the player's press, or from automatic play, to the step that uses it, wears
 * it or opens a window for it. UseWithCheck turns away items that can't be used at the moment and
 * puts the item's question, then Use tries its routes in a fixed order: soul stones, equipment,
 * enchanting, restoring, and only then Refusal. What Refusal lets pass goes to UseAllowed, which
 * opens a window, calls a pet or sends the request through UseUp. Reasons travel as text keys, and
 * an empty key means that nothing speaks against the use. Refuse switches on the same keys, so a
 * key renamed in Refusal must be renamed there, too.
 */
using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>Every use of an item goes through here. Requests that the server would refuse aren't sent, and the player is told why.</summary>
internal sealed partial class CUIManager
{
    /// <summary>
    /// How many entries at the front of HP_POTION_AUTO_INDEX count as small potions in IsOverLimit,
    /// so the order of that list matters.
    /// </summary>
    private const int SmallPotions = 3;

    /// <summary>
    /// Both a text and a signal: when Refusal returns it, Refuse doesn't show it at once but lets
    /// LeadElsewhere look for the right window first.
    /// </summary>
    private const string UsedElsewhere = "msg_item_used_elsewhere";

    /// <summary>Uses the item, or asks the player first if the item has a question. False if it can't be used.</summary>
    public bool UseWithCheck(CNetData.CItemData item, bool blAutoUse, bool blQuickSlot)
    {
        // These cases return false without a notice. The row is bound here, so the later steps can
        // rely on it not being null.
        if (!CGameManager.s_blInGameStart
            || !CMapManager.IsMapStart
            || CGameTable.ItemData.GetValue(item.m_item_index) is not { } row
            || !row.IsUseClass())
        {
            return false;
        }
        // Comes before the question, so that a player whose state blocks this kind of item isn't
        // asked to confirm it first.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.States.Blocks(row.ItemSubType))
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_item_use_block"));
            return false;
        }
        // Only consumption rows with a question that isn't empty go on to the message box.
        // Equipment and the rest are used at once, and the caller gets the result of Use.
        if (row is not CGameTable.SItemDataConsumption { Use_Popup_Message: { Length: > 0 } question })
        {
            return Use(item, row, blAutoUse, blQuickSlot);
        }
        CMessageBox.Show(CLocalization.GetValue(question), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Use(item, row, blAutoUse, blQuickSlot);
            }
        });
        // True says only that the question was put. Level, cooldown and lock are judged in Use
        // after the player presses Ok, and its result reaches nobody then.
        return true;
    }

    /// <summary>Text key of the reason why the item can't be used; empty if it can.</summary>
    internal static string Refusal(CNetData.CItemData item, CGameTable.SItemDataConsumption row)
    {
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        // The first reason that fits wins, so the order decides what the player reads: an item
        // that is both cooling down and locked reports the cooldown. Within a kind the order
        // counts as well, since a potion over the limit is named before full health. For souls and
        // charges, OfUse is asked about a single item: with 88500 souls and a gain of 1000, (89001
        // - 1 - 88500) / 1000 is 0, so the use is refused; with 88000 souls it is 1 and allowed.
        return me.m_bLevel < row.m_Use_Level ? "msg_err_item_use_level"
            : CTimeContentManager.s_Instance.IsItemCoolTime(item.m_item_index) ? "msg_cooltiem_not_use"
            : item.m_blLock ? "ERR_IS_SAFELOCK_ITEM"
            : HasWindow(row.ItemSubType) ? UsedElsewhere
            : row.ItemSubType switch
            {
                ICT_HP when IsOverLimit(item.m_item_index) => "msg_err_potion_over_limit",
                ICT_HP when me.m_nHP >= me.m_Ability.m_nMaxHP => "msg_hp_full",
                ICT_HP when CMapManager.HasInstance && CMapManager.s_Instance.IsNotPotion => "Text_CantNotUseTeleportItem",
                ICT_SOUL when OfUse(row, held: 1) < 1 => "ERR_MAX_PURI_SOUL",
                ICT_DISSOLVE_CHARGE when OfUse(row, held: 1) < 1 => "ERR_OVER_MAX_CHARGE",
                ICT_TELEPORT or ICT_TELEPORT_TOWN or ICT_TELEPORT_AGIT or ICT_TELEEPORT_POINT => TravelRefusal(row),
                ICT_BUFF when row is CGameTable.SItemDataConsumptionBuff buff && IsBetterBuffOn(buff.m_Buff_Id) =>
                    "msg_buff_not_use_hi_grade",
                ICT_SKILLBOOK or ICT_PET_SKILLBOOK when MissingSkill(row) is { } skill =>
                    CGameTable.PlayerSkill.GetValue(skill) == null ? "ERR_NO_USE_ITEM" : "msg_no_need_skill",
                ICT_ORDERSUMMON_PET
                    when row is not CGameTable.SItemDataConsumptionUICall call || !CGameTable.PetData.IsKey(call.m_Pet_Connection) =>
                    "ERR_NO_USE_ITEM",
                _ => "",
            };
    }

    /// <summary>
    /// Returns a text key like Refusal does. The check for the hunting ground comes first and holds
    /// even for rows that IsUseLimitIgnore exempts; the exemption covers only the rules of the map
    /// below it.
    /// </summary>
    private static string TravelRefusal(CGameTable.SItemDataConsumption row)
    {
        if (CGameTable.HuntSchedule.GetValue(CNetHandler.s_Instance.MapID) is { } ground
            && CUIHuntScheduleMapSlot.Passes(ground).Contains(row.Index))
        {
            return "msg_not_join_equal_map"; // the item would take the player to the map they are on, and be used up
        }
        // Without a map manager there are no map rules to read, so nothing is forbidden.
        if (!CMapManager.HasInstance || CGameUtility.IsUseLimitIgnore(row))
        {
            return "";
        }
        CMapManager map = CMapManager.s_Instance;
        if (row.ItemSubType == ICT_TELEPORT_AGIT && CMapManager.Rules.Use == MapUse.Hall)
        {
            return "msg_err_agit_warp_in_agit";
        }
        // ICT_TELEPORT is bound by other flags of the map than the remaining three kinds, which
        // look only at IsNotWarp. The limit from IsMapUseOnly is then added for all four.
        bool forbidden = row.ItemSubType == ICT_TELEPORT ? map.IsNotTeleport || map.IsCrossWorldLobby : map.IsNotWarp;
        return forbidden || CGameUtility.IsMapUseOnly(row) == EItemUseLimitType.UL_LIMIT ? "Text_CantNotUseTeleportItem" : "";
    }

    /// <summary>The player carries more small potions than allowed, so none of them can be drunk.</summary>
    private static bool IsOverLimit(uint item) => HasInstance && s_Instance.m_UIMainHUD is { UIPlayerInfo.m_blDisableUsePotion: true }
        && CGameTable.GameConfig.HP_POTION_AUTO_INDEX.Take(SmallPotions).Contains(item);

    /// <summary>
    /// Null if the row needs no skill or the player already has it; a needed skill of 0 stands for
    /// none, as do rows of another class. Refusal and Refuse both call this, the second to name the
    /// skill.
    /// </summary>
    private static uint? MissingSkill(CGameTable.SItemDataConsumption row)
    {
        uint skill = row is CGameTable.SItemDataConsumptionSpecial special ? special.m_Need_Skill_ID : 0;
        return skill != 0 && !CNetData.s_Instance.m_dicSkillList.ContainsKey(skill) ? skill : null;
    }

    /// <summary>Items that are used in a window of their own, such as enchanting or restoring.</summary>
    private static bool HasWindow(EItemSubType type) =>
        type is not (ICT_RESTORE_PET_SOUL or ICT_EVENT_ROULETTE or ICT_ENCHANT_SLOT_CRAFT)
            and ((>= ICT_ENCHANTSCROLL_WEA_NOR and <= ICT_ENCHANTSCROLL_ACC_MINUS)
                or ICT_ENCHANTSCROLL_SOULSTONE or ICT_RENEWALSCROLL_SOULSTONE or ICT_ENCHANTSCROLL_SOUL or ICT_ENCHANTSCROLL_SPIRIT
                or ICT_RESET_AP or ICT_TICKET or ICT_SOULIMRPINT_RESET
                or (>= ICT_ENCHANT_WEA_SPECIAL and <= ICT_ENCHANT_ACC_EVENT)
                or (>= ICT_ENCHANT_WEA_SAFE and <= ICT_RESTORE_CASHITEM_SCROLL)
                or (>= ICT_ENCHANT_ACC_SAFE and <= ICT_ENCHANTSCROLL_RELIC_VIP)
                or (>= ICT_RESTORE_RELIC_SCROLL and <= ICT_ENCHANT_EXPANSION));

    /// <summary>
    /// False if the same buff is already running, so it can be taken again. Otherwise it asks for
    /// the same group one grade up: a buff of grade 2 asks with 3. IsKey must come first, because
    /// the rows are read without a null check.
    /// </summary>
    private static bool IsBetterBuffOn(uint buff) =>
        CGameTable.BuffData.IsKey(buff)
        && !CTimeContentManager.s_Instance.DicBuff.ContainsKey(buff)
        && CTimeContentManager.s_Instance.IsBuffGroup(CGameTable.BuffData.GetValue(buff).Buff_Group_ID,
            CGameTable.BuffData.GetValue(buff).Buff_Grade + 1);

    /// <summary>
    /// True means that a route was taken, not that a request was sent. False comes only from
    /// Refusal.
    /// </summary>
    private static bool Use(CNetData.CItemData item, CGameTable.SItemData row, bool automatic, bool quickSlot)
    {
        // Must stay ahead of Refusal: HasWindow lists the soul stone scrolls, so they would be
        // turned away as used elsewhere. A locked scroll has no page and falls through to Refusal,
        // which names the lock.
        if (StonePage(item, row) is { } page)
        {
            OpenStones(item, page);
        }
        else if (row is not CGameTable.SItemDataConsumption consumed)
        {
            // Gets other rows that aren't consumption, even if they aren't equipment; PutOn passes
            // those to LeadElsewhere.
            PutOn(item, row);
        }
        else if (!item.m_blLock
            && CUIInven.ShowCheckEnchantScroll(consumed)
            && CNetData.s_Instance.m_MyPlayer.m_bLevel >= consumed.m_Use_Level)
        {
            // Also ahead of Refusal, since HasWindow covers kinds of enchant scrolls. A scroll
            // that is locked or above the player's level skips this branch, so that Refusal can
            // give the reason.
            OpenEnchant(item, consumed);
        }
        else if (!automatic && !item.m_blLock && CUIRestoreItemPopup.Restores(consumed.ItemSubType))
        {
            // Opens only when the player uses the item by hand. In automatic use such an item goes
            // on to Refusal instead.
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
            s_Instance.OpenWindow<CUIRestoreItemPopup>()?.SetScrollItemIndex(consumed.ItemSubType, item.m_item_index);
        }
        else if (Refusal(item, consumed) is { Length: > 0 } reason)
        {
            // Automatic use fails in silence; the caller learns of it only from the result.
            if (!automatic)
            {
                Refuse(item, consumed, reason);
            }
            return false;
        }
        else
        {
            UseAllowed(item, consumed, automatic, quickSlot);
        }
        return true;
    }

    /// <summary>Uses an item that nothing speaks against. Some kinds open a window or call a pet; the others are used up.</summary>
    private static void UseAllowed(CNetData.CItemData item, CGameTable.SItemDataConsumption row, bool automatic, bool quickSlot)
    {
        switch (row.ItemSubType)
        {
            case ICT_ITEM_CHOICE:
                OpenChoice(item, quickSlot);
                break;
            // This kind, ICT_RESTORE_PET_SOUL and ICT_ENCHANT_SLOT_CRAFT arrive here because
            // HasWindow excepts them. Without the exception there, a kind that it lists never
            // reaches its case.
            case ICT_EVENT_ROULETTE:
                CUIEventRoulettePopup.SetRuletteUseItem(item);
                break;
            case ICT_ORDERSUMMON_PET:
                // The cast holds because Refusal has turned away rows of another class, and pets
                // that PetData doesn't know.
                SummonPet(((CGameTable.SItemDataConsumptionUICall)row).m_Pet_Connection, automatic);
                break;
            case ICT_PARCEL_STAMP:
                CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
                CUIPostWindow.OpenParcels();
                break;
            case ICT_RESTORE_PET_SOUL:
                CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
                s_Instance.OpenWindow(UI_UID.RestorePetPopup);
                break;
            case ICT_ENCHANT_SLOT_CRAFT:
                if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SLOT_CRAFT, true))
                {
                    CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
                    s_Instance.OpenWindow(UI_UID.SlotCraft);
                }
                break;
            default:
                UseUp(item, row, automatic, quickSlot);
                break;
        }
    }

    private static void SummonPet(uint pet, bool automatic)
    {
        // Automatic use doesn't call the pet that is already out: with MyPetIndex 7 and pet 7
        // nothing is sent. By hand the request goes out in any case.
        if (!automatic || CNetData.s_Instance.MyPetIndex != pet)
        {
            CNetHandler.s_Instance.cs_pet_summon_req(pet);
        }
    }

    private static void UseUp(CNetData.CItemData item, CGameTable.SItemDataConsumption row, bool automatic, bool quickSlot)
    {
        // The same four kinds that Refusal sends to TravelRefusal, so a new kind of travel item
        // belongs in both lists. Automatic play ends before the request goes out.
        if (row.ItemSubType is ICT_TELEPORT or ICT_TELEPORT_TOWN or ICT_TELEPORT_AGIT or ICT_TELEEPORT_POINT)
        {
            EndAutomaticPlay();
        }
        if (!automatic && row.m_Item_Type == EItemType.IT_CONSUMPTION_BUFF)
        {
            CUISoundManager.Play("Sound/UISound/UI_Drink", loop: false);
        }
        // From a quick slot one item is requested. Otherwise a stack of a row marked is_Multi_Use
        // leads to the number pad first.
        ReqUseItem(item, row, quickSlot);
    }

    private static void Refuse(CNetData.CItemData item, CGameTable.SItemDataConsumption row, string reason)
    {
        // Two of the texts have a gap for a name and go through Format; the others are shown as
        // they are.
        switch (reason)
        {
            case UsedElsewhere: LeadElsewhere(item); break;
            case "msg_cooltiem_not_use": CNotice.Refuse(CLocalization.Format(reason, row.m_Name)); break;
            case "msg_no_need_skill":
                // Neither value is null here: Refusal gives this key only when MissingSkill found
                // a skill and PlayerSkill has a row for it.
                CNotice.Refuse(CLocalization.Format(reason, CGameTable.PlayerSkill.GetValue(MissingSkill(row)!.Value)!.m_Name));
                break;
            default: CNotice.Refuse(CLocalization.GetValue(reason)); break;
        }
    }

    /// <summary>Opens the window in which the item is used, if there is one.</summary>
    private static void LeadElsewhere(CNetData.CItemData item)
    {
        // Reached from Refuse and, for things that can't be worn, from PutOn. Items that enlarge
        // the bag are sorted out first, because they have a popup of their own.
        bool grows = CUIInven.GrowsWith(item.m_item_index);
        if (grows && !CUIInven.CanGrow)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_largest"));
        }
        else if (grows)
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
            s_Instance.OpenWindow(UI_UID.BagExpandPopup);
        }
        else if (CUIItemInfoWindow.GetWindow()?.GoWhereUsed(item) != true)
        {
            // A missing info window yields null, which also differs from true, so the player still
            // gets this text.
            CNotice.Refuse(CLocalization.GetValue(UsedElsewhere));
        }
    }

    /// <summary>The page of the soul stone window on which this item is used; null for all other items.</summary>
    private static CUISoulStoneView.ETab? StonePage(CNetData.CItemData item, CGameTable.SItemData row) => row switch
    {
        CGameTable.SItemDataSoulStone => CUISoulStoneView.ETab.EQUIP,
        { ItemSubType: ICT_ENCHANTSCROLL_SOULSTONE } when !item.m_blLock => CUISoulStoneView.ETab.ENCHANT,
        { ItemSubType: ICT_RENEWALSCROLL_SOULSTONE } when !item.m_blLock => CUISoulStoneView.ETab.REGRANT,
        _ => null,
    };

    private static void OpenStones(CNetData.CItemData item, CUISoulStoneView.ETab page)
    {
        // Happens even if the feature turns out to be off; only the window itself depends on the
        // switch.
        s_Instance.CloseAllActivePopup();
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SOULSTONE, true))
        {
            CUISoulStoneWindow.OpenWith(page, item.m_item_uid);
        }
    }

    private static void OpenEnchant(CNetData.CItemData scroll, CGameTable.SItemDataConsumption row)
    {
        // Soul and spirit scrolls depend on a different feature switch from the other scrolls,
        // though both open the same window.
        bool soul = row.ItemSubType is ICT_ENCHANTSCROLL_SOUL or ICT_ENCHANTSCROLL_SPIRIT;
        if (ProjectSetting.IsOnContentDefine(soul ? ContentDefine.CONTENT_SOULENCHANT : ContentDefine.CONTENT_ENCHANT, true))
        {
            s_Instance.OpenWindow<CUIEnchant>()?.SetMaterial(scroll);
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
    }

    /// <summary>Lets the player choose one thing from a box. If the box was used from a quick slot, a small popup may open instead of the large one.</summary>
    private static void OpenChoice(CNetData.CItemData item, bool quickSlot)
    {
        // Read before any window is closed or opened, so the popup gets the stack as it was when
        // the item was used.
        ulong uid = item.m_item_uid;
        uint index = item.m_item_index;
        int count = item.m_cCnt;
        CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        s_Instance.CloseWindow(UI_UID.ItemChoicePopup);
        if (CGameTable.ItemChoiceData.Of(index) is { } choice)
        {
            // Both conditions are needed for the small popup: ChoiceType 1 from the bag opens the
            // large one, and so does ChoiceType 0 from a quick slot.
            ChoicePopup? popup = quickSlot && choice.ChoiceType != 0
                ? s_Instance.OpenWindow<CUIItemChoicePopup>()
                : s_Instance.OpenWindow<CUIItemChoiceBigPopup>();
            popup?.SetPopup(uid, index, count);
        }
    }

    /// <summary>
    /// Ends automatic fighting when the player travels, unless a hunting plan makes the journey. Counts such journeys for the check
    /// against programs that play by themselves.
    /// </summary>
    public static void EndAutomaticPlay()
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        CNetData.CMacroHitClickData clicks = CNetData.s_Instance.m_macroHitData;
        // Stands before ResetControl and Rest, while ProcessAuto still tells how the player was
        // fighting. A journey counts only if EnterPlayers holds at least two and
        // m_blCheckUserControl is off.
        if (player.ProcessAuto == CActorMyPlayer.EAutoType.AT_BATTLE
            && CResManager.s_Instance.EnterPlayers.Count > 1
            && !CNetData.CMacroHitClickData.m_blCheckUserControl)
        {
            clicks.m_nTeleportCountduringAuto++;
        }
        player.ResetControl(resetAttackTarget: true);
        // Control is reset in either case, but a plan that is travelling isn't put to rest, or it
        // would be cut off by its own journey. No pursuit, or one of another kind, does end in
        // Rest.
        if (player.Pursuit is not Pursuit.Plan { Does: EPlanned.Travels })
        {
            player.Rest();
        }
    }
}

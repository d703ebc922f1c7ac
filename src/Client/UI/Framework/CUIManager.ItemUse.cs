using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>Everything that uses an item comes here: what the server would refuse isn't sent, and the player learns why.</summary>
internal sealed partial class CUIManager
{
    private const int SoulLimit = 89001;

    public void UseWithCheck(CNetData.CItemData item, bool blAutoUse, bool blQuickSlot)
    {
        if (!CGameManager.s_blInGameStart || !CMapManager.IsMapStart || CGameTable.ItemData.GetValue(item.m_item_index) is not { } row || !row.IsUseClass())
        {
            return;
        }
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.States.Blocks(row.ItemSubType))
        {
            CNotice.Log(CLocalization.GetValue("msg_state_item_use_block"));
            return;
        }
        if (row is not CGameTable.SItemDataConsumption { Use_Popup_Message: { Length: > 0 } question })
        {
            Use(item, row);
            return;
        }
        CMessageBox.Show(CLocalization.GetValue(question), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Use(item, row);
            }
        });
    }

    /// <summary>Empty when it may be used; else the key of the reason, or a blank where none is given.</summary>
    internal static string Refusal(CNetData.CItemData item, CGameTable.SItemDataConsumption row)
    {
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        return me.m_bLevel < row.m_Use_Level ? "msg_err_item_use_level"
            : CTimeContentManager.s_Instance.IsItemCoolTime(item.m_item_index) ? "msg_cooltiem_not_use"
            : item.m_blLock ? " "
            : HasWindow(row.ItemSubType) ? " "
            : row.ItemSubType switch
            {
                ICT_HP when me.m_nHP >= me.m_Ability.m_nMaxHP => "msg_hp_full",
                ICT_HP when CMapManager.HasInstance && CMapManager.s_Instance.IsNotPotion => " ",
                ICT_SOUL when row is CGameTable.SItemDataConsumptionSpecial soul && CNetData.s_Instance.m_PropertyData.NormalSoul + soul.m_Add_Soul >= SoulLimit => "ERR_MAX_PURI_SOUL",
                ICT_TELEPORT when CMapManager.HasInstance && (CMapManager.s_Instance.IsNotTeleport || CMapManager.s_Instance.IsCrossWorldLobby) => "Text_CantNotUseTeleportItem",
                ICT_TELEPORT_TOWN or ICT_TELEPORT_AGIT when CMapManager.HasInstance && CMapManager.s_Instance.IsNotWarp => "Text_CantNotUseTeleportItem",
                ICT_BUFF when row is CGameTable.SItemDataConsumptionBuff buff && IsBetterBuffOn(buff.m_Buff_Id) => "msg_buff_not_use_hi_grade",
                ICT_SKILLBOOK when row is CGameTable.SItemDataConsumptionSpecial { m_Need_Skill_ID: not 0 } book && !CNetData.s_Instance.m_dicSkillList.ContainsKey(book.m_Need_Skill_ID) => "msg_no_need_skill",
                _ => "",
            };
    }

    /// <summary>Used up in a window of their own: enchanting, restoring, choosing.</summary>
    private static bool HasWindow(EItemSubType type) => type is (>= ICT_ENCHANTSCROLL_WEA_NOR and <= ICT_ENCHANTSCROLL_ACC_MINUS)
        or ICT_ENCHANTSCROLL_SOULSTONE or ICT_RENEWALSCROLL_SOULSTONE or ICT_ENCHANTSCROLL_SOUL or ICT_ENCHANTSCROLL_SPIRIT or ICT_RESET_AP or ICT_ITEM_CHOICE
        or (>= ICT_ENCHANT_WEA_SPECIAL and <= ICT_ENCHANT_ACC_EVENT) or (>= ICT_ENCHANT_WEA_SAFE and <= ICT_RESTORE_CASHITEM_SCROLL)
        or (>= ICT_ENCHANT_ACC_SAFE and <= ICT_ENCHANTSCROLL_RELIC_VIP) or (>= ICT_RESTORE_RELIC_SCROLL and <= ICT_ENCHANT_EXPANSION);

    private static bool IsBetterBuffOn(uint buff) => CGameTable.BuffData.IsKey(buff) && !CTimeContentManager.s_Instance.DicBuff.ContainsKey(buff)
        && CTimeContentManager.s_Instance.IsBuffGroup(CGameTable.BuffData.GetValue(buff).Buff_Group_ID, CGameTable.BuffData.GetValue(buff).Buff_Grade + 1);

    private static void Use(CNetData.CItemData item, CGameTable.SItemData row)
    {
        if (row is not CGameTable.SItemDataConsumption consumed)
        {
            PutOn(item, row);
            return;
        }
        if (Refusal(item, consumed) is { Length: > 0 } reason)
        {
            if (!string.IsNullOrWhiteSpace(reason))
            {
                CNotice.Log(CLocalization.GetValue(reason));
            }
            return;
        }
        if (consumed is CGameTable.SItemDataConsumptionBuff { m_Buff_Id: var buff } && consumed.ItemSubType == ICT_BUFF && CGameTable.BuffData.IsKey(buff))
        {
            CTimeContentManager.s_Instance.AddBuff(buff, CGameTable.BuffData.GetValue(buff).Buff_Time);
        }
        if (consumed is CGameTable.SItemDataConsumptionUICall { m_Pet_Connection: not 0 } call && consumed.ItemSubType == ICT_ORDERSUMMON_PET)
        {
            CNetHandler.s_Instance.cs_pet_summon_req(call.m_Pet_Connection);
            return;
        }
        CNetHandler.s_Instance.cs_item_use_req(item.m_item_uid, 1);
        if (consumed.m_Cool_Time_Value > 0)
        {
            CTimeContentManager.s_Instance.AddItemCoolTime(item.m_item_index, consumed.m_Cool_Time_Value);
        }
    }

    /// <summary>Equipment is put on, or taken off when it is worn.</summary>
    private static void PutOn(CNetData.CItemData item, CGameTable.SItemData row)
    {
        int worn = Array.IndexOf(CNetData.s_Instance.m_MyPlayer.EquipItemList, item.m_item_uid);
        if (!CGameUtility.IsEquipment(item.m_item_index))
        {
            return;
        }
        if (worn >= 0)
        {
            CNetHandler.s_Instance.cs_item_unequip_req(worn);
        }
        else if (row.Equip_Slot is >= 0 and var slot)
        {
            CNetHandler.s_Instance.cs_item_equip_req((int)slot, item.m_item_uid);
        }
    }
}

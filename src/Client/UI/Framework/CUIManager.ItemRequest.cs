namespace Tiv;

/// <summary>The last step of using an item: sends the request, after asking the player how many to use.</summary>
internal sealed partial class CUIManager
{
    private const int SoulLimit = 89001;
    private const float UnpackTime = 0.2f;

    /// <summary>Contents of the box that was just opened, collected until they are shown together. Null when no box is being opened.</summary>
    private List<CGameTable.SDungeonReward_DataItem>? _unpacked;

    /// <summary>A window already shows what the player gains, so the chat needn't say it, too.</summary>
    public bool ShowsGains => _unpacked != null || IsVisible(UI_UID.EventRoulettePopup) || IsVisible(UI_UID.BasketPet);

    private void OnItemUsed((ulong Uid, uint Item) used)
    {
        if (CGameTable.ItemData.GetValue(used.Item) is { ItemSubType: EItemSubType.ICT_BOX_TYPE })
        {
            _unpacked ??= [];
            CancelCalls(ShowUnpacked);
            CallAfter(UnpackTime, ShowUnpacked);
        }
    }

    private void ShowUnpacked()
    {
        if (_unpacked is { Count: > 0 } things)
        {
            if (IsVisible(UI_UID.RewardPopup))
            {
                CallAfter(UnpackTime, ShowUnpacked); // the player still reads what the last box held
                return;
            }
            GetCreateWindow<CUIRewardPopup>()?.Unpack(things);
        }
        _unpacked = null;
    }

    private static void ReqUseItem(CNetData.CItemData item, CGameTable.SItemDataConsumption row, bool quickSlot)
    {
        int amount = quickSlot ? 1 : item.m_cCnt;
        bool box = row.ItemSubType == EItemSubType.ICT_BOX_TYPE;
        if (quickSlot || row is not CGameTable.SItemDataConsumptionSpecial { is_Multi_Use: true } || (amount <= 1 && !box))
        {
            CNetHandler.s_Instance.cs_item_use_req(item.m_item_uid, 1);
        }
        else if (amount <= 1)
        {
            CNetHandler.s_Instance.cs_use_multi_goldbox_req(item.m_item_uid, 1); // with a single box there is no amount to ask for
        }
        else
        {
            AskAmount(item, row, box);
        }
        if (row.m_Cool_Time_Value > 0)
        {
            CTimeContentManager.s_Instance.AddItemCoolTime(item.m_item_index, row.m_Cool_Time_Value);
        }
        if (row.ItemSubType == EItemSubType.ICT_HP)
        {
            CPerformanceChecker.Present?.UpdateMyPlayerUseItem(item.m_item_index);
        }
    }

    /// <summary>How many of these items can be used now. If one is too many, the server refuses them all.</summary>
    private static int OfUse(CGameTable.SItemDataConsumption row, int held) =>
        row is not CGameTable.SItemDataConsumptionSpecial { m_Add_Soul: > 0 and int gain } ? held : Math.Min(held, row.ItemSubType switch
        {
            EItemSubType.ICT_SOUL => (SoulLimit - 1 - CNetData.s_Instance.m_PropertyData.NormalSoul) / gain,
            EItemSubType.ICT_DISSOLVE_CHARGE => CUIAutoDissolveInfo.ChargesThatFit(gain),
            EItemSubType.ICT_Talent => CGameUtility.CheckUseTalentItemCount(row.Index, held, extra: 0).UseItemCount,
            _ => held,
        });

    private static void AskAmount(CNetData.CItemData item, CGameTable.SItemDataConsumption row, bool box)
    {
        if (s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        pad.AttachObject(s_Instance.Node, static () => 0, Most, null, Confirm,
            "msg_err_limitcount_over_itemdelete", "", blMinValueSkip: false, "Text_Inputi_Count");
        pad.SetHolder(Most());

        // if not even one can be used, the request still goes out: the server's answer says why
        long Most() => Math.Max(1, OfUse(row, item.m_cCnt));

        void Confirm(long count)
        {
            if (count <= 0)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_Item_Delete_Not_0"));
                return;
            }
            if (box)
            {
                CNetHandler.s_Instance.cs_use_multi_goldbox_req(item.m_item_uid, (int)count);
            }
            else
            {
                CNetHandler.s_Instance.cs_item_use_req(item.m_item_uid, (int)count);
            }
            pad.Close();
        }
    }

    /// <summary>Puts equipment on, or takes it off if it is worn.</summary>
    private static void PutOn(CNetData.CItemData item, CGameTable.SItemData row)
    {
        int worn = Array.IndexOf(CNetData.s_Instance.m_MyPlayer.EquipItemList, item.m_item_uid);
        if (!CGameUtility.IsEquipment(item.m_item_index))
        {
            LeadElsewhere(item);
        }
        else if (item.m_item_uid != 0 && worn >= 0)
        {
            CNetHandler.s_Instance.cs_item_unequip_req(worn);
        }
        else if (item.m_item_uid != 0 && row.Equip_Slot is >= 0 and var slot)
        {
            CNetHandler.s_Instance.cs_item_equip_req((int)slot, item.m_item_uid);
        }
    }
}

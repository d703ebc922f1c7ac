/*
 * Holds the popups of the collection window and decides which of them a registration needs. For an
 * item, SetItemRegistration checks the bag, the runes and the soul, asks the player, and passes
 * the answer to Register, which sends the request. For cards, OpenMonsterRegistPopup asks and the
 * caller supplies the action to run. The results come back through SetItemCollectAlarm and
 * SetMonsterRegister. The popups share no data here; what they need is passed along in the
 * callbacks.
 */
namespace Tiv;

/// <summary>All popups of the collections: choices, questions and results.</summary>
internal sealed class CUIItemCollectPopup : CUIBase
{
    [Widget] private CUIItemCollectAlarmPopup m_AlarmPopup = null!;
    [Widget] private CUIItemCollectReplacementPopup m_ReplacementPopup = null!;
    [Widget] private CUIMonsterCollectAlarmPopup m_MonsterAlarmPopup = null!;
    [Widget] private CUIMonsterCollectProtectionPopup m_MonsterProtectItemNotEnoughPopup = null!;
    [Widget] private CUIMonsterCollectProtectionNonePopup m_MonsterProtectionNonePopup = null!;
    [Widget] private CUIMonsterCollectMultipleRegistResultPopup m_MultipleRegistResultPopup = null!;

    /// <summary>
    /// Also run when the window changes its page and after a registration is sent. The result of
    /// registering many cards isn't in the list, so it is left as it is.
    /// </summary>
    public void InitPopup()
    {
        ReadOnlySpan<CUIBase> popups =
            [m_AlarmPopup, m_ReplacementPopup, m_MonsterAlarmPopup, m_MonsterProtectItemNotEnoughPopup, m_MonsterProtectionNonePopup];
        foreach (CUIBase popup in popups)
        {
            popup.ACTIVE = false;
        }
    }

    public bool IsEscape()
    {
        // The order decides which popup closes first, and one call closes one popup.
        // CUIItemCollect.Escape goes on to the search and the window only if this returns false.
        // The two alarm popups aren't listed, so they don't use up an Escape.
        CUIBase[] popups =
            [m_MonsterProtectionNonePopup, m_MonsterProtectItemNotEnoughPopup, m_MultipleRegistResultPopup, m_ReplacementPopup];
        CUIBase? top = Array.Find(popups, static popup => popup.ACTIVE);
        if (top != null)
        {
            top.ACTIVE = false;
        }
        return top != null;
    }

    public void SetItemCollectAlarm(CGameTable.SItemCollection row)
    {
        m_AlarmPopup.SetAlarmText("", CGameUtility.EffectListtoString(row.ListTableEffectData, "\n"));
        CGameTable.SRewardTypeItem reward = row.RewardItem;
        // A row without a reward has a count of 0 and gets the plain notice.
        string gained = reward.ItemCount > 0 ? " " + Propert.Counted(reward.RewardType, reward.ItemIndex, reward.ItemCount) : "";
        CNotice.Show(CLocalization.GetValue("Text_ItemCollect_Notice") + gained);
    }

    public void SetItemCollectReplacement(CUIItemCollectViewItemData collection, int place) =>
        m_ReplacementPopup.SetItemCollectReplacement(collection, place);

    /// <summary>Registers an item. Its runes have to be taken out first, and an item with a soul is asked for separately.</summary>
    public void SetItemRegistration(CUIItemCollectReplacementData candidate)
    {
        // The candidate was chosen earlier, and the item may have left the bag since then, so the
        // uid is looked up again.
        if (candidate.Item is not { } item || !CNetData.s_Instance.m_dicInvenItem.ContainsKey(item.m_item_uid))
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CollectGone"));
            return;
        }
        if (CGameUtility.HasRuneInEquipment(item))
        {
            // This only offers to take the runes out. The registration ends here, and the player
            // has to start it again afterwards.
            RuneUIUtility.ShowExportingMessage(() => CNetHandler.s_Instance.cs_rune_unequip_all_req(item.m_item_uid));
        }
        else if (item.m_bSoulEnchant == 0)
        {
            // There is no cost in pins for items, hence the null.
            m_MonsterProtectionNonePopup.Open(Question(candidate, item), null, IsDear(item), () => Register(candidate, item));
        }
        else
        {
            string question = CLocalization.GetValue("Text_ItemCollection_ChangeMaterial_SoulEnchant");
            CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Register(candidate, item);
                }
            });
        }
    }

    /// <param name="dear">True if a better effect may be lost.</param>
    public void OpenMonsterRegistPopup(string question, CUIMonsterCollectProtectionNonePopup.Cost cost, bool dear, Action register)
    {
        // With 3 pins needed and 2 owned, only the shortage is shown and register is never called.
        // With exactly 3 the question opens.
        if (cost.Pins > cost.OwnPins)
        {
            m_MonsterProtectItemNotEnoughPopup.ACTIVE = true;
        }
        else
        {
            m_MonsterProtectionNonePopup.Open(question, cost, dear, register);
        }
    }

    public void SetMonsterRegister(CNetHandler.CardsRegistered cards)
    {
        // Many decides, not the length of the list. Without it, a list that doesn't have exactly
        // one card shows nothing.
        if (cards.Many)
        {
            m_MultipleRegistResultPopup.InitResult(cards.Results);
        }
        else if (cards.Results is [var card])
        {
            m_MonsterAlarmPopup.SetAlarmText(card, cards.Protected);
        }
    }

    /// <summary>
    /// True for an enchanted item of whatever grade, and for rare grades upwards. If the row is
    /// missing, the comparison with null is false.
    /// </summary>
    private static bool IsDear(CNetData.CItemData item) =>
        item.m_cPower > 0 || CGameTable.ItemData.GetValue(item.m_item_index)?.m_Grade >= EItemGrade.IG_RARE;

    private static string Question(CUIItemCollectReplacementData candidate, CNetData.CItemData item)
    {
        CGameTable.SItemData row = CGameTable.ItemData.GetValue(item.m_item_index)!;
        // At level 0 this stays empty, so that no +0 appears. At 5 it is +5 in the colour of the
        // grade, with a space before the name.
        string level = item.m_cPower == 0
            ? ""
            : $"<color=#{CGameUtility.GetItemGradeNameColor(row.m_Item_Type, row.Grade, row.Equip_Slot)}>+{item.m_cPower}</color> ";
        // Equipment is asked for by level and name, other items by name and quantity, unless they
        // are enchanted.
        return CGameUtility.IsEquipment(row.m_Index) || item.m_cPower > 0 // other items have no level
            ? CLocalization.Format("Text_ItemCollect_RegisterText", level + row.Name)
            : CLocalization.Format("Text_ItemCollect_RegisterText_02", "", row.Name, candidate.ItemQuantity);
    }

    private void Register(CUIItemCollectReplacementData candidate, CNetData.CItemData item)
    {
        CNetHandler.s_Instance.cs_item_collection_regist_req(candidate.CollectIndex, item.m_item_uid,
            candidate.ItemGroup, candidate.ItemNumber);
        // The popups are hidden first. Escape then goes straight to the open view, not through the
        // window's own Escape, which would try the popups and the search before it.
        InitPopup();
        Node.GetAbove<CUIItemCollect>()!.SelectView?.Escape();
    }
}

using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>The text across a selected slot, which says what the next tap does. It depends on the window.</summary>
internal partial class CUIItemSlot
{
    private const int Minute = 60;
    private const int SecondView = 2;

    /// <summary>Allows two quick taps where nothing can be lost by them: to put on equipment, or to choose two items of a stack for sale.</summary>
    public override bool Quick => EventReceiver?.UID switch
    {
        UI_UID.Equip => CGameUtility.IsEquipment(ItemIndex),
        UI_UID.Shop_Npc => SlotEventType == EvT_Inventory,
        _ => false,
    };

    public bool IsSelect() => m_imgSelected.Node.ActiveSelf;

    public virtual void SetSelect(bool _blSelect)
    {
        m_imgSelected.Node.ActiveSelf = _blSelect;
        string? text = _blSelect && EventReceiver is { } window ? SelectText(window) : null;
        ShowSelectText(text is { Length: > 0 } ? CLocalization.GetValue(text) : text);
    }

    /// <summary>Updates the text. If the item is cooling down for more than a minute, the remaining time is shown instead.</summary>
    public void UpdateSelectText()
    {
        if (CoolTime > Minute)
        {
            ShowSelectText(CLocalization.Format("Text_TimeLeft", StringHelper.TimeFormat(CoolTime)));
        }
        else
        {
            SetSelect(true);
        }
    }

    /// <summary>Shows a text across the slot; null hides it.</summary>
    private void ShowSelectText(string? text)
    {
        m_txtSelect.Text = text ?? "";
        m_txtSelect.Node.ActiveSelf = text != null;
        Show(m_goSelectText, text is { Length: > 0 });
    }

    /// <summary>Key of the text; null in windows that need none.</summary>
    private string? SelectText(CUIWindow window)
    {
        EventType type = SlotEventType;
        return window.UID switch
        {
            UI_UID.Equip when CGameUtility.IsSoulStone(ItemIndex) => "Text_SoulStone_Management_In_Inven",
            UI_UID.Equip => TextWhereWorn(),
            UI_UID.Dissolve when type is EvT_Inventory or Evt_Dissolve_Rune =>
                CGameTable.ItemData.GetValue(ItemIndex) is { Dissolve_Check: true } ? "Text_PutBack" : "Text_Dissolve_DisableDissolve",
            UI_UID.RuneWindow when type == Evt_RuneWindow_Rune =>
                window is CUIGroupWindow { SelectViewID: 1 } ? "Text_Rune_Equip" : "Text_Selected",
            UI_UID.ItemCompose or UI_UID.Force => "Text_PutBack",
            UI_UID.Enchant when type == EvT_Inventory => "Text_PutBack",
            UI_UID.ItemChoiceWindow or UI_UID.RuneWindow or UI_UID.Shop_Npc when type == EvT_Inventory => "Text_Selected",
            _ when window is CUIGroupView { GroupViewID: SecondView } && type == EvT_Inventory => "Text_Selected",
            _ => null,
        };
    }

    private string TextWhereWorn()
    {
        if (CGameTable.ItemData.GetValue(ItemIndex) is not { } row)
        {
            return "";
        }
        bool equipment = CGameUtility.IsEquipment(ItemIndex);
        if (!row.IsUseClass())
        {
            return equipment ? "Text_DisableEquip" : "Text_DisableUse";
        }
        return ItemData is { } item && CNetData.s_Instance.m_MyPlayer.EquipItem.ContainsKey(item.m_item_uid) ? "Text_Unequip"
            : equipment ? "Text_Equip"
            : (CGameUtility.IsConsumption(ItemIndex) || CUIInven.GrowsWith(ItemIndex)) && ItemData is not { m_blLock: true }
                && row.ItemSubType is not (EItemSubType.ICT_RESET_AP or EItemSubType.ICT_TICKET or EItemSubType.ICT_SOULIMRPINT_RESET)
                    ? "Text_Use"
            : SlotEventType == Evt_RuneWindow_Rune ? "Text_Rune_Management_In_Item1"
            : "";
    }
}

/*
 * Turns touches into a selection and then into equip requests. EmblemSlotClick calls Select, which
 * fills the popup; a second touch or a popup button leads to SetEquipEmblem or SetUnequipEmblem.
 * These send requests and don't change the slots themselves, which RefreshList draws from the
 * player's data. If no slot is free, m_TempEmblemData holds the emblem until Replace sends it for
 * the chosen slot, and SetEquipCancel ends the wait.
 */
namespace Tiv;

/// <summary>All emblems of the game. The first touch shows an emblem, the second equips or unequips it.</summary>
internal sealed class CUIEmblemMainView : EmblemListPage
{
    /// <summary>
    /// NoPlace must equal what FindIndex returns when nothing is found. Refused differs from it, so
    /// that a refused emblem doesn't start the wait for a slot.
    /// </summary>
    private const int NoPlace = -1, Refused = -2;

    /// <summary>The slots of the emblems that are equipped.</summary>
    [Widget] private List<CUIEmblemSlot> m_EquipEmblemSlot = [];
    [Widget] private CUIEmblemItemInfoPopup m_EmblemItemInfoPopup = null!;
    [Widget] private Label m_Text_Buff = null!;
    [Widget] private Node m_Obj_EmptyBuff = null!;

    /// <summary>An emblem that waits for the player to choose its slot, because all slots are taken.</summary>
    private CNetData.CEmblemData? m_TempEmblemData;
    /// <summary>
    /// The selected emblem, or 0 for none.
    /// </summary>
    private uint _selected;

    private static int Set => Data.m_MyPlayer.m_nSelectPartSet;

    public override void Open()
    {
        // Cleared first, because RefreshList would select the old emblem again.
        _selected = 0;
        base.Open();
        CNetHandler.s_Instance.cs_emblem_info_req();
        CNetHandler.s_Instance.cs_emblem_slot_info_req();
    }

    public override void RefreshList()
    {
        // Kept aside, because closing the popup calls SetEquipCancel, which sets _selected to 0.
        uint selected = _selected;
        m_EmblemItemInfoPopup.Close();
        for (int place = 0; place < m_EquipEmblemSlot.Count; place++)
        {
            // A place without an emblem gives null, which leaves an empty card.
            m_EquipEmblemSlot[place].SetData_Card(CUIEmblemSlot.SlotType.Equip, Data.EquipEmblem.GetValueOrDefault(place));
        }
        // Owned emblems come first. The separate test for ET_Equipped puts these ahead of the
        // other equip states, whatever the order of the enum values.
        ShowCards(CUIEmblemSlot.SlotType.MainList, CGameTable.EmblemData.GetKeyList().Select(Any).Where(emblem => IsShown(emblem.Grade))
            .OrderByDescending(static emblem => emblem.Have)
            .ThenByDescending(static emblem => emblem.Equip == EEquipType.ET_Equipped)
            .ThenByDescending(static emblem => emblem.Equip)
            .ThenByDescending(static emblem => (emblem.Grade, emblem.Level, emblem.EmblemID)));
        List<uint> effects = Data.GetEmblemEquipBuff();
        m_Text_Buff.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_Obj_EmptyBuff.ActiveSelf = effects.Count == 0;
        if (selected != 0)
        {
            Select(selected);
        }
    }

    public override void EmblemSlotClick(CUIEmblemSlot slot)
    {
        // Not null here, since a card without player data doesn't pass its touch on.
        CNetData.CEmblemData data = slot.GetSlotData!;
        if (slot.Type == CUIEmblemSlot.SlotType.Equip && (int)Window.SelectCategory != data.Grade)
        {
            // Select needs a card in the list, so the list has to show the grade of the equipped
            // emblem first.
            Window.ChangeCategory((EEmblemGrade)data.Grade);
        }
        if (_selected != data.EmblemID)
        {
            Select(data.EmblemID);
        }
        else if (IsWorn(data.EmblemID))
        {
            SetUnequipEmblem(data.EmblemID);
        }
        else
        {
            SetEquipEmblem(data);
        }
    }

    public bool IsWorn(uint emblem) => m_EquipEmblemSlot.Exists(place => place.Emblem == emblem);

    /// <summary>Equips the emblem in the first free slot, or asks which emblem it shall replace.</summary>
    public void SetEquipEmblem(CNetData.CEmblemData data)
    {
        // The group is checked before a free slot is sought, so a second emblem of a group is
        // refused even if there is room.
        int place = !data.Have || !CheckEquipGroupCheck(data)
            ? Refused
            : m_EquipEmblemSlot.FindIndex(static place => place.GetSlotData == null);
        if (place >= 0)
        {
            CNetHandler.s_Instance.cs_emblem_item_equip_req(Set, place, data.EmblemID);
        }
        else if (place == NoPlace)
        {
            m_TempEmblemData = data;
            m_EquipEmblemSlot.ForEach(static place => place.SetSelectEquipSlot(true));
            m_EmblemItemInfoPopup.SetEquipCancelButton(true);
        }
    }

    public void SetUnequipEmblem(uint emblem)
    {
        if (m_EquipEmblemSlot.FindIndex(place => place.Emblem == emblem) is >= 0 and var place)
        {
            // Sends 0 in place of an emblem to empty the slot. For an emblem that isn't equipped,
            // nothing is sent.
            CNetHandler.s_Instance.cs_emblem_item_equip_req(Set, place, 0);
        }
    }

    /// <summary>Ends the selection, and the wait for a slot.</summary>
    public void SetEquipCancel()
    {
        m_TempEmblemData = null;
        m_EquipEmblemSlot.ForEach(static place => place.SetSelectEquipSlot(false));
        Card(_selected)?.SelectSlot(false);
        _selected = 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int place = 0; place < m_EquipEmblemSlot.Count; place++)
        {
            // Each handler needs its own copy. The loop variable is shared, so all handlers would
            // otherwise see its value after the loop.
            int chosen = place;
            m_EquipEmblemSlot[place].PlaceChosen.Add(() => Replace(chosen));
        }
    }

    /// <summary>The player's emblem, or one without level and copies if the player doesn't own it.</summary>
    private static CNetData.CEmblemData Any(uint emblem)
    {
        if (Own(emblem) is { } own)
        {
            return own;
        }
        var other = new CNetData.CEmblemData();
        other.SetData(emblem, 0, 0);
        return other;
    }

    private void Select(uint emblem)
    {
        // The old mark goes first. If the new emblem has no card in the list, nothing stays
        // selected and the popup isn't filled.
        Card(_selected)?.SelectSlot(false);
        _selected = 0;
        if (Card(emblem) is { } card)
        {
            _selected = emblem;
            card.SelectSlot(true);
            m_EmblemItemInfoPopup.SetData(card.GetSlotData!, IsWorn(emblem));
        }
    }

    /// <summary>Refuses a second emblem of the same group. The emblem that would be replaced counts as well.</summary>
    private bool CheckEquipGroupCheck(CNetData.CEmblemData data)
    {
        // Empty slots give null, which matches no group.
        bool may = !m_EquipEmblemSlot.Exists(place => place.GetSlotData?.m_TableData.Emblem_GroupID == data.m_TableData.Emblem_GroupID);
        if (!may)
        {
            CNotice.Refuse(CLocalization.GetValue("Emblem_EQUIP_UNABLE"));
        }
        return may;
    }

    private void Replace(int place)
    {
        // The group is checked again, as the slots may have changed during the wait. The emblem
        // goes on waiting after the request, until SetEquipCancel runs.
        if (m_TempEmblemData is { } waiting && CheckEquipGroupCheck(waiting))
        {
            CNetHandler.s_Instance.cs_emblem_item_equip_req(Set, place, waiting.EmblemID);
        }
    }
}

/*
 * Lists the pieces of the set an item belongs to and the bonuses for wearing several of them.
 * SetData finds the set's group, resets two counters and has ShowPieces pass each piece to
 * SetItemInfo, which fills one label and counts the piece if it is worn. Only then does Bonuses
 * compare that count with the amount each bonus needs, so the pieces must be done first.
 */
using static Tiv.EItemType;

namespace Tiv;

/// <summary>Shows the items of a set, and the effects of wearing several of them.</summary>
internal sealed class CUIItemInfoSetItem : CUIBase
{
    private const string Missing = "646464";

    [Widget] private Button m_btnClose = null!;
    [Widget] private Label m_Text_ItemName = null!;
    [Widget] private Label m_Text_SetInfo = null!;

    /// <summary>One line for each piece of the set. Some pieces can be either of two items.</summary>
    [Widget] private Label[] m_Text_SetItem = [];
    /// <summary>
    /// How many of the listed pieces are worn. Valid for Bonuses only after ShowPieces has run.
    /// </summary>
    private int m_EquipCount;
    /// <summary>
    /// Also the index of the next free label.
    /// </summary>
    private int m_SetItemCount;

    public void SetData(CGameTable.SItemData? itemTableData)
    {
        // Group 0 means no set. A null row and item types not named here end up there.
        uint group = itemTableData switch
        {
            CGameTable.SItemDataEquip { m_Item_Type: IT_ARMOR } armour => armour.m_Set_Group_Id,
            CGameTable.SItemDataAccessory { m_Item_Type: IT_ACCESSORY or IT_RELIC } accessory => accessory.m_Set_Group_Id,
            _ => 0,
        };
        ACTIVE = itemTableData != null;
        (m_EquipCount, m_SetItemCount) = (0, 0);
        m_Text_ItemName.Text = CLocalization.GetValue("Text_Set_Info");
        // Hides the lines of the last set, which may have had more pieces than this one.
        Array.ForEach(m_Text_SetItem, static label => label.Node.ActiveSelf = false);
        if (group != 0)
        {
            ShowPieces(group);
        }
        m_Text_SetInfo.Text = group == 0 ? "" : Bonuses(group);
    }

    public void SetItemInfo(uint baseKey, uint subKey)
    {
        // A piece for which no label is left is skipped entirely, so it isn't counted as worn
        // either.
        if (m_SetItemCount >= m_Text_SetItem.Length)
        {
            return;
        }
        // Wearing either of the two items fulfils the piece, and wearing both still counts once.
        // Index 0 is excluded, so an empty place can't match a piece whose second key is 0.
        bool worn = CNetData.s_Instance.m_MyPlayer.EquipItem.Values
            .Any(item => item.m_item_index != 0 && (item.m_item_index == baseKey || item.m_item_index == subKey));
        m_EquipCount += worn ? 1 : 0;
        // A key without a table row drops out, so a piece with one item shows its name without the
        // slash.
        string names = string.Join(" / ",
            new[] { baseKey, subKey }.Select(CGameTable.ItemData.GetValue).OfType<CGameTable.SItemData>().Select(static row => row.m_Name));
        Label label = m_Text_SetItem[m_SetItemCount++];
        label.Text = names.Length == 0 ? "" : $"<color=#{(worn ? "A62EB7" : Missing)}>{names}</color>";
        label.Node.ActiveSelf = true;
    }

    protected override void OnCreate() => m_btnClose.Clicked.Add(() => ACTIVE = false);

    private void ShowPieces(uint group)
    {
        // Goes through the whole table, because a group may be spread over several rows.
        for (int i = 0; i < CGameTable.ItemSetGroup.Count; i++)
        {
            if (CGameTable.ItemSetGroup.GetData(i) is { } row && row.m_Set_Group_Id == group)
            {
                // Only a pair with both keys 0 is unused; (5, 0) is a piece with one item.
                foreach ((uint first, uint second) in row.Pieces.Where(static piece => piece != (0, 0)))
                {
                    SetItemInfo(first, second);
                }
            }
        }
    }

    private string Bonuses(uint group)
    {
        List<string> lines = [];
        for (int i = 0; i < CGameTable.ItemSet.Count; i++)
        {
            if (CGameTable.ItemSet.GetData(i) is not { } row || row.m_Set_Group_Id != group)
            {
                continue;
            }
            // With 3 pieces worn, the bonuses for 2 and 3 are lit and one for 5 stays grey.
            bool works = m_EquipCount >= row.m_Set_Equip_Amount;
            string title = CLocalization.Format("Text_ItemInfo_Setitem_Count", row.m_Set_Equip_Amount);
            lines.Add($"<color=#{(works ? "FFE91C" : Missing)}>{title}</color>");
            lines.AddRange(CGameUtility.EffectRows(row.Effects)
                .Select(effect => $"<color=#{(works ? "FFFFFF" : Missing)}>{CGameUtility.OptionLine(effect)}</color>"));
            // Leaves a gap between bonuses; TrimEnd removes the one after the last.
            lines.Add("");
        }
        return string.Join('\n', lines).TrimEnd();
    }
}

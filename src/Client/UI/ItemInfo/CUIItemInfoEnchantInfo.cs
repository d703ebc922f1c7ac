namespace Tiv;

/// <summary>What each enchant level of an item gives, and up to which one nothing can go wrong.</summary>
internal sealed class CUIItemInfoEnchantInfo : CUIBase
{
    private const int Levels = 20;

    [Widget] private Label m_txtTitle = null!;
    [Widget] private CUIItemInfoAbilitySlot m_pfSlot = null!;
    [Widget] private ScrollArea m_scrollRect = null!;

    public void SetEnchantInfo(bool blActive, uint nItemIndex)
    {
        ACTIVE = blActive;
        if (!blActive)
        {
            return;
        }
        ClearEnchantInfo();
        (uint options, uint chances) = CGameTable.ItemData.GetValue(nItemIndex) switch
        {
            CGameTable.SItemDataEquip equip => (equip.m_Enchant_Data_Group_Id, equip.m_Enchant_Normal_Group_ID),
            CGameTable.SItemDataAccessory accessory => (accessory.m_Enchant_Data_Group_Id, accessory.m_Enchant_Normal_Group_ID),
            _ => (0u, 0u),
        };
        for (int level = 1; level <= Levels; level++)
        {
            string gives = string.Join('\n', CGameUtility.EffectRows(CGameTable.ItemEnchantData.GetValue(options, level)?.EffectID).Select(CGameUtility.OptionLine));
            CUIUtile.GetPool(m_scrollRect.Content.Node, m_pfSlot).SetAbilitySlot(CLocalization.Format("Text_EnchantInfoSlotTitle", level), gives);
        }
        int risky = Enumerable.Range(1, Levels).FirstOrDefault(level => CGameTable.ItemEnchant.GetValue(chances, level) is { Failed_Prob: > 0 });
        m_txtTitle.Text = CLocalization.Format("Text_EnchantInfoTitle", Math.Max(0, risky - 1));
        m_scrollRect.Place = Vector2.One;
    }

    public void ClearEnchantInfo()
    {
        Node rows = m_scrollRect.Content.Node;
        for (int i = 0; i < rows.ChildCount; i++)
        {
            rows.Child(i).ActiveSelf = false;
        }
        m_txtTitle.Text = CLocalization.Format("Text_EnchantInfoTitle", 0);
    }
}

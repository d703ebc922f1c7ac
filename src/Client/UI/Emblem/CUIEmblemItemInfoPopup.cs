/*
 * Shows the emblem that CUIEmblemMainView hands to SetData, and passes equipping, unequipping and
 * cancelling back to that view. The level looked at changes only for display: SetData and both
 * arrow buttons go through Preview, which limits it and redraws text and arrows. Close also ends
 * the selection in the view, so the popup and the selected card go together.
 */
namespace Tiv;

/// <summary>The effects of an emblem at its own and at any other level, and buttons for what can be done with it.</summary>
internal sealed class CUIEmblemItemInfoPopup : CUIBase
{
    [Widget] private CUIEmblemSlot m_EmblemSlot = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_Level = null!;
    [Widget] private Label m_Text_Buff = null!;
    [Widget] private UIButton m_Btn_Left = null!;
    [Widget] private UIButton m_Btn_Right = null!;
    [Widget] private UIButton m_Btn_Equip = null!;
    [Widget] private UIButton m_Btn_Unequip = null!;
    [Widget] private UIButton m_Btn_Cancel = null!;
    [Widget] private UIButton m_Btn_Enchant = null!;
    private CNetData.CEmblemData m_EmblemData = null!;
    /// <summary>
    /// The level looked at, which may differ from the emblem's own level.
    /// </summary>
    private int m_nTempLevel;

    /// <summary>The emblem shown last and its own level. As long as both stay the same, the level that the player is looking at is kept.</summary>
    private (uint Emblem, int Level) _shown;

    private CUIEmblemMainView View => Node.GetAbove<CUIEmblemMainView>()!;

    public void SetData(CNetData.CEmblemData data, bool worn)
    {
        ACTIVE = true;
        m_EmblemData = data;
        // Level 0 leaves the level off the card. This overload stores no player data in the card,
        // so touching it does nothing.
        m_EmblemSlot.SetData_Card(CUIEmblemSlot.SlotType.EnchantSlot, data.m_TableData, 0, newEmblem: false);
        m_Text_Name.Text = data.Name;
        m_Btn_Equip.Node.ActiveSelf = !worn;
        m_Btn_Unequip.Node.ActiveSelf = worn;
        SetEquipCancelButton(false);
        CGameUtility.SetButtonActive(m_Btn_Equip, Needs.That(data.Have, "ERR_NO_ITEM"));
        // A missing emblem is reported before the highest level is checked.
        CGameUtility.SetButtonActive(m_Btn_Enchant,
            Needs.That(data.Have, "ERR_NO_ITEM")
            ?? Needs.That(data.Level < data.m_TableData.MaxLevel, "ERR_EMBLEM_MAX_LEVEL"));
        if (_shown != (data.EmblemID, data.Level)) // otherwise only the list was drawn anew
        {
            _shown = (data.EmblemID, data.Level);
            m_nTempLevel = data.Level;
        }
        Preview(m_nTempLevel);
    }

    public void SetEquipCancelButton(bool state) => m_Btn_Cancel.Node.ActiveSelf = state;

    public void Close()
    {
        // _shown is kept here, because the view closes and refills the popup whenever it redraws
        // its list.
        ACTIVE = false;
        View.SetEquipCancel();
    }

    protected override void OnCreate()
    {
        m_Btn_Left.Clicked.Add(() => Preview(m_nTempLevel - 1));
        m_Btn_Right.Clicked.Add(() => Preview(m_nTempLevel + 1));
        m_Btn_Equip.Clicked.Add(() => View.SetEquipEmblem(m_EmblemData));
        m_Btn_Unequip.Clicked.Add(() => View.SetUnequipEmblem(m_EmblemData.EmblemID));
        m_Btn_Cancel.Clicked.Add(() =>
        {
            // Forgets the emblem, so that the next SetData starts at its own level again.
            _shown = default;
            Close();
        });
        m_Btn_Enchant.Clicked.Add(GoToEnchant);
    }

    private void Preview(int level)
    {
        CGameTable.SEmblemData row = m_EmblemData.m_TableData;
        // An emblem that isn't owned has level 0 and is shown at level 1. MaxLevel must be at
        // least 1, or Clamp throws.
        m_nTempLevel = Math.Clamp(level, 1, row.MaxLevel);
        m_Text_Level.Text = StringHelper.Level(m_nTempLevel);
        m_Text_Buff.Text = CGameUtility.AddEffectOptionListtoString(EmblemPage.Effects(row, m_nTempLevel), "\n", floatConvert: false);
        CGameUtility.SetButtonActive(m_Btn_Left, Needs.Less(m_nTempLevel > 1));
        CGameUtility.SetButtonActive(m_Btn_Right, Needs.More(m_nTempLevel < row.MaxLevel));
    }

    private void GoToEnchant()
    {
        CUIEmblem window = Node.GetAbove<CUIEmblem>()!;
        // Read before the tab changes, so that Choose gets the emblem shown at the time of the
        // click.
        uint emblem = m_EmblemData.EmblemID;
        window.OpenView((int)CUIEmblem.EEmblemWindowTab.Enchant);
        (window.SelectView as CUIEmblemEnchantView)?.Choose(emblem);
    }
}

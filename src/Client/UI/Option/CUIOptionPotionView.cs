namespace Tiv;

/// <summary>The page that decides at which health each kind of potion is drunk. It has one row for each kind in the game.</summary>
internal sealed class CUIOptionPotionView : CUIGroupView
{
    [Widget] private CUIUseSliderForm[] m_aryPotion = [];

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int kind = 0; kind < m_aryPotion.Length; kind++)
        {
            CGameTable.SItemData? potion = CGameTable.ItemData.GetValue(CGameTable.GameConfig.HP_POTION_AUTO_INDEX[kind]);
            m_aryPotion[kind].ACTIVE = potion != null;
            m_aryPotion[kind].Caption = CLocalization.Format("Opt_Hunting_PotionBelow", potion?.m_Name ?? "");
        }
    }
}

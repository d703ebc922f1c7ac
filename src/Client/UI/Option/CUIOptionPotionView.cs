namespace Tiv;

/// <summary>Below which health each kind of potion is drunk. There are as many rows as the game has kinds.</summary>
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

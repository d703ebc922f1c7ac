/*
 * Offers two ways to pay for the reset of an imprint: an item or diamonds. SetData stores the
 * imprint and shows the popup, OnDraw fills in prices and button states, and Reset sends the
 * request. The imprint must have a Last step, since the prices are read from it; the window checks
 * this before it calls SetData. The popup doesn't wait for the answer, which the window hears and
 * announces.
 */
namespace Tiv;

/// <summary>Resets an imprint and returns its points, for brooms or diamonds.</summary>
internal sealed class CUISoulImprintResetPopup : CUIBase
{
    [Widget] private Label m_Text_Desc = null!;
    [Widget] private Label m_Text_Item = null!;
    [Widget] private Label m_Text_Cash = null!;
    [Widget] private Picture m_Icon_Item = null!;
    [Widget] private Button m_Btn_Item = null!;
    [Widget] private Button m_Btn_Cash = null!;
    [Widget] private Button m_Btn_Close = null!;
    private ImprintGauge _imprint = null!;

    private static uint Broom => CGameTable.SoulImprintConfig.SoulImprintResetItem;

    public void SetData(ImprintGauge imprint)
    {
        _imprint = imprint;
        ACTIVE = true;
    }

    protected override void OnDraw()
    {
        CGameTable.SPointConsumptionData cost = _imprint.Last!;
        m_Text_Desc.Text = CLocalization.Format("SoulImprint_ResetMessage", _imprint.Name, _imprint.Points);
        m_Text_Item.Text = StringHelper.GroupSeparator(cost.Reset_Item_Count);
        m_Text_Cash.Text = StringHelper.GroupSeparator(cost.Reset_Cash_Value);
        m_Icon_Item.Sprite = CSpriteAtlas.GetItemSprite(CGameTable.ItemData.GetValue(Broom)?.m_Icon_Img ?? "");
        // The two buttons are judged separately, so either way of paying is enough. Owning exactly
        // the price counts: 5 items for a price of 5 leave the button usable.
        CGameUtility.SetButtonActive(m_Btn_Item, Needs.Materials(CNetData.s_Instance.GetItemTotleCount(Broom) >= cost.Reset_Item_Count));
        CGameUtility.SetButtonActive(m_Btn_Cash, Needs.Diamonds(CNetData.s_Instance.m_PropertyData.Dia >= cost.Reset_Cash_Value));
    }

    protected override void OnCreate()
    {
        m_Btn_Close.Clicked.Add(() => ACTIVE = false);
        m_Btn_Item.Clicked.Add(() => Reset(diamonds: false));
        m_Btn_Cash.Clicked.Add(() => Reset(diamonds: true));
    }

    private void Reset(bool diamonds)
    {
        // Closes before the request goes out, so a second click can't send another one.
        ACTIVE = false;
        CNetHandler.s_Instance.cs_soul_imprint_reset_req(_imprint.Row.Index, diamonds);
    }
}

/*
 * Shows the price of a gift to the stone boat and sends the gift on confirmation. SetRewardUI
 * stores the data and sets the currency of the purse, OnDraw shows the price, and the OK button
 * passes the gift to RewardNpcHelper.
 */
namespace Tiv;

/// <summary>Asks whether to give something to the stone boat.</summary>
[Window(UI_UID.RewardNpcStatuePopup, "UI/RewardNpcStatuePopup", Layer.Popup)]
internal sealed class CUIRewardNpcStatuePopup : CUIPopup
{
    [Widget] private UIPropertyView m_uiPropertyView = null!;
    [Widget] private PropertyComponent _purse = null!;
    [Widget] private UIButton m_OKButton = null!;
    [Widget] private UIButton m_CancelButton = null!;
    private CNetHandler.RewardNpcInfo _info;

    public void SetRewardUI(CNetHandler.RewardNpcInfo info)
    {
        _info = info;
        if (CGameTable.NpcReward.TryGet((uint)info.BatchIndex, out var row))
        {
            _purse.SetProperty((EPropertType)row.Req_Money_Type);
        }
    }

    protected override void OnDraw()
    {
        // An unknown index leaves the price as it was.
        if (CGameTable.NpcReward.TryGet((uint)_info.BatchIndex, out var row))
        {
            m_uiPropertyView.SetProperty((EPropertType)row.Req_Money_Type, row.Req_Cost, check: true);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_CancelButton.Clicked.Add(OnCloseButton);
        m_OKButton.Clicked.Add(() =>
        {
            // Level and money are checked in Give, which shows the refusal itself, so the window
            // can close without waiting for a result.
            RewardNpcHelper.Give(_info.BatchIndex, ERewardNpcSubType.RNST_LV100_ANNIVERSARY_STATUE);
            Close();
        });
    }
}

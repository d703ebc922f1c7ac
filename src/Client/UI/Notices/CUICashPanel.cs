namespace Tiv;

/// <summary>The way back to how many diamonds were taken back and are owed.</summary>
[Window(UI_UID.CashPanel, "UI/CashPanel", Layer.Popup)]
internal sealed class CUICashPanel : CUIPopup
{
    [Widget] private UIButton btnCashBoardAlert = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        btnCashBoardAlert.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow<CUICashWithDrawPopup>());
    }
}

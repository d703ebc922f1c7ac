namespace Tiv;

/// <summary>A panel with a button that shows again how many diamonds were withdrawn and are owed.</summary>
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

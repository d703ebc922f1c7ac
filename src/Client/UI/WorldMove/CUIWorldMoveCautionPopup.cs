namespace Tiv;

/// <summary>Explains what a move to another world means. Players have to agree before they can go on.</summary>
[Window(UI_UID.WorldMoveCautionPopup, "UI/SeverMovePopup_01", Layer.Popup)]
internal sealed class CUIWorldMoveCautionPopup : CUIPopup
{
    [Widget] private Toggle tgAgree = null!;
    [Widget] private Button btnNext = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        tgAgree.Changed.Add(on => CGameUtility.SetButtonActive(btnNext, Needs.Consent(on)));
        btnNext.Clicked.Add(() =>
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.WorldMoveSelectPopup);
            Close();
        });
    }

    protected override void OnVisible(bool visible)
    {
        tgAgree.SetQuietly(false);
        CGameUtility.SetButtonActive(btnNext, Needs.Consent(false));
    }
}

namespace Tiv;

/// <summary>Shows the class that the character will get, and leads to the purchase.</summary>
[Window(UI_UID.ClassChangeInfoPopup, "UI/ClassChangeInfoPopup", Layer.Popup)]
internal sealed class CUIClassChangeInfoPopup : CUIPopup
{
    [Widget] private Label m_txtClassName = null!;
    [Widget] private Picture _face = null!;
    [Widget] private Node m_checkOn = null!;
    [Widget] private Node m_checkOff = null!;
    [Widget] private Button m_btnChange = null!;
    [Widget] private Button m_btnConfirm = null!;
    [Widget] private Button m_btnExit = null!;
    private CGameTable.SStoreBase? m_SlotData;
    private EPlayerClass m_SelectedClass;
    private int m_nSelectedHair;

    private static EPlayerClass MyClass => (EPlayerClass)CNetData.s_Instance.m_MyPlayer.m_bClass;

    /// <summary>Opens the popup if the player can pay and the character is in a town; otherwise says why not.</summary>
    public static void Offer(CGameTable.SStoreBase goods)
    {
        if (WorldMoveManager.s_Instance.CanClassChangeCheck(goods)
            && CUIManager.s_Instance.OpenWindow<CUIClassChangeInfoPopup>() is { } popup)
        {
            popup.m_SlotData = goods;
        }
    }

    /// <summary>Called by the popup in which the player chooses the class and its hair.</summary>
    public void RefreshClassChangeInfo(EPlayerClass nClass, int nHair) => (m_SelectedClass, m_nSelectedHair) = (nClass, nHair);

    protected override void OnDraw()
    {
        bool chosen = m_SelectedClass != EPlayerClass.PC_NONE;
        (m_checkOn.ActiveSelf, m_checkOff.ActiveSelf) = (chosen, !chosen);
        m_txtClassName.Text = CGameUtility.GetClassName(chosen ? m_SelectedClass : MyClass);
        _face.Sprite = CGameUtility.GetClassFaceSprite(chosen ? m_SelectedClass : MyClass);
        CGameUtility.SetButtonActive(m_btnConfirm, Needs.Choice(chosen));
    }

    /// <summary>Called once the player has confirmed the purchase and can pay for it.</summary>
    public void BuyClassChangeReq()
    {
        if (m_SlotData != null && m_SelectedClass != EPlayerClass.PC_NONE && m_SelectedClass != MyClass)
        {
            CNetHandler.s_Instance.cs_class_change_execute_req((int)m_SlotData.Index, m_nSelectedHair, (byte)m_SelectedClass);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnChange.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.ClassChangePopup));
        m_btnConfirm.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(m_SlotData!));
        m_btnExit.Clicked.Add(OnCloseButton);
    }
}

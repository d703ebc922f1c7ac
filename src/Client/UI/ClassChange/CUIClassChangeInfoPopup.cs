namespace Tiv;

/// <summary>What the character will be, and the way to the purchase.</summary>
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

    /// <summary>Opens for who can pay and stands in a safe place of a town.</summary>
    public static void Offer(CGameTable.SStoreBase goods)
    {
        if (WorldMoveManager.s_Instance.CanClassChangeCheck(goods) && CUIManager.s_Instance.OpenWindow<CUIClassChangeInfoPopup>() is { } popup)
        {
            popup.m_SlotData = goods;
        }
    }

    /// <summary>The class that it has already stands for none.</summary>
    public void RefreshClassChangeInfo(EPlayerClass nClass, int nHair) => (m_SelectedClass, m_nSelectedHair) = (nClass, nHair);

    protected override void OnDraw()
    {
        bool chosen = m_SelectedClass != EPlayerClass.PC_NONE;
        (m_checkOn.ActiveSelf, m_checkOff.ActiveSelf) = (chosen, !chosen);
        m_txtClassName.Text = CGameUtility.GetClassName(chosen ? m_SelectedClass : MyClass);
        _face.Sprite = CGameUtility.GetClassFaceSprite(chosen ? m_SelectedClass : MyClass);
        CGameUtility.SetButtonActive(m_btnConfirm, Needs.Choice(chosen));
    }

    /// <summary>The purchase was confirmed and can be paid.</summary>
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

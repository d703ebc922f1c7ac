/*
 * Lets the player pay for a received parcel or refuse it. SetInfo stores the parcel and opens the
 * popup, and OnDraw fills it in. Neither request closes the popup: OnDraw does so once the parcel
 * is no longer in m_listParcelGet.
 */
namespace Tiv;

/// <summary>A received parcel: its content and its price.</summary>
internal sealed class CUIParcelTakePopup : CUIBase
{
    [Widget] private ItemDetail m_Detail = null!;
    [Widget] private Label m_txtSender = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;
    [Widget] private UIButton m_btnReturn = null!;
    [Widget] private UIButton m_btnTake = null!;
    [Widget] private UIButton m_btnClose = null!;
    private CNetData.CParcelBoxData? m_parcelData;

    /// <summary>
    /// Must be called before the take or return button can be used, since both handlers rely on a
    /// stored parcel.
    /// </summary>
    public void SetInfo(CNetData.CParcelBoxData parcel)
    {
        ACTIVE = true;
        m_parcelData = parcel;
    }

    protected override void OnDraw()
    {
        if (m_parcelData is not { } parcel)
        {
            return;
        }
        // Compares IDs rather than objects, so the parcel is still found if the list holds a new
        // object for it.
        if (!CNetData.s_Instance.m_listParcelGet.Exists(known => known.m_lParcelID == parcel.m_lParcelID))
        {
            ACTIVE = false; // the parcel was paid for or sent back, but the answer was lost
            return;
        }
        m_Detail.Show(parcel.ToItem(), CLocalization.GetValue("Text_ParcelTakePreFix") + " ");
        m_txtSender.Text = parcel.m_strPlayerName;
        CUIParcelSlot.ShowLeft(m_txtLeftTime, parcel);
        m_imgCostType.Sprite = Propert.ItemIcon(EPropertType.DIA);
        m_txtCostValue.Text = StringHelper.GroupSeparator(parcel.m_nPayment);
    }

    /// <summary>The popup stays open until the server has answered.</summary>
    protected override void OnCreate()
    {
        m_btnTake.Clicked.Add(() =>
        {
            // Captured before the question is shown, so the answer applies to the parcel that was
            // asked about, even if m_parcelData has changed by then.
            CNetData.CParcelBoxData parcel = m_parcelData!;
            string name = CGameTable.ItemData.GetValue(parcel.m_nItemIndex)?.Name ?? "";
            string question = CLocalization.Format("msg_parcel_take_notice", name, parcel.m_nItemCount);
            CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, parcel.m_nPayment, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    CNetHandler.s_Instance.cs_parcel_purchase_req(parcel.m_lParcelID);
                }
            });
        });
        // Refuses at once, without a question.
        m_btnReturn.Clicked.Add(() => CNetHandler.s_Instance.cs_parcel_refuse_req(m_parcelData!.m_lParcelID));
        m_btnClose.Clicked.Add(() => ACTIVE = false);
    }
}

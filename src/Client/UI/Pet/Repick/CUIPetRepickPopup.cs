/*
 * Lists the drawn pets that still wait for a decision, and sends the player's choices. Opening the
 * popup requests the list, and PetRepicksListed fills it; PetRepicked and PetRepickTaken then
 * replace or remove single entries, matched by m_nRepickUID. A slot hands an exchange to
 * CUIPetRepickAgreePopup through AskAgain, while keeping a pet is confirmed in a message box.
 * Neither request touches the list, which changes only when the news arrives. Once it is empty the
 * popup closes, unless PetCollectAllPopup is still open.
 */
namespace Tiv;

/// <summary>Pets that were drawn and still wait: the player can exchange each for another one of its grade, or keep it.</summary>
[Window(UI_UID.PetRepickPopup, "UI/Pet_Repurchase", Layer.Popup, Button = "Btn_PetRepick", Content = [ContentDefine.CONTENT_PET_REPICK])]
internal sealed class CUIPetRepickPopup : CUIPopup
{
    [Widget] private CUIScrollViewBaseUint m_scrollview = null!;
    [Widget] private Label _info = null!;
    [Widget] private Label m_txtEmpty = null!;
    [Widget] private CUIPetRepickAgreePopup m_PetRepickAgreePopup = null!;
    [Widget] private PetCollectAllPopup PetCollectAllPopup = null!;
    [Widget] private UIButton buttonCollectAll = null!;
    private List<CNetData.CPetRepickInfo> m_listPetRepickData = [];
    private int PetOwnTotalCount;

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void AskAgain(CNetData.CPetRepickInfo offer) => m_PetRepickAgreePopup.SetPopup(offer);

    /// <summary>
    /// The inner popups take the back key first, so that one press closes one layer. The base class
    /// gets it only when both are closed.
    /// </summary>
    public override bool Escape()
    {
        if (m_PetRepickAgreePopup.ACTIVE)
        {
            m_PetRepickAgreePopup.ACTIVE = false;
            return true;
        }
        if (PetCollectAllPopup.ACTIVE)
        {
            PetCollectAllPopup.Close();
            return true;
        }
        return base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // An index outside the list gives null, which OnUpdateViews in the slot ignores.
        m_scrollview.OnGetItem = at => m_listPetRepickData.ElementAtOrDefault(at);
        buttonCollectAll.Clicked.Add(() => PetCollectAllPopup.SetData(m_listPetRepickData));
        // The list and the total arrive together and are replaced together, because RemovePet uses
        // both to decide whether pets still wait.
        this.Hear(Net.PetRepicksListed, list => (PetOwnTotalCount, m_listPetRepickData) = list);
        this.Hear(Net.PetRepicked, UpdatePet);
        this.Hear(Net.PetRepickTaken, OnTaken);
        // CloseWhenDecided holds back while this popup is open, so the check has to be repeated
        // when it closes. Without this an empty list would stay on the screen.
        PetCollectAllPopup.Closed.Add(CloseWhenDecided);
        // a pet may have been exchanged while the line was lost
        this.HearMissedNews(static () => Net.AskAndWait(Net.cs_pet_repick_list_req));
        // Sent after the listeners are registered, so that they are in place for the reply.
        Net.AskAndWait(Net.cs_pet_repick_list_req);
    }

    protected override void OnDraw()
    {
        m_scrollview.SetListItems(m_listPetRepickData.Count);
        _info.Node.ActiveSelf = m_listPetRepickData.Count > 0;
        m_txtEmpty.Node.ActiveSelf = !_info.Node.ActiveSelf;
        CGameUtility.SetButtonActive(buttonCollectAll, Needs.Rewards(m_listPetRepickData.Count > 0));
    }

    /// <summary>Shows the new pet. If no exchange is left, it has been kept automatically.</summary>
    private void UpdatePet(CNetData.CPetRepickInfo offer)
    {
        // An offer that isn't in the list also goes to RemovePet. Nothing is removed then, but the
        // check for closing still runs.
        int at = m_listPetRepickData.FindIndex(known => known.m_nRepickUID == offer.m_nRepickUID);
        if (at >= 0 && offer.m_nRepickCount > 0)
        {
            m_listPetRepickData[at] = offer;
        }
        else
        {
            RemovePet(offer.m_nRepickUID);
        }
    }

    private void RemovePet(int offer)
    {
        m_listPetRepickData.RemoveAll(known => known.m_nRepickUID == offer);
        // An empty list isn't enough to clear the flag: with a total above Pet_Collect_All_Count
        // it stays as it was.
        if (m_listPetRepickData.Count == 0 && PetOwnTotalCount <= CGameTable.GameConfig.Pet_Collect_All_Count)
        {
            CNetData.s_Instance.PetRepickWaits = false;
        }
        CloseWhenDecided();
    }

    /// <summary>After the last pet was kept, it greets the player, who can call it at once.</summary>
    private void OnTaken(int offer)
    {
        // Must be worked out before RemovePet, which takes the entry out and may close the popup.
        // There is no greeting if the popup is hidden, if PetCollectAllPopup is open, or if other
        // pets still wait.
        bool isLast = ACTIVE && !PetCollectAllPopup.ACTIVE && m_listPetRepickData is [var only] && only.m_nRepickUID == offer;
        CNetData.CPetRepickInfo? last = isLast ? m_listPetRepickData[0] : null;
        RemovePet(offer);
        if (last != null)
        {
            CUIManager.s_Instance.OpenWindow<CUIBasketPet>()?.Show(last.m_nPetIndex);
        }
    }

    /// <summary>Closes the popup once all pets are decided, but not before the player has read the list of those kept together.</summary>
    private void CloseWhenDecided()
    {
        if (m_listPetRepickData.Count == 0 && !PetCollectAllPopup.ACTIVE)
        {
            Close();
        }
    }
}

/// <summary>A drawn pet, and the time left to exchange it.</summary>
internal sealed class CUIPetRepickSlot : CUIScrollSlotBase
{
    [Widget] private PetFace m_petCard = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtTime = null!;
    [Widget] private UIButton m_btnAgain = null!;
    [Widget] private Label m_txtAgain = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private UIButton m_btnCollectionPreview = null!;
    private CNetData.CPetRepickInfo? m_repickInfo;

    /// <summary>The two largest units of the time left, or the seconds within the last minute.</summary>
    private static string InWords(TimeSpan left)
    {
        (int first, int count) = left.Days > 0 ? (0, 2) : left.TotalMinutes < 1 ? (3, 1) : (1, 2);
        // The first number is the unit to start with and the second how many units to show: 2 days
        // give (0, 2), 5 hours give (1, 2) and 30 seconds give (3, 1). An expired time also gives
        // (3, 1), but OnUpdateViews hides its label.
        return StringHelper.SpanFormat(left, first, count);
    }

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not CNetData.CPetRepickInfo offer)
        {
            return;
        }
        // The click handlers are registered once and read this field, so they act on the offer
        // that the slot shows at that moment.
        m_repickInfo = offer;
        TimeSpan left = GameTimer.TimeLeft(offer.m_tExpireDate);
        m_petCard.Show(offer.m_nPetIndex);
        m_txtName.Text = CGameTable.PetData.TryGet(offer.m_nPetIndex, out var row) ? row.Name : "";
        m_txtTime.Text = InWords(left);
        m_txtTime.Node.Parent!.ActiveSelf = left > TimeSpan.Zero;
        m_txtAgain.Text = left > TimeSpan.Zero
            ? CLocalization.Format("Text_PetRepickAgain", offer.m_nRepickCount)
            : CLocalization.GetValue("Text_PetRePickExpired");
        // The time is checked first, so an expired offer is reported as expired even if it has
        // exchanges left.
        CGameUtility.SetButtonActive(m_btnAgain,
            Needs.That(left > TimeSpan.Zero, "ERR_TIME_EXPIRED") ?? Needs.That(offer.m_nRepickCount > 0, "ERR_INVALID_PETREPICK"));
    }

    protected override void OnCreate()
    {
        // Looks for the popup among the nodes above, so the slot must sit inside a
        // CUIPetRepickPopup. The offer must have been set by OnUpdateViews.
        m_btnAgain.Clicked.Add(() => Node.GetAbove<CUIPetRepickPopup>()!.AskAgain(m_repickInfo!));
        m_btnConfirm.Clicked.Add(Keep);
        m_btnCollectionPreview.Clicked.Add(() =>
            CUIManager.s_Instance.OpenWindow<CUIPetCollectionPreviewPopup>()?.InitPopup(m_repickInfo!.m_nPetIndex));
    }

    private void Keep()
    {
        // Copied before the question opens, because the slot may show another offer by the time
        // the player answers.
        int offer = m_repickInfo!.m_nRepickUID;
        CMessageBox.Show(CLocalization.Format("msg_pet_repick_confirm", CGameTable.PetData.GetValue(m_repickInfo.m_nPetIndex).Name),
            CLocalization.GetValue("Text_Pet_Repick_Confirm_Title"), CMessageBox.EButtonType.OkCancel, result =>
            {
                if (result == CMessageBox.EButtonResult.Ok)
                {
                    CNetHandler.s_Instance.cs_pet_repick_pix_req(offer);
                }
            });
    }
}

/// <summary>Asks whether to exchange the pet, and shows the price.</summary>
internal sealed class CUIPetRepickAgreePopup : CUIBase
{
    [Widget] private Label m_txtComment = null!;
    [Widget] private PetFace m_petCard = null!;
    [Widget] private Label m_txtNeedCost = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;
    [Widget] private UIButton m_btnRepickOk = null!;
    [Widget] private UIButton m_btnRepickCancel = null!;
    [Widget] private UIButton m_btnNotice = null!;
    private CNetData.CPetRepickInfo? m_repickInfo;

    /// <summary>The price rises with each exchange, up to the last one in the table.</summary>
    public static int Price(in CGameTable.SPetRePickData terms, int left) =>
        terms.Money_Values[Math.Clamp(terms.Re_Pick_Count - left, 0, terms.Money_Values.Count - 1)];

    public void SetPopup(CNetData.CPetRepickInfo offer)
    {
        // The comment needs the pet's row and the price needs the terms for its grade. If either
        // is missing, nothing is changed and the popup isn't opened.
        if (!CGameTable.PetData.IsKey(offer.m_nPetIndex) || !CGameTable.PetRePickData.TryGet((uint)offer.m_nPetGrade, out var terms))
        {
            return;
        }
        (m_repickInfo, ACTIVE) = (offer, true);
        m_txtComment.Text =
            CLocalization.Format("msg_pet_repick_ask", offer.m_nRepickCount, CGameTable.PetData.GetValue(offer.m_nPetIndex).Name);
        m_petCard.Show(offer.m_nPetIndex);
        m_txtNeedCost.Text = CLocalization.GetValue(terms.Money_Type == EPropertType.DIA ? "Text_NeedDia" : "Text_NeedPropert");
        m_imgCostType.Sprite = Propert.ItemIcon(terms.Money_Type);
    }

    protected override void OnCreate()
    {
        m_btnRepickOk.Clicked.Add(() =>
        {
            // Hides the question without waiting for the server. The new pet reaches the list
            // through PetRepicked.
            ACTIVE = false;
            CNetHandler.s_Instance.cs_pet_repick_req(m_repickInfo!.m_nRepickUID, m_repickInfo.m_nPetIndex);
        });
        m_btnRepickCancel.Clicked.Add(() => ACTIVE = false);
        m_btnNotice.Clicked.Add(static () => CMessageBox.Show(CLocalization.GetValue("Pet_Repick_Rules")));
    }

    protected override void OnDraw()
    {
        // No offer is set before the first SetPopup, and then no price is drawn.
        if (m_repickInfo is { } offer && CGameTable.PetRePickData.TryGet((uint)offer.m_nPetGrade, out var terms))
        {
            // The price follows from the exchanges already used: with a Re_Pick_Count of 5 and 3
            // left, Price takes Money_Values[2]. The player's funds are read anew at each draw.
            CGameUtility.ShowPrice(m_txtCostValue, Price(terms, offer.m_nRepickCount),
                CNetData.s_Instance.m_PropertyData.GetProperty(terms.Money_Type));
        }
    }
}

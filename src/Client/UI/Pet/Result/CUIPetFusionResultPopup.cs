using System.Collections;

namespace Tiv;

/// <summary>The pets that were drawn, shown as cards that the player turns over: up to ten, and one as a bonus.</summary>
[Window(UI_UID.PetFusion_ResultPopup, "UI/PetPickResultWindow", Layer.Highest)]
internal sealed class CUIPetFusionResultPopup : CUIPopup, IResultShow
{
    private const float BetweenCards = 0.1f;

    /// <summary>The scale of a single card, which has more room.</summary>
    private const float Alone = 1.8f;

    [Widget] private Label m_txtTitle = null!;
    [Widget] private UIPropertyView m_pvCost = null!;
    [Widget] private CUIPetFusionResultSlot[] m_SlotParentObj = [];
    [Widget] private Node m_goCards = null!;
    [Widget] private Node m_BonusParent = null!;
    [Widget] private UIButton m_SkipButton = null!;
    [Widget] private Label m_txtSkip = null!;
    [Widget] private UIButton m_btnPetPickAgain = null!;
    [Widget] private UIButton m_btnPetRepick = null!;
    [Widget] private UIButton m_btnClose = null!;
    [Widget] private Node m_RestorePet_Info = null!;
    [Widget] private Label _spare = null!;
    private CGameTable.SStoreDataInMoney? m_storeData;
    private EResultState m_nResultState;
    private bool m_blRepickOn;
    private bool _hasSpare;

    /// <summary>The only pet drawn, if it is new: it greets the player when the popup closes. 0 for none.</summary>
    private uint _greets;

    /// <summary>The cards lie face down, are turning, or are open.</summary>
    public enum EResultState { RS_NONE, RE_EVENT, RE_OPENED }

    public bool KeepsSecret => m_nResultState != EResultState.RE_OPENED;

    private static CNetData Data => CNetData.s_Instance;
    private IEnumerable<CUIPetFusionResultSlot> Dealt => m_SlotParentObj.Where(static card => card.ACTIVE);

    /// <summary>The row of the table that tells which other pets the cards show during a fusion.</summary>
    public static uint DrawOf(PetPickType type, EPatGrade grade) =>
        CGameTable.PetPickData.GetKeyList()
            .Select(CGameTable.PetPickData.GetValue)
            .FirstOrDefault(row => row.Pet_Pick_Type == type && row.Pet_Grade == grade).Index;

    /// <summary>True if one of the pets can still be exchanged.</summary>
    public static bool OffersRepick(CNetHandler.PetDraw draw) =>
        draw.Type != PetPickType.Repick
        && draw.Pets.Exists(static pet =>
            CGameTable.PetData.TryGet(pet, out var row)
            && row is { Pet_RepickCheck: false }
            && CGameTable.PetRePickData.IsKey((uint)row.Grade));

    /// <summary>True for a pet that the player didn't own before, even if it still waits to be kept.</summary>
    private static bool IsNew(uint pet) => Data.m_listPetIndexForRedBullet.Contains(pet) || Data.FindMyPet(pet) == null;

    public void SetPetFusionResultData(CNetHandler.PetDraw draw, bool restored = false)
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.Store_BuyPopup); // it would shine through, and it offers the same purchase
        CNetHandler.s_Instance.cs_pet_list_req(false); // updates the number of failed fusions
        m_RestorePet_Info.ActiveSelf = restored;
        m_blRepickOn = OffersRepick(draw) && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_PET_REPICK);
        if (m_blRepickOn)
        {
            Data.PetRepickWaits = true;
        }
        _greets = !m_blRepickOn && !draw.Waits && draw.Pets is [var only] && IsNew(only) ? only : 0;
        // only explains spare pets after other draws: who fuses pets knows about them
        _hasSpare = draw.Type is not (PetPickType.Fusion or PetPickType.Fusion_New or PetPickType.Fusion_Confirm)
            && draw.Pets.Exists(static pet => !IsNew(pet));
        m_txtTitle.Text = CLocalization.GetValue(draw.Type switch
        {
            PetPickType.Fusion or PetPickType.Fusion_New => "Text_PetFusionResultTitle",
            PetPickType.Repick => "Text_Repick",
            PetPickType.Fusion_Confirm => "Text_PetFailPick_ResultTitle",
            _ => "Text_PetStoreResultTitle",
        });
        m_storeData = draw.Type == PetPickType.Pick_Cash
            ? CGameTable.StoreData.GetValue(draw.Source) as CGameTable.SStoreDataInMoney
            : null;
        float scale = draw.Pets.Count == 1 ? Alone : 1;
        m_goCards.LocalScale = Vector3.One * scale;
        m_SlotParentObj[0].WriteLarge(scale);
        m_BonusParent.ActiveSelf = draw.Pets.Count >= m_SlotParentObj.Length;
        for (int i = 0; i < m_SlotParentObj.Length; i++)
        {
            m_SlotParentObj[i].ACTIVE = i < draw.Pets.Count;
            if (i < draw.Pets.Count)
            {
                m_SlotParentObj[i].SetPetFusionResult(PetDecoys.Of(draw, draw.Pets[i], Luck.Any), IsNew(draw.Pets[i]));
            }
        }
        SetState(EResultState.RS_NONE);
    }

    protected override void OnDraw()
    {
        m_pvCost.ACTIVE = m_btnPetPickAgain.Node.ActiveSelf;
        if (m_pvCost.ACTIVE && m_storeData != null)
        {
            m_pvCost.SetProperty(m_storeData.Item_Name, m_storeData.Use_Money_Type, m_storeData.Use_Money_Amount, check: true);
        }
    }

    public override void Close()
    {
        Data.m_listPetIndexForRedBullet.Clear();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SkipButton.Clicked.Add(EndShow);
        m_btnClose.Clicked.Add(() =>
        {
            OnCloseButton();
            if (_greets != 0)
            {
                CUIManager.s_Instance.OpenWindow<CUIBasketPet>()?.Show(_greets);
            }
        });
        m_btnPetPickAgain.Clicked.Add(DrawAgain);
        m_btnPetRepick.Clicked.Add(() =>
        {
            Close();
            CUIManager.s_Instance.OpenWindow(UI_UID.PetRepickPopup);
        });
        foreach (CUIPetFusionResultSlot card in m_SlotParentObj)
        {
            card.ACTIVE = false;
            card.Touched.Add(SetCheckSkipButton);
        }
        m_RestorePet_Info.ActiveSelf = m_BonusParent.ActiveSelf = false;
        SetState(EResultState.RE_OPENED);
        m_btnPetRepick.Node.ActiveSelf = m_btnPetPickAgain.Node.ActiveSelf = false;
    }

    private void SetCheckSkipButton()
    {
        if (Dealt.All(static card => card.GetCardOpen))
        {
            Data.m_listPetIndexForRedBullet.Clear(); // the player has seen the new pets
            SetState(EResultState.RE_OPENED);
        }
        else if (m_nResultState == EResultState.RS_NONE && Dealt.All(static card => card.GetCardOpen || card.IsDoingOpenEvent))
        {
            SetState(EResultState.RE_EVENT);
        }
    }

    private void SetState(EResultState state)
    {
        m_nResultState = state;
        bool open = state == EResultState.RE_OPENED;
        m_SkipButton.Node.ActiveSelf = !open;
        m_txtSkip.Text = CLocalization.GetValue(state == EResultState.RS_NONE ? "Text_Petpick_EventAll" : "Text_Petpick_SkipAll");
        m_btnPetPickAgain.Node.ActiveSelf = open
            && m_storeData is { } goods
            && (goods.Max_Buy_Count < 1 || goods.m_nBuyCount < goods.Max_Buy_Count);
        m_btnPetRepick.Node.ActiveSelf = open && m_blRepickOn && !CMapManager.IsMonarchWarMap;
        m_btnClose.Node.ActiveSelf = open;
        // shown once all cards are open
        _spare.Text = open && _hasSpare ? CLocalization.Format("Pet_Card_Spare", FusionMaterials.SetOf(EPatGrade.EP_NORMAL)) : "";
    }

    /// <summary>The first call turns all cards, the second one opens them at once.</summary>
    public void EndShow()
    {
        if (m_nResultState == EResultState.RS_NONE)
        {
            SetState(EResultState.RE_EVENT);
            StartRoutine(Each(static card => card.CardOpenClick()));
        }
        else
        {
            m_SkipButton.Node.ActiveSelf = false;
            StartRoutine(Each(static card => card.SkipCardEvent()));
        }
    }

    private IEnumerator Each(Action<CUIPetFusionResultSlot> deed)
    {
        foreach (CUIPetFusionResultSlot card in Dealt.Where(static card => !card.GetCardOpen).ToArray())
        {
            deed(card);
            yield return Wait.Seconds(BetweenCards);
        }
    }

    private void DrawAgain()
    {
        CGameTable.SStoreDataInMoney goods = m_storeData!;
        string question = CLocalization.GetValue("msg_petPick_again");
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)goods.Use_Money_Type, goods.Use_Money_Amount, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_store_buy_req(goods.Index, 1);
            }
        }, checkCost: true);
    }
}

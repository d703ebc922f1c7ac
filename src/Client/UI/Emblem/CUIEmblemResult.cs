/*
 * Lays out the emblems won as face-down cards and follows which of them are still to be turned. A
 * touch or the skip button calls CardOpenClick, which starts the card's animation; at its end
 * CardOpenEnd uncovers the emblem and has the window check its skip button. GetCardOpen becomes
 * true when the turn starts, so the window's buttons depend on cards not yet touched, not on
 * finished animations.
 */
using System.Collections;

namespace Tiv;

/// <summary>Shows the emblems that were won. The cards lie face down until the player turns them over.</summary>
[Window(UI_UID.EmblemResultWindow, "UI/EmblemResultWindow", Layer.Popup)]
internal sealed class CUIEmblemResult : CUIPopup, IResultShow
{
    private const int MainRow = 10;
    private const float BetweenCards = 0.1f;

    [Widget] private Label m_Text_Title = null!;
    [Widget] private CUIListView m_Transform_List = null!;
    [Widget] private CUIEmblemFusionResultSlot m_Transform_Bonus = null!;
    [Widget] private Node m_Group_Bonus = null!;
    [Widget] private Effect m_Effect_Open = null!;
    [Widget] private UIButton m_SkipButton = null!;
    [Widget] private UIButton _close = null!;

    public bool KeepsSecret => Cards.Any(static card => !card.GetCardOpen);

    /// <summary>
    /// The bonus card isn't released with the list, so it is added here and counts only while its
    /// node is active.
    /// </summary>
    private IEnumerable<CUIEmblemFusionResultSlot> Cards => m_Transform_List.List
        .Select(static card => card.Get<CUIEmblemFusionResultSlot>()!)
        .Append(m_Transform_Bonus).Where(static card => card.Node.Active);

    /// <summary>If there are more than ten emblems, the last one is shown as a bonus.</summary>
    public void SetPetFusionResultData(List<CNetData.CEmblemAddData> list, bool fused)
    {
        // Ends an OpenAll that still runs for the previous cards before these are released.
        StopRoutines();
        if (!fused)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.Store_BuyPopup); // everything is done there after a draw, and it would shine through
        }
        m_Text_Title.Text = CLocalization.GetValue(fused ? "Text_PetFusionResultTitle" : "Text_PetStoreResultTitle");
        // Switched off and on again, so that the effect restarts if it was still on from the last
        // result.
        m_Effect_Open.Node.ActiveSelf = false;
        m_Effect_Open.Node.ActiveSelf = true;
        m_Transform_List.ReleaseAllObject();
        foreach (CNetData.CEmblemAddData entry in list.Take(MainRow))
        {
            m_Transform_List.AddObject<CUIEmblemFusionResultSlot>().SetData(entry, fused);
        }
        m_Group_Bonus.ActiveSelf = list.Count > MainRow;
        if (list.Count > MainRow)
        {
            // With 11 entries, the first ten fill the list and the one at index 10 comes here.
            m_Transform_Bonus.SetData(list[^1], fused);
        }
        m_SkipButton.Node.ActiveSelf = list.Count > 0;
    }

    /// <summary>
    /// Can only hide the button: once EndShow has switched it off, later cards don't bring it back.
    /// </summary>
    public void SetCheckSkipButton() => m_SkipButton.Node.ActiveSelf &= Cards.Any(static card => !card.GetCardOpen);

    public override void Close()
    {
        StopRoutines();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SkipButton.Clicked.Add(EndShow);
    }

    public void EndShow()
    {
        // Hidden at once, so that a second press can't start a second routine.
        m_SkipButton.Node.ActiveSelf = false;
        StartRoutine(OpenAll());
    }

    protected override void OnDraw() => _close.Node.ActiveSelf = !KeepsSecret;

    private IEnumerator OpenAll()
    {
        // Copied to an array, because turning a card changes the very state that the filter reads.
        // A card that the player turns meanwhile ignores the later call.
        foreach (CUIEmblemFusionResultSlot card in Cards.Where(static card => !card.GetCardOpen).ToArray())
        {
            card.CardOpenClick();
            // The cards start one after another: the last of ten begins to turn after about 0.9
            // seconds.
            yield return Wait.Seconds(BetweenCards);
        }
    }
}

/// <summary>A card that the player turns over.</summary>
internal sealed class CUIEmblemFusionResultSlot : CUIBase
{
    private const int HighGrade = 4;

    [Widget] private UIButton m_Button = null!;
    [Widget] private Effect m_BeforEffect = null!;
    [Widget] private Tween m_CardOpenAni = null!;
    [Widget] private Node m_Obj_Back = null!;
    [Widget] private CUIEmblemSlot m_EmblemSlot = null!;
    [Widget] private Node m_Obj_Confrim = null!;
    [Widget] private Effect m_Effect_End = null!;
    /// <summary>
    /// Taken from the entry, but shown only when the card has been turned.
    /// </summary>
    private bool _better;

    public bool GetCardOpen { get; private set; }

    public void SetData(CNetData.CEmblemAddData entry, bool fused)
    {
        (GetCardOpen, _better) = (false, entry.Comfirm);
        m_CardOpenAni.Rewind();
        m_Obj_Back.ActiveSelf = true;
        m_Effect_End.Node.ActiveSelf = false;
        CGameTable.SEmblemData row = CGameTable.EmblemData.GetValue(entry.EmblemID);
        // After a fusion the player's own level is shown, or 1 if the emblem isn't found. After a
        // draw it is 1.
        int level = fused ? CNetData.s_Instance.GetEmblemData(row.Grade, entry.EmblemID)?.Level ?? 1 : 1;
        m_EmblemSlot.SetData_Card(CUIEmblemSlot.SlotType.GachaResult, row, level, entry.New);
        // Follows the filling of the card and hides it until CardOpenEnd.
        m_EmblemSlot.ACTIVE = false;
        m_Obj_Confrim.ActiveSelf = false;
        // Hints at a high grade while the card is still face down, but only after a draw.
        m_BeforEffect.Node.ActiveSelf = !fused && row.Grade >= HighGrade;
    }

    public void CardOpenClick()
    {
        if (!GetCardOpen)
        {
            // Set before the animation starts, so that another touch or OpenAll doesn't restart
            // it.
            GetCardOpen = true;
            m_CardOpenAni.Restart();
        }
    }

    protected override void OnCreate()
    {
        m_Button.Clicked.Add(CardOpenClick);
        m_CardOpenAni.Completed.Add(CardOpenEnd);
    }

    private void CardOpenEnd()
    {
        m_Obj_Back.ActiveSelf = m_BeforEffect.Node.ActiveSelf = false;
        m_EmblemSlot.ACTIVE = m_Effect_End.Node.ActiveSelf = true;
        m_Obj_Confrim.ActiveSelf = _better;
        Node.GetAbove<CUIEmblemResult>()?.SetCheckSkipButton();
    }
}

/*
 * Keeps the list of purchases that wait in the player's safe box, draws it and sends the requests
 * to take them. Requests go out through CNetHandler under _wait; CUIStoreWindow routes the answers
 * to ResStorageList and ResStorageTake. _taking links a take request to its answer and tells a
 * single take from a batch. A single take removes its entry locally, while a batch requests the
 * whole list again at the end.
 */
using System.Collections;

namespace Tiv;

/// <summary>The purchases that wait to be taken, one by one or all at once.</summary>
internal sealed class CUIStoreStorage : CUIBase
{
    [Widget] private UIButton m_btnTakeAll = null!;
    [Widget] private Label m_txtCount = null!;
    [Widget] private Label m_txtEmptyNotice = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollView = null!;
    private readonly AnswerWait _wait;
    private List<CNetData.CStoreStorageData> m_listStorage = [];

    /// <summary>The purchase that is being taken; 0 while all are taken at once.</summary>
    private int _taking;

    public CUIStoreStorage() => _wait = new AnswerWait(this, () => _taking = 0);

    public void OpenPopup()
    {
        ACTIVE = true;
        ReqStorageList();
    }

    public void ClosePopup() => ACTIVE = false;

    /// <summary>
    /// Looks in the last list received, by store index and not by safe box UID. CUIStoreWindow uses
    /// it to hold back a step whose predecessor still waits here.
    /// </summary>
    public bool IsExistStoreStorageList(uint goods) => m_listStorage.Exists(waiting => waiting.m_nStoreIndex == goods);

    /// <summary>Requests the list, and ends once it has come or was refused.</summary>
    public IEnumerator coManuallyUpdateStoreStorage()
    {
        ReqStorageList();
        while (_wait.Waits)
        {
            yield return null;
        }
    }

    /// <param name="storage">Null if the server refuses. The old list then stays.</param>
    public void ResStorageList(List<CNetData.CStoreStorageData>? storage)
    {
        // Ends the wait before the null check, so that a refusal also releases the loop in
        // coManuallyUpdateStoreStorage.
        _wait.End();
        if (storage != null)
        {
            m_listStorage = storage;
            Mark();
        }
    }

    public void ResStorageTake(Protocol.ErrorCode result)
    {
        // In a batch the list isn't touched here, as TakeAll requests it anew.
        if (_taking == 0)
        {
            if (Running)
            {
                _wait.Begin(); // for the answer about the next purchase
            }
            return;
        }
        _wait.End();
        if (result == 0 && m_listStorage.RemoveAll(waiting => waiting.m_nSafeBoxUID == _taking) > 0)
        {
            Mark();
        }
        // Reset after a refusal, too: a leftover UID would make the answers of a later batch look
        // like a single take.
        _taking = 0;
    }

    public void Take(CNetData.CStoreStorageData waiting) => Ask("msg_goods_take_confirm", () =>
    {
        _wait.Begin();
        _taking = waiting.m_nSafeBoxUID;
        CNetHandler.s_Instance.cs_safebox_get_req(_taking);
    });

    protected override void OnCreate()
    {
        // Gives null for a position past the end, which the slot ignores.
        m_scrollView.OnGetItem = at => m_listStorage.ElementAtOrDefault(at);
        m_btnTakeAll.Clicked.Add(() => Ask("msg_goods_take_all_confirm", () => StartRoutine(TakeAll())));
        this.HearMissedNews(ReqStorageList);
    }

    protected override void OnDraw()
    {
        m_txtCount.Text = CLocalization.Format("Text_StoreTotalCount", m_listStorage.Count);
        m_txtEmptyNotice.Node.ActiveSelf = m_listStorage.Count == 0;
        m_scrollView.SetListItems(m_listStorage.Count);
        CGameUtility.SetButtonActive(m_btnTakeAll, Needs.Rewards(m_listStorage.Count > 0));
    }

    protected override void OnHidden() => _wait.End();

    private static void Ask(string question, Action take) =>
        CMessageBox.Show(CLocalization.GetValue(question),
            CLocalization.GetValue("Text_Goods_Take_Title"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                take();
            }
        });

    private void ReqStorageList() => _wait.For(CNetHandler.s_Instance.cs_safebox_list_req);

    private IEnumerator TakeAll()
    {
        _wait.Begin();
        // Passes a copy, because an answer may replace or shrink m_listStorage meanwhile.
        yield return CNetHandler.s_Instance.ReqStoreStorageTakeAll([.. m_listStorage]);
        ReqStorageList();
    }

    private void Mark() => UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Storage, m_listStorage.Count > 0);
}

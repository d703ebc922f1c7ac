using System.Collections;

namespace Tiv;

/// <summary>What was bought and waits to be taken: one thing after the other, or all.</summary>
internal sealed class CUIStoreStorage : CUIBase
{
    [Widget] private UIButton m_btnTakeAll = null!;
    [Widget] private Label m_txtCount = null!;
    [Widget] private Label m_txtEmptyNotice = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollView = null!;
    private List<CNetData.CStoreStorageData> m_listStorage = [];
    private bool m_blResListAck = true;
    private int _taking;

    public void OpenPopup()
    {
        ACTIVE = true;
        ReqStorageList();
    }

    public void ClosePopup() => ACTIVE = false;

    public bool IsExistStoreStorageList(uint goods) => m_listStorage.Exists(waiting => waiting.m_nStoreIndex == goods);

    /// <summary>Ends when the list has come or was refused.</summary>
    public IEnumerator coManuallyUpdateStoreStorage()
    {
        ReqStorageList();
        while (!m_blResListAck)
        {
            yield return null;
        }
    }

    /// <param name="storage">Null when the server refuses; the old list stays.</param>
    public void ResStorageList(List<CNetData.CStoreStorageData>? storage)
    {
        if (!m_blResListAck)
        {
            m_blResListAck = true;
            CLoading.Circle = false;
        }
        if (storage != null)
        {
            m_listStorage = storage;
            UpdateList();
        }
    }

    public void ResStorageTake(int result)
    {
        if (result == 0 && m_listStorage.RemoveAll(waiting => waiting.m_nSafeBoxUID == _taking) > 0)
        {
            UpdateList();
        }
        _taking = 0;
    }

    public void Take(CNetData.CStoreStorageData waiting) => Ask(() =>
    {
        _taking = waiting.m_nSafeBoxUID;
        CNetHandler.s_Instance.cs_safebox_get_req(_taking);
    });

    protected override void OnCreate()
    {
        m_scrollView.OnGetItem = at => m_listStorage.ElementAtOrDefault(at);
        m_btnTakeAll.Clicked.Add(() => Ask(() => StartRoutine(TakeAll())));
        UpdateList();
    }

    private static void Ask(Action take) => CMessageBox.Show(CLocalization.GetValue("msg_goods_take_confirm"), CLocalization.GetValue("Text_Goods_Take_Title"), CMessageBox.EButtonType.OkCancel, answer =>
    {
        if (answer == CMessageBox.EButtonResult.Ok)
        {
            take();
        }
    });

    private void ReqStorageList()
    {
        if (m_blResListAck)
        {
            m_blResListAck = false;
            CLoading.Circle = true;
            CNetHandler.s_Instance.cs_safebox_list_req();
        }
    }

    private IEnumerator TakeAll()
    {
        CLoading.Circle = true;
        yield return CNetHandler.s_Instance.ReqStoreStorageTakeAll([.. m_listStorage]);
        CLoading.Circle = false;
        ReqStorageList();
    }

    private void UpdateList()
    {
        UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Storage, m_listStorage.Count > 0);
        if (m_txtCount.Running)
        {
            m_txtCount.Text = CLocalization.Format("Text_StoreTotalCount", m_listStorage.Count);
            m_txtEmptyNotice.Node.ActiveSelf = m_listStorage.Count == 0;
            m_scrollView.SetListItems(m_listStorage.Count);
            CGameUtility.SetButtonActive(m_btnTakeAll, m_listStorage.Count > 0);
        }
    }
}

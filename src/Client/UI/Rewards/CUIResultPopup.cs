namespace Tiv;

/// <summary>What came of something, five things at a time.</summary>
internal sealed class CUIResultPopup : CUIWindow
{
    private const int PageSize = 5;

    private readonly Queue<CGameTable.SDungeonReward_DataItem[]> m_queRewardList = [];

    [Widget] private CUIListView m_UIListView = null!;
    [Authored] private float m_fCloseTime = 2;

    public CUIResultPopup() => (m_nUID, m_blUseEscape, m_blCloseDestroy) = (UI_UID.ResultPopup, false, false);

    /// <summary>Takes the place of whatever still waits.</summary>
    public void SetReward(IEnumerable<CGameTable.SDungeonReward_DataItem> rewards)
    {
        m_queRewardList.Clear();
        foreach (CGameTable.SDungeonReward_DataItem[] page in rewards.Chunk(PageSize))
        {
            m_queRewardList.Enqueue(page);
        }
        if (!IsVisible)
        {
            Open();
        }
    }

    public override void Open()
    {
        if (IsVisible || !m_queRewardList.TryDequeue(out CGameTable.SDungeonReward_DataItem[]? page))
        {
            return;
        }
        base.Open();
        foreach (CGameTable.SDungeonReward_DataItem reward in page)
        {
            m_UIListView.AddObject<RewardSlot>().Show(reward);
        }
        CallAfter(m_fCloseTime, Close);
    }

    public override void Close()
    {
        base.Close();
        m_UIListView.ReleaseAllObject();
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }
}

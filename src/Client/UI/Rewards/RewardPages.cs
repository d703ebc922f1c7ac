namespace Tiv;

/// <summary>Shows items in pages of five. Each page closes by itself and is followed by the next.</summary>
internal abstract class RewardPages : CUIWindow
{
    private const int PageSize = 5;

    private readonly Queue<CGameTable.SDungeonReward_DataItem[]> m_queRewardList = [];

    [Widget] private CUIListView m_UIListView = null!;

    protected RewardPages() => (m_blUseEscape, m_blCloseDestroy) = (false, false);

    public override Busy Holds => Busy.Cover;

    /// <summary>Shows new rewards. They replace the pages that are still waiting; the visible page stays to its end.</summary>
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
            m_UIListView.AddObject<RewardSlot>().ShowPaid(reward);
        }
        CloseLater();
    }

    /// <summary>Ends the visible page. If others wait, the next one is shown.</summary>
    public override void Close()
    {
        base.Close();
        m_UIListView.ReleaseAllObject();
        Open();
    }

    /// <summary>Lets the pages go that are still waiting, as something else is shown in their place now.</summary>
    public void ForgetOthers() => m_queRewardList.Clear();

    protected abstract void CloseLater();

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }
}

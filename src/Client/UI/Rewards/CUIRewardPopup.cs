namespace Tiv;

/// <summary>What the player has just been given, five things at a time. A page fades by itself and makes room for the next.</summary>
internal sealed class CUIRewardPopup : CUIWindow
{
    private const int PageSize = 5;
    private const float ShownTime = 1.5f;
    private const float FadeTime = 1;

    private readonly Queue<CGameTable.SDungeonReward_DataItem[]> m_queRewardList = [];

    [Widget] private CUIListView m_UIListView = null!;
    private float _wait;
    private float _fade;
    private float _left;

    public CUIRewardPopup()
    {
        m_nUID = UI_UID.RewardPopup;
        m_blUseEscape = m_blCloseDestroy = false;
    }

    /// <summary>An amount of a currency.</summary>
    public readonly record struct SReward(EPropertType m_ePropertType, long m_nCount);

    public void SetReward(EPropertType type, long count) => SetReward([new SReward(type, count)]);

    public void SetReward(List<SReward>? rewards)
    {
        if (rewards is { Count: > 0 })
        {
            SetReward(rewards.Select(static reward => new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)reward.m_ePropertType, count = (int)Math.Min(reward.m_nCount, int.MaxValue),
            }));
        }
    }

    /// <summary>Takes the place of whatever still waits; the page that is on the screen stays to its end.</summary>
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
        CloseEvent(ShownTime, FadeTime);
    }

    public override void Close()
    {
        base.Close();
        m_UIListView.ReleaseAllObject();
        Open();
    }

    public void CloseEvent(float fDelay, float fDuration)
    {
        (_wait, _fade, _left) = (fDelay, fDuration, fDuration);
        Node.Get<UIGroup>()!.Alpha = 1;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    protected override void OnFrame()
    {
        if (_wait > 0)
        {
            _wait -= Clock.Delta;
            return;
        }
        _left -= Clock.Delta;
        if (_left <= 0)
        {
            Close();
            return;
        }
        Node.Get<UIGroup>()!.Alpha = _left / _fade;
    }
}

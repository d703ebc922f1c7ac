namespace Tiv;

/// <summary>The buff for a place in a ranking. A touch describes it.</summary>
internal sealed class CUIRankingBuffSlot : CUIBase
{
    [Widget] private Node _face = null!;
    [Widget] private Picture _ImageObj = null!;
    [Widget] private UIButton _BtnObj = null!;
    private uint m_BuffIdx;
    private int WorldRanking;

    /// <summary>Without a buff the slot stays empty but keeps its width, so that the columns stay in line.</summary>
    public void ShowRank(RankingType ranking, int rank, EPlayerClass playerClass, RankingCharType list = RankingCharType.RANK_COMMON)
    {
        uint buff = 0;
        CGameTable.RankData.GetRankingBuffIdx((uint)ranking, rank, playerClass, list, ref buff);
        m_BuffIdx = CGameTable.BuffData.IsKey(buff) ? buff : 0;
        WorldRanking = ranking >= RankingType.RANK_WORLD_CHARACTER ? rank : 0;
        _ImageObj.Sprite = m_BuffIdx == 0 ? null : CSpriteAtlas.GetBuffSprite(CGameTable.BuffData.GetValue(m_BuffIdx).Icon);
        _face.ActiveSelf = _ImageObj.Sprite != null;
    }

    protected override void OnCreate() => _BtnObj.Clicked.Add(BuffToolTip);

    private void BuffToolTip()
    {
        if (WorldRanking > 0 && Node.GetAbove<CUIRanking>() is { } window)
        {
            window.ShowBenefit(m_BuffIdx, WorldRanking);
        }
        else
        {
            CUIManager.s_Instance.BuffToolTip(m_BuffIdx, _BtnObj.Node.Get<UIBox>()!);
        }
    }
}

namespace Tiv;

/// <summary>Souls for solving the puzzle. The first solution brings more; its reward is marked once received.</summary>
internal sealed class CUICaptchaRewardSlot : CUIBase
{
    [Widget] private Node m_trSlotParent = null!;
    [Widget] private Node m_goCheckMark = null!;
    private CUISlotBase? m_Slot;

    public void SetSlotData(bool _blFirst)
    {
        m_Slot ??= CUIUtile.GetSlotPool<CUISlotBase>(m_trSlotParent, "UI/BaseSlot");
        m_Slot?.SetIcon(EPropertType.NORMAL_SOUL,
            _blFirst ? CGameTable.GameConfig.Captcha_Reward_First : CGameTable.GameConfig.Captcha_Reward_Normal);
        m_goCheckMark.ActiveSelf = _blFirst && CNetData.s_Instance.m_blCaptchaFirstReward;
    }
}

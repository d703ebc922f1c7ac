using System.Globalization;

namespace Tiv;

/// <summary>The player's points in the fight against the boss, and the grade that they give.</summary>
internal sealed class CUIWorldBossBattle : CUIBase
{
    [Widget] private Picture m_imgCurrentGrade = null!;
    [Widget] private Label m_txtCurrentPoint = null!;

    public void Open() => ACTIVE = true;

    protected override void OnDraw()
    {
        CNetData.CWorldBoss boss = CNetData.s_Instance.WorldBoss;
        m_imgCurrentGrade.Sprite = CSpriteAtlas.GetIconSprite(CGameTable.WorldBossGrade.GetValue((int)boss.GetMyGrade()).Grade_Resource);
        m_txtCurrentPoint.Text = string.Create(CultureInfo.CurrentCulture, $"{boss.GetMyPoint()}p");
    }
}

/// <summary>The player's place in the trial, and how many players are left.</summary>
internal sealed class CUIWorldBossTrialBattle : CUIBase
{
    private const float EffectTime = 0.3f;

    [Widget] private Label m_txtCurrentRank = null!;
    [Widget] private Label m_txtAliveUserCount = null!;
    [Widget] private Node m_objDecreaseEffect = null!;
    [Widget] private Label m_txtAliveUserBefore = null!;
    [Widget] private Label m_txtAliveUserAfter = null!;

    /// <summary>False until the first number of players has come: no effect is shown for it, as nobody has fallen.</summary>
    private bool m_bEnableEffect;

    public void Open()
    {
        ACTIVE = true;
        m_bEnableEffect = m_objDecreaseEffect.ActiveSelf = false;
    }

    protected override void OnCreate() => this.Hear(CNetHandler.s_Instance.WorldBossTold, news =>
    {
        if (ACTIVE && news == CNetHandler.EWorldBossNews.TrialRank)
        {
            ActiveDecreaseEffect();
        }
    });

    protected override void OnDraw()
    {
        (int standing, int rank) = CNetData.s_Instance.WorldBoss.m_worldBossTrialRankInfo;
        m_txtCurrentRank.Text = StringHelper.GroupSeparator(rank);
        m_txtAliveUserCount.Text = StringHelper.GroupSeparator(standing);
        m_txtAliveUserBefore.Text = StringHelper.GroupSeparator(standing + 1);
        m_txtAliveUserAfter.Text = StringHelper.GroupSeparator(standing);
    }

    private void ActiveDecreaseEffect()
    {
        CancelCalls();
        m_txtAliveUserCount.Node.ActiveSelf = !m_bEnableEffect;
        m_objDecreaseEffect.ActiveSelf = m_bEnableEffect;
        m_bEnableEffect = true;
        CallAfter(EffectTime, () => (m_txtAliveUserCount.Node.ActiveSelf, m_objDecreaseEffect.ActiveSelf) = (true, false));
    }
}

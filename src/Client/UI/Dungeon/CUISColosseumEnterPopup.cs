/*
 * Adds the number of waiting players to the entry popup of the cross-world colosseum. Opening the
 * popup and pressing the refresh button both go through SendRefreshMemberCount, which asks the
 * server only while the colosseum is open. It also starts the pause _asks, and OnDraw keeps the
 * button locked until that has run out.
 */
namespace Tiv;

/// <summary>The cross-world colosseum: the fight begins when enough players have come.</summary>
internal sealed class CUISColosseumEnterPopup : CUIDungeonEnterRewardPopup
{
    /// <summary>
    /// Seconds for both the pause between two requests and the turn of the icon, so the two end
    /// together.
    /// </summary>
    private const float AskAgainTime = 1;

    [Widget] private Label m_txEnterMember = null!;
    [Widget] private UIButton m_btnRefreshMember = null!;

    private readonly Pause _asks = new(AskAgainTime);

    private static CNetData.CSColosseumData Fight => Data.SColosseumData;
    private static bool IsOpenNow =>
        Fight.IsEnableEnterSColosseum() && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_STRUGGLE_COLOSSEUM);

    public override void Open(uint map, string whyLocked)
    {
        SendRefreshMemberCount();
        base.Open(map, whyLocked);
    }

    protected override void Enter() => Net.EnterStruggle();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRefreshMember.Clicked.Add(SendRefreshMemberCount);
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        m_txEnterMember.Text = CLocalization.Format("Text_Fight_Colosseo_Player_Count",
            Fight.MemberCount, CGameTable.GameConfig.Fight_Colosseo_Join_User_Count);
        // The first reason found wins: the pause is looked at only if the colosseum is open.
        CGameUtility.SetButtonActive(m_btnRefreshMember,
            Needs.That(IsOpenNow, "ERR_STRUGGLE_COLOSSEO_ENTER_TIME")
            ?? Needs.Ready(!_asks.Runs));
    }

    private void SendRefreshMemberCount()
    {
        if (IsOpenNow)
        {
            Net.cs_struggle_colosseo_member_count_req();
            _asks.Begin();
            Node icon = m_btnRefreshMember.Node.Find("Icon")!;
            // A share of 1 is a full turn and 0.25 a quarter; the minus sign reverses the
            // direction.
            Tween.Run(icon, AskAgainTime, Ease.Out,
                share => icon.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -share * MathF.Tau), realTime: true);
        }
    }
}

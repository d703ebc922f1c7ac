namespace Tiv;

/// <summary>Shown if the fight has begun without the player. They are taken there after a while, unless they refuse.</summary>
[Window(UI_UID.DomainEnterPopup, "UI/DomainEnterPopup", Layer.TopPopup)]
internal sealed class CUIDomainEnterPopup : WarEnterPopup
{
    protected override float Delay => 60;
    protected override CNetData.TeamBattle Battle => CNetData.s_Instance.DomainManager;

    protected override void Enter() => CNetHandler.s_Instance.EnterZone(Travel.Order, CNetData.s_Instance.DomainManager.m_nMapindex, 0);

    protected override void GiveUp()
    {
        if (CNetData.s_Instance.m_domainJoinInfo.Value is { } plan)
        {
            plan.m_bDomainMapDelayJoin = false;
        }
    }
}

/// <summary>Says whether the player's boat has won, and then opens the result.</summary>
[Window(UI_UID.DomainImagePopup, "UI/DomainImagePopup", Layer.Popup)]
internal sealed class CUIDomainImagePopup : WarImagePopup
{
    protected override bool IsReady => CNetData.s_Instance.domainWarBattleResult.MapIndex != 0;

    public void SetText(bool won, string text) => Show(won, text);

    protected override void GoOn()
    {
        Close();
        CUIManager.s_Instance.OpenWindow(UI_UID.DomainBattleResult);
    }
}

/// <summary>The result of a fight for a domain.</summary>
[Window(UI_UID.DomainBattleResult, "UI/DomainBattleResult", Layer.TopPopup, BackKey = BackKey.Waits)]
internal sealed class CUIDomainBattleResult : WarResultWindow
{
    protected override CNetData.TeamBattleResult Result => Data.domainWarBattleResult;
    protected override CNetData.TeamBattle War => Data.DomainManager;
    protected override uint MyScore =>
        Data.domainWarContributeInfoList.Find(static row => row.PlayerID == CActorMyPlayer.MyUID)?.m_nTotalScore ?? 0;
    protected override uint RewardID => CGameTable.m_mapDataDomain.TryGet(Result.MapIndex, out var known) ? (uint)known.DomainRewardID : 0;
    protected override bool IsPosted => true;

    /// <summary>The reason, and below it what was left of our stone and of those that still stand.</summary>
    protected override string Why
    {
        get
        {
            string reason = Result.IsDraw
                ? CLocalization.GetValue("Text_DomainDraw")
                : CLocalization.Format("Text_DomainWonBy", Result.WinnerName, CGameUtility.SideName(Result.nWinerTeam));
            IEnumerable<string> stones = DomainStones.Here
                .Select(static entry => (entry.Team, Left: DomainStones.Left(entry.Stone) ?? 0))
                .Where(entry => entry.Left > 0 || entry.Team == Result.nTeam)
                .OrderByDescending(static entry => entry.Left)
                .Select(static entry => CLocalization.Format("Text_StoneLeft", CGameUtility.SideName(entry.Team), entry.Left));
            return string.Join('\n', [reason, string.Join(" · ", stones)]).TrimEnd();
        }
    }
}

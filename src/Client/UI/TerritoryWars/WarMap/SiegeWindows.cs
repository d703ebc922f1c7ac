namespace Tiv;

/// <summary>Shown if a siege goes on without the player. They may come late, or come back on another side.</summary>
[Window(UI_UID.SiegeWarEnterPopup, "UI/SiegeWarEnterPopup", Layer.TopPopup)]
internal sealed class CUISiegeWarEnterPopup : WarEnterPopup
{
    private const float Late = 60, Back = 6;

    protected override float Delay => War.m_bSiegeWarReJoin ? Back : Late;
    protected override CNetData.TeamBattle Battle => War;

    private static CNetData.CSiegeWarManager War => CNetData.s_Instance.SiegeWarManager;

    protected override void Enter()
    {
        War.m_bSiegeWarReJoin = false;
        CNetHandler.s_Instance.EnterZone(Travel.Order, War.m_nMapindex, 0);
    }

    protected override void GiveUp()
    {
        War.m_bSiegeWarReJoin = false;
        if (CNetData.s_Instance.m_SiegeWarJoinInfo.Value is { } plan)
        {
            plan.m_bSiegeWarMapDelayJoin = false;
        }
    }
}

/// <summary>Says whether the castle was defended, lost or conquered. Then the result opens, or the player leaves the map until the next round.</summary>
[Window(UI_UID.SiegeImagePopup, "UI/SiegeImagePopup", Layer.Popup)]
internal sealed class CUISiegeImagePopup : WarImagePopup
{
    private bool _over;

    protected override bool IsReady => _over || Result.m_nMoveForceMapIndex != 0;

    private static CNetData.TeamBattleResult Result => CNetData.s_Instance.siegeWarBattleResult;

    public void SetWinTeam(bool won, string text)
    {
        _over = true;
        Show(won, text);
    }

    /// <summary>Shown when the sides change. Nobody has won the siege yet.</summary>
    public void SetChange(string text)
    {
        _over = false;
        Show(won: true, text);
    }

    protected override void GoOn()
    {
        if (_over)
        {
            Close();
            CUIManager.s_Instance.OpenWindow(UI_UID.SiegeResult);
        }
        else
        {
            WarExit.Go(Result);
        }
    }

    protected override void OnDestroyed()
    {
        if (!_over)
        {
            Result.Clear(); // the next exit can lead to another map
        }
    }
}

/// <summary>The result of a siege.</summary>
[Window(UI_UID.SiegeResult, "UI/SiegeBattleResult", Layer.TopPopup, BackKey = BackKey.Waits)]
internal sealed class CUISiegeResult : WarResultWindow
{
    protected override CNetData.TeamBattleResult Result => Data.siegeWarBattleResult;
    protected override CNetData.TeamBattle War => Data.SiegeWarManager;
    protected override uint MyScore =>
        Data.siegeWarContributeInfoList.Find(static row => row.PlayerID == CActorMyPlayer.MyUID)?.m_nTotalScore ?? 0;
    protected override uint RewardID => CGameTable.MapDataBattle.TryGet(Result.MapIndex, out var known) ? (uint)known.Siege_Reward_Id : 0;
    protected override bool IsHired => Data.SiegeWarMercenarySoldierManager.IsMercenary;
    protected override string Why => CLocalization.Format(
        Result.nWinerTeam switch { 0 => "Text_SiegeOut", 1 => "Text_SiegeKeptBy", _ => "Text_SiegeTakenBy" },
        Data.domainWarBattleResult.WinnerName);
}

/*
 * Turns the domain plan in the net data into a button with two phases, waiting and war, which
 * PhaseEnd and Step both tell apart through IsWaiting. A tap asks the server for entry to the
 * war's map after the checks in OnClick.
 */
using R3;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Shown before and during a war for a domain.</summary>
internal sealed class CUIDomainButton : ContentButton
{
    private static CNetData.CDomainJoinInfo? Plan => Data.m_domainJoinInfo.Value;
    private static bool IsWaiting => Plan is { } plan && GameTimer.GetEndRemainTime(plan.EnterableTime) >= 0;

    protected override EMapType Place => EMapType.MT_FIELD_BATTLE;

    /// <summary>
    /// With 60 left until EnterableTime and 600 until StartToNowTime, the first is returned; once
    /// the first is below 0, the second is, until less than 1 remains of it.
    /// </summary>
    protected override long? PhaseEnd => Plan is not { } plan || GameTimer.GetEndRemainTime(plan.StartToNowTime) < 1 ? null
        : IsWaiting ? plan.EnterableTime : plan.StartToNowTime;

    protected override Call? Invitation => Data.DomainManager.ETeamBattleState != ETeamBattleState.E_TEAM_BATTLE_PLAY ? null
        : new Call(Format("Text_War_Opens", CGameTable.MapData.GetValue(Data.DomainManager.m_nMapindex).Name), "Text_RemainTimeSiegeWarEnd");

    protected override void OnCreate()
    {
        base.OnCreate();
        Data.m_domainJoinInfo.Subscribe(plan =>
        {
            // The value becomes null when there is no plan, and then there are no bids to ask for.
            if (plan != null)
            {
                Net.cs_domainwar_get_bid_succ_req();
            }
        }).EndWith(this);
    }

    protected override string Step => GetValue(IsWaiting ? "Text_Ready" : "Text_Doing");

    protected override void OnClick()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            CNotice.Refuse(GetValue("msg_state_walk_block"));
        }
        else if (!Data.IsGuild())
        {
            CMessageBox.Show(GetValue("msg_domain_not_join"));
        }
        else if (CMapManager.Rules.IsCrossWorld)
        {
            CNotice.Refuse(GetValue("Text_CantNotUseTeleportItem"));
        }
        else if (!CMapManager.IsDomainWarMap)
        {
            EndHunt();
            Net.cs_domainwar_map_enter_req();
        }
    }
}

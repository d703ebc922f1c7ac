/*
 * Turns the state of the war into the caption and remaining time that the league button shows. The
 * server's state drives it: each change resets the base's count of late seconds, and entering also
 * requests the rounds. If a phase runs out without news, the base asks again through AskState.
 */
using static Tiv.EWorldSiegeWarState;

namespace Tiv;

/// <summary>Shown during the war on the Three Bridges, and while guilds bid for it.</summary>
internal sealed class CUIWorldSiegeWarButton : LeagueButton
{
    protected override CNetData.CWorldSiegeWar War => Data.WorldSiegeWar;
    private CGameTable.SWorldSiegeMain Plan => War.m_sOpenWorldSiegeData;

    protected override EMapType Place => EMapType.MT_WORLD_SIEGE_WAR;

    protected override string Title => "WorldSiege_Call";
    protected override int Sides => LeagueRules.Three;

    /// <summary>Also calls masters to the bids, because a guild that misses them can't take part that day.</summary>
    protected override Call? Invitation => War.m_eState.Value == BID && Data.IsGuildMaster()
        ? new Call(CLocalization.GetValue("WorldSiege_Bids"), "Text_RemainTimeSiegeWarStart", "Text_DomainBidding")
        : base.Invitation;

    /// <summary>
    /// While guilds bid, the time runs on to the end of the preparation, but the next state is due
    /// earlier. With 600 seconds for bids and 300 for preparation, it counts from 900, and the base
    /// starts asking at 300. A result that isn't final reads as ready, because another round
    /// follows. Other states give null, which hides the button.
    /// </summary>
    protected override Phase? Present => War.m_eState.Value switch
    {
        BID => new Phase("Monarch_HUD_Ready", War.m_dateServerEvent,
            Plan.WorldSiegeBidTime + Plan.WorldSiegeReadyTime, Plan.WorldSiegeReadyTime),
        READY => new Phase("Monarch_HUD_Ready", War.m_dateServerEvent, Plan.WorldSiegeReadyTime),
        ENTER => new Phase(Ready, War.m_dateServerEvent, Plan.WorldSiegeEnterTime),
        STARTED => new Phase("Monarch_HUD_Progress", War.m_dateServerEvent, Plan.WorldSiegeRoundTime),
        RESULT => new Phase(War.m_blFinalRound ? "Monarch_HUD_Result" : "Monarch_HUD_Ready", War.m_dateServerEvent, Plan.RoundResultTime),
        _ => null,
    };

    /// <summary>Never hidden, because nothing else shows the time on the bridges.</summary>
    protected override bool IsHidden => false;

    protected override void AskState() => Net.cs_world_siege_war_state_req();
    protected override void AskRounds() => Net.cs_world_siege_war_round_info_req();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only ENTER requests the rounds, since their answer decides who may enter and so whom the
        // base invites.
        R3.ObservableSubscribeExtensions.Subscribe(War.m_eState, state => OnChangeState(gathers: state == ENTER)).EndWith(this);
    }

    protected override void OnClick()
    {
        EndHunt();
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WORLDSIEGEWAR, showMsg: true))
        {
            CUIManager.s_Instance.OpenGroupWindow(UI_UID.WorldSiegeWarWindow, (int)CUILeagueWindow.EGroupView.E_Info);
        }
    }
}

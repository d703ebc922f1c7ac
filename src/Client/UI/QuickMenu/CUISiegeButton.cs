/*
 * Follows the siege plan held in the shared data, and shows the time until the siege starts, then
 * until it ends. New plans trigger a quiet entry request, while OnFrame starts the countdown on
 * the siege's map. A click asks the server for entry.
 */
using R3;

namespace Tiv;

/// <summary>Shown before and during a siege. It leads there.</summary>
internal sealed class CUISiegeButton : ContentButton
{
    private const int CountsFrom = 10;
    private bool _counts;

    protected override EMapType Place => EMapType.MT_CASTLE_BATTLE;

    /// <summary>
    /// The start counts while it is ahead, then the end. With a start of 1000 and an end of 4600,
    /// time 900 gives 1000, time 1000 gives 4600, and time 4600 gives null, which hides the button.
    /// </summary>
    protected override long? PhaseEnd => Data.m_SiegeWarJoinInfo.Value is not { } war ? null
        : war.m_nSiegeWarStartTime > GameTimer.GetServerTime() ? war.m_nSiegeWarStartTime
        : war.m_nSiegeWarEndTime > GameTimer.GetServerTime() ? war.m_nSiegeWarEndTime
        : null;

    private static bool Waits => Data.m_SiegeWarJoinInfo.Value is { } war && war.m_nSiegeWarStartTime > GameTimer.GetServerTime();

    protected override string Step => CLocalization.GetValue(Waits ? "Text_Ready" : "Text_Doing");

    /// <summary>
    /// The news stays the same when the siege starts, so the base doesn't announce it twice. Only
    /// the text before the time changes.
    /// </summary>
    protected override Call? Invitation => Data.SiegeWarManager is not { m_nMapindex: not 0 and var castle, IsStillOn: true } ? null
        : new Call(CLocalization.Format("Text_War_Opens", CGameTable.MapData.GetValue(castle).Name),
            Waits ? "Text_RemainTimeSiegeWarStart" : "Text_RemainTimeSiegeWarEnd");

    protected override void OnCreate()
    {
        base.OnCreate();
        Data.m_SiegeWarJoinInfo
            .Where(static plan => plan != null && plan.m_nSiegeWarEndTime > GameTimer.GetServerTime() && !CMapManager.IsSiegeWarMap)
            .Subscribe(static _ => Net.cs_guild_siegewarfare_can_enter_req(quietly: true))
            .EndWith(this);
    }

    /// <summary>Starts the countdown for players who are already on the siege's map.</summary>
    protected override void OnFrame()
    {
        long left = Waits ? Data.m_SiegeWarJoinInfo.Value!.m_nSiegeWarStartTime - GameTimer.GetServerTime() : 0;
        bool counts = left is > 0 and <= CountsFrom && CMapManager.IsSiegeWarMap;
        if (counts && !_counts)
        {
            CUISiegeCountDown.Begin(left);
        }
        // Remembers the last frame, so that Begin runs once, when the time drops to 10 seconds or
        // the player arrives later than that.
        _counts = counts;
    }

    protected override void OnClick()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_walk_block"));
        }
        else if (CMapManager.Rules.IsCrossWorld)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
        }
        else if (!CMapManager.IsSiegeWarMap)
        {
            EndHunt();
            Net.cs_guild_siegewarfare_can_enter_req();
        }
    }
}

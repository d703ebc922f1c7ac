/*
 * Shows the button until the boss's opening period ends, unless the player is already inside. The
 * button depends on the boss's progress, but the call on its state, so the two can change at
 * different moments.
 */
namespace Tiv;

/// <summary>Shown while this world's boss can be visited.</summary>
internal sealed class CUIWorldBossButton : ContentButton
{
    protected override EMapType Place => EMapType.MT_WORLDBOSS;

    protected override long? PhaseEnd =>
        !WorldBossManager.m_bMapIn
        && Data.WorldBoss.Progress == EWorldBossProgress.WBP_WorldBoss_Open
        && GameTimer.GetEndRemainTime(Data.WorldBoss.m_WorldBossTime_Open.End) > 0
            ? Data.WorldBoss.m_WorldBossTime_Open.End : null;

    /// <summary>
    /// The text is the same at each opening. The base only repeats it after the call and the button
    /// have both been gone.
    /// </summary>
    protected override Call? Invitation => Data.WorldBoss.m_eState.Value != EWorldBossState.WORLD_BOSS_OPEN ? null
        : new Call(CLocalization.GetValue("Text_WorldBoss_Opens"), "Text_WorldBoss_DoorsClose");

    protected override string Step => CLocalization.GetValue("Text_WorldBoss_Button");

    protected override void OnClick()
    {
        if (CMapManager.Rules.IsCrossWorld)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
            return;
        }
        EndHunt();
        CUIManager.s_Instance.OpenWindow<CUIDungeon>()?.OpenWorldBossEnter();
    }
}

using R3;

namespace Tiv;

/// <summary>Shown while this world's boss can be visited.</summary>
internal sealed class CUIWorldBossButton : ContentButton
{
    private long _called;

    protected override EMapType Place => EMapType.MT_WORLDBOSS;

    protected override long? PhaseEnd =>
        !WorldBossManager.m_bMapIn
        && Data.WorldBoss.Progress == EWorldBossProgress.WBP_WorldBoss_Open
        && GameTimer.GetEndRemainTime(Data.WorldBoss.m_WorldBossTime_Open.End) > 0
            ? Data.WorldBoss.m_WorldBossTime_Open.End : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        Data.WorldBoss.m_eState.Subscribe(OnChangeState).EndWith(this);
    }

    protected override string Step => CLocalization.GetValue("Text_WorldBoss_Button");

    private void OnChangeState(EWorldBossState state)
    {
        // announced once, although the state is sent again on each map
        if (state == EWorldBossState.WORLD_BOSS_OPEN
            && End != null
            && Data.WorldBoss.m_WorldBossTime_Open.End is var end && end != _called)
        {
            _called = end;
            Call("Text_WorldBoss_Opens", "Text_WorldBoss_DoorsClose", "Monarch_UI_EnterBTN", static () => true);
        }
    }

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

using R3;

namespace Tiv;

/// <summary>The boss of this world takes visitors.</summary>
internal sealed class CUIWorldBossButton : ContentButton
{
    protected override EMapType Place => EMapType.MT_WORLDBOSS;

    protected override long? PhaseEnd =>
        !WorldBossManager.m_bMapIn && Data.WorldBoss.Progress == EWorldBossProgress.WBP_WorldBoss_Open && GameTimer.GetEndRemainTime(Data.WorldBoss.m_WorldBossTime_Open.End) > 0
            ? Data.WorldBoss.m_WorldBossTime_Open.End : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_txtStep.Text = CLocalization.GetValue("Text_WorldBoss_Button");
        Data.WorldBoss.m_eState.Subscribe(_ => Refresh()).EndWith(this);
        this.Hear(Net.WorldBossTold, _ => Refresh());
    }

    protected override void OnClick()
    {
        if (CMapManager.s_Instance.IsCrossWorldMap)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
            return;
        }
        EndHunt();
        CUIManager.s_Instance.OpenWindow<CUIDungeon>()?.OpenWorldBossEnter();
    }
}

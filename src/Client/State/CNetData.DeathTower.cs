namespace Tiv;

/// <summary>The tower of death, where players hunt each other and a rare monster.</summary>
internal sealed partial class CNetData
{
    public int m_nDeathTowerPlayerKillCount { get; set; }

    /// <summary>The rare monster and where it was last seen; null if there is none.</summary>
    [Lasts(Life.Map)] public (uint Object, Vector3 Position)? DeathTowerRareMonster { get; set; }

    public void DeathTower_RareMonsterDead(uint dead) =>
        DeathTowerRareMonster = DeathTowerRareMonster?.Object == dead ? null : DeathTowerRareMonster;
}

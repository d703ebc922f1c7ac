namespace Tiv;

/// <summary>Finds monsters for automatic fighting when there are none nearby.</summary>
internal sealed partial class CMapManager
{
    public bool IsAutoMoveMonsterPosition() =>
        CActorMyPlayer.HasInstance && IsMapStart
        && CActorMyPlayer.s_Instance.ProcessAuto == CActorMyPlayer.EAutoType.AT_BATTLE && Rules.FarHunts switch
        {
            FarHunts.Never => false,
            FarHunts.Always => true,
            _ => !CActorMyPlayer.s_Instance.InSafeZone,
        };

    /// <summary>The nearest place on this map where this kind of creature lives; null if there is none.</summary>
    public Vector3? NearestHerd(uint creature) =>
        m_detailContainer.m_dicMonster.Values.Where(placed => placed != null && placed.m_monsterProperties.m_nDBIndex == creature)
            .Select(static placed => (Vector3?)placed.GetQuestPosition())
            .MinBy(static place => Vector3.DistanceSquared(place!.Value, CActorMyPlayer.s_Instance.Node.Position));

    /// <summary>The nearest other monster zone, or else the nearest place where monsters appear; zero if there is neither.</summary>
    public Vector3 GetNearMonsterPosition()
    {
        if (!IsAutoMoveMonsterPosition())
        {
            return Vector3.Zero;
        }
        Vector3 from = CActorMyPlayer.s_Instance.Node.Position;
        uint here = m_detailContainer.GetMonsterZoneIndex(from);
        IEnumerable<Vector3> zones = m_detailContainer.m_dicMonsterZone.Where(zone => zone.Key != here && zone.Value != null)
            .Select(static zone => zone.Value.Node.Position);
        IEnumerable<Vector3> spawns = m_detailContainer.m_dicMonster.Values.Where(static placed => placed != null)
            .Select(static placed => placed.GetBasePosition());
        return zones.Any() ? zones.MinBy(Distance) : spawns.Any() ? spawns.MinBy(Distance) : Vector3.Zero;

        float Distance(Vector3 place) => Vector3.DistanceSquared(place, from);
    }
}

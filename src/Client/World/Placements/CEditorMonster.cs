namespace Tiv;

/// <summary>A kind of monster and the zones where it lives.</summary>
internal sealed class CEditorMonster : CEditorObjectBase
{
    private const float Near = 100;

    public CMonsterProperties m_monsterProperties = new();

    /// <summary>A place in one of its zones, preferably near the player.</summary>
    public override Vector3 GetPosition() => GetMonsterZonePosition(skipCurrentZone: false);

    public Vector3 GetBasePosition() => m_baseProperties.m_vPosition;

    /// <param name="skipCurrentZone">True to leave out the zone where the player is, as they have just looked there.</param>
    public Vector3 GetMonsterZonePosition(bool skipCurrentZone)
    {
        if (!CMapManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            return GetBasePosition();
        }
        Vector3 player = CActorMyPlayer.s_Instance.Node.Position;
        uint skipped = skipCurrentZone ? CMapManager.s_Instance.DetailContainer.GetMonsterZoneIndex(player) : 0;
        List<Vector3> places = [.. Places(skipped)];
        List<Vector3> near = places.FindAll(place => Vector3.Distance(place, player) <= Near);
        return near.Count > 0 ? near.RandomElement() : places.Count > 0 ? places.RandomElement() : GetBasePosition();
    }

    /// <summary>The nearest place where it can be found.</summary>
    public Vector3 GetQuestPosition() =>
        CMapManager.HasInstance && CActorMyPlayer.HasInstance
            ? Places(skipped: 0).DefaultIfEmpty(GetBasePosition())
                .MinBy(place => Vector3.DistanceSquared(place, CActorMyPlayer.s_Instance.Node.Position))
            : GetBasePosition();

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        CResManager.s_Instance.EnterMonster(id, LocalName, position, yaw,
            m_monsterProperties.m_nDBIndex, m_baseProperties.m_strResourceName, isBatchRes: true, null);
        base.EnterObject(id, position, yaw);
    }

    private IEnumerable<Vector3> Places(uint skipped) =>
        from entry in m_monsterProperties.m_listMonsterZone
        where entry.m_nMonsterZoneIndex != 0 && entry.m_nMonsterZoneIndex != skipped
        let zone = CMapManager.s_Instance.DetailContainer.m_dicMonsterZone.GetValueOrDefault(entry.m_nMonsterZoneIndex)
        where zone != null
        from place in zone.GetSubPositions()
        select place;
}

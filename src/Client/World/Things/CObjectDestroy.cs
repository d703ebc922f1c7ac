/*
 * Keeps the health, team and buff effects of a destroyable object. Health and team live in the
 * DestroyData of the EnterObject, and the base class reads them back through IsAlive, CurHP and
 * ShownHealth to choose the look and the clickable box. A hit therefore stores the new health
 * first and then calls the base, which calls SetDead at zero. InitDestroy must load the table row
 * before InitObject, as the HUD made there already asks whether this is a tower.
 */
using static Tiv.EDestroyObjectType;

namespace Tiv;

/// <summary>An object that can be destroyed, such as a gate or a tower that teams fight for.</summary>
internal sealed class CObjectDestroy : CMapObjectBase
{
    private readonly Dictionary<uint, CInstFx> m_dicBuffFX = [];

    private CGameTable.SObjectDataDestroy m_sObjectDataDestroy;
    private bool _available = true;

    public CGameTable.SObjectDataDestroy ObjectDataDestroy => m_sObjectDataDestroy;
    public CEnterDestroy? EnterDestroy => EnterObject as CEnterDestroy;
    public override uint BatchIndex => EnterDestroy?.DestroyData?.m_nBatchIdx ?? 0;
    /// <summary>
    /// Health decides while there is data, even if the object isn't available. Without data the
    /// base falls back on Available, which is then false too.
    /// </summary>
    public override bool IsAlive => EnterDestroy?.DestroyData is { } data ? data.m_nCurHP > 0 : base.IsAlive;

    public override bool Available
    {
        get => EnterDestroy?.DestroyData != null && _available;
        set => _available = value;
    }

    protected override bool HasFooting => m_sObjectDataDestroy.DestroyType != E_SIEWAR_CASTLE_GATE;
    protected override int CurHP => EnterDestroy?.DestroyData?.m_nCurHP ?? 0;

    private bool IsTower => m_sObjectDataDestroy.DestroySubType is
        ETDestroySubType.E_WORLDSIEGEWAR_LARGE_TOWER or ETDestroySubType.E_WORLDSIEGEWAR_MEDIUM_TOWER
            or ETDestroySubType.E_WORLDSIEGEWAR_SMALL_TOWER;

    public void InitDestroy(string id, string name, bool isLocal)
    {
        (m_blEnableNavObstacle, _available) = (true, true);
        // An unknown index leaves the row as it was, which is the default after ClearObject.
        if (CGameTable.ObjectDataDestroy.IsKey(m_nTableIndex))
        {
            m_sObjectDataDestroy = CGameTable.ObjectDataDestroy.GetValue(m_nTableIndex);
            m_fLocalScale = m_sObjectDataDestroy.ModelSizeRatio;
            // a gate closes the whole passage
            IsBox = m_sObjectDataDestroy.ColliderShape != 0
                && (CMapManager.IsCrossWorldBossMap || m_sObjectDataDestroy.DestroyType == E_SIEWAR_CASTLE_GATE);
        }
        InitObject(id, name, EObjectKind.OK_DESTROY, EObjectBaseType.OT_OBJECT_DESTROY, isLocal);
        if (CMapManager.IsWorldSiegeWarMap && EnterDestroy?.DestroyData is { } data)
        {
            data.m_vecDebuff.ForEach(AddWorldSiegeWarObjectBuff);
            // The effects are now tracked in m_dicBuffFX; emptying the list keeps a later
            // initialisation with the same data from adding them again.
            data.m_vecDebuff.Clear();
        }
    }

    public void AddWorldSiegeWarObjectBuff(uint buff)
    {
        // A repeated buff restarts its effect; without this, Add would throw on the existing key.
        RemoveWorldSiegeWarObjectBuff(buff);
        if (CGameTable.BuffData.IsKey(buff)
            && CResManager.s_Instance.AddFX(CGameTable.BuffData.GetValue(buff).Effect_Path,
                0, Node.Position, Node.Rotation, Node) is { } effect)
        {
            m_dicBuffFX.Add(buff, effect);
        }
    }

    public void RemoveWorldSiegeWarObjectBuff(uint buff)
    {
        if (m_dicBuffFX.Remove(buff, out CInstFx? effect))
        {
            effect.Alive()?.DeleteFx();
        }
    }

    /// <summary>Sets the team that holds the tower. It gets the team's sign and can't be attacked by its members.</summary>
    public void SetOccupationTeamData(EWorldSiegeWarTeam team)
    {
        if (!IsTower || EnterDestroy?.DestroyData is not { } data)
        {
            return;
        }
        // Stored even when there is no label yet, because CreateHud reads the team from here and
        // calls this method again.
        data.m_bTeamID = (byte)team;
        if (m_nTeam != (int)team)
        {
            m_nTeam = (int)team;
            Broker.Publish(new WorldMessages.Changed(this)); // maps also show the team
        }
        if (m_UILabelTop == null)
        {
            return;
        }
        (CHudUnitManager.EHUD_TYPE type, string sprite) = TeamMark.Of(EMapType.MT_WORLD_SIEGE_WAR, (int)team);
        // The old sign goes first, so a change of team doesn't leave two, and a team without a
        // sprite shows none.
        m_UILabelTop.RemoveButton(type);
        if (sprite.Length > 0)
        {
            m_UILabelTop.AddButton(type, sprite, () => CActorMyPlayer.s_Instance.SelectedObject(this));
        }
    }

    public override void CreateHud()
    {
        base.CreateHud();
        SetOccupationTeamData((EWorldSiegeWarTeam)(EnterDestroy?.DestroyData?.m_bTeamID ?? 0));
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        if (EnterDestroy?.DestroyData is { } data)
        {
            data.m_nCurHP = hit.CurHP;
        }
        return base.OnReactBegin(hit);
    }

    public override void SetDead()
    {
        if (EnterDestroy?.DestroyData is { } data)
        {
            // Death can also come without a hit. With health left, IsAlive would stay true and the
            // base would keep the box clickable.
            data.m_nCurHP = 0;
        }
        base.SetDead();
        Broker.Publish(new WorldMessages.Changed(this));
    }

    public override void ClearObject()
    {
        foreach (CInstFx effect in m_dicBuffFX.Values)
        {
            effect.Alive()?.DeleteFx();
        }
        m_dicBuffFX.Clear();
        base.ClearObject();
        m_sObjectDataDestroy = default;
    }

    /// <summary>
    /// With a maximum of 500, health 351 gives 70.2 and looks intact, 350 gives 70 and looks
    /// damaged, and 150 gives 30 and looks broken. Null, also returned for a maximum of 0, makes
    /// hits play the ordinary hit animation.
    /// </summary>
    protected override float? ShownHealth(int hp) =>
        m_sObjectDataDestroy.DestroyType is E_DOMAIN_PROTECT_STONE or E_SIEWAR_PROTECT_STONE or E_SIEWAR_PORTAL
        && EnterDestroy?.DestroyData is { m_nMaxHP: > 0 } data
            ? 100f * hp / data.m_nMaxHP
            : null;
}

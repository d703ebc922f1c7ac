/*
 * Runs a fighting NPC from two sources: its table row, read in InitNpc, and its placement on the
 * map, looked up again through BatchIndex whenever it is needed. Hits arrive in OnReactBegin and
 * death in SetDead, and both can publish Changed for listeners elsewhere. A click and the shop
 * button both end in OnOpenNpcShop, which either refuses the player with a notice or asks for the
 * respawn choice by message. InitNpc has to run first, as the other methods read the row.
 */
using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>An NPC that takes part in fights, such as guards, towers, gates and the manager of a castle's defence.</summary>
internal sealed class CActorNpcAction : CActorBase
{
    private const int Defenders = 1;

    private CGameTable.SNpcActionData m_sNpcData;

    public CGameTable.SNpcActionData NpcData => m_sNpcData;
    public CEnterNpcAction? EnterNpcAction => EnterActor as CEnterNpcAction;
    public bool IsSiegeObject =>
        m_sNpcData.Npc_Action_Type is ENpcActionType.NAT_SIEGEWARFARE_TOWER
        or ENpcActionType.NAT_SIEGEWARFARE_DOOR or ENpcActionType.NAT_SIEGEWARFARE_PORTAL;
    public override bool IsTargeting => m_sNpcData.Is_Target;
    public override bool IsRotation => m_sNpcData.Is_Rotation;
    public override uint BatchIndex => EnterNpcAction?.NpcData?.m_nBatchIdx ?? 0;

    public void InitNpc(string id, string name, bool isLocal)
    {
        // Read before NotActor is set below, because IsSiegeObject looks at this row. A ratio of 0
        // or less in it keeps the scale the actor already has.
        m_sNpcData = CGameTable.NpcActionData.GetValue(m_nTableIndex);
        m_fLocalScale = m_sNpcData.Model_Size_Ratio > 0 ? m_sNpcData.Model_Size_Ratio : m_fLocalScale;
        NotActor = IsSiegeObject;
        InitActor(id, name, OT_ACTOR_NPC_ACTION, isLocal);
        if (Placement is { } placed)
        {
            ShowType = (EShowType)placed.m_npcProperties.m_nShowType;
        }
    }

    public override void CreateHud()
    {
        base.CreateHud();
        if (m_sNpcData.Talk_Id != 0)
        {
            m_UILabelTop?.AddButton(HT_NPC_TALK_BUTTON, $"UI_HUD_Minimap_{UI_MINIMAP_ICON.Npc_Quest}", OnOpenTalk);
        }
        // OnOpenNpcShop tests the same icon again, since a click on the NPC gets there without
        // this button.
        if (Placement is { m_npcProperties.m_nIconType: UI_MINIMAP_ICON.Npc_SiegeKeeper })
        {
            m_UILabelTop?.AddButton(HT_NPC_SHOP_BUTTON, $"UI_HUD_Minimap_{UI_MINIMAP_ICON.Npc_SiegeKeeper}", OnOpenNpcShop);
        }
    }

    public override void OnPicking() => OnOpenNpcShop();

    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        if (CGameTable.NpcActionSkill.TryGet(skill, out var row))
        {
            // The two speeds multiply: a row with 1.2 and an attack speed of 1.5 play at 1.8. A
            // skill without a row shows no animation here.
            ShowAttack(skill, row.Ani_Name, row.Ani_Speed * attackSpeed);
        }
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = base.OnReactBegin(hit);
        TakeHealth(hit.CurHP);
        if (IsSiegeObject && IsAlive) // its fall is announced anyway
        {
            Broker.Publish(new WorldMessages.Changed(this));
        }
        return attacker;
    }

    public override void SetDead()
    {
        base.SetDead();
        // Unlike the message after a hit, this one goes out for every NPC of this class, not just
        // siege objects.
        Broker.Publish(new WorldMessages.Changed(this));
    }

    /// <summary>Lets a castle's defenders choose where they revive.</summary>
    private void OnOpenNpcShop()
    {
        if (Placement is not { m_npcProperties.m_nIconType: UI_MINIMAP_ICON.Npc_SiegeKeeper } || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        if (player.m_nTeam != Defenders)
        {
            CNotice.Refuse(CLocalization.Format("msg_not_use_team", CGameUtility.GetTeamName((int)m_sNpcData.Npc_Action_Team)));
        }
        else if (m_sNpcData.NpcActionSubType == ENpcActionSubType.E_SIEGEWAR_MANAGER)
        {
            // Comes before the mercenary check, so a refused mercenary attends to the NPC as well.
            player.AttendTo(this);
            if (player.EnterPlayer?.PlayerData is { m_blMercenary: true })
            {
                CNotice.Refuse(CLocalization.GetValue("msg_not_use_mercenary"));
            }
            else
            {
                Broker.Publish(new WorldMessages.SiegeRespawn(this));
            }
        }
    }

    /// <summary>
    /// Null without a map manager or a matching entry, so callers match it against a pattern before
    /// use.
    /// </summary>
    private CEditorNpcAction? Placement => CMapManager.HasInstance ? CMapManager.s_Instance.FindNpcAction(BatchIndex) : null;

    private void OnOpenTalk() => ShowTalk(m_sNpcData.Talk_Id);
}

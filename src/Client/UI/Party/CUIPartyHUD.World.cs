namespace Tiv;

/// <summary>What the party changes in the world: the labels of its members, and the numbers above its targets.</summary>
internal sealed partial class CUIPartyHUD
{
    private static void ShowInWorld(uint uid)
    {
        if (CResManager.s_Instance.FindPlayer(uid) is { } player)
        {
            player.UpdateHudBar();
            CUIManager.s_Instance.m_UIMainHUD?.UIMinimap.AddObject(player);
        }
    }

    private static void MarkTargets()
    {
        List<CObjectBase> present = [];
        CResManager.s_Instance.CollectObjects(present);
        foreach (CActorBase actor in present.OfType<CActorBase>())
        {
            actor.PartyTargetNum = Party.GetPartyTargetNum(actor.m_nID);
        }
    }

    /// <summary>The party leader removes the numbers of targets that have fallen or are gone.</summary>
    private static void ForgetFallenTargets()
    {
        if (!Net.IsPartyMaster)
        {
            return;
        }
        foreach (CNetData.CPartyTarget target in Party.Targets.Values.ToArray())
        {
            if (target.m_MapIndex != Net.MapID
                || CResManager.s_Instance.FindActor((EObjectBaseType)target.m_byTargetType, target.m_nTargetUID) is not { IsAlive: true })
            {
                Party.Targets.Remove(target.m_SlotIndex);
                Net.cs_party_target_set_req(target.m_SlotIndex, EObjectBaseType.OT_NONE, 0, default);
            }
        }
    }
}

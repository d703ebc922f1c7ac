using static Tiv.QuickSlotButton.ESlotType;

namespace Tiv;

/// <summary>The way from a slot to a used skill or item. What the server would refuse isn't asked for.</summary>
internal sealed partial class QuickSlotButton
{
    /// <param name="bUserInput">The player touched it, and is told why nothing happens.</param>
    public void Use(bool bUserInput)
    {
        if (!CGameManager.s_blInGameStart || !CActorMyPlayer.HasInstance || !CMapManager.HasInstance || !CMapManager.IsMapStart || !CActorMyPlayer.s_Instance.IsAlive)
        {
            return;
        }
        string refusal = DataSlotType == ST_ITEM ? UseItem(bUserInput) : UseSkill(CActorMyPlayer.s_Instance, bUserInput);
        if (refusal.Length > 0 && bUserInput)
        {
            CNotice.Log(CLocalization.GetValue(refusal));
        }
    }

    private string UseItem(bool bUserInput)
    {
        if (!CNetData.s_Instance.m_dicInvenItem.TryGetValue(DataOID, out CNetData.CItemData? item) || item.m_blLock || Item is not { } row)
        {
            return "";
        }
        if (CActorMyPlayer.s_Instance.States.Blocks(row.ItemSubType))
        {
            return "msg_state_item_use_block";
        }
        CUIManager.s_Instance.UseWithCheck(item, blAutoUse: !bUserInput, blQuickSlot: true);
        return "";
    }

    private string UseSkill(CActorMyPlayer player, bool bUserInput)
    {
        if (Skill is not { } row)
        {
            return "";
        }
        CNetData data = CNetData.s_Instance;
        bool teleports = row.IsInEffectType(EEffectOptionType.EOT_Teleport);
        string refusal = player.StateSkillUseBlock || player.StateMagicSkillUseBlock ? "msg_state_skill_use_block"
            : data.m_MyPlayer.m_nMP < row.m_Use_MP ? "ERR_NO_MP"
            : data.m_MyPlayer.m_nHP < row.m_Use_HP ? "ERR_NO_HP"
            : row.m_Use_Item_ID != 0 && data.GetItemTotleCount(row.m_Use_Item_ID, exceptLock: true) < row.m_Use_Item_amount ? "ERR_NO_ITEM_COUNT"
            : teleports && CMapManager.s_Instance.IsNotTeleport ? "Text_CantNotUseTeleportItem"
            : "";
        if (refusal.Length > 0 || UseBlock || player.IsGrab)
        {
            return refusal;
        }
        if (teleports)
        {
            CHuntSchedule.Present?.OnTravel();
            CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.AutoAttackReset();
        }
        return player.AddNextSkill(DataIndex, bUserInput) ? "" : "ERR_INVALID_TARGET";
    }
}

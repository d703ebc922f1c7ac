using static Tiv.QuickSlotButton.ESlotType;

namespace Tiv;

/// <summary>Using the skill or item in a slot. Requests that the server would refuse aren't sent.</summary>
internal sealed partial class QuickSlotButton
{
    /// <summary>The skill with which a character can vanish from a fight between players.</summary>
    private const uint Vanishing = 706;

    /// <param name="bUserInput">True if the player has pressed the slot. They are then told if it can't be used.</param>
    public void Use(bool bUserInput)
    {
        if (!CGameManager.s_blInGameStart
            || !CActorMyPlayer.HasInstance
            || !CMapManager.HasInstance
            || !CMapManager.IsMapStart
            || !CActorMyPlayer.s_Instance.IsAlive)
        {
            return;
        }
        string refusal = DataSlotType == ST_ITEM ? UseItem(bUserInput) : UseSkill(CActorMyPlayer.s_Instance, bUserInput);
        if (refusal.Length > 0 && bUserInput)
        {
            CNotice.Refuse(CLocalization.GetValue(refusal), Node);
        }
    }

    private string UseItem(bool bUserInput)
    {
        if (Item is not { } row)
        {
            return "";
        }
        if (!CNetData.s_Instance.m_dicInvenItem.TryGetValue(DataOID, out CNetData.CItemData? item) || item.m_blLock)
        {
            return item == null ? "ERR_NO_ITEM" : "ERR_IS_SAFELOCK_ITEM";
        }
        if (CActorMyPlayer.s_Instance.States.Blocks(row.ItemSubType))
        {
            return "msg_state_item_use_block";
        }
        CUIManager.s_Instance.UseWithCheck(item, blAutoUse: !bUserInput, blQuickSlot: true);
        return "";
    }

    /// <summary>Whether a skill is forbidden on this map. Some maps of wars and bosses forbid skills that would spoil the fight.</summary>
    private static bool IsBannedHere(uint skill) => skill != 0
        && ((CMapManager.IsMonarchWarMap || CNetData.s_Instance.SColosseumData.m_bMapIn) && skill == Vanishing
            || CMapManager.IsSiegeWarMap && CGameTable.GuildWar.BannedSkills.Contains((int)skill)
            || CMapManager.IsCrossWorldBossMap && CGameTable.WorldBossConfig.BannedSkills.Contains((int)skill));

    private string UseSkill(CActorMyPlayer player, bool bUserInput)
    {
        if (Skill is not { } row)
        {
            return "";
        }
        if (IsBannedHere(DataIndex))
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem")); // also shown when the slot is used automatically
            return "";
        }
        if (bUserInput && !CGameUtility.IsPosibleHide(row.m_Buff_ID))
        {
            return "";
        }
        CNetData data = CNetData.s_Instance;
        bool teleports = row.IsInEffectType(EEffectOptionType.EOT_Teleport);
        string refusal = player.StateSkillUseBlock || player.StateMagicSkillUseBlock ? "msg_state_skill_use_block"
            : data.m_MyPlayer.m_nMP < row.m_Use_MP ? "ERR_NO_MP"
            : data.m_MyPlayer.m_nHP < row.m_Use_HP ? "ERR_NO_HP"
            : row.m_Use_Item_ID != 0 && data.GetItemTotleCount(row.m_Use_Item_ID) < row.m_Use_Item_amount ? "ERR_NO_ITEM_COUNT"
            : teleports && CMapManager.s_Instance.IsNotTeleport ? "Text_CantNotUseTeleportItem"
            : "";
        if (refusal.Length > 0 || UseBlock || player.IsGrab)
        {
            return refusal;
        }
        if (teleports)
        {
            CUIManager.EndAutomaticPlay();
        }
        return player.AddNextSkill(DataIndex, bUserInput) ? "" : "ERR_INVALID_TARGET";
    }
}

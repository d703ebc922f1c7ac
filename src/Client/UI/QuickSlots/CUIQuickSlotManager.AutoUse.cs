namespace Tiv;

/// <summary>Automatic use of the slots that the player has marked: potions when needed, buffs when they have run out, and attacks on a target.</summary>
internal sealed partial class CUIQuickSlotManager
{
    private const float AutoUseTime = 0.5f;
    private const int SoulLimit = 69001;

    /// <summary>Healing skills are only used below this share of health or mana. Otherwise a scratch would use up the skill that is needed a moment later.</summary>
    private const float Spent = 0.8f;

    private static CNetData.CPlayerGameData Me => Data.m_MyPlayer;

    /// <summary>The character's health in percent.</summary>
    private static float HealthPercent => Me.m_Ability.m_nMaxHP > 0 ? 100f * Me.m_nHP / Me.m_Ability.m_nMaxHP : 100;

    private static bool IsMinimumMpValueOptionSet =>
        COption.MPUseMinimumSetting
        && COption.MPuseMinimumGauge >= (Me.m_Ability.m_nMax_MP > 0 ? (long)Me.m_nMP * 100 / Me.m_Ability.m_nMax_MP : 0);

    public void UpdateAutoUse()
    {
        if (!CNetHandler.s_Instance.IsLogin || !CGameManager.s_blInGameStart || CSceneLoadManager.s_blLoading
            || !CMapManager.HasInstance || !CMapManager.IsMapStart
            || !CActorMyPlayer.HasInstance || !CActorMyPlayer.s_Instance.IsAlive || !DrinkPotion(CActorMyPlayer.s_Instance))
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        bool attended = player.ProcessAuto != CActorMyPlayer.EAutoType.AT_NONE || !player.Hand.HasLeft;
        if (CActorMyPlayer.IsListening
            || COption.UseAutomaticBuff == COption.EUseAutomaticBuff.OFF
            || (COption.UseAutomaticBuff == COption.EUseAutomaticBuff.MOTIONDETECTION && !attended))
        {
            return;
        }
        foreach (QuickSlotButton granted in (ReadOnlySpan<QuickSlotButton>)[m_aMapSkillSlotButton, m_aPetTransformSkillSlotButton])
        {
            bool alone = false;
            UseIfNeeded(player, granted, ref alone);
        }
        bool manaShort = false;
        foreach (QuickSlotButton button in m_aQuickSlotButton.AsSpan(0, MAX_QUICK_SLOT_COUNT))
        {
            UseIfNeeded(player, button, ref manaShort);
        }
    }

    private static void UseIfNeeded(CActorMyPlayer player, QuickSlotButton button, ref bool manaShort)
    {
        if (!button.ACTIVE || !button.AutoUse || button.DataOID == 0 || button.Disabled || button.CoolTime)
        {
            return;
        }
        if (button.Item is CGameTable.SItemDataConsumption item
            ? item.m_Auto_Use && IsNeeded(player, item)
            : button.Skill is { } skill && !CQuestManager.Teaches(skill.m_Index) && IsNeeded(player, skill, ref manaShort))
        {
            button.Use(bUserInput: false);
        }
    }

    /// <summary>Drinks a potion of the kind chosen in the options, if health is below the chosen limit. False if the character carries too many potions to drink any.</summary>
    private static bool DrinkPotion(CActorMyPlayer player)
    {
        uint kind = COption.HpPotionAutoUseIndex;
        if (CMapManager.s_Instance.IsNotPotion || COption.HpPotionAutoUsePercent < 1 || HealthPercent >= COption.HpPotionAutoUsePercent
            || CGameTable.ItemData.GetValueConsumption(kind) is not { } row
            || player.States.Blocks(EItemSubType.ICT_HP)
            || Times.IsItemCoolTime(kind)
            || CUIManager.s_Instance.m_UIMainHUD is not { } display)
        {
            return true;
        }
        if (display.UIPlayerInfo.m_blDisableUsePotion)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_err_potion_over_limit"));
            return false;
        }
        if (Data.m_dicInvenItem.TryGetValue(Data.FirstHpPotionUID, out CNetData.CItemData? stack))
        {
            display.UIPlayerInfo.SetPotionCoolTime(row.m_Cool_Time_Value);
            CUIManager.s_Instance.UseWithCheck(stack, blAutoUse: true, blQuickSlot: false);
        }
        else if (CUIPlayerInfo.MayChangeKind)
        {
            display.UIPlayerInfo.UpdatePotionCount(bHighPotionAutoUse: true);
        }
        return true;
    }

    private static bool IsNeeded(CActorMyPlayer player, CGameTable.SItemDataConsumption row) =>
        Me.m_bLevel >= row.m_Use_Level && !player.States.Blocks(row.ItemSubType) && row.ItemSubType switch
        {
            EItemSubType.ICT_HP => !CMapManager.s_Instance.IsNotPotion
                && IsWorthIt(row, EEffectOptionType.EOT_Recovery_HP_Potion, Me.m_nHP, Me.m_Ability.m_nMaxHP),
            EItemSubType.ICT_MP => IsWorthIt(row, EEffectOptionType.EOT_Recovery_MP_Potion, Me.m_nMP, Me.m_Ability.m_nMax_MP),
            EItemSubType.ICT_SOUL => row is not CGameTable.SItemDataConsumptionSpecial soul
                || Data.m_PropertyData.NormalSoul + soul.m_Add_Soul < SoulLimit,
            EItemSubType.ICT_BUFF => row is not CGameTable.SItemDataConsumptionBuff buff || !Times.IsBuffCoolTime(buff.m_Buff_Id),
            EItemSubType.ICT_ORDERSUMMON_PET => Data.MyPetIndex == 0,
            EItemSubType.ICT_DISSOLVE_CHARGE => row is not CGameTable.SItemDataConsumptionSpecial charge
                || CUIAutoDissolveInfo.CheckEnableUseAutoDissolveChargeItem(charge.m_Add_Soul),
            _ => true,
        };

    /// <summary>Whether a potion is worth drinking: nothing of it would be wasted, or at least half of the health or mana is missing.</summary>
    private static bool IsWorthIt(CGameTable.SItemDataConsumption row, EEffectOptionType gift, int now, int most)
    {
        int restores = (row.Efffect_Id ?? [])
            .Where(CGameTable.EffectData.IsKey)
            .Select(CGameTable.EffectData.GetValue)
            .Where(effect => effect.Option_Type == gift)
            .Sum(static effect => effect.Option_Value);
        return now < most && most - now >= Math.Min(restores, most / 2);
    }

    /// <summary>Whether a skill should be used now. Attacks aren't used while the player steers the character: they would lead it back to a target it is leaving.</summary>
    private static bool IsNeeded(CActorMyPlayer player, CGameTable.SSkillData row, ref bool manaShort)
    {
        if (!row.m_Auto_Type || player.Operation != null || player.StateSkillUseBlock || player.IsNextSkill()
            || (player.StateMagicSkillUseBlock && row.m_Skill_Atk_Series != ESkillAttackSeries.SAS_BASE_SKILL)
            || (row.m_Use_MP > 0 && (manaShort || IsMinimumMpValueOptionSet)))
        {
            return false;
        }
        bool onMyself = row.m_Target_Type == ESkillTargetType.STT_SELF
            || (player.SelfOn && row.IsInSkill_ApplayTarget_Type(ESkillApplayTargetType.SATT_SELF));
        if (onMyself ? !Helps(player, row) : player.IsSteered || !player.HaveAttackTarget())
        {
            return false;
        }
        if (Me.m_nMP < row.m_Use_MP)
        {
            manaShort = true; // cheaper skills after this one have to wait; otherwise there would never be enough mana for it
            return false;
        }
        return Me.m_nHP >= row.m_Use_HP && (row.m_Use_Item_ID == 0 || Data.GetItemTotleCount(row.m_Use_Item_ID) >= row.m_Use_Item_amount);
    }

    private static bool Helps(CActorMyPlayer player, CGameTable.SSkillData row)
    {
        if (CGameTable.BuffData.TryGet(row.m_Buff_ID, out var buff))
        {
            bool keepsUp = buff.Buff_Time >= row.m_Cool_Time; // a buff that ends before it can be renewed is kept for a fight
            return !Times.IsBuffCoolTime(row.m_Buff_ID) && !player.IsBusyElsewhere && (keepsUp || player.HaveAttackTarget());
        }
        bool heals = row.IsInEffectType(EEffectOptionType.EOT_Recovery_HP_Potion)
            || row.IsInEffectType(EEffectOptionType.EOT_Recovery_HP_Skill);
        bool refreshes = row.IsInEffectType(EEffectOptionType.EOT_Recovery_MP_Potion)
            || row.IsInEffectType(EEffectOptionType.EOT_Recovery_MP_Skill);
        return !(heals && Me.m_nHP > Spent * Me.m_Ability.m_nMaxHP) && !(refreshes && Me.m_nMP > Spent * Me.m_Ability.m_nMax_MP);
    }
}

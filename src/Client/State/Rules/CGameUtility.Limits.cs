namespace Tiv;

/// <summary>Limits on what the character can carry, use, buy and lose.</summary>
internal static partial class CGameUtility
{
    public const int NoLimit = -1;

    public static bool InvenCheckSpace(uint index, int count) => CNetData.s_Instance.InventoryRemainingCount > 0
        || Row(index) is { Stack_Count: > 1 } row && Held(index).Any(item => item.m_cCnt + count <= row.Stack_Count);

    public static int StackOf(uint index) => Math.Max(1, Row(index)?.Stack_Count ?? 1);

    /// <summary>How many more of an item fit into the bag: in free slots and in stacks that aren't full.</summary>
    public static long RoomInBag(uint index, int free) =>
        (long)StackOf(index) * free + Held(index).Sum(item => Math.Max(0, StackOf(index) - item.m_cCnt));

    public static int GetLimitCountByType(EItemMaxHaveType _) => CNetData.s_Instance.m_MyPlayer.m_Ability.m_nMaxItemCountHP;

    /// <summary>The text of a refusal with the limit, because the bag may still have free slots.</summary>
    public static string TooManyPotions(string key) => CLocalization.Format(key, GetLimitCountByType(EItemMaxHaveType.ICLT_HP));

    /// <summary>How many more items of a limited kind the character can have.</summary>
    public static int GetLeftCountLimitType(EItemMaxHaveType kind) =>
        kind == EItemMaxHaveType.ICLT_NONE
            ? NoLimit
            : Math.Max(0, GetLimitCountByType(kind) - CNetData.s_Instance.m_dicCountLimit.GetValueOrDefault(kind));

    public static int GetLeftCountLimitType(uint index) => Row(index) is { } row ? GetLeftCountLimitType(row.ItemMaxHaveType) : 0;

    /// <summary>Experience as a percentage of what the character's level needs; empty at the highest level.</summary>
    public static string ExpToPercent(long exp)
    {
        int playerClass = (int)CNetData.s_Instance.GetMyPlayerClass();
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        return CGameTable.PlayerLevel.TryGet(playerClass, level, out var row) && row is { Lv_Up_Need_Exp: > 0 }
            ? StringHelper.PercentDecimalDigits((double)exp / row.Lv_Up_Need_Exp, 2) : "";
    }

    /// <summary>How far a character is within its level, in percent. At the highest level experience still grows, so it is limited to 100.</summary>
    public static string ExpToPercent(int playerClass, int level, long total) =>
        CGameTable.PlayerLevel.TryGet(playerClass, level, out var row) && row is { Lv_Up_Need_Exp: > 0 }
            ? StringHelper.PercentDecimalDigits(Math.Min(1, (double)(total - row.Exp) / row.Lv_Up_Need_Exp), 4) : "";

    /// <summary>The experience lost by a fall, in percent of what the level needs.</summary>
    public static float GetDeathPanelty(CGameTable.SPlayerAlignmentData alignment)
    {
        int playerClass = (int)CNetData.s_Instance.GetMyPlayerClass();
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        if (!CGameTable.PlayerLevel.TryGet(playerClass, level, out var row) || row is not { Lv_Up_Need_Exp: > 0 })
        {
            return 0;
        }
        float loss = row.Dead_Penalty_Exp * 1000 / row.Lv_Up_Need_Exp * 0.1f;
        return loss * (alignment.Dead_Exp_Drop_Rate_Add * 0.1f + 100) * 0.01f;
    }

    public static float GetDeathPanelty(EPlayerAlignment alignment)
    {
        int at = CGameTable.PlayerAlignmentData.ListContainer.FindIndex(row => row.Player_Alignment == alignment);
        return at < 0 ? 0 : GetDeathPanelty(CGameTable.PlayerAlignmentData.ListContainer[at]);
    }

    /// <summary>The tax on a purchase. The shop's rate is in thousandths of a percent, the local one in percent.</summary>
    public static long NpcShopTax(int price, int shopTax, int localTax) =>
        (long)MathF.Round((Math.Max(0, shopTax) / 1000 + Math.Max(0, localTax)) * (float)price / 100, MidpointRounding.ToEven);

    public static bool IsUseClass(EUseClass classes) => IsUseClass(CNetData.s_Instance.GetMyPlayerClass(), classes);

    /// <summary>True if the class can use something; no flag means all classes.</summary>
    public static bool IsUseClass(EPlayerClass playerClass, EUseClass classes) =>
        classes == EUseClass.UC_COMMON || ((int)classes & ClassBit(playerClass)) != 0;

    /// <summary>True if only this class can use something.</summary>
    public static bool IsUseClassPrivate(EPlayerClass playerClass, EUseClass classes) =>
        classes != EUseClass.UC_COMMON && (int)classes == ClassBit(playerClass);

    public static bool IsMonCardLock(int card) => CNetData.s_Instance.GetMonColData((uint)card)?.m_byLock == 1;
    public static bool IsAbleToEquipAwakenOrb(uint pet) => CNetData.s_Instance.FindMyPet(pet)?.m_nAwakenStep > 1;
    public static bool IsExistPetUniqueAbilityData(uint pet) => CGameTable.PetUniqueAbility.IsKey(pet);

    public static bool HasPetUniqueAbilityBuffs()
    {
        const int ForTheOwner = 2;
        return CNetData.s_Instance.m_listMyPetInfo.Exists(pet => pet.m_nUniqueAbilityBuff > 0 && IsExistPetUniqueAbilityData(pet.m_nPetIdx)
            && CGameTable.PetUniqueAbility.GetValue(pet.m_nPetIdx).BuffType == ForTheOwner);
    }

    private static int ClassBit(EPlayerClass playerClass) =>
        playerClass is >= EPlayerClass.PC_WARRIOR and <= EPlayerClass.PC_LANCER ? 1 << (playerClass - EPlayerClass.PC_WARRIOR) : 0;
}

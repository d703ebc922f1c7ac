namespace Tiv;

/// <summary>What the character may carry, use, buy and lose.</summary>
internal static partial class CGameUtility
{
    public const int NoLimit = -1;

    public static bool InvenCheckSpace(uint index, int count) => CNetData.s_Instance.InventoryRemainingCount > 0
        || Row(index) is { Stack_Count: > 1 } row && Held(index).Any(item => item.m_cCnt + count <= row.Stack_Count);

    public static int StackOf(uint index) => Math.Max(1, Row(index)?.Stack_Count ?? 1);

    /// <summary>How many more find a place in the bag: in so many free ones, and in stacks that aren't full.</summary>
    public static long RoomInBag(uint index, int free) => (long)StackOf(index) * free + Held(index).Sum(item => Math.Max(0, StackOf(index) - item.m_cCnt));

    public static int GetLimitCountByType(EItemMaxHaveType _) => CNetData.s_Instance.m_MyPlayer.m_Ability.m_nMaxItemCountHP;

    /// <summary>A refusal that names the limit: the bag may be almost empty.</summary>
    public static string TooManyPotions(string key) => CLocalization.Format(key, GetLimitCountByType(EItemMaxHaveType.ICLT_HP));

    /// <summary>How many more of a kind whose number is limited.</summary>
    public static int GetLeftCountLimitType(EItemMaxHaveType kind) =>
        kind == EItemMaxHaveType.ICLT_NONE ? NoLimit : Math.Max(0, GetLimitCountByType(kind) - CNetData.s_Instance.m_dicCountLimit.GetValueOrDefault(kind));

    public static int GetLeftCountLimitType(uint index) => Row(index) is { } row ? GetLeftCountLimitType(row.ItemMaxHaveType) : 0;

    /// <summary>Experience as a share of what the character's level takes; empty when the level has no end.</summary>
    public static string ExpToPercent(long exp)
    {
        (int playerClass, int level) = ((int)CNetData.s_Instance.GetMyPlayerClass(), CNetData.s_Instance.GetMyPlayerLevel());
        return CGameTable.PlayerLevel.TryGet(playerClass, level, out var row) && row is { Lv_Up_Need_Exp: > 0 }
            ? StringHelper.PercentDecimalDigits((double)exp / row.Lv_Up_Need_Exp, 2) : "";
    }

    /// <summary>How far into its level a character with so much experience is. On the highest one it goes on collecting, and no bar is more than full.</summary>
    public static string ExpToPercent(int playerClass, int level, long total) =>
        CGameTable.PlayerLevel.TryGet(playerClass, level, out var row) && row is { Lv_Up_Need_Exp: > 0 }
            ? StringHelper.PercentDecimalDigits(Math.Min(1, (double)(total - row.Exp) / row.Lv_Up_Need_Exp), 4) : "";

    /// <summary>Experience lost on death, in percent of what the level takes.</summary>
    public static float GetDeathPanelty(CGameTable.SPlayerAlignmentData alignment)
    {
        (int playerClass, int level) = ((int)CNetData.s_Instance.GetMyPlayerClass(), CNetData.s_Instance.GetMyPlayerLevel());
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

    /// <summary>The shop's part comes in thousandths of a percent, the place's in percent.</summary>
    public static long NpcShopTax(int price, int shopTax, int localTax) =>
        (long)MathF.Round((Math.Max(0, shopTax) / 1000 + Math.Max(0, localTax)) * (float)price / 100, MidpointRounding.ToEven);

    public static bool IsUseClass(EUseClass classes) => IsUseClass(CNetData.s_Instance.GetMyPlayerClass(), classes);

    /// <summary>An empty set is for everybody.</summary>
    public static bool IsUseClass(EPlayerClass playerClass, EUseClass classes) => classes == EUseClass.UC_COMMON || ((int)classes & ClassBit(playerClass)) != 0;

    /// <summary>For this class and no other.</summary>
    public static bool IsUseClassPrivate(EPlayerClass playerClass, EUseClass classes) => classes != EUseClass.UC_COMMON && (int)classes == ClassBit(playerClass);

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

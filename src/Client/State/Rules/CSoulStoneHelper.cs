namespace Tiv;

/// <summary>Equipped soul stones and their battle power.</summary>
internal static partial class CSoulStoneHelper
{
    private static CNetData.CPlayerGameData Me => CNetData.s_Instance.m_MyPlayer;

    public static bool IsSoulStone(uint index) => CGameUtility.IsSoulStone(index);

    /// <summary>The type of stone for a slot; null if the slot isn't for stones.</summary>
    public static EStoneType? EquipSlotToStoneType(EItemEquipSlot slot) => (int)slot switch
    {
        >= 15 and <= 19 => (EStoneType)((int)slot - 15),
        25 => EStoneType.ST_SLOT_TOPAZ,
        26 => EStoneType.ST_SLOT_PERIDOT,
        _ => null,
    };

    public static EStoneType? GetStoneType(uint index) =>
        IsSoulStone(index) ? EquipSlotToStoneType(CGameTable.ItemData.GetValue(index)!.Equip_Slot) : null;

    /// <summary>The stone of this type in the present set.</summary>
    public static CNetData.CItemData? GetEquipedStone(EStoneType type) =>
        CNetData.s_Instance.GetInvenItemFromUID(Me.EquipSoulStone[(int)type].m_item_uid);

    public static bool IsEquiped(ulong uid) => GetEquipSetType(uid) != EEquipType.ET_None;

    /// <summary>True if the present set has any stone.</summary>
    public static bool isEquipedStoneAnyParts() => Me.EquipSoulStone.Any(static stone => stone.m_item_uid != 0);

    public static EEquipType GetEquipSetType(ulong uid) =>
        Holds(Me.EquipSoulStone, uid) ? EEquipType.ET_Equipped
        : Holds(Me.m_EquipSoulStoneA, uid) ? EEquipType.ET_Equipped_A
        : Holds(Me.m_EquipSoulStoneB, uid) ? EEquipType.ET_Equipped_B
        : EEquipType.ET_None;

    /// <summary>The stone's own effect, and that of its enchant level.</summary>
    public static List<uint> GetNormalOptionEffectIds(uint index, int enchant)
    {
        if (CGameTable.ItemData.GetValue(index) is not CGameTable.SItemDataSoulStone row)
        {
            return [];
        }
        return enchant > 0 && CGameTable.ItemEnchantSoulStone.GetValue(row.m_SoulStoneEnchantGroupID, enchant) is { } level
            ? [row.m_EffectID, level.Effect_Id] : [row.m_EffectID];
    }

    public static List<CGameTable.SEffectData> GetNormalOptionEffectDatas(uint index, int enchant) =>
        GetEffectDatas(GetNormalOptionEffectIds(index, enchant));
    public static List<CGameTable.SEffectData> GetEffectDatas(IEnumerable<uint> effects) => [.. CGameUtility.EffectRows(effects)];

    /// <summary>The two effects of an engraved line.</summary>
    public static string LineText(int first, int second) => $"{EffectText(first)}, {EffectText(second)}";

    public static string EffectText(int effect) =>
        GetEffectDatas([(uint)effect]) is [var row] && SAbilityInfo.FromTable(row) is var ability
            ? $"{ability.GetOptionTypeLocalText()} +{ability.GetValueTextDefault()}"
            : "";

    /// <param name="drawn">The effects that were drawn for this stone.</param>
    public static int GetBattlePower(uint index, uint[] drawn, int enchant) =>
        CGameUtility.GetBattlePowerByEffect([.. GetNormalOptionEffectIds(index, enchant), .. drawn]);

    private static bool Holds(CNetData.EquipItem[] set, ulong uid) => uid != 0 && Array.Exists(set, stone => stone.m_item_uid == uid);
}

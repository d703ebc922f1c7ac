/*
 * Declares the buff tables and their rows: ordinary buffs, monster buffs, premium buffs with their
 * groups, and links from an index to a buff. Rows refer to one another by plain numeric ids, and
 * nothing here checks that a target exists. The only logic is the effect test on an ordinary buff,
 * which hands its effect ids to the effect table; skills use that same test for the buff they
 * apply.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CBuffData BuffData { get; } = new();
    public static CMonsBuff MonsBuff { get; } = new();
    public static readonly CBuffLinkData s_BuffLinkData = new();

    public static CPremiumBuff PremiumBuff { get; } = new();
    public static CPremiumBuffGroup PremiumBuffGroup { get; } = new();

    internal sealed class CBuffData : TableNodeDictionary<uint, SBuffData>;

    internal struct SBuffData
    {
        [Cell] public uint Index;
        [Cell] public EBuffType Buff_Type;
        [Cell] public EBuffKind Buff_Kind;
        [Cell] public uint Buff_Group_ID;
        [Cell(LocalName = true)] public string Name;
        [Cell(LocalName = true)] public string Buff_Disc;
        [Cell] public int Buff_Grade;
        [Cell] public bool Buff_Delete;
        [Cell] public bool Dead_Delete;
        /// <summary>
        /// Up to ten ids into EffectData. IsInEffectType passes the whole array to HasOption, which
        /// skips zeros and ids without a row, so unfilled slots do no harm. Copies of this struct
        /// share the one array, so a change to an element shows in each copy.
        /// </summary>
        [Cell(Count = 10)] public uint[] Effect_Id;
        [Cell] public string Icon;
        [Cell] public string Effect_Path;
        [Cell(Scale = true)] public float Buff_Time;
        [Cell(Scale = true)] public float Buff_Time_Max;
        [Cell] public int Effect_Broadcasting;
        [Cell] public EBuffDelType Effect_AutoDel;
        [Cell] public bool Display_Icon;
        [Cell] public bool Display_Party_Icon;
        [Cell] public EBuffCategoryType BuffCategoryType;
        [Cell] public int Buff_Goods1;
        [Cell] public int Buff_Goods2;
        [Cell] public int Condition_Group;
        [Cell(Skip = 1)] public int Effect_Catergory;

        /// <summary>Whether one of the buff's effects is of the option type.</summary>
        public readonly bool IsInEffectType(EEffectOptionType eEffectOptionType) => EffectData.HasOption(Effect_Id, eEffectOptionType);
    }

    internal sealed class CMonsBuff : TableNodeDictionary<uint, SMonsBuff>;

    internal struct SMonsBuff
    {
        [Cell] public uint MonBuff_Index;
        [Cell] public EMonBuffType MonBuff_Type;
        [Cell(LocalName = true)] public string MonBuff_Name;
        [Cell] public string MonBuff_Disc;
        [Cell] public int MonBuff_Group_ID;
        [Cell] public EItemGrade MonBuff_Grade;
        /// <summary>
        /// A monster buff has a single effect id, not an array, so it can't be passed to HasOption
        /// as it stands.
        /// </summary>
        [Cell] public uint Effect_Id;
    }

    internal sealed class CPremiumBuff : TableLoadDictionary<int, SPremiumBuff>
    {
    }

    internal struct SPremiumBuff
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EPremiumBuffType PremiumBuff_Type;
        [Cell] public int PremiumBuff_DiaValue;
        [Cell] public uint PremiumBuff_ItemIndex;
        [Cell] public int PremiumBuff_ItemValue;
        /// <summary>
        /// Each of the four entries pairs a group number with the key of a text, so they must be
        /// kept together and in order.
        /// </summary>
        [Cell(Count = 4)] public List<SBuffAmountGroup> BuffAmountGroupList;
    }

    internal struct SBuffAmountGroup
    {
        [Cell] public uint Buff_Amount_Group;
        [Cell] public string Buff_Amount_Group_LocalKey;
    }

    /// <summary>
    /// The dictionary key is an int although the row's Index is a uint, so a lookup by Index needs
    /// a cast.
    /// </summary>
    internal sealed class CPremiumBuffGroup : TableLoadDictionary<int, SPremiumBuffGroup>;

    internal struct SPremiumBuffGroup
    {
        [Cell] public uint Index;
        /// <summary>
        /// This is signed, while Buff_Amount_Group in SBuffAmountGroup is unsigned. C# compares the
        /// two as long, so a negative number here equals no group there.
        /// </summary>
        [Cell] public int BuffAmountGroup;
        [Cell] public uint Buff_Index;
    }

    internal sealed class CBuffLinkData : TableNodeDictionary<uint, SBuffLinkData>;

    internal struct SBuffLinkData
    {
        [Cell] public uint Index;
        [Cell] public uint Buff_Index;
        [Cell] public int Type;
        [Cell] public int Value;
    }
}

/*
 * Defines the tables for dissolving, composing and registering items, which hold plain rows and
 * leave lookup to their base class.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemDissolve ItemDissolve { get; } = new();
    public static CItemCompose ItemCompose { get; } = new();
    public static CItemRegister ItemRegister { get; } = new();

    /// <summary>
    /// These rows are a nullable class, so test a lookup for null before reading Use_Gold; the
    /// other two tables hold structs, which can't be null.
    /// </summary>
    internal sealed class CItemDissolve : TableNodeDictionary<uint, SItemDissolve?>;

    internal sealed class SItemDissolve
    {
        [Cell] public uint Dissolve_Group_Index;
        [Cell] public int Use_Gold;
    }

    internal sealed class CItemCompose : TableNodeDictionary<uint, SItemCompose>;

    internal struct SItemCompose
    {
        [Cell] public uint Index;
        [Cell] public int Mt_Item_Grade;
        /// <summary>
        /// Grade, probability and item group with the suffix 1 describe one possible result, and
        /// those with 2 the other.
        /// </summary>
        [Cell] public int Result_Grade_1;
        [Cell] public int Result_Grade_1_Prob;
        [Cell] public int Result_Item_Group_1;
        [Cell] public int Result_Grade_2;
        [Cell] public int Result_Grade_2_Prob;
        [Cell] public int Result_Item_Group_2;
        [Cell] public int Item_Compose_Onemore_Price;
    }

    internal sealed class CItemRegister : TableNodeDictionary<int, SItemRegister>;

    internal struct SItemRegister
    {
        [Cell] public int Index;
        [Cell] public int nRegisterCnt;
        [Cell] public uint EffectId;
    }
}

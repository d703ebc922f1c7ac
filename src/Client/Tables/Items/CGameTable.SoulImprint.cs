/*
 * Holds the data for soul imprints: the options with their limits and order, the points they
 * consume, and the items for a reset. The first two are sequences without a key type, so a row is
 * found by searching its columns.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CSoulImprintData SoulImprintData { get; } = new();
    public static CSoulImprintConfig SoulImprintConfig { get; } = new();
    public static CPointConsumptionData PointConsumptionData { get; } = new();

    internal sealed class CSoulImprintData : TableNodeSequence<SSoulImprintData>;

    internal sealed class SSoulImprintData
    {
        [Cell] public int Index;
        [Cell] public EEffectOptionType Option_Type;
        [Cell] public int ItemSub_Type;
        /// <summary>
        /// Not marked as LocalName, unlike SItemData.m_Name, so the reader isn't told to treat it
        /// as a local name.
        /// </summary>
        [Cell] public string Status_Name_Local = "";
        [Cell] public int Max_Count;
        [Cell] public int UI_Order;
        [Cell] public int PointConsumption;
    }

    internal sealed class CPointConsumptionData : TableNodeSequence<SPointConsumptionData>;

    internal sealed class SPointConsumptionData
    {
        [Cell] public int Index;
        [Cell] public int Group;
        [Cell] public int Count;
        [Cell] public int Point;
        [Cell] public int DataMinValue;
        [Cell] public int Status_Min;
        [Cell] public int Status_Max;
        [Cell] public int Reset_Cash_Value;
        [Cell] public int Reset_Item_Count;
    }

    /// <summary>
    /// A single set of values and not a table. SoulImprintConfig has no setter, so loading has to
    /// fill the existing instance.
    /// </summary>
    internal sealed class CSoulImprintConfig
    {
        [Cell] public uint SoulImprintResetItem;
        [Cell] public uint SoulImprintEventResetItem;
    }
}

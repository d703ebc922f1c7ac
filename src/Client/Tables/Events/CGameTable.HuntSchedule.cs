/*
 * Describes the table of hunting maps: each row names a map, the warp to it, the currency, items
 * and amount for that warp, and an image.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CHuntSchedule HuntSchedule { get; } = new();

    internal sealed class CHuntSchedule : TableNodeSequence<SHuntSchedule>;

    internal sealed class SHuntSchedule
    {
        [Cell] public uint Map_Idex;
        [Cell] public uint Warp_Id;
        [Cell] public EPropertType Warp_Cost_Type;
        [Cell] public uint Warp_Cost_Item01;
        [Cell] public uint Warp_Cost_Item02;
        [Cell] public uint Warp_Permanent_Item;
        [Cell] public int Warp_Cost_Value;
        [Cell] public string Hunt_Slot_Image = "";
    }
}

/*
 * Declares the tables for NPC stores and for the goods they sell. A store is a single row under
 * its key, while its goods form a group of rows under one key, so a sale list takes one lookup in
 * each table by Store_ID.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CNpcStore NpcStore { get; } = new();
    public static CNpcStoreItem NpcStoreItem { get; } = new();

    internal sealed class CNpcStore : TableNodeDictionary<uint, SNpcStore>;

    internal struct SNpcStore
    {
        [Cell] public uint Store_ID;
        [Cell(Names = true)] public ENpcShopType Store_Type;
        [Cell] public EPropertType Commission_Money_Type;
        [Cell] public int Commission_rate;
        [Cell(Names = true)] public EPropertType Visible_Money_Type;
        [Cell(LocalName = true)] public string Store_Name;
        [Cell] public int MaxItemCountHP_info;
        public DateTime Open_Time;
        /// <summary>
        /// Opening and closing cells are text and go through different helpers, so the two setters
        /// aren't interchangeable.
        /// </summary>
        [Cell] private string Open_Time_Cell { set => Open_Time = OpeningTime(value); }
        public DateTime Closing_Time;
        [Cell] private string Closing_Time_Cell { set => Closing_Time = ClosingTime(value); }
        [Cell] public string BGImage;
    }

    /// <summary>
    /// Groups instead of single rows, because Store_ID repeats for each item of a store;
    /// Store_Item_ID is a column of its own beside it.
    /// </summary>
    internal sealed class CNpcStoreItem : TableNodeGroups<uint, SNpcStoreItem>;

    internal struct SNpcStoreItem
    {
        [Cell] public uint Store_ID;
        [Cell] public uint Store_Item_ID;
        [Cell] public uint Item_Id;
        [Cell] public int Item_Count;
        [Cell] public EPropertType Money_Type;
        [Cell] public uint Money_ItemIndex;
        [Cell] public int Money_Value;
        [Cell] public ENpcShopResetType Reset_Type;
        [Cell] public int Goods_LimitCount;
        [Cell] public int Open_GuildLvLimit;
        [Cell] public int Open_PlayerLvLimit;
        [Cell] public string NPCStoreItem_Img;
    }
}

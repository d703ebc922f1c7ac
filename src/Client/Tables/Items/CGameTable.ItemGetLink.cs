/*
 * Holds the table of ways to get an item, such as a monster drop, crafting, dissolving, a shop or
 * a box, with rows grouped under a uint key.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public const int ITEM_LINK_MONSTER_SIGN_TYPE_DEFALUT = 0;
    public const int ITEM_LINK_MONSTER_SIGN_TYPE_ALL = 1;
    public const int ITEM_LINK_MONSTER_SIGN_TYPE_BY_LEVEL = 2;

    public static CItemGetLink ItemGetLink { get; } = new();

    internal sealed class CItemGetLink : TableNodeGroups<uint, SItemGetLink>;

    internal sealed class SItemGetLink
    {
        [Cell] public uint Item_Id;
        [Cell] public int Level_Check;
        [Cell] public int Sign_Type;
        [Cell] public uint Drop_Monster;
        [Cell] public uint Batch_Map_ID;
        /// <summary>
        /// Make_Check, Dissolve_Check, Shop_Check and Box_Check are separate flags, so one row can
        /// name several sources at once. The columns after a flag with the same prefix go with it.
        /// </summary>
        [Cell] public bool Make_Check;
        [Cell] public bool Dissolve_Check;
        [Cell] public uint Dissolve_ITEM_ID;
        [Cell(LocalName = true)] public string Dissolve_LocalName_Key = "";
        [Cell] public bool Shop_Check;
        [Cell] public int Shop_NPC_Store_ID;
        [Cell] public int Shop_Store_ID;
        [Cell] public bool Box_Check;
        [Cell] public int Box_ItemID;
        [Cell(LocalName = true)] public string Box_LocalName_Key = "";
    }
}

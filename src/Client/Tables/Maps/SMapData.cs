/*
 * Describes one map: its scenes and images, who may enter, and which features and interface parts
 * apply there. The struct only carries values; the entry limits and switches take effect in the
 * code that reads them.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// A struct, so reading a row gives a copy. In a default value the strings are null, although
    /// their types don't say so. The attributes give no column name or number, and one uses Skip,
    /// so treat the order of the members as part of the table format when adding or moving any.
    /// </summary>
    internal struct SMapData
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EMapType MapType;
        [Cell(Skip = 2, LocalName = true)] public string Name;
        [Cell] public string SceneName;
        [Cell] public string SceneBundleName;
        [Cell] public string SceneBundleDataName;
        [Cell] public string BatchSceneName;
        [Cell] public string BatchSceneBundleName;
        [Cell] public string MinimapName;
        [Cell] public string Loading_Img_Name;
        [Cell] public bool Use_Check;
        [Cell] public string CellDataName;
        [Cell] public int Level_Min;
        [Cell] public int Level_Max;
        /// <summary>
        /// The limits come in pairs, as with Level_Min and Level_Max above. Nothing here checks
        /// that the minimum is below the maximum.
        /// </summary>
        [Cell] public EPlayerAlignment Alignment_Min;
        [Cell] public EPlayerAlignment Alignment_Max;
        [Cell] public uint Map_Group_Index;
        [Cell] public int Player_Max;
        [Cell] public EZoneType Entrance_Able_Zone_Type;
        [Cell] public int Flexible;
        [Cell] public bool IsMazeMap;
        [Cell] public uint Base_Potal_ID;
        [Cell] public EZoneType Zone_Type;
        /// <summary>
        /// Unlike Use_Check, this and the checks below are int and not bool, so they have to be
        /// compared with a number.
        /// </summary>
        [Cell] public int Teleport_Check;
        [Cell] public int Warp_Check;
        [Cell] public int Player_Info_Check;
        [Cell] public int Potion_Check;
        [Cell] public int Pet_Check;
        [Cell] public int Res_Check;
        [Cell] public string Move_File;
        [Cell] public int ClearCount;
        [Cell] public int DomainMapID;
        [Cell] public int SieWarfareMapID;
        [Cell] public int BelongToCastle;
        [Cell] public int LocalTax;
        /// <summary>
        /// A long, unlike the level limits, so don't narrow it to int when comparing.
        /// </summary>
        [Cell] public long HonorMin;
        [Cell] public int WarpGroup;
        [Cell] public EUseClass Map_Entrance_Class;
        [Cell] public int Map_Event_Type;
        [Cell] public uint Map_Event_Interval;
        [Cell] public int Cross_World;
        [Cell] public int RemoteRecover;
        [Cell] public uint Map_Buff;
        [Cell] public int MonBuff_Type;
        [Cell] public int Report_Check;
        [Cell] public string Map_Buff_Disc;
        [Cell] public bool Minimap_Control;
        [Cell] public bool Exit_Control;
        [Cell] public bool DungoenUI_Control;
        [Cell] public bool BossDungeonUI_Control;
        [Cell(LocalName = true)] public string Loading_Img_Description;
        [Cell] public int Penalty_CoinType;
        [Cell] public int Penalty_CoinValue;
        [Cell] public int Penalty_CoinGet;
        [Cell] public int Contents_UseLimit;
        [Cell] public int Pet_Transform_Active;
    }
}

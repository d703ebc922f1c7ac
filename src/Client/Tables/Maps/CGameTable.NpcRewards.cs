/*
 * Declares four linked tables for the rewards that NPCs give. A CNpcReward holds the cost, the
 * limits and the level range, and its indexes lead to a reward, a use count and a saved money row;
 * the last two carry a Reward_Index as well. Each table overrides ReadData in the same way: if the
 * base finds nothing, it returns a blank row, which spares callers a null check.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// The four properties below return these same objects, so it makes no difference which name is
    /// used for loading or reading.
    /// </summary>
    public static readonly NpcRewardTable_NPCReward m_cNpcReward = new();
    public static readonly NpcRewardTable_FunctionUseCount m_cNpcRewardCount = new();
    public static readonly NpcRewardTable_SavedMoney m_cNpcRewardSavedMoney = new();
    public static readonly NpcRewardTable_NpcRewardInfo m_cNpcRewardInfo = new();

    public static NpcRewardTable_NPCReward NpcReward => m_cNpcReward;
    public static NpcRewardTable_FunctionUseCount NpcRewardCount => m_cNpcRewardCount;
    public static NpcRewardTable_SavedMoney NpcRewardSavedMoney => m_cNpcRewardSavedMoney;
    public static NpcRewardTable_NpcRewardInfo NpcRewardInfo => m_cNpcRewardInfo;

    internal sealed class NpcRewardTable_NPCReward : TableNodeDictionary<uint, CNpcReward>
    {
        /// <summary>
        /// The rows are classes, so the base can return null. The blank row that replaces it has 0
        /// in all its numbers; to tell it from a real one, ask IsKey.
        /// </summary>
        protected override CNpcReward ReadData(uint key) => base.ReadData(key) ?? new CNpcReward();
    }

    internal sealed class CNpcReward
    {
        [Cell] public uint BatchIndex;
        [Cell] public ERewardNpcSubType NPC_Reward_Subtype;
        [Cell] public int Req_Money_Type;
        [Cell] public int Req_Cost;
        [Cell] public ERewardNpcLimitResetType Limit_Number_Use_Reset_Type;
        [Cell] public int Limit_Number_Use;
        [Cell] public int Character_Lv_Min;
        [Cell] public int Character_Lv_Max;
        [Cell] public uint Reward_Index;
        [Cell] public uint Function_Use_Count_Index;
        [Cell] public uint Save_Money_Index;
    }

    internal sealed class NpcRewardTable_FunctionUseCount : TableNodeDictionary<uint, CFunctionUseCount>
    {
        /// <summary>
        /// A blank row has a target value of 0, which a test for "count reached" would pass at
        /// once, so check the key before using it.
        /// </summary>
        protected override CFunctionUseCount ReadData(uint key) => base.ReadData(key) ?? new CFunctionUseCount();
    }

    internal sealed class CFunctionUseCount
    {
        [Cell] public uint Function_Use_Count_Index;
        [Cell] public int Function_Use_Count_Type;
        [Cell] public int Function_Use_Count_Target_Value;
        /// <summary>
        /// A plain flag in spite of its name, whereas Limit_Number_Use_Reset_Type in CNpcReward is
        /// an enum.
        /// </summary>
        [Cell] public bool Function_Use_Count_Reset_Type;
        [Cell] public uint Reward_Index;
    }

    internal sealed class NpcRewardTable_SavedMoney : TableNodeDictionary<uint, CSavedMoney>
    {
        /// <summary>
        /// For a missing key both the fee and the Reward_Index are 0.
        /// </summary>
        protected override CSavedMoney ReadData(uint key) => base.ReadData(key) ?? new CSavedMoney();
    }

    internal sealed class CSavedMoney
    {
        [Cell] public uint Saved_Money_Index;
        [Cell] public int Commission_Fee;
        [Cell] public uint Reward_Index;
    }

    internal sealed class NpcRewardTable_NpcRewardInfo : TableNodeDictionary<uint, CNpcRewardInfo>
    {
        protected override CNpcRewardInfo ReadData(uint key) => base.ReadData(key) ?? new CNpcRewardInfo();
    }

    internal sealed class CNpcRewardInfo
    {
        [Cell] public uint Reward_Index;
        [Cell] public ENpcRewardType Reward_Type;
        [Cell] public uint Reward_Buff;
        [Cell] public uint Reward_Item;
        [Cell] public int Reward_Item_Num;
        [Cell] public bool Broadcasting;
        /// <summary>
        /// The initial values matter for the blank rows from ReadData, where no cell is read: both
        /// texts are empty there instead of null.
        /// </summary>
        [Cell] public string Broadcasting_localKey = "";
        [Cell] public string Firework = "";
    }
}

namespace Tiv;

/// <summary>The hunting plan: several hunting grounds that are visited automatically, one after the other.</summary>
internal sealed partial class CNetData
{
    /// <summary>The plan's present position; -1 if no plan is running.</summary>
    public static int m_nHuntScheduleStep =>
        CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Pursuit is Pursuit.Plan plan ? plan.Ground : -1;

    public bool m_blHuntScheduleBuyPotionLock { get; set; }
    public bool m_blHuntScheduleStartTeleportLock { get; set; }

    /// <summary>The plan's hunting grounds, in order.</summary>
    public List<CHuntSchedule_SelectMap> m_HuntSchedule_SelectMapList { get; } = [];

    public void ClearHuntScheduleData()
    {
        m_blHuntScheduleBuyPotionLock = m_blHuntScheduleStartTeleportLock = false;
        m_HuntSchedule_SelectMapList.Clear();
    }

    public enum EMapClearState
    {
        Waiting,
        Hunting,
        Skipped,
        Over,
        Unpaid,
    }

    /// <summary>One hunting ground of the plan, as it is saved.</summary>
    /// <param name="Warp_Cost_Item">The item that pays for the journey there.</param>
    /// <param name="MapClearTimeTick">When the time on this map was used up; 0 if it isn't.</param>
    public readonly record struct SHuntSchedule(uint Map_Idex, uint Warp_Cost_Item, long MapClearTimeTick)
    {
        /// <summary>True if the map has playing time left today.</summary>
        public bool GetMapTime() => CGameTable.MapData.IsKey(Map_Idex)
            && s_Instance.m_dicMapLimitList.GetValueOrDefault(CGameTable.MapData.GetValue(Map_Idex).Map_Group_Index) is { } limit
            && limit.RemainTime() > 0;
    }

    /// <summary>One hunting ground of the running plan, shared by the window and the plan itself.</summary>
    public sealed class CHuntSchedule_SelectMap(CGameTable.SHuntSchedule row, uint costItem)
    {
        public uint Map_Idex { get; } = row.Map_Idex;
        public uint Warp_Id { get; } = row.Warp_Id;
        public EPropertType Warp_Cost_Type { get; } = row.Warp_Cost_Type;
        public int Warp_Cost_Value { get; } = row.Warp_Cost_Value;
        public uint Warp_Cost_Item { get; set; } = costItem;
        public EMapClearState MapClearState { get; set; }
        public long MapClearTimeTick { get; set; }
    }
}

namespace Tiv;

/// <summary>The round of hunting grounds that runs by itself.</summary>
internal sealed partial class CNetData
{
    /// <summary>-1 while none runs.</summary>
    public static int m_nHuntScheduleStep => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Pursuit is Pursuit.Plan plan ? plan.Ground : -1;

    public bool m_blHuntScheduleBuyPotionLock { get; set; }
    public bool m_blHuntScheduleStartTeleportLock { get; set; }

    /// <summary>The round, in order.</summary>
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

    /// <summary>One stay, as the settings keep it.</summary>
    /// <param name="Warp_Cost_Item">Paid for the way there.</param>
    /// <param name="MapClearTimeTick">When the time there was used up; 0 while it isn't.</param>
    public readonly record struct SHuntSchedule(uint Map_Idex, uint Warp_Cost_Item, long MapClearTimeTick)
    {
        /// <summary>The map can still be hunted on today.</summary>
        public bool GetMapTime() => CGameTable.MapData.IsKey(Map_Idex)
            && s_Instance.m_dicMapLimitList.GetValueOrDefault(CGameTable.MapData.GetValue(Map_Idex).Map_Group_Index) is { } limit && limit.RemainTime() > 0;
    }

    /// <summary>One stay of the round that runs. The window and the runner share it.</summary>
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

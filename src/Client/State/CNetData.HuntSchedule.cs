namespace Tiv;

/// <summary>The round of hunting grounds that runs by itself.</summary>
internal sealed partial class CNetData
{
    /// <summary>-1 while none runs.</summary>
    public int m_nHuntScheduleStep { get; set; } = -1;
    public bool m_blHuntScheduleMove { get; set; }
    public bool m_blHuntSchedulePause { get; set; }
    public bool m_blHuntScheduleUseTeleport { get; set; }
    public bool m_blHuntScheduleBuyPotionLock { get; set; }
    public bool m_blHuntScheduleStartTeleportLock { get; set; }

    public void ClearHuntScheduleData()
    {
        m_nHuntScheduleStep = -1;
        m_blHuntScheduleMove = m_blHuntSchedulePause = m_blHuntScheduleUseTeleport = m_blHuntScheduleBuyPotionLock = m_blHuntScheduleStartTeleportLock = false;
    }

    /// <summary>One stay of the round.</summary>
    /// <param name="Warp_Cost_Item">Paid for the way there.</param>
    /// <param name="MapClearTimeTick">How long to stay, in ticks.</param>
    public readonly record struct SHuntSchedule(uint Map_Idex, uint Warp_Cost_Item, long MapClearTimeTick);
}

namespace Tiv;

/// <summary>A gate or tower that can be repaired during the war for its castle.</summary>
internal sealed partial class SiegeWarEquipInfo
{
    [Sent] public int nObjectType;
    [Sent] public int nObjectUID;
    [Sent] public int nHp;
    [Sent] public int nMaxHp;
    [Sent] public int nBatchIndex;

    /// <summary>How often it has been repaired.</summary>
    [Sent] public int nRegenCount;
}

/// <summary>A gate or tower that can be repaired between two wars.</summary>
internal sealed partial class CSiegeNormalEquipInfo : CBaseScrollItem
{
    [Sent] public int nObjectType;
    [Sent] public int nObjectUID;
    [Sent] public int nHp;

    /// <summary>The health before the gate was opened.</summary>
    [Sent] public int nPreHp;
    [Sent] public int nMaxHp;
    [Sent] public int nBatchIndex;
    [Sent] public int nRemainCoolTimeSec;
}

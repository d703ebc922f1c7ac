namespace Tiv;

/// <summary>A gate or tower that can be mended while the castle is fought for.</summary>
internal sealed partial class SiegeWarEquipInfo
{
    [Sent] public int nObjectType;
    [Sent] public int nObjectUID;
    [Sent] public int nHp;
    [Sent] public int nMaxHp;
    [Sent] public int nBatchIndex;

    /// <summary>How often it has been mended.</summary>
    [Sent] public int nRegenCount;
}

/// <summary>The same in times of peace.</summary>
internal sealed partial class CSiegeNormalEquipInfo : CBaseScrollItem
{
    [Sent] public int nObjectType;
    [Sent] public int nObjectUID;
    [Sent] public int nHp;

    /// <summary>Before the gate was opened.</summary>
    [Sent] public int nPreHp;
    [Sent] public int nMaxHp;
    [Sent] public int nBatchIndex;
    [Sent] public int nRemainCoolTimeSec;
}

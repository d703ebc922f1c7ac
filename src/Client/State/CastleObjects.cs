namespace Tiv;

/// <summary>A gate or tower that can be mended while the castle is fought for.</summary>
internal sealed class SiegeWarEquipInfo : IWireRecord
{
    public int nObjectType;
    public int nObjectUID;
    public int nHp;
    public int nMaxHp;
    public int nBatchIndex;

    /// <summary>How often it has been mended.</summary>
    public int nRegenCount;

    public void Fields(Wire wire)
    {
        wire.Field(ref nObjectType);
        wire.Field(ref nObjectUID);
        wire.Field(ref nHp);
        wire.Field(ref nMaxHp);
        wire.Field(ref nBatchIndex);
        wire.Field(ref nRegenCount);
    }
}

/// <summary>The same in times of peace.</summary>
internal sealed class CSiegeNormalEquipInfo : CBaseScrollItem, IWireRecord
{
    public int nObjectType;
    public int nObjectUID;
    public int nHp;

    /// <summary>Before the gate was opened.</summary>
    public int nPreHp;
    public int nMaxHp;
    public int nBatchIndex;
    public int nRemainCoolTimeSec;

    public void Fields(Wire wire)
    {
        wire.Field(ref nObjectType);
        wire.Field(ref nObjectUID);
        wire.Field(ref nHp);
        wire.Field(ref nPreHp);
        wire.Field(ref nMaxHp);
        wire.Field(ref nBatchIndex);
        wire.Field(ref nRemainCoolTimeSec);
    }
}

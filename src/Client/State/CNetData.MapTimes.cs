namespace Tiv;

/// <summary>Maps that may be played for a limited time.</summary>
internal sealed partial class CNetData
{
    /// <summary>The time left for a group of maps.</summary>
    public sealed class CMapGroupData : IWireRecord
    {
        public uint nIndex;
        public int nCheckType;
        public int nUsableSecond;
        public int nChargeSecond;
        public int nToDayChargeSecond;
        public long lLastResetTime;
        public int nPlayCount;

        public int RemainTime() => nUsableSecond + nChargeSecond;

        /// <summary>Spends the free time first. An amount is taken from one of the two, never from both.</summary>
        public int Decrease(int amount)
        {
            if (nUsableSecond >= amount)
            {
                nUsableSecond -= amount;
            }
            else if (nChargeSecond >= amount)
            {
                nChargeSecond -= amount;
            }
            return RemainTime();
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref nIndex);
            wire.Field(ref nCheckType);
            wire.Field(ref nUsableSecond);
            wire.Field(ref nChargeSecond);
            wire.Field(ref nToDayChargeSecond);
            wire.Field(ref lLastResetTime);
            wire.Field(ref nPlayCount);
        }
    }
}

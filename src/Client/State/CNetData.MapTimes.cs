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

        private Stretch _visit;

        /// <summary>The player is there, and the time runs.</summary>
        public bool IsVisited
        {
            set
            {
                int passed = _visit.Turn(value);
                int paid = Math.Min(Math.Max(0, passed - nUsableSecond), nChargeSecond);
                (nUsableSecond, nChargeSecond) = (Math.Max(0, nUsableSecond - passed), nChargeSecond - paid);
            }
        }

        /// <summary>The free time is spent first.</summary>
        public int FreeTime => Math.Max(0, nUsableSecond - _visit.Passed);

        public int RemainTime() => Math.Max(0, nUsableSecond + nChargeSecond - _visit.Passed);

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

namespace Tiv;

/// <summary>Maps with a limited playing time.</summary>
internal sealed partial class CNetData
{
    /// <summary>The remaining time for a group of maps.</summary>
    public sealed partial class CMapGroupData
    {
        [Sent] public uint nIndex;
        [Sent] public int nCheckType;
        [Sent] public int nUsableSecond;
        [Sent] public int nChargeSecond;
        [Sent] public int nToDayChargeSecond;
        [Sent] public long lLastResetTime;
        [Sent] public int nPlayCount;

        private Stretch _visit;

        /// <summary>Set to true while the player is there and the time is running.</summary>
        public bool IsVisited
        {
            set
            {
                int passed = _visit.Turn(value);
                int paid = Math.Min(Math.Max(0, passed - nUsableSecond), nChargeSecond);
                nUsableSecond = Math.Max(0, nUsableSecond - passed);
                nChargeSecond -= paid;
            }
        }

        /// <summary>The free time that is left. It is used before bought time.</summary>
        public int FreeTime => Math.Max(0, nUsableSecond - _visit.Passed);

        public int RemainTime() => Math.Max(0, nUsableSecond + nChargeSecond - _visit.Passed);
    }
}

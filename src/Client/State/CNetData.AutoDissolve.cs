/*
 * Keeps the player's options for automatic salvaging together with a countdown of the time left.
 * The countdown is a stored remainder less what _work has measured since. IsAtWork folds the
 * measured part into the remainder, while reading RemainTime leaves both untouched. A remainder
 * that is set or received replaces the stored one and discards the measurement.
 */
namespace Tiv;

internal sealed partial class CNetData
{
    public CAutoDissolveOption AutoDissolveOption { get; set; } = new();

    /// <summary>The options for automatic salvaging: which items are salvaged as soon as they are found.</summary>
    public sealed class CAutoDissolveOption : IWireRecord
    {
        public bool m_bAutoOn;
        public bool m_bEquipNormal;
        public bool m_bEquipHigh;
        public bool m_bEquipRare;
        public bool m_bSoulStoneNormal;
        public bool m_bSoulStoneHigh;
        public bool m_bSoulStoneRare;
        private long m_lRemainTime;
        private Stretch _work;

        /// <summary>Starts or stops the remaining time, which also runs on the server.</summary>
        public bool IsAtWork
        {
            // With 1000 stored and 300 returned by Turn, 700 is kept; with 200 stored, the result
            // is 0 and not -100.
            set => m_lRemainTime = Math.Max(0, m_lRemainTime - _work.Turn(value));
        }

        public long RemainTime
        {
            get => Math.Max(0, m_lRemainTime - _work.Passed);
            set
            {
                m_lRemainTime = value;
                // Time measured against the old remainder must not be taken off the new one.
                _work.Forget();
            }
        }

        /// <summary>
        /// The order must match the parameters of IsChangeValue: all seven are bool, so the
        /// compiler wouldn't notice a swap.
        /// </summary>
        private (bool, bool, bool, bool, bool, bool, bool) Flags =>
            (m_bAutoOn, m_bEquipNormal, m_bEquipHigh, m_bEquipRare, m_bSoulStoneNormal, m_bSoulStoneHigh, m_bSoulStoneRare);

        public bool IsChangeValue(bool _blOn, bool _blEquipNormal, bool _blEquipHigh,
            bool _blEquipRare, bool _blSoulStoneNormal, bool _blSoulStoneHigh, bool _blSoulStoneRare) =>
            Flags != (_blOn, _blEquipNormal, _blEquipHigh, _blEquipRare, _blSoulStoneNormal, _blSoulStoneHigh, _blSoulStoneRare);

        public void SetOptionValue(bool _blOn, bool _blEquipNormal, bool _blEquipHigh,
            bool _blEquipRare, bool _blSoulStoneNormal, bool _blSoulStoneHigh, bool _blSoulStoneRare)
        {
            IsAtWork = _work.Runs; // so that the message has the present remaining time
            m_bAutoOn = _blOn;
            m_bEquipNormal = _blEquipNormal;
            m_bEquipHigh = _blEquipHigh;
            m_bEquipRare = _blEquipRare;
            m_bSoulStoneNormal = _blSoulStoneNormal;
            m_bSoulStoneHigh = _blSoulStoneHigh;
            m_bSoulStoneRare = _blSoulStoneRare;
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref m_bAutoOn);
            wire.Field(ref m_bEquipNormal);
            wire.Field(ref m_bEquipHigh);
            wire.Field(ref m_bEquipRare);
            wire.Field(ref m_bSoulStoneNormal);
            wire.Field(ref m_bSoulStoneHigh);
            wire.Field(ref m_bSoulStoneRare);
            // Sends the stored remainder, not RemainTime, so measured time has to be folded in
            // beforehand, as SetOptionValue does.
            wire.Field(ref m_lRemainTime);
            if (wire.Reads)
            {
                _work.Forget();
            }
        }
    }
}

namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>New effects drawn for a soul stone, until the player chooses.</summary>
    public (ulong Stone, List<uint> Effects)? StoneOffered { get; set; }

    public CStoneEngrave StoneEngrave { get; } = new();

    /// <summary>An engraved effect. It belongs to the character, not to a stone.</summary>
    public partial struct StStoneEngrave
    {
        [Sent] public byte m_bySlotIdx;

        /// <summary>Not 0 if the effect is locked against being drawn again.</summary>
        [Sent] public byte m_bySafeLock;
        [Sent] public int m_nStoneEffectIdx;
        [Sent] public int m_nEngraveEffectIdx;
        public bool m_bIsNew;
    }

    public sealed class CStoneEngrave
    {
        public const int MaxSlot = 6;

        private readonly Dictionary<byte, StStoneEngrave> m_dicEngravedOption = [];

        /// <summary>A new effect that could replace an engraved one, until the player chooses.</summary>
        public StStoneEngrave? Offered { get; set; }

        public void Add(StStoneEngrave _option)
        {
            if (_option.m_bySlotIdx <= MaxSlot)
            {
                m_dicEngravedOption[_option.m_bySlotIdx] = _option;
            }
        }

        public StStoneEngrave? Get(byte _bySlotIdx) =>
            m_dicEngravedOption.TryGetValue(_bySlotIdx, out StStoneEngrave option) ? option : null;
        public IEnumerable<StStoneEngrave> GetValues() => m_dicEngravedOption.Values;
        public int GetCount() => m_dicEngravedOption.Count;
        public bool IsFullOptionSlot() => GetCount() > MaxSlot;
        public void Clear() => m_dicEngravedOption.Clear();
    }
}

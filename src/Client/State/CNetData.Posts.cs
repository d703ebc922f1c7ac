namespace Tiv;

/// <summary>Letters from the game, each with something in it.</summary>
internal sealed partial class CNetData
{
    private const uint MAX_MEMO = 1024;

    public enum EPostAttachType
    {
        PAT_GOLD = 1, PAT_CASH, PAT_ITEM, PAT_PURISOUL, PAT_HONOR_COIN, PAT_MILEAGE, RAT_GUILD_COIN, RAT_GUILD_RACE_COIN, RAT_RED_GEM, PAT_WORLD_COIN,
    }

    public sealed class CAttachedData : IWireRecord
    {
        public EPostAttachType m_byType;

        /// <summary>An amount, or which item.</summary>
        public uint m_nValue;
        public int m_nNum;

        public void Fields(Wire wire)
        {
            wire.Byte(ref m_byType);
            wire.Field(ref m_nValue);
            wire.Field(ref m_nNum);
        }
    }

    public sealed class CPostBoxData : CBaseScrollItem, IWireRecord
    {
        public ulong m_lPostID;
        public long m_lExpirationTime;

        /// <summary>0 for the game itself, else one of its masters.</summary>
        public byte m_bySender;
        public string m_chMemo = "";
        public CAttachedData m_stAttachedData { get; } = new();

        public void Fields(Wire wire)
        {
            wire.Field(ref m_lPostID);
            wire.Field(ref m_lExpirationTime);
            wire.Field(ref m_bySender);
            wire.Text(ref m_chMemo, MAX_MEMO);
            wire.Record(m_stAttachedData);
        }
    }
}

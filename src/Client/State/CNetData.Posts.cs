namespace Tiv;

/// <summary>Letters with attached items, sent by the game.</summary>
internal sealed partial class CNetData
{
    private const uint MAX_MEMO = 1024;

    public enum EPostAttachType
    {
        PAT_GOLD = 1, PAT_CASH, PAT_ITEM, PAT_PURISOUL, PAT_HONOR_COIN, PAT_MILEAGE,
        RAT_GUILD_COIN, RAT_GUILD_RACE_COIN, RAT_RED_GEM, PAT_WORLD_COIN,
    }

    public sealed partial class CAttachedData
    {
        [Sent(1)] public EPostAttachType m_byType;

        /// <summary>An amount, or the kind of item.</summary>
        [Sent] public uint m_nValue;
        [Sent] public int m_nNum;
    }

    public sealed partial class CPostBoxData : CBaseScrollItem
    {
        [Sent] public ulong m_lPostID;
        [Sent] public long m_lExpirationTime;

        /// <summary>0 means the game itself, other values a game master.</summary>
        [Sent] public byte m_bySender;
        [Sent(MAX_MEMO)] public string m_chMemo = "";
        [Sent] public readonly CAttachedData m_stAttachedData = new();
    }
}

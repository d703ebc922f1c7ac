/*
 * Holds the records for searching the auction houses: the filters of a search, an offer, and the
 * player's own offer, which is an offer with two more sent fields.
 */
namespace Tiv;

/// <summary>Offers of the auction houses.</summary>
internal sealed partial class CNetData
{
    public enum EAuctionListType
    {
        ALT_CATEGORY,
        ALT_GROUP,
        ALT_LIST,
        ALT_FAVORITE,
    }

    /// <summary>The filters of a search.</summary>
    public partial struct StAuctionListOption
    {
        [Sent] public byte byGrade;
        [Sent] public byte byJobType;
        [Sent] public byte byEnchantMinLevel;
        [Sent] public byte byEnchantMaxLevel;
        [Sent] public byte bySoulEnchant;
        [Sent] public uint nItemIndex;
    }

    public partial class CAuctionData : CBaseScrollItem
    {
        [Sent] public long lAuctionUID;
        [Sent] public uint nItemIndex;
        [Sent] public ushort wItemPower;
        [Sent] public ushort wCount;
        [Sent] public int nPrice;
        [Sent] public long m_lExpireTime;
        [Sent] public short m_wRegrant;
        [Sent] public readonly uint[] m_nEffectIDX = new uint[5];
        [Sent] public byte m_bySoulEnchant;
        [Sent] public byte m_byBelong;

        /// <summary>
        /// Has no [Sent] mark, unlike the fields above, so it stays 0 until other code sets it.
        /// </summary>
        public float m_fAvaragePrice;
    }

    /// <summary>One of the player's own offers.</summary>
    public sealed partial class CMyAuctionData : CAuctionData
    {
        [Sent] public int nState;
        [Sent] public int nCharge;
    }

    /// <summary>
    /// Compares by value, so the same item with another power is a different favourite: (5, 0)
    /// doesn't equal (5, 1).
    /// </summary>
    public record struct SAuctionFavorite(uint nItemIndex, ushort wItemPower);
}

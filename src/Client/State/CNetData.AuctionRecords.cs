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

    /// <summary>What a search asks for.</summary>
    public struct StAuctionListOption : IWireRecord
    {
        public byte byGrade;
        public byte byJobType;
        public byte byEnchantMinLevel;
        public byte byEnchantMaxLevel;
        public byte bySoulEnchant;
        public uint nItemIndex;

        public void Fields(Wire wire)
        {
            wire.Field(ref byGrade);
            wire.Field(ref byJobType);
            wire.Field(ref byEnchantMinLevel);
            wire.Field(ref byEnchantMaxLevel);
            wire.Field(ref bySoulEnchant);
            wire.Field(ref nItemIndex);
        }
    }

    public class CAuctionData : CBaseScrollItem, IWireRecord
    {
        public long lAuctionUID;
        public uint nItemIndex;
        public ushort wItemPower;
        public ushort wCount;
        public int nPrice;
        public long m_lExpireTime;
        public short m_wRegrant;
        public readonly uint[] m_nEffectIDX = new uint[5];
        public byte m_bySoulEnchant;
        public byte m_byBelong;

        public float m_fAvaragePrice;

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref lAuctionUID);
            wire.Field(ref nItemIndex);
            wire.Field(ref wItemPower);
            wire.Field(ref wCount);
            wire.Field(ref nPrice);
            wire.Field(ref m_lExpireTime);
            wire.Field(ref m_wRegrant);
            wire.Fields(m_nEffectIDX);
            wire.Field(ref m_bySoulEnchant);
            wire.Field(ref m_byBelong);
        }
    }

    /// <summary>One of my own offers.</summary>
    public sealed class CMyAuctionData : CAuctionData
    {
        public int nState;
        public int nCharge;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref nState);
            wire.Field(ref nCharge);
        }
    }

    public record struct SAuctionFavorite(uint nItemIndex, ushort wItemPower);
}

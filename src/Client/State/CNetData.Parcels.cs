namespace Tiv;

/// <summary>Parcels: items that players send each other for a price.</summary>
internal sealed partial class CNetData
{
    /// <summary>Number of a free place among the parcels that were sent.</summary>
    private const ulong NoParcel = unchecked((ulong)-2L);

    public int PostCount { get; set; }

    /// <summary>The list that was asked for has arrived.</summary>
    public bool IsParcelListSet { get; set; }

    /// <summary>So many wait, as long as the lists aren't known.</summary>
    public int ParcelAlartCount { get; set; }
    public List<CParcelBoxData> m_listParcelGet { get; } = [];

    /// <summary>Always as many entries as there are places.</summary>
    public List<CParcelBoxData> m_listParcelSend { get; } = [];
    public List<CParcelBoxData> m_listParcelRecord { get; } = [];

    public void AddParcel(CParcelBoxData parcel)
    {
        switch (parcel.m_eParcelListType)
        {
            case EParcelListType.PLT_RECEIVE:
                m_listParcelGet.Add(parcel);
                break;
            case EParcelListType.PLT_RECORD:
                m_listParcelRecord.Add(parcel);
                break;
            case EParcelListType.PLT_SEND:
                int free = m_listParcelSend.FindIndex(entry => entry.m_lParcelID == NoParcel);
                if (free < 0)
                {
                    m_listParcelSend.Add(parcel);
                }
                else
                {
                    m_listParcelSend[free] = parcel;
                }
                break;
        }
    }

    public void ChangeParcel(ulong id, EParcelState state)
    {
        if (m_listParcelGet.Concat(m_listParcelSend).Concat(m_listParcelRecord).FirstOrDefault(entry => entry.m_lParcelID == id) is not { } parcel)
        {
            ParcelAlartCount += state == EParcelState.PARCEL_STATE_PURCHASE ? 1 : 0;
            return;
        }
        parcel.m_eState = state;
        parcel.m_lParcelTime = (ulong)(GameTimer.GetServerTime() + (state == EParcelState.PARCEL_STATE_SEND_COMPLETE ? CGameTable.ParcelData.SellPeriod : 0));
    }

    public void RemoveParcel(ulong id)
    {
        m_listParcelGet.RemoveAll(entry => entry.m_lParcelID == id);
        if (m_listParcelSend.RemoveAll(entry => entry.m_lParcelID == id) > 0)
        {
            m_listParcelSend.Add(CParcelBoxData.Free());
        }
        m_listParcelRecord.RemoveAll(entry => entry.m_lParcelID == id);
    }

    public enum EParcelState
    {
        PARCEL_STATE_SEND_WAIT,
        PARCEL_STATE_SEND_COMPLETE,
        PARCEL_STATE_PURCHASE,
        PARCEL_STATE_RETURN_REFUSE,
        PARCEL_STATE_RETURN_TIMEOUT,
    }

    public enum EParcelTradeType
    {
        PTT_NONE,
        PTT_SEND,
        PTT_RECEIVE,
    }

    public enum EParcelListType
    {
        PLT_RECEIVE,
        PLT_SEND,
        PLT_RECORD,
    }

    public sealed partial class CParcelBoxData : CBaseScrollItem
    {
        [Sent] public ulong m_lParcelID;
        [Sent] public uint m_nItemIndex;
        [Sent] public int m_nItemCount;
        [Sent] public int m_nItemPower;
        [Sent] public int m_nPayment;

        /// <summary>What the seller pays of the price.</summary>
        [Sent] public int m_nCharge;
        [Sent] public EParcelState m_eState;
        [Sent] public EParcelTradeType m_eTradeType;

        /// <summary>Server time at which it ends.</summary>
        [Sent] public ulong m_lParcelTime;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public int m_nRegrant;
        [Sent] public readonly uint[] m_nEffectIDX = new uint[5];
        [Sent] public byte m_bySoulEnchant;
        [Sent] public byte m_byBelong;
        public EParcelListType m_eParcelListType;

        /// <summary>A place for a parcel, rather than one.</summary>
        public bool IsFree => m_lParcelID == NoParcel;

        public static CParcelBoxData Free() => new() { m_lParcelID = NoParcel, m_eParcelListType = EParcelListType.PLT_SEND };

        public CItemData ToItem()
        {
            var item = new CItemData
            {
                m_item_index = m_nItemIndex,
                m_cCnt = (short)Math.Clamp(m_nItemCount, 0, short.MaxValue),
                m_cPower = (short)Math.Clamp(m_nItemPower, 0, short.MaxValue),
                m_bSoulEnchant = m_bySoulEnchant,
                m_bBelong = m_byBelong,
                m_cRegrant = (short)Math.Clamp(m_nRegrant, 0, short.MaxValue),
            };
            m_nEffectIDX.CopyTo(item.m_nEffectIDX, 0);
            return item;
        }
    }
}

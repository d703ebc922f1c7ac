/*
 * Keeps the player's parcels in three lists: received, sent and recorded. AddParcel picks the list
 * from the parcel's own list type, and ChangeParcel and RemoveParcel then find the parcel by its
 * id. The sent list stands for slots, so a free slot is a real entry with the id NoParcel; adding
 * fills the first such entry, and removing puts a new one at the end. ParcelAlartCount takes over
 * for purchases whose parcel isn't in these lists. ToItem turns a parcel into ordinary item data.
 */
namespace Tiv;

/// <summary>Parcels: items that players sell to each other directly.</summary>
internal sealed partial class CNetData
{
    /// <summary>The number that marks a free slot in the list of sent parcels.</summary>
    private const ulong NoParcel = unchecked((ulong)-2L);

    public int PostCount { get; set; }

    /// <summary>True when the requested list has arrived.</summary>
    public bool IsParcelListSet { get; set; }

    /// <summary>The number of parcels that wait, used until the lists are known.</summary>
    public int ParcelAlartCount { get; set; }
    public List<CParcelBoxData> m_listParcelGet { get; } = [];

    /// <summary>Always has one entry for each slot.</summary>
    public List<CParcelBoxData> m_listParcelSend { get; } = [];
    public List<CParcelBoxData> m_listParcelRecord { get; } = [];

    public void AddParcel(CParcelBoxData parcel)
    {
        // The list type has no [Sent], so it has to be set before this call. A new parcel has
        // PLT_RECEIVE, the enum's value 0, and would land among the received ones.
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
                // Without a free entry the list grows by one; otherwise the new parcel takes the
                // free one's place and the number of slots stays the same.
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
        // Searches received, sent and recorded parcels in this order and changes just the first
        // match. An unknown id isn't an error: a purchase raises the waiting count by one, other
        // states do nothing.
        if (m_listParcelGet.Concat(m_listParcelSend)
            .Concat(m_listParcelRecord)
            .FirstOrDefault(entry => entry.m_lParcelID == id) is not { } parcel)
        {
            ParcelAlartCount += state == EParcelState.PARCEL_STATE_PURCHASE ? 1 : 0;
            return;
        }
        parcel.m_eState = state;
        long period = state == EParcelState.PARCEL_STATE_SEND_COMPLETE ? CGameTable.ParcelData.SellPeriod : 0;
        // SEND_COMPLETE gives a time in the future: at server time 1000 with a SellPeriod of 500
        // it becomes 1500. The other states store the present time, 1000.
        parcel.m_lParcelTime = (ulong)(GameTimer.GetServerTime() + period);
    }

    public void RemoveParcel(ulong id)
    {
        m_listParcelGet.RemoveAll(entry => entry.m_lParcelID == id);
        if (m_listParcelSend.RemoveAll(entry => entry.m_lParcelID == id) > 0)
        {
            // Added directly, because AddParcel would overwrite another free entry and leave the
            // list one slot short. Later parcels move up: A, B, free becomes B, free, free when A
            // is removed.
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

        /// <summary>The fee, which the seller pays from the price.</summary>
        [Sent] public int m_nCharge;
        [Sent] public EParcelState m_eState;
        [Sent] public EParcelTradeType m_eTradeType;

        /// <summary>The server time when the parcel expires.</summary>
        [Sent] public ulong m_lParcelTime;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public int m_nRegrant;
        [Sent] public readonly uint[] m_nEffectIDX = new uint[5];
        [Sent] public byte m_bySoulEnchant;
        [Sent] public byte m_byBelong;
        public EParcelListType m_eParcelListType;

        /// <summary>True if this is an empty slot.</summary>
        public bool IsFree => m_lParcelID == NoParcel;

        /// <summary>
        /// The other fields keep their defaults, so m_eState reads as PARCEL_STATE_SEND_WAIT. Test
        /// IsFree before using the state.
        /// </summary>
        public static CParcelBoxData Free() => new() { m_lParcelID = NoParcel, m_eParcelListType = EParcelListType.PLT_SEND };

        public CItemData ToItem()
        {
            // The item stores these numbers as short, so they are limited first: 40000 becomes
            // 32767 and -1 becomes 0. A plain cast would turn 40000 into -25536.
            var item = new CItemData
            {
                m_item_index = m_nItemIndex,
                m_cCnt = (short)Math.Clamp(m_nItemCount, 0, short.MaxValue),
                m_cPower = (short)Math.Clamp(m_nItemPower, 0, short.MaxValue),
                m_bSoulEnchant = m_bySoulEnchant,
                m_bBelong = m_byBelong,
                m_cRegrant = (short)Math.Clamp(m_nRegrant, 0, short.MaxValue),
            };
            // Copies the values, so the item and the parcel don't share an array. The item's array
            // needs room for at least five effects, or CopyTo throws.
            m_nEffectIDX.CopyTo(item.m_nEffectIDX, 0);
            return item;
        }
    }
}

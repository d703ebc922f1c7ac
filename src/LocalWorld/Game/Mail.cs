namespace Tiv.LocalWorld.Game;

/// <summary>A letter in a character's mailbox, with an item or an amount.</summary>
internal sealed class Letter
{
    /// <summary>The attachment type of each currency. Guild coins are attached as an item.</summary>
    private static readonly Dictionary<EPropertType, CNetData.EPostAttachType> s_money = new()
    {
        [EPropertType.GOLD] = CNetData.EPostAttachType.PAT_GOLD, [EPropertType.DIA] = CNetData.EPostAttachType.PAT_CASH,
        [EPropertType.NATURE_SOUL] = CNetData.EPostAttachType.PAT_PURISOUL,
        [EPropertType.HONOR_COIN] = CNetData.EPostAttachType.PAT_HONOR_COIN,
        [EPropertType.MILEAGE] = CNetData.EPostAttachType.PAT_MILEAGE,
        [EPropertType.GUILD_COIN] = CNetData.EPostAttachType.RAT_GUILD_COIN,
    };


    public const long Week = 7 * 24 * 3600;

    /// <summary>
    /// Time for which letters are kept, in seconds. They hold what the player has bought, earned or owned. Only presents that come
    /// every day are thrown away sooner.
    /// </summary>
    public const long Year = 365 * 24 * 3600;

    public ulong Id { get; set; }
    public long Ends { get; set; }
    public byte Sender { get; set; }

    /// <summary>Key of the letter's text.</summary>
    public string Memo { get; set; } = "";
    public CNetData.EPostAttachType Kind { get; set; }

    /// <summary>The amount, or the number of the item.</summary>
    public uint Value { get; set; }
    public int Count { get; set; }

    public static bool Holds(ERewardType reward) => reward == ERewardType.ITEM || s_money.ContainsKey((EPropertType)reward);

    public static Letter Present(string memo, CGameTable.SDungeonReward_DataItem reward) =>
        reward.rewardType == ERewardType.ITEM ? Present(memo, CNetData.EPostAttachType.PAT_ITEM, reward.itemId, reward.count)
        : reward.rewardType == ERewardType.GUILD_COIN
            ? Present(memo, CNetData.EPostAttachType.RAT_GUILD_COIN, Known.GuildCoins, reward.count)
        : Present(memo, s_money[(EPropertType)reward.rewardType], (uint)reward.count);

    /// <summary>A letter from the town with things for the player. It is kept for a year, unless another time is given.</summary>
    public static Letter Present(string memo, CNetData.EPostAttachType kind, uint value, int count = 0, long waits = Year) =>
        new() { Ends = ServerClock.Now + waits, Sender = 1, Memo = memo, Kind = kind, Value = value, Count = count };

    public void PayInto(Purse purse)
    {
        if (Kind != CNetData.EPostAttachType.PAT_ITEM)
        {
            purse.Add(s_money.First(money => money.Value == Kind).Key, Kind == CNetData.EPostAttachType.RAT_GUILD_COIN ? Count : Value);
        }
    }

    public CNetData.CPostBoxData Record()
    {
        var record = new CNetData.CPostBoxData { m_lPostID = Id, m_lExpirationTime = Ends, m_bySender = Sender, m_chMemo = Memo };
        record.m_stAttachedData.m_byType = Kind;
        record.m_stAttachedData.m_nValue = Value;
        record.m_stAttachedData.m_nNum = Count;
        return record;
    }
}

/// <summary>An item that one player sends to another, and later its entry in the history.</summary>
internal sealed class Parcel
{
    public ulong Id { get; set; }
    public uint From { get; set; }
    public string FromName { get; set; } = "";
    public uint To { get; set; }
    public string ToName { get; set; } = "";
    public Belonging Thing { get; set; } = new();
    public int Price { get; set; }
    public int Fee { get; set; }
    public CNetData.EParcelState State { get; set; }

    /// <summary>End of the present state, or its beginning if it is the last one.</summary>
    public long Time { get; set; }

    /// <summary>When the receiver paid, and when the sender collected the money; 0 until then.</summary>
    public long Bought { get; set; }
    public long Collected { get; set; }

    public bool Waits => State is CNetData.EParcelState.PARCEL_STATE_SEND_WAIT or CNetData.EParcelState.PARCEL_STATE_SEND_COMPLETE;

    public CNetData.CParcelBoxData Record(uint reader, bool memory = false)
    {
        bool sold = reader == From;
        var record = new CNetData.CParcelBoxData
        {
            m_lParcelID = Id,
            m_nItemIndex = Thing.Index,
            m_nItemCount = Thing.Count,
            m_nItemPower = Thing.Enchant,
            m_bySoulEnchant = Thing.Soul,
            m_byBelong = Thing.Entry().m_bBelong,
            m_nPayment = Price,
            m_nCharge = Fee,
            m_eState = State,
            m_eTradeType = sold ? CNetData.EParcelTradeType.PTT_SEND : CNetData.EParcelTradeType.PTT_RECEIVE,
            m_lParcelTime = (ulong)(!memory ? Time : sold ? Collected : Bought),
            m_strPlayerName = sold ? ToName : FromName,
            m_nRegrant = Thing.Redraws,
        };
        Thing.Drawn.CopyTo(record.m_nEffectIDX, 0);
        return record;
    }
}

/*
 * Moves parcels from sender to receiver through the states stored in the shared list of the
 * accounts. Send adds a waiting parcel, Tick delivers it when its time has come, and Buy, Refuse,
 * a neighbour's answer or the timeout ends it through End. After that the sender uses Collect or
 * Withdraw, which like Cancel go through Settle. A parcel's Time is the moment of delivery while
 * it waits to be sent, then the deadline for the receiver, and finally the time when it ended.
 * Collected stays 0 as long as the sender has something left to do.
 */
using static Tiv.CNetData.EParcelState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Parcels between players. They are delivered, paid for and returned even if a player is away. Neighbours buy the same items as
/// at the market, in the same numbers, if the price is fair.
/// </summary>
internal sealed partial class ParcelRequests(World world) : Requests(world)
{
    private const int Parcels = 13;
    private const int Received = 0, Sent = 1;
    private const int MostReceived = 100, MostRemembered = 50;

    /// <summary>Most parcels that fit in one message. The others are sent one by one.</summary>
    private const int Listed = 80;

    /// <summary>
    /// One week in seconds, counted from the purchase.
    /// </summary>
    private const long RememberedFor = 7 * 24 * 3600;
    private const double LooksEvery = 0.5;
    private const int StrangersWriteFrom = 10; // new players would wonder who asks them for diamonds

    /// <summary>Fair prices by the item's grade, in diamonds.</summary>
    private static readonly int[] s_worth = [1, 3, 10, 30, 90, 200, 400, 800];

    private double _untilLook = LooksEvery;

    private Field Field => World.Get<Field>();
    private List<Parcel> All => World.Accounts.Parcels;
    private CGameTable.CParcelData Rules => Field.Data.Parcels;

    public void Begin(Hero hero)
    {
        // HadParcels makes sure that the first parcels are created only once, though Begin runs
        // again at later level-ups. Each entry names sender, item and count, and its last word is
        // the price.
        if (!hero.Character.HadParcels && hero.Level >= StrangersWriteFrom)
        {
            hero.Character.HadParcels = true;
            foreach (string[] words in WorldText.List(hero.Written("Parcels")).Select(static text => text.Split(' ')))
            {
                uint from = (uint)WorldText.Number(words[0]);
                var goods = new Goods((uint)WorldText.Number(words[1]), (int)WorldText.Number(words[2]));
                SendFirst(hero, from, goods, (int)WorldText.Number(words[^1]));
            }
        }
        Announce(hero);
    }

    /// <summary>Announces parcels that arrived before the player could open them, and sends the first ones from neighbours.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_LEVEL_UP)
        {
            Begin(hero);
        }
    }

    /// <summary>Shows a red dot for waiting parcels, once the player's level is high enough to open them.</summary>
    private void Announce(Hero hero)
    {
        // Counts parcels to open as a receiver and payments to collect as a sender. Returned items
        // are not counted. Below the opening level the number is 0, so no parcels are announced.
        int waiting = hero.Level < Rules.OpenLevel ? 0
            : All.Count(parcel => (parcel.To == hero.Id && parcel.State == PARCEL_STATE_SEND_COMPLETE)
                || (parcel.From == hero.Id && parcel.State == PARCEL_STATE_PURCHASE && parcel.Collected == 0));
        Remind(hero, Parcels, waiting);
        hero.Send(Answers.SC_PARCEL_CHECK_ACK(0, (hero.Character.Letters?.Count ?? 0) + waiting));
    }

    public override void Tick(double seconds)
    {
        // Without data the timer isn't reset, so the next tick tries again at once instead of
        // waiting for another interval.
        if ((_untilLook -= seconds) > 0 || World.Data == null)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (Parcel parcel in All.Where(static parcel => parcel.Waits).ToArray())
        {
            // Only one branch runs per look, so a neighbour answers a parcel at the earliest in
            // the look after its delivery.
            if (parcel.State == PARCEL_STATE_SEND_WAIT && parcel.Time <= ServerClock.Now)
            {
                Deliver(parcel);
            }
            else if (parcel.State == PARCEL_STATE_SEND_COMPLETE
                && Neighbour(parcel.To) is { Parcel: { What: "pay" or "refuse" } answer }
                && parcel.Time - Rules.SellPeriod + answer.After <= ServerClock.Now)
            {
                // Time is the deadline here, so subtracting SellPeriod gives the delivery. If a
                // parcel came at 1000 and SellPeriod is 600, Time is 1600, and a neighbour with
                // After 30 answers from 1030 on. Even one who pays refuses a parcel that IsWanted
                // rejects.
                End(parcel, answer.What == "pay" && IsWanted(parcel) ? PARCEL_STATE_PURCHASE : PARCEL_STATE_RETURN_REFUSE);
            }
            else if (parcel.State == PARCEL_STATE_SEND_COMPLETE && parcel.Time <= ServerClock.Now)
            {
                // Reached by players who did nothing, and by neighbours without an answer that is
                // due.
                End(parcel, PARCEL_STATE_RETURN_TIMEOUT);
            }
        }
        // Purchases are kept for a while after collection, because the history and IsWanted read
        // them. A payment that wasn't collected stays, however old it is. Bought is 0 for parcels
        // returned to neighbours, so the week doesn't protect those.
        All.RemoveAll(parcel => parcel.Collected != 0 && parcel.Bought + RememberedFor < ServerClock.Now);
    }

    [Request(Protocol.CS_PARCEL_LIST_REQ)]
    private void List(Hero hero, int list)
    {
        // Any other number asks for the history: parcels whose payment the player collected as
        // sender, or which they bought as receiver. Only the last ones of the list are shown.
        Parcel[] parcels =
        [
            .. list switch
            {
                Received => Waiting(hero.Id),
                Sent => Out(hero.Id),
                _ => All
                    .Where(parcel => (parcel.From == hero.Id && parcel.Collected != 0) || (parcel.To == hero.Id && parcel.Bought != 0))
                    .TakeLast(MostRemembered),
            },
        ];
        CNetData.CParcelBoxData[] records = [.. parcels
            .Take(Listed)
            .Select(parcel => parcel.Record(hero.Id, list is not (Received or Sent)))];
        hero.Send(Answers.SC_PARCEL_LIST_ACK(0, [.. records]));
        // Of 100 parcels, 80 are in the list and 20 follow singly. Math.Min keeps the range valid
        // for short lists: with 10 parcels it starts at 10 and is empty.
        Array.ForEach(parcels[Math.Min(Listed, parcels.Length)..], parcel => TellNew(hero, list, parcel));
    }

    [Request(Protocol.CS_PARCEL_GET_STANDARD_PRICE_REQ)]
    private void Price(Hero hero, ulong uid)
    {
        Belonging? thing = hero.Character.Find(uid);
        Protocol.ErrorCode result = thing == null ? ERR_INVALID_ITEM : ERR_SUCCESS;
        hero.Send(Answers.SC_PARCEL_GET_STANDARD_PRICE_ACK(result, thing == null ? 0 : Worth(thing)));
    }

    [Request(Protocol.CS_PARCEL_ADD_REQ)]
    private void Send(Hero hero, uint to, ulong uid, ulong stampsUid, int count, int price)
    {
        Belonging? thing = hero.Character.Find(uid);
        Belonging? stamps = hero.Character.Find(stampsUid);
        hero.Session.AnswerFirst(() =>
        {
            Protocol.ErrorCode result = MaySend(hero, to, thing, stamps, count, price);
            if (result == ERR_SUCCESS)
            {
                // MaySend has already ruled out missing items, missing stamps and unknown
                // receivers, which is why the values can't be null here. Stamps and goods leave
                // the bag now, so from here on only the parcel holds the goods.
                hero.Bag.Take(stamps!, Rules.NeedItemCount);
                hero.Bag.Take(thing!, count);
                Parcel parcel = Add(hero.Id, hero.Character.Name, to, NameOf(to)!, thing!.Part(count).Made(0), price);
                parcel.State = PARCEL_STATE_SEND_WAIT;
                // Until this time the sender can still use Cancel. Afterwards Tick delivers the
                // parcel.
                parcel.Time = ServerClock.Now + Rules.SendDealy;
                TellNew(hero, Sent, parcel);
                GoalRequests.Done(hero, EAchieveType.ACH_SEND_PACKAGE, 1);
            }
            return Answers.SC_PARCEL_ADD_ACK(result);
        });
    }

    [Request(Protocol.CS_PARCEL_PURCHASE_REQ)]
    private void Buy(Hero hero, ulong id)
    {
        hero.Session.AnswerFirst(() =>
        {
            // Searching only among the hero's own waiting parcels refuses foreign, ended and
            // undelivered ones alike.
            Parcel? parcel = Waiting(hero.Id).FirstOrDefault(parcel => parcel.Id == id);
            Protocol.ErrorCode result = parcel == null ? ERR_PARCEL_INVALID_STATE
                : hero.Pay(EPropertType.DIA, parcel.Price, () => hero.Bag.Give(GoodsOf(parcel)));
            // If paying or giving fails, the parcel keeps its state and can be bought later, until
            // its deadline.
            if (result == ERR_SUCCESS)
            {
                End(parcel!, PARCEL_STATE_PURCHASE);
            }
            return Answers.SC_PARCEL_PURCHASE_ACK(result);
        });
    }

    [Request(Protocol.CS_PARCEL_REFUSE_REQ)]
    private void Refuse(Hero hero, ulong id)
    {
        hero.Session.AnswerFirst(() =>
        {
            Parcel? parcel = Waiting(hero.Id).FirstOrDefault(parcel => parcel.Id == id);
            if (parcel != null)
            {
                // The goods stay in the parcel until the sender withdraws them.
                End(parcel, PARCEL_STATE_RETURN_REFUSE);
            }
            return Answers.SC_PARCEL_REFUSE_ACK(parcel == null ? ERR_PARCEL_INVALID_STATE : ERR_SUCCESS);
        });
    }

    /// <summary>Cancels a parcel. As long as it wasn't sent, the stamps are returned, too.</summary>
    [Request(Protocol.CS_PARCEL_CANCEL_WAIT_REQ)]
    private void Cancel(Hero hero, ulong id) =>
        Settle(hero, id, Answers.SC_PARCEL_CANCEL_WAIT_ACK, static state => state == PARCEL_STATE_SEND_WAIT, parcel =>
            hero.Bag.Give([GoodsOf(parcel), new Goods(Stamp, Rules.NeedItemCount)]));

    /// <summary>
    /// Collected stays 0 here, so Settle removes the parcel from the list once the bag has taken
    /// the goods.
    /// </summary>
    [Request(Protocol.CS_PARCEL_WITHDRAW_REQ)]
    private void Withdraw(Hero hero, ulong id) =>
        Settle(hero, id, Answers.SC_PARCEL_WITHDRAW_ACK,
                static state => state is PARCEL_STATE_RETURN_REFUSE or PARCEL_STATE_RETURN_TIMEOUT,
                parcel => hero.Bag.Give(GoodsOf(parcel)));

    [Request(Protocol.CS_PARCEL_RECEIVE_PAYMENT_REQ)]
    private void Collect(Hero hero, ulong id) =>
        Settle(hero, id, Answers.SC_PARCEL_RECEIVE_PAYMENT_ACK, static state => state == PARCEL_STATE_PURCHASE, parcel =>
        {
            // Must be set before Settle looks at it, because a parcel with Collected set is kept
            // for the history instead of being removed. The sender gets the price without the fee.
            parcel.Collected = ServerClock.Now;
            hero.Purse.Add(EPropertType.DIA, parcel.Price - parcel.Fee);
            return ERR_SUCCESS;
        });

    /// <summary>Answers that no tax is taken for castles.</summary>
    [Request(Protocol.CS_GUILD_SIEGEWARFARE_TAX_REQ)]
    private void Tax(Hero hero)
    {
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_TAX_ACK(0f, 0f));
    }

    private static Goods GoodsOf(Parcel parcel) => parcel.Thing.Part(parcel.Thing.Count);

    /// <summary>
    /// First throws if the data contains no stamp, so the item table must have one.
    /// </summary>
    private uint Stamp => Field.Data.Items.Values.First(static item => item.ItemSubType == EItemSubType.ICT_PARCEL_STAMP).m_Index;
    /// <summary>
    /// Value of a single piece. Grade 2 gives 10; grades above the table count as the last one,
    /// 800.
    /// </summary>
    private int Worth(Belonging thing) => s_worth[Math.Clamp((int)Field.Data.Items[thing.Index].m_Grade, 0, s_worth.Length - 1)];

    /// <summary>Whether a player has open parcels, as sender or receiver.</summary>
    public bool HasOpen(uint player) => Waiting(player).Any() || Out(player).Any();

    private IEnumerable<Parcel> Waiting(uint receiver) =>
        All.Where(parcel => parcel.To == receiver && parcel.State == PARCEL_STATE_SEND_COMPLETE);

    /// <summary>Parcels that still take one of the sender's places.</summary>
    private IEnumerable<Parcel> Out(uint sender) => All.Where(parcel => parcel.From == sender && parcel.Collected == 0);

    /// <summary>
    /// Decides for a neighbour who pays. Ten pieces worth 3 each may cost up to 30, and as MaySend
    /// refuses a price below the same value, a player's parcel is bought only at exactly 30. The
    /// long prevents an overflow.
    /// </summary>
    private bool IsWanted(Parcel parcel)
    {
        bool isFair = parcel.Price <= (long)Worth(parcel.Thing) * parcel.Thing.Count;
        // Counts what this sender recently sold of the item by parcel, no matter to whom. The
        // parcel itself isn't included, as its state changes only after this check. After 15 sold
        // pieces, another 5 need an Enough of at least 20.
        int bought = All
            .Where(sold => sold.From == parcel.From
                && sold.Thing.Index == parcel.Thing.Index
                && sold.State == PARCEL_STATE_PURCHASE
                && ServerClock.Now - sold.Bought < AuctionRequests.EnoughFor)
            .Sum(static sold => sold.Thing.Count);
        return isFair
            && !AuctionRequests.IsAtCounters(Field.Data, parcel.Thing.Index)
            && bought + parcel.Thing.Count <= AuctionRequests.Enough;
    }

    /// <summary>
    /// Null for an unknown id and for players, just as Player is null for neighbours. Callers use
    /// this to tell the two apart.
    /// </summary>
    private NeighbourRow? Neighbour(uint uid) => World.Get<Acquaintances>().Find(uid)?.Neighbour;
    private Hero? Player(uint uid) => World.Get<Acquaintances>().Find(uid)?.Player;
    private string? NameOf(uint uid) => World.Get<Acquaintances>().Find(uid)?.Name;

    private bool AreStamps(Belonging? thing) => thing is { Locked: false } && thing.Index == Stamp && thing.Count >= Rules.NeedItemCount;

    /// <summary>
    /// The first rule that fails decides the answer, and the null check of the item must stay
    /// before the rules that read it. If the goods come from the same stack as the stamps, the
    /// postage is set aside: with 10 stamps and a postage of 1, at most 9 can be sent. The
    /// receiver's limit counts parcels on the way, too.
    /// </summary>
    private Protocol.ErrorCode MaySend(Hero hero, uint to, Belonging? thing, Belonging? stamps, int count, int price) =>
        hero.Character.Level < Rules.SellerMinLevel ? ERR_NO_LEVEL
        : NameOf(to) == null || hero.Account.Characters.Exists(character => character.Uid == to) ? ERR_NOT_EXIST_TARGET_PLAYER
        : thing == null || thing.Locked || hero.Bag.IsWorn(thing) ? ERR_INVALID_ITEM
        : thing.Runes.Any(static rune => rune != 0) ? ERR_UNEQUIP_RUNE
        : !Field.Data.Items[thing.Index].m_Personal_Trade_Check || thing.WasSafe ? ERR_ITEM_PERSONAL_TRADE
        : !AreStamps(stamps) || count < 1 || count > thing.Count - (stamps == thing ? Rules.NeedItemCount : 0) ? ERR_NO_ITEM_COUNT
        : price < Rules.ParcelMinCash || price > Rules.ParcelMaxCash || price < (long)Worth(thing) * count ? ERR_WRONG_COUNT
        : Out(hero.Id).Count() >= Rules.SellSlot ? ERR_PARCEL_SEND_SLOT_FULL
        : All.Count(parcel => parcel.To == to && parcel.Waits) >= MostReceived ? ERR_PARCEL_RECEIVE_SLOT_FULL
        : ERR_SUCCESS;

    /// <summary>
    /// Leaves State and Time unset, so the caller must set both at once, before Tick looks at the
    /// list.
    /// </summary>
    private Parcel Add(uint from, string fromName, uint to, string toName, Belonging thing, int price)
    {
        // The rate is in thousandths and the fee is rounded down: a price of 250 at a rate of 50
        // gives 12, so the sender gets 238.
        const int PerMille = 1000;
        var parcel = new Parcel
        {
            Id = World.Accounts.NextThing(), From = from, FromName = fromName, To = to, ToName = toName,
            Thing = thing, Price = price, Fee = (int)((long)price * Rules.CommissionRate / PerMille),
        };
        All.Add(parcel);
        return parcel;
    }

    /// <summary>Sends a new player one of their first parcels.</summary>
    private void SendFirst(Hero hero, uint from, Goods goods, int price)
    {
        Parcel parcel = Add(from, NameOf(from) ?? "", hero.Id, hero.Character.Name,
            new Belonging { Index = goods.Index, Count = goods.Count }, price);
        // Skips the waiting state, so the parcel can be opened at once. Begin announces it
        // afterwards.
        parcel.State = PARCEL_STATE_SEND_COMPLETE;
        parcel.Time = ServerClock.Now + Rules.SellPeriod;
    }

    private void Deliver(Parcel parcel)
    {
        parcel.State = PARCEL_STATE_SEND_COMPLETE;
        // Replaces the moment of delivery with the receiver's deadline. The neighbours' answers in
        // Tick are calculated back from this value.
        parcel.Time = ServerClock.Now + Rules.SellPeriod;
        TellState(parcel);
        if (Player(parcel.To) is { } receiver)
        {
            TellNew(receiver, Received, parcel);
        }
    }

    /// <summary>Ends a parcel for the receiver. The sender still has to collect the money or the returned item.</summary>
    private void End(Parcel parcel, CNetData.EParcelState state)
    {
        (parcel.State, parcel.Time) = (state, ServerClock.Now);
        // Set only for purchases, which is how the history and the clean-up tell them from
        // returns.
        parcel.Bought = state == PARCEL_STATE_PURCHASE ? ServerClock.Now : 0;
        TellState(parcel);
        if (Player(parcel.To) is { } receiver)
        {
            TellGone(receiver, parcel);
        }
        // Neighbours never send a request to collect, so their parcels are settled at once.
        // Otherwise they would stay in the list forever.
        if (Neighbour(parcel.From) != null)
        {
            parcel.Collected = ServerClock.Now;
        }
    }

    /// <summary>
    /// Shared by all steps that a sender takes on their own parcel. The action given as settle
    /// hands over goods or money; if it fails, the parcel stays unchanged and the request can be
    /// repeated. On success the client drops the parcel, and it leaves the list unless the action
    /// has set Collected.
    /// </summary>
    private void Settle(Hero hero, ulong id, Func<Protocol.ErrorCode, CNetMsg> say, Predicate<CNetData.EParcelState> fits,
        Func<Parcel, Protocol.ErrorCode> settle)
    {
        hero.Session.AnswerFirst(() =>
        {
            Parcel? parcel = Out(hero.Id).FirstOrDefault(parcel => parcel.Id == id && fits(parcel.State));
            Protocol.ErrorCode result = parcel == null ? ERR_PARCEL_INVALID_STATE : settle(parcel);
            if (result == ERR_SUCCESS)
            {
                TellGone(hero, parcel!);
                if (parcel!.Collected == 0)
                {
                    All.Remove(parcel);
                }
            }
            return say(result);
        });
    }

    private void TellState(Parcel parcel)
    {
        // A sender who is away or is a neighbour gets no message; the state remains stored in the
        // parcel.
        Player(parcel.From)?.Send(Answers.SC_PARCEL_CHANGE_STATE_NOTI(parcel.Id, parcel.State));
    }

    private static void TellNew(Hero hero, int list, Parcel parcel)
    {
        hero.Send(Answers.SC_PARCEL_NEW_NOTI((CNetData.EParcelListType)list, parcel.Record(hero.Id)));
    }

    private static void TellGone(Hero hero, Parcel parcel)
    {
        hero.Send(Answers.SC_PARCEL_DEL_NOTI(parcel.Id));
    }
}

/*
 * Sells the goods of the store, hands them out or sets them aside, and counts purchases. Buy and
 * BuyPaid share Pay, which holds the rules of sale, and Note, which counts. Goods set aside lie in
 * the character's Kept list until Take hands them over. Counts are kept in one dictionary of the
 * account and one of the character, which Counted joins for reading. Tick notices a new day and
 * wakes the world's subjects for each hero, and Wake tells the client which counts are back at
 * zero.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>The store. Packages, steps, and goods for real money have to be collected after buying. Everything else goes into the bag.</summary>
internal sealed partial class StoreRequests(World world) : Requests(world)
{
    /// <summary>
    /// The day last seen, shared by all heroes. It starts as the present day, so starting up
    /// doesn't count as a change.
    /// </summary>
    private int _today = Purchases.Today;

    public override void Tick(double seconds)
    {
        if (_today == Purchases.Today)
        {
            return;
        }
        // The day is stored before anyone is woken, so the next tick returns early.
        _today = Purchases.Today;
        // Works on a copy of the heroes, since changing a collection during its loop would throw.
        foreach (Hero hero in World.Get<Field>().Heroes.ToArray())
        {
            World.Subjects.ForEach(subject => subject.Wake(hero));
        }
    }

    /// <summary>Resets the numbers of purchases that are limited by day. The client then asks for those of people's shops.</summary>
    public override void Wake(Hero hero)
    {
        hero.Send(Answers.SC_SVR_DAY_CHANGE_ACK(0, 0));
        // Bought adds the counts of account and character, so goods are reported only if both are
        // at zero on the new day.
        uint[] again = [.. Counted(hero.Account, hero.Character)
            .Select(static entry => entry.Key)
            .Where(goods => Bought(hero, goods) == 0)];
        hero.Send(Answers.SC_STORE_BUY_COUNT_RESET_NOTI([.. again.Select(goods => new CNetData.CStoreItemCountInfo
        {
            nStoreIndex = goods,
            nCount = 0,
        })]));
    }

    [Request(Protocol.CS_STORE_WORLD_MOVE_BUY_COUNT_LIST_REQ)]
    private void Counts(Hero hero)
    {
        hero.Send(Answers.SC_STORE_WORLD_MOVE_BUY_COUNT_LIST_ACK(0, Counts(hero.Account, hero.Character), WorldMoveRequests.OnSale));
    }

    /// <summary>Sends the numbers of limited purchases. Clients wait for this answer, and also ask before a character is chosen.</summary>
    [Request(Protocol.CS_STORE_BUY_COUNT_LIST_REQ)]
    private void CountsAtStart(Session session) =>
        session.Send(Answers.SC_STORE_BUY_COUNT_LIST_ACK(0, Counts(session.Account, session.Character)));

    [Request(Protocol.CS_STORE_ONSALE_FLAG_LIST_REQ)]
    private void OnSale(Hero hero)
    {
        hero.Send(Answers.SC_STORE_ONSALE_FLAG_LIST_ACK([]));
    }

    /// <summary>
    /// Sorts the goods into kinds, then pays, delivers, counts, tells the quests and answers.
    /// Baskets, emblems, lamps and the wheel are opened only after the answer, by other subjects,
    /// because their contents are not yet known when paying.
    /// </summary>
    [Request(Protocol.CS_STORE_BUY_REQ)]
    private void Buy(Hero hero, uint index, int count)
    {
        CGameTable.SStoreBase? goods = hero.Zone.Data.Store.GetValueOrDefault(index);
        bool pass = goods is
        {
            Buy_Type: EStoreBuyType.SBT_PREMIUM_ATTENDANCE or EStoreBuyType.SBT_SEASONPASS or EStoreBuyType.SBT_SEASONPASS_POINT,
        };
        bool wheel = goods is { Buy_Type: EStoreBuyType.SBT_ROULETTE };
        bool baskets = goods is CGameTable.SStoreDataInMoney { Pet_Pick_ID: not 0 };
        bool emblems = goods is CGameTable.SStoreDataInMoney { EmblemPick_Count: > 0 };
        bool lamps = goods is { LimitGachaDivison: > 0 };
        bool drawn = wheel || baskets || emblems || lamps;
        // Something must come out of the purchase: a reward, a pass or a draw. Anything else is
        // refused before payment.
        bool sold = goods is CGameTable.SStoreDataInMoney { rewardData.Count: > 0 } || pass || drawn;
        // Counts free places of the bag, not units.
        int free = hero.Character.BagSize - hero.Character.Bag.Count;
        // The results of the wheel and of lamps arrive after payment, so room for them is checked
        // beforehand: Roulette_Count places for the wheel, one per unit for lamps. With 3 free
        // places, 4 lamps are refused. Pay comes last, as it takes the money.
        Protocol.ErrorCode result = !sold ? Protocol.ErrorCode.ERR_NOT_SALE
            : wheel && ((CGameTable.SStoreDataInMoney)goods!).Roulette_Count > free ? Protocol.ErrorCode.ERR_INVEN_NO_SPACE
            : lamps && count > free ? Protocol.ErrorCode.ERR_INVEN_NO_SPACE
            : Pay(hero, goods!, count);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Purse.Add(EPropertType.MILEAGE, (long)goods!.Get_Mileage * count);
            if (pass)
            {
                BeginPass(hero, goods.Buy_Type);
            }
            else if (!drawn && (GoodsRules.IsKept(goods) || Hand(hero, goods, count) != Protocol.ErrorCode.ERR_SUCCESS))
            {
                // Reached for goods that have to be collected, and also when Hand fails, for
                // example for lack of room. The price is already paid by then, so the goods wait
                // instead of being lost.
                Keep(hero, goods, count);
            }
            Note(hero, goods, count);
            // Quests hear of the items at the time of purchase, even if these are only set aside.
            // Take therefore doesn't tell them again.
            List<Goods> things = Things(goods, count);
            things.ForEach(thing => World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_BUY, thing.Index, thing.Count));
            if (things.Count == 0)
            {
                // quests also count goods that aren't items, such as gold or draws
                World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_BUY, 0, count);
            }
        }
        // Note has already run, so the count in the answer includes this purchase.
        Answer(hero, Answers.SC_STORE_BUY_ACK, result, index);
        if (result == Protocol.ErrorCode.ERR_SUCCESS && baskets)
        {
            PetGainRequests.Open(hero, (CGameTable.SStoreDataInMoney)goods!, count);
        }
        if (result == Protocol.ErrorCode.ERR_SUCCESS && emblems)
        {
            EmblemRequests.Buy(hero, ((CGameTable.SStoreDataInMoney)goods!).EmblemPick_Count * count);
        }
        if (result == Protocol.ErrorCode.ERR_SUCCESS && lamps)
        {
            DrawRequests.Light(hero, goods!, count);
        }
        if (result == Protocol.ErrorCode.ERR_SUCCESS && wheel)
        {
            DrawRequests.Spin(hero, (CGameTable.SStoreDataInMoney)goods!);
        }
    }

    /// <summary>Number of points of a whole step of the season pass. Those that the player has already collected for it count for the next step.</summary>
    private static int PointsOfStep(Hero hero)
    {
        int points = hero.Character.PassPoints;
        // With planks at 100, 200 and 350 and 130 points, the next step is 200 and the last one
        // reached is 100. The result is 100, which leads to 230 and keeps the 30 extra points. The
        // added 0 stands for the start, so that there is a reached step below the first plank.
        int[] steps = [0, .. hero.Zone.Data.Planks.Select(static plank => plank.Required_Point)];
        // After the last plank no higher step exists, and DefaultIfEmpty puts the points
        // themselves in its place, as Min would throw on an empty list.
        return steps.Where(step => step > points).DefaultIfEmpty(points).Min() - steps.Where(step => step <= points).Max();
    }

    private static void BeginPass(Hero hero, EStoreBuyType pass)
    {
        if (pass == EStoreBuyType.SBT_PREMIUM_ATTENDANCE)
        {
            AttendanceRequests.BeginPremium(hero);
            return;
        }
        // Both lines run for either kind of purchase, and each changes only its own: points don't
        // set the pass, and the pass adds no points. A pass once held stays.
        hero.Character.HasPass |= pass == EStoreBuyType.SBT_SEASONPASS;
        hero.Character.PassPoints += pass == EStoreBuyType.SBT_SEASONPASS_POINT ? PointsOfStep(hero) : 0;
        EventGoalRequests.TellPass(hero);
    }

    /// <summary>Buys goods for real money. No money is involved in the local world, so each payment is accepted.</summary>
    [Request(Protocol.CS_STORE_BUY_PAID_REQ)]
    private void BuyPaid(Hero hero, uint index)
    {
        CGameTable.SStoreBase? goods = hero.Zone.Data.Store.GetValueOrDefault(index);
        // The same rules on time, level and number apply as in Buy. Other kinds of goods are
        // refused here, so that they can't be had without their price.
        Protocol.ErrorCode result = goods is not CGameTable.SStoreDataKRW ? Protocol.ErrorCode.ERR_NOT_SALE : Pay(hero, goods, 1);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // These goods go to the kept ones even if the bag has room.
            Keep(hero, goods!, 1);
            Note(hero, goods!, 1);
        }
        Answer(hero, Answers.SC_STORE_BUY_PAID_ACK, result, index);
    }

    [Request(Protocol.CS_SAFEBOX_LIST_REQ)]
    private void Kept(Hero hero)
    {
        hero.Send(Answers.SC_SAFEBOX_LIST_ACK(0, 1, [.. hero.Character.Kept.Select(kept => new CNetData.CStoreStorageData
        {
            m_nSafeBoxUID = kept.Row,
            m_nStoreIndex = kept.Goods,
            m_lCreate = kept.Bought,
        })]));
    }

    [Request(Protocol.CS_SAFEBOX_GET_REQ)]
    private void Take(Hero hero, int row)
    {
        KeptGoods? kept = hero.Character.Kept.Find(kept => kept.Row == row);
        // A row whose goods have left the store's table can't be handed out. In that case, and
        // when the bag refuses the items, the row stays and can be asked for again.
        Protocol.ErrorCode result = kept == null ? Protocol.ErrorCode.ERR_NOT_EXIST_SAFEBOXUID
            : hero.Zone.Data.Store.GetValueOrDefault(kept.Goods) is { } goods ? Hand(hero, goods, 1) : Protocol.ErrorCode.ERR_NOT_SALE;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Kept.Remove(kept!);
            TellWaiting(hero);
        }
        hero.Send(Answers.SC_SAFEBOX_GET_ACK(result));
    }

    public static void TellWaiting(Hero hero)
    {
        hero.Send(Answers.SC_SAFEBOX_COUNT_NOTI(hero.Character.Kept.Count));
    }

    private static Protocol.ErrorCode Pay(Hero hero, CGameTable.SStoreBase goods, int count)
    {
        DateTime now = GameTimer.ServerTimeToDateTime(ServerClock.Now);
        // An opening time of zero ticks means no limit in time. Otherwise the opening moment is
        // included and the closing moment is not.
        bool open = goods.Open_Time.Ticks == 0 || (now >= goods.Open_Time && now < goods.Closing_Time);
        int level = hero.Character.Level;
        // Goods sold in steps only name their successor, so the step before is found by searching
        // for the row that points here. The first step has none and is open at once.
        CGameTable.SStoreBase? before = goods.StepUp_Group == 0
            ? null
            : hero.Zone.Data.Store.Values.FirstOrDefault(step => step.Next_StepUp_Sale == goods.Index);
        bool seasonOver = goods.Buy_Type is EStoreBuyType.SBT_SEASONPASS or EStoreBuyType.SBT_SEASONPASS_POINT
            && EventGoalRequests.JettyOf(hero) != SeasonPassHelper.SeasonPassOpenState.Progress;
        // The first rule that fails gives the code, and money is taken only when all have passed.
        // A Max_Stack of 0 still allows one unit. With Max_Buy_Count 3 and 2 bought, a count of 2
        // makes 4 and is refused. A step opens once the one before was bought up to its own
        // Max_Buy_Count. Goods other than SStoreDataInMoney pass without a charge.
        return goods.On_Sale != 1 || !open || seasonOver ? Protocol.ErrorCode.ERR_NOT_SALE
            : level < goods.Min_Level || (goods.Max_Level > 0 && level > goods.Max_Level) ? Protocol.ErrorCode.ERR_NO_LEVEL
            : count < 1 || count > Math.Max(1, goods.Max_Stack) ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : (goods.Max_Buy_Count > 0 && Bought(hero, goods.Index) + count > goods.Max_Buy_Count)
                || IsOwned(hero, goods.Buy_Type) ? Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT
            : before != null && Bought(hero, before.Index) < before.Max_Buy_Count ? Protocol.ErrorCode.ERR_SHOP_CANT_BUY_STEP
            : goods is CGameTable.SStoreDataInMoney ? hero.Pay(goods.Use_Money_Type, (long)goods.Use_Money_Amount * count)
            : Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Whether buying more would be useless: for running passes, and for points after the last step of the season pass.</summary>
    private static bool IsOwned(Hero hero, EStoreBuyType goods) => goods switch
    {
        EStoreBuyType.SBT_PREMIUM_ATTENDANCE => AttendanceRequests.HasPremium(hero),
        EStoreBuyType.SBT_SEASONPASS => hero.Character.HasPass,
        EStoreBuyType.SBT_SEASONPASS_POINT => hero.Zone.Data.Planks.All(plank => plank.Required_Point <= hero.Character.PassPoints),
        _ => false,
    };

    /// <summary>
    /// Lists only the rewards that are items, each multiplied by the number bought. Rewards in
    /// currencies are left to Hand.
    /// </summary>
    private static List<Goods> Things(CGameTable.SStoreBase goods, int count) =>
        [.. goods.rewardData
            .Where(static reward => reward.Give_Reward_Type == (int)EPropertType.ITEM)
            .Select(reward => new Goods(reward.Give_Reward_ID, reward.Give_Reward_Value * count))];

    private static Protocol.ErrorCode Hand(Hero hero, CGameTable.SStoreBase goods, int count)
    {
        // The items come first because they can be refused. Currencies are added only afterwards,
        // so a failed call adds none of them, and goods that Buy then keeps don't pay them twice.
        Protocol.ErrorCode result = hero.Bag.Give(Things(goods, count));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            foreach (CGameTable.CStoreRewardData money in goods.rewardData
                .Where(static reward => reward.Give_Reward_Type != (int)EPropertType.ITEM))
            {
                hero.Purse.Add((EPropertType)money.Give_Reward_Type, (long)money.Give_Reward_Value * count);
            }
        }
        return result;
    }

    private static void Keep(Hero hero, CGameTable.SStoreBase goods, int count)
    {
        List<KeptGoods> kept = hero.Character.Kept;
        // Each unit gets a row of its own, because Take hands over one unit per row.
        for (; count > 0; count--)
        {
            // Rows are added in rising order, so the last one has the highest number. With rows 1,
            // 2 and 3, taking 2 still makes the next one 4; an empty list starts again at 1.
            kept.Add(new KeptGoods { Row = (kept.Count == 0 ? 0 : kept[^1].Row) + 1, Goods = goods.Index, Bought = ServerClock.Now });
        }
        TellWaiting(hero);
    }

    /// <summary>
    /// Goods may be counted for the account or the character, so both are added up; goods never
    /// bought give 0.
    /// </summary>
    public static int Bought(Hero hero, uint goods) =>
        Counted(hero.Account, hero.Character).Where(entry => entry.Key == goods).Sum(static entry => entry.Value.Now);

    /// <summary>Limited purchases of the character and of the whole account.</summary>
    private static IEnumerable<KeyValuePair<uint, Purchases>> Counted(Account? account, Character? character) =>
        [.. account?.StoreBought ?? [], .. character?.StoreBought ?? []];

    private static void Note(Hero hero, CGameTable.SStoreBase goods, int count)
    {
        const int ForTheAccount = 2;
        // Goods of account type 2 share one count among the characters of the account. The others
        // count for this character alone.
        Dictionary<uint, Purchases> counted = goods.Account_Type == ForTheAccount ? hero.Account.StoreBought : hero.Character.StoreBought;
        if (!counted.TryGetValue(goods.Index, out Purchases? bought))
        {
            counted[goods.Index] = bought = new Purchases();
        }
        // Goods without a limit are counted as well; Pay only compares the number if Max_Buy_Count
        // is above 0.
        bought.Add(count, goods.Reset_Type);
    }

    /// <summary>
    /// Account and character may be null, as before a character is chosen, and then add nothing.
    /// Counts that are back at zero are left out.
    /// </summary>
    private static List<CNetData.CStoreItemCountInfo> Counts(Account? account, Character? character) =>
        [.. Counted(account, character)
            .Where(static entry => entry.Value.Now > 0)
            .Select(static entry => new CNetData.CStoreItemCountInfo { nStoreIndex = entry.Key, nCount = entry.Value.Now })];

    /// <summary>
    /// Reads the count when answering, so callers note a purchase first. A refusal carries the
    /// present count too.
    /// </summary>
    private static void Answer(Hero hero, Func<Protocol.ErrorCode, int, CNetMsg> say, Protocol.ErrorCode result, uint goods)
    {
        hero.Send(say(result, Bought(hero, goods)));
    }
}

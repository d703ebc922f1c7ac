/*
 * Gives back what a character has lost. Remember records lost experience on the Character, the
 * list handlers offer the entries whose time has not run out, and both restore requests end in one
 * shared Restore that checks, charges and pays out. Mend does the like for broken items, with a
 * scroll from the bag as the price. No timer runs here: Left, Losses and BrokenThings compare
 * stored times with ServerClock.Now at each call, so an expired entry is no longer offered even
 * while it is still stored.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Recovery of lost experience, within a day, and of broken items, within a week. Also takes reports about players.</summary>
internal sealed partial class RecoveryRequests(World world) : Requests(world)
{
    private const int Day = 86400;
    private const int ThingsKept = 7 * Day;
    private const int FreeEachDay = 3;
    private const int MostLosses = 20;
    private const int GoldForEach = 5;
    private const int Diamonds = 3;
    private const uint GoldShare = 800; // thousandths
    private const uint FromAfar = 10_000; // thousandths of a per cent

    public static void Remember(Character character, long lost)
    {
        if (lost > 0)
        {
            character.Losses.RemoveAll(static loss => Left(loss) == 0);
            // Numbers go on from the highest one kept, so a new loss can't share its number with
            // another in the list. An empty list gives 0 + 1 = 1.
            long next = character.Losses.Select(static loss => loss.Uid).DefaultIfEmpty().Max() + 1;
            character.Losses.Add(new Loss(next, lost, ServerClock.Now));
            // New losses go to the end, so the oldest are cut from the front. With 21 entries 21 -
            // 20 = 1 goes; with 15 the negative difference becomes 0, because RemoveRange refuses
            // negative counts.
            character.Losses.RemoveRange(0, Math.Max(0, character.Losses.Count - MostLosses));
        }
    }

    public override void Wake(Hero hero) => TellReports(hero);

    public static void TellReports(Hero hero)
    {
        hero.Send(Answers.SC_PLAYER_REPORTABLE_CNT_RESET_ACK(DayRules.ReportsEachDay(hero.Character.Level) - hero.Character.Reports.Now));
    }

    /// <summary>Sends what the player can recover. Clients don't ask for it when they sign in.</summary>
    [Request(Protocol.CS_PLAYER_RESTORE_EXPITEM_LIST_SIMPLE_REQ)]
    public static void TellLosses(Hero hero)
    {
        List<Loss> losses = Losses(hero);
        hero.Send(Answers.SC_PLAYER_RESTORE_EXPITEM_LIST_SIMPLE_ACK([.. losses.Select(loss => (0u, Left(loss)))]));
    }

    [Request(Protocol.CS_PLAYER_RESTORE_EXPITEM_LIST_REQ)]
    private void List(Hero hero) => hero.Send(Answers.SC_PLAYER_RESTORE_EXPITEM_LIST_ACK(Terms(hero), Offers(hero)));

    /// <summary>
    /// The offers carry the plain prices, with the surcharge beside them. Restore adds it when the
    /// player pays.
    /// </summary>
    [Request(Protocol.CS_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_REQ)]
    private void ListFromAfar(Hero hero) =>
        hero.Send(Answers.SC_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_ACK(Terms(hero), FromAfar, Offers(hero)));

    private static CNetData.CRecoverInfo Terms(Hero hero) =>
        new() { nFreeRestoreCnt = (uint)hero.Character.FreeRecoveries.Now, nFreeRestoreCntMax = FreeEachDay };

    private static List<CNetData.CRecoverElement> Offers(Hero hero) => Losses(hero).ConvertAll(static loss => new CNetData.CRecoverElement
    {
        lRestoreUID = loss.Uid, nRemainSec = Left(loss), lRestoreGold = loss.Exp * GoldForEach, nRestoreCash = Diamonds, lDecExp = loss.Exp,
        lRestoreGoldExp = loss.Exp * GoldShare / 1000, nRestoreGoldPercent = GoldShare,
    });

    [Request(Protocol.CS_PLAYER_RESTORE_EXPITEM_REQ)]
    private void Restore(Hero hero, uint unused, int way, long uid)
    {
        Protocol.ErrorCode result = Restore(hero, way, uid, remote: false);
        hero.Send(Answers.SC_PLAYER_RESTORE_EXPITEM_ACK(result, 0, 0, (uint)hero.Character.FreeRecoveries.Now, 0, hero.Character.Gold,
            hero.Character.Exp, hero.Character.Level));
    }

    [Request(Protocol.CS_PLAYER_REMOTE_RESTORE_EXPITEM_REQ)]
    private void RestoreFromAfar(Hero hero, int way, long uid)
    {
        Protocol.ErrorCode result = Restore(hero, way, uid, remote: true);
        hero.Send(Answers.SC_PLAYER_REMOTE_RESTORE_EXPITEM_ACK(0, result, (uint)hero.Character.FreeRecoveries.Now));
    }

    /// <summary>
    /// Payment is the last check, so a refusal leaves the loss and the free count as they were. Way
    /// 0 costs nothing but is limited by day. It and diamonds return all the experience, gold
    /// returns 800 thousandths of it.
    /// </summary>
    private static Protocol.ErrorCode Restore(Hero hero, int way, long uid, bool remote)
    {
        if (way is < 0 or > (int)RecoverCostType.Cash)
        {
            return ERR_WRONG_PARAMETER;
        }
        // An unknown number and an expired loss get the same answer, because Losses leaves out
        // entries with no time left.
        if (Losses(hero).Find(loss => loss.Uid == uid) is not { } lost)
        {
            return ERR_RESTORE_ITEM_OVERTIME;
        }
        // The factor is in thousandths of a per cent: 100,000 is the plain price, 110,000 the
        // remote one. A loss of 1,000 costs 5,000 gold, or 5,500 remotely, while 3 diamonds stay 3
        // because 3.3 is cut to a whole number.
        long dearer = remote ? 100_000 + FromAfar : 100_000;
        long gold = way == (int)RecoverCostType.Gold ? lost.Exp * GoldForEach * dearer / 100_000 : 0;
        int diamonds = way == (int)RecoverCostType.Cash ? (int)(Diamonds * dearer / 100_000) : 0;
        if (way == 0 && hero.Character.FreeRecoveries.Now >= FreeEachDay)
        {
            return ERR_OVER_FREECNT;
        }
        if (hero.Pay([new(EPropertType.GOLD, gold), new(EPropertType.DIA, diamonds)]) is not ERR_SUCCESS and var refusal)
        {
            return refusal;
        }
        if (way == 0)
        {
            hero.Character.FreeRecoveries.Add(1, Purchases.Daily);
        }
        hero.Character.Losses.Remove(lost);
        hero.Earn(way == (int)RecoverCostType.Gold ? lost.Exp * GoldShare / 1000 : lost.Exp, 0, ExpMoneyAddType.ET_EXPITEM_RESTORE);
        return ERR_SUCCESS;
    }

    [Request(Protocol.CS_GETRESTORE_ENCHANT_ITEM_LIST_REQ)]
    private void ListBroken(Hero hero, int scroll)
    {
        // The list is sent even if the scroll is missing; the result alone tells of that.
        Protocol.ErrorCode result = hero.Character.Bag.Exists(thing => thing.Index == scroll) ? ERR_SUCCESS : ERR_NO_ITEM;
        List<CNetData.CItemData> broken = BrokenThings(hero).ConvertAll(broken => broken.Thing.Entry());
        hero.Send(Answers.SC_GETRESTORE_ENCHANT_ITEM_LIST_ACK(result, 0, broken));
    }

    /// <summary>Recovers a broken item of a kind, the one with the highest level, as it was.</summary>
    [Request(Protocol.CS_RESTORE_ENCHANT_ITEM_REQ)]
    private void Mend(Hero hero, int scrollIndex, int brokenIndex)
    {
        Belonging? scroll = hero.Character.Bag.Find(thing => thing.Index == scrollIndex && !thing.Locked);
        Broken? broken = BrokenThings(hero).Where(broken => broken.Thing.Index == brokenIndex).MaxBy(static broken => broken.Thing.Enchant);
        // A last scroll frees its slot. In a full bag of 50, a single scroll gives 49 and passes,
        // a stack of two gives 50 and is refused. This relies on taking the scroll before giving
        // the item.
        Protocol.ErrorCode result = scroll == null ? ERR_NO_ITEM : broken == null ? ERR_RESTORE_ITEM_OVERTIME
            : hero.Character.Bag.Count - (scroll.Count == 1 ? 1 : 0) >= hero.Character.BagSize ? ERR_INVEN_NO_SPACE : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            hero.Character.Broken.Remove(broken!);
            hero.Bag.Take(scroll!, 1);
            hero.Bag.Give(broken!.Thing.Part(1));
        }
        hero.Send(Answers.SC_RESTORE_ENCHANT_ITEM_ACK(result, broken?.Thing.Uid ?? 0, 0));
    }

    [Request(Protocol.CS_PLAYER_REPORT_LAST_TIME_REQ)]
    private void LastReport(Hero hero)
    {
        hero.Send(Answers.SC_PLAYER_REPORT_LAST_TIME_ACK(hero.Character.LastReport));
    }

    [Request(Protocol.CS_PLAYER_REPORT_REQ)]
    private void Report(Hero hero)
    {
        // At the limit neither the count nor the time changes, and the answer still gives the
        // number of reports left.
        if (hero.Character.Reports.Now < DayRules.ReportsEachDay(hero.Character.Level))
        {
            hero.Character.Reports.Add(1, Purchases.Daily);
            hero.Character.LastReport = ServerClock.Now;
        }
        hero.Send(Answers.SC_PLAYER_REPORT_ACK(DayRules.ReportsEachDay(hero.Character.Level) - hero.Character.Reports.Now));
    }

    /// <summary>
    /// Seconds left, or 0 once expired: a loss 3,600 seconds old has 86,400 - 3,600 = 82,800.
    /// </summary>
    private static uint Left(Loss loss) => (uint)Math.Clamp(loss.At + Day - ServerClock.Now, 0, Day);
    private static List<Loss> Losses(Hero hero) => hero.Character.Losses.FindAll(static loss => Left(loss) > 0);
    private static List<Broken> BrokenThings(Hero hero) =>
        hero.Character.Broken.FindAll(static broken => broken.At + ThingsKept > ServerClock.Now);
}

/*
 * Moves experience from the character being played to a lower one on the same account, for a price
 * in diamonds. The client can first ask for the conditions (Check) and for a preview of each
 * possible receiver (Receivers). Buy doesn't rely on those answers: it runs the same helper
 * methods again, takes the payment and then changes both characters. The receiver isn't the one
 * being played, so its old experience waits in BeforeHandover until TellReceived reports it and
 * clears it.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Transfer of experience from one character of an account to another.</summary>
internal sealed partial class TransferRequests(World world) : Requests(world)
{
    private const int LowestLevel = 10;
    /// <summary>
    /// Value of the part byte that hands over half. Every other value hands over all the
    /// experience, see Handed.
    /// </summary>
    private const int HalfOfIt = 1;

    /// <summary>Tells the player about received experience, when the receiving character enters the world.</summary>
    public static void TellReceived(Hero hero)
    {
        // Buy sets this on the receiver. Null means that there is nothing to report.
        if (hero.Character.BeforeHandover is not { } before)
        {
            return;
        }
        // Cleared before the message goes out, so that the next entry into the world doesn't
        // report the same transfer again.
        hero.Character.BeforeHandover = null;
        // Only the old experience was stored. The old level is calculated from it with the table
        // of the character's class.
        hero.Send(Answers.SC_EXP_TRANSFER_COMPLETE(new CNetData.CExperienceMoveResult
        {
            nPrevLevel = hero.Zone.Data.LevelAt(hero.Character.Class, before), lPrevExp = before,
            nCurrentLevel = hero.Character.Level, lCurrentExp = hero.Character.Exp,
        }));
    }

    [Request(Protocol.CS_PLAYER_EXP_TRNASFER_CONDITION_CHECK_REQ)]
    private void Check(Hero hero, uint goods)
    {
        bool known = IsHandover(hero, goods);
        hero.Send(known
            ? Answers.SC_PLAYER_EXP_TRNASFER_CONDITION_CHECK_ACK(0, new CNetData.StConditionData { m_bEnableFlag = Conditions(hero) })
            : Answers.SC_PLAYER_EXP_TRNASFER_CONDITION_CHECK_ACK(Protocol.ErrorCode.ERR_WRONG_PARAMETER));
    }

    /// <summary>
    /// Answers with a preview. Characters that may not receive are listed too, with the enable flag
    /// off, so the list alone permits nothing.
    /// </summary>
    [Request(Protocol.CS_PLAYER_EXP_TRANSFER_PROCURER_LIST_REQ)]
    private void Receivers(Hero hero, uint unused, byte part)
    {
        Character[] others = [.. Others(hero)];
        List<CNetData.StProcurerPlayerData> procurerPlayers = [];
        foreach (Character other in others)
        {
            // Uses the same Handed as Buy, so the preview and the real transfer agree as long as
            // the experience doesn't change in between.
            long after = other.Exp + Handed(hero, part);
            procurerPlayers.Add(new CNetData.StProcurerPlayerData
            {
                m_nSlotIndex = other.Slot, m_nClassType = other.Class,
                m_nCurrentLevel = other.Level, m_lCurrentExp = other.Exp, m_strChName = other.Name,
                m_bEnableTransfer = MayReceive(hero, other), m_nToLevel = hero.Zone.Data.LevelAt(other.Class, after), m_lToExp = after,
            });
        }
        hero.Send(Answers.SC_PLAYER_EXP_TRANSFER_PROCURER_LIST_ACK(procurerPlayers));
    }

    [Request(Protocol.CS_PLAYER_BUY_EXP_TRANSFER_REQ)]
    private void Buy(Hero hero, uint goods, int count, byte part, byte slot,
        bool achievements, bool imprint, bool engravings, bool force, bool runes, bool talents)
    {
        Character? receiver = Others(hero).FirstOrDefault(other => other.Slot == slot);
        // The order matters. IsHandover comes first, so the price lookup in Store finds its row;
        // the receiver is checked for null before its level is read; and Pay comes last, so a
        // refused request costs nothing.
        Protocol.ErrorCode result = count != 1 || !IsHandover(hero, goods) ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : receiver == null ? Protocol.ErrorCode.ERR_NOT_EXIST_TARGET_PLAYER
            : !MayReceive(hero, receiver) || !Conditions(hero).All(static met => met) ? Protocol.ErrorCode.ERR_NOT_ENOUGH_CONDITION
            : hero.Pay(EPropertType.DIA, hero.Zone.Data.Store[goods].Use_Money_Amount);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // Must be calculated before SetExp changes the giver. With 1001 experience and half
            // chosen, 500 is handed over: the giver keeps 501, and a receiver with 200 gets 700.
            long handed = Handed(hero, part);
            // Has to be stored before the next line overwrites the receiver's experience,
            // otherwise TellReceived would show no gain.
            receiver!.BeforeHandover = receiver.Exp;
            SetExp(hero, receiver, receiver.Exp + handed);
            SetExp(hero, hero.Character, hero.Character.Exp - handed);
            // Each chosen option is an exchange, not a gift: the giver gets what the receiver had.
            // Options that weren't chosen stay with their owners.
            if (achievements)
            {
                Swap(hero.Character, receiver, static one => one.Achievements, static (one, other) => one.Achievements = other);
            }
            if (imprint)
            {
                Swap(hero.Character.Growth, receiver.Growth, static one => (one.Tracks, one.Imprints),
                    static (one, other) => (one.Tracks, one.Imprints) = other);
            }
            if (engravings)
            {
                Swap(hero.Character.Growth, receiver.Growth, static one => one.Lines, static (one, other) => one.Lines = other);
            }
            if (force)
            {
                Swap(hero.Character.Growth, receiver.Growth, static one => one.Forces, static (one, other) => one.Forces = other);
            }
            if (runes)
            {
                // A missing rune list is read as an empty one, so the other character ends up with
                // an empty list instead of null.
                Swap(hero.Character, receiver, static one => one.Runes ?? [], static (one, other) => one.Runes = other);
            }
            if (talents)
            {
                SwapTalents(hero.Character, receiver, hero.Zone.Data);
            }
        }
        hero.Send(Answers.SC_PLAYER_BUY_EXP_TRANSFER_ACK(result));
    }

    /// <summary>Exchanges a part of two characters, so that nothing is lost.</summary>
    private static void Swap<TOwner, TPart>(TOwner giver, TOwner receiver, Func<TOwner, TPart> part, Action<TOwner, TPart> take)
    {
        (TPart given, TPart had) = (part(giver), part(receiver));
        // Both parts were read before this first write. Reading the receiver's part afterwards
        // would give the giver its own part back.
        take(receiver, given);
        take(giver, had);
    }

    /// <summary>Exchanges the talents of two characters. If their classes differ, the points are free again, because the trees are different.</summary>
    private static void SwapTalents(Character giver, Character receiver, GameData data)
    {
        // Level, experience and learned talents move together, because the learned talents depend
        // on the points that come with the level.
        Swap(giver, receiver, static one => (one.TalentLevel, one.TalentExp, one.Talents),
            static (one, other) => (one.TalentLevel, one.TalentExp, one.Talents) = other);
        foreach (Character character in (Character[])[giver, receiver])
        {
            if (giver.Class != receiver.Class)
            {
                // Only the learned talents are emptied, in both characters. The exchanged talent
                // level and experience stay.
                character.Talents = [[], []];
            }
            // Runs for both characters even if the classes are equal, because the talents of both
            // have just changed.
            TalentRequests.Teach(character, data);
        }
    }

    /// <summary>Does nothing, because a transfer that wasn't confirmed has changed nothing.</summary>
    [Request(Protocol.CS_PLAYER_BUY_EXP_TRANSFER_CANCEL)]
    private void Cancel(Hero hero) { }

    /// <summary>
    /// Goods that aren't in the store give null here, which compares as false, so unknown numbers
    /// are refused without an exception.
    /// </summary>
    private static bool IsHandover(Hero hero, uint goods) =>
        hero.Zone.Data.Store.GetValueOrDefault(goods)?.Buy_Type == EStoreBuyType.SBT_EXP_MOVE;

    /// <summary>The other characters of the account, without those that are being deleted.</summary>
    private static IEnumerable<Character> Others(Hero hero) =>
        hero.Account.Characters.Where(other => other != hero.Character && other.Deletion == 0);
    /// <summary>
    /// The receiver must be strictly lower; an equal level isn't enough.
    /// </summary>
    private static bool MayReceive(Hero hero, Character other) => other.Level < hero.Character.Level;
    /// <summary>
    /// Whole-number division rounds down, so an odd point stays with the giver.
    /// </summary>
    private static long Handed(Hero hero, byte part) => part == HalfOfIt ? hero.Character.Exp / 2 : hero.Character.Exp;

    /// <summary>
    /// The conditions that the client shows: safe place, alignment, no open auctions, a suitable character, recoverable losses,
    /// level, and no inserted runes. Alignment and losses are always fulfilled here.
    /// </summary>
    private bool[] Conditions(Hero hero) =>
    [
        hero.Zone.Map.IsSafe(hero.Position), true, !World.Get<AuctionRequests>().HasOpen(hero.Id),
        Others(hero).Any(other => MayReceive(hero, other)), true, hero.Character.Level >= LowestLevel,
        !hero.Character.Bag.Exists(static thing => thing.Runes.Any(static rune => rune != 0)),
    ];

    /// <summary>
    /// Level is derived from experience and class. Change both through this method, or they will
    /// contradict each other. It works in both directions, so the giver's level can fall.
    /// </summary>
    private static void SetExp(Hero hero, Character character, long exp)
    {
        character.Exp = exp;
        character.Level = (byte)hero.Zone.Data.LevelAt(character.Class, exp);
    }
}

/*
 * Moves gold between a character's purse and the account's shared deposit, and hands out daily
 * gifts for it. Deposit and Withdraw check the amount and the daily number of moves, change both
 * sides and answer with the state that Record builds. Greet gives the gifts once a day per
 * account, which PresentDay keeps track of.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The bank, in which all characters of an account keep their gold together.</summary>
internal sealed partial class BankRequests(World world) : Requests(world)
{
    /// <summary>Sends the bank's daily gifts to the first character that enters the world. They depend on the deposit and on the account's highest level.</summary>
    public override void Greet(Hero hero)
    {
        GameData data = hero.Zone.Data;
        int step = data.Bank.GetReachedStep(hero.Account.Deposit, hero.Account.Characters.Max(static character => character.Level));
        // Without a reached step the day isn't marked, so a deposit made later today can still
        // bring the gifts at the next greeting.
        if (step == 0 || hero.Account.PresentDay == Purchases.Today)
        {
            return;
        }
        hero.Account.PresentDay = Purchases.Today;
        CGameTable.SBankData row = data.Bank.GetValue(step);
        foreach (CGameTable.SBankRewardItem present in row.RewardItem)
        {
            World.Get<PostRequests>().Send(hero,
                Letter.Present("post_bank", CNetData.EPostAttachType.PAT_ITEM, present.ItemIndex, present.ItemCount, Letter.Week));
        }
        if (row.BankBuffGroup != 0)
        {
            // Unlike the deposit, the effect belongs only to the character that is greeted.
            hero.Effects.Add(row.BankBuffGroup);
        }
    }

    public override void Wake(Hero hero)
    {
        Greet(hero);
        Tell(hero);
    }

    [Request(Protocol.CS_USER_BANK_INFO_REQ)]
    private static void Tell(Hero hero) => hero.Send(Answers.SC_USER_BANK_INFO_ACK(Record(hero)));

    [Request(Protocol.CS_USER_BANK_DEPOSIT_REQ)]
    private void Deposit(Hero hero, long gold)
    {
        GameData data = hero.Zone.Data;
        // The limit follows this character's level, not the account's highest. If a stronger
        // character has saved 1500 and the limit here is 1000, the room is -500 and each deposit
        // is refused.
        long room = data.Bank.GetBankMaxLevelGold(hero.Character.Level) - hero.Account.Deposit;
        Protocol.ErrorCode result = gold < 1 || gold > data.Config.BankLimitDeposit || gold > room ? ERR_WRONG_PARAMETER
            : hero.Pay(EPropertType.GOLD, gold, () => MayMove(hero));
        if (result == ERR_SUCCESS)
        {
            hero.Account.Deposit += gold;
            hero.Account.Deposits.Add(1, Purchases.Daily);
        }
        hero.Send(Answers.SC_USER_BANK_DEPOSIT_ACK(result, Record(hero)));
    }

    [Request(Protocol.CS_USER_BANK_WITHDRAW_REQ)]
    private void Withdraw(Hero hero, long gold)
    {
        // The fee comes out of the withdrawn gold: for 1000 with a fee of 50, the deposit falls by
        // 1000 and the purse gains 950.
        long fee = hero.Zone.Data.Config.BankFee(gold);
        Protocol.ErrorCode result = gold < 1 || gold > hero.Account.Deposit ? ERR_WRONG_PARAMETER : MayMove(hero);
        if (result == ERR_SUCCESS)
        {
            hero.Account.Deposit -= gold;
            hero.Purse.Add(EPropertType.GOLD, gold - fee);
            hero.Account.Withdrawals.Add(1, Purchases.Daily);
        }
        hero.Send(Answers.SC_USER_BANK_WITHDRAW_ACK(result, gold, fee, Record(hero)));
    }

    /// <summary>
    /// Deposits and withdrawals share one daily limit: with a limit of 10, 6 deposits and 4
    /// withdrawals use it up.
    /// </summary>
    private static Protocol.ErrorCode MayMove(Hero hero) =>
        hero.Account.Deposits.Now + hero.Account.Withdrawals.Now >= hero.Zone.Data.Config.BankLimit_Trade ? ERR_NO_ZONE_COUNT : ERR_SUCCESS;

    private static CNetData.CBankData Record(Hero hero) =>
        new()
        {
            m_lCurrentDeposit = hero.Account.Deposit,
            m_nDepositCnt = hero.Account.Deposits.Now,
            m_nWithdrawCnt = hero.Account.Withdrawals.Now,
        };
}

/*
 * Asks for the bank's state, deposits and withdraws; each successful answer brings the complete
 * new state, which replaces NetData.m_BankData, and deposits and withdrawals are also announced in
 * the chat.
 */
namespace Tiv;

/// <summary>The account's bank.</summary>
internal sealed partial class CNetHandler
{
    public void cs_user_bank_Info_req() => Ask(CS_USER_BANK_INFO_REQ());
    public void cs_user_bank_deposit_req(long gold) => Send(CS_USER_BANK_DEPOSIT_REQ(gold));
    public void cs_user_bank_withdraw_req(long gold) => Send(CS_USER_BANK_WITHDRAW_REQ(gold));

    [Answer(Protocol.SC_USER_BANK_INFO_ACK)]
    private void sc_user_bank_info_ack(CNetData.CBankData now) => NetData.m_BankData = now;

    [Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK)]
    private void sc_user_bank_deposit_ack(Protocol.ErrorCode result, CNetData.CBankData now)
    {
        if (!TellFailure(result))
        {
            // The amount is the difference between the new and the stored deposit, so this must
            // run before the next line: 500 stored and 800 now gives 300, but after the
            // replacement it would be 0.
            TellBank("Text_Bank_deposit_Add", now.m_lCurrentDeposit - NetData.m_BankData.m_lCurrentDeposit);
            NetData.m_BankData = now;
        }
    }

    [Answer(Protocol.SC_USER_BANK_WITHDRAW_ACK)]
    private void sc_user_bankwithdraw_ack(Protocol.ErrorCode result, long gold, long fee, CNetData.CBankData now)
    {
        if (!TellFailure(result))
        {
            NetData.m_BankData = now;
            // Tells what the player receives after the fee: 1000 with a fee of 50 gives 950. The
            // amount never goes below 0.
            TellBank("Text_Bank_withdraw_Add", Math.Max(0, gold - fee));
        }
    }

    private static void TellBank(string key, long gold) =>
        ChattingHelper.Announce(CLocalization.Format(key, StringHelper.GroupSeparator(gold)));
}

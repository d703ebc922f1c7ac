namespace Tiv;

/// <summary>The account's bank.</summary>
internal sealed partial class CNetHandler
{
    public void cs_user_bank_Info_req() => Ask(Protocol.CS_USER_BANK_INFO_REQ);
    public void cs_user_bank_deposit_req(long gold) => Send(Protocol.CS_USER_BANK_DEPOSIT_REQ, gold);
    public void cs_user_bank_withdraw_req(long gold) => Send(Protocol.CS_USER_BANK_WITHDRAW_REQ, gold);

    [Answer(Protocol.SC_USER_BANK_INFO_ACK)]
    private void sc_user_bank_info_ack(CNetMsg msg)
    {
        NetData.m_BankData.Get(msg);
    }

    [Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK)]
    private void sc_user_bank_deposit_ack(CNetMsg msg)
    {
        if (TellFailure(msg))
        {
            return;
        }
        long before = NetData.m_BankData.m_lCurrentDeposit;
        NetData.m_BankData.Get(msg);
        TellBank("Text_Bank_deposit_Add", NetData.m_BankData.m_lCurrentDeposit - before);
    }

    [Answer(Protocol.SC_USER_BANK_WITHDRAW_ACK)]
    private void sc_user_bankwithdraw_ack(CNetMsg msg)
    {
        if (TellFailure(msg))
        {
            return;
        }
        long amount = msg.GetLong();
        long fee = msg.GetLong();
        NetData.m_BankData.Get(msg);
        TellBank("Text_Bank_withdraw_Add", Math.Max(0, amount - fee));
    }

    private void TellBank(string key, long gold)
    {
        string text = CLocalization.Format(key, StringHelper.GroupSeparator(gold));
        ChattingHelper.Announce(text);
    }
}

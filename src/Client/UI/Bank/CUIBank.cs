namespace Tiv;

/// <summary>Keeps gold for all characters. The more lies there, the better the gifts.</summary>
[Window(UI_UID.Bank, "UI/BankWindow", Layer.Full)]
internal sealed class CUIBank : CUIWindow
{
    [Widget] private KeeperPanel m_Keeper = null!;
    [Widget] private CUIBankDeposit m_BankDepositView = null!;
    [Widget] private CUIBankDepositReward m_BankDepositRewardView = null!;

    public void InitBankData(CGameTable.SNpcData keeper) => m_Keeper.Show(keeper);

    public override void Open()
    {
        base.Open();
        SetBankData();
        CNetHandler.s_Instance.cs_user_bank_Info_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.BankChanged, SetBankData);
    }

    private void SetBankData()
    {
        m_BankDepositView.SetDepositData();
        m_BankDepositRewardView.SetRewardData();
    }
}

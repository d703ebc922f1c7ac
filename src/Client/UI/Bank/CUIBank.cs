namespace Tiv;

/// <summary>Keeps gold for all characters of the player. The more it holds, the better the gifts.</summary>
[Window(UI_UID.Bank, "UI/BankWindow", Layer.Full)]
internal sealed class CUIBank : CUIWindow
{
    [Widget] private KeeperPanel m_Keeper = null!;

    public void InitBankData(CGameTable.SNpcData keeper) => m_Keeper.Show(keeper);

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_user_bank_Info_req();
    }
}

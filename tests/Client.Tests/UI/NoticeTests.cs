namespace Tiv;

public class NoticeTests
{
    [Theory]
    [InlineData((int)RecoverCostType.Cash, false, 3)]
    [InlineData((int)RecoverCostType.Cash, true, 3)] // 3.45 diamonds
    [InlineData((int)RecoverCostType.Gold, false, 1050)]
    [InlineData((int)RecoverCostType.Gold, true, 1150)]
    public void EverybodyTakesAShareOfWhatIsBroughtBack(int type, bool fromAfar, long cost)
    {
        var loss = new CNetData.CRecoverElement { lRestoreGold = 1000, nRestoreCash = 3 };
        var offer = new CNetData.CRecoverInfo { nCommission = 2000, nFiefTax = 3000, nRemoteRestoreCommission = 10_000, blRemote = fromAfar };
        Assert.Equal(cost, CUIRecoverSlot.Cost(loss, offer, (RecoverCostType)type));
    }

    [Fact]
    public void ASlipBringsBackItsKindsTheBestFirst()
    {
        TestWorld.LoadTables();
        const uint FerrySword = 10001, FerryCoat = 10002, TwiceThrownBlade = 10020;
        CNetData.CItemData[] broken = [Thing(FerrySword, 9), Thing(TwiceThrownBlade, 1), Thing(TwiceThrownBlade, 4), Thing(FerryCoat, 9), Thing(uint.MaxValue, 9)];
        Assert.Equal([4, 1, 9], CUIRestoreItemPopup.Shown(broken, EItemSubType.ICT_RESTORE_ITEM_SCROLL, tab: 0).Select(static item => (int)item.m_cPower));

        static CNetData.CItemData Thing(uint index, short level) => new() { m_item_index = index, m_cPower = level, m_cCnt = 1 };
    }
}

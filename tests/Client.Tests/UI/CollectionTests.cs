/*
 * Checks the rules of the card and item collections: the filter, the choice of cards to fuse or
 * register, and the state of materials. Hold puts items into the shared inventory in CNetData,
 * from which CardSelection and the collection rows take their counts. The tables have to be loaded
 * first.
 */
namespace Tiv;

public sealed class CollectionTests
{
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// Choices are bits, and bit 0 means "all". Touching 5 while bit 2 is set gives 4 + 32 = 36.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 4)] // choosing one kind ends "all"
    [InlineData(4, 5, 36)]
    [InlineData(36, 0, 1)] // "all" removes all other choices
    [InlineData(4, 2, 0)]
    [InlineData(1, 0, 0)]
    public void EverythingAndRealChoicesExcludeEachOther(int before, int touched, int after) =>
        Assert.Equal(after, CollectFilter.Toggle(new BigInteger(before), touched));

    [Fact]
    public void CardsAreChosenInPairsOfOneGrade()
    {
        TestWorld.LoadTables();
        Hold(40001, 1); // ordinary
        Hold(40004, 2); // an elite creature
        Hold(40005, 1);
        var selection = new CardSelection();
        selection.AutoComposeSlot(tab: 0, all: true);
        // The single ordinary card finds no partner, so two elite ones are chosen. That fixes the
        // grade, and the ordinary card is refused below.
        Assert.Equal((2, 1, 1000L), (selection.Count, selection.Grade, selection.FusionGold));
        CNetData.CItemData frog = Data.m_dicInvenItem[40004], dumpling = Data.m_dicInvenItem[40001];
        Assert.Equal("Text_MonsterCollect_DiffGrade", selection.AddItemCompose(dumpling, tab: 2));
        selection.Clear();
        // Null means that the card was accepted; a fusion takes two.
        Assert.Equal([null, null, "Text_MonsterCollect_MaxCount"],
            new[] { frog, frog, frog }.Select(card => selection.AddItemCompose(card, tab: 0)));
        selection.Clear();
        Data.m_dicInvenItem.Clear();
        Hold(40002, 2); // the boss is the highest kind
        selection.AutoComposeSlot(tab: 0, all: true);
        Assert.Equal((0, "Text_MoneterCollect_NotCompose"),
            (selection.Count, selection.AddItemCompose(Data.m_dicInvenItem[40002], tab: 0)));
        // The frog is no longer in the bag, but the object from before still serves to show that a
        // card can't be registered twice.
        Assert.Equal([null, "ERR_MON_REGISTERED"], new[] { frog, frog }.Select(selection.AddItemRegister));
    }

    [Fact]
    public void TheLastCopyOfACardThatIsMissingInTheBookIsNoticed()
    {
        TestWorld.LoadTables();
        Hold(40001, 3);
        Hold(40003, 1);
        Hold(40004, 2);
        Data.AddMonsterCollectidx(new CNetData.CMonsterCollectionData { m_nCardID = 40004 });
        var selection = new CardSelection();
        // One 40001 remains in the bag, and 40004 is already in the book although both copies are
        // used. That leaves 40003.
        foreach (uint card in (uint[])[40001, 40001, 40003, 40004, 40004])
        {
            selection.AddItemCompose(Data.m_dicInvenItem[card], tab: 0);
        }
        Assert.Equal([40003u], selection.LastOnes);
    }

    [Theory]
    [InlineData(19, false)]
    [InlineData(20, true)]
    public void AMaterialIsReadyOnceThereIsEnough(int clay, bool ready)
    {
        TestWorld.LoadTables();
        Hold(30001, clay);
        var row = new CUIItemCollectViewItemData(CGameTable.ItemCollection.GetValue(1));
        Assert.Equal((EICITEM_TYPE.EIC_NONE, ready ? EICITEM_TYPE.EIC_REGISTRATION : EICITEM_TYPE.EIC_KEEP),
            (row.StateOf(0), row.StateOf(2)));
        // Registering succeeds once; the repeated call reports false and the slot stays complete.
        Assert.Equal((true, false), (row.SetRegisterItem(30001), row.SetRegisterItem(30001)));
        Assert.Equal(EICITEM_TYPE.EIC_COMPLETE, row.StateOf(2));
    }

    /// <summary>
    /// The item's index also serves as its unique number, so the tests can look it up in the
    /// inventory by index.
    /// </summary>
    private static void Hold(uint item, int count) =>
        Data.AddInventoryItem(new CNetData.CItemData { m_item_index = item, m_item_uid = item, m_cCnt = (short)count });
}

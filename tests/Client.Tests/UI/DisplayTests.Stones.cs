/*
 * Checks the windows for enchanting soul stones and for showing new runes. Each test calls Begin,
 * prepares the player's data, opens a window and presses its buttons by raising Clicked. Time
 * passes only through WorldFixture.Run, so the changes that need waiting are seen after it.
 */
namespace Tiv;

/// <summary>The windows for soul stones and runes.</summary>
public sealed partial class DisplayTests
{
    [Fact]
    public void AScrollForStonesIsUsedOnItsPageAndWithoutAServerNothingIsLost()
    {
        Begin();
        OpenBag(places: 40);
        _data.m_PropertyData.Gold = 100_000;
        CNetData.CItemData stone = Thing(70, Known.SandRuby);
        _data.AddInventoryItem(stone);
        _data.AddInventoryItem(Thing(71, Known.MistScroll, 5));
        CUIManager.s_Instance.UseWithCheck(_data.GetInvenItemFromUID(71)!, blAutoUse: false, blQuickSlot: false);
        WorldFixture.Run(0.2f);
        CUISoulStoneWindow window = CUIManager.s_Instance.GetWindow<CUISoulStoneWindow>()!;
        CUISoulStoneViewEnchant page = Assert.IsType<CUISoulStoneViewEnchant>(window.View);
        Button start = page.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "_start")!;
        Assert.False(start.Interactable);
        page.Take(stone);
        WorldFixture.Draw();
        Assert.True(start.Interactable);
        start.Clicked.Raise();
        WorldFixture.Draw();
        Assert.False(start.Interactable);
        // No answer ever comes here. The button was switched off by the press, and within five
        // seconds it must be usable again.
        WorldFixture.Run(5);
        Assert.True(start.Interactable);
    }

    [Theory]
    [InlineData(CUIRuneEnchantedResult.CoveredFrom - 1, false)]
    [InlineData(CUIRuneEnchantedResult.CoveredFrom, true)]
    public void TheBestRunesStayCoveredUntilThePlayerLooks(int grade, bool covered)
    {
        Begin();
        _data.CurrentEnchantingGrade = grade;
        CUIRuneEnchantedResult window = CUIManager.s_Instance.OpenWindow<CUIRuneEnchantedResult>()!;
        // Of the 50 runes, 40 have slots. Just below CoveredFrom all 40 open by themselves, and
        // from CoveredFrom on none does.
        window.OpenFromPacket([.. Enumerable.Repeat(Known.RuneOfTheStillPool, 50)]); // more than the window can show at once
        WorldFixture.Run(6);
        List<CUIRuneWindowResultSlot> runes = window.Node.ActiveBelow<CUIRuneWindowResultSlot>();
        Assert.Equal((40, covered ? 0 : 40), (runes.Count, runes.Count(static rune => rune.IsOpened)));
        // AllBelow also finds inactive nodes, which is needed because the button is hidden when
        // nothing is covered.
        Button all = window.Node.AllBelow<Button>().Find(static button => button.Node.Name == "openAllButton")!;
        Assert.Equal(covered, all.Node.ActiveSelf);
        all.Clicked.Raise();
        WorldFixture.Run(6);
        Assert.All(runes, static rune => Assert.True(rune.IsOpened));
    }
}

using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What stands in a window when the player agrees is what the world gets.</summary>
public sealed class AgreementTests : IDisposable
{
    private const int Held = 9, Asked = 4;

    private readonly TestWorld _world = new("owner");

    private static CNetHandler Net => CNetHandler.s_Instance;
    private AccountFile Saved => _world.World.Accounts;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AnOfferAtTheMarketIsTheOneThatWasSeen()
    {
        ulong thing = Enter((row, data) => AuctionRequests.Worth(data, row.Index) > 1);
        var window = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow(UI_UID.Auction)!;
        window.OpenView((int)CUIAuctionWindow.ETab.Sell);
        Quiet();
        Node page = window.SelectView!.Node;
        ((CUIAuctionViewSell)window.SelectView).OfferLater(thing);
        Quiet();
        int one = Number(page, "m_txtSellPrice");
        Assert.True(one > 1, "Hardly anybody gives a thing away.");
        Type(page, Asked);
        Assert.InRange(Number(page, "m_txtSellPrice"), Asked * (one - 1), Asked * one); // the usual price of one is rounded up
        Press(page, "m_btnRegist");
        (int count, int price) = (Number(page, "m_txtItemAmount"), Number(page, "m_txtSellPrice"));
        Press(page, "m_btnRegistConfirm");
        Quiet();
        Offer offer = Saved.Offers[^1];
        Assert.Equal((Asked, price), (count, offer.Price));
        Assert.Equal((count, Held - count), (offer.Thing.Count, Left(thing)));
    }

    [Fact]
    public void AParcelIsTheOneThatWasSeen()
    {
        ulong thing = Enter(static (row, _) => row.m_Personal_Trade_Check);
        uint[] friends = [.. _world.World.Data!.Neighbours.Take(2).Select(static neighbour => neighbour.Uid)];
        CUIParcel parcels = CUIPostWindow.OpenParcels()!;
        Quiet();
        CUIParcelSendWindow window = parcels.SendWindow;
        window.SetItem(CNetData.s_Instance.GetInvenItemFromUID(thing));
        window.SetRecipient(friends[0], "First");
        Quiet();
        Type(window.Node, Asked);
        Press(window.Node, "m_btnSend");
        Quiet();
        (int count, int price) = (Number(window.Node, "m_txtAmountValue"), Number(window.Node, "m_txtCostValue"));
        Press(window.Node, "m_btnSendNoticeConfirm");
        Quiet();
        Parcel sent = Saved.Parcels[^1];
        Assert.Equal((Asked, price, friends[0]), (count, sent.Price, sent.To));
        Assert.Equal((count, Held - count), (sent.Thing.Count, Left(thing)));
        window.SetActive(false);
        window.SetActive(true);
        Visit.Frame(_world, 1);
        // the next one may be for somebody else
        Assert.DoesNotContain("First", window.Node.AllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>Enters the world with a stack of the first thing that fits, and returns its number.</summary>
    private ulong Enter(Func<CGameTable.SItemData, GameData, bool> fits)
    {
        Visit.EnterWritten(_world);
        GameData data = _world.World.Data!;
        uint index = data.Items.Values
            .First(row => row.Stack_Count >= Held && row.ItemSubType != EItemSubType.ICT_PARCEL_STAMP && fits(row, data)).Index;
        Hero hero = _world.World.Get<Field>().Heroes.Single();
        hero.Character.Bag.RemoveAll(thing => thing.Index == index);
        hero.Bag.Give([new Goods(index, Held), new Goods(Known.FerryStamp, 5)]);
        Quiet();
        return hero.Character.Bag.Find(thing => thing.Index == index)!.Uid;
    }

    private int Left(ulong thing) => _world.World.Get<Field>().Heroes.Single().Character.Find(thing)?.Count ?? 0;

    private void Quiet()
    {
        Visit.Frame(_world, 0.1f);
        Visit.Until(_world, static () => !Net.IsAwaiting && !CLoading.Circle, "the answers");
        Visit.Frame(_world, 1);
    }

    private void Type(Node page, int digit)
    {
        page.ActiveBelow<CUINumberPadPopup>().First().Node.AllBelow<Button>()
            .First(button => button.Node.AllBelow<Label>().Any(label => label.Text == $"{digit}")).Clicked.Raise();
        Visit.Frame(_world, 1);
    }

    private static void Press(Node page, string name) => page.AllBelow<Button>().First(button => button.Node.Name == name).Clicked.Raise();

    private static int Number(Node page, string name) => int.Parse(
        string.Concat(page.AllBelow<Label>().First(label => label.Node.Name == name).Text.Where(char.IsDigit)),
        System.Globalization.CultureInfo.InvariantCulture);
}

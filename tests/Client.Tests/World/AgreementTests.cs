/*
 * Runs the client against a world in the same process and compares both sides of an agreement. A
 * test enters the world, opens a window, reads the numbers from its labels, presses the confirming
 * button and then looks at what the world has stored. Some tests go the other way and check that
 * the client's own data follows a change in the world. Quiet stands between these steps, because
 * requests and answers need game time. Hero and Saved show the world's side, CNetData and the
 * labels the client's.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What stands in a window when the player agrees is what the world gets. What has come of it stands there afterwards.</summary>
public sealed class AgreementTests : IDisposable
{
    /// <summary>
    /// Asked must be a single digit, since Type presses one key of the number pad. It is smaller
    /// than Held, so that a rest of 5 stays in the bag and can be checked.
    /// </summary>
    private const int Held = 9, Asked = 4;

    private readonly TestWorld _world = new("owner");

    private static CNetHandler Net => CNetHandler.s_Instance;
    private AccountFile Saved => _world.World.Accounts;
    /// <summary>
    /// Looked up on every use. Single throws unless exactly one hero is in the field.
    /// </summary>
    private Hero Hero => _world.World.Get<Field>().Heroes.Single();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AnOfferAtTheMarketIsTheOneThatWasSeen()
    {
        // A thing worth more than 1 is needed, or the price of several could hardly be told from
        // the lowest possible one.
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
        // If one piece is shown at 3, four may cost from 8 to 12. With a usual price of 2.5, for
        // example, they cost 10.
        Assert.InRange(Number(page, "m_txtSellPrice"), Asked * (one - 1), Asked * one); // the usual price of one is rounded up
        // The numbers are read after this press and before the confirmation, so they are the ones
        // the player agrees to.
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
        // Only things that may be traded between players can go into a parcel.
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
        // Hiding and showing the window again has to clear the recipient.
        window.SetActive(false);
        window.SetActive(true);
        Visit.Frame(_world, 1);
        // the next one may be for somebody else
        Assert.DoesNotContain("First", window.Node.AllBelow<Label>().Select(static label => label.Text));
    }

    [Fact]
    public void SeveralPiecesCostWhatTheirBoxSays()
    {
        Visit.EnterWritten(_world);
        CGameTable.SStoreBase[] offers = [.. CGameTable.StoreData.GetKeyList()
            .Select(static key => CGameTable.StoreData.GetValue(key)!)
            .Where(static row => row.Max_Stack > 1)];
        // Without this check, the loop would pass without testing anything if no goods could be
        // bought in stacks.
        Assert.NotEmpty(offers);
        foreach (CGameTable.SStoreBase goods in offers)
        {
            CUIStorePopupBuyInfo box = CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()!;
            box.OpenPopup(goods);
            Visit.Frame(_world, 1);
            // Raises the amount from one to two, hence the double price expected below.
            Press(box.Node, "m_btnAdd1");
            Visit.Frame(_world, 1);
            int price = Number(box.Node, "m_txtCost");
            long before = Hero.Purse[goods.Use_Money_Type];
            Press(box.Node, "m_btnConfirm");
            Quiet();
            // The index is the same on both sides. It is there so that a failure names the goods
            // concerned.
            Assert.Equal((goods.Index, price, 2 * goods.Use_Money_Amount),
                (goods.Index, (int)(before - Hero.Purse[goods.Use_Money_Type]), price));
        }
    }

    [Fact]
    public void EachPointGoesWhereItWasPut()
    {
        Visit.EnterWritten(_world);
        short[] points = Hero.Character.Points;
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.StatWindowPopup)!;
        for (int stat = 0; stat < points.Length; stat++)
        {
            Visit.Frame(_world, 1);
            string name = CLocalization.GetValue($"EOT_{(EUI_Stat)stat}");
            // The row is found by its translated name, so the test doesn't depend on the order of
            // the rows.
            Press(window.Node.ActiveBelow<CUIStatsSettingSlot>()
                .First(row => row.Node.AllBelow<Label>().Exists(label => label.Text == name)).Node, "m_btnRight");
            Press(window.Node, "m_btnConfirm");
            Quiet();
            // The expectation grows from the previous one: after the first round only the first
            // value is one higher, after the second the first two are. A point that goes astray
            // shows up in that round.
            points = [.. points.Select((had, at) => (short)(at == stat ? had + 1 : had))];
            Assert.Equal(points, Hero.Character.Points);
        }
    }

    /// <summary>The request is only sent after an effect of a second.</summary>
    [Fact]
    public void ThePetThatWasPaidForIsRaisedWhateverIsShownMeanwhile()
    {
        const uint Newt = Known.MittenNewt, Snail = Known.ThimbleSnail;
        Visit.EnterWritten(_world);
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.Pet)!;
        Quiet();
        CUIPetLevelUpInfo page = window.Node.AllBelow<CUIPetLevelUpInfo>()[0];
        int[] before = Levels();
        page.SetView(new CUIPetListView.PetData(Newt));
        Press(page.Node, "m_BtnPlus");
        Press(page.Node, "m_BtnLevelUp");
        Visit.Frame(_world, 1);
        Press(CUIResources.s_Instance.Node, "m_YesButton");
        // Shows another pet after the payment but before the request is sent. The request must
        // still name the first one.
        page.SetView(new CUIPetListView.PetData(Snail));
        // Quiet would not be enough here, as it only waits for requests that are already under
        // way.
        Visit.Until(_world, () => !before.SequenceEqual(Levels()), "the new level");
        Assert.Equal([before[0] + 1, before[1]], Levels());

        int[] Levels() => [.. new[] { Newt, Snail }.Select(pet => Hero.Character.Companions[pet].Level)];
    }

    [Fact]
    public void TheBagShowsWhatHasBecomeOfEachThing()
    {
        Visit.EnterWritten(_world);
        // The query looks for a weapon in the bag whose first socket is open at its present
        // enchantment, together with a rune made for that kind of weapon. Things that aren't
        // weapons become null and drop out.
        Character character = Hero.Character;
        (Belonging thing, uint rune) = (from held in character.Bag
            let weapon = _world.World.Data!.Items[held.Index] as CGameTable.SItemDataWeapon
            where weapon?.RuneSocketConditions.Count > 0 && weapon.RuneSocketConditions[0] <= held.Enchant
            from kind in _world.World.Data!.Growth.Runes
            where kind.Value.RuneEquipType == weapon.Equip_Slot
            select (held, kind.Key)).First();
        BagRequests.GiveRunes(Hero, [new Goods(rune)]);
        ulong sword = Owned(Known.FerrySword), scroll = Owned(Known.TemperingScroll), clay = Owned(Known.RiverClay);
        // The order matters: the first socket is emptied before the rune is put into it. Each step
        // has to alter the text from Held, or the wait below never ends well.
        foreach (Action change in (Action[])
        [
            () => Net.cs_rune_unequip_req(thing.Uid, 0), () => Net.cs_rune_equip_req(thing.Uid, 0, rune),
            () => Net.cs_item_enchant_req(sword, scroll), () => Net.cs_item_delete_req(clay, 1),
        ])
        {
            Quiet();
            string before = Held();
            change();
            Visit.Until(_world, () => Held() != before, "the change");
            Quiet();
            // A thing that the client doesn't know gives null, which fails just like one that
            // differs.
            Assert.All(character.Bag, static held => Assert.True(CNetData.s_Instance.GetInvenItemFromUID(held.Uid)?.IsLike(held.Entry())));
        }

        ulong Owned(uint index) => character.Bag.First(held => held.Index == index && held.Enchant == 0).Uid;
        string Held() => string.Join(' ', character.Bag.Select(static held => (held.Uid, held.Count, held.Enchant, held.Runes[0])));
    }

    [Fact]
    public void TheCounterShowsWhatItStillSells()
    {
        const uint Store = 163, Seller = 463, Goods = 16303;
        Visit.EnterWritten(_world);
        _world.Answers.Run("teleport 41,42");
        for (int bought = 1; bought <= 2; bought++)
        {
            Quiet();
            Net.cs_shop_buy_list_req(Seller, Store, [(Goods, 1)]);
            // There is no entry before the first purchase, so the comparison with null is false
            // and the wait goes on.
            Visit.Until(_world, () => Hero.Character.ShopBought.GetValueOrDefault(Goods)?.Now == bought, "the goods");
        }
        Quiet();
        // Two separate purchases show that the client's count goes on after the first one.
        Assert.Equal(2, CNetData.s_Instance.m_cShopBuyLog.DicShopBuyLog[(int)Goods].m_nBuyCnt);
    }

    /// <summary>Only whoever wants to get up at once pays for it.</summary>
    [Fact]
    public void WhoeverWaitsInAWarGetsUpForNothing()
    {
        Visit.EnterWritten(_world);
        Traveller.Stands(_world, Traveller.Home);
        _world.Answers.Run("siege start");
        Traveller.Go(_world, _world.World.Data!.Wars.Castles.Keys.Min());
        _world.Answers.Run("siege next");
        Quiet();
        Hero hero = Hero;
        int diamonds = hero.Account.Diamonds;
        hero.Zone.Fell(hero, hero);
        // No button of this window is pressed. The hero gets up only because time passes, so the
        // diamonds must stay the same.
        Visit.Until(_world, static () => CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup), "the way back");
        Visit.Until(_world, () => hero.IsAlive, "the end of the wait");
        Assert.Equal(diamonds, hero.Account.Diamonds);
    }

    /// <summary>Enters the world with a stack of the first thing that fits, and returns its number.</summary>
    private ulong Enter(Func<CGameTable.SItemData, GameData, bool> fits)
    {
        Visit.EnterWritten(_world);
        GameData data = _world.World.Data!;
        // Parcel stamps are left out because some are added to the bag below, which would spoil
        // the count.
        uint index = data.Items.Values
            .First(row => row.Stack_Count >= Held && row.ItemSubType != EItemSubType.ICT_PARCEL_STAMP && fits(row, data)).Index;
        Hero hero = Hero;
        // Removes what the hero already has of this thing, so that the bag holds exactly Held
        // pieces in the end.
        hero.Character.Bag.RemoveAll(thing => thing.Index == index);
        hero.Bag.Give([new Goods(index, Held), new Goods(Known.FerryStamp, 5)]);
        Quiet();
        return hero.Character.Bag.Find(thing => thing.Index == index)!.Uid;
    }

    /// <summary>
    /// Zero if nothing of the stack is left.
    /// </summary>
    private int Left(ulong thing) => Hero.Character.Find(thing)?.Count ?? 0;

    private void Quiet()
    {
        // This first frame lets a press send its request. Otherwise nothing would be awaited yet,
        // and the wait would end too early. The last frame gives the windows time to show the
        // answers.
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

    /// <summary>
    /// Also finds buttons that are hidden, and raises the click without a touch. A missing name
    /// throws.
    /// </summary>
    private static void Press(Node page, string name) => page.AllBelow<Button>().First(button => button.Node.Name == name).Clicked.Raise();

    /// <summary>
    /// Joins all digits of the label, so "1,250" becomes 1250. The label must hold just one number,
    /// and a text without digits throws.
    /// </summary>
    private static int Number(Node page, string name) => int.Parse(
        string.Concat(page.AllBelow<Label>().First(label => label.Node.Name == name).Text.Where(char.IsDigit)),
        System.Globalization.CultureInfo.InvariantCulture);
}

/*
 * Puts belongings of one player wherever the test can store them: in the bag, on the shelves,
 * among sold things, in a letter, in offers and in parcels. A second player, who has no money,
 * then sends each request number of AnyRequest.All with the uids of these things. A serialised
 * picture of the owner's goods, taken once before the first request, has to equal a new one after
 * each of them. Both players live in the same TestWorld.
 */
using System.Text.Json;
using Tiv.LocalWorld.Game;
using static Tiv.CNetData.EAuctionState;
using static Tiv.CNetData.EParcelState;

namespace Tiv;

/// <summary>Nobody can take, use or spoil what belongs to somebody else.</summary>
public sealed class OwnershipTests : IDisposable
{
    private readonly TestWorld _world = new("owner");

    public void Dispose()
    {
        _world.Faults.Clear(); // most orders of fields fit few requests
        _world.Dispose();
    }

    /// <summary>A stranger without money names everything of another player in each request of the protocol.</summary>
    [Fact]
    public void WhatBelongsToOthersIsLeftAlone()
    {
        const int Price = int.MaxValue; // more than anybody has
        using var owner = new LocalWorldPlayer(_world).Enter();
        using var stranger = new LocalWorldPlayer(_world, "stranger").Enter();
        AccountFile file = _world.World.Accounts;
        Character character = owner.Hero.Character;
        // One uid for each belonging: 0 is the sword in the bag, 1 lies on the shelf, 2 was sold,
        // 3 is the letter, 4 to 6 are the offers and 7 and 8 the parcels.
        ulong[] uids = [.. Enumerable.Range(0, 9).Select(_ => file.NextThing())];
        Belonging thing = new() { Uid = uids[0], Index = Known.FerrySword, Count = 1 };
        character.Bag = [thing];
        owner.Hero.Account.Shelves = [thing.Part(1).Made(uids[1])];
        character.Sold = [thing.Part(1).Made(uids[2])];
        character.Letters = [new Letter { Id = uids[3], Ends = long.MaxValue, Kind = CNetData.EPostAttachType.PAT_GOLD, Value = 5 }];
        file.Offers.AddRange(new[] { AUCTION_STATE_REGISTERED, AUCTION_STATE_TIMEOUT, AUCTION_STATE_COMPLETED }
            .Select((state, at) => new Offer
            {
                Uid = (long)uids[4 + at], Seller = owner.Uid, Thing = thing.Part(1).Made(1), Price = Price, State = state,
                Until = long.MaxValue,
            }));
        file.Parcels.AddRange(new[] { PARCEL_STATE_SEND_COMPLETE, PARCEL_STATE_PURCHASE }
            .Select((state, at) => new Parcel
            {
                Id = uids[7 + at], From = owner.Uid, To = owner.Uid, Thing = thing.Part(1).Made(1), Price = Price, State = state,
                Time = long.MaxValue,
            }));
        // Has to happen before the requests, so that nothing can be bought lawfully, which would
        // change the owner's goods too.
        stranger.Hero.Character.Gold = stranger.Hero.Account.Diamonds = 0;
        string before = Owned();
        foreach (int request in AnyRequest.All)
        {
            foreach (string order in AnyRequest.Orders(_world, stranger, request, "AK", "A", "AKK", "KA", "K[A", "K[AK", "[A"))
            {
                // The uid goes into the fields marked A and 1 into the others, so with "KA" the
                // uid follows a 1.
                Array.ForEach(uids, uid => AnyRequest.Send(stranger, request, order, field => field == 'A' ? uid : 1));
            }
            // The name stands on both sides only so that a failure tells which request did it. The
            // comparison comes after all orders and uids of that request.
            Assert.Equal((Protocol.Name(request), before), (Protocol.Name(request), Owned()));
        }

        // Reads the lists anew at each call. Offers and parcels are filtered by owner, so those of
        // others may change meanwhile.
        string Owned() => JsonSerializer.Serialize(new object?[]
        {
            character.Bag, character.Sold, character.Letters, character.Gold, character.Coins,
            owner.Hero.Account.Diamonds, owner.Hero.Account.Shelves,
            file.Offers.Where(offer => offer.Seller == owner.Uid), file.Parcels.Where(parcel => parcel.From == owner.Uid),
        });
    }
}

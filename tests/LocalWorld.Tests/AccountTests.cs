using Tiv.LocalWorld.Game;

namespace Tiv;

public class AccountTests
{
    /// <summary>Without a chosen portrait, the one that fits the chosen hairstyle is shown.</summary>
    [Fact]
    public void EachHairHasAPortraitOfItsOwn()
    {
        TestWorld.LoadTables();
        int[] faces = [.. CGameTable.CustomizeData.GetKeyList()
            .Select(static hair =>
                new Character { Hair = (byte)hair, Class = (byte)CGameTable.CustomizeData.GetValue(hair).PlayerClass }.Face)];
        Assert.Equal(faces.Length,
            faces.Select(static face => CGameTable.PlayerProfile.TryGet(face, out var row) ? row.ProfileImage : "").Distinct()
                .Count(static picture => picture.StartsWith("face-", StringComparison.Ordinal)));
    }

    /// <summary>The account has to be deleted when the player asks for it, but it can be kept for some days.</summary>
    [Theory]
    [InlineData(6, true)]
    [InlineData(7, false)]
    public void ADeletedAccountCanBeKeptForSevenDays(int days, bool there)
    {
        using var world = new TestWorld();
        using (LocalWorldPlayer leaving = new LocalWorldPlayer(world).Enter())
        {
            leaving.Send(Protocol.CS_USER_DROP_REQUEST_REQ);
            Assert.Equal(0, leaving.Expect(Protocol.SC_USER_DROP_REQUEST_ACK).GetInt());
        }
        Account account = world.World.Accounts.Accounts.Single();
        account.Leaving -= days * GameTimer.TIME_ONE_DAY_SECOND;
        using LocalWorldPlayer later = new LocalWorldPlayer(world).Login();
        Assert.Equal(there, world.World.Accounts.Accounts.Single() == account);
        later.Send(Protocol.CS_USER_DROP_CANCEL_REQ);
        later.Expect(Protocol.SC_USER_DROP_CANCEL_ACK);
        Assert.Equal(0, world.World.Accounts.Accounts.Single().Leaving);
    }

    /// <summary>Outside of the world nothing is saved by itself, and the game may be closed at any moment.</summary>
    [Fact]
    public void WhateverIsDecidedBeforeTheWorldIsSavedAtOnce()
    {
        string file = PathHelper.CachPath("decided.json");
        using var world = new TestWorld(saveFile: file);
        new LocalWorldPlayer(world).Enter().Dispose();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Login();
        uint character = world.World.Accounts.Accounts.Single().Characters.Single().Uid;
        string last = File.ReadAllText(file);
        foreach (int request in (int[])
        [
            Protocol.CS_USER_DROP_REQUEST_REQ, Protocol.CS_USER_DROP_CANCEL_REQ,
            Protocol.CS_USER_PLAYER_DELETE_REQ, Protocol.CS_USER_PLAYER_DELETE_CANCEL_REQ,
        ])
        {
            player.Send(request, msg =>
            {
                msg.Add(character);
                if (request == Protocol.CS_USER_PLAYER_DELETE_REQ)
                {
                    msg.Add(false); // not at once
                }
            });
            string saved = File.ReadAllText(file);
            Assert.NotEqual((request, last), (request, saved));
            last = saved;
        }
    }

    /// <summary>A new version may have removed rows from the tables. Characters who own such things still have to be able to enter the world.</summary>
    [Fact]
    public void WhatTheTablesNoLongerKnowKeepsNobodyOut()
    {
        const int Gone = 99991;
        string file = PathHelper.CachPath("world.json");
        using (var before = new TestWorld(saveFile: file))
        {
            using LocalWorldPlayer player = new LocalWorldPlayer(before).Enter();
            Character old = player.Hero.Character;
            old.Companions[Gone] = new Pet();
            old.Growth.Imprints[Gone] = new Imprint();
            old.Talents[0][Gone] = 1;
            old.Collected.Cards[Gone] = new OwnCard();
            old.Collected.Emblems[Gone] = new OwnEmblem();
            old.Collected.ThingRows[Gone] = [1];
            old.Collected.WornEmblems[0][0] = Gone;
            old.LastPet = Gone;
            old.Bag[0].Index = Gone;
            old.Map = Gone;
        }
        using var after = new TestWorld(saveFile: file);
        using LocalWorldPlayer back = new LocalWorldPlayer(after).Enter();
        Assert.Empty(back.Hero.Character.Companions);
    }
}

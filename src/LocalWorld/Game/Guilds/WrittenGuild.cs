/*
 * Applies optional lines of a character's written data to a guild that already exists: level and
 * fund first, then the domain, relations to other guilds, grudges and auctions. Fill is the entry
 * point; it finds other guilds through Other and creates auctions through AddLot. Besides this
 * guild, it changes the book and the guilds named as ally or as target of an application, so those
 * must be in the book beforehand.
 */
using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>Fills a guild with the data that is written for a ready-made character.</summary>
internal sealed class WrittenGuild(GuildBook book, Guild guild, Character character, GameData data)
{
    private const int Hour = 3600;

    /// <summary>Items for the guild's auction, used in turn.</summary>
    private static readonly uint[] s_lots = [10001, 10011, 10021, 30002];

    public void Fill()
    {
        // Assumes that levels are numbered from 1 without gaps: with ten levels, a written 99
        // becomes 10, which is then a valid key for the next line.
        guild.Level = (int)Math.Clamp(data.Written(character, "GuildLevel", guild.Level), 1, book.Tables.Levels.Count);
        // Raises the experience to what the level requires, but never lowers it.
        guild.Exp = Math.Max(guild.Exp, book.Tables.Levels[guild.Level].Exp);
        guild.Fund = data.Written(character, "GuildFund", guild.Fund);
        // -1 stands for a week that can't be the current one, so the upkeep counts as unpaid.
        guild.PaidWeek = data.Written(character, "GuildUpkeepPaid", 1) == 1 ? GuildBook.Week : -1;
        if (data.Written(character, "Domain", 0) is not 0 and var domain)
        {
            book.HandOver((uint)domain, guild.Uid);
        }
        if (Other("GuildAlly") is { } ally)
        {
            // An alliance is entered on both sides, whereas the enemy below is entered only here.
            guild.Allies.Add(ally.Uid);
            ally.Allies.Add(guild.Uid);
        }
        if (Other("GuildEnemy") is { } enemy)
        {
            guild.Enemies.Add(enemy.Uid);
        }
        Other("GuildApplication")?.Asked.Add(guild.Uid);
        if (data.Written(character, "GuildRevenge", 0) == 1
            && Other("GuildEnemy")?.Master is { } killer
            && guild.Members.Find(member => member.Uid != character.Uid) is { } asks)
        {
            // One grudge is dated a day ahead and one a day back. Both need an enemy guild with a
            // master and a member other than the character.
            guild.Grudges.Add(new GuildGrudge(1, killer.Uid, asks.Uid, ServerClock.Now + GuildBook.Day));
            guild.Grudges.Add(new GuildGrudge(2, killer.Uid, asks.Uid, ServerClock.Now - GuildBook.Day, asks.Name));
        }
        foreach (string state in WorldText.List(data.Written(character, "GuildLots")))
        {
            AddLot((E_GuildAuctionState)WorldText.Number(state));
        }
    }

    /// <summary>
    /// Gives null if no guild is found, which each caller takes as nothing to do.
    /// </summary>
    private Guild? Other(string line) => book.Find((uint)data.Written(character, line, 0));

    private void AddLot(E_GuildAuctionState state)
    {
        // Counts lots and sales together, so finished auctions also advance the turn: one of each
        // gives index 2, item 10021.
        uint item = s_lots[(guild.Lots.Count + guild.Sales.Count) % s_lots.Length];
        if (state == E_GuildAuctionState.e_GuildAuctionState_End)
        {
            GuildMember buyer = guild.Members[0];
            guild.Sales.Add(new GuildSale(buyer.Uid, buyer.Name, buyer.Class, item, 12, ServerClock.Now - Hour, state));
            return; // finished auctions only appear in the history
        }
        guild.Lots.Add(new GuildLot
        {
            Uid = guild.Lots.Count + 1,
            Item = item,
            State = state,
            Since = ServerClock.Now,
            People = 3,
            StartPrice = book.Tables.Rules.Auction_Basic_Bidding_Price + 3,
        });
    }
}

using static Tiv.CNetData.EPostAttachType;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The mailbox, with letters that contain items or money.</summary>
internal sealed partial class PostRequests(World world) : Requests(world)
{
    /// <summary>Most letters that fit in one message. The others are sent one by one.</summary>
    private const int Listed = 3;

    /// <summary>Most letters that are shown. Others follow when letters are taken.</summary>
    private const int Most = 100;
    private const int Post = 12;

    /// <summary>Sends the letters when a character enters the world. It gets its first ones when it is new, and expired ones are removed.</summary>
    public void Begin(Hero hero)
    {
        Character character = hero.Character;
        if (character.Letters == null)
        {
            character.Letters = [];
            foreach (string name in WorldText.List(hero.Written("Post")))
            {
                character.Letters.Add(hero.Zone.Data.Letter(name, World.Accounts.NextThing()));
            }
        }
        DropLate(character);
        Remind(hero, Post, character.Letters.Count);
    }

    /// <summary>Updates the red dot when letters have expired.</summary>
    public override void Tick(double seconds)
    {
        if (World.Data == null)
        {
            return;
        }
        foreach (Hero hero in World.Get<Field>().Heroes.Where(static hero => hero.IsInField && DropLate(hero.Character)))
        {
            Remind(hero, Post, hero.Character.Letters!.Count);
        }
    }

    public void Send(Hero hero, Letter letter)
    {
        Put(hero.Character, letter);
        if (hero.Character.Letters!.Count <= Most)
        {
            Tell(hero, letter);
        }
    }

    /// <summary>Gives a player an item. If they are away or the bag is full, it comes by mail.</summary>
    public void Deliver(uint player, Goods thing, string memo = "post_full_bag")
    {
        Hero? hero = World.Guilds.Hero(player);
        Protocol.ErrorCode? result = hero?.Bag.Give(thing);
        if (result == ERR_SUCCESS)
        {
            return;
        }
        Send(player, Letter.Present(memo, PAT_ITEM, thing.Index, thing.Count));
        if (hero != null)
        {
            // this code makes the client say that the item came by mail
            hero.Send(Answers.SC_POST_BOX_RECEIVE_ACK(result == ERR_ITEM_HAVE_REWARD ? ERR_ITEM_HAVE_POST : result!.Value));
        }
    }

    /// <summary>Sends rewards by mail. Nothing is lost if the bag is full, and the letter explains the reason.</summary>
    public void Send(uint player, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards, string memo)
    {
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards.Where(static reward => reward.count > 0))
        {
            Send(player, Letter.Present(memo, reward));
        }
    }

    /// <summary>Sends rewards of a former day or week that the player hasn't collected.</summary>
    public void SendLeft(uint player, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards) =>
        Send(player, rewards, "post_left");

    /// <summary>Sends such rewards, but adds currencies directly that a letter can't contain.</summary>
    public void SendLeft(Hero hero, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards)
    {
        ILookup<bool, CGameTable.SDungeonReward_DataItem> fits = rewards.ToLookup(static reward => Letter.Holds(reward.rewardType));
        SendLeft(hero.Id, fits[true]);
        if (fits.Contains(false))
        {
            DungeonRewards.Give(hero, [.. fits[false]]);
        }
    }

    /// <summary>Sends a letter to a player, who may be away. Letters to neighbours are dropped.</summary>
    public void Send(uint player, Letter letter)
    {
        if (World.Guilds.Hero(player) is { } hero)
        {
            Send(hero, letter);
        }
        else if (World.Accounts.Accounts
            .SelectMany(static account => account.Characters)
            .FirstOrDefault(character => character.Uid == player) is { } character)
        {
            Put(character, letter);
            World.Accounts.Save(); // the regular saving only includes players in the world
        }
    }

    private void Put(Character character, Letter letter)
    {
        List<Letter> letters = character.Letters ??= [];
        letter.Id = World.Accounts.NextThing();
        letters.Add(letter);
    }

    [Request(Protocol.CS_POST_BOX_LIST_REQ)]
    private void List(Hero hero)
    {
        // letters that expire first are shown first
        List<Letter> letters = hero.Character.Letters = [.. (hero.Character.Letters ?? []).OrderBy(static letter => letter.Ends)];
        hero.Send(Answers.SC_POST_BOX_LIST_ACK(0, 0, [.. letters.Take(Listed).Select(static letter => letter.Record())]));
        letters.Take(Most).Skip(Listed).ToList().ForEach(letter => Tell(hero, letter));
    }

    [Request(Protocol.CS_POST_BOX_RECEIVE_REQ)]
    private void Take(Hero hero, ulong id)
    {
        hero.Session.AnswerFirst(() =>
        {
            Protocol.ErrorCode result = hero.Character.Letters?.Find(letter => letter.Id == id) is { } letter
                ? Open(hero, letter)
                : ERR_TIME_EXPIRED;
            if (result == ERR_SUCCESS && hero.Character.Letters!.Count >= Most)
            {
                Tell(hero, hero.Character.Letters[Most - 1]);
            }
            return Answers.SC_POST_BOX_RECEIVE_ACK(result);
        });
    }

    [Request(Protocol.CS_POST_BOX_RECEIVE_ALL_REQ)]
    private void TakeAll(Hero hero) => hero.Session.AnswerFirst(() =>
    {
        (Protocol.ErrorCode result, int taken) = (ERR_SUCCESS, 0);
        foreach (Letter letter in hero.Character.Letters?.ToArray() ?? [])
        {
            Protocol.ErrorCode opened = Open(hero, letter);
            (result, taken) = opened == ERR_SUCCESS ? (result, taken + 1) : (opened, taken);
        }
        return Answers.SC_POST_BOX_RECEIVE_ALL_ACK(result, taken);
    });

    private static bool DropLate(Character character) => character.Letters?.RemoveAll(static letter => letter.Ends <= ServerClock.Now) > 0;

    private static void Tell(Hero hero, Letter letter)
    {
        hero.Send(Answers.SC_POST_BOX_ADD_NOTI(letter.Record()));
    }

    private static Protocol.ErrorCode Open(Hero hero, Letter letter)
    {
        Protocol.ErrorCode result = letter.Ends <= ServerClock.Now ? ERR_TIME_EXPIRED
            : letter.Kind == PAT_ITEM ? hero.Bag.Give(new Goods(letter.Value, letter.Count))
            : ERR_SUCCESS;
        if (result != ERR_SUCCESS)
        {
            return result;
        }
        letter.PayInto(hero.Purse);
        hero.Character.Letters!.Remove(letter);
        return ERR_SUCCESS;
    }
}

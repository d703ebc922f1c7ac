/*
 * Runs a card game whose state is kept in the character's Pairs. Open takes the entry item and
 * deals the cards, Turn spends tries and records found pairs, Buy adds tries once per game, and
 * Finish gives the rewards and replaces the game with an empty one. Each answer that shows the
 * game takes it from Board.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>State of a memory game; without pets if no game is running.</summary>
internal sealed class PairGame
{
    /// <summary>
    /// The position is the card and the value its pet, so each pet is there twice. An empty array
    /// means that no game is running.
    /// </summary>
    public int[] Pets { get; set; } = [];
    public HashSet<int> Found { get; set; } = [];
    public int Tries { get; set; }
    public bool MoreTries { get; set; }
}

/// <summary>The memory game, in which players find pairs of pets. Each pair gives a reward, and all six give another one.</summary>
internal sealed partial class PairRequests(World world) : Requests(world)
{
    private const int Cards = EventMatchHelper.MAX_PETCARDMATCH_SLOT_CNT;

    [Request(Protocol.CS_PETCARDMATCH_DATA_REQ)]
    private void Told(Hero hero)
    {
        hero.Send(Answers.SC_PETCARDMATCH_DATA_ACK(Board(hero)));
    }

    [Request(Protocol.CS_PETCARDMATCH_OPEN_REQ)]
    private void Open(Hero hero)
    {
        CGameTable.SEventList rules = hero.Zone.Data.PairRules;
        // Pay comes after the checks, so the item isn't taken while a game is running or the level
        // is too low.
        Protocol.ErrorCode result = hero.Character.Pairs.Pets.Length == 0 && hero.Level >= rules.OpenLevel
            ? hero.Pay([new(rules.EventItemIndex, 1)])
            : Protocol.ErrorCode.ERR_NO_ITEM_COUNT;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            int[] pets = [.. hero.Zone.Data.Pets.Kinds.Keys.Select(static pet => (int)pet)];
            World.Luck.Shuffle(pets);
            // The first shuffle chooses the pets, the second mixes their places. There must be at
            // least Cards / 2 kinds of pets, or Finish could never count all pairs as found.
            int[] cards = [.. pets.Take(Cards / 2), .. pets.Take(Cards / 2)];
            World.Luck.Shuffle(cards);
            hero.Character.Pairs = new PairGame { Pets = cards };
        }
        hero.Send(result == Protocol.ErrorCode.ERR_SUCCESS
            ? Answers.SC_PETCARDMATCH_OPEN_ACK(0, Board(hero))
            : Answers.SC_PETCARDMATCH_OPEN_ACK(result));
    }

    [Request(Protocol.CS_PETCARDMATCH_GACHA_REQ)]
    private void Turn(Hero hero, int first, int second)
    {
        PairGame game = hero.Character.Pairs;
        // Closed checks the range before it reads a pet, so wrong numbers are refused, as is any
        // card when no game is running. An allowed turn costs a try even if the pets differ.
        bool may = first != second && Closed(first) && Closed(second) && game.Tries < Allowed(hero);
        CNetMsg answer = Answers.SC_PETCARDMATCH_GACHA_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NOT_ING_MISSION);
        if (may)
        {
            game.Tries++;
            bool pair = game.Pets[first] == game.Pets[second];
            if (pair)
            {
                game.Found.Add(game.Pets[first]);
            }
            answer = Answers.SC_PETCARDMATCH_GACHA_ACK(0, pair, Board(hero));
        }
        hero.Send(answer);

        bool Closed(int card) => card >= 0 && card < game.Pets.Length && !game.Found.Contains(game.Pets[card]);
    }

    [Request(Protocol.CS_PETCARDMATCH_BUY_CASHCNT_REQ)]
    private void Buy(Hero hero)
    {
        PairGame game = hero.Character.Pairs;
        // Pay comes last, so diamonds are taken only for a running game that has no extra tries
        // yet.
        bool may = game is { Pets.Length: > 0, MoreTries: false }
            && hero.Pay(EPropertType.DIA, hero.Zone.Data.PairRules.EventCashValue) == Protocol.ErrorCode.ERR_SUCCESS;
        CNetMsg answer = Answers.SC_PETCARDMATCH_BUY_CASHCNT_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CASH);
        if (may)
        {
            game.MoreTries = true;
            answer = Answers.SC_PETCARDMATCH_BUY_CASHCNT_ACK(0, true);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_PETCARDMATCH_FINISH_REQ)]
    private void Finish(Hero hero)
    {
        PairGame game = hero.Character.Pairs;
        bool all = game.Found.Count == Cards / 2;
        // The game ends early only with all pairs found. It is cleared after the rewards were
        // given; if that fails, it stays and can be finished later.
        bool may = game.Pets.Length > 0 && (all || game.Tries >= Allowed(hero))
            && GoalRequests.Give(hero, [.. Rewards(game.Found.Count, all)]) == Protocol.ErrorCode.ERR_SUCCESS;
        if (may)
        {
            hero.Character.Pairs = new PairGame();
        }
        hero.Send(may
            ? Answers.SC_PETCARDMATCH_FINISH_ACK(0, Board(hero))
            : Answers.SC_PETCARDMATCH_FINISH_ACK(Protocol.ErrorCode.ERR_NO_INVEN_CNT));
    }

    /// <summary>
    /// Four pairs give four soups and no basket. All pairs give one soup each and the basket.
    /// </summary>
    private static IEnumerable<CGameTable.SRewardTypeItem> Rewards(int pairs, bool all)
    {
        if (pairs > 0)
        {
            yield return new CGameTable.SRewardTypeItem { RewardType = EPropertType.ITEM, ItemIndex = Known.FerrySoup, ItemCount = pairs };
        }
        if (all)
        {
            yield return new CGameTable.SRewardTypeItem { RewardType = EPropertType.ITEM, ItemIndex = Known.WarmBasket, ItemCount = 1 };
        }
    }

    private static int Allowed(Hero hero) =>
        hero.Zone.Data.PairRules.EventLimitCount + (hero.Character.Pairs.MoreTries ? hero.Zone.Data.PairRules.FuncCashValue : 0);

    /// <summary>Data of the game. The client shows a card before the answer arrives, so it knows all pets from the beginning.</summary>
    private static CNetData.CPetCardMatchData Board(Hero hero)
    {
        PairGame game = hero.Character.Pairs;
        // Free tries are used up first: with a limit of 10, 12 tries are shown as 10 free and 2
        // paid ones.
        int free = Math.Min(game.Tries, hero.Zone.Data.PairRules.EventLimitCount);
        var board = new CNetData.CPetCardMatchData
        {
            m_isOpen = game.Pets.Length > 0,
            m_isBuyCashCnt = game.MoreTries,
            m_nFreeGachaCnt = free,
            m_nCashGachaCnt = game.Tries - free,
        };
        for (int i = 0; i < game.Pets.Length; i++)
        {
            board.m_listPetCardSlot[i] = new CNetData.CPetCardMatchSlot
            {
                m_nPetIndex = game.Pets[i],
                m_isOpen = game.Found.Contains(game.Pets[i]),
            };
        }
        return board;
    }
}

/*
 * Runs a board game in which a character pays for throws, moves over 28 cells and receives what
 * the cell it lands on holds. Handlers read progress through Of, which may first restart the
 * rounds, and a throw or a change of board is paid and counted by Use before anything moves.
 * Reaching or passing the last cell adds a round and draws a board, and the number of rounds opens
 * rewards that are claimed by index. Fill copies the current state into both the plain report and
 * the answer to a throw, so it runs after the changes.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>A character's place in the board game, and what it has used today.</summary>
internal sealed class DiceBoard
{
    /// <summary>
    /// 0 until the first throw, then 1 to 28. Roll subtracts 1 to find the cell in the board's
    /// list.
    /// </summary>
    public int Place { get; set; }
    public int Rounds { get; set; }
    public int Board { get; set; } = 1;
    /// <summary>
    /// Indexes of the round rewards already claimed. When it holds as many as the table has rows,
    /// Of may empty it together with Rounds.
    /// </summary>
    public HashSet<int> Taken { get; set; } = [];
    public Purchases Throws { get; set; } = new();
    public Purchases PaidThrows { get; set; } = new();
    public Purchases Changes { get; set; } = new();
}

/// <summary>The board game. Cells are counted from the start, so a player who stops exactly on the start is on the last one.</summary>
internal sealed partial class DiceRequests(World world) : Requests(world)
{
    /// <summary>
    /// The cell list of each board needs at least this many entries, because Roll reads positions 0
    /// to 27.
    /// </summary>
    private const int Stones = 28;

    public override void Wake(Hero hero) => Tell(hero);

    [Request(Protocol.CS_PLAYER_DICE_EVENT_INFO_REQ)]
    private static void Tell(Hero hero)
    {
        hero.Send(Answers.SC_PLAYER_DICE_EVENT_INFO_ACK(Fill(hero, new CNetData.DicePlayerInfo())));
    }

    [Request(Protocol.CS_DICE_ROLL_REQ)]
    private void Roll(Hero hero, EDiceRollType kind)
    {
        CGameTable.CEventConfig rules = hero.Zone.Data.Events;
        DiceBoard board = Of(hero);
        // An unknown kind also selects the normal price here, but it is refused below before Use
        // can charge it.
        bool paid = kind == EDiceRollType.EDT_CASH;
        (Purchases used, int most, Cost price) = paid
            ? (board.PaidThrows, rules.Dice_CashDiceUseLimitCount, new Cost(EPropertType.DIA, rules.Dice_CashValue))
            : (board.Throws, rules.Dice_NormalDiceUseLimitCount, new Cost(rules.Dice_NormalDiceItemIndex, 1));
        Protocol.ErrorCode result = kind is not (EDiceRollType.EDT_DICE or EDiceRollType.EDT_CASH) ? Protocol.ErrorCode.ERR_NO_ITEM_COUNT
            : Use(hero, used, most, price);
        CNetMsg answer = Answers.SC_DICE_ROLL_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            var roll = new CNetData.DiceRollResult { m_nBeforeMoveIndex = board.Place, m_nMoveingCell = World.Luck.Next(1, 7) };
            // Cell 28 counts as 0 when moving on, so its round isn't counted twice. From 26, a 2
            // gives 28 and completes a round; a 5 gives 31, which becomes cell 3 and also
            // completes one. From 28, a 3 simply gives 3.
            int to = board.Place % Stones + roll.m_nMoveingCell;
            board.Place = to > Stones ? to - Stones : to;
            if (to >= Stones)
            {
                board.Rounds = Math.Min(board.Rounds + 1, rules.Dice_FinishLimitCount);
                // The board is drawn before the cell is looked up, so the reward comes from the
                // new board. Without an exception, the same board can be drawn again.
                board.Board = Draw(hero);
            }
            CGameTable.SDiceCell stone = hero.Zone.Data.Stones[board.Board][board.Place - 1];
            roll.m_nRewardItemIndex = (int)stone.RewardItemIndex;
            roll.m_nRewardValue = stone.RewardValue;
            DungeonRewards.Give(hero, [new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)stone.RewardType,
                itemId = stone.RewardItemIndex,
                count = stone.RewardValue,
            }]);
            answer = Answers.SC_DICE_ROLL_ACK(result, Fill(hero, roll));
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_DICE_EVENT_FINISH_REWARD_REQ)]
    private void Reward(Hero hero, int index)
    {
        List<CGameTable.SDiceFinishReward> rounds = hero.Zone.Data.Rounds;
        CGameTable.SDiceFinishReward? reward = index >= 0 && index < rounds.Count ? rounds[index] : null;
        // The null check must come first, because State reads the table at this index and would
        // throw for one out of range.
        Protocol.ErrorCode result =
            reward == null || State(hero, index) != EDiceRollFinishRewardState.EDFT_POSSIBLE ? Protocol.ErrorCode.ERR_NOT_ING_MISSION
            : Give(hero, reward.RewardType, reward.RewardIndex, reward.RewardValue);
        CNetMsg answer = Answers.SC_DICE_EVENT_FINISH_REWARD_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // Marks the reward only after it was given. From then on State returns EDFT_COMPLETE,
            // which refuses a second claim.
            Of(hero).Taken.Add(index);
            answer = Answers.SC_DICE_EVENT_FINISH_REWARD_ACK(result, index, (int)EDiceRollFinishRewardState.EDFT_COMPLETE,
                (int)reward!.RewardIndex, reward.RewardValue);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_DICE_EVENT_BG_RESET_REQ)]
    private void Change(Hero hero)
    {
        DiceBoard board = Of(hero);
        CGameTable.CEventConfig rules = hero.Zone.Data.Events;
        Protocol.ErrorCode result =
            Use(hero, board.Changes, rules.Dice_BGResetLimitCount, new Cost(EPropertType.DIA, rules.Dice_BGCashValue));
        CNetMsg answer = Answers.SC_DICE_EVENT_BG_RESET_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // Leaves out the current board, so that the player never pays for the same one. The
            // place and the rounds stay as they are.
            board.Board = Draw(hero, except: board.Board);
            answer = Answers.SC_DICE_EVENT_BG_RESET_ACK(result, board.Board, board.Changes.Now);
        }
        hero.Send(answer);
    }

    /// <summary>Pays for one use, such as a throw, and counts it. Each day allows a limited number.</summary>
    private static Protocol.ErrorCode Use(Hero hero, Purchases used, int most, Cost price)
    {
        // Payment is tried last, so a use refused for level or number costs nothing. A limit of 0
        // means no limit.
        Protocol.ErrorCode result = hero.Level < hero.Zone.Data.Events.Dice_LevelMin ? Protocol.ErrorCode.ERR_NO_LEVEL
            : most != 0 && used.Now >= most ? Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT
            : hero.Pay([price]);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            used.Add(1, hero.Zone.Data.Events.Dice_ResetType);
        }
        return result;
    }

    private static Protocol.ErrorCode Give(Hero hero, int type, uint item, int count) =>
        GoalRequests.Give(hero, [new CGameTable.SRewardTypeItem { RewardType = (EPropertType)type, ItemIndex = item, ItemCount = count }]);

    private static int Draw(Hero hero, int except = 0)
    {
        // Draws by weight. With weights 30, 50 and 20 and a draw of 45, the first pond leaves 15
        // and the second leaves -35, so the second is chosen. The predicate changes the draw as it
        // goes, so it must run once per pond and in order. First throws if no remaining pond has a
        // positive weight.
        CGameTable.SDiceBG[] ponds = [.. hero.Zone.Data.Ponds.Where(pond => pond.BGProbIndex != except)];
        long at = hero.Zone.Luck.NextInt64(ponds.Sum(static pond => pond.BGProb));
        return ponds.First(pond => (at -= pond.BGProb) < 0).BGProbIndex;
    }

    /// <summary>Returns the player's progress. After all rewards for rounds, they start again from the first on the next day.</summary>
    private static DiceBoard Of(Hero hero)
    {
        DiceBoard board = hero.Character.Dice;
        // Handlers call this before Use counts a throw. Once a throw is counted, the sum is above
        // 0 and the rounds can't restart halfway through a request. Place and Board survive the
        // restart.
        if (board.Taken.Count == hero.Zone.Data.Rounds.Count && board.Throws.Now + board.PaidThrows.Now == 0)
        {
            board.Rounds = 0;
            board.Taken.Clear();
        }
        return board;
    }

    private static EDiceRollFinishRewardState State(Hero hero, int reward) =>
        Of(hero).Taken.Contains(reward) ? EDiceRollFinishRewardState.EDFT_COMPLETE
        : Of(hero).Rounds >= hero.Zone.Data.Rounds[reward].FinishCount ? EDiceRollFinishRewardState.EDFT_POSSIBLE
        : EDiceRollFinishRewardState.EDFT_NONE;

    private static T Fill<T>(Hero hero, T info) where T : CNetData.DicePlayerInfo
    {
        DiceBoard board = Of(hero);
        info.m_nNowMoveIndex = board.Place;
        info.m_nFinishCount = board.Rounds;
        info.m_nBGIndex = board.Board;
        info.m_nDiceRollCnt = board.Throws.Now;
        info.m_nWealthRollCnt = board.PaidThrows.Now;
        info.m_nWealthBGResetCnt = board.Changes.Now;
        // One state per row, in table order, so that a position in this list is the index that
        // Reward expects.
        info.m_byRewardState = [.. Enumerable.Range(0, hero.Zone.Data.Rounds.Count).Select(reward => (byte)State(hero, reward))];
        return info;
    }
}

/*
 * Runs the bingo boards, whose cells go from BSS_NONE by a draw to BSS_REWARD, and by taking the
 * reward to BSS_COMPLETE. Only complete cells count for the lines that Lines finds. Each request
 * gets the progress through Of, which first replaces a board from another day. This must come
 * before Lines or any access to cells, because a new character's cells are an empty array until
 * Begin has run. Begin also starts the next board after a finished, spent or exchanged one.
 */
using static Tiv.CNetData.BingoSlotState;

namespace Tiv.LocalWorld.Game;

/// <summary>A character's progress in the bingo game: today's board, and the rewards of earlier ones.</summary>
internal sealed class BingoLine
{
    public int Board { get; set; }
    /// <summary>
    /// The day on which the present board began. Of compares it with today to notice that the board
    /// is old.
    /// </summary>
    public int Day { get; set; }
    /// <summary>
    /// Draws with tickets and with diamonds on the present board. Begin sets both back to 0.
    /// </summary>
    public int Tickets { get; set; }
    public int Paid { get; set; }
    /// <summary>
    /// Boards finished so far, counted over several days. It unlocks the accrued rewards and is
    /// held against EventLimitCount.
    /// </summary>
    public int Finished { get; set; }
    public CNetData.BingoSlotState[] Cells { get; set; } = [];
    /// <summary>
    /// Accrued rewards already taken, by the client's index, which is one less than the row's
    /// Index.
    /// </summary>
    public HashSet<int> Taken { get; set; } = [];
}

/// <summary>The bingo game. Draws open cells by chance, taking their rewards fills lines, and a line finishes the board.</summary>
internal sealed partial class BingoRequests(World world) : Requests(world)
{
    private const int CellCount = CNetData.StBingoBoardData.MAX_BINGO_NORMAL_SLOT;

    public override void Wake(Hero hero) => Tell(hero);

    [Request(Protocol.CS_BINGO_DATA_REQ)]
    private static void Tell(Hero hero)
    {
        BingoLine line = Of(hero);
        var board = new CNetData.StBingoBoardData
        {
            m_nBingoIndex = line.Board, m_nTicketGachaCount = line.Tickets, m_nCashGachaCount = line.Paid,
            m_nTotalGachaCount = line.Tickets + line.Paid,
            m_nTotalCompleteCount = line.Finished, m_isBingoComplete = Lines(hero).Count > 0, m_tLastReset = Purchases.Midnight,
        };
        line.Cells.CopyTo(board.m_listNormalSlot, 0);
        foreach (int taken in line.Taken)
        {
            board.m_listAccrueReward[taken] = true;
        }
        hero.Send(Answers.SC_BINGO_DATA_ACK(board));
    }

    [Request(Protocol.CS_BINGO_GACHA_REQ)]
    private void Draw(Hero hero, EBingoCostType cost, bool all)
    {
        (BingoLine line, CGameTable.SEventList rules) = (Of(hero), hero.Zone.Data.BingoRules);
        CGameTable.SBingoBG board = hero.Zone.Data.Washes[line.Board];
        bool paid = cost == EBingoCostType.DIA;
        int[] closed = [.. Enumerable.Range(0, CellCount).Where(cell => line.Cells[cell] == BSS_NONE)];
        // Three limits apply together. With 10 draws per board, 6 of them by ticket, 5 tickets and
        // 3 paid draws used, 2 are left on the board but only 1 by ticket, so 1 is allowed.
        int leftOnBoard = board.TotalGachaLimit - line.Tickets - line.Paid;
        int leftOfKind = paid ? board.CashGachaLimit - line.Paid : board.TicketGachaLimit - line.Tickets;
        int allowed = Math.Min(closed.Length, Math.Min(leftOnBoard, leftOfKind));
        long affordable = paid ? hero.Purse[EPropertType.DIA] / rules.EventCashValue : hero.Bag.CountFree(rules.EventItemIndex);
        // Other kinds of cost are refused here, because they would count as tickets below. A board
        // with a full line has to be finished before it takes more draws.
        bool mayDraw = cost is EBingoCostType.DIA or EBingoCostType.Ticket
            && allowed > 0
            && Lines(hero).Count == 0
            && line.Finished < rules.EventLimitCount;
        // At least 1, so that a player who can afford nothing still gets to Pay and receives its
        // error. With 6 allowed and 4 affordable, 4 are drawn.
        int count = all ? (int)Math.Max(1, Math.Min(allowed, affordable)) : 1;
        Protocol.ErrorCode result = !mayDraw ? Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT
            : hero.Pay([paid ? new Cost(EPropertType.DIA, (long)count * rules.EventCashValue) : new Cost(rules.EventItemIndex, count)]);
        CNetMsg answer = Answers.SC_BINGO_GACHA_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            if (paid)
            {
                line.Paid += count;
            }
            else
            {
                line.Tickets += count;
            }
            // After shuffling, the first cells are a random choice without repeats. The count
            // never exceeds the closed cells, so each paid draw opens one.
            World.Luck.Shuffle(closed);
            List<CNetData.StBingoSlotResult> bingoSlots = [];
            foreach (int cell in closed.Take(count))
            {
                line.Cells[cell] = BSS_REWARD;
                bingoSlots.Add(new CNetData.StBingoSlotResult { nSlot = cell, eBingoSlotState = BSS_REWARD });
            }
            answer = Answers.SC_BINGO_GACHA_ACK(result, bingoSlots);
        }
        hero.Send(answer);
    }

    /// <summary>Takes the reward of a cell. If the board has no line and no draws are left, the next board begins.</summary>
    [Request(Protocol.CS_GET_BINGO_REWARD_REQ)]
    private void Take(Hero hero, int cell)
    {
        BingoLine line = Of(hero);
        HashSet<int> before = Lines(hero);
        // The order matters: the range is checked before the cell is read, and Give comes last
        // because it hands out the reward. If it fails, the cell keeps its state and can be tried
        // again.
        bool may = cell >= 0 && cell < CellCount && line.Cells[cell] == BSS_REWARD
            && hero.Zone.Data.Pockets[line.Board][cell] is var reward
            && Give(hero, reward.RewardType, reward.RewardItemIndex, reward.RewardValue) == Protocol.ErrorCode.ERR_SUCCESS;
        if (may)
        {
            line.Cells[cell] = BSS_COMPLETE;
        }
        HashSet<int> lines = Lines(hero);
        CGameTable.SBingoBG board = hero.Zone.Data.Washes[line.Board];
        // The board is spent if no reward waits, no line is full and no draw is left, either in
        // total or because both kinds are used up.
        bool spent = may && lines.Count == 0 && !line.Cells.Contains(BSS_REWARD)
            && (line.Tickets + line.Paid >= board.TotalGachaLimit
                || (line.Tickets >= board.TicketGachaLimit && line.Paid >= board.CashGachaLimit));
        if (spent)
        {
            Begin(hero, line);
        }
        // Only the lines that this cell has completed, not those that were full before.
        int[] full = [.. lines.Except(before)];
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_INVEN_CNT;
        hero.Send(Answers.SC_GET_BINGO_REWARD_ACK(result, [.. full], spent));
    }

    [Request(Protocol.CS_BINGO_BOARD_CHANGE_REQ)]
    private void Change(Hero hero)
    {
        int price = hero.Zone.Data.BingoRules.FuncCashValue;
        BingoLine line = Of(hero);
        // Begin throws away all cells, so the board can't be exchanged while a full line or an
        // opened reward would be lost with it.
        Protocol.ErrorCode result = Lines(hero).Count > 0 || line.Cells.Contains(BSS_REWARD) ? Protocol.ErrorCode.ERR_EXIST_ACHIEVE_REWARD
            : hero.Pay(EPropertType.DIA, price);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Begin(hero, line);
        }
        hero.Send(Answers.SC_BINGO_BOARD_CHANGE_ACK(result));
    }

    [Request(Protocol.CS_GET_BINGO_COMPLETE_REWARD_REQ)]
    private void Finish(Hero hero)
    {
        BingoLine line = Of(hero);
        CGameTable.SBingoBG board = hero.Zone.Data.Washes[line.Board];
        // Opened cells must be emptied first, as the new board would wipe them. The board's reward
        // is given last, and only its success counts the board as finished.
        Protocol.ErrorCode result =
            Lines(hero).Count == 0 || line.Finished >= hero.Zone.Data.BingoRules.EventLimitCount ? Protocol.ErrorCode.ERR_NOT_ING_MISSION
            : line.Cells.Contains(BSS_REWARD) ? Protocol.ErrorCode.ERR_EXIST_ACHIEVE_REWARD
            : Give(hero, board.RewardType, board.RewardItemIndex, board.RewardValue);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            line.Finished++;
            Begin(hero, line);
        }
        hero.Send(Answers.SC_GET_BINGO_COMPLETE_REWARD_ACK(result));
    }

    [Request(Protocol.CS_GET_BINGO_ACCRUE_REWARD_REQ)]
    private void Accrued(Hero hero, int index)
    {
        BingoLine line = Of(hero);
        // Clients count from 0 and the table from 1, so index 0 means the row with Index 1.
        CGameTable.SBingoCoreReward? row = hero.Zone.Data.FinishedWashes.Find(row => row.Index - 1 == index);
        Protocol.ErrorCode result =
            row == null || line.Finished < row.GetCoreCount || line.Taken.Contains(index) ? Protocol.ErrorCode.ERR_NOT_ING_MISSION
            : GoalRequests.Give(hero,
                [.. new[] { Reward(row.Reward1_Type, row.Reward1_ID, row.Reward1_Count),
                        Reward(row.Reward2_Type, row.Reward2_ID, row.Reward2_Count),
                        Reward(row.Reward3_Type, row.Reward3_ID, row.Reward3_Count) }
                    .Where(static reward => reward.ItemIndex != 0)]);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            line.Taken.Add(index);
        }
        hero.Send(Answers.SC_GET_BINGO_ACCRUE_REWARD_ACK(result));
    }

    private static CGameTable.SRewardTypeItem Reward(int type, uint item, int count) =>
        new() { RewardType = (EPropertType)type, ItemIndex = item, ItemCount = count };

    private static Protocol.ErrorCode Give(Hero hero, int type, uint item, int count) =>
        GoalRequests.Give(hero, [Reward(type, item, count)]);

    /// <summary>
    /// The table numbers cells from 1, so slot 1 is Cells[0]. A line is full when all five of its
    /// cells are complete, and is named by its OpenLineSlot.
    /// </summary>
    private static HashSet<int> Lines(Hero hero) =>
    [
        .. hero.Zone.Data.BingoLines
            .Where(line => new[] { line.CheckSlot1, line.CheckSlot2, line.CheckSlot3, line.CheckSlot4, line.CheckSlot5 }
                .All(cell => hero.Character.Bingo.Cells[cell - 1] == BSS_COMPLETE))
            .Select(static line => line.OpenLineSlot),
    ];

    /// <summary>Returns the player's progress. Each morning a new board begins, and rewards that were left on the old one come by mail.</summary>
    private static BingoLine Of(Hero hero)
    {
        BingoLine line = hero.Character.Bingo;
        // A board may be missing from the table, as may be the case for a new character. Then
        // there is nothing to send and only a new board begins.
        bool known = hero.Zone.Data.Washes.TryGetValue(line.Board, out CGameTable.SBingoBG? board);
        if (line.Day != Purchases.Today || !known)
        {
            // Must be collected before the conversion below, which turns waiting cells into
            // complete ones and so hides which rewards were never taken.
            List<CGameTable.SDungeonReward_DataItem> left = known
                ? [.. hero.Zone.Data.Pockets[line.Board].Where((_, cell) => line.Cells[cell] == BSS_REWARD)
                    .Select(static pocket => Won(pocket.RewardType, pocket.RewardItemIndex, pocket.RewardValue))] : [];
            // these cells count for lines, too
            line.Cells = Array.ConvertAll(line.Cells, static cell => cell == BSS_REWARD ? BSS_COMPLETE : cell);
            // Checked after the conversion, so waiting cells may complete a line here. The board's
            // own reward then goes into the same mail and the board counts as finished.
            if (known && Lines(hero).Count > 0 && line.Finished < hero.Zone.Data.BingoRules.EventLimitCount)
            {
                left.Add(Won(board!.RewardType, board.RewardItemIndex, board.RewardValue));
                line.Finished++;
            }
            if (line.Taken.Count == hero.Zone.Data.FinishedWashes.Count)
            {
                line.Finished = 0; // after all rewards, the boards start again from the first
                line.Taken.Clear();
            }
            // This also sets the day, so later calls today return at once and the mail isn't sent
            // again.
            Begin(hero, line);
            hero.Zone.World.Get<PostRequests>().SendLeft(hero, left);
        }
        return line;
    }

    /// <summary>
    /// Rewards by mail read the table's type number as ERewardType, while Reward reads it as
    /// EPropertType.
    /// </summary>
    private static CGameTable.SDungeonReward_DataItem Won(int type, uint item, int count) =>
        new() { rewardType = (ERewardType)type, itemId = item, count = count };

    private static void Begin(Hero hero, BingoLine line)
    {
        // The present board is left out, so the next one always differs. The table must therefore
        // hold at least one other board to draw from.
        int[] boards = [.. hero.Zone.Data.Washes.Keys.Where(board => board != line.Board)];
        line.Board = boards[hero.Zone.Luck.Next(boards.Length)];
        line.Day = Purchases.Today;
        line.Tickets = 0;
        line.Paid = 0;
        // Relies on BSS_NONE being the default value of the state, so that all cells begin closed.
        line.Cells = new CNetData.BingoSlotState[CellCount];
    }
}

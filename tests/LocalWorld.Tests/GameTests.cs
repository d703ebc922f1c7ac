/*
 * Plays the small games, goals and rewards of a local world the way a client does, and checks what
 * the server answers. A test lets a player enter a world, sends request messages and reads each
 * answer field by field in the order of the message, where the first number is mostly an error
 * code and 0 means success. Between requests the tests change the server's own records through the
 * player's Hero, for instance to end a day or fill a board without waiting. The tables are loaded
 * before any test body runs, because tests look up expected values in them.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Games of the events.</summary>
public sealed class GameTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case gets its own world
    /// and records changed by one test can't reach another.
    /// </summary>
    private readonly TestWorld _world = new("guest");

    public GameTests() => TestWorld.LoadTables();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Follows the piece on a round of 28 cells and compares each answer with a place that the test
    /// counts for itself. The rewards depend on where the throws lead, so they are looked up in the
    /// table rather than written down here.
    /// </summary>
    [Fact]
    public void ThePieceGoesRoundThePondAndEveryStoneGives()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Hero.Character.BagSize = (byte)player.Hero.Character.Bag.Count; // rewards that don't fit into the bag come by mail
        player.Hero.Account.Diamonds = 1_000_000;
        DiceBoard pond = player.Hero.Character.Dice;
        int place = 0;
        for (int i = 0; i < 200; i++)
        {
            (pond.Rounds, pond.PaidThrows) = (0, new Purchases()); // there are limits for both
            // The first two throws are of the kind EDT_DICE and the other 198 are paid for, so
            // both ways of throwing are covered.
            player.Send(Protocol.CS_DICE_ROLL_REQ, msg => msg.Add((int)(i < 2 ? EDiceRollType.EDT_DICE : EDiceRollType.EDT_CASH)));
            CNetMsg answer = player.Expect(Protocol.SC_DICE_ROLL_ACK);
            Assert.Equal(0, answer.GetInt());
            CNetData.DiceRollResult roll = answer.Get<CNetData.DiceRollResult>();
            // From place 25 a throw of 6 leads to 31, which is place 3 with one round finished.
            // Rounds was set to 0 before the throw, so the expected count holds this throw's
            // rounds alone.
            Assert.Equal((place, (place + roll.m_nMoveingCell) % 28, (place + roll.m_nMoveingCell) / 28),
                (roll.m_nBeforeMoveIndex % 28, roll.m_nNowMoveIndex % 28, roll.m_nFinishCount));
            // The table starts one cell after the start of the round: place 1 is entry 0, and
            // place 0 is entry 27. Adding 27 instead of subtracting 1 keeps the index from
            // becoming negative.
            CGameTable.SDiceCell stone = CGameTable.DiceCell.m_CellData[roll.m_nBGIndex][(roll.m_nNowMoveIndex + 27) % 28];
            Assert.Equal(((int)stone.RewardItemIndex, stone.RewardValue), (roll.m_nRewardItemIndex, roll.m_nRewardValue));
            place = roll.m_nNowMoveIndex % 28;
        }
        // The loop clears the paid throws before each throw, not after it, so the last one is
        // still counted: 1 + 9 makes ten, and the next has to be refused.
        pond.PaidThrows.Add(9, Purchases.Daily); // only ten are sold per day
        player.Send(Protocol.CS_DICE_ROLL_REQ, static msg => msg.Add((int)EDiceRollType.EDT_CASH));
        Assert.Equal((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, player.Expect(Protocol.SC_DICE_ROLL_ACK).GetInt());
    }

    /// <summary>
    /// Both games are put into the state where nothing is left to take. The counts have to stay for
    /// the rest of that day and go back to 0 with the next one.
    /// </summary>
    [Fact]
    public void WhoHasHadEveryRewardOfAnEndlessGameBeginsItAnewOnTheNextDay()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        DiceBoard pond = player.Hero.Character.Dice;
        BingoLine line = player.Hero.Character.Bingo;
        Assert.Equal((0, 0), Told());
        pond.Rounds = 7;
        // The rewards count as taken by their index, 0 to 4 here and 0 to 9 for the other game.
        // With one missing the game wouldn't be at its end.
        pond.Taken = [.. Enumerable.Range(0, 5)];
        line.Finished = 10;
        line.Taken = [.. Enumerable.Range(0, 10)];
        // A throw is recorded so that Throws has a running day, which can then be ended below.
        pond.Throws.Add(1, Purchases.Daily);
        Assert.Equal((7, 10), Told());
        // The two games keep their day in different places, so both have to be moved back by one.
        // The next request then finds a day that is over.
        pond.Throws.Until--;
        line.Day--;
        Assert.Equal((0, 0), Told());

        (int, int) Told()
        {
            player.Send(Protocol.CS_PLAYER_DICE_EVENT_INFO_REQ);
            int rounds = player.Expect(Protocol.SC_PLAYER_DICE_EVENT_INFO_ACK).Get<CNetData.DicePlayerInfo>().m_nFinishCount;
            player.Send(Protocol.CS_BINGO_DATA_REQ);
            return (rounds, player.Expect(Protocol.SC_BINGO_DATA_ACK).Get<CNetData.StBingoBoardData>().m_nTotalCompleteCount);
        }
    }

    /// <summary>
    /// The draw is random, so the test can't know whether a line gets finished. It adds up what the
    /// server tells about lines and expects one of two outcomes from that.
    /// </summary>
    [Fact]
    public void ShirtsAreTurnedOnceAndTheirPocketsEmptiedOnce()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_BINGO_GACHA_REQ, static msg =>
        {
            msg.Add((int)EBingoCostType.Ticket);
            msg.Add(true);
        });
        CNetMsg drawn = player.Expect(Protocol.SC_BINGO_GACHA_ACK);
        Assert.Equal(0, drawn.GetInt());
        List<CNetData.StBingoSlotResult> cells = drawn.GetList<CNetData.StBingoSlotResult>();
        // A cell that came twice would also fail below, as its reward can be collected only once.
        Assert.Equal(15, cells.Select(static cell => cell.nSlot).Distinct().Count());
        int lines = 0;
        foreach (CNetData.StBingoSlotResult cell in cells)
        {
            player.Send(Protocol.CS_GET_BINGO_REWARD_REQ, msg => msg.Add(cell.nSlot));
            CNetMsg taken = player.Expect(Protocol.SC_GET_BINGO_REWARD_ACK);
            Assert.Equal(0, taken.GetInt());
            // The second number of the answer is how many lines were finished by collecting this
            // cell.
            lines += taken.GetInt();
        }
        player.Send(Protocol.CS_GET_BINGO_REWARD_REQ, msg => msg.Add(cells[0].nSlot));
        Assert.NotEqual(0, player.Expect(Protocol.SC_GET_BINGO_REWARD_ACK).GetInt());
        player.Send(Protocol.CS_GET_BINGO_COMPLETE_REWARD_REQ);
        // The reward for the board is given only if at least one line is finished, otherwise an
        // error is expected.
        Assert.Equal(lines > 0, player.Expect(Protocol.SC_GET_BINGO_COMPLETE_REWARD_ACK).GetInt() == 0);
        player.Send(Protocol.CS_BINGO_DATA_REQ);
        CNetData.StBingoBoardData board = player.Expect(Protocol.SC_BINGO_DATA_ACK).Get<CNetData.StBingoBoardData>();
        // With a finished line the board counts as complete once, even if there were two lines,
        // and a new one without draws takes its place. Without a line the old board stays with its
        // 15 draws.
        Assert.Equal((lines > 0 ? 1 : 0, lines > 0 ? 0 : 15), (board.m_nTotalCompleteCount, board.m_nTotalGachaCount));
    }

    /// <summary>
    /// Five rewards in a row are still on the board. It can't be changed before they are collected, and on a new day they come by
    /// mail, with the reward for the line.
    /// </summary>
    [Fact]
    public void NothingThatWasWonIsLostWithItsBoard()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_BINGO_GACHA_REQ, static msg =>
        {
            msg.Add((int)EBingoCostType.DIA);
            msg.Add(true);
        });
        // The pattern matches whatever comes, so -1 is never used; it only gives the answer a name
        // inside the expression. The tuple is evaluated from left to right: first the error code
        // is read, then the number after it, which is 10.
        Assert.Equal((0, 10), (player.Expect(Protocol.SC_BINGO_GACHA_ACK) is var drawn ? drawn.GetInt() : -1, drawn.GetInt()));
        // Read after the draw, so that the price of the draw doesn't disturb the check that a
        // refused change costs nothing.
        int diamonds = player.Hero.Account.Diamonds;
        player.Send(Protocol.CS_BINGO_BOARD_CHANGE_REQ);
        Assert.Equal(((int)Protocol.ErrorCode.ERR_EXIST_ACHIEVE_REWARD, diamonds),
            (player.Expect(Protocol.SC_BINGO_BOARD_CHANGE_ACK).GetInt(), player.Hero.Account.Diamonds));
        int things = Things();
        // Completes the first line whatever was drawn. Some of the ten drawn cells may be among
        // these five, so between ten and fifteen cells hold a reward now.
        player.Hero.Character.Bingo.Cells.AsSpan(0, 5).Fill(CNetData.BingoSlotState.BSS_REWARD);
        player.Hero.Character.Bingo.Day--;
        player.Send(Protocol.CS_BINGO_DATA_REQ);
        CNetData.StBingoBoardData next = player.Expect(Protocol.SC_BINGO_DATA_ACK).Get<CNetData.StBingoBoardData>();
        Assert.DoesNotContain(CNetData.BingoSlotState.BSS_REWARD, next.m_listNormalSlot);
        // The line was finished but its reward wasn't asked for, and it still has to be counted
        // when the day changes.
        Assert.Equal(1, next.m_nTotalCompleteCount);
        // The least is ten cells with one thing each and one thing for the line, 10 + 1 = 11. The
        // upper bound leaves room for fifteen cells and for rewards of more than one thing.
        Assert.InRange(Things() - things, 11, 46);

        // Counts the bag and the mail together, so it doesn't matter which of them a reward goes
        // to. Letters may be null, which counts as none.
        int Things() =>
            player.Hero.Character.Bag.Sum(static thing => thing.Count)
                + (player.Hero.Character.Letters ?? []).Sum(static letter => letter.Count);
    }

    /// <summary>
    /// The answer to the opening shows which pet is on which card, so the test can play without a
    /// single mistake and end while tries are left.
    /// </summary>
    [Fact]
    public void WhoFindsAllPairsMayEndAtOnceAndIsPaidOnce()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PETCARDMATCH_OPEN_REQ);
        CNetMsg opened = player.Expect(Protocol.SC_PETCARDMATCH_OPEN_ACK);
        Assert.Equal(0, opened.GetInt());
        // The position in the list is the number of the slot. Pets 5, 8, 5, 8 would become the
        // pairs (0, 2) and (1, 3).
        int[][] pairs = [.. opened.Get<CNetData.CPetCardMatchData>().m_listPetCardSlot
            .Select(static (card, slot) => (card.m_nPetIndex, slot))
            .GroupBy(static card => card.m_nPetIndex, static card => card.slot)
            .Select(static pair => pair.ToArray())];
        Assert.All(pairs, static pair => Assert.Equal(2, pair.Length));
        player.Send(Protocol.CS_PETCARDMATCH_FINISH_REQ);
        Assert.NotEqual(0, player.Expect(Protocol.SC_PETCARDMATCH_FINISH_ACK).GetInt()); // some tries are left
        // Bought tries mustn't stand in the way of ending early once all pairs are found.
        player.Send(Protocol.CS_PETCARDMATCH_BUY_CASHCNT_REQ);
        Assert.Equal(0, player.Expect(Protocol.SC_PETCARDMATCH_BUY_CASHCNT_ACK).GetInt());
        foreach (int[] pair in pairs)
        {
            player.Send(Protocol.CS_PETCARDMATCH_GACHA_REQ, msg => Array.ForEach(pair, msg.Add));
            CNetMsg turned = player.Expect(Protocol.SC_PETCARDMATCH_GACHA_ACK);
            // The error code comes first, then whether the two cards match.
            Assert.Equal((0, true), (turned.GetInt(), turned.GetBool()));
        }
        player.Send(Protocol.CS_PETCARDMATCH_FINISH_REQ);
        Assert.Equal(0, player.Expect(Protocol.SC_PETCARDMATCH_FINISH_ACK).GetInt());
        player.Send(Protocol.CS_PETCARDMATCH_FINISH_REQ);
        Assert.NotEqual(0, player.Expect(Protocol.SC_PETCARDMATCH_FINISH_ACK).GetInt());
    }

    /// <summary>
    /// The points of a finished mission are added without a request. Asking for them afterwards has
    /// to fail and must not add them again.
    /// </summary>
    [Fact]
    public void PointsForTheJettyCountAtOnceAndOnlyOnce()
    {
        using var player = new LocalWorldPlayer(_world).Enter(); // coming back is one of today's missions
        const int Kind = (int)EMIssionType.MI_TYPE_SEASON_PASS;
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        CNetMsg plank = player.Expect(Protocol.SC_ACHIEVE_CHANGE_ACK); // the player reaches the fifth step, and is told
        plank.GetUint();
        Assert.Equal(500, CGameTable.SeasonpassAchieve.GetValue(plank.Get<CNetData.CAcheiveData>().m_nIdx).Required_Point);
        player.Send(Protocol.CS_MISSION_LIST_REQ, static msg => msg.Add(Kind));
        CNetMsg list = player.Expect(Protocol.SC_MISSION_LIST_ACK, static msg => msg.GetInt() == Kind);
        // Skips the kind. The condition given to Expect has read it already, but reading starts
        // again from the front here.
        list.GetInt();
        CNetData.CMissionData done = Assert.Single(list.GetList<CNetData.CMissionData>(),
            static mission => mission.m_nState == (int)EQuestState.QS_DONE);
        player.Send(Protocol.CS_MISSION_REWARD_REQ, msg =>
        {
            msg.Add(done.m_nIdx);
            msg.Add(Kind);
        });
        Assert.NotEqual(0, player.Expect(Protocol.SC_MISSION_REWARD_ACK).GetInt());
        player.Send(Protocol.CS_PLAYER_TIV_PASS_INFO_REQ);
        // The player comes with 450 points, and the mission's points are added to them once. A
        // second payment would show up here as twice the mission's count.
        Assert.Equal(450 + CGameTable.SeasonpassMission.GetValue(done.m_nIdx).RewardItem.ItemCount,
            player.Expect(Protocol.SC_PLAYER_TIV_PASS_INFO_NOTI).Get<CNetData.CSeasonPassData>().m_nTivPassPoint);
    }

    /// <summary>The season pass was still sold after its last day. Players who bought a step lost the points that they had already collected for it.</summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(1, false)]
    public void NothingIsPaidForAJettyThatIsOver(int days, bool sells)
    {
        // The day is set by the start of the world's clock, one day before or after the closing
        // time in the table, so the shared world can't be used.
        using var world = new TestWorld("guest",
            begins: new DateTimeOffset(CGameTable.SeasonpassGroup.GetValue(1).Close_Time, TimeSpan.Zero).AddDays(days));
        using var player = new LocalWorldPlayer(world).Enter();
        foreach (EStoreBuyType goods in (ReadOnlySpan<EStoreBuyType>)[EStoreBuyType.SBT_SEASONPASS, EStoreBuyType.SBT_SEASONPASS_POINT])
        {
            // Set again before each purchase, so the check at the end sees only what the second
            // one, the points, has changed.
            player.Hero.Character.PassPoints = 180;
            player.Send(Protocol.CS_STORE_BUY_REQ, msg =>
            {
                msg.Add(SeasonPassHelper.Goods(goods)!.Index);
                msg.Add(1);
            });
            Assert.Equal((int)(sells ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NOT_SALE),
                player.Expect(Protocol.SC_STORE_BUY_ACK).GetInt());
        }
        // A bought step adds 100 points to the 180 that were there, and a refused one leaves them
        // as they are.
        Assert.Equal(sells ? 280 : 180, player.Hero.Character.PassPoints);
    }

    /// <summary>Each mission and each achievement has to ask for something that the server counts.</summary>
    [Fact]
    public void WhatGoalsAskForCanBeDone()
    {
        // These deeds are reported together with a target, the ones in the next list only with a
        // number.
        EQuestMissionType[] told =
        [
            EQuestMissionType.QMT_KILL, EQuestMissionType.QMT_ITEM_BUY, EQuestMissionType.QMT_ITEM_USE,
            EQuestMissionType.QMT_ITEM_GET, EQuestMissionType.QMT_PET_SUMMON_CNT,
            EQuestMissionType.QMT_ENCHANT_ITEM_FAIL, EQuestMissionType.QMT_QUEST_COMPLETE,
        ];
        EAchieveType[] toldBesides = [EAchieveType.ACH_PK_DEATH, EAchieveType.ACH_PET_REGISTER, EAchieveType.ACH_GUILD_JOIN,
            EAchieveType.ACH_ATTENDANCE, EAchieveType.ACH_SEND_PACKAGE, EAchieveType.ACH_SEASON_GET_POINT];
        using var player = new LocalWorldPlayer(_world).Enter();
        player.GoTo(1, 111); // some only count on this map
        Hero hero = player.Hero;
        GoalRequests own = _world.World.Get<GoalRequests>();
        foreach (CGameTable.SMissionData mission in hero.Zone.Data.Missions.Values)
        {
            // Every deed is tried for every mission, so the test needn't know which one a mission
            // asks for. Many are reported more often than needed, and therefore counts have to
            // stop at the goal.
            Array.ForEach(told, deed => own.Done(hero, deed, mission.Target_Id, (int)mission.ContentsCount));
        }
        foreach (CGameTable.SAchievementData row in hero.Zone.Data.Achievements.Values)
        {
            Array.ForEach(told, deed => own.Done(hero, deed, row.TargetID, (int)row.TargetCount));
        }
        Array.ForEach(toldBesides, deed => GoalRequests.Done(hero, deed, short.MaxValue));
        // A mission without a record gives null, which differs from any number, so goals that
        // nothing counts are found as well.
        Assert.DoesNotContain(hero.Zone.Data.Missions.Values,
            mission => hero.Character.Missions.GetValueOrDefault(mission.Index)?.Count != mission.ContentsCount);
        // None of the deeds above raises the hero's level, so achievements for levels are left
        // out.
        Assert.DoesNotContain(hero.Zone.Data.Achievements.Values, row =>
            row.Type != EAchieveType.ACH_LEVELUP && hero.Character.Achievements.GetValueOrDefault(row.Index)?.Count != row.TargetCount);
        EventGoalRequests goals = _world.World.Get<EventGoalRequests>();
        goals.Greet(hero); // some missions only need a new day
        foreach (EventMission mission in hero.Zone.Data.EventMissions)
        {
            Array.ForEach(told, deed => goals.Done(hero, deed, mission.Target, mission.Count));
        }
        Assert.DoesNotContain(hero.Zone.Data.EventMissions, mission =>
            mission.Kind != EMIssionType.MI_TYPE_GUILD
                && mission.Type != EQuestMissionType.QMT_LEVEL_UP
                && hero.Character.EventMissions.GetValueOrDefault(mission.Index)?.Count != mission.Count);
    }

    /// <summary>
    /// A mission finished in an earlier period but not collected is paid by mail as soon as the
    /// list is asked for, while the mission itself starts again at 0.
    /// </summary>
    [Fact]
    public void WhatYesterdayEarnedIsThePlayersAllTheSame()
    {
        const uint TenBeforeBreakfast = 1;
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        CGameTable.SMissionData row = hero.Zone.Data.Missions[TenBeforeBreakfast];
        hero.Character.Missions[row.Index] = new DoneGoal { Count = row.ContentsCount, Period = GoalRequests.Period(row) - 1 };
        long gold = hero.Purse[EPropertType.GOLD];
        // The second request finds the new period already begun and must not send another letter.
        for (int i = 0; i < 2; i++)
        {
            player.Send(Protocol.CS_MISSION_LIST_REQ, static msg => msg.Add((int)EMIssionType.MI_TYPE_NORMAL));
            CNetMsg list = player.Expect(Protocol.SC_MISSION_LIST_ACK, static msg => msg.GetInt() == (int)EMIssionType.MI_TYPE_NORMAL);
            list.GetInt();
            Assert.Equal(0, list.GetList<CNetData.CMissionData>().Find(mission => mission.m_nIdx == row.Index)!.m_nCnt);
        }
        Letter letter = Assert.Single(hero.Character.Letters!);
        // sent by mail, because gold without an explanation wasn't understood
        Assert.Equal(("post_left", gold), (letter.Memo, hero.Purse[EPropertType.GOLD]));
        Assert.True(letter.Ends > ServerClock.Now + Letter.Week); // otherwise it would be lost after an absence of a week
        player.Send(Protocol.CS_POST_BOX_RECEIVE_ALL_REQ);
        player.Expect(Protocol.SC_POST_BOX_RECEIVE_ALL_ACK);
        Assert.Equal(gold + row.ItemCount, hero.Purse[EPropertType.GOLD]); // only once
    }

    /// <summary>Every great creature counted for an achievement that belongs to one of them.</summary>
    [Theory]
    [InlineData(1002, 1)]
    [InlineData(1007, 0)] // another great creature
    public void TheTollIsPaidToOldToll(uint beast, int paid)
    {
        const uint PaidTheToll = 6;
        using var player = new LocalWorldPlayer(_world).Enter();
        _world.World.Get<GoalRequests>().Done(player.Hero, EQuestMissionType.QMT_KILL, beast, 1);
        Assert.Equal(paid, GoalRequests.Record(player.Hero, player.Hero.Zone.Data.Achievements[PaidTheToll]).m_nCnt);
    }

    /// <summary>
    /// A success in between sets the count back to 0. The last five failures therefore give 5;
    /// without the reset it would be 9.
    /// </summary>
    [Fact]
    public void FailuresCountInARow()
    {
        const uint JustOnceMore = 8;
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal((1, 4, 0, 5),
            (After(1, EQuestMissionType.QMT_ENCHANT_ITEM_FAIL), After(3, EQuestMissionType.QMT_ENCHANT_ITEM_FAIL),
                After(1, EQuestMissionType.QMT_ENCHANT_ITEM_SUCC), After(5, EQuestMissionType.QMT_ENCHANT_ITEM_FAIL)));

        // Reports the result and returns the count that the player is told. The calls depend on
        // their order, which the tuple keeps from left to right.
        long After(int times, EQuestMissionType result)
        {
            _world.World.Get<GoalRequests>().Done(player.Hero, result, 0, times);
            CNetMsg told = player.Expect(Protocol.SC_ACHIEVE_CHANGE_ACK);
            told.GetUint();
            CNetData.CAcheiveData goal = told.Get<CNetData.CAcheiveData>();
            Assert.Equal(JustOnceMore, goal.m_nIdx);
            return goal.m_nCnt;
        }
    }

    /// <summary>
    /// The last mission is complete when all others of its kind are, and here the one still open is
    /// reached by a new level instead of a deed.
    /// </summary>
    [Fact]
    public void TheLastBootsAreForAllOthersAndALevelIsOneOfThem()
    {
        const uint Last = 1107;
        using var world = new TestWorld();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = player.Hero;
        // Written straight into the records, so nothing checks the last mission yet. It has to be
        // noticed when the level rises.
        foreach (EventMission mission in hero.Zone.Data.EventMissions.Where(static mission =>
            mission is { Kind: EMIssionType.MI_TYPE_NOVICE, StandsForAll: false, Type: not EQuestMissionType.QMT_LEVEL_UP }))
        {
            hero.Character.EventMissions[mission.Index] = new DoneGoal { Count = mission.Count };
        }
        hero.Earn(hero.Zone.Data.Level(hero.Character.Class, 2).Exp, 0, ExpMoneyAddType.ET_QUEST_REWARD);
        CNetMsg told = player.Expect(Protocol.SC_MISSION_CHANGE_ACK, static msg => msg.Get<CNetData.CMissionData>().m_nIdx == Last);
        Assert.Equal((int)EQuestState.QS_COMPLETE, told.Get<CNetData.CMissionData>().m_nState);
    }

    /// <summary>
    /// A request with 1 stands for failure and one with 0 for a solved puzzle. The first solved one
    /// brings 20 souls, the next 5.
    /// </summary>
    [Fact]
    public void OnlySolvedPuzzlesBringSouls()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        int before = player.Me.m_nNormalSoul;
        foreach (int souls in (int[])[20, 5])
        {
            player.Send(Protocol.CS_USER_CAPTCHA_REWARD_REQ, static msg => msg.Add(1)); // too many mistakes get no answer
            player.Send(Protocol.CS_USER_CAPTCHA_REWARD_REQ, static msg => msg.Add(0));
            Assert.Equal(0, player.Expect(Protocol.SC_USER_CAPTCHA_REWARD_ACK).GetInt());
            CNetMsg told = player.Seen.Last(static msg => msg.MsgID == Protocol.SC_PLAYER_NORMAL_SOUL_INFO_NOTI);
            told.GetInt();
            // The message holds the souls before and after, read in this order: with 100 and 120
            // the sum is -100 + 120 = 20.
            Assert.Equal(souls, -told.GetInt() + told.GetInt());
        }
        player.Arrive(player.Me.m_nMapID); // sends the requests again, as after a lost connection
        // Shows that the server has kept both rewards, 20 + 5, and didn't only announce them.
        Assert.Equal(before + 25, player.Me.m_nNormalSoul);
    }
}

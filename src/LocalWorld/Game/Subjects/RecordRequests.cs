/*
 * Keeps each character's list of fights with other players and what can follow from them: taunts,
 * a journey to the opponent, a request for revenge to the guild, loot, and a weekly ranking. Of is
 * the centre: it joins the stored state of a fight with a row that describes it, taken from a
 * table for invented fights and built on the spot for fights that took place here. Fell adds new
 * fights through Remember. The requests look a fight up by its key, check with Answerable whether
 * it can still be reacted to, take the price, and then mark the state, which is the character's
 * own record.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Fights with other players: the results, revenge, taunts and loot.</summary>
internal sealed partial class RecordRequests(World world) : Requests(world)
{
    private const int Hour = 3600;
    /// <summary>
    /// A day. It limits how long a player can react to a fight, and how long a request to the guild
    /// stays open.
    /// </summary>
    private const int AnswersFor = 24 * Hour;
    /// <summary>
    /// Taunts are numbered from 1 to 5.
    /// </summary>
    private const int Lines = 5;
    private const int PointsEach = 10;
    private const int HoursAWeek = 7 * 24;
    /// <summary>
    /// Length of a character's list; Remember drops what lies beyond it.
    /// </summary>
    private const int Remembered = 50;
    private const int Loot = 10;

    /// <summary>The time at which the ranking starts again.</summary>
    private static long Reset => ServerClock.Now + Purchases.SecondsLeftThisWeek;

    private GameData Data => World.Data!;

    /// <summary>The fights of a character, the newest first.</summary>
    private List<(Fight State, FightRow Row)> Of(Character character)
    {
        // The list is filled at first use with as many invented fights as the character's data
        // says. Their keys are places in the table counted from 1, and their times are set back
        // from now by the hours in the row.
        character.Fights ??= [.. Data.Fights
            .Take((int)Data.Written(character, "Fights", 0))
            .Select(static (row, place) => new Fight { Key = place + 1, At = ServerClock.Now - row.Hours * Hour })];
        // A class other than 0 marks a fight that took place here; its row is built now and is
        // hidden if the opponent can't be found any more. The others point into the table by key,
        // key 3 to row 2, and are left out if the table is too short for them.
        return [.. character.Fights.Where(fight => fight.Class != 0 || fight.Key <= Data.Fights.Count)
            .Select(fight => (fight, fight.Class != 0
                ? new FightRow(fight.Other, fight.Won, 0, Hidden: World.Get<Acquaintances>().Find(fight.Other) == null, [], 0, 0)
                : Data.Fights[(int)fight.Key - 1]))];
    }

    /// <summary>
    /// Counts the victories whose loot is still waiting.
    /// </summary>
    public override void Greet(Hero hero) => Remind(hero, Loot, Booty(hero).Count);

    /// <summary>Records a fight, also in wars.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        // Class 0 means neither player nor rival, so falls in fights with creatures aren't
        // recorded, and neither is a fall by one's own hand.
        if (by != target && ClassOf(by) != 0 && ClassOf(target) != 0)
        {
            // Each side gets its own record. The cast gives null for a rival, for whom Remember
            // does nothing.
            Remember(by as Hero, target, won: true);
            Remember(target as Hero, by, won: false);
            if (by is Hero winner && target is Hero loser)
            {
                World.Get<BountyRequests>().Catch(winner, loser);
            }
        }
    }

    /// <summary>
    /// Creatures and other fighters have class 0, which Fell takes as a sign to ignore the fight.
    /// </summary>
    private static byte ClassOf(Fighter who) => who switch { Hero hero => hero.Character.Class, Rival rival => rival.Class, _ => 0 };

    private void Remember(Hero? hero, Fighter other, bool won)
    {
        if (hero != null)
        {
            _ = Of(hero.Character); // reads the invented fights first, so that they have the lower numbers
            List<Fight> fights = hero.Character.Fights!;
            // The new key lies above the size of the table and above the keys in the list, so it
            // can't be mistaken for an invented fight. With 12 rows and a highest key of 15 it is
            // 16; with an empty list it is 13.
            long key = Math.Max(Data.Fights.Count, fights.Select(static fight => fight.Key).DefaultIfEmpty().Max()) + 1;
            // Goes to the front, as the newest. The opponent's id is kept only for a Hero with
            // Number 0, otherwise it is 0; the class is kept in both cases. Looted is set from the
            // start because such a fight has no loot to collect.
            fights.Insert(0, new Fight
            {
                Key = key, At = ServerClock.Now, Class = ClassOf(other), Other = other is Hero { Number: 0 } ? other.Id : 0,
                Map = hero.Zone.Map.Id, Won = won, Looted = true,
                Wanted = won || other is not Hero ? (byte)0 : World.Get<BountyRequests>().GradeOf(hero.Id),
            });
            // Cuts the end of the list: with 51 fights it removes one from position 50, with 20 it
            // removes none from position 20, which is a valid call.
            fights.RemoveRange(Math.Min(Remembered, fights.Count), Math.Max(0, fights.Count - Remembered));
        }
    }

    /// <summary>A fight that the player can still react to: lost, or won if asked for, in the last hours and against a known opponent.</summary>
    public (Fight State, FightRow Row)? Answerable(Hero hero, long key, bool won = false) =>
        Of(hero.Character)
            .Where(fight =>
                fight.State.Key == key
                    && fight.Row.Won == won
                    && !fight.Row.Hidden
                    && fight.State.Wanted == 0
                    && fight.State.At + AnswersFor > ServerClock.Now)
            .Cast<(Fight, FightRow)?>().FirstOrDefault();

    [Request(Protocol.CS_PLAYER_MY_PK_LOG_REQ)]
    private void List(Hero hero)
    {
        List<(Fight State, FightRow Row)> fights = Of(hero.Character);
        List<CNetData.CPKLogInfo> pKLogs = [];
        foreach ((Fight state, FightRow row) in fights)
        {
            (Somebody other, Guild? guild) = Other(state, row);
            // The player id is that of the reader, not of the opponent. The name is blanked here
            // too, because Other still returns the real person for a hidden fight from the table.
            pKLogs.Add(new CNetData.CPKLogInfo
            {
                lPkLogKey = state.Key,
                nType = Type(row),
                lTime = state.At,
                nZoneIndex = Place(state, other),
                eShowPlayerInfo = Shown(row),
                nPlayerUID = (int)hero.Id,
                PlayerName = row.Hidden ? "" : other.Name,
                nKilledPlayerClass = other.Class,
                nKilledPlayerGuildUID = (int)(guild?.Uid ?? 0),
                nKilledPlayerGuildMark = guild?.Mark ?? 0,
                strGuildName = guild?.Name ?? "",
            });
        }
        hero.Send(Answers.SC_PLAYER_MY_PK_LOG_ACK(0, pKLogs));
    }

    [Request(Protocol.CS_PLAYER_PK_LOG_DETAIL_REQ)]
    private void Show(Hero hero, int unused, long key)
    {
        // Find returns a pair of nulls if no fight has this key, and the pattern then fails.
        if (Of(hero.Character).Find(fight => fight.State.Key == key) is not { State: { } state, Row: { } row })
        {
            // the fight was removed from the list by newer ones
            hero.Send(Answers.SC_PLAYER_PK_LOG_DETAIL_ACK(new CNetData.CBattleRecordDetailInfo()));
            return;
        }
        (Somebody other, Guild? guild) = Other(state, row);
        // A journey that was paid for but not completed is reported as not yet made, so that the
        // player can ask for it again; GoThere then charges nothing.
        var record = new CNetData.CBattleRecordDetailInfo
        {
            nPlayerUID = (int)hero.Id,
            lPKLogKey = key,
            byType = Type(row),
            lTime = state.At,
            nZoneIndex = Place(state, other),
            nOtherPlayerUID = row.Hidden ? 0 : (int)other.Uid,
            strName = row.Hidden ? "" : other.Name,
            nClass = other.Class,
            nGuildUID = (int)(guild?.Uid ?? 0),
            nGuildMark = guild?.Mark ?? 0,
            strGuildName = guild?.Name ?? "",
            nProvoke = state.Taunted ? 1 : 0,
            nDeadWantedGrade = state.Wanted,
            nMovePKMap = IsOnTheWay(hero, state, row) ? 0 : state.Revenge,
            nWanted = hero.Character.Bounties.Count(bounty => bounty.Fight == key),
            tExpireTime = state.At + AnswersFor,
            fDecPercent = row.Won || state.Class != 0 ? 0 : 1.5f,
            eShowPlayerInfo = Shown(row),
            nTodayRegisteredRequestCnt = (byte)Asked(hero),
            nTodayRegisteredRequestMaxCnt = GuildRelationRequests.RevengesEach,
            byWantdReqTodayCount = (byte)BountyRequests.Today(hero),
            byWantedReqMaxCnt = (byte)Data.Wanted.DayAddMax,
        };
        // Only a lost fight lists its things here; those of a victory are told with the loot.
        record.listItemData.AddRange(row.Won ? [] : Entries(row.Things));
        hero.Send(Answers.SC_PLAYER_PK_LOG_DETAIL_ACK(record));
    }

    /// <summary>Pays for a taunt. The client itself sends the whisper.</summary>
    [Request(Protocol.CS_PLAYER_PK_PROVOKE_BY_LOG_REQ)]
    private void Taunt(Hero hero, int unused, long key, int line)
    {
        (Fight State, FightRow Row)? fight = Answerable(hero, key, won: true);
        int price = Data.Wanted.Battle_Mockery_Message_Gold;
        // Checked from top to bottom, with the payment last, so that a refused taunt costs
        // nothing. The second check also catches a missing fight, which makes the later use of its
        // value valid.
        Protocol.ErrorCode result = line is < 1 or > Lines ? ERR_WRONG_PARAMETER
            : fight is not { State.Taunted: false } ? ERR_TIME_EXPIRED
            : World.Get<Acquaintances>().Present(fight.Value.Row.Other) == null ? ERR_NO_PLAYER // absent players wouldn't read it
            : hero.Pay(EPropertType.GOLD, price);
        // Looked up even if the taunt is refused, so that the answer can name the opponent; it
        // stays null if there is no such fight.
        Somebody? other = fight is { } found ? Other(found.State, found.Row).Other : null;
        if (result == ERR_SUCCESS)
        {
            // One taunt per fight: the next request fails the check above.
            fight!.Value.State.Taunted = true;
        }
        CNetMsg answer = Answers.SC_PLAYER_PK_PROVOKE_BY_LOG_ACK(new CNetData.CProvokeLogData
        {
            nPlayerUID = (int)hero.Id, lPKLogKey = key, nMsgType = line,
            nRet = result, strName = other?.Name ?? "", nTargetPlayerUID = (int)(other?.Uid ?? 0),
        });
        hero.Send(answer);
        if (result == ERR_SUCCESS)
        {
            // The opponent gets the same message as the player who taunts.
            other?.Player?.Send(answer);
        }
    }

    /// <summary>Lets a player travel to their opponent, for revenge.</summary>
    [Request(Protocol.CS_PLAYER_PK_MOVEMAP_REQ)]
    private void GoThere(Hero hero, int unused, long key)
    {
        (Fight State, FightRow Row)? fight = Answerable(hero, key);
        Fighter? other = fight is { } found ? World.Get<Acquaintances>().Present(found.Row.Other) : null;
        // True for a repeated request: the revenge is marked, the ticket hasn't run out, and the
        // opponent is in another zone on the map for which the ticket was given.
        bool paid = fight is { } begun && IsOnTheWay(hero, begun.State, begun.Row);
        int price = paid ? 0 : Data.Wanted.Battle_Teleport_cash;
        // A repeated request skips the checks and pays 0. In both cases the opponent is present on
        // success: MaySeek refuses null, and IsOnTheWay is only true if they were found.
        Protocol.ErrorCode result = !paid && fight is not { State.Revenge: 0 } ? ERR_TIME_EXPIRED
            : !paid && MaySeek(hero, other) is not ERR_SUCCESS and var refusal ? refusal
            : hero.Pay(EPropertType.DIA, price);
        CNetMsg answer = Answers.SC_PLAYER_PK_MOVEMAP_ACK(0, key, result);
        if (result == ERR_SUCCESS)
        {
            // 1 stands for the player's own journey and 2 for a request to the guild. Both need 0,
            // so a fight allows only one of them.
            fight!.Value.State.Revenge = 1;
            // Must come before the answer is sent, because it appends the map and the place to it.
            // A refusal goes out without them.
            Lead(hero, other!, answer);
        }
        hero.Send(answer);
    }

    /// <summary>Whether a player may travel to an opponent. It is refused if they couldn't fight there.</summary>
    public Protocol.ErrorCode MaySeek(Hero hero, Fighter? other) =>
        !hero.IsAlive ? ERR_NO_HP
        : other == null ? ERR_NO_PLAYER
        : !World.Get<FightRequests>().CanBeFought(hero, other) ? ERR_NOT_POSSIBLE_MOVE
        : WarpRequests.MayGo(hero, other.Zone.Map.Id);

    /// <summary>Brings a player to their opponent: directly if both are on the same map, otherwise the player may travel to the other map.</summary>
    public static void Lead(Hero hero, Fighter other, CNetMsg answer)
    {
        Vector3 place = ZoneRequests.Beside(hero, other.Zone, other.Position);
        // Compares the zones themselves, so two zones with the same map still count as different
        // places.
        if (hero.Zone == other.Zone)
        {
            UseRequests.Teleport(hero, place);
        }
        else
        {
            hero.OpenWay(other.Zone.Map.Id);
        }
        answer.Add(other.Zone.Map.Id);
        answer.Add(ZoneRequests.CopyOf(other.Zone.Map.Id));
        answer.Add(place);
    }

    /// <summary>Whether the player has paid for this journey a moment ago and is still here, because the answer was lost.</summary>
    private bool IsOnTheWay(Hero hero, Fight state, FightRow row) => state.Revenge == 1 && hero.Ticket.Until >= ServerClock.Now
        && World.Get<Acquaintances>().Present(row.Other) is { Zone: var there } && there != hero.Zone && there.Map.Id == hero.Ticket.Map;

    [Request(Protocol.CS_GUILD_REVENGE_REQUEST_REQ)]
    private void AskGuild(Hero hero, long key)
    {
        (Fight State, FightRow Row)? fight = Answerable(hero, key);
        // The price depends on how many requests of this player are still open. Without a guild
        // that number is 0, so this works before the guild is checked.
        int price = Data.Wanted.GetCurrentGuildWantedPay(Asked(hero));
        // The guild is checked first because the later conditions use it, and the payment comes
        // last, so that a refusal costs nothing.
        Protocol.ErrorCode result = hero.Guild == null ? ERR_NO_GUILD_MEMBER
            : fight is not { State.Revenge: 0 } ? ERR_TIME_EXPIRED
            : hero.Guild.Find(fight.Value.Row.Other) != null ? ERR_NOT_POSSIBLE_MOVE // the guild wouldn't fight its own member
            : Asked(hero) >= GuildRelationRequests.RevengesEach ? ERR_OVER_COUNT_OF_REVENGE_REQ_TODAY
            : hero.Pay(EPropertType.DIA, price);
        if (result == ERR_SUCCESS)
        {
            fight!.Value.State.Revenge = 2;
            List<GuildGrudge> grudges = hero.Guild!.Grudges;
            // One above the highest key in the guild's list, or 1 if the list is empty.
            long next = grudges.Select(static grudge => grudge.Key).DefaultIfEmpty().Max() + 1;
            grudges.Add(new GuildGrudge(next, fight.Value.Row.Other, hero.Id, ServerClock.Now + AnswersFor));
        }
        hero.Send(Answers.SC_GUILD_REVENGE_REQUEST_ACK(0, result));
    }

    [Request(Protocol.CS_PLAYER_PK_BOOTY_LIST_REQ)]
    private void ListBooty(Hero hero) => TellBooty(hero, Answers.SC_PLAYER_PK_BOOTY_LIST_ACK, Booty(hero));

    /// <summary>Gives the player the loot of their victories. What doesn't fit into the bag comes by mail.</summary>
    [Request(Protocol.CS_PLAYER_PK_BOOTY_GET_REQ)]
    private void TakeBooty(Hero hero)
    {
        // Collected before the fights are marked, because Booty only finds those that aren't. The
        // same list then serves for the delivery and the answer.
        List<(Fight State, FightRow Row)> taken = Booty(hero);
        taken.ForEach(static fight => fight.State.Looted = true);
        taken.SelectMany(static fight => fight.Row.Things).ToList().ForEach(hero.Bag.Deliver);
        hero.Purse.Add(EPropertType.GOLD, taken.Sum(static fight => fight.Row.Gold));
        hero.Purse.Add(EPropertType.DIA, taken.Sum(static fight => fight.Row.Diamonds));
        TellBooty(hero, Answers.SC_PLAYER_PK_BOOTY_GET_ACK, taken);
    }

    /// <summary>Sends the player's rank on a new day, because the ranking starts again on Mondays. The client then asks for the others.</summary>
    public override void Wake(Hero hero) => TellRank(hero);

    [Request(Protocol.CS_PLAYER_MY_PK_RANK_REQ)]
    private void TellRank(Hero hero)
    {
        // Null for a player without a fight this week, who is then sent zeros for place, points
        // and results.
        CNetData.CPkRankInfo? me = Ranking().Find(rank => rank.nPlayerUID == (int)hero.Id);
        hero.Send(Answers.SC_PLAYER_MY_PK_RANK_ACK(new CNetData.CPkMyRankInfo
        {
            lResetTime = Reset, lRefreshTime = RankingRequests.Refresh, nPlayerUID = (int)hero.Id, nRank = me?.nRank ?? 0,
            nPKPoint = me?.nPKPoint ?? 0, nWin = me?.nWin ?? 0, nLoss = me?.nLoss ?? 0,
        }));
    }

    [Request(Protocol.CS_PLAYER_PK_RANK_REQ)]
    private void Ranks(Hero hero)
    {
        List<CNetData.CPkRankInfo> ranks = Ranking();
        hero.Send(Answers.SC_PLAYER_PK_RANK_ACK(0, ranks));
    }

    /// <summary>
    /// 0 for a victory, 1 for a defeat.
    /// </summary>
    private static byte Type(FightRow row) => (byte)(row.Won ? 0 : 1);
    private static CNetData.E_ShowPlayerInfo Shown(FightRow row) =>
        row.Hidden ? CNetData.E_ShowPlayerInfo.e_Hide : CNetData.E_ShowPlayerInfo.e_Show;
    /// <summary>
    /// Invented fights have no map of their own, so the neighbour's map is used, and map 4 if there
    /// is none either.
    /// </summary>
    private static int Place(Fight fight, Somebody other) =>
        (int)(fight.Map != 0 ? fight.Map : other.Neighbour is { Map: not 0 and var map } ? map : 4);
    /// <summary>
    /// Counts the requests of this player in the guild's list that are still open; players without
    /// a guild have 0.
    /// </summary>
    private static int Asked(Hero hero) =>
        hero.Guild?.Grudges.Count(grudge => grudge.Asks == hero.Id && grudge.IsOpen(ServerClock.Now)) ?? 0;

    /// <summary>
    /// The ids only number the things within one list, from 1; they aren't the ids of items in a
    /// bag.
    /// </summary>
    private static IEnumerable<CNetData.CItemData> Entries(IEnumerable<Goods> things) =>
        things.Select(static (goods, place) => new CNetData.CItemData
        {
            m_item_uid = (ulong)place + 1,
            m_item_index = goods.Index,
            m_cCnt = (short)goods.Count,
            m_cPower = (short)goods.Enchant,
        });

    /// <summary>The opponent of a fight, and their guild. Both are left out if the name was hidden.</summary>
    private (Somebody Other, Guild? Guild) Other(Fight fight, FightRow row)
    {
        // For a hidden fight that took place here, only the class is known. In the other cases the
        // person must exist: Of has already looked them up for fights here, and a row of the table
        // has to name somebody who can be found.
        Somebody other = fight.Class != 0 && row.Hidden
            ? new Somebody(0, "", fight.Class, 0, null, null, 0)
            : World.Get<Acquaintances>().Find(row.Other)!;
        return (other, row.Hidden ? null : World.Guilds.Of(row.Other));
    }

    private List<(Fight State, FightRow Row)> Booty(Hero hero) =>
        Of(hero.Character).FindAll(static fight => fight is { Row.Won: true, State.Looted: false });

    private static void TellBooty(Hero hero, Func<int, int, int, List<CNetData.CItemData>, CNetMsg> say,
        List<(Fight State, FightRow Row)> fights)
    {
        // The things of all fights become one list, numbered through, while gold and diamonds are
        // sent as sums.
        CNetData.CItemData[] things = [.. Entries(fights.SelectMany(static fight => fight.Row.Things))];
        int gold = fights.Sum(static fight => fight.Row.Gold);
        int diamonds = fights.Sum(static fight => fight.Row.Diamonds);
        hero.Send(say((int)hero.Id, gold, diamonds, [.. things]));
    }

    /// <summary>Place in the ranking; 0 before the first fight.</summary>
    public int PlaceOf(Hero hero) => Ranking().Find(rank => rank.nPlayerUID == (int)hero.Id)?.nRank ?? 0;

    /// <summary>This week's ranking. Neighbours win more fights with each hour, depending on their level. Players appear after their first fight.</summary>
    private List<CNetData.CPkRankInfo> Ranking()
    {
        // The start of the running week, 168 hours before the next reset.
        long began = Reset - HoursAWeek * Hour;
        // Counts up to the next full hour, so the neighbours' results stay the same between two
        // updates: 30 hours and 10 minutes into the week it is 31.
        int hours = (int)(RankingRequests.Refresh - began) / Hour;
        // Multiplied before dividing, because whole numbers would otherwise give 0 until the week
        // is over. Level 42 after 84 hours has 42 * 84 / 168 = 21, which makes 22 victories and 7
        // defeats.
        IEnumerable<CNetData.CPkRankInfo> neighbours = Data.Neighbours.Select(row =>
            Rank(row.Uid, row.Name, row.Class, 1 + row.Level * hours / HoursAWeek, row.Level * hours / HoursAWeek / 3));
        // Includes characters who aren't signed in. Their invented fights count too if they fall
        // into this week.
        IEnumerable<CNetData.CPkRankInfo> players = World.Accounts.Accounts.SelectMany(static account => account.Characters)
            .Select(character => (Who: character, Fights: Of(character).FindAll(fight => fight.State.At >= began)))
            .Where(static player => player.Fights.Count > 0)
            .Select(player =>
            {
                int won = player.Fights.Count(static fight => fight.Row.Won);
                return Rank(player.Who.Uid, player.Who.Name, player.Who.Class, won, player.Fights.Count - won);
            });
        // The sort keeps the order of equal points, so neighbours stand before players with the
        // same number. Equal points still get different places.
        List<CNetData.CPkRankInfo> ranking = [.. neighbours.Concat(players).OrderByDescending(static rank => rank.nPKPoint)];
        ranking.ForEach(rank => rank.nRank = ranking.IndexOf(rank) + 1);
        return ranking;
    }

    /// <summary>
    /// Only victories give points, 10 each; defeats are shown but take none away.
    /// </summary>
    private CNetData.CPkRankInfo Rank(uint uid, string name, byte playerClass, int wins, int losses)
    {
        Guild? guild = World.Guilds.Of(uid);
        return new CNetData.CPkRankInfo
        {
            nPlayerUID = (int)uid, PlayerName = name, nClass = playerClass, nPKPoint = wins * PointsEach,
            nWin = wins, nLoss = losses, nGuildMark = guild?.Mark ?? 0, GuildName = guild?.Name ?? "",
        };
    }
}

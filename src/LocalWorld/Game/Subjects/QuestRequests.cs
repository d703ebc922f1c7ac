namespace Tiv.LocalWorld.Game;

/// <summary>Quests: offers, progress and rewards.</summary>
internal sealed partial class QuestRequests(World world) : Requests(world)
{
    private const float Earshot = 20;
    private const int Ahead = 3;
    private const int LevelsAhead = 3;
    private const int Draughts = 10;

    /// <summary>From this level on, side quests come in the course of a level. Before it, the story fills most of the time.</summary>
    private const int FirstSpreadLevel = 10;

    /// <summary>
    /// Seconds that a player has to spend on a map for a quest. Characters who follow quests automatically leave as soon as they
    /// are done, and the player should have seen something.
    /// </summary>
    private const double Visit = 10;

    /// <summary>Seconds between checks for quest items that were sold or thrown away.</summary>
    private const double Search = 20;

    private double _searches = Search;

    /// <summary>A creature for the quest that teaches to drink potions. Players with full health can't drink one, so it hits them once.</summary>
    private const uint UmbrellaCarp = 1023;

    /// <summary>Seconds until the carp attacks, until its attack hits, and until it leaves.</summary>
    private const double ComesFor = 0.8, Swings = 0.55, LeavesAfter = 4;
    private const float CarpsDistance = 1.5f;

    /// <summary>If a player falls within this distance of a quest's creature, the fall counts as part of the quest, because others around it attack, too.</summary>
    private const float RoundIt = 15;

    /// <summary>Players to whom a carp is on its way.</summary>
    private readonly Dictionary<Hero, Monster> _carps = [];

    [Request(Protocol.CS_QUEST_ING_LIST_REQ)]
    public void TellAll(Hero hero)
    {
        Offer(hero, tell: false);
        CatchUp(hero);
        foreach (var done in hero.Character.Quests
            .Where(static quest => quest.State == EQuestState.QS_DONE)
            .GroupBy(quest => hero.Zone.Data.Quests.GetValueOrDefault(quest.Index).QuestType))
        {
            hero.Send(Answers.SC_QUEST_COMPL_LIST_ACK((int)done.Key, [.. done.Select(quest => quest.Index)]));
        }
        List<Quest> open = hero.Character.Quests.FindAll(static quest => quest.State != EQuestState.QS_DONE);
        hero.Send(Answers.SC_QUEST_ING_LIST_ACK(0, open.ConvertAll(Record)));
    }

    /// <summary>For tests: gives a player a quest. It replaces the present one of the same type, and all earlier ones count as done.</summary>
    public static void Put(Hero hero, uint index)
    {
        Dictionary<uint, CGameTable.SQuestData> rows = hero.Zone.Data.Quests;
        if (!rows.ContainsKey(index))
        {
            return;
        }
        List<Quest> quests = hero.Character.Quests;
        quests.RemoveAll(quest =>
            quest.Index == index
                || (quest.State != EQuestState.QS_DONE && rows.GetValueOrDefault(quest.Index).QuestType == rows[index].QuestType));
        for (List<uint>? before = rows[index].ListPre_Id;
            before is [not 0 and var earlier, ..] && rows.GetValueOrDefault(earlier).QuestType == rows[index].QuestType;
            before = rows[earlier].ListPre_Id)
        {
            quests.RemoveAll(quest => quest.Index == earlier);
            quests.Add(new Quest { Index = earlier, State = EQuestState.QS_DONE });
        }
        quests.Add(new Quest { Index = index });
        hero.Send(rows[index].QuestType == EQuestType.QT_MAIN
            ? Answers.SC_QUEST_ADD_ACK(0, Record(quests[^1]))
            : Answers.SC_QUEST_NEW_ACK(0, Record(quests[^1])));
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed != EQuestMissionType.QMT_ENTER_SCENE)
        {
            Count(hero, deed, which, count);
            return;
        }
        Zone zone = hero.Zone;
        zone.After(Visit, () =>
        {
            if (hero.Zone == zone && hero.IsInField)
            {
                Count(hero, deed, which, count);
                CatchUp(hero);
            }
        });
    }

    private static void Count(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        foreach (Quest quest in hero.Character.Quests)
        {
            CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
            uint meant = deed == EQuestMissionType.QMT_ITEM_USE && IsAlike(hero.Zone.Data, which, row.Mission_Clear_Id)
                ? row.Mission_Clear_Id
                : which;
            if (quest.State == EQuestState.QS_ING && Counts(row, deed, meant))
            {
                Advance(hero, quest, row, count);
            }
        }
    }

    /// <summary>Whether an item counts for a quest that asks for another one. For example, a stronger potion does.</summary>
    private static bool IsAlike(GameData data, uint used, uint wanted) =>
        data.Items.GetValueOrDefault(used) is { } thing && thing.ItemSubType == data.Items.GetValueOrDefault(wanted)?.ItemSubType;

    [Request(Protocol.CS_QUEST_ING_REQ)]
    private void Accept(Hero hero, uint index)
    {
        Quest? quest = Find(hero, index, EQuestState.QS_NEW);
        if (quest != null)
        {
            quest.State = EQuestState.QS_ING;
        }
        hero.Send(Answers.SC_QUEST_ING_ACK(0, quest != null ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_QUEST, index));
        if (quest != null)
        {
            CatchUp(hero, quest);
        }
    }

    private static void CatchUp(Hero hero) => Running(hero).ForEach(quest => CatchUp(hero, quest));

    private static List<Quest> Running(Hero hero) => hero.Character.Quests.FindAll(static quest => quest.State == EQuestState.QS_ING);

    /// <summary>Counts what the player did before the quest began.</summary>
    private static void CatchUp(Hero hero, Quest quest)
    {
        CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
        int more = Mission.Of(row).HowFar(hero, row) - quest.Count;
        if (IsClosed(hero, row))
        {
            Advance(hero, quest, row, Goal(row));
        }
        else if (more > 0 || quest.Count >= Goal(row)) // the goal may have been higher in an older version, or for another class
        {
            Advance(hero, quest, row, Math.Max(1, more));
        }
        else
        {
            FindAgain(hero, quest);
        }
    }

    /// <summary>Replaces items that the quest needs and the player has sold or thrown away: the one to use, and the rewards of the quest before.</summary>
    private static void FindAgain(Hero hero, Quest quest)
    {
        CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
        if (!Mission.Of(row).Lacks(hero, row))
        {
            return;
        }
        IEnumerable<Goods> things =
            row.Mission_Type == EQuestMissionType.QMT_ITEM_USE ? [new Goods(row.Mission_Clear_Id, row.Mission_Clear_Count)]
            : Rewards(hero, row.ListPre_Id?.FirstOrDefault() ?? 0).Select(static item => new Goods(item.ItemIndex, item.ItemCount));
        bool Lacks(Goods thing) =>
            !hero.Character.Bag.Exists(owned => owned.Index == thing.Index)
                && hero.Character.Letters?.Exists(letter =>
                    letter.Kind == CNetData.EPostAttachType.PAT_ITEM && letter.Value == thing.Index) != true;
        foreach (Goods thing in things.Where(Lacks))
        {
            hero.Bag.Deliver(thing);
        }
    }

    /// <summary>Whether an item is the reward of a quest that is open, or will be within a few levels.</summary>
    public static bool PaysSoon(Hero hero, uint thing) =>
        hero.Zone.Data.Quests.Values.Any(row =>
            row.Level_Min <= hero.Character.Level + LevelsAhead
                && row.RewardItem?.Exists(item => item.ItemIndex == thing) == true
                && Find(hero, row.Index, EQuestState.QS_DONE) == null);

    /// <summary>Whether a quest of the player asks for this creature.</summary>
    public static bool Seeks(Hero hero, uint creature) =>
        hero.Character.Quests.Exists(quest =>
            quest.State == EQuestState.QS_ING
                && hero.Zone.Data.Quests.GetValueOrDefault(quest.Index) is { Mission_Type: EQuestMissionType.QMT_KILL } row
                && row.Mission_Clear_Id == creature);

    /// <summary>Gives potions to a player who has none left and fell in a fight for a quest. Otherwise they would fall again.</summary>
    public static void Comfort(Hero hero, uint creature)
    {
        uint[] draughts = hero.Zone.Data.Config.HP_POTION_AUTO_INDEX;
        bool sought = Seeks(hero, creature)
            || hero.Zone.Entities.OfType<Monster>().Any(near => near.DistanceTo(hero) < RoundIt && Seeks(hero, near.Row));
        if (sought && !hero.Character.Bag.Exists(thing => draughts.Contains(thing.Index)))
        {
            hero.Bag.Deliver(new Goods(draughts[0], Draughts));
        }
    }

    /// <summary>
    /// Whether a player sees a character at this place. Each character is in one place only: where a quest leads to them, else
    /// with a group to which a quest leads, else at home. But those who trade are at home for whoever comes from another map.
    /// </summary>
    public static bool Meets(Hero hero, Placement person)
    {
        if ((person.Since != 0 && !Has(person.Since, EQuestState.QS_COMPLETE)) || (person.Until != 0 && Has(person.Until, EQuestState.QS_ING)))
        {
            return false;
        }
        (FieldMap Map, Placement Whom)[] ways = [.. Ways(hero).Where(way => person.Store == 0 || way.Map.Id == hero.Zone.Map.Id)];
        if (Array.Exists(ways, way => way.Whom.Row == person.Row))
        {
            return Array.Exists(ways, way => way.Whom.Index == person.Index);
        }
        IEnumerable<Placement> company = ways.SelectMany(static way => way.Map.CompanyOf(way.Whom));
        return person.Visits == 0 ? !company.Any(other => other.Row == person.Row) : company.Any(other => other.Index == person.Index);

        bool Has(uint quest, EQuestState state) => hero.Character.Quests.Exists(other => other.Index == quest && other.State >= state);
    }

    /// <summary>Whether a finished quest sends the player to this character at another place. Then the character doesn't stay here.</summary>
    public static bool WaitsElsewhere(Hero hero, Placement person) =>
        hero.Character.Quests.Exists(quest =>
            quest.State == EQuestState.QS_COMPLETE
                && hero.Zone.Data.Quests.GetValueOrDefault(quest.Index) is var row
                && row.End_Id != person.Index
                && hero.Zone.Data.Field(row.End_Map_Id)?.People
                    .Exists(other => other.Index == row.End_Id && other.Row == person.Row) == true);

    /// <summary>The places to which the open quests lead, now and after their mission. If the mission is to talk to somebody, the end doesn't count yet.</summary>
    private static IEnumerable<(FieldMap Map, Placement Whom)> Ways(Hero hero)
    {
        foreach (Quest quest in hero.Character.Quests.Where(static quest => quest.State != EQuestState.QS_DONE))
        {
            CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
            (uint Map, uint Placement) task = (row.Mission_Map_Id, row.Mission_Batch_Id), end = (row.End_Map_Id, row.End_Id);
            (uint, uint)[] ways = quest.State switch
            {
                EQuestState.QS_NEW => [(row.Start_Map_Id, row.Start_Id)],
                EQuestState.QS_ING when row.Mission_Type == EQuestMissionType.QMT_TALK => [task],
                EQuestState.QS_ING => [task, end],
                _ => [end],
            };
            foreach ((uint map, uint placement) in ways)
            {
                if (hero.Zone.Data.Field(map) is { } field
                    && field.People.Concat(field.Objects).FirstOrDefault(one => one.Index == placement) is { } whom)
                {
                    yield return (field, whom);
                }
            }
        }
    }

    private static CGameTable.SQuestRewardItem[] Rewards(Hero hero, uint quest) =>
        [.. (hero.Zone.Data.Quests.GetValueOrDefault(quest).RewardItem ?? [])
            .Where(item => item.Player_Class == EPlayerClass.PC_COMMON || (int)item.Player_Class == hero.Character.Class)];

    public override void Tick(double seconds)
    {
        _searches -= seconds;
        bool searches = _searches <= 0;
        _searches = searches ? Search : _searches;
        foreach (Hero hero in World.Get<Field>().Present)
        {
            CountThings(hero);
            if (searches)
            {
                Running(hero).ForEach(quest => FindAgain(hero, quest));
                if (hero.Character.Quests.Exists(quest => WaitsForTomorrow(hero, quest)))
                {
                    Offer(hero, tell: true);
                }
            }
            if (NeedsCarp(hero) && _carps.GetValueOrDefault(hero)?.Zone != hero.Zone)
            {
                SendCarp(hero);
            }
        }
    }

    /// <summary>Whether a player needs the carp, because they shall drink a potion and have full health. The first time, it also comes if they have lost some.</summary>
    private static bool NeedsCarp(Hero hero) => Asks(hero, EQuestMissionType.QMT_ITEM_USE)
        && (hero.Health == hero.MaxHealth || (!hero.HasMetCarp && hero.Health > hero.MaxHealth / 2));

    /// <summary>Sends a carp. It attacks once and leaves. It has the player's level, because some players fight back.</summary>
    private void SendCarp(Hero hero)
    {
        Zone zone = hero.Zone;
        Vector3 beside = hero.Position + new Vector3(CarpsDistance, 0, 0);
        Vector3 place = zone.Map.Ground.IsOpen(beside) ? beside : hero.Position - new Vector3(CarpsDistance, 0, 0);
        Monster carp = zone.Spawn(new Herd(0, UmbrellaCarp, 0, [], hero.Level), place);
        _carps[hero] = carp;
        hero.HasMetCarp = true;
        carp.LookAt(hero.Position);
        zone.After(ComesFor, () =>
        {
            zone.Strike(carp, zone.Data.Monsters[UmbrellaCarp].Skill_Index[0], ESkillTableType.ST_MONSTER_SKILL, hero, [], 0, 0);
            zone.After(Swings, () =>
            {
                _carps.Remove(hero);
                if (hero.Zone == zone && hero.IsAlive)
                {
                    zone.Hurt(hero, hero.MaxHealth / 4);
                }
            });
            zone.After(Swings + LeavesAfter, () => zone.Remove(carp, EDisappearType.ED_Normal));
        });
    }

    /// <summary>Whether the quest's map is closed for the player until tomorrow, because they have used up its time.</summary>
    private static bool IsShut(Hero hero, in CGameTable.SQuestData row) =>
        row.Mission_Map_Id != hero.Zone.Map.Id && MapTimeRequests.IsUsedUp(hero, row.Mission_Map_Id);

    /// <summary>Whether a mission counts as done because its map is closed until tomorrow. That applies to the main story, and to visits.</summary>
    private static bool IsClosed(Hero hero, in CGameTable.SQuestData row) => row.Mission_Type == EQuestMissionType.QMT_ENTER_SCENE
        ? MapTimeRequests.IsUsedUp(hero, row.Mission_Clear_Id) || TowerRequests.HasClimbed(hero, row.Mission_Clear_Id)
        : row.QuestType == EQuestType.QT_MAIN && IsShut(hero, row);

    /// <summary>
    /// Whether a side quest on offer waits until tomorrow because its map is closed. Meanwhile, another quest is offered. An accepted
    /// one stays, with what is done of it.
    /// </summary>
    private static bool WaitsForTomorrow(Hero hero, Quest quest) => quest.State == EQuestState.QS_NEW
        && hero.Zone.Data.Quests.GetValueOrDefault(quest.Index) is { QuestType: not EQuestType.QT_MAIN } row && IsShut(hero, row);

    /// <summary>Updates missions that count items in the bag, also for quests that are only offered.</summary>
    private static void CountThings(Hero hero)
    {
        foreach (Quest quest in hero.Character.Quests.Where(static quest => quest.State is EQuestState.QS_NEW or EQuestState.QS_ING))
        {
            CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
            bool counts = Mission.Of(row).FollowsBag
                || (quest.State == EQuestState.QS_NEW && row.Mission_Type == EQuestMissionType.QMT_ITEM_BUY);
            if (counts && Math.Min(Goal(row), Mission.Of(row).HowFar(hero, row)) - quest.Count is not 0 and var more)
            {
                Advance(hero, quest, row, more);
            }
        }
    }

    /// <summary>Counts an area that the player has entered. The client may be a few steps ahead of the position known here.</summary>
    [Request(Protocol.CS_PLAYER_REGION_ENTER_REQ)]
    private void EnterRegion(Hero hero, uint region)
    {
        int[] steps = [0, -Ahead, Ahead];
        if (region != 0 && steps.Any(x => steps.Any(z => hero.Zone.Map.ZoneAt(hero.Position + new Vector3(x, 0, z)) == region)))
        {
            Done(hero, EQuestMissionType.QMT_ENTER_ZONE, region, 1);
        }
    }

    /// <summary>Completes the mission of a quest whose guide has reached its end.</summary>
    [Request(Protocol.CS_QUEST_GUIDE_QUEST_COMP_REQ)]
    private void EndGuide(Hero hero, uint index)
    {
        if (Find(hero, index, EQuestState.QS_ING) is { } quest
            && hero.Zone.Data.Quests[quest.Index] is var row
            && row.Mission_Type is EQuestMissionType.QMT_GUIDE_MAIN or EQuestMissionType.QMT_GUIDE_SUB)
        {
            Advance(hero, quest, row, row.Mission_Clear_Count);
        }
    }

    [Request(Protocol.CS_QUEST_TALK_REQ, MayStaySilent = true)]
    private void Talk(Hero hero, uint index, uint placement)
    {
        if (hero.Zone.Data.Quests.GetValueOrDefault(index).Mission_Type != EQuestMissionType.QMT_TALK)
        {
            return; // the client also sends this for quests whose text is only a hint
        }
        Quest? quest = Find(hero, index, EQuestState.QS_ING);
        bool heard = quest != null
            && hero.Zone.Entities.OfType<Person>().Any(person => person.Placement.Index == placement && person.DistanceTo(hero) <= Earshot);
        if (heard)
        {
            (quest!.State, quest.Count) = (EQuestState.QS_COMPLETE, 1);
        }
        Protocol.ErrorCode result = heard ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NOT_QUEST_STATE;
        hero.Send(Answers.SC_QUEST_TALK_ACK(0, result, index, placement));
    }

    [Request(Protocol.CS_QUEST_REWARD_REQ)]
    private void Reward(Hero hero, uint index)
    {
        if (Find(hero, index, EQuestState.QS_COMPLETE) is not { } quest)
        {
            hero.Send(Answers.SC_QUEST_REWARD_ACK(0, Protocol.ErrorCode.ERR_NOT_QUEST_STATE));
            return;
        }
        quest.State = EQuestState.QS_DONE;
        hero.Listens = hero.IsCalledAway = false;
        hero.Send(Answers.SC_QUEST_REWARD_ACK(0, 0, index, Record(quest)));
        foreach (Goods goods in hero.Zone.Data.Errands.GetValueOrDefault(index) ?? [])
        {
            hero.Bag.TakeFree(goods.Index, goods.Count);
        }
        Array.ForEach(Rewards(hero, index), item => hero.Bag.Deliver(new Goods(item.ItemIndex, item.ItemCount)));
        CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(index);
        hero.Account.Diamonds += (int)row.Reward_Free_Dia;
        hero.Earn(row.Reward_Exp, row.Reward_Money, ExpMoneyAddType.ET_QUEST_REWARD);
        World.Get<Field>().Tell(hero, EQuestMissionType.QMT_QUEST_COMPLETE, index);
    }

    private static Quest? Find(Hero hero, uint index, EQuestState state) =>
        hero.Character.Quests.Find(quest => quest.Index == index && quest.State == state);

    private static bool Counts(in CGameTable.SQuestData row, EQuestMissionType deed, uint which) => row.Mission_Type switch
    {
        EQuestMissionType.QMT_KILL_ALL => deed == EQuestMissionType.QMT_KILL,
        _ => deed == row.Mission_Type && Mission.IsMeant(row, which),
    };

    private static int Goal(in CGameTable.SQuestData row) => Math.Max(1, row.Mission_Clear_Count);

    private static void Advance(Hero hero, Quest quest, in CGameTable.SQuestData row, int count)
    {
        int goal = Goal(row);
        quest.Count = Math.Min(goal, quest.Count + count);
        if (quest.Count == goal && quest.State == EQuestState.QS_ING)
        {
            quest.State = EQuestState.QS_COMPLETE;
            hero.Listens |= row.End_Id == 0;
            hero.IsCalledAway = row.End_Map_Id != hero.Zone.Map.Id;
            hero.Send(Answers.SC_QUEST_CHANGE_ACK(0, Record(quest)));
        }
        else
        {
            hero.Send(Answers.SC_QUEST_CHANGE_CNT_ACK(0, quest.Index, (uint)quest.Count));
        }
    }

    /// <summary>Whether a running quest of the player has this kind of mission.</summary>
    public static bool Asks(Hero hero, EQuestMissionType mission) =>
        hero.Character.Quests.Exists(quest =>
            quest.State == EQuestState.QS_ING && hero.Zone.Data.Quests.GetValueOrDefault(quest.Index).Mission_Type == mission);

    /// <summary>Adds the quests that the player may begin now, one of each type. Those of the player's class come first.</summary>
    public static void Offer(Hero hero, bool tell)
    {
        foreach (CGameTable.SQuestData row in hero.Zone.Data.Quests.Values
            .OrderBy(static row => row.Player_Class == EPlayerClass.PC_COMMON))
        {
            Quest? other = hero.Character.Quests.Find(quest =>
                quest.State != EQuestState.QS_DONE && hero.Zone.Data.Quests.GetValueOrDefault(quest.Index).QuestType == row.QuestType);
            var quest = new Quest { Index = row.Index };
            if (!IsDue(hero.Character, row)
                || IsKnown(hero, row)
                || WaitsForTomorrow(hero, quest)
                || (other != null && !MakesRoom(hero, other))
                || !HasCome(hero, row))
            {
                continue;
            }
            hero.Character.Quests.RemoveAll(gone => gone == other);
            hero.Character.Quests.Add(quest);
            if (tell)
            {
                hero.Send(Answers.SC_QUEST_NEW_ACK(0, Record(quest)));
            }
        }
    }

    private static bool IsDue(Character character, CGameTable.SQuestData row) =>
        !character.Quests.Exists(quest => quest.Index == row.Index) && MayBegin(character, row);

    public static bool MayBegin(Character character, CGameTable.SQuestData row) =>
        IsFor(character, row)
        && character.Level >= row.Level_Min && character.Level <= row.Level_Max
        && (row.ListPre_Id ?? []).TrueForAll(before => before == 0 || IsDone(character, before));

    /// <summary>
    /// Whether it is time for a quest. The side quests of a level come in the course of it, so that there is the same amount of
    /// hunting after each of them. The story, the chapters of a class, and whatever is left from earlier levels don't wait.
    /// </summary>
    private static bool HasCome(Hero hero, CGameTable.SQuestData row)
    {
        Character character = hero.Character;
        if (!IsSpread(row) || row.Level_Min < character.Level)
        {
            return true;
        }
        CGameTable.SQuestData[] all = [.. hero.Zone.Data.Quests.Values.Where(quest =>
            quest.Level_Min == character.Level && quest.QuestType is EQuestType.QT_MAIN or EQuestType.QT_SUB && IsFor(character, quest))];
        CGameTable.SQuestData[] open = [.. all.Where(quest => !IsDone(character, quest.Index))];
        CGameTable.SPlayerLevel level = hero.Zone.Data.Level(character.Class, character.Level);
        long hunting = level.Lv_Up_Need_Exp - all.Sum(static quest => quest.Reward_Exp);
        long left = level.Exp + level.Lv_Up_Need_Exp - character.Exp - open.Sum(static quest => quest.Reward_Exp);
        return left * all.Count(IsSpread) <= hunting * open.Count(IsSpread);
    }

    private static bool IsSpread(CGameTable.SQuestData row) =>
        row is { QuestType: EQuestType.QT_SUB, Player_Class: EPlayerClass.PC_COMMON, Level_Min: >= FirstSpreadLevel };

    private static bool IsFor(Character character, in CGameTable.SQuestData row) =>
        row.Player_Class == EPlayerClass.PC_COMMON || (int)row.Player_Class == character.Class;

    private static bool IsDone(Character character, uint index) =>
        character.Quests.Exists(quest => quest.Index == index && quest.State == EQuestState.QS_DONE);

    /// <summary>Whether a quest only teaches something that the player already does.</summary>
    private static bool IsKnown(Hero hero, in CGameTable.SQuestData row) =>
        row.Mission_Type == EQuestMissionType.QMT_GUIDE_SUB && Mission.Of(row).HowFar(hero, row) > 0;

    /// <summary>
    /// Whether another quest of the same type may replace this one. That applies to quests that take many evenings, and to
    /// lessons that aren't needed any more.
    /// </summary>
    private static bool MakesRoom(Hero hero, Quest quest)
    {
        CGameTable.SQuestData row = hero.Zone.Data.Quests.GetValueOrDefault(quest.Index);
        return WaitsForTomorrow(hero, quest) || row.Mission_Type switch
        {
            EQuestMissionType.QMT_MAKE_ITEM_GRADE => row.QuestType == EQuestType.QT_SUB && quest.State != EQuestState.QS_COMPLETE,
            // the skill comes from a pet that first has to grow
            EQuestMissionType.QMT_SKILL => Mission.Of(row).Lacks(hero, row)
                && hero.Zone.Data.Pets.Forms.Values.Any(form => form.nRewardSkillIndex == row.Mission_Clear_Id),
            EQuestMissionType.QMT_GUIDE_SUB => quest.State == EQuestState.QS_NEW && IsKnown(hero, row),
            _ => false,
        };
    }

    private static CNetData.CQuestData Record(Quest quest) =>
        new() { m_nQuestIdx = quest.Index, m_nState = (uint)quest.State, m_nCnt = (uint)quest.Count };
}

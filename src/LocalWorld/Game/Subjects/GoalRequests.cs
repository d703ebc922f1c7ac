/*
 * Keeps the progress of missions and achievements, tells clients about it and hands out the
 * rewards. Deeds enter through the two public Done methods, which pick the matching table rows and
 * pass them to Advance; this raises a stored DoneGoal up to its target and sends the change. State
 * turns a DoneGoal into ongoing, reached or rewarded, and the reward requests go by that state
 * before they call Give. Missions start afresh when their day or week changes, which happens in Of
 * whenever a mission is looked up. Requests for kinds or indexes that EventGoalRequests recognises
 * are passed on to it.
 */
using static Tiv.EAchieveType;
using static Tiv.EQuestMissionType;

namespace Tiv.LocalWorld.Game;

/// <summary>Daily and weekly missions, and achievements.</summary>
internal sealed partial class GoalRequests(World world) : Requests(world)
{
    private const int Personal = 1;
    private const int Ongoing = 2;
    public const int Reached = 3;
    private const int Rewarded = 4;

    public override void Greet(Hero hero)
    {
        const int Achievements = 1, Missions = 2, OfTheSeason = 24;
        // Looking at the records isn't free of effects: Record calls Of, which starts a new period
        // where needed and mails a reward left over from the one before.
        Remind(hero, Missions, hero.Zone.Data.Missions.Values.Count(row => Record(hero, row).m_nState == Reached));
        ILookup<bool, CGameTable.SAchievementData> reached = Listed(hero)
            .Where(row => Record(hero, row).m_nState == Reached)
            .ToLookup(static row => IsOfSeason(row));
        Remind(hero, OfTheSeason, reached[true].Count());
        // Categories after AT_EVENT are left out of this number. Those of the season have the
        // reminder above, and the tiers have their own in RemindOfTiers.
        Remind(hero, Achievements, reached[false].Count(static row => row.CategoryIndex <= EAchieveCategory.AT_EVENT));
        RemindOfTiers(hero);
    }

    private static void RemindOfTiers(Hero hero)
    {
        const int Tiers = 25;
        int reached = Listed(hero)
            .Count(row => row.CategoryIndex == EAchieveCategory.AT_SEASON_TIER && Record(hero, row).m_nState == Reached);
        Remind(hero, Tiers, reached);
    }

    public override void Wake(Hero hero)
    {
        Greet(hero);
        TellMissions(hero, Personal);
    }

    public override void Fell(Fighter by, Fighter target)
    {
        // Falling to a monster or to oneself doesn't count, only to a rival or another hero.
        if (by is Rival or Hero && by != target && target is Hero hero)
        {
            Done(hero, ACH_PK_DEATH, 1);
        }
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        // The row of failures must be broken here, because the achievement for it counts only
        // failed enchantments and would never notice a success.
        if (deed == QMT_ENCHANT_ITEM_SUCC)
        {
            BreakRow(hero);
        }
        foreach (CGameTable.SMissionData row in hero.Zone.Data.Missions.Values.Where(row => Counts(row, deed, which)))
        {
            Advance(hero, row, count);
        }
        Advance(hero, row => Counts(hero, row, deed, which), count);
    }

    /// <summary>Counts something that only matters for achievements.</summary>
    public static void Done(Hero hero, EAchieveType deed, int count) => Advance(hero, row => row.Type == deed, count);

    /// <summary>Ends a row of failures, because an enchantment has succeeded.</summary>
    private static void BreakRow(Hero hero)
    {
        foreach (CGameTable.SAchievementData row in hero.Zone.Data.Achievements.Values
            .Where(static row => row.Type == ACH_ENCHANT_ITEM_CHAINFAIL))
        {
            // A finished row of failures stays finished. With a target of 5, a count of 3 goes
            // back to 0, but a count of 5 is kept for its reward.
            if (hero.Character.Achievements.GetValueOrDefault(row.Index) is { Count: > 0 } goal && goal.Count < row.TargetCount)
            {
                goal.Count = 0;
                Tell(hero, row);
            }
        }
    }

    private static void Advance(Hero hero, Func<CGameTable.SAchievementData, bool> counts, int count)
    {
        // Rows that aren't open yet advance too, so a later step may already be complete when the
        // step before it is rewarded.
        foreach (CGameTable.SAchievementData row in hero.Zone.Data.Achievements.Values.Where(row => counts(row) && !IsPast(hero, row)))
        {
            DoneGoal goal = Of(hero, row);
            if (goal.Count < row.TargetCount)
            {
                // Levels replace the count instead of adding to it, since the hero's level is
                // itself the progress. Other counts are added and cut off at the target: 9 of 10
                // plus 3 gives 10.
                goal.Count = Math.Min(row.TargetCount, row.Type == ACH_LEVELUP ? hero.Level : goal.Count + count);
                Tell(hero, row);
            }
        }
    }

    private static void Tell(Hero hero, in CGameTable.SAchievementData row)
    {
        // Progress of a step that isn't open is stored without a message, because the client would
        // otherwise show that step too early.
        if (IsOpen(hero, row))
        {
            Tell(hero, Record(hero, row));
        }
    }

    public static void Tell(Hero hero, CNetData.CAcheiveData record)
    {
        hero.Send(Answers.SC_ACHIEVE_CHANGE_ACK(0, record));
    }

    /// <summary>Completes the achievement for watching the credits. Only for that one, the server relies on the client.</summary>
    [Request(Protocol.CS_ACHIEVE_CLIENT_COMPLETE_REQ)]
    private void Watched(Hero hero, uint goal)
    {
        if (goal is CreditAchievements.ACHIEVE_CREDIT_VIEW
            or CreditAchievements.ACHIEVE_CREDIT_VIEW_SECOND
            or CreditAchievements.ACHIEVE_CREDIT_VIEW_THIRD)
        {
            Advance(hero, row => row.Index == goal, 1);
        }
    }

    [Request(Protocol.CS_MISSION_LIST_REQ)]
    private static void TellMissions(Hero hero, int kind)
    {
        if (EventGoalRequests.Knows(kind))
        {
            EventGoalRequests.List(hero, kind);
            return;
        }
        // A kind that is neither personal nor known to EventGoalRequests gets an empty list rather
        // than no answer.
        CGameTable.SMissionData[] rows = kind == Personal ? [.. hero.Zone.Data.Missions.Values] : [];
        hero.Send(Answers.SC_MISSION_LIST_ACK(kind, [.. rows.Select(row => Record(hero, row))]));
    }

    [Request(Protocol.CS_MISSION_REWARD_REQ)]
    private void RewardMission(Hero hero, uint index, int kind)
    {
        if (EventGoalRequests.Knows(kind))
        {
            EventGoalRequests.Reward(hero, index, kind);
            return;
        }
        // An unknown index yields an empty row, recognised below by its Index of 0.
        CGameTable.SMissionData row = hero.Zone.Data.Missions.GetValueOrDefault(index);
        // Give runs only for a reached mission, as the last part of this expression, so a result
        // of success means that the reward has already been handed out.
        Protocol.ErrorCode result = row.Index == 0 || Record(hero, row).m_nState != Reached ? Protocol.ErrorCode.ERR_NOT_ING_MISSION
            : Give(hero, [new CGameTable.SRewardTypeItem
            {
                RewardType = row.MissionRewardType,
                ItemIndex = row.ItemIndex,
                ItemCount = row.ItemCount,
            }]);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // This is set only after success. When the bag was too full, the mission stays reached
            // and can be asked for again; once set, State no longer returns Reached and a second
            // request is refused.
            Of(hero, row).Rewarded = true;
        }
        hero.Send(Answers.SC_MISSION_REWARD_ACK(result, index, kind));
    }

    [Request(Protocol.CS_ACHIEVE_LIST_REQ)]
    private void ListAchievements(Hero hero)
    {
        // Rewarded achievements are sent as bare indexes and the others as full records, so the
        // two answers together cover each listed achievement once.
        ILookup<bool, CNetData.CAcheiveData> records = Listed(hero)
            .Select(row => Record(hero, row))
            .ToLookup(static record => record.m_nState == Rewarded);
        hero.Send(Answers.SC_ACHIEVE_COMPL_LIST_ACK([.. records[true].Select(record => record.m_nIdx)]));
        CNetData.CAcheiveData[] open = [.. records[false], .. EventGoalRequests.Planks(hero)];
        hero.Send(Answers.SC_ACHIEVE_LIST_ACK([.. open]));
    }

    [Request(Protocol.CS_ACHIEVE_REWARD_REQ)]
    private void RewardAchievement(Hero hero, uint index)
    {
        // The event goals get the first look at the index. If they handle it, nothing here may
        // answer a second time.
        if (EventGoalRequests.RewardPlank(hero, index))
        {
            return;
        }
        CGameTable.SAchievementData row = hero.Zone.Data.Achievements.GetValueOrDefault(index);
        Protocol.ErrorCode result = row.Index == 0 || Record(hero, row).m_nState != Reached
            ? Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE
            : Give(hero, row.RewardItem);
        bool may = result == Protocol.ErrorCode.ERR_SUCCESS;
        // The following step has the same group and a step number one higher. After the last step
        // the result is an empty row, which the answer reports as index 0 with count 0.
        CGameTable.SAchievementData next = may
            ? hero.Zone.Data.Achievements.Values.FirstOrDefault(other => other.Group == row.Group && other.Step == row.Step + 1)
            : default;
        if (may)
        {
            // This also opens the next step, because IsOpen looks for a rewarded step before it. A
            // goal whose count is only worked out in Record gets its stored entry here.
            Of(hero, row).Rewarded = true;
        }
        hero.Send(Answers.SC_ACHIEVE_REWARD_ACK(result, index, next.Index,
            next.Index == 0 ? 0 : Record(hero, next).m_nCnt, ServerClock.Now));
        // After the season has ended the reward is still given, but it no longer adds season
        // points.
        if (may && IsOfSeason(row) && !IsPast(hero, row))
        {
            int points = row.RewardItem[^1].ItemCount; // this entry isn't an item, but the number of season points
            hero.Character.SeasonPoints += points;
            // The points must be counted before the tiers are, so that the reminder below includes
            // a tier that they have just completed.
            Done(hero, ACH_SEASON_GET_POINT, points);
            RemindOfTiers(hero);
        }
    }

    private static IEnumerable<CGameTable.SAchievementData> Listed(Hero hero) =>
        hero.Zone.Data.Achievements.Values.Where(row => IsOpen(hero, row));

    /// <summary>
    /// Whether an achievement is sent to the client. Later steps also make progress, but are only shown after the reward of the
    /// step before, because clients show the last one they know.
    /// </summary>
    private static bool IsOpen(Hero hero, CGameTable.SAchievementData row) => row.Step == 1
        || hero.Zone.Data.Achievements.Values.Any(before => before.Group == row.Group && before.Step == row.Step - 1
            && hero.Character.Achievements.GetValueOrDefault(before.Index) is { Rewarded: true });

    /// <summary>
    /// The comparison relies on the order of the enum: all categories between these two, both
    /// included, belong to the season.
    /// </summary>
    private static bool IsOfSeason(in CGameTable.SAchievementData row) =>
        row.CategoryIndex is >= EAchieveCategory.AT_SEASON_BATTLE and <= EAchieveCategory.AT_SEASON_SOCIAL;

    /// <summary>The achievement belongs to a season that is over. Its progress no longer changes, but rewards can still be collected.</summary>
    private static bool IsPast(Hero hero, in CGameTable.SAchievementData row) =>
        (IsOfSeason(row) || row.CategoryIndex == EAchieveCategory.AT_SEASON_TIER) && hero.Zone.Data.Config.IsSeasonOver(ServerClock.Now);

    /// <summary>Whether something that the player did counts for a kind of mission.</summary>
    public static bool AsksFor(EQuestMissionType mission, EQuestMissionType deed) =>
        mission == deed || (mission == QMT_KILL_ALL && deed == QMT_KILL);

    /// <summary>
    /// Missions that ask for finished missions are advanced by Advance alone, so that deed is
    /// refused here. A Target_Id of 0 accepts any target, while 12 accepts only a deed whose which
    /// is 12.
    /// </summary>
    private static bool Counts(in CGameTable.SMissionData row, EQuestMissionType deed, uint which) =>
        AsksFor(row.MissionType, deed) && deed != QMT_MI_COMPLETE && (row.Target_Id == 0 || row.Target_Id == which);

    /// <summary>
    /// Types that aren't listed never advance through a mission deed. They depend on the Done
    /// method for achievements or on the values that Record works out. One kill can count for
    /// several rows, such as ACH_KILL_ALL, the group in which and the map the hero is on.
    /// </summary>
    private static bool Counts(Hero hero, in CGameTable.SAchievementData row, EQuestMissionType deed, uint which) => row.Type switch
    {
        ACH_LEVELUP => deed == QMT_LEVEL_UP && row.CategoryIndex != EAchieveCategory.AT_STOREPOPUP,
        ACH_KILL_ALL => deed == QMT_KILL,
        ACH_GROUP_KILL => deed == QMT_KILL && which == row.TargetID,
        ACH_KILL_ZONE => deed == QMT_KILL && hero.Zone.Map.Id == row.TargetID,
        ACH_ITEM_GET => deed == QMT_ITEM_GET && (row.TargetID == 0 || which == row.TargetID),
        ACH_ITEM_BUY => deed == QMT_ITEM_BUY,
        ACH_ENCHANT_ITEM_CHAINFAIL => deed == QMT_ENCHANT_ITEM_FAIL,
        ACH_QUEST_COMPLETE => deed == QMT_QUEST_COMPLETE && (row.TargetID == 0 || which == row.TargetID),
        _ => false,
    };

    /// <summary>Adds to the progress of a mission. A finished one also counts for the missions that ask for a number of finished ones.</summary>
    private static void Advance(Hero hero, CGameTable.SMissionData row, int count)
    {
        DoneGoal goal = Of(hero, row);
        // A finished mission stops here, so it can't count a second time for the missions that sum
        // up finished ones.
        if (goal.Count >= row.ContentsCount)
        {
            return;
        }
        goal.Count = Math.Min(row.ContentsCount, goal.Count + count);
        hero.Send(Answers.SC_MISSION_CHANGE_ACK(Record(hero, row)));
        // Sums don't feed other sums, which keeps the recursion to a single level. Only missions
        // of the same category are added, so a finished daily mission never counts for a weekly
        // sum.
        if (goal.Count == row.ContentsCount && row.MissionType != QMT_MI_COMPLETE)
        {
            foreach (CGameTable.SMissionData sum in hero.Zone.Data.Missions.Values
                .Where(other => other.MissionType == QMT_MI_COMPLETE && other.MissionCategory == row.MissionCategory))
            {
                Advance(hero, sum, 1);
            }
        }
    }

    /// <summary>Number of the present day or week, for daily and weekly missions.</summary>
    public static long Period(in CGameTable.SMissionData row) =>
        row.MissionCategory == EMissionCategory.MT_DAILY ? Purchases.Today : Purchases.Today / 7;

    /// <summary>
    /// Creates and stores the entry if it is missing, because callers change what they get. Record
    /// avoids this when it only looks.
    /// </summary>
    private static DoneGoal Of(Hero hero, in CGameTable.SAchievementData row) =>
        hero.Character.Achievements.TryGetValue(row.Index, out DoneGoal? goal)
            ? goal
            : hero.Character.Achievements[row.Index] = new DoneGoal();

    private static DoneGoal Of(Hero hero, in CGameTable.SMissionData row)
    {
        var reward = new CGameTable.SRewardTypeItem
        {
            RewardType = row.MissionRewardType,
            ItemIndex = row.ItemIndex,
            ItemCount = row.ItemCount,
        };
        return Of(hero, hero.Character.Missions, row.Index, Period(row), row.ContentsCount, reward);
    }

    /// <summary>Returns the progress of a mission in the present day or week. A reward that wasn't collected in the one before comes by mail.</summary>
    public static DoneGoal Of(Hero hero, Dictionary<uint, DoneGoal> goals,
        uint index, long period, long target, CGameTable.SRewardTypeItem reward)
    {
        DoneGoal? before = goals.GetValueOrDefault(index);
        // For weekly missions the period is the day number divided by seven, so days 14 to 20
        // share period 2 and day 21 begins period 3.
        if (before?.Period == period)
        {
            return before;
        }
        // The new entry replaces the old one before any mail is sent, so the same leftover reward
        // is found only once.
        DoneGoal goal = goals[index] = new DoneGoal { Period = period };
        // Only a finished but uncollected mission is mailed. With a target of 10, an old count of
        // 9 is dropped, and an old entry already rewarded brings nothing more.
        if (before != null && State(before, target) == Reached)
        {
            hero.Zone.World.Get<PostRequests>().SendLeft(hero, [new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)reward.RewardType,
                itemId = reward.ItemIndex,
                count = reward.ItemCount,
            }]);
        }
        return goal;
    }

    private static CNetData.CMissionData Record(Hero hero, in CGameTable.SMissionData row)
    {
        DoneGoal goal = Of(hero, row);
        return new CNetData.CMissionData
        {
            m_nIdx = row.Index,
            m_nType = Personal,
            m_nState = State(goal, row.ContentsCount),
            m_nCnt = (int)goal.Count,
        };
    }

    public static CNetData.CAcheiveData Record(Hero hero, in CGameTable.SAchievementData row)
    {
        // A missing entry is replaced by a temporary one that isn't stored. For an existing entry,
        // the assignment below also changes the stored count.
        DoneGoal goal = hero.Character.Achievements.GetValueOrDefault(row.Index) ?? new DoneGoal();
        // The arm for past seasons must come first, since it freezes the count before any other
        // arm can refresh it. Levels, companions and guild membership are read from the hero, so
        // they count even if they were gained before any progress was stored.
        goal.Count = row.Type switch
        {
            _ when IsPast(hero, row) => goal.Count,
            ACH_LEVELUP => hero.Level,
            ACH_PET_REGISTER => Math.Min(row.TargetCount, Math.Max(goal.Count, hero.Character.Companions.Count)),
            ACH_GUILD_JOIN when hero.Guild != null => row.TargetCount,
            _ => goal.Count,
        };
        return new CNetData.CAcheiveData
        {
            m_nIdx = row.Index,
            m_nCnt = goal.Count,
            m_nState = (uint)State(goal, row.TargetCount),
            m_nGroup = (uint)row.Group,
        };
    }

    /// <summary>
    /// Rewarded is tested first and wins over the count, so a collected goal never becomes reached
    /// again, whatever its count is.
    /// </summary>
    private static int State(DoneGoal goal, long target) => goal.Rewarded ? Rewarded : goal.Count >= target ? Reached : Ongoing;

    /// <summary>
    /// Gives rewards. If there isn't room for all of them, nothing is given, and the player can ask again. For rewards that can't
    /// be requested twice, use <see cref="DungeonRewards"/>.
    /// </summary>
    public static Protocol.ErrorCode Give(Hero hero, IReadOnlyCollection<CGameTable.SRewardTypeItem> rewards)
    {
        // Items go first because they can fail for lack of room. An ItemIndex of 0 marks an entry
        // that goes to the purse, and that is added only after the items have succeeded, so asking
        // again can't pay it twice.
        Protocol.ErrorCode result = hero.Bag.GiveOrSend([.. rewards
            .Where(static reward => reward.ItemIndex != 0)
            .Select(static reward => new Goods(reward.ItemIndex, reward.ItemCount))]);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            return result;
        }
        foreach (CGameTable.SRewardTypeItem reward in rewards.Where(static reward => reward.ItemIndex == 0))
        {
            hero.Purse.Add(reward.RewardType, reward.ItemCount);
        }
        return Protocol.ErrorCode.ERR_SUCCESS;
    }
}

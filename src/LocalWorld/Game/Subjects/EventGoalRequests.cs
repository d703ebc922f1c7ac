using static Tiv.EQuestMissionType;
using static Tiv.SeasonPassHelper;

namespace Tiv.LocalWorld.Game;

/// <summary>A mission of an event or a guild, in the same form for all tables.</summary>
internal sealed record EventMission(uint Index, EMIssionType Kind, EQuestMissionType Type, uint Target, int Count,
    CGameTable.SRewardTypeItem Reward, bool StandsForAll = false, bool Weekly = false)
{
    public (uint Least, uint Most) Levels { get; init; } = (0, uint.MaxValue);

    public bool Suits(int level) => level >= Levels.Least && level <= Levels.Most;
}

/// <summary>Missions of events and guilds, and the season pass, whose points bring a reward for each step.</summary>
internal sealed partial class EventGoalRequests(World world) : Requests(world)
{
    private const int Ongoing = 2, Reached = 3, Rewarded = 4;

    /// <summary>A type of mission that only events have: entering the world on several days.</summary>
    private const EQuestMissionType ComesBack = (EQuestMissionType)75;

    private SeasonPassOpenState _jetty;

    /// <summary>Tells all players when the season begins or ends, because clients don't ask for it.</summary>
    public override void Tick(double seconds)
    {
        if (World.Get<Field>().Heroes.FirstOrDefault() is { } any && JettyOf(any) is var state && state != _jetty)
        {
            _jetty = state;
            World.Get<Field>().Heroes.ToList().ForEach(TellPass);
        }
    }

    /// <summary>
    /// State of the season pass. Points and the pass are only sold during <see cref="SeasonPassOpenState.Progress"/>; rewards can
    /// be collected for a while longer.
    /// </summary>
    public static SeasonPassOpenState JettyOf(Hero hero)
    {
        CGameTable.SSeasonpassGroup season = hero.Zone.Data.Season;
        DateTime now = GameTimer.ServerTimeToDateTime(ServerClock.Now);
        return now < season.Open_Time ? SeasonPassOpenState.Closed
            : now < season.Close_Time ? SeasonPassOpenState.Progress
            : now < season.Close_Time_Reward ? SeasonPassOpenState.Reward
            : SeasonPassOpenState.End;
    }

    /// <summary>Counts the day for missions when a player enters the world.</summary>
    public override void Greet(Hero hero)
    {
        const int OfTheGuild = 3;
        foreach (EventMission mission in hero.Zone.Data.EventMissions.Where(static mission => mission.Type == ComesBack))
        {
            Advance(hero, mission, 1);
        }
        List(hero, (int)EMIssionType.MI_TYPE_NOVICE);
        int reached = hero.Zone.Data.EventMissions.Count(mission =>
            mission.Kind == EMIssionType.MI_TYPE_GUILD && IsFor(hero, mission) && Record(hero, mission).m_nState == Reached);
        Remind(hero, OfTheGuild, reached);
    }

    /// <summary>Counts the new day for players who are still in the world.</summary>
    public override void Wake(Hero hero)
    {
        Greet(hero);
        Array.ForEach([EMIssionType.MI_TYPE_GUILD, EMIssionType.MI_TYPE_DICE, EMIssionType.MI_TYPE_SEASON_PASS], kind =>
            List(hero, (int)kind));
    }

    public static bool Knows(int kind) =>
        (EMIssionType)kind is EMIssionType.MI_TYPE_GUILD or EMIssionType.MI_TYPE_NOVICE
            or EMIssionType.MI_TYPE_DICE or EMIssionType.MI_TYPE_SEASON_PASS;

    [Request(Protocol.CS_PLAYER_TIV_PASS_INFO_REQ)]
    public static void TellPass(Hero hero)
    {
        var pass = new CNetData.CSeasonPassData
        {
            m_nTivPassSeasonIndex = (int)hero.Zone.Data.Season.Index, m_nTivPassPoint = hero.Character.PassPoints,
            m_nTivPassState = (int)JettyOf(hero), m_bIsPremium = hero.Character.HasPass,
        };
        hero.Send(Answers.SC_PLAYER_TIV_PASS_INFO_NOTI(pass));
    }

    /// <summary>The next reward of each track that wasn't collected yet.</summary>
    public static IEnumerable<CNetData.CAcheiveData> Planks(Hero hero)
    {
        bool IsLeft(CGameTable.SSeasonpassAchieve plank) => !hero.Character.Planks.Contains(plank.Achieve_id);
        return hero.Zone.Data.Planks
            .GroupBy(static plank => plank.Achieve_Category)
            .Select(track => track.OrderBy(static plank => plank.Achieve_Step).FirstOrDefault(IsLeft))
            .Where(static next => next.Achieve_id != 0)
            .Select(next => Record(hero, next));
    }

    private static CNetData.CAcheiveData Record(Hero hero, in CGameTable.SSeasonpassAchieve plank) =>
        new()
        {
            m_nIdx = plank.Achieve_id,
            m_nCnt = hero.Character.PassPoints,
            m_nState = (uint)(hero.Character.PassPoints >= plank.Required_Point ? Reached : Ongoing),
        };

    /// <summary>Gives a reward of the season pass. False if the achievement doesn't belong to it.</summary>
    public static bool RewardPlank(Hero hero, uint index)
    {
        CGameTable.SSeasonpassAchieve plank = hero.Zone.Data.Planks.Find(plank => plank.Achieve_id == index);
        if (plank.Achieve_id == 0)
        {
            return false;
        }
        bool premium = plank.Achieve_Category == EAchieveCategory.AT_SEASONPASS_SPECIAL;
        bool isEarned = JettyOf(hero) is SeasonPassOpenState.Progress or SeasonPassOpenState.Reward
            && (!premium || hero.Character.HasPass)
            && Planks(hero).Any(next => next.m_nIdx == index && next.m_nState == Reached);
        Protocol.ErrorCode result = isEarned
            ? GoalRequests.Give(hero, [plank.RewardItem])
            : Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Planks.Add(index);
        }
        CNetData.CAcheiveData? after = Planks(hero).FirstOrDefault(next =>
            hero.Zone.Data.Planks.Find(row => row.Achieve_id == next.m_nIdx).Achieve_Category == plank.Achieve_Category);
        hero.Send(Answers.SC_ACHIEVE_REWARD_ACK(result, index, after?.m_nIdx ?? 0, after?.m_nCnt ?? 0, ServerClock.Now));
        return true;
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        foreach (EventMission mission in hero.Zone.Data.EventMissions
            .Where(mission => mission.Type != QMT_MI_COMPLETE && GoalRequests.AsksFor(mission.Type, deed)
                && (mission.Target == 0 || mission.Target == which) && IsFor(hero, mission)))
        {
            Advance(hero, mission, count);
        }
        if (deed == QMT_LEVEL_UP && hero.Guild != null)
        {
            List(hero, (int)EMIssionType.MI_TYPE_GUILD); // the missions ask for other creatures now
        }
    }

    public static void List(Hero hero, int kind)
    {
        EventMission[] missions = [.. hero.Zone.Data.EventMissions.Where(mission => (int)mission.Kind == kind && IsFor(hero, mission))];
        hero.Send(Answers.SC_MISSION_LIST_ACK(kind, [.. missions.Select(mission => Record(hero, mission))]));
    }

    public static void Reward(Hero hero, uint index, int kind)
    {
        EventMission? mission = hero.Zone.Data.EventMissions.Find(mission => mission.Index == index && (int)mission.Kind == kind);
        Protocol.ErrorCode result = mission == null || !IsFor(hero, mission) || Record(hero, mission).m_nState != Reached
            ? Protocol.ErrorCode.ERR_NOT_ING_MISSION
            : Give(hero, mission.Reward);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Of(hero, mission!).Rewarded = true;
        }
        hero.Send(Answers.SC_MISSION_REWARD_ACK(result, index, kind));
    }

    /// <summary>
    /// Whether a mission is meant for the player. New members of a guild have to wait a day. Missions that were begun before the
    /// last level can be finished.
    /// </summary>
    private static bool IsFor(Hero hero, EventMission mission) => mission.Kind != EMIssionType.MI_TYPE_GUILD
        || (hero.Guild?.Find(hero.Id) is { } member
            && ServerClock.Now - member.Joined >= GuildBook.Day
            && (mission.Suits(hero.Level) || Of(hero, mission).Count > 0));

    private static Protocol.ErrorCode Give(Hero hero, CGameTable.SRewardTypeItem reward)
    {
        if (reward.RewardType != EPropertType.RT_TIV_PASS_POINT)
        {
            return GoalRequests.Give(hero, [reward]);
        }
        int before = hero.Character.PassPoints;
        hero.Character.PassPoints += reward.ItemCount;
        TellPass(hero);
        foreach (CGameTable.SSeasonpassAchieve plank in hero.Zone.Data.Planks.Where(plank =>
            plank.Required_Point > before && plank.Required_Point <= hero.Character.PassPoints))
        {
            GoalRequests.Tell(hero, Record(hero, plank));
        }
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Adds to the progress of a mission. A mission that counts others is updated, too.</summary>
    private static void Advance(Hero hero, EventMission mission, int count)
    {
        DoneGoal goal = Of(hero, mission);
        if (goal.Count >= mission.Count)
        {
            return;
        }
        goal.Count = Math.Min(mission.Count, goal.Count + count);
        goal.Rewarded = goal.Count == mission.Count && mission.Reward.RewardType == EPropertType.RT_TIV_PASS_POINT
            && Give(hero, mission.Reward) == Protocol.ErrorCode.ERR_SUCCESS; // points are given automatically, without a request
        hero.Send(Answers.SC_MISSION_CHANGE_ACK(Record(hero, mission)));
        if (goal.Count == mission.Count
            && hero.Zone.Data.EventMissions.Find(other => other.StandsForAll && other.Kind == mission.Kind) is { } sum
            && sum != mission)
        {
            Advance(hero, sum, 1);
        }
    }

    /// <summary>Data of a mission. Levels and finished missions are counted each time, so they are always right.</summary>
    private static CNetData.CMissionData Record(Hero hero, EventMission mission)
    {
        DoneGoal goal = Of(hero, mission);
        if (mission.StandsForAll)
        {
            int reached = hero.Zone.Data.EventMissions.Count(other =>
                other.Kind == mission.Kind && other != mission && Record(hero, other).m_nState >= Reached);
            goal.Count = Math.Min(mission.Count, reached);
        }
        else if (mission.Type == QMT_LEVEL_UP)
        {
            goal.Count = Math.Min(mission.Count, hero.Level);
        }
        return new CNetData.CMissionData
        {
            m_nIdx = mission.Index, m_nType = (int)mission.Kind, m_nCnt = (int)goal.Count,
            m_nState = goal.Rewarded ? Rewarded : goal.Count >= mission.Count ? Reached : Ongoing,
            m_tEndDate = mission.Kind == EMIssionType.MI_TYPE_GUILD ? Purchases.SecondsLeftToday : 0,
        };
    }

    private static DoneGoal Of(Hero hero, EventMission mission)
    {
        int round = mission.Kind == EMIssionType.MI_TYPE_NOVICE ? 0
            : mission.Weekly ? Purchases.Today / 7
            : Purchases.Today;
        return GoalRequests.Of(hero, hero.Character.EventMissions, mission.Index, round, mission.Count, mission.Reward);
    }
}

/*
 * Answers requests for season achievements, season tiers and the ranking by points. Both lists go
 * through one shared method, which takes the answer to build and a test for the wanted categories,
 * and calls Begin first so that ready-made achievements count before states are read. The ranking
 * is put together anew for each request from the world's neighbours and the characters of the
 * accounts.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Achievements of the season, and the ranking of their points.</summary>
internal sealed partial class SeasonRequests(World world) : Requests(world)
{
    private const int PointsPerLevel = 12;
    private const long Hour = 3600;

    /// <summary>
    /// The range relies on the numeric order of the enum: a category placed between the two ends is
    /// listed too.
    /// </summary>
    [Request(Protocol.CS_SEASON_ACHIEVE_LIST_REQ)]
    private void List(Hero hero) => List(hero, Answers.SC_SEASON_ACHIEVE_LIST_ACK,
        static category => category is >= EAchieveCategory.AT_SEASON_BATTLE and <= EAchieveCategory.AT_SEASON_SOCIAL);

    [Request(Protocol.CS_SEASON_TIER_LIST_REQ)]
    private void ListTiers(Hero hero) =>
        List(hero, Answers.SC_SEASON_TIER_LIST_ACK, static category => category == EAchieveCategory.AT_SEASON_TIER);

    /// <summary>Sends the ranking. The points of neighbours depend on their level.</summary>
    [Request(Protocol.CS_PLAYER_SEASON_ACHIEVE_RANK_LIST_REQ)]
    private void Rank(Hero hero, uint unused, int type)
    {
        // Neighbours get 12 points per level, so level 50 counts as 600. Characters without points
        // are left out.
        List<CNetData.CSeasonAchieveRankData> places =
        [
            .. World.Data!.Neighbours.Select(row => new CNetData.CSeasonAchieveRankData
            {
                nPlayerUID = row.Uid, nClass = row.Class, strName = row.Name, seasonAchivePoint = (ulong)(row.Level * PointsPerLevel),
                strGuildName = World.Guilds.Of(row.Uid)?.Name ?? "",
            }),
            .. World.Accounts.Accounts
                .SelectMany(static account => account.Characters)
                .Where(static character => character.SeasonPoints > 0)
                .Select(character => new CNetData.CSeasonAchieveRankData
                {
                    nPlayerUID = character.Uid, nClass = character.Class, strName = character.Name,
                    seasonAchivePoint = (ulong)character.SeasonPoints,
                    strGuildName = World.Guilds.Of(character.Uid)?.Name ?? "",
                }),
        ];
        // Type 0 means all classes; otherwise type 1 selects class 2, and so on. The sort is
        // stable, so neighbours stay ahead of characters with equal points.
        places = [.. places
            .Where(place => type == 0 || place.nClass == type + 1)
            .OrderByDescending(static place => place.seasonAchivePoint)];
        List<CNetData.CSeasonAchieveRankData> part = [];
        for (int at = 0; at < places.Count; at++)
        {
            // Ranks start at 1 and are given after filtering, so they count within the chosen
            // class. Equal points still get different ranks.
            places[at].nRank = places[at].nLastRank = (uint)at + 1;
            part.Add(places[at]);
        }
        // The time sent is the next full hour: 7300 gives (2 + 1) * 3600 = 10800, and so does
        // exactly 7200.
        hero.Send(Answers.SC_PLAYER_SEASON_ACHIEVE_RANK_LIST_ACK(0, (ServerClock.Now / Hour + 1) * Hour, type, 1, part));
    }

    /// <summary>Sends achievements, with only the present step of those that have several.</summary>
    private static void List(Hero hero, Func<List<CNetData.CAcheiveData>, CNetMsg> say, Predicate<EAchieveCategory> wanted)
    {
        Begin(hero);
        // Sorting before grouping matters, as a group keeps that order and First and Last depend
        // on it. If step 1 of three is already past Reached, step 2 is shown; if all are past it,
        // the last one is.
        CNetData.CAcheiveData[] steps =
        [
            .. from row in hero.Zone.Data.Achievements.Values
               where wanted(row.CategoryIndex)
               orderby row.Step
               group GoalRequests.Record(hero, row) by row.Group into chain
               select chain.FirstOrDefault(static step => step.m_nState <= GoalRequests.Reached) ?? chain.Last(),
        ];
        hero.Send(say([.. steps]));
    }

    /// <summary>Adds the achievements that a ready-made character has already reached.</summary>
    private static void Begin(Hero hero)
    {
        foreach (string step in WorldText.List(hero.Written("SeasonSteps")))
        {
            uint index = (uint)WorldText.Number(step);
            // TryAdd leaves existing progress alone, so this can run before each list. An index
            // missing from the table throws.
            hero.Character.Achievements.TryAdd(index, new DoneGoal { Count = hero.Zone.Data.Achievements[index].TargetCount });
        }
    }
}

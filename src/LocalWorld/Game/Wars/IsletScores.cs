/*
 * Keeps one record per fighter and islet, and works out standings, rankings and results from them.
 * Callers fetch a record with On and pass it to Beat, Fall, Light or Chase, which change it in
 * place. Standings and totals are computed anew on each call, so nothing has to be refreshed after
 * a change. Owners and grades stay 0 until IsOver is set; then the same methods give the final
 * results.
 */
using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>The scores of all fighters on each islet, and the results.</summary>
internal sealed class IsletScores(WarTables tables, IReadOnlyList<uint> islets)
{
    /// <summary>
    /// World numbers run from 1 to this, and Situation uses the number minus 1 as an index.
    /// </summary>
    public const int Worlds = 4;
    /// <summary>
    /// Each islet has its list from the start, so asking for an islet that wasn't passed in throws.
    /// </summary>
    private readonly Dictionary<uint, List<stOccupyWarMember>> _deeds =
        islets.ToDictionary(static islet => islet, static _ => new List<stOccupyWarMember>());
    /// <summary>
    /// The world that beat an islet's boss last. An islet without an entry is reported as 0.
    /// </summary>
    private readonly Dictionary<uint, int> _bossBeatenBy = [];

    /// <summary>The war is over, and the islets have owners.</summary>
    public bool IsOver { get; set; }

    private CGameTable.COccupyWar Rules => tables.Islets;

    /// <summary>The scores of a fighter on an islet. They are added if there are none yet.</summary>
    public stOccupyWarMember On(uint islet, stOccupyWarReqInfo who)
    {
        stOccupyWarMember? deeds = _deeds[islet].Find(deeds => deeds.m_nPlayerID == who.m_nPlayerID);
        if (deeds == null)
        {
            // A new record is made for each islet, so a fighter's scores on two islets stay apart.
            _deeds[islet].Add(deeds = As<stOccupyWarMember>(who));
            deeds.m_bConnect = true;
        }
        return deeds;
    }

    /// <summary>Counts a victory. Several in a row give more points.</summary>
    public void Beat(stOccupyWarMember deeds)
    {
        deeds.m_nKillCount++;
        deeds.m_nContinuityDeathCount = 0;
        deeds.m_nContinuityKillCount++;
        // Tested after the increase, so the victory that reaches the target already earns the
        // bonus: with a target of 3, the third in a row is the first to get it.
        bool isCombo = deeds.m_nContinuityKillCount >= Rules.KillComboTarget_Icon;
        deeds.m_lScore += Rules.PK_Default_Point + (isCombo ? Rules.KillCombo_Bonus : 0);
    }

    /// <summary>
    /// Breaks the row of victories, so the next one counts as the first again. No points are lost.
    /// </summary>
    public static void Fall(stOccupyWarMember deeds)
    {
        deeds.m_nDeathCount++;
        deeds.m_nContinuityDeathCount++;
        deeds.m_nContinuityKillCount = 0;
    }

    public void Light(stOccupyWarMember deeds)
    {
        deeds.m_nObjectKillCount++;
        deeds.m_lScore += Rules.Object_Point;
    }

    /// <summary>
    /// Grades other than boss and elite count as normal monsters. Victories in a row aren't
    /// touched.
    /// </summary>
    public void Chase(uint islet, stOccupyWarMember deeds, EMonsterType grade)
    {
        switch (grade)
        {
            case EMonsterType.MT_BOSS:
                deeds.m_nBossMonKillCount++;
                deeds.m_lScore += Rules.Mon_Boss_Point;
                _bossBeatenBy[islet] = deeds.m_nWorldID;
                break;
            case EMonsterType.MT_ELITE:
                deeds.m_nEliteMonKillCount++;
                deeds.m_lScore += Rules.Mon_Elite_Point;
                break;
            default:
                deeds.m_nNormalMonKillCount++;
                deeds.m_lScore += Rules.Mon_Normal_Point;
                break;
        }
    }

    /// <summary>The scores of the worlds on an islet, in the order of their numbers; empty if nobody has fought there.</summary>
    public stOccupyWarData Situation(uint islet)
    {
        var data = new stOccupyWarData
        {
            m_nMapIndex = (int)islet,
            m_nWinWorldID = Owner(islet),
            m_nBossKilledWorldID = _bossBeatenBy.GetValueOrDefault(islet),
        };
        // Worlds outside 1 to 4 are left out, as they have no slot. World 3 goes to slot 2, and
        // the slot of a world without fighters isn't filled.
        foreach (IGrouping<int, stOccupyWarMember> side in _deeds[islet]
            .GroupBy(static deeds => deeds.m_nWorldID)
            .Where(static side => side.Key is >= 1 and <= Worlds))
        {
            data.m_OccupyTeam[side.Key - 1] = new stOccupyTeam
            {
                m_nWorldID = side.Key,
                m_lScore = side.Sum(static deeds => deeds.m_lScore),
            };
        }
        return data;
    }

    /// <summary>The ranking of a world's fighters on an islet.</summary>
    public List<stOccupyWarMember> Ranking(uint islet, int world) => [.. Ranked(islet).Where(deeds => deeds.m_nWorldID == world)];

    /// <summary>
    /// A fighter with records on several islets is listed once. It doesn't matter which record is
    /// kept, because just the identity is copied from it and Total adds up all islets.
    /// </summary>
    public List<stOccupyWarManagerMember> Ranking()
    {
        List<stOccupyWarManagerMember> all = [.. _deeds.Values
            .SelectMany(static deeds => deeds)
            .DistinctBy(static deeds => deeds.m_nPlayerID)
            .Select(who =>
            {
                stOccupyWarManagerMember row = As<stOccupyWarManagerMember>(who);
                stOccupyWarTotalResult total = Total(who.m_nAccountID);
                row.m_lGlobalScore = total.m_lGlobalScore;
                row.m_nGlobalGrade = total.m_nGlobalGrade;
                return row;
            })
            .OrderByDescending(static row => row.m_lGlobalScore)];
        // The rank is the place in the sorted list, so equal scores get different ranks.
        all.ForEach(row => row.m_nGlobalRank = all.IndexOf(row) + 1);
        return all;
    }

    /// <summary>The total result of an account; all zeros if it didn't take part.</summary>
    public stOccupyWarTotalResult Total(int account)
    {
        // The results follow the order of islets, one slot each.
        var total = new stOccupyWarTotalResult { m_nAccountID = account };
        for (int at = 0; at < islets.Count; at++)
        {
            uint islet = islets[at];
            // Stands if the account has no record on this islet; otherwise it is replaced below.
            total.m_WarResult[at] = new stOccupyWarResult { m_nMapIndex = (int)islet, m_nWinWorldID = Owner(islet) };
            if (_deeds[islet].Find(deeds => deeds.m_nAccountID == account) is not { } deeds)
            {
                continue;
            }
            total.m_nPlayerID = deeds.m_nPlayerID;
            total.m_chPlayerName = deeds.m_chPlayerName;
            total.m_nPlayerClass = deeds.m_nPlayerClass;
            // The record comes from the same list that Ranked sorts, so it is found and the rank
            // is at least 1, as the division below needs.
            int rank = Ranked(islet).IndexOf(deeds) + 1;
            // The ranking points shrink with the rank: a Ranking_Default of 100 gives 100 for the
            // first, 50 for the second and 25 for the fourth. Without a score there are none.
            total.m_WarResult[at] = new stOccupyWarResult
            {
                m_nMapIndex = (int)islet, m_nWinWorldID = Owner(islet), m_nPlayerID = deeds.m_nPlayerID,
                m_nSkillUseCount = deeds.m_nSkillUseCount,
                m_nKillCount = deeds.m_nKillCount, m_nDeathCount = deeds.m_nDeathCount, m_nObjectKillCount = deeds.m_nObjectKillCount,
                m_nBossMonKillCount = deeds.m_nBossMonKillCount, m_nEliteMonKillCount = deeds.m_nEliteMonKillCount,
                m_nNormalMonKillCount = deeds.m_nNormalMonKillCount,
                m_nRank = rank, m_lScore = deeds.m_lScore, m_nRankScore = deeds.m_lScore > 0 ? Rules.Ranking_Default / rank : 0,
            };
            // Counts all islets that the fighter's world owns, also those where the fighter has no
            // record. Before the war is over this is 0, as no islet has an owner.
            total.m_lOccupyScore = islets.Count(islet => Owner(islet) == deeds.m_nWorldID) * Rules.Occupy_WinScore;
        }
        // Has to follow the loop, which fills both parts of the sum.
        total.m_lGlobalScore = total.m_lOccupyScore + total.m_WarResult.Sum(static map => map.m_lScore + map.m_nRankScore);
        // Find takes the first row that is reached, so the rows have to be sorted from the highest
        // Score_Min down. With 100 before 500, a score of 600 would stop at 100.
        total.m_nGlobalGrade = !IsOver || total.m_lGlobalScore < Rules.Exempt_Point
            ? 0
            : tables.IsletGrades.Find(row => total.m_lGlobalScore >= row.Score_Min).Reward_Grade;
        return total;
    }

    /// <summary>The world with the most points; 0 if nobody has any.</summary>
    private int Owner(uint islet)
    {
        if (!IsOver)
        {
            return 0;
        }
        // Null if nobody has a record here. In a tie, MaxBy keeps the first group, which is the
        // world whose fighter was recorded first.
        IGrouping<int, stOccupyWarMember>? best = _deeds[islet]
            .GroupBy(static deeds => deeds.m_nWorldID)
            .MaxBy(static side => side.Sum(static deeds => deeds.m_lScore));
        // Without this test, a world whose fighters have no points would own the islet.
        return best?.Any(static deeds => deeds.m_lScore > 0) == true ? best.Key : 0;
    }

    /// <summary>
    /// The sort is stable, so of equal scores the older record ranks higher. The stored list keeps
    /// its order.
    /// </summary>
    private List<stOccupyWarMember> Ranked(uint islet) => [.. _deeds[islet].OrderByDescending(static deeds => deeds.m_lScore)];

    /// <summary>
    /// Copies just the identity, so counts and scores start at their defaults.
    /// </summary>
    private static T As<T>(stOccupyWarReqInfo who) where T : stOccupyWarReqInfo, new() => new()
    {
        m_nWorldID = who.m_nWorldID, m_nAccountID = who.m_nAccountID, m_nPlayerID = who.m_nPlayerID, m_nPlayerClass = who.m_nPlayerClass,
        m_chPlayerName = who.m_chPlayerName, m_nClassRank = who.m_nClassRank, m_nRealPower = who.m_nRealPower,
    };
}

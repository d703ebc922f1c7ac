/*
 * Collects attackable objects into a list that the caller owns, leaving out this character, its
 * present target and the selected object. SearchRaiders picks one search by the rules of the map,
 * and each search asks CResManager for one kind of target after another. A kind is added only
 * while the list holds fewer than SEARCH_MAX_COUNT entries, so earlier kinds can crowd out later
 * ones. The caller should pass an empty list, as entries already in it count towards that limit.
 * Ordinary maps keep the kinds in order, while team maps and the world boss sort everything by
 * distance.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Fills the list of possible targets beside the battle controls. The options choose the kinds and their order.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>The possible targets on the present map, nearest first.</summary>
    public void SearchRaiders(List<CObjectBase> list)
    {
        // The first match wins, so the order matters: a cross-world map where sides fight gets the
        // team search, and the colosseum is tested before the general cross-world rule.
        if (HasSides)
        {
            SearchTeamBattleRaiderTarget(list);
        }
        else if (CMapManager.On(MT_WORLDBOSS))
        {
            SearchWorldBossRaiderTarget(list);
        }
        else if (CMapManager.On(MT_CROSSWORLD_COLOSSEUM))
        {
            SearchSColosseumRaiderTarget(list);
        }
        else if (CMapManager.Rules.IsCrossWorld)
        {
            SearchCrossWorldRaiderTarget(list);
        }
        else
        {
            SearchRaiderTarget(list);
        }
    }

    /// <summary>The possible targets on ordinary maps.</summary>
    public void SearchRaiderTarget(List<CObjectBase> list)
    {
        CResManager registry = CResManager.s_Instance;
        CObjectBase?[] except = NotThese;
        bool watched = CMapManager.HasInstance && !CMapManager.s_Instance.IsNotPlayerInfo;
        // Each call appends one kind as a block, so a distant attacker from the first call stands
        // before a close monster from the last one.
        Add(COption.OptionTargetViewSecondTabRanking1, found => GetPkPlayer(found, except));
        Add(COption.OptionTargetViewSecondTabRanking2 && watched && CNetData.s_Instance.IsGuild(),
            found => registry.GetPlayerList(found, isOnlyEnemy: true, guildRelation: EGuildRelation.Enemy, except: except));
        Add(COption.OptionTargetViewSecondTabRanking3, found => registry.GetMyPlayerAttackMonster(found, except));
        Add(COption.OptionTargetViewSecondTabRanking4,
            found => registry.GetAlertPlayerList(found, isInViewport: true, isOnlyEnemy: true, isExceptSafeZone: true, except));
        Add(COption.OptionTargetViewSecondTabRanking5, found => registry.GetBossMonster(found, except));
        Add(COption.OptionTargetViewSecondTabRanking6, found => registry.GetPlayerList(found, except: except));
        Add(COption.OptionTargetViewSecondTabRanking7, found => registry.GetMonsterList(found, Nearby, except: except));
        // Next(100) gives 0 to 99, so the setting works as a percentage: at 30, the numbers 0 to
        // 29 pass. The draw is made only if nothing was found and automatic play is on.
        if (list.Count == 0 && ProcessAuto != EAutoType.AT_NONE && Luck.Any.Next(100) < CGameTable.GameConfig.UseFriendAlartRandom)
        {
            registry.GetMonsterList(list, Nearby, except: except);
            // Keeps at most the first two that the registry delivered. With five monsters this
            // removes three from index 2; with one it removes none from index 1, which is still a
            // valid call.
            list.RemoveRange(Math.Min(2, list.Count), Math.Max(0, list.Count - 2)); // monsters that the player sees anyway
            list.Sort(CGameUtility.SortObjectByPathDistance);
        }

        void Add(bool wanted, Action<List<CObjectBase>> source)
        {
            // The limit is tested before a kind and doesn't cut it: with 7 entries, a kind of 5
            // still makes 12. The block is sorted in _found, which First also clears and fills, so
            // a source must not call First.
            if (wanted && list.Count < SEARCH_MAX_COUNT)
            {
                _found.Clear();
                source(_found);
                _found.Sort(CGameUtility.SortObjectByPathDistance);
                list.AddRange(_found);
            }
        }
    }

    /// <summary>The possible targets on maps where teams fight.</summary>
    public void SearchTeamBattleRaiderTarget(List<CObjectBase> list) =>
        SearchTeams(list, (found, enemies, except) =>
            CResManager.s_Instance.GetTeamBattlePlayerListNew(found, isInViewport: true,
                isOnlyEnemy: false, isAlliance: !enemies, isExceptSafeZone: false, except));

    /// <summary>The possible targets on cross-world maps.</summary>
    public void SearchCrossWorldRaiderTarget(List<CObjectBase> list) =>
        SearchTeams(list, (found, enemies, except) =>
            CResManager.s_Instance.GetCrossWorldPlayerListNew(found, isInViewport: true,
                isOnlyEnemy: enemies, isAllience: !enemies, isExceptSafeZone: false, except));

    /// <summary>The possible targets at a world boss.</summary>
    public void SearchWorldBossRaiderTarget(List<CObjectBase> list)
    {
        CResManager registry = CResManager.s_Instance;
        CObjectBase?[] except = NotThese;
        // Players are added only in trial mode, and no option is asked for them. As the whole list
        // is sorted at the end, the order of the steps decides only which kinds still get in, not
        // where they stand.
        if (WorldBossManager.IsTrialMode)
        {
            registry.GetPlayerList(list, except: except);
        }
        if (COption.OptionTargetViewSecondTabRanking3 && list.Count < SEARCH_MAX_COUNT)
        {
            registry.GetMyPlayerAttackMonster(list, except);
        }
        if (COption.OptionTargetViewSecondTabRanking5 && list.Count < SEARCH_MAX_COUNT)
        {
            registry.GetBossMonster(list, except);
        }
        if (COption.OptionTargetViewSecondTabRanking7 && list.Count < SEARCH_MAX_COUNT)
        {
            registry.GetMonsterList(list, Nearby, except: except);
        }
        list.Sort(CGameUtility.SortObjectByPathDistance);
    }

    /// <summary>The possible targets in the season's colosseum, where every player is an enemy.</summary>
    public void SearchSColosseumRaiderTarget(List<CObjectBase> list)
    {
        CObjectBase?[] except = NotThese;
        CResManager.s_Instance.GetPlayerList(list, except: except);
        // Sorting comes before the attacking monsters are added, so these stay behind all players,
        // even when they are closer. With eight or more players they are left out.
        list.Sort(CGameUtility.SortObjectByPathDistance);
        if (COption.OptionTargetViewSecondTabRanking3 && list.Count < SEARCH_MAX_COUNT)
        {
            CResManager.s_Instance.GetMyPlayerAttackMonster(list, except);
        }
    }

    /// <summary>
    /// The callback's flag is true for the enemies' round and false for the allies' round; the two
    /// callers translate it into their own registry query.
    /// </summary>
    private void SearchTeams(List<CObjectBase> list, Action<List<CObjectBase>, bool, CObjectBase?[]> players)
    {
        CResManager registry = CResManager.s_Instance;
        CObjectBase?[] except = NotThese;
        Add(COption.OptionTeamBattleTargetView1, () => players(list, true, except));
        Add(COption.OptionTeamBattleTargetView2, () => players(list, false, except));
        Add(COption.OptionTeamBattleTargetView3, () =>
        {
            // Both queries belong to one option and run as one step, so the limit isn't tested
            // between them.
            registry.GetDestroyObjectList(list, isInViewport: true, team: m_nTeam, except: except);
            registry.GetDomainNpcActionList(list, isInViewport: true, except);
        });
        Add(COption.OptionTeamBattleTargetView4, () => registry.GetMyPlayerAttackMonster(list, except));
        Add(COption.OptionTeamBattleTargetView5, () => registry.GetBossMonster(list, except));
        Add(COption.OptionTeamBattleTargetView6, () => registry.GetMonsterList(list, Nearby, except: except));
        list.Sort(CGameUtility.SortObjectByPathDistance);

        // Unlike the helper for ordinary maps, this one lets the source write straight into the
        // list, because the final sort mixes the kinds anyway.
        void Add(bool wanted, Action source)
        {
            if (wanted && list.Count < SEARCH_MAX_COUNT)
            {
                source();
            }
        }
    }
}

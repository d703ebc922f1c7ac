using static Tiv.EMapType;

namespace Tiv;

/// <summary>
/// Finds a target, for automatic play or for the battle buttons, whose order players can choose. Each kind of target is only looked
/// for if the kinds before it had none.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    private const int SEARCH_MAX_COUNT = 8;

    /// <summary>
    /// In seconds. After steering away from the target, the attack button doesn't end the fight for so long, as the character is
    /// about to turn back by itself.
    /// </summary>
    private const float GoesBackFor = 3;

    /// <summary>In metres. An opponent who is no more than this farther away than a tower is attacked before it, as towers don't strike back.</summary>
    private const float TowersWait = 4;

    /// <summary>In seconds. After so long a pause, the target button begins with the nearest again.</summary>
    private const float OffersFor = 5;

    private readonly List<CObjectBase> _found = [];
    private readonly List<CObjectBase> _offered = [];
    private readonly List<CActorMonster> _monsters = [];
    private readonly Pause _offers = new(OffersFor);

    private static bool InWar => CMapManager.Rules.IsWar;
    private static bool HasSides => CMapManager.Rules.Fights == Fights.OtherSides;

    /// <summary>True where every player fights alone. Before and after the fight there is peace.</summary>
    public static bool IsEachAlone => WorldBossManager.IsTried || CNetData.s_Instance.SColosseumData.IsBattleMode();

    /// <summary>True if this map is for fights between players and the other one isn't on the same side.</summary>
    private bool IsOpponent(CObjectBase player) => IsEachAlone || (HasSides && IsEnemy(player, playerTeam: true));

    /// <summary>True while all teams wait on the map for a war to begin.</summary>
    private static bool IsWarAhead =>
        (CMapManager.IsMonarchWarMap && CNetData.s_Instance.MonarchWar.m_eState.Value == EMonarchWarState.MS_WAR_ENTER)
        || (CMapManager.IsWorldSiegeWarMap && CNetData.s_Instance.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.ENTER)
        || (CMapManager.IsSiegeWarMap && CNetData.s_Instance.m_SiegeWarJoinInfo.Value?.m_nSiegeWarStartTime > GameTimer.GetServerTime());

    private CObjectBase?[] NotThese => [this, GetAttackTarget(), GetSelectedObject()];

    /// <summary>
    /// True if a target other than the present one is selected and can be attacked; the attack button then attacks it. Outside
    /// wars, selecting a player doesn't mean to attack.
    /// </summary>
    private bool MeansAnother => GetSelectedObject() is { IsAlive: true } selected && (selected is not CActorPlayer || InWar)
        && !IsAttackTarget(selected) && IsEnemy(selected, playerTeam: false) && MayBeStruck(selected);

    private static bool Nearby => COption.AutoHuntingSearchInViewport;

    /// <param name="keepPresent">True if the present target may stay, or a selected enemy may become the target.</param>
    public bool SearchAttackTarget(bool keepPresent)
    {
        if (keepPresent && HaveAttackTarget())
        {
            return true;
        }
        if (keepPresent && GetSelectedObject() is { } selected
            && (CMapManager.On(MT_WORLDBOSS) || IsEnemy(selected, playerTeam: true))
            && MayBeStruck(selected) && !IsBeyondReach(selected) && SelectedObject(selected))
        {
            return true;
        }
        CObjectBase? found = CMapManager.On(MT_OCCUPY_FIELD) ? SearchInOccupyWar() : SearchUsual();
        return found != null && !IsAttackTarget(found) && SetAttackTarget(found, forced: false);
    }

    /// <summary>
    /// The attack button: attacks the selected or next target, or gives up the present one. It never gives up a great creature or
    /// an opponent on maps where all fight all.
    /// </summary>
    public bool SearchAttackButton()
    {
        if (Wish.Against is { IsThere: true } fight
            && (ProcessAuto == EAutoType.AT_NONE || CMainCamera.FightsGreat || IsEachAlone) && !MeansAnother)
        {
            if (Clock.RealNow >= fight.GoesBackUntil && !CMainCamera.FightsGreat && !IsEachAlone)
            {
                DeselectedObject(fight.Whom);
                Wish = Wish with { Against = null };
                return false;
            }
            Wish = Wish with { Place = null, Work = null };
            return true;
        }
        if (GetSelectedObject() is { } selected && SelectedObject(selected) && HaveAttackTarget())
        {
            SetMonsterImmediatelyAttack(GetAttackTarget());
            return true;
        }
        return COption.OptionTargetViewFirstTabRhsTop
            && ByButton(ButtonOrder.Attack) is { } target && SetAttackTarget(target, forced: true);
    }

    /// <summary>Tells the player that there is no target. Before and after a fight the message says that nobody can be attacked yet, or any more.</summary>
    public static void RefuseNobody() =>
        CNotice.Refuse(CLocalization.GetValue(IsWarAhead ? "Monarch_Player_Skill_Fail" : WorldBossManager.NoTarget));

    /// <summary>The target button: selects the next target without attacking it. Repeated presses go through all of them, nearest first.</summary>
    public bool SearchTargetButton()
    {
        if (!_offers.Runs)
        {
            _offered.Clear();
        }
        _offers.Begin();
        if (!COption.OptionTargetViewFirstTabLhsTop || (Next() ?? NextRound()) is not { } target || IsSelectedObject(target))
        {
            return false;
        }
        _offered.Add(target);
        SelectedObject(target);
        return true;

        CObjectBase? Next() => FindRival(_offered) ?? ByButton(ButtonOrder.Target, _offered);

        CObjectBase? NextRound()
        {
            _offered.Clear();
            return Next();
        }
    }

    private CObjectBase? SearchUsual()
    {
        CResManager registry = CResManager.s_Instance;
        if (First(found => registry.GetMyPlayerAttackMonster(found)) is { } attacker)
        {
            return attacker;
        }
        if (Pursuit is Pursuit.Hunt { Kind: not 0 and var kind })
        {
            if (First(found => registry.GetMonsterList(found, isInViewport: false, kind), inScope: false) is { } wanted)
            {
                return wanted;
            }
            if (CMapManager.s_Instance.NearestHerd(kind) is { } herd && !CGameUtility.IsNear(herd))
            {
                MoveAttackPos.SetPos(herd);
                return null;
            }
        }
        bool quest = ProcessAuto == EAutoType.AT_QUEST;
        return FirstMonster(Nearby && !quest, !quest) ?? First(found =>
        {
            if (IsEachAlone)
            {
                registry.GetPlayerList_WorldBoss(found, isInViewport: true);
                registry.GetNpcActionList(found, Nearby);
            }
            else if (HasSides)
            {
                registry.GetPlayerList(found, isOnlyEnemy: true, isExceptSafeZone: true);
                registry.GetNpcActionList(found, Nearby);
            }
            if (!(IsEachAlone || HasSides) || CMapManager.IsBattleMap)
            {
                registry.GetDestroyObjectList(found, Nearby, team: CMapManager.IsBattleMap ? m_nTeam : 0);
            }
        });
    }

    /// <summary>In the islet war, players are attacked before monsters.</summary>
    private CObjectBase? SearchInOccupyWar()
    {
        CResManager registry = CResManager.s_Instance;
        CObjectBase?[] except = NotThese;
        return First(found => GetPkPlayer(found, except))
            ?? First(found => registry.GetMyPlayerAttackMonster(found, except))
            ?? First(found =>
            {
                registry.GetPlayerList(found, isOnlyEnemy: true, isExceptSafeZone: true);
                registry.GetNpcActionList(found, Nearby);
                registry.GetDestroyObjectList(found, Nearby, team: m_nTeam);
            })
            ?? FirstMonster(Nearby, ProcessAuto != EAutoType.AT_QUEST)
            ?? First(found => registry.GetDestroyObjectList(found, Nearby));
    }

    /// <param name="order">The kinds of targets to look for.</param>
    /// <param name="offered">Targets to leave out, as they have been offered already.</param>
    private CObjectBase? ByButton(ButtonOrder order, params IEnumerable<CObjectBase> offered)
    {
        CResManager registry = CResManager.s_Instance;
        CObjectBase?[] except = [.. NotThese, .. offered];
        bool peace = !InWar;
        bool watched = peace && CMapManager.HasInstance && !CMapManager.s_Instance.IsNotPlayerInfo;
        if (order.Players && First(found => GetPkPlayer(found, except)) is { } player)
        {
            return player;
        }
        if (order.Attackers && First(found => registry.GetMyPlayerAttackMonster(found, except)) is { } attacker)
        {
            return attacker;
        }
        if (watched && order.Guilds && CNetData.s_Instance.IsGuild()
            && First(found =>
                registry.GetPlayerList(found, isOnlyEnemy: true, isExceptSafeZone: true,
                    guildRelation: EGuildRelation.Enemy, except: except)) is { } enemy)
        {
            return enemy;
        }
        if (watched && order.Watched
            && First(found =>
                registry.GetAlertPlayerList(found, isInViewport: true, isOnlyEnemy: true, isExceptSafeZone: true, except)) is { } alert)
        {
            return alert;
        }
        if (IsEachAlone && First(found => registry.GetPlayerList_WorldBoss(found, isInViewport: true, except)) is { } opponent)
        {
            return opponent;
        }
        CActorMonster? creature = Creature(order, except);
        return !HasSides ? creature : new[]
        {
            First(found => registry.GetPlayerList(found, isOnlyEnemy: true, isExceptSafeZone: true, except: except)),
            creature,
            First(found =>
            {
                registry.GetNpcActionList(found, isInViewport: true, except);
                registry.GetDestroyObjectList(found, isInViewport: true, team: m_nTeam, except: except);
            }),
        }.OfType<CObjectBase>().MinBy(found => CalcTargetDist(found) + (found is CObjectDestroy ? TowersWait : 0));
    }

    private CActorMonster? Creature(ButtonOrder order, CObjectBase?[] except)
    {
        if (!order.Monsters && !order.Quest)
        {
            return null;
        }
        _monsters.Clear();
        CResManager.s_Instance.GetMonsterList(_monsters, Nearby, quest: !order.Monsters, except: except);
        _monsters.Sort(order.Compare);
        return _monsters.Find(found => IsWorthFighting(found, order.InScope));
    }

    /// <summary>The nearest player of another world; on cross-world maps they come first.</summary>
    private CObjectBase? FindRival(IEnumerable<CObjectBase> offered) => !InWar && CMapManager.Rules.IsCrossWorld
        ? First(found =>
            CResManager.s_Instance.GetCrossWorldPlayerListNew(found, isInViewport: true,
                isOnlyEnemy: true, isAllience: false, isExceptSafeZone: true, [.. NotThese, .. offered]))
        : null;

    /// <summary>The nearest target that is worth fighting.</summary>
    private CObjectBase? First(Action<List<CObjectBase>> source, bool inScope = true)
    {
        _found.Clear();
        source(_found);
        _found.Sort(CGameUtility.SortObjectByPathDistance);
        return _found.Find(found => IsWorthFighting(found, inScope));
    }

    /// <summary>The best monster to fight. Automatic hunting takes monsters that are much too strong only if there are no others.</summary>
    private CActorMonster? FirstMonster(bool inView, bool inScope)
    {
        _monsters.Clear();
        CResManager.s_Instance.GetMonsterList(_monsters, inView);
        bool hunts = ProcessAuto == EAutoType.AT_BATTLE;
        return _monsters.Where(found => IsWorthFighting(found, inScope))
            .MinBy(found => (hunts && found.IsMuchStronger, CGameUtility.Rank(found)));
    }

    private bool IsWorthFighting(CObjectBase target, bool inScope) =>
        target is { IsAlive: true } and not CActorBase { IsHide: true }
        && !(target is CActorPlayer && target.InSafeZone) && CanBeStruck(target)
        && CResManager.CheckMannerModeTargetState(target) && (!inScope || IsInScope(target)) && !IsBeyondReach(target);

    private static bool IsInScope(CObjectBase target) => !CMainCamera.HasInstance
        || CMainCamera.s_Instance.GetCameraTargetDist(target.Node.Position)
            <= (Nearby ? CGameUtility.c_fSearchNearness : CGameUtility.c_fSearchLongdistance);

    /// <summary>The kinds of targets that a button looks for, as chosen in the options.</summary>
    private readonly record struct ButtonOrder(bool Players, bool Attackers,
        bool Guilds, bool Watched, bool Monsters, bool Quest, bool InScope)
    {
        public static ButtonOrder Attack => new(
            Players: COption.OptionTargetViewFirstTabRhsRanking1,
            Attackers: COption.OptionTargetViewFirstTabRhsRanking2, Guilds: COption.OptionTargetViewFirstTabRhsRanking3,
            Watched: COption.OptionTargetViewFirstTabRhsRanking4, Monsters: COption.OptionTargetViewFirstTabRhsRanking7,
            Quest: COption.OptionTargetViewFirstTabRhsRanking5, InScope: false);

        public static ButtonOrder Target => new(
            Players: COption.OptionTargetViewFirstTabLhsRanking1,
            Attackers: COption.OptionTargetViewFirstTabLhsRanking2, Guilds: COption.OptionTargetViewFirstTabLhsRanking3,
            Watched: COption.OptionTargetViewFirstTabLhsRanking4, Monsters: COption.OptionTargetViewFirstTabLhsRanking7,
            Quest: COption.OptionTargetViewFirstTabLhsRanking5, InScope: true);

        /// <summary>Monsters that attack by themselves come first if players on the watch list do: both have the same option.</summary>
        private bool FirstStrikers => Watched;

        private static bool IsClose(CActorMonster monster) => CGameUtility.IsNear(monster.Node.Position);

        /// <summary>True for monsters that are much too strong. A great creature right in front of the player is excepted: the player probably means it.</summary>
        private static bool IsDeadly(CActorMonster monster) => monster.IsMuchStronger && !(monster.IsGreat && IsClose(monster));

        public int Compare(CActorMonster a, CActorMonster b)
        {
            int order = IsDeadly(a).CompareTo(IsDeadly(b)); // much too strong ones last
            order = order == 0 ? IsClose(b).CompareTo(IsClose(a)) : order; // nearby ones before those farther away
            order = order == 0 && FirstStrikers && IsClose(a) ? b.AttackFirst.CompareTo(a.AttackFirst) : order;
            order = order == 0 && Quest && IsClose(a) ? b.IsQustObject.CompareTo(a.IsQustObject) : order;
            return order == 0 ? CGameUtility.SortObjectByPathDistance(a, b) : order;
        }
    }
}

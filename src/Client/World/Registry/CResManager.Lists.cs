using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Lists of possible targets for the player. The methods add to the given list without emptying it; objects named in <c>except</c> are left out.</summary>
internal sealed partial class CResManager
{
    public int GetActorCount(EObjectBaseType type) => type switch
    {
        OT_ACTOR_PLAYER => EnterPlayers.Count,
        OT_ACTOR_MONSTER => EnterMonsters.Count,
        OT_ACTOR_NPC_NORMAL => EnterNpcNormals.Count,
        OT_ACTOR_NPC_ACTION => EnterNpcActions.Count,
        OT_ACTOR_PET => EnterPets.Count,
        _ => 0,
    };

    /// <summary>Updates the guild names of all players after friends or enemies have changed.</summary>
    public void ShowGuilds()
    {
        foreach (CEnterPlayer entry in EnterPlayers.Values)
        {
            entry.ActorObj.Alive()?.HudUnitManager?.SetGuild(entry.PlayerData?.m_nGuildUID ?? 0);
        }
    }

    public void GetPlayerList(List<CObjectBase> list, bool isInViewport = true, bool isOnlyEnemy = false,
        bool isExceptSafeZone = false, EGuildRelation guildRelation = EGuildRelation.None, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true, player =>
            !player.IsHide && (guildRelation == EGuildRelation.None || player.GetGuildRelation() == guildRelation)
            && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetPlayerList_WorldBoss(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone: false, except, watched: false, static player => !player.IsMyPlayer);

    /// <summary>Adds the players on the watch list.</summary>
    public void GetAlertPlayerList(List<CObjectBase> list, bool isInViewport,
        bool isOnlyEnemy, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true, player =>
            !player.IsHide && CNetData.s_Instance.m_FriendData.IsAlreadyAlertFriend(player.m_nID)
            && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetTeamBattlePlayerListNew(List<CObjectBase> list, bool isInViewport,
        bool isOnlyEnemy, bool isAlliance, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true,
            player => player.m_nTeam == My.m_nTeam == isAlliance && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetCrossWorldPlayerListNew(List<CObjectBase> list, bool isInViewport,
        bool isOnlyEnemy, bool isAllience, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: false,
            player => My.IsEnemy_CrossWorld(player, isOnlyEnemy, isAllience));

    /// <summary>Adds monsters. In manner mode, those that others are fighting are left out.</summary>
    /// <param name="list">The list to add to.</param>
    /// <param name="isInViewport">True for only those in view.</param>
    /// <param name="tableIndex">Only this kind; 0 means all.</param>
    /// <param name="quest">True for only those that a quest needs.</param>
    /// <param name="except">Left out of the list.</param>
    public void GetMonsterList<T>(List<T> list, bool isInViewport, uint tableIndex = 0, bool quest = false, params CObjectBase?[] except)
        where T : CObjectBase =>
        AddMonsters(list, isInViewport, except, monster => (tableIndex == 0 || monster.m_nTableIndex == tableIndex)
            && (!quest || monster.IsQustObject) && CheckMannerModeTargetState(monster));

    public void GetBossMonster<T>(List<T> list, params CObjectBase?[] except) where T : CObjectBase =>
        AddMonsters(list, isInViewport: true, except, static monster => monster.MonsterType == EMonsterType.MT_BOSS);

    /// <summary>Adds the monsters that attack the player's character.</summary>
    public void GetMyPlayerAttackMonster<T>(List<T> list, params CObjectBase?[] except) where T : CObjectBase =>
        AddMonsters(list, isInViewport: true, except, static monster => monster.m_nAttackTargetObjectID == CActorMyPlayer.MyUID);

    /// <summary>Called when the player's character jumps to another place: attacks that are still being shown must not hit it there.</summary>
    public void LoseAttackers()
    {
        foreach (CEnterMonster entry in EnterMonsters.Values.Where(static entry =>
            entry.ActorObj.Alive()?.m_nAttackTargetObjectID == CActorMyPlayer.MyUID))
        {
            entry.ActorObj!.LoseTarget();
        }
    }

    public void GetNpcActionList(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterNpcActions.Values, isInViewport, except,
            static npc => CActorMyPlayer.HasInstance && npc.IsAlive && My.IsEnemy(npc, playerTeam: false));

    public void GetDomainNpcActionList(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterNpcActions.Values, isInViewport, except, static npc =>
            CActorMyPlayer.HasInstance && npc.IsAlive && My.IsEnemy(npc, playerTeam: false)
            && (int)((CActorNpcAction)npc).NpcData.Npc_Action_Team != My.m_nTeam);

    public void GetDropitemList(List<CDropitemBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterDropitems.Values, isInViewport, except, static _ => true);

    /// <summary>Called when the player travels: automatic play won't go back for these items, even if they stay in view.</summary>
    public void LeaveDropitems()
    {
        List<CDropitemBase> left = [];
        GetDropitemList(left, isInViewport: false);
        left.ForEach(static item => item.IsLeft = true);
    }

    /// <summary>Adds the objects that don't belong to <paramref name="team"/>.</summary>
    public void GetDestroyObjectList(List<CObjectBase> list, bool isInViewport,
        uint tableIndex = 0, int team = 0, params CObjectBase?[] except) =>
        Add(list, EnterDestroy.Values, isInViewport, except,
            thing => (tableIndex == 0 || thing.m_nTableIndex == tableIndex) && thing.m_nTeam != team);

    public CActorNpcNormal? FindNpcNormalBatchIndex(uint index) => Placed(EnterNpcNormals, index) as CActorNpcNormal;
    public CObjectInteraction? FindInteractionObjectBatchIndex(uint index) => Placed(EnterInteractions, index) as CObjectInteraction;
    public CObjectDestroy? FindDestroyObjectBatchIndex(uint index) => Placed(EnterDestroy, index) as CObjectDestroy;

    /// <summary>Whether the player may attack a monster. In manner mode not if others are fighting it, except in dungeons where all fight together.</summary>
    public static bool CheckMannerModeTargetState(CObjectBase? target) =>
        !COption.MannerMode || target is not CActorMonster monster || monster.IsAttackPublicTarget() || CMapManager.Rules.IsShared;

    private static CActorMyPlayer My => CActorMyPlayer.s_Instance;

    /// <param name="watched">True to note for the server that players were offered as targets.</param>
    private void AddPlayers(List<CObjectBase> list, bool isInViewport, bool isExceptSafeZone,
        CObjectBase?[] except, bool watched, Predicate<CActorPlayer> wanted)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        int before = list.Count;
        Add(list, EnterPlayers.Values, isInViewport, except,
            player => player.IsAlive && !(isExceptSafeZone && player.InSafeZone) && wanted((CActorPlayer)player));
        if (watched && list.FindIndex(before, static player => !player.IsMyPlayer) >= 0)
        {
            CNetData.s_Instance.m_macroHitData.m_blCheckListPKPlayer = true;
        }
    }

    private void AddMonsters<T>(List<T> list, bool isInViewport, CObjectBase?[] except, Predicate<CActorMonster> wanted)
        where T : CObjectBase =>
        Add(list, EnterMonsters.Values, isInViewport, except, monster => monster.IsAlive && wanted((CActorMonster)monster));

    private static void Add<T>(List<T> list, IEnumerable<IEntry> entries,
        bool isInViewport, CObjectBase?[] except, Predicate<CObjectBase> wanted)
        where T : CObjectBase
    {
        foreach (IEntry entry in entries)
        {
            if (entry.Object.Alive() is T { Inited: true } found && (!isInViewport || found.InViewport)
                && wanted(found) && Array.IndexOf(except, found) < 0)
            {
                list.Add(found);
            }
        }
    }

    private static CObjectBase? Placed<T>(Dictionary<uint, T> entries, uint index) where T : IEntry
    {
        foreach (T entry in entries.Values)
        {
            if (entry.Object.Alive() is { } found && found.BatchIndex == index
                && (found is not CActorMonster || (found.IsAlive && found.Inited)))
            {
                return found;
            }
        }
        return null;
    }
}

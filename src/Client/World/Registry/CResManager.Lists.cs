using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>
/// Candidates for the player's next target. All lists are added to and never emptied; who is named as an exception stays out.
/// </summary>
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

    /// <summary>Who is friend or enemy has changed.</summary>
    public void ShowGuilds()
    {
        foreach (CEnterPlayer entry in EnterPlayers.Values)
        {
            entry.ActorObj.Alive()?.HudUnitManager?.SetGuild(entry.PlayerData?.m_nGuildUID ?? 0);
        }
    }

    public void GetPlayerList(List<CObjectBase> list, bool isInViewport = true, bool isOnlyEnemy = false, bool isExceptSafeZone = false, EGuildRelation guildRelation = EGuildRelation.None, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true, player =>
            !player.IsHide && (guildRelation == EGuildRelation.None || player.GetGuildRelation() == guildRelation) && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetPlayerList_WorldBoss(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone: false, except, watched: false, static player => !player.IsMyPlayer);

    /// <summary>Players that the character watches out for.</summary>
    public void GetAlertPlayerList(List<CObjectBase> list, bool isInViewport, bool isOnlyEnemy, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true, player =>
            !player.IsHide && CNetData.s_Instance.m_FriendData.IsAlreadyAlertFriend(player.m_nID) && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetTeamBattlePlayerListNew(List<CObjectBase> list, bool isInViewport, bool isOnlyEnemy, bool isAlliance, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: true, player => player.m_nTeam == My.m_nTeam == isAlliance && (!isOnlyEnemy || My.IsEnemy(player, playerTeam: true)));

    public void GetCrossWorldPlayerListNew(List<CObjectBase> list, bool isInViewport, bool isOnlyEnemy, bool isAllience, bool isExceptSafeZone, params CObjectBase?[] except) =>
        AddPlayers(list, isInViewport, isExceptSafeZone, except, watched: false, player => My.IsEnemy_CrossWorld(player, isOnlyEnemy, isAllience));

    /// <summary>None that others are fighting, if the player has good manners.</summary>
    /// <param name="list">Gets them.</param>
    /// <param name="isInViewport">Only those that are seen.</param>
    /// <param name="tableIndex">One kind only; 0 for all.</param>
    /// <param name="quest">Only those that a quest needs.</param>
    /// <param name="except">Stay out.</param>
    public void GetMonsterList<T>(List<T> list, bool isInViewport, uint tableIndex = 0, bool quest = false, params CObjectBase?[] except) where T : CObjectBase =>
        AddMonsters(list, isInViewport, except, monster => (tableIndex == 0 || monster.m_nTableIndex == tableIndex)
            && (!quest || monster.IsQustObject) && CheckMannerModeTargetState(monster));

    public void GetBossMonster<T>(List<T> list, params CObjectBase?[] except) where T : CObjectBase =>
        AddMonsters(list, isInViewport: true, except, static monster => monster.MonsterType == EMonsterType.MT_BOSS);

    /// <summary>Those that are after my character.</summary>
    public void GetMyPlayerAttackMonster<T>(List<T> list, params CObjectBase?[] except) where T : CObjectBase =>
        AddMonsters(list, isInViewport: true, except, static monster => monster.m_nAttackTargetObjectID == CActorMyPlayer.MyUID);

    /// <summary>My character is suddenly elsewhere: blows that are still seen aren't for it any more.</summary>
    public void LoseAttackers()
    {
        foreach (CEnterMonster entry in EnterMonsters.Values.Where(static entry => entry.ActorObj.Alive()?.m_nAttackTargetObjectID == CActorMyPlayer.MyUID))
        {
            entry.ActorObj!.LoseTarget();
        }
    }

    public void GetNpcActionList(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterNpcActions.Values, isInViewport, except, static npc => CActorMyPlayer.HasInstance && npc.IsAlive && My.IsEnemy(npc, playerTeam: false));

    public void GetDomainNpcActionList(List<CObjectBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterNpcActions.Values, isInViewport, except, static npc => CActorMyPlayer.HasInstance && npc.IsAlive && My.IsEnemy(npc, playerTeam: false)
            && (int)((CActorNpcAction)npc).NpcData.Npc_Action_Team != My.m_nTeam);

    public void GetDropitemList(List<CDropitemBase> list, bool isInViewport, params CObjectBase?[] except) =>
        Add(list, EnterDropitems.Values, isInViewport, except, static _ => true);

    /// <summary>The player travels on: what lies about now may still be in view from there.</summary>
    public void LeaveDropitems()
    {
        List<CDropitemBase> left = [];
        GetDropitemList(left, isInViewport: false);
        left.ForEach(static item => item.IsLeft = true);
    }

    /// <summary>Those of another team.</summary>
    public void GetDestroyObjectList(List<CObjectBase> list, bool isInViewport, uint tableIndex = 0, int team = 0, params CObjectBase?[] except) =>
        Add(list, EnterDestroy.Values, isInViewport, except, thing => (tableIndex == 0 || thing.m_nTableIndex == tableIndex) && thing.m_nTeam != team);

    public CActorNpcNormal? FindNpcNormalBatchIndex(uint index) => Placed(EnterNpcNormals, index) as CActorNpcNormal;
    public CObjectInteraction? FindInteractionObjectBatchIndex(uint index) => Placed(EnterInteractions, index) as CObjectInteraction;
    public CObjectDestroy? FindDestroyObjectBatchIndex(uint index) => Placed(EnterDestroy, index) as CObjectDestroy;

    /// <summary>With good manners one leaves others their monsters, except where everybody fights together.</summary>
    public static bool CheckMannerModeTargetState(CObjectBase? target) =>
        !COption.MannerMode || target is not CActorMonster monster || monster.IsAttackPublicTarget()
        || (CMapManager.HasInstance && CMapManager.s_Instance.MapType is EMapType.MT_GUILDRAID_DUNGEON or EMapType.MT_STYLE_DUNGEON or EMapType.MT_COLOSSEUM_DUNGEON);

    private static CActorMyPlayer My => CActorMyPlayer.s_Instance;

    /// <param name="watched">The server hears that players were offered as targets.</param>
    private void AddPlayers(List<CObjectBase> list, bool isInViewport, bool isExceptSafeZone, CObjectBase?[] except, bool watched, Predicate<CActorPlayer> wanted)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        int before = list.Count;
        Add(list, EnterPlayers.Values, isInViewport, except, player => player.IsAlive && !(isExceptSafeZone && player.InSafeZone) && wanted((CActorPlayer)player));
        if (watched && list.FindIndex(before, static player => !player.IsMyPlayer) >= 0)
        {
            CNetData.s_Instance.m_macroHitData.m_blCheckListPKPlayer = true;
        }
    }

    private void AddMonsters<T>(List<T> list, bool isInViewport, CObjectBase?[] except, Predicate<CActorMonster> wanted) where T : CObjectBase =>
        Add(list, EnterMonsters.Values, isInViewport, except, monster => monster.IsAlive && wanted((CActorMonster)monster));

    private static void Add<T>(List<T> list, IEnumerable<IEntry> entries, bool isInViewport, CObjectBase?[] except, Predicate<CObjectBase> wanted) where T : CObjectBase
    {
        foreach (IEntry entry in entries)
        {
            if (entry.Object.Alive() is T { Inited: true } found && (!isInViewport || found.InViewport) && wanted(found) && Array.IndexOf(except, found) < 0)
            {
                list.Add(found);
            }
        }
    }

    private static CObjectBase? Placed<T>(Dictionary<uint, T> entries, uint index) where T : IEntry
    {
        foreach (T entry in entries.Values)
        {
            if (entry.Object.Alive() is { } found && found.BatchIndex == index && (found is not CActorMonster || (found.IsAlive && found.Inited)))
            {
                return found;
            }
        }
        return null;
    }
}

/*
 * Keeps one icon node for each object that deserves one, with the pairs held in m_dicIcon.
 * Messages about placed, removed or changed objects lead to AddObject and RemoveObject, and IconOf
 * decides which template, if any, suits the object. PlaceIcons then moves the icons around the
 * player and switches them on or off whenever OnLateFrame asks for it. A removed icon is switched
 * off and queued under its node name, where GetIconRes looks before it copies a template.
 */
using R3;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>The icons on the minimap, for characters, creatures and things that the player should notice. Icons that are no longer needed are used again.</summary>
internal sealed partial class CUIMinimap
{
    /// <summary>
    /// Distance in world units, height included, from which the guide to the rare creature is
    /// shown; nearer than this it is hidden.
    /// </summary>
    private const float InSight = 7;
    /// <summary>
    /// Indexed by team number minus 5, so the order matters: team 7 takes index 2 and gives
    /// "UI_DomainWar_Icon_GuardStone_Green". WarSign lets only teams 5 to 10 through, which matches
    /// the six entries.
    /// </summary>
    private static readonly string[] s_domainColours = ["Blue", "Orange", "Green", "Purple", "Red", "Yellow"];

    [Widget] private Node m_objGuideRareMonster = null!;
    [Widget] private Node m_iconEnemyPlayerOutside = null!;
    [Widget] private Node m_iconGuildPlayer = null!;
    [Widget] private Node m_iconPartyPlayer = null!;
    [Widget] private Node m_iconBossMonster = null!;
    [Widget] private Node m_iconNpc = null!;
    [Widget] private Node m_iconWar = null!;
    [Widget] private Node m_iconPortal_Dungeon = null!;
    [Widget] private Node m_iconPortal_Zone = null!;
    private readonly Dictionary<Component, Node> m_dicIcon = [];
    /// <summary>
    /// Switched-off icons by node name. Reuse depends on a copy bearing the name of its template,
    /// because icons are stored under their own name and looked up under the template's.
    /// </summary>
    private readonly Dictionary<string, Queue<Node>> m_dicRestoreIcon = [];
    /// <summary>
    /// Filled and emptied within PlaceIcons, so that m_dicIcon isn't changed while it is being
    /// walked through.
    /// </summary>
    private readonly List<Component> _gone = [];
    /// <summary>
    /// Option value at the last PlaceIcons; a difference makes all monsters choose their icons
    /// again.
    /// </summary>
    private bool _monstersShown;

    private static bool EverybodyFights => CNetData.s_Instance.SColosseumData.m_bMapIn;

    /// <summary>Adds the icon of an object, or replaces it if the object has changed.</summary>
    public void AddObject(Component thing)
    {
        // Comes first so that the old icon is back in its queue before a new one is sought, and so
        // that an object which no longer deserves an icon ends up without one.
        RemoveObject(thing);
        // The type test is needed because overloads are chosen by declared type: without it, every
        // Component would go to the overload for placed portals and persons.
        if (CMapManager.HasInstance && (thing is CObjectBase found ? IconOf(found) : IconOf(thing)) is { } icon)
        {
            // After ShowPicture _shownAt is NaN, so this place is only provisional then; the next
            // PlaceIcons sets the real one and also switches a reused icon on.
            icon.Get<UIBox>()!.Slide(OnMap(thing.Node.Position, _shownAt));
            m_dicIcon[thing] = icon;
        }
    }

    public void RemoveObject(Component thing)
    {
        if (m_dicIcon.Remove(thing, out Node? icon))
        {
            icon.ActiveSelf = false;
            m_dicRestoreIcon.GetOrCreateValue(icon.Name).Enqueue(icon);
        }
    }

    /// <summary>Updates the icons of all monsters.</summary>
    public void UpdateMonster()
    {
        foreach (CEnterMonster monster in CResManager.s_Instance.EnterMonsters.Values)
        {
            if (monster.ActorObj.Alive() is { } actor)
            {
                AddObject(actor);
            }
        }
    }

    private void ListenForObjects()
    {
        this.Hear(CNetHandler.s_Instance.GuildRaidsListed, _ => ShowPortals());
        this.Hear(CNetHandler.s_Instance.PartyChanged, ShowPlayers);
        this.Hear(CNetHandler.s_Instance.GuildTold, news =>
        {
            // Membership decides between the guild icon and none, so other guild news needs no
            // update here.
            if (news is CNetHandler.EGuildNews.Membership or CNetHandler.EGuildNews.Members)
            {
                ShowPlayers();
            }
        });
        Broker.Receive<WorldMessages.Changed>().Subscribe(changed =>
        {
            if (changed.Object.Inited)
            {
                AddObject(changed.Object);
            }
        }).EndWith(this);
        Broker.Receive<WorldMessages.Placed>().Subscribe(placed =>
        {
            if (placed.On)
            {
                AddObject(placed.Object);
            }
            else
            {
                RemoveObject(placed.Object);
            }
        }).EndWith(this);
        // Objects that were there before the subscriptions are fetched once. One that is also
        // announced does no harm, since AddObject replaces its icon.
        List<CObjectBase> present = [];
        CResManager.s_Instance.CollectObjects(present);
        present.ForEach(AddObject);
    }

    /// <summary>Updates the icons of all players, after the player's party or guild has changed.</summary>
    private void ShowPlayers()
    {
        // Party and guild are read only when an icon is chosen, so each other player is added
        // again.
        foreach (uint id in CResManager.s_Instance.EnterPlayers.Keys)
        {
            if (CResManager.s_Instance.FindPlayer(id) is { IsMyPlayer: false } player)
            {
                AddObject(player);
            }
        }
    }

    /// <summary>Updates the icons of portals, some of which open and close.</summary>
    private void ShowPortals()
    {
        foreach (CEditorPortal portal in CMapManager.s_Instance.DetailContainer.m_dicPortal.Values)
        {
            RemoveObject(portal);
            AddObject(portal);
        }
    }

    private void AddPlacements()
    {
        CMapObjectContainer placed = CMapManager.s_Instance.DetailContainer;
        ShowPortals();
        foreach (CEditorNpc person in placed.m_dicNpc.Values)
        {
            AddObject(person);
        }
    }

    private void PlaceIcons(Vector3 player)
    {
        // Must stay ahead of the loop: UpdateMonster adds to m_dicIcon, and adding during the
        // enumeration would throw.
        if (_monstersShown != COption.OutputMonsterShowOnMinimap)
        {
            _monstersShown = COption.OutputMonsterShowOnMinimap;
            UpdateMonster();
        }
        // The full size serves as the limit on each side of the player, since the map turns. With
        // a square mask of 200, a corner is about 141 from the middle, still within 200.
        Vector2 reach = m_trMask.Get<UIBox>()!.Size;
        // Icons are children of m_trMapBase and turn with it; the inverse rotation keeps them
        // upright.
        Quaternion upright = Quaternion.Inverse(m_trMapBase.LocalRotation);
        foreach ((Component thing, Node icon) in m_dicIcon)
        {
            // A dictionary key can't be a null reference, so this holds only through Component's
            // own comparison, for an object that is gone. The reference still works as a key for
            // RemoveObject.
            if (thing == null)
            {
                _gone.Add(thing!);
                continue;
            }
            Vector2 at = OnMap(thing.Node.Position, player);
            icon.ActiveSelf = MathF.Abs(at.X) <= reach.X && MathF.Abs(at.Y) <= reach.Y
                && thing is not CObjectBase { IsAlive: false } and not CActorPlayer { IsHide: true } && !WorldBossManager.IsWorldBossMode;
            icon.Get<UIBox>()!.Slide(at);
            icon.LocalRotation = upright;
        }
        foreach (Component gone in _gone)
        {
            RemoveObject(gone);
        }
        _gone.Clear();
    }

    private Node? IconOf(CObjectBase thing)
    {
        switch (thing.m_eObjectType)
        {
            // The order decides: a party member keeps the party icon even where everybody fights,
            // and there a guild member counts as an enemy. Elsewhere a stranger gets no icon.
            case OT_ACTOR_PLAYER
                when thing is CActorPlayer { GetPlayerType: CActorPlayer.EPlayerType.PT_PLAYER } player
                    && (EverybodyFights || !CMapManager.s_Instance.IsNotPlayerInfo):
                return CNetData.s_Instance.Party.Members.TryGet(player.m_nID, out CNetData.CPartyMember? member) ? MemberIcon(member)
                    : EverybodyFights ? GetIconRes(m_iconEnemyPlayerOutside)
                    : player.IsGuildMember ? GetIconRes(m_iconGuildPlayer) : null;
            // Teams 2 to 4 are attackers numbered from 1, so a protecting stone of team 3 in a
            // siege gets the sign ending in "AttackTeam2".
            case OT_OBJECT_DESTROY when WarSign(thing) is { } sign:
                return Sign(m_iconWar, sign);
            // A quest monster passes even with the option off, but its grade must still be one of
            // those listed below.
            case OT_ACTOR_MONSTER when thing.IsQustObject || COption.OutputMonsterShowOnMinimap:
                return CGameTable.MonsterData.GetValue(thing.m_nTableIndex).Grade switch
                {
                    EMonsterType.MT_NONE or EMonsterType.MT_ELITE => GetIconRes(m_iconEnemyPlayerOutside),
                    EMonsterType.MT_BOSS => GetIconRes(m_iconBossMonster),
                    _ => null,
                };
            case OT_ACTOR_NPC_NORMAL
                when thing.IsQustObject
                    && CMapManager.s_Instance.FindNpc(thing.BatchIndex)
                        is { m_npcProperties.m_nIconType: not UI_MINIMAP_ICON.None and var type }:
                return PersonIcon(type);
            case OT_ACTOR_NPC_ACTION
                when thing.IsAlive
                    && CMapManager.s_Instance.FindNpcAction(thing.BatchIndex)
                        is { m_npcProperties.m_nIconType: not UI_MINIMAP_ICON.None and var type }:
                return PersonIcon(type);
            default:
                return null;
        }
    }

    /// <summary>
    /// Null for a closed portal, a start position or an exit to an unknown map. Persons are
    /// compared by the numeric order of UI_MINIMAP_ICON, so new values must be inserted with care;
    /// types up to Npc_Quest get no icon here.
    /// </summary>
    private Node? IconOf(Component placed) => placed switch
    {
        CEditorPortal { On: true, m_portalProperties: { m_ePortalType: not CEditorDefine.PortalType.PT_STARTPOSITION } way }
            when CGameTable.MapData.IsKey(way.m_nExitMapID) =>
            GetIconRes(CGameTable.MapData.GetValue(way.m_nExitMapID).MapType == EMapType.MT_DUNGEON
                ? m_iconPortal_Dungeon
                : m_iconPortal_Zone),
        CEditorNpc { m_npcProperties: { m_nIconType: > UI_MINIMAP_ICON.Npc_Quest } person } when IsStoreOpen(person.m_nStoreID) =>
            PersonIcon(person.m_nIconType),
        _ => null,
    };

    public static bool IsStoreOpen(uint store)
    {
        // A person whose store has no row counts as open and so keeps the icon.
        if (!CGameTable.NpcStore.TryGet(store, out var row))
        {
            return true;
        }
        DateTime now = GameTimer.GetServerTimeToDateTime();
        // A default time sets no limit on its side. Both comparisons are strict, so the store is
        // closed at the exact moment of either limit.
        return (row.Open_Time == default || row.Open_Time < now) && (row.Closing_Time == default || row.Closing_Time > now);
    }

    /// <summary>Icon of an object that a side holds in a war; null if no side holds it now.</summary>
    public static string? WarSign(CObjectBase thing) =>
        (CMapManager.IsBattleMap || CMapManager.IsWorldSiegeWarMap) && thing is CObjectDestroy { IsAlive: true, m_nTeam: > 0 } held
            ? WarSign(held.ObjectDataDestroy, (int)held.m_nTeam)
            : null;

    /// <summary>Icon of an object that a side can hold in a war; null for all other objects.</summary>
    public static string? WarSign(in CGameTable.SObjectDataDestroy row, int team) => (row.DestroyType, team) switch
    {
        (EDestroyObjectType.E_SIEWAR_PROTECT_STONE, 1) => "UI_SiegeWar_Icon_GuardTower_Defense",
        (EDestroyObjectType.E_SIEWAR_PROTECT_STONE, >= 2 and <= 4) => $"UI_SiegeWar_Icon_GuardTower_AttackTeam{team - 1}",
        (EDestroyObjectType.E_DOMAIN_PROTECT_STONE, >= 5 and <= 10) => $"UI_DomainWar_Icon_GuardStone_{s_domainColours[team - 5]}",
        (EDestroyObjectType.E_SIEWAR_PORTAL, _) => row.DestroySubType switch
        {
            ETDestroySubType.E_SIEGEWAR_NORMAL_MAP_PORTAL_B => "UI_HUD_Minimap_Siege_Portal_B",
            ETDestroySubType.E_SIEGEWAR_NORMAL_MAP_PORTAL_A => "UI_HUD_Minimap_Siege_Portal_A",
            ETDestroySubType.E_SIEGEWAR_ONLY_DEFENSE_TEAM_PORTAL => "UI_HUD_Minimap_Siege_Portal",
            _ => null,
        },
        (EDestroyObjectType.E_WORLDSIEGEWAR_TOWER, _) when TeamMark.Of(EMapType.MT_WORLD_SIEGE_WAR, team).Sprite is { Length: > 0 } sign =>
            sign,
        _ => null,
    };

    private Node MemberIcon(CNetData.CPartyMember member)
    {
        Node icon = GetIconRes(m_iconPartyPlayer);
        icon.Get<CUIMapMember>()!.Show(member);
        return icon;
    }

    /// <summary>
    /// The enum member's name is part of the sprite name, as in "UI_HUD_Minimap_Npc_Quest", so
    /// renaming a member breaks the lookup.
    /// </summary>
    private Node PersonIcon(UI_MINIMAP_ICON type) => Sign(m_iconNpc, $"UI_HUD_Minimap_{type}");

    private Node Sign(Node template, string sprite)
    {
        // A reused icon still bears its last sprite, so the sprite is set each time.
        Node icon = GetIconRes(template);
        icon.GetBelow<Picture>()!.Sprite = CSpriteAtlas.GetIconSprite(sprite);
        return icon;
    }

    /// <summary>Shows the direction to a rare creature until it is near enough to be seen.</summary>
    private void GuideRareMonster(Vector3 player)
    {
        // Without a creature the way is zero, shorter than InSight, and the guide stays hidden.
        Vector3 way = (CNetData.s_Instance.DeathTowerRareMonster?.Position ?? player) - player;
        m_objGuideRareMonster.ActiveSelf = CMapManager.IsDeathTowerMap && way.Length() >= InSight;
        // A way of (0, 0, 10) gives 0 degrees and (10, 0, 0) gives -90.
        m_objGuideRareMonster.LocalRotation = Turned(-MathF.Atan2(way.X, way.Z) * 180 / MathF.PI);
    }

    private Node GetIconRes(Node template) =>
        m_dicRestoreIcon.TryGetValue(template.Name, out Queue<Node>? waiting) && waiting.TryDequeue(out Node? icon)
            ? icon
            : template.Copy(m_trMapBase);
}

/*
 * Draws one row of the opponent list and remembers which object it stands for. CUIRaiderHUD calls
 * SetData for its rows at each drawing and whenever the target changes, so a row keeps no state
 * that has to be reset separately. SetData gets the name colour and a sprite name from
 * GetSlotInfo, which picks them by the type of the object, and ShowsIcon can still suppress the
 * icon. An empty sprite name stands for "no icon" throughout.
 */
using static Tiv.ETDestroySubType;

namespace Tiv;

/// <summary>A row in the list of opponents: the name, an icon, and whether it is the target or the selection.</summary>
internal sealed class CUIRaiderHUDSlot : CUIBase
{
    /// <summary>
    /// Indexed by the distance of the kind from E_DOMAIN_A_TEAM, so the order must follow the enum:
    /// A gives index 0 and "Blue". A further team in that range needs an entry here too.
    /// </summary>
    private static readonly string[] s_stones = ["Blue", "Orange", "Green", "Purple", "Red", "Yellow"];

    [Widget] public UIButton m_Button { get; private set; } = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Node m_Attack = null!;
    [Widget] private Node m_Select = null!;

    /// <summary>Key of the text for an empty row. Without it, an empty row is hidden.</summary>
    public string EmptyText { get; set; } = "";
    /// <summary>
    /// The object last given to SetData, or null for an empty row. CUIRaiderHUD reads it when the
    /// row is tapped and checks there that it is still alive.
    /// </summary>
    public CObjectBase? Target { get; private set; }

    public void SetData(CObjectBase? target)
    {
        Target = target;
        // The target and selection rows have an EmptyText and so remain visible when empty, while
        // the list rows have none and disappear.
        ACTIVE = target is not null || EmptyText.Length > 0;
        (m_NameText.Color, string sprite) = target is null ? (Color.White, "") : GetSlotInfo(target);
        m_NameText.Text = target?.GetName() ?? CLocalization.GetValue(EmptyText);
        // The "!" holds because a null target always comes with an empty sprite name, which ends
        // the condition before ShowsIcon is called.
        m_Icon.Sprite = sprite.Length > 0 && ShowsIcon(target!) ? CSpriteAtlas.GetIconSprite(sprite) : null;
        // Tests the sprite rather than its name, so the picture is also hidden when ShowsIcon
        // refuses or the atlas yields nothing.
        m_Icon.Node.ActiveSelf = m_Icon.Sprite != null;
        // Both marks compare the same SelectObject, so one object shows at most one of them. With
        // a null target both comparisons are false and the marks go out.
        m_Attack.ActiveSelf = target?.SelectObject == CObjectBase.ESelect.ST_ATTACK_TARGET;
        m_Select.ActiveSelf = target?.SelectObject == CObjectBase.ESelect.ST_SELECT;
    }

    /// <summary>Whether the icon may be shown. Some maps hide who other players are.</summary>
    private static bool ShowsIcon(CObjectBase target) =>
        target is not CActorPlayer
        || !CMapManager.HasInstance
        || !(CMapManager.s_Instance.IsNotPlayerInfo || CMapManager.On(EMapType.MT_WORLDBOSS));

    /// <summary>
    /// The first matching type wins, and only players get a name colour other than white. For a
    /// CActorNpcAction the side icon goes before the minimap icon, with the guard icon as the last
    /// resort. Types not listed get no icon.
    /// </summary>
    private static (Color Name, string Sprite) GetSlotInfo(CObjectBase target) => target switch
    {
        CActorPlayer player => (player.GetDefaultColor(), PlayerSprite(player)),
        CActorMonster monster => (Color.White, monster.MonsterType switch
        {
            EMonsterType.MT_BOSS => "UI_MainSearch_MonsterBoss",
            EMonsterType.MT_ELITE => "UI_MainSearch_MonsterElite",
            _ => "UI_MainSearch_MonsterNormal",
        }),
        CActorNpcNormal => (Color.White,
            PersonSprite(CMapManager.s_Instance.FindNpc(target.BatchIndex)?.m_npcProperties.m_nIconType, "UI_MainSearch_Npc_Etc")),
        CActorNpcAction person => (Color.White, SideSprite(person) ?? PersonSprite(
            CMapManager.s_Instance.FindNpcAction(target.BatchIndex)?.m_npcProperties.m_nIconType, "UI_MainSearch_Npc_Guard")),
        CObjectDestroy thing => (Color.White, DestroySprite(thing.ObjectDataDestroy.DestroySubType)),
        CObjectInteraction thing => (Color.White, thing.m_eInteractionEventType switch
        {
            EInteractionEventType.E_CATAPULT => "UI_MainSearch_Domain_Catapult",
            EInteractionEventType.E_MAGIC_SQUARE => "UI_MainSearch_Domain_Magic",
            _ => "",
        }),
        _ => (Color.White, ""),
    };

    /// <summary>Icon of an object that can be destroyed: its kind and its side.</summary>
    private static string DestroySprite(ETDestroySubType kind) => kind switch
    {
        E_SIEGEWAR_DEFENSE => "UI_MainSearch_Siege_GuardTower_Defense",
        >= E_SIEGEWAR_ATTACK_1_TEAM and <= E_SIEGEWAR_ATTACK_3_TEAM => $"UI_MainSearch_Siege_GuardTower_Attack{kind - E_SIEGEWAR_DEFENSE}",
        >= E_DOMAIN_A_TEAM and <= E_DOMAIN_F_TEAM => "UI_MainSearch_Domain_GuardStone_" + s_stones[kind - E_DOMAIN_A_TEAM],
        E_DOMAIN_BARRICADE => "UI_MainSearch_Domain_Barricade",
        E_SIEGEWAR_ONLY_DEFENSE_TEAM_PORTAL or E_SIEGEWAR_NORMAL_MAP_PORTAL_A or E_SIEGEWAR_NORMAL_MAP_PORTAL_B =>
            "UI_MainSearch_Siege_Portal",
        >= E_SIEGEWAR_WEIR_COMMON_CASTLE_GATE and <= E_SIEGEWAR_WEIR_DEFENSE_CASTLE_GATE => "UI_MainSearch_Siege_Gate",
        >= E_WORLDSIEGEWAR_LARGE_TOWER and <= E_WORLDSIEGEWAR_SMALL_TOWER => "UI_MainSearch_Domain_GuardStone_Blue",
        _ => "",
    };

    /// <summary>Icon of a character who fights for a side; null for all others.</summary>
    private static string? SideSprite(CActorNpcAction person) =>
        person is not { m_nTeam: > 0, NpcData.Npc_Action_Type: ENpcActionType.NAT_TEAM } ? null : person.NpcData.NpcActionSubType switch
        {
            ENpcActionSubType.E_DOMAIN_GUARD_TOWER => "UI_DomainWar_Icon_GuardTower",
            ENpcActionSubType.E_DOMAIN_COST or ENpcActionSubType.E_SIEGEWAR_COST => "UI_DomainWar_Icon_Cost",
            ENpcActionSubType.E_SIEGEWAR_MANAGER => "UI_SiegeWar_Icon_Keeper",
            ENpcActionSubType.E_SIEGEWAR_TELEPORT_NPC => "UI_SiegeWar_Icon_Portal",
            _ => null,
        };

    /// <summary>
    /// Both null, when the map has no entry for the character, and None lead to the fallback.
    /// Otherwise the name of the enum member becomes part of the sprite name, so renaming a member
    /// changes which sprite is looked up.
    /// </summary>
    private static string PersonSprite(UI_MINIMAP_ICON? icon, string otherwise) =>
        icon is { } type and not UI_MINIMAP_ICON.None ? $"UI_HUD_Minimap_{type}" : otherwise;

    /// <summary>
    /// Picks one icon by rank: the side on this map, then the warning for a watched player, then
    /// the hostile guild. The order of the returns is that ranking.
    /// </summary>
    private static string PlayerSprite(CActorPlayer player)
    {
        CNetData data = CNetData.s_Instance;
        if (TeamMark.Of(CMapManager.s_Instance.MapType, player.m_nTeam) is { Type: not CHudUnitManager.EHUD_TYPE.HT_NONE } side)
        {
            return side.Sprite;
        }
        // Tests a single bit of the setting: 2 and 3 pass, 1 and 4 don't. The same test guards the
        // hostile guild below.
        if ((CGameTable.GameConfig.UseFriendAlart & 2) != 0 && data.m_FriendData.IsAlreadyAlertFriend(player.m_nID))
        {
            return "UI_HUD_Icon_PlayerWarning";
        }
        // The guild is only looked up if the bit is set and the player's entry data exists;
        // without that data the player counts as not hostile.
        bool isHostile = (CGameTable.GameConfig.UseGuildEnemy & 2) != 0
            && player.EnterPlayer?.PlayerData is { } entry
            && data.m_GuildMyData.FindEnemyGuild((int)entry.m_nGuildUID);
        return isHostile ? "UI_SiegeWar_Icon_SideHostility" : "";
    }
}

using static Tiv.ContentDefine;

namespace Tiv;

/// <summary>Which window each button of a menu leads to, and the feature that can be switched off.</summary>
internal static class MenuEntries
{
    private const string NotHere = "Text_CantNotUseTeleportItem";
    private const int ScheduleLevel = 60;

    private static readonly string[] s_war = ["Btn_PVP", "Btn_Exchange", "Btn_CrossWorld"];
    private static readonly string[] s_otherWorld = ["Btn_Schedule", "Btn_CrossWorld", "Btn_PVP", "Btn_Exchange", "Btn_Dungeon", "Btn_DungeonStyle", "Btn_Battlefield"];
    private static readonly string[] s_tower = [.. s_otherWorld, "Btn_Making", "Btn_Friend", "Btn_Guild", "Btn_Ranking", "Btn_Post", "Btn_Restart", "Btn_Sponsor"];

    private static readonly Dictionary<string, (UI_UID Window, ContentDefine Content)> s_windows = new()
    {
        ["Btn_Inven"] = (UI_UID.Equip, CONTENT_INVEN),
        ["Btn_CharInfo"] = (UI_UID.StatInfoPanel, CONTENT_START),
        ["Btn_Skill"] = (UI_UID.Skill, CONTENT_SKILL),
        ["Btn_Talent"] = (UI_UID.Talent, CONTENT_START),
        ["Btn_Pet"] = (UI_UID.Pet, CONTENT_PET),
        ["Btn_Quest"] = (UI_UID.Challenge, CONTENT_QUEST),
        ["Btn_Season"] = (UI_UID.Season, CONTENT_START),
        ["Btn_Making"] = (UI_UID.ItemMake, CONTENT_MAKING),
        ["Btn_Enchant"] = (UI_UID.Enchant, CONTENT_ENCHANT),
        ["Btn_ItemCompose"] = (UI_UID.ItemCompose, CONTENT_ITEM_COMPOSE),
        ["Btn_Collection"] = (UI_UID.ItemCollection, CONTENT_COLLECTION),
        ["Btn_SoulStone"] = (UI_UID.SoulStone, CONTENT_SOULSTONE),
        ["Btn_Rune"] = (UI_UID.RuneWindow, CONTENT_RUNE),
        ["Btn_Emblem"] = (UI_UID.EmblemWindow, CONTENT_START),
        ["Btn_SoulImprint"] = (UI_UID.SoulImprintWindow, CONTENT_START),
        ["Btn_ForceOpen"] = (UI_UID.Force, CONTENT_START),
        ["Btn_SlotCraft"] = (UI_UID.SlotCraft, CONTENT_SLOT_CRAFT),
        ["Btn_Title"] = (UI_UID.Title, CONTENT_TITLE),
        ["Btn_Guild"] = (UI_UID.Guild, CONTENT_GUILD),
        ["Btn_Friend"] = (UI_UID.Friend, CONTENT_FRIEND),
        ["Btn_Post"] = (UI_UID.Post, CONTENT_POST),
        ["Btn_Chatting"] = (UI_UID.Chat, CONTENT_CHATTING),
        ["Btn_Ranking"] = (UI_UID.Ranking, CONTENT_RANKING),
        ["Btn_Exchange"] = (UI_UID.Auction, CONTENT_AUCTION),
        ["Btn_Shop"] = (UI_UID.Store, CONTENT_SHOP),
        ["Btn_Dungeon"] = (UI_UID.Dungeon, CONTENT_DUNGEON),
        ["Btn_DungeonStyle"] = (UI_UID.StyleDungeon, CONTENT_DUNGEONSTYLE),
        ["Btn_PVP"] = (UI_UID.BattleWindow, CONTENT_PVP),
        ["Btn_Battlefield"] = (UI_UID.BattlefieldWindow, CONTENT_START),
        ["Btn_CrossWorld"] = (UI_UID.CrossWorldDungeon, CONTENT_START),
        ["Btn_Schedule"] = (UI_UID.HuntScheduleWindow, CONTENT_START),
        ["Btn_WorldMap"] = (UI_UID.Map, CONTENT_WORLDMAP),
        ["Btn_Event"] = (UI_UID.EventWindow, CONTENT_START),
        ["Btn_Attendance"] = (UI_UID.Attendance, CONTENT_ATTENDANCE),
        ["Btn_Sponsor"] = (UI_UID.BJMessagePopup, CONTENT_START),
        ["Btn_Profile"] = (UI_UID.PlayerProfile, CONTENT_START),
        ["Btn_Option"] = (UI_UID.Option, CONTENT_OPTION),
        ["Btn_GuildRace"] = (UI_UID.GuildRaceWindow, CONTENT_GUILD_RACE),
        ["Btn_ConditionalShop"] = (UI_UID.ConditionalShopPopup, CONTENT_START),
        ["Btn_PetRepick"] = (UI_UID.PetRepickPopup, CONTENT_PET_REPICK),
    };

    public static IEnumerable<UI_UID> Windows => s_windows.Values.Select(static entry => entry.Window);

    /// <summary>None for what only acts.</summary>
    public static UI_UID Window(string button) => s_windows.GetValueOrDefault(button).Window;

    public static bool IsOn(string button) => ProjectSetting.IsOnContentDefine(s_windows.GetValueOrDefault(button).Content);

    /// <summary>It leads somewhere.</summary>
    public static bool Exists(string button) => Window(button) is not UI_UID.None and var window && CUIManager.s_Instance.HasTemplate(window);

    /// <summary>Buttons that the present map forbids.</summary>
    public static string[] Forbidden()
    {
        bool struggle = CNetData.s_Instance.SColosseumData.m_bMapIn;
        return CMapManager.IsOccupyWarMap || CMapManager.IsMonarchWarMap ? s_war
            : CMapManager.HasInstance && CMapManager.s_Instance.IsDeathTowerMap ? s_tower
            : struggle || (CMapManager.HasInstance && CMapManager.s_Instance.IsCrossWorldMap) ? s_otherWorld
            : CGameTable.GameConfig.UI_Hide_CrossWorld == 1 ? [] : ["Btn_CrossWorld"];
    }

    /// <summary>Why the window doesn't open here and now; null when it does.</summary>
    public static string? Refusal(string button)
    {
        CNetData data = CNetData.s_Instance;
        CMapManager? map = CMapManager.HasInstance ? CMapManager.s_Instance : null;
        int level = CGameTable.GameConfig.Schedule_Open_Level is >= 1 and var set ? set : ScheduleLevel;
        return button switch
        {
            "Btn_DungeonStyle" when data is { m_nHuntScheduleStep: >= 0, m_blHuntSchedulePause: false } => CLocalization.GetValue("server_error_487"),
            "Btn_DungeonStyle" when map?.IsNotBossDungeonWindow == true => CLocalization.GetValue(NotHere),
            "Btn_Dungeon" when map?.IsNotDungeonWindow == true => CLocalization.GetValue(NotHere),
            "Btn_WorldMap" when map?.IsNotWorldMap == true => CLocalization.GetValue(NotHere),
            "Btn_Schedule" when data.GetMyPlayerLevel() < level => CLocalization.Format("msg_err_open_schedule", level),
            _ => null,
        };
    }
}

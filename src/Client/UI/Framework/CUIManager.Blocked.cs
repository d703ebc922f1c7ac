using static Tiv.ContentDefine;

namespace Tiv;

/// <summary>What the server switches off closes under the player's hands.</summary>
internal sealed partial class CUIManager
{
    private static UI_UID WindowOf(ContentDefine content) => content switch
    {
        CONTENT_INVEN => UI_UID.Equip,
        CONTENT_SHOP => UI_UID.Store,
        CONTENT_QUEST => UI_UID.Challenge,
        CONTENT_SKILL => UI_UID.Skill,
        CONTENT_MAKING => UI_UID.ItemMake,
        CONTENT_PET => UI_UID.Pet,
        CONTENT_COLLECTION => UI_UID.ItemCollection,
        CONTENT_SOULSTONE => UI_UID.SoulStone,
        CONTENT_DUNGEON => UI_UID.Dungeon,
        CONTENT_DUNGEONSTYLE => UI_UID.StyleDungeon,
        CONTENT_GUILD => UI_UID.Guild,
        CONTENT_DOMAIN => UI_UID.DomainBattle,
        CONTENT_PVP => UI_UID.BattleWindow,
        CONTENT_RANKING => UI_UID.Ranking,
        CONTENT_TITLE => UI_UID.Title,
        CONTENT_AUCTION => UI_UID.Auction,
        CONTENT_POST or CONTENT_PARCEL => UI_UID.Post,
        CONTENT_FRIEND => UI_UID.Friend,
        CONTENT_ATTENDANCE => UI_UID.Attendance,
        CONTENT_OPTION => UI_UID.Option,
        CONTENT_WORLDMAP => UI_UID.Map,
        CONTENT_NPC_GENERAL or CONTENT_NPC_SELL or CONTENT_NPC_GUILDSHOP or CONTENT_NPC_GUILDRACESHOP => UI_UID.Shop_Npc,
        CONTENT_NPC_STORAGE => UI_UID.Storage,
        CONTENT_ENCHANT or CONTENT_SOULENCHANT => UI_UID.Enchant,
        CONTENT_DISSOLVE => UI_UID.Dissolve,
        CONTENT_ITEM_COMPOSE => UI_UID.ItemCompose,
        CONTENT_RUNE => UI_UID.RuneWindow,
        CONTENT_GUILD_RACE => UI_UID.GuildRaceWindow,
        CONTENT_CHATTING => UI_UID.Chat,
        CONTENT_NPC_RESTORE => UI_UID.RecoverPopup,
        CONTENT_NPC_GUILDAGITSHOP => UI_UID.GuildAgtiPopup,
        CONTENT_NPC_GUILDRAIDSHOP or CONTENT_ITEMNOTICEBOARD => UI_UID.GuildRaidPopup,
        CONTENT_PET_REPICK => UI_UID.PetRepickPopup,
        _ => UI_UID.None,
    };

    /// <summary>A popup stays when a full window lies over it.</summary>
    private void CloseBlocked(ContentDefine content)
    {
        UI_UID window = WindowOf(content);
        if (window != UI_UID.None && IsVisible(window) && (!IsFullWindowOpen || window == VisibleFullWindow))
        {
            CloseWindow(window);
        }
    }
}

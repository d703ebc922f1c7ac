namespace Tiv;

/// <summary>
/// The icon of a placed person or portal, on maps and on the buttons above their heads. Sprites have the same names as the members.
/// </summary>
internal enum UI_MINIMAP_ICON
{
    None = 0,
    Npc_Quest = 1,
    Npc_Shop_Equip = 2,
    Npc_Shop_General = 3,
    Npc_Shop_Book = 4,
    Npc_Shop_Resell = 5,
    Npc_Shop_Recover = 6,
    Npc_Teleport = 7,
    Npc_Guild = 8,
    Npc_Shop_Storage = 9,
    Boss = 10,
    Portal_Dungeon = 11,
    Portal_Zone = 12,
    Npc_GuildRaid = 22,
    Npc_Event = 23,
    Npc_Shop_Honor = 24,
    Npc_Reward = 25,
    Npc_Shop_Bank = 26,
    Npc_SiegeKeeper = 27,
    Npc_SiegeNormalKeeper = 28,
    Npc_Shop_Port = 31,
    NPC_Event_Tree = 32,
    NPC_Occupy_Teleport = 33,
    NPC_Statue = 34,
    Npc_Overlord = 35,
    Npc_ThirdAnniversaryAward = 36,
    Npc_ItemChange = 37,
    Npc_Shop_CrossWorld = 38,
    Npc_Season_Store = 39,
    Npc_Period_Store = 40,
    Npc_GuildPve = 41,
    Npc_PremiumBuff = 42,
    Npc_Shop_RedGem = 43,
    Npc_Auction = 44,
}

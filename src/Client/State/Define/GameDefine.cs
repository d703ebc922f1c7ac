namespace Tiv;

/// <summary>Numbers that belong to the game's rules and to no table, one group a feature.</summary>
internal static class GameDefine
{
    /// <summary>The canvas that windows are drawn for.</summary>
    public static class System
    {
        public const int GUI_X = 1280;
        public const int GUI_Y = 720;
        public const float GUI_RATIO = (float)GUI_X / GUI_Y;
    }

    public static class Post
    {
        public const int MaxPostCount = 100;
        public const int MaxParcelCount = 100;
    }

    /// <summary>Buffs under which the whole of a feature's effects is shown.</summary>
    public static class BuffConst
    {
        public const uint MONSTER_BUFF_INDEX = 10162;
        public const uint TITLE_BUFF_INDEX = 10200;
        public const uint WORLD_RANKING_BUFF_GROUP_INDEX = 49001;
        public const uint VIP_BUFF_GROUP_INDEX = 49011;
        public const uint GUILD_PREMIUM_BUFF_INDEX_1 = 41;
        public const uint GUILD_PREMIUM_BUFF_INDEX_2 = 42;
        public const uint GUILD_PREMIUM_BUFF_INDEX_3 = 43;
    }

    /// <summary>The most that a character can own.</summary>
    public static class PropertyMax
    {
        public const long MAX_GOLD = 99_999_999_999;
        public const int MAX_DIA = 99_999_999;
        public const int MAX_HONOR_COIN = 9_999_999;
        public const int MAX_GUILD_COIN = 9_999_999;
        public const int MAX_MILEAGE = 99_999_999;
        public const int MAX_NORMAL_SOUL = 9_000;
        public const int MAX_RED_GEM = 9_999_999;
    }

    public static class GuildConst
    {
        public const int MIN_GUILD_NAME_LENGTH = 2;
        public const int MAX_GUILD_NAME_LENGTH = 8;
    }

    public static class Pet
    {
        public const int MaxPetSkillTableCount = 10;
        public const int MaxPetCount = 6;
        public const int MaxSlotCount = 2;
        public const int MaxPetCollection = 4;
        public const int MaxPetCollectionEffect = 3;
        public const int MaxPetCollectionOption = 10;
        public const int MaxPetFusionSlotCount = 6;
        public const int MaxPetFusionTotalCount = 10;
        public const int MaxPetSlotCount = 3;
        public const int MaxPetSkillSlotCount = 5;
        public const int LearnSkillPetLevel = 5;
        public const int PetBuffIndex = 10101;
        public const int MaxPetTransFormRecipeCount = 8;
        public const int Pet_Equip_Max_Cnt = 4;
        public const int Max_PetItem_Effect_Cnt = 5;
        public const int PetEquipSlot01 = 30;
        public const int PetEquipSlot02 = 40;
        public const int PetEquipSlot03 = 50;
        public const int PetItemBuffIndex = 60001;
        public const int PetUniqueAbilityBuff = 80000;
        public const EPatGrade PetEquipLimitGrade = EPatGrade.EP_HERO;
        public const uint PetNotFussionIdx = 19870061;
        public const int MAX_PET_ADVENTURE_COUNT = 3;
        public const int PET_EQUIP_PARTSET_MAX_CNT = 2;
        public const int PET_EQUIP_PARTSET_A = 0;
        public const int PET_EQUIP_PARTSET_B = 1;
        public const int PetBuff_EnchantProtection = 10297;
        public const int PetTranscendAchieveBuff = 310001;
    }

    public static class ItemCollection
    {
        public const int MaxItemGroupCount = 8;
        public const int MaxItemGroupItemCount = 10;
        public const int MaxItemCompletionEffect = 4;
        public const int ItemCollectionBuffIndex = 10102;
        public const int ItemCollectSortTypeSlot = 18;
    }

    public static class MonsterCollection
    {
        public const int MaxMonsterEffect = 5;
        public const int MaxMonsterSlot = 20;
        public const int MonsterCollectionBuffIndex = 10136;
    }

    public static class Ranking
    {
        public const int MaxCharRankingEffectCnt = 3;
        public const int MaxMedalCnt = 3;
        public const int MaxPowerEffectCnt = 21;
    }

    public static class OccupyWarConst
    {
        public const int MAX_OCCUPY_TEAM_COUNT = 4;
        public const int MAX_OCCUPY_WAR_MAP_COUNT = 4;
    }

    public static class MonarchWarConst
    {
        public const int MAX_MONARCH_WAR_TEAM_COUNT = 2;
        public const int MAX_MONARCH_WAR_TEAM_MEMBER_COUNT = 10;
    }

    public static class BANK
    {
        public const int MaxBankRewardCount = 3;
    }

    /// <summary>What is counted to tell players from programs.</summary>
    public static class MACRO_CHECK
    {
        public const int WORLDMAP_ZOOMOUT = 1;
        public const int MAINHUD_ATTACKBUTTON = 2;
        public const int WAREHOUSE_UI = 3;
        public const int STORE_UI = 4;
        public const int AUCTION_UI = 5;
    }

    public static class WorldSiegeWarConst
    {
        public const int MAX_CNT_JOIN_TEAM = 3;
        public const int MAX_CNT_REWARD_ITEM = 3;
        public const int REWARD_COUNT = 3;
        public const int RANKING_NOCOUNT = 5;
    }

    public static class Emblem
    {
        public const int EmblemEquipBuffIndex = 70000;
        public const int EmblemCollectionBuffIndex = 75000;
    }

    public static class Player
    {
        public const int MIN_PLAYER_NAME_LENGTH = 2;
        public const int MAX_PLAYER_NAME_LENGTH = 8;
        public const float PASS_MIN_ANGLE = 5;

        public static EItemEquipSlot PlayerPartToEquipSlot(EPlayerPart part) => part switch
        {
            EPlayerPart.PP_HEAD => EItemEquipSlot.IES_HEAD,
            EPlayerPart.PP_TOP => EItemEquipSlot.IES_UPPER,
            EPlayerPart.PP_BOTTOMS => EItemEquipSlot.IES_LOWER,
            EPlayerPart.PP_WEAPON => EItemEquipSlot.IES_WEAPON,
            _ => EItemEquipSlot.IES_NONE,
        };

        /// <summary>PP_MAX for what can't be seen.</summary>
        public static EPlayerPart EquipSlotToPlayerPart(EItemEquipSlot slot) => slot switch
        {
            EItemEquipSlot.IES_HEAD => EPlayerPart.PP_HEAD,
            EItemEquipSlot.IES_UPPER => EPlayerPart.PP_TOP,
            EItemEquipSlot.IES_LOWER => EPlayerPart.PP_BOTTOMS,
            EItemEquipSlot.IES_WEAPON => EPlayerPart.PP_WEAPON,
            _ => EPlayerPart.PP_MAX,
        };
    }

    /// <summary>Colours that a board of an event is drawn in.</summary>
    public record struct ColorBGData(Color m_crBG, Color m_crFX_1, Color m_crLight, Color m_crTitle);
}

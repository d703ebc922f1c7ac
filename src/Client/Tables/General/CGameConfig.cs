/*
 * Holds the game's settings in one object, GameConfig, whose members marked Cell take their values
 * from the table. Lists written as text come in through private setters, which split them with
 * Numbers. A few methods turn raw settings into answers: the bank's fee, the price of a larger
 * bag, and whether the season is over. They work out their result at each call and depend on the
 * loaded values, so the table has to be loaded first.
 */
using System.Globalization;

namespace Tiv;

internal static partial class CGameTable
{
    public static CGameConfig GameConfig { get; } = new();

    /// <summary>Settings of the whole game: costs, limits, waiting times and switches.</summary>
    internal sealed class CGameConfig
    {
        /// <summary>In percent. How often the list of possible targets shows monsters after all if it is empty.</summary>
        public int UseFriendAlartRandom = 20;

        /// <summary>
        /// All 0 until HP_POTION_AUTO_INDEX_Cells fills it. Only the contents change, never the
        /// array itself, so a reference to it stays valid.
        /// </summary>
        public readonly uint[] HP_POTION_AUTO_INDEX = new uint[HP_POTION_AUTO_COUNT];
        /// <summary>
        /// Replaced by a new list when its cell is set, so read it from here each time instead of
        /// keeping a reference.
        /// </summary>
        public List<uint> DissolveResultItemList = [];

        /// <summary>
        /// Text settings start as empty strings, so reading one before the table is loaded doesn't
        /// give null.
        /// </summary>
        [Cell] public string ServicePolicy = "";
        [Cell] public string PrivacyPolicy = "";
        [Cell] public int CafeServicePolicy;
        [Cell] public int NaverPrivacyPolicy;
        [Cell] public int PolicyAgreeVersion;
        [Cell] public int ServerListVersion;
        /// <summary>
        /// Receives the list as text and copies the numbers into the array. It has no getter
        /// because it serves only to take in the cell.
        /// </summary>
        [Cell]
        private string HP_POTION_AUTO_INDEX_Cells
        {
            set
            {
                List<uint> potions = Numbers(value);
                // A list of any other length is ignored as a whole, and the array keeps what it
                // had. CopyTo would throw on a longer list, and a shorter one would leave old
                // numbers at the end.
                if (potions.Count == HP_POTION_AUTO_COUNT)
                {
                    potions.CopyTo(HP_POTION_AUTO_INDEX);
                }
            }
        }

        [Cell] public int Warehouse_Expansion_Dia;
        [Cell] public int Warehouse_Charge_Gold;
        /// <summary>
        /// The price in diamonds for tier 1 of BagTier, the smallest bags. The fields with 02, 03
        /// and 04 are for the tiers 2 to 4.
        /// </summary>
        [Cell] public int Inventory_Expansion_Dia;
        /// <summary>
        /// Starts with an item's number instead of 0, which holds until the cell sets another.
        /// </summary>
        [Cell] public uint PetSummonItem = 149000161;
        [Cell] public int NormalSoulRechargeValueMax;
        [Cell] public uint SoulEffectID01;
        [Cell] public uint SoulEffectID02;
        [Cell] public int ColosseoMinimumScore;
        [Cell] public int ColosseoScore;
        [Cell] public int TheTower_Infinite_Reset_Dia;
        [Cell] public int TheTower_Infinite_KindNumber;
        [Cell] public int DistributeDistance;
        [Cell] public int StyleDungeon_Reward_Multiple;
        [Cell] public int GameNotice_Interval;
        [Cell] public int GameNotice_Exposuretime;
        [Cell] public int Item_Soulenchant_Gold;
        [Cell] public int Pet_Social_Time;
        [Cell] public int Character_Delete_Level;
        [Cell] public int Pet_Skill_Learn_Level;
        [Cell] public int ChattingMsgLimit;
        [Cell] public int ChattingMsgDelay;
        [Cell] public int ChattingUseWorldLevel;
        [Cell] public int ChattingMsgDelayMacro;
        [Cell] public int ChattingMacroMax;
        [Cell] public int ChattingMacroMsgLength;
        [Cell] public int ChattingBlocRegisterMax;
        [Cell] public int ChattingMsgUIMax;
        [Cell] public int ChattingBasicMacroMsgNum;
        /// <summary>
        /// Kept as text, like the three alarm settings after it; nothing here splits or parses
        /// them.
        /// </summary>
        [Cell] public string SoundAlramPotionNum = "";
        [Cell] public string SoundAlramStamina = "";
        [Cell] public string SoundAlramInventoryNum = "";
        [Cell] public string SoundAlramPk = "";
        [Cell] public int RegisterFriendAndAlertNmaeLength;
        [Cell] public int ItemDissolveGradeWarning;
        [Cell] public int PetSummon_CoolTime;
        [Cell] public int HUDBuffListViewCount;

        /// <summary>
        /// An empty cell gives a list with a single 0 and not an empty list, because Numbers makes
        /// an entry of each part.
        /// </summary>
        [Cell] private string DissolveResultItemList_Cells { set => DissolveResultItemList = Numbers(value); }

        [Cell] public int QuestAutoBattleTime;
        [Cell] public float MonsterReackAniSpeed;
        [Cell] public int Choice_Reward_Time;
        [Cell] public int Dead_Item_Drop_Limit_Level;
        [Cell] public int PvE_Dead_Item_Drop_Max;
        [Cell] public int ItemBoardLimitLevel;
        [Cell] public int Warehouse_Expansion_Dia02;
        [Cell] public int Warehouse_Expansion_Dia03;
        [Cell] public int Inventory_Expansion_Dia02;
        [Cell] public int Inventory_Expansion_Dia03;
        [Cell] public int DomainTax_Min;
        [Cell] public int DomainTax_Max;
        [Cell] public int ContinentTax_Min;
        [Cell] public int ContinentTax_Max;
        [Cell] public int DomainPaymetn_Min;
        [Cell] public int DomainPaymetn_Max;
        /// <summary>The fee for withdrawing money from the bank, in percent.</summary>
        public int BankFeeRate => BankWithdrawal_Free / 1000;

        /// <summary>
        /// Up to and including the free amount there is no fee. Above it, the fee is taken on the
        /// whole sum and not just on the excess. Fractions are dropped: at 5 percent, 1050 gold
        /// costs 5250 / 100 = 52. The calculation is done in long, so sums beyond the range of int
        /// work too.
        /// </summary>
        public long BankFee(long gold) => gold <= Bank_Withdrawal_nocharge ? 0 : gold * BankFeeRate / 100;

        [Cell] public int BankLimit_Trade;
        /// <summary>
        /// In thousandths of a percent, so 5000 means 5 percent. BankFeeRate divides whole numbers:
        /// 5999 still gives 5, and 999 gives 0 and thus no fee.
        /// </summary>
        [Cell] public int BankWithdrawal_Free;
        [Cell] public int BankLimitDeposit;
        [Cell] public int Bank_Withdrawal_nocharge;
        [Cell] public int InAppPurchaseKRW;
        [Cell] public int Captcha_Apply_Rate;
        [Cell] public int Captcha_Cooltime;
        [Cell] public int Captcha_WrongAnswer_Number;
        [Cell] public int Captcha_Reward_First;
        [Cell] public int Captcha_Reward_Normal;
        [Cell] public int Captcha_Puzzle_Min;
        [Cell] public int Captcha_Puzzle_Max;
        [Cell] public int Captcha_Time_Limit;
        [Cell] public int Sleepmode_Playerattack_Option;
        [Cell] public int ColosseoScoreBasic;
        [Cell] public int ColosseoScoreMax;
        [Cell] public int Seal_ResetCost;
        /// <summary>
        /// Starts at 1, as does UseGuildEnemy, so both read as 1 until the table sets them.
        /// </summary>
        [Cell] public int UseFriendAlart = 1;
        [Cell] public int UseGuildEnemy = 1;
        [Cell] public long Item_Compose_Price;
        [Cell] public uint LocalMapQuickSlotItemIndex;
        [Cell] public int Warehouse_Expansion_Max;
        [Cell] public int ClearShop_Colo_NpcIndex;
        [Cell] public int ClearShop_Colo_Point;
        [Cell] public int Rune_MaxEnchant;
        [Cell] public uint Schedule_Use_TeleportItem;
        [Cell] public uint Schedule_Use_ReturnScroll;
        [Cell] public uint Schedule_Use_GuildScroll;
        [Cell] public int Schedule_Open_Level;
        [Cell] public int Item_SpiritEnchant_Gold;
        [Cell] public int ChaDirectDeletePrice;
        [Cell] public int MonarchFrameLimit;
        [Cell] public int MultiEnchantAchieveGroup;
        [Cell] public int MultiEnchantAchieveCount;
        [Cell] public int NoviceStartEventGroup;
        [Cell] public int AutoDissoloveChargeMax;
        [Cell] public int AutoDisolveCheckGold;
        [Cell] public int AutoDisolveCheckInven;
        [Cell] public int ForceCount;
        /// <summary>
        /// Its length is taken from ForceCount, so adding an entry to the table means raising that
        /// cell as well. With nameof, the link survives renaming the field.
        /// </summary>
        [Cell(CountOf = nameof(ForceCount))] public List<int> ForceOpenLevel = [];
        [Cell] public int ForceEnchantMaterialMaxAmount;
        [Cell] public uint LocalMapQuickSlotCrossWorldIndex;
        [Cell] public uint AutoOutTimeCrossWorldDungeonLobby;
        /// <summary>
        /// BagPrice uses the fields ending in _1 for the item and those ending in _2 for the event
        /// item. The number before that ending is the tier, and a name without one belongs to tier
        /// 1.
        /// </summary>
        [Cell] public int Inventory_Expansion_ItemIndex_1;
        [Cell] public int Inventory_Expansion_ItemCount_1;
        [Cell] public int Inventory_Expansion_ItemIndex02_1;
        [Cell] public int Inventory_Expansion_ItemCount02_1;
        [Cell] public int Inventory_Expansion_ItemIndex03_1;
        [Cell] public int Inventory_Expansion_ItemCount03_1;
        [Cell] public int Inventory_Expansion_ItemIndex_2;
        [Cell] public int Inventory_Expansion_ItemCount_2;
        [Cell] public int Inventory_Expansion_ItemIndex02_2;
        [Cell] public int Inventory_Expansion_ItemCount02_2;
        [Cell] public int Inventory_Expansion_ItemIndex03_2;
        [Cell] public int Inventory_Expansion_ItemCount03_2;
        [Cell] public bool Sponsor_Menu;
        /// <summary>
        /// Until it is set, this is the earliest possible date, and IsSeasonOver returns true for
        /// any time.
        /// </summary>
        [Cell] public DateTime SeasonDateEnd;
        [Cell] public int Logout_StandardLevel;
        [Cell] public int Logout_Waitingtime_Second_StandardLevel_Morethen;
        [Cell] public int Logout_Waitingtime_Second_StandardLevel_Under;
        [Cell] public int Vip_Effect_Tw;
        [Cell] public int Vvip_Effect_Tw;
        [Cell] public int Rvip_Effect_Tw;
        [Cell] public int Vip_Buff_Tw;
        [Cell] public int Vvip_Buff_Tw;
        [Cell] public int Rvip_Buff_Tw;
        [Cell] public int All_ChattingMsgUIMax;
        [Cell] public int Talent_Reset_Cost_Dia;
        [Cell] public int Talent_Max_Level;
        [Cell] public int SeasonAchieve_Index;
        [Cell] public long SeasonMoney_BuyCost_Limit;
        [Cell] public int PremiumBuff_Effect_Slot;
        [Cell] public float STYLE_ENTER_COUNTDOWN_TIME;
        [Cell] public float ROOM_COUNT_REFRESH_TIME;
        [Cell] public float CHOICE_REWARD_AFTER_DELAY_TIME;
        [Cell] public int UI_Hide_ItemCompose;
        [Cell] public int UI_Hide_CrossWorld;
        [Cell] public int UI_Hide_FandomBox;
        [Cell] public string Fdmbox_Member_Inquiry_QA = "";
        [Cell] public string Fdmbox_Member_Inquiry_Live = "";
        [Cell] public string Fdmbox_Payment_Registration_QA = "";
        [Cell] public string Fdmbox_Payment_Registration_Live = "";
        [Cell] public string Fdmbox_Homepage = "";
        [Cell] public int Warehouse_Expansion_Dia04;
        [Cell] public int AcquisitionPickEquip_List;
        [Cell] public int AcquisitionPickConsumption_List;
        [Cell] public int AcquisitionPickMaterial_List;
        [Cell] public int Pet_TranscendRate;
        [Cell] public int Pet_SuperTranscendRate;
        [Cell] public float Pet_Collect_All_Time;
        [Cell] public int Pet_Collect_All_Count;
        [Cell] public int ItemDissolve_MaxCount;
        /// <summary>
        /// There is one field for each tier from 2 to 7 but none for tier 1, so a lookup by tier
        /// has to handle that case itself.
        /// </summary>
        [Cell] public int OrbUnequipCostForTier2;
        [Cell] public int OrbUnequipCostForTier3;
        [Cell] public int OrbUnequipCostForTier4;
        [Cell] public int OrbUnequipCostForTier5;
        [Cell] public int OrbUnequipCostForTier6;
        [Cell] public int OrbUnequipCostForTier7;
        [Cell] public int OrbUnequipCheckInventorySpace;
        [Cell] public int Limit_WorldRankingBP_Count;
        [Cell] public int Fight_Colosseo_Join_User_Count;
        [Cell] public int Fight_Colosseo_Join_Time;
        [Cell] public int Fight_Colosseo_Wait_Time;
        [Cell] public int Fight_Colosseo_Content_Time;
        [Cell] public uint Fight_Colosseo_Content_Map;
        [Cell] public int Fight_Colosseo_KillPoint;
        [Cell] public int Fight_Colosseo_KillPoint_Reward_Add;
        [Cell] public uint Fight_Colosseo_KillPoint_Reward_Index;
        [Cell] public int Fight_Colosseo_KillPoint_Reward_Max;
        [Cell] public int Fight_Colosseo_Revive_Max;
        [Cell] public float Fight_Colosseo_Revive_Time;
        [Cell] public uint Fight_Colosseo_Reward;
        [Cell] public int Fight_Colosseo_Result_Time;
        /// <summary>
        /// From this size on a bag can't grow, and BagTier answers with tier 1 whatever the other
        /// limits are.
        /// </summary>
        [Cell] public int Max_Inventory_Size;
        [Cell] public int Inventory_Expansion_ItemIndex04_1;
        [Cell] public int Inventory_Expansion_ItemCount04_1;
        [Cell] public int Inventory_Expansion_ItemIndex04_2;
        [Cell] public int Inventory_Expansion_ItemCount04_2;
        [Cell] public int Inventory_Expansion_Dia04;
        /// <summary>
        /// The three limits are the sizes at which the tiers 2, 3 and 4 begin. They have to rise in
        /// this order and stay below Max_Inventory_Size, or some tiers can't be reached.
        /// </summary>
        [Cell] public int EXTEND_INVEN_COUNT_1;
        [Cell] public int EXTEND_INVEN_COUNT_2;
        [Cell] public int EXTEND_INVEN_COUNT_3;
        [Cell] public int Friend_Max_Count;
        [Cell] public int Friend_Request_Max;
        [Cell] public int Friend_Stand_Limit;
        [Cell] public int FriendAlert_Max_Count;

        /// <summary>The price for five more slots, which rises with the size of the bag. For a bag that can't grow, it is that of the smallest.</summary>
        public SBagPrice BagPrice(int size) => BagTier(size) switch
        {
            1 => new(Inventory_Expansion_Dia, (uint)Inventory_Expansion_ItemIndex_1, Inventory_Expansion_ItemCount_1,
                (uint)Inventory_Expansion_ItemIndex_2, Inventory_Expansion_ItemCount_2),
            2 => new(Inventory_Expansion_Dia02, (uint)Inventory_Expansion_ItemIndex02_1, Inventory_Expansion_ItemCount02_1,
                (uint)Inventory_Expansion_ItemIndex02_2, Inventory_Expansion_ItemCount02_2),
            3 => new(Inventory_Expansion_Dia03, (uint)Inventory_Expansion_ItemIndex03_1, Inventory_Expansion_ItemCount03_1,
                (uint)Inventory_Expansion_ItemIndex03_2, Inventory_Expansion_ItemCount03_2),
            _ => new(Inventory_Expansion_Dia04, (uint)Inventory_Expansion_ItemIndex04_1, Inventory_Expansion_ItemCount04_1,
                (uint)Inventory_Expansion_ItemIndex04_2, Inventory_Expansion_ItemCount04_2),
        };

        /// <summary>
        /// The full bag is tested first, or it would land in tier 4. A limit belongs to the tier
        /// that it opens. With limits of 100, 150 and 200 and a maximum of 250, the sizes 99, 100,
        /// 150 and 249 give the tiers 1, 2, 3 and 4, while 250 gives 1 again. BagPrice chooses its
        /// set of fields by this number.
        /// </summary>
        public int BagTier(int size) =>
            size >= Max_Inventory_Size || size < EXTEND_INVEN_COUNT_1 ? 1
            : size < EXTEND_INVEN_COUNT_2 ? 2
            : size < EXTEND_INVEN_COUNT_3 ? 3
            : 4;

        /// <summary>
        /// The moment of the end already counts as over. Comparing two DateTime values ignores
        /// their kind, so SeasonDateEnd has to be in the same time zone as the converted server
        /// time.
        /// </summary>
        public bool IsSeasonOver(long serverTime) => GameTimer.ServerTimeToDateTime(serverTime) >= SeasonDateEnd;

        /// <summary>
        /// A part that can't be read as uint becomes 0 instead of being left out, so the count and
        /// the positions stay as written: "12,x,7" gives 12, 0, 7. The caller can't tell such a 0
        /// from a written one. The invariant culture makes the result independent of the device's
        /// region.
        /// </summary>
        private static List<uint> Numbers(string cell) =>
            [.. cell.Split(',').Select(static part => uint.TryParse(part, CultureInfo.InvariantCulture, out uint number) ? number : 0)];
    }

    /// <summary>The price of more slots, payable in one of three ways.</summary>
    internal readonly record struct SBagPrice(int Diamonds, uint Item, int ItemCount, uint EventItem, int EventItemCount);
}

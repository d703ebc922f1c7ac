/*
 * Holds the rules that decide which red dots are on. A rule has a test of the game's present
 * state, names other dots that switch it on, or does both, so the links lead from buttons through
 * tabs down to single facts: a completed main quest satisfies Tap_Quest, and through it Btn_Quest.
 * The tests read CNetData, the quest manager and some helpers at the moment they are called, and
 * no result is stored here. The static import lets entries name signals without their enum type.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>The condition for each red dot. It is checked whenever the dot is drawn, so it allocates no memory.</summary>
internal sealed partial class UISignal
{
    /// <summary>
    /// Links are enum values, not Question objects, so an entry may stand before those it names.
    /// Some names, such as Btn_Skill, have no key here, and a lookup must allow for that. Keep the
    /// links free of loops, or a walk along them won't end. With this index syntax a repeated key
    /// silently replaces the earlier rule. In the bingo rules &amp;&amp; stops at a failed open
    /// check, and a null board gives false. Btn_Event_Bingo_Acc_Reward compares counts: with
    /// m_nTotalCompleteCount 3 and two true entries, 2 &lt; 3 switches it on; with a third, 3 &lt;
    /// 3 is false.
    /// </summary>
    private static readonly Dictionary<ESignalType, Question> s_questions = new()
    {
        // buttons that are on the game's display aren't listed: they have dots of their own
        [Btn_Menu] = new(Btn_Skill, Btn_Making, Btn_Pet, Btn_Collection, Btn_SoulStone, Btn_Dungeon, Btn_DungeonStyle, Btn_Guild,
            Btn_PVP, Btn_Ranking, Btn_Title, Btn_Exchange, Btn_Post, Btn_Friend, Btn_Attendance, Btn_Option, Btn_Restart, Btn_Season,
            Btn_GuildRace, Btn_Profile, Btn_Battlefield, Btn_Event, Btn_ForceOpen, Btn_ConditionalShop, Btn_Talent, Btn_Emblem),

        [Btn_CharInfo] = new(static () => Data.m_MyPlayer.m_cAP > 0),
        [Btn_Profile] = new(static () => Data.NewProfiles.Count > 0),
        [Btn_Title] = new(static () => Data.TitleData.m_listNewTitle.Count > 0),
        [Btn_Emblem] = new(static () => Data.m_ListNewEmblem.Count > 0),
        [Btn_Collection] = new(Tap_ItemCollectEffect),

        [Btn_Pet] = new(Tap_PetNew, Tap_PetCollect, Tap_PetAdventure),
        [Tap_PetNew] = new(static () => Data.m_ListNewPetSignal.Count > 0),
        [Tap_PetCollect] = new(static () => Data.m_ListNetPetCollectSignal.Count > 0),
        [Tap_PetAdventure] = new(static () => Data.PetAdventureCoumpleteCount > 0),
        [Btn_PetRepick] = new(static () => Data.PetRepickWaits && !CMapManager.IsMonarchWarMap),

        [Btn_Quest] = new(Tap_Quest, Tap_SubQuest, Tap_Achieve, Tap_Mission, Tap_GuildMission, Tap_EventQuest, Tap_SeasonQuest),
        [Tap_Quest] = new(static () => CQuestManager.IsAnyComplete(CQuestManager.EQuestType.MainQuest)),
        [Tap_SubQuest] = new(static () => CQuestManager.IsAnyComplete(CQuestManager.EQuestType.SubQuest)),
        [Tap_EventQuest] = new(static () => CQuestManager.IsAnyComplete(CQuestManager.EQuestType.EventQuest)),
        [Tap_SeasonQuest] = new(static () => CQuestManager.IsAnyComplete(CQuestManager.EQuestType.SeasonQuest)),

        [Btn_Season] = new(Tab_SeasonAchievement, Tab_SeasonRanking, Tab_SeasonTitle, Tab_SeasonTier),
        [Tab_SeasonTitle] = new(static () => Data.TitleData.m_listSeasonTitle.Count > 0),

        [Btn_Friend] = new(Tap_Friend_Friend, Tap_Friend_RequestFriend),
        [Tap_Friend_RequestFriend] = new(static () => !Data.m_FriendData.IsRecvFriendRequestEmpty()),

        [Btn_Post] = new(Tap_Post, Sub_Parcel),
        [Tap_Post] = new(static () => Data.PostCount > 0),
        [Sub_Parcel] = new(static () => Data.ParcelAlartCount > 0, Tap_Parcel_Take, Tap_Parcel_Send),
        [Tap_Parcel_Take] = new(static () => Data.m_listParcelGet.Count > 0),
        [Tap_Parcel_Send] =
            new(static () => Data.m_listParcelSend.Exists(static parcel => parcel.m_eState == CNetData.EParcelState.PARCEL_STATE_PURCHASE)),

        [Btn_Shop] = new(Tap_Store_Storage, Tap_Store_Buy),
        [Btn_ConditionalShop] = new(static () => CUIConditionalShopPopup.IsAnyOnSale),
        [Btn_DiaWithDrawCashPopup] = new(Btn_DiaWithDraw),
        [Btn_Exchange] = new(Tap_Auction_Server, Tap_Auction_World),
        [Btn_Auction] = new(Btn_Exchange),
        [Tap_Auction_Server] = new(static () => Data.AuctionAlartCount > 0),
        [Tap_Auction_World] = new(static () => Data.WorldAuctionAlartCount > 0),

        [Btn_Event] =
            new(Tap_Event_Novice, Tap_Event_Dice, Tap_Event_SeasonPass, Tap_Event_Bingo, Btn_Event_Bingo_Acc_Reward, Tap_Event_Match),
        [Tap_Event_Novice] = new(static () => EventUIUtility.Waits(Data.m_dicEventNoviceMissionData)),
        [Tap_Event_Dice] = new(static () =>
            EventUIUtility.CheckDiceLevel() && Data.m_DiceFinishRewards.Contains((byte)EDiceRollFinishRewardState.EDFT_POSSIBLE),
            Sub_Event_Dice_Mission),
        [Sub_Event_Dice_Mission] =
            new(static () => EventUIUtility.CheckDiceLevel() && EventUIUtility.Waits(Data.m_dicEventDiceMissionData)),
        [Tap_Event_SeasonPass] =
            new(static () => EventUIUtility.SeasonPassOpenCheck() && SeasonPassHelper.s_Instance.GetReceiveAllButtonState()),
        [Tap_Event_Bingo] = new(static () => EventUIUtility.EventBingoOpenCheck() && Data.BingoBoard is { } board
            && (board.m_isBingoComplete || board.m_listNormalSlot.Contains(CNetData.BingoSlotState.BSS_REWARD))),
        [Btn_Event_Bingo_Acc_Reward] = new(static () => EventUIUtility.EventBingoOpenCheck() && Data.BingoBoard is { } board
            && board.m_listAccrueReward.Count(static taken => taken) < board.m_nTotalCompleteCount),
        [Tap_Event_Match] = new(static () => EventUIUtility.EventMatchOpenCheck() && CGameUtility.GetMatchTicketCount() > 0),

        [Btn_Guild] = new(Sub_GuildInfo, Sub_GuildAllianceEnemy, Sub_GuildAuction, Tap_GuildDistribution),
        [Btn_GuildRace] = new(Tab_GuildRace_Reward),
        [Tab_GuildRace_Reward] = new(static () => CUIGuildRaceReward.Waits),
        [Sub_GuildInfo] = new(Tap_GuildAttendaceReward, Tap_GuildJoin, Tap_GuildCOMission, Sub_GuildNameChange),
        [Tap_GuildJoin] =
            new(static () => Data.m_nGuildJoin > 0 && Data.IsGuildPosition((EGuildUserPosition)CGameTable.GuildData.User_Join)),
        [Sub_GuildAllianceEnemy] = new(Tap_GuildAllianceInfo, Tap_GuildAlliancejoin, Sub_GuildRevenge),
        [Tap_GuildAlliancejoin] =
            new(static () => Data.m_nGuild_Alliancejoin > 0 && Data.IsGuildPosition((EGuildUserPosition)CGameTable.GuildData.Union_SignUp)),
        [Sub_GuildAuction] = new(Tap_GuildAuctionRecord),

        [Btn_Battlefield] = new(Btn_OccupyWar, Btn_Domain, Btn_SiegeWarfare, Btn_MonarchWar, Btn_WorldSiegeWar),
        [Btn_SiegeWarfare] = new(Sub_SiegeWarMercenary),
        [Sub_SiegeWarMercenary] = new(Tap_SiegeWarMercenaryManagement),

        [Btn_PVP] = new(Tap_PvpNew, Tap_PvpWanted),
        [Tap_PvpNew] = new(Sub_PvpBooty),
        [Tap_PvpWanted] = new(Sub_PvpWantedDone, Sub_PvpWantedCancel, Sub_PvpWanted),
        [Sub_PvpWantedCancel] = new(static () => Data.m_myPkWantedData.nMyCancelWantedCash > 0),
    };

    /// <summary>
    /// This is a property so that each test asks for the instance anew. A static field would keep
    /// the one that existed when this class was initialised. It also lets the lambdas above stay
    /// static, because they capture nothing.
    /// </summary>
    private static CNetData Data => CNetData.s_Instance;

    /// <param name="Waits">Whether something new waits here. Null if no state says so: the dot is then switched with <see cref="SetSignal"/>.</param>
    /// <param name="Behind">Dots inside the window that the button opens. If one of them is on, so is this one.</param>
    private sealed record Question(Func<bool>? Waits, params ESignalType[] Behind)
    {
        /// <summary>
        /// Serves entries that consist of links alone: new(Tap_Post, Sub_Parcel) leaves Waits null
        /// and puts both signals into Behind. The compiler chooses by the first argument, since a
        /// lambda can't become a signal, nor a signal a Func. An entry with only a test gets an
        /// empty Behind array, not null, so in this table Waits is the part that has to be checked
        /// for null before use.
        /// </summary>
        public Question(params ESignalType[] behind) : this(null, behind) { }
    }
}

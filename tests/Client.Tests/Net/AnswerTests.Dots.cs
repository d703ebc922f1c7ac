/*
 * Sends messages that report something waiting and compares the red dots that are lit afterwards.
 * Say passes a message to the game's data, and Lit then asks UISignal about the dots, so a test
 * sees the state that the messages left behind. Tables have to be loaded before the first message,
 * since the dots of some menus depend on them or on the player's place in a guild.
 */
using static Tiv.CNetData;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Red dots appear on the way to something that waits, and nowhere else.</summary>
public partial class AnswerTests
{
    /// <summary>
    /// The dots are listed in the order of the enum's values, not in the order in which a player
    /// would tap them. Putting a new value between old ones can therefore change the expected
    /// texts.
    /// </summary>
    [Theory]
    [InlineData(1, "Btn_Quest, Tap_Achieve")]
    [InlineData(2, "Btn_Quest, Tap_Mission")]
    [InlineData(3, "Btn_Quest, Tap_GuildMission")]
    [InlineData(4, "Btn_Guild, Sub_GuildInfo, Tap_GuildCOMission")]
    [InlineData(6, "Btn_Guild, Sub_GuildInfo, Tap_GuildAttendaceReward")]
    [InlineData(7, "Btn_Guild, Sub_GuildInfo, Tap_GuildJoin")]
    [InlineData(8, "Btn_Guild, Tap_GuildAlliancejoin, Sub_GuildAllianceEnemy")]
    [InlineData(9, "Btn_Exchange, Tap_Auction_Server, Btn_Auction")]
    [InlineData(10, "Btn_PVP, Tap_PvpNew, Sub_PvpBooty")]
    [InlineData(11, "Btn_PVP, Sub_PvpWanted, Tap_PvpWanted")]
    [InlineData(12, "Btn_Post, Tap_Post")]
    [InlineData(13, "Btn_Post, Sub_Parcel")]
    [InlineData(15, "Btn_Shop, Tap_Store_Storage")]
    [InlineData(17, "Btn_Guild, Sub_GuildInfo, Sub_GuildNameChange")]
    [InlineData(19, "Btn_SiegeWarfare, Btn_Battlefield, Sub_SiegeWarMercenary, Tap_SiegeWarMercenaryManagement")]
    [InlineData(21, "Btn_Guild, Sub_GuildAllianceEnemy, Sub_GuildRevenge")]
    [InlineData(22, "Btn_Pet, Tap_PetAdventure")]
    [InlineData(23, "Btn_Guild, Tap_GuildDistribution")]
    [InlineData(24, "Btn_Season, Tab_SeasonAchievement")]
    [InlineData(25, "Btn_Season, Tab_SeasonTier")]
    [InlineData(26, "Btn_Talent")]
    [InlineData(28, "Btn_PVP, Tap_PvpNew")]
    public void WhatWaitsLightsTheWayThere(int menu, string way)
    {
        TestWorld.LoadTables();
        // The count arrives before the player's position in the guild is known, and the dots have
        // to be right all the same once both are there.
        Tell(1);
        Say(Protocol.SC_GUILD_MYINFO_ACK, static msg =>
        {
            msg.Add(0);
            new CGuildMyInfo { m_nGuildUID = 70, m_byGuildUserPosition = 1 }.Add(msg); // only members who may answer see the dot
        });
        Assert.Equal(way, string.Join(", ", Lit()));
        // A count of zero has to put out the whole way, including the buttons that lead to the
        // page.
        Tell(0);
        Assert.Empty(Lit());

        void Tell(int count) =>
            Say(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK, msg => AddList(msg, [new CRedBullet { nMenuType = menu, nCount = count }]));
    }

    /// <summary>The state of red dots is read in each frame, and the display has many of them.</summary>
    [Fact]
    public void DotsAskWithoutAllocating()
    {
        TestWorld.LoadTables();
        // The entries from here on give the checks something to look through. With empty lists, a
        // check that allocates while it walks over them could go unnoticed.
        Data.m_MyPlayer.m_bLevel = 60;
        Data.m_dicInvenItem[1] = new CItemData { m_item_uid = 1 };
        Data.m_dicEventNoviceMissionData[1] = new CMissionData();
        Data.m_FriendData.AddFriendRequestInfo(new CFriendInfo());
        Data.StoreOffers.Add(new CAchieveCompleteData { index = CGameTable.StorePopupData.DicContainer.Values.First().RelatedAchieveId });
        WinRelay();
        Assert.DoesNotContain(Enum.GetValues<UISignal.ESignalType>(), Allocates);

        static bool Allocates(UISignal.ESignalType dot)
        {
            UISignal.Calls(dot); // the first call allocates memory
            // Counts the memory of this thread only, so work on other threads doesn't disturb the
            // result.
            long before = GC.GetAllocatedBytesForCurrentThread();
            UISignal.Calls(dot);
            return GC.GetAllocatedBytesForCurrentThread() > before;
        }
    }

    [Fact]
    public void TheRelaysRewardWaitsUntilItIsTaken()
    {
        TestWorld.LoadTables();
        WinRelay();
        Assert.Equal([Btn_GuildRace, Tab_GuildRace_Reward], Lit());
        // The message holds nothing but the result, and 0 means that the reward was handed out.
        Say(Protocol.SC_GUILD_RACE_REWARD_ACK, static msg => msg.Add(0));
        Assert.Empty(Lit());
    }

    /// <summary>
    /// Sets all that the reward depends on: a guild, a finished race whose reward is still there,
    /// and an own entry in the ranking. Its contribution is exactly the minimum, which is enough.
    /// </summary>
    private static void WinRelay()
    {
        Data.m_MyPlayer.m_nGuildUID = 70;
        Data.SetGuildRaceInfo(new CGuildRaceInfo { nState = EGuildRaceStatusType.Settlement, bCanTakeReward = true });
        Data.CurGuildRaceMemberRankList.Add(
            new CGuildRaceMemberRank { m_UID = Data.MyPlayerID, m_lPoint = 10, m_lContributePoint = CGameTable.GuildData.GuildRaceRewardMinPoint });
    }

    /// <summary>
    /// Asks anew each time it is enumerated, so it shows the dots as they are at the assertion.
    /// Btn_Menu is left out of the expected lists.
    /// </summary>
    private static IEnumerable<UISignal.ESignalType> Lit() =>
        Enum.GetValues<UISignal.ESignalType>().Where(static dot => dot != Btn_Menu && UISignal.IsSignal(dot));
}

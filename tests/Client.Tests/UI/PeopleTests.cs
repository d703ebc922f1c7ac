/*
 * Checks the order of watched players, friends, titles and season ranks, the buttons offered for
 * somebody who spoke in the chat, and how favourite titles are kept. The tests write their
 * players, party and titles straight into the shared CNetData.s_Instance and then ask the window's
 * own sorting or choosing method, without opening a window. Because that object is shared, a test
 * sets or clears what it depends on before it asks. Favourite titles go through Preferences
 * instead.
 */
namespace Tiv;

/// <summary>Order and choices in the windows about other players.</summary>
public sealed class PeopleTests
{
    private static CNetData Data => CNetData.s_Instance;

    [Fact]
    public void ThoseWhoAreHereStandFirst()
    {
        (string Name, long Left)[] stored = [("A", 0), ("B", 100), ("C", 0), ("D", 200)];
        var watched = stored.Select(static one =>
            new CNetData.SAlertFriendInfo { m_strTargetName = one.Name, m_lLastLogOffTime = one.Left });
        // Both lists put a logoff time of 0 first and then whoever left last, so D (200) stands
        // before B (100). Among those with 0 the watched list turns the stored order round (C, A),
        // while the friend list below keeps it (A, C).
        Assert.Equal("CADB", string.Concat(CUIAlretView.InOrder([.. watched]).Select(static one => one.m_strTargetName)));
        var friends = stored.Select(static one =>
            new CNetData.CFriendInfo { m_strTargetName = one.Name, m_lLastLogOffTime = one.Left });
        Assert.Equal("ACDB", string.Concat(CUIFriendView.InOrder(friends).Select(static one => one.m_strTargetName)));
    }

    /// <summary>Whether they are a friend, a member of the party, and whether the player leads it.</summary>
    [Theory]
    [InlineData(false, false, false, "Btn_Friend_Add Btn_Party_Add Btn_Block_Add Btn_Whisper Btn_Report")]
    [InlineData(true, false, false, "Btn_Friend_Del Btn_Party_Add Btn_Parcel Btn_Block_Add Btn_Whisper Btn_Report")]
    [InlineData(false, true, true, "Btn_Friend_Add Btn_Party_Del Btn_Block_Add Btn_Whisper Btn_Report")]
    [InlineData(false, true, false, "Btn_Friend_Add Btn_Block_Add Btn_Whisper Btn_Report")]
    public void TheMenuKnowsWhoSpoke(bool friend, bool party, bool leads, string choices)
    {
        const uint Yarrow = 1101;
        Data.m_MyPlayer.m_nPlayerUID = 1;
        // Without clearing both, a friend or party member from one row could change the buttons of
        // the next.
        Data.m_FriendData.ClearFriendData();
        Data.Party.Clear();
        if (friend)
        {
            Data.m_FriendData.AddFriend(new CNetData.CFriendInfo { m_nTargetID = (int)Yarrow, m_strTargetName = "Yarrow" });
        }
        if (party)
        {
            Data.Party.m_nPartyUID = 5;
            // Only a leader gets Btn_Party_Del. With Yarrow as master, the menu has no party
            // button at all.
            Data.Party.m_nMasterUID = leads ? Data.MyPlayerID : Yarrow;
            Data.Party.Members.Set(Yarrow, new CNetData.CPartyMember { m_nPlayerUID = Yarrow });
        }
        Assert.Equal(choices,
            string.Join(' ',
                CUIChattingCommunityGroup.Choices(new CUIChattingCommunityGroup.SSelectCharacter(Yarrow, "Yarrow", default, "", 0))));
    }

    /// <summary>The order is: worn, favourite and owned, favourite, owned, and all others.</summary>
    [Fact]
    public void TitlesStandInTheOrderOfTheirWorth()
    {
        Data.m_MyPlayer.m_nTitleIdx = 7;
        Data.TitleData.m_dicTitle.Clear();
        Array.ForEach((uint[])[1, 3, 7, 9], static title => Data.TitleData.m_dicTitle[title] = default);
        // Loading replaces the favourites in memory, so it has to come before the titles are
        // added.
        TitleFavoriteManager.Titles.Load();
        Array.ForEach((uint[])[9, 3, 2], TitleFavoriteManager.Titles.AddTitle);
        // 7 is worn, 3 and 9 are owned favourites, 2 is a favourite that isn't owned, 1 is only
        // owned and 4 is neither. Equals go by number: 9 was added before 3 but stands after it.
        Assert.Equal("7 3 9 2 1 4", string.Join(" ", new uint[] { 1, 2, 3, 4, 7, 9 }.Order(new TitleComparer())));
    }

    [Fact]
    public void TenFavouritesAreKeptAndDamagedOnesForgotten()
    {
        var favorites = new TitleFavoriteManager("test");
        for (uint title = 1; title <= 11; title++)
        {
            favorites.AddTitle(title);
        }
        favorites.Save();
        favorites.Load();
        Assert.Equal((true, true, false), (favorites.IsMax, favorites.IsFavorite(10), favorites.IsFavorite(11)));
        // Loading must neither throw nor keep the old list. Only the first text meets a list that
        // still holds title 10.
        foreach (string damaged in (string[])["{", "{\"arrUser\":null}", "{\"arrUser\":[{\"userUid\":1}]}", "[]"])
        {
            Preferences.Current.Set("test", damaged);
            favorites.Load();
            Assert.False(favorites.IsFavorite(10));
        }
    }

    [Fact]
    public void OnesOwnPlaceStandsFirstWhereItBelongs()
    {
        Data.m_MyPlayer.m_nPlayerUID = 1;
        Data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_ARCHER;
        // The blank third record must not come out. The player's own record is put in front and
        // also keeps its place, but only in the common ranking and that of the player's class.
        List<CNetData.CSeasonAchieveRankData> ranking = [new() { nPlayerUID = 5, nRank = 1 }, new() { nPlayerUID = 1, nRank = 2 }, new()];
        Assert.Equal([2u, 1, 2], Ranks(RankingCharType.RANK_COMMON));
        Assert.Equal([2u, 1, 2], Ranks(RankingCharType.RANK_ARCHER));
        Assert.Equal([1u, 2], Ranks(RankingCharType.RANK_ROGUE));

        IEnumerable<uint> Ranks(RankingCharType type) => SeasonRanking.Arrange(ranking, type).Select(static place => place.Record.nRank);
    }
}

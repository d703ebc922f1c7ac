/*
 * Checks the rules for favourites in the auction, the hunting plan and the captcha, which COption
 * reads and writes for the current character. Begin comes first in each test: it replaces the
 * preferences and sets the character, account and auction in the shared CNetData, so that nothing
 * from an earlier test counts.
 */
namespace Tiv;

/// <summary>Settings and records that this computer keeps for each character and account.</summary>
public sealed class RecordTests
{
    [Fact]
    public void EachCharacterHasFiveFavouritesInEachAuction()
    {
        CNetData data = Begin();
        Assert.False(COption.AddAuctionFavorite(0, 1));
        // These five fill the list. The two entries for 900 differ only in power, so index and
        // power together make a favourite.
        foreach ((uint index, ushort power) in ((uint, ushort)[])[(900, 7), (900, 2), (50, 0), (100, 0), (70, 0)])
        {
            Assert.True(COption.AddAuctionFavorite(index, power));
        }
        // A sixth favourite is refused, but adding one that is already there succeeds even in a
        // full list and takes no further place.
        Assert.Equal((false, true), (COption.AddAuctionFavorite(60, 0), COption.AddAuctionFavorite(900, 2)));
        Assert.Equal([50, 70, 100, 900, 900], COption.GetAuctionFavorite().Select(static favorite => (int)favorite.nItemIndex));
        // The list is sorted by index and then by power, so 900 with power 2 stands before 900
        // with power 7.
        Assert.Equal(2, COption.GetAuctionFavorite()[3].wItemPower);
        COption.RemoveAuctionFavorite(70, 0);
        Assert.True(COption.AddAuctionFavorite(60, 0));

        data.AuctionType = 1;
        Assert.Equal(0, COption.GetAuctionFavoriteCount());
        (data.AuctionType, data.m_MyPlayer.m_nPlayerUID) = (0, 501);
        Assert.True(COption.AddAuctionFavorite(5, 0));
        Assert.Equal(1, COption.GetAuctionFavoriteCount()); // the other character has favourites of its own
    }

    [Fact]
    public void AHuntingPlanHasFivePlaces()
    {
        Begin();
        Assert.Equal(new CNetData.SHuntSchedule[5], COption.GetHuntSchedule());
        COption.AddHuntSchedule([new(10101, 30, 600), new(10102, 0, long.MaxValue)]);
        // Two entries are stored, and the other three places are filled with default values.
        Assert.Equal([new(10101, 30, 600), new(10102, 0, long.MaxValue), default, default, default], COption.GetHuntSchedule());
        Assert.Equal((true, false), (COption.GetHuntSchedule(10102), COption.GetHuntSchedule(10103)));
    }

    [Theory]
    [InlineData(0, 10, 100_000, false)] // passed ten minutes ago
    [InlineData(0, 31, 100_000, true)]
    [InlineData(0, 31, -1, false)]
    [InlineData(1, 10, -1, true)] // one check wasn't finished
    public void AnOpenQuestionComesBackAndAPassedOneGivesRest(int failed, int minutesAgo, int rate, bool asked)
    {
        CNetData data = Begin();
        // Within 30 minutes of a passed check nothing is asked. After 31 minutes the rate decides:
        // 100,000 asks and -1 doesn't. A failed check is asked again regardless of both, as the
        // last case shows.
        CGameTable.GameConfig.Captcha_Cooltime = 30;
        CGameTable.GameConfig.Captcha_Apply_Rate = rate;
        data.m_DTCaptchaSuccessTime = GameTimer.GetServerTimeToDateTime().AddMinutes(-minutesAgo);
        COption.SetCaptchaFail(failed);
        Assert.Equal(asked, COption.GetCaptchaOpen_ServerTime());
    }

    private static CNetData Begin()
    {
        Preferences.Current = new Preferences();
        CNetData data = CNetData.s_Instance;
        data.m_MyPlayer.m_nPlayerUID = 500;
        data.m_MyPlayer.m_nAccountUID = 7;
        data.AuctionType = 0;
        return data;
    }
}

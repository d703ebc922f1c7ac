/*
 * Checks how a prefix and the typed rest become one phone number, which numbers a server accepts,
 * and when a reserved character counts. Check selects the server first, because the rules for
 * numbers depend on it, and it expects the joined number even where that number is refused.
 */
namespace Tiv;

public class PhoneNumberTests
{
    [Theory]
    [InlineData("010", "1234-5678", "01012345678", true)]
    [InlineData("010", "01234567", "0101234567", true)] // the leading zero belongs to the prefix
    [InlineData("010", "123456", "010123456", false)]
    [InlineData("010", "", "010", false)]
    public void KoreanNumbers(string prefix, string rest, string full, bool allowed) =>
        Check(ProjectSetting.EServer.KrQA, prefix, rest, full, allowed);

    /// <summary>
    /// With prefix 886, eight digits are refused, and nine are accepted once the leading zero is
    /// dropped. Prefix 99 is refused with nine digits as well, so the length alone doesn't decide.
    /// </summary>
    [Theory]
    [InlineData("886", "12345678", "88612345678", false)]
    [InlineData("Taiwan +886", "0912345678", "886912345678", true)]
    [InlineData("86", "12345678901", "8612345678901", true)]
    [InlineData("99", "123456789", "99123456789", false)]
    public void TaiwaneseNumbers(string prefix, string rest, string full, bool allowed) =>
        Check(ProjectSetting.EServer.TwQA, prefix, rest, full, allowed);

    [Fact]
    public void OnlyAConfirmedPromiseCounts()
    {
        // The two strings alone don't switch the mode on; it also needs preeCharInfo with SUCCESS.
        CNetData.s_Instance.PreeCharData = new CNetData.CPreeCharData("01012345678", "AbC123");
        Assert.False(PreemptCharHelper.IsPreemptCharacterMode());
        CNetData.s_Instance.PreeCharData.preeCharInfo = new("Iseul", EPlayerClass.PC_ARCHER, 1, PreemptCharHelper.EWebResult.SUCCESS);
        Assert.True(PreemptCharHelper.IsPreemptCharacterMode());
        PreemptCharHelper.ClearPreeCharData();
        Assert.False(PreemptCharHelper.IsPreemptCharacterMode());
    }

    private static void Check(ProjectSetting.EServer server, string prefix, string rest, string full, bool allowed)
    {
        ProjectSetting.ServerSetting(new ProjectSettingData { Server = server });
        Assert.Equal(allowed, PreemptCharHelper.IsAllowPhone(prefix, rest, out string number));
        Assert.Equal(full, number);
    }
}

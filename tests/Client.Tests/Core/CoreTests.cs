/*
 * Checks small helpers on their own: settings files, the word filter, the formula parser, texts
 * for names, numbers and times, the server clock, and services that exist once. The text tests
 * call static helpers and compare what they return. The clock tests steer the static GameTimer, so
 * the order of their lines is part of the test. Language and time zone are static state too and
 * are set just before the values that depend on them are read. The nested classes supply a time
 * zone and a service to try out.
 */
namespace Tiv;

public class CoreTests
{
    [Fact]
    public void SettingsSurviveEncipheredAndLenientlyRead()
    {
        string path = PathHelper.CachPath("some.dat");
        var written = new ConfigFile(bEncrypt: true);
        written.SetSection("option");
        written.SetUInt("Version", 19080200);
        written.SetSingle("Zoom", 0.5f);
        // The value contains the separator itself, so a line may be split at its first "=" only,
        // and the spaces further on have to stay.
        written.SetValue("Macro", "a=b = c");
        Assert.True(written.SaveFile(path));
        // Names are enciphered along with values, so even a key must not be readable in the file.
        Assert.DoesNotContain("Version", File.ReadAllText(path));
        var read = new ConfigFile(bEncrypt: true);
        Assert.True(read.LoadFile(path));
        read.SetSection("option");
        Assert.Equal((19080200u, 0.5f, "a=b = c"), (read.ToUInt("Version", 0), read.ToSingle("Zoom", 0), read.GetValue("Macro")));

        var plain = new ConfigFile();
        // Covers an entry before any section, a remark with a space in front, spaces around key
        // and value, and a line without "=", which is skipped. The same key stands in two
        // sections, so the section has to be part of the lookup.
        plain.LoadText("first=1\r\n ; said aside\n[option]\n  key =  some value \nno entry\n[other]\nkey=2");
        Assert.Equal(("1", "some value", "2", 7),
            (plain.GetValue("first"), plain.GetValue("key", "option"), plain.GetValue("key", "other"), plain.ToInt("none", 7)));
    }

    /// <summary>
    /// The longest word wins: "ABCD" is masked whole, although "ab" alone would leave "**CD". Upper
    /// and lower case count as the same, for exceptions too, so "Classic" protects the "ass" inside
    /// "classic" but not the word that stands alone.
    /// </summary>
    [Theory]
    [InlineData("ABCD", "****")]
    [InlineData("xAbx", "x**x")]
    [InlineData("my classic ass", "my classic ***")]
    [InlineData("abc", "**c")]
    [InlineData("", "")]
    public void ForbiddenWordsAreMaskedUnlessAnExceptionHoldsThem(string text, string masked)
    {
        var filter = new CTextFilter();
        foreach (string word in new[] { "ab", "abcd", "ass" })
        {
            filter.AddTextFilter(word);
        }
        filter.AddExceptTextFilter("Classic");
        Assert.Equal(masked, filter.Filter(text));
        // IsCheck has to agree with Filter: it is true exactly when something was masked.
        Assert.Equal(text != masked, filter.IsCheck(text));
    }

    /// <summary>
    /// STR is 10, so "2STR+5" is 2*10+5 = 25; a number before a name or a bracket multiplies.
    /// "10-2-3" is worked out from the left, as the other way round would give 11.
    /// </summary>
    [Theory]
    [InlineData("2STR+5", 25)]
    [InlineData("3(STR-4)", 18)]
    [InlineData("10-2-3", 5)]
    [InlineData("2*-3", -6)]
    [InlineData("2+3*4", 14)]
    [InlineData("(2+3)*4", 20)]
    [InlineData("", 0)]
    [InlineData("1/0", 0, 1)]
    [InlineData("(2+3", 0, 1)]
    public void FormulasAreWorkedOut(string formula, int result, int errors = 0)
    {
        Assert.Equal(result, new MathParser { DicParameters = { [MathParser.Parameters.STR] = 10 } }.Calculate(formula));
        // Failed formulas and the empty one both give 0. The number of logged errors tells them
        // apart.
        Assert.Equal(errors, FreshStateAttribute.TakeErrors().Length);
    }

    /// <summary>
    /// The particle depends on whether the syllable before it ends in a consonant. 으로 becomes 로
    /// after a vowel and also after ㄹ, as in 길. Digits and letters count as they are spoken: 3 is 삼
    /// and L is 엘. Tags between word and particle are passed over, and other tags stay.
    /// </summary>
    [Theory]
    [InlineData("김<은는>", "김은")]
    [InlineData("나<은는>", "나는")]
    [InlineData("길<으로>", "길로")]
    [InlineData("산<으로>", "산으로")]
    [InlineData("3<이가> <color=red>", "3이 <color=red>")]
    [InlineData("L<으로>", "L로")]
    [InlineData("<color=red>달</color><은는>", "<color=red>달</color>은")]
    public void ParticlesFitTheWordBefore(string text, string fitted) => Assert.Equal(fitted, StringHelper.CheckJongsung(text));

    /// <summary>
    /// Case, spaces, hyphens and apostrophes don't count, but the order of the syllables does. 나룩
    /// fits because its last ㄱ can be the start of 검.
    /// </summary>
    [Theory]
    [InlineData("Twice-Thrown Blade", "twice thrown", true)]
    [InlineData("Eel's Tooth", "eels t", true)]
    [InlineData("나루 검", "나루검", true)]
    [InlineData("나루 검", "나룩", true)] // the last consonant of a syllable that is being typed may belong to the next one
    [InlineData("나루 검", "검나", false)]
    public void NamesAreFoundAsPeopleTypeThem(string name, string typed, bool found) =>
        Assert.Equal(found, StringHelper.Finds(name, typed));

    /// <summary>
    /// The placeholder nearest before the words decides, here {0} and not {1}. The whole number
    /// counts, so 11 is plural although it ends in 1, and so is 0. Tags without a bar stay as they
    /// are.
    /// </summary>
    [Theory]
    [InlineData("{0} <day|days> left", "1", "{0} day left")]
    [InlineData("{0} <day|days> left", "11", "{0} days left")]
    [InlineData("{1} for {0:00} more <day|days> in <b>this</b> hall", "0", "{1} for {0:00} more days in <b>this</b> hall")]
    public void WordsFitTheNumberBefore(string text, string number, string fitted) =>
        Assert.Equal(fitted, StringHelper.FitPlurals(text, number, "a|b"));

    /// <summary>
    /// The article becomes small in the middle of a sentence, but not at the start or after a
    /// colon. A name that is written into the text gets its braces doubled, because the result is
    /// still a format string.
    /// </summary>
    [Theory]
    [InlineData("Travel to {0}?", "Travel to the {{Raft}}?")]
    [InlineData("{0} is off", "{0} is off")]
    [InlineData("Place: {0}", "Place: {0}")]
    [InlineData("Buy {1}", "Buy {1}")]
    public void NamesFitIntoSentences(string text, string fitted) =>
        Assert.Equal(fitted, StringHelper.FitArticles(text, "The {Raft}", "Soup"));

    [Fact]
    public void TimesAndNumbersAreShort()
    {
        // The values sit at borders: 59.5 seconds round up to a minute, 30 seconds after a full
        // hour are dropped, and 12.25 becomes 12.3. In 3601 seconds the empty minutes are left
        // out.
        string[] texts =
        [
            StringHelper.TimeFormat(59.5f),
            StringHelper.TimeFormatString(3630),
            StringHelper.TimeFormatString(3660),
            StringHelper.TimeFormatString(90_000, true, false),
            StringHelper.TimeFormatBySkillWindow(12.25f),
            StringHelper.TimeFormatBySkillWindow(3601),
            StringHelper.BuffTimeFormat(3725),
            StringHelper.SpanFormat(new TimeSpan(0, 0, 5, 30), 0, 4),
            StringHelper.SpanFormat(new TimeSpan(0, 0, 5, 30), 0, 2),
            StringHelper.GroupSeparatorForMillion(1_234_767_890),
            StringHelper.GroupSeparatorByAuction(1234.5f),
            StringHelper.GetContentsDay(7, true),
        ];
        // Keys such as sys_minute appear in place of words because no texts are loaded.
        Assert.Equal(
            ["1sys_minute", "1sys_time", "1sys_time 1sys_minute", "1sys_day 1sys_time", "12.3sys_second", "1sys_time 1sys_second",
             "01:02:05", "5sys_minute 30sys_second", "", "Text_NumberHundredMillion Text_NumberTenThousand", "1,235", "Text_Sunday"],
            texts);
    }

    /// <summary>On a computer with German settings, an English text showed "1.326" above "29.0%".</summary>
    [Theory]
    [InlineData(nameof(CLocalization.ELanguage.English), "1,326.50", "12.5%")]
    [InlineData(nameof(CLocalization.ELanguage.Spanish), "1.326,50", "12,5%")]
    public void NumbersAreWrittenAsInTheLanguageOfTheGame(string language, string number, string share)
    {
        // The separators follow this setting and not the culture of the computer that runs the
        // test.
        CLocalization.LanguageIndex = Enum.Parse<CLocalization.ELanguage>(language);
        Assert.Equal((number, share), (StringHelper.GroupSeparator(1326.5f), CUIForceExp.PercentText(0.125f)));
    }

    [Fact]
    public void EnglishHasDatesAndDurationsOfItsOwn()
    {
        var date = new DateTime(2026, 1, 5, 9, 7, 3);
        CLocalization.LanguageIndex = CLocalization.ELanguage.English;
        // An end at exactly midnight has its last day on the day before, so the fifth at 00:00:00
        // gives "4 Jan 2026".
        Assert.Equal(["5 Jan 2026", "5 Jan 2026", "4 Jan 2026", "5 Jan, 09:07", "5 Jan 2026\n09:07", "5sys_minute", "1sys_day 1sys_time"],
        [
            StringHelper.DateFormatForLobby(date), StringHelper.LastDay(date), StringHelper.LastDay("2026-01-05 00:00:00"),
            StringHelper.DateFormat(date, 1, 4, -1), StringHelper.DateFormat(date, 0, 5, 2),
            StringHelper.DateFormatForPost(TimeSpan.FromMinutes(5)), StringHelper.TimeFormatString(90_000, true, false),
        ]);
    }

    [Fact]
    public void TheServersClockGoesOnWithRealTime()
    {
        GameTimer.SetServerTime(1000);
        FreshStateAttribute.Loop.Step(1.5f);
        GameTimer.HearServerTime(1001); // the server time arrived a while ago
        // The clock stands at 1001.5 and reads as 1002. The late 1001 must not pull it back, while
        // 1010 moves it forward.
        Assert.Equal(1002, GameTimer.GetServerTime());
        GameTimer.HearServerTime(1010);
        Assert.Equal(1010, GameTimer.GetServerTime());
        GameTimer.SetServerTime(GameTimer.DateTimeToUnixTime(new DateTime(2026, 12, 21, 20, 30, 0))); // half past five in Korea
        // From 05:30 to the next 05:00 it is 23.5 hours, or 84600 seconds.
        Assert.Equal(84600, GameTimer.MorningFiveHourEndContentsRemainTime());

        GameTimer.Device = new InHalifax();
        ProjectSetting.ServerSetting(new ProjectSettingData { ServerUrl = "http://127.0.0.1:18080/api/" }); // the player's own local world
        // With a server on the player's own computer, the zone of the device counts: 20:30 UTC is
        // 16:30 at four hours behind.
        Assert.Equal(16.5, GameTimer.GetServerTimeToDateTime().TimeOfDay.TotalHours);
        // before midnight; this night has one hour less
        GameTimer.SetServerTime(GameTimer.DateTimeToUnixTime(new DateTime(2027, 3, 28, 3, 33, 0)));
        // It is 23:33 there, and 05:00 is 5 hours 27 minutes away by the clock. The hour skipped
        // at 02:00 leaves 4 hours 27 minutes.
        Assert.Equal((4 * 3600) + (27 * 60), GameTimer.MorningFiveHourEndContentsRemainTime());
    }

    /// <summary>If the game's clock was two seconds ahead of the server's, a list was requested too early, and the old one stayed for an hour.</summary>
    [Fact]
    public void AnOldListIsAskedForUntilItIsNew()
    {
        const int Until = 1000;
        var list = new Renewal();
        // The waits double: 4, 8, then 16 seconds. IsDue moves the clock and the Renewal remembers
        // earlier requests, so the seconds have to be asked in rising order.
        Assert.Equal([1001, 1005, 1013, 1029], Enumerable.Range(Until - 5, 40).Where(second => IsDue(second, Until)));
        Assert.False(IsDue(1040, Until + 3600));
        // A new end time starts afresh, without the long wait that had built up for the old one.
        Assert.True(IsDue(Until + 3601, Until + 3600));

        bool IsDue(int now, int until)
        {
            GameTimer.SetServerTime(now);
            return list.IsDue(until);
        }
    }

    private sealed class InHalifax : TimeProvider
    {
        /// <summary>
        /// The rule covers all years. Its dates must not carry a time of day, hence the Date of
        /// both limits.
        /// </summary>
        private static readonly TimeZoneInfo.AdjustmentRule s_summer = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
            DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromHours(1), LastSunday(3), LastSunday(10));

        public override TimeZoneInfo LocalTimeZone { get; } =
            TimeZoneInfo.CreateCustomTimeZone("Halifax", TimeSpan.FromHours(-4), null, null, null, [s_summer]);

        /// <summary>
        /// Week 5 stands for the last one in the month, and the time of the change has to be given
        /// on the first day of year 1.
        /// </summary>
        private static TimeZoneInfo.TransitionTime LastSunday(int month) =>
            TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new DateTime(1, 1, 1, 2, 0, 0), month, 5, DayOfWeek.Sunday);
    }

    private sealed class Service : MonoSingleton<Service>
    {
        /// <summary>
        /// Counts how often Init ran. It is static, so it outlives the instance that is destroyed.
        /// </summary>
        public static int Made;
        protected override void Init()
        {
            base.Init();
            Made++;
        }
    }

    [Fact]
    public void AServiceExistsOnceAndComesBackAfterItsEnd()
    {
        Service first = Service.s_Instance;
        var other = new Node("other");
        other.Add<Service>();
        Assert.Same(first, Service.s_Instance);
        // The second component gives way to the first and disappears from its node.
        Assert.Null(other.Get<Service>());
        Assert.Equal("Instance Tiv.CoreTests+Service", first.Node.Name);
        EngineObject.DestroyNow(first.Node);
        // This has to be asked before s_Instance is read again, because reading it makes a new
        // service.
        Assert.False(Service.HasInstance);
        Assert.NotSame(first, Service.s_Instance);
        // One for the first and one for its successor; the rejected duplicate never got as far as
        // counting.
        Assert.Equal(2, Service.Made);
    }
}

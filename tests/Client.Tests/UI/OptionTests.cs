/*
 * Checks that options are saved, applied and kept consistent. Some tests work on the static
 * COption and Preferences directly, while others build the real window with Open, pick a control
 * with Row and change it as a player would. Stored joins the writable options into one text, so a
 * comparison before and after shows any change. COption and Preferences are static and outlive a
 * test, so a restart is imitated by Reset, which restores the defaults, followed by Load, which
 * reads the saved file.
 */
using System.Reflection;

namespace Tiv;

/// <summary>The option window: each setting has to be saved, and settings that depend on each other have to follow.</summary>
public class OptionTests
{
    /// <summary>
    /// Set by Open, which a test has to call before it uses the window or Row. The test framework
    /// creates a new instance for each test, so no window is carried over.
    /// </summary>
    private CUIOption _window = null!;

    [Fact]
    public void EveryRowEditsAnOptionOfItsOwn()
    {
        foreach (Type kind in (Type[])
        [
            typeof(CUIOptionSlideOnOffSlot.EOptionUseType), typeof(CUIOptionRadioBtnSlot.EUseType), typeof(CUIOptionEnumSlot.EUseType),
            typeof(CUIOptionDropdown.EUseType), typeof(CUIUseSliderForm.EUseType),
        ])
        {
            OptionLink[] links = [.. Enum.GetValues(kind).Cast<Enum>().Select(static use => new OptionLink(use))];
            // All links of this kind start at 0, so that the sum below counts exactly those
            // switched on.
            Array.ForEach(links, static link => link.Value = 0);
            for (int at = 0; at < links.Length; at++)
            {
                links[at].Value = 1;
                COption.Save();
                COption.Reset();
                COption.Load();
                // After the third link the sum must be 3. Two rows that edit the same option would
                // make it too large, and an option that is not saved would make it too small.
                Assert.Equal(at + 1, links.Sum(static link => link.Value));
            }
        }
    }

    /// <summary>The local world asked for telephone numbers and accounts elsewhere, and did nothing with them.</summary>
    [Theory]
    [InlineData("http://127.0.0.1:18080/api/", false)]
    [InlineData("http://server.example/api/", true)]
    public void OnlyAServerElsewhereAsksForNumbersAndAccounts(string server, bool asks)
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        settings.ServerUrl = server;
        // The address has to be in force before the window is built and the services are asked.
        ProjectSetting.ServerSetting(settings);
        TestWorld.LoadTables();
        // Allowed by the table in both rows, so that only the server's address makes the
        // difference.
        CGameTable.GameConfig.Sponsor_Menu = true;
        Open();
        _window.Open();
        // Searches hidden nodes too, because the tab is expected to be inactive for the local
        // server.
        UIToggle signUp = _window.Node.AllBelow<UIToggle>().First(static tab => tab.GroupViewID == (int)CUIOption.EOptionTap.EventMeeting);
        Assert.Equal((asks, asks, asks, asks),
            (signUp.Node.ActiveSelf, PlatformServices.Current.Linkable.Count > 0, ZadadiDivUdavod.IsEnableFandomBox(), BJSupportHelper.IsOffered));
    }

    [Fact]
    public void LookingAtThePagesChangesNothing()
    {
        Open();
        // Filling the controls of a page could set off their change events and write a value back.
        // The comparison at the end would show it.
        string before = Stored();
        foreach (CUIOption.EOptionTap page in (CUIOption.EOptionTap[])
        [
            CUIOption.EOptionTap.Target, CUIOption.EOptionTap.Environment, CUIOption.EOptionTap.Output, CUIOption.EOptionTap.Hunting,
        ])
        {
            _window.OpenView((int)page);
            // Lets some time pass, so that changes made after the opening are caught as well.
            WorldFixture.Run(0.2f);
        }
        _window.ShowDirectViewTab(CUIOption.EOptionTap.Target, CUIOption.ESubTap.ETargetTap_SubSelectTaret);
        WorldFixture.Run(0.2f);
        _window.Node.ActiveSelf = false;
        WorldFixture.Run(0.2f);
        Assert.Equal(before, Stored());
    }

    [Fact]
    public void AQualitySetsThePictureAndARowMakesItOnesOwn()
    {
        Open();
        _window.OpenView((int)CUIOption.EOptionTap.Environment);
        WorldFixture.Run(0.1f);
        // One choice sets several options together, and the next check shows that the frame rate
        // and the picture's lines are really applied.
        Row(CUIOptionEnumSlot.EUseType.EOptionGraphicQuality).Change((int)COption.EGraphicQuality.LOW);
        Assert.Equal((COption.EGraphicOption.LOW, COption.EGraphicOption.LOW,
            COption.EFrameControl.E_Frame_15, false, COption.EGraphicQuality.LOW),
            (COption.GraphicTexture, COption.GraphicResolution, COption.FrameControl, COption.PostProcess, COption.GraphicQuality));
        Assert.Equal((15, 450), (App.TargetRate, Quality.Lines));
        // Changing a single part turns the quality into CUSTOM, but leaves the other parts as the
        // former quality had set them.
        Row(CUIOptionEnumSlot.EUseType.EOptionGraphicTexture).Change((int)COption.EGraphicOption.MIDDLE);
        Assert.Equal(COption.EGraphicQuality.CUSTOM, COption.GraphicQuality);
        Assert.Equal(COption.EGraphicOption.LOW, COption.GraphicResolution);
    }

    [Fact]
    public void ASilentSoundIsOffAndASoundThatIsOnIsHeard()
    {
        Open();
        _window.OpenView((int)CUIOption.EOptionTap.Environment);
        WorldFixture.Run(0.1f);
        CUIOptionSlot volume = Row(CUIUseSliderForm.EUseType.EOptionBgmVolume);
        CUIOptionSlot music = Row(CUIOptionSlideOnOffSlot.EOptionUseType.EOptionBgmSound);
        // Volume and switch follow each other: silence turns the switch off, and turning it on
        // with no volume left brings 70.
        volume.Change(0);
        Assert.False(COption.BgmSoundOn);
        music.Change(true);
        Assert.Equal(70, COption.BgmVolume);
        volume.Change(20);
        Assert.True(COption.BgmSoundOn);
        music.Change(false);
        // Switching off silences the music but keeps the chosen 20, which the next step needs.
        Assert.Equal((0, 20), (COption.MusicHeard, COption.BgmVolume));
        music.Change(true);
        Assert.Equal(0.2f, COption.MusicHeard); // the usual volume was used instead
    }

    [Fact]
    public void ChoicesSurviveARestart()
    {
        // Turns every switch away from its present state, so that one missing from the file would
        // come back different after loading.
        TurnSwitches();
        COption.ShowOtherUser = COption.EShowOtherUser.E_ShowOtherUserLow;
        COption.SleepChoice = 0;
        COption.MasterVolume = 30;
        COption.Save();
        string chosen = Stored();
        TurnSwitches(); // the state when the program starts
        COption.Reset();
        // Shows that the reset took effect, otherwise the load below could pass without reading
        // anything.
        Assert.Equal(100, COption.MasterVolume);
        COption.Load();
        Assert.Equal(chosen, Stored());
        // Loading must also apply the values: choice 0 means 1800 seconds, and a volume of 30
        // reaches the sound as 0.3.
        Assert.Equal((COption.EShowOtherUser.E_ShowOtherUserLow, 0, 1800, 30, 0.3f),
            (COption.ShowOtherUser, COption.SleepChoice, COption.SleepTime, COption.MasterVolume, SoundSource.MasterVolume));
    }

    [Fact]
    public void EachPlaceKeepsWhatWasSetForIt()
    {
        int[] potions = [0, 1, 2], lines = [.. Enumerable.Range(0, 10)];
        // Each place gets a value of its own, so places that share storage would overwrite each
        // other and be noticed.
        Array.ForEach(potions, static potion => COption.SetHpPotionAutoUsePercent(potion, 20 + potion));
        Array.ForEach(lines, static line => COption.SetChatMacro(line, $"line {line}"));
        COption.Save();
        // The first pass reads from memory, the second from the saved file.
        foreach (bool restarted in (bool[])[false, true])
        {
            if (restarted)
            {
                COption.Reset();
                COption.Load();
            }
            Assert.Equal([20, 21, 22], potions.Select(COption.GetHpPotionAutoUsePercent));
            Assert.Equal(lines.Select(static line => $"line {line}"), lines.Select(COption.GetChatMacroMsg));
        }
        var kept = new Preferences(PathHelper.CachPath("kept.json"));
        kept.Set("one", 1);
        kept.Set("other", 2);
        kept.Save();
        // The second save has to drop the removed key from the file, and the other key has to
        // remain.
        kept.Remove("one");
        kept.Save();
        kept = new Preferences(PathHelper.CachPath("kept.json"));
        Assert.Equal((false, 2), (kept.Has("one"), kept.Get("other", 0)));
    }

    /// <summary>After a damaged file of options, the game thought that it was started for the first time, and deleted hunting plans and favourites.</summary>
    [Fact]
    public void GarbledOptionsCostNoPreferences()
    {
        Preferences.Current = new Preferences();
        Preferences.Current.Set("plan", 5);
        File.WriteAllText(PathHelper.CachPath("option.dat"), "garbage");
        // Two starts are tried, because damage found at the first could still have its effect at
        // the second.
        for (int start = 0; start < 2; start++)
        {
            COption.Load();
            COption.Reset();
        }
        Assert.Equal(5, Preferences.Current.Get("plan", 0));
    }

    /// <summary>
    /// Inverts the static on/off options that have a public setter. Calling it twice gives back the
    /// former state, provided that no switch changes another.
    /// </summary>
    private static void TurnSwitches()
    {
        foreach (PropertyInfo option in typeof(COption).GetProperties()
            .Where(static option => option.PropertyType == typeof(bool) && option.SetMethod is { IsPublic: true }))
        {
            option.SetValue(null, !(bool)option.GetValue(null)!);
        }
    }

    /// <summary>
    /// Unlike TurnSwitches, this also takes in options whose setter is not public, so values that
    /// follow from others are compared as well.
    /// </summary>
    private static string Stored() =>
        string.Join('|',
            typeof(COption).GetProperties().Where(static option => option.CanWrite).Select(static option => option.GetValue(null)));

    private void Open()
    {
        // The size is fixed because the tests read the number of lines that a quality gives.
        App.Resolution = new Vector2(1280, 720);
        GameWindows.Use();
        var canvas = new Node("Canvas");
        canvas.Add<UIBox>();
        canvas.Add<Canvas>();
        CUIUtile.AddChild(null, "UI/Resources");
        _window = CUIUtile.AddChildGetComponent<CUIOption>(canvas, "UI/OptionWindow")!;
        _window.OpenLogin();
        // Gives the new window time to build its rows before a test looks for them.
        WorldFixture.Run(0.2f);
    }

    /// <summary>
    /// Equals on the boxed enum compares type and value, so a row of another kind with the same
    /// number does not match. A missing row ends in an exception.
    /// </summary>
    private CUIOptionSlot Row(Enum use) => _window.Node.AllBelow<CUIOptionSlot>().First(row => row.UseType.Equals(use));
}

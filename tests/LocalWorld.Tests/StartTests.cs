/*
 * Checks how the local world starts and what stops it: a taken port, a save folder in use, a wrong
 * line in the settings, or game data that can't be loaded. Tests that start services call
 * ProjectSetting.ServerSetting first, because the port comes from there. Start gives way by
 * returning null, while an exception carries a reason that can be shown.
 */
using System.Net;
using System.Net.Sockets;
using Tiv.Content;
using Tiv.LocalWorld;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv;

public class StartTests
{
    private const int Port = 28080;

    [Theory]
    [InlineData(Port + 3000, null)] // another local world is already running
    [InlineData(Port, "The local world can't open port 28080")] // another program is using the port
    public void TakenPortsAreToldApart(int taken, string? reason)
    {
        ProjectSetting.ServerSetting(new ProjectSettingData { DownloadUrl = $"http://127.0.0.1:{Port}/", UnwrapKey = "abcdefghijklmnop" });
        using var other = new TcpListener(IPAddress.Loopback, taken);
        other.Start();
        LocalServices? services = null;
        // Record.Exception gives null when Start returns normally. So a null reason demands that
        // Start gave way quietly, and otherwise the text before the first colon has to match.
        Exception? refusal = Record.Exception(() => services = LocalServices.Start("content"));
        Assert.Null(services);
        Assert.Equal(reason, refusal?.Message.Split(':')[0]);
    }

    [Fact]
    public void TwoWorldsNeverSaveInOneFolder()
    {
        using (Start(0))
        {
            // The second world has another port, so it is the held folder that stops it and not
            // the port.
            Assert.True(SafeFile.IsHeld(Assert.Throws<IOException>(() => Start(1))));
        }
        Start(1).Dispose();

        static LocalServices Start(int world)
        {
            ProjectSetting.ServerSetting(new ProjectSettingData
            {
                DownloadUrl = $"http://127.0.0.1:{Port + world}/", UnwrapKey = "abcdefghijklmnop",
            });
            return LocalServices.Start("content", stepped: true)!;
        }
    }

    [Theory]
    [InlineData("\"UnwrapKey\": null")]
    [InlineData("\"UnwrapKey\": \"loopback-only-16\", \"OptionKey\": null")]
    [InlineData("\"DefultLanguage\": 99")]
    public void AWrongValueInTheSettingsIsToldByItsLine(string line)
    {
        string file = PathHelper.CachPath("settings.json");
        File.WriteAllText(file, $"{{\n{line}\n}}");
        Assert.Contains("settings.json, line 2:", Assert.Throws<SettingsFault>(() => ProjectSettingData.Read(file)).Message,
            StringComparison.Ordinal);
    }

    [Fact]
    public void EveryReadyMadeCharacterCanBeAskedForByName()
    {
        using var world = new TestWorld();
        Assert.Equal(world.World.Data!.Characters.Keys.Except(["*"]), CharacterMaker.Names(ContentFolder.Find()));
    }

    [Fact]
    public void AWorldWithBrokenMapsSaysSoAndStaysUp()
    {
        List<string> log = [];
        // The loader throws, and the world has to outlive that: Data stays null, Pass still runs,
        // and the log gets exactly one entry.
        using var world = new World(
            new WorldOptions { UnwrapKey = "", Stepped = true, Data = static () => throw new InvalidOperationException("torn") },
            new SignIns(), log.Add);
        Assert.Null(world.Data);
        world.Pass(1);
        Assert.Contains("torn", Assert.Single(log), StringComparison.Ordinal);
    }
}

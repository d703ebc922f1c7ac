using Tiv.Content;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv;

/// <summary>A complete local world. Its time only passes when a test expects a message or lets it pass.</summary>
internal sealed class TestWorld : IDisposable
{
    public const string Key = "abcdefghijklmnop";
    private static readonly Lazy<Dictionary<string, byte[]>> s_tables = new(static () => TableBuilder.Build(ContentFolder.Find()));

    /// <summary>Read on a thread of its own, as in the game, so that names stay untranslated keys.</summary>
    private static readonly Lazy<GameData> s_data = new(static () =>
        Task.Factory.StartNew(static () => GameData.Read(ContentFolder.Find()), TaskCreationOptions.LongRunning).GetAwaiter().GetResult());

    private GameServer? _server;

    public TestWorld(string? character = null, string? saveFile = null, bool crowd = false, DateTimeOffset? begins = null)
    {
        Scenes.Assets = new BuiltAssets(s_tables.Value);
        _ = s_data.Value; // loaded now, because a test may replace the assets
        var options = new WorldOptions
        {
            UnwrapKey = Key, AnySession = true, Data = static () => s_data.Value, Stepped = true, Seed = 3,
            Begins = begins ?? FreshStateAttribute.Noon, Character = character, SaveFile = saveFile, Crowd = crowd,
        };
        World = new World(options, new SignIns(), Faults.Add);
        Answers = new RareAnswers(World);
    }

    /// <summary>Runs on the test's own thread, so that its state can be read and changed at any time.</summary>
    public World World { get; }
    public RareAnswers Answers { get; }

    /// <summary>Port for clients that connect over a real socket.</summary>
    public int Port => (_server ??= new GameServer(World, 0)).Port;
    public List<string> Faults { get; } = [];

    /// <summary>Loads the texts that the game has before its tables are read.</summary>
    public static void LoadSystemTexts() => CLocalization.Load(System.Text.Encoding.UTF8.GetString(s_tables.Value["SystemLocalization"]));

    /// <summary>Loads the game's tables, for tests that need no world.</summary>
    public static void LoadTables()
    {
        Scenes.Assets = new BuiltAssets(s_tables.Value);
        for (System.Collections.IEnumerator load = CGameTable.TableLoad(static _ => { }); load.MoveNext();)
        {
        }
    }

    public void Dispose()
    {
        _server?.Dispose();
        World.Dispose();
        Assert.DoesNotContain(Faults, static fault =>
            fault.Contains("Exception", StringComparison.Ordinal) || fault.Contains("Nobody answers", StringComparison.Ordinal));
    }
}

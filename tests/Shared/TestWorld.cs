using Tiv.Content;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv;

/// <summary>A local world with everything in it; unless a test needs its own pace, ten times as fast as real time.</summary>
internal sealed class TestWorld : IDisposable
{
    public const string Key = "abcdefghijklmnop";
    private static readonly Lazy<Dictionary<string, byte[]>> Tables = new(static () => TableBuilder.Build(ContentFolder.Find()));

    /// <summary>Read on a thread of its own, as in the game: there names stay keys.</summary>
    private static readonly Lazy<GameData> Data = new(static () => Task.Factory.StartNew(static () => new GameData(ContentFolder.Find()), TaskCreationOptions.LongRunning).GetAwaiter().GetResult());
    private readonly GameServer _server;

    public TestWorld(string? character = null, string? saveFile = null, bool crowd = false, int pace = 10)
    {
        Scenes.Assets = new BuiltAssets(Tables.Value);
        _ = Data.Value; // before a test puts other assets in their place
        World = new World(new WorldOptions { UnwrapKey = Key, AnySession = true, Data = static () => Data.Value, Pace = pace, Seed = 3, Character = character, SaveFile = saveFile, Crowd = crowd }, new SignIns(), Faults.Add);
        _server = new GameServer(World, 0);
        Answers = new RareAnswers(World);
    }

    public World World { get; }
    public RareAnswers Answers { get; }
    public int Port => _server.Port;
    public List<string> Faults { get; } = [];

    /// <summary>Reads something of the only character, where the world keeps it.</summary>
    public T Ask<T>(Func<Hero, T> read)
    {
        var answer = new TaskCompletionSource<T>();
        World.Post(() => answer.SetResult(read(World.Get<Field>().Heroes.Single())));
        return answer.Task.WaitAsync(TimeSpan.FromSeconds(10)).GetAwaiter().GetResult();
    }

    /// <summary>The game's tables, for tests that need no world.</summary>
    public static void LoadTables()
    {
        Scenes.Assets = new BuiltAssets(Tables.Value);
        for (System.Collections.IEnumerator load = CGameTable.TableLoad(static _ => { }); load.MoveNext();)
        {
        }
    }

    public void Dispose()
    {
        _server.Dispose();
        World.Dispose();
        Assert.DoesNotContain(Faults, static fault => fault.Contains("Exception", StringComparison.Ordinal));
    }
}

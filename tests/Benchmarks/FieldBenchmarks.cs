/*
 * Measures a tick of the field and the reading of the game data. Fill builds the tables first,
 * then a world with a crowd, and puts one hero into zone 1. Whatever touches the field or the zone
 * goes through Run, which hands it to the world and waits until it is done.
 */
using BenchmarkDotNet.Attributes;
using Tiv.Content;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv.Benchmarks;

/// <summary>A step of the local world with 50 players and 300 creatures on the map. It matters because the local world runs beside the game.</summary>
[MemoryDiagnoser]
public class FieldBenchmarks
{
    private const int Steps = 100;
    private World _world = null!;

    [GlobalSetup]
    public void Fill()
    {
        string content = ContentFolder.Find();
        Scenes.Assets = new BuiltAssets(TableBuilder.Build(content));
        _world = new World(new WorldOptions { UnwrapKey = "", Data = () => GameData.Read(content), Crowd = true, Seed = 1 }, new SignIns());
        Run(() =>
        {
            Zone zone = _world.Get<Field>().Zone(1)!;
            // The hero needs a session, but no client is connected: its stream swallows
            // everything.
            var session = new Session(Stream.Null, _world);
            session.Close();
            var watcher = new Hero(session, new Account(), new Character { Uid = 1001 }, zone.Data, 0)
            {
                Position = zone.Map.Spawn, Stage = Stage.There,
            };
            zone.Add(watcher);
        });
    }

    [GlobalCleanup]
    public void End() => _world.Dispose();

    /// <summary>
    /// Each call makes 100 ticks and the result is divided by them, which spreads the cost of Post
    /// and of waiting.
    /// </summary>
    [Benchmark(OperationsPerInvoke = Steps)]
    public void Step() => Run(() =>
    {
        for (int i = 0; i < Steps; i++)
        {
            _world.Get<Field>().Tick(0.1);
        }
    });

    [Benchmark]
    public object ReadData() => GameData.Read(ContentFolder.Find());

    private void Run(Action work)
    {
        using var done = new ManualResetEventSlim();
        _world.Post(() =>
        {
            work();
            done.Set();
        });
        // Without waiting, Step would measure only the handing over, and Fill would return before
        // the hero is there.
        done.Wait();
    }
}

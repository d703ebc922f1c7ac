using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Base for tests with one ready-made character in a world of its own.</summary>
public abstract class HeroTests : IDisposable
{
    private protected readonly TestWorld _world;
    private protected readonly LocalWorldPlayer _player;
    private protected readonly Hero _hero;

    private protected HeroTests(string? character = null)
    {
        _world = new TestWorld(character);
        _player = new LocalWorldPlayer(_world).Enter();
        _hero = _player.Hero;
        TestWorld.LoadTables();
    }

    public void Dispose()
    {
        _player.Dispose();
        _world.Dispose();
        GC.SuppressFinalize(this);
    }
}

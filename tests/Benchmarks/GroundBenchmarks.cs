using BenchmarkDotNet.Attributes;
using Tiv.Content;
using Tiv.Content.Maps;

namespace Tiv.Benchmarks;

/// <summary>Loading the ground of a map, for which players have to wait.</summary>
[MemoryDiagnoser]
public class GroundBenchmarks
{
    private MapFile _map = null!;

    [GlobalSetup]
    public void Read()
    {
        string content = ContentFolder.Find();
        _map = MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content))[1];
    }

    [Benchmark]
    public object Paint() => GroundPainter.Paint(_map).TakePaint();
}

using System.Collections;
using System.Reflection;

namespace Tiv;

/// <summary>What belongs to a character ends with it, without anybody having to remember.</summary>
public sealed class LifetimeTests
{
    [Fact]
    public void Speed()
    {
        CNetData data = CNetData.s_Instance;
        var sw = System.Diagnostics.Stopwatch.StartNew();
        Lifetimes.Begin(data);
        Console.WriteLine($"begin {sw.Elapsed.TotalMilliseconds}");
        for (int i = 0; i < 5; i++)
        {
            sw.Restart();
            CNetData.End(Life.Character);
            Console.WriteLine($"end {sw.Elapsed.TotalMilliseconds}");
        }
        sw.Restart();
        Lifetimes.Begin(data);
        Console.WriteLine($"begin {sw.Elapsed.TotalMilliseconds}");
    }
}

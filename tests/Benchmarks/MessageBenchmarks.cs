/*
 * Measures building, reading and receiving one message, with a single CNetMsg that all three
 * share. The constructor builds it once and keeps its bytes and size, so Read and Receive work
 * even if Build isn't measured.
 */
using BenchmarkDotNet.Attributes;

namespace Tiv.Benchmarks;

/// <summary>Writing and reading messages. Only their texts should allocate memory.</summary>
[MemoryDiagnoser]
public class MessageBenchmarks
{
    private readonly CNetMsg _msg = new();
    private readonly byte[] _packet;
    private readonly int _size;

    public MessageBenchmarks()
    {
        Build();
        _packet = _msg.GetBuffer(out ushort size);
        _size = size;
    }

    [Benchmark]
    public int Build()
    {
        _msg.SetHeader(1031);
        _msg.Add(0);
        _msg.Add("Yarrow", 12);
        _msg.Add(70001);
        _msg.Add(1001u);
        _msg.Add(1_800_000_000L);
        _msg.Add(false);
        _msg.Add((byte)3);
        _msg.Add(1.5f);
        return _msg.GetBufCur;
    }

    [Benchmark]
    public long Read()
    {
        _msg.Rollback(_size);
        long sum = _msg.GetInt();
        sum += _msg.GetText(12).Length;
        // The order and types must match Build; the first GetByte reads the bool. Returning the
        // sum keeps the reads from being optimised away.
        return sum + _msg.GetInt() + _msg.GetUint() + _msg.GetLong() + _msg.GetByte() + _msg.GetByte() + (long)_msg.GetFloat();
    }

    [Benchmark]
    public int Receive()
    {
        _msg.SetBody(_packet.AsSpan(0, _size));
        return _msg.MsgID;
    }
}

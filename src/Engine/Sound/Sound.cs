using System.Buffers.Binary;
using NVorbis;

namespace Tiv.Engine;

/// <summary>A sound that is ready to be played. Long ones are decoded only while they play.</summary>
public sealed class Sound : EngineObject
{
    /// <summary>In seconds. Longer sounds are decoded while they play, because their samples would take too much memory.</summary>
    private const double Long = 20;

    private byte[]? _file;

    public Sound(short[] samples, int channels, int rate)
    {
        if (channels is < 1 or > 2 || rate <= 0)
        {
            throw new InvalidDataException($"A sound has one or two channels, not {channels}.");
        }
        short[] first = samples.Length >= channels ? samples[..channels] : new short[channels];
        Samples = [.. samples, .. first];
        Channels = channels;
        Rate = rate;
        Length = (float)Frames / Rate;
    }

    public int Channels { get; }
    public int Rate { get; }
    public float Length { get; private init; }

    /// <summary>True if it has no note, so that it is a little higher or lower, louder or softer each time it is played.</summary>
    public bool Varies { get; private init; }

    /// <summary>One frame more than is played: the last one equals the first, for a smooth way back to the start.</summary>
    internal short[] Samples { get; private set; }
    internal int Frames => Samples.Length / Channels - 1;

    /// <summary>Reads a WAV file with 16-bit samples, or an Ogg Vorbis file.</summary>
    public static Sound Read(byte[] file) =>
        file.AsSpan().StartsWith("OggS"u8) ? ReadVorbis(file) : ReadWave(file);

    /// <summary>Opens the file of a long sound for decoding; null if all samples are in memory.</summary>
    internal VorbisReader? Open() => _file == null ? null : new VorbisReader(new MemoryStream(_file));

    internal static void Store(ReadOnlySpan<float> from, Span<short> to)
    {
        for (int i = 0; i < from.Length; i++)
        {
            to[i] = (short)Math.Clamp(from[i] * short.MaxValue, short.MinValue, short.MaxValue);
        }
    }

    protected override void OnReleased() => (_file, Samples) = (null, new short[Channels]);

    private static Sound ReadWave(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
        {
            throw new InvalidDataException("It is neither a WAV nor an Ogg file.");
        }
        int channels = 0;
        int rate = 0;
        bool varies = false;
        for (int at = 12; at + 8 <= file.Length;)
        {
            ReadOnlySpan<byte> name = file.Slice(at, 4);
            long size = BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]);
            ReadOnlySpan<byte> chunk = file.Slice(at + 8, (int)Math.Min(size, file.Length - at - 8));
            if (name.SequenceEqual("fmt "u8) && chunk.Length >= 16)
            {
                if (BinaryPrimitives.ReadInt16LittleEndian(chunk[14..]) != 16)
                {
                    throw new InvalidDataException("Its samples don't have 16 bits.");
                }
                channels = BinaryPrimitives.ReadInt16LittleEndian(chunk[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
            }
            else if (name.SequenceEqual("vary"u8))
            {
                varies = true;
            }
            else if (name.SequenceEqual("data"u8))
            {
                ReadOnlySpan<byte> whole = chunk[..(chunk.Length & ~1)];
                return new Sound(System.Runtime.InteropServices.MemoryMarshal.Cast<byte, short>(whole).ToArray(), channels, rate) { Varies = varies };
            }
            at += 8 + (int)Math.Min(size + (size & 1), file.Length);
        }
        throw new InvalidDataException("It holds no samples.");
    }

    private static Sound ReadVorbis(byte[] file)
    {
        using var reader = new VorbisReader(new MemoryStream(file));
        if (reader.TotalTime.TotalSeconds > Long)
        {
            return new Sound([], reader.Channels, reader.SampleRate) { _file = file, Length = (float)reader.TotalTime.TotalSeconds };
        }
        float[] read = new float[checked((int)reader.TotalSamples) * reader.Channels];
        short[] samples = new short[reader.ReadSamples(read)];
        Store(read.AsSpan(0, samples.Length), samples);
        return new Sound(samples, reader.Channels, reader.SampleRate);
    }
}

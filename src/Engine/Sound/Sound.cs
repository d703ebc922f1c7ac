using System.Buffers.Binary;
using NVorbis;

namespace Tiv.Engine;

/// <summary>Samples ready to be played.</summary>
public sealed class Sound : EngineObject
{
    private short[] _samples;

    public Sound(short[] samples, int channels, int rate)
    {
        if (channels is < 1 or > 2 || rate <= 0)
        {
            throw new InvalidDataException($"A sound has one or two channels, not {channels}.");
        }
        (_samples, Channels, Rate) = (samples, channels, rate);
    }

    public int Channels { get; }
    public int Rate { get; }
    public float Length => (float)Frames / Rate;

    internal int Frames => _samples.Length / Channels;
    internal short[] Samples => _samples;

    /// <summary>Reads a WAV file with 16-bit samples, or an Ogg Vorbis file.</summary>
    public static Sound Read(byte[] file) =>
        file.AsSpan().StartsWith("OggS"u8) ? ReadVorbis(file) : ReadWave(file);

    protected override void OnReleased() => _samples = [];

    private static Sound ReadWave(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
        {
            throw new InvalidDataException("It is neither a WAV nor an Ogg file.");
        }
        int channels = 0;
        int rate = 0;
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
            else if (name.SequenceEqual("data"u8))
            {
                return new Sound(System.Runtime.InteropServices.MemoryMarshal.Cast<byte, short>(chunk[..(chunk.Length & ~1)]).ToArray(), channels, rate);
            }
            at += 8 + (int)Math.Min(size + (size & 1), file.Length);
        }
        throw new InvalidDataException("It holds no samples.");
    }

    private static Sound ReadVorbis(byte[] file)
    {
        using var reader = new VorbisReader(new MemoryStream(file));
        List<short> samples = new(checked((int)reader.TotalSamples) * reader.Channels);
        float[] buffer = new float[4096 * reader.Channels];
        for (int read; (read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0;)
        {
            for (int i = 0; i < read; i++)
            {
                samples.Add((short)Math.Clamp(buffer[i] * short.MaxValue, short.MinValue, short.MaxValue));
            }
        }
        return new Sound([.. samples], reader.Channels, reader.SampleRate);
    }
}

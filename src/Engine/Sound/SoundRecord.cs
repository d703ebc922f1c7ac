namespace Tiv.Engine;

/// <summary>The kinds of sounds. While an alarm is heard, all others become quieter.</summary>
public enum SoundPart { Effects, Music, Place, Alarms }

/// <summary>Records what would be heard. It follows the game's time, so it needs neither a sound device nor real time.</summary>
internal sealed class SoundRecord
{
    private readonly float[] _block = new float[SoundMixer.Block];
    private double _left;

    /// <summary>The samples that would be played, left and right in turn.</summary>
    public List<float> All { get; } = [];

    /// <summary>The samples before any of them were lowered, one list for each <see cref="SoundPart"/>.</summary>
    public List<float>[] Parts { get; } = [.. Enum.GetValues<SoundPart>().Select(static _ => new List<float>())];

    /// <summary>The lowest factor by which effects were made quieter; 1 if they never were.</summary>
    public float Held { get; private set; } = 1;

    public void Pass(double seconds)
    {
        for (_left += seconds * SoundMixer.Rate * 2; _left >= SoundMixer.Block; _left -= SoundMixer.Block)
        {
            SoundMixer.Mix(_block);
        }
    }

    public void Add(ReadOnlySpan<float> all, float[][] parts, float held)
    {
        Held = Math.Min(Held, held);
        All.AddRange(all);
        for (int i = 0; i < parts.Length; i++)
        {
            Parts[i].AddRange(parts[i]);
        }
    }
}

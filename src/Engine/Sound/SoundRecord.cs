namespace Tiv.Engine;

/// <summary>What a sound belongs to. While an alarm is heard, all others step back.</summary>
public enum SoundPart { Effects, Music, Place, Alarms }

/// <summary>What would be heard, in the game's own time: it needs no device, and nobody waits for it.</summary>
internal sealed class SoundRecord
{
    private readonly float[] _block = new float[SoundMixer.Block];
    private double _left;

    /// <summary>For both ears in turn, as it leaves the game.</summary>
    public List<float> All { get; } = [];

    /// <summary>The same before anything was held back, one for each <see cref="SoundPart"/>.</summary>
    public List<float>[] Parts { get; } = [.. Enum.GetValues<SoundPart>().Select(static _ => new List<float>())];

    /// <summary>What was left of the effects when they were held back most.</summary>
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

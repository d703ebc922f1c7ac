namespace Tiv;

/// <summary>The voices of people: a few murmured syllables for each line, always at the person's own pitch.</summary>
internal static class Murmur
{
    private const string Syllables = "Sound/s_Talk/murmur_*";

    /// <summary>In octaves: how far the deepest and the highest voice are from the recorded one.</summary>
    private const float Range = 0.45f;
    private const float MusicMeanwhile = 0.7f;

    /// <param name="person">The number of the person among all townspeople.</param>
    public static void Say(uint person)
    {
        float pitch = MathF.Pow(2, Range * (2 * Noise.Hash((int)person, 0, 91) - 1));
        SoundSource? heard = CResManager.s_Instance.AddSoundFX(Syllables, 1, null, isAdjustVolumeFromMyPlayer: false, pitch);
        if (heard?.Sound is { } said)
        {
            CSoundManager.s_Instance.MakeRoom(MusicMeanwhile, said.Length / pitch);
        }
    }
}

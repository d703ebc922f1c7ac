namespace Tiv;

/// <summary>The voices of people: a few murmured syllables for each line, always at the person's own pitch.</summary>
internal static class Murmur
{
    private const string Syllables = "Sound/s_Talk/murmur_*";

    /// <summary>In octaves: how far the deepest and the highest voice are from the recorded one.</summary>
    private const float Range = 0.45f;
    private const float MusicMeanwhile = 0.7f;

    /// <param name="person">The number of the person among all townspeople.</param>
    /// <param name="speaker">Where the person stands; null for a talk that fills the screen.</param>
    public static void Say(uint person, Node? speaker)
    {
        float pitch = MathF.Pow(2, Range * (2 * Noise.Hash((int)person, 0, 91) - 1));
        SoundSource? heard = CResManager.s_Instance.AddSoundFX(Syllables, 1, speaker, isAdjustVolumeFromMyPlayer: speaker != null, pitch);
        if (heard?.Sound is { } said)
        {
            CSoundManager.s_Instance.MakeRoom(MusicMeanwhile, said.Length / pitch);
        }
    }
}

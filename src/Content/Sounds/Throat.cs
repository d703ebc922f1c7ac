/*
 * Makes a voice sample by sample: pulses and smoothed noise are mixed, then pass side by side
 * through three band filters whose pitches glide from vowel to vowel. The recipe's words set
 * vowels, size, roughness and breath, while the sweep stretches over the whole length. Phases,
 * shake, noise and filters all carry over to the next sample, so the loop can't be split or
 * reordered.
 */
namespace Tiv.Content.Sounds;

/// <summary>The voices of creatures: pulses and breath, shaped by a mouth.</summary>
internal static class Throat
{
    /// <summary>
    /// Three filter pitches for each vowel, as many as s_gains has entries; a letter that is
    /// missing here makes Play throw.
    /// </summary>
    private static readonly Dictionary<char, double[]> s_vowels = new()
    {
        ['a'] = [730, 1090, 2440], ['e'] = [530, 1840, 2480], ['i'] = [290, 2200, 2900], ['o'] = [500, 880, 2400], ['u'] = [310, 800, 2200],
    };

    private static readonly double[] s_gains = [1, 0.6, 0.2];

    public static void Play(Played note, Sweep pitch, RecipeWords words, double attack, double hold, double decay, Chance chance)
    {
        string vowels = words.Text("v", "a");
        double size = words.Number("size", 1);
        double rough = words.Number("rough", 0);
        double breath = words.Number("breath", 0.1);
        double length = attack + hold + decay;
        Span<double> heard = note.Begin((int)(length * Wave.Rate));
        var mouth = new SweptFilter[s_gains.Length];
        double phase = 0;
        double half = 0;
        double shake = 0;
        double air = 0;
        for (int i = 0; i < heard.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            double share = time / length;
            if (i % 64 == 0)
            {
                shake = shake * 0.9 + chance.Human() * 0.1;
            }
            double now = pitch.At(share) * (1 + shake * (0.02 + 0.12 * rough));
            phase += now / Wave.Rate;
            // Runs at half the pitch, so that roughness weakens every other pulse.
            half += now * 0.5 / Wave.Rate;
            double turn = phase - Math.Floor(phase);
            double pulse = (turn < 0.6 ? Math.Sin(Math.PI * turn / 0.6) * (1 - turn / 0.6 * 0.3) : 0) * 2 - 0.76;
            air += 0.25 * (chance.Swing() - air);
            double source = pulse * (1 - rough * 0.6 * (0.5 + 0.5 * Math.Sin(Math.Tau * half))) * (1 - breath)
                + air * breath * 1.5 * (0.5 + pulse * 0.4);
            double place = share * (vowels.Length - 1);
            // With "aeo" at share 0.75, place is 1.5: halfway from e to o. A single vowel glides
            // to itself.
            int vowel = Math.Min((int)place, Math.Max(0, vowels.Length - 2));
            double[] from = s_vowels[vowels[vowel]];
            double[] to = s_vowels[vowels[Math.Min(vowel + 1, vowels.Length - 1)]];
            double sum = 0;
            for (int k = 0; k < s_gains.Length; k++)
            {
                // A larger size lowers the pitches: size 2 turns the 730 of an a into 365.
                mouth[k].Pass(source, (from[k] + (to[k] - from[k]) * (place - vowel)) / size, k == 0 ? 5 : 7);
                sum += mouth[k].Band * s_gains[k];
            }
            heard[i] = sum * Wave.Envelope(time, attack, hold, decay) * 1.2;
        }
    }
}

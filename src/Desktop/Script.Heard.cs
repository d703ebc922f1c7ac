/*
 * Writes the sound recorded since the previous call to a file and prints its loudness in all and
 * by part, its peak and how far effects were held back. The mixer's record is replaced before
 * anything else, so each stretch starts empty; if nothing was heard, no file is written and the
 * call still succeeds.
 */
using System.Globalization;
using Tiv.Content.Sounds;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Saves what was heard between two lines of a script.</summary>
internal sealed partial class Script
{
    private static bool KeepHeard(string file)
    {
        SoundRecord? heard = SoundMixer.Record;
        SoundMixer.Record = new SoundRecord();
        if (heard is not { All.Count: > 0 })
        {
            return true;
        }
        Wave all = Ears(heard.All);
        File.WriteAllBytes(file, all.ToFile());
        string parts = string.Concat(Enum.GetValues<SoundPart>()
            .Select(part => Level(part.ToString(), Loudness.OfAll(Ears(heard.Parts[(int)part])))));
        string whole = Level("all", Loudness.OfAll(all));
        string peak = Level("peak", Decibels(all.Highest));
        string held = Level("effects held back by", -Decibels(heard.Held));
        Console.WriteLine($"{Path.GetFileName(file)}, {all.Length / Wave.Rate} s:{whole}{parts} LUFS,{peak} dBFS,{held} dB");
        return true;

        // The tiny addend keeps silence finite: a gain of 0 gives -180 instead of minus infinity.
        static double Decibels(double gain) => 20 * Math.Log10(gain + 1e-9);
        static string Level(string name, double level) => string.Create(CultureInfo.InvariantCulture, $" {name} {level:0.0}");
    }

    private static Wave Ears(List<float> samples)
    {
        // The two channels alternate: of samples a, b, c, d, Ear(0) takes a and c, Ear(1) b and d.
        double[] Ear(int first) => [.. Enumerable.Range(0, samples.Count / 2).Select(i => (double)samples[i * 2 + first])];
        return new Wave(Ear(0), Ear(1));
    }
}

/*
 * Checks that sounds named in the content exist, and that sound files play as they should. The
 * first two tests compare names in content files and tables with the recipes; the others make
 * small sounds in memory and read them back through Sound.
 */
using System.Text.RegularExpressions;
using Tiv.Content;
using Tiv.Content.Sounds;

namespace Tiv;

public partial class SoundContentTests
{
    private static string Read(string name) => File.ReadAllText(Path.Combine(ContentFolder.Find(), "sounds", name));

    /// <summary>
    /// Group 1 is a path such as s_Drop/rare, without a leading "Sound/". Group 2 is the bare name
    /// in a Heard element, which gets its folder "UISound/" in the function Sound.
    /// </summary>
    [GeneratedRegex(@"\b(?:Sound/)?((?:s_[A-Z]\w+|BGM)/[\w*]+)|<Heard sound=""([\w*]+)""")]
    private static partial Regex Named { get; }

    [Fact]
    public void EverySoundThatContentNamesIsMade()
    {
        HashSet<string> made = [.. SoundRecipes.Read(Read("sounds.txt")).Keys,
            .. MusicText.Read(Read("music.txt")).Pieces.Select(static piece => $"BGM/{piece.Name}")];
        var named = Directory.EnumerateFiles(ContentFolder.Find(), "*", SearchOption.AllDirectories)
            .Where(static file =>
                Path.GetExtension(file) is ".txt" or ".xml" or ".effect" && !file.Contains("sounds", StringComparison.Ordinal))
            .SelectMany(static file => Named.Matches(File.ReadAllText(file))
                .Select(match => (File: Path.GetFileName(file), Sound: Sound(match))))
            .ToArray();
        // Guards against a pattern that no longer matches, with which the next check would pass on
        // an empty list.
        Assert.InRange(named.Length, 80, int.MaxValue);
        // A name with a star stands for several sounds, of which only the one with a 3 in its
        // place is looked up.
        Assert.DoesNotContain(named, name => !made.Contains(name.Sound.Replace('*', '3')));

        static string Sound(Match match) => match.Groups[2].Success ? $"UISound/{match.Groups[2]}" : match.Groups[1].Value;
    }

    [Fact]
    public void WhatIsRareRingsWhereItFalls()
    {
        TestWorld.LoadTables();
        CGameTable.SItemData[] rare = [.. CGameTable.ItemData.GetKeyList()
            .Select(static item => CGameTable.ItemData.GetValue(item)!)
            .Where(static item => item.m_Grade >= EItemGrade.IG_EPIC)];
        Assert.NotEmpty(rare);
        Assert.DoesNotContain(rare, static item => item.m_Drop_Sound_Patch != "Sound/s_Drop/rare");
    }

    /// <summary>Blows sounded the same hundreds of times. What has a note may not vary, or it would be out of tune with the music.</summary>
    [Fact]
    public void OnlySoundsWithoutANoteVary()
    {
        var sounds = SoundRecipes.Read("blow hit : wood 262 d=50 ; skin 98 d=50\nnews ui : wood 262 d=50 ; shell 880 d=50");
        Assert.Equal([true, false], sounds.Values.Select(static play => Sound.Read(play().ToFile()).Varies));
    }

    [Fact]
    public void MusicIsHeardFromItsFileWithAPauseBetweenPieces()
    {
        double[] tone = [.. Enumerable.Range(0, 8 * Wave.Rate).Select(static i => 0.5 * Math.Sin(i * 0.05))];
        var file = new VorbisFile();
        file.Add(new Wave(tone, tone));
        file.Add(new Wave(tone, tone));
        var music = Sound.Read(file.End());
        // Two pieces of 8 seconds leave 15 for the pause: tone until 8, silence until 23, then
        // tone until 31. The ranges below leave out the seconds next to each change, and the 32nd
        // second runs past the end.
        Assert.InRange(music.Length, 30.9f, 31.1f);
        var voice = new Voice(music, 1, 1, loops: false);
        float[] loudest = [.. Enumerable.Range(0, 32).Select(_ => Second(voice))];
        Assert.All(loudest[1..7].Concat(loudest[24..30]), static peak => Assert.InRange(peak, 0.45f, 0.55f));
        Assert.All(loudest[9..22], static peak => Assert.InRange(peak, 0, 0.01f));
        Assert.True(voice.Ended);
    }

    private static float Second(Voice voice)
    {
        // Two channels make two values for each moment, so this is one second. Mix moves the voice
        // on, so repeated calls hear successive seconds.
        float[] heard = new float[2 * Wave.Rate];
        voice.Mix(heard);
        return heard.Max();
    }
}

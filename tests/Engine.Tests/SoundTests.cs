/*
 * Checks the mixed sound by its samples. Each test sets up sources and then draws blocks from
 * SoundMixer with Hear, which takes the place of a sound device. The mixer is static and goes on
 * where the last call stopped, so the order of the Hear calls is the course of time. Samples
 * alternate between left and right: [^2] is the last one on the left and [^1] the last one on the
 * right.
 */
namespace Tiv.Engine.Tests;

public class SoundTests : TestWorld
{
    private const float Ceiling = 0.81f;

    [Fact]
    public void LoudMomentsAreHeldAndNothingClicks()
    {
        SoundSource source = new Node("a").Add<SoundSource>();
        short[] tone = [.. Enumerable.Range(0, SoundMixer.Rate).Select(static i => (short)(30000 * MathF.Sin(i * 0.02f)))];
        var loud = new Sound(tone, 1, SoundMixer.Rate);
        source.PlayOnce(loud, 0.3f);
        float[] quiet = Hear(20);
        // Together these would reach about 20 * 30000 / 32768 = 18, so the mixer has to hold them
        // below the ceiling.
        for (int i = 0; i < 20; i++)
        {
            source.PlayOnce(loud);
        }
        float[] crowded = Hear(20);
        source.Volume = 0.2f;
        float[] softer = Hear(20);
        source.Node.ActiveSelf = false;
        float[] ending = Hear(20);
        Assert.InRange(quiet.Max(), 0.1f, 0.2f);
        Assert.InRange(crowded.Max(), 0.7f, Ceiling);
        Assert.All(new[] { crowded, softer, ending }, static heard => Assert.InRange(heard.Min(), -Ceiling, 0));
        float[] all = [.. quiet, .. crowded, .. softer, .. ending];
        // Compares neighbours of the same channel, which lie two apart, also across the joints
        // between the phases. At the ceiling the tone itself changes by at most 0.81 * 0.02 =
        // 0.016 per sample, so a step of 0.05 can only be a jump.
        Assert.True(Enumerable.Range(2, all.Length - 2).Max(i => Math.Abs(all[i] - all[i - 2])) < 0.05f, "It clicks.");
        Assert.Equal(0, ending[^1]);
    }

    /// <summary>When the player travelled, continuous sounds were cut off suddenly.</summary>
    [Fact]
    public void APlaceIsLeftSoftlyAndSoundsComeFromWhereTheyAreSeen()
    {
        SoundSource source = new Node("a").Add<SoundSource>();
        // All samples are equal, so whatever changes in the output comes from the volume and the
        // side.
        source.Sound = new Sound([.. Enumerable.Repeat((short)10000, 1000)], 1, SoundMixer.Rate);
        source.Loops = true;
        source.Side = -0.5f;
        source.Play(after: 0.05f);
        Assert.Equal(0, Hear(9).Max());
        float[] heard = Hear(20);
        Assert.InRange(heard[^2] / heard[^1], 1.9f, 2.1f); // 6 dB quieter at a quarter of the screen's width from the middle
        source.Side = 0.5f; // the camera has turned
        heard = Hear(20);
        Assert.InRange(heard[^1] / heard[^2], 1.9f, 2.1f);
        source.Node.ActiveSelf = false;
        float[] leaving = Hear(100);
        // Half way through the 100 blocks the loop can still be heard, so it fades slowly; after
        // 20 more it must be silent.
        Assert.InRange(leaving[leaving.Length / 2], 0.05f, 0.15f);
        Assert.Equal(0, Hear(20)[^1]);
    }

    /// <summary>The alarm for low health couldn't be heard during attacks.</summary>
    [Fact]
    public void OthersStepBackWhileAnAlarmIsHeard()
    {
        SoundSource blow = new Node("blow").Add<SoundSource>();
        SoundSource alarm = new Node("alarm").Add<SoundSource>();
        blow.Sound = new Sound([.. Enumerable.Repeat((short)10000, 1000)], 1, SoundMixer.Rate);
        (blow.Loops, alarm.Part) = (true, SoundPart.Alarms);
        blow.Play();
        float before = Hear(20)[^1];
        // Samples of 1 are practically silent, so the level measured is that of the blow alone. It
        // halves while the alarm plays and returns once the alarm's second is over.
        alarm.PlayOnce(new Sound([.. Enumerable.Repeat((short)1, SoundMixer.Rate)], 1, SoundMixer.Rate));
        Assert.InRange(Hear(20)[^1] / before, 0.45f, 0.55f);
        Hear(300);
        Assert.Equal(before, Hear(20)[^1], 0.001f);
    }

    /// <summary>Blows that fell at the same moment pressed the alarm for low health down by up to 7 dB.</summary>
    [Fact]
    public void BlowsNeverLowerAnAlarm()
    {
        // One second of stereo with a fixed level on each side. With the alarm only on the left
        // and the blows only on the right, each can be measured by itself in the mix.
        Sound Lasting(short left, short right) =>
            new([.. Enumerable.Range(0, 2 * SoundMixer.Rate).Select(i => i % 2 == 0 ? left : right)], 2, SoundMixer.Rate);
        SoundSource blows = new Node("blows").Add<SoundSource>();
        SoundSource alarm = new Node("alarm").Add<SoundSource>();
        alarm.Part = SoundPart.Alarms;
        alarm.PlayOnce(Lasting(20000, 0));
        float alone = Hear(20)[^2];
        for (int i = 0; i < 10; i++)
        {
            blows.PlayOnce(Lasting(0, 20000));
        }
        float[] both = Hear(40);
        // Ten blows would add up to about 6. They must be pushed down to what room is left, while
        // the alarm keeps its level exactly.
        Assert.Equal(alone, both[^2], 0.001f);
        Assert.InRange(both[^1], 0.1f, 0.3f);
    }

    private static float[] Hear(int blocks)
    {
        float[] heard = new float[blocks * SoundMixer.Block];
        for (int i = 0; i < blocks; i++)
        {
            SoundMixer.Mix(heard.AsSpan(i * SoundMixer.Block, SoundMixer.Block));
        }
        return heard;
    }
}

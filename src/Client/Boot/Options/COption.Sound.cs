/*
 * Holds the sound switches and volumes as percentages and turns them into factors from 0 to 1 for
 * playing. MasterVolume is passed to SoundSource when set; the others are worked out when read.
 */
namespace Tiv;

internal static partial class COption
{
    [Option] public static bool BgmSoundOn { get; set; } = true;
    [Option] public static bool EffectSoundOn { get; set; } = true;
    [Option] public static bool AlertSoundOn { get; set; } = true;
    [Option] public static int MasterVolume
    {
        get;
        // Only the value passed on is limited: 150 is stored as 150 but played as 1.
        set => SoundSource.MasterVolume = Math.Clamp(field = value, 0, 100) / 100f;
    } = 100;

    [Option] public static int BgmVolume { get; set; } = 70;
    [Option] public static int EffectVolume { get; set; } = 100;
    [Option] public static int AlretVolume { get; set; } = 100;

    // The volumes in effect. Switching a sound off keeps its volume for later.
    public static float MusicHeard => BgmSoundOn ? BgmVolume / 100f : 0;
    public static float EffectsHeard => EffectSoundOn ? EffectVolume / 100f : 0;
    public static float AlertsHeard => AlertSoundOn ? AlretVolume / 100f : 0;
    /// <summary>
    /// False if effects are switched off or their volume is 0.
    /// </summary>
    public static bool SoundFX => EffectsHeard > 0;
}

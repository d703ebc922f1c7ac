namespace Tiv;

internal static partial class COption
{
    [Option] public static bool BgmSoundOn { get; set; } = true;
    [Option] public static bool EffectSoundOn { get; set; } = true;
    [Option] public static bool AlertSoundOn { get; set; } = true;
    [Option] public static int MasterVolume
    {
        get;
        set => SoundSource.MasterVolume = Math.Clamp(field = value, 0, 100) / 100f;
    } = 100;

    [Option] public static int BgmVolume { get; set; } = 70;
    [Option] public static int EffectVolume { get; set; } = 100;
    [Option] public static int AlretVolume { get; set; } = 100;

    public static bool SoundFX => EffectVolume > 0;
}

namespace Tiv;

/// <summary>The stats that points can be spent on. Each value is one less than that of its option in <see cref="EEffectOptionType"/>.</summary>
internal enum EUI_Stat
{
    STR = 0,
    CON = 1,
    DEX = 2,
    INT = 3,
    WIZ = 4,
}

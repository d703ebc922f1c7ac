namespace Tiv;

/// <summary>The stats that points go into. Each is one below its option in <see cref="EEffectOptionType"/>.</summary>
internal enum EUI_Stat
{
    STR = 0,
    CON = 1,
    DEX = 2,
    INT = 3,
    WIZ = 4,
}

namespace Tiv;

/// <summary>The classes that can use something; no flag means all.</summary>
[Flags]
internal enum EUseClass
{
    UC_COMMON = 0,
    UC_WARRIOR = 1,
    UC_ARCHER = 2,
    UC_SORCERESS = 4,
    UC_ROGUE = 8,
    UC_PALADIN = 16,
    UC_WARLOCK = 32,
    UC_LANCER = 64,
}

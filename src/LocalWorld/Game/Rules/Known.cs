/*
 * Gives names to table row numbers so that code can refer to single rows at compile time, before a
 * table is loaded. The constants are plain uint values of several kinds in one list, so the
 * compiler can't notice when a number is looked up in the wrong table. A name is more than a label
 * here: the comparison with the tables goes by it, so a constant and its row have to be renamed or
 * renumbered together.
 */
namespace Tiv;

/// <summary>Rows of the tables that the code needs, with the same names as in the tables. A test compares them.</summary>
internal static class Known
{
    public const uint MudDumpling = 1001;
    public const uint OldToll = 1002;
    public const uint LanternStag = 1003;
    public const uint BellowsFrog = 1004;
    public const uint TenthLamp = 1025;
    public const uint FerrySword = 10001;
    public const uint TwiceThrownBlade = 10020;
    public const uint RedDraught = 20001;
    public const uint FerrySoup = 20003;
    public const uint FerrymansChest = 20012;
    public const uint WarmBasket = 20014;
    public const uint TemperingScroll = 20021;
    public const uint FerryStamp = 20101;
    public const uint SandRuby = 20300;
    public const uint RiverClay = 30001;
    public const uint LanternResin = 30002;
    public const uint RuneOfTheStillPool = 50001;
    public const uint RuneOfSparks = 50004;
    public const uint CrescentCut = 101;
    public const uint PortersStance = 102;
    public const uint PoleVault = 702;
    public const uint MarshWind = 801;
    public const uint AmongTheFirst = 90191;
    public const uint InTheFog = 90201;
    public const uint GardenTrouble = 1000002;
    public const uint TwoBowls = 1000008;
    public const uint ReadItAloud = 1000010;
    public const uint ALighterBag = 1000014;
    public const uint Buckets = 1000022;
    public const uint SmallChange = 1000033;
    public const uint BarleyCounts = 1200002;
    public const uint WhereSkillsLive = 1200003;
    public const uint ClayForTheOven = 1200004;
}

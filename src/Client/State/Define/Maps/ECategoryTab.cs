/*
 * Gives the dungeon tabs explicit numbers: specials 1 to 5, event 99 and cross-world 313 to 315.
 */
namespace Tiv;

internal enum ECategoryTab
{
    None = 0,
    Special = 1,
    Special_2 = 2,
    Special_3 = 3,
    Special_4 = 4,
    Special_5 = 5,
    Event = 99,
    CrossWorld_Chaos = 313,
    CrossWorld_GardenEternal = 314,
    CrossWorld_Boss = 315,
}

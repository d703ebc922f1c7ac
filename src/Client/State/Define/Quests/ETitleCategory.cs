/*
 * Categories of titles: 0 stands for all, and the four seasons are 6 to 9.
 */
namespace Tiv;

internal enum ETitleCategory
{
    TC_ALL,
    TC_CHARACTER,
    TC_BATTLE,
    TC_ITEM,
    TC_SOCIAL,
    TC_EVENT,
    TC_SEASON_1,
    TC_SEASON_2,
    TC_SEASON_3,
    TC_SEASON_4,
}

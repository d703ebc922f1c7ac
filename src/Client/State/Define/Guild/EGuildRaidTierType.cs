/*
 * Ranks guild raid tiers; the IG_ names continue the count at 7 and 8.
 */
namespace Tiv;

internal enum EGuildRaidTierType
{
    RT_NONE,
    RT_NORMAL,
    RT_ADVANCED,
    RT_RARECLASS,
    RT_HEROCLASS,
    RT_LEGENDARYCLASS,
    RT_MYTHCLASS,
    IG_ANCIENTCLASS,
    IG_PRIMORDIALCLASS,
}

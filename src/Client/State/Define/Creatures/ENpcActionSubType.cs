/*
 * Says which domain or siege war matter an NPC's action concerns.
 */
namespace Tiv;

internal enum ENpcActionSubType
{
    E_NONE,
    E_DOMAIN_GUARD_TOWER,
    E_DOMAIN_COST,
    E_SIEGEWAR_COST,
    E_SIEGEWAR_MANAGER,
    E_SIEGEWAR_TELEPORT_NPC,
}

/*
 * Gives each effect source its own bit; player and pet skills make 5.
 */
namespace Tiv;

internal enum EOptionScreenOutputEffect
{
    NONE,
    PLAYER_SKILL,
    EQUIPMENT_SKILL,
    PET_SKILL = 4,
}

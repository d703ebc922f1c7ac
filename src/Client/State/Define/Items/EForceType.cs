/*
 * Numbers the eight forces from 1 to 8; 0 means none.
 */
namespace Tiv;

internal enum EForceType
{
    None,
    FightingSpirit,
    WillPower,
    Instinct,
    Resolve,
    StrongPower,
    Wisdom,
    Devotion,
    Reflection,
}

/*
 * Splits battle power into attack, defence, potential and utility, from 0 to 3.
 */
namespace Tiv;

internal enum EBattlePowerType
{
    BPT_ATTACK,
    BPT_DEFENSE,
    BPT_POTENTIAL,
    BPT_UTILITY,
}

/*
 * Says what pays for a roll; counting starts at 1, so 0 is unnamed.
 */
namespace Tiv;

internal enum EDiceRollType
{
    EDT_DICE = 1,
    EDT_CASH,
}

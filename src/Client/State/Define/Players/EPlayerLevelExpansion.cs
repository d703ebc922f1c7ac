/*
 * Holds level caps as values, so a cast to int gives the level.
 */
namespace Tiv;

internal enum EPlayerLevelExpansion
{
    MaxLevelStep_1 = 100,
    MaxLevelStep_2 = 200,
}

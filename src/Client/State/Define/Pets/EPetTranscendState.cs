/*
 * Orders a pet's transcendence from none, 0, to super transcendence, 2.
 */
namespace Tiv;

internal enum EPetTranscendState
{
    EPTS_NONE,
    EPTS_TRANSCEND,
    EPTS_SUPER_TRANSCEND,
    EPTS_MAX,
}

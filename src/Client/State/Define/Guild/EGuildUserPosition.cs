/*
 * Orders guild positions from the master, 1, so a higher number ranks lower.
 */
namespace Tiv;

internal enum EGuildUserPosition
{
    GUP_NONE,
    GUP_MASTER,
    GUP_SUBMASTER,
    GUP_MEMBER,
}

/*
 * Numbers a character's four visible parts from 0; PP_MAX is their count.
 */
namespace Tiv;

internal enum EPlayerPart
{
    PP_HEAD,
    PP_TOP,
    PP_BOTTOMS,
    PP_WEAPON,
    PP_MAX,
}

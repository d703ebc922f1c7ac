/*
 * Ways to disappear; the default value 0 is the normal one.
 */
namespace Tiv;

internal enum EDisappearType
{
    ED_Normal,
    ED_Teleport,
    ED_Despawn,
}

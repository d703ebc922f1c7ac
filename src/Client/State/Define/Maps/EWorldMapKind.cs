/*
 * Separates the normal world map, the default of 0, from the islets.
 */
namespace Tiv;

internal enum EWorldMapKind
{
    Normal,
    Islets,
}

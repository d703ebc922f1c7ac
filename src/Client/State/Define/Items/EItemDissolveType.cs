/*
 * Says whether an item can be dissolved, with 2 for not automatically.
 */
namespace Tiv;

internal enum EItemDissolveType
{
    DT_DISSOLVE_DISABLE,
    DT_DISSOLVE_ENABLE,
    DT_DISSLOVE_NOTAUTO,
}

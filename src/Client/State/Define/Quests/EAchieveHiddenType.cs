/*
 * Says whether an achievement is hidden, shown or E_POPUPBM; 0 is none.
 */
namespace Tiv;

internal enum EAchieveHiddenType
{
    E_NONE,
    E_HIDE,
    E_SHOW,
    E_POPUPBM,
}

/*
 * Numbers the list views from 1: four grades, then special, event and monster.
 */
namespace Tiv;

internal enum EIViewList
{
    EI_LISTNORMAL = 1,
    EI_LISTADVANCED,
    EI_LISTRARE,
    El_LISTEPIC,
    El_LISTSPECIAL,
    EI_LISTEVENT,
    EI_LISTMONSTER,
}

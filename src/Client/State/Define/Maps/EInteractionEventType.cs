/*
 * Tells catapults from magic squares; _MAX, 3, is one past the last.
 */
namespace Tiv;

internal enum EInteractionEventType
{
    E_NONE,
    E_CATAPULT,
    E_MAGIC_SQUARE,
    _MAX,
}

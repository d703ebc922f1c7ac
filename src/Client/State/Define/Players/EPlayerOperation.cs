/*
 * Names what a player is busy with, such as a dead body; 0 is nothing.
 */
namespace Tiv;

internal enum EPlayerOperation
{
    PO_NONE,
    PO_DEAL_WITH_DEAD_BODY,
}

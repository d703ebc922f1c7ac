/*
 * Each SlotList in HookLists hands one of these to RunHook.
 */
namespace Tiv.Engine;

internal enum Hook
{
    Create,
    Shown,
    Start,
    FixedStep,
    Frame,
    LateFrame,
    Draw,
    Hidden,
    Destroyed,
}

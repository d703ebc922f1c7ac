/*
 * Defines the kinds of portal that CPortalProperties holds, with explicit numbers that leave gaps.
 */
namespace Tiv;

internal static class CEditorDefine
{
    public enum PortalType
    {
        PT_NONE = 0,
        PT_NORMAL = 1,
        PT_DUNGEON = 2,
        PT_NPC_PORTAL = 98,

        /// <summary>Not shown on any map.</summary>
        PT_STARTPOSITION = 99,
        PT_END = 100,
    }
}

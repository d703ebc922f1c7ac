/*
 * Tells undead, devils and spirits apart; 0 means no kind.
 */
namespace Tiv;

internal enum EMonsterKind
{
    MK_NONE,
    MK_UNDEAD,
    MK_DEVIL,
    MK_SPIRIT,
}

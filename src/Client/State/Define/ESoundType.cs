/*
 * Numbers a few sounds, separately from the enum of this name in CUISoundManager.
 */
namespace Tiv;

internal enum ESoundType
{
    ST_NONE,
    ST_RUN,
    ST_MAX,
}

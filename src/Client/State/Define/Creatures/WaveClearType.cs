/*
 * Decides whether a wave ends with everything cleared or just a target.
 */
namespace Tiv;

internal enum WaveClearType
{
    WCT_None,
    WCT_All_Clear,
    WCT_Target_Clear,
}

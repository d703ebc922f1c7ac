/*
 * Orders alignments from law-abiding, 1, to decimator, 5, with normal in the middle.
 */
namespace Tiv;

internal enum EPlayerAlignment
{
    PA_None,
    PA_LAW_ABIDING,
    PA_ORDERLY,
    PA_NORMAL,
    PA_CHAOS,
    PA_DECIMATOR,
}

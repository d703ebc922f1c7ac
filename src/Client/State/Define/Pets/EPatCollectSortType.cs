/*
 * Filters pet collections by progress; the default of 0 shows them all.
 */
namespace Tiv;

internal enum EPatCollectSortType
{
    EPCS_ALL,
    EPCS_ONGONING,
    EPCS_COMPLETE,
    EPCS_MAX,
}

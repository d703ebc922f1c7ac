/*
 * Stages of a colosseum match; the default value 0 means that it is over.
 */
namespace Tiv;

internal enum ESColosseumState
{
    SCOLOSSEO_END,
    SCOLOSSEO_ENTER,
    SCOLOSSEO_READY,
    SCOLOSSEO_START,
    SCOLOSSEO_RESULT,
}

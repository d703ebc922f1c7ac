/*
 * Kinds of titles from 1 to 5, with 0 for none.
 */
namespace Tiv;

internal enum ETitleType
{
    TT_NONE,
    TT_NORMAL,
    TT_UNIQUE,
    TT_RANK,
    TT_EVENT,
    TT_SEASON,
}

/*
 * Says whether a time limit follows the user's time or the server's.
 */
namespace Tiv;

internal enum EItemTimeLimitedType
{
    ITLT_NONE,
    ITLT_USER_TIME,
    ITLT_SERVER_TIME,
}

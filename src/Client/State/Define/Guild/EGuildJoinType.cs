/*
 * Says whether joining a guild is closed, needs approval by hand or is automatic.
 */
namespace Tiv;

internal enum EGuildJoinType
{
    NO_JOIN,
    MANUAL_JOIN,
    AUTO_JOIN,
}

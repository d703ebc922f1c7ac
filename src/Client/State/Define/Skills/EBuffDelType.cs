/*
 * What a new login does to a buff: 0 deletes it, 1 keeps it, 2 runs it again.
 */
namespace Tiv;

internal enum EBuffDelType
{
    BD_RELOGIN_DEL,
    BD_RELOGIN_KEEP,
    BD_RELOGIN_RERUN,
}

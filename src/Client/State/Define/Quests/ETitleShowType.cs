/*
 * Whether a title is shown always (0, the default) or when it is held (1).
 */
namespace Tiv;

internal enum ETitleShowType
{
    TST_ALWAYS,
    TST_HAVE_TITLE,
}

/*
 * Ways to get a title, numbered from 1, so the default 0 names none of them.
 */
namespace Tiv;

internal enum ETitleGetType
{
    TGT_ACHIEVEMENT = 1,
    TGT_QUEST,
    TGT_ETC,
}

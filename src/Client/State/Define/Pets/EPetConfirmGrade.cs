/*
 * Numbers hero, legend and myth from 0, although EPatGrade has them from 4.
 */
namespace Tiv;

internal enum EPetConfirmGrade
{
    EP_HERO,
    EP_LEGEND,
    EP_MYTH,
}

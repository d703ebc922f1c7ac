/*
 * Numbers the pet window's views from 1, so 0 names no view.
 */
namespace Tiv;

internal enum EPViewList
{
    EP_LISTVIEW = 1,
    EP_COLLECTVIEW,
    EP_FUSIONVIEW,
    EP_BOOKMARKVIEW,
    EP_ADVENTURE,
    EP_TRANSFORM,
    EP_TRANSCEND,
}

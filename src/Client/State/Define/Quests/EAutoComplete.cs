/*
 * Names the activities with automatic completion: auction, item collection and item making.
 */
namespace Tiv;

internal enum EAutoComplete
{
    NONE,
    AUCTIONTYPE,
    ITEMCOLLECTTYPE,
    ItemMake,
}

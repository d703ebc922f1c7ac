/*
 * How a sale is expressed: as a percentage (1) or in dia (2), or no sale (0).
 */
namespace Tiv;

internal enum EStoreSaleType
{
    SST_NONE,
    SST_DiscountPercent,
    SST_Dia,
}

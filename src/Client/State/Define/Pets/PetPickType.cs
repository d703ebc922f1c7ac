/*
 * Says how pets are obtained: picks by currency, fusion or another pick.
 */
namespace Tiv;

internal enum PetPickType
{
    None,
    Pick_Cash,
    Pick_Gold_High,
    Pick_Mileage_High,
    Pick_Gold,
    Pick_Gold_Middle,
    Fusion,
    Repick,
    Fusion_New,
    Fusion_Confirm,
}

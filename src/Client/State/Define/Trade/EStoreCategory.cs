/*
 * Categories of the store, numbered 0 to 15 by position, so a member inserted in between shifts
 * the later ones.
 */
namespace Tiv;

internal enum EStoreCategory
{
    None,
    Package,
    Money,
    Equipment,
    General,
    Pet,
    Mileage,
    WorldMove,
    ExpMove,
    StepUp,
    Special,
    PopupBM,
    LimitedGacha,
    SeasonStore,
    ClassChange,
    EmblemGacha,
}

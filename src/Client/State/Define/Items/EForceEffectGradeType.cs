/*
 * Ranks force effects from 0 to 7, in step with EItemGrade; -1 means none.
 */
namespace Tiv;

internal enum EForceEffectGradeType
{
    None = -1,
    Normal,
    Advanced,
    Rare,
    Hero,
    Legend,
    Myth,
    Ancient,
    Primordial,
}

/*
 * Keeps the pet settings as single values in one object, which m_cPetConfig and PetConfig both
 * return. The numbers are 0 until the cells are filled.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CPetConfig m_cPetConfig = new();

    public static CPetConfig PetConfig => m_cPetConfig;

    internal sealed class CPetConfig
    {
        [Cell] public int SlotBase;
        /// <summary>
        /// Each grade has its own field, from 3 to 8, so code has to choose the field by grade;
        /// there is nothing here for lower grades.
        /// </summary>
        [Cell] public int TimeReduceGrade3;
        [Cell] public int TimeReduceGrade4;
        [Cell] public int TimeReduceGrade5;
        [Cell] public int TimeReduceGrade6;
        [Cell] public int TimeReduceGrade7;
        [Cell] public int TimeReduceGrade8;
        [Cell] public int TimeReduceSpecial;
        [Cell] public int SpecialPetPoint;
        [Cell] public int PointGrade;
        [Cell] public int MileageGetGrade3;
        [Cell] public int MileageGetGrade4;
        [Cell] public int MileageGetGrade5;
        [Cell] public int MileageGetGrade6;
        [Cell] public int MileageGetGrade7;
        [Cell] public int MileageGetGrade8;
        [Cell] public int MileageMax;
        [Cell] public int MileageUse;
        [Cell] public int Pet_Orb_PreSet_Open_CostType;
        [Cell] public int Pet_Orb_PreSet_Open_Cost;
        [Cell] public int Pet_GRADE_HERO_COUNT;
        [Cell] public int Pet_GRADE_LEGENDRY_COUNT;
        [Cell] public int Pet_GRADE_MYTHOLOGY_COUNT;
        /// <summary>
        /// Sets how many pet ids are read per row of PetPickDisplayData, so it must be filled
        /// before that table is read.
        /// </summary>
        [Cell] public int Pet_DISPLAY_COUNT;
        [Cell] public int Pet_Awakening_Effect_Grade_1;
        [Cell] public int Pet_Awakening_Effect_Grade_2;
        [Cell] public int Pet_Awakening_Effect_Grade_3;
    }
}

/*
 * Grades from 1 (best) to 10 (worst), so the lower number wins; WBG_None is 11, not 0.
 */
namespace Tiv;

internal enum EWorldBossGrade
{
    WBG_S_Plus = 1,
    WBG_S,
    WBG_A_Plus,
    WBG_A,
    WBG_B_Plus,
    WBG_B,
    WBG_C_Plus,
    WBG_C,
    WBG_D,
    WBG_F,
    WBG_None,
}

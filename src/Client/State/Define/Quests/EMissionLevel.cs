/*
 * Orders mission difficulty from easy, 1, to hard, 3; 0 is none.
 */
namespace Tiv;

internal enum EMissionLevel
{
    ML_NONE,
    ML_EASY,
    ML_NORMAL,
    ML_HARD,
}

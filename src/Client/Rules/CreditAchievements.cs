/*
 * Holds three consecutive achievement numbers, 40221 to 40223, as constants fixed at compile time.
 */
namespace Tiv;

/// <summary>Achievements for reading the credits.</summary>
internal static class CreditAchievements
{
    public const uint ACHIEVE_CREDIT_VIEW = 40221;
    public const uint ACHIEVE_CREDIT_VIEW_SECOND = 40222;
    public const uint ACHIEVE_CREDIT_VIEW_THIRD = 40223;
}

namespace Tiv;

/// <summary>For whoever has read the names of those who made the game.</summary>
internal static class CreditAchievements
{
    public const uint ACHIEVE_CREDIT_VIEW = 40221;
    public const uint ACHIEVE_CREDIT_VIEW_SECOND = 40222;
    public const uint ACHIEVE_CREDIT_VIEW_THIRD = 40223;
}

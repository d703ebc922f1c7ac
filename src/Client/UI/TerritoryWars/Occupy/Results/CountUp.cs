namespace Tiv;

/// <summary>Numbers that are counted up to their final value.</summary>
internal static class CountUp
{
    /// <summary>The number to show after a share of the time. At the end it is exact, however large it is.</summary>
    public static long At(long target, float share) => share >= 1 || target <= 0 ? target : (long)(target * (double)Math.Max(0, share));

    public static System.Collections.IEnumerator Show(float seconds, params (Label Text, long Target)[] numbers)
    {
        for (float passed = 0; ; passed += Clock.Delta)
        {
            foreach ((Label text, long target) in numbers)
            {
                text.Text = StringHelper.GroupSeparator(At(target, seconds > 0 ? passed / seconds : 1));
            }
            if (passed >= seconds)
            {
                yield break;
            }
            yield return null;
        }
    }
}

namespace Tiv;

/// <summary>The rules for entering a bid, without any user interface or network.</summary>
internal static class BidPad
{
    internal enum State
    {
        /// <summary>The bid can't be sent: the amount is missing or too low, or the time is over.</summary>
        Closed,

        /// <summary>The amount is higher than what can be spent.</summary>
        Short,
        Open,
    }

    /// <summary>Adds a digit to the amount, up to the highest possible bid.</summary>
    public static long Append(long amount, int digit, long most) =>
        amount > (long.MaxValue - digit) / 10 ? most : Math.Min(amount * 10 + digit, most);

    /// <param name="held">What can be spent, without the earlier bid. That one counts, too, as only the difference is paid.</param>
    public static State Judge(long amount, long least, long held, long bidBefore, float timeLeft) =>
        amount == 0 || amount < least ? State.Closed : held + bidBefore < amount ? State.Short : timeLeft > 0 ? State.Open : State.Closed;
}

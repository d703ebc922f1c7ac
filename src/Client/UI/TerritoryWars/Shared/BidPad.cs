namespace Tiv;

/// <summary>The rules of typing a bid: no widgets, no socket.</summary>
internal static class BidPad
{
    internal enum State
    {
        /// <summary>Nothing to send: no amount, too little, or no time left.</summary>
        Closed,

        /// <summary>More than there is.</summary>
        Short,
        Open,
    }

    /// <summary>A digit behind what stands there already, up to the most that anybody may bid.</summary>
    public static long Append(long amount, int digit, long most) => amount > (long.MaxValue - digit) / 10 ? most : Math.Min(amount * 10 + digit, most);

    /// <param name="held">What can be spent; what was bid before counts, as only the difference is paid.</param>
    public static State Judge(long amount, long least, long held, long bidBefore, float timeLeft) =>
        amount == 0 || amount < least ? State.Closed : held + bidBefore < amount ? State.Short : timeLeft > 0 ? State.Open : State.Closed;
}

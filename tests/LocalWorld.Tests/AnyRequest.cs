namespace Tiv;

/// <summary>
/// Sends requests of which a test knows nothing but their number. The fields are tried in common orders, which are written with a
/// letter for each field: A, B and C are numbers of things, N is an amount, K another number, S a level and F a flag. A bracket
/// begins a list with one entry.
/// </summary>
internal static class AnyRequest
{
    public static int[] All { get; } = [.. typeof(Protocol).GetFields()
        .Where(static field => field.Name.StartsWith("CS_", StringComparison.Ordinal))
        .Select(static field => Convert.ToInt32(field.GetRawConstantValue(), null))];

    /// <summary>
    /// The orders that a request takes. Whatever has no fields of its own, or reads them by hand, takes all; then only the first is
    /// tried.
    /// </summary>
    public static string[] Orders(TestWorld world, LocalWorldPlayer player, int request, params string[] orders)
    {
        _ = Fits(""); // the world only complains once about what nobody answers
        return Fits("F") ? orders[..1] : Array.FindAll(orders, Fits);

        bool Fits(string order)
        {
            int complaints = world.Faults.Count;
            Send(player, request, order, static _ => 0);
            return world.Faults.Count == complaints;
        }
    }

    public static void Send(LocalWorldPlayer player, int request, string order, Func<char, ulong> value) => player.Send(request, msg =>
    {
        foreach (char field in order)
        {
            switch (field)
            {
                case '[': msg.Add(1); break;
                case 'F': msg.Add((byte)1); break;
                case 'S': msg.Add((short)1); break;
                case 'N' or 'K': msg.Add((int)value(field)); break;
                default: msg.Add(value(field)); break;
            }
        }
    });
}

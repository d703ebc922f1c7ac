namespace Tiv;

/// <summary>The recent sales of an item in four lines: how many were sold, and the average, lowest and highest price.</summary>
internal static class AuctionPrices
{
    public static void Clear(Node lines) => Show(lines, [0, 0, 0, 0, 0]);

    /// <param name="told">The server's answer: first its result code, then the numbers. If the request failed, the lines stay as they are.</param>
    public static void Show(Node lines, List<float> told)
    {
        if (told is not [0, var sales, ..])
        {
            return;
        }
        for (int line = 0; line < lines.ChildCount; line++)
        {
            string amount = line == 0
                ? StringHelper.GroupSeparator((long)sales)
                : StringHelper.GroupSeparatorByAuction(told[line + 1]);
            lines.Child(line).Find("Money")!.Get<Label>()!.Text = amount;
        }
    }
}

namespace Tiv;

/// <summary>What a gift brought, for a moment: the part Success or the part Fail, each with a text.</summary>
internal sealed class RewardNpcThanks : CUIBase
{
    private const float ShownTime = 2;

    public void Show(bool thanked, string text)
    {
        Node.Find("Success")!.ActiveSelf = thanked;
        Node.Find("Fail")!.ActiveSelf = !thanked;
        Node.Find(thanked ? "Success" : "Fail")!.GetBelow<Label>()!.Text = text;
        CallAfter(ShownTime, () => Destroy(Node));
    }
}

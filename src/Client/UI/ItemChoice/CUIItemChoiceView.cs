/*
 * Keeps the box, the pick and the amount in Data, which the owning popup or window fills through
 * Set and Pick. The amount buttons change only Data; OnDraw brings the label and the buttons in
 * line with it. OnReceive sends the request, and the owner handles the answer.
 */
namespace Tiv;

/// <summary>Sets how many boxes to open, and opens them once an item is picked.</summary>
internal sealed class CUIItemChoiceView : CUIBase
{
    [Widget] private Button receiveButton = null!;
    [Widget] private Button inputCountButton = null!;
    [Widget] private Button minusButton = null!;
    [Widget] private Button plusButton = null!;
    [Widget] private Label openingAmount = null!;

    public CUIItemChoiceData Data { get; } = new();

    public void Set(ulong uid, uint index, int amount) => Data.Set(uid, index, amount);

    /// <summary>Selects an item; 0 for none.</summary>
    public void Pick(uint item) => Data.Picked = item;

    protected override void OnCreate()
    {
        receiveButton.Clicked.Add(OnReceive);
        // With 5 boxes held, minus at 1 gives 5 and plus at 5 gives 1.
        minusButton.Clicked.Add(() => Data.AddOpeningAmount(-1));
        plusButton.Clicked.Add(() => Data.AddOpeningAmount(1));
        inputCountButton.Clicked.Add(AskAmount);
    }

    protected override void OnDraw()
    {
        openingAmount.Text = StringHelper.GroupSeparator(Data.OpeningAmount);
        // Even the amount can't be changed before an item is picked.
        foreach (Button button in (ReadOnlySpan<Button>)[receiveButton, inputCountButton, minusButton, plusButton])
        {
            CGameUtility.SetButtonActive(button, Needs.Choice(Data.Picked != 0));
        }
    }

    private void AskAmount()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        pad.AttachObject(Node, null, () => Data.Held, null, Confirm, "msg_err_limitcount_over_itemacquire", "",
            blMinValueSkip: false, "Text_EnterNumber");
        pad.SetHolder(1);

        void Confirm(long count)
        {
            // A refusal leaves the pad open for another try. SetOpeningAmount limits other numbers
            // to Held, so 9 with 5 held becomes 5.
            if (count <= 0)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_Item_Delete_Not_0"));
                return;
            }
            Data.SetOpeningAmount((int)count);
            pad.Close();
        }
    }

    private void OnReceive() =>
        CNetHandler.s_Instance.AskAndWait(() =>
            CNetHandler.s_Instance.cs_item_choice_use_req(Data.ItemUID, Data.Picked, Data.OpeningAmount));
}

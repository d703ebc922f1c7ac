namespace Tiv;

internal sealed partial class CMessageBox
{
    public static uint Show(string message, string title = "",
        EButtonType type = EButtonType.Close, Action<EButtonResult>? result = null) =>
        AddBox(new MessageValue(message, type, result) { Title = title });

    public static uint Show(string message, EButtonType type, Action<EButtonResult>? result = null) => Show(message, "", type, result);

    public static uint Show(Protocol.ErrorCode errorCode) => Show(CNetHandler.GetServerErrorLocalText(errorCode));

    /// <summary>With a time (in seconds), the box closes by itself.</summary>
    public static uint ShowOneButton(string message, string buttonName,
        Action<EButtonResult>? result = null, string title = "", float time = 0) =>
        AddBox(new MessageValue(message, EButtonType.OK, result) { Title = title, OkName = buttonName, Time = time });

    /// <summary>If the second button has no name, only the first is shown.</summary>
    public static uint ShowTwoButton(string message, string okName, string cancelName,
        Action<EButtonResult>? result = null, string title = "", bool stays = false) =>
        AddBox(new MessageValue(message, Two(cancelName), result)
        {
            Title = title,
            OkName = okName,
            CancelName = cancelName,
            Stays = stays && cancelName.Length > 0,
        });

    /// <summary>Asks whether to withdraw something. The buttons say so, because both "Cancel" and "OK" could be understood as withdrawing.</summary>
    public static uint AskToWithdraw(string question, Action withdraw, string title = "") =>
        ShowTwoButton(question, CLocalization.GetValue("Text_CallOff"), CLocalization.GetValue("Text_KeepIt"), answer =>
        {
            if (answer == EButtonResult.Ok)
            {
                withdraw();
            }
        }, title);

    /// <summary>Asks the player to pay a price in a currency or in things. With <paramref name="checkCost"/>, only a player who has enough can agree.</summary>
    public static uint CostShow(string message, EButtonType type, uint propertyOrItem, long count,
        Action<EButtonResult>? result, string title = "", float time = 0, bool checkCost = false) =>
        AddBox(new MessageValue(message, type, result)
        {
            Title = title,
            PropertyOrItem = propertyOrItem,
            Count = count,
            Time = time,
            CheckCost = checkCost,
        });

    public static uint RewardShow(string message, string title, string buttonName,
        uint propertyOrItem, long count, Action<EButtonResult>? result = null) =>
        AddBox(new MessageValue(message, EButtonType.OK, result)
        {
            Title = title,
            OkName = buttonName,
            PropertyOrItem = propertyOrItem,
            Count = count,
            IsReward = true,
        });

    private static EButtonType Two(string cancelName) => cancelName.Length == 0 ? EButtonType.OK : EButtonType.OkCancel;
}

namespace Tiv;

internal static class RuneUIUtility
{
    /// <summary>Offers to remove all runes from an item, which has to be done before the item is given away or used up.</summary>
    public static void ShowExportingMessage(Action okCallback, Action? cancelCallback = null) => CMessageBox.ShowTwoButton(
        CLocalization.GetValue("Text_AllExtraction"),
        CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton),
        CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                okCallback();
            }
            else
            {
                cancelCallback?.Invoke();
            }
        }, CLocalization.GetValue("Text_GameAlram"));
}

namespace Tiv;

internal static class RuneUIUtility
{
    /// <summary>Before an item goes, its runes can be taken out.</summary>
    public static void ShowExportingMessage(Action okCallback, Action? cancelCallback = null) => CMessageBox.ShowTwoButton(CLocalization.GetValue("Text_AllExtraction"),
        CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton), CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), result =>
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

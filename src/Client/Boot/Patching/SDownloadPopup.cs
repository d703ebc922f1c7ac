/*
 * Shows the download's size with a button to agree and one to quit, and passes the answer to
 * whoever opened it. OnCreate fills in the fixed texts, connects the buttons and hides the window;
 * Open sets the size and the callback and shows it. Either button leads to Answer, which hides the
 * window and reports the result.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Tells the size of the download and asks whether to start it.</summary>
internal sealed class SDownloadPopup : CUIBase
{
    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_Text_Explain = null!;
    [Widget] private Label m_Text_Warning = null!;
    [Widget] private Label m_Text_DownloadData = null!;
    [Widget] private UIButton m_Btn_Confirm = null!;
    [Widget] private UIButton m_Btn_Cancel = null!;
    /// <summary>
    /// Null until the first Open; each Open replaces it.
    /// </summary>
    private Action<CMessageBox.EButtonResult>? m_callBack;

    public void Open(float megabytes, Action<CMessageBox.EButtonResult> callBack)
    {
        m_callBack = callBack;
        m_Text_DownloadData.Text = $"{StringHelper.GroupSeparator(megabytes)}MB";
        ACTIVE = true;
    }

    protected override void OnCreate()
    {
        m_Text_Title.Text = GetSysValue(SYS_KEY_TYPE.MessageBoxTitle);
        m_Text_Explain.Text = GetSysValue(SYS_KEY_TYPE.MessageBoxDownloadAsk);
        m_Text_Warning.Text = GetSysValue(SYS_KEY_TYPE.MessageBoxDownloadWarning);
        // The caption is a label below the button's node; a layout without one fails here.
        m_Btn_Confirm.Node.GetBelow<Label>()!.Text = GetSysValue(SYS_KEY_TYPE.OkButton);
        m_Btn_Cancel.Node.GetBelow<Label>()!.Text = GetSysValue(SYS_KEY_TYPE.QuitButton);
        m_Btn_Confirm.Clicked.Add(() => Answer(CMessageBox.EButtonResult.Ok));
        m_Btn_Cancel.Clicked.Add(() => Answer(CMessageBox.EButtonResult.Cancel));
        ACTIVE = false;
    }

    private void Answer(CMessageBox.EButtonResult result)
    {
        // Hidden before the callback runs, so a callback may open the window again.
        ACTIVE = false;
        m_callBack?.Invoke(result);
    }
}

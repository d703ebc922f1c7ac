namespace Tiv;

/// <summary>Closes open windows whose feature the server has just switched off.</summary>
internal sealed partial class CUIManager
{
    /// <summary>A popup below a full window stays open.</summary>
    private void CloseBlocked(ContentDefine content)
    {
        foreach (WindowAttribute window in WindowTable.All)
        {
            if (window.Content.Contains(content) && IsVisible(window.Uid) && (!IsFullWindowOpen || window.Uid == VisibleFullWindow))
            {
                CloseWindow(window.Uid);
            }
        }
    }
}

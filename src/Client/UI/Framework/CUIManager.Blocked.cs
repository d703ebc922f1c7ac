namespace Tiv;

/// <summary>What the server switches off closes under the player's hands.</summary>
internal sealed partial class CUIManager
{
    /// <summary>A popup stays when a full window lies over it.</summary>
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

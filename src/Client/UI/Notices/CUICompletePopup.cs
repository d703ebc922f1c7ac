namespace Tiv;

/// <summary>Announces a new title or a completed collection.</summary>
[Window(UI_UID.CompletePopup, "UI/RewardPopup_Collection", Layer.EdgeNotice)]
internal sealed class CUICompletePopup : CUIBanner
{
    public void SetCompleteText(string title, string text) => Announce(title, text);
}

namespace Tiv;

/// <summary>Asks before a place is crafted, until the player has heard it often enough.</summary>
internal sealed class CUISlotCraftPopup : CUIBase
{
    [Widget] private Toggle _tg = null!;
    [Widget] private Button _btnOK = null!;
    [Widget] private Button _btnCancel = null!;

    public Signal OnClickCallBack { get; } = new();

    private static string Key => $"SlotCraftPopup_Never_Seen_Again_{CNetData.s_Instance.MyPlayerID}";

    /// <summary>Goes on at once when it needn't ask any more.</summary>
    public void Ask()
    {
        if (Preferences.Current.Has(Key))
        {
            OnClickCallBack.Raise();
            return;
        }
        _tg.SetQuietly(false);
        ACTIVE = true;
    }

    protected override void OnCreate()
    {
        _btnCancel.Clicked.Add(() => ACTIVE = false);
        _btnOK.Clicked.Add(() =>
        {
            ACTIVE = false;
            if (_tg.On)
            {
                Preferences.Current.Set(Key, 1);
            }
            OnClickCallBack.Raise();
        });
    }
}

namespace Tiv;

/// <summary>Asks before a slot is crafted, unless the player has chosen not to be asked again.</summary>
internal sealed class CUISlotCraftPopup : CUIBase
{
    [Widget] private Toggle _tg = null!;
    [Widget] private Button _btnOK = null!;
    [Widget] private Button _btnCancel = null!;

    public Signal OnClickCallBack { get; } = new();

    private static string Key => $"SlotCraftPopup_Never_Seen_Again_{CNetData.s_Instance.MyPlayerID}";

    /// <summary>Asks, or goes on at once if the player doesn't want to be asked.</summary>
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

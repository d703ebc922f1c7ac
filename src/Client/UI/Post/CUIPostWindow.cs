namespace Tiv;

/// <summary>The mail: letters from the game, and parcels between players.</summary>
[Window(UI_UID.Post, "UI/PostWindow", Layer.Full, Button = "Btn_Post",
    Content = [ContentDefine.CONTENT_POST, ContentDefine.CONTENT_PARCEL], NotIn = Places.Tower)]
internal sealed class CUIPostWindow : CUIGroupWindow
{
    public enum ETab
    {
        None, Post, Parcel,
    }

    /// <summary>Opens the parcels to send one. Returns null, and tells the player why, if that isn't possible yet.</summary>
    public static CUIParcel? OpenParcels()
    {
        if (!ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_PARCEL, true))
        {
            return null;
        }
        return HasParcels() && HasLevel(CGameTable.ParcelData.SellerMinLevel, "msg_err_parcel_send_level_low")
            ? CUIManager.s_Instance.OpenGroupWindow(UI_UID.Post, (int)ETab.Parcel)?.GetView<CUIParcel>((int)ETab.Parcel) : null;
    }

    /// <summary>Returns whether the player has the level for parcels, and tells them if not.</summary>
    public static bool HasParcels() => HasLevel(CGameTable.ParcelData.OpenLevel, "msg_err_parcel_open_level_low");

    private static bool HasLevel(int level, string refusal)
    {
        bool enough = CNetData.s_Instance.GetMyPlayerLevel() >= level;
        if (!enough)
        {
            CMessageBox.Show(CLocalization.Format(refusal, level));
        }
        return enough;
    }

    /// <summary>The smallest stack of stamps; null if there is none.</summary>
    public static CNetData.CItemData? FindStamps()
    {
        CNetData.s_Instance.GetItemTotalCountByTypeOutLowCountUID(EItemSubType.ICT_PARCEL_STAMP, out ulong stamps);
        return CNetData.s_Instance.GetInvenItemFromUID(stamps);
    }

    /// <summary>Returns whether the player has stamps to send a parcel, and tells them if not.</summary>
    public static bool HasStamps()
    {
        bool any = FindStamps() != null;
        if (!any)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_parcel_nostamp"));
        }
        return any;
    }

    /// <summary>Called when the player touches an empty slot for a parcel.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_type == CUISlotBase.EventType.Evt_Parcel_Slot && !_blLong && _slot.ItemIndex == 0)
        {
            HasStamps();
        }
    }
}

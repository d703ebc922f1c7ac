using System.Globalization;

namespace Tiv;

/// <summary>Which pages were open and whether the bar was locked, for each character.</summary>
internal sealed partial class CUIQuickSlotManager
{
    private const string QUICKSLOT_SAVE_POSITION_NAME = "quickslotpage.dat";

    /// <summary>Several turns are written once.</summary>
    private const float SaveDelay = 2;

    private static readonly string[] s_pagerNames = ["ScrollSnap01", "ScrollSnap02", "SubScrollSnap01", "SubScrollSnap02"];
    private uint _pagesOf;

    private static string PageFile => PathHelper.CachPath(QUICKSLOT_SAVE_POSITION_NAME);
    private static string Character => CActorMyPlayer.MyUID.ToString(CultureInfo.InvariantCulture);

    public void SavePagePosition()
    {
        CancelCalls(WritePages);
        CallAfter(SaveDelay, WritePages);
    }

    /// <summary>Once for each character that plays.</summary>
    public void LoadPagePosition()
    {
        if (_pagesOf == CActorMyPlayer.MyUID)
        {
            return;
        }
        _pagesOf = CActorMyPlayer.MyUID;
        ConfigFile file = ReadPages();
        for (int place = 0; place < s_pagerNames.Length; place++)
        {
            Pagers[place].GoTo(file.ToInt(s_pagerNames[place], place / 2)); // the second row begins with other slots
        }
        m_LockButton.SetQuietly(file.ToBoolean("QuickSlotLock", fallback: false));
        CancelCalls(WritePages);
    }

    private static ConfigFile ReadPages()
    {
        ConfigFile file = ConfigFile.Own(PageFile);
        file.SetSection(Character);
        return file;
    }

    private void WritePages()
    {
        ConfigFile file = ReadPages(); // other characters' pages stay
        for (int place = 0; place < s_pagerNames.Length; place++)
        {
            file.SetInt(s_pagerNames[place], Pagers[place].Current);
        }
        file.SetBoolean("QuickSlotLock", QUICKSLOT_LOCK);
        file.SaveFile(PageFile);
    }
}

using System.Globalization;

namespace Tiv;

/// <summary>Saves for each character which pages are open and whether the bar is locked.</summary>
internal sealed partial class CUIQuickSlotManager
{
    private const string QUICKSLOT_SAVE_POSITION_NAME = "quickslotpage.dat";

    /// <summary>Seconds until a change is saved, so that several changes are written together.</summary>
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

    /// <summary>Restores the pages of the present character. This is done once for each character.</summary>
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
            Pagers[place].GoTo(file.ToInt(s_pagerNames[place], place / 2)); // the second row begins with the second page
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
        ConfigFile file = ReadPages(); // the file also contains the pages of other characters
        for (int place = 0; place < s_pagerNames.Length; place++)
        {
            file.SetInt(s_pagerNames[place], Pagers[place].Current);
        }
        file.SetBoolean("QuickSlotLock", QUICKSLOT_LOCK);
        file.SaveFile(PageFile);
    }
}

using System.Globalization;
using System.Security.Cryptography;

namespace Tiv;

/// <summary>Which pages were open and whether the bar was locked, for each character.</summary>
internal sealed partial class CUIQuickSlotManager
{
    private const string QUICKSLOT_SAVE_POSITION_NAME = "quickslotpage.dat";

    /// <summary>Several turns are written once.</summary>
    private const float SaveDelay = 2;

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
        m_ScrollSnap01.GoTo(file.ToInt("ScrollSnap01", 0));
        m_ScrollSnap02.GoTo(file.ToInt("ScrollSnap02", 0));
        m_LockButton.SetQuietly(file.ToBoolean("QuickSlotLock", fallback: false));
        CancelCalls(WritePages);
    }

    private static ConfigFile ReadPages()
    {
        var file = new ConfigFile(bEncrypt: true);
        try
        {
            file.LoadFile(PageFile);
        }
        catch (Exception damaged) when (damaged is IOException or FormatException or CryptographicException)
        {
            Logger.Warning($"{QUICKSLOT_SAVE_POSITION_NAME} can't be read; the pages start anew. {damaged.Message}");
        }
        file.SetSection(Character);
        return file;
    }

    private void WritePages()
    {
        ConfigFile file = ReadPages(); // other characters' pages stay
        file.SetInt("ScrollSnap01", m_ScrollSnap01.Current);
        file.SetInt("ScrollSnap02", m_ScrollSnap02.Current);
        file.SetBoolean("QuickSlotLock", QUICKSLOT_LOCK);
        file.SaveFile(PageFile);
    }
}

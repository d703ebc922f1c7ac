using static Tiv.ContentDefine;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>What the server has opened since the player was here last gets a red dot, once.</summary>
internal sealed partial class CMapManager
{
    private static void AnnounceNewContents()
    {
        AnnounceTax(Btn_Domain, CONTENT_DOMAIN_TAX, CONTENT_DOMAIN_SCHEDULE);
        AnnounceTax(Btn_SiegeWarfare, CONTENT_SIEGE_TAX, CONTENT_SIEGE_SCHEDULE);
        Announce(Btn_OccupyWar, CONTENT_OCCUPY_WAR, stage: 1);
        Announce(Btn_MonarchWar, CONTENT_MONARCHWAR, stage: 1);
        Announce(Btn_WorldSiegeWar, CONTENT_WORLDSIEGEWAR, stage: 1);
    }

    /// <summary>Taxes come first, fights later; both are news.</summary>
    private static void AnnounceTax(UISignal.ESignalType dot, ContentDefine tax, ContentDefine schedule) => Announce(dot, tax, ProjectSetting.IsOnContentDefine(schedule) ? 2 : 1);

    private static void Announce(UISignal.ESignalType dot, ContentDefine content, int stage)
    {
        if (ProjectSetting.IsOnContentDefine(content) && Preferences.Current.Get(dot.ToString(), 0) < stage)
        {
            UISignal.SetSignal(dot, true);
            Preferences.Current.Set(dot.ToString(), stage);
            Preferences.Current.Save();
        }
    }
}

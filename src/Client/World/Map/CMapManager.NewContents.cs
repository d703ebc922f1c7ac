using static Tiv.ContentDefine;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Marks newly opened features with a red dot, once. Wars are only marked from their level on, and except the islet war only for members of a guild.</summary>
internal sealed partial class CMapManager
{
    public static void AnnounceNewContents()
    {
        AnnounceTax(Btn_Domain, CONTENT_DOMAIN_TAX, CONTENT_DOMAIN_SCHEDULE, EMapType.MT_FIELD_BATTLE);
        AnnounceTax(Btn_SiegeWarfare, CONTENT_SIEGE_TAX, CONTENT_SIEGE_SCHEDULE, EMapType.MT_CASTLE_BATTLE);
        Announce(Btn_OccupyWar, CONTENT_OCCUPY_WAR, stage: 1, EMapType.MT_OCCUPY_FIELD);
        Announce(Btn_MonarchWar, CONTENT_MONARCHWAR, stage: 1, EMapType.MT_MONARCH_WAR);
        Announce(Btn_WorldSiegeWar, CONTENT_WORLDSIEGEWAR, stage: 1, EMapType.MT_WORLD_SIEGE_WAR);
    }

    /// <summary>Taxes open first and wars later; each is marked.</summary>
    private static void AnnounceTax(UISignal.ESignalType dot, ContentDefine tax, ContentDefine schedule, EMapType war) =>
        Announce(dot, tax, ProjectSetting.IsOnContentDefine(schedule) ? 2 : 1, war);

    private static void Announce(UISignal.ESignalType dot, ContentDefine content, int stage, EMapType war)
    {
        if (war != EMapType.MT_OCCUPY_FIELD && !CNetData.s_Instance.IsGuild())
        {
            if (UISignal.IsSignal(dot)) // the player hasn't looked at it, so it is marked again when they join a guild
            {
                UISignal.SetSignal(dot, false);
                Preferences.Current.Set(dot.ToString(), 0);
            }
        }
        else if (ProjectSetting.IsOnContentDefine(content)
            && Preferences.Current.Get(dot.ToString(), 0) < stage && CGameUtility.HasLevelFor(war))
        {
            UISignal.SetSignal(dot, true);
            Preferences.Current.Set(dot.ToString(), stage);
        }
    }
}

using static Tiv.EMapType;

namespace Tiv;

/// <summary>How a fallen player gets up again. Each kind of war has its own rules.</summary>
/// <param name="Wait">Seconds before any button can be pressed.</param>
/// <param name="Total">Seconds until the player gets up automatically.</param>
/// <param name="AtOnce">True if the button asks a price for getting up at once, false if it only confirms.</param>
/// <param name="ByHand">True if there is a button at all.</param>
/// <param name="Ends">True if the window closes when the player gets up automatically. Otherwise it stays open for players who were away.</param>
internal readonly record struct WayBack(float Wait, float Total, bool AtOnce = false, bool ByHand = true, bool Ends = true)
{
    public static WayBack On(EMapType map, float wait, float total)
    {
        CNetData data = CNetData.s_Instance;
        return map switch
        {
            MT_FIELD_BATTLE => new WayBack(wait, wait + data.m_cDomainBoardProperty.DeathTotalTime(), AtOnce: true),
            MT_CASTLE_BATTLE => new WayBack(wait, wait + data.m_cSiegeWarBoardProperty.DeathTotalTime(), AtOnce: true),
            MT_WORLD_SIEGE_WAR => new WayBack(wait, wait + data.WorldSiegeWar.m_sOpenWorldSiegeData.WorldSiegeChaReviveTime, AtOnce: true),
            MT_OCCUPY_FIELD => new WayBack(wait, total),
            MT_MONARCH_WAR => new WayBack(wait,
                data.m_cSiegeWarBoardProperty.DeathTotalTime() + CGameTable.MonarchWar.MonarchChaReviveWait),
            MT_CROSSWORLD_COLOSSEUM => new WayBack(0, CGameTable.GameConfig.Fight_Colosseo_Revive_Time, ByHand: false),
            _ => new WayBack(wait, total, Ends: CMapManager.Rules.IsForFights),
        };
    }

    /// <summary>The price of getting up at once, and how often it is still possible; null for always.</summary>
    public static (EPropertType Coin, int Price, int? Left) Price(EMapType map)
    {
        CGameTable.CGuildWar rules = CGameTable.GuildWar;
        CNetData data = CNetData.s_Instance;
        return map switch
        {
            MT_FIELD_BATTLE => (EPropertType.DIA, rules.RevivalDiaCount,
                Left(rules.Domain_ImediateRevival_Max, data.m_cDomainBoardProperty)),
            MT_CASTLE_BATTLE => (EPropertType.DIA, rules.Siege_Revival_Dia_Count,
                Left(rules.Siegewarfare_ImediateRevival_Max, data.m_cSiegeWarBoardProperty)),
            MT_WORLD_SIEGE_WAR => (EPropertType.GOLD, data.WorldSiegeWar.m_sOpenWorldSiegeData.WorldSiegeChaReviveGold, null),
            _ => default,
        };
    }

    private static int? Left(int most, CNetData.TeamBattleBoard board) =>
        most == 0 ? null : Math.Max(0, most - board.m_nImediateRevivalCount);
}

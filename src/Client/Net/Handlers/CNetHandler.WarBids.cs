using System.Globalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Tells players the result of their guild's bids for castles and domains, wherever they are. It is asked for once the bids have closed.</summary>
internal sealed partial class CNetHandler
{
    private const int AsksAgainAfter = 5;

    /// <summary>Asks for bids whose result the player is still to be told, and for results that may have come while they were logged out.</summary>
    public void AskForBidsLeft()
    {
        if (CGameTable.MapDataBattle.GetKeyList().Exists(static castle => Preferences.Current.Has(BidKey((int)castle))))
        {
            cs_guild_siegewarfare_list_req();
        }
        CGameTable.m_mapDataDomain.GetKeyList().Where(static domain => Preferences.Current.Has(BidKey((int)domain)))
            .Select(static domain => (uint)CGameTable.m_mapDataDomain.GetValue(domain).Domain_Continent)
            .Distinct().ToList()
            .ForEach(cs_domain_list_req);
        if (NetData.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.BID && NetData.IsGuildMaster())
        {
            cs_world_siege_war_my_bid_info_req();
        }
    }

    private static string BidKey(int place) =>
        string.Create(CultureInfo.InvariantCulture, $"WarBid_{CNetData.s_Instance.MyPlayerID}_{place}");

    /// <summary>Called after each list of bids: remembers the player's own, and when to ask for their results.</summary>
    private void AwaitBids()
    {
        long[] ends =
        [
            .. OpenDomainBids.Select(static domain => domain.m_lEndBidTime),
            .. OpenCastleBids.Select(static castle => Math.Max(castle.m_lBidEndTime, castle.m_lBidEndDelayTime)),
        ];
        OpenDomainBids.Select(static domain => domain.m_nDomainIndex)
            .Concat(OpenCastleBids.Select(static castle => castle.m_nMapID))
            .ToList().ForEach(static place => Preferences.Current.Set(BidKey(place), 1));
        CancelCalls(AskForBids);
        if (ends.Length > 0)
        {
            CallAfter(Math.Max(AsksAgainAfter, ends.Min() + 1 - GameTimer.GetServerTime()), AskForBids);
        }
    }

    private IEnumerable<CDomainInfo> OpenDomainBids => NetData.dicDomainInfo.Values.SelectMany(static domains => domains)
        .Where(static domain => domain.m_eMyBidState == CDomainInfo.EBidState.E_BidOnGoing);
    private IEnumerable<SiegeWarfareInfo> OpenCastleBids =>
        NetData.ListSiegeWarfareInfo.Where(static castle => castle.m_eMyGuildBidState == EMyGuildBidState.e_State_Process);

    private void AskForBids()
    {
        OpenDomainBids.Select(static domain => (uint)domain.m_nCastleIndex).Distinct().ToList().ForEach(cs_domain_list_req);
        if (OpenCastleBids.Any())
        {
            cs_guild_siegewarfare_list_req();
        }
        AwaitBids(); // again, in case the answer gets lost
    }

    /// <summary>True once for each of the player's bids that has ended.</summary>
    private static bool EndBid(int place)
    {
        bool awaited = Preferences.Current.Has(BidKey(place));
        Preferences.Current.Remove(BidKey(place));
        return awaited;
    }

    /// <param name="won">Null if the war is over already, so that the result of the bid isn't known.</param>
    private static void TellBid(bool? won, string wonKey, string lostKey, int map)
    {
        string key = won switch { true => wonKey, false => lostKey, null => "Text_BidsAreOver" };
        CNotice.Show(CLocalization.Format(key, CGameTable.MapData.GetValue((uint)map).Name));
    }
}

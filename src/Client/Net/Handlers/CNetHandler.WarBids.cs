using System.Globalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Whoever has bid for a castle or a domain goes on with other things: once the bids are closed, the outcome is asked for, and told wherever the player is.</summary>
internal sealed partial class CNetHandler
{
    private const int AsksAgainAfter = 5;

    /// <summary>Bids may have closed while the player was signed out.</summary>
    public void AskForBidsLeft()
    {
        if (CGameTable.MapDataBattle.GetKeyList().Exists(static castle => Preferences.Current.Has(BidKey((int)castle))))
        {
            cs_guild_siegewarfare_list_req();
        }
        CGameTable.m_mapDataDomain.GetKeyList().Where(static domain => Preferences.Current.Has(BidKey((int)domain)))
            .Select(static domain => (uint)CGameTable.m_mapDataDomain.GetValue(domain).Domain_Continent).Distinct().ToList().ForEach(cs_domain_list_req);
    }

    private static string BidKey(int place) => string.Create(CultureInfo.InvariantCulture, $"WarBid_{CNetData.s_Instance.MyPlayerID}_{place}");

    /// <summary>Called whenever a list has come: one of its bids may be mine.</summary>
    private void AwaitBids()
    {
        long[] ends = [.. OpenDomainBids.Select(static domain => domain.m_lEndBidTime), .. OpenCastleBids.Select(static castle => Math.Max(castle.m_lBidEndTime, castle.m_lBidEndDelayTime))];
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
    private IEnumerable<SiegeWarfareInfo> OpenCastleBids => NetData.ListSiegeWarfareInfo.Where(static castle => castle.m_eMyGuildBidState == EMyGuildBidState.e_State_Process);

    private void AskForBids()
    {
        OpenDomainBids.Select(static domain => (uint)domain.m_nCastleIndex).Distinct().ToList().ForEach(cs_domain_list_req);
        if (OpenCastleBids.Any())
        {
            cs_guild_siegewarfare_list_req();
        }
        AwaitBids(); // the answer may be lost
    }

    /// <summary>Once for each bid that is closed now.</summary>
    private static bool EndBid(int place)
    {
        bool awaited = Preferences.Current.Has(BidKey(place));
        Preferences.Current.Remove(BidKey(place));
        return awaited;
    }

    /// <param name="won">Null when the war has been fought since: nobody knows of my bid any more.</param>
    private static void TellBid(bool? won, string wonKey, string lostKey, int map) =>
        CNotice.Show(CLocalization.Format(won switch { true => wonKey, false => lostKey, null => "Text_BidsAreOver" }, CGameTable.MapData.GetValue((uint)map).Name));
}

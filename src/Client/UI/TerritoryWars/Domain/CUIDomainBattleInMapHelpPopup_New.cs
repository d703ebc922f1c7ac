namespace Tiv;

/// <summary>Shows what a domain looks like. Domains for two boats lie in a narrow place, those for more boats in a bend.</summary>
internal sealed class CUIDomainBattleInMapHelpPopup_New : CUIBidMapHelpPopup
{
    [Widget] private Node m_goMapA = null!;
    [Widget] private Node m_goMapB = null!;

    public override void SetMapId(int map)
    {
        if (CGameTable.MapData.IsKey((uint)map) && CGameTable.m_mapDataDomain.IsKey((uint)map))
        {
            int boats = CGameTable.m_mapDataDomain.GetValue((uint)map).DomainGuildCount;
            (m_goMapA.ActiveSelf, m_goMapB.ActiveSelf) = (boats == 2, boats != 2);
            Show(CLocalization.Format("Text_DomainDetailInfo", CGameTable.MapData.GetValue((uint)map).Name),
                boats == 2 ? "LocalMap_Domain_AdviceA" : "LocalMap_Domain_AdviceB");
        }
    }
}

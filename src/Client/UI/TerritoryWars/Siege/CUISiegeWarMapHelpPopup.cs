namespace Tiv;

/// <summary>A look at the castle. All five were built after the same plan.</summary>
internal sealed class CUISiegeWarMapHelpPopup : CUIBidMapHelpPopup
{
    public override void SetMapId(int map)
    {
        if (CGameTable.MapData.IsKey((uint)map))
        {
            Show(CLocalization.Format("Text_DomainDetailInfo", CGameTable.MapData.GetValue((uint)map).Name), "LocalMap_Siege_Weir_Advice");
        }
    }
}

namespace Tiv;

/// <summary>Shows what a castle looks like. All five have the same plan.</summary>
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

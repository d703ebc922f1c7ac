/*
 * Plays back the outcome of the war on a map and then hands over to CUIOccupyResultInfoPopup. Open
 * starts a routine that first names and resets the islets and then lights them up in turn. The
 * button isn't tied to that routine: a press opens the next window with the same stored result and
 * closes this one.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Opens when the war is over. The islets light up one after another as won or lost, and then the points are shown.</summary>
[Window(UI_UID.OccupyResultPopup, "UI/OccupyResultPopup", Layer.Popup)]
internal sealed class CUIOccupyResult : CUIPopup
{
    private const float EachRegion = 0.6f;

    [Widget] private TexturePicture m_imgOccupyMapBG = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private List<OccupyRegion> m_RegionSlots = [];

    private static stOccupyWarTotalResult Result => CNetData.s_Instance.OccupyWar.m_OccupyWarTotalResult;

    public override void Open()
    {
        base.Open();
        StartRoutine(OccupyResultPlay());
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_imgOccupyMapBG.Texture = Scenes.Assets?.Get<Texture>("UITexture/OccupyMap/Occupymap");
        m_btnConfirm.Clicked.Add(OccupyResultScoreView);
    }

    private System.Collections.IEnumerator OccupyResultPlay()
    {
        // A separate pass before the first wait, so that no islet still shows a mark from an
        // earlier playback. Slots and results are paired by position, and Zip stops at the shorter
        // list.
        foreach ((OccupyRegion region, stOccupyWarResult map) in m_RegionSlots.Zip(Result.m_WarResult))
        {
            region.Name((uint)map.m_nMapIndex);
        }
        foreach ((OccupyRegion region, stOccupyWarResult map) in m_RegionSlots.Zip(Result.m_WarResult))
        {
            // The wait comes before the mark: the first islet lights up after 0.6 seconds, the
            // third after 1.8.
            yield return Wait.Seconds(EachRegion);
            region.LightUp(OccupyWarHelper.IsMyWorld(map.m_nWinWorldID));
        }
    }

    private void OccupyResultScoreView()
    {
        CUIManager.s_Instance.OpenWindow<CUIOccupyResultInfoPopup>()?.SetData(Result, CNetHandler.s_Instance.m_nWorldIndex, effect: true);
        Close();
    }
}

/// <summary>An islet on the map of the result.</summary>
internal sealed class OccupyRegion : CUIBase
{
    [Widget] private Label m_txtRegionName = null!;
    [Widget] private Node m_objSuccess = null!;
    [Widget] private Node m_objFail = null!;

    public void Name(uint map)
    {
        m_txtRegionName.Text = CGameTable.MapData.TryGet(map, out var row) ? row.Name : "";
        m_objSuccess.ActiveSelf = m_objFail.ActiveSelf = false;
    }

    /// <summary>
    /// Switches one mark on and leaves the other alone, so Name must have switched both off before.
    /// </summary>
    public void LightUp(bool won) => (won ? m_objSuccess : m_objFail).ActiveSelf = true;
}

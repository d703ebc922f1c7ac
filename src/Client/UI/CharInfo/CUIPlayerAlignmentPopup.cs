/*
 * Lists the alignments of the table with their range of points and what a fall costs in each. The
 * character sheet holds this view as a widget and opens it. Open, Close and IsEscape only switch
 * ACTIVE; OnDraw rebuilds the slots from the table and the player's level.
 */
namespace Tiv;

/// <summary>What each alignment means for a player who falls.</summary>
internal sealed class CUIPlayerAlignmentPopup : CUIBase
{
    [Widget] private CUIListView m_trParent = null!;

    public void Open() => ACTIVE = true;
    public void Close() => ACTIVE = false;

    /// <summary>
    /// Closes the view and tells whether it was open, so that the sheet's Escape goes no further if
    /// there was something to close.
    /// </summary>
    public bool IsEscape()
    {
        bool open = ACTIVE;
        Close();
        return open;
    }

    protected override void OnDraw()
    {
        m_trParent.ReleaseAllObject();
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        foreach (CGameTable.SPlayerAlignmentData band in CGameTable.PlayerAlignmentData.ListContainer)
        {
            // The level has to be above the limit, not equal to it: with a limit of 30, level 30
            // gets 0 drops and level 31 the band's maximum.
            m_trParent.AddObject<CUIPlayerAlignmentSlot>()
                .SetData(band, CGameTable.GameConfig.Dead_Item_Drop_Limit_Level < level ? band.Item_Drop_Max : 0);
        }
    }
}

/// <summary>One alignment: its points, and the experience and items that are lost in a fall.</summary>
internal sealed class CUIPlayerAlignmentSlot : CUIBase
{
    [Widget] private Picture Img_Icon = null!;
    [Widget] private Label Text_info_01 = null!;
    [Widget] private Label Text_info_02 = null!;
    [Widget] private Label Text_info_03 = null!;

    /// <summary>
    /// Bands above PA_NORMAL are written with Max_Point first: 100 to 500 reads 500 ~ 100 there,
    /// and 100 ~ 500 otherwise. Zero drops get a text of their own instead of a count.
    /// </summary>
    public void SetData(CGameTable.SPlayerAlignmentData band, int drops)
    {
        (int near, int far) = band.Player_Alignment > EPlayerAlignment.PA_NORMAL
            ? (band.Max_Point, band.Min_Point)
            : (band.Min_Point, band.Max_Point);
        Img_Icon.Sprite = CGameUtility.GetPlayerAlignmentImage(band.Player_Alignment);
        Text_info_01.Text = CGameUtility.GetAlignmentStringShrot(band.Player_Alignment);
        Text_info_01.Color = CGameUtility.GetPlayerAlignmentColor(band.Player_Alignment);
        Text_info_02.Text = $"{StringHelper.GroupSeparator(near)} ~ {StringHelper.GroupSeparator(far)}";
        string lost = StringHelper.DecimalPlace(CGameUtility.GetDeathPanelty(band), 1);
        string dropped = drops == 0
            ? CLocalization.GetValue("Text_CharInfo_Align_PvPDrop_None")
            : CLocalization.Format("Text_CharInfo_Align_PvPDrop_Count", drops);
        Text_info_03.Text = $"{CLocalization.GetValue("Text_CharInfo_Align_LostExp")} {lost}% / {dropped}";
    }
}

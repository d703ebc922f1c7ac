/*
 * Lists the grades of a season dungeon and opens the entry question for the chosen one. Open makes
 * one slot for each grade that exists, and each slot keeps the window, the map index and the
 * reason for a lock. A click hands them to CUIDungeon.OpenSeasonDungeonEnter.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Chooses the grade of a dungeon.</summary>
internal sealed class CUISeasonDungeonEnterPopup : InnerPopup
{
    [Widget] private CUIListView m_UIGradeListView = null!;

    public void Open(uint map, string whyLocked, CUIDungeon window)
    {
        m_UIGradeListView.ReleaseAllObject();
        for (int level = 1; level <= CMapHelper.SeasonGrades; level++)
        {
            // Grades follow each other in the map index: from map 100, level 3 is 102. An index
            // that is no season dungeon is skipped.
            uint grade = map + (uint)level - 1;
            if (CMapHelper.IsSeasonDungeon(grade))
            {
                m_UIGradeListView.AddObject<CUISeasonDungeonEnterSlot>().SetData(window, whyLocked, grade, level);
            }
        }
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        ACTIVE = false;
    }
}

internal sealed class CUISeasonDungeonEnterSlot : CUIBase
{
    [Widget] private Label m_txDifficulty = null!;
    [Widget] private Label m_txLevel = null!;
    [Widget] private Label m_txPrice = null!;
    [Widget] private UIButton m_btnSelect = null!;
    /// <summary>
    /// SetData replaces this action, while the button gets its handler only once in OnCreate.
    /// Filling a slot again therefore doesn't add a second handler.
    /// </summary>
    private Action _select = static () => { };

    public void SetData(CUIDungeon window, string whyLocked, uint map, int level)
    {
        // The text keys need two digits, so level 3 becomes "03".
        string number = level.ToString("00", CultureInfo.InvariantCulture);
        m_txDifficulty.Text = CLocalization.GetValue($"Text_Floor_SeasonDungeon_{number}");
        m_txLevel.Text = CLocalization.GetValue($"Text_Suggest_SeasonDungeon_{number}");
        // A missing warp row or a negative price leaves the label empty; a price of zero is still
        // written.
        m_txPrice.Text = CGameTable.WarpData.GetValue(CGameTable.MapDataDungeonUI.GetValue(map).Warp_Index) is { CostValue: >= 0 } warp
            ? StringHelper.GroupSeparator(warp.CostValue)
            : "";
        _select = () => window.OpenSeasonDungeonEnter(map, whyLocked);
        // Only the level locks the button here. The reason in whyLocked is just passed on with the
        // click.
        CGameUtility.SetButtonActive(m_btnSelect, Needs.Level(CGameTable.MapData.GetValue(map).Level_Min));
    }

    protected override void OnCreate()
    {
        m_btnSelect.Clicked.Add(() => _select());
    }
}

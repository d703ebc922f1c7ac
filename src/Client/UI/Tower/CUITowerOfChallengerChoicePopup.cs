/*
 * Offers one slot for each tier of the tower, built once on creation. A click stores the first
 * floor of that tier in LastEnterFloor; CUITowerOfChallenger shows this choice only while that
 * value is 0, and scrolls to the stored floor when none is cleared. Each slot checks the required
 * level when it is drawn.
 */
namespace Tiv;

/// <summary>Lets players who haven't cleared any floor choose where to begin.</summary>
internal sealed class CUITowerOfChallengerChoicePopup : CUIBase
{
    [Widget] private CUIListView m_cSelectView = null!;

    protected override void OnCreate()
    {
        for (int tier = 1; tier <= CGameTable.GameConfig.TheTower_Infinite_KindNumber; tier++)
        {
            // Floors count from 1 but the array from 0, so floor 1 reads Floors[0]. Declared
            // inside the loop, so that each slot's action keeps its own floor.
            int floor = TowerOfChallengerDataHelper.PossibleSelectTowerOfChallengeSequance(tier).Min;
            m_cSelectView.AddObject<CUITowerChoiceSlot>().Init($"Text_Floor_TowerOfChallenge_0{tier}",
                $"Text_Suggest_TowerOfChallenge_0{tier}",
                CGameTable.MapData.GetValue(TowerOfChallengerDataHelper.Floors[floor - 1]).Level_Min,
                () => TowerOfChallengerDataHelper.LastEnterFloor = floor);
        }
    }
}

internal sealed class CUITowerChoiceSlot : CUIBase
{
    [Widget] private Label m_txtFloor = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private UIButton m_btnSelect = null!;
    private Action? _select;
    private int _from;

    /// <param name="from">The level that the first floor of the tier requires.</param>
    public void Init(string floor, string level, int from, Action select) =>
        (m_txtFloor.Text, m_txtLevel.Text, _from, _select) = (CLocalization.GetValue(floor), CLocalization.GetValue(level), from, select);

    protected override void OnDraw() => CGameUtility.SetButtonActive(m_btnSelect, Needs.Level(_from));

    protected override void OnCreate()
    {
        // Does nothing until Init has supplied the action.
        m_btnSelect.Clicked.Add(() => _select?.Invoke());
    }
}

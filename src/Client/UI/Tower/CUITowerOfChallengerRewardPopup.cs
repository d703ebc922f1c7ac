/*
 * Presents the floor in the middle of the tower list together with its neighbours, and lets the
 * player enter it. CUITowerOfChallenger sets CurFloor while the list moves; a new value asks for a
 * redraw, which hands each visible neighbour to a TowerFloor. Drawing and clicking both ask
 * Refusal whether the floor can be entered.
 */
using static Tiv.TowerOfChallengerDataHelper;

namespace Tiv;

/// <summary>Shows a floor, the one above and the one below: their rewards, and whether they can be entered.</summary>
internal sealed class CUITowerOfChallengerRewardPopup : CUIBase
{
    /// <summary>The three floors, the highest first.</summary>
    [Widget] private List<TowerFloor> m_listTowerClearRewardPopup = [];
    [Widget] private Button m_btnEnterTower = null!;

    /// <summary>
    /// Set again on each frame by the tower window, so only a real change may ask for a redraw.
    /// </summary>
    public int CurFloor
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Redraw.Ask();
            }
        }
    }

    protected override void OnDraw()
    {
        uint[] floors = Floors;
        for (int at = 0; at < m_listTowerClearRewardPopup.Count; at++)
        {
            // With CurFloor 7 the three entries are 8, 7 and 6. Entries beyond either end of the
            // tower are hidden, and the floor below appears only if it is cleared.
            int floor = CurFloor + 1 - at;
            m_listTowerClearRewardPopup[at].ACTIVE = floor >= 1 && floor <= floors.Length
                && (floor >= CurFloor || StateOf(floor) == E_TowerState.e_TowerClear);
            if (m_listTowerClearRewardPopup[at].ACTIVE)
            {
                m_listTowerClearRewardPopup[at].Show(floor, floors[floor - 1], StateOf(floor));
            }
        }
        CGameUtility.SetButtonActive(m_btnEnterTower, Refusal(CurFloor));
    }

    protected override void OnCreate() => m_btnEnterTower.Clicked.Add(() =>
    {
        // Asked anew at the click, as the answer may have changed since the last draw.
        if (Refusal(CurFloor) is { } reason)
        {
            CNotice.Refuse(reason);
        }
        else
        {
            // Copied because CurFloor follows the scrolling list and could differ by the time the
            // action runs.
            int floor = CurFloor;
            Leaving.Ask(Floors[floor - 1], () => Enter(floor));
        }
    });
}

internal sealed class TowerFloor : CUIBase
{
    [Widget] private Label m_txtFloor = null!;
    [Widget] private Label _state = null!;
    [Widget] private Picture m_imgTier = null!;
    [Widget] private CUIListView m_listItemReward = null!;

    /// <summary>
    /// The map number is the key to two tables: one gives tier and reward, the other the required
    /// level.
    /// </summary>
    public void Show(int floor, uint map, E_TowerState state)
    {
        CGameTable.SMapDataDungeon row = CGameTable.MapDataDungeon.GetValue(map);
        m_txtFloor.Text = CLocalization.Format("Text_TowerOfChallengerFloor", floor);
        m_imgTier.Sprite = CSpriteAtlas.GetIconSprite($"UI_Icon_Stage_{row.Tier}");
        _state.Text = state switch
        {
            E_TowerState.e_TowerClear => CLocalization.GetValue("Text_TowerCleared"),
            E_TowerState.e_TowerLock => CLocalization.GetValue("Text_Impossible_TowerOfChallenge"),
            _ => CLocalization.Format("Text_TowerLevel", CGameTable.MapData.GetValue(map).Level_Min),
        };
        _state.Color = Theme.Current.Color(state == E_TowerState.e_TowerLock ? "text.soft" : "text.link");
        // Show runs at each redraw, so the earlier rewards must go first or they would pile up.
        m_listItemReward.ReleaseAllObject();
        // A floor whose reward has no row in the table shows an empty list.
        List<CGameTable.SDungeonReward_DataItem> rewards = CGameTable.DungeonReward.TryGet((uint)row.Clear_reward_ID, out var known)
            ? known.ListReward
            : [];
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards)
        {
            m_listItemReward.AddObject<RewardSlot>().Show(reward);
        }
    }
}

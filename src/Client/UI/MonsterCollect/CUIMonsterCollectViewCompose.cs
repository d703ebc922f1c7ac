/*
 * Runs the fusion page: grade tabs, slots for the selected cards, the price and the button. The
 * cards themselves live in the view's CardSelection, and the page holds no more than the current
 * tab. Show copies the selection onto the page, picking another tab empties it, and touching a
 * slot removes the card at that place. The button leads to SendComposeData, which checks gold and
 * pairs again.
 */
namespace Tiv;

/// <summary>Fuses pairs of cards of one grade into new cards.</summary>
internal sealed class CUIMonsterCollectViewCompose : CUIBase
{
    [Widget] private List<UIToggle> m_UICategoryView = [];
    [Widget] private CardPlaces m_UIItemView = null!;
    [Widget] private Label m_UIGoldText = null!;
    [Widget] private UIButton m_UIFusionBtn = null!;

    /// <summary>0 for all grades, otherwise the grade plus 1.</summary>
    public int Tab { get; private set; }

    private CUIMonsterCollectView View => Node.GetAbove<CUIMonsterCollectView>()!;

    public void Choose(int tab)
    {
        Tab = tab;
        for (int i = 0; i < m_UICategoryView.Count; i++)
        {
            // Set quietly, because a choice made by code must not reach the handlers in OnCreate,
            // which empty the selection.
            m_UICategoryView[i].SetQuietly(i == tab);
        }
    }

    /// <summary>Shows the selected cards. The first one decides the grade.</summary>
    public void Show(CardSelection selection)
    {
        if (selection.Count > 0)
        {
            // A first card of grade 2 selects tab 3. Once the selection is empty the tab stays
            // where it is.
            Choose(selection.Grade + 1);
        }
        m_UIItemView.Show(selection);
        CGameUtility.ShowPrice(m_UIGoldText, selection.FusionGold, CNetData.s_Instance.m_PropertyData.Gold);
        // Zero has to be excluded by itself, as 0 % 2 is 0 and would pass as pairs.
        bool pairs = selection.Count > 0 && selection.Count % 2 == 0;
        CGameUtility.SetButtonActive(m_UIFusionBtn, Needs.That(pairs, "Need_Pairs"));
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < m_UICategoryView.Count; i++)
        {
            // The lambda needs its own copy. It would otherwise share i, which equals the number
            // of tabs once the loop has ended.
            int tab = i;
            m_UICategoryView[i].Changed.Add(on =>
            {
                // A toggle that goes off, or the tab that is already current, leaves the selection
                // alone.
                if (on && tab != Tab)
                {
                    Choose(tab);
                    View.Selection.Clear();
                }
            });
        }
        m_UIFusionBtn.Clicked.Add(() => View.SendComposeData());
    }
}

/// <summary>Twenty slots for selected cards. A touch removes a card.</summary>
internal sealed class CardPlaces : CUIBase
{
    [Widget] private List<CUISlotBase> m_Slots = [];
    [Widget] private List<UIButton> m_Buttons = [];

    public void Show(CardSelection selection)
    {
        // Runs over the slots and not over the cards, so that places beyond the selection are
        // cleared. With 4 cards, places 0 to 3 get an icon and the rest become empty.
        for (int place = 0; place < m_Slots.Count; place++)
        {
            if (place < selection.Count)
            {
                m_Slots[place].SetIcon(selection.Copies[place].m_item_index, EEquipType.ET_None, 1, 0, false, false);
            }
            else
            {
                m_Slots[place].ClearItem();
            }
        }
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < m_Buttons.Count; i++)
        {
            int place = i;
            m_Buttons[i].Clicked.Add(() => GiveBack(place));
        }
    }

    private void GiveBack(int place)
    {
        CUIMonsterCollectView view = Node.GetAbove<CUIMonsterCollectView>()!;
        // A touch on an empty place does nothing.
        if (place < view.Selection.Count)
        {
            view.Selection.RemoveAt(place);
        }
    }
}

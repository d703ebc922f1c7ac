/*
 * Shows one engraved line and lets the player choose or lock it. SetSlot keeps the line and
 * redraws the slot from it. The lock button only sends a request, so the icon and the toggle
 * change when SetSlot is next called with new data.
 */
namespace Tiv;

/// <summary>An engraved line with two effects. A locked line can't be rerolled.</summary>
internal sealed class CUISoulStoneEngraveOptionSlot : CUIBase
{
    [Widget] private Toggle m_toggle = null!;
    [Widget] private Label m_txtOption1 = null!;
    [Widget] private Label m_txtOption2 = null!;
    [Widget] private Button m_btnLock = null!;
    [Widget] private Node m_imgLock = null!;
    [Widget] private Effect _new = null!;

    /// <summary>An empty ring, shown if the line can be chosen. It is filled once the line is chosen.</summary>
    [Widget] private Node _mayChoose = null!;
    [Widget] private Node _chosen = null!;

    public CNetData.StStoneEngrave Line { get; private set; }
    /// <summary>
    /// A hidden slot doesn't count as chosen, even if its toggle is still on.
    /// </summary>
    public bool IsChosen => ACTIVE && m_toggle.On;
    public string About => CSoulStoneHelper.LineText(Line.m_nStoneEffectIdx, Line.m_nEngraveEffectIdx);

    public void SetSlot(CNetData.StStoneEngrave line, bool mayChoose)
    {
        Line = line;
        m_txtOption1.Text = CSoulStoneHelper.EffectText(line.m_nStoneEffectIdx);
        m_txtOption2.Text = CSoulStoneHelper.EffectText(line.m_nEngraveEffectIdx);
        m_imgLock.ActiveSelf = line.m_bySafeLock != 0;
        m_toggle.Interactable = mayChoose && line.m_bySafeLock == 0;
        // Without this, a line that was chosen and then locked would stay on and still count in
        // IsChosen.
        if (!m_toggle.Interactable)
        {
            m_toggle.SetQuietly(false);
        }
        (_mayChoose.ActiveSelf, _chosen.ActiveSelf) = (m_toggle.Interactable, m_toggle.On);
        _new.Node.ActiveSelf = line.m_bIsNew;
    }

    protected override void OnCreate()
    {
        // Added once; it reads Line at the moment of the click, so it fits whatever line SetSlot
        // stored last.
        m_btnLock.Clicked.Add(() =>
        {
            if (Line.m_bySafeLock != 0)
            {
                CNetHandler.s_Instance.cs_stone_engrave_safelock_del_req(Line.m_bySlotIdx);
            }
            else
            {
                CNetHandler.s_Instance.cs_stone_engrave_safelock_add_req(Line.m_bySlotIdx);
            }
        });
    }
}

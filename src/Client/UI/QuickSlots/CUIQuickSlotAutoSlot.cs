namespace Tiv;

/// <summary>A quick slot whose automatic use can be chosen. The real slot changes when the choice is saved.</summary>
internal sealed class CUIQuickSlotAutoSlot : CUIBase
{
    [Widget] private UIButton m_Button = null!;
    [Widget] private Node m_Slot = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Label m_txtSlotNumber = null!;
    [Widget] private Label m_ItemTxtCount = null!;
    [Widget] private Picture m_ItemEquiped = null!;
    [Widget] private Node m_Disabled = null!;
    [Widget] private Node m_AutoUseCan = null!;
    [Widget] private Node m_AutoUseFX = null!;
    private QuickSlotButton _shown = null!;

    /// <summary>The player's choice, and the state of the slot at that time. If the slot changes meanwhile, the choice is dropped.</summary>
    private bool m_AutoUse;
    private (uint Index, bool Auto) _known;

    public bool IsChange => _shown.AutoUseCan && m_AutoUse != _shown.AutoUse;

    public void SetQuickSlot(QuickSlotButton slot) => (_shown, m_AutoUse, _known) = (slot, slot.AutoUse, (slot.DataIndex, slot.AutoUse));

    protected override void OnDraw()
    {
        if (_known != (_shown.DataIndex, _shown.AutoUse))
        {
            SetQuickSlot(_shown);
        }
        m_txtSlotNumber.Text = _shown.Empty ? _shown.Number : "";
        m_Icon.Sprite = _shown.Icon;
        m_ItemTxtCount.Text = _shown.Count;
        m_ItemEquiped.Sprite = _shown.WornMark;
        m_ItemEquiped.Node.ActiveSelf = _shown.WornMark != null;
        m_Slot.ActiveSelf = !_shown.Empty;
        m_Disabled.ActiveSelf = !_shown.Empty && _shown.Disabled;
        m_AutoUseFX.ActiveSelf = m_AutoUse;
        m_AutoUseCan.ActiveSelf = _shown.AutoUseCan && !m_AutoUse;
    }

    public void Save() => _shown.AskAutoUse(m_AutoUse);

    protected override void OnCreate() => m_Button.Clicked.Add(OnTouch);

    private void OnTouch()
    {
        if (_shown.Empty)
        {
            return;
        }
        CUIManager.s_Instance.ItemNameToolTip(_shown.Skill?.m_Name ?? _shown.Item?.m_Name ?? "", Node.Get<UIBox>()!);
        m_AutoUse = _shown.AutoUseCan ? !m_AutoUse : m_AutoUse;
    }
}

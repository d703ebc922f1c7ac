namespace Tiv;

/// <summary>A quick slot whose automatic use can be chosen; the slot itself changes when the choice is saved.</summary>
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
    private bool m_AutoUse;

    public bool IsChange => _shown.AutoUseCan && m_AutoUse != _shown.AutoUse;

    public void SetQuickSlot(QuickSlotButton slot)
    {
        (_shown, m_AutoUse) = (slot, slot.AutoUse);
        m_txtSlotNumber.Text = slot.Empty ? slot.Number : "";
        m_Icon.Sprite = slot.Icon;
        m_ItemTxtCount.Text = slot.Count;
        m_ItemEquiped.Sprite = slot.WornMark;
        m_ItemEquiped.Node.ActiveSelf = slot.WornMark != null;
        m_Slot.ActiveSelf = !slot.Empty;
        m_Disabled.ActiveSelf = !slot.Empty && slot.Disabled;
        ShowChoice();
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
        ShowChoice();
    }

    private void ShowChoice()
    {
        m_AutoUseFX.ActiveSelf = m_AutoUse;
        m_AutoUseCan.ActiveSelf = _shown.AutoUseCan && !m_AutoUse;
    }
}

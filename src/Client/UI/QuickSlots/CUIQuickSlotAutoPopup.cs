using System.Collections;

namespace Tiv;

/// <summary>Lets the player choose which quick slots are used automatically, and lock the bar.</summary>
[Window(UI_UID.QuickSlotAutoPopup, "UI/QuickSlotAutoPopup", Layer.Popup)]
internal sealed class CUIQuickSlotAutoPopup : CUIPopup
{
    /// <summary>Seconds between two requests, so that the server accepts them all.</summary>
    private const float Pause = 0.1f;

    [Widget] private CUIQuickSlotAutoSlot[] m_aQuickSlotButton = [];
    [Widget] private UIButton m_SaveButton = null!;
    [Widget] private UIToggle m_LockButton = null!;
    [Widget] private Node m_LockNotice = null!;

    public CUIQuickSlotAutoPopup() => m_blCloseDestroy = false;

    private static CUIQuickSlotManager Bar => CUIManager.s_Instance.m_UIMainHUD!.UIQuickSlotManager;

    public override void Open()
    {
        base.Open();
        for (int slot = 0; slot < m_aQuickSlotButton.Length; slot++)
        {
            m_aQuickSlotButton[slot].SetQuickSlot(Bar.GetQuickSlot(slot)!);
        }
        m_LockButton.SetQuietly(Bar.QUICKSLOT_LOCK);
        m_LockNotice.ActiveSelf = Bar.QUICKSLOT_LOCK;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SaveButton.Clicked.Add(() => StartRoutine(Save()));
        m_LockButton.Changed.Add(OnLock);
    }

    private void OnLock(bool on)
    {
        CNotice.Log(CLocalization.GetValue(on ? "QuickSlotLock" : "QuickSlotRelease"));
        Bar.QUICKSLOT_LOCK = m_LockNotice.ActiveSelf = on;
    }

    private IEnumerator Save()
    {
        using IDisposable busy = CLoading.Busy(); // keeps the popup open, because the remaining requests would be lost
        foreach (CUIQuickSlotAutoSlot slot in m_aQuickSlotButton)
        {
            if (slot.IsChange)
            {
                slot.Save();
                yield return Wait.Seconds(Pause);
            }
        }
        Close();
    }
}

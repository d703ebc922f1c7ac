/*
 * Turns pointer events into a tap, a long press or a drag. Down starts the wait for OnLongPress,
 * which starts the routine Progress; Up, Exit, DragBegin, hiding and Clear end both through
 * StopProgress. Up calls Press only if the pointer stayed on the slot, nothing is dragged and no
 * long press has begun. What the server keeps is only requested here, and the slot changes when
 * the new record arrives.
 */
using System.Collections;

namespace Tiv;

/// <summary>Touches on a slot: a tap uses it, a long press switches automatic use, and dragging upwards out of the slot empties it. Items and skills can be dropped on it.</summary>
internal sealed partial class QuickSlotButton : IPointer, IHinted
{
    /// <summary>
    /// Switching takes both times together, 1.5 seconds. Lifting the finger after 0.3 seconds is a
    /// tap, after 1 second it brings the notice that the press was too short, and after 2 seconds
    /// the switch is already done.
    /// </summary>
    private const float HOLD_TIME = 0.5f;
    private const float PROGRESS_TIME = 1;

    private bool m_PointerEnter;
    private bool m_blDrag;
    private Routine? _progress;

    public bool Quick => true;

    /// <summary>Describes the content of the slot, its effect and cost, and the long press. For an empty slot, says how to fill it.</summary>
    public string? Hint => Empty && m_QuickSlotManager.Owner == UI_UID.MainHUD ? CLocalization.GetValue("Hint_FreeSlot")
        : AutoUseCan ? CLocalization.Format("Hint_Hold", Told!, AutoSwitch)
        : Told;

    private string? ContentName => Skill?.m_Name ?? Item?.m_Name;
    /// <summary>
    /// Null for an empty slot, which then has no hint outside the main HUD. AutoUseCan is true only
    /// for a filled slot, so Hint can rely on a text there.
    /// </summary>
    private string? Told => Skill is { } skill
        ? string.Join('\n', [skill.m_Name, .. CUISkillInfo.Deeds(skill), .. CUISkillInfo.Prices(skill)])
        : ContentName;
    private string AutoSwitch => CLocalization.GetValue(m_sData.m_bAuto ? "Text_QuickSlot_NoAuto" : "Text_QuickSlot_Auto");

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        switch (kind)
        {
            case PointerKind.Down:
                m_PointerEnter = true;
                if (AutoUseCan)
                {
                    CallAfter(HOLD_TIME, OnLongPress);
                }
                break;
            case PointerKind.Up:
                // Has to be worked out before StopProgress, which forgets the long press.
                bool touched = m_PointerEnter && !m_blDrag && _progress == null;
                if (m_ProgressBar.Node.ActiveSelf)
                {
                    CNotice.Refuse(CLocalization.GetValue("Guide_Skills_Auto")); // the press was too short
                }
                m_PointerEnter = false;
                StopProgress();
                if (touched)
                {
                    Press();
                }
                break;
            case PointerKind.Exit:
                m_PointerEnter = false;
                StopProgress();
                break;
            case PointerKind.Drop:
                Take(pointer.Over.Alive()?.GetAbove<CUISlotBase>()?.ItemData, pointer.Over.Alive()?.GetAbove<CUISkillSlot>());
                break;
            case PointerKind.DragBegin:
                m_blDrag = true;
                StopProgress();
                break;
            case PointerKind.DragEnd:
                m_blDrag = false;
                if (!Empty && PulledOut(pointer))
                {
                    Remove();
                }
                else
                {
                    pointer.Passed = true; // lets the swipe turn the page
                }
                break;
        }
    }

    protected override void OnHidden()
    {
        // A touch that began before the slot was hidden must not go on as a tap or long press
        // afterwards.
        m_PointerEnter = m_blDrag = false;
        StopProgress();
    }

    private bool PulledOut(PointerEvent pointer)
    {
        Vector2 way = pointer.Position - pointer.PressedAt;
        // The way must lead more upwards than sideways and end outside the slot: 30 across and 50
        // up counts, 50 across and 30 up is left to the pager.
        return Math.Abs(way.X) < way.Y && !Node.Get<UIBox>()!.Covers(pointer.Position);
    }

    public void Press()
    {
        CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
        if (m_QuickSlotManager.Owner != UI_UID.MainHUD)
        {
            Take(CUIManager.s_Instance.GetWindow<CUIEquip>()?.SelectedItem, CUIManager.s_Instance.GetWindow<CUISkill>()?.SelSkillSlot);
            return;
        }
        // A disabled skill is passed over silently, but a disabled item goes on to Use, which
        // tells the player why it can't be used.
        if (!CActorMyPlayer.HasInstance || Empty || (Disabled && Item == null) || UseBlock)
        {
            return;
        }
        if (CoolTime)
        {
            if (m_CoolTime.Max - m_CoolTime.Cur > JustUsed) // no refusal if the slot was used automatically just before the tap
            {
                CNotice.Refuse(CLocalization.Format("msg_cooltiem_not_use", ContentName!), Node);
            }
            return;
        }
        // Switching it off and on starts the effect again if it still shows from the last tap.
        m_TouchFX.ActiveSelf = false;
        m_TouchFX.ActiveSelf = true;
        Use(bUserInput: true);
    }

    /// <summary>
    /// Checks again, because the content may have changed during the wait.
    /// </summary>
    private void OnLongPress() => _progress = AutoUseCan && m_PointerEnter ? StartRoutine(Progress()) : null;

    private IEnumerator Progress()
    {
        m_ProgressBar.Node.ActiveSelf = true;
        // Read before the switch, as the text names the state to come.
        string does = AutoSwitch;
        for (float passed = 0; passed < PROGRESS_TIME; passed += GameTimer.DeltaTime)
        {
            m_ProgressBar.Fill = passed / PROGRESS_TIME;
            m_QuickSlotManager.Switching = (does, m_ProgressBar.Fill);
            yield return null;
        }
        m_ProgressBar.Node.ActiveSelf = false;
        m_QuickSlotManager.Switching = null;
        // The server doesn't know a granted slot, so its state is switched here; for others the
        // server's answer does it.
        if (_granted)
        {
            m_sData = m_sData with { m_bAuto = !m_sData.m_bAuto };
            Refresh();
        }
        else
        {
            AskAutoUse(!m_sData.m_bAuto);
        }
        while (true)
        {
            yield return null; // runs until the finger is lifted, so that this doesn't count as a tap
        }
    }

    private void StopProgress()
    {
        CancelCalls(OnLongPress);
        // Switching is shared by the whole bar. Clear also comes here, and a button without a long
        // press of its own must not wipe out that of another.
        if (_progress != null)
        {
            StopRoutine(_progress);
            _progress = null;
            m_QuickSlotManager.Switching = null;
        }
        m_ProgressBar.Node.ActiveSelf = false;
    }

    private void Remove()
    {
        if (_granted)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_CANNOT_OUT_QUICKSLOT_SKILL"));
        }
        else if (m_QuickSlotManager.QUICKSLOT_LOCK)
        {
            CNotice.Refuse(CLocalization.GetValue("QuickSlotImpossible"));
        }
        else
        {
            // Type 0 is ST_NONE, which asks for an empty slot.
            CNetHandler.s_Instance.cs_quickslot_change_req(m_nSlotIndex, 0, 0, 0, 0);
        }
    }
}

/*
 * Lets the player pay diamonds to replace one option of a force. Open remembers the option, and
 * OnDraw shows its present text, the price and the list of possible results, which depend on
 * whether the kind is kept. Ask confirms and sends the request. The change comes back as a
 * ChangedForceEffect message, on which OnChanged plays the effect. ForceQuestion, also used when
 * items are given to a force, runs its action only after OK.
 */
using R3;

namespace Tiv;

/// <summary>Draws an option anew: of the same kind or of any, for this set of equipment or for both.</summary>
internal sealed class CUIForceChangeOptionPopup : CUIBase
{
    [Widget] private Button closeButton = null!;
    [Widget] private Label selectedOptionText = null!;
    [Widget] private Effect _drawn = null!;
    [Widget] private Label costText = null!;
    [Widget] private Toggle _keepKind = null!;
    [Widget] private Toggle _bothSets = null!;
    [Widget] private Button changeButton = null!;
    [Widget] private CUIScrollViewBaseUint scrollView = null!;
    private CNetData.ForceOptionData _option = null!;
    private List<ForceOptionLine> _possible = [];

    private static CNetData Data => CNetData.s_Instance;

    public void Open(CNetData.ForceOptionData option)
    {
        _option = option;
        ACTIVE = true;
        // Each opening starts with the kind not kept, while _bothSets stays as the player left it.
        _keepKind.SetQuietly(false);
        _drawn.Node.ActiveSelf = false;
    }

    protected override void OnCreate()
    {
        closeButton.Clicked.Add(() => ACTIVE = false);
        scrollView.OnGetItem = at => _possible.ElementAtOrDefault(at);
        changeButton.Clicked.Add(Ask);
        Broker.Receive<UniRxMessage.ChangedForceEffect>().Subscribe(OnChanged).EndWith(this);
    }

    protected override void OnDraw()
    {
        // Looks the option up again by force and slot, so that the popup shows the present data
        // after a change; if nothing is found, the last known option stays.
        _option = Data.Forces.GetForceOption(_option.ForceType, _option.Slot) ?? _option;
        ForceOptionLine.Of(_option.OptionValueID, _option.EffectIndex)?.Write(selectedOptionText);
        ForceLevelData row = CGameTable.ForceLevelTable.GetData(_option.ForceType, _option.Slot)!;
        bool affordable = CGameUtility.ShowPrice(costText, _keepKind.On ? row.UseDiaWithLock : row.UseDia, Data.m_PropertyData.Dia);
        // The lock is checked first, so a locked option names the lock as the reason even when
        // diamonds are short too.
        CGameUtility.SetButtonActive(changeButton, Needs.That(!_option.IsLock, "ERR_LOCK_FORCE_OPTION") ?? Needs.Diamonds(affordable));
        // The list must be replaced before its count is passed on, as OnGetItem reads the rows
        // from _possible.
        _possible = ForceOptionLine.Possible(_option.ForceType, _option.Slot, _keepKind.On ? _option.OptionValueID : 0);
        scrollView.SetListItems(_possible.Count);
    }

    private void Ask()
    {
        // True if this slot is locked in either set. It only matters when both sets are to change:
        // then the third question is asked instead of the second.
        bool locked = new[] { Data.Forces.EffectPresetA, Data.Forces.EffectPresetB }
            .Any(set => set[_option.ForceType].Exists(option => option.Slot == _option.Slot && option.IsLock));
        // Copies the choices before asking, so that the request matches what was confirmed even if
        // OnDraw replaces _option while the question is open.
        CNetData.ForceOptionData option = _option;
        bool keepKind = _keepKind.On;
        bool bothSets = _bothSets.On;
        int set = Data.m_MyPlayer.m_nSelectPartSet;
        string question = !bothSets ? "Text_Change_Option_1" : locked ? "Text_Change_Option_3" : "Text_Change_Option_2";
        ForceQuestion.Ask(CLocalization.GetValue(question), () =>
            CNetHandler.s_Instance.cs_force_change_effectIndex_req(option.ForceType, option.Slot, keepKind, set, bothSets));
    }

    private void OnChanged(UniRxMessage.ChangedForceEffect change)
    {
        // Messages about other slots, or those that arrive while the popup is closed, must not
        // play the effect.
        if (ACTIVE && (change.ForceType, change.Slot) == (_option.ForceType, _option.Slot))
        {
            // Switching off first starts the effect again if it is still active from the previous
            // change.
            _drawn.Node.ActiveSelf = false;
            _drawn.Node.ActiveSelf = true;
        }
    }
}

/// <summary>Asks before something is spent.</summary>
internal static class ForceQuestion
{
    public static void Ask(string text, Action yes) => CMessageBox.ShowTwoButton(text,
        CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton),
        CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                yes();
            }
        }, CLocalization.GetValue("Text_GameAlram"));
}

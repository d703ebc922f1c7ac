using System.Collections;

namespace Tiv;

/// <summary>Shows the runes that one attempt has given, one after the other. If better runes were used for it, the results stay covered until the player uncovers them.</summary>
[Window(UI_UID.RuneEnchantResult, "UI/RuneResultWindow", Layer.Popup, ByNumberOnly = true)]
internal sealed class CUIRuneEnchantedResult : CUIPopup
{
    /// <summary>If the runes that were used have at least this grade, the results are covered.</summary>
    public const int CoveredFrom = 5;

    [Widget] private CUIRuneWindowResultSlot[] runes = [];
    [Widget] private Button okButton = null!;
    [Widget] private Button openAllButton = null!;
    [Authored] private float delayOpenSlot = 0.1f;

    /// <summary>Shows as many of the runes as there are places for.</summary>
    public void OpenFromPacket(List<uint> made)
    {
        int used = CNetData.s_Instance.CurrentEnchantingGrade;
        for (int at = 0; at < Math.Min(made.Count, runes.Length); at++)
        {
            bool success = CGameTable.RuneTableData.GetValue(made[at]).RuneGrade > used;
            runes[at].SetSlot(made[at], success, covered: used >= CoveredFrom);
        }
        StartRoutine(OpenAll(used >= CoveredFrom ? openAllButton : okButton, static slot => slot.OpenSlot()));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(runes, static slot => slot.ACTIVE = false);
        okButton.Node.ActiveSelf = openAllButton.Node.ActiveSelf = false;
        okButton.Clicked.Add(OnCloseButton);
        openAllButton.Clicked.Add(() =>
        {
            openAllButton.Node.ActiveSelf = false;
            StartRoutine(OpenAll(okButton, static slot => slot.OpenHigherEnchantedSlot()));
        });
    }

    private IEnumerator OpenAll(Button after, Action<CUIRuneWindowResultSlot> open)
    {
        foreach (CUIRuneWindowResultSlot slot in runes.Where(static slot => slot is { ACTIVE: true, IsOpened: false }).ToArray())
        {
            yield return Wait.Seconds(delayOpenSlot);
            open(slot);
        }
        after.Node.ActiveSelf = true;
    }
}

internal sealed class CUIRuneWindowResultSlot : CUIBase
{
    [Widget] private Node slotParent = null!;
    [Widget] private Button coverObject = null!;
    [Widget] private Effect successEnchantFx = null!;
    [Widget] private Effect failedEnchantFx = null!;
    private bool _success;

    public bool IsOpened { get; private set; }

    public void SetSlot(uint rune, bool success, bool covered)
    {
        ACTIVE = true;
        _success = success;
        IsOpened = false;
        CUIRuneWindowRuneSlot.ShowRune(CUIUtile.GetSlotPool<CUISlotBase>(slotParent, "UI/BaseSlot"), rune);
        coverObject.Node.ActiveSelf = covered;
        successEnchantFx.Node.ActiveSelf = failedEnchantFx.Node.ActiveSelf = false;
    }

    /// <summary>Shows the result, unless it is covered: then the player has to uncover it.</summary>
    public void OpenSlot()
    {
        if (!coverObject.Node.ActiveSelf)
        {
            OpenHigherEnchantedSlot();
        }
    }

    public void OpenHigherEnchantedSlot()
    {
        if (!IsOpened)
        {
            IsOpened = true;
            coverObject.Node.ActiveSelf = false;
            (_success ? successEnchantFx : failedEnchantFx).Node.ActiveSelf = true;
        }
    }

    protected override void OnCreate() => coverObject.Clicked.Add(OpenHigherEnchantedSlot);
}

namespace Tiv;

/// <summary>Events: missions for new characters, the season pass, and games. Events that don't run have no tab.</summary>
[Window(UI_UID.EventWindow, "UI/SpecialEventWindow", Layer.Full, Button = "Btn_Event")]
internal sealed class CUIEventWindow : CUIGroupWindow
{
    public enum EEventTap { Novice = 1, SeasonPass, Dice, Bingo, Match }

    /// <summary>Keeps the tab for new characters until the window closes, even once its last reward is collected. Otherwise the other tabs would move.</summary>
    private bool _keepsNovice;

    /// <summary>Which events run, in the order of their tabs.</summary>
    private static bool[] EventsThatRun =>
    [
        EventUIUtility.EventNoviceOpenCheck(), EventUIUtility.SeasonPassOpenCheck(),
        EventUIUtility.EventDiceOpenCheck(), EventUIUtility.EventBingoOpenCheck(), EventUIUtility.EventMatchOpenCheck(),
    ];

    public override void Open()
    {
        EventUIUtility.AreKnown = true;
        bool[] open = EventsThatRun;
        _keepsNovice = open[0];
        if (SelectViewID == 0 || !open[SelectViewID - 1])
        {
            SelectViewID = 1 + Array.FindIndex(open, static runs => runs);
        }
        if (SelectViewID == (int)EEventTap.Dice
            && !EventUIUtility.CheckDiceLevel()
            && Array.FindIndex(open, (int)EEventTap.Dice, static runs => runs) is >= 0 and var next)
        {
            SelectViewID = next + 1;
        }
        base.Open();
    }

    /// <summary>The dice event can't be opened below its level: the present page stays open.</summary>
    public override void OpenView(int viewID)
    {
        if (viewID == (int)EEventTap.Dice && SelectViewID is not (0 or (int)EEventTap.Dice) && !EventUIUtility.CheckDiceLevel())
        {
            CNotice.Refuse(CLocalization.Format("DiceGameUI_Text_LvLimitGuide", CGameTable.EventConfig.Dice_LevelMin));
            viewID = SelectViewID;
        }
        base.OpenView(viewID);
    }

    /// <summary>Closes the page and the questions of an event that has ended, so that nobody pays for nothing.</summary>
    private void LeaveEnded()
    {
        CUIResources.s_Instance.MessageBox.Interrupt(this);
        CUIManager.s_Instance.CloseWindow(UI_UID.DiceMissionPopup);
        CUIManager.s_Instance.CloseWindow(UI_UID.SeasonPassMissionPopup);
        CNotice.Show(CLocalization.GetValue("Text_Event_Ended"));
        if (EventUIUtility.EventIconCheck())
        {
            Open();
        }
        else
        {
            Close();
        }
    }

    protected override void OnDraw()
    {
        bool[] running = EventsThatRun;
        foreach ((int at, bool runs) in running.Index())
        {
            SetTabButtonVisible(at + 1, runs || at + 1 == SelectViewID || (at == 0 && _keepsNovice));
        }
        if (SelectViewID > (int)EEventTap.Novice && !running[SelectViewID - 1])
        {
            CancelCalls(LeaveEnded);
            CallAfter(0, LeaveEnded);
        }
    }
}

namespace Tiv;

/// <summary>What goes on beside the daily life: missions for newcomers, the season's jetty, games. Closed events have no tab.</summary>
internal sealed class CUIEventWindow : CUIGroupWindow
{
    public CUIEventWindow() => m_nUID = UI_UID.EventWindow;

    public enum EEventTap { Novice = 1, SeasonPass, Dice, Bingo, Match }

    public override void Open()
    {
        bool[] open = [EventUIUtility.EventNoviceOpenCheck(), EventUIUtility.SeasonPassOpenCheck(), EventUIUtility.EventDiceOpenCheck(), EventUIUtility.EventBingoOpenCheck(), EventUIUtility.EventMatchOpenCheck()];
        for (EEventTap tab = EEventTap.Novice; tab <= EEventTap.Match; tab++)
        {
            SetTabButtonVisible((int)tab, open[(int)tab - 1]);
        }
        if (SelectViewID != 0 && !open[SelectViewID - 1])
        {
            SelectViewID = 0;
        }
        base.Open();
    }
}

/*
 * Queues the news of a match and shows them one at a time, then shows the banner for its end.
 * SetBroadCasting filters and queues an entry and starts Play if it isn't running; Play empties
 * the queue and then ends. RoundEnd drops the waiting news and picks the banner by the kind of
 * end. Forget resets everything at a change of map. The flag m_blPlay ties these together, as it
 * keeps a second Play from running beside the first.
 */
using System.Collections;
using static Tiv.CNetHandler;
using static Tiv.EMonarchEndState;

namespace Tiv;

/// <summary>Shows the news of a match at the Long Oar one after another, and how the match has ended.</summary>
[Window(UI_UID.MonarchWarBattleMessage, "UI/OverLordBattleMessage", Layer.Display)]
internal sealed class CUIMonarchWarBattleMessage : CUIWindow
{
    /// <summary>
    /// News that arrive while this many wait are dropped. A full queue takes 20 * (2 + 0.5) = 50
    /// seconds to show.
    /// </summary>
    private const int MostWaiting = 20;
    private const float Shows = 2, Pauses = 0.5f;

    [Widget] private Node m_Group_BroadCasting = null!;
    [Widget] private Label m_Text_BroadCasting_Kill = null!;
    [Widget] private Label m_Text_BroadCasting_Team = null!;
    [Widget] private Node m_Group_TimeOver = null!;
    [Widget] private Label _outcome = null!;
    [Widget] private Node m_Group_ShoutDown = null!;
    [Widget] private Label m_Text_ShoutDown_Team = null!;
    [Widget] private Node m_Group_Win = null!;
    private readonly Queue<(WhatNotiType What, uint Count, string Player)> m_LogTexts = [];
    private bool m_blPlay;

    public CUIMonarchWarBattleMessage() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>Key of the text for a row of victories (steps 1 to 5) or for lives that run out (steps 1 to 3); empty for anything else.</summary>
    public static string TextOf(WhatNotiType what, uint step) => (what, step) switch
    {
        (WhatNotiType.WT_COMBO_KILL, >= 1 and <= 5) => $"ComboKillAlarm{step}",
        (WhatNotiType.WT_REVIVE_LESS, 1) => "ReviveCountLess50",
        (WhatNotiType.WT_REVIVE_LESS, 2) => "ReviveCountLess70",
        (WhatNotiType.WT_REVIVE_LESS, 3) => "ReviveCountLess90",
        _ => "",
    };

    public void SetBroadCasting((WhatNotiType What, uint Count, string Player) news)
    {
        // An entry without a text is refused here, so Play can format whatever it takes from the
        // queue.
        if (TextOf(news.What, news.Count).Length == 0 || m_LogTexts.Count >= MostWaiting || !CMapManager.IsMonarchWarMap)
        {
            return;
        }
        // Queued before Play starts, because Play ends at once when it finds the queue empty.
        m_LogTexts.Enqueue(news);
        if (!m_blPlay)
        {
            SetVisible(true);
            StartRoutine(Play());
        }
    }

    public void RoundEnd(EMonarchEndState end)
    {
        CNetData.stMonarchWarTeamDataUpd result = CNetData.s_Instance.MonarchWar.m_stMonarchWar_Result;
        bool won = result.m_nWinGuildUID == (int)CNetData.s_Instance.GetGuildUID();
        // Play isn't stopped here: it finds the queue empty after its current waits and ends by
        // itself, which also resets m_blPlay.
        m_LogTexts.Clear();
        m_Group_BroadCasting.ActiveSelf = false;
        m_Group_Win.ActiveSelf = end == MS_END_DROP;
        m_Group_TimeOver.ActiveSelf = end == MS_END_OVER_TIME;
        _outcome.Text = CLocalization.GetValue(won ? "Monarch_Banner_Won" : "Monarch_Banner_Lost");
        // This banner is for the winners only, whereas the other two depend just on the kind of
        // end.
        m_Group_ShoutDown.ActiveSelf = end == MS_END_SHUT_DOWN && won;
        bool redWon = result.m_nWinGuildUID == result.m_TeamInfo_Red?.m_nGuildID;
        // The text names the side that was shut down, so a victory of red takes the key of the
        // blue team. Without data for red, the comparison is false and the red key is used.
        m_Text_ShoutDown_Team.Text = CLocalization.GetValue(redWon ? "Monarch_BlueTeam_ShutDown" : "Monarch_RedTeam_ShutDown");
        SetVisible(true);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Group_BroadCasting.ActiveSelf = m_Group_TimeOver.ActiveSelf = m_Group_ShoutDown.ActiveSelf = m_Group_Win.ActiveSelf = false;
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Forget);
    }

    /// <summary>Forgets all news when the player changes maps, so that they don't appear in the next match.</summary>
    private void Forget()
    {
        // Stopping the routine skips the last line of Play, so m_blPlay must be cleared below;
        // otherwise no later news would start Play again.
        StopRoutines();
        m_LogTexts.Clear();
        m_Group_Win.ActiveSelf = false;
        m_Group_ShoutDown.ActiveSelf = false;
        m_Group_TimeOver.ActiveSelf = false;
        m_Group_BroadCasting.ActiveSelf = false;
        m_blPlay = false;
        SetVisible(false);
    }

    private IEnumerator Play()
    {
        m_blPlay = true;
        while (m_LogTexts.TryDequeue(out (WhatNotiType What, uint Count, string Player) news))
        {
            bool combo = news.What == WhatNotiType.WT_COMBO_KILL;
            string text = CLocalization.Format(TextOf(news.What, news.Count), news.Player);
            (m_Text_BroadCasting_Kill.Text, m_Text_BroadCasting_Team.Text) = combo ? (text, "") : ("", text);
            m_Group_BroadCasting.ActiveSelf = true;
            yield return Wait.Seconds(Shows);
            m_Group_BroadCasting.ActiveSelf = false;
            yield return Wait.Seconds(Pauses);
        }
        m_blPlay = false;
    }
}

/*
 * Draws a panel that is only there on the colosseum's map, from the fight data that CNetData
 * keeps. SecondsLeft works out the remaining time from the state and the time of the last server
 * event, and both the clock and the warning use it. OnDraw switches the panel, and OnFrame relies
 * on that switch to warn once in each fight.
 */
using System.Globalization;
using static Tiv.ESColosseumState;

namespace Tiv;

/// <summary>Shows the remaining time, lives and score in the season's colosseum.</summary>
internal sealed class CUISColosseumHUD : CUIBase
{
    private const int LastMinute = 60;

    [Widget] private Node m_goPanel = null!;
    [Widget] private Label m_txtKillCount = null!;
    [Widget] private Label m_txtLeftRevive = null!;
    [Widget] private Label m_txtLeftTitle = null!;
    [Widget] private Label m_txtLeftTime = null!;
    private bool m_blEndNotice;

    private static CNetData.CSColosseumData Fight => CNetData.s_Instance.SColosseumData;

    /// <summary>
    /// Each state lasts a configured number of seconds from the server event. With an event at
    /// 12:00:00, a length of 300 and the time 12:04:10, 50 seconds are left; once the time is over
    /// the result stays 0.
    /// </summary>
    private static double SecondsLeft
    {
        get
        {
            CGameTable.CGameConfig config = CGameTable.GameConfig;
            int length = Fight.m_eState switch
            {
                SCOLOSSEO_ENTER => config.Fight_Colosseo_Join_Time,
                SCOLOSSEO_READY => config.Fight_Colosseo_Wait_Time,
                SCOLOSSEO_START => config.Fight_Colosseo_Content_Time,
                SCOLOSSEO_RESULT => config.Fight_Colosseo_Result_Time,
                _ => 0,
            };
            return Math.Max(0, (Fight.m_dateServerEvent.AddSeconds(length) - GameTimer.GetNowDateTime()).TotalSeconds);
        }
    }

    /// <summary>
    /// Entering a zone arms the warning again, so that a second fight gets its own.
    /// </summary>
    protected override void OnCreate() => this.Hear(CNetHandler.s_Instance.ZoneEntered, () => m_blEndNotice = false);

    protected override void OnDraw()
    {
        m_goPanel.ActiveSelf = CMapManager.On(EMapType.MT_CROSSWORLD_COLOSSEUM);
        if (!m_goPanel.ActiveSelf)
        {
            return;
        }
        m_txtLeftTitle.Text = CLocalization.GetValue(Fight.m_eState switch
        {
            SCOLOSSEO_ENTER => "Text_Fight_Colosseo_JoinTime",
            SCOLOSSEO_READY => "Text_Fight_Colosseo_WaitTime",
            SCOLOSSEO_START or SCOLOSSEO_RESULT => "Text_Fight_Colosseo_RemainTime",
            _ => "",
        });
        m_txtKillCount.Text = CLocalization.Format("Text_Fight_Colosseo_KillDeath_Count", Fight.KillCount, Fight.DeathCount);
        m_txtLeftRevive.Text = CLocalization.Format("Text_Fight_Colosseo_RemainRevial_Count", Fight.ReviveCount);
        // The format cuts off fractions: 65.9 seconds read 01:05.
        m_txtLeftTime.Text = TimeSpan.FromSeconds(SecondsLeft).ToString(@"mm\:ss", CultureInfo.InvariantCulture);
    }

    /// <summary>Warns of the last minute.</summary>
    protected override void OnFrame()
    {
        // Zero is left out, so a fight whose time has already run out gives no late warning.
        if (m_goPanel.ActiveSelf && Fight.m_eState == SCOLOSSEO_START && !m_blEndNotice && SecondsLeft is > 0 and < LastMinute)
        {
            m_blEndNotice = true;
            CNotice.ShowMissionInfo(CLocalization.GetValue("Text_Fight_Colosseo_Broadcasting_Time_01"), 2);
        }
    }
}

/*
 * Shows the cross-world boss fight on its own map and reports how it ended. Entering a zone shows
 * or hides the HUD and resets its slots; each score message then redraws the slots, the player's
 * score and the grade, while phase changes and a periodic check redraw the countdown. HUD and
 * result popup both read the shared data in CNetData and keep no copy of the phase. The player is
 * sent out by the popup after a defeat, or by the HUD once the auction time has run out.
 */
using System.Globalization;
using R3;
using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>The fight against the cross-world boss: its phase, the player's score, and the scores of the four river banks from which players fight.</summary>
internal sealed class CUICrossWorldBossBattleHUD : CUIBase
{
    [Widget] private Node m_Group_Info = null!;

    /// <summary>One slot for each river bank, in their order.</summary>
    [Widget] private List<CUICrossWorldBossBattleHUDSlot> m_AreaSlot = [];
    [Widget] private Label m_Text_Score = null!;
    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_Text_Remain = null!;
    [Widget] private Picture m_imgCurrentGrade = null!;

    private static CNetData.CCrossWorldBossData Fight => CNetData.s_Instance.CrossWorldBossData;

    /// <summary>The index of the leading river bank; the first one while nobody has scored.</summary>
    public static int Leader(IReadOnlyList<CNetData.CCrossWorldBossTeamInfo> teams) =>
        Enumerable.Range(0, teams.Count).MaxBy(place => Math.Max(0, teams[place].nTeamScore));

    protected override void OnCreate()
    {
        // Hidden before the subscription below, because m_eState delivers its current value on
        // subscribing and UpdateTime must then return without asking to leave.
        m_Group_Info.ActiveSelf = false;
        this.Hear(CNetHandler.s_Instance.ZoneEntered, ActiveOrDeactive);
        this.Hear(CNetHandler.s_Instance.CrossWorldBossScores, SetScore);
        Fight.m_eState.Subscribe(_ => UpdateTime()).EndWith(this);
    }

    protected override void OnFrame()
    {
        if (m_Group_Info.ActiveSelf && GameTimer.NextSecond())
        {
            UpdateTime();
        }
    }

    private void ActiveOrDeactive()
    {
        bool here = CMapManager.IsCrossWorldBossMap;
        m_Group_Info.ActiveSelf = here;
        if (!here)
        {
            return;
        }
        // This relies on the order of ECWBossState: in phases up to CBS_ENTER the data is cleared
        // before ShowOwn reads it, and in later ones it is kept.
        if (Fight.m_eState.Value <= CBS_ENTER)
        {
            Fight.ClearData();
        }
        for (int area = 0; area < m_AreaSlot.Count; area++)
        {
            // The default team has nTeamID 0, which the slot takes as no data yet: a score of 0,
            // no player count and no death mark.
            m_AreaSlot[area].SetScore(area, default, leads: false);
        }
        ShowOwn();
        UpdateTime();
    }

    private void SetScore(List<CNetData.CCrossWorldBossTeamInfo> teams)
    {
        // Scores of 0, 700, 700 and 200 give index 1, as the first of equal scores wins.
        int leader = Leader(teams);
        // If the lists differ in length, only the common part is drawn; with 3 teams and 4 slots,
        // the fourth keeps what it showed.
        for (int area = 0; area < Math.Min(teams.Count, m_AreaSlot.Count); area++)
        {
            m_AreaSlot[area].SetScore(area, teams[area], area == leader);
        }
        ShowOwn();
    }

    private void ShowOwn()
    {
        // Held at int.MaxValue for the cast: 3,000,000,000 becomes 2,147,483,647 instead of
        // wrapping to a negative number.
        int score = (int)Math.Min(int.MaxValue, Fight.CrossWorldBossScore);
        m_Text_Score.Text = StringHelper.GroupSeparator(score);
        int grade = (int)CGameTable.WorldBossGrade.GetGrade(score, contentsType: 2);
        m_imgCurrentGrade.Sprite = CSpriteAtlas.GetIconSprite(CGameTable.WorldBossGrade.GetValue(grade).Grade_Resource);
    }

    private void UpdateTime()
    {
        ECWBossState state = Fight.m_eState.Value;
        string title = state switch
        {
            CBS_ENTER => "Text_CWBoss_RemainTime_Entry",
            CBS_SPAWN_READY => "Text_CWBoss_RemainTime_Start",
            CBS_START => "Text_CWBoss_RemainTime",
            CBS_AUCTION => "Text_CWBoss_RemainTime_Exit",
            _ => "",
        };
        if (!m_Group_Info.ActiveSelf)
        {
            return;
        }
        int left = title.Length == 0 ? 0 : Fight.TimeLeft; // no time is shown while the player reads the result
        m_Text_Title.Text = title.Length == 0 ? "" : CLocalization.GetValue(title);
        m_Text_Remain.Text = left < 1 ? "" : StringHelper.BuffTimeFormat(left);
        // The request goes out again on each later call for as long as the phase stays
        // CBS_AUCTION, no time is left and the HUD is visible.
        if (state == CBS_AUCTION && left <= 0)
        {
            CNetHandler.s_Instance.LeaveCrossWorldBoss();
        }
    }
}

/// <summary>One river bank: its score, and how many players still stand there.</summary>
internal sealed class CUICrossWorldBossBattleHUDSlot : CUIBase
{
    private static readonly Color s_own = new(16 / 255f, 167 / 255f, 1, 0.3f);
    private static readonly Color s_other = new(0, 0, 0, 0.3f);

    [Widget] private Picture m_Image_BG = null!;
    [Widget] private Node m_Obj_Icon = null!;
    [Widget] private Label m_Text_Area = null!;
    [Widget] private Label m_Text_PlayerCount = null!;
    [Widget] private Node m_Group_Dead = null!;

    public void SetScore(int area, CNetData.CCrossWorldBossTeamInfo team, bool leads)
    {
        // CrossWorldBossMyArea counts from 1 and gives 0 for none, whereas area counts from 0; a
        // player without a bank therefore sees every slot in s_other.
        m_Image_BG.Color = CrossWorldBossManager.CrossWorldBossMyArea() == area + 1 ? s_own : s_other;
        m_Obj_Icon.ActiveSelf = leads;
        string sector = string.Create(CultureInfo.InvariantCulture, $"Text_CWBoss_Sector_{area + 1:D2}");
        m_Text_Area.Text = CLocalization.Format(sector, StringHelper.GroupSeparator(team.nTeamScore));
        // players are only counted once the fight has begun
        m_Text_PlayerCount.Text = team.nTeamID == 0 ? "" : CLocalization.Format("Text_CWBoss_Sector_RemainUser", team.nAliveCnt);
        // The phase is read only when scores arrive or a zone is entered, so a phase change alone
        // does not alter this mark.
        m_Group_Dead.ActiveSelf = team is { nTeamID: not 0, nAliveCnt: 0 }
            && CNetData.s_Instance.CrossWorldBossData.m_eState.Value == CBS_START;
    }
}

/// <summary>Tells whether the cross-world boss was beaten. After a defeat, everybody is sent home.</summary>
[Window(UI_UID.CrossWorldBossResult, "UI/CWBossPopup", Layer.Popup)]
internal sealed class CUICrossWorldBossBattleResultPopup : CUIPopup
{
    private const float ReadingTime = 2;

    [Widget] private Node m_Group_Success = null!;
    [Widget] private Node m_Group_Fail = null!;

    public CUICrossWorldBossBattleResultPopup() => m_blUseEscape = false;

    public override void Open()
    {
        base.Open();
        // Read once, so that the delayed call acts on the same outcome the player was shown.
        // Winners stay, and the HUD asks to leave when the auction ends.
        bool won = CNetData.s_Instance.CrossWorldBossData.m_CrossWorldBossClear;
        (m_Group_Success.ActiveSelf, m_Group_Fail.ActiveSelf) = (won, !won);
        CallAfter(ReadingTime, () =>
        {
            Close();
            if (!won)
            {
                CNetHandler.s_Instance.LeaveCrossWorldBoss();
            }
        });
    }
}

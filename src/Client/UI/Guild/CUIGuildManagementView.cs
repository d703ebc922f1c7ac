/*
 * Lets guild officers change who may join, disband the guild and change its mark. For each action
 * a property gives the first reason against it, or null if there is none, and OnDraw hands that
 * reason to the button. The reasons are chained with ??, so their order decides which one the
 * player sees. Disbanding and changing the mark also ask for confirmation before the request is
 * sent.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The guild master's page: who may join the guild, and the button to disband it.</summary>
internal sealed class CUIGuildManagementView : GuildView
{
    /// <summary>The choices in the order of <see cref="EGuildJoinType"/>.</summary>
    [Widget] private List<UIToggle> m_JoinOption = [];
    [Widget] private UIButton m_JoinOptionButton = null!;
    [Widget] private UIButton m_GuildDisbandButton = null!;

    /// <summary>
    /// A guild of one member passes; from two on, the others have to leave first.
    /// </summary>
    private static string? WhyNotDisband => Needs.Master() ?? Needs.That(Mine.m_nCurMemberCount < 2, "ERR_HAS_GUILD_MEMBER");
    /// <summary>
    /// The position in the list doubles as the value of EGuildJoinType. It is -1 if no toggle is
    /// on, which WhyNotChange catches before it compares the choice with the guild's setting.
    /// </summary>
    private int Chosen => m_JoinOption.FindIndex(static option => option.On);
    private string? WhyNotChange =>
        Needs.Rank(Rules.Join_System_Check)
            ?? Needs.Choice(Chosen >= 0)
            ?? Needs.That(Chosen != Mine.m_byJoinType, "ERR_NOT_CHANGE_PROFILE");

    /// <summary>The guild's setting when the player began to choose. The choice is only reset if this setting changes.</summary>
    private int _joinType = -1;

    public override void Open()
    {
        base.Open();
        // No toggle has position -1, so the next OnDraw sets the toggles from the guild's setting
        // and drops a choice left over from the last visit.
        _joinType = -1;
    }

    protected override void OnDraw()
    {
        // Without this test each redraw would overwrite what the player has picked but not yet
        // sent.
        if (_joinType != Mine.m_byJoinType)
        {
            _joinType = Mine.m_byJoinType;
            for (int type = 0; type < m_JoinOption.Count; type++)
            {
                m_JoinOption[type].SetQuietly(type == _joinType);
            }
        }
        CGameUtility.SetButtonActive(m_JoinOptionButton, WhyNotChange);
        CGameUtility.SetButtonActive(m_GuildDisbandButton, WhyNotDisband);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_JoinOptionButton.Clicked.Add(() => Net.cs_guild_jointype_req((EGuildJoinType)Chosen));
        m_GuildDisbandButton.Clicked.Add(Disband);
    }

    private static void Disband()
    {
        // Checked again at the tap; if there is a reason against it, the question isn't asked.
        if (WhyNotDisband == null)
        {
            string question = Format("msg_guild_disband", StringHelper.TimeFormatString(Rules.ReJoin_delay));
            CMessageBox.Show(question, GetValue("Text_Guild_Disband"), CMessageBox.EButtonType.YesNo, static answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_guild_disband_req();
                }
            });
        }
    }
}

/// <summary>Changes the guild's mark.</summary>
internal sealed class CUIGuildMarkPopup : InnerPopup
{
    [Widget] private GuildMarkChooser m_Marks = null!;
    [Widget] private UIButton m_ChangeButton = null!;

    /// <summary>
    /// The test for 0 has to precede the level test, which looks the mark up in the game table. As
    /// ?? stops at the first reason, no row is sought for a missing choice.
    /// </summary>
    private string? WhyNotChange => Needs.Rank(Rules.Mark_Release)
        ?? Needs.Choice(m_Marks.Mark != 0)
        ?? Needs.That(m_Marks.Mark != Data.GetGuildMark(), "ERR_NOT_CHANGE_PROFILE")
        ?? Needs.That(Data.GetGuildLevel() >= CGameTable.GuildMark.GetValue(m_Marks.Mark).Use_Level, "ERR_GUILD_INVALID_LEVEL")
        ?? Needs.That(!CMapManager.HasInstance || !CMapManager.s_Instance.IsNotPlayerInfo, "msg_not_use_map");

    public override void Open()
    {
        base.Open();
        // Starts with the current mark, so the change is refused until another one is picked.
        m_Marks.Show(Data.GetGuildMark(), creating: false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_ChangeButton.Clicked.Add(Change);
    }

    protected override void OnDraw() => CGameUtility.SetButtonActive(m_ChangeButton, WhyNotChange);

    private void Change()
    {
        // Taken before the question appears, so the answer applies to the mark that was chosen
        // then. The popup closes once the request is sent, without waiting for the result.
        short mark = (short)m_Marks.Mark;
        CMessageBox.Show(GetValue("msg_guild_mark_change"), GetValue("Text_Guild_GuildMark"), CMessageBox.EButtonType.YesNo, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_guild_mark_update_req(mark);
                Close();
            }
        });
    }
}

/*
 * Shows one guild in the list and lets the player apply, join at once or withdraw. SetData fills
 * the row and picks its state: a running application shows the time left and a button to cancel,
 * and otherwise the guild's join type and free places decide between applying, joining at once and
 * a closed mark. The buttons act on the guild stored by the last SetData. Join checks level, delay
 * and number of applications before it asks for a message and sends the request.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A guild that the player can join, or has applied to.</summary>
internal sealed class CUIGuildListSlot_New : CUIBase
{
    private const int MostLetters = 20;

    [Widget] private Label m_RankingText = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private Label m_GuildNameText = null!;
    [Widget] private Label m_GuildMasterText = null!;
    [Widget] private Label m_GuildMemberCountText = null!;
    [Widget] private Label m_GuildGrade = null!;
    [Widget] private Label m_GuildGreetingText = null!;
    [Widget] private UIButton m_JoinButton = null!;
    [Widget] private UIButton m_JoinCancelButton = null!;
    [Widget] private UIButton m_InstantButton = null!;
    [Widget] private Label m_ClosedText = null!;
    [Widget] private Node m_promotionHighlightGo = null!;
    /// <summary>
    /// Starts as an empty guild rather than null, so handlers can read it before the first SetData.
    /// </summary>
    private CGuildData _guild = new();

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>
    /// A level without a row gives 0 places, so IsOpen is false for such a guild instead of the
    /// lookup failing.
    /// </summary>
    public static int Room(CGuildData guild) => CGameTable.GuildLevel.TryGet(guild.m_nGuildLevel, out var row) ? row.Max_User_Count : 0;

    /// <summary>True if the guild accepts members and has room for another one.</summary>
    public static bool IsOpen(CGuildData guild) =>
        guild.m_byJoinType != (byte)EGuildJoinType.NO_JOIN && guild.m_nCurMemberCount < Room(guild);

    /// <param name="applied">When the player applied to this guild; 0 if they haven't.</param>
    public void SetData(CGuildData guild, long applied)
    {
        _guild = guild;
        // Time until the application runs out. Applied at 1000 with a Join_Ready_Time of 600, it
        // has 400 left at 1200. At 1600 it reaches 0, and the row goes back to offering to join.
        // The test for 0 keeps a guild without an application from being counted as one made at
        // time 0.
        long wait = applied == 0 ? 0 : applied + CGameTable.GuildData.Join_Ready_Time - GameTimer.GetServerTime();
        // The ranking label does double duty: while an application runs it shows the time left,
        // and otherwise the rank.
        m_RankingText.Text = wait > 0
            ? $"<color=#FF8400FF>{CLocalization.Format("TextExtensionRemainTime", StringHelper.TimeFormatString(wait))}</color>"
            : guild.m_nGuildRanking.ToString(CultureInfo.CurrentCulture);
        m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(guild.m_nGuildMark);
        m_GuildNameText.Text = guild.m_GuildName;
        m_GuildMasterText.Text = guild.m_GuildMasterName;
        m_GuildMemberCountText.Text = $"{guild.m_nCurMemberCount} / {Room(guild)}";
        CUITextHelper.SetGuildLevel(m_GuildGrade, guild.m_nGuildLevel);
        m_GuildGreetingText.Text = StringHelper.OneLine(guild.m_GuildGreeting);
        m_promotionHighlightGo.ActiveSelf = guild.m_bRecommend;
        // The wait comes before the rest: while it runs, just the cancel button is active, even if
        // the guild has filled up or closed since. Closed therefore means no running application
        // and no way in.
        bool open = wait <= 0 && IsOpen(guild);
        m_JoinCancelButton.Node.ActiveSelf = wait > 0;
        m_JoinButton.Node.ActiveSelf = open && guild.m_byJoinType == (byte)EGuildJoinType.MANUAL_JOIN;
        m_InstantButton.Node.ActiveSelf = open && guild.m_byJoinType == (byte)EGuildJoinType.AUTO_JOIN;
        m_ClosedText.Node.ActiveSelf = wait <= 0 && !open;
    }

    protected override void OnCreate()
    {
        m_JoinButton.Clicked.Add(() => Join("msg_guild_join_input_msg", atOnce: false));
        m_InstantButton.Clicked.Add(() => Join("msg_guild_instant_join_input_msg", atOnce: true));
        m_JoinCancelButton.Clicked.Add(() =>
        {
            // Copied before the question opens, so that the withdrawal reaches the guild named in
            // it even if SetData gives the row another one meanwhile.
            uint asked = _guild.m_nGuildUID;
            CMessageBox.AskToWithdraw(Format("msg_guild_joincancel", _guild.m_GuildName),
                () => Net.cs_guild_subscribe_cancel_req(asked), GetValue("Text_Guild_JoinCancel"));
        });
    }

    /// <summary>If the guild accepts everybody at once, nobody reads the message, so it may stay empty.</summary>
    private void Join(string question, bool atOnce)
    {
        string title = GetValue("Text_Guild_Join");
        // The first failing test gives the message. With a Join_Level of 10, level 9 is turned
        // down and level 10 goes on. The limit on open applications doesn't hold for joining at
        // once, and GetAbove is reached just for the other kind, where the row must lie inside a
        // CUIGuildListView_New.
        if (CNetData.s_Instance.GetMyPlayerLevel() < CGameTable.GuildData.Join_Level)
        {
            CMessageBox.Show(Format("msg_guild_join_level_lack", CGameTable.GuildData.Join_Level), title);
        }
        else if (GuildNames.Delay() is { } delay)
        {
            CMessageBox.Show(delay);
        }
        else if (!atOnce && Node.GetAbove<CUIGuildListView_New>()!.Applications >= CGameTable.GuildData.Joing_Max)
        {
            CMessageBox.Show(GetValue("msg_MaxJoinGuild"));
        }
        else
        {
            uint asked = _guild.m_nGuildUID; // this row may show another guild by the time the player has written the message
            // A static setting keeps its last value, so it is written each time, before the box
            // opens. Otherwise a row that needs a message could take over the permission to leave
            // it empty from an earlier one.
            CSearchMessageBox.SkipInputTextNullLength = atOnce;
            CSearchMessageBox.Show(title, Format(question, _guild.m_GuildName), MostLetters,
                GetValue("msg_guild_join_input_box"), GetValue("msg_guild_join_input_message"), multiLine: true, (answer, text) =>
                {
                    // The request goes out after Ok, with the guild chosen at the click and the
                    // text as typed. Any other answer leaves no trace.
                    if (answer == CSearchMessageBox.EButtonResult.Ok)
                    {
                        Net.cs_guild_subscribe_add_req(asked, text);
                    }
                }, CSearchMessageBox.EUseType.e_GuildJoin);
        }
    }
}

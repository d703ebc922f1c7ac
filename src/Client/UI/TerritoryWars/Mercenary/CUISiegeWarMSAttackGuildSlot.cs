/*
 * Shows one attacking guild and lets the player apply to it, withdraw or leave. SetData keeps the
 * map, the guild and the caller's pause, and works out which button is offered and why applying
 * may be barred. OnFrame shows the request button anew from that pause and reason, so SetData has
 * to run before a click means anything. Clicks ask for confirmation first, and the request is sent
 * on a yes.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A guild that attacks a castle: what it pays its helpers, and buttons to apply, to withdraw or to leave.</summary>
internal sealed class CUISiegeWarMSAttackGuildSlot : CUIBase
{
    [Widget] private Picture m_imgTeamMark = null!;
    [Widget] private Label m_txtTeamName = null!;
    [Widget] private Label m_txtCountParticipateReward = null!;
    [Widget] private Label m_txtCountVictoryReward = null!;
    [Widget] private Node m_goRecruitment = null!;
    [Widget] private UIButton m_btnRequest = null!;
    [Widget] private UIButton m_btnCancelRequest = null!;
    [Widget] private UIButton m_btnExit = null!;

    private CNetData.CSiegeWarRecruitment _guild = new();
    private Pause? _refused;
    private int m_nMapId;
    private string? _whyNot;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    /// <param name="fights">True if the player's own guild attacks the same castle.</param>
    /// <param name="refused">Begins when the player is refused. They can't apply again until it is over.</param>
    public void SetData(int map, CNetData.CSiegeWarRecruitment guild, bool fights, Pause refused)
    {
        m_nMapId = map;
        _guild = guild;
        _refused = refused;
        // Teams 2 to 4 use the icons 1 to 3, so team 3 gets icon 2. The clamp keeps an index
        // outside that range on an existing number: 0 gives 1.
        m_imgTeamMark.Sprite = CSpriteAtlas.GetIconSprite($"UI_SiegeWar_Icon_AttackTeam{Math.Clamp(guild.m_byTeamIdx - 1, 1, 3)}_ON");
        // The guild's real name is shown for the player's own guild and its allies; others appear
        // under the name that AttackerName gives their team.
        bool known = guild.m_nGuildUID == Data.GetGuildUID() || Data.m_GuildMyData.FindAllianceGuild((int)guild.m_nGuildUID);
        m_txtTeamName.Text = known ? guild.m_strGuildName : CNetHandler.AttackerName(guild.m_byTeamIdx);
        m_txtCountParticipateReward.Text = StringHelper.GroupSeparator(guild.m_nJoinreward);
        m_txtCountVictoryReward.Text = StringHelper.GroupSeparator(guild.m_nWinReward);
        m_goRecruitment.ActiveSelf = guild.m_blRecruit;
        // A player whose own guild attacks here gets the apply button whatever their state is; the
        // reason in _whyNot then tells why it is barred.
        MercenaryRules.Offer offer = fights ? MercenaryRules.Offer.Apply : MercenaryRules.OfferOf(guild.m_byApplyState);
        m_btnRequest.Node.ActiveSelf = offer == MercenaryRules.Offer.Apply;
        m_btnCancelRequest.Node.ActiveSelf = offer == MercenaryRules.Offer.Cancel;
        m_btnExit.Node.ActiveSelf = offer == MercenaryRules.Offer.Leave;
        // The first reason that applies wins, so a member of an attacking guild reads about that
        // even when the guild has stopped recruiting.
        _whyNot = Needs.That(!fights, "ERR_SIEGE_WAR_GUILD_MEMBER") ?? Needs.That(guild.m_blRecruit, "ERR_CANCELED_MERC");
        refused.Show(m_btnRequest, _whyNot);
    }

    protected override void OnCreate()
    {
        m_btnRequest.Clicked.Add(Apply);
        m_btnCancelRequest.Clicked.Add(() =>
        {
            (int map, int guild) = (m_nMapId, (int)_guild.m_nGuildUID);
            CMessageBox.AskToWithdraw(Format("Text_AskCancelParticipateSiegeBattleMercenarySoldier", m_txtTeamName.Text),
                () => Net.cs_siege_mercenary_apply_cancel_req(map, guild), GetValue("Text_JoinUsSiegeWarfareMercenary"));
        });
        m_btnExit.Clicked.Add(() =>
            Ask("Text_AskExitSiegeBattleMercenarySoldier", "Text_TitleAskWithDrawal", Net.cs_siege_mercenary_leave_req));
    }

    protected override void OnFrame() => _refused?.Show(m_btnRequest, _whyNot);

    private void Apply()
    {
        // An empty text means that the player may apply. Otherwise the text is the key of the
        // reason, and the pause begins, which bars the button for a while. The pause comes from
        // SetData, hence the null-forgiving access below.
        string refusal =
            MercenaryRules.Refusal(_guild.m_byApplyState, Data.GetMyPlayerLevel() >= CGameTable.GuildWar.Mercenary_Level_Limit);
        if (refusal.Length > 0)
        {
            CNotice.Refuse(GetValue(refusal));
            _refused!.Begin();
            return;
        }
        Ask("Text_AskParticipateSiegeBattleMercenarySoldier", "Text_JoinUsSiegeWarfareMercenary", Net.cs_siege_mercenary_apply_req);
    }

    private void Ask(string question, string title, Action<int, int> request)
    {
        (int map, int guild) = (m_nMapId, (int)_guild.m_nGuildUID);
        CMessageBox.ShowTwoButton(Format(question, m_txtTeamName.Text), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                request(map, guild);
            }
        }, GetValue(title));
    }
}

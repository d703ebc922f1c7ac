/*
 * Shows how the guild stands to others, on four tabs that share one set of data. Open asks the
 * server for news and shows the first tab; SetVisibleTapView switches pages and asks for the lists
 * that are needed only there. OnDraw rebuilds all four lists from the local data, whichever tab is
 * seen. The buttons for a new ally or enemy ask for a guild's name, let GuildRelations look for a
 * reason to refuse, and send the request only if there is none.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.CGuildAllianceData;

namespace Tiv;

/// <summary>Four lists: allies, requests for an alliance, hostile guilds, and requests for revenge.</summary>
internal sealed partial class CUIGuildAllianceEnemyView : GuildView
{
    private const int LongestName = 11;

    /// <summary>
    /// Toggles and pages stand in the order of EAllianceEnemyViewType: the toggle at 2 shows the
    /// page at 2, the hostile guilds.
    /// </summary>
    [Widget] private List<UIToggle> m_listToggleTap = [];
    [Widget] private List<Node> m_objTapView = [];
    [Widget] private Label m_NoListMessage = null!;
    [Widget] private CUIListView m_listViewGuildAllance = null!;
    [Widget] private CUIListView m_listViewRequestAlliance = null!;
    [Widget] private CUIListView m_listViewGuildEnemy = null!;
    [Widget] private CUIListView m_listViewRevenge = null!;
    [Widget] private Label m_txtAllianceGuildCount = null!;
    [Widget] private Label m_txtRequestAllianceGuildSendCount = null!;
    [Widget] private Label m_txtRequestAllianceGuildReceiveCount = null!;
    [Widget] private Label m_txtEnemyGuildCount = null!;
    [Widget] private Label m_txtMyRevengeReqCount = null!;
    [Widget] private Label m_txtGuildRevengeReqCount = null!;
    [Widget] private UIButton m_btnInfoUnionChatting = null!;
    [Widget] private List<UIButton> m_btnApplyAllianceGuild = [];
    [Widget] private UIButton m_btnRegisterEnemyGuild = null!;
    [Widget] private UIButton m_btnOpenRevengeHistoryPopup = null!;
    [Widget] private CUIGuildUnionChatPopup m_cGuildUnionChatPoppup = null!;
    [Widget] private CUIGuildRevengeHistoryPopup m_cRevengeHistoryPopup = null!;
    /// <summary>
    /// Needed after the switch only to pick the message for an empty list.
    /// </summary>
    private EAllianceEnemyViewType m_eCurViewType;
    /// <summary>
    /// Comes from the server through GuildRevengeTold and stays (0, 0) until it is first told.
    /// </summary>
    private (int Mine, int Most) _revenge;

    /// <summary>
    /// The values serve as indices of toggles and pages, so a new or moved one needs the same
    /// change in both widget lists.
    /// </summary>
    public enum EAllianceEnemyViewType { e_AllianceGuild, e_RequestAllianceGuild, e_EnemyGuild, e_GuildRevenge }

    protected override IEnumerable<CUIPopup> Popups => [m_cGuildUnionChatPoppup, m_cRevengeHistoryPopup];

    public override void Open()
    {
        base.Open();
        Net.cs_guild_detail_info_req();
        Net.cs_gac_invite_info_req();
        // The guilds of the union chat are asked for only while a host is set; 0 means there is
        // none.
        if (Data.m_GuildMyData.m_nUnionChatHost != 0)
        {
            Net.cs_gac_guild_list_req();
        }
        m_listToggleTap[0].On = true;
        // Called directly, so that the first page shows and m_eCurViewType is right without
        // relying on the toggle to report a change.
        SetVisibleTapView(EAllianceEnemyViewType.e_AllianceGuild);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int tab = 0; tab < m_listToggleTap.Count; tab++)
        {
            // Made anew in each round, so each handler keeps its own tab. If they captured the
            // loop's counter, all would see its last value, the number of toggles.
            var type = (EAllianceEnemyViewType)tab;
            m_listToggleTap[tab].Changed.Add(on =>
            {
                // A toggle that goes off needs no work, as SetVisibleTapView hides the other pages
                // itself.
                if (on)
                {
                    SetVisibleTapView(type);
                }
            });
        }
        m_btnApplyAllianceGuild.ForEach(static button => button.Clicked.Add(AskForAlliance));
        m_btnRegisterEnemyGuild.Clicked.Add(RegisterEnemy);
        m_btnOpenRevengeHistoryPopup.Clicked.Add(Net.cs_guild_revenge_history_req);
        m_btnInfoUnionChatting.Clicked.Add(m_cGuildUnionChatPoppup.Open);
        // Only stored here; ShowRevenge writes it into the label at the next drawing.
        this.Hear(Net.GuildRevengeTold, told => _revenge = told);
        this.Hear(Net.GuildRevengeHistoryTold, m_cRevengeHistoryPopup.Open);
    }

    private void SetVisibleTapView(EAllianceEnemyViewType type)
    {
        m_eCurViewType = type;
        for (int page = 0; page < m_objTapView.Count; page++)
        {
            m_objTapView[page].ActiveSelf = page == (int)type;
        }
        // These two lists are asked for at each visit to their tab; the other two tabs send
        // nothing here.
        switch (type)
        {
            case EAllianceEnemyViewType.e_RequestAllianceGuild:
                Net.cs_guild_alliance_ask_list_req();
                break;
            case EAllianceEnemyViewType.e_GuildRevenge:
                // The player is now looking at the requests, so their signal goes out.
                UISignal.SetSignal(UISignal.ESignalType.Sub_GuildRevenge, false);
                Net.cs_guild_revenge_request_list_req();
                break;
        }
    }

    protected override void OnDraw()
    {
        m_btnApplyAllianceGuild.ForEach(static button => CGameUtility.SetButtonActive(button, Needs.Rank(Rules.Union_SignUp)));
        CGameUtility.SetButtonActive(m_btnRegisterEnemyGuild, Needs.Rank(Rules.Hostile_SignUp));
        ShowAllies();
        List<CGuildAllianceData> asked = Mine.ApplyGuildAlliance;
        // Each list is emptied before it is filled, or every drawing would add the same rows
        // again.
        m_listViewRequestAlliance.ReleaseAllObject();
        asked.ForEach(guild => m_listViewRequestAlliance.AddObject<CUIGuildAllianceRequestSlot>().SetSlotData(guild));
        // Sent and received requests share one list but have separate limits. With 2 sent and 3
        // received and limits of 10 and 20, the labels read "2/10" and "3/20".
        m_txtRequestAllianceGuildSendCount.Text =
            $"{asked.Count(static guild => guild.RequestType == E_AllianceRequestType.Sent)}/{Rules.Guild_Request_Limit}";
        m_txtRequestAllianceGuildReceiveCount.Text =
            $"{asked.Count(static guild => guild.RequestType == E_AllianceRequestType.Received)}/{Rules.Guild_Stand_Limit}";
        // Entries without an id or a name are left out before counting, so the number in the label
        // matches the rows.
        CGuildAllianceData[] enemies =
            [.. Mine.GuildEnemy.Values.Where(static guild => guild is { m_nGuildUID: not 0, m_GuildName.Length: > 0 })];
        m_listViewGuildEnemy.ReleaseAllObject();
        Array.ForEach(enemies, guild => m_listViewGuildEnemy.AddObject<CUIGuildEnemySlot>().SetSlotData(guild));
        m_txtEnemyGuildCount.Text = $"{enemies.Length}/{Rules.Hostile_Max_Count}";
        ShowRevenge();
        ShowEmpty(asked.Count, enemies.Length);
        if (m_cGuildUnionChatPoppup.IsVisible)
        {
            m_cGuildUnionChatPoppup.SetData();
        }
    }

    /// <summary>
    /// Looks only at the list of the open tab. The allies have no message of their own, as
    /// ShowAllies also fills the free places with rows.
    /// </summary>
    private void ShowEmpty(int asked, int enemies) => m_NoListMessage.Text = m_eCurViewType switch
    {
        EAllianceEnemyViewType.e_RequestAllianceGuild when asked == 0 => GetValue("Text_NoGuildAllianceRequest"),
        EAllianceEnemyViewType.e_EnemyGuild when enemies == 0 => GetValue("Text_NoRegisterGuildEnemy"),
        EAllianceEnemyViewType.e_GuildRevenge when Data.GuildRevengeData.listRevenge.Count == 0 => GetValue("Text_NoGuildRevenge"),
        _ => "",
    };

    /// <summary>Shows a row for every alliance that the guild can have, also for those that are still free.</summary>
    private void ShowAllies()
    {
        CGuildAllianceData[] allies = [.. Mine.GuildAlliance.Values.Where(static guild => guild.m_nGuildUID != 0)];
        m_listViewGuildAllance.ReleaseAllObject();
        // With 2 allies and a limit of 5 there are five rows, and the last three get the default
        // value instead of a guild. Should there be more allies than the limit, each still gets
        // its row.
        for (int slot = 0; slot < Math.Max(allies.Length, Rules.Union_Max_Count); slot++)
        {
            m_listViewGuildAllance.AddObject<CUIGuildAllianceSlot>().SetSlotData(allies.ElementAtOrDefault(slot));
        }
        m_txtAllianceGuildCount.Text = $"{allies.Length}/{Rules.Union_Max_Count}";
    }

    private void ShowRevenge()
    {
        List<CGuildRevengeNow> open = Data.GuildRevengeData.listRevenge;
        m_listViewRevenge.ReleaseAllObject();
        open.ForEach(revenge => m_listViewRevenge.AddObject<CUIGuildRevengeSlot>().SetSlot(revenge));
        // The two counts have different sources: this one is what the server last told, the one
        // below counts the open list against the limit in the wanted table.
        m_txtMyRevengeReqCount.Text = $"{_revenge.Mine}/{_revenge.Most}";
        m_txtGuildRevengeReqCount.Text = $"{open.Count}/{CGameTable.WantedData.Battle_GuildWanted_Max}";
    }

    private static void AskForAlliance() =>
        AskForName("Text_Guild_Taps_AlliancePopup", "Text_RequestGuildAllianceInputGuildName", "Text_RequestGuildNameInput", static name =>
        {
            // The limit is tested only after the name is entered, because its message contains the
            // name. GuildRelations is asked only if there is still room.
            string? refusal = Mine.IsMaxGuildAlliance() ? Format("msg_MaxAllianceGuild", name) : GuildRelations.AllianceRefusal(name);
            // The guild is given by its name, with 0 in place of an id.
            Tell(refusal, () => Net.cs_guild_alliance_askdel_req(0, delete: false, name));
        });

    private static void RegisterEnemy()
    {
        // This message needs no name, so a full list is refused before the player has to type one.
        if (Mine.IsMaxGuildEnemy())
        {
            CMessageBox.Show(GetValue("msg_MoreRegisterFailEnemyGuild"));
            return;
        }
        AskForName("Text_EnemyGuildPopupTitle", "Text_RequestGuildEnemyInputGuildName", "Text_GuildRequestInputGuide", static name =>
            Tell(GuildRelations.EnemyRefusal(name), () => Net.cs_guild_enemy_adddel_req(0, delete: false, name)));
    }

    /// <summary>
    /// A refusal of null means that nothing stands in the way; only then does the action run.
    /// </summary>
    private static void Tell(string? refusal, Action otherwise)
    {
        if (refusal != null)
        {
            CMessageBox.Show(refusal);
        }
        else
        {
            otherwise();
        }
    }

    private static void AskForName(string title, string question, string hint, Action<string> named) =>
        CSearchMessageBox.Show(GetValue(title), GetValue(question), LongestName, GetValue(hint), (answer, name) =>
        {
            // Any other answer drops the name, and nothing is sent.
            if (answer == CSearchMessageBox.EButtonResult.Ok)
            {
                named(name);
            }
        });
}

/*
 * Lists enemies, allies and alliance requests on three tabs, all read from m_GuildMyData when
 * drawn. The view keeps the tab and the chosen guild, while the slots, built anew by each OnDraw,
 * write the choice back through Chosen. A slot's tab and the type of its request decide which call
 * to GuildRelations its button makes.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.CGuildAllianceData;

namespace Tiv;

/// <summary>The hostile guilds, the allies and the requests for an alliance in a short list, each with a button for what can be done.</summary>
internal sealed class CUIGuildRelationView : CUIGroupWindow
{
    [Widget] private List<Label> m_Captions = [];
    [Widget] private CUIListView m_UIListView = null!;

    public CUIGuildRelationView() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>The guild whose row shows its buttons.</summary>
    public uint Chosen { get; set; }

    /// <summary>
    /// Starts at 1 because the values serve as view ids. OnDraw takes SelectViewID - 1 as the index
    /// into its lists, so their order must match this one.
    /// </summary>
    public enum ETap { EnemyList = 1, AllianceList, RequestList }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CGuildMyData Mine => CNetData.s_Instance.m_GuildMyData;

    public override void Open()
    {
        // Set before base.Open(), so that the enemies are already the selected page when the base
        // class opens the window.
        SelectViewID = (int)ETap.EnemyList;
        base.Open();
        Net.cs_guild_alliance_ask_list_req();
    }

    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        if (viewID == (int)ETap.RequestList && CNetData.s_Instance.IsGuildMaster())
        {
            Net.cs_guild_alliance_ask_list_req();
        }
        // The choice belongs to one tab, so each change of tab drops it.
        Chosen = 0;
    }

    protected override void OnDraw()
    {
        (string Name, int Most, CGuildAllianceData[] Guilds)[] lists =
        [
            ("Text_Guild_Taps_Enemy", Mine.GuildEnemy.Count, Known(Mine.GuildEnemy.Values)),
            ("Text_Guild_Taps_Alliance", Mine.GuildAlliance.Count, Known(Mine.GuildAlliance.Values)),
            ("Text_Guild_Taps_Request", CGameTable.GuildData.Guild_Request_Limit, Known(Mine.ApplyGuildAlliance)),
        ];
        for (int tab = 0; tab < lists.Length; tab++)
        {
            m_Captions[tab].Text = $"{GetValue(lists[tab].Name)}\n{lists[tab].Most}/{lists[tab].Guilds.Length}";
        }
        m_UIListView.ReleaseAllObject();
        // For a tab id outside 1 to 3, ElementAtOrDefault gives a default tuple whose array is
        // null, and the list stays empty.
        foreach (CGuildAllianceData guild in lists.ElementAtOrDefault(SelectViewID - 1).Guilds ?? [])
        {
            m_UIListView.AddObject<CUIGuildRelationSlot>().SetData(guild, (ETap)SelectViewID);
        }
    }

    private static CGuildAllianceData[] Known(IEnumerable<CGuildAllianceData> guilds) =>
        [.. guilds.Where(static guild => guild.m_nGuildUID != 0)];
}

internal sealed class CUIGuildRelationSlot : OtherGuildSlot
{
    [Widget] private UIToggle m_SlotToggle = null!;
    [Widget] private UIButton m_ActionButton = null!;
    [Widget] private Label m_ActionText = null!;
    [Widget] private UIButton m_PeaceButton = null!;
    private CUIGuildRelationView.ETap m_eTap;

    private CUIGuildRelationView List => Node.GetAbove<CUIGuildRelationView>()!;
    private bool IsReceived => m_eTap == CUIGuildRelationView.ETap.RequestList && Guild.RequestType == E_AllianceRequestType.Received;

    public void SetData(CGuildAllianceData guild, CUIGuildRelationView.ETap tab)
    {
        Show(guild);
        m_eTap = tab;
        // IsReceived looks at both the guild and the tab, so Show and m_eTap have to come first.
        m_ActionText.Text = GetValue(IsReceived ? "RegisterButton" : "UnregisterButton");
        bool chosen = List.Chosen == guild.m_nGuildUID;
        m_SlotToggle.SetQuietly(chosen);
        // Called directly, so that the buttons are right for a freshly built row without a tap by
        // the player.
        ShowAction(chosen);
    }

    protected override void OnCreate()
    {
        m_SlotToggle.Changed.Add(on =>
        {
            // Switching off clears the choice only if it is still this guild. If another row has
            // been chosen meanwhile, its id stays.
            List.Chosen = on ? Guild.m_nGuildUID : List.Chosen == Guild.m_nGuildUID ? 0 : List.Chosen;
            ShowAction(on);
        });
        Bind(m_ActionButton, (guild, name) =>
        {
            if (IsReceived)
            {
                GuildRelations.Accept(guild, name);
            }
            else if (m_eTap == CUIGuildRelationView.ETap.AllianceList)
            {
                GuildRelations.ReleaseAlly(guild, name);
            }
            else
            {
                // Only requests that the guild has sent itself get here: received ones and allies
                // are handled above, and on the enemy tab ShowAction hides this button.
                GuildRelations.Withdraw(guild, name);
            }
        });
        Bind(m_PeaceButton, GuildRelations.ReleaseEnemy, fight: true);
    }

    private void ShowAction(bool on)
    {
        // A chosen row shows exactly one button, for peace with an enemy and for the action
        // otherwise; a row that isn't chosen shows neither.
        bool foe = m_eTap == CUIGuildRelationView.ETap.EnemyList;
        (m_PeaceButton.Node.ActiveSelf, m_ActionButton.Node.ActiveSelf) = (on && foe, on && !foe);
    }
}

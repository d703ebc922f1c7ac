using static Tiv.CUIGuild_New.ETap;

namespace Tiv;

/// <summary>The guild window. Its pages depend on whether the player is in a guild, in which position, and on which map.</summary>
[Window(UI_UID.Guild, "UI/GuildWindow_New", Layer.Full, Button = "Btn_Guild",
    Level = 8, Content = [ContentDefine.CONTENT_GUILD], NotIn = Places.Tower)]
internal sealed class CUIGuild_New : CUIGroupWindow
{
    private static readonly ETap[] s_outside = [GuildList, GuildJoinList, GuildCreate];
    private static readonly ETap[] s_inside = [GuildInfo, GuildMemberList];

    /// <summary>Pages that are closed on maps that restrict the menu, such as those of wars.</summary>
    private static readonly ETap[] s_peaceful = [GuildAllianceEnemyList, GuildAuction, GuildDomainTax, GuildReward];

    [Widget] private PropertyComponent m_propOther = null!;
    [Widget] private UIToggle m_RewardTab = null!;
    [Widget] private Node m_Locked = null!;
    private bool _member;

    public enum ETap
    {
        GuildList = 1,
        GuildJoinList,
        GuildCreate,
        GuildInfo,
        GuildMemberList,
        GuildAllianceEnemyList,
        GuildRanking,
        GuildAuction = 9,
        GuildManagement,
        GuildDomainTax,
        GuildReward,
    }

    public static CUIGuild_New? s_Instance { get; private set; }

    /// <summary>True if the map doesn't restrict the menu, so that the guild can do business, such as bidding.</summary>
    public static bool Peace => CMapManager.Rules.Menu == Places.None;

    private static CNetData Data => CNetData.s_Instance;

    public override void Open()
    {
        CNetHandler.s_Instance.cs_guild_alliance_ask_list_req();
        _member = Data.IsGuild();
        OnDraw();
        SelectViewID = (int)(_member ? GuildInfo : GuildList);
        base.Open();
    }

    public override void OpenView(int viewID)
    {
        if (CMapManager.Rules is { IsWar: true, IsCrossWorld: true }
            && (Array.IndexOf(s_peaceful, (ETap)viewID) >= 0 || viewID > (int)GuildManagement))
        {
            return;
        }
        base.OpenView(viewID);
        m_propOther.ACTIVE = viewID is (int)GuildReward or (int)GuildAuction;
        // bids are paid with the player's own diamonds
        m_propOther.SetProperty(viewID == (int)GuildAuction ? EPropertType.DIA : EPropertType.GUILD_FUND);
        CloseItemInfo();
    }

    public override void Close()
    {
        ViewClear();
        base.Close();
        Data.ClearGuildRankData();
        CResManager.s_Instance.ShowGuilds();
        CloseItemInfo();
    }

    /// <summary>Opens the window anew after the player has joined a guild.</summary>
    public void ReOpen()
    {
        if (IsVisible)
        {
            CUIResources.s_Instance.MessageBox.Interrupt(this); // an application that was accepted can't be withdrawn any more
            ViewClear();
            Open();
        }
    }

    public override bool Escape() => CloseItemInfo() || base.Escape();

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (SelectViewID is (int)GuildReward or (int)GuildAuction && CGameTable.ItemData.GetValue(_slot.ItemIndex) is { } item)
        {
            CUIManager.s_Instance.OpenWindow<CUIItemInfoWindow>()?.OpenItemInfoCenter(item, isUseCoverBack: true);
        }
    }

    protected override void UIInitial()
    {
        s_Instance = this;
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.GuildTold, OnNews);
    }

    /// <summary>Shows the tabs that the player can open now. The one for presents is locked until the week's upkeep is paid.</summary>
    protected override void OnDraw()
    {
        bool peace = Peace;
        Array.ForEach(s_outside, tab => SetTabButtonVisible((int)tab, !_member));
        Array.ForEach(s_inside, tab => SetTabButtonVisible((int)tab, _member));
        Array.ForEach(s_peaceful, tab => SetTabButtonVisible((int)tab, _member && peace));
        SetTabButtonVisible((int)GuildManagement, Data.IsGuildMaster());
        bool paid = !_member || Data.m_GuildMyData.m_bIsPaidUpkeepGold;
        (m_RewardTab.WhyOff, m_Locked.ActiveSelf) = (Needs.That(paid, "Guild_Tax_UnPaid_Alarm"), !paid && m_RewardTab.Node.ActiveSelf);
    }

    protected override void OnDestroyed()
    {
        if (s_Instance == this)
        {
            s_Instance = null;
        }
        base.OnDestroyed();
    }

    private static bool CloseItemInfo()
    {
        bool open = CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo);
        if (open)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.ItemInfo);
        }
        return open;
    }

    private void OnNews(CNetHandler.EGuildNews news)
    {
        if (!IsVisible || news is not (CNetHandler.EGuildNews.Membership or CNetHandler.EGuildNews.Members))
        {
            return;
        }
        if (_member && !Data.IsGuild())
        {
            Close();
        }
        else if (_member != Data.IsGuild())
        {
            ReOpen();
        }
        else if (SelectViewID == (int)GuildManagement && !Data.IsGuildMaster())
        {
            OpenView((int)GuildInfo); // the player is no longer the guild master
        }
    }
}

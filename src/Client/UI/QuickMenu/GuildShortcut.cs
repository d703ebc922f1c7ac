namespace Tiv;

/// <summary>Leads to the page of the guild where something waits. Not among the islets, where guilds have other worries.</summary>
internal abstract class GuildShortcut : CUIBase
{
    [Widget] private UIButton m_btn = null!;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;
    protected abstract bool Waits { get; }

    protected override void OnCreate()
    {
        m_btn.Clicked.Add(OnClick);
        this.Hear(Net.GuildTold, _ => Refresh());
        this.Hear(Net.ZoneEntered, Refresh);
        Refresh();
    }

    protected void Refresh() => ACTIVE = Data.IsGuild() && Waits && !CMapManager.IsOccupyWarMap;

    protected abstract void OnClick();
}

/// <summary>The guild's auction runs.</summary>
internal sealed class CUIGuildAuctionButton : GuildShortcut
{
    private bool _runs;

    protected override bool Waits => _runs;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Hear(Net.GuildAuctionRuns, runs =>
        {
            _runs = runs;
            Refresh();
        });
    }

    protected override void OnClick() => CUIManager.s_Instance.OpenGroupWindow(UI_UID.Guild, (int)CUIGuild_New.ETap.GuildAuction);
}

/// <summary>The upkeep is owed, and the player may pay it.</summary>
internal sealed class CUIGuildExpenseButton : GuildShortcut
{
    protected override bool Waits => !Data.m_GuildMyData.m_bIsPaidUpkeepGold && Data.IsGuildMasterSubmaster();

    protected override void OnClick() =>
        CUIManager.s_Instance.OpenGroupWindow(UI_UID.Guild, (int)CUIGuild_New.ETap.GuildInfo)?.GetView<CUIGuildInfoView>((int)CUIGuild_New.ETap.GuildInfo)?.OpenExpense();
}

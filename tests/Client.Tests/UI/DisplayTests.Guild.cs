using static Tiv.CNetData;

namespace Tiv;

/// <summary>Guilds of others.</summary>
public sealed partial class DisplayTests
{
    [Fact]
    public void TheShortListOffersTheOneThingToDo()
    {
        Begin();
        CGuildMyData mine = _data.m_GuildMyData;
        mine.GuildAlliance[0] = new CGuildAllianceData { m_nGuildUID = 7, m_GuildName = "SlowBoat" };
        mine.GuildAlliance[1] = mine.GuildAlliance[2] = new CGuildAllianceData();
        mine.GuildEnemy[0] = new CGuildAllianceData { m_nGuildUID = 8, m_GuildName = "LastPlank" };
        CUIGuildRelationView window = Scenes.Assets!.Get<Template>("UI/GuildWindow/RelationList")!.Create(_display.Node).Get<CUIGuildRelationView>()!;
        window.Open();
        Assert.Contains("LastPlank", Shown(window));
        window.OpenView((int)CUIGuildRelationView.ETap.AllianceList);
        Assert.Contains($"{CLocalization.GetValue("Text_Guild_Taps_Alliance")}\n3/1", Shown(window));
        Assert.DoesNotContain("LastPlank", Shown(window));
        CUIGuildRelationSlot row = window.Node.ActiveBelow<CUIGuildRelationSlot>()[0];
        Assert.Empty(row.Node.ActiveBelow<UIButton>()); // until it is chosen
        row.Node.GetBelow<UIToggle>()!.On = true;
        Assert.Single(row.Node.ActiveBelow<UIButton>());
        Assert.Empty(FreshStateAttribute.Errors);
    }
}

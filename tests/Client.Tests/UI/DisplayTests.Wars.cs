/*
 * Checks how long a fallen character waits and what getting up at once costs, what a battle's
 * result pays, which gates the siege display lists and how prize rounds are named. Each test calls
 * Begin first, which builds the world and fills the shared fields, then writes into the data
 * boards or tables. The outcome is read from WayBack or from the label texts of the window under
 * test.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Falls, revivals and results in wars.</summary>
public sealed partial class DisplayTests
{
    [Theory]
    [InlineData(MT_TOWN, 30, true, false, false)]
    [InlineData(MT_CASTLE_BATTLE, 10, true, true, true)]
    [InlineData(MT_FIELD_BATTLE, 10, true, true, true)]
    [InlineData(MT_MONARCH_WAR, 8, true, false, true)]
    [InlineData(MT_CROSSWORLD_COLOSSEUM, 10, false, false, true)] // the player can't press anything there
    internal void EachWarHasItsWayBack(EMapType map, float total, bool byHand, bool atOnce, bool ends)
    {
        Begin();
        // Falls already on the board lengthen the wait, so the 10 seconds expected for a castle
        // battle hold only for an empty board.
        _data.m_cSiegeWarBoardProperty.Reset();
        _data.m_cDomainBoardProperty.Reset();
        // Of these maps, the town alone keeps the 30 seconds passed in; the others bring their own
        // total.
        WayBack way = WayBack.On(map, wait: 5, total: 30);
        Assert.Equal((total, byHand, atOnce, ends), (way.Total, way.ByHand, way.AtOnce, way.Ends));
    }

    [Fact]
    public void GettingUpAtOnceRunsOutAndFallsTakeLonger()
    {
        Begin();
        CNetData.TeamBattleBoard mine = _data.m_cSiegeWarBoardProperty;
        mine.Reset();
        Assert.Equal((EPropertType.DIA, 5, 3), WayBack.Price(MT_CASTLE_BATTLE));
        mine.m_nImediateRevivalCount = 5; // the number never falls below zero
        Assert.Equal(0, WayBack.Price(MT_CASTLE_BATTLE).Left);
        // Each fall adds 5 seconds to the first 10, up to 35: five give 10 + 5 * 5 = 35, and nine,
        // which would give 55, stay there. The selector sets the board just before it asks.
        Assert.Equal([10f, 15f, 35f, 35f], new[] { 0, 1, 5, 9 }.Select(deaths =>
        {
            mine.Set(0, 0, deaths);
            return WayBack.On(MT_CASTLE_BATTLE, 5, 30).Total;
        }));
    }

    [Theory]
    [InlineData(2, 800, "5,000", "20,000")]
    [InlineData(2, 0, "0", "20,000")] // players without points get nothing
    [InlineData(1, 800, "5,000", "0")]
    public void AResultPaysThoseWhoFoughtAndGuildsThatWon(int winner, uint score, string mine, string guild)
    {
        Begin();
        _data.siegeWarBattleResult.Set(10199, 2, winner, 20_000);
        _data.siegeWarContributeInfoList.Add(new CNetData.SiegeWarContributeInfo
        {
            m_nPlayerUID = (int)CActorMyPlayer.MyUID, m_nTotalScore = score,
        });
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.SiegeResult)!;
        // Amounts are the labels made only of digits and commas, the player's before the guild's.
        // The length check is needed because All is true for an empty text.
        Assert.Equal([mine, guild],
            window.Node.ActiveBelow<Label>()
                .Select(static label => label.Text)
                .Where(static text => text.Length > 0 && text.All(static sign => char.IsDigit(sign) || sign == ',')));
        Assert.Single(window.Node.ActiveBelow<Effect>());
        window.Close();
    }

    [Fact]
    public void WhenAGateFallsTheNextLineIsShown()
    {
        Begin();
        IAssets windows = Scenes.Assets!;
        CGameTable.NpcActionData.With(Row(1, kind: 32, line: 1, place: 1), Row(2, kind: 32, line: 1, place: 2),
            Row(3, kind: 32, line: 2, place: 1), Row(4, kind: 31, line: 0, place: 2), Row(5, kind: 32, line: 2, place: 9));
        // Puts back the source that Begin prepared, so that the siege display opens from it.
        Scenes.Assets = windows;
        for (uint row = 1; row <= 5; row++)
        {
            CEditorNpcAction placed = new Node("Placed").Add<CEditorNpcAction>();
            placed.m_baseProperties.m_nIndex = 100 + row;
            placed.m_npcProperties.m_nDBIndex = row;
            CMapManager.s_Instance.DetailContainer.m_dicNpcAction[100 + row] = placed;
        }
        _me.m_nTeam = 2;
        var castle = (CUISiegeHUD)CUIManager.s_Instance.OpenWindow(UI_UID.SiegeHUD)!;
        string crew = CLocalization.GetValue("Text_siegewarfare_Team2");
        Assert.Equal([crew, "100%", "Thing 1", "Thing 2"], Written());
        castle.UpdateUI(104, 30, 60);
        castle.UpdateUI(103, 0, 60); // the second row can also be taken by another way
        Assert.Equal([crew, "50%", "Thing 3"], Written()); // there is no ninth place
        castle.UpdateUI(101, 0, 60);
        Assert.Equal([crew, "50%", "Thing 3"], Written());
        castle.Close();

        IEnumerable<string> Written() => Shown(castle).Split('|').Where(static text => text.Length > 0);
        static string Row(int index, int kind, int line, int place) =>
            $"{index}|4|{kind}|1|Thing {index}||1|60|0|1|0|0|0|0|1|1|0|0|0|||||2|{line}|{place}";
    }

    /// <summary>The last round was called "Final" in one list, and "Round 3" among the prizes.</summary>
    [Fact]
    public void PrizesOfTheOarCallTheRoundsWhatTheyAreCalled()
    {
        Begin();
        // Round 3 must be named as the final and round 2 as the semifinal, in the order of these
        // entries. They are in place before the event tells the window.
        _data.MonarchWar.m_ListRewardResultData.AddRange(new[] { 3, 3, 2, 2 }
            .Select(static (round, at) =>
                new CNetData.StMonarchWarRewardData { m_nJoinRound = round, m_nGuildID = at + 1, m_Name = "Oxbow" }));
        CUIGroupWindow window = CUIManager.s_Instance.OpenGroupWindow(UI_UID.MonarchWarWindow, (int)CUILeagueWindow.EGroupView.E_Reward)!;
        CNetHandler.s_Instance.MonarchWarRewards.Raise((160, 20261230));
        WorldFixture.Run(0.1f);
        (string final, string before) = (CLocalization.GetValue("Monarch_UI_RoundFinal"),
            CLocalization.GetValue("Monarch_UI_RoundSemiFinal"));
        Assert.Equal([final, final, before, before], Shown(window).Split('|').Where(text => text == final || text == before));
    }
}

namespace Tiv;

/// <summary>Open requests. Each ends in one of three ways, and waiting code is always told.</summary>
public sealed class OpenRequestTests
{
    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>For requests whose answer has another name, the client didn't wait. A second tap sent them again, and their window opened empty.</summary>
    [Fact]
    public void EveryRequestFindsItsAnswerByName()
    {
        Dictionary<int, string> names = typeof(Protocol).GetFields()
            .Where(static field => field.IsLiteral && field.Name.Length > 3 && field.Name[..3] is "CS_" or "SC_")
            .DistinctBy(static field => field.GetRawConstantValue())
            .ToDictionary(static field => (int)field.GetRawConstantValue()!, static field => field.Name);
        HashSet<int> found = [.. names.Keys.Select(OpenRequests.AnswerTo)];
        string[] lost = [.. names
            .Where(name => name.Value.StartsWith("CS_")
                && name.Value.EndsWith("_REQ")
                && OpenRequests.AnswerTo(name.Key) == 0
                && name.Key != Protocol.CS_ZONE_OBJ_LIST_REQ // this request is answered by several lists
                && !found.Contains(name.Key + 1)
                && names.GetValueOrDefault(name.Key + 1) is { } next
                && next.StartsWith("SC_")
                && next.EndsWith("_ACK"))
            .Select(name => $"{name.Value} isn't answered by {names[name.Key + 1]}: their names differ.")];
        Assert.True(lost.Length == 0, string.Join('\n', lost));
    }

    [Theory]
    [InlineData("answer", false)]
    [InlineData("cut off", true)]
    [InlineData("patience", true)]
    [InlineData("line", true)]
    [InlineData("leaving", true)]
    public void AWaitEndsByItself(string end, bool lost)
    {
        using var server = new SilentServer();
        Component window = new Node("Window", null).Add<Listener>();
        bool gaveUp = false;
        var wait = new AnswerWait(window, () => gaveUp = true);
        wait.For(static () => Net.cs_safebox_get_req(7));
        Assert.True(wait.Waits && CLoading.Circle);
        OpenRequest? first = Net.Watch(static () => Net.cs_safebox_get_req(7));
        Assert.Same(first, Net.Watch(static () => Net.cs_safebox_get_req(7))); // a second tap doesn't send the request again
        Assert.NotSame(first, Net.Watch(static () => Net.cs_safebox_get_req(8)));
        switch (end)
        {
            case "answer":
                SilentServer.Answer(Protocol.SC_SAFEBOX_GET_ACK, 0);
                break;
            case "cut off":
                SilentServer.Answer(Protocol.SC_SAFEBOX_GET_ACK);
                break;
            case "patience":
                WorldFixture.Run((float)OpenRequests.Patience.TotalSeconds + 1);
                break;
            case "leaving":
                Net.Close();
                break;
            default:
                Net.CurrConnector!.NetState = CNetHandler.ENetState.Fail;
                break;
        }
        Assert.Equal((false, false, lost), (wait.Waits, CLoading.Circle, gaveUp));
    }

    /// <summary>When "Create" was pressed without a connection, nothing happened, and a message without a visible reason came ten seconds later.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverAsksWithoutALineHearsSoAtOnce(bool inTurn)
    {
        using var server = new SilentServer();
        Net.Close();
        bool gaveUp = false;
        var wait = new AnswerWait(new Node("Window", null).Add<Listener>(), () => gaveUp = true);
        int refusals = CNotice.Refusals;
        if (inTurn)
        {
            wait.Begin();
            Net.cs_user_player_name_check_req("Iseul");
        }
        else
        {
            wait.For(static () => Net.cs_safebox_get_req(7));
        }
        Assert.Equal((false, false, true, refusals + 1), (wait.Waits, CLoading.Circle, gaveUp, CNotice.Refusals));
    }

    /// <summary>After a lost or refused answer, a player with characters saw the page for new players, or the loading screen stayed for ever.</summary>
    [Theory]
    [InlineData(Protocol.SC_USER_PLAYER_LIST_ACK)]
    [InlineData(Protocol.SC_MY_PLAYER_INFO_ACK)]
    [InlineData(Protocol.SC_MY_PLAYER_INFO_ACK, (int)Protocol.ErrorCode.ERR_UNKNOWN)]
    public void NobodyWaitsForEverWhoseStepWasCutOffOrRefused(int answer, params int[] result)
    {
        using var server = new SilentServer();
        (bool listed, bool told) = (false, false);
        Net.CharactersListed.Add(() => listed = true);
        Net.Troubled.Add(_ => told = true);
        Net.Step(answer - 1, () => Net.Send(Net.FreeSendMsg(answer - 1)));
        SilentServer.Answer(answer, result);
        WorldFixture.Run(20);
        Assert.Equal((false, true), (listed, told));
    }

    /// <summary>When a character fell while a question was open, the answer made the closed window wait, and the waiting sign covered the button "Get up".</summary>
    [Fact]
    public void NobodyWaitsForAWindowThatIsGone()
    {
        using var server = new SilentServer();
        Component window = new Node("Window", null).Add<Listener>();
        var wait = new AnswerWait(window);
        wait.Begin();
        EngineObject.Destroy(window.Node);
        WorldFixture.Run(0.1f);
        Assert.False(CLoading.Circle);
        wait.Begin();
        Assert.False(CLoading.Circle || wait.Waits);
    }

    /// <summary>After a refusal, a switch still showed the requested state, for example for automatic salvaging, and further presses weren't sent.</summary>
    [Fact]
    public void WhoeverIsRefusedLearnsWhatHolds()
    {
        using var server = new SilentServer();
        List<int> sent = [];
        CConnector.Sent.Add(sent.Add);
        Net.cs_auto_dissolve_option_change_req(true, false, false, false, false, false, false);
        SilentServer.Answer(Protocol.SC_AUTO_DISSOLVE_OPTION_CHANGE_ACK, (int)Protocol.ErrorCode.ERR_UNKNOWN);
        CConnector.Sent.Remove(sent.Add);
        Assert.Equal([Protocol.CS_AUTO_DISSOLVE_OPTION_CHANGE_REQ, Protocol.CS_AUTO_DISSOLVE_OPTION_REQ], sent);
    }

    [Fact]
    public void AnAnswerFindsWhatWasAsked()
    {
        using var server = new SilentServer();
        List<int> taken = [];
        Net.PetRepickTaken.Add(taken.Add);
        Net.cs_pet_repick_pix_req(3);
        Net.cs_pet_repick_pix_req(5);
        SilentServer.Answer(Protocol.SC_PET_REPICK_PIX_ACK, 1); // the first request is refused
        SilentServer.Answer(Protocol.SC_PET_REPICK_PIX_ACK, 0);
        Assert.Equal([5], taken);
    }

    [Fact]
    public void AnOrbIsTakenOffOnce()
    {
        using var server = new SilentServer();
        OpenRequest? first = Net.Watch(static () => Net.cs_petorb_unequip_ask(1, 2, 3));
        Assert.NotNull(first);
        Assert.Same(first, Net.Watch(static () => Net.cs_petorb_unequip_ask(1, 2, 3)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyAMarketThatStaysSilentIsComplainedAbout(bool lineLost)
    {
        using var server = new SilentServer();
        bool told = false;
        Net.AuctionTimedOut.Add(() => told = true);
        Net.cs_auction_list_req(new AuctionPage(default));
        WorldFixture.Run(1);
        if (lineLost)
        {
            Net.Close();
        }
        WorldFixture.Run(10);
        Assert.Equal(!lineLost, told);
    }

    private sealed class Listener : Component;
}

namespace Tiv.LocalWorld.Game;

/// <summary>Codes that tie an account to somebody who makes things, or to the community.</summary>
internal sealed class LinkRequests(World world) : Requests(world)
{
    private static readonly Dictionary<string, string> s_sponsors = new() { ["IRON-LADLE"] = "Iron Ladle", ["NIGHT-BOAT"] = "Night Boat" };

    public static void Begin(Hero hero)
    {
        if (hero.Account.Sponsor.Length > 0)
        {
            TellSponsor(hero);
        }
    }

    [Request(Protocol.CS_USER_SPONSOR_CODE_SET_REQ)]
    private void Support(Hero hero, CNetMsg msg)
    {
        string code = msg.GetText(Protocol.MAX_SPONSOR_CODE_LEN);
        bool known = msg.IsWhole() && s_sponsors.ContainsKey(code);
        Answer(hero, Protocol.SC_USER_SPONSOR_CODE_SET_ACK, known ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_BJSPONSOR_CODE);
        if (known)
        {
            hero.Account.Sponsor = code;
            TellSponsor(hero);
        }
    }

    /// <summary>Clients only tell the end of it when the empty code comes first.</summary>
    [Request(Protocol.CS_USER_SPONSOR_CLEAR_REQ)]
    private void EndSupport(Hero hero, CNetMsg msg)
    {
        hero.Account.Sponsor = "";
        TellSponsor(hero);
        Answer(hero, Protocol.SC_USER_SPONSOR_CLEAR_ACK, Protocol.ErrorCode.ERR_SUCCESS);
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_REQ)]
    private void Code(Session session, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_USER_FANDOMBOX_CODE_ACK);
        answer.Add(session.Account!.Community, CNetData.MAX_FANDOMBOX_CODE_SIZE);
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_SET_REQ)]
    private void Join(Hero hero, CNetMsg msg)
    {
        hero.Account.Community = msg.GetText(CNetData.MAX_FANDOMBOX_CODE_SIZE);
        var answer = new CNetMsg(Protocol.SC_USER_FANDOMBOX_CODE_SET_ACK);
        answer.Add(0);
        answer.Add(hero.Account.Community, CNetData.MAX_FANDOMBOX_CODE_SIZE);
        hero.Send(answer);
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_CLEAR_REQ)]
    private void Part(Hero hero, CNetMsg msg)
    {
        hero.Account.Community = "";
        Answer(hero, Protocol.SC_USER_FANDOMBOX_CODE_CLEAR_ACK, Protocol.ErrorCode.ERR_SUCCESS);
    }

    private static void TellSponsor(Hero hero)
    {
        var news = new CNetMsg(Protocol.SC_USER_SPONSOR_INFO_ACK);
        news.Add(hero.Account.Sponsor, Protocol.MAX_SPONSOR_CODE_LEN);
        news.Add(s_sponsors.GetValueOrDefault(hero.Account.Sponsor, ""), Protocol.MAX_SPONSOR_NAME_LEN);
        hero.Send(news);
    }
}

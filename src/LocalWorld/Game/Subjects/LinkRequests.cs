/*
 * Keeps two codes on the account, one for a sponsor and one for the community, and reports them to
 * the client. A sponsor code must be in the table here, and TellSponsor sends it together with its
 * name, both after a change and from Begin. The community code is stored as it is sent.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Codes by which an account supports a creator, or is connected to the community.</summary>
internal sealed partial class LinkRequests(World world) : Requests(world)
{
    /// <summary>
    /// Names by code. The lookup is exact, so upper and lower case matter.
    /// </summary>
    private static readonly Dictionary<string, string> s_sponsors = new() { ["IRON-LADLE"] = "Iron Ladle", ["NIGHT-BOAT"] = "Night Boat" };

    public static void Begin(Hero hero)
    {
        if (hero.Account.Sponsor.Length > 0)
        {
            TellSponsor(hero);
        }
    }

    [Request(Protocol.CS_USER_SPONSOR_CODE_SET_REQ)]
    private void Support(Hero hero, [Sent(Protocol.MAX_SPONSOR_CODE_LEN)] string code)
    {
        bool known = s_sponsors.ContainsKey(code);
        // The answer goes out before the sponsor's details. An unknown code leaves an earlier
        // sponsor in place.
        hero.Send(Answers.SC_USER_SPONSOR_CODE_SET_ACK(known ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_BJSPONSOR_CODE));
        if (known)
        {
            hero.Account.Sponsor = code;
            TellSponsor(hero);
        }
    }

    /// <summary>Ends the support. Clients only show that if the empty code is sent before the answer.</summary>
    [Request(Protocol.CS_USER_SPONSOR_CLEAR_REQ)]
    private void EndSupport(Hero hero)
    {
        // TellSponsor reads the account, so the change has to come first.
        hero.Account.Sponsor = "";
        TellSponsor(hero);
        hero.Send(Answers.SC_USER_SPONSOR_CLEAR_ACK(Protocol.ErrorCode.ERR_SUCCESS));
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_REQ)]
    private void Code(Session session)
    {
        // Reads the account directly from the session, which must therefore have logged in.
        session.Send(Answers.SC_USER_FANDOMBOX_CODE_ACK(session.Account!.Community));
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_SET_REQ)]
    private void Join(Hero hero, [Sent(CNetData.MAX_FANDOMBOX_CODE_SIZE)] string code)
    {
        hero.Account.Community = code;
        hero.Send(Answers.SC_USER_FANDOMBOX_CODE_SET_ACK(0, hero.Account.Community));
    }

    [Request(Protocol.CS_USER_FANDOMBOX_CODE_CLEAR_REQ)]
    private void Part(Hero hero)
    {
        hero.Account.Community = "";
        hero.Send(Answers.SC_USER_FANDOMBOX_CODE_CLEAR_ACK(Protocol.ErrorCode.ERR_SUCCESS));
    }

    private static void TellSponsor(Hero hero)
    {
        // The fallback lets a stored code that isn't in the table be sent without an exception.
        hero.Send(Answers.SC_USER_SPONSOR_INFO_ACK(hero.Account.Sponsor, s_sponsors.GetValueOrDefault(hero.Account.Sponsor, "")));
    }
}

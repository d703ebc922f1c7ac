namespace Tiv.LocalWorld.Game;

/// <summary>Requests about the account, and settings that clients report.</summary>
internal sealed partial class AccountRequests(World world) : Requests(world)
{
    /// <summary>Answers that no diamonds are waiting to be collected.</summary>
    [Request(Protocol.CS_USER_WITHDRAW_CASH_REQ)]
    private void WithdrawnDiamonds(Session session)
    {
        session.Send(Answers.SC_USER_WITHDRAW_CASH_ACK(0, 0, 0));
    }

    /// <summary>Receives the player's settings. Only the glow of the weapon matters, because others see it.</summary>
    [Request(Protocol.CS_USER_SET_GAME_OPTION_REQ)]
    private void Set(Session session, uint unused, bool push, bool nightPush, bool hidesName, bool glows)
    {
        if (session.Hero is { } hero && hero.Glows != glows)
        {
            hero.Glows = glows;
            ThingRequests.Show(hero);
        }
    }

    /// <summary>The screen's size isn't needed here.</summary>
    [Request(Protocol.CS_USER_RESOLUTION_CHECK_NOTI)]
    private void Told(Session session) { }

    /// <summary>Begins the deletion of the account. It can be cancelled for a while. Members of guilds have to leave them first.</summary>
    [Request(Protocol.CS_USER_DROP_REQUEST_REQ)]
    private void Drop(Session session)
    {
        Account account = session.Account!;
        Protocol.ErrorCode result = account.Characters
            .Select(World.Get<CharacterRequests>().MayGo)
            .FirstOrDefault(static answer => answer != Protocol.ErrorCode.ERR_SUCCESS);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            account.Leaving = ServerClock.Now;
            World.Accounts.Save();
        }
        Answer(session, Answers.SC_USER_DROP_REQUEST_ACK, result);
    }

    /// <summary>Cancels the deletion.</summary>
    [Request(Protocol.CS_USER_DROP_CANCEL_REQ)]
    private void Keep(Session session)
    {
        World.Faults.Leaving = 0;
        session.Account!.Leaving = 0;
        World.Accounts.Save();
        Answer(session, Answers.SC_USER_DROP_CANCEL_ACK, Protocol.ErrorCode.ERR_SUCCESS);
    }

    /// <summary>There are no coupon codes, so each one is refused.</summary>
    [Request(Protocol.CS_COUPON_USE_REQ)]
    private void Coupon(Session session) => Answer(session, Answers.SC_COUPON_USE_ACK, Protocol.ErrorCode.ERR_COUPON_EXIST);

    /// <summary>Accepts an application for a meeting without storing any personal data.</summary>
    [Request(Protocol.CS_USER_MEETING_APPLICATION_REQ)]
    private void Meeting(Session session) => Answer(session, Answers.SC_USER_MEETING_APPLICATION_ACK, Protocol.ErrorCode.ERR_SUCCESS);

    private static void Answer(Session session, Func<Protocol.ErrorCode, CNetMsg> say, Protocol.ErrorCode result)
    {
        session.Send(say(result));
    }
}

namespace Tiv.LocalWorld.Game;

/// <summary>What clients ask and tell of their account on the way into the world.</summary>
internal sealed class AccountRequests(World world) : Requests(world)
{
    /// <summary>Nobody has diamonds waiting.</summary>
    [Request(Protocol.CS_USER_WITHDRAW_CASH_REQ)]
    private void WithdrawnDiamonds(Session session)
    {
        session.Send(Answers.SC_USER_WITHDRAW_CASH_ACK(0, 0, 0));
    }

    /// <summary>Of the settings only one is seen by others: whether the weapon glows.</summary>
    [Request(Protocol.CS_USER_SET_GAME_OPTION_REQ)]
    private void Set(Session session, uint unused, bool push, bool nightPush, bool nameHide, bool soulFX)
    {
        bool[] settings = [push, nightPush, nameHide, soulFX];
        if (session.Hero is { } hero && hero.Glows != settings[^1])
        {
            hero.Glows = settings[^1];
            ThingRequests.Show(hero);
        }
    }

    /// <summary>Displays make no difference here.</summary>
    [Request(Protocol.CS_USER_RESOLUTION_CHECK_NOTI)]
    private void Told(Session session) { }

    /// <summary>It can still be kept for a while. Whom a guild holds has to leave it first, as with a single character.</summary>
    [Request(Protocol.CS_USER_DROP_REQUEST_REQ)]
    private void Drop(Session session)
    {
        Account account = session.Account!;
        Protocol.ErrorCode result = account.Characters.Select(World.Get<CharacterRequests>().MayGo).FirstOrDefault(static answer => answer != Protocol.ErrorCode.ERR_SUCCESS);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            account.Leaving = ServerClock.Now;
            World.Accounts.Save();
        }
        Answer(session, Answers.SC_USER_DROP_REQUEST_ACK, result);
    }

    /// <summary>It stays after all.</summary>
    [Request(Protocol.CS_USER_DROP_CANCEL_REQ)]
    private void Keep(Session session)
    {
        World.Faults.Leaving = 0;
        session.Account!.Leaving = 0;
        World.Accounts.Save();
        Answer(session, Answers.SC_USER_DROP_CANCEL_ACK, Protocol.ErrorCode.ERR_SUCCESS);
    }

    /// <summary>No codes were ever printed.</summary>
    [Request(Protocol.CS_COUPON_USE_REQ)]
    private void Coupon(Session session) => Answer(session, Answers.SC_COUPON_USE_ACK, Protocol.ErrorCode.ERR_COUPON_EXIST);

    /// <summary>Names and numbers of people are neither kept nor written down.</summary>
    [Request(Protocol.CS_USER_MEETING_APPLICATION_REQ)]
    private void Meeting(Session session) => Answer(session, Answers.SC_USER_MEETING_APPLICATION_ACK, Protocol.ErrorCode.ERR_SUCCESS);

    private static void Answer(Session session, Func<Protocol.ErrorCode, CNetMsg> say, Protocol.ErrorCode result)
    {
        session.Send(say(result));
    }
}

/*
 * Takes a connection from the version check to an account, and out of the world again. Login ties
 * the session to an account and gives that account a new random number, which LoginAgain later
 * demands instead of a sign-in. Queue puts sessions into a simulated waiting line that Tick counts
 * down, and LeaveWorld is the common way out for logout and the return to the characters.
 * World.Faults can override the results of the check and of Login, the leaving time and the length
 * of the queue.
 */
using System.Security.Cryptography;

namespace Tiv.LocalWorld.Game;

/// <summary>The way into the world: connection check, login, and the queue.</summary>
internal sealed partial class LoginRequests(World world) : Requests(world)
{
    /// <summary>
    /// Seconds that each queued session still has to wait. Entries go when the time is up or when
    /// the session leaves.
    /// </summary>
    private readonly Dictionary<Session, double> _waiting = [];

    public override void Tick(double seconds)
    {
        // Goes through a copy, because the loop changes and removes entries.
        foreach ((Session session, double left) in _waiting.ToArray())
        {
            double next = left - seconds;
            _waiting[session] = next;
            // Reports a place only when the rounded-up number drops. From 4.1 to 3.9 seconds it
            // falls from 5 to 4 and is sent, while from 4.9 to 4.5 nothing is. The last message is
            // always 0.
            if (Math.Ceiling(next) < Math.Ceiling(left) || next <= 0)
            {
                SendPlace(session, (int)Math.Ceiling(Math.Max(0, next)));
            }
            if (next <= 0)
            {
                _waiting.Remove(session);
            }
        }
    }

    public override void Leave(Session session) => _waiting.Remove(session);

    [Request(Protocol.CS_CONNECTION_CHECK_ACK, Anyone = true)]
    private void Check(Session session, float version, uint unused, ulong unused2)
    {
        // The cipher begins before the answer is sent, so this order is part of the exchange with
        // the client.
        session.BeginCipher();
        session.Send(Answers.SC_CONNECTION_CHECK_OK_ACK((Protocol.ErrorCode)(World.Faults.CheckResult != 0 ? World.Faults.CheckResult
            : version == Protocol.PROTOCOL_VERSION ? 0 : (int)Protocol.ErrorCode.ERR_MIS_PROTOCOL_VER), World.ServerUID));
    }

    [Request(Protocol.CS_USER_SESSION_LOGIN_FIRST_REQ, Anyone = true)]
    [Request(Protocol.CS_USER_SESSION_LOGIN_PREE_REQ, Anyone = true)]
    private void Login(Session session, CNetMsg msg)
    {
        // Text and number must be read in this order, as each read moves on through the message.
        string user = msg.GetText(CNetData.MAX_ACCOUNT_SIZE);
        int number = msg.GetInt();
        // A set fault comes first. Otherwise an empty user name is refused even if the options
        // allow any session.
        Protocol.ErrorCode result = World.Faults.LoginResult != 0 ? (Protocol.ErrorCode)World.Faults.LoginResult
            : user.Length > 0 && (World.Options.AnySession || World.SignIns.Fits(user, number)) ? 0
            : Protocol.ErrorCode.ERR_MIS_PW;
        CNetMsg answer = Answers.SC_USER_SESSION_LOGIN_FIRST_ACK(result);
        if (result is Protocol.ErrorCode.ERR_SUCCESS or Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN)
        {
            // Accounts whose time for leaving is over go before the lookup, so that Find can't
            // return one of them.
            World.Accounts.Accounts.RemoveAll(static known => known.HasLeft(ServerClock.Now));
            Account account = World.Accounts.Find(user, World.Begin);
            // Starts at 1, because LoginAgain refuses 0. The new number also makes that of an
            // earlier login useless.
            account.Session = RandomNumberGenerator.GetInt32(1, int.MaxValue);
            // the older client will try to sign in again, and is told why it can't
            World.Sessions.FindAll(other => other.Account == account).ForEach(static other => other.Close());
            // Set only after the other sessions of the account are closed; a new session that
            // already had the account would be closed with them.
            session.Account = account;
            // A fault of 2 pretends that the player asked to leave two days ago. Any time other
            // than 0 also sets the flag in the answer.
            long leaving = World.Faults.Leaving > 0
                ? ServerClock.Now - World.Faults.Leaving * (long)GameTimer.TIME_ONE_DAY_SECOND
                : account.Leaving;
            answer = Answers.SC_USER_SESSION_LOGIN_FIRST_ACK(result, user, account.Session,
                account.LastPlayer, ServerClock.Now, false, (byte)(leaving != 0 ? 1 : 0), leaving);
        }
        answer.MsgID = msg.MsgID + 1; // both requests are answered in the same way; the answer's number follows that of the request
        session.Send(answer);
    }

    /// <summary>Accepts every phone number and code, because no messages are sent.</summary>
    [Request(Protocol.CS_USER_PLAYER_AUTH_REQ)]
    private void SendCode(Session session, [Sent(CNetData.MAX_TEL_LENGTH)] string phone)
    {
        session.Send(Answers.SC_USER_PLAYER_AUTH_ACK(0, phone));
    }

    [Request(Protocol.CS_USER_PLAYER_AUTH_CONFIRM_REQ)]
    private void ConfirmPhone(Session session)
    {
        session.Send(Answers.SC_USER_PLAYER_AUTH_CONFIRM_ACK(0));
    }

    /// <summary>Signs a player in again after a lost connection, with the number from the first login.</summary>
    [Request(Protocol.CS_USER_SESSION_LOGIN_REQ, Anyone = true)]
    private void LoginAgain(Session session, [Sent(CNetData.MAX_ACCOUNT_SIZE)] string user, int number)
    {
        Account? account = World.Accounts.Accounts.Find(known => known.User == user);
        // The number has to be the one from the latest Login, so a client that was replaced by a
        // newer login is told of the duplicate.
        Protocol.ErrorCode result = account == null ? Protocol.ErrorCode.ERR_NO_ACCOUNT
            : account.Session != number || number == 0 ? Protocol.ErrorCode.ERR_DUPL_LOGIN : Protocol.ErrorCode.ERR_SUCCESS;
        account = result == Protocol.ErrorCode.ERR_SUCCESS ? account : null;
        CNetMsg answer = Answers.SC_USER_SESSION_LOGIN_ACK(result);
        if (account != null)
        {
            session.Account = account;
            // Takes up the character that was played last, or null if the account has none with
            // that number.
            session.Character = account.Characters.Find(character => character.Uid == account.LastPlayer);
            answer = Answers.SC_USER_SESSION_LOGIN_ACK(result, user, number, ServerClock.Now);
        }
        session.Send(answer);
        if (account != null)
        {
            session.Send(Answers.SC_SVR_DATA_ALL_LOADED_ACK(0));
        }
    }

    [Request(Protocol.CS_CONTENT_BLOCK_LIST_REQ, Anyone = true)]
    private void Contents(Session session)
    {
        session.Send(Answers.SC_CONTENT_BLOCK_LIST_ACK([]));
    }

    [Request(Protocol.CS_USER_WATING_USER_CNT_REQ)]
    private void Queue(Session session)
    {
        // The place also serves as the waiting time: with 5, the session waits five seconds and
        // moves up one place a second. With 0 it gets its answer at once and isn't queued.
        int place = World.Faults.Queue;
        SendPlace(session, place);
        if (place > 0)
        {
            _waiting[session] = place;
        }
    }

    [Request(Protocol.CS_USER_LOGOUT_REQ, Anyone = true)]
    private void Logout(Session session) => LeaveWorld(session, Answers.SC_USER_LOGOUT_ACK(0));

    /// <summary>Leads the player back to the choice of characters.</summary>
    [Request(Protocol.CS_USER_GOTO_LOGINSVR_REQ)]
    private void ToCharacters(Session session) => LeaveWorld(session, Answers.SC_USER_GOTO_LOGINSVR_ACK(0));

    /// <summary>
    /// The hero is removed from the field before the answer goes out. A session without one, such
    /// as at the choice of characters, still gets its answer.
    /// </summary>
    public void LeaveWorld(Session session, CNetMsg answer)
    {
        // after a lost connection, the character is still in the world
        if ((session.Hero ?? World.Get<Field>().Heroes.FirstOrDefault(hero => hero.Account == session.Account)) is { } hero)
        {
            World.Get<Field>().Forget(hero);
        }
        session.Send(answer);
    }

    private static void SendPlace(Session session, int place)
    {
        session.Send(Answers.SC_USER_WATING_USER_CNT_ACK(new CNetData.CStandByServerConnectData
        {
            nUserUID = (int)(session.Account?.Uid ?? 0), nWaitUserCnt = place, nMyWatingSeq = place, lNowTime = ServerClock.Now,
        }));
    }
}

using System.Security.Cryptography;

namespace Tiv.LocalWorld.Game;

/// <summary>From the connection check to the waiting queue.</summary>
internal sealed class LoginRequests(World world) : Requests(world)
{
    private readonly Dictionary<Session, double> _waiting = [];

    public override void Tick(double seconds)
    {
        foreach ((Session session, double left) in _waiting.ToArray())
        {
            double next = left - seconds;
            _waiting[session] = next;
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
    private void Check(Session session, CNetMsg msg)
    {
        float version = msg.GetFloat();
        session.BeginCipher();
        var answer = new CNetMsg(Protocol.SC_CONNECTION_CHECK_OK_ACK);
        answer.Add(World.Faults.CheckResult != 0 ? World.Faults.CheckResult
            : version == Protocol.PROTOCOL_VERSION ? 0 : (int)Protocol.ErrorCode.ERR_MIS_PROTOCOL_VER);
        answer.Add(World.ServerUID);
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_SESSION_LOGIN_FIRST_REQ, Anyone = true)]
    [Request(Protocol.CS_USER_SESSION_LOGIN_PREE_REQ, Anyone = true)]
    private void Login(Session session, CNetMsg msg)
    {
        string user = msg.GetText(CNetData.MAX_ACCOUNT_SIZE);
        int number = msg.GetInt();
        int result = World.Faults.LoginResult != 0 ? World.Faults.LoginResult
            : user.Length > 0 && (World.Options.AnySession || World.SignIns.Fits(user, number)) ? 0
            : (int)Protocol.ErrorCode.ERR_MIS_PW;
        var answer = new CNetMsg(msg.MsgID + 1);
        answer.Add(result);
        if (result is 0 or (int)Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN)
        {
            World.Accounts.Accounts.RemoveAll(static known => known.HasLeft(ServerClock.Now));
            Account account = World.Accounts.Find(user, World.Begin);
            account.Session = RandomNumberGenerator.GetInt32(1, int.MaxValue);
            World.Sessions.FindAll(other => other.Account == account).ForEach(static other => other.Close()); // that one will ask again, and be told
            session.Account = account;
            answer.Add(user, CNetData.MAX_ACCOUNT_SIZE);
            answer.Add(account.Session);
            answer.Add(account.LastPlayer);
            answer.Add(ServerClock.Now);
            answer.Add(false);
            long leaving = World.Faults.Leaving > 0 ? ServerClock.Now - World.Faults.Leaving * (long)GameTimer.TIME_ONE_DAY_SECOND : account.Leaving;
            answer.Add((byte)(leaving != 0 ? 1 : 0));
            answer.Add(leaving);
        }
        session.Send(answer);
    }

    /// <summary>No phone rings here: every number and every code will do.</summary>
    [Request(Protocol.CS_USER_PLAYER_AUTH_REQ)]
    private void SendCode(Session session, CNetMsg msg)
    {
        string phone = msg.GetText(CNetData.MAX_TEL_LENGTH);
        var answer = new CNetMsg(Protocol.SC_USER_PLAYER_AUTH_ACK);
        answer.Add(0);
        answer.Add(phone, CNetData.MAX_TEL_LENGTH);
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_PLAYER_AUTH_CONFIRM_REQ)]
    private void ConfirmPhone(Session session, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_USER_PLAYER_AUTH_CONFIRM_ACK);
        answer.Add(0);
        session.Send(answer);
    }

    /// <summary>After a lost connection: the same identity, and the world as it was.</summary>
    [Request(Protocol.CS_USER_SESSION_LOGIN_REQ, Anyone = true)]
    private void LoginAgain(Session session, CNetMsg msg)
    {
        string user = msg.GetText(CNetData.MAX_ACCOUNT_SIZE);
        int number = msg.GetInt();
        Account? account = World.Accounts.Accounts.Find(known => known.User == user);
        Protocol.ErrorCode result = account == null ? Protocol.ErrorCode.ERR_NO_ACCOUNT
            : account.Session != number || number == 0 ? Protocol.ErrorCode.ERR_DUPL_LOGIN : Protocol.ErrorCode.ERR_SUCCESS;
        account = result == Protocol.ErrorCode.ERR_SUCCESS ? account : null;
        var answer = new CNetMsg(Protocol.SC_USER_SESSION_LOGIN_ACK);
        answer.Add((int)result);
        if (account != null)
        {
            session.Account = account;
            session.Character = account.Characters.Find(character => character.Uid == account.LastPlayer);
            answer.Add(user, CNetData.MAX_ACCOUNT_SIZE);
            answer.Add(number);
            answer.Add(ServerClock.Now);
        }
        session.Send(answer);
        if (account != null)
        {
            var loaded = new CNetMsg(Protocol.SC_SVR_DATA_ALL_LOADED_ACK);
            loaded.Add(0);
            session.Send(loaded);
        }
    }

    [Request(Protocol.CS_CONTENT_BLOCK_LIST_REQ, Anyone = true)]
    private void Contents(Session session, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_CONTENT_BLOCK_LIST_ACK);
        answer.Add(0);
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_WATING_USER_CNT_REQ)]
    private void Queue(Session session, CNetMsg msg)
    {
        int place = World.Faults.Queue;
        SendPlace(session, place);
        if (place > 0)
        {
            _waiting[session] = place;
        }
    }

    [Request(Protocol.CS_USER_LOGOUT_REQ, Anyone = true)]
    private void Logout(Session session, CNetMsg msg) => LeaveWorld(session, Protocol.SC_USER_LOGOUT_ACK);

    /// <summary>Back to the choice of a character.</summary>
    [Request(Protocol.CS_USER_GOTO_LOGINSVR_REQ)]
    private void ToCharacters(Session session, CNetMsg msg) => LeaveWorld(session, Protocol.SC_USER_GOTO_LOGINSVR_ACK);

    public void LeaveWorld(Session session, int answerId)
    {
        if ((session.Hero ?? World.Get<Field>().Heroes.FirstOrDefault(hero => hero.Account == session.Account)) is { } hero) // after a lost line it waits for its player
        {
            World.Get<Field>().Forget(hero);
        }
        var answer = new CNetMsg(answerId);
        answer.Add(0);
        session.Send(answer);
    }

    private static void SendPlace(Session session, int place)
    {
        var msg = new CNetMsg(Protocol.SC_USER_WATING_USER_CNT_ACK);
        msg.Add((int)(session.Account?.Uid ?? 0));
        msg.Add(place);
        msg.Add(place);
        msg.Add(ServerClock.Now);
        msg.Add(0L);
        for (int i = 0; i < 6; i++)
        {
            msg.Add(0);
        }
        session.Send(msg);
    }
}

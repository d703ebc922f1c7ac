/*
 * Drives the client's network singleton against a game server in the same process and checks what
 * the client reports when logging in, losing the line, being refused or receiving garbage. Tests
 * usually begin with Login, change the world through Faults or an action given to Post, then wait
 * in Until for the client to show the effect. Problems the client reports collect in _troubles, so
 * an empty list or a single entry is part of what is checked. The handlers that carry a login
 * forward are attached on the first use of _net.
 */
using System.Net;
using System.Net.Sockets;
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>A client without a window, connected to the local world over a real socket.</summary>
public sealed class ConnectionTests : IDisposable
{
    private readonly TestWorld _stage = new();
    private readonly GameServer _server;
    private readonly List<NetTrouble> _troubles = [];
    private CNetHandler? _made;

    /// <summary>
    /// Port 0 lets the system pick a free port, so tests read the actual number from _server.Port.
    /// </summary>
    public ConnectionTests() => _server = new GameServer(_world, 0);

    private World _world => _stage.World;
    private CNetHandler _net => _made ??= Make();

    /// <summary>
    /// Runs once per test object, because _made keeps the result. The handlers form a chain:
    /// Connect leads to ReadyForLogin, which sends the login, and a Waiting report with sequence 0
    /// asks for the player list. Other sequence numbers are passed over until a later report brings
    /// 0.
    /// </summary>
    private CNetHandler Make()
    {
        CNetHandler net = CNetHandler.s_Instance;
        net.Troubled.Add(_troubles.Add);
        net.ReadyForLogin.Add(() => net.cs_user_session_login_first_req("player", 5));
        net.Waiting.Add(place =>
        {
            if (place.nMyWatingSeq == 0)
            {
                net.cs_user_player_list_req();
            }
        });
        return net;
    }

    /// <summary>
    /// The server goes first because it was built on the world that the stage holds.
    /// </summary>
    public void Dispose()
    {
        _server.Dispose();
        _stage.Dispose();
    }

    /// <summary>A device in sleep mode: its clock goes on while the game stands still.</summary>
    private sealed class SleepyDevice : SteppedTime
    {
        public SleepyDevice() : base(FreshStateAttribute.Noon) { }

        public TimeSpan Slept { get; set; }
        /// <summary>
        /// Slept is added to the stepped time, so setting it makes the wall clock jump without a
        /// step of the loop. A negative value sets the clock back.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Slept;
    }

    private void Until(Func<bool> holds) => Visit.Until(_stage, holds, "an answer");

    private void Login()
    {
        // True doesn't mean that the line is up: Connect also returns true for a port where nobody
        // accepts. The login has succeeded once the player list is there.
        Assert.True(_net.Connect(new CServerAddress.ServerAddr("127.0.0.1", _server.Port)));
        Until(() => _net.NetData.PlayerListReceived);
    }

    [Fact]
    public void AnAccountLogsInAndMakesACharacter()
    {
        _world.Faults.Queue = 1;
        Login();
        Assert.Equal((CNetHandler.ENetState.Login, 5), (_net.NetState, _net.NetData.m_nOpenSlotCount));
        // Null means no answer yet, which keeps it apart from 0, the result for a name that may be
        // used.
        Protocol.ErrorCode? name = null;
        CharacterAnswer made = default;
        _net.NameChecked.Add(result => name = result);
        _net.CharacterCreated.Add(answer => made = answer);
        _net.cs_user_player_name_check_req("윤슬");
        Until(() => name == 0);
        _net.cs_user_player_create_req("윤슬", 3, 1);
        Until(() => made.PlayerUID != 0);
        CNetData.CPlayerLoginData entry = Assert.Single(_net.NetData.m_MyPlayerList);
        Assert.Equal(("윤슬", (byte)3, 4u), (entry.m_strPlayerName, entry.m_bClass, entry.m_nMapID));
        _net.cs_user_player_name_check_req("윤슬");
        Until(() => name == Protocol.ErrorCode.ERR_EXIST_PLAYERNAME);
        Assert.Empty(_troubles);
    }

    [Fact]
    public void ACharacterWithARefusedNameGetsANewOne()
    {
        Login();
        CharacterAnswer made = default;
        string free = "";
        _net.CharacterCreated.Add(answer => made = answer);
        _net.NewNameChecked.Add(name => free = name);
        _net.cs_user_player_create_req("Leek", 2, 21);
        Until(() => made.PlayerUID != 0);
        // Set after the creation, so "Leek" is accepted first and refused later. The client learns
        // of it from a newly requested list, where the alter flag is 1; it falls back to 0 after
        // the renaming.
        _world.Faults.NamesRefused = true;
        _net.cs_user_player_list_req();
        Until(() => _net.NetData.PlayerListReceived);
        Assert.Equal(1, _net.NetData.FIndMyPlayerByUID(made.PlayerUID)!.m_byNickNameAlterFlag);
        _net.cs_user_player_name_change_check_req("Chive");
        Until(() => free == "Chive");
        _net.cs_user_player_name_change_req(made.PlayerUID, free);
        Until(() => _net.NetData.FIndMyPlayerByUID(made.PlayerUID)!.m_strPlayerName == "Chive");
        Assert.Equal(0, Assert.Single(_net.NetData.m_MyPlayerList).m_byNickNameAlterFlag);
    }

    [Fact]
    public void ALostConnectionComesBackWithTheSameIdentity()
    {
        Login();
        string account = _net.m_SessionAccount;
        _world.Post(() => _world.Sessions[0].Close());
        // The drop has to be seen first. Without this wait, the next condition would still hold
        // from the old connection and the test would pass before anything was lost.
        Until(() => _net.Disconnected.Value);
        Until(() => !_net.Disconnected.Value && _net.IsLogin);
        Assert.Equal((account, CNetHandler.ENetState.Login), (_net.m_SessionAccount, _net.NetState));
        Assert.Empty(_troubles);
    }

    [Fact]
    public void ALineThatFellSilentIsNoticedAfterFifteenSecondsAndWhatWasSaidToItIsTold()
    {
        Login();
        _net.cs_chat_noti((byte)CUIChatting.EChatType.CT_DEFAULT, 2, "Is anybody there?");
        FreshStateAttribute.Loop.Step(10); // time passes in the client only
        // 10 + 4 = 14 seconds of silence leave the line up; the single second below makes 15 and
        // ends it.
        FreshStateAttribute.Loop.Step(4);
        Assert.False(_net.Disconnected.Value);
        FreshStateAttribute.Loop.Step(1);
        Assert.True(_net.Disconnected.Value);
        Assert.Single(_net.NetData.m_Chat_Default);
        Until(() => !_net.Disconnected.Value && _net.IsLogin);
    }

    /// <summary>The player's local world is still there when a laptop is opened after hours, or when the clock was set back.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(-9)]
    public void AfterASleepTheWorldIsMetAnew(int hours)
    {
        var clock = new SleepyDevice();
        GameTimer.Device = clock;
        Login();
        clock.Slept = TimeSpan.FromHours(hours);
        // One step of 0.02 seconds is enough here, far from the fifteen seconds of a silent line,
        // because the jump of the wall clock itself gives the sleep away.
        FreshStateAttribute.Loop.Step(0.02f);
        Assert.True(_net.Disconnected.Value);
        Until(() => !_net.Disconnected.Value && _net.IsLogin);
    }

    [Fact]
    public void ASecondTapBeforeTheAnswerIsNotSent()
    {
        Login();
        int answers = 0;
        string free = "";
        _net.CharacterCreated.Add(_ => answers++);
        _net.NewNameChecked.Add(name => free = name);
        _net.cs_user_player_create_req("Leek", 2, 21);
        // Dropped, because the same request is still waiting for its answer. The one after the
        // first answer is sent again.
        _net.cs_user_player_create_req("Leek", 2, 21);
        Until(() => answers == 1);
        _net.cs_user_player_create_req("Leek", 2, 21);
        // A different request passes while a creation is pending. Its answer follows those to
        // earlier requests, so once "Chive" arrives, a wrongly sent second tap would have been
        // counted too, giving 3 instead of 2.
        _net.cs_user_player_name_change_check_req("Chive");
        Until(() => free == "Chive");
        Assert.Equal(2, answers);
    }

    [Fact]
    public void ALoginElsewhereEndsThisOne()
    {
        Login();
        string user = _net.m_SessionAccount;
        _world.Post(() =>
        {
            // The changed session number is what sets this apart from an ordinary loss, after
            // which the client logs in again. It is raised before the close and in the same
            // action, so the client can't return in between under the old number.
            _world.Accounts.Find(user).Session++;
            _world.Sessions[0].Close();
        });
        Until(() => _troubles.Count > 0);
        Assert.Equal(ENetTrouble.DuplicateLogin, Assert.Single(_troubles).Kind);
    }

    [Fact]
    public void TheBankTellsWhatReallyMoved()
    {
        CGameTable.Localization.With("Text_Bank_deposit_Add|in {0}", "Text_Bank_withdraw_Add|out {0}");
        Login();
        List<string> lines = [];
        _net.NetData.ChatAdded.Add(line => lines.Add(line.m_strFilterMsg));
        // The balance starts at 1000. A deposit answer carries the new total, so 3500 is told as
        // 3500 - 1000 = 2500. Result 8 leaves balance and chat alone. The withdrawals tell the
        // amount less the 20 beside it: 500 - 20 = 480, while 10 - 20 stops at 0. The last answer
        // sets the balance to 2990.
        Answer(Protocol.SC_USER_BANK_INFO_ACK, 1000L, 0, 0, 0L);
        Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK, 0, 3500L, 1, 0, 0L);
        Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK, 8, 9999L, 1, 0, 0L); // refused
        Answer(Protocol.SC_USER_BANK_WITHDRAW_ACK, 0, 500L, 20L, 3000L, 1, 1, 0L);
        Answer(Protocol.SC_USER_BANK_WITHDRAW_ACK, 0, 10L, 20L, 2990L, 1, 2, 0L);
        Until(() => lines.Count == 3);
        Assert.Equal(["in 2,500", "out 480", "out 0"], lines);
        Assert.Equal(2990, _net.NetData.m_BankData.m_lCurrentDeposit);
    }

    [Fact]
    public void OnlyAnAskedForChangeOfTheSponsorIsTold()
    {
        Login();
        BJSupportHelper sponsor = BJSupportHelper.s_Instance;
        int changes = 0;
        sponsor.m_OnBJInfoChanged.Add(() => changes++);
        _net.cs_user_sponsor_code_set_req("reed");
        // This empty answer must not raise a change. If it did, the wait for one change would end
        // with the wrong sponsor or miss the count of 1.
        SendSponsor("", "");
        SendSponsor("reed", "Marrow");
        Until(() => changes == 1);
        Assert.Equal((new BJSupportHelper.SBJInfo("Marrow", "reed"), false), (sponsor.BJInfo, sponsor.m_isSendRequest));
        Answer(Protocol.SC_USER_SPONSOR_CLEAR_ACK, 0);
        Until(() => changes == 2);
        Assert.Equal("", sponsor.BJInfo.Code);

        void SendSponsor(string code, string name)
        {
            var msg = new CNetMsg(Protocol.SC_USER_SPONSOR_INFO_ACK);
            // The message has the code before the name, while SBJInfo takes the name first.
            msg.Add(code, Protocol.MAX_SPONSOR_CODE_LEN);
            msg.Add(name, Protocol.MAX_SPONSOR_NAME_LEN);
            _world.Post(() => _world.Sessions[0].Send(msg));
        }
    }

    /// <summary>
    /// The type of an argument decides its width on the wire: a long takes 8 bytes, an int 4. Write
    /// 0L where the client reads 8 bytes, or the fields after it shift. Types other than long and
    /// int throw at the cast, since a boxed value unboxes just to its own type.
    /// </summary>
    private void Answer(int id, params object[] fields)
    {
        var msg = new CNetMsg(id);
        foreach (object field in fields)
        {
            if (field is long wide)
            {
                msg.Add(wide);
            }
            else
            {
                msg.Add((int)field);
            }
        }
        _world.Post(() => _world.Sessions[0].Send(msg));
    }

    [Fact]
    public void AfterFiveFailuresThePlayerMayDecideAndTheLineStillComesBackByItself()
    {
        Login();
        // The server has to be gone before the session closes, or the client could reconnect at
        // the first attempt and never give up.
        _server.Dispose();
        _world.Post(() => _world.Sessions[0].Close());
        Until(() => _troubles.Count > 0);
        Assert.Equal(ENetTrouble.GaveUp, Assert.Single(_troubles).Kind);
        Assert.True(_net.IsLogined);
        // Takes over the old port, since the client goes on trying the address it knows. Nothing
        // calls Connect again, and the count of troubles must stay at one.
        using var again = new GameServer(_world, _server.Port);
        Until(() => !_net.Disconnected.Value && _net.IsLogin);
        Assert.Single(_troubles);
    }

    [Fact]
    public void ASessionThatIsLeftWhileTheLineIsBrokenDoesNotComeBack()
    {
        Login();
        _world.Post(() => _world.Sessions[0].Close());
        Until(() => _net.Disconnected.Value);
        // Leaves while the client is between two connections, so the Login below has to work from
        // a fresh Connect and not from the interrupted session.
        _net.SignOut();
        Login();
    }

    /// <summary>The connection stayed open, and "Start" did nothing any more.</summary>
    [Theory]
    [InlineData(Protocol.CS_USER_DROP_CANCEL_REQ)]
    [InlineData(Protocol.CS_USER_DORMANT_AGREE_REQ)]
    public void AfterARefusalThatEndsTheSignInTheNextOneBegins(int request)
    {
        Login();
        _world.Faults.Refuse = request;
        // Goes through Step, which keeps the request as one awaiting an answer, so that the
        // refusal finds something to end. The body is empty, as the world refuses by id.
        _net.Step(request, () => _net.Send(_net.FreeSendMsg(request)));
        Until(() => !_net.IsConnected);
        Login();
    }

    /// <summary>In some answers, other fields come before the result. The local world's test refusals were read as successes there.</summary>
    [Fact]
    public void ARefusalIsReadAsOneWhereverItsCodeStands()
    {
        Login();
        _world.Faults.Refuse = Protocol.CS_TITLE_EQUIP_REQ;
        // The counter runs on, so the refusal shows as a rise above this earlier value.
        int refusals = CNotice.Refusals;
        _net.Send(_net.FreeSendMsg(Protocol.CS_TITLE_EQUIP_REQ));
        Until(() => CNotice.Refusals > refusals);
    }

    [Fact]
    public void AStepThatNobodyAnswersIsGivenUpWithAWord()
    {
        Login();
        // The action sends nothing, so no answer can come and the wait has to run out.
        _net.Step(-1, static () => { });
        Until(() => _troubles.Count > 0);
        Assert.Equal(ENetTrouble.Disconnected, Assert.Single(_troubles).Kind);
    }

    [Theory]
    [InlineData("silent", ENetTrouble.Unreachable)]
    [InlineData("hang up", ENetTrouble.Unreachable)]
    [InlineData("nobody", ENetTrouble.Unreachable)]
    [InlineData("version", ENetTrouble.NewVersion)]
    [InlineData("refused", ENetTrouble.Refused)]
    public void EveryFailureBeforeTheLoginSaysWhy(string fault, object trouble)
    {
        _world.Faults.Silent = fault == "silent";
        _world.Faults.HangUp = fault == "hang up";
        // Result 9 must be reported as NewVersion and 11 as Refused; 0 lets the check pass, so the
        // other faults decide.
        _world.Faults.CheckResult = fault switch { "version" => 9, "refused" => 11, _ => 0 };
        using var deaf = new Socket(SocketType.Stream, ProtocolType.Tcp); // uses the port without accepting connections
        deaf.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        int port = fault == "nobody" ? ((IPEndPoint)deaf.LocalEndPoint!).Port : _server.Port;
        Assert.True(_net.Connect(new CServerAddress.ServerAddr("127.0.0.1", port)));
        Until(() => _troubles.Count > 0);
        Assert.Equal((ENetTrouble)trouble, Assert.Single(_troubles).Kind);
        Assert.Null(_net.CurrConnector?.GetMessage());
        // The report can come before the client has finished closing, so the state is awaited
        // rather than asserted.
        Until(() => _net.NetState == CNetHandler.ENetState.NotConnected);
    }

    /// <summary>Broken packets, as a faulty or hostile server could send them, through the real receiving code.</summary>
    [Fact]
    public async Task NonsenseFromTheServerNeitherCrashesNorHangs()
    {
        var random = new Random(20261222);
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        int port = ((IPEndPoint)listener.LocalEndpoint).Port;
        int[] known = [4, 200, 202, 300, 606, 610, 1005, 1007, 1011, 1017, 1031, 1041, 123456, -5];
        for (int round = 0; round < 60; round++)
        {
            Assert.True(_net.Connect(new CServerAddress.ServerAddr("127.0.0.1", port)));
            using Socket server = await listener.AcceptSocketAsync(TestContext.Current.CancellationToken);
            for (int i = 0; i < 40; i++)
            {
                // 7 bytes are the least that hold the 3-byte header and a 4-byte id. The first
                // packet of a round may reach 8192 bytes, later ones 199.
                byte[] packet = new byte[random.Next(7, i == 0 ? 8193 : 200)];
                random.NextBytes(packet);
                // About one packet in thirty lies about its length. Values above 65535 wrap in the
                // two bytes below: 65546 is written as 10.
                int length = random.Next(30) == 0 ? random.Next(0, 70000) : packet.Length;
                packet[0] = (byte)length;
                packet[1] = (byte)(length >> 8);
                // About a quarter are marked as encrypted though their bytes aren't, so the client
                // deciphers them into other noise, id included.
                packet[2] = (byte)(random.Next(4) == 0 ? 1 : 0);
                BitConverter.TryWriteBytes(packet.AsSpan(3), known[random.Next(known.Length)]);
                try
                {
                    server.Send(packet);
                }
                catch (SocketException)
                {
                    break; // the client has closed the connection, as it should
                }
            }
            server.Close();
            while (_net.CurrConnector is { TryOn: true })
            {
                FreshStateAttribute.Loop.Step(0.001f); // a short step, because such a server doesn't report what is on its way
            }
            // Drops what is left of this connection, so the next round's Connect starts afresh.
            _net.Clear();
        }
        Assert.DoesNotContain(FreshStateAttribute.TakeErrors(), error => error.Contains("Exception", StringComparison.Ordinal));
        Login(); // a normal login still works
    }
}

using R3;

namespace Tiv;

/// <summary>
/// Restores a lost connection: a second after each failure there is another attempt. After several failures the player is asked
/// whether to go on waiting.
/// </summary>
internal sealed partial class CNetHandler
{
    private const int MostFailures = 5;
    private static readonly TimeSpan s_answerLimit = TimeSpan.FromMinutes(5);

    private readonly CompositeDisposable m_ConnectionDisposables = [];
    [Lasts(Life.Session)] private bool _willRetry;
    [Lasts(Life.Session)] private bool m_bTryReconnect;
    [Lasts(Life.Session)] private int _failures;
    [Lasts(Life.Session)] private bool _missed;

    /// <summary>Questions without an answer: the line was lost before it came, or was down when they were asked.</summary>
    [Lasts(Life.Map)] private readonly List<OpenRequest> _unanswered = [];

    /// <summary>True while a lost connection is being restored.</summary>
    [Lasts(Life.Session)] public ReactiveProperty<bool> Disconnected { get; } = new();

    /// <summary>Raised after a lost connection and on a new day. Windows then ask again for lists that only they keep, as these may have changed.</summary>
    public Signal NewsMissed { get; } = new();

    private void WatchStates()
    {
        m_NetStateProperty.Subscribe(this, static (state, self) => self.OnNetState(state)).EndWith(this);
        m_NextNetStateProperty.Subscribe(this, static (state, self) => self.OnNextNetState(state)).EndWith(this);
    }

    private void OnNetState(ENetState state)
    {
        if (!IsLoginedCheck)
        {
            return;
        }
        switch (state)
        {
            case ENetState.NotConnected: // closed on purpose, so no answers will come
                CancelCalls(EndLogin);
                LoseRequests(comesBack: false);
                break;
            case ENetState.Connecting:
                _willRetry = false;
                break;
            case ENetState.Login:
                CancelCalls(EndLogin);
                ResetReconnection();
                break;
            case ENetState.Fail:
                CancelCalls(EndLogin);
                DropNext();
                LoseRequests(comesBack: IsLogined);
                if (IsLogined)
                {
                    Disconnected.Value = _missed = true;
                    QueueNotice("Curr Server Connector Fail", FAIL_CURRENT);
                    TellLostWords();
                    TryLater();
                }
                else
                {
                    Troubled.Raise(new NetTrouble(ENetTrouble.Unreachable));
                }
                break;
        }
    }

    private void OnNextNetState(ENetState state)
    {
        if (state == ENetState.Fail && IsLogined)
        {
            DropNext();
            QueueNotice("Next Server Connector Fail", FAIL_NEXT);
        }
    }

    private void DropNext()
    {
        m_NextConnector?.Close();
        m_NextConnector = null;
    }

    private void ResetReconnection()
    {
        _willRetry = false;
        m_bTryReconnect = false;
        _failures = 0;
        m_ConnectionDisposables.Clear();
        Disconnected.Value = false;
    }

    private void TryLater()
    {
        if (!_willRetry)
        {
            _willRetry = true;
            CallAfter(1, TryAgain);
        }
    }

    private void TryAgain()
    {
        if (!_willRetry || IsConnected || !IsLogined)
        {
            return;
        }
        if (CSceneLoadManager.s_blLoading)
        {
            CallAfter(1, TryAgain); // nothing else would try again
            return;
        }
        m_bTryReconnect = true;
        if (++_failures != MostFailures)
        {
            return;
        }
        Troubled.Raise(new NetTrouble(ENetTrouble.GaveUp));
        m_ConnectionDisposables.Add(Observable.Timer(s_answerLimit).Subscribe(this, static (_, self) =>
        {
            self.Clear();
            self.Troubled.Raise(new NetTrouble(ENetTrouble.WaitedTooLong));
        }));
    }

    /// <summary>The player wants to keep waiting; after further failures they are asked again.</summary>
    public void KeepTrying()
    {
        m_ConnectionDisposables.Clear();
        _failures = 0;
    }

    /// <summary>Asks for everything again after a lost connection, as changes in between weren't received.</summary>
    private void AskForMissed()
    {
        if (_missed)
        {
            _missed = false;
            CMapManager.LearnAnew();
        }
    }

    /// <summary>Raises <see cref="NewsMissed"/>. Without a line nobody could ask; in that case it is raised once the line is back.</summary>
    public void TellMissedNews()
    {
        if (IsConnected)
        {
            NewsMissed.Raise();
            _unanswered.Clear();
        }
    }

    /// <summary>Asks again what a page asked as it opened, if no answer came. Otherwise the page would go on saying that there is nothing.</summary>
    /// <param name="opened">The frame in which the page opened.</param>
    public void AskAgain(int opened)
    {
        foreach (OpenRequest question in _unanswered.FindAll(question => question.Frame - opened is 0 or 1))
        {
            CNetMsg msg = FreeSendMsg(question.Id);
            question.Write(msg);
            Ask(msg, question.About);
        }
    }

    /// <summary>Connects to the same server again; messages that still wait to be sent are kept.</summary>
    public void Reconnect() => CurrConnector?.ReconnectDirect();
}

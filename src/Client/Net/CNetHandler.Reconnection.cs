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

    /// <summary>True while a lost connection is being restored.</summary>
    [Lasts(Life.Session)] public ReactiveProperty<bool> Disconnected { get; } = new();

    /// <summary>
    /// Raised after a lost connection and on a new day, with the frame since which everything is being asked for again. Windows
    /// then ask again for what only they keep.
    /// </summary>
    public Signal<int> NewsMissed { get; } = new();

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
    /// <param name="since">The frame in which the game began to ask for everything again.</param>
    public void TellMissedNews(int since)
    {
        if (IsConnected)
        {
            NewsMissed.Raise(since);
        }
    }

    public void AskAgain(OpenRequest question)
    {
        CNetMsg msg = FreeSendMsg(question.Id);
        question.Write(msg);
        Ask(msg, question.About);
    }

    /// <summary>Connects to the same server again; messages that still wait to be sent are kept.</summary>
    public void Reconnect() => CurrConnector?.ReconnectDirect();
}

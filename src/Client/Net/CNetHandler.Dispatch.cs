/*
 * Drives the connection from the fixed step: received messages are taken one by one and passed to
 * the method that reads them. Read matches each message to its open request and step before that
 * method runs, and settles the request afterwards. Time limits are checked after reading, so an
 * answer read in this step still counts.
 */
namespace Tiv;

internal sealed partial class CNetHandler
{
    /// <summary>How many messages are read in each fixed step. The others wait in their order.</summary>
    [Lasts(Life.Program)] public static int ParsingLoopCount { get; set; } = 50;

    private static readonly AnswerTable s_answers = new(next: false);
    private static readonly AnswerTable s_nextAnswers = new(next: true);
    /// <summary>
    /// Message numbers already reported as unread, so that a frequent one doesn't fill the log.
    /// </summary>
    private readonly HashSet<int> _unknown = [];

    protected override void OnFixedStep()
    {
        if (m_bTryReconnect)
        {
            m_bTryReconnect = false;
            Reconnect();
            return;
        }
        for (int i = 0; i < ParsingLoopCount && Parsing(); i++)
        {
        }
        WatchRequests();
        WatchLine();
        WatchStep();
    }

    /// <summary>Reads one message; those of the second connection come first. False if there is none.</summary>
    public bool Parsing()
    {
        if (m_NextConnector?.GetMessage() is { } next)
        {
            Read(s_nextAnswers, next);
            return true;
        }
        if (CurrConnector?.GetMessage() is not { } msg)
        {
            return false;
        }
        Read(s_answers, msg);
        return true;
    }

    /// <summary>
    /// The message returns to the pool at the end even after an error, so no reader may keep it.
    /// </summary>
    private void Read(AnswerTable answers, CNetMsg msg)
    {
        int id = msg.MsgID;
        _answered = _requests.Take(id);
        (int, Action)? step = _step;
        EndStep(id);
        try
        {
            if (!answers.Run(this, msg, CGameManager.s_blInGameStart) && _unknown.Add(id))
            {
                Logger.Info($"Nothing reads {Protocol.Name(id)}.");
            }
        }
        catch (CutOff)
        {
            Logger.Warning($"{Protocol.Name(id)} ended early, so it says nothing.");
            // Reopens the step that EndStep closed, unless the reader has already begun another.
            _step ??= step;
            if (_answered != null)
            {
                GiveUp(_answered);
                // Keeps the finally block from also ending the request that was just given up.
                _answered = null;
            }
        }
        catch (Exception error)
        {
            Logger.Exception(error, Protocol.Name(id));
        }
        finally
        {
            Redraw.IsQuiet = false;
            if (_answered is { IsAlone: true } deal)
            {
                Owe(deal);
                CallAfter(UntilAllCame, SettleAlone);
            }
            _answered?.End();
            _answered = null;
            RestoreRecvMsg(msg);
        }
    }
}

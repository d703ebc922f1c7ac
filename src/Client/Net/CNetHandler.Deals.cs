namespace Tiv;

/// <summary>
/// Whatever may take something ends with its answer or with the line, and never with "Try again": nobody knows whether it was
/// paid until everything is learned anew. Then the player hears what went and what came.
/// </summary>
internal sealed partial class CNetHandler
{
    /// <summary>What the character owned before the first deal whose answer was lost.</summary>
    private Belongings? _unsettled;

    /// <summary>The player was waiting for it.</summary>
    private bool _unsettledAwaited;

    private void WatchRequests()
    {
        if (_requests.TakeOverdue() is { } late)
        {
            Logger.Info($"Nobody answers request {late.Id}.");
            GiveUp(late);
        }
    }

    /// <summary>No answer comes, or none that says anything.</summary>
    private void GiveUp(OpenRequest request)
    {
        if (request.Had != null && CurrConnector is { IsConnected: true } line)
        {
            _requests.Return(request);
            Abandon(line);
            return;
        }
        if (request.Covers)
        {
            CNotice.Show(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgNoAnswer));
        }
        request.End(lost: true);
    }

    /// <param name="comesBack">The next line belongs to the same character.</param>
    private void LoseRequests(bool comesBack)
    {
        foreach (OpenRequest lost in _requests.TakeAll())
        {
            if (comesBack && lost is { Had: not null, IsUnderWay: true })
            {
                _unsettled ??= lost.Had;
                _unsettledAwaited |= lost.Covers;
            }
            lost.End(lost: true);
        }
    }

    /// <summary>Everything is known again.</summary>
    public void Settle()
    {
        if (_unsettled is not { } before)
        {
            return;
        }
        Belongings now = Belongings.Now();
        (string gone, string came, bool awaited) = (before.Without(now), now.Without(before), _unsettledAwaited);
        (_unsettled, _unsettledAwaited) = (null, false);
        string text = CLocalization.GetValue(gone.Length + came.Length > 0 ? "Deal_Settled" : "Deal_Nothing")
            + (gone.Length > 0 ? $"\n{CLocalization.Format("Deal_Gone", gone)}" : "") + (came.Length > 0 ? $"\n{CLocalization.Format("Deal_Came", came)}" : "");
        if (awaited)
        {
            TellInBox(text);
        }
        else if (gone.Length + came.Length > 0)
        {
            ChattingHelper.SystemChat(text.Replace('\n', ' '));
        }
    }
}

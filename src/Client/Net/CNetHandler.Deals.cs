namespace Tiv;

/// <summary>
/// Whatever may take something ends with its answer or with the line, and never with "Try again": nobody knows whether it was
/// paid until everything is learned anew. What no window has shown by then is told: what went, and what came.
/// </summary>
internal sealed partial class CNetHandler
{
    /// <summary>Things may follow the answer that speaks of them.</summary>
    private const float UntilAllCame = 1;

    /// <summary>What the character owned before the first deal of which nobody has told the end.</summary>
    private Belongings? _unsettled;

    /// <summary>The player was waiting for it.</summary>
    private bool _unsettledAwaited;

    /// <summary>The line has taken its answer along: nobody knows the end until everything is learned anew.</summary>
    private bool _unsettledLost;

    /// <summary>The line has taken along the answer that a window waited for: what was chosen for it may have been paid already, and is chosen no more.</summary>
    public Signal ChoiceLost { get; } = new();

    /// <summary>Something may have been paid, and nobody has told yet how it ended.</summary>
    public bool IsUnsettled => _unsettled != null;

    /// <summary>The last such request on its way, if it is no mere question.</summary>
    public OpenRequest? FindDeal(int request) => _requests.FindDeal(request);

    private void WatchRequests()
    {
        if (_requests.TakeOverdue() is { } late)
        {
            Logger.Info($"Nobody answers {Protocol.Name(late.Id)}.");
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
            TellNoAnswer();
        }
        request.End(lost: true);
    }

    /// <summary>The question stays here that something was held for.</summary>
    private void GiveUpHeld()
    {
        foreach (OpenRequest held in _requests.TakeHeld())
        {
            GiveUp(held);
        }
    }

    public static void TellNoAnswer() => CNotice.Refuse(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgNoAnswer));

    /// <param name="comesBack">The next line belongs to the same character.</param>
    private void LoseRequests(bool comesBack)
    {
        OpenRequest[] all = _requests.TakeAll();
        bool chosen = comesBack && Array.Exists(all, static lost => lost.WasAwaited) && Array.Exists(all, static lost => lost is { IsUnderWay: true, Had: not null });
        _unsettledAwaited |= chosen && Array.Exists(all, static lost => lost is { Id: 0, IsUnderWay: true, WasAwaited: true }); // it was one of several in turn
        foreach (OpenRequest lost in all)
        {
            if (comesBack && lost is { IsUnderWay: true, Had: not null })
            {
                _unsettledLost = true;
                Owe(lost);
            }
            lost.End(lost: true);
        }
        if (chosen)
        {
            ChoiceLost.Raise();
        }
    }

    /// <summary>A window has closed. What was asked there, and covered it, has nobody left who would show the outcome.</summary>
    public void LeaveAlone()
    {
        if (_answered == null)
        {
            _requests.LeaveAlone(before: Clock.Frame);
        }
    }

    private void Owe(OpenRequest deal)
    {
        _unsettled ??= deal.Had;
        _unsettledAwaited |= deal is { Had: not null, WasAwaited: true };
    }

    private void SettleAlone()
    {
        if (!_unsettledLost)
        {
            Settle();
        }
    }

    /// <summary>Everything is known.</summary>
    public void Settle()
    {
        if (_unsettled is not { } before || _missed)
        {
            return; // nothing to tell, or the line is down again
        }
        Belongings now = Belongings.Now();
        (string gone, string came, bool awaited) = (before.GoneIn(now), now.NewSince(before), _unsettledAwaited);
        bool lost = _unsettledLost;
        (_unsettled, _unsettledAwaited, _unsettledLost) = (null, false, false);
        string[] lines =
        [
            lost ? CLocalization.GetValue("Deal_Lost") : "",
            gone.Length > 0 ? CLocalization.Format("Deal_Gone", gone) : "",
            came.Length > 0 ? CLocalization.Format("Deal_Came", came) : "",
            lost && gone.Length + came.Length == 0 ? CLocalization.GetValue("Deal_Nothing") : "",
        ];
        string text = string.Join('\n', lines.Where(static line => line.Length > 0));
        if (awaited && text.Length > 0)
        {
            TellInBox(text);
        }
        else if (gone.Length + came.Length > 0)
        {
            ChattingHelper.SystemChat(text.Replace('\n', ' '));
        }
    }
}

namespace Tiv;

/// <summary>
/// Deals: requests that may cost the player something. If an answer is lost, the game compares the player's belongings before and
/// after, and tells what has changed.
/// </summary>
internal sealed partial class CNetHandler
{
    /// <summary>In seconds. Items may arrive after the answer that announces them.</summary>
    private const float UntilAllCame = 1;

    /// <summary>What the character owned before the first deal with an unknown result; null if there is none.</summary>
    private Belongings? _unsettled;

    /// <summary>True if the player was waiting for the result.</summary>
    private bool _unsettledAwaited;

    /// <summary>The name of the button whose result is unknown.</summary>
    private string _unsettledPress = "";

    /// <summary>True if the answer was lost with the connection. The result is unknown until everything has been asked for again.</summary>
    private bool _unsettledLost;

    /// <summary>Raised when the answer that a window waited for is lost. Windows then clear the player's choice, as it may already have been paid for.</summary>
    public Signal ChoiceLost { get; } = new();

    /// <summary>True while there is a deal with an unknown result.</summary>
    public bool IsUnsettled => _unsettled != null;

    /// <summary>The last deal with this number that waits for its answer; null if there is none.</summary>
    public OpenRequest? FindDeal(int request) => _requests.FindDeal(request);

    private void WatchRequests()
    {
        if (_requests.TakeOverdue() is { } late)
        {
            Logger.Info($"Nobody answers {Protocol.Name(late.Id)}.");
            GiveUp(late);
        }
    }

    /// <summary>Gives up waiting for an answer. If it was a deal, the connection is replaced, so that everything is asked for again.</summary>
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

    /// <summary>Gives up requests in several steps whose next step couldn't be sent.</summary>
    private void GiveUpHeld()
    {
        foreach (OpenRequest held in _requests.TakeHeld())
        {
            GiveUp(held);
        }
    }

    public static void TellNoAnswer() => CNotice.Refuse(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgNoAnswer));

    /// <param name="comesBack">True if the same character will be connected again.</param>
    private void LoseRequests(bool comesBack)
    {
        OpenRequest[] all = _requests.TakeAll();
        bool chosen = comesBack && Array.Exists(all, static lost => lost.WasAwaited)
            && Array.Exists(all, static lost => lost is { IsUnderWay: true, Had: not null });
        // number 0 stands for several requests in turn
        _unsettledAwaited |= chosen && Array.Exists(all, static lost => lost is { Id: 0, IsUnderWay: true, WasAwaited: true });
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

    /// <summary>Called when a window has closed. The results of its requests can no longer be shown there.</summary>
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
        if (deal is { Had: not null, WasAwaited: true })
        {
            (_unsettledAwaited, _unsettledPress) = (true, deal.Pressed);
        }
    }

    private void SettleAlone()
    {
        if (!_unsettledLost)
        {
            Settle();
        }
    }

    /// <summary>Called when everything is up to date: tells the player how the open deals have ended.</summary>
    public void Settle()
    {
        if (_unsettled is not { } before || _missed)
        {
            return; // there is nothing to tell, or the connection is lost again
        }
        Belongings now = Belongings.Now();
        string gone = before.GoneIn(now);
        string came = now.NewSince(before);
        bool awaited = _unsettledAwaited;
        bool lost = _unsettledLost;
        string pressed = _unsettledPress;
        _unsettled = null;
        _unsettledAwaited = false;
        _unsettledLost = false;
        _unsettledPress = "";
        string[] lines =
        [
            !lost ? ""
                : pressed.Length == 0 ? CLocalization.GetValue("Deal_Lost")
                : CLocalization.Format("Deal_LostAfter", pressed),
            gone.Length > 0 ? CLocalization.Format("Deal_Gone", gone) : "",
            came.Length > 0 ? CLocalization.Format("Deal_Came", came) : "",
            lost && gone.Length + came.Length == 0 ? CLocalization.GetValue("Deal_Now") : "",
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

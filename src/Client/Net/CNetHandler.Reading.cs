namespace Tiv;

/// <summary>What the readers of answers have in common.</summary>
internal sealed partial class CNetHandler
{
    private const int LastPage = 1;

    /// <summary>Lists of which the last page hasn't come.</summary>
    private readonly HashSet<object> _openLists = [];

    /// <summary>Where a message is read by hand. Behind a refusal nothing else has to come.</summary>
    private Protocol.ErrorCode ReadResult(CNetMsg msg)
    {
        var result = (Protocol.ErrorCode)msg.GetInt();
        msg.MayEnd |= result != 0;
        return Told(result);
    }

    /// <summary>Tells a refusal and gives the result to whoever waits for it.</summary>
    private Protocol.ErrorCode Told(Protocol.ErrorCode result)
    {
        TellFailure(result);
        return result;
    }

    /// <param name="words">What this refusal says here; null for what it says everywhere.</param>
    private bool TellFailure(Protocol.ErrorCode result, string? words = null)
    {
        if (words != null)
        {
            CNotice.Refuse(words);
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        return result != 0;
    }

    /// <summary>Appends a page; the one after a last page begins the list anew, so that two quick requests don't double it. True with the last one.</summary>
    private bool TakePage<T>(List<T> list, List<T> part, int page)
    {
        if (_openLists.Add(list))
        {
            list.Clear();
        }
        list.AddRange(part);
        if (page == LastPage)
        {
            _openLists.Remove(list);
            return true;
        }
        KeepAsked();
        return false;
    }
}

namespace Tiv;

/// <summary>Methods shared by the readers of answers.</summary>
internal sealed partial class CNetHandler
{
    private const int LastPage = 1;

    /// <summary>Lists whose last page hasn't arrived yet.</summary>
    private readonly HashSet<object> _openLists = [];

    /// <summary>Reads the result of a message that is read by hand. After a refusal the other fields may be missing.</summary>
    private Protocol.ErrorCode ReadResult(CNetMsg msg)
    {
        var result = (Protocol.ErrorCode)msg.GetInt();
        msg.MayEnd |= result != 0;
        return Told(result);
    }

    /// <summary>Shows a refusal to the player. Returns the result, for the caller to pass on.</summary>
    private Protocol.ErrorCode Told(Protocol.ErrorCode result)
    {
        TellFailure(result);
        return result;
    }

    /// <param name="words">The text for this refusal; null for its usual text.</param>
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

    /// <summary>Adds a page to a list; true for the last page. The next page after that empties the list, so that two quick requests don't double it.</summary>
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

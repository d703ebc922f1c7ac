namespace Tiv;

/// <summary>What the readers of answers have in common.</summary>
internal sealed partial class CNetHandler
{
    private const int LastPage = 1;

    /// <summary>Lists of which the last page hasn't come.</summary>
    private readonly HashSet<int> _openLists = [];

    /// <summary>Whoever has words of their own for a refusal. Behind one nothing else has to come.</summary>
    private static int ReadCode(CNetMsg msg)
    {
        int result = msg.GetInt();
        msg.MayEnd |= result != 0;
        return result;
    }

    /// <summary>Tells a refusal and gives the result to whoever waits for it.</summary>
    private int ReadResult(CNetMsg msg)
    {
        int result = ReadCode(msg);
        if (result != 0)
        {
            ServerErrorCode(result);
        }
        return result;
    }

    private bool TellFailure(CNetMsg msg) => ReadResult(msg) != 0;

    private bool TellFailure(Protocol.ErrorCode result, string? words = null) => TellFailure((int)result, words);

    /// <param name="words">What this refusal says here; null for what it says everywhere.</param>
    private bool TellFailure(int result, string? words = null)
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

    /// <summary>The result stands behind another number.</summary>
    private bool TellSecond(CNetMsg msg)
    {
        msg.GetInt();
        return TellFailure(msg);
    }

    private static List<uint> ReadIndices(CNetMsg msg)
    {
        List<uint> indices = [];
        for (int left = msg.GetCount(entrySize: 4); left > 0; left--)
        {
            indices.Add(msg.GetUint());
        }
        return indices;
    }

    /// <summary>Appends a page; the one after a last page begins the list anew, so that two quick requests don't double it.</summary>
    private void ReadPage<T>(CNetMsg msg, List<T> list, bool last) where T : IWireRecord, new() => ReadPage(msg, list, last, msg.GetInt());

    private void ReadPage<T>(CNetMsg msg, List<T> list, bool last, int count) where T : IWireRecord, new()
    {
        if (_openLists.Add(msg.MsgID))
        {
            list.Clear();
        }
        msg.GetRecords(count, list);
        if (last)
        {
            _openLists.Remove(msg.MsgID);
        }
        else
        {
            KeepAsked();
        }
    }
}

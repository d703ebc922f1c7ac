namespace Tiv;

/// <summary>What the readers of answers have in common.</summary>
internal sealed partial class CNetHandler
{
    private const int LastPage = 1;

    /// <summary>Lists of which the last page hasn't come.</summary>
    private readonly HashSet<int> _openLists = [];

    /// <summary>Reads a result and tells it unless it is 0; the system flag makes it a toast. An answer that is cut off is no success.</summary>
    private bool TellFailure(CNetMsg msg, bool system = false)
    {
        if (msg.Left < sizeof(int))
        {
            return true;
        }
        int result = msg.GetInt();
        if (result != 0)
        {
            ServerErrorCode(result, msg.MsgID, system);
        }
        return result != 0;
    }

    /// <summary>The result stands behind another number.</summary>
    private bool TellSecond(CNetMsg msg)
    {
        msg.GetInt();
        return TellFailure(msg);
    }

    /// <summary>Tells a failure and gives the result to whoever waits for it.</summary>
    private int ReadResult(CNetMsg msg)
    {
        int result = msg.GetInt();
        if (result != 0)
        {
            ServerErrorCode(result, msg.MsgID, bSystem: false);
        }
        return result;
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

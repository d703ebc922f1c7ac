using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv;

/// <summary>
/// A part of messages that can read and write its fields. It is usually generated from <see cref="SentAttribute"/>, and written by
/// hand where fields are skipped or calculated.
/// </summary>
internal interface IWireRecord
{
    void Fields(Wire wire);
}

/// <summary>Reads the fields of a record from a message or writes them into it.</summary>
internal readonly struct Wire(CNetMsg msg, bool reads)
{
    public bool Reads => reads;

    /// <summary>True if the message has more fields to read.</summary>
    public bool HasMore => msg.Left > 0;

    /// <summary>True if the message has that many more numbers.</summary>
    public bool Has<T>(int count = 1) where T : unmanaged => msg.Left >= count * Unsafe.SizeOf<T>();

    /// <summary>A number or an enumeration, in the width of its type.</summary>
    public void Field<T>(ref T value) where T : unmanaged
    {
        if (reads)
        {
            value = msg.Take<T>();
        }
        else
        {
            msg.Put(value);
        }
    }

    public void Field(ref bool value)
    {
        if (reads)
        {
            value = msg.GetBool();
        }
        else
        {
            msg.Add(value);
        }
    }

    /// <summary>An enumeration in fewer bytes than its type has.</summary>
    public void Narrow<T>(ref T value, int width) where T : struct, Enum
    {
        int number = Unsafe.As<T, int>(ref value);
        Narrow(ref number, width);
        value = Unsafe.As<int, T>(ref number);
    }

    private void Narrow(ref int value, int width)
    {
        if (reads)
        {
            value = width == 1 ? msg.Take<byte>() : msg.Take<ushort>();
        }
        else if (width == 1)
        {
            msg.Put((byte)value);
        }
        else
        {
            msg.Put((ushort)value);
        }
    }

    /// <summary>A result. After a refusal the other fields may be missing.</summary>
    public void Field(ref Protocol.ErrorCode value)
    {
        Field<Protocol.ErrorCode>(ref value);
        msg.MayEnd |= reads && value != Protocol.ErrorCode.ERR_SUCCESS;
    }

    public void Text(ref string value, uint width)
    {
        if (reads)
        {
            value = msg.GetText(width);
        }
        else
        {
            msg.Add(value, width);
        }
    }

    public void Fields<T>(T[] values) where T : unmanaged
    {
        for (int i = 0; i < values.Length; i++)
        {
            Field(ref values[i]);
        }
    }

    public void Fields(bool[] values)
    {
        for (int i = 0; i < values.Length; i++)
        {
            Field(ref values[i]);
        }
    }

    public void Record<T>(T record) where T : class, IWireRecord => record.Fields(this);
    public void Record<T>(ref T record) where T : struct, IWireRecord => record.Fields(this);

    /// <summary>A fixed number of entries.</summary>
    public void Records<T>(T[] records) where T : IWireRecord
    {
        for (int i = 0; i < records.Length; i++)
        {
            records[i].Fields(this);
        }
    }

    /// <summary>A count, followed by that many numbers.</summary>
    public void Numbers<T>(List<T> numbers) where T : unmanaged
    {
        if (reads)
        {
            numbers.Clear();
            int count = msg.GetCount(Unsafe.SizeOf<T>());
            for (int i = 0; i < count; i++)
            {
                numbers.Add(msg.Take<T>());
            }
            return;
        }
        msg.Add(numbers.Count);
        numbers.ForEach(msg.Put);
    }

    /// <summary>A count, followed by that many entries. Reading replaces the list's content; an incomplete last entry is dropped.</summary>
    /// <param name="width">The width of the count in bytes.</param>
    public void List<T>(List<T> records, int width = sizeof(int)) where T : IWireRecord, new()
    {
        int count = Count(records.Count, width);
        if (reads)
        {
            records.Clear();
            msg.GetRecords(count, records);
            return;
        }
        Write(records);
    }

    /// <summary>A list whose number of entries stands in another field. That field may count people who aren't listed.</summary>
    public void Counted<T>(List<T> records, int count) where T : IWireRecord, new()
    {
        if (!reads)
        {
            Write(records);
            return;
        }
        for (records.Clear(); records.Count < count && HasMore;)
        {
            msg.GetRecords(1, records);
        }
    }

    private void Write<T>(List<T> records) where T : IWireRecord
    {
        foreach (T record in records)
        {
            record.Fields(this);
        }
    }

    /// <summary>Reads or writes the fields of an entry that isn't a record of its own.</summary>
    public delegate void Part<T>(Wire wire, ref T entry);

    public void List<T>(List<T> entries, Part<T> part, int width = sizeof(int))
    {
        int count = Count(entries.Count, width);
        if (!reads)
        {
            foreach (ref T entry in CollectionsMarshal.AsSpan(entries))
            {
                part(this, ref entry);
            }
            return;
        }
        entries.Clear();
        for (int i = 0; i < count; i++)
        {
            T entry = default!;
            part(this, ref entry);
            if (msg.IsShort)
            {
                return;
            }
            entries.Add(entry);
        }
    }

    private int Count(int count, int width)
    {
        if (width == sizeof(int))
        {
            Field(ref count);
        }
        else
        {
            Narrow(ref count, width);
        }
        return count;
    }
}

internal static class WireRecords
{
    /// <summary>Fills an existing record. Only for classes: of a struct it would fill a copy.</summary>
    public static void Get<T>(this T record, CNetMsg msg) where T : class, IWireRecord => record.Fields(new Wire(msg, reads: true));
    public static void Add(this IWireRecord record, CNetMsg msg) => record.Fields(new Wire(msg, reads: false));

    /// <summary>Reads a new record.</summary>
    public static T Get<T>(this CNetMsg msg) where T : IWireRecord, new()
    {
        T record = new();
        record.Fields(new Wire(msg, reads: true));
        return record;
    }

    /// <summary>Reads a count and that many entries into a new list.</summary>
    public static List<T> GetList<T>(this CNetMsg msg) where T : IWireRecord, new()
    {
        List<T> records = [];
        msg.GetRecords(msg.GetInt(), records);
        return records;
    }

    /// <summary>Adds complete entries to the list. The count may be higher than what the message really contains.</summary>
    public static void GetRecords<T>(this CNetMsg msg, int count, List<T> records) where T : IWireRecord, new()
    {
        for (int i = 0; i < count; i++)
        {
            T record = msg.Get<T>();
            if (msg.IsShort)
            {
                return;
            }
            records.Add(record);
        }
    }
}

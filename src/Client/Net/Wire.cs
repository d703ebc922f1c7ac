using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv;

/// <summary>A part of messages, which moves its fields in their order. <see cref="SentAttribute"/> writes this; it is written by hand where something is skipped or reckoned.</summary>
internal interface IWireRecord
{
    void Fields(Wire wire);
}

/// <summary>Moves the fields of a record from a message or into it.</summary>
internal readonly struct Wire(CNetMsg msg, bool reads)
{
    public bool Reads => reads;

    /// <summary>The message that is read hasn't ended.</summary>
    public bool HasMore => msg.Left > 0;

    /// <summary>A number, or an enumeration of its own width.</summary>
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

    /// <summary>An enumeration that travels in fewer bytes.</summary>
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

    /// <summary>Behind a refusal nothing else has to come.</summary>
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

    /// <summary>Entries in a fixed number.</summary>
    public void Records<T>(T[] records) where T : IWireRecord
    {
        for (int i = 0; i < records.Length; i++)
        {
            records[i].Fields(this);
        }
    }

    /// <summary>A count and that many numbers.</summary>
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

    /// <summary>A count and that many entries. Reading replaces what the list held; an entry that is cut off is dropped.</summary>
    /// <param name="width">Bytes of the count.</param>
    public void List<T>(List<T> records, int width = sizeof(int)) where T : IWireRecord, new()
    {
        int count = Count(records.Count, width);
        if (!reads)
        {
            foreach (T record in records)
            {
                record.Fields(this);
            }
            return;
        }
        records.Clear();
        msg.GetRecords(count, records);
    }

    /// <summary>Entries up to the end of the message.</summary>
    public void Rest<T>(List<T> records) where T : IWireRecord, new()
    {
        foreach (T record in reads ? [] : records)
        {
            record.Fields(this);
        }
        while (reads && HasMore && !msg.IsShort)
        {
            msg.GetRecords(1, records);
        }
    }

    /// <summary>Moves the fields of an entry that has no record of its own.</summary>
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
    /// <summary>Not for values: a copy of them would be filled.</summary>
    public static void Get<T>(this T record, CNetMsg msg) where T : class, IWireRecord => record.Fields(new Wire(msg, reads: true));
    public static void Add(this IWireRecord record, CNetMsg msg) => record.Fields(new Wire(msg, reads: false));

    /// <summary>Reads a record that is a value.</summary>
    public static T Get<T>(this CNetMsg msg) where T : IWireRecord, new()
    {
        T record = new();
        record.Fields(new Wire(msg, reads: true));
        return record;
    }

    /// <summary>A count and that many entries, in a list of its own.</summary>
    public static List<T> GetList<T>(this CNetMsg msg) where T : IWireRecord, new()
    {
        List<T> records = [];
        msg.GetRecords(msg.GetInt(), records);
        return records;
    }

    /// <summary>Appends complete entries only. A count says nothing of what the message really holds.</summary>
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

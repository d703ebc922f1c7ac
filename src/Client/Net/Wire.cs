using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>A structured part of a message. It names its fields once, in wire order, for reading and for writing.</summary>
internal interface IWireRecord
{
    void Fields(Wire wire);
}

/// <summary>Moves the fields of a record from a message or into it.</summary>
internal readonly struct Wire(CNetMsg msg, bool reads)
{
    public bool Reads => reads;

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

    /// <summary>An enumeration that travels as one byte.</summary>
    public void Byte<T>(ref T value) where T : struct, Enum
    {
        byte number = (byte)Unsafe.As<T, int>(ref value);
        Field(ref number);
        if (reads)
        {
            int wide = number;
            value = Unsafe.As<int, T>(ref wide);
        }
    }

    /// <summary>0, or why not: behind a refusal nothing else has to come.</summary>
    public void Result(ref int value)
    {
        Field(ref value);
        msg.MayEnd |= reads && value != 0;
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

    /// <summary>A field that nobody needs; written as 0.</summary>
    public void Skip<T>() where T : unmanaged
    {
        T nothing = default;
        Field(ref nothing);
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
    public void List<T>(List<T> records) where T : IWireRecord, new()
    {
        int count = records.Count;
        Field(ref count);
        Entries(records, count);
    }

    /// <summary>The same with a narrower count.</summary>
    public void ShortList<TCount, T>(List<T> records) where TCount : unmanaged, IBinaryInteger<TCount> where T : IWireRecord, new()
    {
        TCount count = TCount.CreateTruncating(records.Count);
        Field(ref count);
        Entries(records, int.CreateTruncating(count));
    }

    private void Entries<T>(List<T> records, int count) where T : IWireRecord, new()
    {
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

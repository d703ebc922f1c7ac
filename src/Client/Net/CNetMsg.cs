using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tiv;

/// <summary>A message with a position for reading or writing its fields in order. Numbers are little-endian; texts are UTF-16 in fields of fixed width.</summary>
/// <remarks>A field that doesn't fit is left out and sets <see cref="IsOverfull"/>; such a request is never sent, as its fields
/// would be shifted. Reading beyond the end can throw <see cref="CutOff"/>.</remarks>
internal sealed class CNetMsg
{
    /// <summary>The limit for coordinates. It is far outside every map but small enough for calculations with cells.</summary>
    private const float FarthestPlace = 100_000;

    private readonly byte[] m_byBody = new byte[PGNG.MAX_PACKET_LENGTH];
    private int m_originMsgID;
    private int m_sBodySize = PGNG.MAX_PACKET_LENGTH;
    private int m_lpBufCur;
    private int m_lpBufMax;
    private int _touched;

    public CNetMsg() => Reset();
    public CNetMsg(int id) => SetHeader(id);
    public CNetMsg(byte[]? data, int size) => SetBody(data, size);

    public CNetMsg(CNetMsg other)
    {
        other.m_byBody.AsSpan().CopyTo(m_byBody);
        m_sBodySize = other.m_sBodySize;
        m_lpBufCur = other.m_lpBufCur;
        m_lpBufMax = other.m_lpBufMax;
        _touched = PGNG.MAX_PACKET_LENGTH;
        IsOverfull = other.IsOverfull;
        IsShort = other.IsShort;
    }

    public int MsgID
    {
        get => BinaryPrimitives.ReadInt32LittleEndian(m_byBody.AsSpan(PGNG.POSITION_MSG_ID));
        set
        {
            m_originMsgID = value;
            BinaryPrimitives.WriteInt32LittleEndian(m_byBody.AsSpan(PGNG.POSITION_MSG_ID), value);
        }
    }

    public ushort Length
    {
        get => BinaryPrimitives.ReadUInt16LittleEndian(m_byBody);
        private set => BinaryPrimitives.WriteUInt16LittleEndian(m_byBody, value);
    }

    /// <summary>True if a field didn't fit into this request.</summary>
    public bool IsOverfull { get; private set; }

    /// <summary>True if a field was read that the message doesn't have.</summary>
    public bool IsShort { get; private set; }

    /// <summary>True if missing fields at the end are read as zero; otherwise reading them throws <see cref="CutOff"/>.</summary>
    public bool MayEnd { get; set; } = true;

    public int GetBufCur => m_lpBufCur;

    /// <summary>The number of bytes not read yet. Every count has to be checked against it before a loop.</summary>
    public int Left => m_lpBufMax - m_lpBufCur;

    public void Reset()
    {
        m_byBody.AsSpan(0, Math.Max(_touched, m_lpBufCur)).Clear();
        m_sBodySize = PGNG.MAX_PACKET_LENGTH;
        m_lpBufMax = PGNG.MAX_PACKET_LENGTH;
        m_lpBufCur = PGNG.PACKET_HEADER_LENGTH;
        _touched = 0;
        IsOverfull = false;
        IsShort = false;
        MayEnd = true;
        Length = PGNG.PACKET_HEADER_LENGTH;
    }

    /// <summary>Prepares a message from the pool for a new request.</summary>
    public void SetHeader(int id)
    {
        Reset();
        MsgID = id;
    }

    /// <summary>Takes over a received packet.</summary>
    public void SetBody(ReadOnlySpan<byte> data)
    {
        Reset();
        data = data[..Math.Min(data.Length, PGNG.MAX_PACKET_LENGTH)];
        data.CopyTo(m_byBody);
        m_sBodySize = m_lpBufMax = _touched = data.Length;
    }

    public void SetBody(byte[]? data, int size) => SetBody(data.AsSpan(0, Math.Min(size, data?.Length ?? 0)));

    /// <summary>Begins to write the message again from the start.</summary>
    public void SetStart()
    {
        MsgID = m_originMsgID;
        _touched = Math.Max(_touched, m_lpBufCur);
        m_lpBufCur = PGNG.PACKET_HEADER_LENGTH;
    }

    /// <summary>The packet to send, with its length.</summary>
    public byte[] GetBuffer(out ushort size)
    {
        size = (ushort)m_lpBufCur;
        Length = size;
        return m_byBody;
    }

    /// <summary>Moves the position back, after a field was only looked at.</summary>
    public void Rollback(int bytes) => m_lpBufCur = Math.Max(PGNG.PACKET_HEADER_LENGTH, m_lpBufCur - bytes);

    public void Add(bool value) => Put(value ? (byte)1 : (byte)0);
    public void Add(sbyte value) => Put(value);
    public void Add(byte value) => Put(value);
    public void Add(short value) => Put(value);
    public void Add(int value) => Put(value);
    public void Add(uint value) => Put(value);
    public void Add(long value) => Put(value);
    public void Add(ulong value) => Put(value);
    public void Add(float value) => Put(value);
    public void Add(double value) => Put(value);

    public void Add(Vector3 value)
    {
        Put(value.X);
        Put(value.Y);
        Put(value.Z);
    }

    public void Add(ReadOnlySpan<byte> bytes)
    {
        if (Room(bytes.Length))
        {
            bytes.CopyTo(m_byBody.AsSpan(m_lpBufCur));
            m_lpBufCur += bytes.Length;
        }
    }

    /// <summary>Adds a text in a field of <paramref name="width"/> UTF-16 units.</summary>
    public void Add(string? text, uint width)
    {
        int bytes = (int)width * 2;
        if (text?.Length > width)
        {
            IsOverfull = true;
            return;
        }
        if (Room(bytes))
        {
            Encoding.Unicode.GetBytes(RichText.Unquote(text ?? ""), m_byBody.AsSpan(m_lpBufCur, bytes));
            m_lpBufCur += bytes;
        }
    }

    public void Get(ref bool value) => value = Take<byte>() != 0;
    public void Get(ref sbyte value) => value = Take<sbyte>();
    public void Get(ref byte value) => value = Take<byte>();
    public void Get(ref short value) => value = Take<short>();
    public void Get(ref ushort value) => value = Take<ushort>();
    public void Get(ref int value) => value = Take<int>();
    public void Get(ref uint value) => value = Take<uint>();
    public void Get(ref long value) => value = Take<long>();
    public void Get(ref ulong value) => value = Take<ulong>();
    public void Get(ref float value) => value = Take<float>();
    public void Get(ref double value) => value = Take<double>();

    public void Get(ref string value, uint width)
    {
        if (width == 0)
        {
            return;
        }
        int bytes = (int)width * 2;
        if (bytes > Left)
        {
            value = "";
            End();
            return;
        }
        value = ByteToString(m_byBody.AsSpan(m_lpBufCur, bytes));
        m_lpBufCur += bytes;
    }

    public void Get(Span<byte> bytes)
    {
        if (bytes.Length > Left)
        {
            bytes.Clear();
            End();
            return;
        }
        m_byBody.AsSpan(m_lpBufCur, bytes.Length).CopyTo(bytes);
        m_lpBufCur += bytes.Length;
    }

    /// <summary>Reads numbers into a list; it becomes null if there are none.</summary>
    public void Get(ref List<int>? list, int count)
    {
        if (count < 1)
        {
            list = null;
            return;
        }
        list ??= [];
        for (int i = 0; i < count; i++)
        {
            if (Left < sizeof(int))
            {
                End();
                return;
            }
            list.Add(Take<int>());
        }
    }

    // The same fields as return values, for code that reads a message field by field.
    public bool GetBool() => Take<byte>() != 0;
    public byte GetByte() => Take<byte>();
    public short GetShort() => Take<short>();
    public int GetInt() => Take<int>();
    public uint GetUint() => Take<uint>();
    public long GetLong() => Take<long>();
    public ulong GetUlong() => Take<ulong>();
    public float GetFloat() => Take<float>();

    public string GetText(uint width)
    {
        string text = "";
        Get(ref text, width);
        return text;
    }

    /// <summary>Reads the number of entries that follow. A count that can't be true for the rest of the message gives 0, as it would keep the client busy.</summary>
    public int GetCount(int entrySize)
    {
        int count = Take<int>();
        if (count < 0 || (long)count * entrySize > Left)
        {
            End();
            return 0;
        }
        return count;
    }

    /// <summary>
    /// Reads a text, up to the first zero or the end of its field. All texts of other players come through here; it disables any
    /// formatting marks in them.
    /// </summary>
    public static string ByteToString(ReadOnlySpan<byte> field)
    {
        ReadOnlySpan<char> units = MemoryMarshal.Cast<byte, char>(field);
        int end = units.IndexOf('\0');
        return RichText.Quote(new string(end < 0 ? units : units[..end]));
    }

    private void End()
    {
        IsShort = true;
        if (!MayEnd)
        {
            throw new CutOff();
        }
    }

    private bool Room(int bytes)
    {
        if (bytes <= m_lpBufMax - m_lpBufCur)
        {
            return true;
        }
        IsOverfull = true;
        return false;
    }

    /// <summary>Writes one number.</summary>
    public void Put<T>(T value) where T : unmanaged
    {
        if (Room(Unsafe.SizeOf<T>()))
        {
            Unsafe.WriteUnaligned(ref m_byBody[m_lpBufCur], value);
            m_lpBufCur += Unsafe.SizeOf<T>();
        }
    }

    public T Take<T>() where T : unmanaged
    {
        if (Unsafe.SizeOf<T>() > m_lpBufMax - m_lpBufCur)
        {
            End();
            return default;
        }
        T value = Unsafe.ReadUnaligned<T>(ref m_byBody[m_lpBufCur]);
        m_lpBufCur += Unsafe.SizeOf<T>();
        if (typeof(T) == typeof(float))
        {
            float number = Sound(Unsafe.As<T, float>(ref value), float.MaxValue);
            return Unsafe.As<float, T>(ref number);
        }
        if (typeof(T) == typeof(Vector3))
        {
            Vector3 place = Unsafe.As<T, Vector3>(ref value);
            place = new Vector3(Sound(place.X, FarthestPlace), Sound(place.Y, FarthestPlace), Sound(place.Z, FarthestPlace));
            return Unsafe.As<Vector3, T>(ref place);
        }
        return value;
    }

    /// <summary>Limits a number and replaces invalid ones by 0, as a single invalid coordinate would spread to everything calculated from it.</summary>
    private static float Sound(float number, float most) => float.IsFinite(number) ? Math.Clamp(number, -most, most) : 0;
}

/// <summary>A message ended before all required fields.</summary>
internal sealed class CutOff : Exception;

/*
 * Keeps the seven header bytes in one array and reads or writes the length, encryption flag and
 * message number directly in it, so the properties and GetPacket always agree.
 */
using System.Buffers.Binary;

namespace Tiv;

/// <summary>The header of a message without fields.</summary>
internal sealed class PacketHeader
{
    private readonly byte[] m_byBody = new byte[PGNG.PACKET_HEADER_LENGTH];

    public PacketHeader() { }
    public PacketHeader(byte[] packet) => Set(packet);
    /// <summary>
    /// The length counts the header itself: number 9002 without encryption becomes 07 00 00 2A 23
    /// 00 00, low bytes first.
    /// </summary>
    public PacketHeader(int id, bool encrypt) => SetHeader(id, PGNG.PACKET_HEADER_LENGTH, encrypt);

    public ushort Length
    {
        get => BinaryPrimitives.ReadUInt16LittleEndian(m_byBody);
        private set => BinaryPrimitives.WriteUInt16LittleEndian(m_byBody, value);
    }

    public bool IsEncrypt
    {
        get => m_byBody[PGNG.POSITION_MSG_ENCRYPT] != 0;
        private set => m_byBody[PGNG.POSITION_MSG_ENCRYPT] = value ? (byte)1 : (byte)0;
    }

    public int MsgID
    {
        get => BinaryPrimitives.ReadInt32LittleEndian(m_byBody.AsSpan(PGNG.POSITION_MSG_ID));
        private set => BinaryPrimitives.WriteInt32LittleEndian(m_byBody.AsSpan(PGNG.POSITION_MSG_ID), value);
    }

    /// <summary>
    /// This is the live array, not a copy, so a later Set or SetHeader changes it for whoever holds
    /// it.
    /// </summary>
    public byte[] GetPacket => m_byBody;

    public void SetHeader(int id, ushort length, bool encrypt) => (Length, IsEncrypt, MsgID) = (length, encrypt, id);

    /// <summary>
    /// Copies the first seven bytes and returns 7, the position where the fields begin. A shorter
    /// array throws.
    /// </summary>
    public int Set(byte[] packet)
    {
        packet.AsSpan(0, PGNG.PACKET_HEADER_LENGTH).CopyTo(m_byBody);
        return PGNG.PACKET_HEADER_LENGTH;
    }
}

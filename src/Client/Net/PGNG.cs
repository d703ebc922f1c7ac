namespace Tiv;

/// <summary>The format of every packet: length (2 bytes), whether the rest is encrypted (1 byte), message number (4 bytes), fields.</summary>
internal static class PGNG
{
    public const int MAX_PACKET_LENGTH = 8192;
    public const int POSITION_MSG_LENGTH = 0;
    public const int POSITION_MSG_ENCRYPT = 2;
    public const int POSITION_MSG_ID = 3;

    /// <summary>The length of the part that is never encrypted.</summary>
    public const ushort PACKET_READ_HEADER_LENGTH = 3;
    public const ushort PACKET_HEADER_LENGTH = 7;
}

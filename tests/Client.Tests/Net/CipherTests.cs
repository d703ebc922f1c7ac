/*
 * Pins key wrapping and packet encryption to recorded bytes, with Send building the packets as the
 * wire carries them, so a changed byte order, field width or cipher input fails here.
 */
using System.Buffers.Binary;

namespace Tiv;

public class CipherTests
{
    /// <summary>Compares with recorded packets for a known key.</summary>
    [Fact]
    public void BothDirectionsMatchTheWire()
    {
        byte[] key = [.. Enumerable.Range(0, 16).Select(i => (byte)i)];
        byte[] wrapped = SessionKey.Wrap(key, "abcdefghijklmnop");
        Assert.Equal("4fefe22de0d0a2c789781a132a41e2fe", Convert.ToHexStringLower(wrapped));
        Assert.Equal(key,
            SessionKey.Unwrap(BinaryPrimitives.ReadInt64LittleEndian(wrapped),
                BinaryPrimitives.ReadInt64LittleEndian(wrapped.AsSpan(8)), "abcdefghijklmnop"));

        var answer = new CNetMsg(Protocol.CS_CONNECTION_CHECK_ACK);
        answer.Add(Protocol.PROTOCOL_VERSION);
        answer.Add(1u);
        answer.Add(2ul);
        // 0x17 is 23: a 3-byte header, 4 bytes each for the id, the version and the uint, and 8
        // for the ulong.
        Assert.Equal("170001eb5a090044a51be72156014827c6f5f5225a0900", Send(answer, SessionKey.Cipher(key, 1)));

        var accepted = new CNetMsg(Protocol.SC_CONNECTION_CHECK_OK_ACK);
        accepted.Add(0);
        accepted.Add(7u);
        Assert.Equal("0f00017a66a698eda4cecac05debfe", Send(accepted, SessionKey.Cipher(key, 2)));
    }

    private static string Send(CNetMsg msg, Rabbit cipher)
    {
        byte[] packet = msg.GetBuffer(out ushort size);
        packet[2] = 1;
        // The length and flag bytes stay readable; encryption starts at the id.
        cipher.ProcessBytes(packet.AsSpan(3, size - 3));
        return Convert.ToHexStringLower(packet.AsSpan(0, size));
    }
}

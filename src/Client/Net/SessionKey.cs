using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Tiv;

/// <summary>Encrypts the key of a connection, as servers send it: one AES block, with a key that is set on both sides.</summary>
internal static class SessionKey
{
    public static byte[] Wrap(ReadOnlySpan<byte> key, string unwrapKey)
    {
        using Aes aes = Cipher(unwrapKey);
        return aes.EncryptEcb(key, PaddingMode.None);
    }

    public static byte[] Unwrap(long low, long high, string unwrapKey)
    {
        Span<byte> wrapped = stackalloc byte[16];
        BinaryPrimitives.WriteInt64LittleEndian(wrapped, low);
        BinaryPrimitives.WriteInt64LittleEndian(wrapped[8..], high);
        using Aes aes = Cipher(unwrapKey);
        return aes.DecryptEcb(wrapped, PaddingMode.None);
    }

    public static Rabbit Cipher(ReadOnlySpan<byte> key, long iv)
    {
        Span<byte> start = stackalloc byte[8];
        BinaryPrimitives.WriteInt64LittleEndian(start, iv);
        return new Rabbit(key, start);
    }

    private static Aes Cipher(string unwrapKey)
    {
        Aes aes = Aes.Create();
        aes.Key = Encoding.ASCII.GetBytes(unwrapKey);
        return aes;
    }
}

/*
 * Computes repeatable keys from content: text is hashed as its UTF-8 bytes, MD5 gives 32
 * characters and SHA-256 gives 64, while the CRC-32 is returned as a number.
 */
using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text;

namespace Tiv;

/// <summary>Hashes as lowercase hexadecimal text.</summary>
internal static class KeyGenerateHelper
{
    public static string GenerateKeyMD5(string text) => GenerateKeyMD5(Encoding.UTF8.GetBytes(text));
    public static string GenerateKeyMD5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
    public static string GenerateKeySHA256(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));
    public static uint GenerateKeyCrc32(ReadOnlySpan<byte> bytes) => Crc32.HashToUInt32(bytes);
}

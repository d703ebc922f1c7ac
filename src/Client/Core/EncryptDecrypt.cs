using System.Security.Cryptography;
using System.Text;

namespace Tiv;

/// <summary>Encrypts local settings files, with the key from the installation's settings.</summary>
internal static class EncryptDecrypt
{
    public static string Encrypt(string text)
    {
        using Aes aes = Cipher();
        return Convert.ToBase64String(aes.EncryptEcb(Encoding.UTF8.GetBytes(text), PaddingMode.PKCS7));
    }

    /// <summary>Throws a <see cref="CryptographicException"/> or <see cref="FormatException"/> if the text is damaged or was encrypted with another key.</summary>
    public static string Decrypt(string text)
    {
        using Aes aes = Cipher();
        return Encoding.UTF8.GetString(aes.DecryptEcb(Convert.FromBase64String(text), PaddingMode.PKCS7));
    }

    private static Aes Cipher()
    {
        Aes aes = Aes.Create();
        aes.Key = Encoding.ASCII.GetBytes(ProjectSetting.SettingData.OptionKey);
        return aes;
    }
}

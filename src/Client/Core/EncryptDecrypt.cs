using System.Security.Cryptography;
using System.Text;

namespace Tiv;

/// <summary>The cipher of local settings files. Its key is a setting.</summary>
internal static class EncryptDecrypt
{
    public static string Encrypt(string text)
    {
        using Aes aes = Cipher();
        return Convert.ToBase64String(aes.EncryptEcb(Encoding.UTF8.GetBytes(text), PaddingMode.PKCS7));
    }

    /// <summary>Fails with a <see cref="CryptographicException"/> or <see cref="FormatException"/> when the text is damaged or has another key.</summary>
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

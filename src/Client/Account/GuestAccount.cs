using System.Security.Cryptography;

namespace Tiv;

/// <summary>A guest is known by a number that only this computer has; it is kept like a password.</summary>
internal static class GuestAccount
{
    private const string FileName = "guest.dat";
    private const string User = "User";
    private const string Token = "Token";

    /// <summary>Made on first use.</summary>
    public static Identity Read()
    {
        string path = PathHelper.CachPath(FileName);
        var file = new ConfigFile(bEncrypt: true);
        try
        {
            file.LoadFile(path);
        }
        catch (Exception error) when (error is IOException or FormatException or CryptographicException)
        {
            Logger.Warning($"The guest account can't be read, a new one begins: {error.Message}", LogTag.Auth);
        }
        if (!file.IsValue(User))
        {
            file.SetValue(User, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)));
            file.SetValue(Token, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32)));
            if (!file.SaveFile(path))
            {
                return new Identity(AuthErrorCode.Failure); // the next start would not find these characters again
            }
        }
        return new Identity(AuthErrorCode.None, file.GetValue(User), file.GetValue(Token));
    }
}

using System.Security.Cryptography;

namespace Tiv;

/// <summary>
/// The account of a guest: a random number that only this computer has, kept like a password. For development, it can pretend to be
/// linked to a provider.
/// </summary>
internal static class GuestAccount
{
    private const string FileName = "guest.dat";
    private const string User = "User";
    private const string Token = "Token";
    private const string TiedTo = "TiedTo";

    /// <summary>The provider that the guest account is linked to; NONE for a plain guest.</summary>
    public static Provider.Type Tied =>
        Load() is { } file && file.IsValue(TiedTo) ? Provider.ToProdiverType(file.GetValue(TiedTo)) : Provider.Type.NONE;

    /// <summary>Reads the guest account, and makes one on first use.</summary>
    public static Identity Read()
    {
        if (Load() is not { } file)
        {
            return new Identity(AuthErrorCode.Unread);
        }
        if (!file.IsValue(User))
        {
            file.SetValue(User, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)));
            file.SetValue(Token, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32)));
            if (!file.SaveFile(Place))
            {
                return new Identity(AuthErrorCode.Unsaved); // an unsaved account would be lost at the next start, with its characters
            }
        }
        return new Identity(AuthErrorCode.None, file.GetValue(User), file.GetValue(Token));
    }

    /// <summary>Links the guest account to a provider. Its number and so its characters stay the same.</summary>
    public static Identity Tie(Provider.Type provider)
    {
        Identity known = Read();
        if (known.Code != AuthErrorCode.None || Load() is not { } file)
        {
            return known.Code == AuthErrorCode.None ? new Identity(AuthErrorCode.Unread) : known;
        }
        file.SetValue(TiedTo, Provider.ToProviderString(provider));
        return file.SaveFile(Place) ? known : new Identity(AuthErrorCode.Unsaved);
    }

    private static string Place => PathHelper.CachPath(FileName);

    /// <summary>Null if another program holds the file open. A new account must not take its place then: the player would lose all characters.</summary>
    private static ConfigFile? Load()
    {
        try
        {
            return ConfigFile.Own(Place);
        }
        catch (Exception closed) when (closed is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(closed.Message);
            return null;
        }
    }
}

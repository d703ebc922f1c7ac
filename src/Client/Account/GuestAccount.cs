using System.Security.Cryptography;

namespace Tiv;

/// <summary>
/// A guest is known by a number that only this computer has; it is kept like a password. In the development environment it
/// can be tied to the name of a provider, so that the ways of tied accounts can be tried without one.
/// </summary>
internal static class GuestAccount
{
    private const string FileName = "guest.dat";
    private const string User = "User";
    private const string Token = "Token";
    private const string TiedTo = "TiedTo";

    /// <summary>The provider whose account it plays; NONE for a guest.</summary>
    public static Provider.Type Tied => Load() is { } file && file.IsValue(TiedTo) ? Provider.ToProdiverType(file.GetValue(TiedTo)) : Provider.Type.NONE;

    /// <summary>Made on first use.</summary>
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
                return new Identity(AuthErrorCode.Unsaved); // the next start would not find these characters again
            }
        }
        return new Identity(AuthErrorCode.None, file.GetValue(User), file.GetValue(Token));
    }

    /// <summary>The characters stay the same.</summary>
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

    /// <summary>Null while another program keeps it: a new account in its place would cost the player all characters.</summary>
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

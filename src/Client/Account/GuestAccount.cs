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
    public static Provider.Type Tied => Load().IsValue(TiedTo) ? Provider.ToProdiverType(Load().GetValue(TiedTo)) : Provider.Type.NONE;

    /// <summary>Made on first use.</summary>
    public static Identity Read()
    {
        ConfigFile file = Load();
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
        ConfigFile file = Load();
        file.SetValue(TiedTo, Provider.ToProviderString(provider));
        return known.Code == AuthErrorCode.None && !file.SaveFile(Place) ? new Identity(AuthErrorCode.Unsaved) : known;
    }

    private static string Place => PathHelper.CachPath(FileName);

    private static ConfigFile Load() => ConfigFile.Own(Place);
}

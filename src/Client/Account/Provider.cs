namespace Tiv;

/// <summary>The ways to sign in.</summary>
internal static class Provider
{
    public enum Type : uint
    {
        NONE = 0, GOOGLE = 2, FACEBOOK = 3, APPLE = 4, GUEST = 9,
    }

    public static string ToProviderString(Type provider) => provider.ToString();

    /// <summary>Key of the text for a failed sign-in; null if the player needs no message.</summary>
    public static string? Failure(AuthErrorCode result) => result switch
    {
        AuthErrorCode.None or AuthErrorCode.Cancelled => null,
        AuthErrorCode.AccountExistsWithDifferentCredentials or AuthErrorCode.EmailAlreadyInUse or AuthErrorCode.CredentialAlreadyInUse =>
            "msg_login_firebase_alreadyinuse",
        AuthErrorCode.OperationNotAllowed => "msg_login_firebase_notallowed",
        AuthErrorCode.NotSupportedSignInWithApple => "ERR_IOS_APPLELOGIN_NOT_SUPPORTED_OS_VERSION",
        AuthErrorCode.Unsaved => "msg_login_unsaved",
        AuthErrorCode.Unread => "msg_login_unread",
        _ => "msg_login_firebase_fail",
    };

    public static Type ToProdiverType(string name) => Enum.TryParse(name, ignoreCase: true, out Type provider) ? provider : Type.NONE;
}

/// <summary>The result of a sign-in. The positive numbers are those of the identity services.</summary>
internal enum AuthErrorCode
{
    None = 0, Failure = 1, AccountExistsWithDifferentCredentials = 6, OperationNotAllowed = 7, EmailAlreadyInUse = 8,
    CredentialAlreadyInUse = 10, Cancelled = 58, InvalidProviderId = 59, NotSupportedSignInWithApple = 100,

    /// <summary>The guest account couldn't be saved on this computer.</summary>
    Unsaved = -1,

    /// <summary>Another program holds the file of the guest account open.</summary>
    Unread = -2,
}

/// <summary>A player's user number, and the token that proves it to the sign-in service.</summary>
internal sealed record Identity(AuthErrorCode Code, string UserID = "", string Token = "");

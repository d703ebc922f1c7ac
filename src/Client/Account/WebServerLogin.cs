/*
 * Signs the player in at the operator's web service. OnLogin waits briefly for a push token, posts
 * the form to the first address that responds and passes the content to Take. Take stores the
 * session number in AuthManager.SessionPW, where 0 means that sign-in failed, and either tells the
 * player why or reports the login to analytics and attribution. AuthManager must already hold the
 * user's ID, token and provider, because Form reads them from there.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Sends an identity to the sign-in service and gets the session number.</summary>
internal static class WebServerLogin
{
    private const int Fine = 100;
    private const int Unreadable = 3;
    private const int Maintenance = -214;
    private const float PushTokenTime = 3;

    /// <summary>The service's codes for refused accounts, with the text that tells why.</summary>
    private static readonly Dictionary<int, string> s_refusals = new()
    {
        [-999] = "msg_login_firebase_auth_fail",
        [-304] = "msg_user_block_exp_transfer",
        [-303] = "ERR_USER_BLOCK_WORLD_MOVE",
        [-301] = "ERR_USER_BLOCK",
        [-210] = "ERR_USER_BLOCK_MACRO",
        [-209] = "ERR_USER_BLOCK_BLACK_DIA",
        [-208] = "ERR_USER_BLOCK_TEMP_REFUND",
        [-207] = "ERR_USER_BLOCK_TEMP_BLACK_DIA",
        [-206] = "ERR_USER_BLOCK_TEMP_MACRO",
        [-205] = "ERR_USER_BLOCK_TEMP_DUPL_LOGIN",
    };

    /// <summary>
    /// The result is text but sessionPW and isNew must be JSON numbers; a quoted number there makes
    /// the whole answer unreadable.
    /// </summary>
    private sealed record CServerAuth(string? result, string? result_msg, int sessionPW, int isNew);

    public static IEnumerator OnLogin()
    {
        double end = Clock.RealNow + PushTokenTime;
        // Players who don't want push messages don't wait. The others wait at most three seconds,
        // after which the form goes out with an empty token.
        yield return Wait.Until(() => !COption.AlramPush || FBMessaging.Token.Length > 0 || Clock.RealNow > end);
        Web.Reply answer = default;
        foreach (string address in (string[])[ProjectSetting.ServerAuthUrl, ProjectVersion.s_WebServerList?.GetAuthServerUrl() ?? ""])
        {
            // Code 0 means that no reply has come yet, which is also the starting state. A reply
            // with another code, say 500, stops the search, so the second address serves only when
            // the first stays silent. Empty addresses are skipped.
            if (answer.Code == 0 && address.Length > 0)
            {
                Task<Web.Reply> request = Web.Post(address, Form());
                yield return Wait.For(request);
                answer = request.Result;
            }
        }
        if (answer.Content == null)
        {
            // Tells silence (code 0) from a service that responded but sent no content.
            SYS_KEY_TYPE text = answer.Code == 0 ? SYS_KEY_TYPE.MsgWebDisconnected : SYS_KEY_TYPE.MsgWebConnectedError;
            ProjectVersion.ShowWebDisconnectMessageBox(text, answer.Code, auth: true);
            yield break;
        }
        Take(answer.Content);
    }

    /// <summary>
    /// Built again for each address, so a token that arrives during the first attempt is included
    /// in the second. SignCode is derived from the same user ID that is sent as ClientUID; the two
    /// must stay in step.
    /// </summary>
    private static Dictionary<string, string> Form() => new()
    {
        ["AccessToken"] = AuthManager.UserToken,
        ["ClientUID"] = AuthManager.UserID,
        ["MacAddress"] = ProjectSetting.DeviceUniqueIdentifier,
        ["DeviceID"] = ProjectSetting.DeviceUniqueIdentifier,
        ["PushToken"] = FBMessaging.Token,
        ["ProviderID"] = AuthManager.ProviderTypeLoggedIn.ToString(),
        ["StoreType"] = ((int)ProjectSetting.MaketType).ToString(CultureInfo.InvariantCulture),
        ["AdvertisingID"] = "",
        ["SignCode"] = KeyGenerateHelper.GenerateKeyMD5(ProjectSetting.SettingData.SignInPrefix + AuthManager.UserID),
    };

    private static void Report(bool isNew)
    {
        // A new account counts twice: as a signup and then as a login.
        if (isNew)
        {
            FBAnalytics.EventSignup();
            AppsFlyerManager.EventSignup();
        }
        FBAnalytics.EventUserLogin();
        AppsFlyerManager.EventLogin();
    }

    private static void Take(byte[] file)
    {
        CServerAuth? answer = null;
        try
        {
            answer = JsonSerializer.Deserialize<CServerAuth>(file);
        }
        catch (JsonException)
        {
            // told below
        }
        if (answer == null)
        {
            ProjectVersion.ShowWebDisconnectMessageBox(SYS_KEY_TYPE.MsgWebConnectedError, Unreadable, auth: true);
            return;
        }
        // A missing or non-numeric result becomes 0, which is neither Fine nor a known refusal,
        // and so ends as a connection error.
        int code = int.TryParse(answer.result, CultureInfo.InvariantCulture, out int number) ? number : 0;
        AuthManager.SessionPW = code == Fine ? answer.sessionPW : 0; // a refused account gets no session number
        // Refusals and maintenance are tested before the session number, because it is 0 for them
        // too and they would otherwise get the general connection error.
        if (s_refusals.TryGetValue(code, out string? reason))
        {
            GameState.s_Instance.GameQuitMsg(GetValue(reason), GetSysValue(SYS_KEY_TYPE.QuitButton), "", CMessageBox.EButtonResult.Close);
        }
        else if (code == Maintenance)
        {
            ProjectVersion.ShowPatchMessageBox();
        }
        else if (AuthManager.SessionPW == 0)
        {
            // Catches unknown codes, which are shown to the player, and also code 100 if it came
            // with session number 0.
            ProjectVersion.ShowWebDisconnectMessageBox(SYS_KEY_TYPE.MsgWebConnectedError, code, auth: true);
        }
        else
        {
            Report(answer.isNew == 1);
        }
    }
}

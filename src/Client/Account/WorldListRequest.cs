/*
 * Posts a signed request to the world-list service and passes the parsed answer to a callback.
 * Both public methods are thin wrappers that give Ask the request's name, extra form fields and
 * the callback. Ask tries the addresses in order, reads the JSON and calls take only with a usable
 * result; otherwise it shows a message box.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Tiv;

/// <summary>Asks the world-list service. If the first address doesn't answer, the second one is tried.</summary>
internal static class WorldListRequest
{
    private const int OK = 200;

    /// <summary>Fetches all worlds. If there is no answer, the player is told so and <paramref name="take"/> isn't called.</summary>
    public static IEnumerator GetWorldList(Action<CWorldList> take) => Ask("getWorldList", [], take);

    /// <summary>
    /// Sends the session number, so it belongs after WebServerLogin.OnLogin has stored one.
    /// </summary>
    public static IEnumerator GetMyCharList(Action<CCharServer> take) => Ask("getMyCharList", new()
    {
        ["access_div"] = "1",
        ["account_id"] = AuthManager.UserID,
        ["account_pw"] = AuthManager.SessionPW.ToString(CultureInfo.InvariantCulture),
    }, take);

    private static IEnumerator Ask<T>(string what, Dictionary<string, string> more, Action<T> take)
    {
        Web.Reply answer = default;
        foreach (string address in (string[])[ProjectSetting.ServerUrl, ProjectVersion.s_WebServerList?.GetWorldServerUrl() ?? ""])
        {
            // Only silence (code 0) leads on to the next address; an error code such as 503 is
            // kept as the final answer.
            if (answer.Code == 0 && address.Length > 0)
            {
                var form = new Dictionary<string, string>
                {
                    ["requestDiv"] = what,
                    ["sign"] = KeyGenerateHelper.GenerateKeyMD5(ProjectSetting.SettingData.WorldListPrefix + what),
                };
                Task<Web.Reply> request = Web.Post(address, form.Concat(more));
                // The busy state covers just the wait and is released before any message box
                // appears.
                using (CLoading.Busy())
                {
                    yield return Wait.For(request);
                }
                answer = request.Result;
            }
        }
        T? read = default;
        try
        {
            read = answer.Content == null ? default : JsonSerializer.Deserialize<T>(answer.Content, ServiceJson.Options);
        }
        catch (JsonException error)
        {
            Logger.Warning($"The list of worlds can't be read: {error.Message}");
        }
        // True for missing content, malformed JSON and the JSON text "null" alike.
        if (read == null)
        {
            CLocalization.SYS_KEY_TYPE text = answer.Code == 0
                ? CLocalization.SYS_KEY_TYPE.MsgWebCharDisconnected
                : CLocalization.SYS_KEY_TYPE.MsgWebCharConnectedError;
            // A code of 200 with an unreadable list is passed on as 0, since 200 would name no
            // error; 503 is passed on as 503.
            ProjectVersion.ShowWebDisconnectMessageBox(text, answer.Code == OK ? 0 : answer.Code, auth: false);
            yield break;
        }
        take(read);
    }
}

using System.Collections;
using System.Globalization;
using System.Text.Json;
using static Tiv.CLocalization;
using static Tiv.ProjectSetting;

namespace Tiv;

/// <summary>The version of this client, and the check whether the service still accepts it.</summary>
[Lasts(Life.Program)]
internal static partial class ProjectVersion
{
    public const int BUILD_VERSION = 26071400;
    public const int BUNDLE_VERSION_CODE = 221;
    private const float ApplicationVersion = 3.08f;

    public enum EVersionState
    {
        None,

        /// <summary>This client is too old.</summary>
        LowVersion,

        /// <summary>There is a newer client, but this one is still accepted.</summary>
        MinVersion,
        CurVersion,
        HighVersion,
    }

    public enum EPatchState
    {
        None,
        Open,

        /// <summary>The service is under maintenance.</summary>
        Patch,
        Close,
    }

    /// <summary>The service's version file; null until it has been read.</summary>
    public static SPatchXml? s_PatchXml { get; private set; }

    /// <summary>Further addresses of the web services, used when the usual ones don't answer.</summary>
    public static CWebServerList? s_WebServerList { get; private set; }

    public static string ProjectVersionToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{ApplicationVersion:0.0}.{BUNDLE_VERSION_CODE}");
    public static string ProjectBuildToString() => $"{ProjectVersionToString()}-{BUILD_VERSION}";

    public static string ProjectVersionDisplayToString() =>
        IsHere ? $"{_PRODUCTNAME_ENG_} {ProjectVersionToString()}"
        : IsLiveServer() || IsReViewServer() || !DEBUG ? $"Ver. {ProjectVersionToString()}"
        : $"{ConnectServer} {MaketType} v{ProjectBuildToString()}";

    /// <summary>The version with a remark whether it is the latest, which only a server elsewhere knows.</summary>
    public static string LatestVersionToString()
    {
        if (IsHere)
        {
            return ProjectVersionDisplayToString();
        }
        bool isLatest = s_PatchXml?.VersionState is EVersionState.CurVersion or EVersionState.HighVersion;
        return $"{ProjectVersionDisplayToString()} {GetValue(isLatest ? "Text_Latest_Version" : "Text_Old_Version")}";
    }

    public static string GetPatchXmlFileName()
    {
        const string Name = _PRODUCTNAME_ENG_;
        bool tests = IsQASettingServer();
        return ConnectServer switch
        {
            EServer.Develop => $"Dev_{PlatformName}.xml",
            EServer.KrQA => tests ? $"{Name}_{MaketType}_QA.xml" : $"{Name}_{MaketType}.xml",
            EServer.KrReview or EServer.KrMirror or EServer.KrLive => $"{Name}_{MaketType}.xml",
            EServer.TwQA => tests ? $"{Name}_{MaketType}_TaiwanQA.xml" : $"{Name}_{MaketType}_Taiwan.xml",
            EServer.TwReview or EServer.TwMirror or EServer.TwLive => $"{Name}_{MaketType}_Taiwan.xml",
            EServer.Alpha => $"{Name}_ALPHA.xml",
            EServer.TwPlan => $"{Name}_Taiwan_QA.xml",
            _ => "Patch.xml",
        };
    }

    /// <summary>
    /// Checks the version and tells the player if the client is too old or the service closed. Goes on once the player has
    /// answered; the game may be ending then.
    /// </summary>
    public static IEnumerator VersionCheck()
    {
        CLoading.SetProgressText(GetSysValue(SYS_KEY_TYPE.VersionCheck));
        yield return Download();
        while (s_PatchXml?.VersionState == EVersionState.HighVersion && IsLiveSettingServer() && NextLiveServer())
        {
            yield return Download(); // this client is newer than the live service, so the review or QA service is asked
        }
        if (s_PatchXml is { } service && ConnectServer != EServer.TwPlan)
        {
            Judge(service);
            if (service.VersionState == EVersionState.MinVersion && service.PatchState != EPatchState.Open)
            {
                yield return Wait.Until(static () => !GameState.GameQuitting);
                ShowState(service);
            }
        }
        yield return Wait.Until(static () => !GameState.GameQuitting || GameState.IsGameQuit);
    }

    /// <summary>Reads the further addresses of the web services. Only the live service has such a list; others use the usual addresses.</summary>
    public static IEnumerator ServerListDownload()
    {
        if (ConnectServer != EServer.KrLive)
        {
            yield break;
        }
        Task<byte[]?> request = Web.Get(DownloadUrlCombine("WebServerList.json"));
        yield return Wait.For(request);
        if (request.Result is { } file)
        {
            s_WebServerList = CWebServerList.Read(file);
        }
    }

    /// <summary>Tells the player that the service is closed, with its notice if there is one.</summary>
    public static void ShowPatchMessageBox()
    {
        if (s_PatchXml is { } service)
        {
            ShowClosed(service, SYS_KEY_TYPE.MsgNotConnectServer);
        }
    }

    /// <summary>Tells the player that the server only accepts newer clients.</summary>
    public static void ShowNewUpdateMessageBox()
    {
        if (s_PatchXml is { } service)
        {
            ShowNewUpdate(service, mayGoOn: false);
        }
    }

    /// <summary>Tells the player that newer packages have been published. They are only downloaded at the next start.</summary>
    public static void ShowResourcePatchMessageBox() =>
        GameState.s_Instance.GameQuitMsg(GetSysValue(SYS_KEY_TYPE.MsgResourceVersion),
            GetSysValue(SYS_KEY_TYPE.QuitButton), "", CMessageBox.EButtonResult.Close);

    /// <summary>Tells the player that a web service failed. If it was the sign-in, the box also offers to quit.</summary>
    public static void ShowWebDisconnectMessageBox(SYS_KEY_TYPE text, int code, bool auth)
    {
        string message = $"{GetSysValue(text)} (Code = w{(code == 0 ? "" : code)})";
        if (auth)
        {
            GameState.s_Instance.GameQuitMsg(message, GetSysValue(SYS_KEY_TYPE.OkButton),
                GetSysValue(SYS_KEY_TYPE.QuitButton), CMessageBox.EButtonResult.Cancel);
        }
        else
        {
            CMessageBox.Show(message);
        }
    }

    /// <summary>Repeats the request until the service answers, as a service may start a little later than the game.</summary>
    private static IEnumerator Download()
    {
        s_PatchXml = null;
        for (int attempt = 1; s_PatchXml == null && !GameState.IsGameQuit; attempt++)
        {
            Task<byte[]?> request = Web.Get(DownloadUrlCombine(GetPatchXmlFileName()));
            yield return Wait.For(request);
            s_PatchXml = request.Result is { } file ? SPatchXml.Read(file) : null;
            if (s_PatchXml == null && attempt % 2 == 0)
            {
                GameState.s_Instance.GameQuitMsg(GetSysValue(SYS_KEY_TYPE.MsgNetDisconnected),
                    GetSysValue(SYS_KEY_TYPE.RetryButton), GetSysValue(SYS_KEY_TYPE.QuitButton), CMessageBox.EButtonResult.Cancel);
                yield return Wait.Until(static () => !GameState.GameQuitting || GameState.IsGameQuit);
            }
        }
    }

    private static void Judge(SPatchXml service)
    {
        switch (service.VersionState)
        {
            case EVersionState.MinVersion: ShowNewUpdate(service, mayGoOn: true); break;
            case EVersionState.LowVersion: ShowNewUpdate(service, mayGoOn: false); break;
            case EVersionState.HighVersion when !IsQAServer() && !IsDevServer(): ShowNewUpdate(service, mayGoOn: false); break;
            default: ShowState(service); break;
        }
    }

    private static void ShowNewUpdate(SPatchXml service, bool mayGoOn)
    {
        if (service.StoreURL.Length == 0)
        {
            Ask(SYS_KEY_TYPE.MsgEndUpdate, SYS_KEY_TYPE.OkButton, null, CMessageBox.EButtonResult.Close, "");
        }
        else
        {
            Ask(SYS_KEY_TYPE.MsgNewUpdate, SYS_KEY_TYPE.OkButton, mayGoOn ? SYS_KEY_TYPE.SkipButton : SYS_KEY_TYPE.QuitButton,
                mayGoOn ? CMessageBox.EButtonResult.Ok : CMessageBox.EButtonResult.Close, service.StoreURL);
        }
    }

    private static void ShowState(SPatchXml service)
    {
        if (service.PatchState != EPatchState.Open)
        {
            ShowClosed(service, service.PatchState == EPatchState.Close ? SYS_KEY_TYPE.MsgProjectClose : SYS_KEY_TYPE.MsgNotConnectServer);
        }
    }

    private static void ShowClosed(SPatchXml service, SYS_KEY_TYPE text)
    {
        bool notice = service.NoticeURL.Length > 0;
        Ask(notice && text == SYS_KEY_TYPE.MsgNotConnectServer ? SYS_KEY_TYPE.MsgConnectServerNotice : text,
            notice ? SYS_KEY_TYPE.OkButton : SYS_KEY_TYPE.QuitButton,
            notice ? SYS_KEY_TYPE.QuitButton : null, CMessageBox.EButtonResult.Close, service.NoticeURL);
    }

    /// <summary>Asks a question that may end the game. Ok opens the page when the program ends.</summary>
    private static void Ask(SYS_KEY_TYPE text, SYS_KEY_TYPE first, SYS_KEY_TYPE? second, CMessageBox.EButtonResult quits, string page) =>
        GameState.s_Instance.GameQuitMsg(GetSysValue(text), GetSysValue(first),
            second is { } other ? GetSysValue(other) : "", quits, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                GameState.s_Instance.m_strQuitOpenUrl = page;
            }
        });

    /// <summary>The further addresses of the web services. Either list may be missing.</summary>
    internal sealed record CWebServerList(string[]? worldlist, string[]? authlist)
    {
        public string GetWorldServerUrl() => Any(worldlist);
        public string GetAuthServerUrl() => Any(authlist);

        /// <summary>Null if the file can't be read.</summary>
        public static CWebServerList? Read(byte[] file)
        {
            try
            {
                ReadOnlySpan<byte> text = file;
                return JsonSerializer.Deserialize<CWebServerList>(text.StartsWith("\uFEFF"u8) ? text[3..] : text);
            }
            catch (JsonException)
            {
                return null;
            }
        }

        private static string Any(string[]? addresses) => addresses is null or [] ? "" : addresses[Luck.Any.Next(addresses.Length)];
    }
}

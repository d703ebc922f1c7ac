using System.Globalization;

namespace Tiv;

/// <summary>The installation's settings, the environment in use, and the features that the server switched off.</summary>
[Lasts(Life.Program)]
internal static partial class ProjectSetting
{
    public const string _PRODUCTNAME_ENG_ = "Tiv";

    private static readonly Dictionary<int, bool> s_dicContentDefine = [];

    public enum EServer
    {
        Develop = 0, Cloud = 1, KrQA = 2, KrReview = 3, KrMirror = 4, KrLive = 5,
        TwQA = 6, TwReview = 7, TwMirror = 8, TwLive = 9, Alpha = 14, TwPlan = 15,
    }

    public enum EMaketType
    {
        LOCAL = 0, Google = 1, iOS = 2, OneStore = 3, GalaxyStore = 7,
    }

    public enum EAssetBundleType
    {
        /// <summary>All files come with the program.</summary>
        ResourceLoad = 0,

        /// <summary>Packages are downloaded from the patch server.</summary>
        Download = 1,
    }

    public static ProjectSettingData SettingData { get; private set; } = new();
    public static EServer ConnectServer { get; private set; }
    public static EServer SettingServer => SettingData.Server;
    public static EMaketType MaketType => SettingData.MaketType;
    public static EAssetBundleType AssetBundleType => SettingData.AssetBundleType;
    public static string TablePath => SettingData.s_TablePath;

    /// <summary>The language of the first start.</summary>
    public static CLocalization.ELanguage DefultLanguage => SettingData.DefultLanguage ??
        (CultureInfo.CurrentUICulture.Name.Split('-')[0] == "ko" ? CLocalization.ELanguage.Korean : CLocalization.ELanguage.English);

    public static bool DEBUG => SettingData.DEBUG;
    public static string PackageName => SettingData.PackageName;
    public static string DownloadUrl { get; private set; } = "";
    public static string ServerUrl { get; private set; } = "";

    /// <summary>True for a local world: the server runs on this computer.</summary>
    public static bool IsHere { get; private set; }

    /// <summary>A link that begins with a slash belongs to the game's own server; empty if that isn't known yet.</summary>
    public static string Address(string link) =>
        !link.StartsWith('/') ? link
        : Uri.TryCreate(ServerUrl, UriKind.Absolute, out Uri? server) ? new Uri(server, link).AbsoluteUri
        : "";
    public static string ServerAuthUrl { get; private set; } = "";
    public static string ServerAppleAuthUrl { get; private set; } = "";

    /// <summary>Takes over the settings at the start.</summary>
    public static void ServerSetting(ProjectSettingData data)
    {
        SettingData = data;
        ConnectServer = data.Server;
        IsHere = Uri.TryCreate(data.ServerUrl, UriKind.Absolute, out Uri? server) && server.IsLoopback;
        UseLive();
    }

    public static bool IsDevServer() => ConnectServer == EServer.Develop;
    public static bool IsReViewServer() => ConnectServer is EServer.KrReview or EServer.TwReview;
    public static bool IsLiveServer() => ConnectServer is EServer.KrLive or EServer.TwLive;
    public static bool IsQAServer() => ConnectServer is EServer.KrQA or EServer.TwQA;
    public static bool IsKoreaServer() => ConnectServer is <= EServer.KrLive or EServer.Alpha;
    public static bool IsTaiwanServer() => ConnectServer is (>= EServer.TwQA and <= EServer.TwLive) or EServer.TwPlan;
    public static bool IsPaymentServer() => ConnectServer is (>= EServer.KrQA and <= EServer.TwLive) or EServer.Alpha;
    public static bool IsLiveSettingServer() => SettingServer is EServer.KrLive or EServer.TwLive;
    public static bool IsQASettingServer() => SettingServer is EServer.KrQA or EServer.TwQA;
    public static bool IsDownLoadBundleType() => AssetBundleType == EAssetBundleType.Download;

    /// <summary>Changes from live to review or from review to QA. Called when the service is older than this client.</summary>
    public static bool NextLiveServer()
    {
        (EServer, Action)? next = ConnectServer switch
        {
            EServer.KrLive => (EServer.KrReview, UseReview),
            EServer.KrReview => (EServer.KrQA, UseQA),
            EServer.TwLive => (EServer.TwReview, UseReview),
            EServer.TwReview => (EServer.TwQA, UseQA),
            _ => null,
        };
        if (next is not { } stage)
        {
            return false;
        }
        ConnectServer = stage.Item1;
        stage.Item2();
        return true;
    }

    public static string DownloadUrlCombine(string url) => Combine(DownloadUrl, url);

    /// <summary>Address of a package. The patch file may name another folder for them.</summary>
    public static string PatchURLCombine(string url) => Combine(Combine(DownloadUrl, ProjectVersion.s_PatchXml?.PatchURL ?? ""), url);

    /// <summary>Address of a film. The patch file may name another folder for them.</summary>
    public static string MovieURLCombine(string url) => Combine(Combine(DownloadUrl, ProjectVersion.s_PatchXml?.MovieURL ?? ""), url);

    public static void ClearContentDefine() => s_dicContentDefine.Clear();
    public static void SetContentDefine(ContentDefine content, bool blOn) => s_dicContentDefine[(int)content] = blOn;

    /// <summary>True unless the server has switched the feature off.</summary>
    public static bool IsOnContentDefine(ContentDefine content) => s_dicContentDefine.GetValueOrDefault((int)content, true);

    /// <summary>Also tells the player if the feature is switched off.</summary>
    public static bool IsOnContentDefine(ContentDefine content, bool showMsg)
    {
        bool on = IsOnContentDefine(content);
        if (!on && showMsg)
        {
            bool isOfWars = content is (>= ContentDefine.CONTENT_DOMAIN_TAX and <= ContentDefine.CONTENT_SIEGE_SCHEDULE)
                or ContentDefine.CONTENT_OCCUPY_WAR;
            CNotice.Refuse(CLocalization.GetValue(isOfWars ? "Msg_ComingSoon" : "Msg_ComingSoon_Common"));
        }
        return on;
    }

    internal static string Combine(string start, string url) =>
        url.Length == 0 ? start : url.Contains("://", StringComparison.Ordinal) ? url : PathHelper.UrlCombine(start, url);

    private static void UseLive() =>
        (DownloadUrl, ServerUrl, ServerAuthUrl, ServerAppleAuthUrl) =
        (SettingData.DownloadUrl, SettingData.ServerUrl, SettingData.ServerAuthUrl, SettingData.ServerAppleAuthUrl);

    private static void UseReview() =>
        (DownloadUrl, ServerUrl, ServerAuthUrl, ServerAppleAuthUrl) =
        (SettingData.DownloadUrl_REVIEW, SettingData.ServerUrl_REVIEW,
            SettingData.ServerAuthUrl_REVIEW, SettingData.ServerAppleAuthUrl_REVIEW);

    private static void UseQA() =>
        (DownloadUrl, ServerUrl, ServerAuthUrl, ServerAppleAuthUrl) =
        (SettingData.DownloadUrl_QA, SettingData.ServerUrl_QA, SettingData.ServerAuthUrl_QA, SettingData.ServerAppleAuthUrl_QA);
}

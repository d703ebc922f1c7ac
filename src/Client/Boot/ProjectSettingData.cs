using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tiv;

/// <summary>The settings file can't be used. The message names the file and what is wrong.</summary>
internal sealed class SettingsFault(string message, Exception cause) : Exception(message, cause);

/// <summary>
/// The installation's settings: addresses, environment, and the secrets shared with its servers. Read from a JSON file with these
/// names as keys; the game never writes it.
/// </summary>
internal sealed class ProjectSettingData
{
    public ProjectSetting.EServer Server = ProjectSetting.EServer.Develop;
    public ProjectSetting.EMaketType MaketType = ProjectSetting.EMaketType.LOCAL;
    public ProjectSetting.EAssetBundleType AssetBundleType = ProjectSetting.EAssetBundleType.ResourceLoad;
    public bool DEBUG = true;
    public string ServerUrl = "";
    public string ServerAuthUrl = "";
    public string DownloadUrl = "";
    public string ServerAppleAuthUrl = "";
    public string ServerUrl_REVIEW = "";
    public string ServerAuthUrl_REVIEW = "";
    public string DownloadUrl_REVIEW = "";
    public string ServerAppleAuthUrl_REVIEW = "";
    public string ServerUrl_QA = "";
    public string ServerAuthUrl_QA = "";
    public string DownloadUrl_QA = "";
    public string ServerAppleAuthUrl_QA = "";
    public string s_TablePath = "Table";

    /// <summary>Address of the privacy page.</summary>
    public string PrivacyUrl = "";

    /// <summary>The language of the first start; null means the system's language if the game has it, otherwise English.</summary>
    public CLocalization.ELanguage? DefultLanguage;

    /// <summary>16 characters; decrypts the session key of a game server.</summary>
    public string UnwrapKey = "";

    /// <summary>32 characters; encrypts the local settings files.</summary>
    public string OptionKey = "";

    /// <summary>Secret shared with the sign-in service, to sign requests.</summary>
    public string SignInPrefix = "";

    /// <summary>Secret shared with the world-list service, to sign requests.</summary>
    public string WorldListPrefix = "";

    // The operator's accounts at outside services; empty if a service isn't used.
    public string PackageName = "tiv";
    public string FirebaseAppID = "";
    public string FirebaseWebClientID = "";
    public string FacebookDisplayName = "";
    public string FacebookAppID = "";
    public string FacebookClientToken = "";
    public string AFDevKey = "";

    /// <summary>Folder for what is saved about this server. Each server has its own, as each has its own accounts.</summary>
    public string ServerFolder =>
        Path.Combine("servers",
            Uri.TryCreate(ServerAuthUrl, UriKind.Absolute, out Uri? place) ? $"{place.IdnHost.Replace(':', '-')}-{place.Port}" : "unnamed");

    /// <summary>Moves the local services to other ports, so that several worlds can run side by side.</summary>
    public void MovePorts(int by)
    {
        DownloadUrl = Moved(DownloadUrl);
        ServerUrl = Moved(ServerUrl);
        ServerAuthUrl = Moved(ServerAuthUrl);

        string Moved(string address) => Uri.TryCreate(address, UriKind.Absolute, out Uri? place)
            ? new UriBuilder(place) { Port = place.Port + by }.Uri.AbsoluteUri
            : address;
    }

    /// <summary>Reads the settings file. If it can't be used, the exception says in one sentence why.</summary>
    public static ProjectSettingData Read(string path)
    {
        try
        {
            ProjectSettingData data = JsonSerializer.Deserialize(File.ReadAllBytes(path), SettingsFormat.Default.ProjectSettingData)
                ?? throw new InvalidDataException("it is empty");
            return data.UnwrapKey.Length != 16 ? throw new InvalidDataException("UnwrapKey needs 16 characters")
                : data.OptionKey.Length != 32 ? throw new InvalidDataException("OptionKey needs 32 characters")
                : data;
        }
        catch (Exception error) when (error is JsonException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            throw new SettingsFault(error is JsonException { LineNumber: { } line }
                ? $"{path}, line {line + 1}: {error.Message.Split(" Path:")[0].Split(" LineNumber:")[0]}"
                : $"{path}: {error.Message}", error);
        }
    }
}

/// <summary>The compiler generates the reader: reflection at each start would take longer than reading the file.</summary>
[JsonSourceGenerationOptions(
    IncludeFields = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, RespectNullableAnnotations = true,
    Converters = [typeof(ByName<ProjectSetting.EServer>), typeof(ByName<ProjectSetting.EMaketType>),
        typeof(ByName<ProjectSetting.EAssetBundleType>), typeof(ByName<CLocalization.ELanguage>)])]
[JsonSerializable(typeof(ProjectSettingData))]
internal sealed partial class SettingsFormat : JsonSerializerContext;

/// <summary>Accepts names only: a number could stand for a member that doesn't exist.</summary>
internal sealed class ByName<T>() : JsonStringEnumConverter<T>(namingPolicy: null, allowIntegerValues: false) where T : struct, Enum;

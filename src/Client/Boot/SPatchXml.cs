/*
 * Turns the downloaded version file into an immutable record and compares its build numbers with
 * this client's. Read collects the child elements of Patch into a name-to-text table and fills the
 * record from it, so the order of the elements in the file doesn't matter. Content that can't be
 * parsed becomes null instead of an exception, and ProjectVersion.Download then asks again.
 * VersionState is worked out at each call from the two build numbers and
 * ProjectVersion.BUILD_VERSION.
 */
using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Tiv;

/// <summary>The service's version file: which clients it accepts, whether it is open, and its addresses.</summary>
internal sealed record SPatchXml
{
    public string AppVersion { get; private init; } = "";
    public int BuildVersion { get; private init; }
    /// <summary>
    /// The oldest build still accepted, looked at only if BuildVersion is above the client's. For
    /// client 26071400 and BuildVersion 26071500, a minimum of 26071400 gives MinVersion and
    /// 26071401 gives LowVersion.
    /// </summary>
    public int BuildVersionMin { get; private init; }
    public ProjectVersion.EPatchState PatchState { get; private init; }
    public string StoreURL { get; private init; } = "";
    public string PatchURL { get; private init; } = "";
    public string EventURL { get; private init; } = "";
    public string HelpURL { get; private init; } = "";
    public string MovieURL { get; private init; } = "";
    public string NoticeURL { get; private init; } = "";

    /// <summary>How this client's version compares with the service's.</summary>
    public ProjectVersion.EVersionState VersionState =>
        BuildVersion == ProjectVersion.BUILD_VERSION ? ProjectVersion.EVersionState.CurVersion
        : BuildVersion < ProjectVersion.BUILD_VERSION ? ProjectVersion.EVersionState.HighVersion
        : BuildVersionMin <= ProjectVersion.BUILD_VERSION ? ProjectVersion.EVersionState.MinVersion
        : ProjectVersion.EVersionState.LowVersion;

    /// <summary>Null if the file isn't a version file; this counts as no answer.</summary>
    public static SPatchXml? Read(byte[] file)
    {
        try
        {
            // Given a text reader, the XML parser takes the characters as already decoded, so an
            // encoding named in the XML declaration has no effect. The StreamReader also drops a
            // byte order mark.
            using var reader = new StreamReader(new MemoryStream(file), Encoding.UTF8);
            Dictionary<string, string> values = [];
            foreach (XElement value in XDocument.Load(reader).Descendants("Patch").Elements())
            {
                // If a name occurs twice, the later element wins.
                values[value.Name.LocalName] = value.Value.Trim();
            }
            // XML without a Patch element, or with an empty one, gives no values and counts as
            // unreadable. A missing or non-numeric build number makes int.Parse throw, which also
            // ends in null. A missing or unknown PatchState, or one in other letter case, becomes
            // Patch, so only an exact "Open" opens the service.
            return values.Count == 0 ? null : new SPatchXml
            {
                AppVersion = Text("AppVersion"),
                BuildVersion = int.Parse(Text("BuildVersion"), CultureInfo.InvariantCulture),
                BuildVersionMin = int.Parse(Text("BuildVersionMin"), CultureInfo.InvariantCulture),
                PatchState = Text("PatchState") switch
                {
                    "Open" => ProjectVersion.EPatchState.Open,
                    "Close" => ProjectVersion.EPatchState.Close,
                    _ => ProjectVersion.EPatchState.Patch,
                },
                StoreURL = Text("StoreURL"),
                PatchURL = Text("PatchURL"),
                EventURL = Text("EventURL"),
                HelpURL = Text("HelpURL"),
                MovieURL = Text("MovieURL"),
                NoticeURL = Text("NoticeURL"),
            };

            string Text(string name) => values.GetValueOrDefault(name, "");
        }
        catch (Exception error) when (error is XmlException or FormatException or OverflowException)
        {
            Logger.Warning($"The service's own description can't be read: {error.Message}");
            return null;
        }
    }
}

/*
 * Answers GET requests that match no community page. A name of the form Dev_*.xml gets patch
 * information built in memory, even without a package folder; other names are looked up directly
 * in that folder. Part then sends the whole file or the rest from a given byte.
 */
using System.Globalization;
using System.Net;
using System.Xml.Linq;

namespace Tiv.LocalWorld.Web;

/// <summary>The patch file, which every client reads first, and packages to download.</summary>
internal sealed class PatchFiles(string? folder, WebFaults faults)
{
    private const string ClientBuild = "26071400";

    public WebAnswer Answer(string path, string? range)
    {
        // Decoding comes after the cut at the last slash, so an encoded slash stays in the name:
        // "a%2Fb" becomes "a/b", which differs from its own file name and gets 404 below.
        string name = WebUtility.UrlDecode(path[(path.LastIndexOf('/') + 1)..]);
        if (name.StartsWith("Dev_", StringComparison.Ordinal) && name.EndsWith(".xml", StringComparison.Ordinal))
        {
            return WebAnswer.Text(PatchInformation().ToString(), "application/xml; charset=utf-8");
        }
        if (folder == null || name.Length == 0 || name != Path.GetFileName(name) || name is "." or "..")
        {
            return WebAnswer.Status(404);
        }
        string file = Path.Combine(folder, name);
        return File.Exists(file) ? Part(File.ReadAllBytes(file), range) : WebAnswer.Status(404);
    }

    /// <summary>
    /// The faults are read at each request, so a switched value shows in the next answer.
    /// </summary>
    private XElement PatchInformation() => new("Patch",
        new XElement("AppVersion", "3.1.221"),
        new XElement("ProtocolVersion", "3.13"),
        new XElement("BuildVersion", faults.BuildVersion ?? ClientBuild),
        new XElement("BuildVersionMin", "20082701"),
        new XElement("PatchState", faults.PatchState ?? "Open"),
        new XElement("StoreURL"),
        new XElement("PatchURL"),
        new XElement("EventURL"),
        new XElement("HelpURL"),
        new XElement("MovieURL"),
        new XElement("NoticeURL"));

    /// <summary>Answers a request for a file, or for the rest of it after an interrupted download ("bytes=1000-").</summary>
    private static WebAnswer Part(byte[] content, string? range)
    {
        if (range == null
            || !range.StartsWith("bytes=", StringComparison.Ordinal)
            || !int.TryParse(range.AsSpan(6, range.Length - 7), NumberStyles.None, CultureInfo.InvariantCulture, out int from)
            || !range.EndsWith('-'))
        {
            // A range with an end, such as "bytes=0-99", also gets the whole file.
            return new WebAnswer(200, "application/octet-stream", content);
        }
        // The last position is inclusive: from 1000 in 5000 bytes gives "bytes 1000-4999/5000".
        return from >= content.Length
            ? WebAnswer.Status(416)
            : new WebAnswer(206, "application/octet-stream", content.AsMemory(from), $"bytes {from}-{content.Length - 1}/{content.Length}");
    }
}

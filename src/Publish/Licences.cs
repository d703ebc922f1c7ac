/*
 * Builds the licence text from the package list that the restore has left and from the folders of
 * the packages. Gather takes the shipped packages of one operating system, adds the .NET runtime,
 * and writes for each a heading from its nuspec file and then its notices. Packages that bring no
 * notice are collected apart and share one MIT text at the end, which is taken from another
 * package. If such a package has any other licence, the whole run stops with an exception.
 */
using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Tiv.Publish;

/// <summary>Gathers the licences of all packages that are part of the program, from the packages themselves.</summary>
internal static class Licences
{
    /// <summary>
    /// A package counts as shipped if one of these groups lists a file other than "_._", with which
    /// NuGet marks an empty folder.
    /// </summary>
    private static readonly string[] s_shipped = ["runtime", "native"];
    private const string Common = "MIT";
    private const string CommonStart = "Permission is hereby granted";
    private static readonly string[] s_notices = ["LICENSE", "LICENCE", "NOTICE", "COPYING", "THIRD-PARTY-NOTICES"];

    /// <param name="restored">The file in which the build has listed the program's packages.</param>
    public static string Gather(string restored, string system)
    {
        using JsonDocument notes = JsonDocument.Parse(File.ReadAllBytes(restored));
        string packages = notes.RootElement.GetProperty("packageFolders").EnumerateObject().First().Name;
        IEnumerable<string> used = notes.RootElement
            .GetProperty("targets")
            .GetProperty($"net10.0/{system}")
            .EnumerateObject()
            .Where(IsShipped)
            .Select(static package => package.Name);
        string runtime = $"Microsoft.NETCore.App.Runtime.{system}";
        // The runtime isn't among the targets but is downloaded separately, with a version range:
        // "[1.2.3, 1.2.3]" becomes "1.2.3". Single throws if the runtime is missing or listed
        // twice.
        string version = notes.RootElement
            .GetProperty("project")
            .GetProperty("frameworks")
            .GetProperty("net10.0")
            .GetProperty("downloadDependencies")
            .EnumerateArray()
            .Single(package => package.GetProperty("name").ValueEquals(runtime))
            .GetProperty("version")
            .GetString()!
            .Trim('[', ']')
            .Split(',')[0];

        var text = new StringBuilder("Tiv contains the packages below. Notices that several of them share stand once.\n");
        var written = new HashSet<string>();
        var bare = new StringBuilder();
        // The runtime gets the same form as the other names, "name/version", which is also the
        // path of its folder.
        foreach (string package in used.Append($"{runtime}/{version}"))
        {
            // NuGet writes these folders in lower case, which matters on file systems that tell
            // the cases apart.
            string folder = Path.Combine(packages, package.ToLowerInvariant());
            // Elements are compared by local name, because the XML namespace differs between
            // nuspec files.
            XElement description = XDocument.Load(Directory.GetFiles(folder, "*.nuspec").Single()).Root!.Elements()
                .Single(static part => part.Name.LocalName == "metadata");
            text.Append($"\n==== {package.Replace('/', ' ')}: {Describe(description)}\n");
            // Sorted, so that the text doesn't depend on the order in which the file system lists
            // the files.
            string[] notices = [.. Directory.GetFiles(folder).Where(IsNotice).Order(StringComparer.Ordinal).Select(File.ReadAllText)];
            // Add returns false for a text that is already in the set, so a notice shared by
            // several packages is written only under the first.
            foreach (string notice in notices.Where(written.Add))
            {
                text.Append($"\n{notice.ReplaceLineEndings("\n").Trim()}\n");
            }
            // This counts the notices found, not those written: a package whose notices all stood
            // earlier isn't bare.
            if (notices.Length == 0)
            {
                bare.Append(Value(description, "license") == Common
                    ? $"{package.Split('/')[0]}: Copyright (c) {Value(description, "authors")}\n"
                    : throw new InvalidDataException($"{package} comes without its terms."));
            }
        }
        // At least one package has to bring the MIT text, even if no package is bare, because
        // First throws when it finds none.
        string terms = written.First(static notice => notice.Contains(CommonStart, StringComparison.Ordinal)).ReplaceLineEndings("\n");
        string common = terms[terms.IndexOf(CommonStart, StringComparison.Ordinal)..].Trim();
        return text.Append($"\n==== The {Common} licence of those that bring no text of it\n\n{bare}\n{common}\n").ToString();
    }

    /// <summary>Whether a package is part of the program. Others are only needed for building, or belong to another operating system.</summary>
    private static bool IsShipped(JsonProperty package) =>
        package.Value.GetProperty("type").ValueEquals("package")
            && s_shipped.Any(kind =>
                package.Value.TryGetProperty(kind, out JsonElement files)
                    && files.EnumerateObject().Any(static file => !file.Name.EndsWith("_._", StringComparison.Ordinal)));

    /// <summary>
    /// Case and ending don't matter: "license.txt" and "LICENSE.md" both match, but "LICENSE-MIT"
    /// doesn't.
    /// </summary>
    private static bool IsNotice(string file) =>
        s_notices.Contains(Path.GetFileNameWithoutExtension(file), StringComparer.OrdinalIgnoreCase);

    private static string Describe(XElement package)
    {
        string?[] parts =
        [
            Value(package, "copyright") ?? Value(package, "authors"), Value(package, "license"),
            Value(package, "licenseUrl"), Value(package, "projectUrl"),
        ];
        return string.Join(", ", parts.OfType<string>());
    }

    private static string? Value(XElement package, string name) =>
        package.Elements().FirstOrDefault(part => part.Name.LocalName == name)?.Value;
}

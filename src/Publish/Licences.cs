using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Tiv.Publish;

/// <summary>The notices of all packages that are part of the program, from the packages themselves.</summary>
internal static class Licences
{
    private static readonly string[] s_shipped = ["runtime", "native"];
    private static readonly string[] s_notices = ["LICENSE", "LICENCE", "NOTICE", "COPYING", "THIRD-PARTY-NOTICES"];

    /// <param name="restored">What the build noted about the program's packages.</param>
    public static string Gather(string restored, string system)
    {
        using JsonDocument notes = JsonDocument.Parse(File.ReadAllBytes(restored));
        string packages = notes.RootElement.GetProperty("packageFolders").EnumerateObject().First().Name;
        IEnumerable<string> used = notes.RootElement.GetProperty("targets").GetProperty($"net10.0/{system}").EnumerateObject().Where(IsShipped).Select(static package => package.Name);
        string runtime = $"Microsoft.NETCore.App.Runtime.{system}";
        string version = notes.RootElement.GetProperty("project").GetProperty("frameworks").GetProperty("net10.0").GetProperty("downloadDependencies").EnumerateArray()
            .Single(package => package.GetProperty("name").ValueEquals(runtime)).GetProperty("version").GetString()!.Trim('[', ']').Split(',')[0];

        var text = new StringBuilder("Tiv contains the packages below. Notices that several of them share stand once.\n");
        var written = new HashSet<string>();
        foreach (string package in used.Append($"{runtime}/{version}"))
        {
            string folder = Path.Combine(packages, package.ToLowerInvariant());
            text.Append($"\n==== {package.Replace('/', ' ')}: {Describe(Directory.GetFiles(folder, "*.nuspec").Single())}\n");
            foreach (string notice in Directory.GetFiles(folder).Where(IsNotice).Order(StringComparer.Ordinal).Select(File.ReadAllText).Where(written.Add))
            {
                text.Append($"\n{notice.ReplaceLineEndings("\n").Trim()}\n");
            }
        }
        return text.ToString();
    }

    /// <summary>Others only help to build, or belong to another system.</summary>
    private static bool IsShipped(JsonProperty package) =>
        package.Value.GetProperty("type").ValueEquals("package") &&
        s_shipped.Any(kind => package.Value.TryGetProperty(kind, out JsonElement files) && files.EnumerateObject().Any(static file => !file.Name.EndsWith("_._", StringComparison.Ordinal)));

    private static bool IsNotice(string file) => s_notices.Contains(Path.GetFileNameWithoutExtension(file), StringComparer.OrdinalIgnoreCase);

    private static string Describe(string description)
    {
        XElement package = XDocument.Load(description).Root!.Elements().Single(static part => part.Name.LocalName == "metadata");
        string? Value(string name) => package.Elements().FirstOrDefault(part => part.Name.LocalName == name)?.Value;
        return string.Join(", ", new[] { Value("copyright") ?? Value("authors"), Value("license"), Value("licenseUrl"), Value("projectUrl") }.OfType<string>());
    }
}

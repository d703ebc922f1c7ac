using System.Security.Cryptography;
using System.Text;
using Tiv.Content.Figures;
using Tiv.Content.Maps;
using Tiv.Content.Models;

namespace Tiv.Content;

/// <summary>Finished content, made anew whenever its sources or the builder have changed.</summary>
internal static class ContentBuild
{
    private const string Stamp = "built-from";

    /// <summary>Returns the folder of the finished files.</summary>
    public static string Ensure(string sources, string output)
    {
        string state = State(sources);
        string stamp = Path.Combine(output, Stamp);
        if (!File.Exists(stamp) || File.ReadAllText(stamp) != state)
        {
            if (Directory.Exists(output))
            {
                Directory.Delete(output, recursive: true);
            }
            Write(Path.Combine(output, "Table"), TableBuilder.Build(sources));
            Write(Path.Combine(output, "Scenes"), MapBuilder.BuildAll(sources, TableBuilder.ReadLabels(sources)).ToDictionary(static map => $"Map_{map.Key}.map", static map => map.Value.Write()));
            WriteModels(output);
            File.WriteAllText(stamp, state);
        }
        return output;
    }

    private static void Write(string folder, Dictionary<string, byte[]> files)
    {
        Directory.CreateDirectory(folder);
        foreach ((string name, byte[] file) in files)
        {
            File.WriteAllBytes(Path.Combine(folder, name), file);
        }
    }

    private static void WriteModels(string folder)
    {
        Parallel.ForEach(FigureModels.All().Concat(SceneryModels.All()), model =>
        {
            string path = Path.Combine(folder, model.Key + ".model");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, ModelFile.Write(model.Value()));
        });
    }

    private static string State(string sources)
    {
        var state = new StringBuilder(typeof(ContentBuild).Module.ModuleVersionId.ToString());
        foreach (FileInfo file in new DirectoryInfo(sources).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(static file => file.FullName, StringComparer.Ordinal))
        {
            state.Append(file.FullName, sources.Length, file.FullName.Length - sources.Length).Append(file.Length).Append(file.LastWriteTimeUtc.Ticks);
        }
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(state.ToString())));
    }
}

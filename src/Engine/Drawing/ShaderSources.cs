/*
 * Builds both stages of a GPU program from embedded text, each beginning with the same version,
 * switches and common.glsl.
 */
using System.Reflection;

namespace Tiv.Engine;

/// <summary>Puts the shaders of the world together from their files.</summary>
internal static class ShaderSources
{
    public static GpuProgram Program(string name, string vertex, string fragment, string[] fragmentParts, params string[] switches)
    {
        // GLSL wants #version first, and the defines must precede common.glsl and later text for
        // their #ifdefs to see them.
        string start = "#version 330 core\n" + string.Concat(switches.Select(static on => $"#define {on}\n")) + File("common.glsl");
        string tone = switches.Contains("CHEAP") ? File("tone.glsl") : "";
        return new GpuProgram(name, start + tone + File(vertex), start + tone + string.Concat(fragmentParts.Select(File)) + File(fragment));
    }

    private static string File(string name)
    {
        using Stream stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name)
            ?? throw new InvalidOperationException($"The shader {name} is missing from the program.");
        using var reader = new StreamReader(stream);
        // The added newline keeps a file's last line from running into the next file's first.
        return reader.ReadToEnd() + "\n";
    }
}

namespace Tiv.Content;

/// <summary>
/// Finds the folder with the sources of the content: beside the program, in a folder above it, or among the resources
/// of a macOS program.
/// </summary>
internal static class ContentFolder
{
    public static string Find()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            string[] places = [Path.Combine(folder.FullName, "content"), Path.Combine(folder.FullName, "Resources", "content")];
            if (Array.Find(places, static place => Directory.Exists(Path.Combine(place, "tables"))) is { } content)
            {
                return content;
            }
        }
        throw new DirectoryNotFoundException("The folder content is missing; it lies beside the program or above it.");
    }
}

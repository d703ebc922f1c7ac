namespace Tiv.Content;

/// <summary>Where the sources lie: beside the program or above it.</summary>
internal static class ContentFolder
{
    public static string Find()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            string content = Path.Combine(folder.FullName, "content");
            if (Directory.Exists(Path.Combine(content, "tables")))
            {
                return content;
            }
        }
        throw new DirectoryNotFoundException("The folder content is missing; it lies beside the program or above it.");
    }
}

namespace Tiv.Content;

/// <summary>The texts for players, each in English and in Korean.</summary>
internal sealed class PlayerTexts
{
    private const string Between = " | ";

    /// <summary>The texts in windows, by their keys.</summary>
    public SortedDictionary<string, string[]> Windows { get; } = new(StringComparer.Ordinal);

    /// <summary>The names of things, by their keys.</summary>
    public SortedDictionary<string, string[]> Names { get; } = new(StringComparer.Ordinal);

    public static bool IsPair(string text) => text.Contains(Between, StringComparison.Ordinal);

    public static string[] Pair(string text) => text.Split(Between, 2);

    /// <summary>The text in a language. There are only English and Korean; all other languages get the English text.</summary>
    public static string In(CLocalization.ELanguage language, string[] text) => text[language == CLocalization.ELanguage.Korean ? ^1 : 0];

    public void Read(string folder)
    {
        foreach (string path in Directory.EnumerateFiles(folder, "*.txt"))
        {
            string file = Path.GetFileName(path);
            if (file == "system.txt")
            {
                continue;
            }
            SortedDictionary<string, string[]> texts = file == "names.txt" ? Names : Windows;
            foreach ((string key, SourceValue value) in SourceFile.Settings(path).Values)
            {
                if (!texts.TryAdd(key, [.. Pair(value.Text).Select(SourceText.Plain)]))
                {
                    throw new SourceFault(file, value.Line, $"the text {key} is written twice");
                }
            }
        }
    }
}

using System.Text;

namespace Tiv;

/// <summary>Search for names.</summary>
internal static partial class StringHelper
{
    private const int Vowels = 21, Ends = 28;

    /// <summary>The keys typed for each part of a Korean syllable.</summary>
    private static readonly string[] s_begins = "ㄱ ㄲ ㄴ ㄷ ㄸ ㄹ ㅁ ㅂ ㅃ ㅅ ㅆ ㅇ ㅈ ㅉ ㅊ ㅋ ㅌ ㅍ ㅎ".Split(' ');
    private static readonly string[] s_vowels = "ㅏ ㅐ ㅑ ㅒ ㅓ ㅔ ㅕ ㅖ ㅗ ㅗㅏ ㅗㅐ ㅗㅣ ㅛ ㅜ ㅜㅓ ㅜㅔ ㅜㅣ ㅠ ㅡ ㅡㅣ ㅣ".Split(' ');
    private static readonly string[] s_ends = " ㄱ ㄲ ㄱㅅ ㄴ ㄴㅈ ㄴㅎ ㄷ ㄹ ㄹㄱ ㄹㅁ ㄹㅂ ㄹㅅ ㄹㅌ ㄹㅍ ㄹㅎ ㅁ ㅂ ㅂㅅ ㅅ ㅆ ㅇ ㅈ ㅊ ㅋ ㅌ ㅍ ㅎ".Split(' ');

    /// <summary>
    /// True if the typed text is part of the name. Korean is compared key by key, because an unfinished syllable looks different:
    /// while typing 나루검, the field shows 나룩 for a moment.
    /// </summary>
    public static bool Finds(string name, string typed) => Typed(name).Contains(Typed(typed), StringComparison.OrdinalIgnoreCase);

    private static string Typed(string text)
    {
        var typed = new StringBuilder();
        foreach (char c in text)
        {
            if (c is >= '가' and <= '힣')
            {
                int syllable = c - '가';
                typed.Append(s_begins[syllable / Ends / Vowels]).Append(s_vowels[syllable / Ends % Vowels]).Append(s_ends[syllable % Ends]);
            }
            else if (!char.IsWhiteSpace(c) && !char.IsPunctuation(c))
            {
                typed.Append(c);
            }
        }
        return typed.ToString();
    }
}

/*
 * Keeps two word filters, one for chat and one for names. Load fills a filter from its table;
 * after that, IsCheck and Filter pass the text on to the text filter inside. The flag given at
 * creation tells whether a row has a second string with its kind.
 */
using System.Globalization;

namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CFilter s_ChatFilter = new(true);
    public static readonly CFilter s_NameFilter = new(false);

    public static CFilter ChatFilter => s_ChatFilter;
    public static CFilter NameFilter => s_NameFilter;

    /// <summary>Forbidden words for chat and names. The list for chat also has harmless words that contain a forbidden one.</summary>
    internal sealed class CFilter(bool bType)
    {
        private const int Exception = 1;

        private readonly CTextFilter m_TextFilter = new();

        public bool IsCheck(string _text) => m_TextFilter.IsCheck(_text);
        public string Filter(string _text) => m_TextFilter.Filter(_text);

        public void Load(string _strFileName, bool keepRows = true)
        {
            var reader = new CTableReader(Contents(_strFileName));
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                string word = reader.ReadString();
                // Only the chat list has a second string in each row. For names, && skips the
                // reading, which would otherwise swallow the next word. A kind that isn't a number
                // leaves the word forbidden.
                if (bType && int.TryParse(reader.ReadString(), CultureInfo.InvariantCulture, out int kind) && kind == Exception)
                {
                    m_TextFilter.AddExceptTextFilter(word);
                }
                else
                {
                    m_TextFilter.AddTextFilter(word);
                }
            }
        }
    }
}

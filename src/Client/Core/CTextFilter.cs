/*
 * Finds words with two letter trees, one for forbidden words and one for exceptions. IsCheck and
 * Filter walk through the text and call Match at each position they reach; Match tries the
 * exceptions first and reports how many characters to step over. Words and text are both put in
 * upper case letter by letter, which makes the comparison ignore case.
 */
namespace Tiv;

/// <summary>Masks forbidden words, in upper or lower case, but not in the exceptions: harmless words that contain a forbidden one.</summary>
internal sealed class CTextFilter
{
    private readonly CTextFilterNode m_Root = new();
    private readonly CTextFilterNode m_ExceptRoot = new();

    public void AddTextFilter(string word) => Add(m_Root, word);
    public void AddExceptTextFilter(string word) => Add(m_ExceptRoot, word);

    public bool IsCheck(string text)
    {
        for (int at = 0; at < text.Length;)
        {
            if (Match(text.AsSpan(at), out int count))
            {
                return true;
            }
            // An exception is stepped over as a whole, so a forbidden word inside it isn't found:
            // with "ass" forbidden and "class" excepted, the walk jumps 5 characters. The minimum
            // of 1 keeps the loop moving where nothing matched.
            at += Math.Max(count, 1);
        }
        return false;
    }

    public string Filter(string text)
    {
        char[]? masked = null;
        for (int at = 0; at < text.Length;)
        {
            if (Match(text.AsSpan(at), out int count))
            {
                // Copied at the first hit only; a text without hits is returned as it is. Matching
                // goes on in the unmasked text, and the mask keeps the length, so positions agree
                // in both.
                masked ??= text.ToCharArray();
                masked.AsSpan(at, count).Fill('*');
            }
            at += Math.Max(count, 1);
        }
        return masked == null ? text : new string(masked);
    }

    private static void Add(CTextFilterNode root, string word)
    {
        CTextFilterNode node = root;
        foreach (char letter in word)
        {
            node = node.AddKey(char.ToUpperInvariant(letter));
        }
        // Marks the end of the word without clearing a mark already there. An empty word leaves
        // the root unmarked.
        node.IsLastNode |= word.Length > 0;
    }

    /// <summary>
    /// False with a count above 0 means an exception begins here, and the caller has to skip that
    /// many characters.
    /// </summary>
    private bool Match(ReadOnlySpan<char> text, out int count)
    {
        count = Longest(m_ExceptRoot, text);
        if (count > 0)
        {
            return false;
        }
        count = Longest(m_Root, text);
        return count > 0;
    }

    /// <summary>
    /// Length of the longest word that begins at the start of the text, or 0. With "ab" and "abcd"
    /// in the tree, "abcx" gives 2: the walk goes on past "ab" but keeps its length when "abcd"
    /// fails.
    /// </summary>
    private static int Longest(CTextFilterNode root, ReadOnlySpan<char> text)
    {
        int longest = 0;
        CTextFilterNode? node = root;
        for (int i = 0; i < text.Length && (node = node.FindKey(char.ToUpperInvariant(text[i]))) != null; i++)
        {
            if (node.IsLastNode)
            {
                longest = i + 1;
            }
        }
        return longest;
    }

    private sealed class CTextFilterNode
    {
        private readonly Dictionary<char, CTextFilterNode> m_Hash = [];

        /// <summary>True if a word ends at this node.</summary>
        public bool IsLastNode { get; set; }

        public CTextFilterNode AddKey(char key) => m_Hash.GetOrCreateValue(key);
        public CTextFilterNode? FindKey(char key) => m_Hash.GetValueOrDefault(key);
    }
}

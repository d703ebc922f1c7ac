/*
 * Provides the tables of emotes, chat emoticons and tagged icons. For the emotes,
 * CollectClassEmoticonList has to run once the table is loaded; it sorts the rows into one list
 * for each class, and DicClass is empty before that. The other two tables add nothing to their
 * base classes.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CEmoticon Emoticon { get; } = new();
    public static CChatEmoticon ChatEmoticon { get; } = new();
    public static CEmoticonsData EmoticonsData { get; } = new();

    /// <summary>Emotes that characters can perform.</summary>
    internal sealed class CEmoticon : TableNodeDictionary<int, SEmoticon>
    {
        private readonly Dictionary<EPlayerClass, List<SEmoticon>> m_dicClass = [];

        /// <summary>The emotes of each class, in the order of their list.</summary>
        public Dictionary<EPlayerClass, List<SEmoticon>> DicClass => m_dicClass;

        /// <summary>
        /// Within a class, rows are ordered by m_nOneSaleType and then by Index: rows with the
        /// pairs (1, 5), (0, 9) and (0, 3) come out as 3, 9, 5. A class without rows gets no entry,
        /// so look it up with TryGetValue.
        /// </summary>
        public void CollectClassEmoticonList()
        {
            foreach (IGrouping<EPlayerClass, SEmoticon> ofClass in GetKeyList().Select(GetValue).GroupBy(static row => row.m_eClass))
            {
                // Assigning replaces the list of a class, so a second run doesn't double its rows.
                m_dicClass[ofClass.Key] = [.. ofClass.OrderBy(static row => row.m_nOneSaleType).ThenBy(static row => row.Index)];
            }
        }
    }

    /// <summary>Emoticons for the chat.</summary>
    internal sealed class CChatEmoticon : TableNodeDictionary<int, SChatEmoticon>;

    internal sealed class CEmoticonsData : TableLoadList<SEmoticonsData>;

    internal struct SEmoticon
    {
        [Cell] public int Index;
        [Cell] public EPlayerClass m_eClass;
        [Cell(LocalName = true)] public string m_strName;
        [Cell] public string m_strImageName;
        [Cell] public string m_strAnimationKey;
        [Cell] public int m_nOpenType;
        [Cell] public int m_nOneSaleType;
        [Cell] public int m_nMoneyType;
        [Cell] public int m_nMoneyValue;
    }

    internal struct SChatEmoticon
    {
        [Cell] public int Index;
        [Cell] public EPlayerClass m_eClass;
        [Cell(LocalName = true)] public string m_strName;
        [Cell] public string m_strImageName;
        [Cell] public int m_nOpenType;
        [Cell] public int m_nOneSaleType;
        [Cell] public int m_nMoneyType;
        [Cell] public int m_nMoneyValue;
    }

    internal struct SEmoticonsData
    {
        [Cell] public string TagName;
        [Cell] public string IconFile;
    }
}

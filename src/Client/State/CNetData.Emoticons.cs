/*
 * Adds chat emoticons once per id and sorts them by the Index of their table rows.
 */
namespace Tiv;

internal sealed partial class CNetData
{
    public void AddChatEmoticon(int emoticon)
    {
        if (!m_listChatEmoticon.Exists(known => known.m_nEmoticonId == emoticon))
        {
            m_listChatEmoticon.Add(new CEmoticonInfo { m_nEmoticonId = emoticon });
        }
    }

    /// <summary>
    /// Adding appends at the end, so sort after the last addition.
    /// </summary>
    public void SortChatEmoticon() =>
        m_listChatEmoticon.Sort(static (a, b) =>
            CGameTable.Emoticon.GetValue(a.m_nEmoticonId).Index.CompareTo(CGameTable.Emoticon.GetValue(b.m_nEmoticonId).Index));
}

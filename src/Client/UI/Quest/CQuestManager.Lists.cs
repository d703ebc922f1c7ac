/*
 * Sorts the rows of the quest table into one ordered dictionary per quest type, with the main
 * category as key and a list of rows as value. A dictionary is filled when its page is first asked
 * for and kept until SetSortAllQuestData empties it, so that call has to follow a change of the
 * tables. Sub and event quests pass through a class filter on each request. The quest that a page
 * shows comes from the player's present quests or the last completed one, not from these lists.
 */
using Category = System.Collections.Generic.OrderedDictionary<int, System.Collections.Generic.List<Tiv.CGameTable.SQuestData>>;

namespace Tiv;

/// <summary>Lists of all quests by chapter, for the quest window. The newest part of a chapter comes first.</summary>
internal sealed partial class CQuestManager
{
    private readonly Category m_DicQuestSortData = [];
    private readonly Category m_DicSubQuestSortData = [];
    private readonly Category m_DicEventQuestSortData = [];
    private readonly Category dicSeasonQuestSortData = [];

    /// <summary>The next main quest, which may still wait for a level. Null at the end of the story.</summary>
    public static CGameTable.SQuestData? NextChapter =>
        CGameTable.QuestData.TryGet(CNetData.s_Instance.GetCompleteQuestLastIdxData((int)EQuestType.MainQuest), out var done)
        && CGameTable.QuestData.TryGet(done.ListNext_Id?.FirstOrDefault() ?? 0, out var next) ? next : null;

    /// <summary>
    /// Without the first check, a player who hasn't completed any main quest would count as
    /// finished, since NextChapter is null then too.
    /// </summary>
    public static bool IsStoryOver =>
        CNetData.s_Instance.GetCompleteQuestLastIdxData((int)EQuestType.MainQuest) != 0 && NextChapter == null;

    /// <param name="page">Number of the window's tab.</param>
    public Category? GetSortQuestData(int page) => page switch
    {
        1 => Filled(m_DicQuestSortData, EQuestType.MainQuest),
        2 => ForMyClass(Filled(m_DicSubQuestSortData, EQuestType.SubQuest)),
        3 or 6 => ForMyClass(Filled(m_DicEventQuestSortData, EQuestType.EventQuest)),
        4 or 7 => Filled(dicSeasonQuestSortData, EQuestType.SeasonQuest),
        _ => null,
    };

    /// <summary>Builds the lists anew, because the tables may have changed.</summary>
    public void SetSortAllQuestData()
    {
        foreach (Category lists in (Category[])[m_DicQuestSortData, m_DicSubQuestSortData, m_DicEventQuestSortData, dicSeasonQuestSortData])
        {
            // An empty dictionary is the sign for Filled to read the table again. Main and season
            // pages hand out these very objects, so a caller that still holds one sees it become
            // empty.
            lists.Clear();
        }
    }

    /// <summary>
    /// The name is also empty if the class filter has left no quest in the category.
    /// </summary>
    public string GetCategoryQuestText(int page, int category) =>
        GetSortQuestData(page)?.GetValueOrDefault(category)?.FirstOrDefault().Main_Category_Name ?? "";

    /// <summary>The quest that a page shows: the present one, or else the last one that was completed. Null if there is neither.</summary>
    public QuestData? GetQuestTypeData(int page)
    {
        // Pages 6 and 7 show the same types as 3 and 4; any other page number is itself the type.
        int type = page switch { 6 => (int)EQuestType.EventQuest, 7 => (int)EQuestType.SeasonQuest, _ => page };
        if (m_dicQuestList.TryGetValue(type, out QuestData? followed))
        {
            return followed;
        }
        uint last = CNetData.s_Instance.GetCompleteQuestLastIdxData(type);
        if (last == 0 || !CGameTable.QuestData.IsKey(last))
        {
            return null;
        }
        var done = new QuestData();
        var record = new CNetData.CQuestData { m_nQuestIdx = last, m_nState = (uint)EQuestState.QS_DONE, m_nType = type };
        done.Take(record, CGameTable.QuestData.GetValue(last));
        return done;
    }

    private static Category Filled(Category lists, EQuestType type)
    {
        if (lists.Count > 0)
        {
            return lists;
        }
        foreach (uint key in CGameTable.QuestData.GetKeyList())
        {
            CGameTable.SQuestData row = CGameTable.QuestData.GetValue(key);
            // Rows whose main category is 0 stay out of the window.
            if ((int)row.QuestType == (int)type && row.Main_Category > 0)
            {
                if (!lists.TryGetValue(row.Main_Category, out List<CGameTable.SQuestData>? list))
                {
                    lists.Add(row.Main_Category, list = []);
                }
                list.Add(row);
            }
        }
        foreach (List<CGameTable.SQuestData> list in lists.Values)
        {
            // Sub categories 1, 2, 3 become 3, 2, 1.
            list.Sort(static (a, b) => b.Sub_Category.CompareTo(a.Sub_Category));
        }
        return lists;
    }

    /// <summary>
    /// Copies into a new dictionary, so that the kept lists stay complete for every class. A
    /// category without a fitting quest remains, with an empty list.
    /// </summary>
    private static Category ForMyClass(Category lists)
    {
        EPlayerClass own = CNetData.s_Instance.GetMyPlayerClass();
        var mine = new Category();
        foreach ((int category, List<CGameTable.SQuestData> list) in lists)
        {
            mine.Add(category, list.FindAll(row => row.Player_Class == EPlayerClass.PC_COMMON || row.Player_Class == own));
        }
        return mine;
    }
}

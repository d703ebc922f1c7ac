/*
 * Fills up a received auction page with things that nobody offers, and sorts it. CompleteList
 * chooses by the page's list type: a category list gets its missing items from AddMissingItems and
 * is sorted by Key, while a group list gets the missing levels of one item from AddMissingLevels.
 * An empty answer that follows a favourites page becomes a group list with one blank row. The
 * page's own row list is changed in place, and the sorting treats a wCount of 0 as "not offered".
 */
using static Tiv.CNetData;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>The rows of a list, including items and levels that nobody offers; those come last.</summary>
internal sealed partial class CNetHandler
{
    private const int All = CGameTable.SAuctionCategoryData.Whole;
    private const int LevelsPerGrade = 5;

    private static void CompleteList(AuctionPage page, bool world)
    {
        List<CAuctionData> rows = page.m_currAuctionList;
        if (page.m_currListType == ALT_CATEGORY)
        {
            AddMissingItems(rows, page.Question, world);
            rows.Sort(InCategoryOrder);
        }
        else if (page.m_currListType == ALT_GROUP)
        {
            AddMissingLevels(rows, page.Question, world);
            // Tuples compare from left to right and false comes before true, so an offered row at
            // level 7 stands before an unoffered one at level 0. Within both halves the level
            // rises.
            rows.Sort(static (a, b) => (a.wCount == 0, a.wItemPower).CompareTo((b.wCount == 0, b.wItemPower)));
        }
        else if (page.Before is { m_currListType: ALT_FAVORITE } && rows.Count == 0)
        {
            page.m_currListType = ALT_GROUP;
            rows.Add(new CAuctionData { nItemIndex = page.Question.Item, wItemPower = (ushort)page.Question.Enchant });
        }
    }

    private static void AddMissingItems(List<CAuctionData> rows, AuctionQuestion question, bool world)
    {
        StAuctionListOption filter = question.Filter;
        // With a soul enchant filter, the list keeps just the rows that were received.
        if (filter.bySoulEnchant != 0)
        {
            return;
        }
        HashSet<uint> listed = [.. rows.Select(static row => row.nItemIndex)];
        foreach (uint index in (CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.AUCTIONTYPE) ?? [])
            .Select(static row => row.ItemIndex))
        {
            // IG_MAX and PC_COMMON mean no limit on grade or class. The call to listed.Add has to
            // stay last: it rejects items that are already in the list or come twice in the table,
            // and must only record an item that has passed the other tests.
            if (CGameTable.ItemData.GetValue(index) is { } item && (!world || item.World_Auction_Check)
                && (filter.byGrade == (int)EItemGrade.IG_MAX || filter.byGrade == (int)item.m_Grade)
                && (filter.byJobType == (int)EPlayerClass.PC_COMMON
                    || CGameUtility.IsUseClass((EPlayerClass)filter.byJobType, item.m_UseClass))
                && (Categories(question) is not { } categories || categories.Exists(category => category.Holds(item)))
                && listed.Add(index))
            {
                rows.Add(new CAuctionData { nItemIndex = index });
            }
        }
    }

    private static void AddMissingLevels(List<CAuctionData> rows, AuctionQuestion question, bool world)
    {
        StAuctionListOption filter = question.Filter;
        // The item in the question comes first; the one in the filter counts only if the question
        // has none.
        uint index = question.Item != 0 ? question.Item : filter.nItemIndex;
        if (CGameTable.ItemData.GetValue(index) is not { } item || (world && !item.World_Auction_Check))
        {
            return;
        }
        (int from, int to) = CGameUtility.IsSoulStone(index) ? (0, LevelsPerGrade * ((int)item.m_Grade + 1))
            : CGameUtility.IsEquipment(index) ? (filter.byEnchantMinLevel, filter.byEnchantMaxLevel)
            : (0, rows.Count == 0 ? 0 : All);
        // Both ends are included. A soul stone whose grade has the value 2 gets the levels 0 to
        // 15, as 5 * (2 + 1) = 15, and equipment gets the range of the filter. Any other item with
        // no rows gets the single level 0.
        for (int power = from; power <= to; power++)
        {
            if (!rows.Exists(row => row.wItemPower == power))
            {
                rows.Add(new CAuctionData { nItemIndex = index, wItemPower = (ushort)power });
            }
        }
    }

    /// <summary>The rows of the table for the chosen category; null means all items.</summary>
    private static List<CGameTable.SAuctionCategoryData>? Categories(AuctionQuestion question)
    {
        const int WithOwnSubjects = 1;
        (int main, int sub) = (question.Main, question.Sub);
        // A sub of 0 is looked up as All, except under the main category 1, where 0 is looked up
        // as it is. A pair that the table lacks also gives null, and AddMissingItems then doesn't
        // filter by category.
        return main == 0
            ? null
            : CGameTable.AuctionCategoryData.DataByCategory.GetValueOrDefault(main)
                ?.GetValueOrDefault(sub == 0 && main != WithOwnSubjects ? All : sub);
    }

    private static int InCategoryOrder(CAuctionData a, CAuctionData b) => Key(a).CompareTo(Key(b));

    /// <summary>The order of the rows: offered items first, then by grade and kind.</summary>
    private static (bool, bool, int, int, int, int, uint) Key(CAuctionData row)
    {
        CGameTable.SItemData? item = CGameTable.ItemData.GetValue(row.nItemIndex);
        // The grade is negated to put high grades first: 3 becomes -3 and comes before -1. An item
        // missing from the table counts as 0 in the middle fields, and the item index settles what
        // is still equal.
        return (row.wCount == 0, row.lAuctionUID == 0, -(int)(item?.m_Grade ?? 0), (int)(item?.m_Item_Type ?? 0),
            (int)(item?.ItemSubType ?? 0), (int)(item?.Equip_Slot ?? 0), row.nItemIndex);
    }
}

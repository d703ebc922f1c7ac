/*
 * Loads the game's notices from two tables, one with the schedule and colour of each group and one
 * with the messages. GroupID links the two. While the messages load, they are also collected by
 * group in DicGroupMessageList.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CGameNoticeSet GameNoticeSetData { get; } = new();
    public static GameNotice GameNoticeData { get; } = new();

    /// <summary>The schedule and colour of each group of notices.</summary>
    internal sealed class CGameNoticeSet : TableLoadList<SGameNoticeSet>;

    internal sealed class GameNotice : TableLoadList<SGameNotice>
    {
        /// <summary>The messages of each group in order.</summary>
        public Dictionary<uint, List<string>> DicGroupMessageList { get; } = [];

        protected override int LoadData(CTableReader reader, out SGameNotice row)
        {
            // The base has to fill the row first, as its group and message are needed next. Rows
            // (7, a), (9, b) and (7, c) give group 7 the messages a and c.
            base.LoadData(reader, out row);
            DicGroupMessageList.GetOrCreateValue(row.GroupID).Add(row.Message);
            return 0;
        }
    }

    internal struct SGameNoticeSet
    {
        [Cell] public uint GroupID;
        [Cell] public DateTime Start_Time;
        [Cell] public DateTime End_Time;
        [Cell] public string Color;
    }

    internal struct SGameNotice
    {
        [Cell] public uint GroupID;
        [Cell] public string Message;
    }
}

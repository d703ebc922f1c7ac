/*
 * Describes the list of events, the missions for novices and the settings shared by events.
 * CEventList adds a search by event type to its table, while CEventConfig is a single object with
 * one field per setting. Times arrive as text in private properties that only have a setter, which
 * convert them and store the result in the public field beside them.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CEventConfig EventConfig { get; } = new();
    public static CEventList EventList { get; } = new();
    public static CEventNovice EventNovice { get; } = new();

    internal sealed class CEventList : TableLoadDictionary<uint, SEventList>
    {
        public SEventList? GetBingoEventData() => First(EMIssionType.MI_TYPE_BINGO);

        public SEventList? GetMatchEventData() => First(EMIssionType.MI_TYPE_MATCH);

        /// <summary>
        /// Goes through the rows and returns the first with this type, or null if there is none.
        /// Opening times and levels aren't checked, so a caller that needs a running event has to
        /// test them itself. If several rows share a type, the order of m_dicValue decides.
        /// </summary>
        private SEventList? First(EMIssionType type)
        {
            foreach (SEventList row in m_dicValue.Values)
            {
                if (row.Type == (int)type)
                {
                    return row;
                }
            }
            return null;
        }
    }

    internal sealed class SEventList
    {
        [Cell] public uint GroupID;
        /// <summary>
        /// Holds the number of an EMIssionType, which is why First casts before it compares.
        /// </summary>
        [Cell] public int Type;
        [Cell] public string Prefab = "";
        [Cell] public string NameKey = "";
        [Cell] public int OpenLevel;
        [Cell] public uint NextGroupID;
        [Cell] public bool CompleteHideCheck;
        public DateTime OpenTime;
        /// <summary>
        /// Receives the raw cell; other code reads OpenTime. A cell of "0" becomes
        /// GameTimer.UNIX_LOCAL_TIME, so the event counts as open from the start. There is no
        /// fallback for text that can't be read, as there is in SeasonTime.
        /// </summary>
        [Cell] private string OpenTime_Cell { set => OpenTime = OpeningTime(value); }
        public DateTime CloseTime;
        [Cell] private string CloseTime_Cell { set => CloseTime = OpeningTime(value); }
        [Cell] public int ResetType;
        [Cell] public uint EventItemIndex;
        [Cell] public int EventCashValue;
        [Cell] public int FuncCashValue;
        [Cell] public int C2SReqDelay;
        [Cell] public int EventLimitCount;
    }

    internal sealed class CEventNovice : TableNodeDictionary<uint, SEventNovice>;

    /// <summary>
    /// A struct, unlike the other rows here: assigning it to a variable copies it, and changes to
    /// the copy don't reach the table. In a default value MissionNameKey is null, not empty.
    /// </summary>
    internal struct SEventNovice
    {
        [Cell] public uint Index;
        [Cell] public EMIssionType EventType;
        [Cell] public uint GroupID;
        [Cell] public int MissionNum;
        [Cell] public string MissionNameKey;
        [Cell] public EQuestMissionType MissionType;
        [Cell] public int MissionTarget;
        [Cell] public int MissionCount;
        [Cell] public ERewardType RewardType;
        [Cell] public uint RewardID;
        [Cell] public int RewardCount;
    }

    internal sealed class CEventConfig
    {
        public DateTime Dice_DateStart;
        [Cell] private string Dice_DateStart_Cell { set => Dice_DateStart = OpeningTime(value); }
        public DateTime Dice_DateEnd;
        [Cell] private string Dice_DateEnd_Cell { set => Dice_DateEnd = OpeningTime(value); }
        [Cell] public int Dice_LevelMin;
        [Cell] public int Dice_LevelMax;
        [Cell] public string Dice_TextTitle = "";
        [Cell] public int Dice_FinishLimitCount;
        [Cell] public int Dice_ResetType;
        [Cell] public int Dice_CoolTime;
        [Cell] public uint Dice_NormalDiceItemIndex;
        [Cell] public int Dice_NormalDiceUseLimitCount;
        [Cell] public int Dice_CashDiceUseLimitCount;
        [Cell] public int Dice_CashValue;
        [Cell] public int Dice_BGResetLimitCount;
        [Cell] public int Dice_BGCashValue;
        [Cell] public string PCImage = "";
        /// <summary>
        /// One limit for each equipment slot; earrings, bracelets and rings have separate limits
        /// for left and right.
        /// </summary>
        [Cell] public int ItemChange_LimitCount_UPPER;
        [Cell] public int ItemChange_LimitCount_LOWER;
        [Cell] public int ItemChange_LimitCount_WEAPON;
        [Cell] public int ItemChange_LimitCount_HEAD;
        [Cell] public int ItemChange_LimitCount_GLOVE;
        [Cell] public int ItemChange_LimitCount_FOOT;
        [Cell] public int ItemChange_LimitCount_INNER;
        [Cell] public int ItemChange_LimitCount_BELT;
        [Cell] public int ItemChange_LimitCount_NECKLACE;
        [Cell] public int ItemChange_LimitCount_EARRING_L;
        [Cell] public int ItemChange_LimitCount_EARRING_R;
        [Cell] public int ItemChange_LimitCount_BRACELET_L;
        [Cell] public int ItemChange_LimitCount_BRACELET_R;
        [Cell] public int ItemChange_LimitCount_RING_L;
        [Cell] public int ItemChange_LimitCount_RING_R;
        [Cell] public int ItemChange_LimitCount_SEAL;
        [Cell] public int ItemChange_LimitCount_RELIC;
        [Cell] public int ItemChange_LimitCount_HOLYTHING;
        [Cell] public int ItemChange_LimitCount_RUNE;
        [Cell] public int ItemChange_LimitCount_BROACH;
        [Cell] public int ItemChange_LimitCount_TIARA;
        [Cell] public int ItemChange_LimitCount_TALISMAN;
    }
}

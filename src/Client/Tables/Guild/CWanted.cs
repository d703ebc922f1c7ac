/*
 * Holds the bounty settings as one set of values, with two methods that turn an amount or a count
 * into a grade or a price. Both methods work only from the fields of the one shared object, so the
 * settings must be filled before they are called; until then the fields are zero.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CWanted WantedData { get; } = new();

    internal sealed class CWanted
    {
        [Cell] public int LevelMin;
        [Cell] public int DayAddMax;
        [Cell] public int ListMax;
        [Cell] public int TotalWanted;
        [Cell] public int PrizeMoneyMin;
        [Cell] public int PrizeMoneyMax;
        [Cell] public int WantedTime;
        [Cell] public int Brokerage;
        /// <summary>
        /// Grade1 and Grade2 are the inclusive upper bounds that GradeOf tests in turn, so Grade1
        /// has to be below Grade2 for grade 2 to occur. With bounds of 100 and 500, a bounty of 100
        /// is grade 1, 101 and 500 are grade 2, and 501 or more is grade 3.
        /// </summary>
        [Cell] public int Grade1;
        [Cell] public int Grade2;
        [Cell] public int Grade3;
        [Cell] public int Grade1DeadPenaltyEXP;
        [Cell] public int Grade2DeadPenaltyEXP;
        [Cell] public int Grade3DeadPenaltyEXP;
        [Cell] public int Grade1DeadPenaltyDropMax;
        [Cell] public int Grade2DeadPenaltyDropMax;
        [Cell] public int Grade3DeadPenaltyDropMax;
        [Cell] public int Battle_Mockery_Message_Gold;
        [Cell] public int Battle_Teleport_cash;
        [Cell] public int Battle_Teleport_Time;
        /// <summary>
        /// The suffix is one more than the count given to GetCurrentGuildWantedPay: a count of 0
        /// costs this, and 3 costs the fourth price.
        /// </summary>
        [Cell] public int Battle_GuildWanted_Cash_01;
        [Cell] public int Battle_GuildWanted_Cash_02;
        [Cell] public int Battle_GuildWanted_Cash_03;
        [Cell] public int Battle_GuildWanted_Cash_04;
        /// <summary>
        /// Also the price for counts above 4, as the switch sends whatever isn't 0 to 3 here.
        /// </summary>
        [Cell] public int Battle_GuildWanted_Cash_05;
        [Cell] public int Battle_GuildWanted_DayAddMax;
        [Cell] public int Battle_GuildWanted_Total;
        [Cell] public int Battle_Teleport_Range;
        [Cell] public uint Battle_Teleport_BuffID;
        [Cell] public int Battle_GuildWanted_Max;
        [Cell] public int Battle_Teleport_DeBuffTime;
        [Cell] public int Battle_Teleport_DeBuffDelayTime;

        /// <summary>The grade of a bounty, from 1 to 3, by its diamonds.</summary>
        public byte GradeOf(int cash) => (byte)(cash <= Grade1 ? 1 : cash <= Grade2 ? 2 : 3);

        /// <summary>The price of a guild's next bounty, after this many earlier ones.</summary>
        public int GetCurrentGuildWantedPay(int count) => count switch
        {
            0 => Battle_GuildWanted_Cash_01,
            1 => Battle_GuildWanted_Cash_02,
            2 => Battle_GuildWanted_Cash_03,
            3 => Battle_GuildWanted_Cash_04,
            _ => Battle_GuildWanted_Cash_05,
        };
    }
}

/*
 * Describes the roulettes and their rewards. A roulette row has its opening times, price, reward
 * group and the layout of its wheel, which Sections gathers from numbered columns into pairs.
 * Reward rows carry a group and a tier of their own.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CRouletteData RouletteData { get; } = new();
    public static CRouletteReward RouletteReward { get; } = new();

    internal sealed class CRouletteData : TableNodeDictionary<uint, SRouletteData?>;

    internal sealed class SRouletteData
    {
        [Cell] public int Index;
        [Cell] public int Use_Class;
        [Cell] public int Roulette_Type;
        /// <summary>
        /// Both times are kept as the text of the cell and have to be parsed before use.
        /// </summary>
        [Cell] public string Open_Time = "";
        [Cell] public string Close_Time = "";
        [Cell] public uint Item_index;
        [Cell] public int Item_Value;
        [Cell] public int Money_Type;
        [Cell] public int Money_Value;
        [Cell] public int Reward_Group;
        [Cell] public int Tier_Num;
        [Cell] public string Roulette_Img_Name = "";
        /// <summary>
        /// The widths of the tiers. Sections pairs each with the Roulette_Sequence of the same
        /// number, which is the middle.
        /// </summary>
        [Cell] public int Roulette_Tier_Section1;
        [Cell] public int Roulette_Tier_Section2;
        [Cell] public int Roulette_Tier_Section3;
        [Cell] public int Roulette_Tier_Section4;
        [Cell] public int Roulette_Tier_Section5;
        [Cell] public int Roulette_Tier_Section6;
        [Cell] public int Roulette_Tier_Section7;
        [Cell] public int Roulette_Sequence1;
        [Cell] public int Roulette_Sequence2;
        [Cell] public int Roulette_Sequence3;
        [Cell] public int Roulette_Sequence4;
        [Cell] public int Roulette_Sequence5;
        [Cell] public int Roulette_Sequence6;
        [Cell] public int Roulette_Sequence7;

        /// <summary>The position and width of each tier on the wheel, in degrees. Wider ones are more likely.</summary>
        public (int Middle, int Width)[] Sections
        {
            // Builds a new array on each call, so keep the result when looping over it.
            get
            {
                (int, int)[] all =
                [
                    (Roulette_Sequence1, Roulette_Tier_Section1), (Roulette_Sequence2, Roulette_Tier_Section2),
                    (Roulette_Sequence3, Roulette_Tier_Section3), (Roulette_Sequence4, Roulette_Tier_Section4),
                    (Roulette_Sequence5, Roulette_Tier_Section5), (Roulette_Sequence6, Roulette_Tier_Section6),
                    (Roulette_Sequence7, Roulette_Tier_Section7),
                ];
                // Keeps the first Tier_Num pairs. The clamp prevents an empty wheel and a slice
                // beyond the seven columns: 3 gives three pairs, 0 gives one and 9 gives seven.
                return all[..Math.Clamp(Tier_Num, 1, all.Length)];
            }
        }
    }

    internal sealed class CRouletteReward : TableNodeDictionary<uint, SRouletteReward?>;

    internal sealed class SRouletteReward
    {
        [Cell] public int index;
        [Cell] public int Reward_Group;
        [Cell] public int Tier;
        [Cell] public uint Reward_Item_index;
        [Cell] public int Reward_Item_Value;
        [Cell] public int Display_Item;
    }
}

/*
 * Holds the tables for drawing pets: the draws, repeated draws, the pets on display and the timing
 * of the draw animation. CPetPickData answers questions about a grade and kind of draw by
 * searching its rows. The display table takes its number of columns from the pet config, so that
 * config has to be loaded before display rows are read.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPetPickData PetPickData { get; } = new();
    public static CPetRePickData PetRePickData { get; } = new();
    public static CPetPickDisplayData PetPickDisplayData { get; } = new();
    public static CPetPickEventData PetPickEventData { get; } = new();

    internal sealed class CPetPickData : TableNodeDictionary<uint, SPetPickData>
    {
        /// <summary>How many pets this kind of draw needs.</summary>
        public int GetPetPickCntData(EPatGrade _Grade, PetPickType _PickType) => Find(_Grade, _PickType).Pet_Combine_Amount;

        /// <summary>
        /// Find gives a default row when nothing matches, so the type is compared again to tell a
        /// real row from that one. This works only while Fusion_New isn't the enum's zero value.
        /// </summary>
        public bool GetPetNewPickData(EPatGrade _Grade) => Find(_Grade, PetPickType.Fusion_New).Pet_Pick_Type == PetPickType.Fusion_New;

        /// <summary>
        /// Goes through the keys and fetches rows one by one until the first match, so the cost
        /// grows with the table. Without a match the result is a default row, which makes
        /// GetPetPickCntData return 0.
        /// </summary>
        private SPetPickData Find(EPatGrade grade, PetPickType type) =>
            m_dicSrcPosition.Keys.Select(GetValue).FirstOrDefault(row => row.Pet_Pick_Type == type && row.Pet_Grade == grade);
    }

    internal struct SPetPickData
    {
        [Cell] public uint Index;
        [Cell] public PetPickType Pet_Pick_Type;
        [Cell] public EPatGrade Pet_Grade;
        [Cell] public int Pet_Combine_Amount;
        [Cell] public int HopeEffect_Prob;
        [Cell] public int FinalEffect_Prob;
        public List<int> DisplayGroupID;
        /// <summary>
        /// One cell holds several group numbers separated by commas, such as "3,7,12", and they end
        /// up in DisplayGroupID.
        /// </summary>
        [Cell] private string DisplayGroupID_Cell { set => DisplayGroupID = Numbers<int>(value, ','); }
        [Cell] public int DisplayCount;
        [Cell] public string Store_Pet_Img;
    }

    internal sealed class CPetRePickData : TableNodeDictionary<uint, SPetRePickData>;

    internal struct SPetRePickData
    {
        [Cell] public EPatGrade Pet_Grade;
        [Cell] public int Re_Pick_Count;
        [Cell] public EPropertType Money_Type;
        [Cell(Count = 5)] public List<int> Money_Values;
        [Cell] public uint PickGroup_ID;
        public List<int> DisplayGroupID;
        [Cell] private string DisplayGroupID_Cell { set => DisplayGroupID = Numbers<int>(value, ','); }
        [Cell] public int DisplayCount;
    }

    internal sealed class CPetPickDisplayData : TableNodeDictionary<int, SPetPickDisplayData>;

    internal struct SPetPickDisplayData
    {
        [Cell] public uint Group_Id;
        [Cell(CountOf = nameof(PetCount), NonZero = true)] public List<uint> Pet_Ids;

        /// <summary>
        /// Named by CountOf above, so the number of id columns follows the config. Before the
        /// config is loaded this is 0.
        /// </summary>
        private static int PetCount => m_cPetConfig.Pet_DISPLAY_COUNT;
    }

    internal sealed class CPetPickEventData : TableNodeDictionary<int, SPetPickEventData>
    {
        /// <summary>
        /// The numbers are written out because the table stores plain integers:
        /// SPetPickEventData.StopEvent is an int and needs a cast to compare with these.
        /// </summary>
        public enum EStopEventType
        {
            ESET_JustStop = 0,
            ESET_TurnBack = 1,
            ESET_KeepGoing = 2,
        }
    }

    internal struct SPetPickEventData
    {
        [Cell] public uint Index;
        [Cell] public float EventTime;
        [Cell] public float FullSpeedTime;
        [Cell] public float FullSpeedValue;
        [Cell] public float DecelerationValue;
        [Cell] public float MinSpeedValue;
        [Cell] public float ExpectEffectTimeMin;
        [Cell] public float ExpectEffectTimeMax;
        [Cell] public float FixedEffectTime;
        [Cell] public int StopEvent;
        [Cell] public float OverAngle;
        [Cell] public float TurnBackSpeed;
    }
}

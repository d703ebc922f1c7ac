/*
 * Describes titles, the effects of titles and the title registers with their rewards, each in a
 * table with a uint key. There is no logic here: the structs only state which cells make up a row.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// Also sets the Count of List_Title_Effect, so changing it changes how many cells a row of
    /// that table must have.
    /// </summary>
    public const int MAX_TITLE_EFFECT_COUNT = 5;

    public static CTitle TitleData { get; } = new();
    public static CTitleEffect TitleEffectData { get; } = new();
    public static CTitleRegister TitleRegisterData { get; } = new();

    internal sealed class CTitle : TableNodeDictionary<uint, STitle>;

    internal struct STitle
    {
        [Cell] public uint Index;
        [Cell] public ETitleType Title_Type;
        [Cell] public ETitleCategory Category;
        [Cell] public EItemGrade Grade;
        [Cell] public ETitleShowType List_Show_Type;
        [Cell(LocalName = true)] public string Name;
        [Cell(LocalName = true)] public string Discript;
        [Cell] public ETitleGetType Get_Type;
        [Cell] public uint Get_Link_ID;
        [Cell(LocalName = true)] public string Get_Link_Desc;
        [Cell] public ETitleEquipType Equip_Type;
        [Cell] public DateTime Effective_End_Day;
        [Cell] public uint Buff_ID;
    }

    internal sealed class CTitleEffect : TableNodeDictionary<uint, STitleEffect>;

    internal struct STitleEffect
    {
        [Cell] public uint Index;
        [Cell] public bool Collection_Show;
        [Cell(LocalName = true)] public string Name;
        /// <summary>
        /// Go by the list's own Count, not by MAX_TITLE_EFFECT_COUNT, since NonZero is set. Copies
        /// of the struct share this list, so a change made through one shows in the others.
        /// </summary>
        [Cell(Count = MAX_TITLE_EFFECT_COUNT, NonZero = true)] public List<uint> List_Title_Effect;
    }

    internal sealed class CTitleRegister : TableNodeDictionary<uint, STitleRegister>;

    internal struct STitleRegister
    {
        [Cell] public uint TitleRegister_Index;
        [Cell] public int TitleRegister_Count;
        [Cell] public ERewardType Complete_Reward_Type;
        [Cell] public uint Complete_Reward_Title;
        [Cell] public int Complete_Reward_Count;
    }
}

/*
 * Holds the tables for pet collections, pet transformations and transcendence goals. Most values
 * are stored as read, but the recipe cells of a transformation are split into three lists that run
 * in parallel.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPetCollection PetCollection { get; } = new();
    public static CPetTransForm PetTransForm { get; } = new();
    public static CPetTranscendAchieve PetTranscendAchieve { get; } = new();

    internal sealed class CPetCollection : TableNodeDictionary<int, SPetCollection>;

    internal struct SPetCollection
    {
        [Cell] public uint nIndex;
        [Cell] public bool bCollectionShow;
        [Cell(LocalName = true)] public string strCollectionName;
        [Cell] public string strCollectionIconName;
        /// <summary>
        /// NonZero is set, so expect fewer than four entries where slots are unused.
        /// </summary>
        [Cell(Count = 4, NonZero = true)] public List<uint> ListPetIdx;
        [Cell(Count = 3, NonZero = true)] public List<uint> ListPetEffect;
    }

    internal sealed class CPetTransForm : TableNodeDictionary<uint, SPetTransForm>;

    internal struct SPetTransForm
    {
        [Cell] public int nIndex;
        [Cell(LocalName = true)] public string strLocalName;
        [Cell] public float fInvenScale;
        [Cell] public uint nRewardSkillIndex;
        /// <summary>
        /// Position i in this list, listRecipeLevel and listRecipeAwaken describes the same recipe,
        /// so never filter or sort one of them alone.
        /// </summary>
        public List<uint> listRecipeIndex;
        public List<uint> listRecipeLevel;
        public List<uint> listRecipeAwaken;
        [Cell(Count = 8)]
        private List<SPetRecipe> listRecipeIndex_Cells
        {
            set
            {
                // Recipes (101, 5, 0) and (102, 7, 1) become [101, 102], [5, 7] and [0, 1].
                // Entries with zeros are kept in all three lists, since dropping one from a single
                // list would shift its positions against the others.
                listRecipeIndex = [.. value.Select(recipe => recipe.Index)];
                listRecipeLevel = [.. value.Select(recipe => recipe.Level)];
                listRecipeAwaken = [.. value.Select(recipe => recipe.Awaken)];
            }
        }
    }

    internal struct SPetRecipe
    {
        [Cell] public uint Index;
        [Cell] public uint Level;
        [Cell] public uint Awaken;
    }

    internal sealed class CPetTranscendAchieve : TableNodeDictionary<int, SPetTranscendAchieve>;

    internal struct SPetTranscendAchieve
    {
        [Cell] public uint Index;
        [Cell] public EPatGrade PetGrade;
        [Cell] public int ByoundType;
        [Cell] public int TargetCount;
        [Cell] public uint Buff_Id;
    }
}

/*
 * Holds the awakening steps of pets and their unique abilities, with the materials each costs.
 * Awakening rows are stored twice while loading: under their own key, and in a list for their
 * grade that GetDataByPetGrade returns. Unique abilities are keyed by pet instead of by row.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPetAwakening PetAwakening { get; } = new();
    public static CPetUniqueAbility PetUniqueAbility { get; } = new();

    internal sealed class CPetAwakening : TableLoadDictionary<uint, SPetAwakening>
    {
        public readonly Dictionary<int, List<SPetAwakening>> optimizedData = [];

        protected override uint LoadData(CTableReader reader, out SPetAwakening data)
        {
            uint key = base.LoadData(reader, out data);
            optimizedData.GetOrCreateValue(data.PetGrade).Add(data);
            return key;
        }

        /// <summary>The steps of a grade, in the order in which they are taken.</summary>
        public List<SPetAwakening> GetDataByPetGrade(int grade) => optimizedData.GetValueOrDefault(grade) ?? [];
    }

    internal struct SPetAwakening
    {
        /// <summary>
        /// Has to stay equal to the Count on AwakeningMaterials, which is written out separately.
        /// </summary>
        public const int TotalMaterialCount = 3;

        [Cell] public uint Index;
        [Cell] public int PetGrade;
        [Cell] public int GradeIndex;
        [Cell(Count = 3)] public List<SPetAwakeningMaterial> AwakeningMaterials;
    }

    internal struct SPetAwakeningMaterial
    {
        [Cell] public int ItemIndex;
        [Cell] public int ItemAmount;
    }

    internal sealed class CPetUniqueAbility : TableLoadDictionary<uint, SPetUniqueAbility>
    {
        protected override uint LoadData(CTableReader reader, out SPetUniqueAbility data)
        {
            base.LoadData(reader, out data);
            // Replaces the base method's key with the pet's, so lookups take a PetIndex and not an
            // Index.
            return data.PetIndex;
        }
    }

    internal struct SPetUniqueAbility
    {
        public const int TotalMaterialCount = 3;

        [Cell] public uint Index;
        [Cell] public uint PetIndex;
        [Cell(Count = 3)] public List<SPetUniqueAbilityMaterial> PetUniqueAbilityMaterials;
        [Cell] public int BuffType;
        [Cell] public int BuffIndex;
        [Cell] public string IconPath;
    }

    internal struct SPetUniqueAbilityMaterial
    {
        [Cell] public int ItemIndex;
        [Cell] public int ItemAmount;
    }
}

namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CPetTransRes petTransRes = new();

    public static CPetTransRes PetTransRes => petTransRes;

    /// <summary>The models of forms, which players take by a skill. There is no file; the data comes from the table of player skills.</summary>
    internal sealed class CPetTransRes : TableLoadDictionary<int, SPetTransRes>
    {
        private const int PetTransform = 2;

        /// <summary>The models to load before a form is shown.</summary>
        public readonly Dictionary<int, Dictionary<string, bool>> prefabList = [];

        public Dictionary<int, Dictionary<string, bool>> PrefabList => prefabList;

        /// <summary>Prepares the table, once the player skills are loaded. This reads all of them.</summary>
        public void SetPetTransformName()
        {
            foreach (uint key in PlayerSkill.GetKeyList())
            {
                if (PlayerSkill.GetValue(key) is { m_SkillKind: PetTransform } skill)
                {
                    AddData((int)skill.m_Index, skill.m_PetTransform_PrefabName, skill.m_PetTransform_MeshName);
                }
            }
        }

        public void AddData(int _nIndex, string _strPrefabName, string[] _strData)
        {
            m_dicValue.TryAdd(_nIndex, new SPetTransRes { index = _nIndex, prefabPath = _strPrefabName, meshName = _strData });
            prefabList.GetOrCreateValue(_nIndex)[_strPrefabName] = true;
        }

        public bool IsPartName(int ptIndex, EPlayerPart part) => GetPartName(ptIndex, part, false) != null;

        /// <summary>The model's name for a part. Forms have no detailed variant.</summary>
        public string? GetPartName(int ptIndex, EPlayerPart part, bool hp) =>
            m_dicValue.TryGetValue(ptIndex, out SPetTransRes row) && row.meshName.ElementAtOrDefault((int)part) is { Length: > 0 } name
                ? name : null;
    }

    internal struct SPetTransRes
    {
        public int index;
        public string prefabPath;
        public string[] meshName;
    }
}

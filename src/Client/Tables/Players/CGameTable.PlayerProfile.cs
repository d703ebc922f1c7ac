/*
 * Holds profile icons and frames, and lists their keys by use type, default state and the player's
 * class. The public methods pass through Own, which narrows the result of Of, except
 * GetAllProfileIndexListByFrame, which uses Of alone and so includes frames of other classes.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPlayerProfileData PlayerProfile { get; } = new();

    internal sealed class CPlayerProfileData : TableLoadDictionary<int, SPlayerProfileData>
    {
        private const int Icon = 1;
        private const int Frame = 2;

        public IEnumerable<int> GetDefaultProfileIndexListByIcon() => Own(Icon, isDefault: true);

        public IEnumerable<int> GetDefaultProfileIndexListByFrame() => Own(Frame, isDefault: true);

        public IEnumerable<int> GetUnDefaultProfileIndexListByIcon() => Own(Icon, isDefault: false);

        public IEnumerable<int> GetUnDefaultProfileIndexListByFrame() => Own(Frame, isDefault: false);

        public IEnumerable<int> GetAllProfileIndexListByFrame() => Of(Frame);

        /// <summary>
        /// Evaluated lazily: the table and MyPlayerClass are read when the result is enumerated,
        /// and again each time. Call ToList to keep a fixed result.
        /// </summary>
        private IEnumerable<int> Of(int useType) => m_dicValue.Keys.Where(key => m_dicValue[key].UseType == useType);

        private IEnumerable<int> Own(int useType, bool isDefault) =>
            Of(useType).Where(key => m_dicValue[key].IsDefaultProfile == isDefault && IsProfileForPlayerClass(key));

        /// <summary>
        /// PC_COMMON rows suit every class; others only the class that MyPlayerClass gives.
        /// </summary>
        private bool IsProfileForPlayerClass(int tableKey) =>
            (EPlayerClass)m_dicValue[tableKey].PlayerClass is var owner && (owner == EPlayerClass.PC_COMMON || owner == MyPlayerClass);
    }

    internal struct SPlayerProfileData
    {
        [Cell] public int Index;
        [Cell] public int UseType;
        [Cell] public int PlayerClass;
        [Cell] public int Grade;
        [Cell] public int VisibleType;
        [Cell(LocalName = true)] public string ProfileName;
        [Cell] public string ProfileImage;
        [Cell] public string ProfileImageAnimation;
        public bool IsDefaultProfile;
        /// <summary>
        /// The cell is inverted: 0 means a default profile, and 1 or any other number means it
        /// isn't one.
        /// </summary>
        [Cell] private int IsDefaultProfile_Cell { set => IsDefaultProfile = value == 0; }
    }
}

/*
 * Keeps the models that characters can wear, looked up by class, kind of part and part number,
 * with a second table of default mesh names beside them. LoadData feeds both from each row and
 * also collects the resource paths of each class. The lookups by number or name go through Parts,
 * while DefPartName reads the array, and an unknown class, part or number ends in false, 0 or an
 * empty string instead of an exception. The defaults are shared static state that loading
 * overwrites, and Clear(true) puts the built-in names back.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>The default parts of each class: head, top, bottoms and weapon. Rows for part 0 in the table replace them.</summary>
    public static readonly string[,] s_aryPlayerDefPart =
    {
        { "wa_face_1", "wa_up_A_5", "wa_lo_A_5", "wa_weapon_AE_1" },
        { "wa_face_1", "wa_up_A_5", "wa_lo_A_5", "wa_weapon_AE_1" },
        { "wa_face_1", "wa_up_A_5", "wa_lo_A_5", "wa_weapon_AE_1" },
        { "wa_face_1", "wa_up_A_5", "wa_lo_A_5", "wa_weapon_AE_1" },
        { "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1" },
        { "wl_FC_A", "wl_up_A_CM", "wl_lo_A_CM", "wl_weapon_S2_D_1" },
        { "lc_FC", "lc_up_CM", "lc_lo_CM", "lc_weapon_1" },
    };

    /// <summary>
    /// Static fields are initialised in textual order, so this must stay below the array that it
    /// clones. It is taken before any row is loaded and gives Clear the built-in names.
    /// </summary>
    private static readonly string[,] s_ownDefParts = (string[,])s_aryPlayerDefPart.Clone();

    public static CPlayerRes PlayerRes { get; } = new();

    /// <summary>The parts that a class can wear, by class, kind of part and number.</summary>
    internal sealed class CPlayerRes : TableLoadDictionary<int, Dictionary<int, Dictionary<int, SPlayerRes>>>
    {
        /// <summary>The models to load before characters of a class are shown.</summary>
        public readonly Dictionary<int, Dictionary<string, bool>> m_dicResPath = [];

        protected override int LoadData(CTableReader reader, out Dictionary<int, Dictionary<int, SPlayerRes>> data)
        {
            SPlayerRes row = reader.Read<SPlayerRes>();
            int playerClass = (int)row.PlayerClass;
            // HasDefault must pass before the array is indexed, since a row may name a class or
            // part that the array has no place for. Such a row is still stored below.
            if (row.Part_Index == 0 && HasDefault(row.PlayerClass, row.Player_Part))
            {
                // Subtracting PC_WARRIOR puts that class in row 0. The part's own number is the
                // column.
                s_aryPlayerDefPart[playerClass - (int)EPlayerClass.PC_WARRIOR, (int)row.Player_Part] = row.Mesh_Name;
            }
            data = m_dicValue.GetOrCreateValue(playerClass);
            // TryAdd keeps the first row if a part number is repeated, where Add would throw.
            data.GetOrCreateValue((int)row.Player_Part).TryAdd(row.Part_Index, row);
            // The dictionary serves as a set: a path shared by many rows is kept once.
            m_dicResPath.GetOrCreateValue(playerClass)[row.ResPath] = true;
            return playerClass;
        }

        public override void Clear(bool blAll)
        {
            base.Clear(blAll);
            if (blAll)
            {
                m_dicResPath.Clear();
                // The array is refilled in place because its field is readonly and other code may
                // hold it. Array.Copy treats it as one run of 7 × 4 = 28 names.
                Array.Copy(s_ownDefParts, s_aryPlayerDefPart, s_ownDefParts.Length);
            }
        }

        public bool IsPartName(EPlayerClass _eClass, EPlayerPart _ePart, int _nIndex) =>
            Parts(_eClass, _ePart)?.ContainsKey(_nIndex) == true;

        /// <summary>The model's name for a part. Number -1 is the class's default.</summary>
        public string GetPartName(EPlayerClass _eClass, EPlayerPart _ePart, int _nIndex, bool bHP)
        {
            // For -1 the plain default name is returned whatever bHP says; DefPartName gives the
            // "_HP" form.
            if (_nIndex == -1)
            {
                return DefPartName(_eClass, _ePart, false);
            }
            if (Parts(_eClass, _ePart) is not { } parts || !parts.TryGetValue(_nIndex, out SPlayerRes row))
            {
                return "";
            }
            return bHP ? row.Mesh_Name_HP : row.Mesh_Name;
        }

        /// <summary>
        /// The second form is built by suffix, not read from Mesh_Name_HP: "wa_face_1" becomes
        /// "wa_face_1_HP".
        /// </summary>
        public string DefPartName(EPlayerClass _eClass, EPlayerPart _ePart, bool bHP) =>
            HasDefault(_eClass, _ePart) ? s_aryPlayerDefPart[_eClass - EPlayerClass.PC_WARRIOR, (int)_ePart] + (bHP ? "_HP" : "") : "";

        /// <summary>The number of a part, found by either of its model names; 0, the default, if it is unknown.</summary>
        public int GetPartIndex(EPlayerClass _eClass, EPlayerPart _ePart, string _name) =>
            string.IsNullOrEmpty(_name)
                ? 0
                : Parts(_eClass, _ePart)?.Values.FirstOrDefault(row => row.Mesh_Name == _name || row.Mesh_Name_HP == _name).Part_Index ?? 0;

        public int GetPartCount(EPlayerClass _eClass, EPlayerPart _ePart) => Parts(_eClass, _ePart)?.Count ?? 0;

        /// <summary>
        /// Returns null if the class or the part has no rows. Unlike GetOrCreateValue in LoadData,
        /// it adds no empty entries.
        /// </summary>
        private Dictionary<int, SPlayerRes>? Parts(EPlayerClass playerClass, EPlayerPart part) =>
            m_dicValue.GetValueOrDefault((int)playerClass)?.GetValueOrDefault((int)part);

        private static bool HasDefault(EPlayerClass playerClass, EPlayerPart part) =>
            playerClass is >= EPlayerClass.PC_WARRIOR and <= EPlayerClass.PC_LANCER
            && part is >= EPlayerPart.PP_HEAD and < EPlayerPart.PP_MAX;
    }

    /// <summary>
    /// GetPartIndex relies on this being a struct: when no name matches, FirstOrDefault yields a
    /// zeroed row, whose Part_Index is 0.
    /// </summary>
    internal struct SPlayerRes
    {
        [Cell] public EPlayerClass PlayerClass;
        [Cell] public EPlayerPart Player_Part;
        [Cell] public int Part_Index;
        [Cell] public string Mesh_Name;
        [Cell] public string Mesh_Name_HP;
        [Cell] public string ResPath;
        [Cell] public string Unused;
    }
}

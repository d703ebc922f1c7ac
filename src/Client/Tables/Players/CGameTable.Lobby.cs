/*
 * Holds the heads a character can have and the sample outfits for the lobby. Outfits are grouped
 * while loading, so the table has one entry for each class, with a list of its rows as the value.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CCustomizeData CustomizeData { get; } = new();
    public static CLobbyPreset LobbyPreset { get; } = new();

    /// <summary>Heads, by the number that is saved as the character's hairstyle.</summary>
    internal sealed class CCustomizeData : TableLoadDictionary<uint, SCustomizeData>;

    internal struct SCustomizeData
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EPlayerClass PlayerClass;
        [Cell] public string Head;
    }

    /// <summary>The sample outfits that each class shows in the lobby.</summary>
    internal sealed class CLobbyPreset : TableLoadDictionary<int, List<SLobbyPreset>>
    {
        /// <summary>
        /// Counts outfits and not classes: three rows for one class and two for another give 5,
        /// while the table has two entries.
        /// </summary>
        public int m_nTotleCount;

        protected override int LoadData(CTableReader reader, out List<SLobbyPreset> data)
        {
            SLobbyPreset row = reader.Read<SLobbyPreset>();
            // Takes the list already stored for the class, so that its earlier rows are kept. The
            // base method isn't called, because it would read a cell row as a whole list.
            data = m_dicValue.GetOrCreateValue((int)row.PlayerClass);
            data.Add(row);
            m_nTotleCount++;
            return (int)row.PlayerClass;
        }
    }

    internal struct SLobbyPreset
    {
        [Cell] public EPlayerClass PlayerClass;
        [Cell] public int CustomType;
        [Cell] public bool HighPolygon;
        [Cell] public string ResPatch;
        [Cell] public SPlayerPart Part;
    }

    internal struct SPlayerPart
    {
        [Cell] public uint Head;
        [Cell] public string Top;
        [Cell] public string Bottom;
        [Cell] public string Weapon;
    }
}

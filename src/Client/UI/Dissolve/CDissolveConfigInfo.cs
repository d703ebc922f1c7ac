using System.Text.Json;

namespace Tiv;

/// <summary>What the salvage window may choose automatically. The choice is saved between sessions.</summary>
internal sealed class CDissolveConfigInfo
{
    private const string ItemsKey = "DissolveConfig_Items";
    private const string GradesKey = "DissolveConfig_Grades";

    private OrderedDictionary<EDissolvePriority, bool> m_dicDissolveItem = [];
    private OrderedDictionary<EItemGrade, bool> m_dicDissolveGrade = [];

    /// <summary>Only normal equipment is allowed until the player has chosen otherwise.</summary>
    public void InitConfig()
    {
        if (Read<EDissolvePriority>(ItemsKey) is { } items && Read<EItemGrade>(GradesKey) is { } grades)
        {
            (m_dicDissolveItem, m_dicDissolveGrade) = (items, grades);
        }
        else
        {
            SetDissolveConfigInfo([true, false, false, false, false], [true, false, false, false]);
        }
    }

    public bool GetDissolveItemInfo(EDissolvePriority kind) => m_dicDissolveItem.GetValueOrDefault(kind);
    public bool GetDissolveGradeInfo(EItemGrade grade) => m_dicDissolveGrade.GetValueOrDefault(grade);

    /// <param name="kinds">One value for each kind of item, from equipment to material.</param>
    /// <param name="grades">One value for each grade, from normal to epic.</param>
    public void SetDissolveConfigInfo(IEnumerable<bool> kinds, IEnumerable<bool> grades)
    {
        m_dicDissolveItem = new(kinds.Index().Select(static entry => KeyValuePair.Create((EDissolvePriority)entry.Index, entry.Item)));
        m_dicDissolveGrade = new(grades.Index().Select(static entry => KeyValuePair.Create((EItemGrade)entry.Index, entry.Item)));
        Write(ItemsKey, m_dicDissolveItem);
        Write(GradesKey, m_dicDissolveGrade);
    }

    /// <summary>Null if nothing was saved, or if it can't be read.</summary>
    private static OrderedDictionary<T, bool>? Read<T>(string key) where T : struct, Enum
    {
        try
        {
            byte[] text = Convert.FromBase64String(Preferences.Current.Get(key, ""));
            if (text.Length == 0)
            {
                return null;
            }
            IEnumerable<KeyValuePair<T, bool>> choices = JsonSerializer.Deserialize<Dictionary<string, bool>>(text)!
                .Select(static entry => KeyValuePair.Create(Enum.Parse<T>(entry.Key), entry.Value));
            return new(choices);
        }
        catch (Exception damaged) when (damaged is FormatException or JsonException or ArgumentException or NullReferenceException)
        {
            return null;
        }
    }

    private static void Write<T>(string key, OrderedDictionary<T, bool> choices) where T : struct, Enum
    {
        Dictionary<string, bool> named = choices.ToDictionary(static entry => entry.Key.ToString(), static entry => entry.Value);
        Preferences.Current.Set(key, Convert.ToBase64String(JsonSerializer.SerializeToUtf8Bytes(named)));
    }
}

using System.Text.Json;

namespace Tiv;

/// <summary>Spare items that can be fed to a force: what each is worth, and which are chosen automatically.</summary>
internal static class ForceFood
{
    private const EItemGrade BestFood = EItemGrade.IG_EPIC;

    public static bool IsFood(CNetData.CItemData item) => item is { m_item_uid: not 0, m_cCnt: > 0 }
        && CUIInven.IsFree(item)
        && !CGameUtility.HasRuneInEquipment(item)
        && CGameUtility.IsEquipment(item.m_item_index)
        && CGameTable.ItemData.GetValue(item.m_item_index) is { ForceUse: true, m_Item_Type: not EItemType.IT_RELIC } row
        && row.m_Grade <= BestFood;

    /// <summary>The table's last row also counts for all higher enchant levels.</summary>
    public static (int Exp, int Gold) Worth(CNetData.CItemData item) =>
        CGameTable.ForceExpTable.GetData(CGameUtility.GetItemGrade(item.m_item_index)) is { Count: > 0 } rows
        && rows[Math.Clamp(item.m_cPower, 0, rows.Count - 1)] is var row
            ? (row.IncreasingValue, row.Cost) : default;

    /// <summary>Chooses the items of the lowest grade first, until they give enough experience.</summary>
    public static List<CNetData.CItemData> Choose(IEnumerable<CNetData.CItemData> items, ForceBatch batch, int need, int most)
    {
        int highest = batch.ApplyEnchantEquipment ? batch.Upgrade : 0;
        List<CNetData.CItemData> chosen = [];
        foreach (CNetData.CItemData item in items
            .Where(item => batch.Grades.Contains(CGameUtility.GetItemGrade(item.m_item_index)) && item.m_cPower <= highest)
            .OrderBy(static item => CGameUtility.GetItemGrade(item.m_item_index)).ThenBy(static item => item.m_cPower).Take(most))
        {
            if (need <= 0)
            {
                break;
            }
            chosen.Add(item);
            need -= Worth(item).Exp;
        }
        return chosen;
    }
}

/// <summary>Which items may be chosen automatically.</summary>
internal sealed record ForceBatch(List<EItemGrade> Grades, int Upgrade, bool ApplyEnchantEquipment)
{
    public const int MaxEnchant = 20;
    private const string Key = "ForceBatchRegistrationConfig";
    private static readonly JsonSerializerOptions s_format = new(JsonSerializerDefaults.Web);

    /// <summary>Loads the player's choice. If there is none, or if it can't be read, only the lowest grade is allowed.</summary>
    public static ForceBatch Load()
    {
        try
        {
            if (Preferences.Current.Get(Key, "") is { Length: > 0 } stored
                && JsonSerializer.Deserialize<ForceBatch>(Convert.FromBase64String(stored), s_format) is { Grades: not null } batch)
            {
                return batch with { Upgrade = Math.Clamp(batch.Upgrade, 0, MaxEnchant) };
            }
        }
        catch (Exception error) when (error is FormatException or JsonException)
        {
            // the saved text is damaged: use the default
        }
        return new ForceBatch([EItemGrade.IG_NARMAL], 0, true);
    }

    public void Save() => Preferences.Current.Set(Key, Convert.ToBase64String(JsonSerializer.SerializeToUtf8Bytes(this, s_format)));
}

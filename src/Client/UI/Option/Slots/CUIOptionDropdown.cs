/*
 * Offers the grades that the game's settings allow, followed by an entry for picking up nothing.
 * OnCreate builds the list and passes a chosen entry to Change, and Show turns a value back into
 * an entry.
 */
namespace Tiv;

/// <summary>A row for the lowest grade of items to pick up. The list of grades opens below it.</summary>
internal sealed class CUIOptionDropdown : CUIOptionSlot
{
    /// <summary>
    /// The place in this list is the value given to Change, so the order matters.
    /// </summary>
    private static readonly string[] s_grades =
    [
        "IG_MAX", "Text_MorethanMagic", "Text_MorethanRare", "Text_MorethanEpic",
        "Text_MorethanLegendry", "Text_MorethanMyth", "Text_MorethanAncient", "Text_MorethanPrimordial",
    ];

    [Authored] private EUseType m_eUseType = 0;
    [Widget] private UIButton m_btnOpen = null!;
    [Widget] private Label m_txtValue = null!;
    [Widget] private CUIDropdownList m_OptionEnumDropdown = null!;
    private int _grades;

    internal enum EUseType
    {
        EOptionRatingPickEquip = 31,
        EOptionRatingPickConsumption = 32,
        EOptionRatingPickMaterial = 33,
    }

    public override Enum UseType => m_eUseType;

    /// <summary>Number of grades above the lowest one that can be chosen.</summary>
    private int Highest => m_eUseType switch
    {
        EUseType.EOptionRatingPickEquip => CGameTable.GameConfig.AcquisitionPickEquip_List,
        EUseType.EOptionRatingPickConsumption => CGameTable.GameConfig.AcquisitionPickConsumption_List,
        _ => CGameTable.GameConfig.AcquisitionPickMaterial_List,
    };

    protected override void OnCreate()
    {
        // If Highest is 3, there are four grades at 0 to 3 and "Text_NoItemPickUp" at 4. The
        // limits keep at least one grade and at most the eight that have a text.
        _grades = Math.Clamp(Highest + 1, 1, s_grades.Length);
        m_OptionEnumDropdown.Initialize();
        foreach (string key in s_grades.Take(_grades).Append("Text_NoItemPickUp"))
        {
            m_OptionEnumDropdown.AddItem(CLocalization.GetValue(key));
        }
        m_OptionEnumDropdown.OnDropdownListItemChanged(at =>
        {
            m_OptionEnumDropdown.Close();
            // The place of the last entry depends on the number of grades, so the fixed value OFF
            // is used instead.
            Change(at == _grades ? (int)COption.ERatingPick.OFF : at);
        });
        m_OptionEnumDropdown.OpenFrom(m_btnOpen);
    }

    protected override void Show(int value)
    {
        // Values above the last grade select the last entry, which relies on OFF not being smaller
        // than _grades.
        m_OptionEnumDropdown.SelectItem(Math.Min(value, _grades));
        m_txtValue.Text = m_OptionEnumDropdown.GetSelectedItemName();
    }
}

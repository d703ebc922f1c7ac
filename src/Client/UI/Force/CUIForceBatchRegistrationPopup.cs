/*
 * Edits the settings for automatic feeding: the allowed grades, whether enchanted items count, and
 * an enchant level. Open copies a ForceBatch into the controls, and nothing is stored until the OK
 * button builds a new one from them and saves it. Closing the popup drops the changes.
 */
namespace Tiv;

/// <summary>Chooses which items may be fed to a force automatically. At least one grade stays chosen.</summary>
internal sealed class CUIForceBatchRegistrationPopup : CUIBase
{
    /// <summary>The grades, from the lowest upwards.</summary>
    [Widget] private Toggle[] _grades = [];
    [Widget] private Toggle enchantedItem = null!;
    [Widget] private Label upgradeValueText = null!;
    [Widget] private Button minusButton = null!;
    [Widget] private Button plusButton = null!;
    [Widget] private Button okButton = null!;
    [Widget] private Button closeButton = null!;
    private int upgradeValue;

    public void Open(ForceBatch batch)
    {
        ACTIVE = true;
        for (int grade = 0; grade < _grades.Length; grade++)
        {
            // A toggle's place in the array is the numeric value of its grade; the OK button
            // relies on the same order when it turns places back into grades.
            _grades[grade].SetQuietly(batch.Grades.Contains((EItemGrade)grade));
        }
        enchantedItem.SetQuietly(batch.ApplyEnchantEquipment);
        // Has to follow the setting of enchantedItem, which Show reads.
        Show(batch.Upgrade);
    }

    protected override void OnCreate()
    {
        foreach (Toggle grade in _grades)
        {
            grade.Changed.Add(_ =>
            {
                // The toggle has already changed here, so if all are off, the one just clicked was
                // the last and is switched on again.
                if (Array.TrueForAll(_grades, static other => !other.On))
                {
                    grade.SetQuietly(true);
                }
            });
        }
        enchantedItem.Changed.Add(_ => Show(upgradeValue));
        // Both buttons wrap around: plus goes from MaxEnchant to 0, minus from 0 to MaxEnchant.
        plusButton.Clicked.Add(() => Show((upgradeValue + 1) % (ForceBatch.MaxEnchant + 1)));
        minusButton.Clicked.Add(() => Show(upgradeValue > 0 ? upgradeValue - 1 : ForceBatch.MaxEnchant));
        closeButton.Clicked.Add(() => ACTIVE = false);
        okButton.Clicked.Add(() =>
        {
            ACTIVE = false;
            IEnumerable<EItemGrade> grades = Enumerable.Range(0, _grades.Length)
                .Where(grade => _grades[grade].On)
                .Select(static grade => (EItemGrade)grade);
            new ForceBatch([.. grades], upgradeValue, enchantedItem.On).Save();
        });
    }

    private void Show(int upgrade)
    {
        upgradeValue = upgrade;
        // Without enchanted items the label reads 0, but upgradeValue is kept, so the number
        // returns when the toggle is switched on again.
        upgradeValueText.Text = $"{(enchantedItem.On ? upgrade : 0)}";
        string? whyOff = Needs.That(enchantedItem.On, "Need_Enchanted");
        CGameUtility.SetButtonActive(minusButton, whyOff);
        CGameUtility.SetButtonActive(plusButton, whyOff);
    }
}

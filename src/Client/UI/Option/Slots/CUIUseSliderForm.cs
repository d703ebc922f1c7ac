/*
 * Lets the player set a numeric option with a slider that runs up to m_nMax in whole steps. Moving
 * it goes through Choose of the base class, which writes the option at once and then calls Save.
 * Save is overridden here to note only a deadline in _saveAt, and OnFrame or OnHidden later does
 * the real saving.
 */
namespace Tiv;

/// <summary>A slider for a volume or a limit. It takes effect at once, and is saved twice a second while the player moves it.</summary>
internal sealed class CUIUseSliderForm : CUIOptionSlot
{
    private const double SaveEvery = 0.5;

    [Authored] private EUseType m_eUSeType = 0;
    [Authored] private int m_nMax = 100;
    [Authored] private string m_strLocalKey = "";
    [Widget] private Slider m_slider = null!;
    [Widget] private Label m_valueText = null!;
    [Widget] private Label m_txtCaption = null!;
    private double? _saveAt;

    /// <summary>
    /// Without Edits, the part after "EOption" must be the name of a COption property:
    /// EOptionBgmVolume edits BgmVolume. If none is found, OptionLink throws when the value is
    /// first read.
    /// </summary>
    internal enum EUseType
    {
        [Edits(nameof(COption.HpPotionAutoUsePercent_S))] EOptionUseAutomaticPotion = 1,
        EOptionMasterVolume = 2,
        EOptionBgmVolume = 3,
        EOptionEffectVolume = 4,
        EOptionAlretVolume = 5,
        EOptionAlramHealthRecoveryNum = 6,
        [Edits(nameof(COption.AlramHealthSettingNum))] EOptionAlramHealth = 7,
        EOptionAlramInventoryNum = 8,
        [Edits(nameof(COption.HpPotionAutoUsePercent_M))] EOptionUseAutomaticPotion_M = 9,
        [Edits(nameof(COption.HpPotionAutoUsePercent_H))] EOptionUseAutomaticPotion_H = 10,
        [Edits(nameof(COption.MPuseMinimumGauge))] EOptionMPUseMinimumGauage = 11,
    }

    public string Caption { set => m_txtCaption.Text = value; }

    public override Enum UseType => m_eUSeType;

    protected override void OnCreate()
    {
        (m_slider.Max, m_slider.Whole) = (m_nMax, true);
        m_slider.Changed.Add(value =>
        {
            Choose((int)value);
            Write((int)value);
        });
    }

    protected override void Show(int value)
    {
        m_slider.SetQuietly(value);
        Write(value);
    }

    /// <summary>
    /// Keeps a deadline that is already set, so steady dragging can't postpone the save. A change
    /// at 10.0 sets 10.5, one at 10.3 leaves it, and both are saved together.
    /// </summary>
    protected override void Save() => _saveAt ??= Clock.RealNow + SaveEvery;

    protected override void OnFrame()
    {
        if (_saveAt <= Clock.RealNow)
        {
            SaveNow();
        }
    }

    protected override void OnHidden()
    {
        if (_saveAt != null)
        {
            SaveNow();
        }
    }

    private void SaveNow()
    {
        _saveAt = null;
        COption.Save();
    }

    private void Write(int value) =>
        m_valueText.Text = CLocalization.Format(m_strLocalKey.Length > 0 ? m_strLocalKey : "Text_Percent", value);
}

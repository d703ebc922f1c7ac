/*
 * Keeps the quality row in step with the rows of the picture, and each sound's switch in step with
 * its volume. UIInitial adds callbacks to the rows, and after that the work goes through Chosen
 * and Change. A chosen quality makes ApplyQuality write a preset into the rows listed in _picture,
 * while a row that departs from the preset sets the quality to CUSTOM. Both directions read
 * GraphicQuality, so it must already hold the new choice when Chosen runs.
 */
using static Tiv.COption;

namespace Tiv;

/// <summary>The page for picture and sound. The quality sets all rows of the picture at once; if the player changes one of them, it becomes "custom".</summary>
internal sealed class CUIOptionEnvironmentView : CUIGroupView
{
    private const float GRAPHIC_QUALITY_CHANGE_DELAY_TIME = 2;
    private const float CloseAfter = 1;
    /// <summary>
    /// Couple gives these volumes to a sound that is switched on while its volume is 0.
    /// </summary>
    private const int UsualMusic = 70;
    private const int UsualSound = 100;

    /// <summary>
    /// The number of the quality is the index here, so the order must match EGraphicQuality. CUSTOM
    /// has no preset and must be ruled out before the list is read.
    /// </summary>
    private static readonly Preset[] s_presets =
    [
        new(EGraphicOption.HIGH, EGraphicOption.HIGHEST, 0, true),
        new(EGraphicOption.HIGH, EGraphicOption.HIGH, 1, true),
        new(EGraphicOption.MIDDLE, EGraphicOption.MIDDLE, 1, true),
        new(EGraphicOption.LOW, EGraphicOption.LOW, 2, false),
    ];

    [Widget] private CUIOptionSlideOnOffSlot m_cOptionSlideOnOffBgmSound = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionSlideOnOffEffectSound = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionSlideOnOffAlertSound = null!;
    [Widget] private CUIUseSliderForm m_cOptionSliderBgmSound = null!;
    [Widget] private CUIUseSliderForm m_cOptionSliderEffectSound = null!;
    [Widget] private CUIUseSliderForm m_cOptionSliderAlertSound = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotGraphicQualitySlot = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotTexture = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotShadow = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotResolution = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotFrameControl = null!;
    [Widget] private CUIOptionEnumSlot m_cEnumSlotShowOtherUser = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cSlideOnOffSlotPostProcess = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cSlideOnOffSlotEtcEffect = null!;
    [Widget] private UIButton m_btnNotToggle = null!;
    /// <summary>
    /// Pairs each row with the function that reads its value from a preset, so that applying a
    /// preset and comparing with it use the same rules.
    /// </summary>
    private (CUIOptionSlot Row, Func<Preset, int> Wanted)[] _picture = [];

    /// <summary>The settings of one quality. The frame rate and the number of visible players use the same three steps.</summary>
    private readonly record struct Preset(EGraphicOption Detail, EGraphicOption Resolution, int Step, bool Effects);

    protected override void UIInitial()
    {
        base.UIInitial();
        m_cEnumSlotGraphicQualitySlot.Chosen.Add(ApplyQuality);
        _picture =
        [
            (m_cEnumSlotTexture, static preset => (int)preset.Detail),
            (m_cEnumSlotShadow, static preset => (int)preset.Detail),
            (m_cEnumSlotResolution, static preset => (int)preset.Resolution),
            (m_cEnumSlotFrameControl, static preset => preset.Step),
            (m_cEnumSlotShowOtherUser, static preset => preset.Step),
            (m_cSlideOnOffSlotPostProcess, static preset => preset.Effects ? 1 : 0),
            (m_cSlideOnOffSlotEtcEffect, static preset => preset.Effects ? 1 : 0),
        ];
        foreach ((CUIOptionSlot row, Func<Preset, int> wanted) in _picture)
        {
            // A row that ApplyQuality has just set equals its preset and leaves the quality alone.
            // If the last preset is active and the player raises the shadow from LOW to HIGH, the
            // values differ and the quality becomes CUSTOM.
            row.Chosen.Add(() =>
            {
                if (GraphicQuality != EGraphicQuality.CUSTOM && row.Value != wanted(s_presets[(int)GraphicQuality]))
                {
                    m_cEnumSlotGraphicQualitySlot.Change((int)EGraphicQuality.CUSTOM);
                }
            });
        }
        m_cEnumSlotFrameControl.Refuses = RefusesFewFrames;
        Couple(m_cOptionSlideOnOffBgmSound, m_cOptionSliderBgmSound, UsualMusic);
        Couple(m_cOptionSlideOnOffEffectSound, m_cOptionSliderEffectSound, UsualSound);
        Couple(m_cOptionSlideOnOffAlertSound, m_cOptionSliderAlertSound, UsualSound);
        m_btnNotToggle.Clicked.Add(static () =>
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.Option);
            CSleepMode.ImmediatelySleepOn();
        });
        // The button's parent is hidden without a CUIManager, because the click closes the window
        // through it.
        m_btnNotToggle.Node.Parent!.ActiveSelf = CUIManager.HasInstance;
    }

    /// <summary>Connects a sound's switch with its volume: switching it on makes it audible, and volume 0 switches it off.</summary>
    private static void Couple(CUIOptionSlot on, CUIOptionSlot volume, int usual)
    {
        // Only a silent volume is replaced: music at 0 goes to 70 when it is switched on, but
        // music at 30 stays at 30.
        on.Chosen.Add(() =>
        {
            if (on.IsOn && !volume.IsOn)
            {
                volume.Change(usual);
            }
        });
        volume.Chosen.Add(() => on.Change(volume.IsOn));
    }

    private void ApplyQuality()
    {
        // CUSTOM stands for the player's own mixture, so the rows keep what they have.
        if (GraphicQuality == EGraphicQuality.CUSTOM)
        {
            return;
        }
        Preset preset = s_presets[(int)GraphicQuality];
        foreach ((CUIOptionSlot row, Func<Preset, int> wanted) in _picture)
        {
            row.Change(wanted(preset));
        }
        // Without a CUIManager the rows still change, but no circle is set and the window stays
        // open.
        if (CUIManager.HasInstance)
        {
            CLoading.SetCircleTime(GRAPHIC_QUALITY_CHANGE_DELAY_TIME);
            CUIManager.s_Instance.CallAfter(CloseAfter, static () => CUIManager.s_Instance.CloseWindow(UI_UID.Option));
        }
    }

    private bool RefusesFewFrames(int choice)
    {
        // NeedsFrames is null or the key of the text that says why 15 frames are not enough. Other
        // choices are accepted without looking at it.
        if (choice != (int)EFrameControl.E_Frame_15 || NeedsFrames is not { } reason)
        {
            return false;
        }
        CNotice.Refuse(CLocalization.GetValue(reason));
        // A refusal also makes the quality CUSTOM, except at HIGHEST. The result true means that
        // the choice was refused.
        if (GraphicQuality != EGraphicQuality.HIGHEST)
        {
            m_cEnumSlotGraphicQualitySlot.Change((int)EGraphicQuality.CUSTOM);
        }
        return true;
    }
}

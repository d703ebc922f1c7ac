/*
 * Shows one crafted effect with its lock, and reveals a new one with a particle effect. SetData
 * must come before Play, because Play picks the particle from the grade stored there. A click on
 * the lock only raises OnClickLock; the icons change with the next SetData.
 */
namespace Tiv;

/// <summary>One of the three effects of an equipment slot. A locked effect stays when the slot is crafted again.</summary>
internal sealed class CUISlotCraftEffectSlot : CUIBase
{
    public const int GRADE_LEGEND = 5;

    [Widget] private Node _trTextGroup = null!;
    [Widget] private Button _btnLock = null!;
    [Widget] private Label _txtEffect = null!;
    [Widget] private Effect _particleNormalEffect = null!;
    [Widget] private Effect _particleLegendEffect = null!;
    [Widget] private Node _goLock = null!;
    [Widget] private Node _goUnlock = null!;
    private int _optionGrade;

    public Signal OnClickLock { get; } = new();

    public void SetData(string text, bool locked, int grade)
    {
        _optionGrade = grade;
        _txtEffect.Text = text;
        // Grades count from 1 here, but the colour lookup gets one less: GRADE_LEGEND (5) is
        // passed as 4.
        _txtEffect.Color = CGameUtility.GetEffectGradeTextColor((MONSTERREGISTER_GRADE)(grade - 1));
        (_goLock.ActiveSelf, _goUnlock.ActiveSelf) = (locked, !locked);
    }

    /// <summary>Uncovers the new effect.</summary>
    public void Play()
    {
        // Switches both particles off first, so that a legend particle doesn't stay on beside a
        // normal one.
        ResetUI(shown: true);
        (_optionGrade == GRADE_LEGEND ? _particleLegendEffect : _particleNormalEffect).Node.ActiveSelf = true;
    }

    public void ResetUI(bool shown)
    {
        _trTextGroup.ActiveSelf = shown;
        _particleNormalEffect.Node.ActiveSelf = _particleLegendEffect.Node.ActiveSelf = false;
    }

    protected override void OnCreate()
    {
        _btnLock.Clicked.Add(OnClickLock.Raise);
        ResetUI(shown: true);
    }
}

/*
 * Runs one imprint step from preview to result. SetData shows the present value and the range of
 * the next step, Press sends the request through _wait, and the window calls SetResult when the
 * server has raised the imprint. Uncover then waits, reveals the numbers and lets the bar grow;
 * after that the exit button calls SetData again for another step, or closes the popup if the
 * imprint is worn. While KeepsSecret is true, the window behind doesn't redraw.
 */
using System.Collections;

namespace Tiv;

/// <summary>Raises an imprint by one step. First it shows the possible gain, then the actual one.</summary>
internal sealed class CUISoulImprintPopup : CUIBase
{
    private const float Suspense = 3;

    /// <summary>By which part of the new value the bar grows in each frame.</summary>
    private const float Growth = 0.02f;

    [Widget] private Picture _track = null!;
    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_ImprintStrat = null!;
    [Widget] private Label m_Text_SliderPoint = null!;
    [Widget] private Label m_Text_SliderMaxPoint = null!;
    [Widget] private Picture m_Slider_ImprintMax = null!;
    [Widget] private Picture m_Slider_Imprint = null!;
    [Widget] private Picture m_Slider_ImprintEffect = null!;
    [Widget] private Effect m_Group_Result = null!;
    [Widget] private UIButton m_Btn_SoulImprint = null!;
    [Widget] private Button m_Btn_Exit = null!;
    [Widget] private Button m_Btn_Close = null!;
    private readonly AnswerWait _wait;
    private ImprintGauge _imprint = null!;
    /// <summary>
    /// The value when SetData last ran. SetResult leaves it alone, so that Uncover can show the
    /// gain as new value minus old.
    /// </summary>
    private int _before;
    private int _points;
    private string _title = "";

    public CUISoulImprintPopup() => _wait = new AnswerWait(this, GiveUp);

    /// <summary>True while the result is known but not shown yet.</summary>
    public bool KeepsSecret { get; private set; }

    public void SetData(ImprintGauge imprint, string title, int points)
    {
        _imprint = imprint;
        _before = imprint.Value;
        _points = points;
        _title = title;
        ACTIVE = true;
        _track.Sprite = CSpriteAtlas.GetItemSprite(imprint.Track?.m_Icon_Img ?? "");
        m_Text_Title.Text = CLocalization.GetValue(title);
        m_Text_Name.Text = imprint.Name;
        m_Group_Result.Node.ActiveSelf = false;
        // The preview is for the step after those already done: with Count 3, the maximum text and
        // the pale end of the bar are those of step 4.
        int next = imprint.Count + 1;
        string gain = imprint.Next is { } step ? $" + ({imprint.Text(step.Status_Min)} ~ {imprint.Text(step.Status_Max)})" : "";
        m_Text_ImprintStrat.Text = imprint.Text(imprint.Value) + gain;
        m_Text_SliderMaxPoint.Text = imprint.MostText(next);
        m_Btn_SoulImprint.Node.GetBelow<Label>()!.Text = imprint.Next is { } cost
            ? CLocalization.Format("Text_ImprintPay", cost.Point)
            : CLocalization.GetValue("Text_ImprintDo");
        m_Text_SliderPoint.Text = $"{imprint.Text(imprint.Value)} / {imprint.Text(imprint.Total)}";
        m_Slider_Imprint.Fill = imprint.Share;
        m_Slider_ImprintMax.Fill = imprint.ReachedShare(next);
        m_Slider_ImprintEffect.Fill = 0;
        // Disabled only if there is a next step and the points don't reach its price. Without a
        // next step the button stays usable, and Press explains that the maximum is reached.
        CGameUtility.SetButtonActive(m_Btn_SoulImprint,
            Needs.That(imprint.Next is not { } price || points >= price.Point, "SoulImprint_NotEnough"));
        ShowButtons(press: !imprint.IsWorn, exit: imprint.IsWorn);
    }

    /// <summary>Called when the server has raised the imprint. After a pause, the bar grows from the old value to the new one.</summary>
    public void SetResult(ImprintGauge imprint, int points)
    {
        (_imprint, _points) = (imprint, points);
        // Both buttons stay hidden until Uncover ends, so neither a new request nor a reset of the
        // view can cut into the animation.
        ShowButtons(press: false, exit: false);
        // Switched off and on again, so that the result effect starts from its beginning.
        // KeepsSecret is set before the routine starts, to hold back draws during the pause.
        m_Group_Result.Node.ActiveSelf = false;
        m_Group_Result.Node.ActiveSelf = KeepsSecret = true;
        StartRoutine(Uncover());
    }

    protected override void OnCreate()
    {
        m_Btn_Close.Clicked.Add(() => ACTIVE = false);
        m_Btn_SoulImprint.Clicked.Add(Press);
        m_Btn_Exit.Clicked.Add(() =>
        {
            if (_imprint.IsWorn)
            {
                ACTIVE = false;
            }
            else
            {
                // Prepares the next step with the imprint and points that SetResult stored.
                SetData(_imprint, _title, _points);
            }
        });
    }

    /// <summary>
    /// If the popup is hidden during the pause, the flag must still fall, or the window behind
    /// would stop redrawing.
    /// </summary>
    protected override void OnHidden() => KeepsSecret = false;

    private void Press()
    {
        if (_imprint.Next == null || _imprint.IsWorn)
        {
            CMessageBox.Show(CLocalization.GetValue("SoulImprint_MaxMessage"), CMessageBox.EButtonType.OK);
        }
        else
        {
            // Hides the buttons while the answer is awaited, so the request can't be sent twice.
            ShowButtons(press: false, exit: false);
            _wait.For(() => CNetHandler.s_Instance.cs_soul_imprint_req(_imprint.Row.Index));
        }
    }

    /// <summary>Closes the popup if the request was refused or not answered. The page behind it shows the present state.</summary>
    public void GiveUp() => ACTIVE = false;

    private void ShowButtons(bool press, bool exit) => (m_Btn_SoulImprint.Node.ActiveSelf, m_Btn_Exit.Node.ActiveSelf) = (press, exit);

    private IEnumerator Uncover()
    {
        yield return Wait.Seconds(Suspense);
        // Must be cleared before the redraw, because the window skips its drawing while this is
        // true.
        KeepsSecret = false;
        Redraw.Ask();
        m_Text_ImprintStrat.Text = $"{_imprint.Text(_imprint.Value)} (+{_imprint.Text(_imprint.Value - _before)})";
        m_Text_SliderMaxPoint.Text = _imprint.MostText(_imprint.Count);
        m_Text_SliderPoint.Text = $"{_imprint.Text(_imprint.Value)} / {_imprint.Text(_imprint.Total)}";
        m_Slider_ImprintMax.Fill = _imprint.ReachedShare(_imprint.Count);
        // Starts at the old fill, which m_Slider_Imprint still shows, and adds 2% of the new share
        // per frame. From 0.4 to 0.5 the step is 0.01, so it takes about ten frames. The line
        // after the loop sets the exact end value.
        for (float share = m_Slider_Imprint.Fill; share < _imprint.Share; share += _imprint.Share * Growth)
        {
            m_Slider_ImprintEffect.Fill = share;
            yield return null;
        }
        m_Slider_ImprintEffect.Fill = _imprint.Share;
        ShowButtons(press: false, exit: true);
    }
}

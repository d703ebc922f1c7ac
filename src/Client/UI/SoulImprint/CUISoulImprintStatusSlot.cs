/*
 * Draws the two kinds of rows in the imprint window: an imprint with its progress, and a step with
 * its price and range. Both get their content from the window through Show and keep no progress of
 * their own. The status slot reports a click through Selected, with itself as argument, so that
 * the window can read Imprint from it. Its lock button selects the imprint and then asks the
 * server.
 */
namespace Tiv;

/// <summary>An imprint and its progress. A locked imprint can't be changed.</summary>
internal sealed class CUISoulImprintStatusSlot : CUIBase
{
    [Widget] private Label m_Text_StatusName = null!;
    [Widget] private Label m_Text_SoulImprintCount = null!;
    [Widget] private Label m_Text_MaxPoint = null!;
    [Widget] private Label m_Text_GaugePoint = null!;
    [Widget] private Picture m_Slider_Base = null!;
    [Widget] private Picture m_Slider_Max = null!;
    [Widget] private Node m_Group_Select = null!;
    [Widget] private Node m_Group_Complete = null!;
    [Widget] private Button m_Btn_Select = null!;
    [Widget] private Button m_Btn_Lock = null!;
    [Widget] private Node m_LockImg = null!;

    public ImprintGauge Imprint { get; private set; } = null!;
    public Signal<CUISoulImprintStatusSlot> Selected { get; } = new();

    public void Show(ImprintGauge imprint, bool selected)
    {
        // Stored first of all, because the click handlers and the window read the imprint from
        // this property and not from the labels.
        Imprint = imprint;
        m_Text_StatusName.Text = imprint.Name;
        m_Text_SoulImprintCount.Text = $"{imprint.Count} / {imprint.Row.Max_Count}";
        // Before the first step there is no reached maximum to show, so the label stays empty.
        m_Text_MaxPoint.Text = imprint.Count > 0 ? imprint.MostText(imprint.Count) : "";
        m_Text_GaugePoint.Text = $"{imprint.Text(imprint.Value)} / {imprint.Text(imprint.Total)}";
        m_Slider_Base.Fill = imprint.Share;
        m_Slider_Max.Fill = imprint.ReachedShare(imprint.Count);
        m_Group_Select.ActiveSelf = selected;
        m_Group_Complete.ActiveSelf = imprint.IsFull;
        m_LockImg.ActiveSelf = imprint.IsLocked;
        // A full imprint can't be toggled by hand, and one with value 0 has nothing to keep.
        // Fullness is checked first, so its message wins.
        CGameUtility.SetButtonActive(m_Btn_Lock,
            Needs.That(!imprint.IsFull, "ERR_MAX_IMPRINT")
            ?? Needs.That(imprint.Value > 0, "SoulImprint_Impossible"));
    }

    protected override void OnCreate()
    {
        m_Btn_Select.Clicked.Add(() => Selected.Raise(this));
        m_Btn_Lock.Clicked.Add(() =>
        {
            Selected.Raise(this);
            // Sends the opposite of the present state. The lock icon isn't touched here; it
            // follows IsLocked at the next Show.
            CNetHandler.s_Instance.cs_soul_imprint_lock_req(Imprint.Row.Index, !Imprint.IsLocked);
        });
    }
}

/// <summary>A step of an imprint: its price, and what it can give.</summary>
internal sealed class CUISoulImprintInfoSlot : CUIBase
{
    [Widget] private Node m_Object_Arrow = null!;
    [Widget] private Label m_Text_SoulImprintCount = null!;
    [Widget] private Label m_Text_SoulImprintStatus_1 = null!;
    [Widget] private Label m_Text_SoulImprintStatus_2 = null!;
    [Widget] private Label m_Text_SoulImprintStatus_3 = null!;
    [Widget] private Label m_Text_SoulImprintPoint = null!;

    public void Show(ImprintGauge imprint, CGameTable.SPointConsumptionData step)
    {
        // Points at the step to be done next: with Count 3, the arrow is at step 4. When the last
        // step is done, no row matches and no arrow is shown.
        m_Object_Arrow.ActiveSelf = step.Count == imprint.Count + 1;
        m_Text_SoulImprintCount.Text = $"{step.Count}";
        m_Text_SoulImprintStatus_1.Text = imprint.Text(step.Status_Min);
        // DataMinValue is an offset and not a value of its own: with Status_Min 10 and
        // DataMinValue 5, the label shows the text for 15.
        m_Text_SoulImprintStatus_2.Text = imprint.Text(step.DataMinValue + step.Status_Min);
        m_Text_SoulImprintStatus_3.Text = imprint.Text(step.Status_Max);
        m_Text_SoulImprintPoint.Text = $"{step.Point}";
    }
}

/*
 * Shows the imprints of one animal at a time, with their steps and the points left to spend. _kind
 * and m_SelectIndex hold the chosen animal and imprint; a tab changes both, a click on a row
 * changes the second, and OnDraw rebuilds the lists from them. Gauges are made anew from the table
 * rows wherever they are needed. The popups send the requests for raising and resetting, and the
 * answers arrive in OnChanged, which passes a result on to the raise popup. Full imprints are
 * locked without the player's doing.
 */
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>Imprints raise the player's stats. Each animal has a few of them; they cost points, which come from the animal's tracks.</summary>
[Window(UI_UID.SoulImprintWindow, "UI/SoulImprintWindow", Layer.Full, Button = "Btn_SoulImprint", Level = 14)]
internal sealed class CUISoulImprintWindow : CUIWindow
{
    [Widget] private CUIListView srCategory = null!;
    [Widget] private CUIListView m_ScrollRectStatus = null!;
    [Widget] private CUIListView m_ScrollRectInfo = null!;
    [Widget] private Label m_Text_SoulCount = null!;
    [Widget] private Button m_Button_Reset = null!;
    [Widget] private Button m_Button_SoulImprint = null!;
    [Widget] private CUISoulImprintPopup m_Popup_SoulImprint = null!;
    [Widget] private CUISoulImprintResetPopup m_Popup_Reset = null!;
    private readonly List<(SoulImprintItemType Kind, SoulImprintTab Tab)> _tabs = [];
    /// <summary>
    /// Indexes for which Seen has already sent a lock request. Without it, each further call before
    /// the server's answer would send the same request again.
    /// </summary>
    private readonly HashSet<int> _lockSent = [];
    private SoulImprintItemType _kind;
    /// <summary>
    /// The Index of a table row, not a position in the list.
    /// </summary>
    private int m_SelectIndex;

    /// <summary>The animals. Each value is the item sub type of the animal's tracks.</summary>
    public enum SoulImprintItemType
    {
        SoulImprint_Destroy = 133,
        SoulImprint_Guard = 134,
        SoulImprint_Extreme = 135,
        SoulImprint_Stigmata = 136,
        SoulImprint_Burn = 162,
        SoulImprint_Harmony = 163,
        SoulImprint_Soar = 164,
        SoulImprint_Insight = 171,
        SoulImprint_Patience = 172,
    }

    private static CNetHandler Net => CNetHandler.s_Instance;
    /// <summary>
    /// Evaluated anew at each use. OfType drops keys whose row is null.
    /// </summary>
    private static IEnumerable<CGameTable.SSoulImprintData> Rows =>
        CGameTable.SoulImprintData.GetKeyList().Select(CGameTable.SoulImprintData.GetValue).OfType<CGameTable.SSoulImprintData>();
    /// <summary>
    /// First throws if no row has this index, so m_SelectIndex must come from an existing row, as
    /// it does in OpenKind and OnSelected.
    /// </summary>
    private ImprintGauge Chosen => new(Rows.First(row => row.Index == m_SelectIndex));

    public override bool Escape()
    {
        CUIBase? popup = m_Popup_SoulImprint.ACTIVE ? m_Popup_SoulImprint : m_Popup_Reset.ACTIVE ? m_Popup_Reset : null;
        if (popup == null)
        {
            return base.Escape();
        }
        popup.ACTIVE = false;
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // One tab per animal, in the order of the table. Sub types that the enum doesn't name get
        // no tab.
        foreach (SoulImprintItemType kind in Rows
            .Select(static row => (SoulImprintItemType)row.ItemSub_Type)
            .Distinct()
            .Where(Enum.IsDefined))
        {
            SoulImprintTab tab = srCategory.AddObject<SoulImprintTab>();
            tab.Set($"{kind}_Tab", () => OpenKind(kind));
            _tabs.Add((kind, tab));
        }
        m_Popup_SoulImprint.ACTIVE = m_Popup_Reset.ACTIVE = false;
        m_Button_Reset.Clicked.Add(OnReset);
        // The lambda reads the selection at the time of the click, so the popup gets the imprint
        // chosen then.
        m_Button_SoulImprint.Clicked.Add(() => m_Popup_SoulImprint.SetData(Chosen, $"{_kind}Progress", Points(_kind)));
        this.Hear(Net.SoulImprintsChanged, OnChanged);
        // Needs the tabs from the loop above and sets m_SelectIndex before the first draw.
        OpenKind(_tabs[0].Kind);
    }

    /// <summary>
    /// Gives 0 if the player has no entry for this animal.
    /// </summary>
    private static int Points(SoulImprintItemType kind) =>
        CNetData.s_Instance.m_mySoulImprintPointInfoData.Find(points => points.m_nImprintType == (int)kind)?.m_nAvailablePoint ?? 0;

    private void OpenKind(SoulImprintItemType kind)
    {
        _kind = kind;
        m_SelectIndex = Rows.First(row => row.ItemSub_Type == (int)kind).Index;
        Seen();
    }

    /// <summary>Removes the mark for news, and locks imprints that are full: changing them could only make them worse.</summary>
    private void Seen()
    {
        UISignal.SetSignal(UISignal.ESignalType.Btn_SoulImprint, false);
        foreach (ImprintGauge imprint in Rows.Where(row => row.ItemSub_Type == (int)_kind).Select(static row => new ImprintGauge(row)))
        {
            // Add comes last in the condition, so an index enters the set only when the imprint is
            // full and unlocked, and Add is true just the first time.
            if (imprint is { IsFull: true, IsLocked: false } && _lockSent.Add(imprint.Row.Index))
            {
                Net.cs_soul_imprint_lock_req(imprint.Row.Index, true);
            }
        }
    }

    protected override void OnDraw()
    {
        if (m_Popup_SoulImprint.KeepsSecret)
        {
            return; // the bar in this window would give away the result
        }
        foreach ((SoulImprintItemType kind, SoulImprintTab tab) in _tabs)
        {
            tab.Show(kind == _kind, Points(kind) > 0);
        }
        m_Text_SoulCount.Text = CLocalization.Pair($"{_kind}Amount", Points(_kind));
        m_ScrollRectStatus.ReleaseAllObject();
        foreach (CGameTable.SSoulImprintData row in Rows.Where(row => row.ItemSub_Type == (int)_kind))
        {
            CUISoulImprintStatusSlot slot = m_ScrollRectStatus.AddObject<CUISoulImprintStatusSlot>();
            // A released slot may come back from AddObject with the handler still on it. Removing
            // it first keeps a click from being handled twice.
            slot.Selected.Remove(OnSelected);
            slot.Selected.Add(OnSelected);
            slot.Show(new ImprintGauge(row), row.Index == m_SelectIndex);
        }
        ImprintGauge chosen = Chosen;
        m_ScrollRectInfo.ReleaseAllObject();
        foreach (CGameTable.SPointConsumptionData step in ImprintGauge.StepsOf(chosen.Row.PointConsumption))
        {
            m_ScrollRectInfo.AddObject<CUISoulImprintInfoSlot>().Show(chosen, step);
        }
        // The lock is checked before the points, so a locked imprint without points reports the
        // lock.
        CGameUtility.SetButtonActive(m_Button_Reset,
            Needs.That(!chosen.IsLocked, "ERR_LOCK_FORCE_OPTION")
            ?? Needs.That(chosen.Points > 0, "SoulImprint_Impossible"));
        CGameUtility.SetButtonActive(m_Button_SoulImprint, Needs.That(!chosen.IsLocked, "ERR_LOCK_FORCE_OPTION"));
    }

    private void OnSelected(CUISoulImprintStatusSlot slot) => m_SelectIndex = slot.Imprint.Row.Index;

    private void OnReset()
    {
        // Last is checked as well as Points, because the reset popup reads its prices from it
        // without a null check.
        if (Chosen is { Points: > 0, Last: not null } chosen)
        {
            m_Popup_Reset.SetData(chosen);
        }
        else
        {
            CMessageBox.Show(CLocalization.GetValue("SoulImprint_Impossible"), CMessageBox.EButtonType.OK);
        }
    }

    private void OnChanged((ESoulImprint What, int Index) change)
    {
        // A hidden window must not call Seen, which would remove the news mark although the player
        // has seen nothing.
        if (!IsVisible)
        {
            return;
        }
        Seen();
        if (change.What == ESoulImprint.Imprinted && m_Popup_SoulImprint.ACTIVE)
        {
            // Chosen makes a new gauge, so the popup gets the state after the change and compares
            // it with the value it noted before.
            m_Popup_SoulImprint.SetResult(Chosen, Points(_kind));
        }
        else if (change.What == ESoulImprint.Refused)
        {
            m_Popup_SoulImprint.GiveUp();
        }
        else if (change.What == ESoulImprint.Reset && Rows.FirstOrDefault(row => row.Index == change.Index) is { } imprint)
        {
            // After a reset the imprint can become full again, and then Seen must be able to send
            // another lock request for it.
            _lockSent.Remove(change.Index);
            CNotice.Log(CLocalization.Format("SoulImprint_Reset_Success", new ImprintGauge(imprint).Name));
        }
    }
}

/// <summary>The tab of an animal. A dot shows that there are points to spend.</summary>
internal sealed class SoulImprintTab : CUIBase
{
    [Widget] private Button _button = null!;
    [Widget] private Label _name = null!;
    [Widget] private Node _chosen = null!;
    [Widget] private Node _dot = null!;

    /// <summary>
    /// Adds a click handler at each call, so it is meant to run once per tab; Show may be called at
    /// every draw.
    /// </summary>
    public void Set(string name, Action open)
    {
        NAME = name;
        _name.Text = CLocalization.GetValue(name);
        _button.Clicked.Add(open);
    }

    public void Show(bool chosen, bool points) => (_chosen.ActiveSelf, _dot.ActiveSelf) = (chosen, points);
}

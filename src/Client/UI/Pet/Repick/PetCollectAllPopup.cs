/*
 * Lets the player pick grades among the offered pets, requests the matching pets from the server
 * one at a time, and lists those that were confirmed. SetData fills the grade rows and shows the
 * popup; each tick goes through OnTick, which rebuilds _asked. Confirming starts Collect, which
 * walks through _asked, and both its end and the cancel button lead to ResultUI. Confirmations
 * arrive separately through UpdateRepick, which fills _kept, so the result counts answers and not
 * requests.
 */
using System.Collections;

namespace Tiv;

/// <summary>Keeps many drawn pets at once, one after another. The player chooses the grades.</summary>
internal sealed class PetCollectAllPopup : CUIBase
{
    [Widget] private Node goGrade = null!;
    [Widget] private Node goCollecting = null!;
    [Widget] private Node goResult = null!;
    [Widget] private CUIListView tfGradeContent = null!;
    [Widget] private Label textResultSlot = null!;
    [Widget] private UIButton btnConfirm = null!;
    [Widget] private UIButton btnCancel = null!;
    [Widget] private UIButton btnOK = null!;
    [Widget] private Label textCount = null!;
    private readonly HashSet<EPatGrade> _grades = [];
    private List<CNetData.CPetRepickInfo> _offers = [];
    private List<CNetData.CPetRepickInfo> _asked = [];
    private readonly List<CNetData.CPetRepickInfo> _kept = [];
    private Routine? coCollecting;

    public Signal Closed { get; } = new();

    public enum ERepickState { Grade, Collect, Result }

    private static CNetHandler Net => CNetHandler.s_Instance;
    /// <summary>
    /// Grades 3, 1, 3 among the offers give 1, 3, so each grade gets one row, in ascending order.
    /// </summary>
    private EPatGrade[] Offered => [.. _offers.Select(static offer => (EPatGrade)offer.m_nPetGrade).Distinct().Order()];

    /// <summary>The pets of the chosen grades, the lowest first, up to the number that can be kept at once.</summary>
    public static List<CNetData.CPetRepickInfo> Chosen(IEnumerable<CNetData.CPetRepickInfo> offers,
        IReadOnlySet<EPatGrade> grades, int most) =>
        [.. offers.Where(offer => grades.Contains((EPatGrade)offer.m_nPetGrade)).OrderBy(static offer => offer.m_nPetGrade).Take(most)];

    public void SetData(List<CNetData.CPetRepickInfo> offers)
    {
        // Copied, so that later changes to the caller's list don't alter the choice.
        _offers = [.. offers];
        _grades.Clear();
        tfGradeContent.ReleaseAllObject();
        // EP_MAX stands for all grades here and becomes the first row. The rows must exist before
        // OnTick runs below, because it sets their check marks.
        foreach (EPatGrade grade in Offered.Prepend(EPatGrade.EP_MAX))
        {
            tfGradeContent.AddObject<PetRepickGradeSlot>().SetData(grade, OnTick);
        }
        OnTick(Offered.Length == 1 ? EPatGrade.EP_MAX : EPatGrade.EP_NONE); // with a single grade there is nothing to choose
        UpdateUI(ERepickState.Grade);
        ACTIVE = true;
    }

    public void Close()
    {
        // Without this, a popup closed halfway would go on sending requests.
        StopRoutine(coCollecting);
        ACTIVE = false;
        Closed.Raise();
    }

    protected override void OnCreate()
    {
        btnConfirm.Clicked.Add(() => coCollecting = StartRoutine(Collect()));
        btnCancel.Clicked.Add(ResultUI);
        btnOK.Clicked.Add(Close);
        this.Hear(Net.PetRepickTaken, UpdateRepick);
        ACTIVE = false;
    }

    /// <summary>Selects or deselects a grade. The first entry does this for all grades.</summary>
    private void OnTick(EPatGrade grade)
    {
        EPatGrade[] offered = Offered;
        if (grade == EPatGrade.EP_MAX)
        {
            // With three grades offered and two ticked, the first entry selects all three; with
            // three ticked, it clears them.
            bool all = _grades.Count < offered.Length;
            _grades.Clear();
            _grades.UnionWith(all ? offered : []);
        }
        else if (grade != EPatGrade.EP_NONE && !_grades.Add(grade))
        {
            _grades.Remove(grade);
        }
        foreach (Node row in tfGradeContent.List)
        {
            PetRepickGradeSlot slot = row.Get<PetRepickGradeSlot>()!;
            slot.UpdateCheck(slot.PetGrade == EPatGrade.EP_MAX ? _grades.Count == offered.Length : _grades.Contains(slot.PetGrade));
        }
        _asked = Chosen(_offers, _grades, CGameTable.GameConfig.Pet_Collect_All_Count);
        CGameUtility.SetButtonActive(btnConfirm, Needs.Choice(_asked.Count > 0));
    }

    private void UpdateUI(ERepickState state)
    {
        goGrade.ActiveSelf = btnConfirm.Node.ActiveSelf = state == ERepickState.Grade;
        goCollecting.ActiveSelf = btnCancel.Node.ActiveSelf = state == ERepickState.Collect;
        goResult.ActiveSelf = btnOK.Node.ActiveSelf = state == ERepickState.Result;
    }

    private IEnumerator Collect()
    {
        UpdateUI(ERepickState.Collect);
        _kept.Clear();
        for (int sent = 1; sent <= _asked.Count; sent++)
        {
            Net.cs_pet_repick_pix_req(_asked[sent - 1].m_nRepickUID);
            textCount.Text = CLocalization.Format("Text_Pet_Collect_All_Cout", sent, _asked.Count);
            // The pause also follows the last request, which gives its answer time to arrive
            // before the result is shown.
            yield return Wait.Seconds(CGameTable.GameConfig.Pet_Collect_All_Time);
        }
        ResultUI();
    }

    private void UpdateRepick(int uid)
    {
        // Answers for pets that weren't requested here find no match and are ignored.
        if (_asked.Find(offer => offer.m_nRepickUID == uid) is { } kept)
        {
            _kept.Add(kept);
            if (goResult.ActiveSelf)
            {
                ShowKept(); // answers can still come after the last request was sent
            }
        }
    }

    private void ResultUI()
    {
        // After a cancel, this stops further requests, but those already sent can still be
        // answered and are then added by UpdateRepick.
        StopRoutine(coCollecting);
        UpdateUI(ERepickState.Result);
        ShowKept();
    }

    /// <summary>
    /// Builds one line per grade with its number of pets. Kept grades 1, 1, 2 give two lines, with
    /// the counts 2 and 1; nothing kept gives an empty text.
    /// </summary>
    private void ShowKept() =>
        textResultSlot.Text = string.Join('\n', _kept.GroupBy(static offer => (EPatGrade)offer.m_nPetGrade).Select(static grade =>
            CLocalization.Format("Text_Pair", PetTexts.Coloured(grade.Key, CGameUtility.GetPetGradeText(grade.Key)), grade.Count())));
}

/// <summary>A grade that can be selected.</summary>
internal sealed class PetRepickGradeSlot : CUIBase
{
    [Widget] private UIButton btnCheck = null!;
    [Widget] private Node goCheck = null!;
    [Widget] private Label textGrade = null!;
    private Action<EPatGrade>? Callback;

    public EPatGrade PetGrade { get; private set; }

    public void SetData(EPatGrade grade, Action<EPatGrade> ticked)
    {
        PetGrade = grade;
        Callback = ticked;
        NAME = $"Keep {(int)grade}";
        textGrade.Text = CGameUtility.GetPetGradeText(grade);
        textGrade.Color = grade == EPatGrade.EP_MAX ? Theme.Current.Color("text.strong") : CGameUtility.GetPetGradeColor(grade);
    }

    public void UpdateCheck(bool on) => goCheck.ActiveSelf = on;

    /// <summary>
    /// Reads Callback and PetGrade at the time of the click, so one subscription is enough however
    /// often SetData runs.
    /// </summary>
    protected override void OnCreate() => btnCheck.Clicked.Add(() => Callback?.Invoke(PetGrade));
}

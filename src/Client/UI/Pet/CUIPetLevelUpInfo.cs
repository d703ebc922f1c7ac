/*
 * Lets the player pick a target level for an owned pet, shows the price and the gain in skill
 * chance, and asks for the level-up. SetView loads the pet, while clicks and held buttons go
 * through Step, which keeps m_LevelAmount between the pet's level and the highest one. Both end in
 * OnUpdateUI, which derives the texts and button states from m_NetData and m_LevelAmount. Ask
 * confirms the price, plays the glow and sends the request after the same delay.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Raises a pet by several levels at once. The price is the sum of all these levels.</summary>
internal sealed class CUIPetLevelUpInfo : CUIBase
{
    private const float m_EffectWaitTime = 1;

    [Widget] private Label _goal = null!;
    [Widget] private Node _growth = null!;
    [Widget] private Label _skill = null!;
    [Widget] private Label _chanceNow = null!;
    [Widget] private Label _chanceThen = null!;
    [Widget] private Label m_TxtCostValue = null!;
    [Widget] private Picture m_ImgCostIcon = null!;
    [Widget] private Label m_TxtLevelAmount = null!;
    [Widget] private UIButton m_BtnMinus = null!;
    [Widget] private UIButton m_BtnPlus = null!;
    [Widget] private UIButton m_BtnMax = null!;
    [Widget] private UIButton m_BtnLevelUp = null!;
    [Widget] private Node m_LevelUpViewGo = null!;
    [Widget] private Node m_LockedViewGo = null!;
    [Widget] private Node m_LevelUpGlowEffectObj = null!;
    private CNetData.CPetDataNet m_NetData = new();
    private CGameTable.SPetSkill _own;
    private int m_LevelAmount;
    private HeldSteps _held = null!;

    /// <summary>
    /// The number of rows stands for the highest level, which holds only while the keys run from 1
    /// without gaps.
    /// </summary>
    private static int Highest => CGameTable.PetLevel.GetKeyList().Count;
    /// <summary>
    /// Read from the row for level 1 and used for the whole sum, so the rows must share one
    /// currency.
    /// </summary>
    private static EPropertType Money => (EPropertType)CGameTable.PetLevel.GetValue(1).Money_Type;

    /// <summary>
    /// Each row holds the price of leaving its level, so the target's own row isn't counted: from 3
    /// to 6 adds rows 3, 4 and 5. If the target isn't above the start, the range is empty and the
    /// cost is 0.
    /// </summary>
    public static long Cost(int from, int to) =>
        Enumerable.Range(from, Math.Max(0, to - from)).Sum(static level => (long)CGameTable.PetLevel.GetValue(level).Money_Value);

    public void SetView(CUIPetListView.PetData pet)
    {
        m_LevelUpViewGo.ActiveSelf = pet.m_NetPetData != null;
        m_LockedViewGo.ActiveSelf = pet.m_NetPetData == null;
        if (pet.m_NetPetData is { } mine)
        {
            // New data for the same pet keep the chosen level unless the pet has passed it: a
            // choice of 8 stays at level 5 but becomes 9 at level 9. This compares with the old
            // m_NetData, so it must come before the assignment.
            m_LevelAmount = mine.m_nPetIdx == m_NetData.m_nPetIdx ? Math.Max(m_LevelAmount, mine.m_nLevel) : mine.m_nLevel;
            m_NetData = mine;
            // The visibility of this node doubles as the flag that _own is filled; OnUpdateUI
            // reads the skill only while it is shown.
            _growth.ActiveSelf = CGameTable.PetSkill.TryGet(pet.m_PetTable.PetBaseSkillID, out _own);
            OnUpdateUI();
        }
    }

    protected override void OnCreate()
    {
        _held = new HeldSteps(m_BtnMinus, m_BtnPlus, every: 0);
        // A click after held steps counts as 0, so that a hold doesn't add one step more.
        m_BtnMinus.Clicked.Add(() => Step(_held.HasStepped ? 0 : -1));
        m_BtnPlus.Clicked.Add(() => Step(_held.HasStepped ? 0 : 1));
        // This step is too large on purpose, and the clamp in Step cuts it: at 10 of 100, the sum
        // of 110 becomes 100.
        m_BtnMax.Clicked.Add(() => Step(Highest));
        m_BtnLevelUp.Clicked.Add(Ask);
    }

    protected override void OnFrame()
    {
        if (_held.Next() is not 0 and var step)
        {
            Step(step);
        }
    }

    private void Step(int step)
    {
        // Math.Clamp throws if the pet's level is above Highest, so the level table must cover
        // each level that a pet can have.
        m_LevelAmount = Math.Clamp(m_LevelAmount + step, m_NetData.m_nLevel, Highest);
        OnUpdateUI();
    }

    private void OnUpdateUI()
    {
        long cost = Cost(m_NetData.m_nLevel, m_LevelAmount);
        bool same = m_LevelAmount == m_NetData.m_nLevel;
        bool pays = CNetData.s_Instance.m_PropertyData.PropertyCheck(Money, cost);
        _goal.Text = CLocalization.GetValue(m_NetData.m_nLevel < Highest ? "Pet_Level_To" : "Pet_Level_Highest");
        if (_growth.ActiveSelf)
        {
            _skill.Text = CLocalization.Pair("PetSkillRate", _own.GetPetSkillName());
            _chanceNow.Text = Chance(m_NetData.m_nLevel);
            _chanceThen.Text = NextGain() is { } band
                ? CLocalization.Format("Pet_Level_Next", band.PetSkillMinLevel, Chance(band.PetSkillMinLevel))
                : Chance(m_LevelAmount);
        }
        m_TxtLevelAmount.Text = m_LevelAmount.ToString(CultureInfo.CurrentCulture);
        m_ImgCostIcon.Sprite = Propert.ItemIcon(Money);
        m_TxtCostValue.Text = StringHelper.GroupSeparator(cost);
        m_TxtCostValue.Color = Theme.Current.Color(same || pays ? "text.strong" : "bad");
        CGameUtility.SetButtonActive(m_BtnMinus, Needs.Less(!same));
        CGameUtility.SetButtonActive(m_BtnPlus, Needs.More(m_LevelAmount < Highest));
        CGameUtility.SetButtonActive(m_BtnMax, Needs.More(m_LevelAmount < Highest));
        // The first need that isn't met decides the state, so the order matters. The glow comes
        // first: it blocks a second request during the delay, even if new data redraw the view.
        CGameUtility.SetButtonActive(m_BtnLevelUp,
            Needs.Ready(!m_LevelUpGlowEffectObj.ActiveSelf)
                ?? Needs.That(m_NetData.m_nLevel < Highest, "ERR_MAX_LEVEL")
                ?? Needs.That(!same, "Need_HigherLevel")
                ?? Needs.Money(Money, pays));
    }

    /// <summary>If the chosen level doesn't improve the skill yet, the next one that does; otherwise null.</summary>
    private CGameTable.SPetSkillData? NextGain()
    {
        uint now = PetTexts.Band(_own, m_NetData.m_nLevel).PetSkillRate;
        // Null has two meanings: the chosen level is already better, or no later band is. If the
        // rate rises from 10 to 15 at level 20, a pet at level 5 gets that band for a choice of
        // 12, and null for a choice of 25.
        if (PetTexts.Band(_own, m_LevelAmount).PetSkillRate > now)
        {
            return null;
        }
        // The bands are structs, so without the cast to a nullable type an empty result would be a
        // zeroed band instead of null.
        return _own.SkillData
            .Where(band => band.PetSkillMinLevel > m_LevelAmount && band.PetSkillRate > now)
            .OrderBy(static band => band.PetSkillMinLevel)
            .Cast<CGameTable.SPetSkillData?>()
            .FirstOrDefault();
    }

    /// <summary>How often the pet uses its own skill at this level.</summary>
    private string Chance(int level) => $"{PetTexts.Percent(PetTexts.Band(_own, level).PetSkillRate)}%";

    /// <summary>Sends the request for the pet and the level that the player has confirmed, even if another pet is shown by then or the window is closed.</summary>
    private void Ask()
    {
        (uint pet, int level) = (m_NetData.m_nPetIdx, m_LevelAmount);
        string question = CLocalization.Format("Pet_Level_Popup", level);
        long cost = Cost(m_NetData.m_nLevel, level);
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)Money, cost, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                m_LevelUpGlowEffectObj.ActiveSelf = true;
                CGameUtility.SetButtonActive(m_BtnLevelUp, Needs.AMoment);
                CallAfter(m_EffectWaitTime, () =>
                {
                    m_LevelUpGlowEffectObj.ActiveSelf = false;
                    OnUpdateUI();
                });
                // Scheduled on the network handler, not on this view, so that the request doesn't
                // depend on the window. It carries the target level, not the number of levels to
                // add.
                CNetHandler.s_Instance.CallAfter(m_EffectWaitTime, () => CNetHandler.s_Instance.cs_pet_level_increase_req(pet, level));
            }
        });
    }
}

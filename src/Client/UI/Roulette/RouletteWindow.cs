/*
 * Carries a spin from the request to the list of prizes, for any window with a wheel. A derived
 * class calls SetRoulette to fill the wheel, then AskForSpin with its own request. The answer
 * comes through RouletteTurned and starts Run, which calls Spin for each result, marks the section
 * and lists the prize. SetBusy guards the whole time: it turns on with the request and off when
 * Run ends, the request is refused or the wait runs out. WonSlot shows one prize in that list, and
 * RoulettePrizes the odds.
 */
using System.Collections;

namespace Tiv;

/// <summary>What both wheels have in common: they show the prizes, spin once for each result, and list what was won.</summary>
internal abstract class RouletteWindow : CUIWindow, IResultShow
{
    protected const float SpinTime = 3;
    protected const int SpinTurns = 10;
    private const float BeforeReward = 0.2f, BetweenSpins = 1;

    [Widget] protected RouletteWheel m_Wheel = null!;
    [Widget] private CUIListView m_trDisplayItems = null!;
    [Widget] private CUIListView m_trResultItems = null!;
    [Widget] private Node m_Group_ItemList = null!;
    [Widget] private Button m_btnSkip = null!;
    [Widget] private Label m_Text_BtnSkip = null!;
    [Widget] private Button m_btnItemList_Close = null!;
    [Widget] private Button m_btn_GetItemInfo = null!;
    [Widget] private RoulettePrizes m_Group_GetItemInfo = null!;
    private readonly AnswerWait _wait;
    /// <summary>
    /// The Roulette_Type of the wheel on show, by which the window tells whether an answer is meant
    /// for it.
    /// </summary>
    private int _kind;
    private bool _skips;

    protected RouletteWindow() => _wait = new AnswerWait(this, () => SetBusy(false));

    /// <summary>True from the request for a spin until the wheel has stopped. No other spin can begin meanwhile.</summary>
    protected bool IsBusy { get; private set; }
    protected CGameTable.SRouletteData? Roulette { get; private set; }
    protected static CNetData Data => CNetData.s_Instance;

    public bool KeepsSecret => IsBusy;

    /// <summary>
    /// The flag stays set until the next Run begins, so one tap skips all spins that remain, not
    /// just the current one.
    /// </summary>
    public void EndShow() => _skips = true;
    /// <summary>
    /// The list of prizes gets the key first; the window itself reacts only if the list had no use
    /// for it.
    /// </summary>
    public override bool Escape() => m_Group_GetItemInfo.Escape() || base.Escape();

    /// <summary>Everything that can be won on this wheel.</summary>
    protected IEnumerable<CGameTable.SRouletteReward> Prizes => CGameTable.RouletteReward.GetKeyList()
        .Select(CGameTable.RouletteReward.GetValue)
        .OfType<CGameTable.SRouletteReward>()
        .Where(prize => prize.Reward_Group == Roulette?.Reward_Group).OrderBy(static prize => prize.index);

    protected override void UIInitial()
    {
        base.UIInitial();
        ShowWon(false);
        m_btnSkip.Clicked.Add(EndShow);
        m_btnItemList_Close.Clicked.Add(() => ShowWon(false));
        m_btn_GetItemInfo.Clicked.Add(() =>
        {
            if (Roulette is { } wheel)
            {
                m_Group_GetItemInfo.Show(wheel, Prizes);
            }
        });
        this.Hear(CNetHandler.s_Instance.RouletteTurned, turn =>
        {
            // Answers are matched by the type of the wheel, not its index. An index that isn't in
            // the table gives null, which equals no type, so the answer is ignored.
            if (CGameTable.RouletteData.GetValue((uint)turn.Roulette)?.Roulette_Type == _kind && StartRoutine(Run(turn.Results)) == null)
            {
                SetBusy(false); // the window was closed in the meantime
            }
        });
    }

    protected void SetRoulette(CGameTable.SRouletteData row)
    {
        (Roulette, _kind) = (row, row.Roulette_Type);
        // Prizes is a query that reads Roulette each time it is run, so Roulette has to be set
        // before this line.
        m_Wheel.Show(row, Prizes);
        m_trDisplayItems.ReleaseAllObject();
        foreach (CGameTable.SRouletteReward reward in Prizes.Where(static prize => prize.Display_Item == 1))
        {
            m_trDisplayItems.AddObject<RewardSlot>().Show(Thing(reward.Reward_Item_index, reward.Reward_Item_Value));
        }
    }

    /// <summary>Sends the request, and blocks the buttons until the wheel turns, the request is refused, or no answer comes.</summary>
    protected void AskForSpin(Action ask)
    {
        SetBusy(true);
        // The wait must begin after SetBusy, which ends any wait that is running. In the other
        // order, nothing would free the buttons if no answer came.
        _wait.Begin();
        ask();
    }

    protected virtual void SetBusy(bool busy)
    {
        // Ending the wait in both directions matters: when Run sets the window busy, the time
        // limit for the answer stops and can't free the buttons in the middle of a spin.
        _wait.End();
        IsBusy = busy;
        Redraw.Ask();
    }

    /// <param name="tier">The tier of the prize; 0 is the best.</param>
    protected virtual IEnumerator Spin(int tier, Func<bool> skipped)
    {
        yield return StartRoutine(m_Wheel.Spin(tier, SpinTime, SpinTurns, skipped));
    }

    /// <summary>
    /// The prizes on offer and the prizes won take turns, so exactly one of the two lists is on.
    /// The marking of the last winner goes with either change.
    /// </summary>
    private void ShowWon(bool shown)
    {
        (m_Group_ItemList.ActiveSelf, m_trDisplayItems.ACTIVE) = (shown, !shown);
        m_Wheel.Mark(null);
    }

    /// <summary>Spins the wheel once for each result. A refused request has none.</summary>
    private IEnumerator Run(List<CNetData.StRouletteTurnResult> results)
    {
        // The window may be free again by now, if the answer came after the wait had run out, so
        // it is set busy here once more.
        SetBusy(true);
        _skips = false;
        m_trResultItems.ReleaseAllObject();
        // Without results the won list stays hidden, the loop does nothing, and the method goes
        // straight on to free the buttons.
        ShowWon(results.Count > 0);
        m_btnItemList_Close.Node.ActiveSelf = false;
        m_btnSkip.Node.ActiveSelf = true;
        for (int spin = 0; spin < results.Count; spin++)
        {
            CNetData.StRouletteTurnResult result = results[spin];
            string count = results.Count > 1 ? $" ({spin + 1}/{results.Count})" : "";
            m_Text_BtnSkip.Text = CLocalization.GetValue("Text_Roulette_Skip") + count;
            // The table counts tiers from 1, the wheel from 0. A result that isn't in the table
            // falls back to the last section: with 8 sections, tier is 8 and the wheel stops at
            // index 7.
            int tier = CGameTable.RouletteReward.GetValue((uint)result.m_Index)?.Tier ?? m_Wheel.TierCount;
            // The function reads the field anew at each call, so a tap on skip takes effect in the
            // middle of a spin.
            yield return StartRoutine(Spin(tier - 1, () => _skips));
            m_Wheel.Mark(tier - 1);
            yield return Wait.Seconds(BeforeReward);
            m_trResultItems.AddObject<WonSlot>().Show(Thing((uint)result.m_nItemIndex, result.m_nItemValue));
            // A skipped prize still takes 0.2 + 0.2 seconds instead of 0.2 + 1, so the player sees
            // the prizes appear one by one.
            yield return Wait.Seconds(_skips ? BeforeReward : BetweenSpins);
        }
        m_btnSkip.Node.ActiveSelf = false;
        m_btnItemList_Close.Node.ActiveSelf = true;
        SetBusy(false);
    }

    private static CGameTable.SDungeonReward_DataItem Thing(uint item, int count) =>
        new() { rewardType = ERewardType.ITEM, itemId = item, count = count };
}

/// <summary>A prize that was won. It is celebrated more if its grade is high.</summary>
internal sealed class WonSlot : CUIBase
{
    [Widget] private RewardSlot _reward = null!;
    [Widget] private Node _plain = null!;
    [Widget] private Node _dear = null!;

    public void Show(CGameTable.SDungeonReward_DataItem won)
    {
        _reward.Show(won);
        // The comparison is strict, so an item of grade IG_RARE itself still gets the plain look.
        _dear.ActiveSelf = CGameUtility.GetItemGrade(won.itemId) > EItemGrade.IG_RARE;
        _plain.ActiveSelf = !_dear.ActiveSelf;
    }
}

/// <summary>Everything that this wheel may bring, tier by tier, and how likely each tier is.</summary>
internal sealed class RoulettePrizes : InnerPopup
{
    [Widget] private Label m_Text_GetItemInfo = null!;

    public void Show(CGameTable.SRouletteData wheel, IEnumerable<CGameTable.SRouletteReward> prizes)
    {
        // The widths are indexed by tier - 1, so each prize needs a tier from 1 to the number of
        // sections.
        int[] widths = [.. wheel.Sections.Select(static section => section.Width)];
        IEnumerable<string> tiers = prizes.GroupBy(static prize => prize.Tier).OrderBy(static tier => tier.Key).Select(tier =>
        {
            // The share is the section's part of the sum of all widths: 36 out of 360 gives 10
            // percent. A tier without prizes isn't listed but still counts in the sum, so the
            // listed shares can add up to less than 100.
            string share = StringHelper.DecimalPlace(100f * widths[tier.Key - 1] / widths.Sum(), 1);
            string title = CLocalization.Format("Text_Roulette_Reward_Tier", tier.Key, share);
            // Grouping keeps the order of the prizes within a tier, so the lines follow the order
            // in which the caller passed them.
            return string.Join('\n', tier.Select(Line).Prepend(title));
        });
        m_Text_GetItemInfo.Text = string.Join("\n\n", tiers);
        Open();
    }

    /// <summary>
    /// A prize whose item is unknown keeps its line, with an empty name.
    /// </summary>
    private static string Line(CGameTable.SRouletteReward prize) =>
        CLocalization.Format("Text_Roulette_Reward_Number",
            CGameTable.ItemData.GetValue(prize.Reward_Item_index)?.Name ?? "", prize.Reward_Item_Value);
}

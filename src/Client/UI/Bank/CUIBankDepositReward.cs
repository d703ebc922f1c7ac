/*
 * Shows the active deposit steps in a scroll list and marks the one that applies. OnDraw finds the
 * step reached and wraps each table row together with it; CUIBankDepositRewardSlot compares the
 * two and lets BankStep draw the row. The deposit page uses BankStep as well, so a change to it
 * shows in both places.
 */
namespace Tiv;

/// <summary>All steps that a deposit can reach; the present one is marked.</summary>
internal sealed class CUIBankDepositReward : CUIBase
{
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    private List<CBankRewardData> _steps = [];

    protected override void OnDraw()
    {
        CNetData data = CNetData.s_Instance;
        // Gold above the cap for the player's level doesn't count: 1200 with a cap of 1000 is
        // judged as 1000, so a step beyond the cap isn't marked as reached.
        long counted = Math.Min(data.m_BankData.m_lCurrentDeposit, CGameTable.BankData.GetBankMaxLevelGold(data.GetMyPlayerLevel()));
        int applied = CGameTable.BankData.GetReachedStep(counted);
        _steps = [.. CGameTable.BankData.DicContainer.Values
            .Where(static row => row.BankActivate)
            .Select(row => new CBankRewardData(row, applied))];
        m_scrollViewGrid.SetListItems(_steps.Count);
    }

    protected override void OnCreate() => m_scrollViewGrid.OnGetItem = at => _steps[at];

    public sealed class CBankRewardData(CGameTable.SBankData row, int applied) : CBaseScrollItem
    {
        public CGameTable.SBankData _BankData => row;
        public int _ApplyIndex => applied;
    }
}

internal sealed class CUIBankDepositRewardSlot : CUIScrollSlotBase
{
    [Widget] private BankStep m_Step = null!;
    [Widget] private Node m_Apply = null!;
    [Widget] private Node m_BlackImage = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is CUIBankDepositReward.CBankRewardData step)
        {
            m_Step.Show(step._BankData);
            // With step 3 applied, row 3 is marked, higher rows are darkened and lower ones stay
            // plain. This relies on BankIndex rising from step to step.
            m_Apply.ActiveSelf = step._ApplyIndex == step._BankData.BankIndex;
            m_BlackImage.ActiveSelf = step._ApplyIndex < step._BankData.BankIndex;
        }
    }
}

/// <summary>One step of the deposit: its level, the gold it needs, and its gift.</summary>
internal sealed class BankStep : CUIBase
{
    [Widget] private Label m_DepositLevelText = null!;
    [Widget] private Label m_GoldText = null!;
    [Widget] private Picture m_BuffImage = null!;
    [Widget] private List<CUISlotBase> m_RewardView = [];

    public void Show(CGameTable.SBankData row)
    {
        m_DepositLevelText.Text = CLocalization.Format("Text_Bank_RewardTitle_Main", row.BankCharLevel);
        m_GoldText.Text = StringHelper.GroupSeparatorForMillion(row.BankMaxGold);
        // A step may have no buff; the table is read only if the key exists, otherwise the picture
        // is hidden and emptied.
        bool buff = CGameTable.BuffData.IsKey(row.BankBuffGroup);
        m_BuffImage.Node.ActiveSelf = buff;
        m_BuffImage.Sprite = buff ? CSpriteAtlas.GetBuffSprite(CGameTable.BuffData.GetValue(row.BankBuffGroup).Icon) : null;
        // Views without a reward are switched off, so that a reused slot doesn't keep gifts of its
        // former row.
        for (int at = 0; at < m_RewardView.Count; at++)
        {
            bool given = at < row.RewardItem.Count;
            m_RewardView[at].ACTIVE = given;
            if (given)
            {
                m_RewardView[at].SetIcon(row.RewardItem[at].ItemIndex, EEquipType.ET_None, row.RewardItem[at].ItemCount, 0, false, false);
            }
        }
    }
}

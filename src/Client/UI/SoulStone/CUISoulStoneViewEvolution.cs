/*
 * Fills two places, _target with the stone to improve and _material with the one to use up, and
 * previews the next grade. Stones arrive through the buttons of the info panel or through Take,
 * and both go through Choose, which keeps the two places of one kind. WhyNot, Chance and Price
 * describe the pair, and Send passes it to the server. ResEvolution handles the answer while State
 * is ACK_WAIT, and empties both places unless the server reported an error.
 */
using static Tiv.CUISoulStoneInfo;

namespace Tiv;

/// <summary>Turns a full stone into one of the next grade. A second stone of the same kind is used up.</summary>
internal sealed class CUISoulStoneViewEvolution : CUISoulStoneBench
{
    private const float NoticeTime = 1.5f;

    [Widget] private Label txtNowGrade = null!;
    [Widget] private Label txtNextGrade = null!;
    [Widget] private Label txtNowMaxEnchantLevel = null!;
    [Widget] private Label txtNextMaxEnchantLevel = null!;
    [Widget] private Label txtOptionName = null!;
    [Widget] private Label txtNowOptionValue = null!;
    [Widget] private Label txtNextOptionValue = null!;

    /// <summary>
    /// The order matters: the later checks read _target.Item, which may be null until the first one
    /// has passed. The first objection found is the one given.
    /// </summary>
    protected override string? WhyNot => Needs.Choice(_target.Item != null && _material.Item != null)
        ?? Needs.That(CSoulStoneHelper.CanEvolutionItemData(_target.Item!), "ERR_STONE_UPGRADE_ENCHANT") ?? Needs.Gold(Gold >= Price);
    /// <summary>
    /// The table holds the chance as a share of Certain, so a value equal to Certain gives 1. A
    /// stone that can't evolve gives 1 as well.
    /// </summary>
    protected override float Chance(CNetData.CItemData stone) => CSoulStoneHelper.CanEvolutionItemData(stone)
        ? (CSoulStoneHelper.Row(stone)?.m_EvolutionSuccessProb ?? 0) / CSoulStoneHelper.Certain
        : 1;
    /// <summary>
    /// Comes to 0 while no table row is found for the target.
    /// </summary>
    protected override long Price => CSoulStoneHelper.Row(_target.Item)?.m_EvolutionGold ?? 0;

    /// <summary>Lists the stones that can evolve, and those that can be used up for one of them.</summary>
    public override bool VisibleCheck(CNetData.CItemData item) => PassesFilters(item)
        && Data.m_dicInvenItem.Values.Any(target => CSoulStoneHelper.CanEvolutionItemData(target)
            && (target == item || CSoulStoneHelper.IsSameKind(target, item)));

    public override void OnEventBaseSlotClick(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (State == EState.NONE)
        {
            // One stone may fit both roles. Each button carries its own objection: the target must
            // be able to evolve, the material must not be one that has to be kept.
            Window.m_arrStoneInfoPopup[1].Open(item, () =>
            [
                new Way("Text_Btn_Evolution_Set_Target", () => Choose(_target, _material, item),
                    Needs.That(CSoulStoneHelper.CanEvolutionItemData(item), "ERR_STONE_UPGRADE_ENCHANT")),
                new Way("Text_Btn_Evolution_Set_Material", () => Choose(_material, _target, item), CUIInven.WhyKept(item)),
            ]);
        }
    }

    public override void Take(CNetData.CItemData item)
    {
        // A stone that can't evolve is ignored without a message, for example when OpenWith brings
        // one.
        if (CSoulStoneHelper.CanEvolutionItemData(item))
        {
            Choose(_target, _material, item);
        }
    }

    /// <summary>
    /// The target is compared first, so its mark wins over that of the material.
    /// </summary>
    public override void Mark(CUISoulStoneSlot slot, CNetData.CItemData item) => slot.SetSelectEvolutionTarget(
        item.m_item_uid == _target.Uid ? EEvolutionSlotState.TARGET_SELECTED
        : item.m_item_uid == _material.Uid ? EEvolutionSlotState.MATERIAL_SELECTED
        : EEvolutionSlotState.UNSELECTED);

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.StoneEvolved, ResEvolution);
    }

    protected override void Send(ulong stone, ulong material) => Net.cs_stone_upgrade_req(stone, material);

    /// <summary>
    /// The next grade is previewed at the enchant level the stone has now, so the two option values
    /// differ by grade alone.
    /// </summary>
    protected override void Show(CNetData.CItemData stone, CGameTable.SItemDataSoulStone row)
    {
        // Null if m_EvolutionID leads to no soul stone, which the labels below show as the
        // maximum.
        var next = CGameTable.ItemData.GetValue(row.m_EvolutionID) as CGameTable.SItemDataSoulStone;
        txtNowGrade.Text = GradeText(row);
        txtNextGrade.Text = next == null ? CLocalization.GetValue("Text_Max") : GradeText(next);
        txtNowMaxEnchantLevel.Text = $"{row.m_MaxEnchantCount}";
        // A limit that rises from 10 to 15 reads "15 (+5)". If it stays equal the bracket is left
        // out, and without a next grade the difference isn't positive, so no gain is built either.
        int more = (next?.m_MaxEnchantCount ?? 0) - row.m_MaxEnchantCount;
        string gain = more > 0 ? $" (+{more})" : "";
        txtNextMaxEnchantLevel.Text = next == null ? CLocalization.GetValue("Text_Max") : $"{next.m_MaxEnchantCount}{gain}";
        (txtOptionName.Text, txtNowOptionValue.Text, txtNextOptionValue.Text) =
            StoneGrowth.Texts(stone, next == null ? null : CSoulStoneHelper.GetNormalOptionEffectIds(next.m_Index, stone.m_cPower));
    }

    private static string GradeText(CGameTable.SItemDataSoulStone row)
    {
        string colour = CGameUtility.GetItemGradeNameColor(row.m_Item_Type, row.m_Grade, row.m_EquipSlot);
        return $"<color=#{colour}>{CGameUtility.GetItemGradeName(row.m_Grade)}</color>";
    }

    /// <summary>Puts a stone into a place. If the stone in the other place is of another kind, it is removed.</summary>
    private void Choose(ThingPlace place, ThingPlace other, CNetData.CItemData item)
    {
        // The button of the panel can be pressed later than the tap that opened it, so the state
        // is checked once more.
        if (State != EState.NONE)
        {
            return;
        }
        Window.CloseInfo();
        // The stone just picked wins: a target of another kind pushes out the material, and a new
        // material pushes out the target.
        if (other.Item is { } held && !CSoulStoneHelper.IsSameKind(held, item))
        {
            other.Put(0);
        }
        place.Put(item.m_item_uid);
    }

    private void ResEvolution((Protocol.ErrorCode Result, bool Success, int Item) answer)
    {
        // An answer that this page isn't waiting for is dropped, so it can't empty places that
        // were filled since.
        if (State != EState.ACK_WAIT)
        {
            return;
        }
        SetState(EState.NONE);
        // Result tells whether the server carried out the request, Success whether the attempt
        // worked. After an error both stones stay in place for another try; after a failed attempt
        // the places are emptied as after a good one.
        if (answer.Result == 0)
        {
            string told = answer.Success ? "Msg_SoulStone_Evolution_Success" : "Msg_SoulStone_Evolution_Failed";
            Lights.Tell(CLocalization.GetValue(told), answer.Success, NoticeTime);
            if (answer.Success)
            {
                Lights.PlayEffectSuccessEnchant();
                var reward = new CGameTable.SDungeonReward_DataItem
                {
                    rewardType = ERewardType.ITEM,
                    itemId = (uint)answer.Item,
                    count = 1,
                };
                // The popup shows the new stone as a reward of one item, built from the item index
                // in the answer.
                CUIManager.s_Instance.GetCreateWindow<CUIResultPopup>()?.SetReward([reward]);
            }
            _target.Put(0);
            _material.Put(0);
        }
    }
}

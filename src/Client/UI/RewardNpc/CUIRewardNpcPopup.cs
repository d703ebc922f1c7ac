/*
 * Shows the cost of a gift to the tree, its two possible effects and the gold in the pot, and
 * sends the gift on confirmation. SetRewardUI supplies the data, and OnDraw looks up the table
 * rows and stores the effects in _basic and _special, which the tooltip buttons use. The OK button
 * leaves the checks and the request to RewardNpcHelper.
 */
namespace Tiv;

/// <summary>Asks whether to give something to the tree, and shows what it may give in return.</summary>
[Window(UI_UID.RewardNpcPopup, "UI/RewardNpcPopup", Layer.Popup)]
internal sealed class CUIRewardNpcPopup : CUIPopup
{
    [Widget] private UIButton m_btnBuffBasic = null!;
    [Widget] private UIButton m_btnBuffSpecial = null!;
    [Widget] private Picture m_imgBuffBasic = null!;
    [Widget] private Picture m_imgBuffSpecial = null!;
    [Widget] private UIPropertyView m_trGoldSpecial = null!;
    [Widget] private UIPropertyView m_propertyview = null!;
    [Widget] private UIButton m_btnOk = null!;
    [Widget] private UIButton m_btnCancel = null!;
    private CNetHandler.RewardNpcInfo _info;
    private uint _basic;
    private uint _special;

    public void SetRewardUI(CNetHandler.RewardNpcInfo info) => _info = info;

    protected override void OnDraw()
    {
        if (!CGameTable.NpcReward.TryGet((uint)_info.BatchIndex, out var row))
        {
            return;
        }
        // A missing entry counts as reward 0 and fee 0. If that leaves no special effect, the gold
        // is set to NONE as well.
        CGameTable.CSavedMoney? saved = CGameTable.NpcRewardSavedMoney.TryGet(row.Save_Money_Index, out var known) ? known : null;
        _basic = Show(m_btnBuffBasic, m_imgBuffBasic, row.Reward_Index);
        _special = Show(m_btnBuffSpecial, m_imgBuffSpecial, saved?.Reward_Index ?? 0);
        // The pot includes the gift about to be made: after 9 gifts, with a cost of 1000 and a fee
        // of 5000, it shows 5000 × 0.00001 × 10 × 1000 = 500.
        m_trGoldSpecial.SetProperty(_special == 0 ? EPropertType.NONE : EPropertType.GOLD,
            RewardNpcHelper.GetJackpotGold(_info.Count, row.Req_Cost, saved?.Commission_Fee ?? 0));
        m_propertyview.SetProperty((EPropertType)row.Req_Money_Type, row.Req_Cost, check: true);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(OnCloseButton);
        m_btnBuffBasic.Clicked.Add(() => CUIManager.s_Instance.BuffToolTip(_basic, m_btnBuffBasic.Node.Get<UIBox>()!));
        m_btnBuffSpecial.Clicked.Add(() => CUIManager.s_Instance.BuffToolTip(_special, m_btnBuffSpecial.Node.Get<UIBox>()!));
        m_btnOk.Clicked.Add(() =>
        {
            // Give tells the player if the level or the money isn't enough. The window closes in
            // either case.
            RewardNpcHelper.Give(_info.BatchIndex, ERewardNpcSubType.RNST_GIVING_TREE);
            Close();
        });
    }

    /// <summary>Shows the effect of a reward. Returns 0, and hides the picture, if it has none.</summary>
    private static uint Show(UIButton button, Picture picture, uint reward)
    {
        uint buff = CGameTable.NpcRewardInfo.TryGet(reward, out var row) ? row.Reward_Buff : 0;
        // A reward without a row gives effect 0. Button, picture and return value all follow from
        // whether the effect is found in the table.
        bool works = CGameTable.BuffData.TryGet(buff, out var known);
        button.Node.ActiveSelf = works;
        (picture.Sprite, button.Hint) = works ? (CSpriteAtlas.GetBuffSprite(known.Icon), known.Name) : default;
        return works ? buff : 0;
    }
}

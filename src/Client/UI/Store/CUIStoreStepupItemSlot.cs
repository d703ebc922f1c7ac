/*
 * Shows one step of a chain and reports a click to the CUIStoreStepupPopup above it. Show must run
 * before StepUpItem is used, as it is null until then. The sold-out and locked states live in the
 * nodes that Show switches, and the two properties read them back from there.
 */
namespace Tiv;

/// <summary>One step of a chain of goods.</summary>
internal sealed class CUIStoreStepupItemSlot : CUIBase
{
    [Widget] private Label m_TextName = null!;
    [Widget] private Picture m_ImgItem = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private Node m_LockGo = null!;
    [Widget] private Node m_SoldOutGo = null!;
    [Widget] private Node m_SelectedGo = null!;
    [Widget] private UIButton m_Btn = null!;

    public CGameTable.SStoreBase StepUpItem { get; private set; } = null!;
    public bool IsSoldOut => m_SoldOutGo.ActiveSelf;
    public bool IsLocked => m_LockGo.ActiveSelf;

    public void Show(CUIStoreStepupPopup.SStepUpSlotItem step, bool selected)
    {
        StepUpItem = step.ItemData;
        NAME = $"Goods {StepUpItem.Index}";
        m_TextName.Text =
            $"{StepUpItem.Item_Name}\n<color=#{CGameUtility.GetStoreEtcItemNameColor()}>{StepUpItem.Item_Description}</color>";
        m_ImgItem.Sprite = CSpriteAtlas.GetIconSprite(StepUpItem.StoreItem_Img);
        m_SoldOutGo.ActiveSelf = step.IsSoldOut;
        // Sold out takes precedence: a step that is both locked and sold out shows only the
        // latter, and IsLocked is then false.
        m_LockGo.ActiveSelf = step.IsLock && !step.IsSoldOut;
        m_Cost.Show(StepUpItem);
        m_SelectedGo.ActiveSelf = selected;
    }

    /// <summary>
    /// The popup and the step are looked up at the click, so the handler follows the step shown
    /// last.
    /// </summary>
    protected override void OnCreate() => m_Btn.Clicked.Add(() => Node.GetAbove<CUIStoreStepupPopup>()!.Select(StepUpItem));
}

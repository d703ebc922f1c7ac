/*
 * Shows how many of one scroll the player owns, whether it would work on the viewed map, and uses
 * it on a tap. UpdateItem gathers this from the tables, the inventory and the cooldowns, and
 * starts or ends the timer that Use later checks. The display is therefore only as fresh as the
 * last UpdateItem call.
 */
namespace Tiv;

/// <summary>A button beside the map for scrolls that take the character to another place of the same map.</summary>
internal sealed class CUIQuickSlotInLocalMap : CUIBase
{
    [Widget] private UIButton m_btnUse = null!;
    [Widget] private Picture slotIcon = null!;
    [Widget] private Label amount = null!;
    [Widget] private Node disabledObject = null!;
    [Widget] private UICoolTime coolTimeObject = null!;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// Worked out on each read, so the button switches to the cross-world scroll without being told
    /// once the rules or the colosseum flag change.
    /// </summary>
    private static uint Item => CMapManager.Rules.IsCrossWorld || Data.SColosseumData.m_bMapIn
        ? CGameTable.GameConfig.LocalMapQuickSlotCrossWorldIndex : CGameTable.GameConfig.LocalMapQuickSlotItemIndex;

    /// <summary>Updates the button. The scrolls can only be used on the player's map, and not in towns.</summary>
    public void UpdateItem(bool here)
    {
        CGameTable.SItemData? row = CGameTable.ItemData.GetValue(Item);
        int count = Data.GetItemTotleCount(Item);
        // Without a map manager the pattern fails, and the place counts as forbidden.
        bool works = here && CMapManager.s_Instance is { IsNotTeleport: false, IsCrossWorldLobby: false };
        // The null test must come first, because IsUseLimitIgnore needs a row. Items exempt from
        // the limit stay enabled in forbidden places, but not when none are left.
        disabledObject.ActiveSelf = row == null || count == 0 || !(works || CGameUtility.IsUseLimitIgnore(row));
        // The first reason wins: with a count of 0 the overlay is on as well, yet the missing item
        // is what gets reported.
        m_btnUse.WhyOff = Needs.That(count > 0, "ERR_NO_ITEM") ?? Needs.That(!disabledObject.ActiveSelf, "ERR_NO_TELEPORT");
        slotIcon.Sprite = CSpriteAtlas.GetItemSprite(row?.m_Icon_Img ?? "");
        amount.Text = count > 0 ? StringHelper.GroupSeparator(count) : "";
        if (CTimeContentManager.s_Instance.GetItemCoolTime(Item) is { } rest)
        {
            coolTimeObject.Init(rest.TotleTime, rest.RemainTime);
        }
        else
        {
            // Ends a countdown left from an earlier update, which would otherwise make Use refuse
            // the tap.
            coolTimeObject.End();
        }
    }

    protected override void OnCreate() => m_btnUse.Clicked.Add(Use);

    private void Use()
    {
        if (coolTimeObject.RunningTimer)
        {
            CNotice.Refuse(CLocalization.Format("msg_cooltiem_not_use", CGameTable.ItemData.GetValue(Item)?.m_Name ?? ""));
        }
        else if (Data.m_dicInvenItem.TryGetValue(Data.GetItemIndexToUID(Item, 1), out CNetData.CItemData? stack))
        {
            // Reached only if the inventory holds a stack of the scroll; otherwise the tap does
            // nothing.
            CUIManager.s_Instance.UseWithCheck(stack, blAutoUse: false, blQuickSlot: false);
        }
    }
}

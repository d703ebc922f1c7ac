using static Tiv.CUISoulStoneView;

namespace Tiv;

/// <summary>The window for soul stones, with pages to wear, enchant, evolve, reroll and engrave them. Beside each page stands a list of what it can use.</summary>
[Window(UI_UID.SoulStone, "UI/SoulStoneWindow", Layer.Full, Button = "Btn_SoulStone", Level = 13,
    Content = [ContentDefine.CONTENT_SOULSTONE])]
internal sealed class CUISoulStoneWindow : CUIGroupWindow
{
    [Widget] public CUISoulStoneInven m_stoneInven = null!;
    [Widget] public StoneLights m_uiEff = null!;

    /// <summary>The left panel shows the worn stone of the same kind, the right one the stone that was tapped.</summary>
    [Widget] public CUISoulStoneInfo[] m_arrStoneInfoPopup = [];
    [Widget] private DropdownField m_ddFilterGrade = null!;
    [Widget] private DropdownField m_ddFilterType = null!;

    /// <summary>Covers everything but the page itself, whose buttons switch themselves off.</summary>
    [Widget] private Node goBlockInput = null!;
    private bool _chooses;

    public CUISoulStoneView? View => SelectView as CUISoulStoneView;

    /// <summary>Opens a page with an item of the bag selected.</summary>
    public static void OpenWith(ETab tab, ulong uid)
    {
        if (CUIManager.s_Instance.OpenGroupWindow(UI_UID.SoulStone, (int)tab) is CUISoulStoneWindow { View: { } view }
            && CNetData.s_Instance.GetInvenItemFromUID(uid) is { } item)
        {
            view.Take(item);
        }
    }

    public bool VisibleCheck(CNetData.CItemData item) => item is { m_item_uid: not 0, m_cCnt: > 0 } && View?.VisibleCheck(item) == true;

    /// <summary>The first choice in the list means all grades. The others follow from the best grade down.</summary>
    public bool IsSameGradeFilter(EItemGrade grade) =>
        m_ddFilterGrade.Chosen == 0 || (int)grade == (int)EItemGrade.IG_MYTH - m_ddFilterGrade.Chosen;
    public bool IsSameTypeFilter(EStoneType type) => m_ddFilterType.Chosen == 0 || (int)type == m_ddFilterType.Chosen - 1;

    /// <summary>Blocks the window while the answer of the server or a choice of the player is awaited. If it is a choice, a tap elsewhere says so.</summary>
    public void SetBlock(bool on, bool chooses = false) => (goBlockInput.ActiveSelf, _chooses) = (on, chooses);

    private void TellBlock()
    {
        if (_chooses)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_StonesChooseFirst"));
        }
    }

    public void CloseInfo() => Array.ForEach(m_arrStoneInfoPopup, static card => card.ACTIVE = false);

    public override void OpenView(int viewID)
    {
        CloseInfo();
        m_uiEff.StopAllEffects();
        base.OpenView(viewID);
    }

    public override void Close()
    {
        m_uiEff.StopAllEffects();
        SetBlock(false);
        base.Close();
    }

    /// <summary>Keeps the window open until the server has answered or the player has chosen.</summary>
    public override bool Escape()
    {
        if (goBlockInput.ActiveSelf)
        {
            TellBlock();
            return true;
        }
        if (Array.Find(m_arrStoneInfoPopup, static card => card.ACTIVE) is { } card)
        {
            card.OnClose();
            return true;
        }
        return base.Escape();
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_slot is CUISoulStoneSlot { ItemData: { } item } slot && !goBlockInput.ActiveSelf)
        {
            View?.OnEventBaseSlotClick(slot, item);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_stoneInven.Initialize(this);
        this.Hear(UIPointers.Tapped, tap =>
        {
            if (tap.On.Parent == goBlockInput)
            {
                TellBlock();
            }
        });
        m_uiEff.StopAllEffects();
        SetBlock(false);
        CloseInfo();
        IEnumerable<EItemGrade> grades = Enumerable.Range(0, (int)EItemGrade.IG_MYTH).Select(static grade => (EItemGrade)grade).Reverse();
        m_ddFilterGrade.Fill(grades
            .Select(static grade =>
            {
                string colour = CGameUtility.GetItemGradeNameColorByGrade(grade);
                return $"<color=#{colour}>{CGameUtility.GetItemGradeName(grade)}</color>";
            })
            .Prepend(CLocalization.GetValue("Text_SoulStone_Dropdown_Grade_Total")));
        m_ddFilterType.Fill(Enumerable.Range(0, CNetData.MAX_EQUIP_SOUL_STONE_SLOT)
            .Select(static type => CLocalization.GetValue(((EStoneType)type).ToString()))
            .Prepend(CLocalization.GetValue("Text_SoulStone_Dropdown_Type_Total")));
    }
}

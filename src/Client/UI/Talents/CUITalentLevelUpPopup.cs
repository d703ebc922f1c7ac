/*
 * Plans a rise of the talent level from several kinds of pebbles and sends the choice as one
 * request. Each CUITalentLevelUpSlot stores only a chosen count, from which its experience
 * follows. The popup adds up the slots, lets CheckUseTalentItemCount work out the effect and draws
 * it as a preview. ChooseAll and the number pad both take their limit from Most, which counts the
 * experience chosen in the other slots. Use sends the pebbles and closes, leaving the talent data
 * untouched.
 */
using static Tiv.StringHelper;

namespace Tiv;

/// <summary>Raises the talent level with pebbles. What the chosen pebbles would do is shown before they are used.</summary>
internal sealed class CUITalentLevelUpPopup : CUIBase
{
    [Widget] private UIButton m_btn_Close = null!;
    [Widget] private Picture m_slider_Talent = null!;
    [Widget] private Picture m_slider_TalentEffect = null!;
    [Widget] private Label m_Text_TalentLevel = null!;
    [Widget] private Label m_Text_TalentExp = null!;
    [Widget] private UIButton m_btn_All = null!;
    [Widget] private UIButton m_btn_OK = null!;
    [Widget] private List<CUITalentLevelUpSlot> m_TalentLevelUpSlot = [];

    private static CNetData.CTalentData Talents => CNetData.s_Instance.TalentLocalData;

    public void SetData()
    {
        ACTIVE = true;
        // Drops the choice of the last visit, which would otherwise still be there on reopening.
        m_TalentLevelUpSlot.ForEach(static slot => slot.Choose(0));
    }

    public void OnClose() => ACTIVE = false;

    /// <summary>How many pebbles of a kind would still be of use, besides those of the other kinds that are chosen.</summary>
    public CGameUtility.LevelUpData Most(CUITalentLevelUpSlot slot) =>
        CGameUtility.CheckUseTalentItemCount(slot.ItemIndex, slot.Owned,
            m_TalentLevelUpSlot.Where(other => other != slot).Sum(static other => other.Exp));

    protected override void OnDraw()
    {
        m_TalentLevelUpSlot.ForEach(static slot => slot.Show());
        int added = m_TalentLevelUpSlot.Sum(static slot => slot.Exp);
        // Item 0 with a count of 0 adds nothing, so the result describes just the experience
        // already chosen.
        CGameUtility.LevelUpData after = CGameUtility.CheckUseTalentItemCount(0, 0, added);
        // The level whose experience is the next goal. At level 5 with 2 levels to gain it is 5 +
        // 2 + 1 = 8, but with a highest level of 7 it stays 7.
        int next = Math.Min(Talents.nLevel + after.Level + 1, CNetData.CTalentData.GetTalentMaxLevel());
        CGameUtility.SetButtonActive(m_btn_OK, Needs.Choice(added > 0));
        CGameUtility.SetButtonActive(m_btn_All,
            Needs.That(!IsHighest, "ERR_MAX_LEVEL")
            ?? Needs.Materials(m_TalentLevelUpSlot.Exists(static slot => slot.Owned > 0)));
        m_Text_TalentLevel.Text = CLocalization.Format("Text_Talent_Lv",
            $"<color=#7DC4C4>{Talents.nLevel}</color> <color=#FFFFFF>(+{after.Level})</color>");
        // Without a row for that level, the experience text and both bars keep what they showed
        // before.
        if (CGameTable.TalentLevel.IsKey(next))
        {
            int need = CGameTable.TalentLevel.GetValue(next).Exp;
            string progress = CLocalization.Format("Text_Talent_Exp", GroupSeparator(after.Exp), GroupSeparator(need));
            m_Text_TalentExp.Text = $"{progress} (+{GroupSeparator(added)})";
            // The present experience fills this bar only while the level stays the same: 30 of 100
            // gives 0.3. If a level is gained, it belongs to a level already passed, so the bar is
            // empty and only the effect bar shows progress. Math.Max prevents a division by 0.
            m_slider_Talent.Fill = after.Level > 0 ? 0 : Talents.nExp / (float)Math.Max(1, need);
            m_slider_TalentEffect.Fill = after.Exp / (float)Math.Max(1, need);
        }
    }

    public static bool IsHighest => Talents.nLevel >= CNetData.CTalentData.GetTalentMaxLevel();

    protected override void OnCreate()
    {
        m_btn_Close.Clicked.Add(OnClose);
        m_btn_All.Clicked.Add(ChooseAll);
        m_btn_OK.Clicked.Add(Use);
    }

    /// <summary>Chooses pebbles, the last kind first, until they are enough for the highest level.</summary>
    private void ChooseAll()
    {
        // Most counts what the other slots have chosen, so an old choice left standing would lower
        // the limits worked out below.
        m_TalentLevelUpSlot.ForEach(static slot => slot.Choose(0));
        // AsEnumerable selects the Reverse of LINQ, which leaves the list alone; the list's own
        // Reverse would turn it round in place and return nothing.
        foreach (CUITalentLevelUpSlot slot in m_TalentLevelUpSlot.AsEnumerable().Reverse())
        {
            CGameUtility.LevelUpData most = Most(slot);
            slot.Choose(most.UseItemCount);
            // The highest level is reached, so the kinds not yet visited stay at 0.
            if (most.MaxLevel)
            {
                break;
            }
        }
    }

    private void Use()
    {
        List<CNetData.CItemSimpleDataUID> used = [];
        foreach (CUITalentLevelUpSlot slot in m_TalentLevelUpSlot.Where(static slot => slot.Chosen > 0))
        {
            // The request names a stack by its UID, not by the item's index. A UID of 0 is taken
            // as no stack, and that kind is left out.
            CNetData.s_Instance.GetItemTotleCountOutLowCountUID(slot.ItemIndex, out ulong stack);
            if (stack != 0)
            {
                used.Add(new CNetData.CItemSimpleDataUID { m_lItemUID = stack, m_nItemCnt = slot.Chosen });
            }
        }
        // With nothing to use no request is sent, but the popup closes all the same.
        if (used.Count > 0)
        {
            CNetHandler.s_Instance.cs_use_multi_talent_item_req(used);
        }
        OnClose();
    }
}

/// <summary>A kind of pebble, and how many of it are chosen.</summary>
internal sealed class CUITalentLevelUpSlot : CUIBase
{
    [Authored] private uint m_ItemIndex = 0;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_Count = null!;
    [Widget] private UIButton m_Btn_Select = null!;
    [Widget] private Picture m_Img_Back = null!;
    [Widget] private Picture m_Img_Item = null!;
    private int _chosen;

    public uint ItemIndex => m_ItemIndex;
    public int Owned => CNetData.s_Instance.GetItemTotleCount(m_ItemIndex);
    /// <summary>
    /// Limited on reading, because the number owned can fall after the choice: 8 chosen with 5 left
    /// count as 5. The preview and the request both use this value, not _chosen.
    /// </summary>
    public int Chosen => Math.Min(_chosen, Owned);
    /// <summary>
    /// Five pebbles with an Add_Soul of 20 give 100. An item without such data gives 0.
    /// </summary>
    public int Exp => Chosen * (CGameTable.ItemData.GetValueConsumptionSpecial(m_ItemIndex)?.Add_Soul ?? 0);

    private CUITalentLevelUpPopup Popup => Node.GetAbove<CUITalentLevelUpPopup>()!;

    public void Choose(int count) => _chosen = count;

    /// <summary>
    /// Called from the popup's OnDraw, so the counts in the rows are renewed together with the
    /// preview.
    /// </summary>
    public void Show()
    {
        if (CGameTable.ItemData.GetValue(m_ItemIndex) is { } item)
        {
            m_Text_Name.Text = item.Name;
            m_Text_Name.Color = m_Img_Back.Color = CGameUtility.GetItemGradeColor(item.Grade);
            m_Img_Item.Sprite = CSpriteAtlas.GetItemSprite(item.m_Icon_Img);
        }
        // The first reason wins: at the highest level the button names that, even if no pebbles
        // are owned.
        CGameUtility.SetButtonActive(m_Btn_Select,
            Needs.That(!CUITalentLevelUpPopup.IsHighest, "ERR_MAX_LEVEL")
            ?? Needs.Materials(Owned > 0));
        m_Text_Count.Text = $"{GroupSeparator(Chosen)} / {GroupSeparator(Owned)}";
    }

    protected override void OnCreate() => m_Btn_Select.Clicked.Add(AskCount);

    private void AskCount()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        // The limit is passed as a function, so each call takes in what the other slots have
        // chosen by then.
        pad.AttachTextObject(Node, m_Text_Name.Text, null, () => Popup.Most(this).UseItemCount, null, count =>
        {
            Choose((int)count);
            pad.Close();
        }, "", "", blMinValueSkip: false);
        pad.SetMax();
        // Comes after SetMax, so that pad.Number is read once the maximum has been set.
        pad.SetHolder(pad.Number);
    }
}

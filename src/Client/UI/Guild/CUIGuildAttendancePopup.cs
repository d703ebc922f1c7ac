/*
 * Holds two popups that list rows from the game's tables: rewards for attendance and benefits of
 * guild levels. The attendance popup refills its list at each opening, and when the server tells
 * of an attendance, it finds the row for yesterday's count and shows its item and money in the
 * reward window. The benefits depend on no guild data, so their rows are made just once.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The rewards that every member gets for attendance. They depend on how many members came on the day before.</summary>
internal sealed class CUIGuildAttendancePopup : InnerPopup
{
    [Widget] private CUIListView m_listViewReward = null!;
    [Widget] private Label m_txtAttendaceCount = null!;

    public override void Open()
    {
        base.Open();
        UISignal.SetSignal(UISignal.ESignalType.Tap_GuildAttendaceReward, false);
        // Yesterday's attendance over the present number of members, so the two numbers belong to
        // different days.
        m_txtAttendaceCount.Text = $"{Mine.m_nYesterdayAttendCnt}/{Mine.m_nCurMemberCount}";
        m_listViewReward.ReleaseAllObject();
        foreach (int index in CGameTable.GuildGroupAttendance.GetKeyList())
        {
            m_listViewReward.AddObject<CUIGuildAttendanceSlot>().SetData(CGameTable.GuildGroupAttendance.GetValue(index));
        }
    }

    public override void Close()
    {
        base.Close();
        Net.cs_guild_detail_info_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.GuildAttended, PlayAttenceReward);
    }

    private static void PlayAttenceReward()
    {
        // A result below 1 means that no group fits the count, so there is no reward to show.
        if (CGameTable.GuildGroupAttendance.GetAttendanceGroup(Mine.m_nYesterdayAttendCnt, out CGameTable.SGuildGroupAttendance row) < 1)
        {
            return;
        }
        // Holds up to two entries, since an item or money without an amount above 0 is left out.
        List<CGameTable.SDungeonReward_DataItem> rewards = [];
        if (row.Reward_Item_Count > 0)
        {
            rewards.Add(new CGameTable.SDungeonReward_DataItem
            {
                rewardType = ERewardType.ITEM,
                itemId = (uint)row.Reward_Item_ID,
                count = row.Reward_Item_Count,
            });
        }
        if (row.Reward_Money_value > 0)
        {
            rewards.Add(new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)row.Reward_Money_type,
                count = row.Reward_Money_value,
            });
        }
        // Only shows the reward; nothing is sent from here. If the window can't be had, the
        // showing is skipped.
        CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward(rewards);
    }
}

internal sealed class CUIGuildAttendanceSlot : CUIBase
{
    [Widget] private Label m_txtPeopleCount = null!;
    [Widget] private CUISlotBase m_itemSlotRewardItem = null!;
    [Widget] private CUISlotBase m_itemSlotRewardMoney = null!;

    public void SetData(CGameTable.SGuildGroupAttendance row)
    {
        m_txtPeopleCount.Text = Format("Text_Guild_AttendanceRewardPeopleCount", row.Count_Min);
        m_itemSlotRewardItem.SetIcon((uint)row.Reward_Item_ID, EEquipType.ET_None, row.Reward_Item_Count, 0, false, false);
        // The same number from the table is read as EPropertType here and as ERewardType in
        // PlayAttenceReward, so it has to mean the same money in both.
        m_itemSlotRewardMoney.SetIcon((EPropertType)row.Reward_Money_type, row.Reward_Money_value);
    }
}

/// <summary>The benefits of each guild level.</summary>
internal sealed class CUIGuildBenefitPopup : InnerPopup
{
    [Widget] private CUIListView m_Content = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        // UIInitial fills the list without emptying it first, so this must not move to Open, where
        // each opening would add all levels again.
        foreach (int level in CGameTable.GuildLevel.GetKeyList())
        {
            m_Content.AddObject<GuildBenefit>().Show(level);
        }
    }
}

internal sealed class GuildBenefit : CUIBase
{
    [Widget] private Label Text_Leve = null!;
    [Widget] private Label Text_Content = null!;
    [Widget] private Label Text_SaleList = null!;
    [Widget] private Label Text_Buff = null!;

    public void Show(int level)
    {
        CUITextHelper.SetGuildLevel(Text_Leve, level);
        // The level is written with at least two digits: level 3 looks for
        // "Text_Guild_Benefit_Content_03", level 12 for "..._12". A new level in the table needs
        // all three texts under such keys.
        Text_Content.Text = GetValue($"Text_Guild_Benefit_Content_{level:00}");
        Text_SaleList.Text = GetValue($"Text_Guild_Benefit_SaleList_{level:00}");
        Text_Buff.Text = GetValue($"Text_Guild_Benefit_Buff_{level:00}");
    }
}

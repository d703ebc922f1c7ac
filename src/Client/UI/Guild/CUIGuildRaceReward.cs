/*
 * Lists the guild's members by their place in the race with the reward for each, and lets the
 * player collect their own. RewardState picks a text key that serves as the state: Waits compares
 * it, and OnDraw turns it into the button's text and the reason why it is blocked. The info popup
 * shows the coins per place or per tier, depending on one toggle. Rows are thrown away and rebuilt
 * whenever a list is drawn.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The members of the guild by their points, each with their reward.</summary>
internal sealed class CUIGuildRaceReward : GuildView
{
    [Widget] private UIButton m_BtnRewardInfo = null!;
    [Widget] private UIButton m_BtnGetReward = null!;
    [Widget] private Label m_TxtGetReward = null!;
    [Widget] private Label m_TxtNoRankingGuide = null!;
    [Widget] private Label m_TxtRewardGuideNotice = null!;
    [Widget] private CUIListView m_ScrollView = null!;
    [Widget] private CUIGuildRaceRewardInfoPopup m_RewardInfoPopup = null!;

    protected override IEnumerable<CUIPopup> Popups => [m_RewardInfoPopup];

    /// <summary>True if the player can collect the reward now.</summary>
    public static bool Waits =>
        Data.IsGuild()
            && Data.m_GuildRaceInfo.nState == EGuildRaceStatusType.Settlement
            && RewardState() == "GuildRace_Reward_Btn_GetReward";

    /// <summary>The key of the text on the reward button. The button only works if the text is "GuildRace_Reward_Btn_GetReward".</summary>
    public static string RewardState()
    {
        CGuildRaceMemberRank? me = Data.GetMyGuildRaceMemberRankingInfo();
        // The first test that matches wins, so the order counts. Outside the settlement the key is
        // that of a collectable reward, which is why Waits and OnDraw check nState themselves.
        // With a minimum of 100, a member who has 500 race points, 40 contribution points and an
        // open claim ends at NotEnoughPlayerExp.
        return Data.m_GuildRaceInfo.nState != EGuildRaceStatusType.Settlement ? "GuildRace_Reward_Btn_GetReward"
            : me == null ? "GuildRace_Reward_Btn_NotEnoughScore"
            : !Data.m_GuildRaceInfo.bCanTakeReward ? "GuildRace_Reward_Btn_GetRewardDone"
            : me.m_lPoint == 0 ? "GuildRace_Reward_Btn_NotEnoughScore"
            : me.m_lContributePoint < Rules.GuildRaceRewardMinPoint ? "GuildRace_Reward_Btn_NotEnoughPlayerExp"
            : "GuildRace_Reward_Btn_GetReward";
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_BtnRewardInfo.Clicked.Add(m_RewardInfoPopup.Open);
        m_BtnGetReward.Clicked.Add(Net.cs_guild_race_reward_req);
        // Set once, as it depends on the rules alone and not on the player's progress.
        m_TxtRewardGuideNotice.Text = Format("GuildRace_Reward_Help_01", Rules.GuildRaceRewardMinPoint);
    }

    protected override void OnDraw()
    {
        string state = RewardState();
        m_TxtGetReward.Text = GetValue(state);
        // The cases must match the keys that RewardState returns. The last one takes the key for a
        // collectable reward, which also appears before the settlement, so it still has to test
        // the phase.
        CGameUtility.SetButtonActive(m_BtnGetReward, state switch
        {
            "GuildRace_Reward_Btn_NotEnoughScore" => GetValue("Need_OwnRelayPoints"),
            "GuildRace_Reward_Btn_GetRewardDone" => GetValue("ERR_ALREADY_GIVED"),
            "GuildRace_Reward_Btn_NotEnoughPlayerExp" => Format("Need_OwnContribution", Rules.GuildRaceRewardMinPoint),
            _ => Needs.That(Data.m_GuildRaceInfo.nState == EGuildRaceStatusType.Settlement, "ERR_NOT_READY"),
        });
        List<CGuildRaceMemberRank> members = Data.SortedList();
        m_TxtNoRankingGuide.Node.ActiveSelf = members.Count == 0;
        m_ScrollView.ReleaseAllObject();
        // The index counts from 0 for the reward table and from 1 for the player: the first member
        // looks up reward 0 and is shown as 1. SortedList must therefore already be in ranking
        // order.
        for (int place = 0; place < members.Count; place++)
        {
            m_ScrollView.AddObject<CUIGuildRaceRewardSlot>()
                .SetItem(place + 1, members[place], CGameTable.GuildRaceReward.GetCurGuildRaceMemberRewardData(place));
        }
    }
}

internal sealed class CUIGuildRaceRewardSlot : CUIBase
{
    [Widget] private Label m_TxtRanking = null!;
    [Widget] private Label m_TxtPlayerGuildGrade = null!;
    [Widget] private Picture m_ImgPlayerClassIcon = null!;
    [Widget] private Label m_TxtPlayerName = null!;
    [Widget] private Label m_TxtPlayerGuildContributionPoint = null!;
    [Widget] private Label m_TxtPlayerGuildRacePoint = null!;
    [Widget] private Label m_TxtRewardPoint = null!;
    [Widget] private CUIListView m_ItemIcons = null!;

    /// <summary>
    /// Takes the place as shown on screen; the caller has already looked up the reward that belongs
    /// to it.
    /// </summary>
    public void SetItem(int place, CGuildRaceMemberRank member, CGameTable.SGuildRaceMemberRewardData reward)
    {
        m_TxtRanking.Text = place.ToString(CultureInfo.CurrentCulture);
        m_TxtPlayerGuildGrade.Text = CUITextHelper.GetGuildPosition(member.m_nKind);
        m_ImgPlayerClassIcon.Sprite = CGameUtility.GetClassSprite((EPlayerClass)member.m_nClass);
        m_TxtPlayerName.Text = member.m_Name;
        m_TxtPlayerGuildContributionPoint.Text = StringHelper.GroupSeparatorForMillion(member.m_lContributePoint);
        m_TxtPlayerGuildRacePoint.Text = StringHelper.GroupSeparatorForMillion(member.m_lPoint);
        m_TxtRewardPoint.Text = StringHelper.GroupSeparator(reward.Reward_RaceCoin);
        m_ItemIcons.ReleaseAllObject();
        // A reward without item data counts as an empty list, and entries of type NONE are
        // skipped, so that no blank icons appear.
        foreach (CGameTable.SGuildRaceMemberItemRewardData thing in (reward.Reward_ItemInfos ?? [])
            .Where(static thing => thing.Reward_Type > ERewardType.NONE))
        {
            m_ItemIcons.AddObject<CUIRewardSlot>().EventMissionReward((uint)thing.Reward_ID, thing.Reward_Type, thing.Reward_Count);
        }
    }
}

/// <summary>The coins for each place and for each tier of a guild.</summary>
internal sealed class CUIGuildRaceRewardInfoPopup : InnerPopup
{
    [Widget] private UIToggle m_GuildRaceRankToggle = null!;
    [Widget] private UIToggle m_GuildRaceTierToggle = null!;
    [Widget] private CUIListView m_ScrollView = null!;

    public override void Open()
    {
        base.Open();
        m_GuildRaceRankToggle.On = true;
        // Called directly, so that the list is filled on each opening and does not depend on a
        // toggle reporting a change.
        SetView();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Listening to the tier toggle is enough, because SetView looks at that toggle alone and
        // it changes when the player switches in either direction.
        m_GuildRaceTierToggle.Changed.Add(_ => SetView());
    }

    private void SetView()
    {
        m_ScrollView.ReleaseAllObject();
        // With the tier toggle off, the list shows places.
        if (!m_GuildRaceTierToggle.On)
        {
            foreach (CGameTable.SGuildRaceReward row in CGameTable.GuildRaceReward.GetActiveGuildRaceRankRewardList() ?? [])
            {
                // A Rank_Max of 0 marks a range without an end, so its upper bound stays blank.
                // Rows of 1 to 1, 4 to 10 and 11 to 0 become the single place 1, the range from 4
                // to 10, and a range from 11 with nothing after it.
                string range = row.Rank_Max == 0 ? "" : row.Rank_Max.ToString(CultureInfo.CurrentCulture);
                string places = row.Rank_Min == row.Rank_Max
                    ? Format("GuildRace_Rank_RankNumber_Number", row.Rank_Min)
                    : Format("GuildRace_Rank_RankNumber_Range", row.Rank_Min, range);
                m_ScrollView.AddObject<CUIGuildRaceRewardInfoSlot>().Show(places, "", row.MemberData.Reward_RaceCoin);
            }
            return;
        }
        List<CGameTable.SGuildRaceTier> tiers = CGameTable.GuildRaceTier.GeTierList();
        List<int> rewards = CGameTable.GuildRaceReward.GetActiveGuildRaceTierRewardList() ?? [];
        // Tiers and coins are matched by position alone, and Zip would silently drop the surplus
        // of the longer list. If the counts differ, the list stays empty instead of showing
        // amounts that may belong to another tier.
        if (tiers.Count == rewards.Count)
        {
            foreach ((CGameTable.SGuildRaceTier tier, int coins) in tiers.Zip(rewards))
            {
                m_ScrollView.AddObject<CUIGuildRaceRewardInfoSlot>().Show(GetValue(tier.Tier_Text), tier.Tier_Img, coins);
            }
        }
    }
}

internal sealed class CUIGuildRaceRewardInfoSlot : CUIBase
{
    [Widget] private Label m_TxtRank = null!;
    [Widget] private Picture m_ImgTierIcon = null!;
    [Widget] private Label m_RewardAmount = null!;

    /// <summary>
    /// Serves both views: places pass an empty icon name, which hides the picture, and tiers pass
    /// their image.
    /// </summary>
    public void Show(string name, string icon, int coins)
    {
        m_TxtRank.Text = name;
        m_ImgTierIcon.Node.ActiveSelf = icon.Length > 0;
        m_ImgTierIcon.Sprite = CSpriteAtlas.GetIconSprite(icon);
        m_RewardAmount.Text = StringHelper.GroupSeparatorForMillion(coins);
    }
}

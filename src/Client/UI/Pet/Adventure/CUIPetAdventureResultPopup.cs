/*
 * Shows what journeys have earned, in three popups: the result of one journey, the results of a
 * joint resend, and the gift for collected mileage. The adventure view opens each of them, the
 * first two when the server has answered. The single result plays a short film before its buttons
 * work, and can send the same pets to the same area again. The gift popup keeps the chosen gift in
 * one field and lets its rows compare themselves with it.
 */
namespace Tiv;

/// <summary>What the pets have brought back. They can be sent out again at once.</summary>
internal sealed class CUIPetAdventureResultPopup : PetLayer
{
    private const float FilmLasts = 1.2f;

    [Widget] private Picture m_goCompleteMoives = null!;
    [Widget] private UIButton m_btnSkip = null!;
    [Widget] private Label m_txtReward = null!;
    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private UIButton m_btnRestart = null!;
    private int m_nAdventureIndex;
    /// <summary>
    /// Kept only for the restart button, which sends exactly these pets again.
    /// </summary>
    private int[] m_listPetIndex = [];
    private Tween? _film;

    public override bool TakesBackKey => false;

    /// <summary>
    /// The reward is the key of a row in the reward table, not a reward group. The group is read
    /// from that row and leads to the episode with its picture and text.
    /// </summary>
    public void SetRewardItems(int area, int reward, int[] pets)
    {
        m_nAdventureIndex = area;
        m_listPetIndex = pets;
        ACTIVE = true;
        CGameTable.SPetAdventureReward row = CGameTable.PetAdventureReward.GetValue(reward);
        CGameTable.SPetAdventureEpisode episode = PetJourneyRewards.Episode(row.RewardGroupID);
        m_goCompleteMoives.Sprite = CSpriteAtlas.GetPetMarkSprite(episode.EpisodeIcon ?? "");
        m_txtReward.Text = CLocalization.GetValue(episode.EpisodeText ?? "");
        PetJourneyRewards.Fill(m_UIListView, row);
        // Switched off before the film starts; the film's Completed handler is what switches the
        // buttons on again.
        ViewButtons(false);
        _film = Tween.Run(Node, FilmLasts, Ease.Back, share => m_goCompleteMoives.Node.LocalScale = new Vector3(share, share, 1));
        _film.Completed.Add(() => ViewButtons(true));
    }

    /// <summary>The buttons are switched on only once the story has been shown.</summary>
    private void ViewButtons(bool on)
    {
        CGameUtility.SetButtonActive(m_btnConfirm, Needs.Ready(on));
        CGameUtility.SetButtonActive(m_btnRestart, Needs.Ready(on));
    }

    protected override void OnCreate()
    {
        // Ends a running film early. Without one, the tap does nothing.
        m_btnSkip.Clicked.Add(() => _film.Alive()?.Complete());
        m_btnConfirm.Clicked.Add(() =>
        {
            CNotice.Log(CLocalization.GetValue("Msg_StyleDunRewardGetDefault"));
            Close();
        });
        // Doesn't close the popup. The view closes it once the server reports the start, so after
        // a refusal the player can still confirm or try again.
        m_btnRestart.Clicked.Add(() => Node.GetAbove<CUIPet>()!.Adventures.Send(m_nAdventureIndex, m_listPetIndex));
    }
}

/// <summary>Everything that the returned pets have brought, before they were sent out again.</summary>
internal sealed class PetAdventureResendPopup : PetLayer
{
    [Widget] private PetAdventureResendInfoSlot[] m_slotList = [];
    [Widget] private UIButton m_btnReward = null!;

    public override bool TakesBackKey => false;

    public void AddReward(List<CNetHandler.StPetAdventureResendResultData> results)
    {
        ACTIVE = true;
        for (int i = 0; i < m_slotList.Length; i++)
        {
            // An area index of 0 marks an entry without a result. Its slot is hidden, as are the
            // slots beyond the end of the list.
            bool shown = i < results.Count && results[i].m_nAreaIndex != 0;
            m_slotList[i].ACTIVE = shown;
            if (shown)
            {
                m_slotList[i].Show(results[i]);
            }
        }
    }

    protected override void OnCreate() => m_btnReward.Clicked.Add(Close);
}

/// <summary>
/// Shows one area's result: the episode text on success, or the likely reason and a lock on
/// failure. The rewards are listed in both cases.
/// </summary>
internal sealed class PetAdventureResendInfoSlot : CUIBase
{
    [Widget] private Picture m_epsiodeIcon = null!;
    [Widget] private Label m_episodeText = null!;
    [Widget] private CUIListView m_rewardItemSlotList = null!;
    [Widget] private Node m_lockEffect = null!;

    /// <summary>
    /// The server doesn't say why a reward couldn't be given. This names the reasons that the player can do something about: too
    /// many potions or a full bag.
    /// </summary>
    private static string WhyNot(CGameTable.SPetAdventureReward row)
    {
        // A negative number left is taken as no limit. With 3 left, a reward of 5 is too many,
        // while -1 left never counts as too many.
        bool tooMany = PetJourneyRewards.Of(row)
            .Exists(static reward => CGameUtility.GetLeftCountLimitType(reward.itemId) is >= 0 and var left && left < reward.count);
        // The potion limit is named before the bag. If neither explains the failure, a general
        // text is shown.
        return tooMany
            ? CGameUtility.TooManyPotions("ERR_ITEM_HAVE_REWARD")
            : CLocalization.GetValue(CNetData.s_Instance.InventoryRemainingCount > 0 ? "Text_Fail" : "ERR_INVEN_NO_SPACE");
    }

    public void Show(CNetHandler.StPetAdventureResendResultData result)
    {
        // The result's m_nRewardGroup serves as the key of a reward row here; the group that
        // identifies the episode comes from that row.
        CGameTable.SPetAdventureReward row = CGameTable.PetAdventureReward.GetValue(result.m_nRewardGroup);
        CGameTable.SPetAdventureEpisode episode = PetJourneyRewards.Episode(row.RewardGroupID);
        m_epsiodeIcon.Sprite = CSpriteAtlas.GetPetMarkSprite(episode.EpisodeIcon ?? "");
        m_episodeText.Text = CLocalization.Format("Text_Pair", CUIPetAdventureView.NameOf(result.m_nAreaIndex),
            result.m_isSuccess ? CLocalization.GetValue(episode.EpisodeText ?? "") : WhyNot(row));
        m_lockEffect.ActiveSelf = !result.m_isSuccess;
        PetJourneyRewards.Fill(m_rewardItemSlotList, row);
    }
}

/// <summary>After many journeys, the player can choose a gift.</summary>
internal sealed class CUIPetAdventureMileageReward : PetLayer
{
    [Widget] private CUIListView m_trRewardSlotParent = null!;
    [Widget] private Label m_txtInfo = null!;
    [Widget] private UIButton m_btnGetReward = null!;
    private int m_nRewardIndex;

    /// <summary>
    /// Serves both as the information text and as the reminder when the button is pressed without a
    /// choice.
    /// </summary>
    private static string Offer => CLocalization.Format("Pet_Adventure_Mileage_Reward_Desc", CGameTable.PetConfig.MileageUse);

    public void Open()
    {
        ACTIVE = true;
        bool enough = CNetData.s_Instance.m_PropertyData.GetProperty(EPropertType.ADVENTURE_MILEAGE) >= CGameTable.PetConfig.MileageUse;
        m_txtInfo.Text = enough ? Offer : CLocalization.GetValue("Pet_Adventure_Mileage_Reward_Tip");
        CGameUtility.SetButtonActive(m_btnGetReward, Needs.That(enough, "ERR_NO_PET_ADVENTURE_MILEAGE"));
        m_trRewardSlotParent.ReleaseAllObject();
        foreach (int gift in CGameTable.PetAdventureMileage.GetKeyList())
        {
            m_trRewardSlotParent.AddObject<CUIPetAdventureMileageRewardSlot>().SetRewardItem(gift);
        }
        // Comes after the rows have been added, since Choose walks through them. 0 means that no
        // gift is chosen, so an earlier choice isn't carried over.
        Choose(0);
    }

    /// <summary>
    /// Tells every row the new choice and lets each compare it with its own gift, which also clears
    /// the highlight of the previous one.
    /// </summary>
    public void Choose(int gift)
    {
        m_nRewardIndex = gift;
        foreach (Node row in m_trRewardSlotParent.List)
        {
            row.Get<CUIPetAdventureMileageRewardSlot>()!.Select(gift);
        }
    }

    protected override void OnCreate() => m_btnGetReward.Clicked.Add(() =>
    {
        // Enough mileage enables the button before a gift has been picked, so the choice has to be
        // tested here.
        if (m_nRewardIndex == 0)
        {
            CNotice.Refuse(Offer);
        }
        else
        {
            CNetHandler.s_Instance.cs_pet_adventure_mileage_reward_req(m_nRewardIndex);
        }
    });
}

/// <summary>
/// One gift in the list. A tap reports its key to the popup, which sends the choice back to all
/// rows through Select.
/// </summary>
internal sealed class CUIPetAdventureMileageRewardSlot : CUIBase
{
    [Widget] private RewardSlot m_Reward = null!;
    [Widget] private Node m_goSelectFx = null!;
    [Widget] private UIButton m_SlotToggle = null!;
    private int m_nRewardIndex;

    /// <summary>
    /// Stores the table key, not the item number, because Select compares by it and the request is
    /// made with it.
    /// </summary>
    public void SetRewardItem(int gift)
    {
        CGameTable.SPetAdventureMileage row = CGameTable.PetAdventureMileage.GetValue(gift);
        (m_nRewardIndex, NAME) = (gift, $"Gift {gift}");
        m_Reward.Show(new CGameTable.SDungeonReward_DataItem
        {
            rewardType = ERewardType.ITEM,
            itemId = (uint)row.ItemID,
            count = row.ItemCount,
        });
    }

    public void Select(int gift) => m_goSelectFx.ActiveSelf = gift == m_nRewardIndex;

    protected override void OnCreate() =>
        m_SlotToggle.Clicked.Add(() => Node.GetAbove<CUIPetAdventureMileageReward>()!.Choose(m_nRewardIndex));
}

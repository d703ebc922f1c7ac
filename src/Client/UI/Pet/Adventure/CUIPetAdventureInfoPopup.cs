/*
 * Presents a single journey either as a countdown while the pets are away or as its outcome once a
 * reward group is known. Open looks up the journey of an area, keeps it in _journey and fills the
 * widgets. OnFrame refreshes the clock through ShowTime, which asks the adventure view for the
 * outcome once the end has passed; the view answers by calling Open again with the reward group.
 * The buttons only send requests, and the view closes the popup when the answers arrive.
 */
namespace Tiv;

/// <summary>A journey: which pets are away and for how long, or what they have seen.</summary>
internal sealed class CUIPetAdventureInfoPopup : PetLayer
{
    [Widget] private Label m_txtAreaTitle = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private PetFace[] m_UIProceedingListView = [];
    [Widget] private Node m_goProceeding = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private UIButton m_btnAdventureCancel = null!;
    [Widget] private Node m_goComplete = null!;
    [Widget] private Label m_txtCompleteEvent = null!;
    [Widget] private CUIPetAdventureCompleteEventSlot[] m_UIEventSlots = [];
    [Widget] private UIButton m_btnGetReward = null!;
    private CNetData.stPetAdventureData _journey = new();

    public override bool TakesBackKey => false;
    /// <summary>
    /// Builds a new array on each read, so a caller can keep it after another journey is opened
    /// here. An entry of 0 is a place without a pet.
    /// </summary>
    public int[] Pets => [.. _journey.m_nPetIndex];

    /// <param name="rewardGroup">The reward of the event that happened; 0 while the pets are away.</param>
    public void Open(int area, int rewardGroup)
    {
        // Without a journey for the area, the popup stays as it was.
        if (CUIPetAdventureView.Journey(area) is not { } journey)
        {
            return;
        }
        (_journey, ACTIVE) = (journey, true);
        CGameTable.SPetAdventureArea row = CGameTable.PetAdventureArea.GetValue(area);
        m_txtAreaTitle.Text = CUIPetAdventureView.NameOf(area);
        m_txtScore.Text = CLocalization.Format("Pet_Adventure_Points",
            Pets.Where(static pet => pet != 0).Sum(pet => CUIPetAdventurePopup.Score((uint)pet, row)));
        for (int i = 0; i < m_UIProceedingListView.Length; i++)
        {
            m_UIProceedingListView[i].ACTIVE = Pets[i] != 0;
            m_UIProceedingListView[i].Show((uint)Pets[i]);
        }
        m_goProceeding.ActiveSelf = rewardGroup == 0;
        m_goComplete.ActiveSelf = rewardGroup != 0;
        List<CGameTable.SPetAdventureEpisode> episodes = CUIPetAdventurePopup.Episodes(row.EpisodeGroup);
        for (int i = 0; i < m_UIEventSlots.Length; i++)
        {
            m_UIEventSlots[i].ACTIVE = i < episodes.Count;
            // Slots beyond the episode list get a default row, so the icon may be null here;
            // SetEventSlot turns that into an empty name.
            CGameTable.SPetAdventureEpisode episode = episodes.ElementAtOrDefault(i);
            m_UIEventSlots[i].SetEventSlot(episode.EpisodeIcon, episode.RewardGroup == rewardGroup);
        }
        // If no episode has the reward group, Find returns a default row without a name, and the
        // fallback text is shown.
        string? name = episodes.Find(episode => episode.RewardGroup == rewardGroup).EpisodeName;
        m_txtCompleteEvent.Text = CLocalization.GetValue(name ?? "Pet_Adventure_Episode_Name_00");
        ShowTime();
    }

    protected override void OnCreate()
    {
        m_btnAdventureCancel.Clicked.Add(() =>
        {
            // Taken before the question opens, so the cancellation goes to the area that was asked
            // about even if _journey changes meanwhile.
            int area = _journey.m_nAdvectureIndex;
            uint asked = CMessageBox.Show(CLocalization.GetValue("Pet_Adventure_Cancel_Ask"), CMessageBox.EButtonType.OkCancel, result =>
            {
                if (result == CMessageBox.EButtonResult.Ok)
                {
                    CNetHandler.s_Instance.cs_pet_adventure_cancel_req(area);
                }
            });
            CMessageBox.KeepWhile(asked, () => m_goProceeding.ActiveSelf); // closes the question when the pets have come back by themselves
        });
        m_btnGetReward.Clicked.Add(() => CNetHandler.s_Instance.cs_pet_adventure_reward_req(_journey.m_nAdvectureIndex));
    }

    protected override void OnFrame()
    {
        if (GameTimer.NextSecond() && m_goProceeding.ActiveSelf)
        {
            ShowTime();
        }
    }

    private void ShowTime()
    {
        int left = (int)GameTimer.GetEndRemainTime(_journey.tEndTime);
        m_txtRemainTime.Text = CUIPetAdventureView.TimerFormat(Math.Max(0, left));
        // At exactly 0 the label reads 00:00:00 and nothing is asked yet; only a negative rest
        // counts as over.
        if (left < 0 && m_goProceeding.ActiveSelf)
        {
            // Hidden before asking, because both this test and OnFrame depend on it. Otherwise the
            // request would be repeated every second until the answer came.
            m_goProceeding.ActiveSelf = false;
            Node.GetAbove<CUIPet>()!.Adventures.AskHow(_journey.m_nAdvectureIndex);
        }
    }
}

/// <summary>One of the events that could have happened. The real one is highlighted.</summary>
internal sealed class CUIPetAdventureCompleteEventSlot : CUIBase
{
    [Widget] private Picture m_imgEventIcon = null!;
    [Widget] private Node m_SelectedFxFront = null!;
    [Widget] private Node m_imgDimmed = null!;

    public void SetEventSlot(string? icon, bool happened)
    {
        m_imgEventIcon.Sprite = CSpriteAtlas.GetPetMarkSprite(icon ?? "");
        m_SelectedFxFront.ActiveSelf = happened;
        m_imgDimmed.ActiveSelf = !happened;
    }
}

/*
 * Lets the player choose pets for a journey and holds the lookups for scores, episodes and rewards
 * that the other adventure popups share. Open fills the pet list and the event slots for one area,
 * and a tap on a pet slot leads to PetSelect. ShowChoice then derives the duration, the points,
 * the lock on the last event and the start button from m_dicSelectedPetScore. Starting hands the
 * chosen pets to the adventure view, which sends the request. A tap on an event slot opens a list
 * of the items that the event can bring.
 */
namespace Tiv;

/// <summary>Chooses up to three pets for a journey. Stronger pets return earlier, and together they can see more.</summary>
internal sealed class CUIPetAdventurePopup : PetLayer
{
    private const int MostPets = 3;
    private const float Hundredth = 0.01f;

    [Widget] private Label m_txtAreaTitle = null!;
    [Widget] private Label m_txtAdventureTime = null!;
    [Widget] private Label m_txtRequiredPetGrade = null!;
    [Widget] private Label m_txtRequiredPetCount = null!;
    [Widget] private Label m_txtSelectedPetCount = null!;
    [Widget] private Label m_txtSelectedPetPoint = null!;
    [Widget] private CUIPetAdventureEventSlot[] EventSlotButtons = [];
    [Widget] private CUIListView m_UIPetListView = null!;
    [Widget] private Label m_txtPetNone = null!;
    [Widget] private UIButton m_btnAdvStart = null!;
    /// <summary>
    /// The keys are the chosen pets and the values their scores, copied from the slots on
    /// selection. ShowChoice reads everything about the choice from here, so the highlight of a
    /// slot must agree with it.
    /// </summary>
    private readonly Dictionary<uint, int> m_dicSelectedPetScore = [];
    private CGameTable.SPetAdventureArea m_AdventureArea;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The pets that can go, by their grade. The area's special pet comes first, even if it can't go. Other pets that are away aren't listed.</summary>
    public static List<uint> Candidates(CGameTable.SPetAdventureArea area)
    {
        // Keeps owned pets that have a table row, reach the area's grade and aren't part of a
        // current journey.
        List<uint> pets = [.. Data.m_listMyPetInfo
            .Select(static pet => pet.m_nPetIdx)
            .Where(pet =>
                CGameTable.PetData.TryGet(pet, out var row)
                && row.Grade >= area.Grade
                && !Data.m_listPetAdventureData.Exists(journey => journey.m_nPetIndex.Contains((int)pet)))];
        // The special pet is appended without those tests, and Distinct drops it again if it had
        // passed them. With special pet 9, pets 4 and 2 of one grade and pet 6 of a higher grade,
        // the order is 9, 6, 2, 4.
        return [.. pets.Append((uint)area.SpecialPetIndex)
            .Distinct()
            .OrderByDescending(pet => pet == area.SpecialPetIndex)
            .ThenByDescending(static pet => CGameTable.PetData.GetValue(pet).Grade)
            .ThenBy(static pet => pet)];
    }

    /// <summary>
    /// Combines the pet's grade, level, skill grade and equipped orbs through
    /// PetRules.JourneyPoints, then adds SpecialPetPoint if this is the area's special pet. A pet
    /// that the player doesn't own scores 0.
    /// </summary>
    public static int Score(uint pet, CGameTable.SPetAdventureArea area)
    {
        if (Data.FindMyPet(pet) is not { } mine)
        {
            return 0;
        }
        // Flattens all equipment sets into one sequence of item numbers. Places holding 0 are
        // dropped, so they don't reach the point rules as orbs.
        IEnumerable<uint> orbs = Data.GetPetEquipInfo(pet).m_DicEquip
            .SelectMany(static set => set)
            .Select(static orb => orb.m_ItemIdx)
            .Where(static orb => orb != 0);
        // A skill without a table row counts as EP_NONE, so the pet is still scored by its other
        // qualities.
        EPatGrade skill = CGameTable.PetSkill.TryGet((uint)mine.m_nSkillID, out var row) ? row.Grade : EPatGrade.EP_NONE;
        IEnumerable<CGameTable.SPetAdventureSpec> rows =
            CGameTable.PetAdventureSpec.GetKeyList().Select(CGameTable.PetAdventureSpec.GetValue);
        int points = PetRules.JourneyPoints(rows, CGameTable.PetData.GetValue(pet).Grade, mine.m_nLevel, skill, orbs);
        return pet == area.SpecialPetIndex ? points + CGameTable.PetConfig.SpecialPetPoint : points;
    }

    /// <summary>
    /// The result follows the order of the table's keys, and that order decides which episode lands
    /// in which event slot.
    /// </summary>
    public static List<CGameTable.SPetAdventureEpisode> Episodes(int group) =>
        [.. CGameTable.PetAdventureEpisode.GetKeyList()
            .Where(key => key != group)
            .Select(CGameTable.PetAdventureEpisode.GetValue)
            .Where(episode => episode.EpisodeGroup == group)];

    public void Open(int area)
    {
        m_AdventureArea = CGameTable.PetAdventureArea.GetValue(area);
        ACTIVE = true;
        // The slots below are rebuilt unselected, so a choice left from an earlier area must go
        // too, or its points would still count.
        m_dicSelectedPetScore.Clear();
        m_txtAreaTitle.Text = CUIPetAdventureView.NameOf(area);
        m_txtRequiredPetGrade.Text = CLocalization.Format("Pet_Adventure_Info_Grade", CGameUtility.GetPetGradeText(m_AdventureArea.Grade));
        m_txtRequiredPetCount.Text = CLocalization.Format("Pet_Adventure_Info_Count", m_AdventureArea.PetMaxCount);
        // When all journeys are taken, the list stays empty whatever pets are owned, and the text
        // names the missing journey slot as the reason instead of missing pets.
        bool full = Data.m_listPetAdventureData.Count >= CUIPetAdventureView.MostJourneys;
        List<uint> pets = full ? [] : Candidates(m_AdventureArea);
        m_txtPetNone.Text = pets.Count > 0
            ? ""
            : CLocalization.GetValue(full ? "Text_Pet_Adventure_Notice_Start_Error_Slot" : "Pet_Adventure_Pet_None");
        m_UIPetListView.ReleaseAllObject();
        foreach (uint pet in pets)
        {
            // Candidates has already tested the other pets, so only the special pet can fail here.
            // It is then still listed, but with a score of 0 and a slot that refuses the tap.
            bool goes = Data.FindMyPet(pet) != null
                && !Data.m_listPetAdventureData.Exists(journey => journey.m_nPetIndex.Contains((int)pet))
                && CGameTable.PetData.GetValue(pet).Grade >= m_AdventureArea.Grade;
            m_UIPetListView.AddObject<CUIPetAdventurePetSlot>()
                .SetPet(pet, goes, pet == m_AdventureArea.SpecialPetIndex, goes ? Score(pet, m_AdventureArea) : 0);
        }
        List<CGameTable.SPetAdventureEpisode> episodes = Episodes(m_AdventureArea.EpisodeGroup);
        for (int i = 0; i < EventSlotButtons.Length; i++)
        {
            EventSlotButtons[i].ACTIVE = i < episodes.Count;
            if (i < episodes.Count)
            {
                EventSlotButtons[i].Show(episodes[i], m_AdventureArea.EpisodeChangePoint);
            }
        }
        // Must come after the loop, because Show unlocks each event slot and ShowChoice then locks
        // the last one again if the points are too low.
        ShowChoice();
    }

    /// <summary>Selects or deselects a pet for the journey.</summary>
    public void PetSelect(CUIPetAdventurePetSlot slot)
    {
        // Remove doubles as the test: true means that the pet was chosen and is now deselected.
        // Otherwise it is added, unless three are chosen already; a tap on a fourth pet changes
        // nothing.
        if (!m_dicSelectedPetScore.Remove(slot.Pet))
        {
            if (m_dicSelectedPetScore.Count >= MostPets)
            {
                return;
            }
            m_dicSelectedPetScore[slot.Pet] = slot.Score;
        }
        // Reads the dictionary after the change, so the highlight shows what was really stored.
        slot.Select(m_dicSelectedPetScore.ContainsKey(slot.Pet));
        ShowChoice();
    }

    /// <summary>
    /// Passes one to three pets; Send fills the missing places with 0. The popup stays open until
    /// the view hears that the journey has started.
    /// </summary>
    protected override void OnCreate() =>
        m_btnAdvStart.Clicked.Add(() =>
            Node.GetAbove<CUIPet>()!.Adventures.Send((int)m_AdventureArea.Index,
                [.. m_dicSelectedPetScore.Keys.Select(static pet => (int)pet)]));

    private void ShowChoice()
    {
        // Adds up what each chosen pet takes off the duration, in hundredths of the number shown:
        // a sum of 1500 is passed to the text as -15.
        int shorter = m_dicSelectedPetScore.Keys.Sum(pet =>
            PetRules.Shortens(CGameTable.PetConfig, CGameTable.PetData.GetValue(pet).Grade, pet == m_AdventureArea.SpecialPetIndex));
        int points = m_dicSelectedPetScore.Values.Sum();
        m_txtAdventureTime.Text = CLocalization.Format("Pet_Adventure_Info_Time",
            CUIPetAdventureView.TimerFormat(PetRules.JourneySeconds(m_AdventureArea.BaseTime, shorter)), -shorter * Hundredth);
        m_txtSelectedPetPoint.Text = StringHelper.GroupSeparator(points);
        m_txtSelectedPetCount.Text = CLocalization.Format("Pet_Adventure_PetSelcet", m_dicSelectedPetScore.Count, MostPets);
        // The last slot opens when the points reach EpisodeChangePoint exactly. With a threshold
        // of 100, 99 points leave it locked and 100 unlock it.
        EventSlotButtons[^1].Lock(points < m_AdventureArea.EpisodeChangePoint);
        // The points are tested, not the number of pets, so a choice that adds up to 0 is treated
        // like an empty one.
        CGameUtility.SetButtonActive(m_btnAdvStart, Needs.That(points > 0, "ERR_EMPTY_PET_SLOT"));
    }
}

/// <summary>A pet that can be chosen for the journey.</summary>
internal sealed class CUIPetAdventurePetSlot : CUIBase
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private Label m_Text_AdventureScore = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private Node m_imgSpecial = null!;
    [Widget] private UIButton m_btnSlot = null!;
    private bool _goes;

    /// <summary>
    /// The slot keeps no number of its own; the face holds it, so SetPet must have run before this
    /// is read.
    /// </summary>
    public uint Pet => m_Face.PetIndex;
    public int Score { get; private set; }

    public void SetPet(uint pet, bool goes, bool special, int score)
    {
        _goes = goes;
        Score = score;
        NAME = $"Pet {pet}";
        m_Face.Show(pet, goes);
        m_Text_AdventureScore.Text = StringHelper.GroupSeparator(score);
        m_imgSpecial.ActiveSelf = special;
        // A new slot starts unselected, in line with the choice that Open has just cleared.
        Select(false);
    }

    public void Select(bool selected) => m_SelectFX.ActiveSelf = selected;

    protected override void OnCreate() => m_btnSlot.Clicked.Add(() =>
    {
        if (_goes)
        {
            // The slot doesn't highlight itself. The popup decides, since it may turn the pet down
            // when three are already chosen, and then calls Select.
            Node.GetAbove<CUIPetAdventurePopup>()!.PetSelect(this);
        }
        else
        {
            CNotice.Refuse(CNetData.s_Instance.FindMyPet(Pet) == null
                ? CLocalization.GetValue("Pet_NotOwned")
                : CLocalization.Format("Pet_Adventure_Elsewhere", CGameTable.PetData.GetValue(Pet).Name));
        }
    });
}

/// <summary>An event that may happen on the journey.</summary>
internal sealed class CUIPetAdventureEventSlot : CUIBase
{
    [Widget] private Picture m_imgEventIcon = null!;
    [Widget] private Node m_imgLock = null!;
    [Widget] private UIButton m_Touch = null!;
    [Widget(Optional = true)] private CUIPetAdventureEventSlotInfoPopup? EventSlotInfo = null;
    private CGameTable.SPetAdventureEpisode _episode;
    /// <summary>
    /// The points needed to unlock the event, used only in the text for a locked slot.
    /// </summary>
    private int m_nEpisodePoint;

    public void Show(CGameTable.SPetAdventureEpisode episode, int points)
    {
        (_episode, m_nEpisodePoint) = (episode, points);
        m_imgEventIcon.Sprite = CSpriteAtlas.GetPetMarkSprite(episode.EpisodeIcon);
        Lock(false);
    }

    public void Lock(bool locked) => m_imgLock.ActiveSelf = locked;

    /// <summary>
    /// The description is chosen at the moment of the tap from the lock's current state, so it
    /// follows the pets chosen since Show.
    /// </summary>
    protected override void OnCreate() =>
        m_Touch.Clicked.Add(() =>
            EventSlotInfo!.Show(_episode,
                m_imgLock.ActiveSelf
                    ? CLocalization.Format("Pet_Adventure_Episode_Low_Score", m_nEpisodePoint)
                    : CLocalization.GetValue("Pet_Adventure_Episode_Desc_Default")));
}

/// <summary>What pets can bring back from an event.</summary>
internal sealed class CUIPetAdventureEventSlotInfoPopup : PetLayer
{
    [Widget] private Label m_txtEventName = null!;
    [Widget] private Label m_txtEventDesc = null!;
    [Widget] private CUIListView m_UIEventInfoListView = null!;

    public void Show(CGameTable.SPetAdventureEpisode episode, string description)
    {
        ACTIVE = true;
        m_txtEventName.Text = CLocalization.GetValue(episode.EpisodeName);
        m_txtEventDesc.Text = description;
        m_UIEventInfoListView.ReleaseAllObject();
        // Collects the items from every reward row of the episode's group and lists each item
        // once, even if several rows contain it. The count is fixed at 1, so the slots tell what
        // may come, not how much.
        foreach (uint item in CGameTable.PetAdventureReward.GetKeyList()
            .Select(CGameTable.PetAdventureReward.GetValue)
            .Where(row => row.RewardGroupID == episode.RewardGroup)
            .SelectMany(static row => PetJourneyRewards.Of(row))
            .Select(static reward => reward.itemId)
            .Distinct())
        {
            m_UIEventInfoListView.AddObject<RewardSlot>()
                .Show(new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.ITEM, itemId = item, count = 1 });
        }
    }
}

/// <summary>
/// Turns rows of the reward table into items, episodes and filled lists, so that all reward
/// displays follow the same rules.
/// </summary>
internal static class PetJourneyRewards
{
    /// <summary>
    /// Gathers the three item columns into a list and drops those with item 0 or a count of 0 or
    /// less. Item 501 twice, item 0 and item 502 with count 0 leave only item 501.
    /// </summary>
    public static List<CGameTable.SDungeonReward_DataItem> Of(CGameTable.SPetAdventureReward row) =>
    [
        .. new CGameTable.SDungeonReward_DataItem[]
        {
            new() { rewardType = ERewardType.ITEM, itemId = (uint)row.RewardItem1, count = row.RewardCount1 },
            new() { rewardType = ERewardType.ITEM, itemId = (uint)row.RewardItem2, count = row.RewardCount2 },
            new() { rewardType = ERewardType.ITEM, itemId = (uint)row.RewardItem3, count = row.RewardCount3 },
        }.Where(static reward => reward is { itemId: not 0, count: > 0 }),
    ];

    /// <summary>
    /// Finds the first episode with the reward group. Without a match it returns a default row
    /// whose texts are null, so callers replace them with an empty string.
    /// </summary>
    public static CGameTable.SPetAdventureEpisode Episode(int rewardGroup) =>
        CGameTable.PetAdventureEpisode.GetKeyList()
            .Select(CGameTable.PetAdventureEpisode.GetValue)
            .FirstOrDefault(episode => episode.RewardGroup == rewardGroup);

    /// <summary>Shows the experience of the pets first, then the items.</summary>
    public static void Fill(CUIListView list, CGameTable.SPetAdventureReward row)
    {
        // Lists are reused between openings, so the old slots are released before new ones are
        // added.
        list.ReleaseAllObject();
        if (row.RewardPetExp != 0)
        {
            list.AddObject<RewardSlot>().Show("ICON_ITEM_EXP", row.RewardPetExp, CLocalization.GetValue("txt_pet_exp"));
        }
        Of(row).ForEach(reward => list.AddObject<RewardSlot>().Show(reward));
    }
}

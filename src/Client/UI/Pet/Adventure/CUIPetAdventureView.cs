/*
 * Runs the adventure map and is the hub for its popups. Areas report taps to Touch, which opens
 * the popup for their state or asks for the outcome. Requests go out through CNetHandler, and the
 * answers come back to OnAnswered, which opens and closes popups. Because the answers don't name
 * an area, _area and _pets must be set before each request whose answer needs them. Journeys live
 * in CNetData; areas derive their state from them on each reading and store none.
 */
namespace Tiv;

/// <summary>A map of places to which pets can travel. Up to three journeys are possible at once.</summary>
internal sealed class CUIPetAdventureView : CUIGroupView
{
    public const int MostJourneys = 3;
    private const string Landscape = "UITexture/Pets/country";

    /// <summary>The part of the picture that is shown. The sky at the top and the foreground at the bottom are left out.</summary>
    private static readonly (Vector2 Corner, Vector2 Size) s_shown = (new Vector2(0, 0.1f), new Vector2(1, 0.73f));

    [Widget] private CUIPetAdventureArea[] m_listPetAdventureArea = [];
    [Widget] private TexturePicture m_srWorldmap = null!;
    [Widget] private Label m_txtAvailableQuantity = null!;
    [Widget] private Label m_txtMileageBar = null!;
    [Widget] private Picture m_sliderMileageBar = null!;
    [Widget] private UIButton m_btnRewardInfo = null!;
    [Widget] private Node m_goRewardReady = null!;
    [Widget] private UIButton m_btnResend = null!;
    [Widget] private UIButton m_btnCompleteNoti = null!;
    [Widget] private Label m_txtCompleteNoti = null!;
    [Widget] private PetDeparture m_goPetAdventureStart = null!;
    [Widget] private CUIPetAdventurePopup m_goPetAdventurePopup = null!;
    [Widget] private CUIPetAdventureMileageReward m_goPetAdventureMileageReward = null!;
    [Widget] private CUIPetAdventureInfoPopup m_goPetAdventureInfo = null!;
    [Widget] private CUIPetAdventureResultPopup m_goPetAdventureResult = null!;
    [Widget] private PetAdventureResendPopup m_resendPopup = null!;

    /// <summary>The area and the pets of the last request, because the answers don't name them.</summary>
    private int _area;
    /// <summary>
    /// Read when the start is confirmed, to show these pets setting out.
    /// </summary>
    private IReadOnlyList<int> _pets = [];

    /// <summary>
    /// Evaluated anew on each use, so it follows the clock without any event when a journey ends.
    /// </summary>
    private IEnumerable<CUIPetAdventureArea> Back =>
        m_listPetAdventureArea.Where(static area => area.AdvState == EPetAdventureAreaState.PET_ADV_Complete);
    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// Returns null if no journey belongs to the area. If there were several, the last in the list
    /// would count.
    /// </summary>
    public static CNetData.stPetAdventureData? Journey(int area) =>
        Data.m_listPetAdventureData.FindLast(journey => journey.m_nAdvectureIndex == area);
    /// <summary>
    /// Hours aren't wrapped into days: 3725 seconds give 01:02:05 and 90000 give 25:00:00. The
    /// seconds must not be negative, so callers clamp or test them first.
    /// </summary>
    public static string TimerFormat(int seconds) => $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    public static string NameOf(int area) => CLocalization.GetValue(CGameTable.PetAdventureArea.GetValue(area).MapName);

    /// <summary>
    /// Asks for the list on every opening, because journeys are kept by the server.
    /// </summary>
    public override void Open()
    {
        base.Open();
        Net.cs_pet_adventure_list_req();
    }

    public void Touch(CUIPetAdventureArea area)
    {
        // Remembered in every case, since cancelling, confirming or collecting later is answered
        // without the area.
        _area = area.Area;
        switch (area.AdvState)
        {
            case EPetAdventureAreaState.PET_ADV_Ready: m_goPetAdventurePopup.Open(_area); break;
            case EPetAdventureAreaState.PET_ADV_Proceeding: m_goPetAdventureInfo.Open(_area, 0); break;
            // Pets that are back open no popup yet. The outcome is requested first, and the
            // Confirmed answer opens the information popup.
            default: AskHow(_area); break;
        }
    }

    /// <summary>Requests what has happened to the pets that are back.</summary>
    public void AskHow(int area)
    {
        _area = area;
        Net.cs_pet_adventure_complete_req(area);
    }

    /// <summary>
    /// Also called by the choice and result popups, so that _area and _pets are always set together
    /// with the request. Missing places become 0: pets 12 and 7 are sent as 12, 7, 0.
    /// </summary>
    public void Send(int area, IReadOnlyList<int> pets)
    {
        (_area, _pets) = (area, pets);
        Net.cs_pet_adventure_req(area, pets.ElementAtOrDefault(0), pets.ElementAtOrDefault(1), pets.ElementAtOrDefault(2));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_srWorldmap.Texture = Scenes.Assets?.Get<Texture>(Landscape);
        m_srWorldmap.Part = s_shown;
        m_btnResend.Clicked.Add(Net.cs_pet_adventure_resend_req);
        // First needs at least one returned journey; OnDraw hides this button while there is none.
        // With several, the areas are handled in the order of the array.
        m_btnCompleteNoti.Clicked.Add(() => AskHow(Back.First().Area));
        m_btnRewardInfo.Clicked.Add(m_goPetAdventureMileageReward.Open);
        this.Hear(Net.AdventureAnswered, OnAnswered);
        this.Hear(Net.AdventuresResent, m_resendPopup.AddReward);
    }

    protected override void OnDraw()
    {
        m_btnCompleteNoti.Node.ActiveSelf = Back.Any();
        m_txtCompleteNoti.Text = CLocalization.Format("Pet_Adventure_Back", Back.Count());
        int mileage = (int)Data.m_PropertyData.GetProperty(EPropertType.ADVENTURE_MILEAGE);
        CGameTable.CPetConfig config = CGameTable.PetConfig;
        m_txtAvailableQuantity.Text = CLocalization.Format("Text_Pet_Adventure_Slot", Data.m_listPetAdventureData.Count, MostJourneys);
        m_txtMileageBar.Text = $"{mileage} / {config.MileageMax}";
        // The lower bound of 1 prevents a division by zero if the table gives no maximum.
        m_sliderMileageBar.Fill = (float)mileage / Math.Max(1, config.MileageMax);
        m_goRewardReady.ActiveSelf = mileage >= config.MileageUse;
        CGameUtility.SetButtonActive(m_btnResend, Needs.Rewards(Data.PetAdventureCoumpleteCount > 0));
    }

    private void OnAnswered((CNetHandler.EAdventure What, long Value) answer)
    {
        // Answers that arrive while the view is hidden are dropped, so no popup opens over another
        // screen.
        if (!IsVisible)
        {
            return;
        }
        switch (answer.What)
        {
            case CNetHandler.EAdventure.Started:
                CNotice.ClearAnswers(); // removes the notice that the pet beside the player has gone home to rest
                CNotice.Log(CLocalization.Format("Text_Pet_Adventure_Notice_Start", NameOf(_area)));
                // A start can come from the choice popup or from the restart button of the result
                // popup, so both are closed.
                m_goPetAdventurePopup.Close();
                m_goPetAdventureResult.Close();
                m_goPetAdventureStart.Play(_pets);
                break;
            case CNetHandler.EAdventure.Cancelled:
                m_goPetAdventureInfo.Close();
                break;
            case CNetHandler.EAdventure.Confirmed:
                // The value is a reward group here. It switches the popup from the countdown to
                // the outcome.
                m_goPetAdventureInfo.Open(_area, (int)answer.Value);
                break;
            case CNetHandler.EAdventure.Rewarded:
                // The value is the key of a reward row here. The pets come from the information
                // popup, which holds on to its journey even if the player's data no longer lists
                // it.
                m_goPetAdventureResult.SetRewardItems(_area, (int)answer.Value, m_goPetAdventureInfo.Pets);
                m_goPetAdventureInfo.Close();
                break;
            case CNetHandler.EAdventure.MileageRewarded:
                m_goPetAdventureMileageReward.Close();
                break;
        }
    }
}

/// <summary>A place on the map: free, with pets on their way, or with pets that are back.</summary>
internal sealed class CUIPetAdventureArea : CUIBase
{
    [Authored] private uint m_nAreaIndex = 0;

    /// <summary>The place on the map, from 0 to 1, starting at the lower left.</summary>
    [Authored] private Vector2 m_vPlace = default;
    [Widget] private Node[] m_trAreaState = [];
    [Widget] private Picture m_Icon_Ready = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private UIButton m_Touch = null!;

    public int Area => (int)m_nAreaIndex;
    /// <summary>
    /// An area without a journey counts as having end time 0, which StateOf reads as free.
    /// </summary>
    public EPetAdventureAreaState AdvState => StateOf(CUIPetAdventureView.Journey(Area)?.tEndTime ?? 0);

    /// <summary>
    /// The end time decides alone: 0 is free, 30 seconds left is on the way, and 0 seconds left or
    /// less is back.
    /// </summary>
    private static EPetAdventureAreaState StateOf(long end) => end == 0 ? EPetAdventureAreaState.PET_ADV_Ready
        : GameTimer.GetEndRemainTime(end) > 0 ? EPetAdventureAreaState.PET_ADV_Proceeding : EPetAdventureAreaState.PET_ADV_Complete;

    protected override void OnDraw()
    {
        EPetAdventureAreaState state = AdvState;
        for (int i = 0; i < m_trAreaState.Length; i++)
        {
            // The nodes must be in the order of the enum's values, because the state is used as
            // their index.
            m_trAreaState[i].ActiveSelf = i == (int)state;
        }
        m_txtName.Text = CUIPetAdventureView.NameOf(Area);
        m_txtRemainTime.Node.ActiveSelf = state == EPetAdventureAreaState.PET_ADV_Proceeding;
        m_txtRemainTime.Text = state == EPetAdventureAreaState.PET_ADV_Proceeding
            ? CUIPetAdventureView.TimerFormat((int)GameTimer.GetEndRemainTime(CUIPetAdventureView.Journey(Area)!.tEndTime))
            : "";
    }

    protected override void OnCreate()
    {
        // Equal minimum and maximum anchors pin the area to one point of the map, so it stays in
        // place at any map size.
        Node.Get<UIBox>()!.SetAnchors(m_vPlace, m_vPlace);
        m_Icon_Ready.Color = CGameUtility.GetPetGradeColor(CGameTable.PetAdventureArea.GetValue(Area).Grade);
        m_Touch.Clicked.Add(() => Node.GetAbove<CUIPetAdventureView>()!.Touch(this));
    }
}

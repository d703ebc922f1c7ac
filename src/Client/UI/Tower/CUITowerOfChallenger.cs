namespace Tiv;

/// <summary>Shows the whole tower, the top floor first. The details belong to the floor that comes to rest in the middle.</summary>
[Window(UI_UID.TowerOfChallenge, "UI/ChallengerTower", Layer.Full)]
internal sealed class CUITowerOfChallenger : CUIWindow
{
    /// <summary>Additional rows above the top floor and below the first one, so that these floors can reach the middle, too.</summary>
    private const int Spacers = 2;
    private const float ScrollTime = 0.3f;
    private const float ButtonRest = 0.5f;
    private const float RestsAfter = 0.15f;

    [Widget] private Button m_btnMoveCurrentFloor = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollView = null!;
    [Widget] private CUITowerOfChallengerRewardPopup m_cRewardPopup = null!;
    [Widget] private CUITowerOfChallengerChoicePopup m_choicePopup = null!;

    private int _floors;

    /// <summary>The floor to which the list has scrolled by itself; 0 when the window opens.</summary>
    private int _wentTo;
    private float _still;
    private float _place;

    /// <summary>A row of the list: a floor or, above the top floor and below the first one, 0 and the name of what is there.</summary>
    public sealed class CTowerData(int floor, string beyond = "") : CBaseScrollItem
    {
        public int Floor => floor;
        public string Beyond => beyond;
    }

    public override void OnCloseButton()
    {
        Close();
        CUIManager.s_Instance.OpenWindow<CUIDungeon>()?.ChangeToggle(ECategoryTab.Special_2); // the window from which the player came
    }

    public override bool Escape()
    {
        if (IsVisible)
        {
            OnCloseButton();
            return true;
        }
        return false;
    }

    /// <summary>Converts a floor into its row in the list, and a row into its floor.</summary>
    public static int Row(int floors, int floor) => floors + Spacers - floor;

    protected override void UIInitial()
    {
        base.UIInitial();
        _floors = TowerOfChallengerDataHelper.Floors.Length;
        m_scrollView.OnGetItem = at =>
        {
            int floor = Row(_floors, at);
            if (floor >= 1 && floor <= _floors)
            {
                return new CTowerData(floor);
            }
            string outside = floor > _floors + 1 ? "Text_TowerSky"
                : floor > _floors ? "Text_TowerRoof"
                : floor == 0 ? "Text_TowerDoor"
                : "Text_TowerRiver";
            return new CTowerData(0, CLocalization.GetValue(outside));
        };
        m_btnMoveCurrentFloor.Clicked.Add(() =>
        {
            CGameUtility.Rest(m_btnMoveCurrentFloor, ButtonRest);
            m_scrollView.ScrollTo(Row(_floors, Next), ScrollTime);
        });
        this.Hear(CNetHandler.s_Instance.TowerReset, static () =>
            CMessageBox.Show(CLocalization.GetValue("Text_MsgSuccessTowerOfChallengerReset")));
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            _wentTo = 0;
            // a player who has cleared no floor chooses again where to begin
            TowerOfChallengerDataHelper.LastEnterFloor = TowerOfChallengerDataHelper.LastClear;
            CNetHandler.s_Instance.cs_player_challenge_tower_req();
        }
    }

    protected override void OnDraw()
    {
        m_choicePopup.ACTIVE = TowerOfChallengerDataHelper.LastEnterFloor == 0;
        m_scrollView.SetListItems(_floors + (2 * Spacers));
        if (_wentTo != Next)
        {
            _wentTo = Next;
            m_scrollView.ScrollTo(Row(_floors, Next));
        }
    }

    /// <summary>When the list has stopped moving, it scrolls to the nearest floor.</summary>
    protected override void OnFrame()
    {
        if (m_scrollView.Count == 0 || Middle() is not { } middle)
        {
            return;
        }
        m_cRewardPopup.CurFloor = Math.Clamp(Row(_floors, middle.At), 1, _floors);
        _still = _place == m_scrollView.Content.Offset.Y && Input.Touches.Count == 0 ? _still + Clock.Delta : 0;
        _place = m_scrollView.Content.Offset.Y;
        if (_still > RestsAfter && Math.Abs(FromMiddle(middle)) > 2)
        {
            _still = 0;
            m_scrollView.ScrollTo(Row(_floors, m_cRewardPopup.CurFloor), ScrollTime);
        }
    }

    private float FromMiddle(RowView row) => row.Root.Get<UIBox>()!.ScreenMiddle.Y - m_scrollView.View.ScreenMiddle.Y;

    private RowView? Middle() =>
        Enumerable.Range(0, m_scrollView.Count).Select(m_scrollView.VisibleRow).OfType<RowView>().MinBy(row => Math.Abs(FromMiddle(row)));

    /// <summary>The floor after the last one that was cleared; if there is none, the first floor of the chosen tier.</summary>
    private int Next
    {
        get
        {
            int cleared = TowerOfChallengerDataHelper.LastClear;
            int next = cleared == 0 ? TowerOfChallengerDataHelper.LastEnterFloor : cleared + 1;
            return Math.Clamp(next, 1, Math.Max(1, _floors));
        }
    }
}

internal sealed class CUITowerSlot : CUIScrollSlotBase
{
    [Widget] private Node m_goTowerLevel = null!;
    [Widget] private Label m_txtFloor = null!;
    [Widget] private Label _beyond = null!;

    /// <summary>Shown on floors of the present tier that are cleared or can be played now.</summary>
    [Widget] private Node m_goDungeonClear = null!;

    /// <summary>Shown on the floor to play next.</summary>
    [Widget] private Node m_imgSelectFx = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        var row = _item as CUITowerOfChallenger.CTowerData;
        int floor = row?.Floor ?? 0;
        _beyond.Text = row?.Beyond ?? "";
        m_goTowerLevel.ActiveSelf = floor > 0;
        m_txtFloor.Text = $"{floor}{CLocalization.GetValue("Text_Floor")}";
        (int min, int max) = TowerOfChallengerDataHelper.PossibleTowerOfChallengeSequance(TowerOfChallengerDataHelper.LastEnterFloor);
        int cleared = TowerOfChallengerDataHelper.LastClear;
        bool inTier = floor > 0 && floor >= min && floor <= max;
        bool next = inTier && floor > cleared && (floor == min || (cleared > 0 && floor == cleared + 1));
        m_goDungeonClear.ActiveSelf = next || (inTier && floor <= cleared);
        m_imgSelectFx.ActiveSelf = next;
    }
}

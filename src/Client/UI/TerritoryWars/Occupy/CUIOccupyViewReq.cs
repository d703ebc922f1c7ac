/*
 * Lets the player sign up, withdraw or travel to the landing, and lists the participants of one
 * class. Opening the page requests the player's own entry and, once sign-up is over, the list of
 * participants; OnDraw derives texts, buttons and rows from the stored war data. Two subscriptions
 * follow the state: one fetches the participants, the other shows a message when the war becomes
 * ready. The drop-down list and s_classes must keep the same order, because the chosen position is
 * used as an index.
 */
using R3;
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The page to sign up for the war and, after that, to go to the landing.</summary>
internal sealed class CUIOccupyViewReq : CUIOccupyView
{
    [Widget] private TexturePicture m_imgWorld = null!;
    [Widget] private Picture imgClass = null!;
    [Widget] private Label txtCharName = null!;
    [Widget] private Node txtCharNameBg = null!;
    [Widget] private UIButton btnJoinCancel = null!;
    [Widget] private UIButton btnEnter = null!;
    [Widget] private UIButton btnJoinReq = null!;
    [Widget] private DropdownField ddPlayerClass = null!;
    [Widget] private CUIScrollViewBaseUint scrollView = null!;
    [Widget] private Label txtNoData = null!;
    [Widget] private Label txtWho = null!;
    private List<OccupyRank> _rows = [];

    private static CNetData Data => CNetData.s_Instance;
    /// <summary>
    /// True from the end of sign-up until the end of the fights; the landing can be entered and the
    /// participants requested in this time.
    /// </summary>
    private static bool DoorsOpen => War.m_eState.Value is STATE_WAR_READY or STATE_WAR_STARTED;

    /// <summary>The classes in the order of the drop-down list.</summary>
    private static readonly EPlayerClass[] s_classes =
        [.. Enum.GetValues<EPlayerClass>().Where(static calling => calling is >= EPlayerClass.PC_WARRIOR and <= EPlayerClass.PC_LANCER)];

    public override void Open()
    {
        base.Open();
        Net.cs_occupy_war_my_req_info_req();
        AskForMembers();
        // IndexOf gives -1 for a class outside the list; Max turns that into the first entry, as
        // OnDraw needs a valid index.
        ddPlayerClass.Show(Math.Max(0, Array.IndexOf(s_classes, Data.GetMyPlayerClass())));
    }

    /// <summary>Requests the players who take part. They are only known after the time to sign up.</summary>
    private void AskForMembers()
    {
        // Called on opening and on each change of state, so a page that was opened during sign-up
        // gets the list as soon as the doors open. A list that is already filled isn't requested
        // again.
        if (IsVisible && DoorsOpen && War.m_listAllJoinedMember.Count == 0)
        {
            Net.AskAndWait(Net.cs_occupy_war_member_list_req);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_imgWorld.Texture = Scenes.Assets?.Get<Texture>("UITexture/OccupyMap/Occupymap");
        scrollView.OnGetItem = at => _rows.ElementAtOrDefault(at);
        ddPlayerClass.Fill(s_classes.Select(CGameUtility.GetClassName));
        btnJoinReq.Clicked.Add(Net.cs_occupy_war_req_req);
        btnJoinCancel.Clicked.Add(OnClickCancelJoin);
        btnEnter.Clicked.Add(OnClickEnter);
        War.m_eState.DistinctUntilChanged().Skip(1).Subscribe(_ => AskForMembers()).EndWith(this);
        War.m_eState.DistinctUntilChanged().Skip(1).Where(static state => state == STATE_WAR_READY).Subscribe(_ => Call()).EndWith(this);
    }

    /// <summary>Tells players who have this page open that sign-up is over. The display calls all others who have signed up.</summary>
    private void Call()
    {
        if (IsVisible)
        {
            // the message covers the button that leads to the landing, so it has one of its own
            bool goes = OccupyWarHelper.HasRequestedCurCharacter();
            string message = CLocalization.GetValue(goes ? "Text_Islets_Ready" : "Text_OccupyWar_Req_StateChange");
            string first = CLocalization.GetValue(goes ? "Text_Islets_Enter" : "CloseButton");
            string second = goes ? CLocalization.GetValue("CloseButton") : "";
            uint asked = CMessageBox.ShowTwoButton(message, first, second, answer =>
            {
                // Either answer closes the window. Only a player who has signed up travels, and
                // only with the first button; for others that button just closes.
                CUIManager.s_Instance.CloseWindow(UI_UID.OccupyWarWindow);
                if (goes && answer == CMessageBox.EButtonResult.Ok)
                {
                    OnClickEnter();
                }
            });
            // The offer to enter makes no sense after the fights, so the message is tied to the
            // same condition as the enter button.
            CMessageBox.KeepWhile(asked, static () => DoorsOpen);
        }
    }

    protected override void OnDraw()
    {
        EPlayerClass calling = s_classes[ddPlayerClass.Chosen];
        // Filtering and sorting come first because List numbers by position: ranks start at 1
        // within the chosen class, and the value of m_nClassRank itself isn't shown.
        _rows = OccupyRank.List(War.m_listAllJoinedMember
            .Where(member => (EPlayerClass)member.m_nPlayerClass == calling)
            .OrderBy(static member => member.m_nClassRank));
        scrollView.SetListItems(_rows.Count);
        txtNoData.Node.ActiveSelf = _rows.Count == 0;
        EOccupyWarState state = War.m_eState.Value;
        int least = CGameTable.OccupyWar.LimiteLv;
        // The first matching case wins. With the doors open the list is simply empty for this
        // class; in other phases outside sign-up a general text appears; during sign-up a player
        // of level 40 with a minimum of 50 reads the level needed, and others get the last text.
        txtNoData.Text = DoorsOpen ? CLocalization.GetValue("Text_OccupyWar_RequestUI3")
            : state != STATE_WAR_REQUEST ? CLocalization.GetValue("Text_OccupyWar_RequestUI1")
            : Data.GetMyPlayerLevel() < least ? CLocalization.Format("Text_DungeonMinLevel", least)
            : CLocalization.GetValue("Text_OccupyWar_RequestUI2");
        // Explains who may take part, to players who don't, in every state but sign-up.
        txtWho.Node.ActiveSelf = state != STATE_WAR_REQUEST && !OccupyWarHelper.IsJoinedCurrentCharacter();
        txtWho.Text = CLocalization.Format("Text_Islets_Who", least);
        btnEnter.Node.ActiveSelf = DoorsOpen;
        btnJoinReq.Node.ActiveSelf = btnJoinCancel.Node.ActiveSelf = state == STATE_WAR_REQUEST;
        // After the war the stored entry no longer counts, so the name and class disappear.
        stOccupyWarReqInfo? signed = state == STATE_WAR_END ? null : War.m_stMyReqInfo.Value;
        // The second need is only evaluated if the first gives null, so being on a war map takes
        // precedence over not being a member.
        CGameUtility.SetButtonActive(btnEnter,
            Needs.That(!CMapManager.IsOccupyWarMap, "msg_not_join_equal_map")
                ?? Needs.That(OccupyWarHelper.IsJoinedCurrentCharacter(), "ERR_NO_OCCUPY_WAR_MEMBER"));
        CGameUtility.SetButtonActive(btnJoinReq,
            Needs.Level(least) ?? Needs.That(!OccupyWarHelper.HasRequestedCurCharacter(), "ERR_ALREADY_REGISTERED"));
        // Withdrawing depends on there being an entry at all, while signing up checks whether the
        // entry belongs to this very character.
        CGameUtility.SetButtonActive(btnJoinCancel, Needs.That(signed != null, "ERR_NO_OCCUPY_WAR_MEMBER"));
        txtCharNameBg.ActiveSelf = signed == null;
        imgClass.Node.ActiveSelf = signed != null;
        imgClass.Sprite = signed == null ? null : CGameUtility.GetClassSprite((EPlayerClass)signed.m_nPlayerClass);
        txtCharName.Text = signed?.m_chPlayerName ?? "";
    }

    private static void OnClickCancelJoin() =>
        CMessageBox.AskToWithdraw(CLocalization.GetValue("Msg_OccupyWar_Req_Cancel_Confirm"), Net.cs_occupy_war_req_cancel_req);

    private static void OnClickEnter()
    {
        // Takes the first landing map; if the table has none, the click does nothing.
        if (CGameTable.MapData.GetMapIndexList(EMapType.MT_OCCUPY_TOWN) is [var town, ..])
        {
            Leaving.Ask(town, () => Net.EnterZone(Travel.Wish, town, 0));
        }
    }
}

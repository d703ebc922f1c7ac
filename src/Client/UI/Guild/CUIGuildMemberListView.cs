/*
 * Draws the guild's members as rows, narrowed by rank and class and sorted by one column at a
 * time. Open clears the old state and requests the list; OnDraw then rebuilds the rows from the
 * stored members and the fields _grade, _class and _sorter, which the headers change. MemberSorter
 * keeps the state and caption of its column and does the sorting itself. The two pages are two
 * sets of columns for the same rows, not two parts of the list.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The members of the guild. The headers of the columns sort and filter them, and a tap on a member opens a small menu.</summary>
internal sealed partial class CUIGuildMemberListView : GuildView
{
    private const int Classes = 7;
    /// <summary>
    /// The index is the state of the rank filter: 0 shows everyone, and 1 to 3 are compared with a
    /// member's position in OnDraw. The order must therefore match the numbers of the positions.
    /// </summary>
    private static readonly string[] s_grades =
        ["Text_Guild_PlayerGrade", "Text_Guild_PlayerGrade_Master", "Text_Guild_PlayerGrade_SubMaster", "Text_Guild_PlayerGrade_Member"];

    [Widget] private CUIDictionaryView m_UIListView = null!;
    [Widget] private Label m_txtNobody = null!;
    [Widget] private UIButton m_Sort_Grade = null!;
    [Widget] private UIButton m_Sort_Class = null!;
    [Widget] private List<MemberSorter> m_Sorters = [];
    [Widget] private UIButton m_Button_NextPage = null!;
    [Widget] private UIButton m_Button_PrevPage = null!;
    [Widget] private Node m_goPage_1 = null!;
    [Widget] private Node m_goPage_2 = null!;
    private int _grade;
    private int _class;
    private MemberSorter? _sorter;

    public override void Open()
    {
        base.Open();
        ViewClear();
        UnSelect();
        Net.cs_guild_member_list_req();
    }

    public override void Close()
    {
        UnSelect();
        base.Close();
    }

    public override void ViewClear()
    {
        base.ViewClear();
        m_UIListView.ReleaseAllObject();
        _grade = 0;
        _class = 0;
        _sorter = null;
        // Setting the state also restores the header's caption.
        m_Sorters.ForEach(static sorter => sorter.State = 0);
    }

    /// <summary>Sorts by this column only; the others are reset.</summary>
    public void Sort(MemberSorter sorter)
    {
        // The pressed header is left out because it has already moved on to its next state before
        // calling here.
        m_Sorters.FindAll(other => other != sorter).ForEach(static other => other.State = 0);
        _sorter = sorter;
        UnSelect();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Sort_Grade.Clicked.Add(() => Filter(ref _grade, s_grades.Length));
        // One more state than there are classes, since 0 stands for no filter.
        m_Sort_Class.Clicked.Add(() => Filter(ref _class, Classes + 1));
        m_Button_NextPage.Clicked.Add(() => SetPage(second: true));
        m_Button_PrevPage.Clicked.Add(() => SetPage(second: false));
        InitMenu();
        // Sets up the page once. Open doesn't touch it, so the player finds the page they last
        // looked at.
        SetPage(second: false);
    }

    private void Filter(ref int state, int states)
    {
        // Steps through the states and back to 0: with the four of the rank filter, 0, 1, 2, 3, 0.
        // The selection ends because the chosen member may drop out of the list.
        state = (state + 1) % states;
        UnSelect();
    }

    private void SetPage(bool second)
    {
        (m_goPage_1.ActiveSelf, m_goPage_2.ActiveSelf) = (!second, second);
        CGameUtility.SetPageButtons(m_Button_PrevPage, m_Button_NextPage, second ? 2 : 1, 2);
        // Switches the rows that are already there; OnDraw gives new rows the same page.
        foreach (Node row in m_UIListView.Dictionary.Values)
        {
            row.Get<CUIGuildMemberSlot>()!.SetPage(second);
        }
    }

    protected override void OnDraw()
    {
        m_UIListView.ReleaseAllObject();
        Caption(m_Sort_Grade, _grade, GetValue(s_grades[_grade]));
        // Filter 1 stands for class 2 and filter 7 for class 8, so one is added here and in the
        // comparison below.
        Caption(m_Sort_Class, _class,
            _class == 0 ? GetValue("Text_Guild_PlayerClass") : CGameUtility.GetClassName((EPlayerClass)(_class + 1)));
        // Rank and then date of joining decide between equals, because LINQ's sorting is stable:
        // of two members with the same contribution, the one of higher rank comes first. The
        // sorting below must therefore come after this one.
        IEnumerable<CGuildMember> members = Data.m_dicGuildMember.Values
            .Where(member => (_grade == 0 || member.m_byGuildUserPosition == _grade) && (_class == 0 || member.m_byJobClass == _class + 1))
            .OrderBy(static member => member.m_byGuildUserPosition).ThenBy(static member => member.m_JoinDateTime);
        IEnumerable<CGuildMember> sorted = _sorter == null
            ? members.OrderByDescending(static member => member.m_nContributePoint)
            : _sorter.Sort(members);
        foreach (CGuildMember member in sorted)
        {
            CUIGuildMemberSlot slot = m_UIListView.AddObject(member.m_nPlayerUID).Get<CUIGuildMemberSlot>()!;
            slot.SetData(member);
            slot.SetPage(m_goPage_2.ActiveSelf);
        }
        // Only shown if the filters leave nobody. While no members are stored at all, as before
        // the first answer, the text stays hidden.
        m_txtNobody.Node.ActiveSelf = Data.m_dicGuildMember.Count > 0 && m_UIListView.Dictionary.Count == 0;
        // Must follow the loop: SetData leaves each row unmarked, so the chosen one has to be
        // marked again. The menu also closes here if that member is gone.
        ShowMenu();

        static void Caption(UIButton button, int filter, string text)
        {
            Label label = button.Node.GetBelow<Label>()!;
            (label.Text, label.Color) = (text, Theme.Current.Color(filter == 0 ? "text.strong" : "text.value"));
        }
    }
}

/// <summary>The header of a column. Pressing it again reverses the order, a third time ends the sorting.</summary>
internal sealed class MemberSorter : CUIBase
{
    [Authored] private EBy _by = EBy.Name;
    [Widget] private UIButton m_Button = null!;
    [Widget] private Label m_Text = null!;
    private int _state;

    public enum EBy { Name, Exp, WeekExp, WeekDonationExp, WeekPkExp, Login }

    /// <summary>
    /// Runs from 0, unsorted, over 1 to 2, the reverse of 1. For names and points 1 is ascending;
    /// for the last login it puts the most recent first.
    /// </summary>
    public int State
    {
        get => _state;
        set
        {
            _state = value;
            // The caption's key contains the name of the enum member: WeekExp in state 1 gives
            // Text_Guild_PlayerWeekExp_AscendingOrder. Renaming a member of EBy would break the
            // lookup.
            string order = value == 0 ? ""
                : _by is EBy.Name or EBy.Login ? (value == 1 ? "_Up" : "_Down")
                : value == 1 ? "_AscendingOrder"
                : "_DescendingOrder";
            m_Text.Text = GetValue($"Text_Guild_Player{_by}{order}");
        }
    }

    /// <summary>When members are sorted by the time they were last online, those who are online come first.</summary>
    public IEnumerable<CGuildMember> Sort(IEnumerable<CGuildMember> members) => _by switch
    {
        _ when _state == 0 && _by is EBy.Name or EBy.Login => members,
        EBy.Name when _state == 1 => members.OrderBy(static member => member.m_strPlayerName, StringComparer.CurrentCulture),
        EBy.Name => members.OrderByDescending(static member => member.m_strPlayerName, StringComparer.CurrentCulture),
        EBy.Login when _state == 1 =>
            members.OrderByDescending(CUIGuildMemberSlot.IsOnline).ThenByDescending(static member => member.m_LastOnTime),
        EBy.Login => members.OrderByDescending(CUIGuildMemberSlot.IsOnline).ThenBy(static member => member.m_LastOnTime),
        _ when _state == 1 => members.OrderBy(Points),
        _ => members.OrderByDescending(Points),
    };

    protected override void OnCreate()
    {
        // Goes through the setter so that the header has its caption before the first press.
        State = 0;
        m_Button.Clicked.Add(() =>
        {
            // The state has to advance before Sort is called, which stores this header and resets
            // the others.
            State = (State + 1) % 3;
            Node.GetAbove<CUIGuildMemberListView>()!.Sort(this);
        });
    }

    /// <summary>
    /// Only serves the columns with points; Sort deals with Name and Login in earlier cases.
    /// </summary>
    private long Points(CGuildMember member) => _by switch
    {
        EBy.Exp => member.m_nContributePoint,
        EBy.WeekExp => member.m_nContributePointThisweek,
        EBy.WeekDonationExp => member.m_lContributePointDonationThisweek,
        _ => member.m_lContributePointEnemyGuildPKThisweek,
    };
}

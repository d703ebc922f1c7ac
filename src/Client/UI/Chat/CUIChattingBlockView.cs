/*
 * Lists the blocked players with their number and the limit, or a guide message if there are none.
 * OnDraw rebuilds the rows from the ban list in CNetData, and a click on a row goes up to Choose,
 * which remembers the name for the mark and hands the player to the callback set by Init.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The list of blocked players, whose lines are hidden.</summary>
internal sealed class CUIChattingBlockView : CUIBase
{
    [Widget] private CUIListView m_listBanUser = null!;
    [Widget] private Label m_textBlockUserCount = null!;
    [Widget] private Node m_goGuideMessage = null!;
    /// <summary>
    /// Does nothing until Init replaces it, so Choose needs no null check.
    /// </summary>
    private Action<CNetData.CChatBanList.SBanInfo> _choose = static _ => { };
    private string _chosen = "";

    private static Dictionary<string, CNetData.CChatBanList.SBanInfo> Banned => CNetData.s_Instance.m_ChatBanList.DicBanUserName;

    public void Init(Action<CNetData.CChatBanList.SBanInfo> choose) => _choose = choose;

    public void Choose(CNetData.CChatBanList.SBanInfo chosen)
    {
        _chosen = chosen.m_strBanUserName;
        _choose(chosen);
    }

    /// <summary>
    /// A choice lasts only until the view is shown again.
    /// </summary>
    protected override void OnShown() => _chosen = "";

    protected override void OnDraw()
    {
        // The old rows are released first, or each draw would add the whole list once more.
        m_listBanUser.ReleaseAllObject();
        foreach (CNetData.CChatBanList.SBanInfo banned in Banned.Values)
        {
            m_listBanUser.AddObject<CUIChattingBlockSlot>().SetSlotData(banned, banned.m_strBanUserName == _chosen);
        }
        m_textBlockUserCount.Text = Format("Text_BlockUserCount", Banned.Count, CGameTable.GameConfig.ChattingBlocRegisterMax);
        m_goGuideMessage.ActiveSelf = Banned.Count == 0;
    }
}

internal sealed class CUIChattingBlockSlot : CUIBase
{
    [Widget] private Picture m_imgClassFace = null!;
    [Widget] private Label m_textBlockUser = null!;
    [Widget] private Node m_imgSelect = null!;
    [Widget] private UIButton m_btnSelect = null!;

    private CNetData.CChatBanList.SBanInfo _banned;

    public void SetSlotData(CNetData.CChatBanList.SBanInfo banned, bool chosen)
    {
        _banned = banned;
        m_imgClassFace.Sprite = CGameUtility.GetClassFaceSprite(banned.m_ePlayerClass);
        m_textBlockUser.Text = banned.m_strBanUserName;
        m_imgSelect.ActiveSelf = chosen;
    }

    /// <summary>
    /// The handler reads _banned at the moment of the click, so a row that SetSlotData has filled
    /// again reports its latest player.
    /// </summary>
    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => Node.GetAbove<CUIChattingBlockView>()!.Choose(_banned));
}

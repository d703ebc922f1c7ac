using static Tiv.CLocalization;

namespace Tiv;

/// <summary>People whose lines are hidden.</summary>
internal sealed class CUIChattingBlockView : CUIBase
{
    [Widget] private CUIListView m_listBanUser = null!;
    [Widget] private Label m_textBlockUserCount = null!;
    [Widget] private Node m_goGuideMessage = null!;
    private Action<CNetData.CChatBanList.SBanInfo> _choose = static _ => { };

    public CUIChattingBlockSlot? SelectSlot { get; private set; }

    private static Dictionary<string, CNetData.CChatBanList.SBanInfo> Banned => CNetData.s_Instance.m_ChatBanList.DicBanUserName;

    public void Init(Action<CNetData.CChatBanList.SBanInfo> choose) => _choose = choose;

    public void Choose(CUIChattingBlockSlot? chosen)
    {
        SelectSlot = chosen;
        foreach (Node row in m_listBanUser.List)
        {
            CUIChattingBlockSlot slot = row.Get<CUIChattingBlockSlot>()!;
            slot.OnSelectSlot(slot == chosen);
        }
        if (chosen != null)
        {
            _choose(chosen.Banned);
        }
    }

    public void UpdateSlot()
    {
        m_listBanUser.ReleaseAllObject();
        foreach (CNetData.CChatBanList.SBanInfo banned in Banned.Values)
        {
            m_listBanUser.AddObject<CUIChattingBlockSlot>().SetSlotData(banned);
        }
        m_textBlockUserCount.Text = Format("Text_BlockUserCount", Banned.Count, CGameTable.GameConfig.ChattingBlocRegisterMax);
        m_goGuideMessage.ActiveSelf = Banned.Count == 0;
        Choose(null);
    }

    protected override void OnCreate() => this.Hear(CNetHandler.s_Instance.BansChanged, UpdateSlot);
}

internal sealed class CUIChattingBlockSlot : CUIBase
{
    [Widget] private Picture m_imgClassFace = null!;
    [Widget] private Label m_textBlockUser = null!;
    [Widget] private Node m_imgSelect = null!;
    [Widget] private UIButton m_btnSelect = null!;

    public CNetData.CChatBanList.SBanInfo Banned { get; private set; }

    public void SetSlotData(CNetData.CChatBanList.SBanInfo banned)
    {
        Banned = banned;
        m_imgClassFace.Sprite = CGameUtility.GetClassFaceSprite(banned.m_ePlayerClass);
        m_textBlockUser.Text = banned.m_strBanUserName;
    }

    public void OnSelectSlot(bool selected) => m_imgSelect.ActiveSelf = selected;

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => Node.GetAbove<CUIChattingBlockView>()!.Choose(this));
}

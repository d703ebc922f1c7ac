namespace Tiv;

/// <summary>All marks for guilds, and the chosen one.</summary>
internal sealed class GuildMarkChooser : CUIBase
{
    [Widget] private CUIListView m_GuildMarkListView = null!;
    [Widget] private Picture m_GuildMark = null!;
    private bool _creating;

    public Signal<CUIGuildMarkSlot> Chosen { get; } = new();

    /// <summary>The chosen mark; 0 for none.</summary>
    public int Mark { get; private set; }

    /// <param name="creating">True for a guild that is just being founded. It gets a mark of the first level, but the player may look at the others as well.</param>
    public void Show(int mark, bool creating)
    {
        _creating = creating;
        m_GuildMarkListView.ReleaseAllObject();
        foreach (int index in CGameTable.GuildMark.GetSortList())
        {
            CUIGuildMarkSlot slot = m_GuildMarkListView.AddObject<CUIGuildMarkSlot>();
            slot.SetGuildMark(CGameTable.GuildMark.GetValue(index), creating);
            if (index == mark || (mark == 0 && m_GuildMarkListView.ListCount == 1))
            {
                Choose(slot);
            }
        }
    }

    public void Choose(CUIGuildMarkSlot slot)
    {
        foreach (Node row in m_GuildMarkListView.List)
        {
            row.Get<CUIGuildMarkSlot>()!.SetSelected(row == slot.Node);
        }
        if (_creating || slot.IsChangeGuildMarkPossible())
        {
            Mark = slot.GuildMarkIndex;
            m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(Mark);
        }
        Chosen.Raise(slot);
    }
}

/// <summary>A guild mark. It is locked if it needs a higher guild level.</summary>
internal sealed class CUIGuildMarkSlot : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private Node m_goLock = null!;
    [Widget] private Label m_LevelText = null!;

    public int GuildMarkIndex { get; private set; }

    public bool IsChangeGuildMarkPossible() => !m_goLock.ActiveSelf;
    public void SetSelected(bool selected) => m_SelectFX.ActiveSelf = selected;

    public void SetGuildMark(CGameTable.SGuildMark mark, bool creating)
    {
        GuildMarkIndex = mark.Index;
        m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(mark.GuildMark_Icon);
        m_goLock.ActiveSelf = creating ? mark.Use_Level != 1 : CNetData.s_Instance.GetGuildLevel() < mark.Use_Level;
        CUITextHelper.SetUseGuildMrkLevel(m_LevelText, mark.Use_Level);
        SetSelected(false);
    }

    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<GuildMarkChooser>()!.Choose(this));
}

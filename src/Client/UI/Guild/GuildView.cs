namespace Tiv;

/// <summary>A page of the guild window. The back key first closes its popups.</summary>
internal abstract class GuildView : CUIGroupView
{
    protected const int Day = 86_400;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;
    protected static CNetData.CGuildMyData Mine => Data.m_GuildMyData;
    protected static CGameTable.CGuildData Rules => CGameTable.GuildData;

    /// <summary>The popups of the page, the topmost first.</summary>
    protected virtual IEnumerable<CUIPopup> Popups => [];

    public override bool Escape() => Popups.Any(static popup => popup.Escape()) || base.Escape();

    public override void Close()
    {
        foreach (CUIPopup popup in Popups.Where(static popup => popup.IsVisible))
        {
            popup.Close();
        }
        base.Close();
    }
}

/// <summary>A popup that is part of another window and is destroyed with it.</summary>
internal abstract class InnerPopup : CUIPopup
{
    protected InnerPopup() => m_blUseEscape = m_blCloseDestroy = false;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;
    protected static CNetData.CGuildMyData Mine => Data.m_GuildMyData;
    protected static CGameTable.CGuildData Rules => CGameTable.GuildData;

    public override bool Escape()
    {
        bool open = IsVisible;
        if (open)
        {
            Close();
        }
        return open;
    }
}

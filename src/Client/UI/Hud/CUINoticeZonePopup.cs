namespace Tiv;

/// <summary>Shows the name of the part of the map that the player has entered.</summary>
[Window(UI_UID.NoticeZonePopup, "UI/NoticeZonePopup", Layer.TopNotice)]
internal sealed class CUINoticeZonePopup : CUIPassingNotice
{
    [Widget] private Label m_txtZoneName = null!;
    [Widget] private Label m_txtZoneState = null!;

    protected override bool FadesWhenOver => true;

    /// <summary>Short, because the minimap also shows the name.</summary>
    protected override float ReadingTime => 1;
    protected override float Waits => 0.4f;

    public CUINoticeZonePopup() => m_blCloseDestroy = m_blCloseMoveScene = false;

    public void SetZoneName(EZoneType type, string name)
    {
        m_txtZoneName.Text = name;
        m_txtZoneState.Text = CGameUtility.ZoneTypeName(type);
        m_txtZoneState.Color = CGameUtility.ZoneTypeColor(type);
        m_txtZoneState.Node.ActiveSelf = type == EZoneType.ZT_SAFTY;
        Open();
        ScreenRoom.Renew();
    }

    /// <summary>Places the name right below the clock or the scores. Farther down it would cover the character's head.</summary>
    protected override void Draw()
    {
        base.Draw();
        UIBox box = Node.Get<UIBox>()!;
        box.Offset = new Vector2(0, Math.Min(0, box.Margin.Top - (CUIManager.s_Instance.m_UIMainHUD?.ClockEnd ?? 0)));
    }
}

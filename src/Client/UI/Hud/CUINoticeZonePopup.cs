using R3;

namespace Tiv;

/// <summary>Names the part of the map that the player has walked into.</summary>
internal sealed class CUINoticeZonePopup : CUIPopup
{
    private const float Life = 3;
    private const float Fade = 0.6f;

    [Widget] private Label m_txtZoneName = null!;
    [Widget] private Label m_txtZoneState = null!;
    private float _age = Life;

    public CUINoticeZonePopup()
    {
        m_nUID = UI_UID.NoticeZonePopup;
        m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;
    }

    public EZoneType ZoneType { get; private set; }

    public void SetZoneName(EZoneType type, string name)
    {
        ZoneType = type;
        if (name.Length == 0)
        {
            return; // a banner that still shows fades in peace
        }
        m_txtZoneName.Text = name;
        m_txtZoneState.Text = CGameUtility.ZoneTypeName(type);
        m_txtZoneState.Color = CGameUtility.ZoneTypeColor(type);
        m_txtZoneState.Node.ActiveSelf = type == EZoneType.ZT_SAFTY;
        _age = 0;
        Open();
        OnFrame();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Broker.Receive<WorldMessages.ZoneEntered>().Subscribe(zone => SetZoneName(zone.Type, zone.Name)).EndWith(this);
        SetVisible(false);
    }

    protected override void OnFrame()
    {
        _age = CUIManager.s_Instance.IsVisible(UI_UID.LevelupFX_1) ? Math.Min(_age, 0) : _age + GameTimer.DeltaTime; // both stand at the same place
        Node.Get<UIGroup>()!.Alpha = CUIManager.s_Instance.IsAnyWindowOpen ? 0 : Math.Clamp(Math.Min(_age, Life - _age) / Fade, 0, 1); // never over what somebody reads
        if (_age >= Life)
        {
            Close();
        }
    }
}

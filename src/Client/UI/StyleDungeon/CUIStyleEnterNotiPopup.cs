namespace Tiv;

/// <summary>Calls the members of a party into the dungeon. Those who don't refuse enter when the countdown ends.</summary>
[Window(UI_UID.StyleDungeonEnterPopup, "UI/StyleDungeonEnterPopup", Layer.Highest)]
internal sealed class CUIStyleEnterNotiPopup : CUIPopup
{
    private const float SoundEvery = 2;

    [Widget] private Label m_txtDungeonDesc = null!;
    [Widget] private Label m_txtCountdown = null!;
    [Widget] private UIButton m_btnEnter = null!;
    [Widget] private UIButton m_btnCancel = null!;
    private uint _map;
    private int _room;
    private double _entersAt;

    /// <summary>Other windows don't close this popup, and neither does a lost connection, as it may come back in time.</summary>
    public CUIStyleEnterNotiPopup() => (m_blUseEscape, m_blCloseMoveScene) = (false, false);

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void Call(uint map, int room)
    {
        (_map, _room) = (map, room);
        _entersAt = Clock.RealNow + CGameTable.GameConfig.STYLE_ENTER_COUNTDOWN_TIME;
        m_txtDungeonDesc.Text = CLocalization.Format("Text_StyleDunEnterPopupDesc", new SStyleDungeonUIInfo(map).strDunName);
    }

    /// <summary>Refuses, so that the party enters without the player.</summary>
    public override bool Escape()
    {
        if (!IsVisible)
        {
            return false;
        }
        Net.cs_waitroom_leave_req(_map, _room);
        Close();
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnEnter.Clicked.Add(() => _entersAt = Clock.RealNow);
        m_btnCancel.Clicked.Add(() => Escape());
        CallAfter(0, static () => CUISoundManager.Play(CUISoundManager.ESoundType.AlarmBossDungeonMatch, alarm: true), every: SoundEvery);
    }

    protected override void OnFrame()
    {
        if (_map == 0)
        {
            return;
        }
        if (Net.MapID == _map)
        {
            Close(); // the call was repeated after a lost connection, and the player has entered already
            return;
        }
        double left = Math.Max(0, _entersAt - Clock.RealNow);
        m_txtCountdown.Text = StringHelper.GroupSeparator((long)Math.Ceiling(left));
        if (left == 0)
        {
            AcceptDungeonEnter();
        }
    }

    private void AcceptDungeonEnter()
    {
        CQuestManager.Present?.EndQuest(0);
        Net.EnterZone(Travel.Order, _map, 0);
        _map = 0;
        Close();
    }
}

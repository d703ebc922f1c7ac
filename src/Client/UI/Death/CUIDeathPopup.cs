namespace Tiv;

/// <summary>Who did it, what it cost, and the way back to life: by a button after a short wait, by itself after a longer one.</summary>
internal sealed class CUIDeathPopup : CUIWindow
{
    private const float Stopped = -1;

    [Widget] private Label m_TxtKilledBy = null!;
    [Widget] private Label m_TxtDeathArea = null!;
    [Widget] private Label m_TxtDeathTime = null!;
    [Widget] private Node m_goHideByTime = null!;
    [Widget] private Label m_TxtReviveDesc = null!;
    [Widget] private Label m_TxtReviveRemainSec = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private Label m_txtLostExp = null!;
    [Widget] private CUIListView m_srItems = null!;
    [Widget] private Node m_NoItem = null!;
    [Authored] private float m_fTotalTime = 30;
    [Authored] private float m_fButtonActiveTime = 5;
    private float m_fCurrTime = Stopped;
    private int _shownSeconds;

    public CUIDeathPopup()
    {
        m_nUID = UI_UID.DeathPopup;
        m_blUseEscape = m_blCloseMoveScene = false;
    }

    public override void Open()
    {
        base.Open();
        m_goHideByTime.ActiveSelf = true;
    }

    /// <summary>A death while the last one is still shown, or a refused return, begins the wait anew.</summary>
    public void ShowPanelty(CNetData.CDeathInfo info)
    {
        if (!CGameTable.MapData.IsKey(info.nMapIndex))
        {
            return;
        }
        m_goHideByTime.ActiveSelf = true;
        m_TxtKilledBy.Text = GetTargetName(info);
        m_TxtKilledBy.Node.Parent!.ActiveSelf = m_TxtKilledBy.Text.Length > 0; // nobody did it
        m_TxtDeathArea.Text = CGameTable.MapData.GetValue(info.nMapIndex).Name;
        m_TxtDeathTime.Text = StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(info.lDeadTime));
        m_txtLostExp.Text = StringHelper.GroupSeparator(info.lDecExp);
        m_srItems.ReleaseAllObject();
        foreach (CNetData.CItemData item in info.listItems)
        {
            if (CGameTable.ItemData.GetValue(item.m_item_index) is { } row)
            {
                Node line = m_srItems.AddObject();
                line.GetBelow<Picture>()!.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
                line.GetBelow<Label>()!.Text = item.m_cCnt > 1 ? $"{row.Name} ×{StringHelper.GroupSeparator(item.m_cCnt)}" : row.Name;
            }
        }
        m_NoItem.ActiveSelf = info.listItems.Count == 0;
        m_fCurrTime = 0;
        ShowWait();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
        m_btnConfirm.Clicked.Add(() =>
        {
            if (m_goHideByTime.ActiveSelf)
            {
                ReqRevive();
            }
            Close();
        });
    }

    protected override void OnFrame()
    {
        if (m_fCurrTime < 0)
        {
            return;
        }
        m_fCurrTime += Clock.RealDelta;
        if (m_fCurrTime < m_fTotalTime)
        {
            ShowWait();
            return;
        }
        m_goHideByTime.ActiveSelf = false; // the window stays: who was away reads it later
        ReqRevive();
    }

    private static string GetTargetName(CNetData.CDeathInfo info)
    {
        if (info.eShowPlayerInfo == CNetData.E_ShowPlayerInfo.e_Hide)
        {
            return CLocalization.GetValue(CMapManager.HasInstance && CMapManager.s_Instance.MapType == EMapType.MT_WORLDBOSS ? "Text_WorldBoss_Anonymous" : "Text_Anonymity_Player");
        }
        uint creature = info.nKillerMonsterIndex;
        return creature == 0 ? GetMercenaryName(info)
            : CGameTable.NpcActionData.IsKey(creature) ? CGameTable.NpcActionData.GetValue(creature).Name
            : CMapManager.IsBattleMap ? CLocalization.GetValue("Text_Anonymity_Player")
            : CGameTable.MonsterData.IsKey(creature) ? CGameTable.MonsterData.GetValue(creature).Name
            : "";
    }

    /// <summary>In wars the other side is a side and a number.</summary>
    private static string GetMercenaryName(CNetData.CDeathInfo info)
    {
        if (!CMapManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            return info.strKillerPlayerName;
        }
        int team = info.byTeamIndex;
        bool mySide = CActorMyPlayer.s_Instance.m_nTeam == team;
        string? side = CMapManager.s_Instance.MapType switch
        {
            EMapType.MT_OCCUPY_FIELD when !mySide => CGameUtility.GetOccupyTeam(team) + "_",
            EMapType.MT_CASTLE_BATTLE when !mySide || info.nKillerPlayerGuildUID != CNetData.s_Instance.GetGuildUID() => CGameUtility.GetSiegeWarTeam(team),
            EMapType.MT_FIELD_BATTLE when !mySide => CGameUtility.GetDomainTeam(team),
            _ => null,
        };
        return side == null ? info.strKillerPlayerName : string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{side}{info.nNonameNumber:D3}");
    }

    private void ShowWait()
    {
        float wait = m_fButtonActiveTime - m_fCurrTime;
        bool ready = wait <= 0;
        if (m_btnConfirm.Interactable != ready)
        {
            CGameUtility.SetButtonActive(m_btnConfirm, ready);
        }
        int seconds = (int)MathF.Ceiling(ready ? m_fTotalTime - m_fCurrTime : wait);
        if (seconds != _shownSeconds || m_fCurrTime == 0)
        {
            _shownSeconds = seconds;
            m_TxtReviveDesc.Text = CLocalization.GetValue(ready ? "Text_ReviveAutoRemainTime" : "Text_ReviveRemainTime");
            m_TxtReviveRemainSec.Text = StringHelper.TimeFormatString(seconds);
        }
    }

    private void ReqRevive()
    {
        m_fCurrTime = Stopped;
        CNetHandler.s_Instance.cs_zone_player_revival_req(1);
    }
}

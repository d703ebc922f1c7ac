/*
 * Runs the player's death screen from the fall until the character is up again. Show fills the
 * page, picks the WayBack for the map and starts the clock m_fCurrTime; OnFrame advances it, and
 * ShowWait turns it into button state and countdown. The confirm button, a paid revival and the
 * end of the clock all lead to ReqRevive, which stops the clock. Arrival on a map, or a living
 * character while the clock runs, leads to CloseDeathPopup, which closes the window or leaves it
 * open for reading.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Tells who defeated the player, what was lost, and how to get up again: with a button after a short wait, or automatically after a longer one.</summary>
[Window(UI_UID.DeathPopup, "UI/DeathRenewalPenaltyPopup", Layer.Effect)]
internal sealed class CUIDeathPopup : CUIWindow
{
    /// <summary>
    /// Any clock value below 0 counts as stopped; 0 is a running clock that has just begun.
    /// </summary>
    private const float Stopped = -1;
    private const uint Paid = 0, Ordinary = 1;

    [Widget] private Picture _cover = null!;
    [Widget] private UIBox _page = null!;
    [Widget] private Label m_TxtKilledBy = null!;
    [Widget] private Label m_TxtDeathArea = null!;
    [Widget] private Label m_TxtDeathTime = null!;
    [Widget] private Node m_goHideByTime = null!;
    [Widget] private Label m_TxtReviveDesc = null!;
    [Widget] private Label m_TxtReviveRemainSec = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private UIButton m_btnImediateRevival = null!;
    [Widget] private Node m_goPenalty = null!;
    [Widget] private Label m_txtLostExp = null!;
    [Widget] private CUIListView m_srItems = null!;
    [Widget] private Node m_NoItem = null!;
    [Widget] private Node m_goRevive = null!;
    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Label m_txtValue = null!;
    [Widget] private Label m_Text_MonarchWar_ReviveCount = null!;
    [Widget] private CUITeamBattleDeathPopup m_TeamBattleRevivalCostPopup = null!;
    [Authored] private float m_fTotalTime = 30;
    [Authored] private float m_fButtonActiveTime = 5;
    private float m_fCurrTime = Stopped;
    private WayBack _way;
    private int _shownSeconds;

    public CUIDeathPopup() => m_blUseEscape = m_blCloseMoveScene = false;

    public override Busy Holds => _page.Node.ActiveSelf ? Busy.Cover : Busy.Nothing;

    public string InShort => CLocalization.Format("Text_Death_At", m_TxtDeathTime.Text);

    public override void Open()
    {
        base.Open();
        CNotice.ClearAnswers();
        Offer(true);
    }

    /// <summary>Shows what is needed to get up. Once the character is up, the player can only read the rest and close the window.</summary>
    private void Offer(bool getUp)
    {
        m_goHideByTime.ActiveSelf = getUp;
        m_btnConfirm.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(getUp ? "Text_Death_GetUp" : "CloseButton");
    }

    /// <summary>Also called if the player falls again while the window is open, or if getting up was refused. The wait then begins anew.</summary>
    public void Show(CNetData.CDeathInfo info)
    {
        // For an unknown map nothing changes, including a countdown that is already running.
        if (!CGameTable.MapData.IsKey(info.nMapIndex))
        {
            return;
        }
        // Set before the rest, as the buttons below, ShowWait and CloseDeathPopup depend on it.
        _way = WayBack.On(Map, m_fButtonActiveTime, m_fTotalTime);
        const float Aside = 460, Small = 320;
        bool watches = WorldBossManager.IsTrialMode; // the player watches the rest of the fight, and has lost nothing
        _page.Offset = new Vector2(watches ? -Aside : 0, 0);
        _cover.Color = Color.White.WithAlpha(watches ? 0 : 1);
        _page.Wide = watches ? Length.Of(Small) : _page.Wide;
        Offer(true);
        // The panel is hidden only if the way back ends the window and neither experience nor
        // items were lost.
        m_goPenalty.ActiveSelf = !_way.Ends || info.lDecExp > 0 || info.listItems.Count > 0;
        Array.ForEach([m_TxtDeathArea, m_TxtDeathTime], label => label.Node.Parent!.ActiveSelf = !watches);
        // AtOnce selects between the two buttons, so at most one is visible; without ByHand
        // neither is, and the player waits for the clock.
        m_btnConfirm.Node.ActiveSelf = _way is { ByHand: true, AtOnce: false };
        m_btnImediateRevival.Node.ActiveSelf = _way is { ByHand: true, AtOnce: true };
        (EPropertType coin, int price, int? left) = WayBack.Price(Map);
        m_btnImediateRevival.Node.GetBelow<Label>()!.Text = CLocalization.GetValue("Text_ReviveNow") + (left == null ? "" : $" ({left})");
        m_goRevive.ActiveSelf = Map == EMapType.MT_WORLD_SIEGE_WAR;
        m_imgIcon.Sprite = Propert.Icon(coin);
        m_txtValue.Text = StringHelper.GroupSeparator(price);
        m_Text_MonarchWar_ReviveCount.Node.ActiveSelf = Map == EMapType.MT_MONARCH_WAR;
        m_TeamBattleRevivalCostPopup.ACTIVE = false;
        m_TxtKilledBy.Text = GetTargetName(info);
        m_TxtKilledBy.Node.Parent!.ActiveSelf = m_TxtKilledBy.Text.Length > 0; // hidden if nobody caused the fall
        m_TxtDeathArea.Text = PlaceOf(info);
        m_TxtDeathTime.Text = StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(info.lDeadTime));
        m_txtLostExp.Text = StringHelper.GroupSeparator(info.lDecExp);
        // Show can run several times on one window; without this the items of the last fall would
        // stay in the list.
        m_srItems.ReleaseAllObject();
        foreach (CNetData.CItemData item in info.listItems)
        {
            if (CGameTable.ItemData.GetValue(item.m_item_index) is { } row)
            {
                Node line = m_srItems.AddObject();
                line.GetBelow<Picture>()!.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
                line.GetBelow<Label>()!.Text = item.m_cCnt > 1
                    ? CLocalization.Format("msg_item_buy_notice_2params", row.Name, StringHelper.GroupSeparator(item.m_cCnt))
                    : row.Name;
            }
        }
        m_NoItem.ActiveSelf = info.listItems.Count == 0;
        // Starting from exactly 0 makes ShowWait rewrite its texts even if the seconds equal those
        // last shown.
        m_fCurrTime = 0;
        ShowWait();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
        m_btnConfirm.Clicked.Add(() =>
        {
            // Offer sets this node, which doubles as the flag for a character still down. After
            // Offer(false) the same button only closes the window and sends no request.
            if (m_goHideByTime.ActiveSelf)
            {
                ReqRevive(Map == EMapType.MT_MONARCH_WAR ? Paid : Ordinary);
            }
            Close();
        });
        m_btnImediateRevival.Clicked.Add(AskForPrice);
        m_TeamBattleRevivalCostPopup.Accepted.Add(Pay);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, CloseDeathPopup);
        this.HearFightEnd(Close);
    }

    protected override void OnDraw() =>
        m_Text_MonarchWar_ReviveCount.Text = CLocalization.Format("MonarchRevive_Count", Math.Max(0, LivesLeft));

    protected override void OnFrame()
    {
        if (CNetHandler.s_Instance.Journey is Journey.Here { Over: true })
        {
            Close(); // the character fell between the end of the fight and its result
            return;
        }
        Node.Index = Node.Parent!.ChildCount - 1; // keeps the window above all others, so that the button to get up is never covered
        // Hiding the page while it may not speak does not stop the clock, so the wait goes on
        // unseen.
        _page.Node.ActiveSelf = _cover.Node.ActiveSelf = Turns.MaySay(NewsKind.WayBack);
        if (m_fCurrTime < 0)
        {
            return;
        }
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive)
        {
            CloseDeathPopup(); // at the end of a fight everybody is raised
            return;
        }
        m_fCurrTime += Clock.RealDelta;
        if (m_fCurrTime < _way.Total)
        {
            ShowWait();
            return;
        }
        Offer(false);
        // ReqRevive stops the clock, so this is reached once for each countdown. Unlike the
        // confirm button, the automatic way asks for Paid in the colosseum and for Ordinary in the
        // monarch war.
        ReqRevive(Map == EMapType.MT_CROSSWORLD_COLOSSEUM ? Paid : Ordinary);
        if (_way.Ends)
        {
            Close();
        }
    }

    /// <summary>The part of the map in which the character has fallen, as the small map names it.</summary>
    private static string PlaceOf(CNetData.CDeathInfo info)
    {
        // The zone comes from where the character is now, which can only be the place of the fall
        // while the map is still the same. Otherwise the map's name is used.
        string area = CMapManager.HasInstance && CActorMyPlayer.HasInstance && CNetHandler.s_Instance.MapID == info.nMapIndex
            ? CMapManager.s_Instance.GetZoneName(CActorMyPlayer.s_Instance.Node.Position)
            : "";
        return area.Length > 0 ? CGameTable.LocalName.GetValue(area) : CGameTable.MapData.GetValue(info.nMapIndex).Name;
    }

    private static EMapType Map => CMapManager.HasInstance ? CMapManager.s_Instance.MapType : default;

    /// <summary>Lives left in this round of the monarch war, including the one just lost.</summary>
    private static int LivesLeft =>
        CGameTable.MonarchWar.MonarchChaReviveCount - CNetData.s_Instance.MonarchWar.m_nMonarchWar_DeathCount + 1;

    /// <summary>
    /// LivesLeft includes the life just lost: with 3 revivals allowed, the third death gives 3 - 3
    /// + 1 = 1 and the player may get up; the fourth gives 0 and the player is out.
    /// </summary>
    private static bool IsOut => Map == EMapType.MT_MONARCH_WAR && LivesLeft <= 0;

    /// <summary>
    /// Called when the character has arrived on a map. After a war the window closes; after an ordinary fall the player can
    /// still read what was lost.
    /// </summary>
    private void CloseDeathPopup()
    {
        if (_way.Ends)
        {
            Close();
            return;
        }
        // Stopping the clock keeps OnFrame from coming back here on every frame while the
        // character is alive.
        m_fCurrTime = Stopped;
        Offer(false);
        // A null reason turns the button on, even if the wait had not yet run out.
        CGameUtility.SetButtonActive(m_btnConfirm, null);
    }

    private void AskForPrice()
    {
        (EPropertType coin, int price, int? left) = WayBack.Price(Map);
        // Null in left means that there is no limit, so only an exact 0 is refused.
        if (left == 0)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_imediate_revival_max"), CMessageBox.EButtonType.OK);
        }
        else if (Map == EMapType.MT_WORLD_SIEGE_WAR)
        {
            Pay(); // the price has been visible all the time
        }
        else if (CanPay(coin, price))
        {
            m_TeamBattleRevivalCostPopup.Open(coin, price, left);
        }
    }

    private void Pay()
    {
        (EPropertType coin, int price, _) = WayBack.Price(Map);
        // The question may stay open until the clock runs out and OnFrame has sent its own
        // request. The clock is then negative, and the player must not pay for a second one. The
        // purse is checked again, as it may have changed meanwhile.
        if (m_fCurrTime >= 0 && CanPay(coin, price))
        {
            ReqRevive(Paid);
            Close();
        }
    }

    private static bool CanPay(EPropertType coin, int price)
    {
        CNetData.CPropertyData mine = CNetData.s_Instance.m_PropertyData;
        // Every coin except GOLD is compared with Dia. The refusal is shown here, so callers
        // simply stop on false.
        bool can = (coin == EPropertType.GOLD ? mine.Gold : mine.Dia) >= price;
        if (!can)
        {
            string missing = coin == EPropertType.GOLD ? "Text_Buy_NotEnoughGold" : "Text_Buy_NotEnoughCash";
            CMessageBox.Show(CLocalization.GetValue(missing), CMessageBox.EButtonType.OK);
        }
        return can;
    }

    private static string GetTargetName(CNetData.CDeathInfo info)
    {
        if (info.eShowPlayerInfo == CNetData.E_ShowPlayerInfo.e_Hide)
        {
            bool isWorldBoss = CMapManager.HasInstance && CMapManager.s_Instance.MapType == EMapType.MT_WORLDBOSS;
            return CLocalization.GetValue(isWorldBoss ? "Text_WorldBoss_Anonymous" : "Text_Anonymity_Player");
        }
        uint creature = info.nKillerMonsterIndex;
        // The order decides: index 0 means that no creature did it, an NPC row beats a monster row
        // with the same index, and on battle maps a creature without an NPC row is called an
        // anonymous player. An empty name makes Show hide the line.
        return creature == 0 ? GetMercenaryName(info)
            : WorldBossManager.IsTrialMode ? CLocalization.GetValue("Text_WorldBoss_Splash") // the boss himself is beaten by now
            : CGameTable.NpcActionData.TryGet(creature, out var row) ? row.Name
            : CMapManager.IsBattleMap ? CLocalization.GetValue("Text_Anonymity_Player")
            : CGameTable.MonsterData.TryGet(creature, out var known) ? known.Name
            : "";
    }

    /// <summary>In wars, opponents are named by their side and a number.</summary>
    private static string GetMercenaryName(CNetData.CDeathInfo info)
    {
        if (!CMapManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            return info.strKillerPlayerName;
        }
        int team = info.byTeamIndex;
        // Team 0 is treated as the player's own side, so such a killer keeps the plain name.
        bool mySide = team == 0 || CActorMyPlayer.s_Instance.m_nTeam == team;
        // In a castle battle even a killer on the same side is masked if the guild differs; the
        // other two wars mask only the opposing side.
        string? side = CMapManager.s_Instance.MapType switch
        {
            EMapType.MT_OCCUPY_FIELD when !mySide => CGameUtility.GetOccupyTeam(team) + "_",
            EMapType.MT_CASTLE_BATTLE when team != 0 && (!mySide || info.nKillerPlayerGuildUID != CNetData.s_Instance.GetGuildUID()) =>
                CGameUtility.GetSiegeWarTeam(team),
            EMapType.MT_FIELD_BATTLE when !mySide => CGameUtility.GetDomainTeam(team),
            _ => null,
        };
        // D3 pads the number to three digits: side A and number 7 give A007.
        return side == null
            ? info.strKillerPlayerName
            : string.Create(CultureInfo.InvariantCulture, $"{side}{info.nNonameNumber:D3}");
    }

    private void ShowWait()
    {
        float wait = _way.Wait - m_fCurrTime;
        bool ready = wait <= 0;
        UIButton button = _way.AtOnce ? m_btnImediateRevival : m_btnConfirm;
        string? why = Needs.That(!IsOut, "ERR_MONARCH_WAR_RESURRECTION_COUNT") ?? Needs.That(ready, "ERR_REVIVE_COOL");
        // Compared first because this runs on every frame of the countdown, and the button need
        // only be set when the reason changes.
        if (button.WhyOff != why)
        {
            CGameUtility.SetButtonActive(button, why);
        }
        // With Wait 5 and Total 30, a clock at 2.5 shows 3 seconds until the button works, and a
        // clock at 12 shows 18 until the automatic request. A player who is out sees the time to
        // Total from the start.
        int seconds = (int)MathF.Ceiling(ready || IsOut ? _way.Total - m_fCurrTime : wait);
        if (seconds != _shownSeconds || m_fCurrTime == 0)
        {
            _shownSeconds = seconds;
            m_TxtReviveDesc.Text = IsOut
                ? CLocalization.Format("MonarchRevive_Exit", seconds)
                : CLocalization.GetValue(ready ? "Text_ReviveAutoRemainTime" : "Text_ReviveRemainTime");
            m_TxtReviveRemainSec.Text = IsOut ? "" : StringHelper.TimeFormatString(seconds);
        }
    }

    private void ReqRevive(uint type)
    {
        // Stopped for all callers alike, so that neither OnFrame nor Pay can send another request
        // until Show starts the clock again.
        m_fCurrTime = Stopped;
        CNetHandler.s_Instance.cs_zone_player_revival_req(type);
    }
}

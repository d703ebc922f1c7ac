namespace Tiv;

/// <summary>The menu about another player who was tapped. For an opponent it only finds out guild or side, which are shown beside the health bar.</summary>
[Window(UI_UID.PlayerSelectInfo)]
internal sealed partial class CUIPlayerSelectInfo : CUIPopup
{
    private const float ShownTime = 10;
    private const int MostReportable = 5;

    /// <summary>Distance below the clock of a war, which stands where the menu otherwise opens.</summary>
    private const float BelowClock = 28;

    /// <summary>Space between the menu and the player it is about, so that a second tap on that player doesn't hit the menu.</summary>
    private const float Aside = 50;

    [Widget] private Label m_NameText = null!;
    [Widget] private Node m_goGuild = null!;
    [Widget] private Label m_GuildNameText = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private Label m_txtReportCnt = null!;
    [Widget] private Node m_goMenu = null!;
    [Widget] private Node m_goActions = null!;
    private UIButton[] m_aActiveButtons = [];
    private CActorMyPlayer? _player;

    /// <summary>The player whose menu was opened last. It opens once for each player, not at every change in the fight.</summary>
    private CActorPlayer? _followed;
    private float _aside;
    private float m_fCloseTime;
    private uint m_nSelectPlayerID;
    private string m_strSelectPlayerName = "";
    private bool m_blAttackPlayer;

    public CUIPlayerSelectInfo() => m_blUseEscape = m_blCloseDestroy = false;

    public override Busy Holds => m_goActions.ActiveSelf ? Busy.Menu | Busy.Person : Busy.Person;
    public bool IsMenuOpen => IsVisible && m_goActions.ActiveSelf;

    /// <summary>The menu belongs to a player. It may be hidden behind a full window.</summary>
    private bool IsAbout => m_nSelectPlayerID != 0;

    private static CNetData Data => CNetData.s_Instance;

    private static bool IsNotPlayerInfo => !CMapManager.HasInstance || CMapManager.s_Instance.IsNotPlayerInfo;
    private static bool IsNotReport => CMapManager.HasInstance && CMapManager.s_Instance.IsNotReport;

    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(Follow);
        player.SelectedAgain.Add(FollowAnew);
    }

    /// <summary>Opens the menu about a player. It closes if the ID is 0, or if players aren't known on this map.</summary>
    public void SelectPlayer(uint nUID, string strName)
    {
        m_blAttackPlayer = false;
        if (!Introduce(nUID, strName) || m_nSelectPlayerID != nUID)
        {
            return;
        }
        ShowActions();
        _aside = CResManager.s_Instance.FindPlayer(nUID) is { } actor ? StepAside(actor) : 0;
        m_txtReportCnt.Text = $"({Data.m_nReportableCnt}/{DayRules.ReportsEachDay(Data.m_MyPlayer.m_bLevel)})";
        Open();
    }

    /// <summary>Finds out name and side of the player who is being fought.</summary>
    public void AttackPlayer(uint nUID, string strName)
    {
        m_blAttackPlayer = true;
        if (Introduce(nUID, strName) && CResManager.s_Instance.FindPlayer(nUID) != null)
        {
            m_goActions.ActiveSelf = false;
            Open();
        }
    }

    public override void Open()
    {
        if (m_nSelectPlayerID != 0)
        {
            m_fCloseTime = ShownTime;
            base.Open();
        }
    }

    /// <summary>Name and mark of a player's guild or side. Empty for other players, and while the menu is open, which shows them itself.</summary>
    public (string Name, Sprite? Mark) SideOf(uint player) =>
        IsVisible && !IsMenuOpen && player == m_nSelectPlayerID && m_goGuild.ActiveSelf
            ? (m_GuildNameText.Text, m_GuildMark.Sprite)
            : ("", null);

    protected override void OnDraw()
    {
        m_goMenu.ActiveSelf = m_goActions.ActiveSelf;
        Node.Get<UIBox>()!.Offset =
            new Vector2(_aside, CUIManager.s_Instance.m_UIMainHUD is { ClockHeight: > 0 and var height } ? -height - BelowClock : 0);
    }

    /// <summary>Closes the menu. The player it was about stays selected, so that helpful skills still go to them.</summary>
    public override void Close()
    {
        base.Close();
        m_fCloseTime = 0;
        m_nSelectPlayerID = 0;
        m_strSelectPlayerName = "";
    }

    /// <summary>The back key only closes the menu if it has buttons.</summary>
    public override bool Escape()
    {
        bool open = IsMenuOpen;
        if (open)
        {
            Close();
            FollowFight();
        }
        return open;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_aActiveButtons = [.. m_goActions.AllBelow<UIButton>()];
        foreach (UIButton button in m_aActiveButtons)
        {
            button.Clicked.Add(() => OnActiveButtonClick(button.Node.Name));
        }
        this.Hear(CNetHandler.s_Instance.PlayerIntroduced, UpdatePlayerInfo);
        this.Hear(CNetHandler.s_Instance.PartyChanged, OfferAnew);
        this.Hear(CNetHandler.s_Instance.FriendsChanged, OfferAnew);
        SetVisible(false);
    }

    protected override void OnFrame()
    {
        if (m_blAttackPlayer || m_fCloseTime <= 0)
        {
            return;
        }
        m_fCloseTime = Reaching.CountDown(m_fCloseTime, m_goMenu);
        if (m_fCloseTime <= 0)
        {
            Close();
            FollowFight();
        }
    }

    protected override void OnDestroyed()
    {
        _player.Alive()?.TargetChanged.Remove(Follow);
        _player.Alive()?.SelectedAgain.Remove(FollowAnew);
        base.OnDestroyed();
    }

    /// <summary>How far the menu moves aside so that it doesn't cover the player it is about: to the right if they stand near the middle, otherwise to the left.</summary>
    private float StepAside(CActorPlayer actor)
    {
        Vector3 feet = CMainCamera.s_Instance.ToViewport(actor.Node.Position);
        float place = (feet.X - .5f) * Node.Parent!.Get<UIBox>()!.Size.X;
        float apart = Node.Get<UIBox>()!.Wide.Value / 2 + Aside;
        return feet.Y < .45f || MathF.Abs(place) >= apart ? 0 : place < Aside ? place + apart : place - apart;
    }

    private void OfferAnew()
    {
        if (IsAbout && !m_blAttackPlayer)
        {
            ShowActions();
        }
    }

    private void ShowActions()
    {
        string[] offered = [.. Actions(CResManager.s_Instance.FindPlayer(m_nSelectPlayerID))];
        Array.ForEach(m_aActiveButtons, button => button.Node.ActiveSelf = offered.Contains(button.Node.Name));
        m_goActions.ActiveSelf = offered.Length > 0;
    }

    private void Follow()
    {
        CActorPlayer? selected = _player!.GetSelectedObject() is CActorPlayer { IsMyPlayer: false } other ? other : null;
        bool changed = selected != _followed;
        if (!changed && IsAbout && !m_blAttackPlayer)
        {
            return; // only the fight has changed; the menu is about another player
        }
        _followed = selected;
        if (selected != null && changed)
        {
            SelectPlayer(selected.m_nID, selected.GetName());
        }
        else
        {
            SelectPlayer(0, "");
            FollowFight();
        }
    }

    private void FollowAnew()
    {
        _followed = null;
        Follow();
    }

    private void FollowFight()
    {
        if (_player.Alive()?.GetAttackTarget() is CActorPlayer opponent)
        {
            AttackPlayer(opponent.m_nID, opponent.GetName());
        }
    }

    /// <summary>Shows name and side of a player. False if there is none, or if it is the same player as before.</summary>
    private bool Introduce(uint id, string name)
    {
        if (id == 0 || name.Length == 0 || id == Data.MyPlayerID || IsNotPlayerInfo)
        {
            if (IsAbout)
            {
                Close();
            }
            m_blAttackPlayer = false;
            return false;
        }
        if (m_nSelectPlayerID == id)
        {
            m_goActions.ActiveSelf &= !m_blAttackPlayer;
            return false;
        }
        if (IsAbout)
        {
            Close();
        }
        m_nSelectPlayerID = id;
        m_strSelectPlayerName = name;
        m_NameText.Text = name;
        CActorPlayer? actor = CResManager.s_Instance.FindPlayer(id);
        ShowSide(actor == null ? "" : Side(actor), null);
        if ((actor is { IsGuild: true } && !CMapManager.IsWorldBossMap) || CMapManager.IsBattleMap)
        {
            CNetHandler.s_Instance.cs_zone_player_select_req(id);
        }
        else
        {
            AddReportablePlayerList(actor);
        }
        return true;
    }

    /// <summary>Name of the player's side in a war; empty on peaceful maps.</summary>
    private static string Side(CActorPlayer actor) => CMapManager.s_Instance.MapType switch
    {
        EMapType.MT_CASTLE_BATTLE => CGameUtility.GetSiegeWarTeamName(actor.m_nTeam),
        EMapType.MT_FIELD_BATTLE => CGameUtility.GetDomainTeamName(actor.m_nTeam),
        _ => "",
    };

    private static IEnumerable<string> Actions(CActorPlayer? actor)
    {
        bool sameTeam = actor != null && CActorMyPlayer.HasInstance && actor.m_nTeam == CActorMyPlayer.s_Instance.m_nTeam;
        PlayerMenu.Facts facts = Know(actor);
        if (CActorMyPlayer.IsEachAlone)
        {
            return []; // no menu where all players fight each other
        }
        if (CMapManager.IsBattleMap)
        {
            bool sharesParties = sameTeam
                && !Data.SiegeWarMercenarySoldierManager.IsMercenary
                && actor!.EnterPlayer is not { PlayerData.m_blMercenary: true };
            return sharesParties ? PlayerMenu.Party(facts) : [];
        }
        return CMapManager.IsOccupyWarMap && actor is { IsSameWorldAsMe: false } ? []
            : CMapManager.Rules.IsCrossWorld && actor != null && !CUICrossWorldManager.IsSameTeamInCrossWorld(actor.m_nID) ? []
            : CMapManager.IsMonarchWarMap && !sameTeam ? []
            : CMapManager.IsMonarchWarMap || CMapManager.IsWorldSiegeWarMap ? PlayerMenu.Party(facts)
            : PlayerMenu.All(facts);
    }

    private static PlayerMenu.Facts Know(CActorPlayer? actor)
    {
        CUIPlayerSelectInfo shown = CUIManager.s_Instance.m_UIMainHUD!.UIPlayerSelectInfo;
        (uint id, string name) = (shown.m_nSelectPlayerID, shown.m_strSelectPlayerName);
        return new PlayerMenu.Facts
        {
            InParty = Data.Party.IsParty,
            IsPartyMaster = CNetHandler.s_Instance.IsPartyMaster,
            IsPartyMember = Data.Party.IsPartyMember(id),
            IsFriend = Data.m_FriendData.IsAlreadyFriend(name),
            IsAsked = Data.m_FriendData.IsAlreadyFriendRequest(name),
            IsGuildMaster = Data.IsGuildMaster(),
            IsGuildMember = actor is { IsGuildMember: true },
            HasNoGuild = actor is { IsGuild: false },
            IsBlocked = Data.CheckBanUser(name),
            IsWatched = Data.m_FriendData.AlertFriendName((int)id).Length > 0,
            MayReport = !IsNotReport,
        };
    }

    private void UpdatePlayerInfo(CNetHandler.SelectedPlayer player)
    {
        if (!IsAbout || player.ID != m_nSelectPlayerID)
        {
            return;
        }
        CActorPlayer? actor = CResManager.s_Instance.FindPlayer(player.ID);
        if (CMapManager.IsBattleMap || CMapManager.IsWorldSiegeWarMap)
        {
            ShowSide(actor == null ? "" : Side(actor),
                actor == null ? null : CSpriteAtlas.GetIconSprite(TeamMark.Of(CMapManager.s_Instance.MapType, actor.m_nTeam).Sprite));
        }
        else if (player.GuildUID != 0 && !CMapManager.s_Instance.HidesNames
            && !(CMapManager.IsOccupyWarMap && actor is { IsSameWorldAsMe: false }))
        {
            ShowSide(player.GuildName, CSpriteAtlas.GetGuildMarkSprite(player.GuildMark));
        }
        AddReportablePlayerList(actor);
    }

    private void ShowSide(string name, Sprite? mark)
    {
        m_goGuild.ActiveSelf = name.Length > 0;
        m_GuildNameText.Text = name;
        m_GuildMark.Sprite = mark;
        m_GuildMark.Node.ActiveSelf = mark != null;
    }

    private void AddReportablePlayerList(CActorPlayer? actor)
    {
        if (actor != null
            && !IsNotReport
            && Data.m_listReportPlayer.Count < MostReportable
            && !Data.m_listReportPlayer.Exists(player => player.m_uID == actor.m_nID))
        {
            Data.m_listReportPlayer.Add(new CNetData.stReportPlayer
            {
                m_uID = actor.m_nID,
                m_strName = m_strSelectPlayerName,
                m_ePlayerClass = actor.GetPlayerClass,
                m_strGuildName = actor.IsGuild ? m_GuildNameText.Text : "",
            });
        }
    }
}

using static Tiv.CHudUnitManager;
using static Tiv.CHudUnitManager.EHUD_TYPE;

namespace Tiv;

/// <summary>What a player's label shows besides the name, and the signs of the teams in a war.</summary>
internal partial class CActorPlayer
{
    private const int LordOfCastle = 1;

    private static readonly EHUD_TYPE[] s_teamMarks =
        [HT_DOMAIN_TEAM_MARK, HT_TEAM_MARK, HT_OCCUPY_TEAM_MARK, HT_MONARCH_TEAM_MARK, HT_WORLDSIEGEWAR_TEAM_MARK];

    private bool _toldNear;

    /// <summary>Members of the party have a health bar below their name.</summary>
    public virtual void UpdateHudBar()
    {
        if (!CMapManager.IsWorldBossMap && CNetData.s_Instance.Party.Members.TryGet(m_nID, out CNetData.CPartyMember? member))
        {
            m_UILabelTop?.SetHudBar(member.m_SlotIndex, EnterPlayer!.MaxHP, EnterPlayer.CurHP, member.m_nMaxMP, member.m_nCurMP);
        }
        else
        {
            m_UILabelTop?.Remove(HT_BAR);
        }
    }

    public override void CreateHud()
    {
        base.CreateHud();
        UpdateWorldBossRank();
        if (!CMapManager.IsOccupyWarMap)
        {
            m_UILabelTop?.Remove(HT_WANTED_OCCUPY); // the label is kept when the player leaves that map
        }
        if (m_UILabelTop == null || Data is not { } data || !CMapManager.HasInstance)
        {
            return;
        }
        if (CMapManager.s_Instance.IsNotPlayerInfo)
        {
            m_UILabelTop.SetGuild(0); // guild and title from the former map would reveal who this is
            m_UILabelTop.SetTitle(0);
            m_UILabelTop.SetWantedIcon(0);
            return;
        }
        UpdateHudBar();
        m_UILabelTop.SetGuild(data.m_nGuildUID);
        if (CMapManager.IsOccupyWarMap)
        {
            m_UILabelTop.SetOccupyWantedIcon(data.m_blOccupyWanted);
        }
        else if (IsMyPlayer)
        {
            m_UILabelTop.SetWantedIcon(data.m_byWantedGrade);
        }
        if (CMapManager.Rules.IsCrossWorld)
        {
            m_UILabelTop.SetCrossWorldNameHud(m_nOriginWorld);
        }
        else
        {
            m_UILabelTop.SetTitle(IsMyPlayer || !CMapManager.s_Instance.HidesNames ? data.m_nTitleIndex : 0);
        }
        if (CNetData.s_Instance.m_FriendData.IsAlreadyAlertFriend(m_strName))
        {
            ShowWatched();
        }
        CreateTeamBattleHud();
        ShowLordMark();
    }

    /// <summary>Marks a player on the watch list. A message says once that they are nearby, not each time they come back into view.</summary>
    public void ShowWatched()
    {
        if (!CMapManager.HasInstance || CMapManager.s_Instance.IsNotPlayerInfo || CMapManager.IsBattleMap)
        {
            return;
        }
        m_UILabelTop?.SetAlertFriend();
        if (!_toldNear && (CGameTable.GameConfig.UseFriendAlart & 4) != 0
            && CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.InSafeZone)
        {
            _toldNear = true;
            ChattingHelper.SystemChat(CLocalization.Format("Text_ConnectAlretUser", m_strName));
        }
    }

    /// <summary>In the war for a castle, marks the lord of the castle and the lords of domains with crowns; elsewhere removes them.</summary>
    public void ShowLordMark() =>
        m_UILabelTop?.SetLordMark(
            CMapManager.IsSiegeWarMap && CNetData.s_Instance.SiegeWarManager.m_dicGuildMaster.TryGetValue(m_nID, out int kind)
                ? kind == LordOfCastle : null);

    /// <summary>Shows the sign of the player's team in a war, which can be clicked. Elsewhere the lord of a castle gets a crown.</summary>
    public void CreateTeamBattleHud()
    {
        if (m_UILabelTop == null || !CMapManager.HasInstance)
        {
            return;
        }
        RemoveTeamMarks();
        (EHUD_TYPE type, string sprite) = TeamMark.Of(CMapManager.s_Instance.MapType, m_nTeam);
        m_UILabelTop.ShowPersonal(type == HT_NONE, guildToo: type != HT_MONARCH_TEAM_MARK);
        if (type == HT_NONE)
        {
            m_UILabelTop.SetCastleLoadIcon(IsLordOfCastle && !CMapManager.s_Instance.IsNotPlayerInfo);
        }
        else if (sprite.Length > 0 && IsAlive)
        {
            m_UILabelTop.AddButton(type, sprite, OnPickingTeamIcon);
        }
    }

    /// <summary>Shows the player's rank in the trial of the world boss.</summary>
    public void UpdateWorldBossRank()
    {
        int rank = IsAlive && CMapManager.On(EMapType.MT_WORLDBOSS)
            ? CNetData.s_Instance.WorldBoss.m_listWorldBossRankInfo.Find(ranker => ranker.nPlayerUID == m_nID).nRank
            : 0;
        ShowMark(HT_WORLDBOSS_RANK_MARK, CGameUtility.GetWorldBossRankMark((EWorldBossRank)rank));
    }

    private bool IsLordOfCastle => IsMyPlayer
        ? CNetData.s_Instance.IsGuildMaster() && CNetData.s_Instance.m_GuildMyData.m_byHaveCastle != 0
        : Data is { m_byHaveCastleMaster: not 0 };

    private void OnPickingTeamIcon()
    {
        if (!IsMyPlayer && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SelectedObject(this);
        }
    }

    private void RemoveTeamMarks() => Array.ForEach(s_teamMarks, type => m_UILabelTop?.RemoveButton(type));
}

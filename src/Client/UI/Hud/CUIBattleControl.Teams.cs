using R3;

namespace Tiv;

/// <summary>Buttons for wars between guilds: the player can hold their position, and a guild's master can choose a target for all members.</summary>
internal sealed partial class CUIBattleControl
{
    [Widget] private UIButton m_GuildTargetButton = null!;
    [Widget] private Node m_GuildTargetButtonOn = null!;
    [Widget] private UIButton m_DomainionBoardButton = null!;
    [Widget] private UIButton m_SiegeWarSituationButton = null!;
    [Widget] private UIButton m_SiegeWarMercenaryRecriutmentButton = null!;
    private CObjectBase? m_DomainGuildLeaderTarget;

    /// <summary>Whether the guild has a target.</summary>
    public bool IsGuildLeaderTarget
    {
        get => m_GuildTargetButtonOn.ActiveSelf;
        set => m_GuildTargetButtonOn.ActiveSelf = value;
    }

    /// <summary>Shows the button that opens the board; used while the board is closed.</summary>
    public void DomainBoardOpenButtonVisible(bool visible) => m_DomainionBoardButton.Node.ActiveSelf = visible;

    private void InitTeams()
    {
        m_DomainionBoardButton.Clicked.Add(() =>
        {
            DomainBoardOpenButtonVisible(false);
            CUIManager.s_Instance.OpenWindow(UI_UID.DomainBoardPopup);
        });
        m_GuildTargetButton.Clicked.Add(OnGuildTarget);
        m_SiegeWarSituationButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow<CUISiegeWarSituationManage>()?.ShowBoard());
        m_SiegeWarMercenaryRecriutmentButton.Clicked.Add(static () =>
        {
            int castle = (int)CNetHandler.s_Instance.MapID;
            CNetHandler.s_Instance.cs_siege_mercenary_recruit_list_req(castle); // its answer contains the names of the sides
            CNetHandler.s_Instance.cs_siege_mercenary_list_req(castle, opens: true);
        });
        this.Hear(CNetHandler.s_Instance.ZoneEntered, ShowTeams);
        Broker.Receive<WorldMessages.OutOfReach>()
            .Subscribe(this, static (gone, controls) => controls.GuildleaderTargetRemove(gone.Object))
            .EndWith(this);
        ShowTeams();
    }

    private void ShowTeams()
    {
        FixPositionButton = CMapManager.IsBattleMap;
        DomainBoardOpenButtonVisible(CMapManager.IsDomainWarMap);
        m_SiegeWarSituationButton.Node.ActiveSelf = CMapManager.IsSiegeWarMap;
        m_DomainGuildLeaderTarget = null;
        IsGuildLeaderTarget = false;
        if (!CMapManager.IsBattleMap)
        {
            m_FixPositionButton.On = false;
        }
    }

    /// <summary>Shows the buttons of the guild's master. Checked with each drawing, because the guild may get another master during a fight.</summary>
    private void ShowLeadership()
    {
        bool leads = CMapManager.IsBattleMap
            && CNetData.s_Instance.IsGuildMaster()
            && !CNetData.s_Instance.SiegeWarMercenarySoldierManager.IsMercenary;
        m_GuildTargetButton.Node.Parent!.ActiveSelf = leads;
        m_SiegeWarMercenaryRecriutmentButton.Node.ActiveSelf = leads
            && CMapManager.IsSiegeWarMap
            && CNetData.s_Instance.m_GuildMyData.m_byHaveCastle == 0;
    }

    /// <summary>Forgets the guild's target when it has fallen. No request is needed.</summary>
    private void GuildleaderTargetRemove(CObjectBase fallen)
    {
        if (IsGuildLeaderTarget && fallen == m_DomainGuildLeaderTarget && !fallen.IsAlive)
        {
            (fallen as CActorBase)?.TeamBattleGuildTargetMark = -1;
            m_DomainGuildLeaderTarget = null;
            IsGuildLeaderTarget = false;
        }
    }

    /// <summary>Chooses the guild's target. Choosing the present one again, or nothing, removes it.</summary>
    private void OnGuildTarget()
    {
        CObjectBase? chosen = _player?.GetSelectedObject() is { IsAlive: true } selected ? selected
            : _player?.GetAttackTarget() is { IsAlive: true } fought ? fought
            : null;
        if (chosen is not null && (chosen is not CActorPlayer || chosen.m_nTeam == _player!.m_nTeam))
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_INVALID_TARGET"));
        }
        else if (chosen is not null && chosen != m_DomainGuildLeaderTarget)
        {
            m_DomainGuildLeaderTarget = chosen;
            IsGuildLeaderTarget = true;
            CNetHandler.s_Instance.cs_zone_guild_target_req((byte)chosen.m_eObjectType, (int)chosen.m_nID);
        }
        else if (IsGuildLeaderTarget)
        {
            if (m_DomainGuildLeaderTarget.Alive() is CActorBase before)
            {
                before.TeamBattleGuildTargetMark = -1;
            }
            m_DomainGuildLeaderTarget = null;
            IsGuildLeaderTarget = false;
            CNetHandler.s_Instance.cs_zone_guild_target_req(0, 0);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_NO_TARGET"));
        }
    }
}

using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Tells enemies apart, and keeps the numbers that mark a party's or guild's targets.</summary>
internal abstract partial class CActorBase
{
    private const int PartyNumbers = 5;

    private int m_nPartyTargetNum = -1;
    private int m_nTeamBattleGuildTargetMark = -1;

    /// <summary>The party's number for this target; -1 if it isn't one.</summary>
    public int PartyTargetNum
    {
        get => m_nPartyTargetNum;
        set
        {
            if (value != m_nPartyTargetNum)
            {
                m_nPartyTargetNum = value;
                ShowMark(HT_PARTY_TARGET_MARK, value is >= 0 and < PartyNumbers ? $"UI_HUD_Icon_Stigma{value}" : "");
            }
        }
    }

    /// <summary>The same for the guild's targets in domain and castle wars.</summary>
    public int TeamBattleGuildTargetMark
    {
        get => m_nTeamBattleGuildTargetMark;
        set
        {
            if (value != m_nTeamBattleGuildTargetMark)
            {
                m_nTeamBattleGuildTargetMark = value;
                if (CMapManager.IsBattleMap)
                {
                    ShowMark(HT_DOMAIN_GUILD_TARGET_MARK, value >= 0 ? $"UI_HUD_Icon_Stigma0_Guild{value}" : "");
                }
            }
        }
    }

    /// <param name="other">The possible enemy.</param>
    /// <param name="playerTeam">True if members of the own party, guild and team don't count as enemies.</param>
    public bool IsEnemy(CObjectBase? other, bool playerTeam)
    {
        if (other == null || ReferenceEquals(other, this))
        {
            return false;
        }
        if (other.m_eObjectType == m_eObjectType)
        {
            return other is CActorPlayer player && !player.InSafeZone && (!playerTeam || !IsFriend(player));
        }
        return other.m_eObjectType switch
        {
            OT_ACTOR_MONSTER => true,
            OT_ACTOR_NPC_ACTION when !other.IsTargeting => false,
            OT_ACTOR_NPC_ACTION or OT_OBJECT_DESTROY => !CMapManager.IsBattleMap || m_nTeam == 0 || m_nTeam != other.m_nTeam,
            _ => false,
        };
    }

    /// <summary>Whether the other is an enemy on cross-world maps, where players of other worlds are.</summary>
    public bool IsEnemy_CrossWorld(CObjectBase? other, bool enemy, bool alliance)
    {
        if (other == null || ReferenceEquals(other, this))
        {
            return false;
        }
        if (other.m_eObjectType == m_eObjectType)
        {
            bool sameWorld = other.m_nOriginWorld == (CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance : this).m_nOriginWorld;
            return other is CActorPlayer && (CMapManager.On(EMapType.MT_CROSSWORLD_CHAOS) || (enemy ? !sameWorld : !alliance || sameWorld));
        }
        return other.m_eObjectType is OT_ACTOR_MONSTER or OT_OBJECT_DESTROY
            || (other.m_eObjectType == OT_ACTOR_NPC_ACTION && other.IsTargeting);
    }

    protected void ShowMark(CHudUnitManager.EHUD_TYPE type, string sprite)
    {
        if (sprite.Length > 0)
        {
            m_UILabelTop?.AddMark(type, sprite);
        }
        else
        {
            m_UILabelTop?.RemoveMark(type);
        }
    }

    private bool IsFriend(CActorPlayer player) =>
        (IsMyPlayer && (player.IsPartyMember || player.IsGuildMember)) || (m_nTeam != 0 && m_nTeam == player.m_nTeam);

    /// <summary>Shows the target marks on a new label.</summary>
    private void ShowMarks()
    {
        int party = CNetData.s_Instance.Party.GetPartyTargetNum(m_nID); // it may have been marked before it appeared
        int guild = this is CActorPlayer { IsAlive: true } && CNetData.s_Instance.GuildTargetUID == m_nID ? 0 : -1;
        m_nPartyTargetNum = m_nTeamBattleGuildTargetMark = -1;
        (PartyTargetNum, TeamBattleGuildTargetMark) = (party, guild);
    }
}

/*
 * Decides which name and colour stand for a player, and how that player's guild and world relate
 * to the user's own. GetName handles the maps that replace names outright, then leaves the rest to
 * GetMercenaryName, which gives WarName the teams and mercenary flags of both sides. Answers are
 * worked out on each call from Data, which is null without an enter record, so the readers here
 * have a fallback for that. SetAlignment changes the record and then has the labels coloured
 * again.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>The names and colours of players. Wars show teams instead of names.</summary>
internal partial class CActorPlayer
{
    private static readonly Color s_attacker = CGameUtility.RGBToColor(255, 80, 255);

    private CNetData.CPlayerData? Data => EnterPlayer?.PlayerData;

    public bool IsPartyMember => CNetData.s_Instance.Party.IsPartyMember(m_nID);
    public bool IsGuild => Data is { m_nGuildUID: not 0 };
    public bool IsGuildMember => GetGuildRelation() == EGuildRelation.MY;

    public bool IsSameWorldAsMe => CActorMyPlayer.HasInstance && m_nOriginWorld == CActorMyPlayer.s_Instance.m_nOriginWorld;

    public EGuildRelation GetGuildRelation()
    {
        CNetData store = CNetData.s_Instance;
        // The order decides: a guild found on both lists counts as Enemy, because alliances are
        // looked up last. If either side has no guild, the result is None before any list is
        // searched.
        return Data is not { m_nGuildUID: not 0 } data || !store.IsGuild() ? EGuildRelation.None
            : data.m_nGuildUID == store.GetGuildUID() ? EGuildRelation.MY
            : store.m_GuildMyData.FindEnemyGuild((int)data.m_nGuildUID) ? EGuildRelation.Enemy
            : store.m_GuildMyData.FindAllianceGuild((int)data.m_nGuildUID) ? EGuildRelation.Alliance
            : EGuildRelation.None;
    }

    public override string GetName()
    {
        if (!CMapManager.HasInstance)
        {
            return m_strName;
        }
        if (CMapManager.On(MT_WORLDBOSS))
        {
            return IsMyPlayer ? m_strName : CLocalization.GetValue("Text_WorldBoss_Anonymous");
        }
        return CMapManager.s_Instance.IsNotPlayerInfo ? CLocalization.GetValue("Text_Anonymity_Player")
            : CMapManager.On(MT_COLOSSEUM_DUNGEON) ? m_strName // here only the reports hide the names
            : GetMercenaryName(m_strName);
    }

    /// <summary>The name as the present map's war shows it.</summary>
    public string GetMercenaryName(string name)
    {
        if (!CMapManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            return name;
        }
        CActorMyPlayer my = CActorMyPlayer.s_Instance;
        return WarName.Of(CMapManager.s_Instance.MapType,
            new WarName.Player(name, m_nTeam, Data?.m_nNonameNum ?? 0, Data?.m_blMercenary ?? false, IsMyPlayer),
            my.m_nTeam, my.Data?.m_blMercenary ?? false, sameWorld: IsSameWorldAsMe);
    }

    public override Color GetDefaultColor()
    {
        if (!IsAlive)
        {
            return base.GetDefaultColor();
        }
        if (CMapManager.Rules.HasWhiteNames)
        {
            return Color.White;
        }
        // Cross-world maps colour by team. The death tower is excepted and falls through to the
        // alignment colours below.
        if (CMapManager.Rules.IsCrossWorld && !CMapManager.IsDeathTowerMap)
        {
            return CMapManager.IsCrossWorldBossMap
                ? CGameUtility.GetCrossWorldBossColor(m_nTeam)
                : CUICrossWorldManager.GetCrossWorldNameColor(m_nTeam);
        }
        var alignment = (EPlayerAlignment)(Data?.m_byAlignment ?? 0);
        bool attackedMe = !IsMyPlayer && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.GetPkPlayer(m_nID);
        // The attacker colour only replaces alignments below PA_CHAOS; from there upwards the
        // alignment's own colour stays visible. Missing Data counts as alignment 0.
        return attackedMe && alignment < EPlayerAlignment.PA_CHAOS ? s_attacker : CGameUtility.GetPlayerAlignmentColor(alignment);
    }

    public void SetAlignment(EPlayerAlignment alignment)
    {
        if (Data is { } data)
        {
            // Stored before the labels are coloured, because GetDefaultColor reads the alignment
            // from Data.
            data.m_byAlignment = (byte)alignment;
        }
        SetLabelColor();
        GetPet?.SetLabelColor();
    }
}

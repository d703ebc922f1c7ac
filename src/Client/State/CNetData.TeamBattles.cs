using R3;

namespace Tiv;

/// <summary>The two wars in which guilds fight as teams on a map: for a domain and for a castle.</summary>
internal sealed partial class CNetData
{
    /// <summary>Null if no war is announced.</summary>
    public ReactiveProperty<CDomainJoinInfo?> m_domainJoinInfo { get; } = new();
    public ReactiveProperty<CSiegeWarJoinInfo?> m_SiegeWarJoinInfo { get; } = new();

    public CDomainManager DomainManager { get; }
    public CSiegeWarManager SiegeWarManager { get; }

    public TeamBattleBoard m_cDomainBoardProperty { get; } =
        new(static () =>
            (CGameTable.GuildWar.DomainRegenTime, CGameTable.GuildWar.DomainRegenAddTime, CGameTable.GuildWar.DomainRegenMaxTime));
    public TeamBattleBoard m_cSiegeWarBoardProperty { get; } =
        new(static () =>
            (CGameTable.GuildWar.Siege_Regen_Time, CGameTable.GuildWar.Siege_Regen_Add_Time, CGameTable.GuildWar.Siege_Regen_Max_Time));

    public TeamBattleResult domainWarBattleResult { get; } = new();
    public TeamBattleResult siegeWarBattleResult { get; } = new();

    /// <summary>All participants, the best first.</summary>
    public List<DomainWarContributeInfo> domainWarContributeInfoList { get; } = [];
    public List<SiegeWarContributeInfo> siegeWarContributeInfoList { get; } = [];

    /// <summary>The target that the guild's leader has set for all members; 0 if none.</summary>
    [Lasts(Life.Map)] public uint GuildTargetUID { get; set; }

    public CNetData()
    {
        DomainManager = new CDomainManager(m_domainJoinInfo);
        SiegeWarManager = new CSiegeWarManager(m_SiegeWarJoinInfo);
    }

    /// <summary>When and where a war for a domain takes place.</summary>
    public sealed partial class CDomainJoinInfo
    {
        [Sent] public long m_tDomainStartTime;
        [Sent] public int m_nDomainWaitTime;
        [Sent] public int m_nDomainPlayTime;
        [Sent] public readonly List<int> m_nMapIndex = [];

        /// <summary>True if the player may enter although the entry has closed.</summary>
        public bool m_bDomainMapDelayJoin { get; set; }

        public long EnterableTime => m_tDomainStartTime + m_nDomainWaitTime;
        public long EnterDelayTime => EnterableTime + TeamBattle.EntryTime;
        public long StartToNowTime => EnterableTime + m_nDomainPlayTime;
    }

    /// <summary>When a war for a castle takes place.</summary>
    public sealed partial class CSiegeWarJoinInfo
    {
        [Sent] public long Unused;
        [Sent] public long m_nSiegeWarStartTime;
        [Sent] public long m_nSiegeWarEndTime;

        /// <summary>The server time of this message.</summary>
        [Sent] public long Told;

        // When the castle falls, attackers and defenders change and a new period begins.
        public long m_lSiegeWarfareChangeStartTime;
        public long m_lSiegeWarfareChangeEndTime;

        /// <summary>True if the player may enter although the entry has closed.</summary>
        public bool m_bSiegeWarMapDelayJoin { get; set; }
    }

    /// <summary>The progress of the war, and whether the player takes part.</summary>
    public abstract class TeamBattle
    {
        /// <summary>In seconds. How long players can enter.</summary>
        public const int EntryTime = 300;

        /// <summary>The map that the player can enter; 0 if none.</summary>
        public uint m_nMapindex { get; set; }

        public bool m_bMapIn => m_nMapindex != 0 && m_nMapindex == CNetHandler.s_Instance.MapID;

        /// <summary>The present state, calculated from the time.</summary>
        public ETeamBattleState ETeamBattleState => m_nMapindex == 0 ? ETeamBattleState.E_TEAM_BATTLE_NONE : Now();

        /// <summary>True until the war ends, also for late arrivals.</summary>
        public bool IsStillOn => End > GameTimer.GetServerTime();

        protected abstract long End { get; }

        public virtual void Clear() => m_nMapindex = 0;

        protected abstract ETeamBattleState Now();

        protected static ETeamBattleState Phase(bool waits, long doorsClose, long end, bool late) =>
            waits ? ETeamBattleState.E_TEAM_BATTLE_WAIT
            : GameTimer.GetEndRemainTime(doorsClose) < 0 && !late ? ETeamBattleState.E_TEAM_BATTLE_DELAY
            : GameTimer.GetEndRemainTime(end) switch
            {
                > 0 => ETeamBattleState.E_TEAM_BATTLE_PLAY,
                < 0 => ETeamBattleState.E_TEAM_BATTLE_END,
                0 => ETeamBattleState.E_TEAM_BATTLE_NONE,
            };
    }

    public sealed class CDomainManager(ReactiveProperty<CDomainJoinInfo?> plan) : TeamBattle
    {
        protected override long End => plan.Value?.StartToNowTime ?? 0;

        protected override ETeamBattleState Now() => plan.Value is { } war
            ? Phase(GameTimer.GetEndRemainTime(war.EnterableTime) >= 0, war.EnterDelayTime, war.StartToNowTime, war.m_bDomainMapDelayJoin)
            : ETeamBattleState.E_TEAM_BATTLE_NONE;
    }

    public sealed class CSiegeWarManager(ReactiveProperty<CSiegeWarJoinInfo?> plan) : TeamBattle
    {
        /// <summary>Since when the present defenders have held the castle.</summary>
        public long m_lSiegeChangeAtkDefStartTime { get; set; }

        /// <summary>True if teams have changed and the player is to return to the war.</summary>
        public bool m_bSiegeWarReJoin { get; set; }

        /// <summary>Players with a crown: 1 is the lord of the castle, other values are lords of domains.</summary>
        public Dictionary<uint, int> m_dicGuildMaster { get; } = [];

        public long EnterDelayTime => m_lSiegeChangeAtkDefStartTime + EntryTime;
        protected override long End => plan.Value?.m_nSiegeWarEndTime ?? 0;

        public override void Clear()
        {
            base.Clear();
            m_dicGuildMaster.Clear();
        }

        protected override ETeamBattleState Now() => plan.Value is { } war
            ? Phase(GameTimer.GetEndRemainTime(war.m_nSiegeWarStartTime) > 0,
                EnterDelayTime, war.m_nSiegeWarEndTime, war.m_bSiegeWarMapDelayJoin)
            : ETeamBattleState.E_TEAM_BATTLE_NONE;
    }

    /// <summary>The player's numbers in a war, and the time until they can revive.</summary>
    public sealed class TeamBattleBoard(Func<(int First, int More, int Most)> revival)
    {
        private (int First, int More, int Most) _revival;

        public int m_nKillCount { get; private set; }
        public int m_nAssistCount { get; private set; }
        public int m_nDeathCount { get; private set; }
        public int m_nInteractionCount { get; private set; }
        public int m_nImediateRevivalCount { get; set; }

        public void Set(int kills, int assists, int deaths) => (m_nKillCount, m_nAssistCount, m_nDeathCount) = (kills, assists, deaths);

        public void Set(int kills, int assists, int deaths, int interactions, int paidRevivals)
        {
            Set(kills, assists, deaths);
            (m_nInteractionCount, m_nImediateRevivalCount) = (interactions, paidRevivals);
        }

        /// <param name="paidRevivals">The revivals already paid for in the same war, as their number is limited.</param>
        public void Reset(int paidRevivals = 0)
        {
            Set(0, 0, 0);
            m_nImediateRevivalCount = paidRevivals;
            _revival = revival();
        }

        /// <summary>Seconds until the player can revive; more after each fall.</summary>
        public int DeathTotalTime() => (int)Math.Min(_revival.First + (long)m_nDeathCount * _revival.More, _revival.Most);
    }

    public sealed class TeamBattleResult
    {
        public uint MapIndex { get; private set; }
        public int nTeam { get; private set; }

        /// <summary>0 if nobody has won.</summary>
        public int nWinerTeam { get; private set; }

        /// <summary>The winning guild's name, from the message just before.</summary>
        public string WinnerName { get; set; } = "";
        public bool IsDraw { get; private set; }
        public ulong lThisWeekWinRewardGold { get; private set; }

        // Where the player is sent after looking at the result.
        public uint m_nMoveForceMapIndex { get; set; }
        public int m_nMoveForcePortalIndex { get; set; }

        public void Set(uint map, int team, int winner, ulong gold, bool draw = false) =>
            (MapIndex, nTeam, nWinerTeam, lThisWeekWinRewardGold, IsDraw) = (map, team, winner, gold, draw && winner == 0);

        public void Clear()
        {
            Set(MapIndex, 0, 0, 0);
            (m_nMoveForceMapIndex, m_nMoveForcePortalIndex) = (0, 0);
        }
    }

    /// <summary>A player's achievements in the war.</summary>
    public abstract class TeamBattleRow : CBaseScrollItem
    {
        public string m_strPlayerName = "";
        public int m_nKillCount;
        public int m_nKillScore;
        public int m_nAssistCount;
        public int m_nAssistScore;
        public int m_nInteractionCount;
        public int m_nInteractionScore;
        public uint m_nDamageSum;
        public uint m_nDamageScore;
        public uint m_nDefenceSum;
        public uint m_nDefenceScore;
        public uint m_nTotalScore;
        public uint nImediateReviveCount;

        public abstract uint PlayerID { get; }

        /// <summary>Set by the list that shows it.</summary>
        public int m_nRank { get; set; }

        public static int BestFirst(TeamBattleRow a, TeamBattleRow b) =>
            (b.m_nTotalScore, b.m_nDamageSum, b.m_nDefenceSum, b.m_nInteractionCount)
                .CompareTo((a.m_nTotalScore, a.m_nDamageSum, a.m_nDefenceSum, a.m_nInteractionCount));

        protected void Deeds(Wire wire)
        {
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nKillScore);
            wire.Field(ref m_nAssistCount);
            wire.Field(ref m_nAssistScore);
            wire.Field(ref m_nInteractionCount);
            wire.Field(ref m_nInteractionScore);
        }

        protected void Damage(Wire wire)
        {
            wire.Field(ref m_nDamageSum);
            wire.Field(ref m_nDamageScore);
            wire.Field(ref m_nDefenceSum);
            wire.Field(ref m_nDefenceScore);
        }
    }

    public sealed class DomainWarContributeInfo : TeamBattleRow, IWireRecord
    {
        public uint m_nPlayerOID;
        public int m_nDieCount;

        public override uint PlayerID => m_nPlayerOID;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerOID);
            Deeds(wire);
            Damage(wire);
            wire.Field(ref m_nDieCount);
            wire.Field(ref m_nTotalScore);
            wire.Field(ref nImediateReviveCount);
        }
    }

    public sealed class SiegeWarContributeInfo : TeamBattleRow, IWireRecord
    {
        public int m_nAccountUID;
        public int m_nPlayerUID;
        public int m_nTeam;
        public int m_nGuildUID;
        public int m_nDeadCount;
        public int m_nTotalDeadCount;

        public override uint PlayerID => (uint)m_nPlayerUID;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nAccountUID);
            wire.Field(ref m_nPlayerUID);
            wire.Field(ref m_nTeam);
            wire.Field(ref m_nGuildUID);
            Deeds(wire);
            wire.Field(ref m_nDeadCount);
            wire.Field(ref m_nTotalDeadCount);
            Damage(wire);
            wire.Field(ref m_nTotalScore);
            wire.Field(ref nImediateReviveCount);
        }
    }
}

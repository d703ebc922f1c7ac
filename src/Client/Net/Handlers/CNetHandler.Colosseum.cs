/*
 * Keeps two kinds of fight up to date from the server's messages: the colosseum in m_colosseumInfo
 * and ColosseumEnd, and the cross-world one in SColosseumData. Handlers write their values to
 * NetData first and raise the signal afterwards, so listeners can read the new state from there.
 * Three messages can end the cross-world fight (the end state, too many deaths and the end
 * notice); they meet in EndStruggle, which sends the player to town. Wave notices store nothing
 * and are passed straight on.
 */
using static Tiv.ESColosseumState;

namespace Tiv;

/// <summary>Both colosseums, and the waves of monsters in dungeons.</summary>
internal sealed partial class CNetHandler
{
    private const float NoticeTime = 2;

    /// <summary>Raised when the colosseum opens or closes, or when its ranking has arrived.</summary>
    public Signal ColosseumChanged { get; } = new();
    public Signal<ColosseumResult> ColosseumEnded { get; } = new();

    /// <summary>Raised when the cross-world colosseum's state or numbers have changed.</summary>
    public Signal StruggleChanged { get; } = new();

    /// <summary>Raised when the fight is over for the player, who is still on the map.</summary>
    public Signal StruggleEnded { get; } = new();
    public Signal<(int Wave, int Of)> WaveStarted { get; } = new();

    public readonly record struct ColosseumResult(uint Map, int Score, int Rank, bool MapCloses);

    public void cs_colosseum_rank_get_req() => Ask(CS_COLOSSEUM_RANK_GET_REQ());
    public void cs_struggle_colosseo_member_count_req() => Ask(CS_STRUGGLE_COLOSSEO_MEMBER_COUNT_REQ());

    /// <summary>Goes directly to the colosseum's map, which costs nothing.</summary>
    public void EnterStruggle()
    {
        // Uses the map index that the state and member-count handlers store, so the player goes
        // wherever the latest of them pointed.
        uint map = (uint)NetData.SColosseumData.m_mapIndex;
        EnterZone(Travel.Wish, map, (int)CGameTable.MapData.GetValue(map).Base_Potal_ID);
    }

    [Answer(Protocol.SC_WAVE_START_NOTI)]
    private void sc_wave_start_noti(uint group, int count, int wave)
    {
        // The text is optional: a group that is missing from the table or has an empty description
        // shows nothing, but the wave is raised all the same.
        if (CGameTable.SummonGroupData.TryGet(group, out var row) && row.Summon_Discription is { Length: > 0 } text)
        {
            CNotice.ShowMissionInfo(text, NoticeTime);
        }
        // The message carries the total before the wave, while the signal has the wave first.
        WaveStarted.Raise((wave, count));
    }

    [Answer(Protocol.SC_COLOSSEUM_OPEN_NOTI)]
    private void sc_colosseum_open_noti(CNetData.CColosseumUseInfo colosseumInfo)
    {
        NetData.m_colosseumInfo = colosseumInfo;
        ColosseumChanged.Raise();
    }

    [Answer(Protocol.SC_COLOSSEUM_CLOSE_NOTI)]
    private void sc_colosseum_close_noti()
    {
        NetData.m_colosseumInfo = null;
        bool fights = NetData.ColosseumEnd != 0; // and the server repeats this, for example after a lost connection
        // The end time is set only while it is still 0, so a repeated message can't prolong the
        // fight. With a server time of 1000 and a play time of 300 the end is 1300; a repeat at
        // 1100 finds 1300 and leaves it. Players on other maps get no end time.
        if (!fights && CMapManager.On(EMapType.MT_COLOSSEUM_DUNGEON) && CGameTable.MapDataDungeon.IsKey(MapID))
        {
            // the fight has begun for players inside
            NetData.ColosseumEnd = GameTimer.GetServerTime() + CGameTable.MapDataDungeon.GetValue(MapID).Dungeon_PlayTime;
        }
        ColosseumChanged.Raise();
    }

    [Answer(Protocol.SC_COLOSSEUM_RANK_GET_ACK)]
    private void sc_colosseum_rank_get_ack(CNetData.CColosseumRank mine, List<CNetData.CColosseumRank> all)
    {
        NetData.SetColosseumRanks(mine, all);
        ColosseumChanged.Raise();
    }

    [Answer(Protocol.SC_COLOSSEUM_RESULT_NOTI)]
    private void sc_colosseum_result_noti(uint map, int score, int rank, bool mapCloses)
    {
        var result = new ColosseumResult(map, score, rank, mapCloses);
        NetData.m_ColosseumResult = true;
        ColosseumEnded.Raise(result);
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_STATE_NOTI)]
    private void sc_struggle_colosseo_state_noti(int mapIndex, ESColosseumState state, long time)
    {
        CNetData.CSColosseumData struggle = NetData.SColosseumData;
        struggle.m_mapIndex = mapIndex;
        struggle.m_eState = state;
        struggle.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        // Runs after the new state is stored and before the signal, so that listeners don't see
        // the numbers from before this call.
        if (struggle.m_eState == SCOLOSSEO_ENTER)
        {
            struggle.InitSColosseumInfo();
        }
        StruggleChanged.Raise();
        if (struggle.IsBattleMode())
        {
            CNotice.ShowMissionInfo(CLocalization.GetValue("Text_Fight_Colosseo_Broadcasting_Subject"), NoticeTime);
        }
        else if (struggle.m_eState == SCOLOSSEO_END)
        {
            EndStruggle();
        }
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_MEMBER_COUNT_ACK)]
    private void sc_struggle_colosseo_member_count_ack(int map, int memberCount)
    {
        NetData.SColosseumData.m_mapIndex = map;
        NetData.SColosseumData.MemberCount = memberCount;
        StruggleChanged.Raise();
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_KILL_DEATH_COUNT_NOTI)]
    private void sc_struggle_colosseo_kill_death_count_noti(int kills, int deaths)
    {
        (NetData.SColosseumData.KillCount, NetData.SColosseumData.DeathCount) = (kills, deaths);
        StruggleChanged.Raise();
        // The limit itself is still allowed: with a maximum of 3, the third death changes nothing
        // and the fourth ends the fight.
        if (NetData.SColosseumData.DeathCount > CGameTable.GameConfig.Fight_Colosseo_Revive_Max)
        {
            EndStruggle();
        }
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_REVIVE_COUNT_NOTI)]
    private void sc_struggle_colosseo_revive_count_noti(int reviveCount)
    {
        NetData.SColosseumData.ReviveCount = reviveCount;
        StruggleChanged.Raise();
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_KILL_DEATH_REVIVE_COUNT_NOTI)]
    private void sc_struggle_colosseo_kill_death_revive_count_noti(int kills, int deaths, int revivals)
    {
        CNetData.CSColosseumData struggle = NetData.SColosseumData;
        struggle.KillCount = kills;
        struggle.DeathCount = deaths;
        struggle.ReviveCount = revivals;
        StruggleChanged.Raise();
    }

    [Answer(Protocol.SC_STRUGGLE_COLOSSEO_END_NOTI)]
    private void sc_struggle_colosseo_end_noti(int kills, int deaths, int score)
    {
        CNetData.CSColosseumData struggle = NetData.SColosseumData;
        struggle.KillCount = kills;
        struggle.DeathCount = deaths;
        struggle.Score = score;
        StruggleChanged.Raise();
        EndStruggle();
    }

    /// <summary>The fight has ended. Players who have left already aren't told.</summary>
    private void EndStruggle()
    {
        // One fight can lead here more than once, for example by too many deaths and then by the
        // end notice. The check is made on each call, so a player who has left in between isn't
        // sent to town again.
        if (NetData.SColosseumData.m_bMapIn)
        {
            NetData.m_ColosseumResult = true;
            StruggleEnded.Raise();
            GoTown(BASE_MAP, CGameTable.MonarchWar.MonarchEndPortal_ID);
        }
    }
}

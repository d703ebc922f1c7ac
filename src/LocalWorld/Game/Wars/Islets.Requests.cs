using static Tiv.CNetData;
using static Tiv.EOccupyWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What players ask about the islets, and what they are told and given.</summary>
internal sealed partial class Islets
{
    private void TellState(Hero hero)
    {
        var msg = new CNetMsg(Protocol.SC_OCCUPY_WAR_STATE_NOTI);
        msg.Add((int)_state);
        msg.Add(_since);
        msg.Add(Maps.Length);
        foreach (uint islet in Maps)
        {
            new stOccupyWarCaptureInfo { m_nMapIndex = (int)islet, bCapture = _state == STATE_WAR_END && Scores.Situation(islet).m_nWinWorldID == OurWorld }.Add(msg);
        }
        hero.Send(msg);
    }

    private void TellScore(Hero hero, uint islet)
    {
        var msg = new CNetMsg(Protocol.SC_OCCUPY_WAR_TEAM_SCORE_ACK);
        bool known = Maps.Contains(islet);
        msg.Add((int)(known ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
        if (known)
        {
            msg.Add(islet);
            Array.ForEach(Scores.Situation(islet).m_OccupyTeam, side => side.Add(msg));
        }
        hero.Send(msg);
    }

    /// <summary>The things of the grade, of the islets that were taken, and of the places there. They come by post, also to those who are away by now.</summary>
    private void Reward()
    {
        foreach (stOccupyWarReqInfo who in _signed.Where(who => World.Accounts.Accounts.Exists(account => account.Uid == (uint)who.m_nAccountID)))
        {
            stOccupyWarTotalResult total = Scores.Total(who.m_nAccountID);
            if (total.m_nGlobalGrade == 0)
            {
                continue;
            }
            List<CGameTable.SDungeonReward_DataItem> things = [.. OccupyWarHelper.GetRewards(Data.Wars.IsletGrades.Find(row => row.Reward_Grade == total.m_nGlobalGrade), total, OurWorld)];
            foreach (stOccupyWarResult map in total.m_WarResult.Where(static map => map.m_nRankScore > 0))
            {
                int group = Data.Wars.IsletDoors[(uint)map.m_nMapIndex].RankingReward_GroupID;
                CGameTable.SOccupyRankingReward place = Data.Wars.IsletPlaces.Find(row => row.RankingReward_GroupID == group && map.m_nRank >= row.Ranking_Min && map.m_nRank <= row.Ranking_Max);
                things.Add(OccupyWarHelper.Reward(place.RankingReward_Type, place.RankingReward_ID, place.RankingReward_Count));
                if (map.m_nWinWorldID == OurWorld)
                {
                    things.Add(OccupyWarHelper.Reward(place.WinningBonus_Type, place.WinningBonus_ID, place.WinningBonus_Count));
                }
            }
            foreach (IGrouping<uint, CGameTable.SDungeonReward_DataItem> same in things.Where(static thing => thing is { rewardType: ERewardType.ITEM, itemId: not 0, count: > 0 })
                .GroupBy(static thing => thing.itemId))
            {
                World.Get<PostRequests>().Send((uint)who.m_nPlayerID, Letter.Present("post_islets", EPostAttachType.PAT_ITEM, same.Key, same.Sum(static thing => thing.count)));
            }
        }
    }

    private stOccupyWarReqInfo? SignedBy(Hero hero) => _signed.Find(who => (uint)who.m_nAccountID == hero.Account.Uid);

    [Request(Protocol.CS_OCCUPY_WAR_MY_REQ_INFO_REQ)]
    private void TellSigned(Hero hero, CNetMsg msg) => Answer(hero, Protocol.SC_OCCUPY_WAR_MY_REQ_INFO_ACK, SignedBy(hero) ?? new stOccupyWarReqInfo());

    [Request(Protocol.CS_OCCUPY_WAR_REQ_REQ)]
    private void Sign(Hero hero, CNetMsg msg)
    {
        Protocol.ErrorCode result = _state != STATE_WAR_REQUEST ? ERR_NO_OCCUPY_WAR_REQUEST_TIME
            : SignedBy(hero) != null ? ERR_OCCUPY_WAR_REQUEST_STATE
            : hero.Level < Rules.LimiteLv ? ERR_NO_LEVEL : ERR_SUCCESS;
        var answer = new CNetMsg(Protocol.SC_OCCUPY_WAR_REQ_ACK);
        answer.Add((int)result);
        if (result == ERR_SUCCESS)
        {
            var who = new stOccupyWarReqInfo
            {
                m_nWorldID = OurWorld, m_nAccountID = (int)hero.Account.Uid, m_nPlayerID = (int)hero.Id, m_nPlayerClass = hero.Character.Class,
                m_chPlayerName = hero.Character.Name, m_nRealPower = hero.Ability.m_nRealPower,
            };
            _signed.Add(who);
            who.Add(answer);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_REQ_CANCEL_REQ)]
    private void Cancel(Hero hero, CNetMsg msg)
    {
        Answer(hero, Protocol.SC_OCCUPY_WAR_REQ_CANCEL_ACK,
            _state != STATE_WAR_REQUEST ? ERR_NO_OCCUPY_WAR_REQUEST_TIME
                : SignedBy(hero) is { } who && _signed.Remove(who) ? ERR_SUCCESS : ERR_NO_OCCUPY_WAR_MEMBER);
    }

    [Request(Protocol.CS_OCCUPY_WAR_MEMBER_LIST_REQ)]
    private void ListSigned(Hero hero, CNetMsg msg) => AnswerPages(hero, Protocol.SC_OCCUPY_WAR_MEMBER_LIST_ACK, _signed);

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_INFO_REQ)]
    private void TellSituation(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_OCCUPY_WAR_SITUATION_INFO_ACK);
        Put(answer, Maps.Select(Scores.Situation));
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_MEMBER_RANK_REQ)]
    private void RankFighters(Hero hero, CNetMsg msg)
    {
        uint islet = msg.GetUint();
        bool known = Maps.Contains(islet);
        AnswerPages(hero, Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK, known ? Scores.Ranking(islet, OurWorld) : [], 0, (int)(known ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_WORLD_RANK_REQ)]
    private void RankWorlds(Hero hero, CNetMsg msg)
    {
        uint islet = msg.GetUint();
        var answer = new CNetMsg(Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK);
        bool known = Maps.Contains(islet);
        answer.Add((int)(known ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
        if (known)
        {
            Put(answer, Scores.Situation(islet).m_OccupyTeam);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_REQ)]
    private void RankAll(Hero hero, CNetMsg msg) => AnswerPages(hero, Protocol.SC_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_ACK, Scores.Ranking());

    [Request(Protocol.CS_OCCUPY_WAR_NPC_WARP_INFO_REQ)]
    private void TellBoats(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_OCCUPY_WAR_NPC_WARP_INFO_ACK);
        answer.Add((int)(IsHere(hero.Zone) ? ERR_SUCCESS : ERR_NO_USE_OCCUPY_WAR_TIME));
        Put(answer, !IsHere(hero.Zone) ? [] : Maps.Select(islet => (Scores.Situation(islet), CountOurs(islet))), static (way, msg) =>
        {
            way.Item1.Add(msg);
            msg.Add(way.Item2);
        });
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_REQ)]
    private void TellDeeds(Hero hero, CNetMsg msg)
    {
        (int ended, int account) = (msg.GetInt(), msg.GetInt());
        stOccupyWarTotalResult total = Scores.Total(account);
        if (total.m_nPlayerID == 0 && _signed.Find(who => who.m_nAccountID == account) is { } idle) // never left the landing
        {
            (total.m_nPlayerID, total.m_chPlayerName, total.m_nPlayerClass) = (idle.m_nPlayerID, idle.m_chPlayerName, idle.m_nPlayerClass);
        }
        var answer = new CNetMsg(Protocol.SC_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_ACK);
        answer.Add(ended);
        answer.Add((int)(total.m_nPlayerID == 0 ? ERR_NO_OCCUPY_WAR_MEMBER : ERR_SUCCESS));
        answer.Add(0);
        total.Add(answer);
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_TEAM_SCORE_REQ)]
    private void TellScore(Hero hero, CNetMsg msg) => TellScore(hero, msg.GetUint());

    private static void Answer(Hero hero, int id, IWireRecord record)
    {
        var answer = new CNetMsg(id);
        record.Add(answer);
        hero.Send(answer);
    }

    private static void AnswerPages(Hero hero, int id, IReadOnlyCollection<IWireRecord> all, params int[] before)
    {
        const int EachPage = 20, Last = 1;
        IWireRecord[][] pages = all.Count == 0 ? [[]] : [.. all.Chunk(EachPage)];
        foreach (IWireRecord[] page in pages)
        {
            var answer = new CNetMsg(id);
            Array.ForEach(before, answer.Add);
            answer.Add(page == pages[^1] ? Last : 0);
            Put(answer, page);
            hero.Send(answer);
        }
    }

    private static void Put<T>(CNetMsg msg, IEnumerable<T> records) where T : IWireRecord => Put(msg, records, static (record, msg) => record.Add(msg));

    private static void Put<T>(CNetMsg msg, IEnumerable<T> entries, Action<T, CNetMsg> put)
    {
        T[] all = [.. entries];
        msg.Add(all.Length);
        Array.ForEach(all, entry => put(entry, msg));
    }
}

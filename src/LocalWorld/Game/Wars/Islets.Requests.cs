/*
 * Answers players' requests about the islet war and mails out its rewards. The handlers read the
 * phase, the sign-up list and the scores that the class shares with its war phases; among the
 * requests, only SignUp and Cancel change the list, and only while the sign-up is open. An islet
 * number from a client is checked against Maps before the scores are asked for it. Lists of
 * players go out in pages through AnswerPages. Reward isn't a request: End calls it while the
 * sign-up list is still filled.
 */
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Requests about the war for the islets, its news and its rewards.</summary>
internal sealed partial class Islets
{
    /// <summary>
    /// Greet calls this for one player, Turn for all heroes at a change of phase. An islet can
    /// count as captured only after the war, so until then the flags are false even where our world
    /// leads. Before the first war, reading Scores here creates the invented results.
    /// </summary>
    private void TellState(Hero hero)
    {
        hero.Send(Answers.SC_OCCUPY_WAR_STATE_NOTI((int)_state, _since, [.. Maps.Select(islet => new stOccupyWarCaptureInfo
        {
            m_nMapIndex = (int)islet,
            bCapture = _state == STATE_WAR_END && Scores.Situation(islet).m_nWinWorldID == OurWorld,
        })]));
    }

    /// <summary>
    /// Tick also calls this without a request, to keep players on an islet up to date during the
    /// fight.
    /// </summary>
    [Request(Protocol.CS_OCCUPY_WAR_TEAM_SCORE_REQ)]
    private void TellScore(Hero hero, uint islet)
    {
        hero.Send(Maps.Contains(islet)
            ? Answers.SC_OCCUPY_WAR_TEAM_SCORE_ACK(0, islet, Scores.Situation(islet).m_OccupyTeam)
            : Answers.SC_OCCUPY_WAR_TEAM_SCORE_ACK(ERR_WRONG_PARAMETER));
    }

    /// <summary>
    /// Sends the rewards by mail, also to absent players. They depend on the player's grade, the islets that their world has won,
    /// and the places there.
    /// </summary>
    private void Reward()
    {
        // The list also holds fighters of our side who are controlled by the world. Their account
        // number is only their fighter number, so entries without an existing account are left
        // out.
        foreach (stOccupyWarReqInfo who in _signed
            .Where(who => World.Accounts.Accounts.Exists(account => account.Uid == (uint)who.m_nAccountID)))
        {
            stOccupyWarTotalResult total = Scores.Total(who.m_nAccountID);
            // A player without a grade gets no mail at all, not even for a place on a single
            // islet.
            if (total.m_nGlobalGrade == 0)
            {
                continue;
            }
            CGameTable.SOccupyGradeReward grade = Data.Wars.IsletGrades.Find(row => row.Reward_Grade == total.m_nGlobalGrade);
            List<CGameTable.SDungeonReward_DataItem> things = [.. IsletRewards.GetRewards(grade, total, OurWorld)];
            foreach (stOccupyWarResult map in total.m_WarResult.Where(static map => map.m_nRankScore > 0))
            {
                int group = Data.Wars.IsletDoors[(uint)map.m_nMapIndex].RankingReward_GroupID;
                // Both limits are inclusive: with rows for places 1 to 1 and 2 to 5, place 5 takes
                // the second row.
                CGameTable.SOccupyRankingReward place = Data.Wars.IsletPlaces.Find(row =>
                    row.RankingReward_GroupID == group && map.m_nRank >= row.Ranking_Min && map.m_nRank <= row.Ranking_Max);
                things.Add(IsletRewards.Reward(place.RankingReward_Type, place.RankingReward_ID, place.RankingReward_Count));
                // The bonus is added to the reward for the place and doesn't replace it.
                if (map.m_nWinWorldID == OurWorld)
                {
                    things.Add(IsletRewards.Reward(place.WinningBonus_Type, place.WinningBonus_ID, place.WinningBonus_Count));
                }
            }
            // Equal items are added up, so 3 pieces from one islet and 2 from another arrive as
            // one letter with 5. Rewards of other types, and those without an item or a count, are
            // dropped.
            foreach (IGrouping<uint, CGameTable.SDungeonReward_DataItem> same in things
                .Where(static thing => thing is { rewardType: ERewardType.ITEM, itemId: not 0, count: > 0 })
                .GroupBy(static thing => thing.itemId))
            {
                World.Get<PostRequests>().Send((uint)who.m_nPlayerID,
                    Letter.Present("post_islets", EPostAttachType.PAT_ITEM, same.Key, same.Sum(static thing => thing.count)));
            }
        }
    }

    /// <summary>
    /// Compares accounts, so a second character of the same account finds the same entry. Who and
    /// MayEnter compare the player number instead.
    /// </summary>
    private stOccupyWarReqInfo? SignedBy(Hero hero) => _signed.Find(who => (uint)who.m_nAccountID == hero.Account.Uid);

    [Request(Protocol.CS_OCCUPY_WAR_MY_REQ_INFO_REQ)]
    private void TellSigned(Hero hero) => hero.Send(Answers.SC_OCCUPY_WAR_MY_REQ_INFO_ACK(SignedBy(hero) ?? new stOccupyWarReqInfo()));

    [Request(Protocol.CS_OCCUPY_WAR_REQ_REQ)]
    private void SignUp(Hero hero)
    {
        // The first failing check decides the answer: phase, then an existing entry, then level. A
        // player who is too weak and also too late is told about the time.
        Protocol.ErrorCode result = _state != STATE_WAR_REQUEST ? ERR_NO_OCCUPY_WAR_REQUEST_TIME
            : SignedBy(hero) != null ? ERR_OCCUPY_WAR_REQUEST_STATE
            : hero.Level < Rules.LimiteLv ? ERR_NO_LEVEL : ERR_SUCCESS;
        CNetMsg answer = Answers.SC_OCCUPY_WAR_REQ_ACK(result);
        if (result == ERR_SUCCESS)
        {
            // A copy of the player's data at this moment. Later changes of class, name or power
            // don't reach the list.
            var who = new stOccupyWarReqInfo
            {
                m_nWorldID = OurWorld, m_nAccountID = (int)hero.Account.Uid,
                m_nPlayerID = (int)hero.Id, m_nPlayerClass = hero.Character.Class,
                m_chPlayerName = hero.Character.Name, m_nRealPower = hero.Ability.m_nRealPower,
            };
            _signed.Add(who);
            answer = Answers.SC_OCCUPY_WAR_REQ_ACK(result, who);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_OCCUPY_WAR_REQ_CANCEL_REQ)]
    private void Cancel(Hero hero)
    {
        // Remove runs only if the phase allows it and an entry exists. Once the sign-up closes,
        // the list stays fixed until Begin clears it.
        hero.Send(Answers.SC_OCCUPY_WAR_REQ_CANCEL_ACK(_state != STATE_WAR_REQUEST ? ERR_NO_OCCUPY_WAR_REQUEST_TIME
                : SignedBy(hero) is { } who && _signed.Remove(who) ? ERR_SUCCESS : ERR_NO_OCCUPY_WAR_MEMBER));
    }

    [Request(Protocol.CS_OCCUPY_WAR_MEMBER_LIST_REQ)]
    private void ListSigned(Hero hero) => AnswerPages(hero, _signed, Answers.SC_OCCUPY_WAR_MEMBER_LIST_ACK);

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_INFO_REQ)]
    private void TellSituation(Hero hero)
    {
        hero.Send(Answers.SC_OCCUPY_WAR_SITUATION_INFO_ACK([.. Maps.Select(Scores.Situation)]));
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_MEMBER_RANK_REQ)]
    private void RankFighters(Hero hero, uint islet)
    {
        // An unknown islet still goes through AnswerPages with an empty list, so the client gets
        // one last page that carries the error.
        bool known = Maps.Contains(islet);
        AnswerPages(hero, known ? Scores.Ranking(islet, OurWorld) : [], (page, part) =>
            Answers.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK(0, known ? ERR_SUCCESS : ERR_WRONG_PARAMETER, page, part));
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_WORLD_RANK_REQ)]
    private void RankWorlds(Hero hero, uint islet)
    {
        hero.Send(Maps.Contains(islet)
            ? Answers.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK(0, [.. Scores.Situation(islet).m_OccupyTeam])
            : Answers.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK(ERR_WRONG_PARAMETER));
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_REQ)]
    private void RankAll(Hero hero) => AnswerPages(hero, Scores.Ranking(), Answers.SC_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_ACK);

    [Request(Protocol.CS_OCCUPY_WAR_NPC_WARP_INFO_REQ)]
    private void TellBoats(Hero hero)
    {
        // Boats are shown only to players on the landing or an islet; others get an error and an
        // empty list. The member count includes fighters of our side who are controlled by the
        // world.
        bool here = IsHere(hero.Zone);
        stOccupyWarNPCWarpInfo Record(uint islet) => new() { m_WarData = Scores.Situation(islet), nMyTeamMemberCnt = CountOurs(islet) };
        hero.Send(Answers.SC_OCCUPY_WAR_NPC_WARP_INFO_ACK(here ? ERR_SUCCESS : ERR_NO_USE_OCCUPY_WAR_TIME,
            here ? [.. Maps.Select(Record)] : []));
    }

    [Request(Protocol.CS_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_REQ)]
    private void TellDeeds(Hero hero, int ended, int account)
    {
        stOccupyWarTotalResult total = Scores.Total(account);
        // for players who signed up but never left the landing
        if (total.m_nPlayerID == 0 && _signed.Find(who => who.m_nAccountID == account) is { } idle)
        {
            // Fills in who the player is from the sign-up entry. The number must be set before the
            // answer is made, since a number of 0 there means that the account took no part.
            total.m_nPlayerID = idle.m_nPlayerID;
            total.m_chPlayerName = idle.m_chPlayerName;
            total.m_nPlayerClass = idle.m_nPlayerClass;
        }
        hero.Send(Answers.SC_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_ACK(ended,
            total.m_nPlayerID == 0 ? ERR_NO_OCCUPY_WAR_MEMBER : ERR_SUCCESS, 0, total));
    }

    private static void AnswerPages<T>(Hero hero, IReadOnlyCollection<T> all, Func<int, List<T>, CNetMsg> say)
    {
        const int EachPage = 20, Last = 1;
        // An empty list becomes one empty page, because without any page the client would get no
        // answer.
        T[][] pages = all.Count == 0 ? [[]] : [.. all.Chunk(EachPage)];
        // Pages are compared by reference, so only the final array gets the mark. 45 entries go
        // out as 20, 20 and 5 with the marks 0, 0 and 1.
        Array.ForEach(pages, page => hero.Send(say(page == pages[^1] ? Last : 0, [.. page])));
    }
}

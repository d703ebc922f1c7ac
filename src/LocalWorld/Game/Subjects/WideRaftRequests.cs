/*
 * Keeps the score of a free-for-all on one map, from the state that Turn sets to the rewards that
 * End gives. Fell counts pushes and falls in _deeds while the state is SCOLOSSEO_START, and Tell
 * sends the new counts. A player's fight ends through End, either from Fell after too many falls
 * or from Turn with SCOLOSSEO_RESULT. The records outlast the fight until Turn next changes to
 * SCOLOSSEO_ENTER, so that state has to come before a new fight.
 */
using static Tiv.ESColosseumState;

namespace Tiv.LocalWorld.Game;

/// <summary>The Raft's open fight, in which everybody fights everybody. It needs many players, so it only opens for tests.</summary>
internal sealed partial class WideRaftRequests(World world) : Requests(world)
{
    private readonly Dictionary<uint, Deeds> _deeds = [];
    private ESColosseumState _state;

    private sealed class Deeds
    {
        public int Pushed, Fallen;
        public bool IsOver;
    }

    public bool IsFought => _state == SCOLOSSEO_START;
    private CGameTable.CGameConfig Rules => World.Data!.Config;

    /// <summary>Changes the state of the fight, and tells a player.</summary>
    public void Turn(Hero hero, ESColosseumState state)
    {
        // Repeating SCOLOSSEO_ENTER keeps the records; only a change to it clears them.
        if (_state != state && state == SCOLOSSEO_ENTER)
        {
            _deeds.Clear();
        }
        _state = state;
        if (state == SCOLOSSEO_RESULT)
        {
            End(hero);
        }
        hero.Send(Answers.SC_STRUGGLE_COLOSSEO_STATE_NOTI((int)Rules.Fight_Colosseo_Content_Map, state, ServerClock.Now));
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && IsHere(hero))
        {
            Tell(hero);
        }
    }

    /// <summary>Ends the fight for players without lives left. They keep what they have earned.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        if (_state != SCOLOSSEO_START || target is not Hero fallen || !IsHere(fallen))
        {
            return;
        }
        // A fall that no other player caused counts for the fallen one alone.
        if (by is Hero winner && winner != fallen)
        {
            Of(winner).Pushed++;
            Tell(winner);
        }
        // With Fight_Colosseo_Revive_Max at 3, falls 1 to 3 leave 2, 1 and 0 lives, and the fourth
        // ends the fight.
        if (++Of(fallen).Fallen > Rules.Fight_Colosseo_Revive_Max)
        {
            End(fallen);
        }
        else
        {
            Tell(fallen);
        }
    }

    [Request(Protocol.CS_STRUGGLE_COLOSSEO_MEMBER_COUNT_REQ)]
    private void Count(Hero hero)
    {
        int there = _state == SCOLOSSEO_ENTER ? World.Get<Field>().Heroes.Count(IsHere) : 0;
        hero.Send(Answers.SC_STRUGGLE_COLOSSEO_MEMBER_COUNT_ACK((int)Rules.Fight_Colosseo_Content_Map, there));
    }

    private bool IsHere(Hero hero) => hero.Zone.Map.Id == Rules.Fight_Colosseo_Content_Map;

    private Deeds Of(Hero hero) => _deeds.TryGetValue(hero.Id, out Deeds? known) ? known : _deeds[hero.Id] = new Deeds();

    private void Tell(Hero hero)
    {
        Deeds deeds = Of(hero);
        int left = Rules.Fight_Colosseo_Revive_Max - deeds.Fallen;
        hero.Send(Answers.SC_STRUGGLE_COLOSSEO_KILL_DEATH_REVIVE_COUNT_NOTI(deeds.Pushed, deeds.Fallen, left));
    }

    /// <summary>Ends the fight for a player. The client shows the result and leaves.</summary>
    private void End(Hero hero)
    {
        // IsHere is tested first, because Of would create a record for a player who is elsewhere.
        // A player without any deeds still gets the clear and join rewards.
        if (!IsHere(hero) || Of(hero) is not { IsOver: false } deeds)
        {
            return;
        }
        // Set before anything is given, so that another fall or SCOLOSSEO_RESULT doesn't pay
        // twice.
        deeds.IsOver = true;
        int score = deeds.Pushed * Rules.Fight_Colosseo_KillPoint;
        CGameTable.SMapDataDungeon row = World.Data!.Dungeons[hero.Zone.Map.Id];
        DungeonRewards.Give(hero, (uint)row.Clear_reward_ID);
        DungeonRewards.Give(hero, (uint)row.Join_reward_ID);
        if (score > 0 && World.Data.DungeonRewards.TryGetValue(row.Score_reward_ID, out CGameTable.SDungeonReward byPoints))
        {
            // The cap applies to the multiplied count: with 6 pushes of 10 points, Reward_Add 20
            // and Reward_Max 5, a reward of 2 becomes min(2 * 3, 5) = 5.
            DungeonRewards.Give(hero, [.. byPoints.ListReward.Select(reward => reward with
            {
                count = Math.Min(reward.count * (score / Rules.Fight_Colosseo_KillPoint_Reward_Add),
                    Rules.Fight_Colosseo_KillPoint_Reward_Max),
            })]);
        }
        hero.Send(Answers.SC_STRUGGLE_COLOSSEO_END_NOTI(deeds.Pushed, deeds.Fallen, score));
    }
}

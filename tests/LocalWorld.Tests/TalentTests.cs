/*
 * Checks what changes a character's strength: talent points, books, effects and lamps, the odds of
 * a blow, and a change of trade. Tests with a player open a TestWorld, enter, and act either by
 * request or by writing to the Character directly; then they compare the answers and the values of
 * the Hero. A direct write skips what a request would do, so the hero may have to be refreshed
 * before its values are right.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Talents: pebbles, points and trees.</summary>
public sealed class TalentTests
{
    private const uint Pebble = Known.RiverPebble;
    private const int Socks = 2111, Boots = 2122, SecondWind = 2133;
    private const int Refused = (int)Protocol.ErrorCode.ERR_NOT_ENOUGH_CONDITION;

    [Fact]
    public void PointsAreSpentAllTogetherOrNotAtAll()
    {
        using var world = new TestWorld("walker");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        int health = player.Me.m_Ability.m_nMaxHP;
        // Refused because no points have been earned yet.
        Assert.Equal(Refused, Save((Socks, 1)));
        world.Answers.Run($"give {Pebble} 20");
        player.Expect(Protocol.SC_ITEM_CHANGE_ACK);
        // The uid is looked up once the gift has arrived, because both ways of using the pebbles
        // name the stack by it.
        ulong pebbles = player.Bag().Find(static item => item.m_item_index == Pebble)!.m_item_uid;
        player.Send(Protocol.CS_USE_MULTI_TALENT_ITEM_REQ, msg =>
        {
            msg.Add(1);
            msg.Add(pebbles);
            msg.Add(12); // 600 points, enough for three levels
        });
        Assert.Equal(0, player.Expect(Protocol.SC_USE_MULTI_TALENT_ITEM_ACK).GetInt());
        CNetMsg grown = player.Expect(Protocol.SC_TALENT_LEVELUP_ACK);
        Assert.Equal((3, 0, 6), (grown.GetInt(), grown.GetInt(), grown.GetInt()));
        // Two numbers are read in turn: the first must be above 0, and the second is the skill.
        // Swapping the two conditions would compare the wrong number.
        Assert.Contains(player.Seen, static msg =>
            msg.MsgID == Protocol.SC_SKILL_NEW_ACK && new CNetMsg(msg) is { } news && news.GetUint() > 0
                && news.GetUint() == Known.EbbTide);
        // it was put on a quick slot
        Assert.Single(player.Hero.Character.QuickSlots.Values, static slot => slot.Index == Known.EbbTide);

        Assert.Equal(Refused, Save((Socks, 2), (Boots, 1))); // no talent above this one is complete
        // Differs from the accepted save below in the level of the second talent alone, so 1 is
        // possible at this point and 4 is not.
        Assert.Equal(Refused, Save((Socks, 3), (Boots, 4)));
        // The request names the wanted levels and not the difference, so 2 for a talent that has 3
        // would be a step back, which the next save tries.
        Assert.Equal(0, Save((Socks, 3), (Boots, 1)));
        Assert.Equal(Refused, Save((Socks, 2))); // talents can only be reset all at once
        player.Arrive(4);
        Assert.Equal(health + 60, player.Me.m_Ability.m_nMaxHP);

        player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
        {
            msg.Add(pebbles);
            msg.Add(1); // pebbles can also be used from the bag
        });
        // The 12 pebbles gave 600 points, which three levels used up. So this one pebble leaves
        // exactly 50.
        Assert.Equal((0, 50), (player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt(), player.Hero.Character.TalentExp));

        int Save(params (int Cell, int Level)[] cells)
        {
            player.Send(Protocol.CS_TALENT_SLOT_CHANGE_REQ, msg =>
            {
                msg.Add(cells.Length);
                foreach ((int cell, int level) in cells)
                {
                    msg.Add(cell);
                    msg.Add(level);
                    msg.Add(0);
                }
            });
            return player.Expect(Protocol.SC_TALENT_SLOT_CHANGE_ACK).GetInt();
        }
    }

    /// <summary>The skill that talents should teach was already known from a quest.</summary>
    [Fact]
    public void TalentsTeachWhatNoQuestHasTaught()
    {
        using var world = new TestWorld();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        GameData data = player.Hero.Zone.Data;
        // OfType drops unknown items, which are null, and things of other types. What remains are
        // the skills in books that quests give as a reward.
        IEnumerable<uint> read = data.Quests.Values.SelectMany(static quest => quest.RewardItem ?? [])
            .Select(reward => data.Items.GetValueOrDefault(reward.ItemIndex))
            .OfType<CGameTable.SItemDataConsumptionSpecial>().Select(static book => (uint)book.Get_Skill_ID);
        uint[] taught = [.. data.TalentLevels.Values.SelectMany(static level => level.ActiveSkills.Values)
            .Select(static skill => (uint)skill)
            .Where(static skill => skill > 0).Distinct()];
        // With an empty list the next check would pass without having compared anything.
        Assert.NotEmpty(taught);
        Assert.Empty(taught.Intersect(read));
    }

    [Fact]
    public void WhoeverHasASecondWindRunsFaster()
    {
        using var world = new TestWorld("walker");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = player.Hero;
        float before = hero.Speed;
        // Written past the request, so the speed keeps its old value until Refresh works it out
        // again.
        hero.Character.Talents[hero.Character.WornSet][SecondWind] = 3;
        hero.Refresh();
        Assert.Equal(before * 1.06f, hero.Speed, 0.001f);
    }

    [Fact]
    public void WhatABookTeachesAndWhatSoupDoesIsFeltAtOnce()
    {
        using var world = new TestWorld("guest");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = player.Hero;
        int health = hero.MaxHealth;
        // No Refresh follows, so Learn itself has to raise the maximum.
        UseRequests.Learn(hero, Known.PlayerSkillReedSleep);
        Assert.Equal(health + 20, hero.MaxHealth);
        // Starting at 1 leaves room for the healing below the maximum. The effect adds a fifth, so
        // 100 becomes 120 and the hero ends at 121.
        hero.Health = 1;
        hero.Effects.Add(Known.WarmBelly);
        hero.Restore(100, 0);
        Assert.Equal(1 + 120, hero.Health);
    }

    [Theory]
    [InlineData(0, 25, 35, 44, 56)]
    [InlineData(30, 0, 0, 72, 88)]
    [InlineData(9999, 0, 0, 285, 315)]
    public void AccuracyMakesBlowsLand(int accuracy, int fewestMisses, int mostMisses, int fewestGood, int mostGood)
    {
        // The fixed seed repeats the same draws, so the bounds don't fail now and then by bad
        // luck.
        var luck = new Random(1);
        ILookup<EDamageType, int> blows = Enumerable.Range(0, 50_000).ToLookup(_ => Blows.Draw(luck, accuracy));
        // 50,000 draws divided by 50 give a count per thousand: 1,500 misses become 30, which lies
        // within 25 to 35. A kind that wasn't drawn counts as 0, because a lookup returns an empty
        // group for a missing key.
        Assert.InRange(blows[EDamageType.DT_MISS].Count() / 50, fewestMisses, mostMisses);
        Assert.InRange(blows[EDamageType.DT_CRITICAL].Count() / 50, fewestGood, mostGood);
    }

    [Fact]
    public void ALampThatWasPaidForIsFeltAndBurnsOnTheNextDay()
    {
        using var world = new TestWorld("guest");
        Hero hero;
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            hero = player.Hero;
            (int health, int power) = (hero.MaxHealth, hero.Ability.m_nRealPower);
            hero.Character.LampCards = [[Known.LongBreath]];
            player.Send(Protocol.CS_SELECT_PREMIUMBUFF_REQ, static msg =>
            {
                msg.Add(0);
                msg.Add(false);
            });
            Assert.Equal(0, player.Expect(Protocol.SC_SELECT_PREMIUMBUFF_ACK).GetInt());
            Assert.Equal((health + 100, power + 100), (hero.MaxHealth, hero.Ability.m_nRealPower));
        }
        // The player has left, and the world runs on until it has let go of the hero.
        for (int second = 0; second < 200; second++)
        {
            world.World.Pass(1);
        }
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Enter();
        // A new Hero object shows that the lamp came back from what was stored, and not from a
        // hero that was still in memory.
        Assert.NotSame(hero, again.Hero);
        Assert.Equal(hero.MaxHealth, again.Hero.MaxHealth);
        // The time is in milliseconds: 6 hours are 21,600,000, and up to a tenth of an hour may
        // have burnt away by now.
        Assert.InRange(again.Hero.Effects.Told.Single(static lamp => lamp.m_nBuffIdx == Known.LongBreath).m_RemainTime,
            5.9 * 3600_000, 6 * 3600_000);
        again.Hero.Effects.End(Known.LongBreath);
        // Ending the lamp takes away 100 and no more, so it was counted once after the return.
        Assert.Equal(hero.MaxHealth - 100, again.Hero.MaxHealth);
    }

    [Fact]
    public void AnotherTradeIsKnownAsWellAsTheOldOne()
    {
        const uint Change = 8002, ThirdOfWarriors = 103, ThirdOfLancers = 703, WarriorsLesson = 20504,
            LancersLesson = 21104, LancersFirstWeapon = 10016, WarriorsChapter = 1100202, LancersChapter = 1100802;
        using var world = new TestWorld("guest");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Character character = player.Hero.Character;
        // What belongs to the old trade is spread over skills, talents, a quick slot, a quest, the
        // bag, a letter and the account's shelves. The change has to reach each of these places.
        character.Skills[ThirdOfWarriors] = 0;
        character.Skills[Known.PlayerSkillMarshWind] = 0;
        character.TalentLevel = 3;
        character.Talents[0][Socks] = 3;
        character.QuickSlots[1] = new QuickSlot { Type = 1, Index = ThirdOfWarriors, Thing = ThirdOfWarriors };
        character.Quests.Add(new Quest { Index = WarriorsChapter, State = EQuestState.QS_DONE });
        Belonging lesson = character.Bag[0];
        // A thing that is already in the bag becomes the lesson. The variable still points to it,
        // so its Index shows later whether it was changed in place.
        lesson.Index = WarriorsLesson;
        character.Letters = [Letter.Present("post_full_bag", CNetData.EPostAttachType.PAT_ITEM, WarriorsLesson, 1)];
        var stored = new Belonging { Index = WarriorsLesson, Count = 1 };
        player.Hero.Account.Shelves.Add(stored);
        player.Send(Protocol.CS_CLASS_CHANGE_EXECUTE_REQ, static msg =>
        {
            msg.Add(Change);
            msg.Add(81);
            msg.Add((byte)EPlayerClass.PC_LANCER);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_CLASS_CHANGE_EXECUTE_ACK).GetInt());
        // The strict comparison ignores the order but rejects further skills, so the third skill
        // of the old trade has to be gone, while the one that belongs to no trade stays.
        Assert.Equivalent(new uint[] { 1, 2, 701, 702, ThirdOfLancers, Known.PlayerSkillMarshWind, Known.EbbTide },
            character.Skills.Keys, strict: true);
        Assert.Equal((ThirdOfLancers, 0), (character.QuickSlots[1].Index, character.Talents[0].Count)); // the points are free again
        Assert.Equal((LancersLesson, LancersLesson, LancersLesson, LancersChapter),
            (lesson.Index, stored.Index, character.Letters[0].Value, character.Quests[^1].Index));
        Assert.Contains(character.Bag, static thing => thing.Index == LancersFirstWeapon);

        // Puts the old lesson and chapter back on a character that is a lancer by now.
        // LeaveOldChapter then has to exchange them without another change of class.
        var left = new Quest { Index = WarriorsChapter };
        (lesson.Index, character.Quests) = (WarriorsLesson, [left]);
        new CharacterMaker(world.World.Data!, world.World.Accounts).LeaveOldChapter(character);
        Assert.Equal((LancersLesson, LancersChapter), (lesson.Index, left.Index)); // as older versions had left it
    }
}

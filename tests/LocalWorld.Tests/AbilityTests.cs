/*
 * Compares what the game tells players about effects, pets, gear and stat points with what the
 * hero's values really become. Most tests change the character or its running effects directly;
 * after a change to the character's own data, Refresh has to run before the values are read.
 * Faults measures effects before, during and after they apply, and Shown reads a value the way the
 * client does, by way of a network message and the stat panel. Some tests also set the player's
 * class in the static CNetData, which the client's code shares.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Everything that a player pays for has to have an effect, as large as the texts say.</summary>
public sealed class AbilityTests() : HeroTests("walker")
{
    /// <summary>
    /// Faults yields one text for each mismatch, so an empty list means success and a failure names
    /// every wrong buff. The sequence is lazy: a buff is begun, measured and ended before the next
    /// one begins.
    /// </summary>
    [Fact]
    public void TheSheetShowsWhatRunsUntilItEnds() => Assert.Equal([], _hero.Zone.Data.Buffs.Values.SelectMany(buff =>
        Faults(buff.Index, buff.Effect_Id, () => _hero.Effects.Add(buff.Index, 60), () => _hero.Effects.End(buff.Index))));

    /// <summary>
    /// One effect stands for each option type. Engrave(0) overwrites the same line, which takes the
    /// effect away again.
    /// </summary>
    [Fact]
    public void TheSheetShowsWhatLasts() =>
        Assert.Equal([], _hero.Zone.Data.Effects.Values.DistinctBy(static effect => effect.Option_Type).SelectMany(effect =>
            Faults(effect.Index, [effect.Index], () => Engrave((int)effect.Index), () => Engrave(0))));

    [Fact]
    public void PetsGiveWhatTheirPagesSayWhileTheyAreOut()
    {
        PetTables pets = _hero.Zone.Data.Pets;
        // All pets are owned before the first measurement, so whatever owning them brings is
        // already in the values before, and only calling one out makes a difference.
        pets.Kinds.Keys.ToList().ForEach(pet => _hero.Character.Companions[pet] = new Pet { Count = 1 });
        _hero.Refresh();
        Assert.Equal([],
            pets.Kinds.Values.SelectMany(kind =>
                Faults(kind.Index, CGameTable.BuffData.GetValue(kind.BuffID).Effect_Id, () => Call(kind.Index), () => Call(0))));

        void Call(uint pet)
        {
            _hero.Character.LastPet = pet;
            _hero.Refresh();
        }
    }

    [Fact]
    public void GearIsWorthWhatItSays()
    {
        Character me = _hero.Character;
        Array.Clear(me.WornNow);
        _hero.Refresh();
        // Power with nothing worn. Subtracting it leaves the share of the single thing that is put
        // on below.
        int bare = _hero.Ability.m_nToTalPower;
        IEnumerable<CGameTable.SItemData> worn = _hero.Zone.Data.Items.Values
            .Where(static row => row.Equip_Slot != EItemEquipSlot.IES_NONE && CGameUtility.IsEquipment(row.Index));
        // Each piece is tried at enchant level 0 and at 12.
        Assert.All(worn.SelectMany(static row => new[] { (row, 0), (row, 12) }), entry =>
        {
            (CGameTable.SItemData row, int level) = entry;
            me.Bag.Add(new Belonging { Uid = 1, Index = row.Index, Count = 1, Enchant = level });
            me.WornNow[(int)row.Equip_Slot] = 1;
            _hero.Refresh();
            // Taken off before the assertion, because Assert.All goes on after a failure and the
            // next piece must not be measured along with this one. The ability keeps the values
            // from the Refresh above.
            me.WornNow[(int)row.Equip_Slot] = 0;
            me.Bag.RemoveAt(me.Bag.Count - 1);
            Assert.Equal(CGameUtility.GetItemPower(row.Index, level, 0), _hero.Ability.m_nToTalPower - bare);
        });
    }

    [Fact]
    public void PointsBringWhatTheirPreviewSays()
    {
        const int Most = 29;
        Character me = _hero.Character;
        Array.Clear(me.Points);
        CNetData.s_Instance.m_MyPlayer.m_bClass = me.Class;
        var shown = StatPreview.OptionsByStat((EPlayerClass)me.Class)
            .SelectMany(static (options, stat) => options.Select(option => (stat, option)));
        Assert.All(shown, entry =>
        {
            // Checks every single step, from 0 to 1 up to 28 to 29 points, so a preview that is
            // right only at the start is found too.
            for (int points = 0; points < Most; points++)
            {
                float gain = StatPreview.Gain((EPlayerClass)me.Class, entry.option, Points(points), Points(1));
                // The number of points is part of both tuples only so that a failure shows it.
                // Rounding to three places hides the noise of float sums.
                Assert.Equal((points, MathF.Round(Worth(points) + gain, 3)), (points, MathF.Round(Worth(points + 1), 3)));
            }

            int[] Points(int count) => [.. Enumerable.Range(0, StatPreview.Stats).Select(stat => stat == entry.stat ? count : 0)];

            // Really invests the points and reads the sheet, while Gain only predicts.
            float Worth(int points)
            {
                me.Points[entry.stat] = (short)points;
                _hero.Refresh();
                return Shown(entry.option);
            }
        });
    }

    /// <summary>Two points in Intelligence had no visible effect.</summary>
    [Fact]
    public void EachPointInTheStatOfAClassShows() => Assert.All(Enumerable.Range((int)EPlayerClass.PC_WARRIOR, 7), playerClass =>
    {
        const int Most = 65;
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)playerClass;
        CGameTable.SPlayerLevel told = _hero.Zone.Data.Level((byte)playerClass, 20);
        // Picks the stat that the level's row encourages: index 0 if Encourage_STR is above zero,
        // otherwise 2 for Encourage_DEX, otherwise 3.
        int stat = told.Encourage_STR > 0 ? 0 : told.Encourage_DEX > 0 ? 2 : 3;
        List<EEffectOptionType> options = StatPreview.OptionsByStat((EPlayerClass)playerClass)[stat];
        int[] invested = new int[StatPreview.Stats], more = new int[StatPreview.Stats];
        more[stat] = 1;
        // The counter is the array's own element, so Gain sees the points invested so far. At each
        // count from 0 to 64, one more point has to raise at least one option by more than 0.05.
        for (; invested[stat] < Most; invested[stat]++)
        {
            Assert.Contains(options, option => StatPreview.Gain((EPlayerClass)playerClass, option, invested, more) > 0.05f);
        }
    });

    [Fact]
    public void WhatRunsIsFelt()
    {
        float speed = _hero.Speed;
        Array.ForEach([Known.BuffMarshWind, Known.PaddedShoulders, Known.BuffMoonOnAString], buff => _hero.Effects.Add(buff, 60));
        Assert.Equal((1.2f, 0.03f, 1.25f), (MathF.Round(_hero.Speed / speed, 3), _hero.Reduction, _hero.Force));
        _player.GoTo(1, 0); // the reeds of this map reduce damage by a further twelve per cent
        // Reductions add up: 0.03 from the buffs and 0.12 from the map make 0.15. Multiplying what
        // remains would give 0.1464.
        Assert.Equal(0.15f, _hero.Reduction);
        // The client's number is the share times 100,000, so 0.15 becomes 15,000.
        Assert.Equal(15_000, _player.Me.m_Ability.m_nReduce_DMG);
        // the new values come before this message, because clients only ask for them when they first enter the world
        _player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK);
        Assert.Equal(15_000,
            _player.Seen.FindLast(static msg => msg.MsgID == Protocol.SC_PLAYER_MY_ABILITY_ACK)!
                .Get<CNetData.CAbilityValueData>().m_nReduce_DMG);
        _player.GoTo(4, 0);
        // Leaving the map takes away only its own 0.12; the buffs still run.
        Assert.Equal(0.03f, _hero.Reduction);
    }

    /// <summary>A sum of effects has to be shown like its parts. In one window, the bonus for speed was six thousand per cent.</summary>
    [Fact]
    public void SumsReadLikeTheirParts()
    {
        uint[] lasting = [.. _hero.Zone.Data.Buffs.Values.Where(static buff => buff.Buff_Time == 0)
            .SelectMany(static buff => buff.Effect_Id)
            .Where(CGameTable.EffectData.IsKey).Distinct()];
        // Assert.All passes on an empty list, so without this line a filter that matches nothing
        // would go unnoticed.
        Assert.NotEmpty(lasting);
        Assert.All(lasting, static effect =>
            Assert.Equal(CGameUtility.EffectListtoString([effect], ""),
                CGameUtility.AddEffectOptionListtoString([effect], "", floatConvert: false)));
    }

    [Fact]
    public void NothingTakesBothASoulAndASpirit() =>
        Assert.All(_hero.Zone.Data.Spirits.Keys, thing => Assert.Equal(0u, _hero.Zone.Data.Items[thing].SoulEnchant_GroupID));

    [Fact]
    public void DescriptionsCountInTheWordsOfTheEffects()
    {
        // Only descriptions that list values, with a plus sign and no full stop at the end, are
        // compared; whole sentences are left out.
        CGameTable.SBuffData[] counting = [.. _hero.Zone.Data.Buffs.Keys.Select(CGameTable.BuffData.GetValue)
            .Where(static buff => buff.Buff_Disc.Contains('+') && !buff.Buff_Disc.EndsWith('.'))];
        Assert.NotEmpty(counting);
        Assert.All(counting, static buff =>
            Assert.Equal(string.Join(", ", CGameUtility.EffectRows(buff.Effect_Id).Select(static effect => effect.GetEffectDisc())),
                buff.Buff_Disc, ignoreCase: true));
    }

    [Fact]
    public void SmallCreaturesBringMoreGoldToo()
    {
        _hero.Effects.Add(Known.AmongTheFirst, 60);
        long before = _hero.Character.Gold;
        for (int fallen = 0; fallen < 1000; fallen++)
        {
            _hero.Earn(0, 10, ExpMoneyAddType.ET_MONSTER_DEAD);
        }
        // Without a bonus this would be 1000 times 10, or 10,000. About five per cent more is
        // expected, which is half a coin for each creature: always rounding down would give 10,000
        // and always rounding up 11,000, both outside the range.
        Assert.InRange(_hero.Character.Gold - before, 10_400, 10_600);
    }

    private void Engrave(int effect)
    {
        _hero.Character.Growth.Lines[0] = new EngravedLine { Stone = effect };
        _hero.Refresh();
    }

    /// <summary>
    /// Begins and ends an effect and describes each value that didn't rise by the promised amount
    /// or didn't return to where it was. Effects that are missing from the table, or whose type
    /// lies outside the range below, are skipped. As an iterator, it does nothing until its result
    /// is enumerated.
    /// </summary>
    private IEnumerable<string> Faults(uint what, IEnumerable<uint> effects, Action begin, Action end)
    {
        CGameTable.SEffectData[] changes = [.. effects.Where(CGameTable.EffectData.IsKey)
            .Select(CGameTable.EffectData.GetValue)
            .Where(static effect => effect.Option_Type is > EEffectOptionType.EOT_NONE and < EEffectOptionType.EOT_ACTIVITY_START)];
        CNetData.s_Instance.m_MyPlayer.m_bClass = _hero.Character.Class;
        float[] before = Sheet();
        begin();
        float[] with = Sheet();
        end();
        float[] after = Sheet();
        for (int i = 0; i < changes.Length; i++)
        {
            CGameTable.SEffectData said = changes[i];
            // A percentage is stored in thousandths, with the rate added: a value of 5000 and a
            // rate of 0 promise 5 more on the sheet.
            float amount = said.IsShowPercent ? said.Option_Value / 1000f + said.Option_Rate : said.Option_Value;
            // The rise may be off by 0.01, but the value afterwards has to be exactly the old one,
            // so nothing may be left over.
            if (MathF.Abs(with[i] - before[i] - amount) > 0.01f || after[i] != before[i])
            {
                yield return $"{what} {said.Option_Type}: {before[i]} {with[i]} {after[i]} instead of {amount} more";
            }
        }

        // Reads the values in the order of changes, so index i means the same effect in all three
        // arrays.
        float[] Sheet() => [.. changes.Select(change => Shown(change.Option_Type))];
    }

    /// <summary>The value that the character sheet shows.</summary>
    private float Shown(EEffectOptionType option)
    {
        // The ability is written into a message and read back into a fresh client object, so a
        // value that gets lost on the way to the client is noticed too.
        var me = new CNetData.CPlayerGameData();
        var wire = new CNetMsg();
        _hero.Ability.Add(wire);
        wire.SetStart();
        me.m_Ability.Get(wire);
        CUIStatInfoPanel.GetCharOptionValue(option, me, out float value, _blUseBattlePower: false);
        return value;
    }
}

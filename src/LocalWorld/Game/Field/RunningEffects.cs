namespace Tiv.LocalWorld.Game;

/// <summary>Running effects on a fighter, from skills, food and places.</summary>
internal sealed class RunningEffects(Fighter fighter)
{
    /// <summary>Number of effects that other players are told when they meet the fighter.</summary>
    private const int MostSeen = 15;

    /// <summary>Value of the table for effects that all players see while they last.</summary>
    private const int SeenByAll = 2;

    private static readonly EEffectOptionType[] s_wounds =
    [
        EEffectOptionType.EOT_Dot_Damage_Poison, EEffectOptionType.EOT_Dot_Damage_Bleed, EEffectOptionType.EOT_Dot_Damage_Burn,
    ];

    /// <summary>Bosses lose less to poison and similar effects, which take a share of the health.</summary>
    private const int LessForBosses = 20;

    private readonly Dictionary<uint, double> _left = [];
    private double _second;

    private GameData Data => fighter.Zone.Data;

    /// <summary>Effects that other players are told when they meet the fighter: harmful ones first, then visible ones.</summary>
    public IEnumerable<uint> Seen =>
        _left.Keys
            .Where(buff => IsHarmful(buff) || Data.Buffs[buff] is { Effect_Broadcasting: SeenByAll, Effect_Path.Length: > 0 })
            .OrderByDescending(IsHarmful)
            .Take(MostSeen);

    public IEnumerable<(uint Buff, long Milliseconds)> Running => _left.Select(static entry => (entry.Key, (long)(entry.Value * 1000)));

    public IEnumerable<uint> Buffs => _left.Keys;

    /// <summary>All effects, with that of the map.</summary>
    public IEnumerable<uint> WithPlace => fighter is Hero { Zone: { } zone } ? _left.Keys.Append(zone.MapBuff) : _left.Keys;

    /// <summary>Effects that are kept after signing out, with the remaining seconds.</summary>
    public Dictionary<uint, double> Lasting =>
        _left.Where(entry => Data.Buffs[entry.Key].Effect_AutoDel == EBuffDelType.BD_RELOGIN_KEEP).ToDictionary();

    /// <summary>The effects as the fighter's own client is told.</summary>
    public IEnumerable<CNetData.CBuffData> Told => _left.Keys.Select(Record);

    /// <summary>Number of changes. It grows whenever an effect begins, is renewed or ends.</summary>
    public int Changes { get; private set; }

    /// <summary>Begins an effect. It replaces others of the same group.</summary>
    public void Add(uint buff) => Add(buff, Data.Buffs.GetValueOrDefault(buff).Buff_Time);

    /// <summary>Adds the full duration to what is left of an effect, because players have paid for both.</summary>
    public void Prolong(uint buff) => Add(buff, _left.GetValueOrDefault(buff) + Data.Buffs.GetValueOrDefault(buff).Buff_Time);

    /// <summary>Continues the effects that were kept when the player signed out.</summary>
    public void Resume(IEnumerable<KeyValuePair<uint, double>> lasting)
    {
        foreach ((uint buff, double seconds) in lasting)
        {
            _left[buff] = seconds;
        }
    }

    /// <summary>Begins an effect for a certain time, for example while a guild's lamp burns.</summary>
    public void Add(uint buff, double seconds)
    {
        // objects made of stone have no effects
        if (fighter is Target || !Data.Buffs.TryGetValue(buff, out CGameTable.SBuffData row) || seconds <= 0)
        {
            return;
        }
        foreach (uint same in _left.Keys.Where(other => other != buff && Data.Buffs[other].Buff_Group_ID == row.Buff_Group_ID).ToArray())
        {
            End(same);
        }
        _left[buff] = seconds;
        Changes++;
        if (fighter is Hero hero)
        {
            hero.Send(Answers.SC_BUFF_NEW_ACK(hero.Id, Record(buff)));
            Reckon(hero, buff);
        }
        Tell(buff, 0);
    }

    public void End(uint buff)
    {
        if (!_left.Remove(buff))
        {
            return;
        }
        Changes++;
        if (fighter is Hero hero)
        {
            hero.Send(Answers.SC_BUFF_DEL_ACK(hero.Id, buff));
            Reckon(hero, buff);
        }
        Tell(buff, 1);
    }

    public void EndAtDeath() => EndAll(buff => Data.Buffs[buff].Dead_Delete);

    public void EndAll(EEffectOptionType type) => EndAll(buff => Is(buff, type));

    public bool Has(EEffectOptionType type) => _left.Count > 0 && _left.Keys.Any(buff => Is(buff, type));

    public int Sum(EEffectOptionType type)
    {
        int sum = 0;
        foreach (uint buff in _left.Keys)
        {
            foreach (CGameTable.SEffectData row in Rows(buff))
            {
                sum += row.Option_Type == type ? Abilities.Amount(row) : 0;
            }
        }
        return sum;
    }

    public void Tick(double seconds)
    {
        if (_left.Count == 0)
        {
            _second = 0;
            return;
        }
        _second += seconds;
        if (_second > 1 - seconds / 2) // the sum of ten tenths is a little less than 1
        {
            _second = 0;
            int share = s_wounds.Sum(Sum);
            if (share > 0)
            {
                share /= fighter is Monster { IsBoss: true } ? LessForBosses : 1;
                fighter.Zone.Hurt(fighter, Math.Max(1, (int)(fighter.MaxHealth * share / Abilities.Percent)));
            }
        }
        foreach (uint buff in _left.Keys.ToArray()) // effects end after the damage of their last second
        {
            if ((_left[buff] -= seconds) <= 0)
            {
                End(buff);
            }
        }
    }

    private void EndAll(Func<uint, bool> which)
    {
        foreach (uint buff in _left.Keys.Where(which).ToArray())
        {
            End(buff);
        }
    }

    private bool IsHarmful(uint buff) => Data.Buffs[buff].Buff_Type != EBuffType.BT_BUFF;

    private bool Is(uint buff, EEffectOptionType type) => Rows(buff).Any(row => row.Option_Type == type);

    private void Reckon(Hero hero, uint buff)
    {
        if (Rows(buff).Any(static row => Abilities.Holds(row.Option_Type)))
        {
            hero.Refresh();
        }
    }

    private IEnumerable<CGameTable.SEffectData> Rows(uint buff) => Data.Buffs.TryGetValue(buff, out CGameTable.SBuffData row)
        ? row.Effect_Id.Where(Data.Effects.ContainsKey).Select(effect => Data.Effects[effect])
        : [];

    private CNetData.CBuffData Record(uint buff) => new()
    {
        m_nBuffIdx = buff,
        m_RemainTime = CNetData.CBuffData.NamesEnd(Data.Buffs[buff], fighter.Zone.World.Guilds.Tables.Rules)
            ? ServerClock.Now + (long)_left[buff]
            : (long)(_left[buff] * 1000),
    };

    private void Tell(uint buff, byte state)
    {
        fighter.Zone.Tell(fighter, Answers.SC_ZONE_BUFF_EFFECT_NOTI(fighter.Kind, fighter.Id, buff, state, fighter.Speed));
        if (fighter.IsAlive && Is(buff, EEffectOptionType.EOT_Walk_Block))
        {
            fighter.Zone.TellMove(fighter); // otherwise others would see the fighter walk on
        }
    }
}

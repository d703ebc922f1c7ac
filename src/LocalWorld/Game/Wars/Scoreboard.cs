namespace Tiv.LocalWorld.Game;

/// <summary>The scores of all fighters in a war.</summary>
internal sealed class Scoreboard
{
    private const int ForKill = 100, ForAssist = 30, ForOperation = 50, DamageEach = 20, TakenEach = 40;
    private readonly Dictionary<uint, Deeds> _deeds = [];

    /// <summary>Attackers of each fighter who hasn't fallen yet. They get points for helping.</summary>
    private readonly Dictionary<uint, HashSet<uint>> _strikers = [];

    public IEnumerable<Deeds> All => _deeds.Values;

    /// <summary>The scores of a fighter; null if they never took part.</summary>
    public Deeds? Known(uint fighter) => _deeds.GetValueOrDefault(fighter);

    public sealed class Deeds(Fighter fighter)
    {
        /// <summary>The fighter. After a lost connection, it is replaced by the player's new one.</summary>
        public Fighter Fighter { get; set; } = fighter;

        public string Name { get; } = (fighter as Hero)?.Character.Name ?? (fighter as Rival)?.Name ?? "";
        public uint Guild { get; } = (fighter as Hero)?.Guild?.Uid ?? (fighter as Rival)?.Guild ?? 0;
        public int Kills { get; set; }
        public int Assists { get; set; }
        public int Operations { get; set; }
        public int Deaths { get; set; }
        public long Dealt { get; set; }
        public long Taken { get; set; }
        public long Total =>
            (long)Kills * ForKill + (long)Assists * ForAssist + (long)Operations * ForOperation + Dealt / DamageEach + Taken / TakenEach;

        public T Fill<T>(T row) where T : CNetData.TeamBattleRow
        {
            row.m_strPlayerName = Name;
            row.m_nKillCount = Kills;
            row.m_nAssistCount = Assists;
            row.m_nInteractionCount = Operations;
            row.m_nKillScore = Kills * ForKill;
            row.m_nAssistScore = Assists * ForAssist;
            row.m_nInteractionScore = Operations * ForOperation;
            row.m_nDamageSum = Short(Dealt);
            row.m_nDefenceSum = Short(Taken);
            row.m_nDamageScore = Short(Dealt / DamageEach);
            row.m_nDefenceScore = Short(Taken / TakenEach);
            row.m_nTotalScore = Short(Total);
            return row;
        }

        private static uint Short(long number) => (uint)Math.Clamp(number, 0, uint.MaxValue);
    }

    public void Clear()
    {
        _deeds.Clear();
        _strikers.Clear();
    }

    /// <summary>Removes a fighter who doesn't take part after all.</summary>
    public void Forget(Fighter fighter) => _deeds.Remove(fighter.Id);

    /// <summary>The scores of a fighter. They are added if there are none yet.</summary>
    public Deeds Of(Fighter fighter)
    {
        if (!_deeds.TryGetValue(fighter.Id, out Deeds? deeds))
        {
            _deeds[fighter.Id] = deeds = new Deeds(fighter);
        }
        deeds.Fighter = fighter;
        return deeds;
    }

    public void Struck(Fighter by, Fighter target, int damage)
    {
        if (by is Hero or Rival && by != target)
        {
            Of(by).Dealt += damage;
            if (!_strikers.TryGetValue(target.Id, out HashSet<uint>? strikers))
            {
                _strikers[target.Id] = strikers = [];
            }
            strikers.Add(by.Id);
        }
        if (target is Hero or Rival)
        {
            Of(target).Taken += damage;
        }
    }

    /// <summary>Counts a fall. Returns the fighters whose scores have changed.</summary>
    public List<Fighter> Fell(Fighter by, Fighter target)
    {
        List<Fighter> changed = [];
        if (target is Hero or Rival)
        {
            Of(target).Deaths++;
            changed.Add(target);
            if (by is Hero or Rival && by != target)
            {
                Of(by).Kills++;
                changed.Add(by);
            }
            foreach (Deeds helper in (_strikers.GetValueOrDefault(target.Id) ?? [])
                .Where(id => id != by.Id)
                .Select(_deeds.GetValueOrDefault)
                .OfType<Deeds>())
            {
                helper.Assists++;
                changed.Add(helper.Fighter);
            }
        }
        _strikers.Remove(target.Id);
        return changed;
    }
}

/*
 * Keeps one account per fighter id, which Of creates at first use. Struck adds up damage and notes
 * who hurt whom, and Fell turns those notes into a kill, a death and assists.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>What everybody does in a war, for the board and for the results.</summary>
internal sealed class WarDeeds
{
    private readonly Dictionary<uint, Deeds> _all = [];
    private readonly Dictionary<uint, HashSet<uint>> _hurtBy = [];

    internal sealed class Deeds(Fighter fighter)
    {
        public Fighter Fighter { get; } = fighter;
        public int Kills { get; set; }
        public int Assists { get; set; }
        public int Operations { get; set; }
        public int Deaths { get; set; }
        public int PaidRevivals { get; set; }
        public long Damage { get; set; }
        public long Defence { get; set; }
    }

    public IEnumerable<Deeds> All => _all.Values;

    public Deeds Of(Fighter fighter)
    {
        if (!_all.TryGetValue(fighter.Id, out Deeds? deeds))
        {
            _all[fighter.Id] = deeds = new Deeds(fighter);
        }
        return deeds;
    }

    public void Struck(Fighter by, Fighter target, int damage)
    {
        Of(by).Damage += damage;
        if (target is Hero or Rival)
        {
            Of(target).Defence += damage;
            _hurtBy.GetOrCreateValue(target.Id).Add(by.Id);
        }
    }

    /// <summary>Gives back whose figures have changed: all who had a hand in it.</summary>
    public List<Deeds> Fell(Fighter by, Fighter target)
    {
        if (target is not (Hero or Rival))
        {
            return [];
        }
        Of(target).Deaths++;
        Of(by).Kills += by == target ? 0 : 1;
        // The lookup can't miss, because Struck opens the attacker's account before noting the id.
        // If 1, 2 and 3 hurt the target and 3 fells it, 1 and 2 get assists.
        List<Deeds> helped = [.. (_hurtBy.GetValueOrDefault(target.Id) ?? []).Where(id => id != by.Id).Select(id => _all[id])];
        helped.ForEach(static deeds => deeds.Assists++);
        // After a revival, only new blows may earn assists.
        _hurtBy.Remove(target.Id);
        return [Of(target), Of(by), .. helped];
    }
}

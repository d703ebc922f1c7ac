/*
 * Compares what the guild subjects show of a guild with what they showed on the tick before, and
 * calls Tell for its heroes in the field where a part differs.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Tells members when something in their guild has changed, whether by a player, a neighbour, a war or time.</summary>
internal sealed class GuildNews(World world) : GuildSubject(world)
{
    /// <summary>
    /// Seen values by guild Uid. They are compared by position, so Shown must yield its parts in a
    /// fixed number and order.
    /// </summary>
    private readonly Dictionary<uint, object[]> _seen = [];

    public override void Tick(double seconds)
    {
        if (World.Data == null)
        {
            return;
        }
        foreach (IGrouping<Guild, Hero> members in World.Get<Field>().Heroes
            .Where(static hero => hero.Guild != null)
            .GroupBy(static hero => hero.Guild!)
            .ToArray())
        {
            (object Seen, Action<Hero> Tell)[] parts = [.. World.Subjects
                .OfType<GuildSubject>()
                .SelectMany(subject => subject.Shown(members.Key))];
            object[]? before = _seen.GetValueOrDefault(members.Key.Uid);
            _seen[members.Key.Uid] = [.. parts.Select(static part => part.Seen)];
            // A guild without earlier values is only recorded.
            foreach ((_, Action<Hero> tell) in parts.Where((part, at) => before != null && !part.Seen.Equals(before[at])))
            {
                Array.ForEach([.. members], tell);
            }
        }
    }
}

namespace Tiv.LocalWorld.Game;

/// <summary>A player or neighbour, whether they are in the world or not.</summary>
/// <param name="Account">Number of the account; 0 for neighbours.</param>
/// <param name="Player">Null while the player isn't in the world.</param>
/// <param name="Left">When they left; 0 if they are in the world.</param>
internal sealed record Somebody(uint Uid, string Name, byte Class, uint Account, Hero? Player, NeighbourRow? Neighbour, long Left);

/// <summary>Finds all players and neighbours, and lets visiting neighbours come and go.</summary>
internal sealed class Acquaintances(World world) : Requests(world)
{
    /// <summary>Seconds per level for which neighbours have been away when the world starts.</summary>
    private const long AwayForEachLevel = GuildBook.Day / 40;

    private readonly Dictionary<uint, long> _left = [];

    private Field Field => World.Get<Field>();

    public Somebody? Find(uint uid) => Find(row => row.Uid == uid, character => character.Uid == uid);
    public Somebody? Find(string name) =>
        Find(row => row.Name.Equals(name, StringComparison.OrdinalIgnoreCase),
            character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>The player or neighbour in the world; null while they are away.</summary>
    public Fighter? Present(uint uid) => Find(uid) is { } who ? (Fighter?)who.Player ?? Field.Neighbour(who.Name) : null;

    public override void Tick(double seconds)
    {
        foreach (NeighbourRow row in World.Data?.Neighbours.Where(static row => row.Visits.Stays > 0) ?? [])
        {
            bool here = Field.Time % (row.Visits.Away + row.Visits.Stays) >= row.Visits.Away;
            if (here != IsHere(row) && Field.Zone(row.Map) is { } zone)
            {
                if (here)
                {
                    zone.Add(new Neighbour(row, Field.Data, zone.Map.OnGround(row.Cell)));
                }
                else
                {
                    zone.Remove(zone.Find(row.Uid)!, EDisappearType.ED_Teleport);
                    _left[row.Uid] = ServerClock.Now;
                }
                World.Get<FriendRequests>().TellComing(row.Uid, here);
            }
        }
    }

    private bool IsHere(NeighbourRow row) => row.Map != 0 && (row.Visits.Stays == 0 || Field.Zone(row.Map)?.Find(row.Uid) != null);

    private Somebody? Find(Predicate<NeighbourRow> neighbour, Predicate<Character> player)
    {
        if (Field.Data.Neighbours.Find(neighbour) is { } row)
        {
            return new Somebody(row.Uid, row.Name, row.Class, 0, null, row,
                IsHere(row) ? 0 : _left.GetValueOrDefault(row.Uid, ServerClock.Now - row.Level * AwayForEachLevel));
        }
        foreach (Account account in World.Accounts.Accounts)
        {
            if (account.Characters.Find(player) is { } character)
            {
                Hero? hero = Field.Heroes.FirstOrDefault(hero => hero.Character == character && hero.IsHere);
                return new Somebody(character.Uid, character.Name, character.Class, account.Uid, hero, null,
                    hero != null ? 0 : Math.Max(1, character.LoggedOff));
            }
        }
        return null;
    }
}

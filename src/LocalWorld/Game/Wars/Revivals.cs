using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Revival in a war: after a wait that grows with each fall, or at once for a price, which is only possible a few times.</summary>
/// <param name="wait">Seconds after the first fall, further seconds for each later one, and the longest wait.</param>
/// <param name="price">Price of a revival at once; 0 if that isn't possible.</param>
/// <param name="most">How often a player may pay for a revival; 0 means no limit.</param>
internal sealed class Revivals((int First, int More, int Most) wait, EPropertType coin, int price, int most)
{
    private const double Haste = 1; // tolerance in seconds, because clients count the wait themselves
    private readonly Dictionary<uint, (int Times, double At)> _falls = [];
    private readonly Dictionary<uint, int> _paid = [];

    public int Paid(uint fighter) => _paid.GetValueOrDefault(fighter);

    public void Fell(Hero hero) => _falls[hero.Id] = (_falls.GetValueOrDefault(hero.Id).Times + 1, hero.Zone.Time);

    public void Clear()
    {
        _falls.Clear();
        _paid.Clear();
    }

    /// <summary>Whether a player may be revived. If they want it at once, the price is taken.</summary>
    public Protocol.ErrorCode Rise(Hero hero, bool atOnce)
    {
        if (!atOnce)
        {
            (int times, double at) = _falls.GetValueOrDefault(hero.Id);
            double rest = Math.Min(wait.First + (long)Math.Max(0, times - 1) * wait.More, wait.Most);
            return hero.Zone.Time - at + Haste < rest ? ERR_REVIVE_COOL : ERR_SUCCESS;
        }
        if (price == 0 || (most != 0 && Paid(hero.Id) >= most))
        {
            return ERR_MAX_REVIVE_COUNT;
        }
        Protocol.ErrorCode result = hero.Pay(coin, price);
        _paid[hero.Id] = Paid(hero.Id) + (result == ERR_SUCCESS ? 1 : 0);
        return result;
    }
}

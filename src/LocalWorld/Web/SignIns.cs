using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Tiv.LocalWorld.Web;

/// <summary>Players who have signed in at the web service, with their numbers for the login to the game server.</summary>
internal sealed class SignIns
{
    private readonly ConcurrentDictionary<string, int> _numbers = new(StringComparer.Ordinal);

    public int Open(string user) => _numbers[user] = RandomNumberGenerator.GetInt32(1, int.MaxValue);

    public bool Fits(string user, int number) => number != 0 && _numbers.TryGetValue(user, out int known) && known == number;
}

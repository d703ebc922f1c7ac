/*
 * Reads a text of keys once and then finds the values at any time with a cubic between the two
 * keys around it. `At` also takes the outer neighbours, from which `Slope` gets the steepness at
 * both ends. The text needs at least one key, and the keys must stand in rising order of time, as
 * the search relies on it.
 */
namespace Tiv.Content.Figures;

/// <summary>Changes values smoothly from key to key, without going beyond the keys. Times are shares of the whole movement.</summary>
internal sealed class Curve
{
    private readonly (float Time, float[] Values)[] _keys;
    private readonly bool _loops;

    public Curve(string text, bool loops)
    {
        _loops = loops;
        _keys = [.. text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(key =>
        {
            string[] parts = key.Split(' ', 2); // a value that never changes is written without a time
            // The first space ends the time, so "0.5 7" is 7 at 0.5, and a key without a time must
            // hold no space.
            return (parts.Length > 1 ? Numbers.One(parts[0]) : 0, Numbers.Many(parts[^1]));
        })];
    }

    public float[] At(float time)
    {
        if (_keys.Length == 1)
        {
            // This is the stored array itself, so callers must not change it.
            return _keys[0].Values;
        }
        while (_loops && time < _keys[0].Time)
        {
            // With the first key at 0.2, time 0.1 becomes 1.1 and falls between the last key and
            // the first of the next round.
            time++;
        }
        int at = Array.FindLastIndex(_keys, key => key.Time <= time + 1e-5f);
        if (!_loops && (at < 0 || at + 1 >= _keys.Length))
        {
            return _keys[at < 0 ? 0 : ^1].Values;
        }
        (float, float[]) before = Key(at - 1);
        (float Time, float[] Values) from = Key(at);
        (float Time, float[] Values) to = Key(at + 1);
        (float, float[]) after = Key(at + 2);
        // In a loop with keys at 0 and 1, the last key and the next first key coincide; the
        // minimum avoids a division by zero.
        float span = MathF.Max(1e-5f, to.Time - from.Time);
        float u = (time - from.Time) / span;
        var values = new float[_keys.Min(static key => key.Values.Length)];
        for (int i = 0; i < values.Length; i++)
        {
            float slope = Slope(before, from, to, i) * span;
            float next = Slope(from, to, after, i) * span;
            values[i] = (2 * u * u * u - 3 * u * u + 1) * from.Values[i] + (u * u * u - 2 * u * u + u) * slope
                + (3 * u * u - 2 * u * u * u) * to.Values[i] + (u * u * u - u * u) * next;
        }
        return values;
    }

    /// <summary>A key by its number. In a loop, the keys of the rounds before and after are found, too.</summary>
    private (float Time, float[] Values) Key(int at)
    {
        if (!_loops)
        {
            return _keys[Math.Clamp(at, 0, _keys.Length - 1)];
        }
        // With three keys, number -1 is in round -1 and gives key 2, one whole movement earlier;
        // number 3 gives key 0, one later.
        int round = (int)MathF.Floor(at / (float)_keys.Length);
        (float time, float[] values) = _keys[at - round * _keys.Length];
        return (time + round, values);
    }

    private static float Slope((float Time, float[] Values) before,
        (float Time, float[] Values) at, (float Time, float[] Values) after, int i)
    {
        // At a peak, a dip or a level stretch the slope is 0. The end keys of a curve without a
        // loop count as level too, since `Key` returns them as their own neighbours.
        bool turns = (after.Values[i] - at.Values[i]) * (at.Values[i] - before.Values[i]) <= 0;
        return turns ? 0 : (after.Values[i] - before.Values[i]) / MathF.Max(1e-5f, after.Time - before.Time);
    }
}

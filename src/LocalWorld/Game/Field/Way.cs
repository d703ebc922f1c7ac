/*
 * Holds either a list of corners or one level unit direction. Head and Follow both call Stop
 * first, so the two are never set together. Advance doesn't keep the position: the caller passes
 * it in and stores the result, while reached corners, or a direction that ends at a wall, are
 * dropped here.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>The movement of a fighter: along a path, or straight on in one direction.</summary>
internal sealed class Way
{
    private readonly List<Vector3> _corners = [];
    private Vector3 _direction;

    public IReadOnlyList<Vector3> Corners => _corners;
    public Vector3 Direction => _direction;
    public bool IsPath => _corners.Count > 0;
    public bool Moves => IsPath || _direction != default;

    public void Stop()
    {
        _corners.Clear();
        _direction = default;
    }

    public void Head(Vector3 direction)
    {
        Stop();
        _direction = Vector3.Normalize(direction with { Y = 0 });
    }

    public void Follow(IEnumerable<Vector3> corners)
    {
        Stop();
        _corners.AddRange(corners);
    }

    /// <summary>Returns the position after a distance on the way. Walls end it.</summary>
    public Vector3 Advance(Vector3 from, float distance, NavGrid ground)
    {
        if (!IsPath)
        {
            Vector3 next = from + _direction * distance;
            if (ground.IsOpen(next))
            {
                return ground.OnGround(next);
            }
            Stop();
            return from;
        }
        // A step can pass several corners. With distance 5 and corners 3 and then 4 away, the
        // first is reached and removed, and the remaining 2 lead halfway to the second.
        while (_corners.Count > 0 && distance > 0)
        {
            Vector3 left = (_corners[0] - from) with { Y = 0 };
            float length = left.Length();
            if (length > distance)
            {
                from += left * (distance / length);
                break;
            }
            from = _corners[0];
            distance -= length;
            _corners.RemoveAt(0);
        }
        return ground.OnGround(from);
    }
}

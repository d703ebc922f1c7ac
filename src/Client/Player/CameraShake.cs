namespace Tiv;

/// <summary>Shakes the picture by moving the point that the camera looks at. From farther away it is moved more, so that it looks the same.</summary>
internal sealed class CameraShake
{
    private const float Beat = 0.05f;
    private const float NearestZoom = 12;
    private const float Half = 0.5f;
    private const float Swing = MathF.PI / 3;

    private float _strength;
    private float _left;
    private float _waited;
    private Vector3 _offset;

    public void Begin(float strength, float time) => (_strength, _left, _waited, _offset) = (strength, time, 0, Vector3.Zero);

    /// <summary>The offset for this frame; zero between two jolts.</summary>
    public Vector3 Advance(float seconds, float distance)
    {
        if (_left <= 0 || (_waited += seconds) < Beat)
        {
            return Vector3.Zero;
        }
        _offset = _offset == Vector3.Zero
            ? First(distance)
            : -Vector3.Transform(_offset, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Spread() * Swing));
        Vector3 jolt = _offset;
        _left -= _waited;
        _waited = 0;
        if (_left <= 0)
        {
            _offset = Vector3.Zero;
        }
        return jolt;
    }

    private Vector3 First(float distance) =>
        CGameUtility.Direction(new Vector3(Spread(), 0, Spread())) * _strength * ((distance - NearestZoom) / NearestZoom + 1) * Half;

    private static float Spread() => Luck.Any.NextSingle() * 2 - 1;
}

namespace Tiv;

/// <summary>A skill that carries the character to a place. It ends when its time is over or its end has been passed.</summary>
/// <param name="IsUnderWay">True once the server has accepted the dash.</param>
internal sealed record Dash(Vector3 To, float Until = float.PositiveInfinity, bool IsUnderWay = false);

namespace Tiv;

/// <summary>A skill carries somebody along. The player's own is asked for first, and ends with its time or once its end lies behind.</summary>
/// <param name="IsUnderWay">The server has let it begin.</param>
internal sealed record Dash(Vector3 To, float Until = float.PositiveInfinity, bool IsUnderWay = false);

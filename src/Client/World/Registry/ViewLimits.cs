namespace Tiv;

/// <summary>How far outside the picture an object may be and still be shown. Sides and top are shares of the picture's size.</summary>
internal readonly record struct ViewLimits(float Distance, float Side, float Top)
{
    private static readonly ViewLimits s_usual = new(20, 0.2f, 1.6f);

    /// <summary>Large bosses are always shown.</summary>
    private static readonly ViewLimits s_boss = new(4000, 100, 101);

    public static ViewLimits Present => CMapManager.Rules.IsGreatBoss ? s_boss : s_usual;

    public bool Holds(CMainCamera camera, Vector3 position, float height)
    {
        Vector3 at = position + new Vector3(0, height, 0);
        return camera.GetCameraTargetDist(at) <= Distance && Holds(camera.ToViewport(at));
    }

    /// <param name="view">The place in the picture, from 0 to 1 starting at the lower left, and the distance.</param>
    public bool Holds(Vector3 view) => view.Z > 0 && view.X >= -Side && view.X <= 1 + Side && view.Y >= -Side && view.Y <= Top;
}

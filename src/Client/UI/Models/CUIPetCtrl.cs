namespace Tiv;

/// <summary>The pet that windows show.</summary>
internal sealed class CUIPetCtrl : FigureRig<CActorPet>
{
    /// <summary>Of the distance that the tallest side needs.</summary>
    private const float Room = 2.3f;

    /// <summary>Ears and tails swing sideways.</summary>
    private const float Swing = 1.25f;

    /// <summary>Shows the face as well as the flank.</summary>
    private static readonly Quaternion s_turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.6f);

    public CActorPet ActorPet => Actor;

    protected override Vector3 Apart => new(0, -600, 0);

    public static CUIPetCtrl Create() => new Node("PetForWindows").Add<CUIPetCtrl>();

    /// <summary>Large and small ones, long and tall ones fill the picture alike.</summary>
    public void SetCameraForClass()
    {
        (Actor.Node.LocalPosition, Actor.Node.LocalRotation) = (Vector3.Zero, s_turn);
        Vector3[] corners = [.. from renderer in Actor.Node.AllBelow<Renderer>()
                                from vertex in renderer.Mesh?.Data.Vertices ?? []
                                select Vector3.Transform(vertex.Position, renderer.Node.ToWorld) - Node.Position];
        if (corners.Length == 0)
        {
            return;
        }
        (Vector3 low, Vector3 high) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        Actor.Node.LocalPosition = new Vector3(-(low.X + high.X) / 2, 0, 0);
        Look((low.Y + high.Y) / 2, Room * Math.Max(high.Y - low.Y, (high.X - low.X) * Swing * High / Wide));
    }
}

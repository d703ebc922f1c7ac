namespace Tiv;

/// <summary>The 3D pet that is shown in windows. There is only one: a popup takes it, and returns it to the window below.</summary>
internal sealed class CUIPetCtrl : FigureRig<CActorPet>
{
    /// <summary>Distance of the camera as a multiple of the pet's largest side, and additional height for hopping.</summary>
    private const float Room = 2.3f, Hop = 1.25f;

    /// <summary>How far below the picture's middle the pet stands, as a share of its height: where the stage behind it has a shadow.</summary>
    private const float Ground = 0.38f;

    /// <summary>Angles by which tails swing and heads turn, which need room in the picture.</summary>
    private static readonly Quaternion[] s_swings = [.. new[] { -0.45f, 0, 0.45f }
        .Select(static angle => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle))];

    /// <summary>Turns the pet so that its face and its side are visible.</summary>
    private static readonly Quaternion s_turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.6f);

    private readonly List<PetModel> _served = [];
    private uint _shown;

    protected override Vector3 Apart => new(0, -600, 0);

    public static CUIPetCtrl Create() => new Node("PetForWindows").Add<CUIPetCtrl>();

    public void Serve(PetModel window)
    {
        if (!_served.Contains(window))
        {
            _served.Add(window);
        }
        ShowLast();
    }

    public void Leave(PetModel window)
    {
        _served.Remove(window);
        ShowLast();
    }

    private void ShowLast()
    {
        _served.RemoveAll(static window => window == null);
        _served.ForEach(window => window.SetPicture(Picture, window == _served[^1]));
        ACTIVE = _served.Count > 0;
        uint pet = _served.LastOrDefault()?.Pet?.m_nIndex ?? 0;
        if (_shown != pet && pet != 0)
        {
            CResManager.s_Instance.UpdatePetUI(Actor, _served[^1].Pet!.m_PetTable);
            SetCameraForClass();
            Actor.SelectAnimation("Stand", immediately: true);
            Actor.Pose();
        }
        _shown = pet;
    }

    /// <summary>Places the camera so that every pet fills the picture, whatever its size and shape.</summary>
    private void SetCameraForClass()
    {
        (Actor.Node.LocalPosition, Actor.Node.LocalRotation) = (Vector3.Zero, s_turn);
        Vector3[] corners = [.. from renderer in Actor.Node.AllBelow<Renderer>()
                                from vertex in renderer.Mesh?.Data.Vertices ?? []
                                from swing in s_swings
                                select Vector3.Transform(Vector3.Transform(vertex.Position, renderer.Node.ToWorld) - Node.Position, swing)];
        if (corners.Length == 0)
        {
            return;
        }
        Vector3 low = corners.Aggregate(Vector3.Min);
        Vector3 high = corners.Aggregate(Vector3.Max);
        Actor.Node.LocalPosition = new Vector3(-(low.X + high.X) / 2, 0, 0);
        float distance = Room * Math.Max(high.Y * Hop, (high.X - low.X) * High / Wide);
        Look(Ground * 2 * distance * MathF.Tan(Eye.FieldOfView * MathF.PI / 360), distance);
    }
}

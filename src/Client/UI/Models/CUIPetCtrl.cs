namespace Tiv;

/// <summary>The pet that windows show.</summary>
internal sealed class CUIPetCtrl : FigureRig<CActorPet>
{
    /// <summary>Of the distance that the tallest side needs.</summary>
    private const float Room = 2.6f;

    public CActorPet ActorPet => Actor;

    protected override Vector3 Apart => new(0, -600, 0);

    public static CUIPetCtrl Create() => new Node("PetForWindows").Add<CUIPetCtrl>();

    /// <summary>Large and small ones fill the picture alike.</summary>
    public void SetCameraForClass()
    {
        Actor.Node.LocalPosition = Vector3.Zero;
        Look(Actor.m_fBBoxHeight / 2, Room * Math.Max(Actor.m_fBBoxHeight, 2 * Actor.m_fBBoxRadius * High / Wide));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SetCameraForClass();
    }
}

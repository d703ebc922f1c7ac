using System.Collections;

namespace Tiv;

/// <summary>Shows the landing of the character selection behind the login, slowly swaying.</summary>
internal sealed class LandingView : Component
{
    private const float Away = 7;
    private const float Height = 1.7f;
    private const float Sway = 0.12f;
    private const float SwayTime = 40;

    private Vector3 _place;

    /// <summary>Loads the landing. Until it is there, or if it is missing, the login keeps its plain background.</summary>
    public static IEnumerator Open(Picture ground)
    {
        yield return Scenes.Load($"Map_{MapScene.Landing}", add: true);
        if (Node.Named(MapScene.WaitingPlace) is { } place && ground != null)
        {
            var node = new Node("Landing view");
            Camera camera = node.Add<Camera>();
            (camera.Sky, camera.Order) = (true, -1);
            LandingView view = node.Add<LandingView>();
            view._place = place.Position;
            view.OnLateFrame(); // the next picture is drawn before this component's first frame
            ground.Enabled = false;
        }
    }

    protected override void OnLateFrame()
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Sway * MathF.Sin((float)(Clock.RealNow * Math.Tau / SwayTime)));
        Node.Position = _place + Vector3.Transform(new Vector3(0, Height, -Away), turn);
        Node.Rotation = turn;
    }
}

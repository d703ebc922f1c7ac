using System.Collections;

namespace Tiv;

/// <summary>
/// Shows the landing of the character selection behind the login, slowly swaying. At the end of the pier somebody has just
/// arrived with a lamp. Sun, arch, pier and the game's name stand in one line.
/// </summary>
internal sealed class LandingView : Component
{
    private const string Newcomer = "Actor/Npc/newcomer";

    /// <summary>The lamp on the newcomer's staff, measured from their feet.</summary>
    private static readonly Lamp s_carried = new(new Vector3(1.2f, 2f, 0.05f), new Vector3(1, .55f, .2f), 3);

    private const float Away = 7;
    private const float Height = 1.7f;
    private const float LookUp = 0.055f;
    private const float Sway = 0.015f;
    private const float SwayTime = 40;

    /// <summary>Where the newcomer stands, measured from the place of the shown character.</summary>
    private static readonly Vector3 s_pierEnd = new(0, 0, 7.6f);

    private Vector3 _place;

    /// <summary>Loads the landing. Until it is there, or if it is missing, the login keeps its plain background.</summary>
    public static IEnumerator Open(Picture ground)
    {
        yield return Scenes.Load($"Map_{MapScene.Landing}", add: true);
        if (Node.Named(MapScene.WaitingPlace) is { } place && ground != null)
        {
            if (Scenes.Assets?.Get<Template>(Newcomer)?.Create(place) is { } newcomer)
            {
                newcomer.LocalPosition = s_pierEnd;
                newcomer.GetBelow<Animator>()?.Play("Arrived");
                Node.Named("Ground")?.Get<Ground>()?.Lamps.Add(s_carried with { Place = newcomer.Position + s_carried.Place });
            }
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
        Node.Rotation = turn * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -LookUp);
    }
}

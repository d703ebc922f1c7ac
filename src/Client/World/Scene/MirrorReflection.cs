/*
 * Draws the world a second time through a mirrored camera into a texture, which the surface then
 * shows. While the component is shown, Reflect runs from Camera.AboutToDraw and copies the main
 * camera's place and lens. The camera and texture are made when water is first seen, and destroyed
 * on hiding.
 */
namespace Tiv;

/// <summary>Reflects the world in a flat surface such as water. A second camera looks from below, mirrored to the main one.</summary>
internal sealed class MirrorReflection : Component
{
    private const int WaterLayer = 4;

    private readonly int m_TextureSize = 512;
    private readonly float m_ClipPlaneOffset = 0.07f;
    private RenderTexture? m_ReflectionTexture;
    private Camera? _reflection;

    /// <summary>The surface that shows the reflection.</summary>
    public Ground? Surface { get; set; }

    protected override void OnShown() => Camera.AboutToDraw.Add(Reflect);

    protected override void OnHidden()
    {
        Camera.AboutToDraw.Remove(Reflect);
        // The surface lets go of the texture before it is destroyed below.
        if (Surface.Alive() is { } surface)
        {
            surface.Reflection = null;
        }
        DestroyNow(_reflection.Alive()?.Node);
        DestroyNow(m_ReflectionTexture);
        (_reflection, m_ReflectionTexture) = (null, null);
    }

    private void Reflect()
    {
        Camera? seer = Quality.Cheap || Surface == null ? null : Camera.Main;
        if (seer == null || !Surface!.ShowsWater(seer))
        {
            // The camera is only switched off, so that it and its texture can be used again when
            // water comes into view.
            if (_reflection.Alive() is { } idle)
            {
                idle.Enabled = false;
                Surface!.Reflection = null;
            }
            return;
        }
        if (_reflection == null)
        {
            m_ReflectionTexture = new RenderTexture(m_TextureSize, m_TextureSize);
            _reflection = new Node("Mirror").Add<Camera>();
            _reflection.Target = m_ReflectionTexture;
        }
        _reflection.Enabled = true;
        _reflection.Node.Position = seer.Node.Position;
        _reflection.Node.Rotation = seer.Node.Rotation;
        _reflection.FieldOfView = seer.FieldOfView;
        _reflection.Aspect = seer.Aspect;
        _reflection.Near = seer.Near;
        _reflection.Far = seer.Far;
        (_reflection.ClearColor, _reflection.Sky) = (seer.ClearColor, seer.Sky);
        // Clears bit 4, so the water isn't drawn into its own reflection.
        _reflection.Layers = seer.Layers & ~(1 << WaterLayer);
        Vector3 up = Vector3.Transform(Vector3.UnitY, Node.Rotation);
        // Points on the plane satisfy up · p + D = 0. For level water at height 10, D is -10.07,
        // which puts the mirror 0.07 above the surface.
        _reflection.Mirror = new Plane(up, -Vector3.Dot(up, Node.Position) - m_ClipPlaneOffset);
        Surface!.Reflection = m_ReflectionTexture;
    }
}

namespace Tiv;

/// <summary>Scenery that becomes transparent while it hides the player from the camera.</summary>
internal sealed class CObjectAlpha : Component
{
    /// <summary>Cosine of the largest angle at which scenery counts as in front of the player, slightly more than a right angle.</summary>
    private const float Before = -15 * MathF.PI / 180;

    private const float FadeTime = 0.35f;

    private readonly List<Renderer> _renderers = [];
    private Vector3 m_vCenter;
    private bool m_blOn;
    private float _gone;

    public static List<CObjectAlpha> s_listObjectAlpha { get; } = [];

    /// <summary>True if its position is the middle of its visible parts instead of its node's.</summary>
    public bool m_blUseCenterPos { get; set; }

    /// <summary>True for low scenery. It only becomes transparent in conversations; at other times characters behind it shine through.</summary>
    public bool OnlyInTalks { get; set; }

    /// <summary>Objects that are hidden together with it.</summary>
    public Node[] m_ChildObjects { get; set; } = [];

    public Vector3 Position => m_blUseCenterPos ? m_vCenter : Node.Position;

    /// <summary>True if it hides the player. It begins to fade in the next frame.</summary>
    public bool On
    {
        get => m_blOn;
        set
        {
            if (m_blOn != value)
            {
                m_blOn = value;
                if (CMainCamera.HasInstance)
                {
                    CMainCamera.s_Instance.AddObjectAlpha(this);
                }
            }
        }
    }

    public static bool Hides(Vector3 view, Vector3 scenery, Vector3 target) =>
        Vector3.Dot(CGameUtility.Direction(CGameUtility.Flat(view)), CGameUtility.FlatDirection(scenery, target)) > Before;

    /// <summary>Fades in or out by one frame; true when finished. The shadow stays, and so do parts that don't hide the player.</summary>
    public bool Step()
    {
        float end = m_blOn ? 1 : 0;
        float step = Clock.Delta / FadeTime;
        _gone = Math.Clamp(end, _gone - step, _gone + step);
        foreach (Node child in m_ChildObjects)
        {
            if (child != null)
            {
                child.ActiveSelf = _gone < 1;
            }
        }
        foreach (Renderer renderer in _renderers)
        {
            foreach (Material material in renderer == null ? [] : renderer.Materials)
            {
                material.Set("_Opening", _gone);
            }
        }
        return _gone == end;
    }

    protected override void OnCreate()
    {
        Node.Layer = WorldLayer.InGameAlpha;
        s_listObjectAlpha.Add(this);
    }

    protected override void OnStart()
    {
        foreach (Node child in m_ChildObjects)
        {
            if (child != null)
            {
                child.ActiveBelow(_renderers);
            }
        }
        foreach (Renderer renderer in Node.ActiveBelow<Renderer>())
        {
            if (!_renderers.Contains(renderer))
            {
                _renderers.Add(renderer);
            }
        }
        m_vCenter = Node.Position;
        Vector3 sum = Vector3.Zero;
        foreach (Renderer renderer in _renderers)
        {
            renderer.Node.Layer = WorldLayer.InGameAlpha;
            if (renderer.Node.Get<Collider>() == null)
            {
                renderer.Node.Add<MeshCollider>().Mesh = renderer.Mesh?.Data;
            }
            sum += renderer.Node.Position;
        }
        if (_renderers.Count > 0)
        {
            m_vCenter = sum / _renderers.Count;
        }
    }

    protected override void OnDestroyed() => s_listObjectAlpha.Remove(this);
}

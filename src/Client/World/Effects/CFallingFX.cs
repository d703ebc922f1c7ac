namespace Tiv;

/// <summary>An area with falling leaves or snow. It shows the effect around the player while they are in it.</summary>
internal sealed class CFallingFX : Component
{
    public Node? m_FXPrefab;

    private Node? m_LoadFallingFX;
    private bool m_blOn;

    public bool On
    {
        get => m_blOn;
        set
        {
            if (value == m_blOn || !CActorMyPlayer.HasInstance || m_FXPrefab == null)
            {
                return;
            }
            m_blOn = value;
            m_LoadFallingFX = m_LoadFallingFX.Alive() ?? m_FXPrefab.Copy(null); // it may have been destroyed with the player
            m_LoadFallingFX.SetParent(value ? CActorMyPlayer.s_Instance.Node : Node, keepWorld: false);
            m_LoadFallingFX.LocalPosition = Vector3.Zero;
            m_LoadFallingFX.LocalRotation = Quaternion.Identity;
            m_LoadFallingFX.ActiveSelf = value;
        }
    }

    protected override void OnCreate() => WorldLayer.Set(Node, WorldLayer.InGameFalling);

    protected override void OnStart()
    {
        foreach (Renderer renderer in Node.ActiveBelow<Renderer>())
        {
            renderer.Enabled = false;
            if (renderer.Node.Get<Collider>() == null)
            {
                renderer.Node.Add<MeshCollider>().Mesh = renderer.Mesh?.Data;
            }
        }
    }

    protected override void OnDestroyed() => Destroy(m_LoadFallingFX);
}

namespace Tiv;

/// <summary>The visible model of an object. It is attached when it has loaded, and returned to its pool when the object leaves the view.</summary>
internal abstract partial class CObjectBase
{
    /// <summary>The model's child with this name marks the size of the object and isn't drawn.</summary>
    private const string BodyBox = "BBox";
    private const string HeadBone = "Bip01 Head";
    private const float ShadowMargin = 2;

    /// <summary>Height from which on a creature in front of the player's character hides them, in metres.</summary>
    private const float HidesPlayer = 1.6f;

    protected float m_fLocalScale = 1;

    /// <summary>The model to load first.</summary>
    protected string m_strBaseResPath = "";
    private string m_strCurrResPath = "";

    /// <summary>The model's original size; null before the first model.</summary>
    private Vector3? m_vBackupScale;
    private bool m_blInViewport;
    private Footing? _footing;

    /// <summary>False for gates and floating things, which have no shadow or rings around their feet.</summary>
    protected virtual bool HasFooting => true;

    public Node? m_Resource { get; protected set; }
    public List<Renderer> m_Renderers { get; } = [];
    public float m_fBBoxRadius { get; set; } = 0.3f;
    public float m_fBBoxHeight { get; set; } = 1.8f;

    /// <summary>How far the head is in front of the body's middle. The name is shown there, as it would otherwise be above whoever stands behind.</summary>
    public float HeadAhead { get; private set; }
    public Vector3 m_vBBoxSize { get; set; } = Vector3.One;

    /// <summary>True while the model waits to be loaded.</summary>
    public bool m_blInLoading { get; set; }

    /// <summary>True if the object is in the camera's view. When it leaves, the target lists remove it.</summary>
    public virtual bool InViewport
    {
        get => m_blInViewport;
        set
        {
            if (m_blInViewport && !value)
            {
                Broker.Publish(new WorldMessages.OutOfReach(this));
            }
            m_blInViewport = value;
        }
    }

    /// <summary>Attaches a model; the former one returns to its pool.</summary>
    public virtual void UpdateResource(Node? model, string path)
    {
        if (m_Resource != null && m_Resource != model)
        {
            RestoreResource();
        }
        if (model != null && m_Resource != model)
        {
            (m_Resource, m_strCurrResPath) = (model, path);
            model.SetParent(Node, keepWorld: false);
            (model.LocalPosition, model.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
            model.ActiveSelf = true;
        }
        if (m_Resource != null)
        {
            TakeOver(m_Resource);
        }
        RefreshNavObstacle();
        SetObjectShadow();
        CResManager.UpdateVisibleCount = m_eObjectType;
    }

    /// <summary>Returns the model to its pool and removes the label.</summary>
    public virtual void RestoreResource()
    {
        if (m_Resource != null)
        {
            LeaveLabel();
            RestoreResourceParts();
            CResManager.UpdateVisibleCount = m_eObjectType;
        }
    }

    /// <summary>Returns the model to its pool but keeps the label, because another model follows.</summary>
    public virtual void RestoreResourceParts()
    {
        if (m_Resource == null)
        {
            return;
        }
        SelectObject = ESelect.ST_NONE;
        RimFx = false;
        ResetShade();
        StopMaterialFx();
        ResetScale();
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.RestoreResource(m_Resource, m_strCurrResPath, CResManager.ERestoreType.OBJECT_RESOURCE, this);
        }
        ForgetModel();
    }

    /// <summary>Restores the model's original size, for windows.</summary>
    public void ResetScale()
    {
        if (m_Resource != null && m_vBackupScale is { } own)
        {
            m_Resource.LocalScale = own;
        }
    }

    /// <summary>Applies the options for shadows. Characters always become darker inside a shadow.</summary>
    public void SetObjectShadow()
    {
        foreach (Renderer renderer in m_Renderers)
        {
            renderer.CastsShadow = COption.GraphicShadow >= COption.EGraphicOption.HIGH;
            renderer.ShinesThrough = IsMyPlayer;
            renderer.Opens = this is CActorMonster && m_fBBoxHeight > HidesPlayer;
        }
        if (HasFooting)
        {
            _footing ??= Node.Add<Footing>();
            _footing.Body = m_Renderers;
            (_footing.Radius, _footing.Height) = (m_fBBoxRadius * ShadowMargin, m_fBBoxHeight);
            _footing.Sides = m_Resource?.Find(BodyBox) == null
                ? new Vector2(_footing.Radius)
                : new Vector2(m_vBBoxSize.X, m_vBBoxSize.Z) / 2 * ShadowMargin;
            _footing.HasShadow = Footing.NeedsShadow(moves: m_Resource?.GetBelow<Animator>()?.Skeleton != null);
        }
    }

    protected void ForgetModel()
    {
        m_Renderers.Clear();
        m_Resource = null;
        m_strCurrResPath = "";
        m_blInLoading = false;
    }

    private void TakeOver(Node model)
    {
        ESelect selected = SelectObject;
        SelectObject = ESelect.ST_NONE;
        RimFx = false;
        m_Renderers.Clear();
        model.ActiveBelow(m_Renderers);
        WorldLayer.Set(model, Node.Layer);
        Node? moved = model.GetBelow<Animator>()?.Node;
        if (moved != null && moved.Get<CEventHandler>() == null)
        {
            moved.Add<CEventHandler>();
        }
        m_vBackupScale ??= model.LocalScale;
        model.LocalScale = m_fLocalScale * m_vBackupScale.Value;
        HeadAhead = moved?.Get<Animator>()?.Skeleton is { } bones && bones.IndexOf(HeadBone) is >= 0 and var head
            ? bones.Standing[head].Z * model.LocalScale.Z : 0;
        if (model.Find(BodyBox) is { } box)
        {
            Vector3 size = Vector3.Abs(box.LocalScale * model.LocalScale);
            m_vBBoxSize = size;
            m_fBBoxRadius = Math.Max(size.X, size.Z) / 2;
            m_fBBoxHeight = size.Y;
            box.ActiveSelf = false;
        }
        else if (m_eObjectKind == EObjectKind.OK_ACTOR)
        {
            ResetSize(); // the former model may have had another size
        }
        SelectObject = selected;
    }

    private void ResetSize() => (m_fBBoxRadius, m_fBBoxHeight, m_vBBoxSize) = (0.3f, 1.8f, Vector3.One);

    private void ResetBody()
    {
        ResetSize();
        (m_fLocalScale, m_vBackupScale) = (1, null);
    }
}

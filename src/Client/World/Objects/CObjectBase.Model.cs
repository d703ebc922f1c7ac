namespace Tiv;

/// <summary>
/// The model under the shell: placed when it has loaded, given back to its pool when the object is out of view. It brings its
/// own size.
/// </summary>
internal abstract partial class CObjectBase
{
    /// <summary>A child of that name is as large as the object and isn't drawn.</summary>
    private const string BodyBox = "BBox";
    private const string HeadBone = "Bip01 Head";
    private const float ShadowMargin = 2;

    protected float m_fLocalScale = 1;

    /// <summary>Asked for when the object is initialised.</summary>
    protected string m_strBaseResPath = "";
    private string m_strCurrResPath = "";

    /// <summary>The model's own size; null until the first one has come.</summary>
    private Vector3? m_vBackupScale;
    private bool m_blInViewport;
    private Footing? _footing;

    /// <summary>Gates and what floats are no bodies that stand somewhere.</summary>
    protected virtual bool HasFooting => true;

    public Node? m_Resource { get; protected set; }
    public List<Renderer> m_Renderers { get; } = [];
    public float m_fBBoxRadius { get; set; } = 0.3f;
    public float m_fBBoxHeight { get; set; } = 1.8f;

    /// <summary>How far before its middle it carries its head: a name over the middle would stand over whoever is behind.</summary>
    public float HeadAhead { get; private set; }
    public Vector3 m_vBBoxSize { get; set; } = Vector3.One;

    /// <summary>Its model waits in the queue.</summary>
    public bool m_blInLoading { get; set; }

    /// <summary>The camera sees its place. What leaves the view can't be fought from the lists any more.</summary>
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

    /// <summary>Takes a model for its own; the one before goes back to its pool.</summary>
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

    /// <summary>Gives the model back, and lets the label go with it.</summary>
    public virtual void RestoreResource()
    {
        if (m_Resource != null)
        {
            LeaveLabel();
            RestoreResourceParts();
            CResManager.UpdateVisibleCount = m_eObjectType;
        }
    }

    /// <summary>Gives the model back and keeps the label: a new look is on its way.</summary>
    public virtual void RestoreResourceParts()
    {
        if (m_Resource == null)
        {
            return;
        }
        SelectObject = ESelect.ST_NONE;
        RimFx = false;
        StopMaterialFx();
        ResetScale();
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.RestoreResource(m_Resource, m_strCurrResPath, CResManager.ERestoreType.OBJECT_RESOURCE, this);
        }
        ForgetModel();
    }

    /// <summary>The model in its own size, for windows.</summary>
    public void ResetScale()
    {
        if (m_Resource != null && m_vBackupScale is { } own)
        {
            m_Resource.LocalScale = own;
        }
    }

    /// <summary>By the player's choice. Every figure darkens where it steps into a shadow.</summary>
    public void SetObjectShadow()
    {
        foreach (Renderer renderer in m_Renderers)
        {
            renderer.CastsShadow = COption.GraphicShadow >= COption.EGraphicOption.HIGH;
            renderer.ShinesThrough = IsMyPlayer;
            renderer.Opens = this is CActorMonster { IsGreat: true };
        }
        if (HasFooting)
        {
            _footing ??= Node.Add<Footing>();
            _footing.Body = m_Renderers;
            (_footing.Radius, _footing.Height) = (m_fBBoxRadius * ShadowMargin, m_fBBoxHeight);
            _footing.Sides = m_Resource?.Find(BodyBox) == null ? new Vector2(_footing.Radius) : new Vector2(m_vBBoxSize.X, m_vBBoxSize.Z) / 2 * ShadowMargin;
            bool hasBones = m_Resource?.GetBelow<Animator>()?.Skeleton != null; // the sun's moving shadows are theirs alone
            _footing.HasShadow = COption.GraphicShadow == COption.EGraphicOption.MIDDLE || (COption.GraphicShadow > COption.EGraphicOption.MIDDLE && (Quality.Cheap || !hasBones));
        }
    }

    protected void ForgetModel()
    {
        m_Renderers.Clear();
        (m_Resource, m_strCurrResPath, m_blInLoading) = (null, "", false);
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
        HeadAhead = moved?.Get<Animator>()?.Skeleton is { } bones && bones.IndexOf(HeadBone) is >= 0 and var head ? bones.Standing[head].Z * model.LocalScale.Z : 0;
        if (model.Find(BodyBox) is { } box)
        {
            Vector3 size = Vector3.Abs(box.LocalScale * model.LocalScale);
            (m_vBBoxSize, m_fBBoxRadius, m_fBBoxHeight) = (size, Math.Max(size.X, size.Z) / 2, size.Y);
            box.ActiveSelf = false;
        }
        else if (m_eObjectKind == EObjectKind.OK_ACTOR)
        {
            ResetSize(); // the one before may have been an otter's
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

/*
 * Loads, shows and removes the model of a map object and keeps its label, clickable box and
 * animation in step with its state. InitObject sets up the box and the HUD, then sets InViewport,
 * whose setter requests the model; UpdateResource later finds the animator and effects in it and
 * shows the present state. Leaving the viewport gives the model back and forgets both. Whether the
 * object is available is stored by the derived class, so SetState writes through Available and
 * then refreshes what depends on it.
 */
namespace Tiv;

/// <summary>Objects of a map that aren't characters: areas, levers, gates and things that can be destroyed.</summary>
internal abstract partial class CMapObjectBase : CObjectBase
{
    private const float LabelHeight = 1.1f;
    private const float RestOfDead = 2;

    private CObjectFX? m_ObjectFX;
    private BoxCollider? m_Collider;

    public CEnterObject? EnterObject { get; set; }

    public abstract bool Available { get; set; }

    public override bool IsAlive => Available;

    public override bool InViewport
    {
        get => base.InViewport;
        set
        {
            if (value && m_Resource == null && !m_blInLoading && EnterObject != null)
            {
                CResManager.s_Instance.AddObjectLoading(this, EnterObject.ResPath, isBatchRes: true);
            }
            else if (!value && m_Resource != null)
            {
                RestoreResource();
            }
            base.InViewport = value;
        }
    }

    public override Color GetDefaultColor() => Available ? Color.White : new Color(0.5f, 0.5f, 0.5f);

    public override void CreateHud()
    {
        base.CreateHud();
        m_UILabelTop?.Init(this, LabelHeight, GetName(), "", checkViewport: false, m_eObjectType);
        SetState(Available);
    }

    /// <summary>Sets whether the object can be used, and shows it.</summary>
    public virtual void SetState(bool available)
    {
        if (EnterObject != null)
        {
            Available = available;
            SizeBody();
            SetLabelColor();
            m_ObjectFX.Alive()?.SetAvailable(available);
        }
        // An empty name means that no animation has been chosen for this model yet, so a later
        // change of state doesn't interrupt a running one.
        if (m_strCurAni.Length == 0 && m_eObjectKind != EObjectKind.OK_INTERACTION)
        {
            ShowHealth(atEnd: false);
        }
    }

    public override void UpdateResource(Node? model, string path)
    {
        base.UpdateResource(model, path);
        SizeBody();
        Node holder = m_Resource ?? Node;
        m_ObjectFX = holder.GetBelow<CObjectFX>();
        m_Animation = holder.GetBelow<Animator>();
        SetState(Available);
        if (m_eObjectKind != EObjectKind.OK_INTERACTION)
        {
            // SetState may just have started the broken animation from its beginning. This second
            // call jumps to its last pose, so an object that was broken earlier doesn't collapse
            // again when it comes into view.
            ShowHealth(atEnd: true);
        }
    }

    public override void RestoreResource()
    {
        if (m_Resource != null)
        {
            base.RestoreResource();
            m_ObjectFX = null;
            m_Animation = null;
            m_strCurAni = "";
        }
    }

    public override void SetDead()
    {
        base.SetDead();
        NavObstacle = false;
        SetState(available: false);
        RimFx = false;
        // SelectAnimation returns the former name if the model lacks the clip, so the comparison
        // tells whether it really plays. It comes after SetState, which may itself start an
        // animation.
        if (SelectAnimation(Death, immediately: true, loop: false) == Death)
        {
            m_fMaterialFxRunTick = m_Animation.Alive()?.State(Death)?.Length ?? 0;
        }
        else
        {
            m_fMaterialFxRunTick = float.Epsilon; // objects without a falling animation fade away at once
        }
        if (m_blIsLocalObject)
        {
            // With a death animation of 1.5 seconds the object is removed after 3.5; without one,
            // after about 2.
            m_fSelfRemoveObjectTick = m_fMaterialFxRunTick + RestOfDead;
        }
    }

    public override void ClearObject()
    {
        base.ClearObject();
        (EnterObject, m_eHpState) = (null, EHpState.E_NONE);
    }

    /// <summary>Called at the end of each derived class's initialisation.</summary>
    protected void InitObject(string id, string name, EObjectKind kind, EObjectBaseType type, bool isLocal)
    {
        // EnterObject and the derived class's own data must be set before this call, because
        // CreateHud and InViewport already read them.
        InitBase(id, name, kind, type, isLocal);
        if (kind != EObjectKind.OK_AREA)
        {
            m_Collider ??= Node.Add<BoxCollider>();
        }
        SizeBody();
        CreateHud();
        if (CMapManager.HasInstance && CMapManager.s_Instance.FinObject(BatchIndex) is { } placed)
        {
            ShowType = (EShowType)placed.m_objectProperties.m_nShowType;
        }
        InViewport = ShowType == EShowType.ST_ON;
    }

    /// <summary>Makes the clickable area as large as the model. Objects that neither block the way nor can be used now don't take clicks.</summary>
    private void SizeBody()
    {
        if (m_Collider != null)
        {
            m_Collider.Enabled = m_blEnableNavObstacle || IsAlive;
            m_Collider.Size = m_vBBoxSize;
            // The box is centred at half its height, so that it stands on the object's origin: a
            // height of 3 gives a centre at 1.5.
            m_Collider.Center = new Vector3(0, m_fBBoxHeight / 2, 0);
        }
    }
}

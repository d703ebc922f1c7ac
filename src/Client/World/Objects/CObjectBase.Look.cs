namespace Tiv;

/// <summary>How selected objects are marked, the flash of an object that is hit, and how dark whoever stands aside in a fight is.</summary>
internal abstract partial class CObjectBase
{
    private const float RimTime = 0.15f;
    private const float RimFlash = 0.2f;

    /// <summary>Radius of a body, in metres, up to which it flashes fully. Great ones are hit by many at once, and would always look pale.</summary>
    private const float Small = 0.6f;

    /// <summary>Brightness of whoever has no part in the player's fight, the seconds until they are that dark, and until they are bright again.</summary>
    private const float Aside = 0.72f, Darkens = 0.5f, Brightens = 2;

    /// <summary>Seconds for which somebody has a part in the player's fight after each of their blows.</summary>
    private const double TakesPart = 3;
    private const float Darkened = 0.25f;
    private const float RingMargin = 1.6f;

    /// <summary>No red rings, as red on the ground means danger.</summary>
    private static readonly Color s_SelectAttackColor = Color.Parse("#FFD23A");
    private static readonly Color s_SelectColor = Color.Parse("#38B6FF");

    private SelectionRing? _ring;
    private ESelect _selection;
    private bool _hasRim;
    private float _rimTime, _shade = 1;
    private double _takesPartUntil;
    private double _dissolvedAt = double.PositiveInfinity;

    public enum ESelect
    {
        ST_NONE, ST_SELECT, ST_ATTACK_TARGET,

        /// <summary>Darkened, because the object can't be used.</summary>
        ST_DISABLE,
    }

    public bool MaterialFxRunning { get; private set; }

    public virtual ESelect SelectObject
    {
        get => _selection;
        set
        {
            if (!IsTargeting || value == _selection)
            {
                return;
            }
            RimFx = false;
            bool darkens = value == ESelect.ST_DISABLE != (_selection == ESelect.ST_DISABLE);
            _selection = value;
            if (darkens)
            {
                Tint();
            }
            ShowRing(value is ESelect.ST_SELECT or ESelect.ST_ATTACK_TARGET);
        }
    }

    /// <summary>Lets the object flash for a moment.</summary>
    public bool RimFx
    {
        get => _hasRim;
        set
        {
            _rimTime = 0;
            if (value == _hasRim)
            {
                return;
            }
            _hasRim = value;
            float flash = value ? RimFlash * Math.Min(1, Small / m_fBBoxRadius) : 0;
            if (value && m_Resource.Alive()?.GetBelow<CEventHandler>() is { m_blApplyRimValue: true } own)
            {
                flash *= own.m_fRimLevel / CEventHandler.RimLevel;
            }
            flash *= IsMyPlayer ? 0.5f : 1; // weaker, as the player is hit so often that the character would look pale
            foreach (Renderer renderer in m_Renderers)
            {
                Array.ForEach(renderer.Materials, material => material.Set("_Flash", flash));
            }
        }
    }

    /// <summary>True if the body has dissolved completely. It reappears when the character revives.</summary>
    public bool IsDissolved => MaterialFxRunning && Clock.Now >= _dissolvedAt;

    /// <summary>Dissolves the whole model, or lets it appear again.</summary>
    public void RunMaterialFx(float fTime, bool blReverse, float fAdditionTime)
    {
        _dissolvedAt = blReverse ? Clock.Now + fTime : double.PositiveInfinity;
        SelectObject = ESelect.ST_NONE;
        RimFx = false;
        foreach (Renderer renderer in m_Renderers)
        {
            (renderer.Node.Get<CMaterialFx>() ?? renderer.Node.Add<CMaterialFx>()).Run(fTime, blReverse, fAdditionTime);
            MaterialFxRunning = true;
        }
    }

    public void StopMaterialFx()
    {
        if (!MaterialFxRunning)
        {
            return;
        }
        (MaterialFxRunning, _dissolvedAt) = (false, double.PositiveInfinity);
        foreach (Renderer renderer in m_Renderers)
        {
            renderer.Node.Get<CMaterialFx>()?.Stop();
        }
    }

    private void UpdateRim()
    {
        if (_hasRim && (_rimTime += Clock.Delta) >= RimTime)
        {
            RimFx = false;
        }
    }

    private void ShowRing(bool on)
    {
        if (on)
        {
            _ring ??= Node.Add<SelectionRing>();
            _ring.Color = _selection == ESelect.ST_ATTACK_TARGET ? s_SelectAttackColor : s_SelectColor;
            _ring.Radius = m_fBBoxRadius * RingMargin;
        }
        if (_ring != null)
        {
            _ring.Enabled = on;
        }
    }

    /// <summary>Called when this object strikes at somebody.</summary>
    private void TakePart(EObjectBaseType type, uint target)
    {
        if (CActorMyPlayer.HasInstance
            && CActorMyPlayer.s_Instance is var player
            && CResManager.s_Instance.FindObject(type, target) is { } struck
            && (struck == player || player.IsAttackTarget(struck)))
        {
            _takesPartUntil = Clock.Now + TakesPart;
        }
    }

    private bool StandsAside => this is CActorBase
        && CActorMyPlayer.HasInstance
        && CActorMyPlayer.s_Instance is { IsAtBlows: true } player
        && Clock.Now >= _takesPartUntil
        && this != player
        && this != player.GetPet
        && !player.IsAttackTarget(this)
        && !player.IsSelectedObject(this);

    private void UpdateShade()
    {
        float goal = StandsAside ? Aside : 1;
        if (_shade != goal && m_Resource != null)
        {
            float step = (1 - Aside) * Clock.Delta;
            _shade = goal < _shade ? Math.Max(goal, _shade - step / Darkens) : Math.Min(goal, _shade + step / Brightens);
            Tint();
        }
    }

    /// <summary>Gives a model back as bright as it came.</summary>
    private void ResetShade()
    {
        if (_shade < 1)
        {
            _shade = 1;
            Tint();
        }
    }

    private void Tint()
    {
        float bright = _shade * (_selection == ESelect.ST_DISABLE ? Darkened : 1);
        var color = new Color(bright, bright, bright);
        foreach (Renderer renderer in m_Renderers)
        {
            Array.ForEach(renderer.Materials, material => material.Set("_Color", color));
        }
    }
}

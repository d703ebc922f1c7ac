namespace Tiv;

/// <summary>How selected objects are marked, and the flash of an object that is hit.</summary>
internal abstract partial class CObjectBase
{
    private const float RimTime = 0.15f;
    private const float RimFlash = 0.12f;
    private const float Darkened = 0.25f;
    private const float RingMargin = 1.6f;

    /// <summary>No red rings, as red on the ground means danger.</summary>
    private static readonly Color s_SelectAttackColor = Color.Parse("#FFD23A");
    private static readonly Color s_SelectColor = Color.Parse("#38B6FF");

    private SelectionRing? _ring;
    private ESelect _selection;
    private bool _hasRim;
    private float _rimTime;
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
            if (value == ESelect.ST_DISABLE != (_selection == ESelect.ST_DISABLE))
            {
                Tint(value == ESelect.ST_DISABLE ? new Color(Darkened, Darkened, Darkened) : Color.White);
            }
            _selection = value;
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
            float flash = value ? RimFlash : 0;
            if (value && m_Resource.Alive()?.GetBelow<CEventHandler>() is { m_blApplyRimValue: true } own)
            {
                flash = RimFlash * own.m_fRimLevel / CEventHandler.RimLevel;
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

    private void Tint(Color color)
    {
        foreach (Renderer renderer in m_Renderers)
        {
            Array.ForEach(renderer.Materials, material => material.Set("_Color", color));
        }
    }
}

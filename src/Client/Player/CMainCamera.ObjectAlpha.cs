namespace Tiv;

/// <summary>Makes scenery transparent if it hides the player, and switches off what is far away.</summary>
internal sealed partial class CMainCamera
{
    private const float ScanTime = 0.33f;
    private const float Still = 0.1f;

    /// <summary>
    /// The parts of a figure that are checked: this far from its middle to the sides and up, and down to its feet. With a higher
    /// value, houses behind the figure would count, too.
    /// </summary>
    private const float BodySize = 0.3f, BodyLength = 0.7f;

    /// <summary>The same for two people who talk, as their outlines and some room around them should be visible.</summary>
    private const float TalkerSize = 1.2f;

    /// <summary>In metres. Thinner scenery isn't found, such as an awning seen from the side.</summary>
    private const float Thin = 0.1f;

    private const float FallingHeight = 10;

    private readonly List<CObjectAlpha> m_listObjectAlpha = [];
    private readonly List<CObjectAlpha> _changing = [];
    private readonly HashSet<CObjectAlpha> m_listActive = [];
    private readonly List<CFallingFX> m_listFallingFX = [];
    private readonly List<Hit> _hits = [];
    private readonly Pause _scans = new(ScanTime);
    private Vector3 _lookedFrom;
    private bool _fights;

    /// <summary>Checks again at once instead of waiting for the player or the camera to move.</summary>
    public bool ForcedUpdateObjectAlpha { get; set; }

    /// <summary>Up to this distance scenery is switched on, and scenery behind the camera is checked, too.</summary>
    public float m_fObjectAlphaDirOffset { get; set; } = 30;

    /// <summary>True if the map has areas with falling leaves or snow.</summary>
    public bool m_blUpdateFallingFX { get; set; }

    /// <summary>Begins to fade the scenery out or in, from the next frame on.</summary>
    public void AddObjectAlpha(CObjectAlpha scenery)
    {
        if (!_changing.Contains(scenery))
        {
            _changing.Add(scenery);
        }
    }

    private void StepObjectAlpha() => _changing.RemoveAll(static scenery => scenery == null || scenery.Step());

    private void UpdateObjectAlpha()
    {
        bool fights = CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsFighting;
        ForcedUpdateObjectAlpha |= _fights && !fights;
        _fights = fights;
        bool stands = CActorMyPlayer.HasInstance && m_Target == CActorMyPlayer.s_Instance.Node && !CActorMyPlayer.s_Instance.IsMoved
            && Vector3.Distance(m_vCurrPos, _lookedFrom) < Still; // in a conversation the camera moves, though the player doesn't
        if (!ForcedUpdateObjectAlpha && (stands || _scans.Runs))
        {
            return;
        }
        ForcedUpdateObjectAlpha = false;
        _scans.Begin();
        _lookedFrom = m_vCurrPos;
        float shown = View is View.Film ? ActorDistance : m_fObjectAlphaDirOffset; // from low down one sees as far as the other bank
        foreach (CObjectAlpha scenery in CObjectAlpha.s_listObjectAlpha)
        {
            scenery.Node.ActiveSelf = Vector3.Distance(m_vCurrTarget, scenery.Node.Position) <= shown;
        }
        if (m_blUpdateFallingFX)
        {
            UpdateFalling();
        }
        FindHiding();
    }

    private void FindHiding()
    {
        m_listActive.Clear();
        FindBefore(_camera.Uncovered.From, m_vCurrPos, m_listActive);
        if (_camera.Uncovered.To != _camera.Uncovered.From)
        {
            FindBefore(_camera.Uncovered.To, m_vCurrPos, m_listActive);
        }
        if (Speaker != null)
        {
            FindThin(_camera.Uncovered.From);
            FindThin(_camera.Uncovered.To);
            FindBesideWords();
        }
        for (int i = m_listObjectAlpha.Count - 1; i >= 0; i--)
        {
            // during a fight, what is transparent stays so: it would change with each step
            if (m_listObjectAlpha[i] == null || (!_fights && !m_listActive.Contains(m_listObjectAlpha[i])))
            {
                if (m_listObjectAlpha[i] != null)
                {
                    m_listObjectAlpha[i].On = false;
                }
                m_listObjectAlpha.RemoveAt(i);
            }
        }
        foreach (CObjectAlpha scenery in m_listActive)
        {
            scenery.On = true;
            if (!m_listObjectAlpha.Contains(scenery))
            {
                m_listObjectAlpha.Add(scenery);
            }
        }
    }

    private void FindBefore(Vector3 seen, Vector3 eye, HashSet<CObjectAlpha> found)
    {
        Vector3 view = CGameUtility.Direction(seen - eye);
        if (view == Vector3.Zero)
        {
            return;
        }
        float length = Vector3.Distance(seen, eye) + m_fObjectAlphaDirOffset;
        (float wide, float low) = Speaker == null ? (BodySize, BodyLength) : (TalkerSize, TalkerSize);
        Vector3 side = CGameUtility.Direction(Vector3.Cross(view, Vector3.UnitY)) * wide;
        Vector3 up = Vector3.Cross(side, view);
        // a pillar may hide half a figure
        foreach (Vector3 part in (ReadOnlySpan<Vector3>)[Vector3.Zero, side, -side, up, up * (-low / wide)])
        {
            FindAlong(new Ray(eye + part - view * m_fObjectAlphaDirOffset, view), length, seen, found);
        }
    }

    /// <summary>Checks the whole height of a person who talks, in small steps.</summary>
    private void FindThin(Vector3 seen)
    {
        for (float height = -BodyLength; height < BodyLength; height += Thin)
        {
            Vector3 part = seen + height * Vector3.UnitY;
            FindAlong(new Ray(m_vCurrPos, CGameUtility.Direction(part - m_vCurrPos)),
                Vector3.Distance(part, m_vCurrPos), seen, m_listActive);
        }
    }

    /// <summary>Makes stalls transparent that cover the free space beside the text, though they hide nobody.</summary>
    private void FindBesideWords()
    {
        foreach (Ray way in BesideWords(m_vCurrPos, TalkYaw))
        {
            Collision.Cast(way, HoldDistance, WorldLayer.Mask(WorldLayer.InGameAlpha), _hits);
            m_listActive.UnionWith(_hits.Select(static hit => hit.Collider.Node.GetAbove<CObjectAlpha>())
                .OfType<CObjectAlpha>()
                .Where(static scenery => scenery.OnlyInTalks));
        }
    }

    private void FindAlong(in Ray ray, float length, Vector3 seen, HashSet<CObjectAlpha> found)
    {
        Collision.Cast(ray, length, WorldLayer.Mask(WorldLayer.InGameAlpha), _hits);
        foreach (Hit hit in _hits)
        {
            if (hit.Collider.Node.GetAbove<CObjectAlpha>() is { } scenery && (Speaker != null || !scenery.OnlyInTalks)
                && CObjectAlpha.Hides(ray.Direction, scenery.Position, seen))
            {
                found.Add(scenery);
            }
        }
    }

    private void UpdateFalling()
    {
        Collision.Cast(new Ray(m_vCurrTarget, -Vector3.UnitY), FallingHeight, WorldLayer.Mask(WorldLayer.InGameFalling), _hits);
        foreach (Hit hit in _hits)
        {
            if (hit.Collider.Node.Get<CFallingFX>() is { } place && !m_listFallingFX.Contains(place))
            {
                place.On = true;
                m_listFallingFX.Add(place);
            }
        }
        m_listFallingFX.RemoveAll(place =>
        {
            bool left = place == null || !_hits.Exists(hit => hit.Collider.Node == place.Node);
            if (left && place != null)
            {
                place.On = false;
            }
            return left;
        });
    }
}

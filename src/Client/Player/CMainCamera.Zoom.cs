namespace Tiv;

/// <summary>Zoom and gestures: a pinch zooms, a tap selects, and a swipe turns the camera or selects targets.</summary>
internal sealed partial class CMainCamera
{
    public const float c_fBaseCamRotY = 45;
    private const float c_fBaseCamMaxRotX = 35;
    private const float c_fBaseCamMinRotX = 25;
    private const float c_fBaseCamMaxDist = 24;
    private const float c_fBaseCamMinDist = 12;
    private const float c_fCrossWorldBossCamDist = 35;
    private const float c_fCamRotYLimit = 45;
    private const float YawReturn = 180;
    private const float DegreesAPixel = 0.2f;

    // The chosen distance; the same on all maps.
    [Lasts(Life.Program)] private static float s_fBaseCamDist = c_fBaseCamMaxDist;

    private readonly TapGesture m_Tap1Gesture = new();
    private readonly PanGesture m_SwipeGesture = new() { Threshold = TapGesture.Jitter };
    private readonly PinchGesture m_ScaleGesture = new();
    private float m_fCamRotYOffset;
    private bool m_blSwipeGesture;

    /// <summary>The direction on the ground that points up in the picture.</summary>
    public static Vector3 Ahead { get; } = CameraAngles.Forward(c_fBaseCamRotY, 0);

    /// <summary>The distance that the player has chosen. On some maps <see cref="Distance"/> differs from it.</summary>
    public static float BaseCamZoom
    {
        get => s_fBaseCamDist;
        set
        {
            if (!CMapManager.IsCrossWorldBossMap)
            {
                s_fBaseCamDist = Math.Clamp(value, c_fBaseCamMinDist, c_fBaseCamMaxDist);
                Zoomed.Raise();
            }
        }
    }

    /// <summary>The present distance. At the cross-world boss it is always the same, far away.</summary>
    public static float Distance => CMapManager.IsCrossWorldBossMap ? c_fCrossWorldBossCamDist : s_fBaseCamDist;

    /// <summary>The camera's angle; the farther away it is, the more it looks down. In a conversation it is always near.</summary>
    private float Pitch
    {
        get
        {
            float share = Math.Min((Distance - c_fBaseCamMinDist) / (c_fBaseCamMaxDist - c_fBaseCamMinDist), 1);
            return Flatter(c_fBaseCamMinRotX + share * (c_fBaseCamMaxRotX - c_fBaseCamMinRotX));
        }
    }

    /// <summary>From close by, what is far away stands higher in the picture.</summary>
    private float NearPitch => SeesFar ? Flatter(c_fBaseCamMinRotX) * 2 / 3 : c_fBaseCamMinRotX;

    /// <summary>Looks less down where one should see far.</summary>
    private float Flatter(float pitch) =>
        m_Target != null && CMapManager.HasInstance ? Math.Min(pitch, CMapManager.s_Instance.PitchAt(m_Target.Position)) : pitch;

    /// <summary>True where something far away should be seen, such as the light across the river.</summary>
    public static bool SeesFar => s_Inst is { m_Target: { } player } && player != null
        && CMapManager.HasInstance && float.IsFinite(CMapManager.s_Instance.PitchAt(player.Position));

    /// <summary>Raised after each zoom, whether by button, wheel or pinch.</summary>
    public static Signal Zoomed { get; } = new();

    /// <summary>True if swipes turn the camera instead of selecting targets. It turns back when the finger is lifted.</summary>
    public static bool SwipesTurn
    {
        get => Preferences.Current.Get(nameof(SwipesTurn), 0) == 1;
        set => Preferences.Current.Set(nameof(SwipesTurn), value ? 1 : 0);
    }

    public void CameraZoom(float delta)
    {
        if (View is View.Usual)
        {
            BaseCamZoom = s_fBaseCamDist + delta * c_fBaseCamMinDist;
            ForcedUpdateObjectAlpha = true;
        }
    }

    public void AddAllGestures()
    {
        RemoveAllGestures();
        m_Tap1Gesture.Updated.Add(OnTap);
        m_SwipeGesture.Updated.Add(OnSwipe);
        m_ScaleGesture.Updated.Add(OnPinch);
        Gesture.Add(m_Tap1Gesture);
        Gesture.Add(m_SwipeGesture);
        Gesture.Add(m_ScaleGesture);
    }

    public void RemoveAllGestures()
    {
        foreach (Gesture gesture in (ReadOnlySpan<Gesture>)[m_Tap1Gesture, m_SwipeGesture, m_ScaleGesture])
        {
            Gesture.Remove(gesture);
            gesture.Updated.Clear();
        }
    }

    private void OnPinch(Gesture pinch)
    {
        if (pinch.State == GestureState.Executing)
        {
            CameraZoom(1 - pinch.Spread);
        }
    }

    private void OnTap(Gesture tap)
    {
        if (tap.State == GestureState.Ended && !m_blSwipeGesture && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.OnPicking(tap.StartFocus);
        }
    }

    private void OnSwipe(Gesture swipe)
    {
        m_blSwipeGesture = swipe.State is GestureState.Began or GestureState.Executing;
        if (!m_blSwipeGesture)
        {
            return;
        }
        if (SwipesTurn)
        {
            m_fCamRotYOffset = Math.Clamp(m_fCamRotYOffset + swipe.Moved.X * DegreesAPixel, -c_fCamRotYLimit, c_fCamRotYLimit);
            ForcedUpdateObjectAlpha = true;
        }
        else if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.OnSwiping(swipe.Focus, swipe.State == GestureState.Began);
        }
    }

    private void ReturnYaw()
    {
        if (!m_blSwipeGesture && m_fCamRotYOffset != 0)
        {
            float step = Clock.Delta * YawReturn;
            m_fCamRotYOffset = MathF.Abs(m_fCamRotYOffset) > step ? m_fCamRotYOffset - MathF.Sign(m_fCamRotYOffset) * step : 0;
            ForcedUpdateObjectAlpha = true;
        }
    }
}

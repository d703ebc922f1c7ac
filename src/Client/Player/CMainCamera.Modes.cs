namespace Tiv;

/// <summary>What takes the camera from the player for a while: talks, great creatures and moments in which only actors are seen.</summary>
internal sealed partial class CMainCamera
{
    private const float HoldRate = 10;

    /// <summary>
    /// Turns from which a talk may be looked at; the earlier, the better. Each is worth as much as the two stand side by side in the
    /// picture, up to <see cref="SideBySide"/>, less how much of them is hidden, in figures, and less what is taken off below.
    /// </summary>
    private static readonly float[] s_talkYaws = [0, -15, 15, -30, 30, -45, 45, -60, 60, -75, 75];
    private const float SideBySide = 0.85f;

    /// <summary>Two who stand farther apart than this needn't be seen quite from the side.</summary>
    private const float Close = 4;

    /// <summary>Taken off for a house that has to vanish.</summary>
    private const float BarePlace = 0.5f;

    /// <summary>Taken off for a stall, through which one only looks. It doesn't matter where somebody is hidden anyway.</summary>
    private const float FadedPlace = 0.2f;

    /// <summary>Taken off for each degree by which the camera turns aside: for a mere stall it doesn't go round somebody.</summary>
    private const float TurnCosts = 1 / 300f;

    /// <summary>Taken off for a speaker at the left who holds a staff: it would be before their face.</summary>
    private const float BehindStaff = 0.5f;

    /// <summary>Taken off for all that the portrait and the words leave free before the two, if it is covered, by an awning, say: a small piece counts almost as much.</summary>
    private const float CoveredPlace = 0.5f;

    /// <summary>Taken off for each head out of which a post or a tree would grow.</summary>
    private const float CrownedHead = 0.05f;

    /// <summary>So far behind a head a tree still seems to grow out of it.</summary>
    private const float BehindHead = 9;

    /// <summary>Places beside the portrait and the words, from the picture's middle and its lower edge, in its height.</summary>
    private static readonly Vector2[] s_beforeTalk = [new(0.7f, 0.06f), new(0.83f, 0.06f), new(0.7f, 0.18f), new(0.83f, 0.18f), new(0.72f, 0.32f), new(0.84f, 0.32f), new(-0.83f, 0.08f), new(-0.83f, 0.25f)];
    private const float TalkDistance = 8;
    private const float PortraitWidth = 1.1f;

    /// <summary>Two who stand farther apart are looked at from farther away.</summary>
    private const float TalkWidth = 5.5f;

    /// <summary>Whoever stood farther left of the picture's middle would be behind the portrait.</summary>
    private const float FarthestLeft = 0.7f;
    private const float LastStep = 0.3f;

    /// <summary>Where the speaker's portrait stands in the picture: its middle left of the picture's, half its width and its top, in the picture's height.</summary>
    private const float PortraitLeft = 0.47f, PortraitHalf = 0.29f, PortraitTop = 0.75f;

    /// <summary>The same of the words below. Whose feet stand lower than that has at most a head above them.</summary>
    private const float WordsRight = 0.14f, WordsHalf = 0.5f, WordsFeet = 0.22f;

    /// <summary>Small ones are seen whole only above the words, and with their tails only so far from the picture's edges.</summary>
    private const float WordsTop = 0.28f, Margin = 0.1f;

    /// <summary>Whoever stands nearer to the picture's side is cut by it.</summary>
    private const float HalfFigure = 0.05f;

    /// <summary>How far aside somebody has to stand to be seen past another one.</summary>
    private const float FigureWidth = 0.9f;

    /// <summary>From how far a figure of that height still hides another one.</summary>
    private const float Far = 4, FigureHeight = 2;

    private static readonly int s_hiding = WorldLayer.Mask(WorldLayer.InGameAlpha, WorldLayer.Post);

    /// <summary>Of a figure: its feet, its middle and its face.</summary>
    private static readonly float[] s_seenHeights = [0.3f, 1, 1.7f];

    /// <summary>Great creatures are looked at as a whole from the moment they are met, in the fields from the first blow, until they have sunk down or are far again. Whoever only chooses one clicks the same place once more.</summary>
    private const float GreatMet = 16, GreatDistance = 20;

    private const float LetsGoAfter = 3;

    /// <summary>How far from the picture's middle, in shares of its half, the player may stand for a great creature's sake: the display lies beyond.</summary>
    private const float MostAside = 0.4f;

    /// <summary>The same below the middle, down to the quick slots: what great creatures carry on their backs is seen below their name.</summary>
    private const float MostBelow = 0.48f;

    /// <summary>The same above the middle: the creature's name and health lie there, and its body would cover the rest of the picture.</summary>
    private const float MostAbove = 0.1f;

    /// <summary>So much lower than the picture's middle lies the middle of what the creature's name and health leave free.</summary>
    private const float UnderName = 0.18f;
    private const float AsideRate = 4;

    /// <summary>What the display leaves free of the picture, in shares from its lower left: whoever strikes from afar sees whom.</summary>
    private static readonly (Vector2 From, Vector2 To) s_free = (new Vector2(0.28f, 0.17f), new Vector2(0.85f, 0.95f));

    /// <summary>So near to its edge the camera rests; else it would swing to and fro.</summary>
    private const float AtEdge = 0.04f;

    /// <summary>The great creature that the player has before them.</summary>
    private CActorMonster? m_Great;

    /// <summary>The player was before it and has turned to something else.</summary>
    private CActorMonster? m_Passed;
    private bool m_blFightsGreat;
    private float m_fTurnedAway;

    /// <summary>From the player towards it: both are in the picture.</summary>
    private Glide _aside;
    private Vector3? m_vSpeaker;

    /// <summary>Whoever speaks, also from too far for one picture, and where the player stood when the view was chosen.</summary>
    private (Vector3 Speaker, Vector3 Player)? _talk;
    private float m_fTalkYaw;

    /// <summary>Scenery that would have to go for a view.</summary>
    private readonly HashSet<CObjectAlpha> _inTheWay = [];
    private bool m_blCameraHold;
    private float m_fCullingMaskTime;
    private (int Layers, Color? Clear, bool Sky) _usual;

    /// <summary>Close to the target, or to the point if there is one.</summary>
    public bool CameraHold
    {
        get => m_blCameraHold;
        set
        {
            m_blCameraHold = value;
            CameraHoldPos = value ? CameraHoldPos : Vector3.Zero;
            (m_vSpeaker, _talk) = (null, null);
        }
    }

    /// <summary>Begins when a great creature comes up, and ends with it: what lies over the world makes room.</summary>
    public static Signal<bool> GreatSeen { get; } = new();
    public static bool SeesGreat => s_Inst?.m_Great is not null;

    /// <summary>The player strikes it, or it has just sunk down.</summary>
    public static bool FightsGreat => s_Inst is { m_Great: not null, m_blFightsGreat: true };

    public Vector3 CameraHoldPos { get; set; }

    /// <summary>Somebody speaks to the player.</summary>
    public void HoldTalk(Vector3 speaker)
    {
        (CameraHold, CameraHoldPos, m_fTalkYaw) = (true, speaker, 0);
        _talk = (speaker, m_Target?.Position ?? speaker);
        if (m_Target == null || Vector3.Distance(m_Target.Position, speaker) > TalkDistance)
        {
            return;
        }
        Vector3 between = CGameUtility.FlatDirection(m_Target.Position, speaker);
        (CameraHoldPos, m_vSpeaker) = ((m_Target.Position + speaker) / 2, speaker);
        bool staff = CResManager.HasInstance && CResManager.s_Instance.ActorsInView.Exists(other => other is CActorNpcNormal { HoldsStaff: true } && other.Node.Position == speaker);
        float best = float.MinValue, apart = Math.Max(1, Vector3.Distance(m_Target.Position, speaker) / Close);
        foreach (float yaw in s_talkYaws)
        {
            float seen = Math.Min(SideBySide, apart * MathF.Abs(Vector3.Cross(CameraAngles.Forward(c_fBaseCamRotY + yaw, 0), between).Y));
            float turn = (TurnCosts * MathF.Abs(yaw)) + (staff && Vector3.Dot(CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0), between) < 0 ? BehindStaff : 0);
            if (seen - turn > best) // else nobody has to know what is in the way
            {
                seen -= Hidden(yaw, most: seen - turn - best);
            }
            if (seen - turn > best)
            {
                (best, m_fTalkYaw) = (seen - turn, yaw);
            }
            if (seen >= SideBySide && turn < BehindStaff)
            {
                return; // no other shows more of them
            }
        }
    }

    /// <summary>Whoever has just arrived may still be put elsewhere, or take a last step: the view is chosen anew.</summary>
    private void FollowTalk()
    {
        if (_talk is { } talk && Vector3.Distance(talk.Player, m_Target!.Position) > LastStep)
        {
            HoldTalk(talk.Speaker);
        }
    }

    /// <summary>The speaker's portrait covers the left of the picture: the two stand a little to the right.</summary>
    private Vector3 BesidePortrait(float yaw)
    {
        Vector3 across = CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0);
        float half = MathF.Abs(Vector3.Dot(m_vSpeaker!.Value - m_Target!.Position, across)) / 2;
        return -Math.Max(PortraitWidth, half - FarthestLeft) * across;
    }

    private float HoldDistance => c_fBaseCamMinDist * (m_vSpeaker is { } speaker ? Math.Max(1, Vector3.Distance(m_Target!.Position, speaker) / TalkWidth) : 1);

    /// <summary>Where the camera comes to rest in a talk.</summary>
    private Vector3 TalkEye(float yaw) => CameraHoldPos + Middle - HoldDistance * CameraAngles.Forward(c_fBaseCamRotY + yaw, c_fBaseCamMinRotX) + BesidePortrait(yaw);

    /// <summary>How much of the two who talk would stand behind scenery, or behind somebody else. A house that has to go for them leaves a bare place.</summary>
    /// <param name="yaw">From where one would look.</param>
    /// <param name="most">With so much the view is out of the question: houses, which take most of the time, aren't looked for.</param>
    private float Hidden(float yaw, float most)
    {
        Vector3 eye = TalkEye(yaw);
        float hidden = HiddenShare(eye, m_Target!.Position) + HiddenShare(eye, m_vSpeaker!.Value);
        float spoilt = hidden + CoveredPlace * MathF.Sqrt(CoveredShare(eye, yaw))
            + (IsCrowned(eye, m_Target.Position) ? CrownedHead : 0) + (IsCrowned(eye, m_vSpeaker.Value) ? CrownedHead : 0);
        if (spoilt >= most)
        {
            return spoilt;
        }
        _inTheWay.Clear();
        FindBefore(m_Target.Position + Middle, eye, _inTheWay);
        FindBefore(m_vSpeaker.Value + Middle, eye, _inTheWay);
        return spoilt + (_inTheWay.Count == 0 ? 0 : _inTheWay.Any(static scenery => !scenery.OnlyInTalks) ? BarePlace : hidden > 0 ? 0 : FadedPlace);
    }

    /// <summary>How much scenery would stand in the picture nearer than the two who talk.</summary>
    private float CoveredShare(Vector3 eye, float yaw) => (float)BesideWords(eye, yaw).Count(way => Collision.Cast(way, HoldDistance, WorldLayer.Mask(WorldLayer.InGameAlpha), _hits) > 0) / s_beforeTalk.Length;

    private IEnumerable<Ray> BesideWords(Vector3 eye, float yaw)
    {
        (Vector3 forward, Vector3 across) = (CameraAngles.Forward(c_fBaseCamRotY + yaw, c_fBaseCamMinRotX), CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0));
        Vector3 up = Vector3.Cross(forward, across);
        float high = 2 * MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return s_beforeTalk.Select(place => new Ray(eye, CGameUtility.Direction(forward + high * (place.X * across + (place.Y - 0.5f) * up))));
    }

    /// <summary>Somebody, a post or a tree behind the figure would look as if it grew out of its head.</summary>
    private bool IsCrowned(Vector3 eye, Vector3 figure)
    {
        Vector3 above = figure + FigureHeight * Vector3.UnitY;
        return (CResManager.HasInstance && CResManager.s_Instance.ActorsInView.Exists(other => other is CActorNpcNormal && other.Node.Position != figure && Covers(eye, figure, other.Node.Position)))
            || Collision.Cast(new Ray(above, CGameUtility.Direction(above - eye)), BehindHead, s_hiding, _hits) > 0;
    }

    /// <summary>Where the camera comes to rest, from wherever it still comes.</summary>
    public Vector3 RestingEye => m_Target == null ? Vector3.Zero : m_vSpeaker != null ? TalkEye(m_fTalkYaw) : m_Target.Position + Middle - Distance * CameraAngles.Forward(c_fBaseCamRotY, Pitch);

    /// <summary>What somebody looks at while they speak: the player, and a little out of the picture, as on a stage. A hood would hide their face from the side.</summary>
    public Vector3? LooksAt(Vector3 speaker)
    {
        const float Outwards = 0.35f;
        return m_vSpeaker != speaker || m_Target == null ? null
            : speaker + CGameUtility.FlatDirection(speaker, m_Target.Position) + (Outwards * CGameUtility.FlatDirection(speaker, RestingEye));
    }

    /// <summary>Whoever stands there can be seen, in a talk beside those two and what lies over the picture.</summary>
    public bool Shows(Vector3 place) => m_Target == null || ((m_vSpeaker is not { } speaker || IsFreeInTalk(place, speaker)) && HiddenShare(RestingEye, place) == 0);

    private bool IsFreeInTalk(Vector3 place, Vector3 speaker)
    {
        float yaw = c_fBaseCamRotY + m_fTalkYaw;
        (Vector3 forward, Vector3 across, Vector3 way) = (CameraAngles.Forward(yaw, c_fBaseCamMinRotX), CameraAngles.Forward(yaw + 90, 0), place - RestingEye);
        float high = 2 * MathF.Tan(_camera.FieldOfView * MathF.PI / 360) * Vector3.Dot(way, forward);
        (float right, float up) = (Vector3.Dot(way, across) / high, 0.5f + Vector3.Dot(way, Vector3.Cross(forward, across)) / high);
        return up is > WordsTop and < PortraitTop && right > PortraitHalf + Margin - PortraitLeft && right < _camera.Aspect / 2 - Margin
            && CGameUtility.Flat(place - speaker).Length() > FigureWidth;
    }

    /// <summary>A roof hides heads, a counter legs, and whoever is seen behind a lamp seems to stand on it.</summary>
    private float HiddenShare(Vector3 eye, Vector3 figure)
    {
        bool Hides(CActorBase other) => other is CActorNpcNormal or CActorMyPlayer && !GivesWay(other)
            && other.Node.Position != figure && Covers(eye, other.Node.Position, figure);

        if (CResManager.HasInstance && CResManager.s_Instance.ActorsInView.Exists(Hides))
        {
            return 1;
        }
        int hidden = 0;
        foreach (float height in s_seenHeights)
        {
            Vector3 seen = figure + height * Vector3.UnitY;
            hidden += Math.Min(1, Collision.Cast(new Ray(eye, CGameUtility.Direction(seen - eye)), Vector3.Distance(eye, seen), s_hiding, _hits));
        }
        return (float)hidden / s_seenHeights.Length;
    }

    /// <summary>Nobody talks, and whoever the hint is about has to be seen.</summary>
    private static bool IsHinting => CUIManager.HasInstance && CUIManager.s_Instance.IsHinting;

    /// <summary>Of all people, a talk needs only two.</summary>
    private bool GivesWay(CActorBase other) => m_vSpeaker is { } speaker && other is not CActorMyPlayer && other.Node.Position != speaker;

    /// <summary>Nobody else is seen between the picture and those who talk in it, nor between the two, nor so close that two would look like one.</summary>
    public bool IsBeforeTalk(CActorBase other)
    {
        if (m_Target != null && other is CActorMonster && IsHinting) // people may be whom it is about
        {
            return Covers(RestingEye, other.Node.Position, m_Target.Position, other.m_fBBoxRadius + FigureWidth);
        }
        if (!GivesWay(other) || m_Target == null)
        {
            return false;
        }
        (Vector3 speaker, Vector3 player, Vector3 place, Vector3 eye) = (m_vSpeaker!.Value, m_Target.Position, other.Node.Position, TalkEye(m_fTalkYaw));
        float wide = other.m_fBBoxRadius > FigureWidth ? other.m_fBBoxRadius + FigureWidth : FigureWidth;
        Vector3 between = CGameUtility.Flat(speaker - player);
        float share = Math.Clamp(Vector3.Dot(place - player, between) / Math.Max(between.LengthSquared(), float.Epsilon), 0, 1);
        float far = Far * Math.Max(1, other.m_fBBoxHeight / FigureHeight); // crowns hang before the camera
        return Covers(eye, place, speaker, wide, far) || Covers(eye, place, player, wide, far) || CGameUtility.Flat(place - player - share * between).Length() < FigureWidth + wide;
    }

    /// <summary>Of whoever stands there, only a piece would be seen beside the speaker's portrait, above the words or at the picture's edge.</summary>
    public bool IsBehindPortrait(Vector3 place)
    {
        if (IsHinting || (m_vSpeaker is { } speaker ? place == speaker : !CUIManager.HasInstance || !CUIManager.s_Instance.IsTalking)) // some call from afar
        {
            return false;
        }
        Vector3 at = ToViewport(place);
        float right = (at.X - 0.5f) * _camera.Aspect;
        return at.Y < 0 || MathF.Abs(right) > _camera.Aspect / 2 - HalfFigure
            || (at.Y < PortraitTop && MathF.Abs(right + PortraitLeft) < PortraitHalf)
            || (at.Y < WordsFeet && MathF.Abs(right - WordsRight) < WordsHalf);
    }

    /// <summary>Whoever stands at the place is seen before the figure, and not beside it.</summary>
    private static bool Covers(Vector3 eye, Vector3 place, Vector3 figure, float wide = FigureWidth, float far = Far)
    {
        (Vector3 view, Vector3 way) = (CGameUtility.FlatDirection(figure, eye), CGameUtility.Flat(place - figure));
        float before = Vector3.Dot(way, view);
        return before > -wide && before < far && (way - view * before).Length() < wide;
    }

    private void FollowFight(float seconds)
    {
        CObjectBase? target = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.GetAttackTarget() : null;
        CObjectBase? attacker = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Attacker : null;
        if ((target is CActorMonster { IsGreat: true } ? target : attacker) is CActorMonster { IsGreat: true } fought) // it may strike whoever still fights its companions
        {
            (m_blFightsGreat, m_fTurnedAway) = (true, 0);
            Look(fought);
        }
        else if (!IsWithin(m_Great, GreatDistance) || HasTurnedAway(seconds))
        {
            m_blFightsGreat = false;
            m_Passed = IsWithin(m_Passed, GreatDistance) ? m_Passed : null;
            Look(target is null && CMapManager.IsMapStart ? Met() : null);
        }
        else if (target is not null && !m_blFightsGreat)
        {
            m_Passed = m_Great;
            Look(null);
        }
        Vector3 aside = m_vSpeaker != null ? BesidePortrait(m_fTalkYaw)
            : CameraHold ? Vector3.Zero
            : m_Great is null ? TowardsFar()
            : KeepingPlayer(HalfWayUp(m_Great));
        _aside.Towards(aside, m_vSpeaker != null ? ViewRate : AsideRate, seconds);
    }

    /// <summary>People pass the great ones by on their own errands there, and want to see themselves.</summary>
    private static bool IsField => CMapManager.On(EMapType.MT_FIELD);

    /// <summary>The fight with a great creature is over, although it still stands there: the player has fallen, or is after others.</summary>
    private bool HasTurnedAway(float seconds)
    {
        m_fTurnedAway = (m_blFightsGreat || IsField) && m_Great is { IsAlive: true } great && !IsChosen(great) ? m_fTurnedAway + seconds : 0;
        return m_fTurnedAway > LetsGoAfter;
    }

    /// <summary>Its name and health lie over the picture.</summary>
    private static bool IsChosen(CActorMonster great) => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsSelectedObject(great);

    /// <summary>Of the way from a great creature to whoever stands beyond it: with more of it straight away from the camera they are seen through its body.</summary>
    private const float Beyond = 0.35f;

    /// <summary>Whoever stands there has the great body before them.</summary>
    public bool IsBehind(CActorMonster great, Vector3 place) =>
        Vector3.Dot(CGameUtility.FlatDirection(great.Node.Position, place), CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) > Beyond;

    private CActorMonster? Met()
    {
        foreach (CActorBase other in CResManager.s_Instance.ActorsInView)
        {
            if (other is CActorMonster { IsGreat: true, IsAlive: true } great && great != m_Passed && IsWithin(great, GreatMet) && !IsField)
            {
                return great;
            }
        }
        return null;
    }

    private bool IsWithin(CActorBase? other, float distance) => other != null && other.Node.Active && Vector3.Distance(other.Node.Position, m_Target!.Position) <= distance;

    private Vector3 HalfWay(CObjectBase fought) => CGameUtility.Flat(fought.Node.Position - m_Target!.Position) / 2;

    /// <summary>The middle between the player and the whole of a great creature: what it carries on its back would be behind the display.</summary>
    private Vector3 HalfWayUp(CActorMonster great)
    {
        (float sin, float cos) = MathF.SinCos(_view.At.Y * MathF.PI / 180);
        Vector3 way = CGameUtility.Flat(great.Node.Position - m_Target!.Position);
        float far = Vector3.Dot(way, CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) * sin;
        float low = Math.Min(0, far - great.m_fBBoxRadius * sin), high = Math.Max(c_fBaseCamHeight * cos, far + great.m_fBBoxHeight * cos);
        float lower = UnderName * _view.At.X * MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return way / 2 + (((low + high - far) / 2 + lower) / cos - c_fBaseCamHeight) * Vector3.UnitY;
    }

    /// <summary>So much of the way that the player doesn't get to the picture's edge.</summary>
    private Vector3 KeepingPlayer(Vector3 aside)
    {
        float yaw = c_fBaseCamRotY + m_fCamRotYOffset;
        (Vector3 forward, Vector3 right) = (CameraAngles.Forward(yaw, _view.At.Y), CameraAngles.Forward(yaw + 90, 0));
        Vector3 up = Vector3.Cross(forward, right);
        float half = MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return aside * Math.Min(1, Math.Min(Share(right, MostAside * half * _camera.Aspect), Share(up, (Vector3.Dot(aside, up) < 0 ? MostAbove : MostBelow) * half)));

        float Share(Vector3 axis, float most)
        {
            float way = MathF.Abs(Vector3.Dot(aside, axis)) + most * Vector3.Dot(aside, forward); // who is nearer to the camera gets to the edge sooner
            return way > 0 ? most * _view.At.X / way : 1;
        }
    }

    /// <summary>As far as it takes for the target to come out from under the display, if it is struck from here: whoever goes there brings the picture along.</summary>
    private Vector3 TowardsFar()
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance is not { IsMoved: false } player || player.GetAttackTarget() is not { } fought || fought == null
            || player.CalcTargetDist(fought) > player.GetAttackableRange())
        {
            return Vector3.Zero;
        }
        Vector3 at = ToViewport(fought.Node.Position);
        float half = ToViewport(fought.Node.Position + fought.m_fBBoxRadius * CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset + 90, 0)).X - at.X;
        float hidden = Math.Max(Math.Max(s_free.From.X - at.X, at.X - s_free.To.X) + half, Math.Max(s_free.From.Y - at.Y, at.Y - s_free.To.Y));
        return hidden > 0 ? HalfWay(fought) : hidden > -AtEdge ? _aside.At : Vector3.Zero;
    }

    private void Look(CActorMonster? great)
    {
        bool changes = m_Great is null != great is null;
        m_Great = great;
        if (changes)
        {
            GreatSeen.Raise(great is not null);
        }
    }

    /// <summary>Before a black ground, only the chosen kinds.</summary>
    public void SetCullingMask(float duration, bool actor, bool @object, bool fx)
    {
        if (duration <= 0)
        {
            return;
        }
        _camera.Layers = (actor ? WorldLayer.Mask(WorldLayer.InGameActor) : 0) | (@object ? WorldLayer.Mask(WorldLayer.InGameObject) : 0)
            | (fx ? WorldLayer.Mask(WorldLayer.InGameFx) : 0);
        (_camera.ClearColor, _camera.Sky) = (Color.Black, false);
        m_fCullingMaskTime = duration;
        CameraHold = true;
    }

    /// <summary>Nothing of the world is drawn.</summary>
    public void SetSleepMode(bool on) => _camera.Enabled = !on;

    private void RememberPicture() => _usual = (_camera.Layers, _camera.ClearColor, _camera.Sky);

    private void UpdateCulling()
    {
        if (m_fCullingMaskTime > 0 && (m_fCullingMaskTime -= Clock.Delta) <= 0)
        {
            (_camera.Layers, _camera.ClearColor, _camera.Sky) = _usual;
            CameraHold = false;
        }
    }
}

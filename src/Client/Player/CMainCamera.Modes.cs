namespace Tiv;

/// <summary>The views that control the camera for a while: conversations, fights against great creatures, and moments that show only certain objects.</summary>
internal sealed partial class CMainCamera
{
    private const float HoldRate = 10;

    /// <summary>
    /// Directions to view a conversation from. Each is rated by how far apart the two people stand in the picture, minus the part
    /// of them that is hidden and the deductions below.
    /// </summary>
    private static readonly float[] s_talkYaws = [0, -15, 15, -30, 30, -45, 45, -60, 60, -75, 75];
    private const float SideBySide = 0.85f;

    /// <summary>In metres. If the two stand farther apart than this, a less lateral view is enough.</summary>
    private const float Close = 4;

    /// <summary>Deduction for a house that has to be hidden.</summary>
    private const float BarePlace = 0.5f;

    /// <summary>Deduction for a stall that only becomes transparent. It doesn't count if somebody is hidden anyway.</summary>
    private const float FadedPlace = 0.2f;

    /// <summary>Deduction for each degree that the camera turns, so that a stall alone doesn't make it turn far.</summary>
    private const float TurnCosts = 1 / 300f;

    /// <summary>Deduction if a speaker with a staff stands on the left, as the staff would be in front of the face.</summary>
    private const float BehindStaff = 0.5f;

    /// <summary>
    /// Deduction if scenery such as an awning covers the free space in front of the two people. The root of the covered share
    /// counts, so a small piece weighs almost as much as a large one.
    /// </summary>
    private const float CoveredPlace = 0.5f;

    /// <summary>Deduction for each person with a post or tree right behind the head, which would seem to grow out of it.</summary>
    private const float CrownedHead = 0.05f;

    /// <summary>How far behind a head, in metres, a tree still looks like that.</summary>
    private const float BehindHead = 9;

    /// <summary>
    /// Points of the picture beside the portrait and the text, to check for such cover. Measured from the middle of the lower edge,
    /// in picture heights.
    /// </summary>
    private static readonly Vector2[] s_beforeTalk =
    [
        new(0.7f, 0.06f), new(0.83f, 0.06f), new(0.7f, 0.18f), new(0.83f, 0.18f),
        new(0.72f, 0.32f), new(0.84f, 0.32f), new(-0.83f, 0.08f), new(-0.83f, 0.25f),
    ];
    private const float TalkDistance = 8;
    private const float PortraitWidth = 1.1f;

    /// <summary>In metres. If the two stand farther apart than this, the camera moves back.</summary>
    private const float TalkWidth = 5.5f;

    /// <summary>In metres from the middle of the picture. Farther left, a person would be behind the portrait.</summary>
    private const float FarthestLeft = 0.7f;
    private const float LastStep = 0.3f;

    /// <summary>
    /// The speaker's portrait in the picture: how far its middle is left of the picture's middle, half its width, and its top edge.
    /// In picture heights.
    /// </summary>
    private const float PortraitLeft = 0.47f, PortraitHalf = 0.29f, PortraitTop = 0.75f;

    /// <summary>
    /// The text box: how far its middle is right of the picture's middle, half its width, and the height below which a person's
    /// feet would leave only the head visible.
    /// </summary>
    private const float WordsRight = 0.14f, WordsHalf = 0.5f, WordsFeet = 0.22f;

    /// <summary>Small figures have to stand above the text box and, because of their tails, this far from the picture's edges.</summary>
    private const float WordsTop = 0.28f, Margin = 0.1f;

    /// <summary>A person closer to the picture's side than this is cut off by it.</summary>
    private const float HalfFigure = 0.05f;

    /// <summary>How far to the side, in metres, a person has to stand to be seen past another one, and a person's own radius.</summary>
    private const float FigureWidth = 0.9f, FigureRadius = 0.3f;

    /// <summary>Up to how far in front a figure of this height still hides another one.</summary>
    private const float Far = 4, FigureHeight = 2;

    private static readonly int s_hiding = WorldLayer.Mask(WorldLayer.InGameAlpha, WorldLayer.Post);

    /// <summary>Heights of a figure's feet, middle and face. They are checked for whether they can be seen.</summary>
    private static readonly float[] s_seenHeights = [0.3f, 1, 1.7f];

    /// <summary>The camera shows a great creature as a whole from the first distance on until the second. On fields it does so only from the first blow.</summary>
    private const float GreatMet = 16, GreatDistance = 20;

    private const float LetsGoAfter = 3;

    /// <summary>
    /// How far the player may move from the picture's middle towards its sides to make room for a great creature, as a share of
    /// half the width. Farther out are the controls.
    /// </summary>
    private const float MostAside = 0.4f;

    /// <summary>The same towards the lower edge, down to the quick slots, so that the creature's back can be seen below its name.</summary>
    private const float MostBelow = 0.48f;

    /// <summary>The same towards the upper edge, where the creature's name and health are.</summary>
    private const float MostAbove = 0.1f;

    /// <summary>How far the middle of the free space below the creature's name and health lies below the picture's middle.</summary>
    private const float UnderName = 0.18f;
    private const float AsideRate = 4;

    /// <summary>The part of the picture without controls, as shares from its lower left. The target of a ranged attack has to be inside it.</summary>
    private static readonly (Vector2 From, Vector2 To) s_free = (new Vector2(0.28f, 0.17f), new Vector2(0.85f, 0.95f));

    /// <summary>If the target is this close to the edge of that part, the camera stays where it is instead of swinging back and forth.</summary>
    private const float AtEdge = 0.04f;

    /// <summary>The great creature that the camera shows now.</summary>
    private CActorMonster? _great;

    /// <summary>The great creature that the player has turned away from.</summary>
    private CActorMonster? _passed;
    private bool _fightsGreat;
    private float _turnedAwayFor;

    /// <summary>How far the camera is moved from the player towards the creature, so that both are in the picture.</summary>
    private Glide _aside;
    private Vector3? _speaker;

    /// <summary>Where the speaker and the player stood when the view was chosen; also set if they are too far apart for one picture.</summary>
    private (Vector3 Speaker, Vector3 Player)? _talk;
    private float _talkYaw;

    /// <summary>Scenery that would have to be hidden for a view.</summary>
    private readonly HashSet<CObjectAlpha> _inTheWay = [];
    private bool m_blCameraHold;
    private float m_fCullingMaskTime;
    private (int Layers, Color? Clear, bool Sky) _usual;

    /// <summary>True while the camera stays close to the player, or to <see cref="CameraHoldPos"/> if that is set.</summary>
    public bool CameraHold
    {
        get => m_blCameraHold;
        set
        {
            m_blCameraHold = value;
            CameraHoldPos = value ? CameraHoldPos : Vector3.Zero;
            (_speaker, _talk) = (null, null);
        }
    }

    /// <summary>True when a great creature comes into view, false when it has gone. Other displays make room for it.</summary>
    public static Signal<bool> GreatSeen { get; } = new();
    public static bool SeesGreat => s_Inst?._great is not null;

    /// <summary>True while the player fights the great creature, and shortly after it has fallen.</summary>
    public static bool FightsGreat => s_Inst is { _great: not null, _fightsGreat: true };

    public Vector3 CameraHoldPos { get; set; }

    /// <summary>Chooses the view for a conversation with the person at this place.</summary>
    public void HoldTalk(Vector3 speaker)
    {
        CameraHold = true;
        CameraHoldPos = speaker;
        _talkYaw = 0;
        _talk = (speaker, m_Target?.Position ?? speaker);
        if (m_Target == null || Vector3.Distance(m_Target.Position, speaker) > TalkDistance)
        {
            return;
        }
        Vector3 between = CGameUtility.FlatDirection(m_Target.Position, speaker);
        (CameraHoldPos, _speaker) = ((m_Target.Position + speaker) / 2, speaker);
        bool staff = CResManager.HasInstance
            && CResManager.s_Instance.ActorsInView.Exists(other =>
                other is CActorNpcNormal { HoldsStaff: true } && other.Node.Position == speaker);
        float best = float.MinValue, apart = Math.Max(1, Vector3.Distance(m_Target.Position, speaker) / Close);
        foreach (float yaw in s_talkYaws)
        {
            float seen = Math.Min(SideBySide, apart * MathF.Abs(Vector3.Cross(CameraAngles.Forward(c_fBaseCamRotY + yaw, 0), between).Y));
            bool isBehindStaff = staff && Vector3.Dot(CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0), between) < 0;
            float turn = TurnCosts * MathF.Abs(yaw) + (isBehindStaff ? BehindStaff : 0);
            if (seen - turn > best) // otherwise this view can't be the best, whatever hides the people
            {
                seen -= Hidden(yaw, most: seen - turn - best);
            }
            if (seen - turn > best)
            {
                (best, _talkYaw) = (seen - turn, yaw);
            }
            if (seen >= SideBySide && turn < BehindStaff)
            {
                return; // no other view can be better
            }
        }
    }

    /// <summary>Chooses the view again if the player has moved since, for example by a last step.</summary>
    private void FollowTalk()
    {
        if (_talk is { } talk && Vector3.Distance(talk.Player, m_Target!.Position) > LastStep)
        {
            HoldTalk(talk.Speaker);
        }
    }

    /// <summary>Moves the two people to the right, as the speaker's portrait covers the left of the picture.</summary>
    private Vector3 BesidePortrait(float yaw)
    {
        Vector3 across = CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0);
        float half = MathF.Abs(Vector3.Dot(_speaker!.Value - m_Target!.Position, across)) / 2;
        return -Math.Max(PortraitWidth, half - FarthestLeft) * across;
    }

    private float HoldDistance =>
        c_fBaseCamMinDist * (_speaker is { } speaker ? Math.Max(1, Vector3.Distance(m_Target!.Position, speaker) / TalkWidth) : 1);

    /// <summary>The camera's final position in a conversation.</summary>
    private Vector3 TalkEye(float yaw) =>
        CameraHoldPos + Middle - HoldDistance * CameraAngles.Forward(c_fBaseCamRotY + yaw, c_fBaseCamMinRotX) + BesidePortrait(yaw);

    /// <summary>How much of the two people would be hidden by scenery or others, plus the deductions for this view.</summary>
    /// <param name="yaw">The direction to view from.</param>
    /// <param name="most">If the result reaches this value, the view is out of the question, and the slow search for houses is skipped.</param>
    private float Hidden(float yaw, float most)
    {
        Vector3 eye = TalkEye(yaw);
        float hidden = HiddenShare(eye, m_Target!.Position) + HiddenShare(eye, _speaker!.Value);
        float spoilt = hidden + CoveredPlace * MathF.Sqrt(CoveredShare(eye, yaw))
            + (IsCrowned(eye, m_Target.Position) ? CrownedHead : 0) + (IsCrowned(eye, _speaker.Value) ? CrownedHead : 0);
        if (spoilt >= most)
        {
            return spoilt;
        }
        _inTheWay.Clear();
        FindBefore(m_Target.Position + Middle, eye, _inTheWay);
        FindBefore(_speaker.Value + Middle, eye, _inTheWay);
        return spoilt + (_inTheWay.Count == 0 ? 0
            : _inTheWay.Any(static scenery => !scenery.OnlyInTalks) ? BarePlace
            : hidden > 0 ? 0
            : FadedPlace);
    }

    /// <summary>The share of the free space beside the text that scenery would cover.</summary>
    private float CoveredShare(Vector3 eye, float yaw)
    {
        int covered = BesideWords(eye, yaw)
            .Count(way => Collision.Cast(way, HoldDistance, WorldLayer.Mask(WorldLayer.InGameAlpha), _hits) > 0);
        return (float)covered / s_beforeTalk.Length;
    }

    private IEnumerable<Ray> BesideWords(Vector3 eye, float yaw)
    {
        Vector3 forward = CameraAngles.Forward(c_fBaseCamRotY + yaw, c_fBaseCamMinRotX);
        Vector3 across = CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0);
        Vector3 up = Vector3.Cross(forward, across);
        float high = 2 * MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return s_beforeTalk.Select(place =>
            new Ray(eye, CGameUtility.Direction(forward + high * (place.X * across + (place.Y - 0.5f) * up))));
    }

    /// <summary>True if a person, a post or a tree is right behind the figure and would seem to grow out of its head.</summary>
    private bool IsCrowned(Vector3 eye, Vector3 figure)
    {
        Vector3 above = figure + FigureHeight * Vector3.UnitY;
        return (CResManager.HasInstance
            && CResManager.s_Instance.ActorsInView.Exists(other =>
                other is CActorNpcNormal && other.Node.Position != figure && Covers(eye, figure, other.Node.Position)))
            || Collision.Cast(new Ray(above, CGameUtility.Direction(above - eye)), BehindHead, s_hiding, _hits) > 0;
    }

    /// <summary>The position where the camera will come to rest, even if it is still moving.</summary>
    public Vector3 RestingEye =>
        m_Target == null ? Vector3.Zero
        : _speaker != null ? TalkEye(_talkYaw)
        : m_Target.Position + Middle - Distance * CameraAngles.Forward(c_fBaseCamRotY, Pitch);

    /// <summary>The point that a speaker looks at: towards the player but slightly towards the camera, so that the face can be seen.</summary>
    public Vector3? LooksAt(Vector3 speaker)
    {
        const float Outwards = 0.35f;
        return _speaker != speaker || m_Target == null ? null
            : speaker + CGameUtility.FlatDirection(speaker, m_Target.Position)
                + (Outwards * CGameUtility.FlatDirection(speaker, RestingEye));
    }

    /// <summary>True if a figure at this place can be seen. In a conversation it must also be beside the two people, the portrait and the text.</summary>
    public bool Shows(Vector3 place) =>
        m_Target == null || ((_speaker is not { } speaker || IsFreeInTalk(place, speaker)) && HiddenShare(RestingEye, place) == 0);

    private bool IsFreeInTalk(Vector3 place, Vector3 speaker)
    {
        float yaw = c_fBaseCamRotY + _talkYaw;
        Vector3 forward = CameraAngles.Forward(yaw, c_fBaseCamMinRotX);
        Vector3 across = CameraAngles.Forward(yaw + 90, 0);
        Vector3 way = place - RestingEye;
        float high = 2 * MathF.Tan(_camera.FieldOfView * MathF.PI / 360) * Vector3.Dot(way, forward);
        float right = Vector3.Dot(way, across) / high;
        float up = 0.5f + Vector3.Dot(way, Vector3.Cross(forward, across)) / high;
        return up is > WordsTop and < PortraitTop && right > PortraitHalf + Margin - PortraitLeft && right < _camera.Aspect / 2 - Margin
            && CGameUtility.Flat(place - speaker).Length() > FigureWidth;
    }

    /// <summary>The share of the figure that is hidden by scenery such as roofs and counters. It is all of it if another person stands in front.</summary>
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
            hidden += Math.Min(1,
                Collision.Cast(new Ray(eye, CGameUtility.Direction(seen - eye)), Vector3.Distance(eye, seen), s_hiding, _hits));
        }
        return (float)hidden / s_seenHeights.Length;
    }

    /// <summary>True while a hint is shown without a conversation. The people it is about have to be visible.</summary>
    private static bool IsHinting => CUIManager.HasInstance && CUIManager.s_Instance.IsHinting;

    /// <summary>True for people and things that may be hidden during a conversation: all but the two who talk.</summary>
    private bool GivesWay(CObjectBase other) => _speaker is { } speaker && other is not CActorMyPlayer && other.Node.Position != speaker;

    /// <summary>
    /// Whether to hide a character or a thing during a conversation: those in front of the two people, between them, or so close
    /// that they would look like one.
    /// </summary>
    public bool IsBeforeTalk(CObjectBase other)
    {
        if (m_Target != null && other is CActorMonster && IsHinting) // only monsters are hidden, as the hint may be about people
        {
            return Covers(RestingEye, other.Node.Position, m_Target.Position, other.m_fBBoxRadius + FigureWidth);
        }
        if (!GivesWay(other) || m_Target == null)
        {
            return false;
        }
        Vector3 speaker = _speaker!.Value;
        Vector3 player = m_Target.Position;
        Vector3 place = other.Node.Position;
        Vector3 eye = TalkEye(_talkYaw);
        float wide = FigureWidth + Math.Max(0, other.m_fBBoxRadius - FigureRadius);
        Vector3 between = CGameUtility.Flat(speaker - player);
        float share = Math.Clamp(Vector3.Dot(place - player, between) / Math.Max(between.LengthSquared(), float.Epsilon), 0, 1);
        float far = Far * Math.Max(1, other.m_fBBoxHeight / FigureHeight); // tall figures also hide people from closer to the camera
        return Covers(eye, place, speaker, wide, far) || Covers(eye, place, player, wide, far)
            || CGameUtility.Flat(place - player - share * between).Length() < FigureWidth + wide;
    }

    /// <summary>True if only a piece of a figure at this place would be visible beside the portrait, above the text or at the picture's edge.</summary>
    public bool IsBehindPortrait(Vector3 place)
    {
        // some speakers call from far away
        if (IsHinting || (_speaker is { } speaker ? place == speaker : !CUIManager.HasInstance || !CUIManager.s_Instance.IsTalking))
        {
            return false;
        }
        Vector3 at = ToViewport(place);
        float right = (at.X - 0.5f) * _camera.Aspect;
        return at.Y < 0 || MathF.Abs(right) > _camera.Aspect / 2 - HalfFigure
            || (at.Y < PortraitTop && MathF.Abs(right + PortraitLeft) < PortraitHalf)
            || (at.Y < WordsFeet && MathF.Abs(right - WordsRight) < WordsHalf);
    }

    /// <summary>True if somebody at <paramref name="place"/> would be in front of the figure in the picture.</summary>
    private static bool Covers(Vector3 eye, Vector3 place, Vector3 figure, float wide = FigureWidth, float far = Far)
    {
        Vector3 view = CGameUtility.FlatDirection(figure, eye);
        Vector3 way = CGameUtility.Flat(place - figure);
        float before = Vector3.Dot(way, view);
        return before > -wide && before < far && (way - view * before).Length() < wide;
    }

    private void FollowFight(float seconds)
    {
        CObjectBase? target = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.GetAttackTarget() : null;
        CObjectBase? attacker = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Attacker : null;
        // a great creature may attack while the player fights its companions
        if ((target is CActorMonster { IsGreat: true } ? target : attacker) is CActorMonster { IsGreat: true } fought)
        {
            (_fightsGreat, _turnedAwayFor) = (true, 0);
            Look(fought);
        }
        else if (!IsWithin(_great, GreatDistance) || HasTurnedAway(seconds))
        {
            _fightsGreat = false;
            _passed = IsWithin(_passed, GreatDistance) ? _passed : null;
            Look(target is null && CMapManager.IsMapStart ? Met() : null);
        }
        else if (target is not null && !_fightsGreat)
        {
            _passed = _great;
            Look(null);
        }
        Vector3 aside = _speaker != null ? BesidePortrait(_talkYaw)
            : CameraHold ? Vector3.Zero
            : _great is null ? TowardsFar()
            : KeepingPlayer(HalfWayUp(_great));
        _aside.Towards(aside, _speaker != null ? ViewRate : AsideRate, seconds);
    }

    /// <summary>On fields, the camera ignores great creatures until the player fights them: people only pass them there and want to see themselves.</summary>
    private static bool IsField => CMapManager.On(EMapType.MT_FIELD);

    /// <summary>True if the player has given up the fight although the great creature still stands there.</summary>
    private bool HasTurnedAway(float seconds)
    {
        _turnedAwayFor = (_fightsGreat || IsField) && _great is { IsAlive: true } great && !IsChosen(great)
            ? _turnedAwayFor + seconds : 0;
        return _turnedAwayFor > LetsGoAfter;
    }

    /// <summary>True if the great creature is selected; its name and health are then shown.</summary>
    private static bool IsChosen(CActorMonster great) => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsSelectedObject(great);

    /// <summary>
    /// How far behind a great creature a place may be, as seen by the camera; 1 is straight behind it. Farther behind, its body
    /// hides a character there.
    /// </summary>
    private const float Beyond = 0.35f;

    /// <summary>True if the great creature's body hides this place.</summary>
    public bool IsBehind(CActorMonster great, Vector3 place) =>
        Vector3.Dot(CGameUtility.FlatDirection(great.Node.Position, place),
            CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) > Beyond;

    private CActorMonster? Met()
    {
        foreach (CActorBase other in CResManager.s_Instance.ActorsInView)
        {
            if (other is CActorMonster { IsGreat: true, IsAlive: true } great && great != _passed && IsWithin(great, GreatMet) && !IsField)
            {
                return great;
            }
        }
        return null;
    }

    private bool IsWithin(CActorBase? other, float distance) =>
        other != null && other.Node.Active && Vector3.Distance(other.Node.Position, m_Target!.Position) <= distance;

    private Vector3 HalfWay(CObjectBase fought) => CGameUtility.Flat(fought.Node.Position - m_Target!.Position) / 2;

    /// <summary>The middle between the player and the whole great creature, with its height, so that the controls don't cover its back.</summary>
    private Vector3 HalfWayUp(CActorMonster great)
    {
        (float sin, float cos) = MathF.SinCos(_view.At.Y * MathF.PI / 180);
        Vector3 way = CGameUtility.Flat(great.Node.Position - m_Target!.Position);
        float far = Vector3.Dot(way, CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) * sin;
        float low = Math.Min(0, far - great.m_fBBoxRadius * sin), high = Math.Max(c_fBaseCamHeight * cos, far + great.m_fBBoxHeight * cos);
        float lower = UnderName * _view.At.X * MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return way / 2 + (((low + high - far) / 2 + lower) / cos - c_fBaseCamHeight) * Vector3.UnitY;
    }

    /// <summary>Shortens the camera's movement so that the player stays away from the picture's edge.</summary>
    private Vector3 KeepingPlayer(Vector3 aside)
    {
        float yaw = c_fBaseCamRotY + m_fCamRotYOffset;
        Vector3 forward = CameraAngles.Forward(yaw, _view.At.Y);
        Vector3 right = CameraAngles.Forward(yaw + 90, 0);
        Vector3 up = Vector3.Cross(forward, right);
        float half = MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        float sideways = Share(right, MostAside * half * _camera.Aspect);
        float upright = Share(up, (Vector3.Dot(aside, up) < 0 ? MostAbove : MostBelow) * half);
        return aside * Math.Min(1, Math.Min(sideways, upright));

        float Share(Vector3 axis, float most)
        {
            // a point closer to the camera reaches the edge sooner
            float way = MathF.Abs(Vector3.Dot(aside, axis)) + most * Vector3.Dot(aside, forward);
            return way > 0 ? most * _view.At.X / way : 1;
        }
    }

    /// <summary>How far the camera moves towards a distant target so that the controls don't cover it. Only while the player stands and attacks.</summary>
    private Vector3 TowardsFar()
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance is not { IsMoved: false } player
            || player.GetAttackTarget() is not { } fought || fought == null
            || player.CalcTargetDist(fought) > player.GetAttackableRange())
        {
            return Vector3.Zero;
        }
        Vector3 at = ToViewport(fought.Node.Position);
        Vector3 radius = fought.m_fBBoxRadius * CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset + 90, 0);
        float half = ToViewport(fought.Node.Position + radius).X - at.X;
        float hidden =
            Math.Max(Math.Max(s_free.From.X - at.X, at.X - s_free.To.X) + half, Math.Max(s_free.From.Y - at.Y, at.Y - s_free.To.Y));
        return hidden > 0 ? HalfWay(fought) : hidden > -AtEdge ? _aside.At : Vector3.Zero;
    }

    private void Look(CActorMonster? great)
    {
        bool changes = _great is null != great is null;
        _great = great;
        if (changes)
        {
            GreatSeen.Raise(great is not null);
        }
    }

    /// <summary>Shows only the chosen kinds of objects for a while, in front of a black background.</summary>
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

    /// <summary>Stops drawing the world.</summary>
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

namespace Tiv;

/// <summary>The view of a conversation: both people, from a side where nothing hides them.</summary>
internal sealed partial class CMainCamera
{
    /// <summary>
    /// Directions to view a conversation from. Each is rated by how far apart the two people stand in the picture, minus the part
    /// of them that is hidden and the deductions below.
    /// </summary>
    private static readonly float[] sTalkYaws = [0, -15, 15, -30, 30, -45, 45, -60, 60, -75, 75];

    /// <summary>The directions where something far away should be seen as well. Others would move it out of the picture or behind the portrait.</summary>
    private static readonly float[] s_farTalkYaws = [0, -15, -30, -45];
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

    /// <summary>Scenery that would have to be hidden for a view.</summary>
    private readonly HashSet<CObjectAlpha> _inTheWay = [];

    /// <summary>Where the speaker stands, if the picture shows both people.</summary>
    private Vector3? Speaker => View is View.Talk { ShowsBoth: true } talk ? talk.Speaker : null;

    private float TalkYaw => View is View.Talk talk ? talk.Yaw : 0;

    /// <summary>Chooses the view for a conversation with the person at this place.</summary>
    public void HoldTalk(Vector3 speaker)
    {
        bool both = m_Target != null && Vector3.Distance(m_Target.Position, speaker) <= TalkDistance;
        var talk = new View.Talk(speaker, m_Target?.Position ?? speaker, both);
        View = talk;
        if (m_Target == null || !both)
        {
            return;
        }
        Vector3 between = CGameUtility.FlatDirection(m_Target.Position, speaker);
        bool staff = CResManager.HasInstance
            && CResManager.s_Instance.ActorsInView.Exists(other =>
                other is CActorNpcNormal { HoldsStaff: true } && other.Node.Position == speaker);
        float best = float.MinValue, apart = Math.Max(1, Vector3.Distance(m_Target.Position, speaker) / Close);
        foreach (float yaw in SeesFar ? s_farTalkYaws : sTalkYaws)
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
                best = seen - turn;
                View = talk with { Yaw = yaw };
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
        if (View is View.Talk talk && Vector3.Distance(talk.Player, m_Target!.Position) > LastStep)
        {
            HoldTalk(talk.Speaker);
        }
    }

    /// <summary>Moves the two people to the right, as the speaker's portrait covers the left of the picture.</summary>
    private Vector3 BesidePortrait(float yaw)
    {
        Vector3 across = CameraAngles.Forward(c_fBaseCamRotY + yaw + 90, 0);
        float half = MathF.Abs(Vector3.Dot(Speaker!.Value - m_Target!.Position, across)) / 2;
        return -Math.Max(PortraitWidth, half - FarthestLeft) * across;
    }

    private float HoldDistance =>
        c_fBaseCamMinDist * (Speaker is { } speaker ? Math.Max(1, Vector3.Distance(m_Target!.Position, speaker) / TalkWidth) : 1);

    /// <summary>The camera's final position in a conversation.</summary>
    private Vector3 TalkEye(float yaw) =>
        ((View.Talk)View).Middle + Middle - HoldDistance * CameraAngles.Forward(c_fBaseCamRotY + yaw, NearPitch)
        + BesidePortrait(yaw);

    /// <summary>How much of the two people would be hidden by scenery or others, plus the deductions for this view.</summary>
    /// <param name="yaw">The direction to view from.</param>
    /// <param name="most">If the result reaches this value, the view is out of the question, and the slow search for houses is skipped.</param>
    private float Hidden(float yaw, float most)
    {
        Vector3 eye = TalkEye(yaw);
        float hidden = HiddenShare(eye, m_Target!.Position) + HiddenShare(eye, Speaker!.Value);
        float spoilt = hidden + CoveredPlace * MathF.Sqrt(CoveredShare(eye, yaw))
            + (IsCrowned(eye, m_Target.Position) ? CrownedHead : 0) + (IsCrowned(eye, Speaker.Value) ? CrownedHead : 0);
        if (spoilt >= most)
        {
            return spoilt;
        }
        _inTheWay.Clear();
        FindBefore(m_Target.Position + Middle, eye, _inTheWay);
        FindBefore(Speaker.Value + Middle, eye, _inTheWay);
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
        Vector3 forward = CameraAngles.Forward(c_fBaseCamRotY + yaw, NearPitch);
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
        : Speaker != null ? TalkEye(TalkYaw)
        : m_Target.Position + Middle - Distance * CameraAngles.Forward(c_fBaseCamRotY, Pitch);

    /// <summary>The point that a speaker looks at: towards the player but slightly towards the camera, so that the face can be seen.</summary>
    public Vector3? LooksAt(Vector3 speaker)
    {
        const float Outwards = 0.35f;
        return Speaker != speaker || m_Target == null ? null
            : speaker + CGameUtility.FlatDirection(speaker, m_Target.Position)
                + (Outwards * CGameUtility.FlatDirection(speaker, RestingEye));
    }

    /// <summary>True if a figure at this place can be seen. In a conversation it must also be beside the two people, the portrait and the text.</summary>
    public bool Shows(Vector3 place) =>
        m_Target == null || ((Speaker is not { } speaker || IsFreeInTalk(place, speaker)) && HiddenShare(RestingEye, place) == 0);

    private bool IsFreeInTalk(Vector3 place, Vector3 speaker)
    {
        float yaw = c_fBaseCamRotY + TalkYaw;
        Vector3 forward = CameraAngles.Forward(yaw, NearPitch);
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
    private bool GivesWay(CObjectBase other) => Speaker is { } speaker
        && other is not (CActorMyPlayer or CObjectInteraction { RestingPose.Length: > 0 }) && other.Node.Position != speaker;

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
        Vector3 speaker = Speaker!.Value;
        Vector3 player = m_Target.Position;
        Vector3 place = other.Node.Position;
        Vector3 eye = TalkEye(TalkYaw);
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
        if (IsHinting || (Speaker is { } speaker ? place == speaker : !CUIManager.HasInstance || !CUIManager.s_Instance.IsTalking))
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
}

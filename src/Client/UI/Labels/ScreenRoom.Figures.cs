using static Tiv.EObjectBaseType;

namespace Tiv;

internal static partial class ScreenRoom
{
    /// <summary>Size of head and shoulders, and half the width of the body, as shares of the figure's height.</summary>
    private const float FaceHigh = 0.4f, FaceHalf = 0.2f, BodyHalf = 0.25f;

    /// <summary>Additional importance for each grade of an item.</summary>
    private const float Rarer = 0.02f;

    /// <summary>The heads of everybody and the tops of all things in view: whatever a name could seem to belong to.</summary>
    private static readonly List<(Vector2 At, EObjectBaseType Kind)> s_heads = [];

    /// <summary>Heads that are no farther apart, in units, count as one place.</summary>
    private const float Together = 16;

    /// <summary>Importance of a character, creature or thing, from 0 to 1. It decides the order of the names, and which faces may be covered.</summary>
    public static float Matters(CObjectBase who)
    {
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        return who == me ? 0.85f
            : me.IsAttackTarget(who) || me.IsSelectedObject(who) ? 0.8f
            : who is CActorPlayer { IsPartyMember: true } ? 0.7f
            : who is CActorNpcNormal { IsQustObject: true } ? 0.65f
            : who is CActorMonster { IsGreat: true } ? 0.6f
            : who.m_eObjectType is OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION ? 0.4f
            : who is CDropitemBase { IsForMe: true } thing ? 0.35f + Rarer * (int)thing.Grade
            : who is CMapObjectBase ? 0.35f
            : 0.3f;
    }

    public static void ClearHeads() => s_heads.Clear();
    public static void TakeHead(Vector2 head, EObjectBaseType kind) => s_heads.Add((head, kind));

    /// <summary>
    /// Whether a name at this place would seem to belong to somebody else, because its middle is as near to their head. Whoever
    /// stands in the same place as the owner doesn't count: nobody could tell those two apart by their names' places. Creatures and
    /// things on the ground only count for their own kind: nobody takes a player's name for that of a dumpling.
    /// </summary>
    /// <param name="box">The place of the name.</param>
    /// <param name="means">The place of its owner's head.</param>
    /// <param name="kind">What its owner is.</param>
    /// <param name="clearly">By how much the owner has to be nearer than anybody else.</param>
    public static bool Misleads((Vector2 From, Vector2 To) box, (Vector2 From, Vector2 To) means, EObjectBaseType kind, float clearly)
    {
        float least = Apart(box, means.From, means.To).Length() + clearly;
        Vector2 own = new((means.From.X + means.To.X) / 2, means.To.Y);
        foreach ((Vector2 head, EObjectBaseType other) in s_heads)
        {
            if ((other == kind || other is not (OT_ACTOR_MONSTER or OT_DROP_ITEM))
                && Apart(box, head, head).LengthSquared() < least * least
                && Vector2.DistanceSquared(head, own) > Together * Together)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>The way from the middle of a text, at any height of it, to a place.</summary>
    private static Vector2 Apart((Vector2 From, Vector2 To) text, Vector2 from, Vector2 to) => new(
        Math.Abs((text.From.X + text.To.X - from.X - to.X) / 2),
        Math.Max(0, Math.Max(from.Y - text.To.Y, text.From.Y - to.Y)));

    /// <summary>Marks the places of all visible characters and creatures, and those where blows are about to fall.</summary>
    public static void TakeFigures()
    {
        if (!CResManager.HasInstance || !CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.Node == null)
        {
            return;
        }
        CMainCamera camera = CMainCamera.s_Instance;
        foreach (CActorBase actor in CResManager.s_Instance.ActorsInView)
        {
            if (actor is { IsDissolved: false })
            {
                Take(FigureOf(actor), Matters(actor));
            }
        }
        Vector3 right = Vector3.Transform(Vector3.UnitX, camera.Node.Rotation), ahead = Vector3.Cross(right, Vector3.UnitY);
        foreach ((Vector3 place, float reach) in CResManager.s_Instance.Signs.Values)
        {
            Vector2 middle = CUILabel.OnCanvas(place);
            var edge = new Vector2(CUILabel.OnCanvas(place + right * reach).X, CUILabel.OnCanvas(place + ahead * reach).Y);
            Take(middle, Vector2.Abs(edge - middle), Blow);
        }
    }

    /// <summary>The area to keep free: the whole body of the player, the player's pet, the target and bosses, and only the face of all others.</summary>
    private static (Vector2 From, Vector2 To) FigureOf(CActorBase who)
    {
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        bool isWhole = who == me || who == me.GetPet || me.IsAttackTarget(who) || who is CActorMonster { IsGreat: true };
        Vector2 feet = CUILabel.OnCanvas(who.Node.Position);
        Vector2 head = CUILabel.OnCanvas(who.Node.Position + new Vector3(0, who.m_fBBoxHeight, 0));
        float high = head.Y - feet.Y;
        return isWhole ? (feet - new Vector2(high * BodyHalf, 0), head + new Vector2(high * BodyHalf, 0))
            : (head - new Vector2(high * FaceHalf, high * FaceHigh), head + new Vector2(high * FaceHalf, 0));
    }
}

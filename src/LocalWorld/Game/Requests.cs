using System.Reflection;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Marks the operation that answers a request: <c>void Name(Session session, int count)</c>. With a <see cref="Hero"/>
/// in place of the session it waits until the character is in the world. The other parameters are the fields of the request, in their order;
/// a text has its longest length before it, an array its length (<see cref="SentAttribute"/>). A broken request is refused without it.
/// Where the fields depend on each other, the operation takes the <see cref="CNetMsg"/> in their place.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class RequestAttribute(int id) : Attribute
{
    public int Id { get; } = id;

    /// <summary>Answered before a login, too.</summary>
    public bool Anyone { get; init; }

    /// <summary>Clients don't always wait for its answer.</summary>
    public bool MayStaySilent { get; init; }
}

/// <summary>
/// The requests of one subject and its rules. The world makes one of each derived class and finds its operations, so a new
/// subject is one file in <c>Subjects</c>. Everything runs on the world's thread. What a ready-made character has of the
/// subject stands in <see cref="Hero.Written"/>; what it keeps goes into <see cref="Character"/> and is saved with it.
/// </summary>
internal abstract class Requests(World world)
{
    protected World World { get; } = world;

    /// <summary>Called every 100 ms.</summary>
    public virtual void Tick(double seconds) { }

    /// <summary>A client has gone.</summary>
    public virtual void Leave(Session session) { }

    /// <summary>A player did something that quests and other goals may wait for: what, to or with which, and how often.</summary>
    public virtual void Done(Hero hero, EQuestMissionType deed, uint which, int count) { }

    /// <summary>One deed that counts for several players, such as a creature that a party sent home.</summary>
    public virtual void Done(IReadOnlyList<Hero> heroes, EQuestMissionType deed, uint which, int count)
    {
        foreach (Hero hero in heroes)
        {
            Done(hero, deed, which, count);
        }
    }

    /// <summary>Somebody or something was hit.</summary>
    public virtual void Struck(Fighter by, Fighter target, int damage) { }

    /// <summary>Somebody or something has lost its last health.</summary>
    public virtual void Fell(Fighter by, Fighter target) { }

    /// <summary>A character has come into the world; whatever runs is told now.</summary>
    public virtual void Greet(Hero hero) { }

    /// <summary>A new day has begun, at five in the morning, for somebody who stayed in the world.</summary>
    public virtual void Wake(Hero hero) { }

    /// <summary>Whether somebody may go to a map; each subject speaks for its own maps.</summary>
    /// <param name="hero">Null while it is only chosen.</param>
    public virtual Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) => Protocol.ErrorCode.ERR_SUCCESS;

    /// <summary>A character is about to stand on a map: the last moment to get it ready.</summary>
    public virtual void Receive(Hero hero, Zone zone) { }

    /// <summary>Whether somebody who has fallen may get up, and where. Null leaves it to others.</summary>
    /// <param name="atOnce">For a price.</param>
    public virtual (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce) => null;

    /// <summary>The first word of lines typed at the world that are for this subject, as in "raft open".</summary>
    public virtual string? Word => null;

    /// <summary>What happens then is one event for the whole world, however many play: only the first of them brings it about.</summary>
    public virtual bool HappensOnce => false;

    /// <summary>Something that seldom happens, to everybody who plays.</summary>
    /// <param name="words">What follows the first one.</param>
    public virtual void Happen(Hero hero, string[] words) { }

    /// <summary>The world ends; nothing runs any more.</summary>
    public virtual void Stop() { }

    /// <summary>Lights a red dot for what waits, and puts it out when nothing does any more.</summary>
    protected static void Remind(Hero hero, int menu, int waiting)
    {
        hero.Send(Answers.SC_PLAYER_RED_BULLET_MARK_ACK([new CNetData.CRedBullet { nMenuType = menu, nCount = waiting }]));
    }
}

internal static class RequestBodies
{
    /// <summary>All fields were there, and nothing behind them. Nobody acts on other requests.</summary>
    public static bool IsWhole(this CNetMsg msg) => !msg.IsShort && msg.Left == 0;
}

/// <summary>The operations by request.</summary>
internal sealed class RequestTable
{
    private readonly Dictionary<int, (Action<Session, CNetMsg> Answer, RequestAttribute Request)> _answers = [];

    public RequestTable(World world)
    {
        foreach (Type type in typeof(Requests).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Requests)) && !type.IsAbstract))
        {
            var subject = (Requests)Activator.CreateInstance(type, world)!;
            Subjects.Add(subject);
            foreach (MethodInfo method in type.GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy))
            {
                foreach (RequestAttribute request in method.GetCustomAttributes<RequestAttribute>())
                {
                    if (!_answers.TryAdd(request.Id, (Operation(method, method.IsStatic ? null : subject, world), request)))
                    {
                        throw new InvalidOperationException($"{type.Name}.{method.Name} answers request {request.Id}, and so does another method. Is the number used twice in Protocol?");
                    }
                }
            }
        }
    }

    public List<Requests> Subjects { get; } = [];

    private static Action<Session, CNetMsg> Operation(MethodInfo method, Requests? subject, World world)
    {
        ParameterInfo[] parameters = method.GetParameters();
        bool waits = parameters[0].ParameterType == typeof(Hero);
        bool byHand = parameters.Length == 2 && parameters[1].ParameterType == typeof(CNetMsg);
        Func<CNetMsg, object>[] fields = byHand ? [static msg => msg] : [.. parameters[1..].Select(Field)];
        return (session, msg) =>
        {
            if (waits && session.Hero == null)
            {
                session.Hold(msg);
                return;
            }
            object[] values = [waits ? session.Hero! : session, .. fields.Select(field => field(msg))];
            if (byHand || fields.Length == 0 || msg.IsWhole())
            {
                method.Invoke(subject, BindingFlags.DoNotWrapExceptions, null, values, null);
            }
            else
            {
                world.Log($"{Protocol.Name(msg.MsgID)} has other fields than {method.DeclaringType!.Name}.{method.Name} takes.");
                World.Refuse(session, msg.MsgID, Protocol.ErrorCode.ERR_WRONG_PARAMETER);
            }
        };
    }

    /// <summary>Reads one parameter.</summary>
    private static Func<CNetMsg, object> Field(ParameterInfo field)
    {
        uint width = field.GetCustomAttribute<SentAttribute>()?.Width ?? 0;
        Type type = field.ParameterType;
        return type == typeof(string) ? msg => msg.GetText(width)
            : type == typeof(bool) ? static msg => msg.GetBool()
            : width == sizeof(byte) ? msg => Enum.ToObject(type, msg.GetByte())
            : type.IsArray ? Row(type.GetElementType()!, width)
            : type.IsGenericType ? Read(type.GenericTypeArguments[0], Records<CNetData.CItemData>, Numbers<int>)
            : Read(type, Record<CNetData.CItemData>, Number<int>);
    }

    /// <summary>Numbers in a fixed count.</summary>
    private static Func<CNetMsg, object> Row(Type number, uint length)
    {
        Func<CNetMsg, object> read = Read(number, Record<CNetData.CItemData>, Number<int>);
        return msg =>
        {
            var row = Array.CreateInstance(number, length);
            for (int at = 0; at < length; at++)
            {
                row.SetValue(read(msg), at);
            }
            return row;
        };
    }

    private static Func<CNetMsg, object> Read(Type type, Func<CNetMsg, object> record, Func<CNetMsg, object> number) =>
        (type.IsAssignableTo(typeof(IWireRecord)) ? record : number).Method.GetGenericMethodDefinition().MakeGenericMethod(type).CreateDelegate<Func<CNetMsg, object>>();

    private static object Number<T>(CNetMsg msg) where T : unmanaged => msg.Take<T>();
    private static object Record<T>(CNetMsg msg) where T : IWireRecord, new() => msg.Get<T>();
    private static object Records<T>(CNetMsg msg) where T : IWireRecord, new() => msg.GetList<T>();

    private static object Numbers<T>(CNetMsg msg) where T : unmanaged
    {
        List<T> numbers = [];
        new Wire(msg, reads: true).Numbers(numbers);
        return numbers;
    }

    /// <summary>False when the client waits for an answer that never comes.</summary>
    public bool Run(Session session, CNetMsg msg)
    {
        if (!_answers.TryGetValue(msg.MsgID, out (Action<Session, CNetMsg> Answer, RequestAttribute Request) entry))
        {
            return false;
        }
        if (!entry.Request.Anyone && session.Account == null)
        {
            return true;
        }
        session.Owed = entry.Request.MayStaySilent ? 0 : OpenRequests.AnswerTo(msg.MsgID);
        entry.Answer(session, msg);
        return session.Owed == 0 || session.Closed;
    }
}

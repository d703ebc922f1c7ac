namespace Tiv.LocalWorld.Game;

/// <summary>
/// Marks the method that answers a request: <c>void Name(Session session, int count)</c>. With a <see cref="Hero"/> instead of
/// the session, requests wait until the character is in the world. The other parameters are the fields of the request, in the
/// same order. Texts have their longest length before them, and arrays their length (<see cref="SentAttribute"/>). Broken
/// requests are refused without calling the method. If the fields depend on each other, the method takes the <see
/// cref="CNetMsg"/> instead of them. A method that needs none of the fields takes none.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class RequestAttribute(int id) : Attribute
{
    public int Id { get; } = id;

    /// <summary>The request is also answered before the login.</summary>
    public bool Anyone { get; init; }

    /// <summary>The request may stay without an answer, because clients don't always wait for one.</summary>
    public bool MayStaySilent { get; init; }
}

/// <summary>
/// The requests of one subject, and its rules. The world creates one object of each derived class, and the compiler lists its methods
/// (hence <c>partial</c>), so a new subject is one file in <c>Subjects</c>. All of it runs on the world's thread. The subject's data of a
/// ready-made character is read with <see cref="Hero.Written"/>. What has to be saved belongs into <see cref="Character"/>.
/// </summary>
internal abstract class Requests(World world)
{
    protected World World { get; } = world;

    /// <summary>Adds all methods marked with <see cref="RequestAttribute"/>. The compiler writes this.</summary>
    public virtual void List(RequestTable table) { }

    /// <summary>Called every 100 ms.</summary>
    public virtual void Tick(double seconds) { }

    /// <summary>Called when a client has closed its connection.</summary>
    public virtual void Leave(Session session) { }

    /// <summary>
    /// Called when a player has done something that may count for quests and other goals. The parameters say what, with which
    /// creature or item, and how often.
    /// </summary>
    public virtual void Done(Hero hero, EQuestMissionType deed, uint which, int count) { }

    /// <summary>Called for something that counts for several players, such as a creature that a party has beaten.</summary>
    public virtual void Done(IReadOnlyList<Hero> heroes, EQuestMissionType deed, uint which, int count)
    {
        foreach (Hero hero in heroes)
        {
            Done(hero, deed, which, count);
        }
    }

    /// <summary>Called when a fighter was hit.</summary>
    public virtual void Struck(Fighter by, Fighter target, int damage) { }

    /// <summary>Called when a fighter has lost all health.</summary>
    public virtual void Fell(Fighter by, Fighter target) { }

    /// <summary>Called when a character has entered the world, to tell the player what is going on.</summary>
    public virtual void Greet(Hero hero) { }

    /// <summary>Called at five in the morning, when a new day begins, for each player in the world.</summary>
    public virtual void Wake(Hero hero) { }

    /// <summary>Whether a character may go to a map. Each subject decides for its own maps.</summary>
    /// <param name="hero">Null during the choice of a character.</param>
    public virtual Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) => Protocol.ErrorCode.ERR_SUCCESS;

    /// <summary>Called before a character is placed on a map, to prepare it.</summary>
    public virtual void Receive(Hero hero, Zone zone) { }

    /// <summary>Whether a fallen player may be revived, and where. Null if this subject doesn't decide.</summary>
    /// <param name="atOnce">Whether the player pays to be revived at once.</param>
    public virtual (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce) => null;

    /// <summary>First word of this subject's test commands, such as "raft" in "raft open".</summary>
    public virtual string? Word => null;

    /// <summary>The subject's test commands concern the whole world, so they run once and not for each player.</summary>
    public virtual bool HappensOnce => false;

    /// <summary>Runs a test command for a player.</summary>
    /// <param name="words">The command without its first word.</param>
    public virtual void Happen(Hero hero, string[] words) { }

    /// <summary>Called when the world has stopped.</summary>
    public virtual void Stop() { }

    /// <summary>Sets the number of waiting things behind a button of the menu. The client shows a red dot if there are any.</summary>
    protected static void Remind(Hero hero, int menu, int waiting)
    {
        hero.Send(Answers.SC_PLAYER_RED_BULLET_MARK_ACK([new CNetData.CRedBullet { nMenuType = menu, nCount = waiting }]));
    }
}

internal static class RequestBodies
{
    /// <summary>The request had exactly its fields. Others aren't carried out.</summary>
    public static bool IsWhole(this CNetMsg msg) => !msg.IsShort && msg.Left == 0;
}

/// <summary>The methods that answer requests, by the request's number.</summary>
internal sealed class RequestTable
{
    private readonly Dictionary<int, (RequestAttribute Request, bool Waits, Func<Session, CNetMsg, bool> Answer)> _answers = [];
    private readonly World _world;

    public RequestTable(World world)
    {
        _world = world;
        foreach (Type type in typeof(Requests).Assembly
            .GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(Requests)) && !type.IsAbstract))
        {
            var subject = (Requests)Activator.CreateInstance(type, world)!;
            Subjects.Add(subject);
            subject.List(this);
        }
    }

    public List<Requests> Subjects { get; } = [];

    /// <param name="waits">True if the request waits until the character is in the world.</param>
    /// <param name="answer">Reads the request and answers it. False if it had other fields and was not carried out.</param>
    public void Add(RequestAttribute request, bool waits, Func<Session, CNetMsg, bool> answer)
    {
        if (!_answers.TryAdd(request.Id, (request, waits, answer)))
        {
            throw new InvalidOperationException($"Two methods answer request {request.Id}. Does its number stand twice in messages.txt?");
        }
    }

    /// <summary>Answers a request. False if the client would wait for an answer in vain.</summary>
    public bool Run(Session session, CNetMsg msg)
    {
        if (!_answers.TryGetValue(msg.MsgID, out (RequestAttribute Request, bool Waits, Func<Session, CNetMsg, bool> Answer) entry))
        {
            return false;
        }
        if (!entry.Request.Anyone && session.Account == null)
        {
            return true;
        }
        session.Owed = entry.Request.MayStaySilent ? 0 : OpenRequests.AnswerTo(msg.MsgID);
        if (entry.Waits && session.Hero == null)
        {
            session.Hold(msg);
        }
        else if (!entry.Answer(session, msg))
        {
            _world.Log($"{Protocol.Name(msg.MsgID)} has other fields than messages.txt says.");
            World.Refuse(session, msg.MsgID, Protocol.ErrorCode.ERR_WRONG_PARAMETER);
        }
        return session.Owed == 0 || session.Closed;
    }
}
